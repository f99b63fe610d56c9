/*
 * Plays the camp through as a player would: the tests press buttons and keys, let frames pass and
 * then look at flags, positions, gold and the clock. They share the fixture Camp, which adds the
 * steps of camping to what Caverns offers. What they check hangs on Tracker::ST and the party, so
 * a test can follow it through battles, talks, nights at an inn and loaded games. Sitting down,
 * leaving and loading take frames, so a wait has to be long enough for what is checked after it.
 * Many tests end in ExpectOnTheRoad, which shows that the camp no longer holds the party back.
 */
#include "combat/GFPools.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Clip.h"
#include "platform/Material.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/MusicController.h"
#include "presentation/TimeController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/BookController.h"
#include "tests/combat/Caverns.h"
#include "tutorial/TutorialManager.h"
#include "ui/Bag.h"
#include "ui/MapController.h"
#include "ui/ScreenFade.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/ExchangeController.h"

namespace {

// The party makes camp by the buttons that players press.
struct Camp : Caverns {
    // Bound once per test and still used after GoTo and after a load, so it counts on the same
    // ToggleLight outliving both.
    ToggleLight& camp = *Tracker::ST->toggleLight;
    // One button both makes and leaves the camp, so what a press does depends on the state the
    // test has reached.
    void PressCamp() { Press(*Shown().buttonLineUp[2]); }
    // Finds only what lies under "Hours"; the buttons for a paid bed lie under "Inn" beside it and
    // are pressed by the tests themselves.
    void PressRest(const char* name) { Press(*Shown().campingUIElements[0]->Child(0)->Child("Hours")->Child(name)); }
    // The key stays down for one whole frame, so that code which reads input once a frame can see
    // it. Three more frames let the answer show before the caller checks it.
    void Tap(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames();
        InputEvents::Release(key);
        stage.Frames(3);
    }
    // After 180 frames the party sits and the camping buttons can be pressed. Tests that want to
    // catch the party on its way use PressCamp with a shorter wait.
    void MakeCamp() {
        PressCamp();
        stage.Frames(180);
    }
    // The mode is set before the slot is chosen. Slot 4 serves both modes, so "Load" brings back
    // what the last "Save" of the same test put there.
    void InSlot(const char* mode) {
        Database& game = Saved();
        game._savingOrLoading = mode;
        game.SetSaveIndex(4);
        stage.Frames(90);
        game.FinishSaving();
    }
    // Checks the flags that would keep the party from acting, then lets the leader really walk,
    // for flags alone don't show that clicks get through. The leader may stand elsewhere
    // afterwards.
    void ExpectOnTheRoad() {
        EXPECT_FALSE(camp.camping);
        EXPECT_FALSE(Party().spreading);
        EXPECT_FALSE(Shown().campingToggle);
        EXPECT_FALSE(Shown().aFloatingMenuIsOpen);
        EXPECT_FALSE(Scene().clickingDeactivated);
        EXPECT_FALSE(Tracker::ST->timeController->timeAdvancing);
        EXPECT_TRUE(Leader().mySpriteRenderer->IsEnabled());
        const Vec2 here = Leader().object.Position();
        // One side may be blocked, so up to four are tried, and the first step ends the search.
        // From (5, 5) with no way up, the click on (5, 7) leaves the leader there, and the next
        // one goes to (7, 5).
        for (const Vec2 way : {Vec2{0, 2}, {2, 0}, {-2, 0}, {0, -2}}) {
            ClickOn(here + way);
            stage.Frames(60);
            if (Vec2(Leader().object.Position()) != here) break;
        }
        EXPECT_NE(Vec2(Leader().object.Position()), here);
    }
};

// Follows one camp from the first press to the ashes, with the torch as a witness: off before, lit
// while the party sits and off again after leaving.
TEST_F(Camp, IsMadeAndLeft) {
    EXPECT_FALSE(camp.torchStatus);
    PressCamp();
    EXPECT_TRUE(camp.camping);
    Look("camp_begins");
    stage.Frames(180);
    Look("camp");
    EXPECT_TRUE(camp.torchStatus);
    EXPECT_TRUE(Shown().campingToggle);
    for (const Handle<EntityController>& member : Party().allCharacterControllers) {
        EXPECT_TRUE(member->anim->GetBool("Sitting")) << member->object.name;
        EXPECT_LE(Distance(Vec2(member->object.Position()), Vec2(camp.campFire->Position())), 1.5f);
    }
    Slider& loudness = *Tracker::ST->settingsController->sfxSlider;
    // Silence comes first and full loudness last, so the slider is left at 1. Two truth values are
    // compared: at 0 the volume must not be above 0, at 1 it must be.
    for (const float part : {0.f, 1.f}) {
        loudness.SetValue(part);
        stage.Frames(60);
        EXPECT_EQ(camp.campFire->Get<AudioSource>()->volume > 0, part > 0) << "the fire is as loud as the player wants";
    }
    PressRest("Hours 8");
    stage.Frames(20);
    Look("camp_asleep");
    // Runs until the rest is over, but for 3000 frames at most, so that a rest without an end
    // can't hang the test.
    for (int i = 0; i < 3000 && Tracker::ST->timeController->timeAdvancing; ++i) stage.Frames();
    Look("camp_rested");
    PressCamp();
    stage.Frames(90);
    EXPECT_FALSE(camp.camping);
    EXPECT_FALSE(camp.torchStatus);
    EXPECT_EQ(camp.torchLight, 10);
    Look("camp_left");
    const Vec2 before = Leader().object.Position();
    ClickOn(before + Vec2(0, 2));
    stage.Frames(60);
    EXPECT_NE(Vec2(Leader().object.Position()), before);
    // With the 90 and 60 frames before, at least 390 have passed since the button was pressed.
    // Only then must the handle of the fire be empty.
    stage.Frames(240);
    EXPECT_FALSE(camp.campFire) << "the ashes are gone";
}

// Through the door of the cottage by the east road
TEST_F(Camp, ABedForGold) {
    GoTo("outdoor_Zezivarod_Vale", {44, 9});
    // Two nights must leave 15 of these 25, so a night costs 5.
    Party().goldCoins = 25;
    Look("inn_outside");
    ClickOn({46.4f, 12});
    // The leader has to walk to the door and the scene has to change, which takes no fixed time.
    // After 400 frames the loop gives up, and the assertion prints where the leader stands.
    for (int i = 0; i < 400 && World::SceneName() != "indoor_Zezivarod_Cottage"; ++i) stage.Frames();
    ASSERT_EQ(World::SceneName(), "indoor_Zezivarod_Cottage") << Leader().object.Position().x << " " << Leader().object.Position().y << " " << Leader().WalksToAct();
    stage.Frames(150);
    Look("inn_arrival");
    // The remark starts just before the camp, so it is still unspoken when the bed is offered. It
    // has to keep out of sight until the party has left the inn, and then be spoken after all.
    Variables().StartChatter(0, "It could rain on this roof, and nobody would know. It could rain on this roof, and nobody would know.", 0);
    PressCamp();
    stage.Frames(400);
    Look("inn_seated");
    EXPECT_FALSE(Tracker::ST->tutorialManager->remarkBackdrop->IsEnabled()) << "it would lie over the price";
    const Object& inn = *Shown().campingUIElements[0]->Child(0)->Child("Inn");
    ASSERT_TRUE(inn.IsActiveInScene());
    const double before = Clock().globalTime;
    // Counting starts at none, so two presses ask for two nights.
    Press(*inn.Child("More Days"));
    Press(*inn.Child("More Days"));
    Press(*inn.Child("Stay"));
    stage.Frames(60);
    Look("inn_asleep");
    stage.Frames(300);
    EXPECT_EQ(Party().goldCoins, 15);
    // globalTime counts in days, so two nights move it by 2. The tolerance leaves room for the
    // frames that run besides.
    EXPECT_NEAR(Clock().globalTime - before, 2, 0.01);
    Look("inn_morning");
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) EXPECT_EQ(hero->totalHitPoints, hero->totalMaxHP) << hero->displayName;
    Press(*inn.Child("Leave"));
    stage.Frames(200);
    Look("inn_left");
    EXPECT_FALSE(camp.camping);
    EXPECT_TRUE(Variables().chatIE.IsRunning());            // now it is heard
    Variables().EndChatter();
    const Vec2 here = Leader().object.Position();
    ClickOn({6, 5});
    stage.Frames(90);
    EXPECT_NE(Vec2(Leader().object.Position()), here);
}

