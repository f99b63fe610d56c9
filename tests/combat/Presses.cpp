/*
 * Plays short fights through the same clicks, keys, pointer moves and button handlers that a
 * player sets off, then checks what the screen, the message line and the fighters do in answer. A
 * typical test calls Meet to begin a fight, waits for a hero's turn with AwaitHero or AwaitTurnOf,
 * acts, and lets some frames pass before it looks. The frames matter, since walks, strikes and
 * messages need time to show. The scene, the party and the current fight are shared by the
 * helpers, so a hero is fetched with Acting only once her turn has come.
 */
#include "abilities/CombatAbilities.h"
#include "combat/FeatController.h"
#include "combat/GFPools.h"
#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "input/BinaryChoiceController.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Collider.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/combat/Caverns.h"
#include "tests/input/Hands.h"
#include "text/MessageQueuer.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"

namespace {

// What a mouse does on the field, and what it is told.
struct Presses : Caverns {
    // Takes the first tile that GetFreeTiles lists for the hero, with no preference among them. At
    // least one neighbouring tile has to be free, as the entry is read without asking for the
    // count.
    static Vec2 FreeTile(const CombatController& hero) {
        return hero.combatCalculator->GetFreeTiles(hero.object.Position(), {}, Variables().groundedMoveMask, true)[0];
    }
    void Tap(KeyCode key) { Keyboardist(stage).Tap(key); }
    // Finds a button by the names of the objects above it, Battle, then Movement, then its own.
    // Renaming one of them in the scene breaks the tests that press it.
    static Object& Button(const char* name) { return *Shown().object.Child("Battle")->Child("Movement")->Child(name); }
};

// However the last window was closed, the next press on the ground counts.
struct AfterWindow : Presses, testing::WithParamInterface<const char*> {
    // Bound to the stage of this very test, so the pad's input reaches the same scene as the keys
    // and clicks.
    PadPlayer pad{stage};
    void Close() {
        // Copied into a string so that the comparisons below go by the letters and not by the
        // address of the parameter.
        const std::string way = GetParam();
        // The last branch takes whatever the first three do not match. "its own button" is
        // therefore never compared, and a misspelt way would quietly press the window's own way
        // out.
        if (way == "Escape") Tap(KeyCode::Escape);
        else if (way == "other mouse button") Tap(KeyCode::Mouse1);
        else if (way == "pad's back") pad.Back();
        else Press(*Navigation::WayOut(Navigation::Reach()));
    }
};
TEST_P(AfterWindow, TheGroundTakesPresses) {
    Press(*Shown().ui_playerSlots[0]);
    ASSERT_TRUE(Navigation::HasWindow());
    Close();
    ASSERT_FALSE(Navigation::HasWindow());
    Meet({"cave_rat_1-1"});
    // The first round clicks after the window that was opened and closed before the fight, the
    // second opens and closes one during a hero's turn. Both must leave the ground listening.
    for (const bool inBattle : {false, true}) {
        SCOPED_TRACE(inBattle ? "a window of the battle" : "a window before it");
        ASSERT_TRUE(AwaitHero());
        if (inBattle) {
            Press(*Shown().combatTooltipButton);
            ASSERT_TRUE(Navigation::HasWindow());
            Close();
            ASSERT_FALSE(Navigation::HasWindow());
        }
        // Hero and goal are read anew in each round, since by the second one somebody else may be
        // acting and the free tiles have changed.
        CombatController& hero = Acting();
        const Vec2 goal = FreeTile(hero);
        ClickOn(goal);
        stage.Frames(120);
        // Compared as Vec2, so the depth that a position also carries plays no part.
        EXPECT_EQ(Vec2(hero.object.Position()), goal);
    }
}
INSTANTIATE_TEST_SUITE_P(ClosedBy, AfterWindow, testing::Values("Escape", "other mouse button", "pad's back", "its own button"));

// A press that leads nowhere leaves the way out open.
TEST_F(Presses, TheEdgeOfTheFieldStaysAWayOut) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    CombatController& hero = Acting();
    // The place is kept twice, by the object and by the controller. Both are moved, so that
    // whichever is asked gives the same answer.
    hero.object.SetPosition({-7, hero.object.Position().y, -1});
    hero.pos = hero.object.Position();
    // Nobody has walked here, so the check for the way out is called by hand.
    Fight().CheckFleePosition();
    ASSERT_TRUE(IsOn(Shown().InBattle().fleeButton));
    // A goal at 40, 40 is far out of reach from x = -7. The walk comes to nothing, and the button
    // that was on before has to be on still.
    hero.GoToLocation(false, 40, 40);
    EXPECT_TRUE(IsOn(Shown().InBattle().fleeButton));
}

