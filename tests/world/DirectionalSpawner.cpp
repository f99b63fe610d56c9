/*
 * Drives a spawner through a fixture that supplies a clock, a sky, a town and a bird to copy. Each
 * test sets the spawner's fields, forces a countdown to zero, steps the game by frames and then
 * reads back what turned up. Birds are counted under the sky object and wanderers under the town
 * object, so these two parents are how a test sees the result.
 */
#include "core/SceneBase.h"
#include "presentation/DayNightController.h"
#include "tests/world/Creature.h"
#include "world/ContainerDataHandler.h"
#include "world/DirectionalSpawner.h"
#include "world/FleeController.h"
#include "world/WandererController.h"

namespace {

struct DirectionalSpawnerTest : CreatureTest {
    DayNightController& clock = *game.tracker.dayNightController;
    Handle<Object> sky = Object::Make("sky"), town = Object::Make("town"), bird;
    DirectionalSpawner& spawner = game.Add<DirectionalSpawner>();

    DirectionalSpawnerTest() {
        game.scene.particleContainer = sky;
        game.scene.thisScene = New<SceneBase>();
        game.scene.containerDataHandler = game.Add<ContainerDataHandler>();
        game.scene.containerDataHandler->townsfolkContainerTransform = town;
        World::Apart([&] {
            bird = Object::Make("bird");
            bird->Add<SpriteRenderer>();
            bird->Add<FleeController>();
        });
        spawner.objectsToSpawn = {bird};
        spawner.spawnInterval = 0.75f;              // kept
        spawner.xDest = {15, 15};
        spawner.yDest = {0, 0};
    }
};

TEST_F(DirectionalSpawnerTest, SendsFlocksByDay) {
    struct Case { const char* when; bool isDay, byDay, byNight, comes; };
    for (const Case& c : {
        Case{"day",            true,  true,  true,  true},
        Case{"night",          false, true,  true,  true},
        Case{"owls by day",    true,  false, true,  false},
        Case{"larks by night", false, true,  false, false},
    }) {
        SCOPED_TRACE(c.when);
        clock.dayTime = c.isDay;
        clock.nightTime = !c.isDay;
        spawner.spawnDuringDay = c.byDay;
        spawner.spawnDuringNight = c.byNight;
        // One frame runs with the case's settings before the countdown is zeroed, which makes a
        // flock due at once instead of after a wait.
        game.Frames();
        spawner.spawnInterval = 0;
        game.Frames(60);
        const int count = sky->ChildCount();
        EXPECT_EQ(count > 0, c.comes);
        EXPECT_LE(count, 10);
        for (const Handle<Object>& it : sky->Children()) {
            const FleeController& flight = *it->Get<FleeController>();
            // Both ends of xDest are 15, yet a destination may stray by up to 5. Speeds from 3 to
            // 10 are accepted.
            EXPECT_NEAR(flight.destPos.x, 15, 5);
            EXPECT_NEAR(flight.speed, 6.5f, 3.5f);
            // The sky must be empty again, or the next case would count these birds as its own.
            it->DestroyNow();
        }
        // Checked in all four cases, so the countdown starts over even when the time of day kept
        // the birds away.
        EXPECT_GT(spawner.spawnInterval, 18) << "the next flock takes its time";
    }
}

TEST_F(DirectionalSpawnerTest, TheHigherTheSunTheMoreOften) {
    spawner.intervalBasedOnTOD = true;
    spawner.intervalTOD = 0.5f;
    // With intervalTOD at 0.5 the expected values fit 2 / (1 - sunRotation): 2 at 0, 4 at 0.5 and
    // infinity at 1. The interval therefore grows with sunRotation.
    for (const auto& [sun, interval] : {std::pair{0.f, 2.f}, {0.5f, 4.f}, {1.f, std::numeric_limits<float>::infinity()}}) {
        clock.sunRotation = sun;
        game.Frames();
        spawner.spawnInterval = 0;
        game.Frames();
        EXPECT_EQ(spawner.spawnInterval, interval);
    }
}

TEST_F(DirectionalSpawnerTest, OnlySoManyWanderersAtATime) {
    const Handle<Object> street = Object::Make("street");
    // Three corners give a path of three points, so pathX[0] and pathX[2] below are its two ends,
    // at -6 and 6 in either order.
    for (float x : {-6.f, 0.f, 6.f}) Object::Make("corner", street)->SetPosition({x, 3});
    spawner.objectsToSpawn = {Content::Template("Prefabs/Townsfolk/wanderer_1-1")};
    spawner.isWanderer = spawner.spawnPositionsFromList = spawner.spawnOneAtATime = true;
    spawner.spawnPositions = {street->Child(0)};
    spawner.wandererMax = 2;
    spawner.spawnIntervalConst = 60;
    // The third round expects 2 again because wandererMax holds the number there. Zeroing the
    // counter each round spares the test the 60 of spawnIntervalConst.
    for (int wanted : {1, 2, 2}) {
        game.scene.thisScene->spwanCounter = 0;
        game.Frames(90);
        EXPECT_EQ(town->ChildCount(), wanted);
        EXPECT_EQ(game.scene.thisScene->_wandererControllers.Count(), wanted);
    }
    for (const Handle<Object>& person : town->Children()) {
        const EntityController& it = *person->Get<EntityController>();
        const WandererController& walk = *it.wandererController;
        EXPECT_EQ(walk.wandererName, "wanderer_1-1");
        EXPECT_EQ(std::abs(walk.pathX[0]), 6) << "from either end";
        EXPECT_EQ(walk.pathX[2], -walk.pathX[0]);
        EXPECT_LT(std::abs(PlaceOf(it).x), 6) << "on its way to the other";
    }
}

}