// What is pressed in the same moment, or with a duty half given, leaves a way out.
TEST_F(Camp, TakesEveryPressInTurn) {
    // The camp button and the key of the bag come one frame apart, long before the party could
    // sit.
    InputEvents::Click(Shown().buttonLineUp[2]->Position());
    stage.Frames();
    Tap(KeyCode::I);
    stage.Frames(180);
    // Both outcomes are allowed here: if the bag did open, a second tap closes it. What counts is
    // that the camp is there in the end.
    if (Shown().inventoryToggle) Tap(KeyCode::I);
    stage.Frames(180);
    EXPECT_TRUE(Shown().campingToggle);

    // A duty is opened, but nobody is chosen for it. The rest has to start all the same and take
    // the choice of heroes away; the assertion makes sure that there was one to take away.
    Press(*Shown().watchGroup);
    ASSERT_GT(Shown().playerButtonHolder->ChildCount(), 0);
    PressRest("Hours 8");
    EXPECT_TRUE(Tracker::ST->timeController->timeAdvancing);
    EXPECT_EQ(Shown().playerButtonHolder->ChildCount(), 0);

    // Escape goes back one step at a time: this tap ends the rest and leaves the camp standing,
    // the later one ends the camp.
    Tap(KeyCode::Escape);
    EXPECT_FALSE(Tracker::ST->timeController->timeAdvancing);
    EXPECT_TRUE(Shown().campingToggle) << "only the rest is over";
    Tap(KeyCode::F5);
    EXPECT_TRUE(Progress().savedInCamp) << "as from the menu";
    stage.Frames(60);
    Tap(KeyCode::Escape);
    stage.Frames(120);
    ExpectOnTheRoad();
}