// The moth is quicker than anybody.
TEST_F(Presses, NobodyStrikesFromBehindAQuestion) {
    // Set before Meet, so that the fight already begins under this name and with its question.
    Scene().combatName = "combat_intro";
    Meet({"lamp_moth_1-1"});
    ASSERT_TRUE(Tracker::ST->binaryChoiceController->object.IsActiveInScene());
    const Handle<Object> moth = Fight().enemiesList[0];
    const Vec3 place = moth->Position();
    // Ten times as long as the short waits elsewhere: a moth that did not wait for the answer
    // would have left its place by then.
    stage.Frames(600);
    EXPECT_EQ(moth->Position(), place);
    // Once the question is answered the fight has to go on and reach a hero's turn. Standing still
    // for good would pass the check above, but not this one.
    Press(*Tracker::ST->binaryChoiceController->noButton);
    EXPECT_TRUE(AwaitHero());
}

// The list of all skills closes with the turn, or the next hero could do nothing.
TEST_F(Presses, EndTheTurnFromTheListToo) {
    Meet({"cave_rat_1-1"});
    EntityStats& rat = *Fight().enemiesCControllers[0]->entityStats;
    // With 999 points of life the rat outlasts whatever the automatic turn deals, so there is
    // still a fight for the ways that come after it.
    rat.maxHP = rat.hitPoints = rat.totalHitPoints = 999;
    // The handlers behind the buttons are called directly. Fleeing takes a hero out of the fight,
    // and the round after it needs another one who can act.
    for (void (BattleControls::*end)() : {&BattleControls::DelayTurnProxy, &BattleControls::AutoProxy, &BattleControls::FleeProxy, &BattleControls::SkipTurnProxy}) {
        ASSERT_TRUE(AwaitHero());
        stage.Frames(30);
        const Handle<Object> hero = Fight().currentEntity;
        Press(Button("Skills"));
        // Shows that the list was really open. Without this the check for an empty list below
        // would pass even if the press had done nothing.
        ASSERT_GT(Shown().skillAbilitySpellButtonHolder->ChildCount(), 0);
        (Shown().InBattle().*end)();
        stage.Frames();
        EXPECT_EQ(Shown().skillAbilitySpellButtonHolder->ChildCount(), 0);
        // Waits until the turn has left this hero and come to another one, for 600 frames at most.
        // AwaitHero alone could be content with the very turn that was just ended.
        for (int i = 0; i < 600 && (Fight().currentEntity == hero || !IsHerosTurn()); ++i) stage.Frames();
        EXPECT_TRUE(AwaitHero());
        EXPECT_FALSE(Shown().aMenuIsOpen());
    }
}

// The second one would be the next fighter's, be it a monster. Fast battles are pressed no faster.
TEST_F(Presses, TwiceAtOnceEndOneTurn) {
    Tracker::ST->settingsController->combatSpeedSlider->SetValue(3);
    Meet({"cave_rat_1-1"});
    // Counts ended turns for both ways at once: heroes who fled, plus lines in the log that end
    // with "delayed a turn." Each matching line adds one.
    const auto ended = [] {
        int turns = Fight().fledHeroesList.Count();
        for (const std::string& line : Tracker::ST->messageQueuer->logBook) turns += line.ends_with("delayed a turn.");
        return turns;
    };
    for (void (BattleControls::*end)() : {&BattleControls::DelayTurnProxy, &BattleControls::FleeProxy}) {
        ASSERT_TRUE(AwaitHero());
        stage.Frames(30);
        const int before = ended();
        // Three presses, seven frames apart, stand for an impatient player. If the delay has
        // brought the count to 1, the flight must bring it to 2 and not to 4.
        for (int press = 0; press < 3; ++press) {
            (Shown().InBattle().*end)();
            stage.Frames(7);
        }
        EXPECT_EQ(ended(), before + 1);
    }
}

