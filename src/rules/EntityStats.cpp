/*
 * Checks a character's data for names that nothing answers to, and brings its numbers up when it
 * is created. Problem changes nothing and returns the first fault it meets as a sentence, or an
 * empty string. Created fills in what a count relies on, has everything counted and levels a
 * monster last, while Start only counts again. IsStone and Stands answer from the present state.
 */
#include "rules/EntityStats.h"
#include "abilities/CombatAbilities.h"
#include "combat/AutomaticTurns.h"
#include "combat/WeaponController.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/Parts.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "magic/FieldMagic.h"
#include "platform/Content.h"
#include "platform/Object.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemText.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/CommentController.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(EntityStats);

// By itself, or as others are taught it: "Slam", or "Slam/3" for a level of its own.
static bool Knows(const EntityStats& stats, std::string_view ability) {
    if (stats.skillsHolder && Named::Has(stats.skillsHolder->myAbilities, &SkillBase::skillName, ability)) return true;
    // Cut at the slash, so "Slam/3" counts as "Slam" and its level plays no part.
    if (stats.myStartingAbilities) for (const std::string& taught : stats.myStartingAbilities) if (Parts(taught)[0] == ability) return true;
    return false;
}

// "Attack Nearest Ability Slam": battles know the second word and the last one.
std::string EntityStats::Problem(const Object*) const {
    if (!naturalWeapon.empty() && !Content::HasTemplate("Prefabs/Items/Weapon/" + naturalWeapon)) return "there is no weapon " + naturalWeapon;
    for (const List<std::string>& things : {initialItems, alwaysItemDrops, commonItemDrops, uncommonItemDrops, rareItemDrops, uniqueItemDrops})
        if (const std::string problem = ItemText::ProblemIn(things); !problem.empty()) return problem;
    for (const List<std::string>& deeds : {myStartingAbilities, myStartingSpells}) {
        // Both lists are held against both tables, so a spell among the abilities passes too.
        if (deeds) for (const std::string& taught : deeds)
            if (const std::string deed(Parts(taught)[0]); !CombatAbilities::HasStep(deed) && !FieldMagic::Has(deed)) return "nothing to be learned is called " + deed;
    }
    for (const List<std::string>& actions : {potentialActions, patternActions}) {
        if (!actions) continue;
        for (const std::string& action : actions) {
            const auto words = Parts(action, ' ');
            if (words.size() > 1 && !AutomaticTurns::IsTarget(words[1])) return "nobody is aimed at by the word " + std::string(words[1]);
            // Only entries of exactly four words name a deed. "Weapon" in third place or "Random"
            // in fourth leaves no name to look up, so they must be passed over before the checks
            // below.
            if (words.size() != 4 || words[2] == "Weapon" || words[3] == "Random") continue;
            const std::string deed(words[3]);
            if (words[2] != "Ability" && words[2] != "Spell") return "nothing is done with the word " + std::string(words[2]);
            if (!CombatAbilities::HasStep(deed)) return "no ability or spell is called " + deed;
            // Spells need not be known, and neither need the abilities of anybody but a monster.
            if (words[2] == "Ability" && isMonster && !Knows(*this, deed)) return "it would use " + deed + ", which it has not learned";
        }
    }
    return {};
}

void EntityStats::Created() {
    if (otherObject) return;
    // The records run beside the list of objects, so an empty list gets one for each entry there.
    if (myWornEquipmentIB.IsEmpty()) for (int i = myWornEquipment.Count(); i > 0; --i) myWornEquipmentIB.Add(New<ItemBase>());
    uiController = Tracker::ST->uiController;
    if (!skillsHolder) skillsHolder = object.Add<SkillsHolder>();       // it may learn yet
    if (object.name == "Player") return;            // the leader's walking figure: the numbers are the hero's
    // _ItemBack speaks for all twelve places: once it is set, none is assigned again. This has to
    // come before the count, which reads the places.
    if (!_ItemBack && equipmentHolder && equipmentHolder->ChildCount() >= Place::count) AssignWearableItems();
    CalculateEquipmentBonuses();
    hitPointsRemainder = manaPointsRemainder = 0;
    if (isMonster) LevelMonster();
}

bool EntityStats::IsStone() const { return entityController->entityState->petrified; }
// Life is asked first, so the state of the dead is not looked up.
bool EntityStats::Stands() const { return hitPoints > 0 && !IsStone(); }

void EntityStats::Start() {
    // No levelling here: attributes grow with every call of LevelMonster.
    if (otherObject || (isMonster && !SceneController::sceneController->inCombat)) return;
    CalculateEquipmentBonuses();
}