// It holds the time until somebody is chosen for it, which the way to the fire and back takes.
TEST_F(Camp, GivesUpASpellThatWaits) {
    const SpellDetails& spells = *Tracker::ST->spellDetails;
    EntityStats& leader = *Party().allCharacterStats[0];
    // Without a wound, the heal at the end could not raise the hit points.
    GF::CalcualteHPLoss(leader, 15);
    // Picks the spell by the text of the row and the end of the button's name. Neither loop
    // complains when nothing matches; the expectation at the end does, as no spell would be
    // waiting then.
    const auto heal = [&] {
        Press(*Shown().buttonLineUp[FieldRow::Action]);
        stage.Frames(10);
        const List<Handle<Object>> rows = Shown().actionDropdown->object.Child("Dropdown List")->Child(0)->Child(0)->Children();
        for (const Handle<Object>& row : rows) if (const Handle<TextGraphic> name = row->GetInChildren<TextGraphic>(); name && name->text == "Use a Spell") { Press(*row); break; }
        stage.Frames(10);
        for (const Handle<Object>& button : Shown().skillAbilitySpellButtonHolder->Children()) if (button->name.ends_with("/Heal")) { Press(*button); break; }
        EXPECT_TRUE(spells.castingSpell);
    };
    // The first round starts on the road, so C makes the camp; the second starts in the camp, so C
    // leaves it. Both ways have to drop the waiting spell.
    for (const bool sits : {true, false}) {
        heal();
        Tap(KeyCode::J);
        Tap(KeyCode::J);                // behind the journal the tent is back
        EXPECT_FALSE(UIController::IsShown(Shown().campingUIElements)) << "only a hero is to be chosen";
        Tap(KeyCode::C);
        stage.Frames(200);
        EXPECT_FALSE(spells.castingSpell);
        EXPECT_EQ(camp.rest == ToggleLight::Rest::Resting, sits);
    }
    ExpectOnTheRoad();

    MakeCamp();
    heal();
    // Read while the spell still waits for its hero, so that the comparison spans only the two
    // taps.
    const float life = leader.totalHitPoints;
    Tap(KeyCode::Return);               // the first press shows who is framed
    Tap(KeyCode::Return);
    EXPECT_GT(leader.totalHitPoints, life);
    EXPECT_TRUE(UIController::IsShown(Shown().campingUIElements));
}

