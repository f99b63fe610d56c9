/*
 * Tests the helpers for what appears on the screen: turning pointer places into tiles, measuring
 * elements, drawing lines and marks, playing sounds, and the flashes and size changes that run
 * over several frames. The routines run on the shared variables, and FramesUntil advances the game
 * until a condition holds, so the number of frames measures their timing. Screen size and time
 * scale are global, so the tests that change them set them back at the end.
 */
#include "tests/Game.h"
#include "abilities/ProjectileController.h"
#include "core/ScreenHelpers.h"
#include "exploration/PlayerController.h"
#include "platform/AudioSource.h"
#include "platform/Camera.h"
#include "platform/Graphic.h"
#include "platform/Random.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/FadeToNothing.h"
#include "presentation/ImageMatcher.h"
#include "ui/MapController.h"
#include "world/ContainerDataHandler.h"
#include "world/WaypointChecker.h"

namespace {

struct ScreenHelpersTest : testing::Test {
    Game game;

    // Frames so long that every short wait takes one.
    int FramesUntil(const std::function<bool()>& isSo) {
        // The limit turns a condition that never comes true into a wrong count instead of an
        // endless loop.
        int frames = 0;
        while (!isSo() && frames < 1000) { game.Frames(1, 0.011f); ++frames; }
        return frames;
    }
    Routine Run(Routine routine) { return game.variables.Run(routine); }
};

TEST_F(ScreenHelpersTest, FindsTheTileUnderAPointOfTheScreen) {
    Screen::width = 1024; Screen::height = 512;
    Camera& camera = game.Add<Camera>("camera");
    // Switched off while the controller is added, so that thisCamera is set before the object
    // becomes active.
    camera.object.SetActive(false);
    game.tracker.cameraController = camera.object.Add<CameraController>();
    game.tracker.cameraController->thisCamera = camera;
    camera.object.SetActive(true);
    camera.orthographicSize = 8;                        // 32 pixels are one unit
    camera.object.SetPosition({10, 20, -5});
    // The point lies 80 pixels right of the middle and 48 below it, which is 2.5 and -1.5 units
    // from the camera at (10, 20). Halves go to the even number, so 12.5 becomes 12 here and 13.5
    // becomes 14 in the next check.
    EXPECT_EQ(GF::GetScreenPos({592, 208}), Vec3(12, 18)) << "(12.5, 18.5)";
    EXPECT_EQ(GF::GetScreenPos({624, 208}), Vec3(14, 18)) << "(13.5, 18.5)";
    EXPECT_EQ(GF::GetTrueScreenPos({592, 208}), Vec3(12.5f, 18.5f));
    // The left edge is 16 units from the middle, so x = 10 - 16 = -6. The depth of 7 is added to
    // the camera's -5.
    EXPECT_EQ(GF::SafeScreenToWorldPoint(camera, {0, 256, 7}), Vec3(-6, 20, 2));
    EXPECT_EQ(GF::SafeScreenToWorldPoint(camera, {-50, 256, 7}), Vec3(-6, 20, -5)) << "the nearest edge, without depth";
    Screen::width = 1280; Screen::height = 720;
}

TEST_F(ScreenHelpersTest, ComparesElements) {
    const auto element = [&](Vec2 place, Vec2 size, Handle<Object> parent = {}) -> Element& {
        Element& made = game.Add<Element>("element", parent);
        made.sizeDelta = size;
        made.object.SetPosition(place);
        return made;
    };
    Element& outer = element({100, 100}, {100, 40});
    // The outer element reaches from 80 to 120 in height and the other from 80 to 130. One unit
    // higher makes it 11 above, which is more than the tolerance of 10.
    EXPECT_TRUE(GF::RectContainsAnother(outer, element({100, 105}, {100, 50}), 10)) << "10 above";
    EXPECT_FALSE(GF::RectContainsAnother(outer, element({100, 106}, {100, 50}), 10));
    // This one sticks out to the side by 1. The tolerance holds for height only, so even that is
    // refused.
    EXPECT_FALSE(GF::RectContainsAnother(outer, element({101, 100}, {100, 10}), 10)) << "never beside it";
    element({170, 90}, {20, 80}, outer.object);
    EXPECT_EQ(GF::CalculateBounds(outer, 1), (Box{{50, 50}, {180, 130}}));
    // Each element is scaled about its own centre before the box is drawn around them. The outer
    // one grows to 0-200 across and the child to 10-170 in height; scaling the joint box instead
    // would give other corners.
    EXPECT_EQ(GF::CalculateBounds(outer, 2), (Box{{0, 10}, {200, 170}}));
    GF::SetPivot(outer, {0, 1});
    // The pivot moves to the upper left corner, but the rectangle stays where it was, so SetPivot
    // must shift the position to make up for it.
    EXPECT_EQ(GF::GetWorldRect(outer), (Box{{50, 80}, {150, 120}}));
}

TEST_F(ScreenHelpersTest, FlashesTheScreen) {
    Image& flash = game.Add<Image>("flash");
    flash.object.SetActive(false);
    game.ui.screenFlash = flash;
    Run(GF::ScreenFlash({1, 0, 0, 0.5f}));
    EXPECT_TRUE(flash.object.IsActive());
    // Waits for the fade to begin, so that the next count covers only the fade. From 0.5, fourteen
    // steps of 0.035 still leave 0.01, so a fifteenth is needed.
    FramesUntil([&] { return flash.color.a < 0.5f; });
    EXPECT_EQ(FramesUntil([&] { return !flash.object.IsActive(); }), 15) << "steps of 0.035";
}

TEST_F(ScreenHelpersTest, ChangesSizesThereAndBack) {
    Object& thing = *Object::Make("thing");
    thing.SetLocalScale({0.8f, 0.8f, 0.8f});
    const Routine growing = Run(GF::ChangeSizeOverTime(thing, 5, 2, 0.2f, true));
    FramesUntil([&] { return thing.LocalScale().x == 2; });
    // The growth sets width and height to 2 but depth to 1; the way back restores all three to
    // 0.8.
    EXPECT_EQ(thing.LocalScale(), Vec3(2, 2, 1));
    FramesUntil([&] { return growing.HasEnded(); });
    EXPECT_EQ(thing.LocalScale(), Vec3(0.8f, 0.8f, 0.8f));
    const Routine vain = Run(GF::ChangeSizeOverTime(thing, 5, 0.8f, 0.2f, true));
    // The size is already the one asked for, so neither way takes time and only the pause of 0.2
    // remains. Eighteen frames of 0.011 make 0.198, so the nineteenth is the first to pass it.
    EXPECT_EQ(FramesUntil([&] { return vain.HasEnded(); }), 19) << "only the time between";
}

TEST_F(ScreenHelpersTest, FlashesOutlinesWhileTheWorldIsPaused) {
    CombatController& hero = *game.AddHero("Zezu").entityController->combatController;
    SpriteRenderer& body = game.Add<SpriteRenderer>("body");
    SpriteRenderer& outline = game.Add<SpriteRenderer>("outline");
    hero.mySpriteRenderer = hero.entityController->mySpriteRenderer = body;
    body.sprite = New<Sprite>();
    body.flipX = true;
    outline.object.SetActive(false);
    const auto flash = [&](Handle<CombatController> who) { return Run(GF::ActivateOutlineFlash(0.1f, who, outline, {0, 1, 0, 1}, 15, 1, 0.1f, false, true, 10, 1, 0.25f)); };

    // With the scale at 0, game time stands still, so the routine gets on only if its waits don't
    // depend on scaled time.
    Time::scale = 0;
    hero.hidden = true;
    // A hidden fighter would be given away by an outline, so the routine ends at once without
    // waiting a frame.
    EXPECT_TRUE(flash(hero).HasEnded());
    hero.hidden = false;
    const Routine shown = flash(hero);
    FramesUntil([&] { return outline.object.IsActive(); });
    EXPECT_TRUE(outline.sprite == body.sprite);
    EXPECT_TRUE(outline.flipX);
    EXPECT_EQ(outline.OwnMaterial().GetColor("_OutlineColor"), (Color{0, 1, 0, 1}));
    EXPECT_EQ(outline.OwnMaterial().GetFloat("_OutlineSize"), 15);
    FramesUntil([&] { return shown.HasEnded(); });
    // The last argument of the call is the alpha that the outline is left with when the flash is
    // over.
    EXPECT_EQ(outline.OwnMaterial().GetFloat("_OutlineAlpha"), 0.25f);

    ProjectileController& arrow = *outline.object.Add<ProjectileController>();
    arrow.mySpriteRenderer = game.Add<SpriteRenderer>("arrow");
    arrow.outliner = Object::Make("outliner");
    arrow.outliner->SetActive(false);
    // Without a fighter, the routine turns to the ProjectileController on the outline's own object
    // and switches on its outliner.
    const Routine flying = flash({});
    FramesUntil([&] { return arrow.outliner->IsActive(); });
    // The outline now copies the arrow's renderer, which has no sprite, so the one taken from the
    // body is gone.
    EXPECT_FALSE(outline.sprite) << "the arrow's own";
    // The outline is destroyed in the middle of its flash, and the routine must go on without
    // touching it.
    outline.object.DestroyNow();
    FramesUntil([&] { return flying.HasEnded(); });
    Time::scale = 1;
}

TEST_F(ScreenHelpersTest, DrawsLines) {
    const auto ends = [](Object& thing) { const auto& points = thing.Get<LineRenderer>()->points; return std::pair(points[0], points[1]); };
    const Handle<Object> kept = GF::DrawLine({1, 2}, {3, 4}, {1, 1, 0, 1}, 0.1f, false, 9999);
    const Handle<Object> brief = GF::DrawLine({1, 2}, {3, 4}, {1, 1, 0, 1}, 0.1f, true, 0.5f);
    // The line is drawn fainter than asked: the colour is kept, but the alpha of 1 becomes 0.25.
    EXPECT_EQ(kept->Get<LineRenderer>()->startColor, (Color{1, 1, 0, 0.25f}));
    EXPECT_TRUE(brief->Get<FadeToNothing>()->thisLR == brief->Get<LineRenderer>());
    // Two frames of 0.3 pass the 0.5 of the brief line, while the other has 9999 to go.
    game.Frames(2, 0.3f);
    EXPECT_TRUE(kept);
    EXPECT_FALSE(brief);

    const Handle<Object> container = Object::Make("other objects");
    game.scene.containerDataHandler = game.Add<ContainerDataHandler>();
    game.scene.containerDataHandler->otherObjectsTransform = container;
    GF::MakeHighlightPath({{0, 0}}, false, {});
    // A single point has no stretch to draw, so nothing is made.
    EXPECT_EQ(container->ChildCount(), 0);
    GF::MakeHighlightPath({{0, 0}, {0, 65}}, false, {});
    ASSERT_EQ(container->ChildCount(), 2);
    // One stretch gives two lines, one reaching 3 beyond both ends and one stopping 3 short of
    // them: 0 and 65 become -3 and 68, then 3 and 62.
    EXPECT_EQ(ends(*container->Child(0)), std::pair(Vec3(0, -3), Vec3(0, 68)));
    EXPECT_EQ(ends(*container->Child(1)), std::pair(Vec3(0, 3), Vec3(0, 62)));

    GF::DrawAngleLines({1, 1}, {31, 1});
    // The upper line is the last but one among the roots, so this depends on the order in which
    // the two lines are made. The distance is 30, so they open 30 degrees in all and each turns 15
    // from the middle.
    const Vec3 upper = ends(*World::Roots()[World::Roots().Count() - 2]).second;
    EXPECT_NEAR(std::atan2(upper.y - 1, upper.x - 1) * 180 / 3.14159265, 15, 1e-3) << "as many degrees as tiles, in all";
    EXPECT_NEAR(Distance(Vec2(upper), Vec2{1, 1}), 30, 1e-4);
}

TEST_F(ScreenHelpersTest, LeavesMarks) {
    MapController& map = game.Serve(game.tracker.mapController);
    map.inMap = true;
    GF::XMarkTarget({3, 4, -1});
    // With the map open, the mark moves 20 further towards the camera: -1 - 20 = -21.
    EXPECT_EQ(World::Roots().Last()->Position(), Vec3(3, 4, -21)) << "in front of the map";

    map.dropTrail = Content::Template("Prefabs/Highlighters/trail_dot")->Copy()->Get<WaypointChecker>();
    map.dropTrack = Content::Template("Prefabs/Highlighters/track_dot")->Copy()->Get<WaypointChecker>();
    const Handle<WaypointChecker> dot = GF::DropTrail({5, 6, 0}, {1, 0, 0, 1}, 999, 2, true);
    EXPECT_EQ(dot->ftn->thisSpriteR->color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(dot->ftn->thisSpriteR->sortingOrder, 999);
    EXPECT_EQ(dot->object.LocalScale(), Vec3(2, 2, 2));
    EXPECT_TRUE(dot->object.IsActiveInScene());
    EXPECT_TRUE(dot->object.Parent() == Handle<Object>(game.scene.object));
    // The last argument chooses between the two kinds: true makes a trail dot and false a track
    // dot, and each kind has its own list.
    GF::DropTrail({}, {}, 1, 1, false);
    EXPECT_EQ(map.trails.Count(), 1);
    EXPECT_EQ(map.tracks.Count(), 1);
}

TEST_F(ScreenHelpersTest, PlaysOneOfSeveralSounds) {
    const SoundRecorder heard;
    AudioSource& source = game.Add<AudioSource>();
    const auto clip = [](const char* name) { const Ref<Clip> made = New<Clip>(); made->name = name; return made; };
    game.settings.masterSoundVolume = 0.5f;
    // Fixes the next random draw at 2, so the third clip is the one played.
    Random::Next({2});
    GF::PlayRandomSound(source, {clip("a"), clip("b"), clip("c")}, 0.5f, 1);
    GF::PlayRandomSound(source, List<Ref<Clip>>(newList), 1, 0);
    GF::PlayRandomSound(source, {clip("a")}, 1, 1);
    ASSERT_EQ(heard.played.size(), 1u) << "none is left, so none is heard";
    EXPECT_EQ(heard.played[0].clip, "c");
    // The volume asked for is multiplied by the master volume: 0.5 x 0.5 = 0.25.
    EXPECT_EQ(heard.played[0].volume, 0.25f);
}

TEST_F(ScreenHelpersTest, PlacesHeldThingsByThePivotOfTheFrame) {
    EntityStats& stats = game.AddHero("Zezu");
    SpriteRenderer& body = game.Add<SpriteRenderer>("body");
    stats.entityController->mySpriteRenderer = body;
    const List<Ref<Sprite>> mask{New<Sprite>(), New<Sprite>()};
    // The mask sprite is picked by the frame number of the body's sprite, so frame 1 uses this
    // pivot. In a frame of 32 pixels it lies 8 right of the middle and 8 below, and 8 / 32 = 0.25.
    mask[1]->pivot = {24, 8};
    body.sprite = New<Sprite>();
    body.sprite->name = "Zezu_atlas_1_1";
    body.sprite->frame = 1;
    EXPECT_EQ(GF::CalculateSpritePosition(stats, body, mask), Vec3(0.25f, -0.25f, -1));
    body.flipX = true;
    // Mirroring the body turns only the sideways offset around.
    EXPECT_EQ(GF::CalculateSpritePosition(stats, body, mask), Vec3(-0.25f, -0.25f, -1));
    stats.pixel64 = true;
    // The body is still mirrored. The middle of a frame of 64 pixels is 32, so the pivot at 24 now
    // lies 8 to the left, and mirroring brings that to the right.
    EXPECT_EQ(GF::CalculateSpritePosition(stats, body, mask), Vec3(0.25f, -0.5f, -1));
    body.sprite->frame = 0;
    EXPECT_EQ(GF::CalculateSpritePosition(stats, body, mask), Vec3(0, 0.25f, -1)) << "pivots at the very edge count from the other side";
}

// ---- What runs on the shared variables

TEST_F(ScreenHelpersTest, AddsOutlinesThatLast) {
    CombatController& hero = *game.AddHero("Zezu").entityController->combatController;
    EntityController& creature = *hero.entityController;
    creature.outlinerSpriteRenderer = game.Add<SpriteRenderer>("outliner", hero.object);
    creature.mySpriteRenderer = hero.mySpriteRenderer = game.Add<SpriteRenderer>("body", hero.object);
    hero.object.SetPosition({7, 8});
    const Handle<Object> first = game.variables.CreateEntityOutliner(hero, {1, 0, 0, 0}, true);
    const Handle<Object> second = game.variables.CreateEntityOutliner(hero, {0, 1, 0, 0}, true);
    EXPECT_EQ(creature.extraOutliners.Count(), 2);
    EXPECT_EQ(first->Position(), Vec3(7, 8));
    // The colour was given with an alpha of 0, yet the outline's own is 1, so callers need only
    // choose the colour.
    EXPECT_EQ(first->Get<SpriteRenderer>()->OwnMaterial().GetColor("_OutlineColor"), (Color{1, 0, 0, 1}));
    EXPECT_TRUE(second->Get<ImageMatcher>()->mySpriteRenderer == second->Get<SpriteRenderer>());
    first->DestroyNow();
    const Handle<Object> flashing = game.variables.CreateEntityOutliner(hero, {0, 0, 1, 1}, false);
    // One outliner was destroyed and another made, and the list still counts two.
    EXPECT_EQ(creature.extraOutliners.Count(), 2);
    game.Frames(3);
    EXPECT_EQ(flashing->Get<SpriteRenderer>()->OwnMaterial().GetFloat("_OutlineAlpha"), 0.75f);
}

TEST_F(ScreenHelpersTest, PointsConesAtTheirTarget) {
    game.variables.pieSlice = game.Add<SpriteRenderer>("cone");
    game.variables.pieSliceHolder = Object::Make("cones");
    game.variables.CreatePieSlice({1, 1}, {5, 1}, 0);
    const Object& cone = *game.variables.pieSliceHolder->Child(0);
    EXPECT_EQ(cone.LocalScale(), Vec3(1.25f, 2, 1));
    // A turn of 270 degrees about z takes something pointing up to pointing right, which is the
    // way from (1, 1) to (5, 1).
    EXPECT_NEAR(cone.Rotation().Angles().z, 270, 1e-3);
    EXPECT_EQ(cone.Position(), Vec3(1, 1));
}

TEST(Curves, BeginAndEndAtTheirFirstAndLastPoint) {
    const Vec3 p0{1, 2, 3}, p1{4, 9, 0}, p2{7, -3, 1}, p3{8, 8, 8};
    EXPECT_EQ(GF::CubeBezier3(p0, p1, p2, p3, 0), p0);
    EXPECT_EQ(GF::CubeBezier3(p0, p1, p2, p3, 1), p3);
    // Halfway along, the four points weigh 1/8, 3/8, 3/8 and 1/8, so x = 3 + 1 = 4 and y = 3 + 3 =
    // 6.
    EXPECT_EQ(GF::CubeBezier3({0, 0}, {0, 8}, {8, 8}, {8, 0}, 0.5f), Vec3(4, 6));
}

} // namespace