// Whoever has fallen counts as fallen until the battle is over, and would stand there with nobody to strike or heal her.
TEST_F(Presses, GiveMilkToThoseWhoStand) {
    GF::AddWeakItem("Food/milk_bucket_1-1");
    Meet({"cave_rat_1-1"});
    const std::array heroes{Party().allCharacterStats[0], Party().allCharacterStats[1], Party().allCharacterStats[2]};
    // The third hero loses all her life, and InitiateDeath is then run to its end, so that she has
    // fallen in the eyes of the fight and not just by her numbers.
    GF::CalcualteHPLoss(*heroes[2], 999);
    Fight().combatCalculator->Run(Fight().combatCalculator->InitiateDeath(heroes[2]->object));
    // The first hero needs a wound, or the milk would have nothing to heal and the comparison
    // below could not tell whether it was drunk.
    GF::CalcualteHPLoss(*heroes[0], 5);
    ASSERT_TRUE(AwaitHero());
    stage.Frames(90);
    // Read after the turn has come and the frames have passed, so that nothing lost earlier is
    // mistaken for the milk's doing.
    const float life = heroes[0]->totalHitPoints;
    Tap(KeyCode::I);
    stage.Frames(10);
    // The place of a thing in the party's list is also the number of its slot in the bag, so the
    // slot is found through the list.
    for (int i = 0; i < Party().inventoryItems.Count(); ++i)
        if (Party().inventoryItems[i]->prefabName == "milk_bucket_1-1") Press(*Shown().Bags().ItemInvSlot[i]);
    Look("milk");
    Press(*Shown().Bags().consumeButton);
    stage.Frames(20);
    EXPECT_GT(heroes[0]->totalHitPoints, life);
    EXPECT_LE(heroes[2]->totalHitPoints, 0);
}

// The hero had begun it before: what lasts for some turns does not pass sooner.
TEST_F(Presses, PutATurnOffThatCountsOnce) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    CombatController& hero = Acting();
    // A reference to the change itself and not a copy of its timer, so that statTimer can be read
    // again after each turn.
    const StatChange& blessing = Fight().combatAbilities->CalculateStatChanges(hero.object, {.title = "Blessing", .icon = "buff_null", .field = "modDefense", .amount = 1, .low = 0, .high = 9, .turns = 5});
    // Ends the turn in the given way, waits for the same hero to come round again by name, and
    // tells how many turns the blessing has left.
    const auto turnsLeft = [&](void (BattleControls::*end)()) {
        stage.Frames(30);
        (Shown().InBattle().*end)();
        stage.Frames(30);
        EXPECT_TRUE(AwaitTurnOf(hero.object.name));
        return blessing.SB->statTimer;
    };
    // A delayed turn is not over, so the five turns stay five. The skipped one is over and takes
    // one away: 5 - 1 = 4.
    EXPECT_EQ(turnsLeft(&BattleControls::DelayTurnProxy), 5);
    EXPECT_EQ(turnsLeft(&BattleControls::SkipTurnProxy), 4);
}

// What was put on while the weapons are in their hands would push everything out of its place.
TEST_F(Presses, BringBackTheSheetWithAllThatIsWorn) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    // The slots follow the order of partyMembers, so the acting hero's index there is the number
    // of her slot.
    Press(*Shown().ui_playerSlots[Party().partyMembers.IndexOf(Fight().currentEntity)]);
    for (const bool byButton : {false, true}) {
        // Opens the formation over the sheet. It is then closed once by the same toggle and once
        // by its Back button, and both have to bring the sheet back.
        Shown().ToggleFormation();
        if (byButton) Press(*Shown().formationUIElements[0]->Child("Back"));
        else Shown().ToggleFormation();
        ASSERT_TRUE(Shown().inventoryToggle);
        // One child for each place, worn or empty. A missing or an extra one would shift those
        // after it.
        for (const Handle<EntityStats>& hero : Party().allCharacterStats) EXPECT_EQ(hero->equipmentHolder->ChildCount(), int(EntityStats::Place::count)) << hero->object.name;
    }
}

