/*
 * Tests how the members move with the leader: they gather, walk its trail, sit down around it and
 * get up again. While the party walks, the leader stands in for the first member, whose own object
 * is hidden. PartyFollow starts the trail afresh at the leader, members then aim at points of
 * followList, and SpreadParty takes them off the trail or, when they are already spread, back to
 * it. Movement takes time, so flags are checked right after a call and places after some frames.
 */
#include "platform/Animation.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "presentation/ToggleLight.h"
#include "tests/Game.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityState.h"

namespace {

// Three heroes; the first one's place in the scene is taken by the leader.
struct Party : Game {
    // Members are initialized in the order they are declared, which gives Kara slot 0, Brom 1 and
    // Tib 2. The tests use these numbers.
    EntityStats &kara = AddHero("Kara"), &brom = AddHero("Brom"), &tib = AddHero("Tib");
    PlayerController& leader = AddLeader({4, 4});

    Party() {
        const Ref<AnimatorController> moves = New<AnimatorController>();
        for (const char* flag : {"Sitting", "Sleeping"}) moves->parameters.Add(New<AnimationParameter>()), moves->parameters.Last()->name = flag;
        for (const Handle<EntityController>& member : party.allCharacterControllers) {
            member->anim->controller = moves;
            member->walkSpeed = 2;
        }
        Frames();
    }
    // A wall of one tile. "_OR" in its name: one can sit there even so.
    void Block(Vec2 place, const char* name = "wall") {
        BoxCollider& wall = Add<BoxCollider>(name);
        wall.object.SetLayer("MinorObstructions");
        wall.object.SetPosition(place);
    }
    Vec2 PlaceOf(int member) const { return party.partyMembers[member]->Position(); }
    bool IsSitting(int member) const { return party.allCharacterControllers[member]->anim->GetBool("Sitting"); }
};

} // namespace

TEST(PartyFollowing, GathersThoseWhoAreFarAway) {
    Party game;
    // Brom is 1.8 to the side of the leader and stays, Tib is 1.9 away and is set down on the
    // leader's place. The limit lies between the two. Tib is hidden afterwards because he is
    // petrified.
    game.party.partyMembers[1]->SetPosition({5.8f, 4, -1});
    game.party.partyMembers[2]->SetPosition({5.9f, 4, -1});
    game.tib.entityController->entityState->petrified = true;
    // Points left from an earlier walk. They must be replaced, or the members would set out for
    // places the leader is no longer near.
    game.leader.followList = {{1, 1}, {2, 2}};
    game.party.PartyFollow();
    EXPECT_EQ(game.PlaceOf(1), Vec2(5.8f, 4));
    EXPECT_EQ(game.PlaceOf(2), Vec2(4, 4));
    EXPECT_FALSE(game.kara.object.IsActive());      // the leader stands for her
    EXPECT_TRUE(game.brom.object.IsActive());
    EXPECT_FALSE(game.tib.object.IsActive());
    EXPECT_EQ(game.leader.followList[0], Vec2(4, 4));
    game.Frames(120);
    EXPECT_GT(Distance(game.PlaceOf(1), {4, 4}), 0.6f) << "nobody hides the leader";

    game.tracker.toggleLight->camping = true;       // there everybody is seen
    game.party.PartyFollow();
    for (const Handle<Object>& member : game.party.partyMembers) EXPECT_TRUE(member->IsActive()) << member->name;
}

// Each keeps three points of the trail more behind the leader, round every corner.
TEST(PartyFollowing, WalksTheLeadersTrail) {
    Party game;
    game.leader.TimelineMove({4, 9});
    game.Frames(100);
    game.leader.TimelineMove({12, 9});
    game.Frames(20);
    EXPECT_LT(Distance(Vec2(game.leader.object.Position()), {5, 9}), 0.01f);
    // The target has to be a point of the trail exactly, the place reached only nearly. The leader
    // is 1 past the corner at {4, 9}, so Brom at y 8.432 is about 1.57 behind along the trail and
    // Tib at 7.827 about 2.17, which makes 0.6 from one to the next.
    for (int i = 1; i < 3; ++i) EXPECT_EQ(Vec2(game.party.allCharacterControllers[i]->pos), game.leader.followList[3 * i]);
    EXPECT_LT(Distance(game.PlaceOf(1), {4.018f, 8.432f}), 0.02f);
    EXPECT_LT(Distance(game.PlaceOf(2), {4, 7.827f}), 0.02f);
}

