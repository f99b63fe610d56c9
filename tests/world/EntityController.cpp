/*
 * Runs single creatures through the game frame by frame and checks what their controller makes of
 * the surroundings: whether they are in view, what they do next, how they sleep, walk, avoid
 * ground, hide and gather company. Most tests prepare an entity through the fixture or a callback
 * given to Add, change one condition in the scene, step some frames and read the entity's state.
 */
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/SceneBase.h"
#include "platform/Material.h"
#include "presentation/ToggleLight.h"
#include "tests/world/Creature.h"
#include "world/WandererController.h"

namespace {

TEST_F(CreatureTest, OutOfViewOnlyTownsfolkGoOn) {
    EntityController& near = Rat({2, 2});
    EntityController& far = Rat({60, 2});
    EntityController& farmer = Add("Townsfolk/farmer_1-1", {60, 4});
    EXPECT_TRUE(near.IsEnabled());
    EXPECT_FALSE(far.IsEnabled());
    EXPECT_TRUE(farmer.IsEnabled());
    EXPECT_TRUE(game.scene.nearbyEntityController.Contains(near));
    // The farmer is enabled as well but is not counted: only the rat in view is listed as nearby.
    EXPECT_EQ(game.scene.nearbyEntities.Count(), 1);

    // The rats trade places, so one frame must both enable the arrival and disable the other,
    // leaving the count at 1.
    far.object.SetPosition({-2, 2, -1});
    near.object.SetPosition({60, 2, -1});
    game.Frames();
    EXPECT_TRUE(far.IsEnabled());
    EXPECT_FALSE(near.IsEnabled());
    EXPECT_TRUE(game.scene.nearbyEntityController.Contains(far));
    EXPECT_EQ(game.scene.nearbyEntities.Count(), 1);
}

TEST_F(CreatureTest, ChoosesWhatToDoWhenItHasWaited) {
    EntityController& rat = Rat({2, 2});
    rat.waitCounter = 0.1f;
    // Fixes the coming random draws, so that the action chosen once waitCounter runs out is known
    // to be "Work".
    Random::Next({2, 1});
    game.Frames(9);
    EXPECT_EQ(rat.lastAction, "Work");
    game.scene.dialogueOpen = true;
    // The wait is already over here, which leaves the open dialogue as the reason no action is
    // picked.
    rat.waitCounter = 0;
    game.Frames(3);
    EXPECT_FALSE(rat.pickAction) << "not during a talk";
}

TEST_F(CreatureTest, SleepersSleepOnWhenThePartyComesBack) {
    struct Case { const char* when; bool sleeping, petrified, sleeps; const char* shows; };
    for (const Case& c : {
        Case{"awake",              false, false, false, "Stand"},
        Case{"asleep",             true,  false, true,  "Sleep"},
        Case{"stone never sleeps", true,  true,  false, "Petrified"},
    }) {
        SCOPED_TRACE(c.when);
        EntityController& rat = Add("Monsters/cave_rat_1-1", {2, 2}, [&](EntityController& it) {
            it.entityState->sleeping = c.sleeping;
            it.entityState->petrified = c.petrified;
            it.entityState->pursuing = true;
        });
        game.Frames();
        EXPECT_EQ(rat.entityState->sleeping, c.sleeps);
        EXPECT_EQ(rat.anim->StateName(), c.shows);
        // Compared with the state set at the start, not with the outcome: the petrified rat no
        // longer sleeps, yet it has given up the pursuit too.
        EXPECT_EQ(rat.entityState->pursuing, !c.sleeping);
    }
}

TEST_F(CreatureTest, AWandererLeavesAtTheEndOfItsWay) {
    game.scene.thisScene = New<SceneBase>();
    EntityController& farmer = Add("Townsfolk/farmer_1-1", {2, 2});
    const Ref<WandererController> walk = New<WandererController>();
    walk->wanderer = true;
    farmer.wandererController = walk;
    // Index 2 is the last point of this path. The first 50 frames bring the farmer to it, and the
    // next 50 see it removed.
    farmer.myPath = {{2, 2}, {3, 2}, {3, 3}};
    game.scene.thisScene->_wandererControllers.Add(walk);
    game.Frames(50);
    EXPECT_EQ(walk->amountAlongPath, 2);
    // The handle is taken while the farmer still exists, since the reference must not be used once
    // the object is gone. The handle itself then tests false.
    const Handle<Object> body = farmer.object;
    game.Frames(50);
    EXPECT_FALSE(body);
    EXPECT_TRUE(game.scene.thisScene->_wandererControllers.IsEmpty());
}

TEST_F(CreatureTest, KnowsTheGroundItKeepsTo) {
    Tilemap& field = game.Add<Tilemap>("Field"), &water = game.Add<Tilemap>("Water Map");
    game.scene.avoidanceTilemaps = {field, water};
    game.variables.gritTileNames = {"grit"};
    game.variables.pathTileNames = {"path"};
    game.variables.waterTileNames = {"lake"};
    // Pointers to members let one loop set a different flag and inspect a different list in each
    // row. The last number is how many of the scene's two tilemaps the rat keeps: both for grit
    // and paths, one for the water habits.
    struct Case { bool EntityController::*habit; List<std::string> EntityController::*tiles; const char* name; int maps; };
    for (const Case& c : {
        Case{&EntityController::avoidsGrit,   &EntityController::avoidanceTiles, "grit", 2},
        Case{&EntityController::avoidsPaths,  &EntityController::avoidanceTiles, "path", 2},
        Case{&EntityController::refusePaths,  &EntityController::refusalTiles,   "path", 2},
        Case{&EntityController::avoidsWater,  &EntityController::avoidanceTiles, "lake", 1},
        Case{&EntityController::refusesWater, &EntityController::refusalTiles,   "lake", 1},
        Case{&EntityController::needsWater,   &EntityController::adherenceTiles, "lake", 1},
    }) {
        EntityController& rat = Add("Monsters/cave_rat_1-1", {2, 2}, [&](EntityController& it) { it.*c.habit = true; });
        EXPECT_TRUE((rat.*c.tiles).Contains(c.name)) << c.name;
        EXPECT_EQ(rat.avoidanceTilemaps.Count(), c.maps) << c.name;
        // A total of 1 proves that the name went into the expected list and nowhere else.
        EXPECT_EQ(rat.avoidanceTiles.Count() + rat.refusalTiles.Count() + rat.adherenceTiles.Count(), 1);
    }
    // Rats that kept one map narrowed their own list; the scene's shared list must still hold
    // both.
    EXPECT_EQ(game.scene.avoidanceTilemaps.Count(), 2);
}

TEST_F(CreatureTest, ComesUnseenToTheCamp) {
    game.scene.withinFirstFrames = false;
    EntityController& rat = Rat({60, 2});
    game.tracker.toggleLight->camping = true;
    rat.hideValue = 1000;
    // The rat starts out of view and is brought in while the party camps, with a hideValue high
    // enough to go unnoticed. It is then enabled but drawn with zero alpha and no shadow.
    rat.object.SetPosition({2, 2, -1});
    game.Frames();
    EXPECT_TRUE(rat.entityState->unnoticed);
    EXPECT_EQ(rat.mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"), 0);
    EXPECT_FALSE(rat.myShadowSpriteRenderer->IsEnabled());
}

// Friends of a monster are drawn anew when the party has grown.
TEST_F(CreatureTest, GathersItsFriends) {
    game.Serve(game.tracker.generateMonsterRoster);
    EntityController& rat = Rat({2, 2});
    FeatController& nature = *rat.combatController->featController;
    // Equal bounds leave no room for chance, so the group has exactly 2 members.
    nature.minSpawnNumber = nature.maxSpawnNumber = nature.defaultSpawnNumber = 2;
    game.scene.playerLevelTotal = 1;
    rat.GenerateSpawnables();
    const List<std::string> friends = rat.entityState->mySpawnables;
    EXPECT_EQ(friends.Count(), 2);
    // The party level is unchanged, so a second call must leave the list as it was.
    rat.GenerateSpawnables();
    EXPECT_TRUE(rat.entityState->mySpawnables == friends);
    game.scene.playerLevelTotal = 5;
    // The override beats the spawn numbers of 2 set above. The single entry is the rat's own name,
    // so the list includes the monster itself.
    rat.combatOverride = 1;
    rat.GenerateSpawnables();
    ASSERT_EQ(rat.entityState->mySpawnables.Count(), 1) << "this one fights alone";
    EXPECT_EQ(rat.entityState->mySpawnables[0], "cave_rat_1-1");
    // The level used for the latest draw is stored with the entity.
    EXPECT_EQ(rat.entityState->playerLevelTotal, 5);
}

}
