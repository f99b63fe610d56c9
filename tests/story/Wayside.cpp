/*
 * Plays through the small things beside the main story: remarks, hints, secret words, beds, shops,
 * signs and the people who keep hours. The tests start from the morning in the vale that Talks
 * prepares, set the hour, the party or the progress they need, go to a place and press what stands
 * there. Where an answer takes its time, they run frame by frame up to a limit and stop as soon as
 * it comes. Several set the hour or the progress before GoTo, so that the place is entered with it
 * already in force.
 */
#include "tests/story/Talks.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "input/BinaryChoiceController.h"
#include "lifecycle/AchievementBase.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "tutorial/TutorialManager.h"
#include "world/DailyBehaviorController.h"
#include "world/DisarmController.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SecretController.h"

namespace {

// What stands beside the main road, for whoever asks and listens.
struct Wayside : Talks {
    static bool HasFeat(const char* name) { return Parser::GetAchievementBase(Progress().allAchievements, name)->completed; }
    // The clock runs from 0 to 1 over a day, so noon is 0.5 and 23 is about 0.96.
    void SetHour(float hour) { Clock().currentTimeOfDay = hour / 24; }
};

// What somebody began to say of a closed door is not finished before an open one.
TEST_F(Wayside, NobodyWondersAtAnOpenDoor) {
    GoTo({36, 22});
    // Long enough for the remark to begin and too short for it to end; the next line makes sure of
    // that.
    stage.Frames(45);
    ASSERT_TRUE(Variables().chatIE.IsRunning());
    DoorController& door = *Object::FindActive("Door in the rock")->Get<DoorController>();
    ClickOn(Vec2(door.object.Position()));
    stage.Frames(60);
    ASSERT_TRUE(IsOn(Shown().disarmController));
    Look("door_in_the_rock");
    // The press on the closed door has brought up this panel. It is put away before the door is
    // opened directly, without solving anything.
    Shown().disarmController->Get<DisarmController>()->CloseDisarmController();
    door.OpenCloseDoor();
    stage.Frames(30);
    EXPECT_FALSE(Variables().chatIE.IsRunning());
    EXPECT_FALSE(IsOn(Tracker::ST->tutorialManager->object));

    GoTo({22, 8}, "underground_RenaultsShelter");
    // The same spot as at the beginning, now with the door open: coming out beside it must not
    // start the remark again.
    GoTo({36, 22});
    stage.Frames(45);
    EXPECT_FALSE(Variables().chatIE.IsRunning()) << "nor by those who come out of it";
}

// Saved in the middle, it is said again; heard to its end, it is not.
TEST_F(Wayside, ARemarkIsHeardOut) {
    GoTo({36, 22});
    // The order matters. The first round saves after 45 frames, in the middle, and loads a game in
    // which the remark begins anew. The second goes on from there and lets it run for 900 frames
    // before saving.
    for (const bool isHeard : {false, true}) {
        stage.Frames(isHeard ? 900 : 45);
        Saved().SaveSlot(2);
        // The slot may be loaded only when it has been written to the end.
        Saved().FinishSaving();
        ASSERT_TRUE(Saved().LoadSlot(2));
        stage.Frames(120);
        EXPECT_EQ(Variables().chatIE.IsRunning(), !isHeard);
    }
}

TEST_F(Wayside, PeopleOfTheVale) {
    GoTo({16, 11});
    Look("fitch");
    TalkTo("farm_boy_1-1");
    AskAbout("fog");
    CloseBook();
    GoTo({42, 11});
    Look("oda");
    TalkTo("woodcutter_1-1");
    CloseBook();
    std::string goods;
    for (const auto& item : Object::FindActive("woodcutter_1-1")->Get<ShopController>()->shopBase->myShopItems) goods += item->prefabName + " ";
    // Looks for part of a name, so the shop may sell other things in any order.
    for (const char* thing : {"short_bow", "arrows"}) EXPECT_NE(goods.find(thing), goods.npos) << goods;

    GoTo({16, 6});
    Look("rurora");
    TalkTo("bell_ewe_1-1");
    EXPECT_NE(Book().displayText->text.find("Baa"), std::string::npos);
    Press(Book().askerTabs[1]->object);
    Look("rurora_and_the_dog");
    CloseBook();
    EXPECT_TRUE(HasFeat("ACH_TALK_TO_RURORA"));

    SetHour(12);
    GoTo({36, 5});
    // By day she can still be found as an object and is merely not drawn, so it is the renderer
    // that has to be asked.
    const auto isUp = [] { return Object::FindActive("well_1-1")->Get<EntityController>()->mySpriteRenderer->IsEnabled(); };
    EXPECT_FALSE(isUp()) << "she sleeps through the day";
    SetHour(23.5f);
    // The new hour shows only after some frames have run.
    stage.Frames(30);
    EXPECT_TRUE(isUp());
    Look("yssandra");
    TalkTo("well_1-1");
    CloseBook();
    EXPECT_TRUE(HasFeat("ACH_TALK_TO_YSSANDRA"));
}

// Whoever asks on finds out where the lamps stand, and how to wait for a moon.
TEST_F(Wayside, OneHintLeadsToTheNext) {
    const auto isKnown = [](const char* word) { return Saved()._knownTopicWords.Contains(word); };
    TalkTo("farmer_1-1");
    // An alert may have come up with the talk, and it has to go before the book's buttons are
    // pressed.
    if (IsOn(Shown().alertScroll)) CloseAlert();
    Press(Book().questButton->object);
    AskAbout("Nine Lamps");
    Look("nine_lamps");
    EXPECT_TRUE(isKnown("moons"));
    Press(Book().talkButton->object);
    // Checked before asking about the moons, so that the word can be shown to come from that
    // answer and not from an earlier one.
    EXPECT_FALSE(isKnown("zenith")) << "camps do not offer to wait for moons yet";
    AskAbout("moons");
    EXPECT_TRUE(isKnown("zenith"));
    CloseBook();
}

// Some words are told only further on; whoever comes back with them finds what has waited there.
TEST_F(Wayside, WordsOpenWhatNoKeyDoes) {
    Progress().whisperEnabled = true;
    // A number below zero means that word is the one to whisper. From zero up it is a place in
    // magicWords, which the test fills with a word of its own before whispering it.
    struct Case { const char* place; Vec2 where; const char *word; int number; const char* opens; };
    for (const Case& c : {Case{"outdoor_Zezivarod_Vale", {30, 2}, "fundas", -1, "Chest below the note"}, Case{"indoor_Tethrys_door1", {12, 10}, "", 1, "Box of lost words"},
                          Case{"underground_Bleak_Halls_lvl1", {33, 27}, "", 2, "Open dressing room"}, Case{"outdoor_Zezivarod_Vale", {36, 22}, "", 0, "To the shelter"}}) {
        SCOPED_TRACE(c.opens);
        Leader().combatSafety = 60;
        GoTo(c.where, c.place);
        if (c.number >= 0) Progress().magicWords[c.number] = "Pelmaroc";
        Look(std::string("shut_") + c.place);
        // A wrong phrase goes first, to show that whispering alone opens nothing.
        Whisper("open, please");
        EXPECT_FALSE(Object::FindActive(c.opens));
        Whisper(*c.word ? c.word : "Pelmaroc");
        EXPECT_TRUE(Object::FindActive(c.opens));
        Look(std::string("open_") + c.place);
    }
    GoTo({6, 12}, "outdoor_Gammon_door1");
    Whisper("dozedevudi");
    // This word opens nothing to be found by name; it sets a flag in the progress.
    EXPECT_TRUE(Progress().dozedevudiFire);
    Look("stove");
}

TEST_F(Wayside, WardrobesKnowTheirVisitors) {
    GoTo({14, 14}, "indoor_Tethrys_door1");
    EXPECT_FALSE(Object::FindActive("Open to the fae"));
    EXPECT_TRUE(Object::FindActive("Open to the others"));
    Look("wardrobes");
    Party().AddNewMemberToParty("Voduraze", false, "", false);
    // Entered a second time, with the new member in the party, to see the two wardrobes change
    // places.
    GoTo({14, 14}, "indoor_Tethrys_door1");
    EXPECT_TRUE(Object::FindActive("Open to the fae"));
    EXPECT_FALSE(Object::FindActive("Open to the others"));
}

// Cloth hangs over the shops of the town, and only whoever comes in sees what is under it.
TEST_F(Wayside, ShopsAreSeenFromWithin) {
    // The keeper may have no cloth at all, so the child is tested before it is asked whether it is
    // active.
    const auto isCovered = [](const char* keeper) { return bool(Object::FindActive("Awnings")->Child(keeper)) && Object::FindActive("Awnings")->Child(keeper)->IsActive(); };
    GoTo({-28, 12}, "town_Dizaruz_indoors");
    EXPECT_TRUE(isCovered("Callor"));
    ClickOn({-28, 16});
    // Callor's cloth must go within 240 frames of the press, while Irikag's stays: only the shop
    // that was entered is laid open.
    for (int i = 0; i < 240 && isCovered("Callor"); ++i) stage.Frames();
    EXPECT_FALSE(isCovered("Callor"));
    EXPECT_TRUE(isCovered("Irikag"));
    GoTo({-18, 18}, "town_Dizaruz_indoors");
    EXPECT_FALSE(isCovered("Irikag")) << "the party stands in it";
}

// By night one row of beds stands in the street, and by day the shops are open.
TEST_F(Wayside, TheTownGoesToBed) {
    SetHour(23);
    GoTo({-6, 10}, "town_Dizaruz_indoors");
    stage.Frames(60);
    Look("town_by_night");
    ClickOn({-8, 8});
    // The words show for a while and then pass, so every frame is looked at instead of just the
    // last.
    for (int i = 0; i < 120 && !IsSaid("Fast asleep. It can wait until morning."); ++i) stage.Frames();
    EXPECT_TRUE(IsSaid("Fast asleep. It can wait until morning.")) << "nobody walks over them";
    const Object& dorn = *Object::FindActive("smith_1-1");
    EXPECT_TRUE(dorn.Get<DailyBehaviorController>()->isInBed);
    // Whoever is in bed keeps the object but isn't drawn; both are checked again by day.
    EXPECT_FALSE(dorn.Get<EntityController>()->mySpriteRenderer->IsEnabled());
    // The clock is moved on in steps, with a second at each for people to act on the hour before
    // the next one comes.
    for (const float hour : {7.f, 8.f, 10.f}) {
        SetHour(hour);
        stage.Frames(60);
    }
    EXPECT_FALSE(dorn.Get<DailyBehaviorController>()->isInBed);
    EXPECT_TRUE(dorn.Get<EntityController>()->mySpriteRenderer->IsEnabled());
    EXPECT_EQ(Vec2(dorn.Position()), (Vec2{2, 19}));
    Look("town_by_day");
}

// Behind the bats a hole leads to a pool. Whoever lives there comes out when somebody makes a fire.
TEST_F(Wayside, SomebodyIsAfraidOfTheDark) {
    GoTo({9, -7}, "underground_Zezivarod_Caverns_lvl1");
    // Found directly, so the test doesn't depend on anybody searching the wall.
    Object::FindActive("Wall behind the roost")->Get<SecretController>()->SecretFound();
    Look("crawl_hole");
    ClickOn({9, -5});
    // The roost lies at positive x and the pool at negative x, so the sign alone tells which side
    // of the hole the leader is on. The way back is checked the same way.
    for (int i = 0; i < 400 && Leader().object.Position().x > 0; ++i) stage.Frames();
    ASSERT_LT(Leader().object.Position().x, 0);
    ClickOn({-47, -29});
    stage.Frames(120);
    EXPECT_FALSE(Object::FindActive("Voduraze"));
    Look("blue_pool");
    // The same button makes the fire and puts it out again. She has to come with the first press
    // and still be there to talk to after the second.
    Press(*Shown().buttonLineUp[2]);
    stage.Frames(300);
    EXPECT_TRUE(Object::FindActive("Voduraze"));
    Look("blue_pool_by_firelight");
    Press(*Shown().buttonLineUp[2]);
    stage.Frames(300);
    TalkTo("Voduraze");
    EXPECT_TRUE(IsOn(Book().inviteButton));
    CloseBook();

    // Saves with the first key and loads with the second. The key is held for two frames so that
    // it is noticed, and the writing is finished before the load is asked for.
    for (const KeyCode key : {KeyCode::F5, KeyCode::F9}) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        Saved().FinishSaving();
        stage.Frames(120);
    }
    EXPECT_TRUE(Object::FindActive("Voduraze")) << "she stays where she was found";
    ClickOn({-49, -24.4f});
    for (int i = 0; i < 400 && Leader().object.Position().x < 0; ++i) stage.Frames();
    EXPECT_GT(Leader().object.Position().x, 0) << "the way back";
}