// Between a cow and a lamb
TEST_F(Camp, AnimalsAreNoSeatsAndGiveMilk) {
    GoTo("outdoor_Zezivarod_Vale", {26, 7});
    const Object& cow = *Object::FindActive("cow_1-1/a");
    // Switched off so that the cow doesn't walk away between the choice of the seats and the
    // measuring.
    cow.Get<EntityController>()->SetEnabled(false);
    Object::FindActive("farm_girl_1-1")->SetActive(false);          // she walks about there, and would talk
    MakeCamp();
    Look("camp_cow");
    for (const Handle<Object>& member : Party().partyMembers) EXPECT_GT(Distance(Vec2(member->Position()), Vec2(cow.Position())), 0.9f) << member->name;
    // The cow can be used from the fire. Closing the exchange has to lead back to the camp, not to
    // the road.
    ClickOn(cow.Position());
    ASSERT_TRUE(IsOn(Shown().exchangeController));
    Shown().exchangeController->Get<ExchangeController>()->CloseExchangeController();
    stage.Frames(10);
    EXPECT_TRUE(camp.camping);
    PressCamp();
    stage.Frames(120);
    ExpectOnTheRoad();
}

// Between a townswoman and a chest, whose corners are in the way
TEST_F(Camp, NobodySitsDownOnAStranger) {
    GoTo("outdoor_Zezivarod_Vale", {42, 12});
    // Two more heroes make five, so more seats around the fire are needed and it is harder to keep
    // clear of the stranger.
    for (const char* hero : {"Vevura", "Voduraze"}) Party().AddNewMemberToParty(hero, false, "", false);
    ASSERT_EQ(Party().partyMembers.Count(), 5);
    const Object& stranger = *Object::FindActive("woodcutter_1-1");
    MakeCamp();
    Look("camp_stranger");
    ASSERT_TRUE(camp.camping);
    for (const Handle<Object>& member : Party().partyMembers) EXPECT_GT(Distance(Vec2(member->Position()), Vec2(stranger.Position())), 0.9f) << member->name;
}

TEST_F(Camp, NightsAtAnInnAreThoseOfTheGame) {
    GoTo("indoor_Zezivarod_Cottage", {6, 5});
    Party().goldCoins = 100;
    // Saved before the bed is paid for, so the load must bring back both the 100 gold and the
    // clock.
    InSlot("Save");
    const double before = Clock().globalTime;
    PressCamp();
    stage.Frames(400);
    const Object& inn = *Shown().campingUIElements[0]->Child(0)->Child("Inn");
    Press(*inn.Child("More Days"));
    // This number must not be taken for the nights: one press on "More Days" has to give
    // daysToCamp 1, not 20.
    Shown().Bags().amountToImpliment = 20;          // of a stack that was looked at
    Press(*inn.Child("Stay"));
    stage.Frames(100);
    EXPECT_GT(Tracker::ST->screenFade->currentAlpha, 0.5f) << "it is night";
    Look("inn_night");
    EXPECT_EQ(camp.daysToCamp, 1);
    // Comes while the screen is dark and the stay is under way, which has to be dropped without
    // taking gold or time from the loaded game.
    InSlot("Load");
    stage.Frames(300);
    Look("inn_loaded");
    EXPECT_NEAR(Clock().globalTime, before, 0.1);
    EXPECT_EQ(Party().goldCoins, 100);
    ExpectOnTheRoad();
}

TEST_F(Camp, IsThereAgainWhenTheGameIsLoaded) {
    Press(*Shown().buttonLineUp[6]);
    // Asks for Leader() anew at each call, so it can be used after the load as well.
    const auto sneaks = [] { return Leader().myEntityController->entityState->hidden; };
    EXPECT_TRUE(sneaks());
    EntityController& rat = *Object::FindActive("cave_rat_1-1/a")->Get<EntityController>();
    rat.walkSpeed = rat.animalMoveSpeed = 0;            // it stays in view
    rat.object.SetPosition(Leader().object.Position() + Vec3{5, 0});
    // The controller keeps a position of its own. Both are set, so that the two agree on where the
    // rat is.
    rat.pos = rat.object.Position();
    stage.Frames(5);
    // Stands beside the party from here on without acting by itself.
    rat.SetEnabled(false);
    MakeCamp();
    EXPECT_FALSE(sneaks());
    // Looks the rat up by name each time, so it doesn't matter whether the load puts another
    // object in its place. Seen means both: not marked as unnoticed, and drawn with full alpha.
    const auto isRatSeen = [] {
        const EntityController& it = *Object::FindActive("cave_rat_1-1/a")->Get<EntityController>();
        return !it.entityState->unnoticed && it.mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha") == 1;
    };
    EXPECT_TRUE(isRatSeen());
    // The first call opens the map and the second closes it.
    for (int times = 0; times < 2; ++times) { Tracker::ST->mapController->ToggleMap(); stage.Frames(5); }
    EXPECT_TRUE(isRatSeen()) << "after a look at the map";
    std::vector<Vec2> seats;
    for (const Handle<Object>& member : Party().partyMembers) seats.push_back(member->Position());
    InSlot("Save");
    // The party leaves after saving, so a camp found after the load can only come from the save.
    PressCamp();
    stage.Frames(120);
    EXPECT_FALSE(camp.camping);
    InSlot("Load");
    stage.Frames(90);
    Look("camp_loaded");
    EXPECT_TRUE(camp.camping);
    EXPECT_TRUE(Shown().campingToggle);
    EXPECT_TRUE(isRatSeen()) << "it was there before";
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(Vec2(Party().partyMembers[i]->Position()), seats[std::size_t(i)]);
        EXPECT_TRUE(Party().allCharacterControllers[i]->anim->GetBool("Sitting"));
    }
    PressCamp();
    stage.Frames(120);
    EXPECT_FALSE(camp.camping);
    EXPECT_FALSE(camp.torchStatus);
    // Making the camp ended the sneaking that was on before. That it is to be taken up again has
    // to survive the save and the load between.
    EXPECT_TRUE(sneaks()) << "as before";
    EXPECT_FALSE(Scene().clickingDeactivated);
}