// What a pack lends its members does not pass, and no number of turns is told.
TEST_F(Presses, TellHowLongAStateLasts) {
    Meet({"cave_rat_1-1", "cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const CombatController& rat = *Fight().enemiesCControllers[0];
    // The lower limit of -9 leaves room for a change of -1.
    Fight().combatAbilities->CalculateStatChanges(rat.object, {.title = "Howl", .icon = "buff_null", .field = "modDefense", .amount = -1, .low = -9, .high = 9, .turns = 3});
    InputEvents::MovePointer(Leader().mainCamera->WorldToScreen(rat.object.Position()));
    stage.Frames(3);
    // The pack's state stands without a number and the howl with its three turns, which shows both
    // forms in one line.
    EXPECT_THAT(News(), testing::EndsWith("Pack, Howl (3 turns)"));
}

// Taking up a spell and giving it up again must cost nothing, whether it came from the quick bar
// or from the list of all.
TEST_F(Presses, WhatIsGivenUpLeavesTheTurnAsItWas) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    const Handle<Object> slot = Fight().quickSlots->Child(1), cancel = Tracker::ST->spellDetails->cancelCastingButton;
    const Vec2 own = Acting().object.Position();
    for (const bool fromList : {false, true}) {
        SCOPED_TRACE(fromList ? "from the list of all" : "from the quick bar");
        if (fromList) Press(Button("Skills"));
        Press(fromList ? *Shown().skillAbilitySpellButtonHolder->Child(0) : *slot);
        ASSERT_TRUE(IsOn(cancel));
        Press(*cancel);
        // The other ways to use the turn have to be on again, the quick bar included, or the hero
        // would be stuck after a change of mind.
        for (const Handle<Object>& button : {Shown().InBattle().autoTurnButton, Shown().InBattle().skipTurnButton, Shown().InBattle().delayTurnButton, Fight().quickSlots}) EXPECT_TRUE(IsOn(button)) << button->name;
        EXPECT_EQ(Vec2(Acting().object.Position()), own);
    }
}

// The great moth covers half of its neighbours' tiles.
TEST_F(Presses, MeanWhoeverStandsThereElseTheBodyThatIsSeen) {
    Meet({"vascatar_1-1", "cave_rat_1-1"});
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) hero->hitPoints = hero->totalHitPoints = 999;      // beginners would not live to see it
    // The fight keeps its enemies in the order in which Meet was given them, so 0 is the moth and
    // 1 the rat.
    CombatController &moth = *Fight().enemiesCControllers[0], &rat = *Fight().enemiesCControllers[1];
    rat.brute = 2.5f;                               // drawn three quarters of a tile higher
    // The tile right above the moth's own at 3, 0, where its wings are drawn as well.
    const Vec3 behind{3, 1, -1};
    // Sets both monsters up afresh for a round. Each assignment within a call moves object and
    // controller together, and life goes back to 200 so that isHurt sees this round's damage
    // alone.
    const auto place = [&](Vec3 ratsPlace) {
        Fight().StandOnTiles();
        moth.object.SetPosition(moth.pos = {3, 0, -1});
        rat.object.SetPosition(rat.pos = ratsPlace);
        for (CombatController* monster : {&moth, &rat}) monster->entityStats->hitPoints = monster->entityStats->totalHitPoints = 200;
        stage.Frames(2);
    };
    const auto isHurt = [](const CombatController& monster) { return monster.entityStats->totalHitPoints < 200; };
    // In the first round the rat stands on the pressed tile and is meant, though the moth covers
    // it. In the second the rat is away at 6, -2, the tile is empty, and the press goes to the
    // moth whose body is seen there.
    for (const bool isRatBehind : {true, false}) {
        SCOPED_TRACE(isRatBehind ? "the rat" : "the moth's wings");
        ASSERT_TRUE(AwaitCaster("Veriviv", "MagicMissile"));
        place(isRatBehind ? behind : Vec3{6, -2, -1});
        InputEvents::MovePointer(Leader().mainCamera->WorldToScreen(behind));
        stage.Frames(2);
        EXPECT_THAT(News(), testing::StartsWith(isRatBehind ? "Cave Rat" : "The Vascatar"));
        Press(*Fight().quickSlots->Child(1));
        ClickOn(behind);
        // Ends as soon as either is hurt, so that a strike at the wrong one is caught too instead
        // of just running out of time.
        for (int i = 0; i < 150 && !isHurt(rat) && !isHurt(moth); ++i) stage.Frames();
        EXPECT_EQ(isHurt(rat), isRatBehind);
        EXPECT_EQ(isHurt(moth), !isRatBehind);
        stage.Frames(60);
    }
    ASSERT_TRUE(AwaitTurnOf("Reziri"));
    // From 2, 1 the tile at 3, 1 is next door, within reach of the sword.
    Acting().object.SetPosition(Acting().pos = {2, 1, -1});
    place(behind);
    ClickOn(behind);
    stage.Frames(120);
    EXPECT_EQ(rat.lastAttackedMe[0], "Reziri") << "with the sword";
}

