/*
 * Tests triggers twice over: alone in a small built scene, and in the places of the real game.
 * Spot makes the containers, a leader and triggers by hand, then moves the leader in and out or
 * sends an action by its name. Wanderer plays the game itself, walks into places, and watches
 * which triggers are still on and what the party says. Much of it waits by counting frames, sixty
 * to the second.
 */
#include "core/VariableBase.h"
#include "core/Services.h"
#include "exploration/LoadNewArea.h"
#include "lifecycle/Database.h"
#include "platform/AudioSource.h"
#include "platform/Files.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "story/InputController.h"
#include "story/Invoker.h"
#include "story/TriggerController.h"
#include "tests/Game.h"
#include "tests/Play.h"
#include "tutorial/TutorialManager.h"
#include "ui/Bag.h"
#include "world/ContainerDataHandler.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/EntityState.h"

namespace {

// ---- When a trigger fires

struct Spot : testing::Test {
    // Has to stand before places, which is initialised from it.
    Game game;
    ContainerDataHandler& places = game.Serve(game.scene.containerDataHandler);
    PlayerController* leader = nullptr;

    Spot() {
        // Area hangs its triggers in one of these containers, so they must exist before a test
        // makes its first trigger.
        for (Handle<Object>* place : {&places.townsfolkContainerTransform, &places.heroContainerTransform,
            &places.entityContainerTransform, &places.triggerContainerTransform})
            *place = Object::Make("container");
        game.AddHero("Kara");
        leader = &game.AddLeader({0, 0});
    }
    // Two tiles wide, around (3, 0)
    TriggerController& Area(const char* name, const char* action = "") {
        const Handle<Object> thing = Object::Make(name, places.triggerContainerTransform);
        thing->SetPosition({3, 0});
        thing->Add<SpriteRenderer>();
        TriggerController& trigger = *thing->Add<TriggerController>();
        trigger.colliderBounds = thing->Add<BoxCollider>();
        // Two wide around x = 3 reaches from 2 to 4: Stand(0) is outside, Stand(3) and Stand(3.5f)
        // are inside.
        trigger.colliderBounds->SetSize({2, 2});
        trigger.invokeFunction = action;
        return trigger;
    }
    void Stand(float x, int frames = 2) {
        leader->object.SetPosition({x, 0, -1});
        // The leader keeps a position of its own besides that of the object, and both have to
        // agree before the frames run.
        leader->pos = leader->object.Position();
        game.Frames(frames);
    }
};

TEST_F(Spot, FiresOnceAndWakesAnother) {
    TriggerController &once = Area("once", "ToggleObject"), &next = Area("next");
    once.inputGameObject = Object::Make("lamp");
    once.inputGameObject->SetActive(false);
    once.genericBool = once.disableFirstTime = once.activateOtherTrigger = true;
    // At sixty frames a second this is 90 frames. The lamp is still dark after the two frames of
    // Stand and lit after 95 more, although the trigger has been switched off in between.
    once.invokeDelay = 1.5f;
    once.otherTriggers = {next};
    next.object.SetActive(false);
    // The leader is at x = 0 for these frames, so that Stand(3) is an entry and not a start
    // inside.
    game.Frames(2);
    Stand(3);
    EXPECT_FALSE(once.object.IsActive());
    EXPECT_TRUE(next.object.IsActive());
    EXPECT_FALSE(once.inputGameObject->IsActive());
    game.Frames(95);
    EXPECT_TRUE(once.inputGameObject->IsActive()) << "its action runs though it is off";
}

TEST_F(Spot, FiresAtEachEntry) {
    TriggerController& count = Area("count", "CountdownToSecondaryEvent");
    // The counts here go no higher than 3, so this limit stays out of reach and nothing but the
    // counting is tested.
    count.amount2 = 100;
    // Leaving runs the same counter as entering. That is why the steps expect 0, 1, 1, 2, 3:
    // staying inside adds nothing, while going out adds one just as coming in does.
    count.invokeFunctionOnLeave = "CountdownToSecondaryEvent";
    struct Step { const char* when; float x; float counted; };
    for (const Step& s : {Step{"outside", 0, 0}, Step{"enters", 3, 1}, Step{"stays", 3.5f, 1},
        Step{"leaves", 0, 2}, Step{"comes again", 3, 3}}) {
        SCOPED_TRACE(s.when);
        Stand(s.x, 10);
        EXPECT_EQ(count.amount, s.counted);
    }
}

TEST_F(Spot, WaitsOnceBeforeItFires) {
    TriggerController& slow = Area("slow", "CountdownToSecondaryEvent");
    slow.amount2 = 100;
    slow.initialDelay = 0.5f;
    game.Frames(2);
    // Half a second is 30 frames, so after 20 the action is still waiting. It then runs although
    // the leader has gone, and the count of 1 shows that the meetings in those 20 frames did not
    // each start a wait of their own.
    Stand(3, 20);                       // each of these frames meets it
    EXPECT_EQ(slow.amount, 0);
    Stand(0, 90);
    EXPECT_EQ(slow.amount, 1);
}

// ---- What triggers do

TEST_F(Spot, WordsAndCounters) {
    TriggerController& trigger = Area("word");
    const Handle<Object> window = Object::Make("input");
    InputController& typed = *window->Add<InputController>();
    game.ui.inputScroll = window;
    VariableBase& progress = *game.variables.myVariables;

    trigger.inputName = "mapEnabled";
    trigger.genericBool = true;
    // SendAMessage runs an action by name without anybody walking in. SetBool takes the variable
    // from inputName and the value from genericBool.
    trigger.SendAMessage("SetBool");
    EXPECT_TRUE(progress.mapEnabled);

    TriggerController& other = Area("other");
    trigger.otherTriggers = {other};
    // The same trigger has to answer all the cases below, so it must not switch itself off after
    // the first right word.
    trigger.neverDisableEvenOnCompletion = true;
    progress.magicWords = {"Mar-tukar", "unlearned"};
    struct Case { const char* when; int word; const char* name; const char* typed; bool isRight; };
    // Case, spaces and hyphens don't count, so "martukar" matches "Mar-tukar", but a missing
    // letter does. Words 0 and 1 are places in magicWords, where an entry reading "unlearned"
    // can't be matched even by typing just that. With 9999, far past both entries, inputName is
    // what the typed text is held against.
    for (const Case& c : {
        Case{"as people write it",       9999, "Open-Sesame", " open sesame", true},
        Case{"a letter is missing",      9999, "Open-Sesame", "open sesam", false},
        Case{"nothing is asked for",     9999, "", "open", false},
        Case{"a magic word",             0, "", "martukar", true},
        Case{"one not yet learned",      1, "unlearned", "unlearned", false},
    }) {
        SCOPED_TRACE(c.when);
        // Switched off again before each case, or a right answer would still show in the next one.
        other.object.SetActive(false);
        trigger.inputInt = c.word;
        trigger.inputName = c.name;
        typed.inputEntry = c.typed;
        trigger.SendAMessage("TestInputEntry");
        EXPECT_EQ(other.object.IsActive(), c.isRight);
    }

    // The number after the slash is the count. One below zero is replaced and not added to: 2
    // typed on -5 gives 2, not -3. Another 8 makes 10, which reaches the entry in listOfInts and
    // wakes the other trigger. The name "goblins" is enough to find "goblins slain".
    progress.numberCounters = {"goblins slain/-5"};
    trigger.inputName = "goblins";
    trigger.listOfInts = {10};
    other.object.SetActive(false);
    typed.inputNum = 2;
    trigger.SendAMessage("AddNonGoldCounter");
    EXPECT_EQ(progress.numberCounters[0], "goblins slain/2");
    EXPECT_FALSE(other.object.IsActive());
    typed.inputNum = 8;
    trigger.SendAMessage("AddNonGoldCounter");
    EXPECT_TRUE(other.object.IsActive());
}

TEST_F(Spot, CreaturesDoAsTheyAreTold) {
    EntityController& wolf = game.AddCreature("Wolf-1", {5, 0});
    wolf.object.SetParent(places.entityContainerTransform);
    game.Frames(2);
    TriggerController& trigger = Area("told");
    trigger.inputName = "Wolf-1";
    trigger.locationPos = {-4, 2, -1};
    trigger.SendAMessage("TeleportEntity");
    EXPECT_EQ(Vec2(wolf.object.Position()), Vec2(-4, 2));
    // The state holds its own copy of the place, which must move along with the body.
    EXPECT_EQ(wolf.entityState->_lookup_entityLocX, -4);

    wolf.entityState->mySpawnables = {"a", "b", "c", "d", "e"};
    trigger.inputInt = 2;
    trigger.SendAMessage("SetMaxSpawnables");
    EXPECT_EQ(wolf.entityState->mySpawnables.Count(), 2);

    // Each entry is a name, x and y between slashes. Nobody by the second name is in the party,
    // and that must not keep Kara from being moved.
    trigger.listOfStrings = {"Kara/7/-3", "Nobody/1/1"};
    trigger.SendAMessage("TeleportCharacters");
    EXPECT_EQ(Vec2(game.party.partyMembers[0]->Position()), Vec2(7, -3));
    EXPECT_FALSE(game.party.partyMembers[0]->IsActive()) << "the leader would be seen twice";

    // Made just before the unknown action, so that the one error counted is the one from "Fly".
    Log::Collector log;
    trigger.SendAMessage("Fly");
    EXPECT_EQ(log.errors.size(), 1u);
}

TEST_F(Spot, ContentWithAnUnknownActionIsComplainedAbout) {
    using Action = std::string TriggerController::*;
    // These are the string fields that must hold the name of a known action, reflectionGameObject
    // among them. A new trigger for each round keeps a single field wrong at a time, and Problem
    // returns an empty string as long as nothing is.
    for (const Action field : {&TriggerController::invokeFunction, &TriggerController::invokeSecondaryFunction,
        &TriggerController::invokeFunctionOnConstant,
                               &TriggerController::invokeFunctionOnLeave, &TriggerController::reflectionGameObject}) {
        TriggerController& trigger = Area("typo", "OpenDoor");
        EXPECT_EQ(trigger.Problem(nullptr), "");
        trigger.*field = "OpenDor";
        EXPECT_NE(trigger.Problem(nullptr), "");
    }
}

// ---- In the game

struct Wanderer : Play {
    void Arrive(const char* scene, Vec2 place) {
        GoTo(scene, place);
        Leader().combatSafety = 1000;
    }
    void Walk(Vec2 place, int seconds = 3) {
        ClickOn(place);
        stage.Frames(60 * seconds);
    }
    // What the members say within the next seconds.
    std::string Said(int seconds = 12) {
        std::string all, last;
        for (int i = 0; i < seconds * 60; ++i) {
            stage.Frames();
            const TutorialManager& panel = *Tracker::ST->tutorialManager;
            const std::string now = panel.object.IsActiveInScene() ? panel.displayText->text : "";
            // A line stays up for many frames and is taken once, when it differs from the frame
            // before. An empty panel resets last, so the same line said again after a pause is
            // taken again.
            if (!now.empty() && now != last) all += now + " | ";
            last = now;
        }
        return all;
    }
    // FindActive finds nothing that is switched off, so a trigger that has fired and gone off
    // counts as not on.
    static bool IsOn(const char* trigger) { return bool(Object::FindActive(trigger)); }
};

TEST_F(Wanderer, MeetsWhatTheCavernsHold) {
    constexpr const char* caverns = "underground_Zezivarod_Caverns_lvl1";
    Arrive(caverns, {20, -33});
    ASSERT_TRUE(IsOn("Black water"));
    ClickOn({25, -33});
    stage.Frames(90);
    Look("water");
    const std::string said = Said();
    EXPECT_NE(said.find("Grrr"), said.npos) << said;
    EXPECT_NE(said.find("Black water, and not a ripple"), said.npos) << said;
    // Having spoken, the trigger is off; the next test relies on the same behaviour.
    EXPECT_FALSE(IsOn("Black water"));

    Arrive(caverns, {20, -31});
    DoorController& door = *Object::FindActive("Vault door")->Get<DoorController>();
    const DoorController& gate = *Object::FindActive("Vault gate")->Get<DoorController>();
    ClickOn(gate.object.Position());
    EXPECT_FALSE(gate.doorBase->open) << "nobody lifts it by hand";
    Look("gate");
    // Unlocked by hand first, as the test has no key to use. The gate behind is left alone: it has
    // to open because somebody walks up to it.
    door.doorBase->locked = false;
    door.OpenCloseDoor();
    Walk({20, -27});
    EXPECT_TRUE(gate.doorBase->open);
    Look("gate_open");
    Walk({20, -25});
    // Standing two tiles further on shows that the open gate can be walked through and doesn't
    // merely look open.
    EXPECT_EQ(Vec2(Leader().object.Position()), Vec2(20, -25));

    Arrive(caverns, {32, -27});
    const PointLight& daylight = *Object::FindActive("Shaft")->Get<PointLight>();
    // Made after the arrival, so it counts what is heard from here on.
    SoundRecorder ear;
    Walk({32, -24}, 2);
    // The first stop gives the brightness to compare with. Further up the light must be stronger,
    // and the earthquake must have been heard exactly once between the two stops.
    const float low = daylight.intensity;
    EXPECT_GT(low, 0);
    EXPECT_EQ(ear.Count("Earthquake_1"), 0);
    Walk({32, -20}, 3);
    EXPECT_GT(daylight.intensity, low);
    EXPECT_EQ(ear.Count("Earthquake_1"), 1);
    EXPECT_FALSE(IsOn("Restless mountain") || IsOn("Falling dust"));
    Look("daylight");
}

TEST_F(Wanderer, FindsQuietWhatHasFired) {
    constexpr const char* caverns = "underground_Zezivarod_Caverns_lvl1";
    Arrive(caverns, {24, -33});
    Walk({28, -33});
    ASSERT_FALSE(IsOn("Black water"));
    Scene().loadNewArea->TeleporTo(30, 9, "outdoor_Zezivarod_Vale");
    stage.Frames(120);
    // Proves that the party really was in the vale, so that coming back loads the caverns again
    // and doesn't just leave them as they were.
    ASSERT_TRUE(IsOn("Open sky"));
    Scene().loadNewArea->TeleporTo(24, -33, caverns);
    stage.Frames(120);
    EXPECT_FALSE(IsOn("Black water"));
    // A trigger that has not fired must come back switched on; otherwise the check before it would
    // also pass if all of them were lost.
    EXPECT_TRUE(IsOn("Restless mountain"));
}

TEST_F(Wanderer, KeepsTheEndsOfChapters) {
    Database& saved = Saved();
    saved.GetWritePath(12);
    // Each file holds its own slot number, so that its text tells later where it was moved from.
    for (int slot : {12, 13, 23}) Files::Write(saved.NewSavePath(slot), std::to_string(slot));
    const Handle<Object> page = Object::Make("page");
    // The Invoker acts when its object is switched on. It is therefore filled in while the page is
    // off, and SetActive(true) below sets off the saving.
    page->SetActive(false);
    Invoker& action = *page->Add<Invoker>();
    action.functionToInvoke = "SaveGame";
    action.indexNum = 12;
    page->SetActive(true);
    // The files may be read only once the writing is done.
    saved.FinishSaving();
    EXPECT_GT(Files::Read(saved.NewSavePath(12)).bytes.size(), 1000u);
    // Saving to 12 pushes what was there along: "12" goes to 13 and "13" to 14. Slot 14 was free,
    // so the push ends there and 23 keeps its own text.
    for (const auto& [slot, game] : {std::pair(13, "12"), std::pair(14, "13"), std::pair(23, "23")})
        EXPECT_EQ(Files::Read(saved.NewSavePath(slot)).bytes, game) << slot;
    // Clears the whole range, so that no made-up save is left for another test to find.
    for (int slot = 12; slot < 24; ++slot) Files::Delete(saved.NewSavePath(slot));
}

// On a wide screen fewer rows are seen.
TEST_F(Wanderer, EntersPlacesWhoseMiddleIsOutOfView) {
    Screen::width = 3440;
    Screen::height = 1440;
    GoTo("outdoor_Zezivarod_Vale", {17, 18});
    ClickOn(Vec2{13, 18});
    stage.Frames(240);
    // The flag on this hero is the sign that the place was entered.
    for (const Ref<HeroBase>& hero : Saved()._heroBaseCollection) if (hero->originalName == "Rezuzov") EXPECT_TRUE(hero->canBeDismissed);
}

TEST_F(Wanderer, MakesAWishAtTheWell) {
    Arrive("outdoor_Zezivarod_Vale", {30, 9});
    const Vec2 well = Object::FindActive("Wishing well")->Position();
    ClickOn(well);
    Look("well");
    EXPECT_NE(Said(4).find("down there"), std::string::npos);
}

// Somebody in the party says in time what a place asks for.
TEST_F(Wanderer, IsWarned) {
    struct Place { const char* scene; Vec2 from; const char* word; };
    for (const Place& p : {
        Place{"underground_RenaultsShelter",      {9, 19},  "chest"},
        Place{"town_Dizaruz_indoors",             {2, 3},   "rested and well armed"},
        Place{"underground_Bleak_Halls_lvl1",     {30, 20}, "ghast"},
        Place{"underground_Miala_door1",          {10, 13}, "boulder"},
    }) {
        SCOPED_TRACE(p.scene);
        Arrive(p.scene, p.from);
        // Nine seconds are 540 frames, and the word may fall in any line said during them.
        EXPECT_NE(Said(9).find(p.word), std::string::npos);
    }
}

// Whoever has the Codex can read it.
TEST_F(Wanderer, WondersAtTheFirstBookOfSpells) {
    for (const bool hasCodex : {false, true}) {
        SCOPED_TRACE(hasCodex);
        Saved().NewGame();
        stage.Frames(90);
        // Set after NewGame, which begins with progress of its own, and before the chest is
        // emptied, as that is what calls forth the remark.
        Progress().gotCodex = hasCodex;
        const Object& chest = *Object::FindActive("Chest by the fire");
        // The place of the chest is worked out before Arrive runs, so the chest must already be
        // there when a new game begins. The leader is put one tile to its right.
        Arrive("underground_Zezivarod_Caverns_lvl1", Vec2(chest.Position()) + Vec2{1, 0});
        ClickOn(Object::FindActive("Chest by the fire")->Position());
        ASSERT_TRUE(Shown().stashIsOpen);
        Shown().Bags().TakeAllItems();
        // The remark must be missing exactly when the Codex is there: without it the search
        // succeeds, and false equals false.
        EXPECT_EQ(Said(12).find("slices of wood") == std::string::npos, hasCodex);
    }
}

} // namespace