// Behind the stage hang the costumes of all whom the party has met, and the town's actors fight for practice.
TEST_F(Wayside, ActorsPlayTheMonsters) {
    const Ref<MonsterBase> page = New<MonsterBase>();
    page->monsterName = "cave_rat_1-1";
    // One kill puts the creature among those the party has met, and so its costume on the rack.
    // This has to be in place before the rack is pressed.
    page->kills = 1;
    Saved()._knownMonsters.Add(page);
    GoTo({-2, 0}, "town_Dizaruz_indoors");
    EXPECT_FALSE(Object::FindActive("Shooting post")) << "the captain has not allowed it yet";
    ClickOn(Object::FindActive("Costume rack")->Position() + Vec3(0, 1));
    stage.Frames(5);
    const Handle<Object> choice = Shown().charSelectMenu;
    ASSERT_TRUE(IsOn(choice));
    Look("costumes");
    // The creature's name is on the first child of each entry, so entries without children are
    // skipped. The loop ends with the press, which may change the list it runs over.
    for (const Handle<Object>& costume : choice->Children()) if (costume->ChildCount() > 0 && costume->Child(0)->name.find("cave_rat") != std::string::npos) { Press(*costume); break; }
    for (int i = 0; i < 900 && !Scene().inCombat; ++i) stage.Frames();
    EXPECT_TRUE(Scene().inCombat);
    Look("practice");
}

