#include "abilities/StartEffect.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFLevels.h"
#include "combat/GFPools.h"
#include "combat/GFStatusIcons.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "platform/Log.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "rules/BuffController.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"

StatChange& CombatAbilities::CalculateStatChanges(Object& reciever, const NewEffect& effect) {
    return GF::StartEffect(reciever, effect, combatCycler->currentEntity, float(GF::GetLevelingCurve(1.25f, effect.level, 1, 9999) + 1));
}

StatChange& GF::StartEffect(Object& reciever, const CombatAbilities::NewEffect& effect, Handle<Object> caster, float turns, bool endsWithScene) {
    StatChange& change = *reciever.Add<StatChange>();
    const Handle<CombatController> fighter = reciever.Get<CombatController>();
    if (!fighter && reciever.Get<WeaponController>()) change.itemHolderStats = reciever.Get<ItemHolder>();
    if (const Handle<SpriteRenderer> icon = GF::GenerateBuffDebuff(effect.icon, fighter)) change.icons.Add(icon);
    change.attachedTo = reciever;
    change.caster = caster;
    change.cycleOnCaster = effect.countsCastersTurns;
    change.clearAtEndOfCombat = effect.endsWithBattle;
    change.buffController = Tracker::ST->buffController;

    StatChangeBase& numbers = *change.SB;
    numbers.statChangeTitle = effect.title;
    numbers.statModType = effect.type;
    numbers.statTimer = turns;
    numbers.clearAfterEachScene = endsWithScene;
    const float amount = effect.override != 0 ? effect.override : Clamp(effect.amount, effect.low, effect.high);
    for (const std::string& field : {effect.field, effect.twin}) if (!field.empty() && !SetNumber(numbers, field, amount)) Log::Warning("No effect can change ", field);
    if (effect.isOngoing) {
        numbers.ongoingEffect = true;
        numbers.ongoingEffectName = effect.field;
    }
    Tracker::ST->gameVariables->globalStatChangesList.Add(change);
    change.Initiate();
    return change;
}

void CombatAbilities::GenericRoot(CombatController&, CombatController&, float) { notBuilt("CombatAbilities::GenericRoot"); }
Routine CombatAbilities::CollateralRift(Vec3, float) { notBuilt("CombatAbilities::CollateralRift"); co_return; }
void CombatAbilities::AttachWeaponEffect(Handle<WeaponController>, Object&, CombatController&, float, float, const std::string&, bool, const std::string&, const std::string&,
                                        float, float, const std::string&) {
    notBuilt("CombatAbilities::AttachWeaponEffect");
}

Routine CombatAbilities::DelayMagicAttack(Ref<SpellBase> thisSpell, float timeToExecute, std::string effectName, bool applyEffect, bool attemptEnd, float endDelayTime) {
    co_await Seconds(timeToExecute);
    combatCalculator->attackers = {combatCycler->currentEntity};
    combatCalculator->AttemptMagic({thisSpell}, attemptEnd, effectName, applyEffect, 1, false, false, 0, endDelayTime, true);
}

void CombatAbilities::ApplySplash(EntityStats& thisTarget, float amountToChange, bool fillStatBoxes, bool flash) {
    constexpr Color gain{0, 1, 0.75f, 1}, loss{1, 0, 0, 1};
    const Handle<CombatController> middle = thisTarget.entityController->combatController;
    const List<Handle<Object>> reached(newList);
    for (const Handle<Object>& one : GetNearbyEntities(*middle, true, thisTarget.object.Position(), 8, false, true, true, false, combatCycler->surroundingTiles))
        if (one && !reached.Contains(one)) reached.Add(one);
    for (const Handle<Object>& one : reached) {
        GF::GainLifeAndMana(*one->Get<EntityStats>(), amountToChange, 0, fillStatBoxes, flash);
        ShowLife(*one, amountToChange, amountToChange > 0 ? gain : loss);
    }
}
