/*
 * Plays out what follows an attempt: noise and knockback, marks of the void, then the dead.
 * DetectDeath is the routine that leads through it, with pauses between the steps, and each step
 * is guarded on its own so that the next still comes. FeelBlow and MarkVictim run only if
 * something was hit, FindDead in any case. They all work on the fields that the attempt has left
 * in the calculator, such as the attacker, the defenders and the damage.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFPools.h"
#include "combat/WeaponController.h"
#include "core/AbilityBase.h"
#include "core/GameVariables.h"
#include "core/Parts.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

// ---- The blow

// Whatever is gone by then: the turn has to end.
Routine CombatCalculator::DetectDeath(bool shakeCamera) {
    Log::Line("** Detect Death **");
    canUseKnockback = true;
    if (didAnythingGetHit) {
        if (thisAbility && defenderController) defenderController->usedAgainstMe.Add(thisAbility->skillName);
        // A ward takes no pauses, and is asked about anew before each one. Otherwise a blow at
        // close range waits 0.525 seconds in all, and a ranged one 1.275.
        if (!UsingWard()) co_await Seconds(0.2625f);
        if (!UsingWard() && attackerWeaponIB && attackerWeaponIB->m_WeaponType == ItemBase::WeaponType::Ranged) co_await Seconds(0.75f);
        World::Guard(*this, "FeelBlow", [&] { FeelBlow(); });
        if (!UsingWard()) co_await Seconds(0.2625f);
        if (!wardDamage && shakeCamera) CameraShake::Shake(shakeTime, shakeAmount);
        bool takesAMoment = false;
        // Comes before FindDead, so that a victim whom the burst of a mark finishes is found dead
        // in the same pass.
        World::Guard(*this, "MarkVictim", [&] { takesAMoment = MarkVictim(); });
        if (takesAMoment) co_await EndOfFrame;
    }
    World::Guard(*this, "FindDead", [&] { FindDead(); });
    // Last of all, since it ends the action: only an attempt that was begun with endAfter finishes
    // here.
    finished = endAfterAttacks;
    Log::Line("Finished: ", finished);
}

static bool PushesBack(const ItemBase& weapon) {
    for (const Ref<ItemAttributeModifier>& bonuses : weapon.itemAttributeModifiers) if (bonuses && bonuses->modKnockback > 0) return true;
    return false;
}

void CombatCalculator::FeelBlow() {
    if (canUseKnockback && attackerWeaponIB && PushesBack(*attackerWeaponIB))
        combatAbilities->GenericKnockback(*currentDefender, combatCycler->currentEntity->Position(), currentDefender->Position(), true);
    if (attackerEntityStats && attackerEntityStats->extremeKnockback) combatAbilities->ExtremeKnockback(*defenderController, *attackerController, lastDamageDealt);

    if (!wardDamage) {
        const Handle<AudioSource> voice = attackerController ? attackerController->entityController->myAudioSource : nullptr;
        // A weapon with a sound of its own replaces the sounds of the damage. Otherwise hitType is
        // split at its slashes, and "a/b" makes the defender play both a and b.
        if (attackerWeaponController && !attackerWeaponController->myHit.IsEmpty()) {
            if (voice) voice->PlayOnce(attackerWeaponController->myHit[0], Tracker::ST->settingsController->masterSoundVolume);
        } else for (const std::string_view sound : Parts(hitType, '/')) defenderController->PlayDamageSound(std::string(sound));
    }

    // InitiateAttempt sets popUpSize to 1, so anything larger marks a critical hit.
    const bool isCritical = popUpSize > 1;
    if (!isCritical && !canBackstab) return;
    Color flash{1, 1, 1, 1};
    // White is for a critical hit alone, red for a stab in the back, and light red for both at
    // once.
    if (canBackstab) flash = isCritical ? Color{1, 0.5f, 0.5f, 1} : Color{1, 0, 0, 1};
    Run(GF::ScreenFlash(flash));
}

// Each block is rounded before it is added: two of 0.4 give 0, not 1. Empty places and null blocks
// are skipped.
int CombatCalculator::CheckForMarks() const {
    float marks = 0;
    for (const Ref<ItemBase>& item : attackerEntityStats->myWornEquipmentIB)
        if (item) for (const Ref<ItemAttributeModifier>& bonuses : item->itemAttributeModifiers) if (bonuses) marks += HalfEven(bonuses->modVoidMark);
    return int(marks);
}

// A mark of the void bursts at every further blow; there is never a second one.
bool CombatCalculator::MarkVictim() {
    EntityStats& stats = *defenderController->entityStats;
    // The dead are neither marked nor burst.
    if (stats.totalHitPoints <= 0) return false;
    const int marks = CheckForMarks();
    // Only a victim without a mark gets one. On a marked one the code falls through to the burst,
    // whoever strikes and whatever they wear.
    if (marks >= 1 && stats.modVoidMark <= 0) {
        StatChange& mark = Attach(*defenderController, "debuff_void_mark", "VoidMarked", 99);
        mark.clearAtEndOfCombat = true;
        mark.SB->modVoidMark = float(marks);
        mark.Initiate();
        return true;
    }
    // The strength of the victim's mark is what it loses: a mark of 2 takes 2 hit points. Less
    // than 1 after rounding does nothing.
    const float burst = HalfEven(stats.modVoidMark);
    if (burst < 1) return false;
    GF::GainLifeAndMana(stats, -burst, 0, false, true);
    PopUp{.text = NumberText(burst), .over = stats.object, .offset = popUpModifier, .color = {1, 0, 1, 1},
        .outline = gameVariables->damageColor[1]}.Show();
    return true;
}

// ---- Who fell

void CombatCalculator::Thaw(EntityStats& stats) {
    // A copy, walked from the end, so that the loop holds even if ReturnStatsToNormal takes
    // changes out of the list.
    const List<Handle<StatChange>> changes = stats.statChange.Copy();
    for (int i = changes.Count() - 1; i >= 0; --i) {
        if (!changes[i] || changes[i]->SB->frozen <= 0) continue;
        changes[i]->ReturnStatsToNormal();
        Sounds().Play(Cues::iceBreaks);
    }
}

// Only blows by members of the party count, and damage from a ward does not.
void CombatCalculator::RememberVictim() {
    if (wardDamage || !attacker || !defenderController || !partyController->partyMembers.Contains(attacker)) return;
    const List<Handle<CombatController>>& victims = combatCycler->lastAttackedByHero;
    // The newest stands first, and no more than five are kept: a sixth pushes out the oldest.
    victims.Insert(0, defenderController);
    attackerController->lastAttacked = defenderController;
    while (victims.Count() > 5) victims.RemoveAt(victims.Count() - 1);
}

void CombatCalculator::FindDead() {
    Shown().UpdateStatSlider();
    if (attackerEntityStats) combatCycler->UpdateMonsterSlider(*attackerEntityStats);
    if (defenders.IsEmpty()) {
        Log::Line("There we no defenders");
        UsingWard() = false;
    }
    // Deaths are started inside the loop, so it walks a copy of the defenders.
    const List<Handle<Object>> all = defenders.Copy();
    for (int i = all.Count() - 1; i >= 0; --i) {
        const Handle<Object> defender = all[i];
        const Handle<CombatController> fighter = defender ? defender->Get<CombatController>() : nullptr;
        if (!fighter) continue;
        EntityStats& stats = *fighter->entityStats;
        Thaw(stats);
        Log::Line(defender->name, " I am detecting death");
        combatCycler->UpdateMonsterSlider(stats);
        // The answer is not used here. The call stands before the hit points are read, so that
        // whatever it does to them counts.
        IsSpared(stats);
        // Whoever is already on a list of the dead has not fallen anew, so a later pass does not
        // kill twice. inKillProcess below covers the time between the start of a death and the
        // entry in those lists.
        const bool hasFallen = stats.totalHitPoints <= 0 && !combatCycler->deadHeroesList.Contains(defender) && !combatCycler->deadEnemiesList.Contains(defender);
        if (!hasFallen) {
            UsingWard() = false;
            RememberVictim();
        } else if (fighter->inKillProcess) {
            Log::Line("****** Tried to KILL ", defender->name, " but it was already in kill process ******");
        } else {
            // Auras are checked while the victim's death has not yet been started.
            if (attackerController) combatCycler->CheckForAuras(*attackerController, true, stats);
            Run(InitiateDeath(defender));
        }
    }
}
