/*
 * Puts a townsman beside the leader and checks what a press on him leads to: a talk at once, a
 * walk towards him first, or nothing. The fixture gives him a dialogue graph, and
 * game.variables.tutorialObject is the witness that a talk has begun. The first test calls
 * OnMouseDown by hand, while the walking tests send a click through the screen and step frames
 * until the leader arrives. The remaining tests call single methods of an entity directly, for the
 * things that trail behind a hero, the roles in camp and the quest marker.
 */
#include "input/InteractionJoystick.h"
#include "platform/InputEvents.h"
#include "presentation/FollowBobController.h"
#include "presentation/ToggleLight.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "tests/world/Creature.h"
#include "world/HeadSign.h"

namespace {

struct EntityFollowingTest : CreatureTest {
    EntityController& farmer = Add("Townsfolk/farmer_1-1", {1, 0});
    EntityFollowingTest() { farmer.myDialogue = New<DialogueGraph>(); }

    // Without its release.
    bool TalksWhenPressedFrom(float distance) {
        farmer.object.SetPosition({distance, 0, -1});
        // Forgets the last talk, or a success from the row before would still be there and pass
        // for one of this press.
        game.variables.tutorialObject = {};
        farmer.OnMouseDown();
        return bool(game.variables.tutorialObject);
    }
};

TEST_F(EntityFollowingTest, TalksToWhoeverIsNearAndFree) {
    InteractionJoystick& disc = game.Need(game.ui.interactionJoystick);
    // The flag of a row is a reference, so the loop can raise and lower a switch deep inside the
    // game. Rows that need no switch point to this idle one.
    bool nothing = false;
    struct Case { const char* when; float distance; bool& flag; bool talks; };
    // The first three rows fix the reach: 1.6 is near enough, 1.7 is not, and the same 1.7 is
    // enough while the disc is in use. The later rows stand at 1, well within reach, so a refusal
    // there comes from the raised flag and not from the distance.
    for (const Case& c : {
        Case{"near",                     1.6f, nothing, true},
        Case{"out of reach",             1.7f, nothing, false},
        Case{"with the disc",            1.7f, disc.interactionJoystickInUse, true},
        Case{"stone",                    1,    farmer.entityState->petrified, false},
        Case{"dead",                     1,    farmer.entityState->dead, false},
        Case{"a wanderer goes on",       1,    farmer.isWanderer, false},
        Case{"an open container",        1,    game.ui.stashIsOpen, false},
        Case{"an open menu",             1,    game.ui.screenIsCoveredByMenu, false},
        Case{"a spell seeks its target", 1,    game.spells.castingSpell, false},
        Case{"a cutscene",               1,    game.scene.disableAllClicking.isRaised, false},
        Case{"the party sits by a fire", 1,    game.tracker.toggleLight->camping, false},
    }) {
        SCOPED_TRACE(c.when);
        c.flag = true;
        EXPECT_EQ(TalksWhenPressedFrom(c.distance), c.talks);
        // Lowered before the next row, because the rows share one game and two conditions at once
        // would hide which of them refused. EXPECT goes on after a failure, so this line is
        // reached even then.
        c.flag = false;
    }
    // Membership turns the rule about the fire round: camping silenced the farmer as a stranger in
    // the last row, but as a member he is silent until the camp is made.
    game.party.partyMembers.Add(farmer.object);
    EXPECT_FALSE(TalksWhenPressedFrom(1));
    game.tracker.toggleLight->camping = true;
    EXPECT_TRUE(TalksWhenPressedFrom(1)) << "by the fire the party talks";
}

TEST_F(EntityFollowingTest, TheLeaderWalksToWhoIsFarAway) {
    farmer.object.SetPosition({5, 0, -1});
    // An entity keeps pos beside the position of its object. Whoever moves it by hand sets both,
    // or the two disagree about where it stands.
    farmer.pos = farmer.object.Position();
    InputEvents::Click(game.OnScreen({5, 0}));
    // Three frames are enough for the click to become a walk, but not for crossing the distance.
    // WalksToAct is true on the way and false again once the talk has begun.
    game.Frames(3);
    EXPECT_TRUE(leader.WalksToAct());
    game.Frames(120);
    EXPECT_FALSE(leader.WalksToAct());
    EXPECT_TRUE(game.variables.tutorialObject == Handle<Object>(farmer.object));
}

TEST_F(EntityFollowingTest, TheLeaderGoesAfterWhoWalksAbout) {
    farmer.object.SetPosition({5, 0, -1});
    farmer.pos = farmer.object.Position();
    InputEvents::Click(game.OnScreen({5, 0}));
    game.Frames(20);
    // The target moves after the click, in the middle of the walk. From the clicked spot (5, 0)
    // the farmer would now be 5 away, far beyond the reach of about 1.6, so the talk at the end
    // proves that the goal moved with him.
    farmer.object.SetPosition({5, 5, -1});
    farmer.pos = farmer.object.Position();
    game.Frames(180);
    EXPECT_TRUE(game.variables.tutorialObject == Handle<Object>(farmer.object));
}

TEST_F(EntityFollowingTest, ASignOverTheHeadIsPressedForWhoBearsIt) {
    farmer.object.SetPosition({1, 0, -1});
    farmer.pos = farmer.object.Position();
    HeadSign& mark = game.Add<HeadSign>("mark", farmer.object);
    mark.object.Add<BoxCollider>()->size = {0.7f, 0.7f};
    mark.object.SetLocalPosition({0, 1});
    game.Frames(2);
    // Read after the two frames, so that the click goes where the sign stands by then.
    const Vec2 sign = mark.object.Position();
    // The condition for the rest: a click inside the farmer's own collider would start the talk
    // without the sign and prove nothing about it.
    ASSERT_FALSE(farmer.myCollider->Contains(sign));
    InputEvents::Click(game.OnScreen(sign));
    game.Frames(3);
    EXPECT_TRUE(game.variables.tutorialObject == Handle<Object>(farmer.object));
}

TEST_F(EntityFollowingTest, ThingsFloatAlongTheTrail) {
    EntityController& hero = *game.AddHero("Brom").entityController;
    hero.followingPlayer = true;
    const Handle<Object> carrier = Object::Make("carrier");
    carrier->SetPosition({10, 10});
    hero.followers.Add(game.Add<FollowBobController>("gem", carrier));
    leader.followList = {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}, {5, 0}, {6, 0}};
    // No frame is stepped here. ActivateFollow is called by hand, so the length of the frame is
    // set by hand too, and the distances below depend on it.
    Time::frame = 0.1f;
    hero.ActivateFollow();
    // The gem starts at (10, 10) and the fifth point is (4, 0), so the way is (-6, -10). In 0.1
    // seconds it covers 0.15 of that, which is (-0.9, -1.5), and arrives at (9.1, 8.5).
    EXPECT_LT(Distance(Vec2(carrier->Position()), {9.1f, 8.5f}), 1e-4f) << "a part of the way to the fifth point";
    leader.followList = newList;
    hero.object.SetPosition({10, 10});
    hero.ActivateFollow();
    // Without a trail the gem makes for the hero himself at (10, 10). From (9.1, 8.5) it goes half
    // of the remaining (0.9, 1.5), which gives (9.55, 9.25).
    EXPECT_LT(Distance(Vec2(carrier->Position()), {9.55f, 9.25f}), 1e-4f);
}