// A word rises over the leader, or over whoever was pressed.
TEST_F(Wayside, WhatLooksUsefulAnswers) {
    const std::string town = "town_Dizaruz_indoors", caverns = "underground_Zezivarod_Caverns_lvl1", halls = "underground_Bleak_Halls_lvl1";
    struct Case { std::string place; Vec2 from, thing; const char* answer; };
    // Each case names where the leader stands, what is pressed from there, and the exact words
    // expected, which must come within two seconds.
    for (const Case& c : {Case{town, {1, 17}, {1, 19}, "The smith lets nobody else strike it."}, Case{town, {3, 19}, {3, 21}, "A fire for iron and not for us."},
                          Case{town, {-11, 1}, {-11, 3}, "Hot. It smells of somebody else's supper."}, Case{caverns, {51, -33}, {51, -32}, "It hums and will not come off."},
                          Case{halls, {15, 27}, {15, 28}, "Stone from hat to heel. Nobody answers."},
                          Case{"underground_RenaultsShelter", {10, 16}, {10, 14}, "No handle and no lock. Something else opens it."}}) {
        SCOPED_TRACE(c.answer);
        GoTo(c.from, c.place);
        Leader().combatSafety = 60;
        if (IsOn(Shown().alertScroll)) CloseAlert();
        ClickOn(c.thing);
        bool isAnswered = false;
        for (int i = 0; i < 120 && !isAnswered; ++i) {
            stage.Frames();
            isAnswered = IsSaid(c.answer);
        }
        Look("answer_in_" + c.place);
        EXPECT_TRUE(isAnswered);
    }
}

