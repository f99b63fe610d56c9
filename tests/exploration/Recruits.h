/*
 * Sets up a party that heroes can join and leave, for tests of recruiting. The constructor gives
 * the game its skills, traits, services and pop-ups, and puts three heroes into the party's
 * collection before they are entered in the database. Join, Dismiss and IsInOrder then work on the
 * party's parallel lists, in which one index stands for the same hero throughout.
 */
#pragma once
#include "combat/TraitHolder.h"
#include "input/ButtonLists.h"
#include "presentation/CombatTextRiser.h"
#include "rules/BuffController.h"
#include "rules/Leveler.h"
#include "tests/world/Visit.h"

// Kara has met the game's own heroes. In the meadow Veriviv has a place to wait.
struct RecruitsTest : VisitTest {
    PartyController& party = game.party;

    RecruitsTest() {
        game.Serve(game.tracker.leveler).messageQueuer = game.tracker.messageQueuer;
        game.database.defaultSkillsHolder = Content::Template("Prefabs/Game/skills")->Get<SkillsHolder>();
        game.database.traitHolder = Content::Template("Prefabs/Game/traits")->Get<TraitHolder>();
        for (const char* skill : {"Awareness", "Stealth", "Survival"}) game.database.availableSkills.Add(skill);
        for (const char* hero : {"Reziri", "Zezu", "Veriviv"}) party.partyCollection.Add(Content::Template(std::string("Prefabs/Characters/") + hero));
        party.AddAllHeroesToDatabase();
        game.Serve(game.tracker.buttonLists);
        game.Serve(game.tracker.buffController);
        game.variables.popUpGameObject = Content::Template("Prefabs/Game/pop_up")->Get<CombatTextRiser>();
        // One element serves as both holders, so pop-ups of either kind end up under it.
        game.variables.popUpHolder = game.variables.topPopUpHolder = game.Add<Element>("pop-ups", game.Add<Canvas>("screen", game.tracker.object).object).object;
        game.ui.createdStatSliders = Object::Make("bars", game.tracker.object);
        // Kept to be run for a scene later. It places entry 0, so the scene's list must be empty
        // until then.
        fill = [](SceneController& scene) {
            scene.characterLocations.Add(Object::Make("Veriviv", scene.object));
            scene.characterLocations[0]->SetPosition({6, 2});
        };
    }
    // A newcomer is expected at the end of the list; the reference is to that last entry.
    EntityStats& Join(const std::string& hero) {
        party.AddNewMemberToParty(hero, false, "", false);
        return *party.allCharacterStats.Last();
    }
    void Dismiss(int slot) {
        // DismissCharacter isn't told whom to send away, so the talker has to be set first. The
        // slot must be one that is taken.
        game.ui.currentTalker = party.partyMembers[slot];
        party.DismissCharacter();
    }
    // Compares names index by index with partyMembers and stops at the first that differs. Just
    // the number of heroes in the database is compared beforehand; the other lists are read at the
    // same indices, so they must be at least as long.
    bool IsInOrder() const {
        bool isSame = party.partyMembers.Count() == game.database._heroBase.Count();
        for (int i = 0; isSame && i < party.partyMembers.Count(); ++i)
            isSame = party.allCharacterStats[i]->object.name == party.partyMembers[i]->name && game.database._heroBase[i]->originalName == party.partyMembers[i]->name &&
                     party.allCharacterCC[i]->object.name == party.partyMembers[i]->name && party.allCharacterControllers[i]->object.name == party.partyMembers[i]->name;
        return isSame;
    }
};
