/*
 * Checks the things in a scene that are tied to places: summoning stones, training posts,
 * wanderers and dens that refill with monsters. The first fixture builds stones in the entered
 * scene and adds records of scenes as if the party had been there; the second extends it with a
 * den, its spawn area and a rock over most of that area. Tests then change a record or the clock
 * between visits and look at what the next Enter makes of it. Leave matters in between, since it
 * writes positions back into the record.
 */
#include "tests/world/Visit.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "platform/Random.h"
#include "platform/Tilemap.h"
#include "lifecycle/SettingsController.h"
#include "presentation/DayNightController.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/SpawnController.h"
#include "world/SpawnRules.h"
#include "world/StoneController.h"
#include "world/WandererController.h"

namespace {

struct ScenePlacesTest : VisitTest {
    void AddStone(const char* name, Vec2 arrival, bool isAwake = false) {
        if (!Scene().stonesContainer) Scene().stonesContainer = Object::Make("Stones", Scene().object);
        const Handle<Object> stone = Object::Make(name, Scene().stonesContainer);
        // The stone sleeps until its name, place and runes are set, because activating it is what
        // compares it with the scene's record. A click then wakes it where the test wants that.
        stone->SetActive(false);
        StoneController& controller = *stone->Add<StoneController>();
        controller.stoneName = name;
        controller.teleportLoc = arrival;
        controller.runes = Object::Make("runes", stone);
        controller.runes->SetActive(false);
        stone->SetActive(true);
        if (isAwake) controller.OnMouseDown();
    }
    // Adds a finished record without looking for an older one, so calling it twice with one name
    // gives two records. Every stone in it is called after the scene and starts activated; a test
    // can switch it off afterwards.
    Ref<SceneBase> Visited(const char* name, const std::vector<Vec2>& stones, const std::vector<const char*>& exits = {}) {
        const Ref<SceneBase> scene = New<SceneBase>();
        scene->sceneName = name;
        for (const Vec2 place : stones) {
            const Ref<StoneBase> stone = New<StoneBase>();
            stone->stoneName = name;
            stone->stoneX = place.x;
            stone->stoneY = place.y;
            stone->activated = true;
            scene->summoningStones.Add(stone);
        }
        for (const char* exit : exits) {
            scene->exitNames.Add(New<ExitBase>());
            scene->exitNames.Last()->exitName = exit;
        }
        game.database._lookupScene.Add(scene);
        return scene;
    }
};

TEST_F(ScenePlacesTest, StonesStayAwake) {
    Enter();
    AddStone("Hollow", {4, 5});
    const Handle<Object> runes = Scene().stonesContainer->Child(0)->Get<StoneController>()->runes;
    EXPECT_FALSE(runes->IsActive());
    Scene().stonesContainer->Child(0)->Get<StoneController>()->OnMouseDown();
    EXPECT_TRUE(runes->IsActive());
    Enter();
    // The stone is matched by its name, so the record's place changes from 4 to 6 while the count
    // stays at one and the stone stays awake.
    AddStone("Hollow", {6, 5});                     // a newer version of the game has moved it
    EXPECT_TRUE(Scene().stonesContainer->Child(0)->Get<StoneController>()->runes->IsActive());
    ASSERT_EQ(Record().summoningStones.Count(), 1);
    EXPECT_EQ(Record().summoningStones[0]->stoneX, 6);
    EXPECT_EQ(Record().summoningStones[0]->sceneName, "meadow");
}

TEST_F(ScenePlacesTest, TheWayBackLeadsToTheNearestStone) {
    Enter();
    Scene().FindNearestSceneStone();
    EXPECT_EQ(Scene().stoneLevelName, "");
    const Handle<Object> exit = Object::Make("exit", Scene().object);
    exit->SetActive(false);
    exit->Add<LoadNewArea>()->levelName = "next";
    Scene().exitList.Add(exit);
    Visited("far away", {{0, 0}});
    Visited("beyond", {{1, 0}});
    // The exit's name holds the scene before the first slash and a place after it. It makes a
    // chain from the meadow through "next" to "beyond", while no exit leads to "far away".
    const Ref<SceneBase> next = Visited("next", {{50, 0}}, {"beyond/3/4"});
    // A sleeping stone does not count, so the search has to go on through "next" and ends at
    // "beyond".
    next->summoningStones[0]->activated = false;
    Scene().FindNearestSceneStone();
    EXPECT_EQ(Scene().stoneLevelName, "beyond");
    next->summoningStones[0]->activated = true;
    // Index 2 is "beyond", after the meadow and "far away". Its stone now lies at 60, and the
    // awake one of "next" at 50 is chosen.
    game.database._lookupScene[2]->summoningStones[0]->stoneX = 60;
    Scene().FindNearestSceneStone();
    EXPECT_EQ(Scene().stoneLevelName, "next");
    EXPECT_EQ(Scene().stoneVector, Vec3(50, 0, -1));
    // Stones of the party's own scene win although 90 is a larger number than 50. Both lie equally
    // far from the origin, so the order of adding decides.
    AddStone("first", {90, 0}, true);
    AddStone("second", {0, 90}, true);
    Scene().FindNearestSceneStone();
    EXPECT_EQ(Scene().stoneLevelName, "meadow");
    EXPECT_EQ(Scene().stoneVector, Vec3(90, 0, -1)) << "of two equally near, the first";

    Visited("next", {{7, 7}});
    // Six stones are awake: first, second, far away, beyond and next twice. The repeated name
    // counts once, which leaves 5.
    EXPECT_EQ(Scene().GetAllStones(true).Count(), 5) << "each name once";
}

TEST_F(ScenePlacesTest, WhoTrainsStandsAtThePost) {
    fill = [](SceneController& scene) {
        const Handle<Object> post = Object::Make("Archery", scene.object);
        post->SetPosition({4, 5});
        post->Add<KioskController>()->skillToAdvance = "RangedWeapons";
    };
    Enter();
    ASSERT_EQ(game.variables.myVariables->allKiosks.Count(), 1);
    KioskBase& record = *game.variables.myVariables->allKiosks[0];
    EXPECT_EQ(record.mySkillName, "RangedWeapons");
    record.characterAssigned = "Zezu";
    marks = {{"Veriviv", {9, 9}}};                   // somebody else is new here, too
    // Repeated visits show that the trainee is not added again each time. The heroes' names and
    // states are parallel lists, so their counts must agree after every arrival.
    for (int visit = 0; visit < 3; ++visit) {
        Enter();
        ASSERT_TRUE(Find("Zezu"));
        EXPECT_EQ(Vec2(Find("Zezu")->object.Position()), (Vec2{4, 5}));
        EXPECT_EQ(Holder("Heroes")->ChildCount(), 1 + bool(Find("Veriviv")));
        EXPECT_EQ(Record()._lookup_heroes.Count(), Record()._lookup_heroNames.Count());
        Leave();
    }
    record.characterAssigned = "Kara";
    Enter();
    EXPECT_EQ(record.characterAssigned, "") << "she travels with the party";
}

TEST_F(ScenePlacesTest, WanderersGoOnWhereTheyWere) {
    Enter();
    const Ref<WandererController> walk = New<WandererController>();
    walk->wandererName = "wanderer_1-1";
    walk->wanderer = true;
    // He was last seen at 2.25 on his way to the second point at 6. Passing 2.5 after 60 frames
    // shows that he walks on from there.
    walk->locX = 2.25f;
    walk->pathX = {0, 6, 12};
    walk->pathY = {0, 0, 0};
    walk->amountAlongPath = 1;
    Record()._wandererControllers.Add(walk);
    Enter();
    EntityController& walker = *Find("wanderer_1-1");
    EXPECT_EQ(walker.wandererController, walk);
    game.Frames(60);
    EXPECT_GT(walker.object.Position().x, 2.5f);
    Leave();
    // Leave stores the position but keeps the objects, so the walker can still be compared with
    // his record. Wanderers have a list of their own and must stay out of the townsfolk's, or they
    // would be there twice.
    EXPECT_EQ(walk->locX, walker.object.Position().x);
    EXPECT_EQ(Record()._lookup_townsfolkNames.Count(), 0);
}

// ---- Monsters that come again

struct SpawnControllerTest : ScenePlacesTest {
    SpawnControllerTest() {
        fill = [](SceneController& scene) {
            SpawnController& den = *scene.containerDataHandler->entityContainerTransform->Add<SpawnController>();
            den.maxMonsters = 6;
            den.dungeonSpawnInterval = 1;
            const Handle<Object> area = Object::Make("area", scene.object);
            Tilemap& map = *area->Add<Tilemap>();
            map.SetTile({3, -2, 0}, New<Tile>());
            for (int x = 0; x < 9; ++x) map.SetTile({x, 9, 0}, New<Tile>());
            Object& rock = *Object::Make("rock", scene.object);                     // over all of them but the first
            rock.SetLayer("MinorObstructions");
            // A monster appears one step right of and above its cell: (3, -2) gives (4, -1). The
            // row at 9 therefore gives places at height 10, and the rock covers those from x = -5
            // to 15.
            rock.SetPosition({5, 10});
            rock.Add<BoxCollider>()->SetSize({20, 1});
            SpawnRules& rules = *area->Add<SpawnRules>();
            rules.whoCanSpawnHere = {"cave_rat_1-1"};
            den.spawnRuleAreas = {rules};
        };
        game.settings.spawnTimeReducer = 3;
    }
    static SpawnController& Den() { return *Holder("Entities")->Get<SpawnController>(); }
    int Monsters() { return Holder("Entities")->ChildCount(); }
};

TEST_F(SpawnControllerTest, ADenFillsWhileThePartyIsAway) {
    // With interval 1 and setting 3 a monster is due every 3 days. 7.5 days give 2 and leave 1.5.
    // 100 days would give 33 and leave 1, but one slime is there and the den holds 6, so 5 come.
    // With 4 of 6 alive, or at setting 11, nothing comes and the counter stays at 0.
    struct Case { const char* when; int placed, setting; float daysAway; int monsters; double left; };
    for (const Case& c : {Case{"two and a half times as long", 0, 3, 7.5f, 2, 1.5}, Case{"still half full", 4, 3, 7.5f, 4, 0}, Case{"the player wants peace", 0, 11, 7.5f, 0, 0},
                          Case{"no more than it holds", 1, 3, 100, 6, 1}}) {
        SCOPED_TRACE(c.when);
        game.settings.spawnTimeReducer = c.setting;
        marks.clear();
        for (int i = 0; i < c.placed; ++i) marks["slime_1-1/" + std::to_string(i)] = {float(i), 9};
        game.tracker.dayNightController->globalTime = 0;
        // The first visit only sets the starting time in the record. Each case uses its own text
        // as the scene's name, so no case inherits the record of another.
        Enter(c.when);
        Leave();
        game.tracker.dayNightController->globalTime = c.daysAway;
        Enter(c.when);
        EXPECT_EQ(Monsters(), c.monsters);
        EXPECT_NEAR(Den().spawnCounter, c.left, 0.01);
    }
}

TEST_F(SpawnControllerTest, OneMoreComesNowAndThen) {
    Enter();
    Den().spawnCounter = 2.9999;
    game.Frames(2);
    EXPECT_EQ(Monsters(), 0);
    // The number is read before the monster comes, because it becomes part of its name and the
    // name is how it is found again after the next Enter.
    const int number = game.database._numberIterator;
    Den().spawnCounter = 3;
    game.Frames();
    ASSERT_EQ(Monsters(), 1);
    const std::string name = "cave_rat_1-1/" + std::to_string(number) + "/Spawned";
    ASSERT_TRUE(Find(name));
    EXPECT_EQ(Find(name)->object.Position(), Vec3(4, -1, -1));
    Leave();
    Enter();
    EXPECT_TRUE(Find(name)) << "it lives here now";
}

} // namespace
