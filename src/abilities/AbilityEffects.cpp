#include "abilities/AbilityEffects.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFLevels.h"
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

DESCRIBE(AbilityEffects);

StatChange& AbilityEffects::CalculateStatChanges(Object& reciever, const NewEffect& effect) {
    StatChange& change = *reciever.Add<StatChange>();
    const Handle<CombatController> fighter = reciever.Get<CombatController>();
    if (!fighter && reciever.Get<WeaponController>()) change.itemHolderStats = reciever.Get<ItemHolder>();
    if (const Handle<SpriteRenderer> icon = GF::GenerateBuffDebuff(effect.icon, fighter)) change.icons.Add(icon);
    change.attachedTo = reciever;
    change.caster = combatCycler->currentEntity;
    change.cycleOnCaster = effect.countsCastersTurns;
    change.clearAtEndOfCombat = effect.endsWithBattle;
    change.buffController = Tracker::ST->buffController;

    StatChangeBase& numbers = *change.SB;
    numbers.statChangeTitle = effect.title;
    numbers.statModType = effect.type;
    numbers.statTimer = float(GF::GetLevelingCurve(1.25f, effect.level, 1, 9999) + 1);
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

void AbilityEffects::GenericRoot(CombatController&, CombatController&, float) { notBuilt("CombatAbilities::GenericRoot"); }
Routine AbilityEffects::CollateralRift(Vec3, float) { notBuilt("CombatAbilities::CollateralRift"); co_return; }
void AbilityEffects::AttachWeaponEffect(Handle<WeaponController>, Object&, CombatController&, float, float, const std::string&, bool, const std::string&, const std::string&,
                                        float, float, const std::string&) {
    notBuilt("CombatAbilities::AttachWeaponEffect");
}
Routine AbilityEffects::AttachSpellEffectIE(Ref<SpellBase>, EntityStats&, Handle<Object>, std::string, float) { notBuilt("CombatAbilities::AttachSpellEffectIE"); co_return; }
Routine AbilityEffects::DelayMagicAttack(Ref<SpellBase>, float, std::string, bool, bool, float) { notBuilt("CombatAbilities::DelayMagicAttack"); co_return; }
