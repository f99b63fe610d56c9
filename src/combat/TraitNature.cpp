/*
 * Marks its bearer with flags, levels, armour and places to avoid, which other code reads later.
 * Most operations write straight into the bearer's stats or movement lists and are done at once,
 * with nothing here to take them back. A second family works on everybody in a battle rather than
 * on its bearer alone, and is therefore kept from running elsewhere. Several operations have empty
 * bodies, because having the name is all they are for.
 */
#include "combat/CombatController.h"
#include "combat/TraitFamily.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "platform/Log.h"
#include "presentation/DayNightController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// Traits that say what somebody is like, for others to ask.
class TraitNature : public TraitFamily {
    DESCRIBED(TraitNature, TraitFamily)

    // ---- Firm
    void CannotBeStunned() { Stats().cannotBeStunned = true; }
    void CannotBeFrozen() { Stats().cannotBeFrozen = true; }
    void CannotBeEngulfed() { Stats().cannotBeEngulfed = true; }
    void CannotBeSilenced() { Stats().cannotBeSilenced = true; }
    void CannotBeRooted() { Stats().cannotBeRooted = true; }
    void ImmuneToStatusEffects();
    void ResistKnockback() { Stats().resistKnockback = true; }

    // ---- Strong
    void ExtremeKnockback() { Stats().extremeKnockback = true; }
    void ExtremePull() { Stats().extremePull = true; }
    // Assigned rather than only switched on: if strength has fallen below strReq, running it again
    // takes the ability away.
    void UseTwoHandedAsOne() { Stats().useTwoHandedAsOne = Stats().totalSTR >= float(Trait().strReq); }
    void EnableWeaponKnockback();

    // ---- Of another level
    void LevelInConditions();                       // in places like "Underground"
    // An amount of 0.5 in a scene of level 12 gives 6.
    void LevelWithScene() { Stats().alternateLVLMod = Amount() * float(Scene().sceneLevel); }
    void NaturalArmor();                            // so much for each level

    // ---- Where it does not walk
    void AvoidsSomething() { AddAvoidTypeToMyAvoidanceTypes(Word()); }       // wards of "Fire", "Light"
    void AvoidsFire() { AddAvoidTypeToMyAvoidanceTypes("Fire"); }
    void AvoidsGrit();

    // ---- Others ask for these by the names of the traits, or they are true of whoever plays by itself.
    void CannotBeFlanked() {}
    void CannotBeBackstabbed() {}
    void PreyOnTheWeak() {}
    void FearOfLight() {}
    void AttacksSameTarget() {}
    void MovesAsAGroup() {}
    void IncreasedMovement() {}
    void Relentless() {}
    void NullEffect() {}

private:
    void AddAvoidTypeToMyAvoidanceTypes(const std::string& what) const;
};
// A trait's operation is found through this list, so the empty ones must stand in it too; without
// its entry a name would belong to no family.
DESCRIBE(TraitNature, CannotBeStunned, CannotBeFrozen, CannotBeEngulfed, CannotBeSilenced, CannotBeRooted, ImmuneToStatusEffects,
         ResistKnockback, ExtremeKnockback, ExtremePull, UseTwoHandedAsOne, EnableWeaponKnockback, LevelInConditions, LevelWithScene,
         NaturalArmor, AvoidsSomething, AvoidsFire, AvoidsGrit, CannotBeFlanked, CannotBeBackstabbed, PreyOnTheWeak, FearOfLight,
         AttacksSameTarget, MovesAsAGroup, IncreasedMovement, Relentless, NullEffect);

// It can still be diminished, and blinded.
void TraitNature::ImmuneToStatusEffects() {
    EntityStats& stats = Stats();
    stats.cannotBeRooted = stats.cannotBeSilenced = stats.cannotBeStunned = true;
    stats.cannotBeEngulfed = stats.cannotBeFrozen = stats.cannotBeChilled = true;
}

