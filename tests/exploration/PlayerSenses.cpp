/*
 * Checks what the party notices, how it sneaks and how timid creatures flee. Spot checks weigh the
 * party's value and a roll against a difficulty, and also need range or a clear line. Tests call
 * them directly with prepared rolls, and small helpers set up the target first so that each try
 * counts anew. Stealth and flight do run over frames, because fading and leaving take time.
 */
#include "platform/Random.h"
#include "presentation/EntityShadow.h"
#include "presentation/ToggleLight.h"
#include "tests/Game.h"
#include "text/MessageQueuer.h"
#include "world/EntityState.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

namespace {

struct PlayerSensesTest : testing::Test {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    EntityStats& bodo = game.AddHero("Bodo");
    MessageQueuer& messages = game.Serve(game.tracker.messageQueuer);
    PlayerController& leader = game.AddLeader({0, 0});
    // Set after the frame, since the sums below count on exactly 4.
    PlayerSensesTest() { game.Frames(); leader.partySpot = 4; }

    bool Tries(Vec2 place) {
        SecretController& secret = game.Add<SecretController>("wall");
        secret.object.SetPosition(place);
        // At 99 the secret should stay unfound, so attempted tells whether it was tried at all.
        // Each call makes a new secret and replaces the list, so no earlier attempt gets in the
        // way.
        secret.difficulty = 99;
        game.scene.nearbySecretController = List<Handle<SecretController>>{secret};
        leader.SecretsSpotCheck();
        return secret.thisSecret->attempted;
    }
};

TEST_F(PlayerSensesTest, SecretsAreNearAndInSight) {
    EXPECT_TRUE(Tries({5, 0}));
    EXPECT_FALSE(Tries({5.8f, 0}));
    game.party.spotSecrets = 1;
    EXPECT_TRUE(Tries({5.8f, 0}));
    game.Block({3, 0}, "Fog");
    EXPECT_FALSE(Tries({5, 0})) << "and may be tried later";
    game.ui.disarmController = Object::Make("lock");
    EXPECT_FALSE(Tries({0, 3}));
}

TEST_F(PlayerSensesTest, MonstersAreFoundByAwarenessAndLuck) {
    EntityController& farmer = game.AddCreature("farmer", {1, 1});
    EntityController& ghoul = game.AddCreature("ghoul_1-1/1", {4, 0}, true);
    game.Frames();
    ASSERT_EQ(game.scene.nearbyEntityController.Count(), 2);
    ghoul.entityStats->LVL = 3;
    const auto finds = [&](float roll) {
        // The check changes these, as hideValue shows by ending at 5, so each try starts from the
        // same state.
        ghoul.hideValue = 10;
        ghoul.entityState->unnoticed = true;
        ghoul.entityState->spotAttempted = farmer.entityState->spotAttempted = 0;
        Random::Next({roll, roll});
        leader.EnemySpotCheck();
        return !ghoul.entityState->unnoticed;
    };
    // With the party's 4 a roll of 8 comes to 12 and 9 to 13, the sum of hideValue 10 and level 3.
    // With the light a roll of 4 is enough.
    EXPECT_FALSE(finds(8));
    EXPECT_EQ(ghoul.entityState->spotAttempted, 5);
    EXPECT_TRUE(finds(9));
    game.spells.objectSpells.Add(Object::Make("LightSpell"));
    EXPECT_TRUE(finds(4));
    Object& wall = game.Block({2, 0}, "Obstructions", {0.2f, 1});
    EXPECT_FALSE(finds(10));
    wall.DestroyNow();

    game.tracker.toggleLight->camping = true;               // only the watch looks then
    // The light is still there and 4 was enough with it, but nobody is on watch, so 7 fails in
    // camp.
    EXPECT_FALSE(finds(7));
    game.party.spotMonsters = 1;
    game.party.allCharacterControllers[1]->entityState->watching = true;
    EXPECT_TRUE(finds(7));
    EXPECT_EQ(ghoul.hideValue, 5);
}

TEST_F(PlayerSensesTest, ContainersAreFoundWithSomethingInThem) {
    StashController& chest = game.Add<StashController>("chest");
    chest.object.SetPosition({9, 0});
    chest.highlighter = Object::Make("glow");
    chest.highlighter->SetActive(false);
    chest.difficulty = 14;
    game.scene.nearbyStashController.Add(chest);
    const auto finds = [&](float roll) {
        Random::Next({roll});
        leader.StashSpotCheck();
        Random::Seed(1);
        return chest.stashBase->found;
    };
    EXPECT_FALSE(finds(10)) << "it is empty";
    chest.itemsInContainer.Add(Object::Make("apple"));
    // 4 and 9 make 13, below the difficulty of 14; 4 and 10 reach it, and equal is enough. The
    // chest is 9 away, so a rangeToSee of 8 misses it and 9 just reaches.
    EXPECT_FALSE(finds(9));
    chest.rangeToSee = 8;
    EXPECT_FALSE(finds(10));
    chest.rangeToSee = 9;
    EXPECT_TRUE(finds(10));
    EXPECT_TRUE(chest.highlighter->IsActive());
    ASSERT_EQ(messages.logBook.Count(), 1);
    EXPECT_NE(messages.logBook[0].find("Kara"), std::string::npos);
}

TEST_F(PlayerSensesTest, EachKindOfContainerHasItsOwnFocus) {
    using Kind = StashController::StashType;
    struct Case { float PartyController::*focus; Kind kind; bool finds; };
    for (const Case& c : {
        Case{&PartyController::spotOre,         Kind::Ore,        true},
        Case{&PartyController::spotOre,         Kind::Item,       false},
        Case{&PartyController::spotIngredients, Kind::Ingredient, true},
        Case{&PartyController::spotItems,       Kind::Item,       true},
        Case{&PartyController::spotItems,       Kind::Ore,        false},
    }) {
        SCOPED_TRACE(NameOf(c.kind));
        StashController& stash = game.Add<StashController>("stash");
        stash.itemsInContainer.Add(Object::Make("thing"));
        stash.m_StashType = c.kind;
        stash.difficulty = 15;                      // with a roll of 10 at the most, and the party's 4
        game.scene.nearbyStashController.Add(stash);
        // The focus adds 10, so 4 + 5 + 10 = 19 beats 15. A focus on another kind adds nothing,
        // and 9 falls short.
        game.party.*c.focus = 10;
        Random::Next({5});
        leader.StashSpotCheck();
        EXPECT_EQ(stash.stashBase->found, c.finds);
        game.party.*c.focus = 0;
        game.scene.nearbyStashController.Clear();
    }
}

// ---- Sneaking, and fear

TEST_F(PlayerSensesTest, ThePartySneaksTogether) {
    EntityShadow& shadow = game.Add<EntityShadow>("shadow", bodo.object);
    bodo.entityController->entityShadows = shadow;
    game.ui.talking = true;
    leader.ToggleStealth(true);
    EXPECT_FALSE(leader.myEntityController->entityState->hidden);
    game.ui.talking = false;
    leader.ToggleStealth(true);
    EXPECT_TRUE(leader.myEntityController->entityState->hidden);
    EXPECT_TRUE(bodo.entityController->entityState->sneaking);
    EXPECT_EQ(shadow.shadowFadeAmount, 0.05f);
    // The alpha fades over these frames, while the shadow's amount has already changed at the
    // call.
    game.Frames(60);
    EXPECT_EQ(leader.moveSpeed, 1.75f);
    EXPECT_NEAR(leader.mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"), 0.5f, 0.001f);

    leader.ToggleStealth(true);
    EXPECT_FALSE(leader.myEntityController->entityState->hidden);
    EXPECT_FALSE(bodo.entityController->entityState->sneaking);
    EXPECT_EQ(shadow.shadowFadeAmount, 1);
    game.Frames(60);
    EXPECT_EQ(leader.moveSpeed, 3);
    EXPECT_NEAR(leader.mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"), 1, 0.001f);

    // No frame passes before the check: an inactive object could not fade, so its alpha must jump
    // to 0.5 at once.
    bodo.object.SetActive(false);
    leader.ToggleStealth(true);
    EXPECT_EQ(bodo.entityController->mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"), 0.5f) << "the fallen are as faint as the others when they rise";
}

struct TimidTest : PlayerSensesTest {
    EntityController& hare = game.AddCreature("hare", {2, 0});
    TimidTest() {
        hare.fleeBalance = 4;
        const Handle<Object> flight = Content::Template("Prefabs/Game/flight")->Copy();
        game.scene.sweeperHolder = flight->Child("Sweeper");
        game.scene.fleeBlocksTester = flight->Child("Field");
        game.Frames();
    }
};

TEST_F(TimidTest, RunAwayFromTheLeaderToAFreeTile) {
    hare.fearTimer = 0;
    hare.fearLevel = 0;
    leader.CheckForFleeing(hare);
    ASSERT_EQ(hare.actionOption, 4);
    EXPECT_GT(hare.fleePositions.Count(), 10);
    // The hare stands at x = 2 and the leader at 0, so a larger x means away from him.
    for (const Vec2 tile : hare.fleePositions) EXPECT_GT(tile.x, 2);
    EXPECT_FLOAT_EQ(hare.fearLevel, 0.1f);

    hare.actionOption = 0;
    hare.fearTimer = 0;
    // A block of 30 by 30 leaves no free tile around, and without one the choice to flee is not
    // made.
    game.Block({2, 0}, "Gates", {30, 30});
    leader.CheckForFleeing(hare);
    EXPECT_EQ(hare.actionOption, 0) << "there is nowhere to go";
}

TEST_F(TimidTest, SomeAreNeverSeenAgain) {
    hare.destroyOnFlee = hare.fearLevel = 1;
    hare.fearTimer = 0;
    // A handle turns empty when the creature is destroyed, which the reference hare could not
    // show. It is still there after 280 frames and gone by 305.
    const Handle<EntityController> gone = hare;
    leader.CheckForFleeing(hare);
    EXPECT_EQ(Vec2(hare.pos), (Vec2{60, 0}));
    game.Frames(280);
    EXPECT_TRUE(gone);
    game.Frames(25);
    EXPECT_FALSE(gone);
}

} // namespace
