/*
 * Checks that the line and point queries of Physics see boxes and tile walls as they are at the
 * moment of asking, and that presses reach components through colliders. The fixture owns a Stage
 * and puts each box on a named object of its own. Queries answer at once after a change, whereas
 * pointer events wait in a queue and count once stage.Frames has run.
 */
#include "tests/Stage.h"
#include "platform/Camera.h"
#include "platform/Collider.h"
#include "platform/Graphic.h"
#include "platform/InputEvents.h"

namespace {

// Each handler adds a word and a blank to one string, so a single comparison checks which events
// came, how often and in which order.
struct Bell : Component { DESCRIBED(Bell) std::string heard; void OnMouseDown() override { heard += "down "; } void OnMouseUp() override { heard += "up "; } void OnMouseExit() override { heard += "out "; } };
DESCRIBE(Bell);

struct ColliderTest : testing::Test {
    Stage stage;
    BoxCollider& Box(const char* name, Vec3 place) { BoxCollider& box = stage.Add<BoxCollider>(name); box.object.SetPosition(place); return box; }
};

TEST_F(ColliderTest, EveryChangeCountsInTheNextLine) {
    BoxCollider& box = Box("buffer", {5, 0});
    const auto isMet = [] { return Physics::IsBlocked({0, 0}, {10, 0}, Layers::all); };
    EXPECT_TRUE(isMet());
    box.object.SetActive(false); EXPECT_FALSE(isMet());
    EXPECT_FALSE(box.Contains({5, 0}));
    box.object.SetActive(true); EXPECT_TRUE(isMet());
    box.SetEnabled(false); EXPECT_FALSE(isMet());
    box.SetEnabled(true);
    box.object.SetPosition({5, 3}); EXPECT_FALSE(isMet());
    // A box of height 1 around y = 3 ends at 2.5; ten times as high it reaches from -2 to 8 and
    // meets the line at y = 0.
    box.object.SetLocalScale({1, 10, 1}); EXPECT_TRUE(isMet());
    box.SetSize({0, 0}); EXPECT_FALSE(isMet());
    box.SetSize({1, 1});
    Handle<Object> holder = Object::Make("holder");
    box.object.SetParent(holder); EXPECT_TRUE(isMet());
    holder->SetPosition({0, 50}); EXPECT_FALSE(isMet()) << "it follows its parents";
    holder->SetPosition({0, 0}); EXPECT_TRUE(isMet());
    // The copy puts a second box on the line, so the line stays blocked when the first holder goes
    // and is free once both are gone.
    Handle<Object> copy = holder->Copy(Vec3{0, 0});
    holder->DestroyNow(); EXPECT_TRUE(isMet());
    copy->DestroyNow(); EXPECT_FALSE(isMet());
}

TEST_F(ColliderTest, HitsTellWhomTheyMet) {
    Box("far", {7, 0}); Box("near", {3, 0});
    EXPECT_EQ(Physics::Line({0, 0}, {10, 0}, Layers::all)->Thing().name, "near");
    EXPECT_EQ(Physics::LineAll({0, 0}, {10, 0}, Layers::all).size(), 2u);
    // The point is where the line enters: a box 1 wide around x = 3 begins at 2.5.
    EXPECT_FLOAT_EQ(Physics::Line({0, 0}, {10, 0}, Layers::all)->point.x, 2.5f);
    EXPECT_FALSE(Physics::At({0, 0}, Layers::all));
    EXPECT_FALSE(Physics::IsBlocked({0, 0}, {10, 0}, Layers{}));
}

TEST_F(ColliderTest, TilesAreWallsAsLongAsTheyLieThere) {
    Tilemap& map = stage.Add<Tilemap>("walls");
    map.object.SetPosition({0.5f, 0.5f});
    Ref<Tile> wall = New<Tile>();
    map.SetTile({4, 6}, wall);
    TileCollider& tiles = *map.object.Add<TileCollider>();
    EXPECT_TRUE(Physics::At({5, 7}, Layers::all)) << "the tile centred on (5, 7)";
    EXPECT_EQ(Physics::At({5, 7}, Layers::all)->cell, (Cell{4, 6}));
    map.SetTile({4, 6}, nullptr);
    EXPECT_FALSE(Physics::At({5, 7}, Layers::all));
    map.SetTile({40, 60}, wall);
    EXPECT_TRUE(Physics::At({41, 61}, Layers::all));
    // On this shifted map cell 40 covers x from 40.5 to 41.5, and the box around 41.9 begins at
    // 41.4, so they overlap by 0.1.
    EXPECT_EQ(tiles.CellsTouching(Box("leader", {41.9f, 61})).size(), 1u);
    map.ClearAll();
    EXPECT_FALSE(Physics::At({41, 61}, Layers::all));
}

TEST_F(ColliderTest, PressesGoToTheNearestThing) {
    stage.Add<Camera>();
    Bell& bell = *Box("bell", {0, 0, -1}).object.Add<Bell>();
    Bell& behind = *Box("gong", {0, 0, 3}).object.Add<Bell>();
    Time::scale = 0;
    InputEvents::Click({640, 360}); stage.Frames(4);
    EXPECT_EQ(bell.heard, "down up ");
    EXPECT_EQ(behind.heard, "");
    bell.SetEnabled(false);
    InputEvents::Click({640, 360}); stage.Frames(4);
    EXPECT_EQ(bell.heard, "down up down up ") << "also while the component is disabled";
    // The press is found through the collider: without it the bell hears just that the pointer has
    // left, and the gong behind takes the click.
    bell.Get<BoxCollider>()->SetEnabled(false);
    InputEvents::Click({640, 360}); stage.Frames(4);
    EXPECT_EQ(bell.heard, "down up down up out ");
    EXPECT_EQ(behind.heard, "down up ");
}

TEST_F(ColliderTest, WhatLiesOnTopTakesThePress) {
    stage.Add<Camera>();
    Bell& bell = *Box("bell", {0, 0, -1}).object.Add<Bell>();
    const Handle<Object> screen = Object::Make("Canvas");
    screen->Add<Element>();
    screen->Add<Canvas>();
    Object& cover = *Object::Make("cover", screen);
    cover.Add<Element>()->SetSize({200, 200});
    cover.Add<Image>();
    InputEvents::Click({640, 360}); stage.Frames(4);
    EXPECT_EQ(bell.heard, "");
    cover.SetActive(false);
    InputEvents::Press(KeyCode::Mouse0); stage.Frames(2);
    EXPECT_EQ(bell.heard, "down ");
    cover.SetActive(true);                          // a window that the press has opened
    // The release goes to whoever took the press, whatever lies on top by now; for the same reason
    // a press on the cover gives the bell no release further down.
    InputEvents::Release(KeyCode::Mouse0); stage.Frames(2);
    EXPECT_EQ(bell.heard, "down up ");
    InputEvents::Press(KeyCode::Mouse0); stage.Frames(2);
    cover.SetActive(false);                         // and one that it has closed
    InputEvents::Release(KeyCode::Mouse0); stage.Frames(2);
    EXPECT_EQ(bell.heard, "down up ");
}

} // namespace
