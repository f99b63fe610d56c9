/*
 * Feeds made-up key, pointer, wheel and touch events into a running game and checks what the map
 * screen does with them. An event takes effect only once frames have run, so the helpers let
 * frames pass after each press and each release before a test looks. What is checked is read from
 * the map controller itself: its camera, its flag and its two tile layers, one for signs and one
 * for what is covered. The same key opens and closes the map, so a test that goes on in the world
 * has to toggle it an even number of times or close it by other means.
 */
#include "combat/GFStatusIcons.h"
#include "exploration/LoadNewArea.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "input/KeyMapperController.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "tests/Play.h"
#include "ui/Bag.h"
#include "ui/MapController.h"

// The map as players use it, by presses.
namespace {

struct Map : Play {
    static MapController& It() { return *Tracker::ST->mapController; }
    // Opens a closed map and closes an open one. The key is let go again, so that the next call
    // counts as a new press.
    void Toggle() {
        InputEvents::Press(KeyCode::M);
        stage.Frames(2);
        InputEvents::Release(KeyCode::M);
        stage.Frames(2);
    }
    // Takes a place in the world, not on the screen: the map's own camera turns it into a pointer
    // position. The result is right only for the camera as it stands at the call, so move or zoom
    // first and press afterwards.
    void PressOnMap(Vec2 tile, KeyCode button = KeyCode::Mouse0) {
        InputEvents::MovePointer(It().thisCamera->WorldToScreen(tile));
        InputEvents::Press(button);
        stage.Frames(2);
        InputEvents::Release(button);
        stage.Frames(2);
    }
    static bool HasSign(Vec2 tile) { return It().signs->HasTile(It().signs->CellAt(tile)); }
    static bool IsCovered(Vec2 tile) { return It().blank->HasTile(It().blank->CellAt(tile)); }
};

TEST_F(Map, StopsTheWorldAndGivesItBack) {
    // Two, not the usual one, so that closing the map has to bring back the earlier speed and not
    // merely a default.
    Time::scale = 2;
    Toggle();
    ASSERT_TRUE(It().inMap);
    Look("map_caverns");
    EXPECT_EQ(Time::scale, 0);
    EXPECT_TRUE(HasSign(Leader().object.Position()));
    Press(*It().object.Child("Close"));
    EXPECT_FALSE(It().inMap);
    EXPECT_EQ(Time::scale, 2);
    EXPECT_FALSE(HasSign(Leader().object.Position()));
    Press(*Shown().upperLeftButtons[0]);
    EXPECT_TRUE(Shown().AreSettingsOpen()) << "the world's own buttons work again";
}

TEST_F(Map, LeadsThePartyToTheFlag) {
    Toggle();
    // The right button plants the flag; the left one is for dragging the map, as a later test
    // does.
    PressOnMap({18, -31}, KeyCode::Mouse1);
    ASSERT_TRUE(It().wayPoint);
    Look("map_goal");
    Press(It().walkerButton->object);
    EXPECT_FALSE(It().inMap);
    Look("map_walk");
    // Walking ends the loop early; 600 frames are only the limit, so that a leader who never
    // arrives fails the test instead of hanging it.
    for (int i = 0; i < 600 && Leader().currentlyMoving; ++i) stage.Frames();
    stage.Frames(20);
    EXPECT_EQ(Vec2(Leader().object.Position()), (Vec2{18, -31}));
    EXPECT_FALSE(It().wayPoint) << "reached";
}

TEST_F(Map, TakesBackAFlagForWhichThereIsNoPlace) {
    Toggle();
    const Handle<Tilemap> fog = Scene().fogBlockerTilemap;
    // The search goes to the right from the leader until it meets a fogged cell, so there must be
    // fog somewhere on that row.
    Vec2 unseen = Leader().object.Position();
    while (!fog->HasTile(fog->CellAt(unseen))) unseen.x += 1;
    PressOnMap(unseen, KeyCode::Mouse1);
    EXPECT_FALSE(It().placeMarker) << "the next press would set it";
}

TEST_F(Map, ShowsTheWaysOutOfEveryPlace) {
    const std::pair<const char*, Vec2> places[] = {{"underground_Zezivarod_Caverns_lvl1", {51, -13}}, {"outdoor_Zezivarod_Vale", {30, 11}}, {"underground_RenaultsShelter", {22, 8}}};
    for (const auto& [scene, place] : places) {
        GoTo(scene, place, 200);
        Toggle();
        // Counts the exits that were really checked. Without it a scene whose exits are all
        // covered or inactive would pass with nothing tested.
        int ways = 0;
        for (const Handle<Object>& exit : Scene().exitList)
            if (exit->IsActiveInScene() && !IsCovered(exit->Position())) { EXPECT_TRUE(HasSign(exit->Position())) << scene << ": " << exit->name; ++ways; }
        EXPECT_GT(ways, 0) << scene;
        for (const float size : {9.f, 16.f}) {
            It().thisCamera->orthographicSize = size;
            Look(std::string("map_") + scene + std::to_string(int(size)));
        }
        Toggle();
    }
}

// A pool far off lies on a ground of its own. Its way out leads back to the caverns.
TEST_F(Map, ShowsAGroundApartOnlyToThoseWhoStandOnIt) {
    // The leader's place is copied here, before the leader is moved to the pool, so it means the
    // caverns in both rounds.
    const Vec2 pool{-49, -26}, wayOut{-49, -24}, caverns = Leader().object.Position();
    for (const bool isThere : {false, true}) {
        if (isThere) Leader().object.SetPosition({pool, -1});
        stage.Frames(2);
        Toggle();
        EXPECT_EQ(IsCovered(pool), !isThere);
        EXPECT_EQ(HasSign(wayOut), isThere);
        EXPECT_FALSE(IsCovered(caverns)) << "that is for the fog";
        Look(isThere ? "map_pool" : "map_before_pool");
        // Only from outside must the pool refuse a flag; the round on the spot checks signs and
        // cover alone.
        if (!isThere) {
            PressOnMap(pool, KeyCode::Mouse1);
            EXPECT_FALSE(It().wayPoint);
        }
        Toggle();
    }
}

// The hour and the weather are no part of the land.
TEST_F(Map, LeavesOutMistShadowsAndRims) {
    const Object& companion = *Party().partyMembers[1];
    const Handle<Object> shadow = companion.Child("Bender")->Child("Shadow"), rim = companion.Child("Rim")->Child("Light");
    for (const Handle<Object>& thing : {Handle<Object>(Shown().fogMaskRenderer->object), shadow, rim}) EXPECT_FALSE(It().thisCamera->layers.Has(thing->Layer())) << thing->name;
}

// Nobody is drawn, so neither is what hangs over their heads.
TEST_F(Map, LeavesOutTheSignsOfThePeople) {
    const Handle<SpriteRenderer> sign = GF::GenerateBuffDebuff("buff_inn", Party().allCharacterCC[1]);
    const auto isSeen = [&] { return sign->IsEnabled() && sign->object.IsActiveInScene(); };
    // The first toggle opens the map and the second closes it, so the sign must be hidden first
    // and then come back.
    for (const bool isOpen : {true, false}) {
        Toggle();
        Look(isOpen ? "map_signs" : "road_signs");
        EXPECT_NE(isSeen(), isOpen);
    }
}

TEST_F(Map, MovesUnderThePointerAndTheKeys) {
    Toggle();
    const Vec3 before = It().thisCamera->object.Position();
    const float size = It().thisCamera->orthographicSize;
    InputEvents::MovePointer({640, 360});
    InputEvents::Press(KeyCode::Mouse0);
    stage.Frames(2);
    InputEvents::MovePointer({740, 360});
    stage.Frames(2);
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(2);
    // The orthographic size is half the height of the view in world units, so one pixel is size /
    // (height / 2) units. On a screen 720 high with size 9, a drag of 100 pixels moves the camera
    // by 2.5 units, and to the left, because the land follows the pointer.
    EXPECT_NEAR(It().thisCamera->object.Position().x, before.x - 100 * size / (float(Screen::height) / 2), 0.01f);
    InputEvents::TurnWheel(1);
    stage.Frames(2);
    // One notch takes 5 / size off the size: 10 would become 9.5. The nearer the view already is,
    // the bigger the step.
    EXPECT_NEAR(It().thisCamera->orthographicSize, size - 5 / size, 0.01f);
    InputEvents::Press(KeyCode::D);
    stage.Frames(10);
    InputEvents::Release(KeyCode::D);
    stage.Frames(2);
    // The drag has left the camera to the left of where it began, so the key must make up for that
    // and go beyond it.
    EXPECT_GT(It().thisCamera->object.Position().x, before.x);
    EXPECT_EQ(Vec2(Leader().object.Position()), Vec2(Leader().pos)) << "the leader stays where it is";
    // One press of Escape closes the map and is used up by that; it must not open the settings as
    // well.
    InputEvents::Press(KeyCode::Escape);
    stage.Frames(2);
    InputEvents::Release(KeyCode::Escape);
    stage.Frames(2);
    EXPECT_FALSE(It().inMap);
    EXPECT_FALSE(Shown().AreSettingsOpen());
}

// All that the party has ever seen here, not only since it came in.
TEST_F(Map, ReachesAsFarAsEarlierVisitsSaw) {
    const Handle<Tilemap> fog = Scene().fogBlockerTilemap;
    const Cell farOff = fog->CellAt(Vec2(Leader().object.Position()) + Vec2(15, 0));
    ASSERT_TRUE(Scene().Uncover(farOff));
    // Saving three times over would show a cell that is written down anew at each save; the count
    // below must still be one.
    for (int i = 0; i < 3; ++i) Saved().SaveSlot(2);
    // Uncovered only after the last save, so loading has to bring its fog back.
    const Cell seenSince = fog->CellAt(Vec2(Leader().object.Position()) + Vec2(0, 15));
    ASSERT_TRUE(Scene().Uncover(seenSince));
    ASSERT_TRUE(Saved().LoadSlot(2));
    stage.Frames(90);
    EXPECT_TRUE(Scene().fogBlockerTilemap->HasTile(seenSince)) << "what was not saved was not seen";
    const std::vector<Cell> seen = Scene().thisScene->Uncovered();
    EXPECT_EQ(std::ranges::count(seen, farOff), 1) << "each is noted once, however often one saves";
    Toggle();
    InputEvents::Press(KeyCode::D);
    stage.Frames(60);
    InputEvents::Release(KeyCode::D);
    // The camera's reach must include the far cell. The tenth of a unit allows for stopping just
    // short of its centre.
    EXPECT_GE(It().thisCamera->object.Position().x, Scene().fogBlockerTilemap->CentreOf(farOff).x - 0.1f);
}

TEST_F(Map, TakesFingers) {
    Toggle();
    // Worked out at each call, so it follows the camera after the fingers have changed the zoom.
    const auto place = [](Vec2 tile) { return Vec2(It().thisCamera->WorldToScreen(tile)); };
    Press(*It().object.Child("Goal"));
    InputEvents::Touch(0, {600, 360});
    stage.Frames(2);
    InputEvents::Touch(1, {700, 360});
    stage.Frames(2);
    const float size = It().thisCamera->orthographicSize;
    const Vec3 middle = It().thisCamera->object.Position();
    InputEvents::Drag(0, {580, 360});
    InputEvents::Drag(1, {720, 360});
    stage.Frames(2);
    // The fingers go from 100 to 140 pixels apart, hence the 40, scaled to a screen 720 high. With
    // that height and size 10 the view would shrink by 4, to 6.
    EXPECT_NEAR(It().thisCamera->orthographicSize, size - 40 * (720 / float(Screen::height)) / size, 0.2f) << "apart is nearer";
    // Each finger moves 20 pixels, one left and one right. The point between them stays at 650, so
    // the camera must not move.
    EXPECT_EQ(It().thisCamera->object.Position(), middle);
    InputEvents::Lift(0);
    stage.Frames(2);
    InputEvents::Lift(1);
    stage.Frames(3);
    EXPECT_FALSE(It().wayPoint) << "two fingers set no flag";
    for (const bool isThere : {true, false}) {
        InputEvents::Touch(0, place({17, -32}));
        stage.Frames(2);
        InputEvents::Lift(0);
        stage.Frames(30);
        EXPECT_EQ(bool(It().wayPoint), isThere) << "a second touch takes it away";
    }
}

TEST_F(Map, ShowsWhatWasFoundAndIsLeft) {
    const Handle<Object> chest = Object::FindActive("Chest by the fire");
    // Opens the map, looks and closes it again, so that the world is running when the test goes on
    // to walk.
    const auto isSigned = [&] {
        Toggle();
        const bool has = HasSign(chest->Position());
        Toggle();
        return has;
    };
    // The chest stands there from the start, but nobody has opened it yet, so it has no sign.
    EXPECT_FALSE(isSigned());
    ClickOn(chest->Position());
    for (int i = 0; i < 900 && Leader().currentlyMoving; ++i) stage.Frames();
    stage.Frames(3);
    ASSERT_TRUE(Shown().stashIsOpen);
    Toggle();
    EXPECT_FALSE(It().inMap) << "not over an open chest";
    Shown().Bags().CloseStash();
    stage.Frames(3);
    EXPECT_TRUE(isSigned());
    // The leader still stands by the chest from the first visit, so a few frames are enough here.
    ClickOn(chest->Position());
    stage.Frames(10);
    Press(*Shown().object.Child("Container")->Child("Take All"));
    EXPECT_FALSE(isSigned()) << "empty";
}

} // namespace
