/*
 * Brings a run to later places by calling the game itself instead of pressing its way there. The
 * functions that look for exits or monsters hand back a name, or an empty string when nothing
 * fits, and their partners look that name up again in the scene as it then is. Whatever reads or
 * changes the exits and entities first asks IsOnTheWay. TravelTo also starts a game if need be and
 * strengthens the party to suit the place.
 */
#include "monkey/Road.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/Navigation.h"
#include "lifecycle/Database.h"
#include "monkey/Promises.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "story/DialogueGraph.h"
#include "story/ScrollController.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

namespace {

// The level is what Grow lifts the heroes towards before they set out. TravelTo finds it by
// comparing the whole scene name.
struct Place { const char* scene; int level; };
constexpr Place road[] = {
    {"underground_Zezivarod_Caverns_lvl1", 1},
    {"outdoor_Zezivarod_Vale",             3},
    {"indoor_Zezivarod_Cottage",           3},
    {"underground_RenaultsShelter",        4},
    {"town_Dizaruz_indoors",               6},
    {"indoor_Tethrys_door1",               7},
    {"underground_Bleak_Halls_lvl1",       8},
    {"outdoor_Gammon_door1",               9},
    {"underground_Miala_door1",           10},
    {"outdoor_White_Hill",                11},
};

// Whatever can be done in a battle may have been learned by then.
void Learn(int member) {
    EntityStats& hero = *Party().allCharacterStats[member];
    const SkillsHolder& all = Catalogue();
    // One draw for each quick slot. If the drawn skill has no step in CombatAbilities, the slot
    // keeps what it held.
    for (int slot = 0; slot < hero.myQuickChoices.Count(); ++slot) {
        // The upper end is left out, as the indexing below relies on, so this yields 0 or 1 and
        // about half of the draws are spells.
        const bool isSpell = Random::Whole(0, 2) == 0;
        const AbilityBase& skill = isSpell ? *all.mySpells[Random::Whole(0, all.mySpells.Count())] : *all.myAbilities[Random::Whole(0, all.myAbilities.Count())];
        if (!CombatAbilities::HasStep(skill.skillName)) continue;
        if (isSpell) Party().AddSpellsToHero(member, {skill.skillName}, true);
        else Party().AddAbilitiesToHero(member, {skill.skillName});
        hero.myQuickChoices[slot] = skill.skillName;
    }
}

void Grow(int level) {
    const List<Ref<HeroBase>>& known = Saved()._heroBaseCollection;
    // The limit of ten tries ends the loop even when a draw adds nobody, so the party may stay
    // below six. At level 1 nobody joins.
    for (int tries = 0; level > 1 && tries < 10 && Party().partyMembers.Count() < 6; ++tries)
        Party().AddNewMemberToParty(known[Random::Whole(0, known.Count())]->originalName, false, "", false);
    Pass(10);
    for (int member = 0; member < Party().partyMembers.Count(); ++member) {
        EntityStats& hero = *Party().allCharacterStats[member];
        // Sixty rounds at most, so a hero whose LVL stops rising can't hold the loop. One who is
        // at 9 already when 8 is asked for gets no round and stays at 9.
        for (int i = 0; i < 60 && hero.LVL < float(level); ++i) Tracker::ST->leveler->UpdateLVL(hero.object, 20, false);
        if (level > 1) Learn(member);
        // Comes before the points are filled, so that they are filled to the maximum that holds
        // with the equipment counted in.
        hero.CalculateEquipmentBonuses();
        hero.hitPoints = hero.totalHitPoints = hero.totalMaxHP;
        hero.manaPoints = hero.totalManaPoints = hero.totalMaxMP;
    }
}

} // namespace

bool IsOnTheWay() {
    const SceneController& scene = Scene();
    // A halted clock counts as busy too, even with no menu, battle, talk or window open.
    return !scene.inMenu && !scene.inCombat && !scene.dialogueOpen && scene.TakesClicks() && Time::scale > 0 && !Navigation::HasWindow();
}

std::string AnyPlaceOfTheRoad(std::mt19937& dice) { return road[dice() % std::size(road)].scene; }

void TravelTo(const std::string& scene) {
    if (Scene().inMenu) {
        Saved().NewGame();
        Pass(90);
    }
    if (!IsOnTheWay()) return;
    Saved().SkipIntro();
    // A scene that isn't on the road is still travelled to, but the party stays as it is. Grow
    // lets ten frames pass, which is why the question is asked again afterwards.
    for (const Place& place : road) if (place.scene == scene) Grow(place.level);
    if (!IsOnTheWay()) return;                      // somebody came up meanwhile
    Variables().cheatTeleporting = true;            // to where its way in leads
    Scene().loadNewArea->StartNewGame(scene, {});
    Pass(90);
}

// Ways within a place may still be hidden, and lead into rock.
std::string AnyWayOut(std::mt19937& dice) {
    std::vector<std::string> all;
    if (IsOnTheWay())
        for (const Handle<Object>& one : Scene().exitList) if (IsOn(one) && !one->Get<LoadNewArea>()->levelName.empty()) all.push_back(one->name);
    return all.empty() ? "" : all[dice() % all.size()];
}

void LeaveBy(const std::string& wayOut) {
    if (!IsOnTheWay()) return;
    // Goes by name alone, so if several open exits share it, each of them is used.
    for (const Handle<Object>& one : Scene().exitList) if (IsOn(one) && one->name == wayOut) one->Get<LoadNewArea>()->Use();
}

bool ReadStone() {
    if (!IsOnTheWay()) return false;
    // True tells that the scroll was asked to open, not that it has been read.
    Shown().scrollController->OpenScroll(Content::Load<DialogueGraph>("obelisk_1"), {});
    return true;
}

std::string AnyMonster(std::mt19937& dice) {
    std::vector<std::string> all;
    if (IsOnTheWay())
        for (const Handle<EntityController>& one : Scene().allEntities)
            if (one && one->object.IsActiveInScene() && one->combatController && one->combatController->isMonster) all.push_back(one->object.name);
    // A name borne by three monsters stands in the list three times and is three times as likely
    // to come up.
    return all.empty() ? "" : all[dice() % all.size()];
}

void Meet(const std::string& monster) {
    if (!IsOnTheWay()) return;
    for (const Handle<EntityController>& one : Scene().allEntities) {
        if (!one || one->object.name != monster) continue;
        // Both sides lose their combatSafety before the monster is put on the leader's spot.
        // Everyone of that name is moved, not just the first.
        Leader().combatSafety = one->entityState->combatSafety = -1;
        one->object.SetPosition(Leader().object.Position());
    }
}
