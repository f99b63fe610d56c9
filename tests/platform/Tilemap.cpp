/*
 * Runs a painted tile map, the visibility calls and the camera's reckoning on a Stage, a small
 * scene filled with Add and advanced with Frames. What depends on drawing is judged after Frames,
 * by a captured pixel or by the calls a component wrote down, while cells and screen places are
 * asked for directly. Screen and Display outlive a test, so whoever resizes or opens them undoes
 * it at the end.
 */
#include "tests/Stage.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Display.h"
#include "platform/SpriteRenderer.h"
#include "platform/Screen.h"
#include "platform/Tilemap.h"

namespace {

Ref<Tile> NewTile(const char* name) { Ref<Tile> tile = New<Tile>(); tile->name = name; return tile; }

TEST(Tilemap, GrowsAndFindsItsCells) {
    Stage stage;
    Tilemap& map = stage.Add<Tilemap>();
    const Ref<Tile> wall = NewTile("wall"), floor = NewTile("floor");
    map.keys = "#é";
    map.palette = {wall, floor};
    // The last row lies at the corner's y, so "##" is y 4 and "é #" is y 3. Keys count by
    // character, not by byte: é fills x -20, the blank leaves x -19 empty and # falls on x -18.
    map.rows = {"##", "é #"};
    map.corner = {-20, 3};
    map.object.SetPosition({0.5f, 0.5f});
    EXPECT_TRUE(map.TileAt({-20, 4}) == wall);
    EXPECT_TRUE(map.TileAt({-20, 3}) == floor);
    EXPECT_FALSE(map.HasTile({-19, 3}));
    EXPECT_FALSE(map.HasTile({1000, -1000}));
    map.SetTile({40, -17}, floor);
    EXPECT_TRUE(map.TileAt({-18, 3}) == wall) << "what lay there stays when the map grows";
    const Tilemap::CellBox cells = map.Cells();
    // The box reaches just to the new cell: x from -20 to 40 makes 61, y from -17 to 4 makes 22.
    EXPECT_EQ(cells.origin, (Cell{-20, -17}));
    EXPECT_EQ(cells.width, 61);
    EXPECT_EQ(cells.height, 22);
    EXPECT_EQ(map.CellAt({5, 7}), (Cell{4, 6})) << "the tile centred on (5, 7)";
    EXPECT_EQ(map.CentreOf({4, 6}), Vec3(5, 7));
    EXPECT_TRUE(map.object.Copy()->Get<Tilemap>()->HasTile({40, -17})) << "painted cells are copied too";
    // Swapping for null erases the walls but leaves the box as wide as it was.
    map.SwapTile(wall, nullptr);
    EXPECT_EQ(map.Cells().width, 61);
    EXPECT_FALSE(map.HasTile({-18, 3}));
}

TEST(Tilemap, ShowsMovingTilesAlsoWhenAFrameIsMissing) {
    Stage stage;
    Content::Open(contentFolder);
    Display::OpenUnseen(64, 36);
    Camera& eye = stage.Add<Camera>("eye");
    eye.orthographicSize = 1;
    Tilemap& map = stage.Add<Tilemap>();
    const Ref<Tile> water = New<Tile>();
    water->sprite = Content::Load<Tile>("Tiles/water_0")->sprite;
    // The second frame has no sprite, yet the middle pixel must stay bluer than red in all four
    // steps.
    water->frames = {water->sprite, nullptr};
    for (int x = -3; x < 3; ++x) for (int y = -3; y < 3; ++y) map.SetTile({x, y}, water);
    for (int i = 0; i < 4; ++i) {
        stage.Frames(1, 0.25f);
        const Color seen = Display::Capture().At(32, 18);
        EXPECT_GT(seen.b, seen.r) << i;
    }
    Display::Close();
}

struct Watcher : Component {
    DESCRIBED(Watcher)
    std::string seen;
    // It disables itself on leaving the view, so a later "+" can come only if the call also
    // reaches disabled components.
    void BecameVisible() override { seen += "+"; SetEnabled(true); }
    void BecameInvisible() override { seen += "-"; SetEnabled(false); }
};
DESCRIBE(Watcher);

TEST(Visibility, ReachesDisabledComponentsInItsOwnPhase) {
    Stage stage;
    Screen::width = 200; Screen::height = 100;
    Camera& camera = stage.Add<Camera>("camera");
    Watcher& watcher = stage.Add<Watcher>("thing");
    LineRenderer& line = *watcher.object.Add<LineRenderer>();
    line.useWorldSpace = false;
    line.points = {{0, 0}, {1, 0}};
    stage.Frames();
    EXPECT_EQ(watcher.seen, "+") << "in the frame in which it was made";
    // A half height of 5 on a 200 by 100 screen shows 10 units to each side. The line now runs
    // from 10.5 to 11.5, outside; with the camera at x 2 the view ends at 12 and holds it again.
    watcher.object.SetPosition({10.5f, 0});
    stage.Frames();
    EXPECT_EQ(watcher.seen, "+-") << "10 units to each side are seen";
    camera.object.SetPosition({2, 0});
    stage.Frames();
    EXPECT_EQ(watcher.seen, "+-+");
    watcher.object.SetActive(false);
    EXPECT_EQ(watcher.seen, "+-+") << "never inside the call";
    stage.Frames();
    EXPECT_EQ(watcher.seen, "+-+-");
    Screen::width = 1280; Screen::height = 720;
}

TEST(Camera, PixelsAndPlacesAgree) {
    Stage stage;
    Camera& camera = stage.Add<Camera>();
    camera.object.SetPosition({3, 4, -10});
    EXPECT_TRUE(SamePlace(camera.WorldToScreen({3, 4}), {640, 360, 10}));
    EXPECT_TRUE(SamePlace(camera.ScreenToWorld({0, 0, 10}), Vec3(3 - 5 * 1280 / 720.f, -1, 0)));
    // In the turned view a point 10 units to the right lies about 7.07 off both axes, beyond the
    // half height of 5.
    camera.object.SetRotation(Turn::Degrees(45));
    EXPECT_TRUE(camera.Sees(Box::Around({3, 4}, {1, 1})));
    EXPECT_FALSE(camera.Sees(Box::Around({13, 4}, {0.1f, 0.1f})));
    Screen::width = 1920; Screen::height = 1080;
    EXPECT_FLOAT_EQ(camera.object.Add<PixelPerfectCamera>()->Size(), 1080.f / (2 * 32 * 3));
    Screen::width = 1280; Screen::height = 720;
}

} // namespace
