/*
 * Puts timed changes on combatants and weapons, and holds a few helpers for splash, afterimages
 * and the place a spell starts from. Ordinary effects go from CalculateStatChanges, which settles
 * how long they last, to GF::StartEffect, which adds a StatChange and fills in its StatChangeBase.
 * Weapon effects get their StatChange from the combat calculator and are filled in here. On both
 * ways Initiate comes after the numbers, so a new number belongs before that call. The routines
 * that wait read the state of the battle when they wake, not when they were started.
 */
#include "abilities/StartEffect.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFLevels.h"
#include "combat/GFPools.h"
#include "combat/GFStatusIcons.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "combat/Gear.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"

StatChange& CombatAbilities::CalculateStatChanges(Object& reciever, const NewEffect& effect) {
    // A positive number of turns is taken as it stands; otherwise the level decides, and the added
    // 1 comes on top of the curve.
    const float turns = effect.turns > 0 ? effect.turns : float(GF::GetLevelingCurve(1.25f, effect.level, 1, 9999) + 1);
    return GF::StartEffect(reciever, effect, combatCycler->currentEntity, turns);
}

StatChange& GF::StartEffect(Object& reciever, const CombatAbilities::NewEffect& effect, Handle<Object> caster, float turns, bool endsWithScene) {
    StatChange& change = *reciever.Add<StatChange>();
    const Handle<CombatController> fighter = reciever.Get<CombatController>();
    // A receiver that is no combatant but has a WeaponController is a weapon, so the change is
    // pointed at its ItemHolder.
    if (!fighter && reciever.Get<WeaponController>()) change.itemHolderStats = reciever.Get<ItemHolder>();
    // The fighter is none for a weapon, and the icon may be none as well; the effect works without
    // one.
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
    numbers.permanent = effect.isPermanent;
    numbers.clearAfterEachScene = endsWithScene;
    // An override skips the limits altogether. Otherwise, with limits of -100 and 100, -4 stays -4
    // and 150 becomes 100. An override of 0 means that there is none, so it can't be used to force
    // 0.
    const float amount = effect.override != 0 ? effect.override : Clamp(effect.amount, effect.low, effect.high);
    // The twin gets the very same amount. A name that SetNumber doesn't know costs only a warning:
    // the effect still starts, without that change.
    for (const std::string& field : {effect.field, effect.twin}) if (!field.empty() && !SetNumber(numbers, field, amount)) Log::Warning("No effect can change ", field);
    if (effect.isOngoing) {
        numbers.ongoingEffect = true;
        numbers.ongoingEffectName = effect.field;
    }
    Variables().globalStatChangesList.Add(change);
    change.Created();                                   // who isn't in the scene, as the first of a walking party, has not heard of it yet
    // Comes last, when the numbers are filled in and the change stands in the global list.
    change.Initiate();
    return change;
}

void GF::OutlineEffect(StatChange& effect, CombatController& bearer, Color color) {
    // The effect may be over by the time it is to be outlined, and a bearer without an outline
    // renderer has nothing to colour.
    if (effect.HasEnded() || !bearer.entityController->outlinerSpriteRenderer) return;
    effect.outliner = Variables().CreateEntityOutliner(bearer, color, !effect.combatCycler);
    StatChangeBase& numbers = *effect.SB;
    numbers.hasOutliner = true;
    // The colour is kept in the numbers as well as in the outline, so whoever recolours one has to
    // change the other.
    numbers.outlinerR = color.r, numbers.outlinerG = color.g, numbers.outlinerB = color.b, numbers.outlinerA = color.a;
}

// The ground takes hold of somebody.
void CombatAbilities::GenericRoot(CombatController&, CombatController& defenderCC, float rootValue) {
    Sounds().Play(Cues::vinesHold);
    Sounds().Play(Cues::webSticks);
    // Cleared first, so that a missing template leaves no earlier picture behind as the last
    // effect.
    lastEffect = nullptr;
    if (const Handle<Object> look = Content::Template("Prefabs/Spells/grasp_1-1")) lastEffect = look->Copy(defenderCC.object.Position());
    // No spell stands behind this, hence the empty first argument. A rootValue of 6 asks for 6
    // turns and for 2 to 6 damage on each.
    AttachSpellEffect({}, defenderCC, {.effect = "constricted_1-1", .title = "Constricted", .damageType = "Earth", .turns = rootValue, .vulnerability = defenderCC.entityStats->resistPhysical,
                                       .least = HalfEven(rootValue / 3), .most = HalfEven(rootValue)});
}

// Spells take hold where the ground is broken.
Routine CombatAbilities::CollateralRift(Vec3 atLocation, float delay) {
    if (delay > 0) co_await Seconds(delay);
    const Handle<Object> look = Content::Template("Prefabs/Spells/seismic_rift_1-1");
    // Without the picture there is neither a crack nor a sound.
    if (!look) co_return;
    combatCycler->ventCracks.Add(look->Copy({Vec2(atLocation), 0}));
    Sounds().Play(Cues::earthStrikes);
}