TEST_F(Wayside, CompanionsWithASignPutOffTheTalk) {
    ClickOn(Vec2(Leader().object.Position()) + Vec2(3, 0));
    stage.Frames(120);
    // Whatever is being said after the walk has to end first, or it could stand in the way of the
    // answer tested below.
    HearOut();
    EntityController& veriviv = *Party().allCharacterControllers[2];
    // An unmet keyword gives him something to talk about, and GenerateInterest then hangs the sign
    // over him.
    veriviv.entityStats->heroBase->unmetKeywords = {"fog"};
    Party().GenerateInterest();
    ASSERT_TRUE(veriviv.actionAlert);
    stage.Frames(3);
    ClickOn(veriviv.actionAlert->Position());
    stage.Frames(3);
    Look("sign");
    EXPECT_TRUE(IsSaid("Let us talk about it by the next fire."));

    // There it may hang over somebody else.
    Tracker::ST->toggleLight->ToggleCampFire();
    stage.Frames(600);
    // Puts another member one tile above him, where the sign hangs. The press must still open the
    // talk with the one the sign belongs to, which the last check makes sure of.
    Party().partyMembers[0]->SetPosition(veriviv.object.Position() + Vec3(0, 1));
    ASSERT_TRUE(veriviv.actionAlert);
    stage.Frames(3);
    Look("sign_in_camp");
    // A press may lead to nothing at first, so it is tried up to three times, two seconds apart.
    for (int i = 0; i < 3 && !Book().object.IsActiveInScene(); ++i) {
        ClickOn(veriviv.actionAlert->Position());
        stage.Frames(120);
    }
    Look("sign_pressed");
    ASSERT_TRUE(Book().object.IsActiveInScene());
    EXPECT_EQ(Book().thisSpeaker, Handle<Object>(veriviv.object));
}

