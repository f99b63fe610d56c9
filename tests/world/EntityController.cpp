#include "core/SceneBase.h"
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
    EXPECT_EQ(game.scene.nearbyEntities.Count(), 1);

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
    Random::Next({2, 1});
    game.Frames(9);
    EXPECT_EQ(rat.lastAction, "Work");
    game.scene.dialogueOpen = true;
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
        EXPECT_EQ(rat.entityState->pursuing, !c.sleeping);
    }
}

TEST_F(CreatureTest, AWandererLeavesAtTheEndOfItsWay) {
    game.scene.thisScene = New<SceneBase>();
    EntityController& farmer = Add("Townsfolk/farmer_1-1", {2, 2});
    const Ref<WandererController> walk = New<WandererController>();
    walk->wanderer = true;
    farmer.wandererController = walk;
    farmer.myPath = {{2, 2}, {3, 2}, {3, 3}};
    game.scene.thisScene->_wandererControllers.Add(walk);
    game.Frames(50);
    EXPECT_EQ(walk->amountAlongPath, 2);
    const Handle<Object> body = farmer.object;
    game.Frames(50);
    EXPECT_FALSE(body);
    EXPECT_TRUE(game.scene.thisScene->_wandererControllers.IsEmpty());
}

}