// Whatever cannot be done, the player is told why.
TEST_F(Presses, AreAnswered) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    CombatController &hero = Acting(), &rat = *Fight().enemiesCControllers[0];
    rat.pos = {6, 3, -1};
    rat.object.SetPosition(rat.pos);
    stage.Frames(2);
    Press(*Fight().quickSlots->Child(1));
    ClickOn(rat.pos);
    EXPECT_TRUE(IsSaid("Out of range")) << "the missile";
    Press(*Tracker::ST->spellDetails->cancelCastingButton);
    // Lets the first answer pass, as the same words are expected again below and must not be taken
    // from here.
    stage.Frames(150);

    // With one step left the hero walks nearer and then still cannot reach, so the answer comes
    // after the walk. With none the pointer already says so. The loop waits for the words because
    // of the first case.
    for (const int steps : {1, 0}) {
        hero.moveLimit = steps;
        InputEvents::MovePointer(Leader().mainCamera->WorldToScreen(rat.pos));
        stage.Frames(3);
        EXPECT_THAT(News(), testing::EndsWith(steps > 0 ? "Only walks nearer" : "Out of range"));
        ClickOn(rat.pos);
        for (int i = 0; i < 60 && !IsSaid("Out of range"); ++i) stage.Frames();
        EXPECT_TRUE(IsSaid("Out of range")) << "the staff, after steps: " << steps;
        stage.Frames(150);
    }
    const Vec2 own = hero.object.Position();
    // The loop above has left moveLimit at 0, which is what this press on the ground runs into.
    ClickOn(own + Vec2{0, 2});
    EXPECT_TRUE(IsSaid("No steps left"));
    EXPECT_EQ(Vec2(hero.object.Position()), own);
    // Steps are lent for this one press, or it would be answered like the one before. They are
    // taken back for the checks of the pointer's text.
    hero.moveLimit = 3;
    ClickOn({-8, 1});
    EXPECT_FALSE(IsOn(Shown().InBattle().actionPanel)) << "it offers to walk off the field";
    hero.moveLimit = 0;

    EXPECT_EQ(News(), "");
    InputEvents::MovePointer(Leader().mainCamera->WorldToScreen(rat.pos));
    stage.Frames(3);
    EXPECT_EQ(News(), "Cave Rat     (life not known yet)     Out of range");
    rat.object.SetPosition(own + Vec2{1, 0});
    InputEvents::MovePointer(Leader().mainCamera->WorldToScreen(rat.object.Position()));
    stage.Frames(3);
    EXPECT_THAT(News(), testing::StartsWith("Cave Rat     (life not known yet)     To Hit "));
    // A thin wall halfway between the hero and the rat beside her. Its layer makes it an
    // obstruction, and the chance to hit gives way to the reason why there is none.
    BoxCollider& wall = stage.Add<BoxCollider>("wall");
    wall.object.SetLayer("Obstructions");
    wall.object.SetLocalScale({0.1f, 1, 1});
    wall.object.SetPosition(own + Vec2{0.5f, 0});
    stage.Frames(3);
    EXPECT_EQ(News(), "Cave Rat     (life not known yet)     Something is in the way");
    wall.object.DestroyNow();
    // A page of the bestiary is matched by the prefab's name. With knowHP set, the life is told as
    // two numbers with a stroke between them.
    const Ref<MonsterBase> page = New<MonsterBase>();
    page->monsterName = rat.featController->myPrefabName;
    page->knowHP = true;
    Saved()._knownMonsters.Add(page);
    stage.Frames(3);
    EXPECT_THAT(News(), testing::HasSubstr(" / "));

    const bool looksLeft = hero.mySpriteRenderer->flipX;
    Press(Button("Turn round"));
    EXPECT_NE(hero.mySpriteRenderer->flipX, looksLeft);
}