// What a weapon's flames, frost or poison leave behind. No skill in transmutation makes it last.
void CombatAbilities::AttachWeaponEffect(Handle<WeaponController> weaponController, Object& defender, CombatController& defenderController, float vulnerability, float timerStart,
                                        const std::string& effectName, bool onGoingEffect, const std::string& statChangeTitle, const std::string& damageType, float minDmg, float maxDmg,
                                        const std::string& statModType) {
    StatChange& change = combatCalculator->Attach(defenderController, "buff_null", statChangeTitle, timerStart);
    change.attachedTo = defender;
    StatChangeBase& harm = *change.SB;
    harm.effectName = effectName;
    harm.visibleEffect = true;
    harm.damageType = damageType;
    harm.statModType = statModType;
    harm.vulnerabilityToDmg = vulnerability;
    const bool isFrost = damageType == "Ice";
    if (onGoingEffect) {
        harm.ongoingEffect = true;
        // Frost is ongoing but not marked as damage, even though its least and most are stored
        // above and below.
        harm.ongoingDamage = !isFrost;
        harm.minDamagePerTurn = minDmg;
        harm.maxDamagePerTurn = maxDmg;
    }
    if (damageType == "Poison") harm.cycleEveryTurn = defenderController.poisoned = true;
    if (isFrost && weaponController) {
        // The frost is the sum over the weapon's bonuses. With 4 and 2 it is 6, which takes 2 from
        // the movement rate and 6 from dodging. A weapon without an ItemHolder takes nothing from
        // either, yet the defender is still slowed and chilled.
        float frost = 0;
        if (const Handle<ItemHolder> held = weaponController->Get<ItemHolder>())
            for (const Ref<ItemAttributeModifier>& bonuses : Gear::Bonuses(*held->itemBase)) frost += bonuses->modIceDamage;
        harm.modMovementRate -= frost / 3;
        harm.modDodge -= frost;
        defenderController.speedModifier = 0.5f;
        defenderController.chilled = true;
    }
    // Links the harm to the StatChange on the attacking weapon, if it has one. This has to stand
    // before Initiate.
    if (const Handle<Object> weapon = combatCalculator->attackerWeapon) change.myEnhancer = weapon->Get<StatChange>();
    change.Initiate();
}

// The spell and the name are taken by value because the routine outlives the call that started it.
Routine CombatAbilities::DelayMagicAttack(Ref<SpellBase> thisSpell, float timeToExecute, std::string effectName, bool applyEffect, bool attemptEnd, float endDelayTime) {
    co_await Seconds(timeToExecute);
    // Set after the wait, as other blows may have replaced the attackers meanwhile. The attacker
    // is therefore whoever has the turn by then.
    combatCalculator->attackers = {combatCycler->currentEntity};
    combatCalculator->AttemptMagic({thisSpell}, attemptEnd, effectName, applyEffect, 1, false, false, 0, endDelayTime, true);
}

void CombatAbilities::ApplySplash(EntityStats& thisTarget, float amountToChange, bool fillStatBoxes, bool flash) {
    constexpr Color gain{0, 1, 0.75f, 1}, loss{1, 0, 0, 1};
    const Handle<CombatController> middle = thisTarget.entityController->combatController;
    // Somebody listed twice would otherwise gain or lose twice. The list is complete before
    // anybody's life changes.
    const List<Handle<Object>> reached(newList);
    for (const Handle<Object>& one : GetNearbyEntities(*middle, true, thisTarget.object.Position(), 8, false, true, true, false, combatCycler->surroundingTiles))
        if (one && !reached.Contains(one)) reached.Add(one);
    for (const Handle<Object>& one : reached) {
        GF::GainLifeAndMana(*one->Get<EntityStats>(), amountToChange, 0, fillStatBoxes, flash);
        ShowLife(*one, amountToChange, amountToChange > 0 ? gain : loss);
    }
}

// Lays a trail of fading copies of the body's sprite along the direction, which should have length
// 1 for the distance to hold. The copies hang on the combatant's object and go back to the caller;
// nothing here removes them.
List<Handle<Object>> CombatAbilities::ProjectSprite(const CombatController& toProject, float distanceToProject, Vec2 directionToProject) const {
    constexpr float step = 0.05f;
    const SpriteRenderer& body = *toProject.mySpriteRenderer;
    // A distance of 1 gives 20 steps, and 21 images because both ends count.
    const int count = int(HalfEven(distanceToProject / step));
    const List<Handle<Object>> images(newList);
    for (int i = 0; i <= count; ++i) {
        const Handle<Object> image = Object::Make("projection", toProject.object);
        // The first image lies on the body itself and the next two steps away, at 0.1. In a trail
        // of 20 steps the last one lies at 21 * 0.05 = 1.05.
        image->SetLocalPosition(Vec3(directionToProject * (step * float(i ? i + 1 : 0))));
        SpriteRenderer& picture = *image->Add<SpriteRenderer>();
        picture.sprite = body.sprite;
        picture.flipX = body.flipX;
        // Opacity falls to its floor within the first third or so. With 20 steps, image 5 has
        // 0.25, image 6 has 0.1, and from image 7 on it stays at 0.05.
        picture.color = {1, 1, 1, std::max(1 - 3 * float(i) / float(count), 0.05f)};
        picture.sortingLayer = body.sortingLayer;
        picture.sortingOrder = body.Order() - 1;
        images.Add(image);
    }
    PointLight& light = *images[0]->Add<PointLight>();
    light.intensity = 10;
    light.brightness = 0.1f;
    return images;
}

// The result is an offset, without the caster's own position. Only x of the emission point is
// read: 64 gives 2 ahead and 2 up, and a flipped sprite turns the first into -2.
Vec3 CombatAbilities::CalcualteSpellEmissionPoint(const CombatController& casterCC) {
    const float pixels = casterCC.spellEmissionPoint.x / 32;            // as far ahead as up
    return {casterCC.mySpriteRenderer->flipX ? -pixels : pixels, pixels, -1};
}