// Nobody takes a party by surprise who stands there in full sight.
TEST_F(Camp, IsStalkedAnewEachTime) {
    EntityController& rat = *Object::FindActive("cave_rat_1-1/a")->Get<EntityController>();
    rat.walkSpeed = rat.animalMoveSpeed = 0;
    // Hidden well enough to stay unnoticed by a party at its fire from 4 units away.
    rat.hideValue = 1000;
    const auto put = [&](float away) {
        rat.object.SetPosition(Leader().object.Position() + Vec3{away, 0});
        rat.pos = rat.object.Position();
        stage.Frames(10);
    };
    // The second night shows that leaving clears the mark and that a new camp sets it again. The
    // rat comes near only once the camp stands and is put away before the party gets up.
    for (int night = 1; night <= 2; ++night) {
        SCOPED_TRACE(night);
        put(20);
        MakeCamp();
        put(4);
        Look("stalked" + std::to_string(night));
        EXPECT_TRUE(rat.entityState->unnoticed);
        EXPECT_EQ(rat.mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"), 0);
        put(20);
        PressCamp();
        stage.Frames(120);
        EXPECT_FALSE(rat.entityState->unnoticed);
    }
}

TEST_F(Camp, EndsWithTheGame) {
    InSlot("Save");
    // With the 20 frames below, the loads come 25, 120, 200 and 280 frames after the press: from
    // the first steps to a rest that has begun. The save was made on the road, so each load must
    // end there.
    for (const int framesInCamp : {5, 100, 180, 260}) {
        PressCamp();
        stage.Frames(framesInCamp);
        if (framesInCamp == 260) PressRest("Hours 8");
        stage.Frames(20);
        InSlot("Load");
        stage.Frames(90);
        ExpectOnTheRoad();
    }
    Look("camp_forgotten");
    // After four camps cut short, an undisturbed one must still work.
    MakeCamp();
    EXPECT_TRUE(Shown().campingToggle);
    for (const Handle<EntityController>& member : Party().allCharacterControllers) EXPECT_TRUE(member->anim->GetBool("Sitting"));
}

TEST_F(Camp, TakesNoSecondPressOnTheWay) {
    // The four presses fall within the 180 frames that MakeCamp allows. If each one counted, their
    // even number would leave the party on the road.
    for (int i = 0; i < 4; ++i) {
        PressBlindly(*Shown().buttonLineUp[2]);
        stage.Frames(25);
    }
    stage.Frames(180);
    EXPECT_TRUE(camp.camping);
    EXPECT_TRUE(Shown().campingToggle);
    // The same on the way out: the second and third press must not call the party back to the
    // fire.
    for (int i = 0; i < 3; ++i) {
        PressBlindly(*Shown().buttonLineUp[2]);
        stage.Frames(10);
    }
    stage.Frames(120);
    ExpectOnTheRoad();
}

TEST_F(Camp, IsWhereThePartyTalks) {
    Party().AddNewMemberToParty("Vevura", false, "", false);
    MakeCamp();
    ASSERT_EQ(Party().partyMembers.Count(), 4);
    // The newcomer comes fourth, after the three who are there from the start.
    ClickOn(Party().partyMembers[3]->Position());
    stage.Frames(10);
    Look("camp_talk");
    EXPECT_TRUE(Shown().dialogueBook->IsActiveInScene());
    // A role pressed during the talk must not offer heroes to choose from.
    Press(*Shown().mainCanvas->Child("Panels")->Child("Camp roles")->Child("Aid"));
    EXPECT_EQ(Shown().playerButtonHolder->ChildCount(), 0) << "first the talk";
    EXPECT_EQ(Scene().musicController->targetSource->clip->name, "theme_of_the_huntress");
    Shown().bookController->CloseBook();
    // No frame runs after CloseBook, so the call itself has to bring back the music of the camp.
    EXPECT_EQ(Scene().musicController->targetSource->clip->name, "by_the_fire");
    stage.Frames(10);
    PressCamp();
    stage.Frames(120);
    EXPECT_FALSE(camp.camping);
}

TEST_F(Camp, WhoeverIsAloneTalksToItself) {
    while (Party().partyMembers.Count() > 1) {
        // DismissCharacter takes no argument, so whom it sends away is set here first. Taking
        // place 1 each time keeps the leader and shortens the list until one is left.
        Shown().currentTalker = Shown().currentCharacter = Party().partyMembers[1];
        Party().DismissCharacter();
    }
    MakeCamp();
    ClickOn(Party().partyMembers[0]->Position());
    stage.Frames(60);
    Look("camp_alone");
    EXPECT_TRUE(Shown().dialogueBook->IsActiveInScene());
    EXPECT_NE(Shown().bookController->displayText->text, "");
    for (int i = 0; i < 6; ++i) EXPECT_EQ(Shown().bookController->askerTabs[i]->object.IsActive(), i == 0);
}

// A monster comes to the fire: the battle is fought around it, and afterwards the party walks on.
TEST_F(Camp, IsNoSafePlace) {
    const float pace = Tracker::ST->cameraController->cameraMoveSpeed;
    // Each truth value adds 1 or 0. A camp can turn creatures unnoticed, so the number from before
    // it must be reached again once the battle has ended it.
    const auto lurking = [] {
        int count = 0;
        for (const Ref<EntityState>& creature : Scene().thisScene->_lookup_entities) count += creature->unnoticed;
        return count;
    };
    const int before = lurking();
    MakeCamp();
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(Scene().combatCycler);
    Look("camp_battle");
    Flee();
    Press(Shown().Bags().combatContinue->object);
    // Nobody presses the camp button here: the battle alone has to undo what the camp changed,
    // down to the pace of the camera.
    stage.Frames(120);
    Look("camp_after_battle");
    EXPECT_FALSE(Scene().inCombat);
    EXPECT_FALSE(camp.camping);
    EXPECT_FALSE(camp.torchStatus) << "as before the camp";
    EXPECT_FALSE(Shown().aFloatingMenuIsOpen) << "the exits would stay shut";
    EXPECT_FALSE(Party().spreading);
    EXPECT_FALSE(camp.campFire);
    EXPECT_EQ(lurking(), before) << "they would ambush the party in plain sight";
    EXPECT_EQ(Tracker::ST->cameraController->cameraMoveSpeed, pace);
    ExpectOnTheRoad();
    MakeCamp();
    EXPECT_TRUE(camp.camping);
}

// Whoever led, fell, and came back to life by the fire fights like the others.
TEST_F(Camp, TheFallenGetUpAndFight) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const Handle<Object> leader = Party().partyMembers[0];
    EntityStats& stats = *leader->Get<EntityStats>();
    stats.hitPoints = stats.totalHitPoints = 0;
    Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(leader));
    stage.Frames(120);
    Flee();
    Press(Shown().Bags().combatContinue->object);
    stage.Frames(150);
    // Keeps the rats from starting another battle during the rest; the -1 in
    // NobodyLiesDownWhenAMonsterIsThere does the opposite.
    for (const Handle<EntityController>& rat : Scene().allEntities) rat->entityState->combatSafety = 1000;
    Look("before_camp");
    MakeCamp();
    Look("camp_x");
    // Still at 0 in the camp, so it is the rest that brings the leader back.
    ASSERT_EQ(stats.totalHitPoints, 0);
    PressRest("Hours 24");
    // Stops at the first hit point instead of the end of the 24 hours, so the next battle may
    // break into the rest.
    for (int i = 0; i < 4000 && stats.totalHitPoints <= 0; ++i) stage.Frames();
    ASSERT_GT(stats.totalHitPoints, 0);
    Meet({"cave_rat_1-1"});
    EXPECT_TRUE(AwaitHero());
}

