/*
 * Checks doors copied from one template and placed at x = 5, by clicking them with the leader at
 * chosen distances and probing whether the way through is blocked. The second test replaces a door
 * object with a fresh copy to show that its state outlives the object.
 */
#include "core/SceneBase.h"
#include "tests/Game.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"

namespace {

struct Doors : testing::Test {
    Game game;
    PlayerController& leader = (game.AddHero("Kara"), game.AddLeader());
    Doors() { game.scene.thisScene = New<SceneBase>(); }

    // The copy is made under an inactive holder, so fill changes the door before it becomes
    // active.
    DoorController& Put(const std::function<void(DoorController&)>& fill = {}) {
        const Handle<Object> holder = Object::Make("holder");
        holder->SetActive(false);
        DoorController& door = *Content::Template("Prefabs/Doors/door_1")->Copy(Vec3(5, 0), holder)->Get<DoorController>();
        if (fill) fill(door);
        holder->SetActive(true);
        game.Frames();
        return door;
    }
    // The distance is measured to the left of the door: 1.6 puts the leader at x = 3.4.
    void PressFrom(DoorController& door, float distance) {
        leader.object.SetPosition({5 - distance, 0, -1});
        door.OnMouseDown();
    }
    // Probes from x = 3 to x = 7, straight across the door, and depends on groundedMoveMask having
    // been set by the test.
    bool IsWayBlocked() const { return Physics::IsBlocked({3, 0}, {7, 0}, game.variables.groundedMoveMask); }
};

TEST_F(Doors, OpenAndCloseForWhoeverReachesThem) {
    game.variables.groundedMoveMask = Layers::Named({"Gates"});
    DoorController& door = Put();
    EXPECT_TRUE(IsWayBlocked());
    // The two presses bracket the reach: 1.7 is too far, 1.6 is enough.
    PressFrom(door, 1.7f);
    EXPECT_FALSE(door.doorBase->open);
    PressFrom(door, 1.6f);
    EXPECT_TRUE(door.doorBase->open);
    EXPECT_FALSE(IsWayBlocked());
    PressFrom(door, 0);
    EXPECT_TRUE(door.doorBase->open) << "somebody stands in it";
    PressFrom(door, 1);
    EXPECT_FALSE(door.doorBase->open);
    EXPECT_TRUE(IsWayBlocked());
    door.doorBase->hidden = true;
    PressFrom(door, 1);
    EXPECT_FALSE(door.doorBase->open);
}

TEST_F(Doors, StayAsTheyWereLeft) {
    DoorController* door = &Put([](DoorController& it) { it.doorBase->destroyOnOpen = true; });
    EXPECT_TRUE(door->doorBase->discovered) << "it is in view";
    door->OpenCloseDoor();
    EXPECT_TRUE(door->doorBase->destroyed);
    door->object.DestroyNow();
    // No fill is passed this time, so the open state can only come from what was kept of the first
    // door.
    door = &Put();
    EXPECT_TRUE(door->doorBase->open);
    EXPECT_FALSE(Physics::IsBlocked({3, 0}, {7, 0}, Layers::Named({"Gates"})));
    // A press from this distance closes an ordinary door, but one destroyed by opening stays open.
    PressFrom(*door, 1);
    EXPECT_TRUE(door->doorBase->open);
}

}
