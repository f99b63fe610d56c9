/*
 * Plays one scripted session three times, with keys, with a pad and with a finger, each through
 * the common type Hands. Begin has to come first, since it creates the character and the game that
 * the other steps walk about in. The later steps jump to known places with GoTo where they need
 * one, and close their windows again, so that the next step starts on the open field. A last test
 * works without hands: it opens the windows one after another and follows the ways between their
 * buttons.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "exploration/LoadNewArea.h"
#include "input/BinaryChoiceController.h"
#include "platform/Files.h"
#include "platform/Time.h"
#include "presentation/ToggleLight.h"
#include "story/ScrollController.h"
#include "tests/Chance.h"
#include "tests/input/Hands.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/CampRoles.h"
#include "ui/MapController.h"
#include "ui/PickList.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/ExchangeController.h"
#include "world/SceneController.h"

namespace {

// The whole game by one pair of hands: from the title to a saved game, through a talk, a trade, the bags and a battle.
struct Tour : AtTitle {
    // The result is dereferenced at once, so the name has to exist below the canvas.
    static Object& Panel(const char* name) { return *Shown().mainCanvas->Child("Panels")->Child(name); }
    static Object& Window(const char* name) { return *Shown().mainCanvas->Child("Windows")->Child(name); }
    void Begin(Hands& hands) {
        hands.Press(*Object::FindActive("title_screen")->Child("Menu")->Child("New Game"));
        stage.Frames(3);
        Object& sheet = *Shown().characterCreationUI;
        ASSERT_TRUE(sheet.IsActiveInScene());
        hands.LookAround();
        hands.Press(*Tracker::ST->binaryChoiceController->yesButton);           // wants lessons
        stage.Frames(3);
        hands.LookAround();
        hands.Press(*sheet.Child("Distribute"));
        hands.Press(*sheet.Child("Traits")->Child("BigBreakfast"));
        hands.Press(*sheet.Child("Abilities")->Child("Parry"));
        hands.Press(*sheet.Child("Abilities")->Child("Focus"));
        hands.Press(*sheet.Child("Accept"));
        // Gives the change of scene time to finish before the name of the scene is checked.
        stage.Frames(90);
        ASSERT_EQ(Scene().sceneName, "outdoor_Hill_Road");
        Listen(hands);
        Look("tour_road");
        hands.PressBesideField(*Saved().skipButton);
        stage.Frames(90);
        ASSERT_EQ(Scene().sceneName, "underground_Zezivarod_Caverns_lvl1");
    }

    // The story begins with a talk: read on, and take the first answer.
    void Listen(Hands& hands) {
        const ScrollController& scroll = *Shown().scrollController;
        // Waits for the scroll to open, for 400 frames at most, so that a story that never starts
        // fails the assertion and does not hang the test.
        for (int i = 0; i < 400 && !scroll.object.IsActive(); ++i) stage.Frames();
        ASSERT_TRUE(scroll.object.IsActive());
        stage.Frames(100);
        // At most 200 steps are taken, either an answer or a page each. A talk that goes round in
        // circles is caught by the check after the loop.
        for (int i = 0; i < 200 && scroll.object.IsActive(); ++i) {
            if (scroll.selectingOptions) {
                const Handle<Object> answer = scroll.tempButtonHolder->Child("0");
                // Any hands but a finger first read on while the answers are up. That must not
                // choose one, so the answer has to be there still. Only after another 60 frames is
                // it pressed in earnest.
                if (!dynamic_cast<Finger*>(&hands)) hands.ReadOn();
                ASSERT_TRUE(answer && scroll.selectingOptions) << "whoever reads on quickly has not seen the answers yet";
                stage.Frames(60);
                hands.Press(*answer);
            } else hands.ReadOn();
            stage.Frames(12);
        }
        EXPECT_FALSE(scroll.object.IsActive());
        stage.Frames(60);
    }

    void WalkAndTalk(Hands& hands) {
        const Vec2 before = Leader().object.Position();
        hands.Walk({0, 1}, 30);
        EXPECT_GT(Leader().object.Position().y, before.y + 0.5f);
        GoTo("outdoor_Zezivarod_Vale", {24, 6});
        Object& girl = *Object::FindActive("farm_girl_1-1");
        // The leader is put 1.2 above the girl, and the short walk downwards then turns him
        // towards her. His pos is set along with the object, so that the two agree.
        Leader().object.SetPosition(girl.Position() + Vec3{0, 1.2f});
        Leader().pos = Leader().object.Position();
        stage.Frames(10);
        hands.Walk({0, -1}, 3);
        SendButterfliesAway();
        Look("tour_near");
        hands.Use();
        ASSERT_TRUE(Shown().talking) << "with the farm girl";
        hands.LookAround();
        Look("tour_talk");
        hands.Press(*Shown().dialogueBook->Child("Trade"));
        ASSERT_TRUE(Window("Trade").IsActiveInScene());
        hands.LookAround();
        // Ends with member 0, so the rest of the trade is done by the first of the party.
        for (const int who : {1, 0}) {
            hands.Press(*Shown().ui_playerSlots[who]);
            EXPECT_EQ(Shown().currentCharacter, Party().partyMembers[who]) << "haggles";
        }
        hands.Press(*Window("Trade").Child("List")->Child("Viewport")->Child("Content")->Children().Last());
        hands.Press(*Window("Trade").Child("Sell"));
        Look("tour_trade");
        hands.LookAround();
        hands.Press(*Window("Trade").Child("Card")->Child("Own")->Child("Many"));
        hands.LookAround();
        hands.Press(*Window("Trade").Child("Many")->Child("Wearable"));
        hands.LookAround();
        // Each step back may close one layer only: first the question, then the choice of many.
        // The trade below them stays open both times.
        for (const char* left : {"Question", "Many"}) {
            hands.Back();
            EXPECT_FALSE(Window("Trade").Child("Many")->Child("Question")->IsActiveInScene()) << left;
            EXPECT_TRUE(Window("Trade").IsActive());
        }
        EXPECT_FALSE(Window("Trade").Child("Many")->IsActive());
        hands.Back();
        // The number of windows left is not fixed here, so it goes back until none is open, three
        // times at most. Time has to run again afterwards, as the check of the scale shows.
        for (int windows = 0; windows < 3 && Navigation::HasWindow(); ++windows) hands.Back();
        EXPECT_FALSE(Navigation::HasWindow());
        EXPECT_EQ(Time::scale, 1);
    }

    // What somebody can be given, or gives.
    void MilkCow(Hands& hands) {
        // Opens the exchange directly for the first entity that is milked with a bucket, without
        // walking there. If there is none, no window opens and the assertion below fails.
        for (const Handle<EntityController>& it : Scene().allEntities) {
            if (!it || it->harvestMethod != "Bucket") continue;
            Shown().exchangeController->Get<ExchangeController>()->Open(*it);
            break;
        }
        stage.Frames(3);
        ASSERT_TRUE(IsOn(Shown().exchangeController));
        hands.LookAround();
        hands.Back();
        EXPECT_FALSE(Navigation::HasWindow());
    }

    void Search(Hands& hands) {
        GoTo("underground_Zezivarod_Caverns_lvl1", {15, -35});
        const Dropdown& menu = *Shown().searchDropdown;
        hands.PressBesideField(menu.object);
        ASSERT_TRUE(menu.IsOpen());
        // Time stands still while the list is open and runs again once a row is chosen.
        EXPECT_EQ(Time::scale, 0);
        const Handle<Object> rows = menu.object.Child("Dropdown List")->Child(0)->Child(0);
        hands.Press(*rows->Child(4));
        EXPECT_FALSE(menu.IsOpen());
        // The value that comes with the row pressed above, so this check depends on the order of
        // the rows.
        EXPECT_EQ(Party().spotSecrets, 10);
        stage.Frames(2);
        EXPECT_FALSE(Tracker::ST->buttonHighlighter->object.IsActive()) << "nothing is framed on the field";
        EXPECT_EQ(Time::scale, 1);
    }

    // Puts the leader at the offset and walks the opposite way. With {0, -1} he stands one below
    // the thing and is sent {0, 1} for two frames, which turns him towards it without taking him
    // far.
    void StandBefore(Hands& hands, const Object& thing, Vec2 offset) {
        Leader().object.SetPosition(thing.Position() + Vec3(offset));
        Leader().pos = Leader().object.Position();
        stage.Frames(10);
        hands.Walk(offset * -1, 2);
    }

    // A chest, a lock, and the stones of the road.
    void UseThings(Hands& hands) {
        GoTo("underground_Zezivarod_Caverns_lvl1", {15, -35});
        StandBefore(hands, *Object::FindActive("Chest by the fire"), {0, -1});
        hands.Use();
        ASSERT_TRUE(Shown().stashIsOpen);
        hands.LookAround();
        hands.Press(*Shown().object.Child("Container")->Child("Take All"));
        // Taking everything also closes the stash, so no step back is needed here.
        EXPECT_FALSE(Shown().stashIsOpen);
        StandBefore(hands, *Object::FindActive("Vault door"), {0, -1});
        hands.Use();
        ASSERT_TRUE(IsOn(Shown().disarmController));
        hands.LookAround();
        hands.Press(*Shown().ui_playerSlots[2]);
        EXPECT_EQ(Shown().currentCharacter, Party().partyMembers[2]) << "picks it";
        // Leaves the lock as it is; only the choice of who would pick it is tested.
        hands.Back();
        EXPECT_FALSE(Navigation::HasWindow());
        // The menu is opened by a direct call, so the hands have only to find their way in it and
        // out again.
        UI().ShowAllTeleportOptions();
        stage.Frames(3);
        ASSERT_TRUE(IsOn(Shown().locationSelectMenu));
        hands.LookAround();
        hands.Back();
        EXPECT_FALSE(Navigation::HasWindow());
    }

    void LookAtMap(Hands& hands) {
        const MapController& map = *Tracker::ST->mapController;
        hands.PressBesideField(*Shown().buttonLineUp[5]);
        ASSERT_TRUE(map.inMap);
        hands.Back();
        EXPECT_FALSE(map.inMap);
    }

    void Rest(Hands& hands) {
        hands.PressBesideField(*Shown().buttonLineUp[2]);
        stage.Frames(180);
        ASSERT_TRUE(Tracker::ST->toggleLight->camping);
        Look("tour_camp");
        hands.LookAround();
        const Object& roles = Panel("Camp roles");
        // The role has to be chosen before the person, as the press on the second companion then
        // gives that role to them.
        hands.Press(*roles.Get<CampRoles>()->buttons[1]);
        hands.Press(*Shown().playerButtonHolder->Child(1));
        EXPECT_EQ(Shown().keepWatcher, Party().partyMembers[1]);
        // Only keys and pad have the companion talk by the button that uses things; the finger
        // goes straight on to breaking camp.
        if (!dynamic_cast<Finger*>(&hands)) {
            hands.Use();
            for (int i = 0; i < 200 && !Shown().talking; ++i) stage.Frames();
            EXPECT_TRUE(Shown().talking) << "with a companion";
            hands.Back();
        }
        // The same button that made the camp ends it, and both ways are given 180 frames.
        hands.Press(*Shown().buttonLineUp[2]);
        stage.Frames(180);
        EXPECT_FALSE(Tracker::ST->toggleLight->camping);
    }

    // For somebody else than the first, and then on.
    void Eat(Hands& hands) {
        const Dropdown& menu = *Shown().actionDropdown;
        hands.PressBesideField(menu.object);
        ASSERT_TRUE(menu.IsOpen());
        hands.Press(*menu.object.Child("Dropdown List")->Child(0)->Child(0)->Child(2));
        ASSERT_TRUE(Shown().pickList->IsOpen());
        // The pick has two steps, first the food and then who eats it. The list may close only
        // after the second.
        hands.Press(*Shown().skillAbilitySpellButtonHolder->Child(0));
        Look("tour_food");
        hands.Press(*Shown().ui_playerSlots[1]);
        stage.Frames(5);
        EXPECT_FALSE(Shown().pickList->IsOpen());
        const Vec2 before = Leader().object.Position();
        // Walking proves that the choice is really over: if somebody were still to be chosen, the
        // push would not move the leader.
        hands.Walk({0, -1}, 30);
        EXPECT_NE(Vec2(Leader().object.Position()), before) << "nobody is to be chosen any more";
    }

    void LookThroughBags(Hands& hands) {
        hands.OpenBags();
        ASSERT_TRUE(Shown().inventoryToggle);
        hands.Press(*Shown().Bags().ItemInvSlot[0]);
        Look("tour_bags");
        EXPECT_TRUE(IsOn(Shown().Bags().itemStatsDisplay));
        hands.LookAround();
        // The comparison gives 1 if the first member is shown and 0 otherwise, so the press always
        // goes to somebody who is not shown yet.
        const int other = Shown().currentCharacter == Party().partyMembers[0];
        hands.Press(*Shown().ui_playerSlots[other]);
        EXPECT_EQ(Shown().currentCharacter, Party().partyMembers[other]);
        hands.Press(*Panel("Inventory").Child("Formation"));
        EXPECT_TRUE(Shown().formationToggle);
        // From the formation the way back leads to the bags, while further down, from the page of
        // traits, a single step back closes everything.
        hands.Back();
        ASSERT_TRUE(Shown().inventoryToggle) << "where it was opened";
        hands.Press(*Panel("Inventory").Child("Learning"));
        hands.LookAround();
        hands.Press(*Shown().combatSkillsDisplay->Child("Traits"));
        Look("tour_traits");
        hands.LookAround();
        EXPECT_TRUE(Shown().combatSkillsDisplay->Child("Traits Page")->IsActiveInScene());
        hands.Back();
        EXPECT_FALSE(Shown().inventoryToggle);
    }

    // The pages of the party's lore, and its order.
    void Read(Hands& hands) {
        // Pointers to the methods let one loop open each page directly; the hands only look around
        // and go back.
        for (void (UIController::*toggle)() : {&UIController::ToggleQuests, &UIController::ToggleRecipes, &UIController::ToggleMonsterStatistics, &UIController::ToggleFormation}) {
            (Shown().*toggle)();
            stage.Frames(3);
            hands.LookAround();
            hands.Back();
            EXPECT_FALSE(Navigation::HasWindow());
        }
    }

    void Fight(Hands& hands) {
        GoTo("underground_Zezivarod_Caverns_lvl1", {15, -35});
        for (const Handle<EntityController>& it : Scene().allEntities) {
            // Empty handles, entities that cannot fight, friends and inactive ones are passed
            // over. The first monster left is used, and the loop ends there.
            if (!it || !it->combatController || !it->combatController->isMonster || !it->object.IsActive()) continue;
            // The value is set below zero on both sides, so that neither is still protected from a
            // fight when the monster is put on the leader.
            Leader().combatSafety = it->entityState->combatSafety = -1;
            // The monster may bring only a single rat, which keeps the battle small.
            it->entityState->mySpawnables = {"cave_rat_1-1"};
            it->object.SetPosition(Leader().object.Position());
            break;
        }
        // The cycler does not exist until the battle does, so it is tested before roundBegun is
        // read, both here and in the assertion.
        for (int i = 0; i < 900 && !(Scene().combatCycler && Scene().combatCycler->roundBegun); ++i) stage.Frames();
        ASSERT_TRUE(Scene().combatCycler && Scene().combatCycler->roundBegun);
        CombatCycler& battle = *Scene().combatCycler;
        // All of this has to hold before the hands may strike: a member of the party is to act,
        // clicks are allowed, no action is running and the delay of the buttons has run out.
        const auto mayAct = [&] {
            const bool isHeros = battle.currentEntity && Party().partyMembers.Contains(battle.currentEntity);
            return isHeros && !Scene().disableAllClicking && !battle.actionInProgress && battle.buttonDelayer <= 0;
        };
        for (int i = 0; i < 3000 && !mayAct(); ++i) stage.Frames();
        ASSERT_TRUE(mayAct());
        if (Navigation::HasWindow()) hands.Back();
        const Handle<Object> hero = battle.currentEntity;
        const Vec2 from = hero->Position();
        Vec2 to = from;
        // Looks for a free neighbouring tile among the moves on offer. The loop does not stop at
        // the first match, so the last one counts.
        for (const Vec2 tile : battle.availableMoves) if (Distance(tile, from) == 1 && !battle.combatAbilities->GetEntityAtLocation(tile)) to = tile;
        hands.Strike(to);                               // shows the way,
        stage.Frames(10);
        hands.Strike(to);                               // and goes it
        stage.Frames(60);
        Look("tour_battle");
        EXPECT_EQ(Vec2(hero->Position()), to);
        hands.PressBesideField(*Shown().InBattle().skipTurnButton);
        stage.Frames(60);
        EXPECT_NE(battle.currentEntity, hero) << "the turn is over";
    }

    void Save(Hands& hands) {
        GoTo("underground_Zezivarod_Caverns_lvl1", {15, -35});
        hands.OpenMenu();
        ASSERT_TRUE(Shown().AreSettingsOpen());
        Object& menu = *Panel("Settings").Child("Menu");
        hands.LookAround();
        hands.Press(*menu.Child("Credits"));
        EXPECT_FALSE(Shown().AreSettingsOpen());
        // The credits close the settings, and going back from them has to open the settings again.
        hands.Back();
        ASSERT_TRUE(Shown().AreSettingsOpen()) << "where the credits were opened";
        hands.Press(*menu.Child("Achievements"));
        hands.LookAround();
        hands.Back();
        ASSERT_TRUE(Shown().AreSettingsOpen());
        hands.Press(*menu.Child("Preferences"));
        hands.LookAround();
        hands.Press(*Panel("Preferences").Child("Controls"));
        ASSERT_TRUE(Window("Controls").IsActiveInScene());
        Look("tour_controls");
        hands.LookAround();
        hands.Press(*Window("Controls").Child("Tabs")->Child("Pad"));
        Look("tour_controls_pad");
        hands.Press(*Window("Controls").Child("Tabs")->Child("Touch"));
        Look("tour_controls_touch");
        hands.Back();
        hands.Back();
        // After two steps back the settings may be open or not, so they are opened only if they
        // are missing.
        if (!Shown().AreSettingsOpen()) hands.OpenMenu();
        hands.Press(*menu.Child("Save"));
        hands.LookAround();
        hands.Press(*Shown().saveLoadButtons[2]);
        stage.Frames(60);
        // Has the saving finished before the file is looked for.
        Saved().FinishSaving();
        EXPECT_TRUE(Files::Exists(Saved().NewSavePath(2)));
    }

    // An assertion that fails leaves only the helper it stands in, so each further step first asks
    // whether an earlier one has failed. The fight stays last, because it leaves a battle running
    // in which the other steps could not walk about.
    void Play(Hands& hands) {
        Begin(hands);
        if (!HasFatalFailure()) WalkAndTalk(hands);
        if (!HasFatalFailure()) MilkCow(hands);
        if (!HasFatalFailure()) UseThings(hands);
        if (!HasFatalFailure()) Search(hands);
        if (!HasFatalFailure()) LookAtMap(hands);
        if (!HasFatalFailure()) Eat(hands);
        if (!HasFatalFailure()) Rest(hands);
        if (!HasFatalFailure()) LookThroughBags(hands);
        if (!HasFatalFailure()) Read(hands);
        if (!HasFatalFailure()) Save(hands);
        if (!HasFatalFailure()) Fight(hands);
    }
};

TEST_F(Tour, ByKeysAlone) { Keyboardist hands(stage); Play(hands); }
TEST_F(Tour, ByPadAlone) { PadPlayer hands(stage); Play(hands); }
TEST_F(Tour, ByFingerAlone) { Finger hands(stage); Play(hands); }

// Whoever builds a window need not think of keys and pads: from its first button there is a way to every other.
TEST_F(Tour, NoButtonIsOutOfReach) {
    Saved().NewGame();
    stage.Frames(90);
    for (const char* holder : {"Panels", "Windows"})
        for (const Handle<Object>& window : Shown().mainCanvas->Child(holder)->Children()) {
            SCOPED_TRACE(window->name);
            // One window is shown at a time and hidden again below, so its buttons do not mix with
            // those of the next.
            window->SetActive(true);
            stage.Frames(3);
            const Navigation::Spots spots = Navigation::Reach();
            const Handle<Object> first = Navigation::FindNearestButton(spots);
            // The list serves both as the queue and as the record of what has been seen. It grows
            // while it is walked through, so it is read by index; an iterator would not survive
            // the push_back.
            std::vector<Handle<Object>> found{first};
            // Each button found is left in all four directions, and whatever is new goes to the
            // end of the list. Say A leads right to B and B leads down to C: the list grows from A
            // to A, B and then A, B, C, and ends when no step finds anything new. Without a first
            // button the loop does not run at all.
            for (std::size_t i = 0; first && i < found.size(); ++i)
                for (const Vec2 way : {Vec2{0, 1}, Vec2{0, -1}, Vec2{-1, 0}, Vec2{1, 0}})
                    if (const Handle<Object> next = Pushing::StepFrom(spots, found[i], way); next && std::ranges::find(found, next) == found.end()) found.push_back(next);
            // Every spot has to be in the list by now; the name of a missing button is printed
            // along with that of its window.
            for (const Navigation::Spot& spot : spots) EXPECT_TRUE(std::ranges::find(found, spot.button) != found.end()) << spot.button->name;
            window->SetActive(false);
            stage.Frames(1);
        }
}

} // namespace