TEST_F(EntityFollowingTest, TheDeadLoseTheirPartInCamp) {
    game.ui.musicPlayer = farmer.object;
    game.variables.myVariables->musicIndex = 2;
    farmer.entityState->playingMusic = true;
    // The first call is made while he lives and must leave the role alone. The same call after his
    // death takes the player, the index and the playing flag away together.
    farmer.ClearDeadCampRoles();
    EXPECT_TRUE(game.ui.musicPlayer);
    farmer.entityState->dead = true;
    farmer.ClearDeadCampRoles();
    game.Frames();
    EXPECT_FALSE(game.ui.musicPlayer);
    EXPECT_EQ(game.variables.myVariables->musicIndex, 9999);
    EXPECT_FALSE(farmer.entityState->playingMusic);
}

TEST_F(EntityFollowingTest, AMarkShowsWhoHasAQuestToGive) {
    // Refreshes the marker before reading it, so every check sees the state of the quest list at
    // that moment. An entity without a marker has no actionAlert, which must not be followed.
    const auto shown = [&] { farmer.ShowQuestMarker(); return farmer.actionAlert ? farmer.actionAlert->name : ""; };
    farmer.questWords = {"Rats!"};
    EXPECT_EQ(shown(), "QuestMarker");
    const Ref<QuestBase> rats = New<QuestBase>(), wolves = New<QuestBase>();
    rats->questName = "Rats!";
    wolves->questName = "Wolves!";
    // A quest of another name does not count. The marker goes when the party holds a quest whose
    // questName equals the farmer's word.
    game.variables.myQuests = {wolves};
    EXPECT_EQ(shown(), "QuestMarker");
    game.variables.myQuests.Add(rats);
    EXPECT_EQ(shown(), "") << "the party has it already";
    farmer.questWords.Add("");
    EXPECT_EQ(farmer.GetQuestNum(), -1);
}

}