// Whatever the fallen had to say: by pad, those who can talk are meant.
TEST_F(Camp, NobodyTalksToTheFallen) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const Handle<Object> fallen = Party().partyMembers[2];
    // If this hero had nothing to say, the silence below would prove nothing.
    ASSERT_FALSE(fallen->Get<EntityStats>()->heroBase->unmetKeywords.IsEmpty());
    Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(fallen));
    stage.Frames(120);
    Flee();
    Press(Shown().Bags().combatContinue->object);
    stage.Frames(150);
    MakeCamp();
    EXPECT_FALSE(fallen->Get<EntityController>()->actionAlert);
    ClickOn(fallen->Position());
    EXPECT_FALSE(Shown().talking);
    const auto pad = InputEvents::Attach();
    // The pad names no target, so the game picks one: the second member, not the fallen third.
    InputEvents::Press(pad, PadButton::West);
    stage.Frames(5);
    InputEvents::Release(pad, PadButton::West);
    stage.Frames(60);
    EXPECT_TRUE(Shown().talking);
    EXPECT_EQ(Shown().currentTalker, Party().partyMembers[1]);
}

// Nobody sits down in the arena, whoever brought the party there.
TEST_F(Camp, IsForgottenForABattleOfTheStory) {
    // The battle breaks in at the first frame, on the way, and later on. Each round ends on the
    // road, which the next one needs for its start.
    for (const int frames : {1, 40, 90}) {
        SCOPED_TRACE(frames);
        PressCamp();
        stage.Frames(frames);
        Leader().TriggerCombatFromOtherSource(*Object::FindActive("cave_rat_1-1/a")->Get<EntityController>(), {});
        for (int i = 0; i < 60 && !Scene().combatCycler; ++i) stage.Frames();
        ASSERT_TRUE(AwaitHero());
        stage.Frames(180);
        EXPECT_FALSE(Acting().anim->GetBool("Sitting"));
        Flee();
        Press(Shown().Bags().combatContinue->object);
        stage.Frames(120);
        ExpectOnTheRoad();
    }
}