TEST(PartyFollowing, SitsDownAroundTheLeaderAndSetsOutAgain) {
    Party game;
    // Places are tried from the upper left, {3, 5}, to the right. The wall takes that one, so Brom
    // gets the stump at {4, 5} and Tib {5, 5}. Without the wall Brom would sit at {3, 5}.
    game.Block({3, 5});
    game.Block({4, 5}, "stump_OR_2");
    game.party.SpreadParty(1, "Sitting", 0, false);
    EXPECT_TRUE(game.party.spreading && game.party.partySpread && game.scene.clickingDeactivated);
    game.Frames(120);
    EXPECT_FALSE(game.party.spreading);
    EXPECT_EQ(game.PlaceOf(0), Vec2(4, 4));
    EXPECT_LT(Distance(game.PlaceOf(1), {4, 5}), 0.001f);
    EXPECT_LT(Distance(game.PlaceOf(2), {5, 5}), 0.001f);
    EXPECT_FALSE(game.leader.mySpriteRenderer->IsEnabled());
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(game.IsSitting(i));
        EXPECT_TRUE(game.party.allCharacterControllers[i]->mySpriteRenderer->flipX);
    }

    // The party is still spread, and that alone decides: neither the other pose nor the other
    // arguments count.
    game.party.SpreadParty(0, "Sleeping", 0, true);             // whatever is asked for: now it gets up
    EXPECT_GT(game.leader.combatSafety, 9);
    game.Frames(70);
    EXPECT_FALSE(game.party.spreading || game.party.partySpread || game.scene.clickingDeactivated || game.IsSitting(1));
    EXPECT_TRUE(game.leader.mySpriteRenderer->IsEnabled());
    EXPECT_FALSE(game.kara.object.IsActive());
    EXPECT_TRUE(game.brom.entityController->followingPlayer);
    game.leader.TimelineMove({12, 4});
    game.Frames(100);
    for (int i = 1; i < 3; ++i) EXPECT_EQ(Vec2(game.party.allCharacterControllers[i]->pos), game.leader.followList[3 * i]) << "one behind the other, as ever";
}

TEST(PartyFollowing, TheLeaderMayKeepItsPlace) {
    Party game;
    // The last argument keeps the leader in view, so Kara's own picture is switched off instead.
    // Blank is no flag of the animator made above, and nobody takes a pose.
    game.party.SpreadParty(3, "Blank", 0, true);
    game.Frames(120);
    EXPECT_TRUE(game.leader.mySpriteRenderer->IsEnabled());
    EXPECT_FALSE(game.kara.entityController->mySpriteRenderer->IsEnabled());
    EXPECT_EQ(game.PlaceOf(1), Vec2(3, 5));
    EXPECT_FALSE(game.IsSitting(1));
}

TEST(PartyFollowing, WithoutRoomNobodySitsAndTheClicksAreGivenBack) {
    Party game;
    for (float x = 3; x <= 5; ++x) for (float y = 3; y <= 5; ++y) if (x != 4 || y != 4) game.Block({x, y});
    // All eight tiles around the leader are taken. The call has to undo its own changes before it
    // returns, since no frame runs before the checks.
    game.party.SpreadParty(0, "Sitting", 0, false);
    EXPECT_FALSE(game.party.partySpread || game.party.spreading || game.scene.clickingDeactivated);
    EXPECT_TRUE(game.brom.entityController->followingPlayer);
}

TEST(PartyFollowing, APlaceMadeForRestingDrawsIt) {
    struct Case { const char* when; const char* spot; Vec2 place; bool isWalledIn; Vec2 sitsAt; };
    // The number in a spot's name is how far it draws. The leader at {4, 4} has 3 to go to {7, 4}:
    // 3.5 is enough, 2,5 is not. When the spot is too far or walled in, the party still sits down,
    // but where it is. The barrel is no spot, and RestSpot/9 under the leader's feet must not win
    // over the one farther off.
    for (const Case& c : {
        Case{"it is near enough",      "RestSpot/3.5", {7, 4}, false, {7, 4}},
        Case{"it is too far away",     "RestSpot/2,5", {7, 4}, false, {4, 4}},
        Case{"nobody can get there",   "RestSpot/3.5", {7, 4}, true,  {4, 4}},
    }) {
        SCOPED_TRACE(c.when);
        Party game;
        ContainerDataHandler& containers = game.Add<ContainerDataHandler>("containers");
        game.scene.containerDataHandler = containers;
        containers.otherObjectsTransform = Object::Make("others");
        for (const char* name : {"barrel", c.spot, "RestSpot/9"}) Object::Make(name, containers.otherObjectsTransform)->SetPosition(c.place);
        containers.otherObjectsTransform->Child(2)->SetPosition({4, 4});        // where it stands already
        if (c.isWalledIn) game.Block(c.place);
        game.party.SpreadParty(0, "Sitting", 0, false);
        game.Frames(240);
        EXPECT_TRUE(game.party.partySpread);
        EXPECT_FALSE(game.party.spreading);
        EXPECT_EQ(Vec2(game.leader.object.Position()), c.sitsAt);
        EXPECT_EQ(game.PlaceOf(1), c.sitsAt + Vec2(-1, 1));
    }
}

TEST(PartyFollowing, TheLeaderLooksLikeTheFirstMember) {
    Party game;
    game.kara.pixel64 = true;
    game.kara.entityController->mySprites = SpritesOf("Characters/Zezu_atlas_1");
    PointLight& lamp = game.Add<PointLight>("Lamp", game.kara.object);
    lamp.object.SetLocalPosition({1, 2, 3});
    game.kara.entityController->enhanceLight = lamp;
    // Called twice, because the second call must replace the lamp of the first. The copy keeps
    // only the depth of Kara's lamp: {1, 2, 3} becomes {0, 0, 3}.
    game.party.SwapPlayerSprites();
    game.party.SwapPlayerSprites();
    game.Frames();
    EXPECT_EQ(game.leader.mySpriteRenderer->sprite->name, "Zezu_atlas_1_0");
    EXPECT_EQ(game.leader.object.ChildCount(), 1);  // one lamp, in the same depth
    EXPECT_EQ(game.leader.tempLight->LocalPosition(), Vec3(0, 0, 3));
    EXPECT_TRUE(game.leader.myEntityController->entityStats->pixel64);
}