// It shows whom it reaches while the press is held, and goes with the aim.
TEST_F(Presses, ShowTheAreaOfASpell) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    EntityStats& caster = *Acting().entityStats;
    // Copied deeply, since the original belongs to the saved defaults and would otherwise be
    // marked as learned there.
    caster.skillsHolder->mySpells.Add(DeepCopy(Parser::GetSpellBase(Saved().defaultSkillsHolder->mySpells, "FireBall")));
    caster.skillsHolder->mySpells.Last()->isLearned = true;
    // Index 1 is the second choice, the one that Slot_2 shows. The buttons are checked again
    // below, after spell and mana are in place.
    caster.myQuickChoices[1] = "FireBall";
    caster.totalSPI = caster.manaPoints = caster.totalManaPoints = 90;
    Fight().CheckButtonAvailability();
    Press(*Fight().quickSlots->Child("Slot_2"));
    InputEvents::MovePointer(Leader().mainCamera->WorldToScreen(Fight().enemiesCControllers[0]->pos));
    stage.Frames(3);
    EXPECT_THAT(News(), testing::EndsWith("Hold to see whom it reaches"));
    // Pressed and not released, because the area is shown while the press is held.
    InputEvents::Press(KeyCode::Mouse0);
    stage.Frames(10);
    Look("area");
    ASSERT_TRUE(Fight().areaOfEffectHighlighter);
    // Escape comes while the button is still down. The area has to go at once, and letting go
    // afterwards must not cast what was given up.
    Tap(KeyCode::Escape);
    stage.Frames(60);
    EXPECT_FALSE(Fight().areaOfEffectHighlighter);
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(30);
    EXPECT_EQ(Fight().activeAbilityName, "");
}

// The mark of a monster's own turn fades while the next hero's targets are outlined already.
TEST_F(Presses, FindTheStunnedOutlinedToo) {
    Meet({"cave_rat_1-1", "cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    // Nine turns outlast the four that are played here, so the rats remain stunned throughout.
    for (const Handle<CombatController>& rat : Fight().enemiesCControllers)
        Fight().combatAbilities->CalculateStatChanges(rat->object, {.title = "Stunned", .icon = "debuff_stun", .field = "stunned", .amount = 1, .low = 1, .high = 1, .turns = 9});
    int outlined = 0;
    for (int turn = 0; turn < 4; ++turn) {
        int place = 0;
        // Packs the fighters into rows of three, so that there is somebody near to aim at. The one
        // with place 4 goes to 4 % 3 = 1 and 4 / 3 = 1.
        for (const Handle<CombatController>& fighter : Fight().allCombatController) {
            fighter->object.SetPosition(fighter->pos = {float(place % 3), float(place / 3), -1});
            ++place;
        }
        Fight().SkipTurn();
        stage.Frames(5);
        ASSERT_TRUE(AwaitHero());
        // Time for the mark of the turn before to fade, which is when an outline could be switched
        // off by mistake.
        stage.Frames(60);
        for (const Handle<Object>& target : Fight().highlightedOpponents) {
            ++outlined;
            EXPECT_TRUE(target->Get<EntityController>()->outlinerSpriteRenderer->object.IsActive()) << target->name << " for " << Acting().object.name;
        }
    }
    // Without targets the loop above would check nothing and still pass, so more than three have
    // to be seen over the four turns.
    EXPECT_GT(outlined, 3);
}

} // namespace