// Its buttons are there until the battle is. Whoever sat down in the middle of that would never strike.
TEST_F(Camp, NobodyLiesDownWhenAMonsterIsThere) {
    MakeCamp();
    EntityController& rat = *Object::FindActive("cave_rat_1-1/a")->Get<EntityController>();
    // Nothing delays the battle now, and the rat stands on the leader's own place.
    Leader().combatSafety = rat.entityState->combatSafety = -1;
    rat.object.SetPosition(Leader().object.Position());
    for (int i = 0; i < 60 && !Leader().enteringBattle; ++i) stage.Frames();
    ASSERT_TRUE(Leader().enteringBattle);
    // Pressed in the gap after the battle has been announced and before it is there.
    PressRest("Hours 2");
    ASSERT_TRUE(AwaitHero());
    // Gives a late sitting down 1200 frames to show itself.
    stage.Frames(60 * 20);
    EXPECT_FALSE(Acting().anim->GetBool("Sitting"));
}

TEST_F(Camp, AnOldFireplaceDrawsTheParty) {
    GoTo("outdoor_Zezivarod_Vale", {25, 11});
    MakeCamp();
    // The leader has gone from (25, 11) to the fireplace, so the place of the camp isn't simply
    // where the button was pressed.
    EXPECT_EQ(Vec2(Leader().object.Position()), Vec2(27, 12));
    EXPECT_TRUE(camp.camping);
    EXPECT_FALSE(Scene().disableAllClicking);
    Look("camp_fireplace");
}

TEST_F(Camp, UnderTheMoons) {
    GoTo("outdoor_Zezivarod_Vale", {29, 9});
    // 0.9 of a day is 21:36. No expectation follows; the scene is there for Look.
    Clock().currentTimeOfDay = 0.9f;
    MakeCamp();
    stage.Frames(60);
    Look("camp_vale");
}

}