// Nature's own weapons may have no bonuses yet.
void TraitNature::EnableWeaponKnockback() {
    const Handle<Object> weapon = Stats()._ItemWeapon;
    const Handle<ItemHolder> holder = weapon ? weapon->Get<ItemHolder>() : nullptr;
    if (!holder) return;
    // A reference, so that a list made below is stored in the item itself and not in a local copy.
    List<Ref<ItemAttributeModifier>>& bonuses = holder->itemBase->itemAttributeModifiers;
    if (!bonuses) bonuses = newList;
    // Together with the line above this makes sure that there is a first entry: the list may be
    // null, or there but empty.
    if (bonuses.IsEmpty()) bonuses.Add(New<ItemAttributeModifier>());
    // Only the first entry is touched; other bonuses of the weapon stay as they are.
    bonuses[0]->modKnockback = 1;
}

void TraitNature::LevelInConditions() {
    // Compares the name of the clock's location state with the trait's word, so the word must be
    // spelled exactly like that name.
    if (NameOf(Clock().m_locationState) == Word()) Stats().alternateLVLMod = Amount();
}

void TraitNature::NaturalArmor() {
    EntityStats& stats = Stats();
    // Level 7 with an amount of 1.5 gives 10.5 before rounding. The result replaces the former
    // rating instead of adding to it, and stays between 0 and 1000.
    stats.armorRating = Clamp(HalfEven(stats.LVL * Amount()), 0.f, 1000.f);
    Log::Line("Adding ", Amount(), " armor");
    // Comes last, so that the recalculation already finds the new rating.
    stats.RecalculateStats(stats.skillsHolder->mySkills);
}

// ---- Ways

template <class T> static void AddNew(const List<T>& known, const List<T>& more) {
    // Adds into the caller's list and skips what is there already, so a trait may run repeatedly
    // without piling up duplicates.
    for (const T& one : more) if (!known.Contains(one)) known.Add(one);
}

void TraitNature::AddAvoidTypeToMyAvoidanceTypes(const std::string& what) const { AddNew(Stats().entityController->avoidanceTypes, {what}); }

void TraitNature::AvoidsGrit() {
    // Grit is known in two ways, by the scene's tilemaps and by the names of tiles, and both lists
    // are extended.
    AddNew(Stats().entityController->avoidanceTilemaps, Scene().avoidanceTilemaps);
    AddNew(Stats().entityController->avoidanceTiles, Variables().gritTileNames);
}

// ---- In battles

class TraitsOfTheHorde : public TraitFamily {
    DESCRIBED(TraitsOfTheHorde, TraitFamily)
    void LevelLesserMinions();                      // no monster beside it is of a lower level than this
    void SqueezeThroughBlockades();                 // everybody takes only a part of a tile, until told otherwise
private:
    // Lets the operations below use Battle() without a check, since Perform() does not call them
    // elsewhere.
    bool NeedsBattle() const override { return true; }
};
DESCRIBE(TraitsOfTheHorde, LevelLesserMinions, SqueezeThroughBlockades);

void TraitsOfTheHorde::LevelLesserMinions() {
    const float least = Amount();
    const List<Handle<Object>>& enemies = Battle().allEnemiesList;
    // Does nothing for a bearer on the heroes' side, as it would otherwise raise its opponents.
    if (!enemies.Contains(object)) return;
    for (const Handle<CombatController>& fighter : Battle().allCombatController.Copy()) {
        // With a least level of 5, an enemy of level 3 is raised to 5, while those of level 5 or 7
        // are left alone. The bearer is among the enemies and can be raised as well.
        if (!fighter || !enemies.Contains(fighter->object) || fighter->entityStats->LVL >= least) continue;
        fighter->entityStats->LVL = least;
        // The level has to be set first: the monster is levelled by it, and then its equipment is
        // counted again.
        fighter->entityStats->LevelMonster();
        fighter->entityStats->CalculateEquipmentBonuses();
    }
}

void TraitsOfTheHorde::SqueezeThroughBlockades() {
    const float size = Amount();
    for (const Handle<Object>& fighter : Battle().allEntitiesList) {
        const Handle<Object> blocker = fighter ? fighter->Get<EntityStats>()->myBuffer : nullptr;
        // Sets the scale outright instead of multiplying it, so a second run with the same amount
        // changes nothing.
        if (blocker) blocker->SetLocalScale({size, size, size});
    }
}
