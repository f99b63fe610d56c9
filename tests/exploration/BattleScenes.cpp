/*
 * Checks how the world is left for a battle and found again after it. LoadCombat writes the
 * leader's place into the progress record and readies the party; UnloadCombat reads that place
 * back and settles what becomes of the monster. The monster is found by the name in
 * _enemyToRemove, and the outcome comes from justFled, allDied and monstersKilled, so a test must
 * set these before it calls UnloadCombat.
 */
#include "core/SceneBase.h"
#include "exploration/LoadNewArea.h"
#include "input/ButtonLocationManager.h"
#include "platform/Camera.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "tests/Game.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityState.h"

namespace {

// The leader stands at (7, 4) of the woods, where "wolf_1-1/3" has begun a battle.
struct BattleScenesTest : testing::Test {
    // Members are built in the order they are declared, and those below take their parts from
    // game, so it has to stay first.
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    EntityStats& bodo = game.AddHero("Bodo");
    PlayerController& leader = game.AddLeader({7, 4});
    LoadNewArea& loader = game.Add<LoadNewArea>("Loader");
    VariableBase& progress = *game.variables.myVariables;
    Ref<SceneBase> woods = New<SceneBase>();
    Ref<EntityState> wolf = New<EntityState>();

    BattleScenesTest() {
        game.scene.loadNewArea = loader;
        game.scene.containerDataHandler = game.Add<ContainerDataHandler>("Containers");
        game.scene.thisScene = woods;
        game.scene.sceneName = woods->sceneName = game.database._sceneName = "woods";
        // The woods are the second record, so they have to be found by name and not just taken
        // from the front.
        game.database._lookupScene = List<Ref<SceneBase>>{New<SceneBase>(), woods};
        game.database._enemyToRemove = "wolf_1-1/3";
        Meet("wolf_1-1/3");
        game.Frames();
    }
    // Renews the wolf's record for each case. Names and entities are parallel lists, with the wolf
    // at index 1 in both, and its group holds "wolf_1-1" twice to show whether one kill takes away
    // one or both.
    void Meet(const char* name) {
        wolf->_lookup_entityName = game.database._enemyToRemove = name;
        wolf->removedAfterCombat = false;
        wolf->combatSafety = 0;
        wolf->mySpawnables = List<std::string>{"wolf_1-1", "wolf_1-1", "wolf_2-1", "rat_1-1"};
        woods->_lookup_entityNames = List<std::string>{"deer", name};
        woods->_lookup_entities = List<Ref<EntityState>>{New<EntityState>(), wolf};
    }
};

TEST_F(BattleScenesTest, TheAreaIsRememberedAndThePartyReady) {
    // Flags, time scale and hit points get the opposite of what is expected below, so each check
    // sees a real change. The x of 7.25 shows that the place isn't rounded to a tile.
    game.scene.disableAllClicking = game.database.autoSave = game.ui.campingToggle = true;
    leader.object.SetPosition({7.25f, 4, -1});
    game.party.allCharacterStats[1]->hitPoints = 0;
    Time::scale = 0;
    loader.LoadCombat();
    EXPECT_EQ(progress._playerLocationX, 7.25f);
    EXPECT_EQ(progress._playerLocationY, 4);
    EXPECT_EQ(game.database._sceneName, "woods");
    EXPECT_EQ(game.tracker.dayNightController->secondsInDay, 10'000'000);
    EXPECT_FALSE(bodo.object.IsActive());
    EXPECT_FALSE(game.scene.disableAllClicking);
    EXPECT_FALSE(game.database.autoSave);
    EXPECT_FALSE(game.ui.campingToggle);
    EXPECT_EQ(Time::scale, 1);
}

TEST_F(BattleScenesTest, TheMonsterFaresAsTheBattleWent) {
    // known is the number of entries left in both of the scene's lists, group the number of
    // monsters left in the wolf's own.
    struct Case { const char* when; const char* monster; bool fled, allDied; int known, group; bool removed; };
    for (const Case& c : {
        // A won battle marks the wolf as removed but keeps its entry; a name ending in "/Spawned"
        // loses the entry, which leaves only the deer. After a flight the two killed leave the
        // group, 4 - 2 = 2. If everybody died, nothing changes, fled or not.
        Case{"won",                               "wolf_1-1/3",         false, false, 2, 4, true},
        Case{"won, and others will come by themselves", "wolf_1-1/9/Spawned", false, false, 1, 4, true},
        Case{"fled from the two that are left",   "wolf_1-1/3",         true,  false, 2, 2, false},
        Case{"everybody fell",                    "wolf_1-1/3",         false, true,  2, 4, false},
        Case{"fled, but nobody lives",            "wolf_1-1/3",         true,  true,  2, 4, false},
    }) {
        SCOPED_TRACE(c.when);
        Meet(c.monster);
        game.variables.justFled = c.fled;
        game.variables.allDied = c.allDied;
        game.variables.monstersKilled = List<std::string>{"wolf_1-1", "rat_1-1"};
        progress._playerLocationX = 3;
        progress._playerLocationY = 2;
        progress._playerLocationZ = -1;
        // Stands away from the remembered (3, 2), so it shows whether the leader was brought back;
        // after a lost battle it stays here.
        leader.object.SetPosition({0, 0, -1});
        leader.enteringBattle = true;
        loader.UnloadCombat(c.fled);
        EXPECT_EQ(woods->_lookup_entityNames.Count(), c.known);
        EXPECT_EQ(woods->_lookup_entities.Count(), c.known);
        EXPECT_EQ(wolf->mySpawnables.Count(), c.group);
        // One "wolf_1-1" was killed and one is left: each kill strikes out a single entry.
        if (c.group == 2) EXPECT_EQ(wolf->mySpawnables[0], "wolf_1-1");
        EXPECT_EQ(wolf->removedAfterCombat, c.removed);
        EXPECT_EQ(wolf->combatSafety > 4, c.fled && !c.allDied) << "time to get away from it";
        EXPECT_EQ(leader.object.Position(), c.allDied ? Vec3(0, 0, -1) : Vec3(3, 2, -1));
        // If this stayed set, the exits would refuse the leader, as StaysShutWhileOtherThingsGoOn
        // in LoadNewArea.cpp shows.
        EXPECT_FALSE(leader.enteringBattle);
        EXPECT_FALSE(game.variables.justFled);
    }
}

// With firstIntro set, the leader goes to a fixed place instead of the remembered one, the clock
// is set anew, and the wolf isn't marked although the battle was neither fled nor lost. The flag
// is used up by this.
TEST_F(BattleScenesTest, TheFirstBattleEndsInThePresentWorld) {
    progress.firstIntro = true;
    game.tracker.dayNightController->secondsInDay = 77;
    loader.UnloadCombat(false);
    EXPECT_EQ(leader.object.Position(), Vec3(-25, 74, -1));
    EXPECT_FALSE(progress.firstIntro);
    EXPECT_FALSE(wolf->removedAfterCombat);
    EXPECT_EQ(game.tracker.dayNightController->secondsInDay, 450);
}

TEST_F(BattleScenesTest, BattlesAreSeenFromNearby) {
    CameraController& camera = *leader.camController;
    camera.cameras.Add(leader.mainCamera);
    camera.originalOrthoSize = camera.unalteredOrthoForZoom = 10;
    // A zoom of 0.6 brings the size of 10 down to 8.75 and not to 6, and a zoom above 1 doesn't
    // widen it. The 10 after the 8.75 shows that each battle starts from the original size, not
    // from the last one.
    for (const auto& [zoom, size] : {std::pair(1.f, 10.f), std::pair(0.6f, 8.75f), std::pair(1.2f, 10.f)}) {
        game.settings.trueZoomValue = zoom;
        loader.LoadCombat();
        EXPECT_FLOAT_EQ(leader.mainCamera->orthographicSize, size);
    }
    // The zoom is still 1.2, which leaves 10; the height factor then gives 10 * 1.25 = 12.5.
    camera.scaleheight = 1.25f;
    loader.LoadCombat();
    EXPECT_FLOAT_EQ(leader.mainCamera->orthographicSize, 12.5f) << "a wide screen shows the whole field, too";
}

} // namespace
