/*
 * Checks when an exit lets the leader pass, where the party comes out, and what is left behind in
 * the scene's record. Most tests call OnMouseDown directly, which leaves out the pointer and the
 * walk; those that click go through the whole input. Within a scene the party is moved during the
 * call itself, while another scene needs further frames to load. Success is read from the leader's
 * position, so Passes puts it back beside the exit before each try.
 */
#include "exploration/LoadNewArea.h"
#include "core/SceneBase.h"
#include "platform/Camera.h"
#include "platform/Element.h"
#include "platform/InputEvents.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "presentation/ToggleLight.h"
#include "tests/Game.h"
#include "world/ContainerDataHandler.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"

namespace {

// An exit at (4, 3), which leads to (20, 10) of the same scene, and the leader one step away.
struct LoadNewAreaTest : testing::Test {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    PlayerController& leader = game.AddLeader({3, 3});
    // Has to be declared before exit, because MakeExit already hands it to the scene while the
    // fixture is being built.
    Ref<SceneBase> record = New<SceneBase>();
    LoadNewArea& exit = MakeExit();

    LoadNewArea& MakeExit(const char* level = "", Vec2 place = {4, 3}) {
        game.scene.thisScene = record;
        game.scene.containerDataHandler = game.Add<ContainerDataHandler>("Containers");
        const Handle<Object> thing = Object::Make("Exit");
        // The object stays off until collider, level and target are set, so the exit doesn't start
        // half filled in.
        thing->SetActive(false);
        thing->SetPosition(place);
        thing->SetLayer("ExitLayers");
        LoadNewArea& made = *thing->Add<LoadNewArea>();
        made.colliderName = *thing->Add<BoxCollider>();
        made.levelName = level;
        made.playerNewLocX = 20;
        made.playerNewLocY = 10;
        thing->SetActive(true);
        game.Frames();
        return made;
    }
    bool HasPassed() const { return leader.object.Position() == Vec3(20, 10, -1); }
    // Without the step back to (3, 3), a pass from an earlier call would count for this one. No
    // frame runs in between, so only what the call does at once is seen.
    bool Passes() {
        leader.object.SetPosition({3, 3, -1});
        exit.OnMouseDown();
        return HasPassed();
    }
};

TEST_F(LoadNewAreaTest, CarriesThePartyWithinTheScene) {
    EntityStats& bodo = game.AddHero("Bodo");
    bodo.object.SetPosition({2, 3});
    InputEvents::Click(game.OnScreen({4, 3}));
    game.Frames(1);
    EXPECT_TRUE(HasPassed());
    game.Frames(60);
    EXPECT_TRUE(HasPassed()) << "letting go of the button does not send it off again";
    // The tiles around the leader are at most 1.42 away, the diagonal ones, so 1.5 means an
    // adjoining tile.
    EXPECT_LT(Distance(Vec2(bodo.object.Position()), Vec2{20, 10}), 1.5f) << "beside the leader";
    EXPECT_NEAR(leader.mainCamera->object.Position().x, 20.5f, 0.01f);
}

TEST_F(LoadNewAreaTest, IsWithinReachOrUsedFromAfar) {
    // The exit is at x 4: from 2.5 the distance is 1.5 and too far, from 2.56 it is 1.44 and near
    // enough. Use, further down, works from 34 tiles away.
    leader.object.SetPosition({2.5f, 3, -1});
    exit.OnMouseDown();
    EXPECT_FALSE(HasPassed());
    leader.object.SetPosition({2.56f, 3, -1});
    exit.OnMouseDown();
    EXPECT_TRUE(HasPassed());
    leader.object.SetPosition({-30, 3, -1});
    exit.Use();
    EXPECT_TRUE(HasPassed());
}

// What covers it takes the presses. Where the pointer rests when somebody comes does not matter.
TEST_F(LoadNewAreaTest, TakesWhoeverHasComeForIt) {
    const Handle<Object> screen = Object::Make("Canvas");
    screen->Add<Element>();
    screen->Add<Canvas>();
    // Anchored from corner to corner, the image covers the whole canvas and so lies over the exit,
    // too.
    Element& cover = *Object::Make("cover", screen)->Add<Element>();
    cover.anchorMin = {};
    cover.anchorMax = {1, 1};
    cover.object.Add<Image>();
    game.Frames();
    InputEvents::Click(game.OnScreen({4, 3}));
    game.Frames(3);
    ASSERT_TRUE(game.ui.IsPointerOverUIObject());
    EXPECT_FALSE(HasPassed());
    // The pointer is still over the cover, yet the direct call passes: the cover stops the press
    // on its way and not the exit itself.
    exit.OnMouseDown();
    EXPECT_TRUE(HasPassed());
}

TEST_F(LoadNewAreaTest, LetsTheLeaderComeFirst) {
    leader.object.SetPosition({-3, 3, -1});
    leader.StopPlayerMovement(false, false);
    game.Frames(3);
    InputEvents::Click(game.OnScreen({4, 3}));
    // The leader has 7 tiles to go. At the 0.05 tiles a frame seen in FirstWalk.cpp, 60 frames
    // make 3 tiles, and 160 are enough to come within reach.
    game.Frames(60);
    EXPECT_FALSE(HasPassed());
    game.Frames(100);
    EXPECT_TRUE(HasPassed());
}

TEST_F(LoadNewAreaTest, StaysShutWhileOtherThingsGoOn) {
    // Each flag is raised alone and lowered again, so each has to shut the exit by itself. The
    // pass at the end shows that nothing else was holding it.
    for (bool* flag : {&game.ui.talking, &game.ui.stashIsOpen, &game.ui.consuming, &game.ui.screenIsCoveredByMenu, &game.ui.aFloatingMenuIsOpen, &game.spells.castingSpell,
                       &game.party.spreading, &game.tracker.toggleLight->camping, &exit.loadScene, &leader.enteringBattle}) {
        *flag = true;
        EXPECT_FALSE(Passes());
        *flag = false;
    }
    EXPECT_TRUE(Passes());
}

TEST_F(LoadNewAreaTest, AsksForItems) {
    game.party.inventoryHolder = Object::Make("Inventory");
    exit.itemReqToPass = List<std::string>{"", "Silver Bell"};
    EXPECT_FALSE(Passes());
    EXPECT_EQ(leader.upClickDamper, 15);
    // A longer name that contains the wanted one is enough.
    const Ref<ItemBase> bell = Game::Item("Fine Silver Bell");
    const Handle<Object> place = kara.equipmentHolder->Child(3);
    place->Get<ItemHolder>()->itemBase = bell;
    // The bell is worn, not carried in the inventory, and this call makes the hero's stats take
    // note of what is in the holders.
    kara.AssignWearableItems();
    EXPECT_TRUE(Passes());
}

TEST_F(LoadNewAreaTest, OpensItsDoorFirst) {
    DoorController& door = game.Add<DoorController>("Door");
    door.object.SetPosition(leader.object.Position() + Vec3(1, 0));
    exit.doorController = door;
    // The first press is spent on opening the door; only the second one passes.
    EXPECT_FALSE(Passes());
    EXPECT_TRUE(door.doorBase->open);
    EXPECT_TRUE(Passes());
}

TEST_F(LoadNewAreaTest, LeadsIntoAnotherScene) {
    // Takes the fixture's exit out of the way, so only the new one stands at (4, 3). The reference
    // exit must not be used after this.
    exit.object.DestroyNow();
    LoadNewArea& out = MakeExit("engine_hall");
    // These would otherwise go with the old scene, and the party is still needed after the change.
    for (const Handle<Object>& thing : {Handle<Object>(game.tracker.object), Handle<Object>(kara.object), Handle<Object>(leader.mainCamera->object)}) thing->KeepAcrossScenes();

    // A thin block at x 3.3 on the exits' own layer, between the leader at 3 and the exit at 4.
    Object& gate = game.Block({3.3f, 3}, "ExitLayers", {0.1f, 1});
    out.OnMouseDown();
    EXPECT_FALSE(out.loadScene) << "another one stands between";
    gate.DestroyNow();
    out.OnMouseDown();
    game.Frames();
    EXPECT_EQ(World::SceneName(), "engine_hall");
    EXPECT_TRUE(HasPassed());
    EXPECT_TRUE(game.database.autoSave);
    ASSERT_EQ(record->exitNames.Count(), 1);
    // The record's name is made of the level and the exit's place. The exit within the scene, made
    // earlier with the same record, has left no entry.
    EXPECT_EQ(record->exitNames[0]->exitName, "engine_hall/4/3");
}

TEST_F(LoadNewAreaTest, MayLeadNowhere) {
    exit.object.DestroyNow();
    LoadNewArea& out = MakeExit("no_such_place", {4, 3.5f});
    Log::Collector log;
    out.OnMouseDown();
    game.Frames(5);
    EXPECT_EQ(Vec2(leader.object.Position()), (Vec2{3, 3}));
    // If this stayed set, the exit would refuse later presses.
    EXPECT_FALSE(out.loadScene);
    EXPECT_TRUE(log.Has("There is no scene \"no_such_place\": the party stays where it is."));
    EXPECT_GT(leader.upClickDamper, 0) << "turned back, and told so";
    EXPECT_EQ(record->exitNames[0]->exitName, "no_such_place/4/3.5");
    // The same level and place give the same name, so a newly made exit gets the existing record
    // and not a second one.
    EXPECT_EQ(MakeExit("no_such_place", {4, 3.5f}).thisExit, out.thisExit) << "the next visit finds its record";
}

TEST_F(LoadNewAreaTest, HoldsASceneBackUntilItMayBeShown) {
    exit.preLoadlevelAsync("engine_hall");
    EXPECT_TRUE(exit.loadingAsync);
    game.Frames(10);
    // Here loading has ended, but the scene isn't shown: it waits for mayActivate, and then one
    // call of Frames is enough.
    EXPECT_FALSE(exit.loadingAsync);
    EXPECT_NE(World::SceneName(), "engine_hall");
    exit.async->mayActivate = true;
    game.Frames();
    EXPECT_EQ(World::SceneName(), "engine_hall");
}

} // namespace