TEST_F(Wayside, TheOtherBedAsksFirst) {
    const std::string shelter = "underground_RenaultsShelter";
    GoTo({22, 29}, shelter);
    Leader().combatSafety = 60;
    if (IsOn(Shown().alertScroll)) CloseAlert();            // the quest has got on
    Object::FindActive("Sign of Miala")->SetActive(false);          // the test says when the moon is up
    const Handle<Object> bed = Object::FindActive("Exits")->Child("Into the bed");
    const BinaryChoiceController& question = *Tracker::ST->binaryChoiceController;
    struct Case { const char* when; Handle<Object> answer; bool hasMoonSet; std::string leadsTo; };
    // The answer that leads away comes last, because the other two need the leader to be still in
    // the shelter.
    for (const Case& c : {
        Case{"no",                          question.noButton,  false, shelter},
        Case{"yes, but the moon has set",   question.yesButton, true,  shelter},
        Case{"yes",                         question.yesButton, false, "underground_Miala_door1"},
    }) {
        SCOPED_TRACE(c.when);
        // The second case leaves the bed switched off, so it is put back before each press.
        bed->SetActive(true);
        ClickOn({22, 31});
        stage.Frames(90);
        Look("bed");
        ASSERT_TRUE(question.object.IsActiveInScene());
        // Changed while the question is already open: a yes must look at the bed again and lead
        // nowhere if it has gone in the meantime.
        bed->SetActive(!c.hasMoonSet);
        Press(*c.answer);
        stage.Frames(120);
        EXPECT_FALSE(question.object.IsActiveInScene());
        EXPECT_EQ(World::SceneName(), c.leadsTo);
        // Whatever the answer was, the player must be able to act again afterwards.
        EXPECT_TRUE(Scene().AreHandsFree());
    }
}

// The last two places want the torch out: one for those who sleep there, one for the road.
TEST_F(Wayside, SomePlacesWantTheTorchOut) {
    GoTo({17, 16}, "underground_Miala_door1");
    // Looked up at each call, since every GoTo may bring the place in anew and leave an older
    // reference pointing at nothing.
    const auto snorer = []() -> const EntityController& { return *Object::FindActive("snorer_1-1/a")->Get<EntityController>(); };
    EXPECT_TRUE(snorer().entityState->sleeping);
    Look("miala");
    Leader().combatSafety = 60;
    GoTo({5, 11}, "underground_Miala_door1");
    EXPECT_TRUE(snorer().entityState->sleeping) << "there is room to pass";
    // Three tiles nearer than the spot before, at x = 8 instead of 5, the sleeper wakes.
    GoTo({8, 10}, "underground_Miala_door1");
    EXPECT_FALSE(snorer().entityState->sleeping);
    Leader().combatSafety = 60;
    // Sets both flags: he belongs to the party's people but is waiting elsewhere, and he must be
    // on the hill all the same.
    for (const Ref<HeroBase>& hero : Saved()._heroBaseCollection) if (hero->originalName == "Zudero") hero->hasJoined = hero->waiting = true;
    GoTo({8, 6}, "outdoor_White_Hill");
    EXPECT_TRUE(Object::FindActive("Zudero")) << "nobody wants to miss this";
    // The button turns the torch over, so it is pressed only if the torch is out. After that the
    // next press is sure to put it out, and the glare must go with it.
    if (!Tracker::ST->toggleLight->torchStatus) Press(*Shown().buttonLineUp[0]);
    stage.Frames(60);
    EXPECT_TRUE(Object::FindActive("Glare"));
    Look("hill_with_torch");
    Press(*Shown().buttonLineUp[0]);
    stage.Frames(60);
    EXPECT_FALSE(Object::FindActive("Glare"));
    Look("hill_without_torch");
}

} // namespace
