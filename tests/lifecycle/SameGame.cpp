/*
 * Compares what is on screen after loading one saved game from the title with what is there after
 * loading it out of many other situations. SaveEarly and SaveLate prepare two games; LoadEarly
 * loads the first, walks through field, bags and speech, and writes down what it sees as a set of
 * strings. The test takes one such set as reference, then for each situation loads the late game,
 * brings the situation about, calls LoadEarly again and lists the differences. Both saves must
 * exist before the reference is taken.
 */
#include "combat/GFPools.h"
#include "input/Navigation.h"
#include "magic/SpellDetails.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "story/TriggerController.h"
#include "tests/combat/Caverns.h"
#include "ui/Bag.h"
#include <set>

namespace {

using Seen = std::set<std::string>;

// Whatever was played before: what a loaded game shows, and what can be pressed in it, is the same as from the title.
struct SameGame : Caverns {
    // The early game lies in the quick save slot because LoadEarly fetches it with F9.
    static constexpr int early = Database::quickSave, late = 2;

    void Save(int slot) {
        Saved().SaveSlot(slot);
        Saved().FinishSaving();
    }
    // The hill has given way, and the leader stands on the ledge, alone and without any buttons but the torch.
    void SaveEarly() {
        FallUnderTheHill();
        stage.Frames(60);
        HearOut();
        Save(early);
    }
    // A later game with more heroes and another place, so that much of what it shows has to
    // disappear when the early one is loaded over it.
    void SaveLate() {
        Saved().NewGame();
        stage.Frames(60);
        for (const char* hero : {"Vevura", "Voduraze"}) Party().AddNewMemberToParty(hero, false, "", false);
        GoTo("outdoor_Zezivarod_Vale", {38, 15});
        Save(late);
    }

    // Walks down the tree and stops at an inactive part, whose children are thus left out too. A
    // child B of A is noted as "on the field: A > B", followed by its text in quotes and by ", to
    // be pressed" if it can be used.
    static void Note(const Object& part, const std::string& way, Seen& seen) {
        if (!part.IsActive()) return;
        const Handle<TextGraphic> words = part.Get<TextGraphic>();
        seen.insert(way + part.name + (words ? " \"" + words->text + "\"" : "") + (Navigation::IsUsable(part) ? ", to be pressed" : ""));
        for (const Handle<Object>& child : part.Children()) Note(*child, way + part.name + " > ", seen);
    }
    Seen LoadEarly() {
        Seen seen;
        // The long wait lets fades and movements come to rest, since a part caught halfway would
        // count as a difference. The speed of time is noted as well, so a game left paused is
        // found.
        const auto look = [&](const std::string& where) {
            stage.Frames(240);
            for (const Handle<Canvas>& layer : Canvas::All()) Note(layer->object, where + ": ", seen);
            seen.insert(where + ": time runs at " + std::to_string(Time::scale));
        };
        // Two places are used so that the pointer moves at least once, even if it already stood at
        // one of them.
        for (const float x : {300.f, 301.f}) {                  // the mouse is in hand: hints speak of it
            InputEvents::MovePointer({x, 300});
            stage.Frames(2);
        }
        // Speeches refuse the key, but the saved games may lie open as one begins.
        if (Scene().inMenu || Scene().dialogueOpen) Saved().LoadSlot(early);
        else Tap(KeyCode::F9);
        look("on the field");
        // The bags are opened and closed again with Escape before the speech is started, so each
        // look has its own state.
        Press(*Shown().ui_playerSlots[0]);
        look("in the bags");
        Tap(KeyCode::Escape);
        Object::FindActive("Obelisk")->Get<TriggerController>()->SendAMessage("OpenDialogue");
        look("in the next speech");
        HearOut();
        look("after it");
        return seen;
    }
    // Press and release fall into different frames, so that the key is seen as held in between.
    void Tap(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(2);
    }

    // A negative row leaves the list open. Otherwise the first child is skipped: row 0 presses
    // Child(1).
    void Choose(const Dropdown& list, int row) {
        Press(list.object);
        if (row >= 0) Press(*list.object.Child("Dropdown List")->Child(0)->Child(0)->Child(row + 1));
    }
};

TEST_F(SameGame, WhateverWasPlayedBefore) {
    SaveEarly();
    SaveLate();
    Start();
    const Seen fromTitle = LoadEarly();
    // The lambdas capture nothing and get the fixture as an argument. An ASSERT that fails in one
    // of them leaves that lambda alone, and the loop goes on with the comparison.
    struct Situation { const char* name; void (*begin)(SameGame&); };
    for (const Situation& before : {
        Situation{"the field",        [](SameGame&) {}},
        Situation{"a battle",         [](SameGame& it) { it.Meet({"cave_rat_1-1"}); ASSERT_TRUE(it.AwaitHero()); }},
        Situation{"a camp",           [](SameGame& it) { it.Press(*Shown().buttonLineUp[FieldRow::Camp]); it.stage.Frames(180); }},
        Situation{"a way to the fire", [](SameGame& it) { it.Press(*Shown().buttonLineUp[FieldRow::Camp]); it.stage.Frames(20); }},
        Situation{"another page of the bags", [](SameGame& it) { it.Press(*Shown().ui_playerSlots[1]); it.Press(*Shown().inventoryUIElements[0]->Child("Turn")->Child("On")); }},
        Situation{"an open list",     [](SameGame& it) { it.Choose(*Shown().actionDropdown, -1); }},
        Situation{"an aimed spell",   [](SameGame& it) {
            GF::CalcualteHPLoss(*Party().allCharacterStats[0], 5);
            it.Choose(*Shown().actionDropdown, 0);
            it.Press(*Shown().skillAbilitySpellButtonHolder->Child(0));
            // Makes sure that a spell is really being aimed; without it the case could pass as a
            // plain load from the field.
            EXPECT_TRUE(Tracker::ST->spellDetails->castingSpell);
        }},
        Situation{"a word",           [](SameGame& it) { it.ClickOn(Object::FindActive("Obelisk")->Position()); it.stage.Frames(100); }},
    }) {
        SCOPED_TRACE(before.name);
        // Each situation starts from the same late game, so none builds on what the one before
        // left behind.
        Saved().LoadSlot(late);
        stage.Frames(90);
        before.begin(*this);
        Look(before.name);
        const Seen now = LoadEarly();
        std::string difference;
        // Both directions are needed: the first loop finds leftovers of the game before, the
        // second finds parts that the load failed to bring back.
        for (const std::string& part : now) if (!fromTitle.contains(part)) difference += "\nnew: " + part;
        for (const std::string& part : fromTitle) if (!now.contains(part)) difference += "\nmissing: " + part;
        EXPECT_TRUE(difference.empty()) << difference;
    }
}

} // namespace
