/*
 * Draws small scenes into an unseen window and compares single pixels with colours worked out by
 * hand. A test fills the shared frame with quads, tiles, lamps, masks or compositions, calls Draw
 * and reads the canvas back. Window and painter are made once for the whole suite, so pictures
 * stay in the atlas from test to test unless they are removed. The frame and the log are new for
 * each test, and an error left in the log at its end makes the test fail.
 */
#include "platform/Painter.h"
#include "platform/Log.h"
#include "platform/Shaders.h"
#include <gmock/gmock.h>

// One small painter for all tests, without a display: 64 × 36 pixels, 4 for each unit, the world's (0, 0) at the lower left.
class PainterTest : public testing::Test {
protected:
    // white has no values of its own: it relies on a Color being white and opaque by default.
    static constexpr Color grey{.5f, .5f, .5f}, red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1}, black{0, 0, 0}, white{};

    static void SetUpTestSuite() {
        window = new Window(Window::Unseen(64, 36));
        painter = new Painter(*window);
    }
    static void TearDownTestSuite() {
        // The painter was built on the window, so it has to go first.
        delete painter;
        delete window;
    }

    PainterTest() { frame.views = {WholeView()}; }
    // The message is put together only if the check fails, so errors[0] is not read from an empty
    // list.
    ~PainterTest() override { EXPECT_TRUE(log.errors.empty()) << log.errors[0]; }       // the graphics card's own complaints

    // A half height of 4.5 makes 9 units on 36 pixels, thus 4 pixels a unit, and the width of 64
    // pixels shows 16 units.
    static Painter::View WholeView(Painter::Canvas canvas = {}) { return {.canvas = canvas, .centre = {8, 4.5f}, .halfHeight = 4.5f, .background = grey}; }
    static Painter::Quad At(float left, float lower, float right, float upper, Painter::Look look = {}) {
        return {.corners = Painter::CornersOf({{left, lower}, {right, upper}}), .look = look};
    }
    static Atlas& Pictures() { return painter->Pictures(); }

    // What is seen at a point of the world, which is 4 pixels a unit.
    Color Seen(float x, float y, Painter::Canvas canvas = {}) {
        const Picture p = painter->Capture(canvas);
        // Pictures count their rows from the top while the world's y goes up: y = 4 is 16 pixels
        // from below, row 36 - 1 - 16 = 19.
        return p.At(int(x * 4), p.height - 1 - int(y * 4));
    }
    void Draw() { painter->Draw(frame); }

    Painter::Frame frame;
    // Gathers what is logged during the test. A test that provokes an error has to clear it, or
    // the destructor reports it.
    Log::Collector log;
    static inline Window* window = nullptr;
    static inline Painter* painter = nullptr;
};

static std::string Words(Color c) { return Log::Joined(c.r, " ", c.g, " ", c.b, " ", c.a); }

MATCHER_P(IsAbout, wanted, Words(wanted)) {
    // Colours pass through 8 bits a channel and some blending, so up to 4 of 255 steps are taken
    // as rounding.
    constexpr float tolerance = 4 / 255.f;
    *result_listener << Words(arg);
    const auto isNear = [](float a, float b) { return std::abs(a - b) < tolerance; };
    return isNear(arg.r, wanted.r) && isNear(arg.g, wanted.g) && isNear(arg.b, wanted.b) && isNear(arg.a, wanted.a);
}

TEST_F(PainterTest, HigherRanksCoverLowerOnes) {
    struct Case { const char* when; Painter::Rank first, second; bool firstIsSeen; };
    // A rank is a sorting layer and an order in it. The order counts within one layer alone: 9000
    // in layer 0 still lies below -9000 in layer 1.
    for (const Case& c : {
        Case{"equal: the later one",       {0, 0}, {0, 0}, false},
        Case{"by order",                   {0, 5}, {0, 4}, true},
        Case{"below zero",                 {0, -3}, {0, -2000}, true},
        Case{"the sorting layer comes first", {0, 9000}, {1, -9000}, false},
    }) {
        SCOPED_TRACE(c.when);
        frame.quads = {At(2, 2, 6, 6, {.color = red}), At(2, 2, 6, 6, {.color = blue})};
        frame.quads[0].rank = c.first;
        frame.quads[1].rank = c.second;
        Draw();
        EXPECT_THAT(Seen(4, 4), IsAbout(c.firstIsSeen ? red : blue));
    }
}

TEST_F(PainterTest, LooksChangeThePicture) {
    const float pi = 3.14159265f;
    struct Case { const char* what; Painter::Look look; Color seen; };
    const Atlas::Region orange = Pictures().Add(Picture(8, 8, {.8f, .4f, 0}));
    // The expected colours follow from orange over a grey of .5. With an opacity of .5 red is .8 ×
    // .5 + .5 × .5 = .65; additive, with a tint of .5, it is .8 × .5 + .5 = .9. A third of the
    // hues further, each channel's value moves on to the next channel.
    for (const Case& c : {
        Case{"plain",           {}, {.8f, .4f, 0}},
        Case{"tint",            {.color = {.5f, 1, 1}}, {.4f, .4f, 0}},
        Case{"over-bright tint", {.color = {1, 2, 1}}, {.8f, .8f, 0}},
        Case{"colour's opacity", {.color = {1, 1, 1, .5f}}, {.65f, .45f, .25f}},
        Case{"opacity",         {.opacity = .25f}, {.575f, .475f, .375f}},
        Case{"a third of the hues further", {.hue = pi * 2 / 3}, {0, .8f, .4f}},
        Case{"grey",            {.saturation = 0}, {.4f, .4f, .4f}},
        Case{"darker",          {.brightness = -.5f}, {.4f, .2f, 0}},
        Case{"black",           {.brightness = -1}, black},
        Case{"additive",        {.color = {.5f, .5f, .5f}, .isAdditive = true}, {.9f, .7f, .5f}},
    }) {
        SCOPED_TRACE(c.what);
        frame.quads = {At(2, 2, 6, 6, c.look)};
        frame.quads[0].picture = orange;
        Draw();
        EXPECT_THAT(Seen(4, 4), IsAbout(c.seen));
        // This point is outside the quad, so the background must not take on any of the looks.
        EXPECT_THAT(Seen(8, 4), IsAbout(grey));
    }
    frame.quads = {At(2, 2, 6, 6, {.color = red})};
    frame.quads[0].endColor = blue;
    Draw();
    // The colour runs from left to right. The pixel at x = 4 has its centre at 4.125, which is
    // (4.125 - 2) / 4 = .53 of the way to blue.
    EXPECT_THAT(Seen(4, 4), IsAbout(Color{.47f, 0, .53f}));
    EXPECT_GT(Seen(2.1f, 3).r, .9f);
    EXPECT_GT(Seen(5.9f, 5).b, .9f);
}

// Red, green, blue and white from the lower left corner on, against the clock.
static Picture FourColors() {
    Picture p(8, 8, {});
    // Rows 4 to 7 are the lower half, as y counts from the top. The upper left is not set and
    // keeps the white the picture was filled with.
    for (int i = 0; i < 4; ++i) for (int k = 0; k < 4; ++k) p.Set(i, 4 + k, {1, 0, 0}), p.Set(4 + i, 4 + k, {0, 1, 0}), p.Set(4 + i, k, {0, 0, 1});
    return p;
}

TEST_F(PainterTest, PicturesStandAsTheirCornersDo) {
    const Atlas::Region colors = Pictures().Add(FourColors());
    const Box box{{-2, -2}, {2, 2}};
    Painter::Corners turned = Painter::CornersOf(box);
    // The corner (-2, -2), which shows red, goes to (2, -2): red is then expected at the lower
    // right.
    for (Vec2& c : turned) c = {-c.y, c.x};         // a quarter turn to the left
    struct Case { const char* how; Painter::Corners corners; std::optional<Painter::Corners> part; Color lowerLeft, lowerRight, upperRight, upperLeft; };
    // The part is given in texels: x from 4 to 8 is the right half, green below and blue above,
    // stretched over the whole quad.
    for (const Case& c : {
        Case{"upright",        Painter::CornersOf(box), {}, red, green, blue, white},
        Case{"flipped in x",   Painter::CornersOf(box, true), {}, green, red, white, blue},
        Case{"flipped in y",   Painter::CornersOf(box, false, true), {}, white, blue, green, red},
        Case{"turned",         turned, {}, white, red, green, blue},
        Case{"one part of it", Painter::CornersOf(box), Painter::CornersOf({{4, 0}, {8, 8}}), green, green, blue, blue},
    }) {
        SCOPED_TRACE(c.how);
        frame.quads = {{.corners = c.corners, .picture = colors, .part = c.part}};
        // The corners lie about (0, 0). Moved to (8, 4), the four points below each fall into the
        // middle of one quarter.
        for (Vec2& corner : frame.quads[0].corners) corner += {8, 4};
        Draw();
        EXPECT_THAT(Seen(7, 3), IsAbout(c.lowerLeft));
        EXPECT_THAT(Seen(9, 3), IsAbout(c.lowerRight));
        EXPECT_THAT(Seen(9, 5), IsAbout(c.upperRight));
        EXPECT_THAT(Seen(7, 5), IsAbout(c.upperLeft));
    }
    // Leaning about the object: the feet go one way, the head the other.
    frame.quads = {{.corners = Painter::CornersOf(box, false, false, 1), .look = {.color = red}}};
    for (Vec2& corner : frame.quads[0].corners) corner += {8, 4};
    Draw();
    // Upright the box would reach from x = 6 to 10, so red at 4.7 below and at 11.2 above can come
    // from the leaning alone.
    EXPECT_THAT(Seen(4.7f, 2.2f), IsAbout(red));
    EXPECT_THAT(Seen(4.7f, 5.7f), IsAbout(grey));
    EXPECT_THAT(Seen(11.2f, 5.7f), IsAbout(red));
}

TEST_F(PainterTest, OutlinesSurroundTheShape) {
    // The margin of four clear texels around the dot leaves room for the outline inside the
    // picture.
    Picture dot(12, 12);
    for (int y = 4; y < 8; ++y) for (int x = 4; x < 8; ++x) dot.Set(x, y, red);
    const Atlas::Region region = Pictures().Add(dot), full = Pictures().Add(Picture(12, 12, red));
    // Both quads are 3 units wide, 12 pixels for 12 texels. The second has an opacity of 0, so
    // that its outline is seen without the picture.
    frame.quads = {At(2, 2, 5, 5, {.outline = green, .outlineSize = 2}),
                   At(8, 2, 11, 5, {.color = {1, 1, 1, 0}, .outline = green, .outlineSize = 3})};
    frame.quads[0].picture = region;
    frame.quads[1].picture = full;
    Draw();
    // One texel is one pixel, a quarter of a unit.
    EXPECT_THAT(Seen(3.5f, 3.5f), IsAbout(red));
    // The dot begins at pixel 12 and the outline is 2 wide, so it fills pixels 10 and 11: x = 2.6
    // is pixel 10, x = 2.3 is pixel 9.
    EXPECT_THAT(Seen(2.6f, 3.5f), IsAbout(green));
    EXPECT_THAT(Seen(2.3f, 3.5f), IsAbout(grey));
    // Beyond the picture's edge, and without the picture.
    EXPECT_THAT(Seen(9.5f, 3.5f), IsAbout(grey));
    // The quad begins at pixel 32, so an outline of 3 reaches pixel 29, outside the quad's own
    // corners; x = 7.3 is pixel 29 and x = 7.1 is pixel 28.
    EXPECT_THAT(Seen(7.3f, 3.5f), IsAbout(green));
    EXPECT_THAT(Seen(7.1f, 3.5f), IsAbout(grey));
    // The widest is a glow.
    frame.quads[0].look.outlineSize = 4;
    Draw();
    // Pixels 10, 9 and 8, going away from the dot: the green has to fade with each but still be
    // there in the last.
    const float near = Seen(2.6f, 3.5f).g, half = Seen(2.3f, 3.5f).g, far = Seen(2.1f, 3.5f).g;
    EXPECT_GT(near, half);
    EXPECT_GT(half, far);
    EXPECT_GT(far, grey.g);
}

TEST_F(PainterTest, MasksCutWhatLiesInTheirRange) {
    Picture leftHalf(8, 8);
    for (int y = 0; y < 8; ++y) for (int x = 0; x < 4; ++x) leftHalf.Set(x, y, white);
    // The mask covers 2 to 6, but its picture is clear on the right, so it really cuts from 2 to
    // 4. The two ranks are the range it works on, orders 0 to 9 in layer 0.
    Painter::Mask mask{Painter::CornersOf({{2, 2}, {6, 6}}), Pictures().Add(leftHalf), {0, 0}, {0, 9}};
    // Covers neither of the points looked at; with it in the frame, a second mask must not change
    // what the first one does.
    const Painter::Mask small{Painter::CornersOf({{4, 2}, {5, 3}}), {}, {0, 0}, {0, 9}};
    using enum Painter::Masking;
    struct Case { const char* when; Painter::Masking masking; int order; bool leftIsSeen, rightIsSeen, isFrame = false; };
    // Out of range means that no mask applies: what shows inside masks then isn't seen at all,
    // what shows outside them is seen whole. A mask that is a frame leaves the quads marked
    // Outside uncut.
    for (const Case& c : {
        Case{"not masked",            None, 5, true, true},
        Case{"inside",                Inside, 5, true, false},
        Case{"outside",               Outside, 5, false, true},
        Case{"inside, out of range",  Inside, 10, false, false},
        Case{"outside, out of range", Outside, 10, true, true},
        Case{"inside of a frame",     Inside, 5, true, false, true},
        Case{"outside of a frame",    Outside, 5, true, true, true},
    }) {
        SCOPED_TRACE(c.when);
        mask.isFrame = c.isFrame;
        frame.masks = {small, mask};
        frame.quads = {At(1, 1, 7, 7, {.color = red})};
        frame.quads[0].rank.order = c.order;
        frame.quads[0].masking = c.masking;
        Draw();
        EXPECT_THAT(Seen(3, 4), IsAbout(c.leftIsSeen ? red : grey));
        EXPECT_THAT(Seen(5, 4), IsAbout(c.rightIsSeen ? red : grey));
    }
}

TEST_F(PainterTest, LampsLightTheLayersTheyAreFor) {
    frame.quads = {At(0, 0, 16, 9), At(0, 0, 3, 1, {.color = {.5f, 0, 0}, .isAdditive = true})};
    // Layers are bits: 1u << 3 means layer 3 alone. The large quad is still on another layer, so
    // the first drawing shows it in the ambient light only.
    frame.lamps = {{.position = {12, 4.5f}, .range = 4, .color = {1, .5f, 0}, .layers = {1u << 3}}};
    frame.views[0].ambient = Color{0, 0, .2f};
    Draw();
    EXPECT_THAT(Seen(12, 4.5f), IsAbout(Color{0, 0, .2f}));
    // The additive quad adds its .5 of red to the ambient .2 of blue, unchanged by any light.
    EXPECT_THAT(Seen(1, .5f), IsAbout(Color{.5f, 0, .2f})) << "what shines needs no lamp";

    frame.quads[0].layer = 3;
    Draw();
    const Color near = Seen(12, 4.5f), away = Seen(13.5f, 4.5f);
    EXPECT_GT(near.r, .8f);
    // The quad is white, so it takes on the lamp's colour, in which green is half of red.
    EXPECT_NEAR(near.g, near.r / 2, .02f);
    EXPECT_NEAR(away.r, .4f, .06f);
    // 5 units from the lamp, which reaches 4, so just the ambient light is left.
    EXPECT_THAT(Seen(7, 4.5f), IsAbout(Color{0, 0, .2f}));

    frame.views[0].ambient.reset();
    Draw();
    // A view without an ambient colour isn't lit at all: white stays white even out of the lamp's
    // reach.
    EXPECT_THAT(Seen(7, 4.5f), IsAbout(white));
}

TEST_F(PainterTest, CompositionsJoinWhatViewsHaveDrawn) {
    // Two inputs are left open on purpose: _Missing gets a canvas that no view draws and _Unset
    // gets no number. Both must count as 0, or the sums below don't come out.
    Shaders::Add("Sum", R"(
        uniform sampler2D _First, _Second, _Missing;
        uniform float _Strength, _Unset;
        uniform vec4 _Tint;
        void main() {
            vec4 sum = texture(_First, at) + texture(_Second, at) * _Strength + texture(_Missing, at) + _Unset;
            paint = vec4(sum.rgb * _Tint.rgb, 1.);
        })");
    // The second canvas has half the size but shows the same piece of the world, so both can be
    // read at the same coordinates.
    const Painter::Canvas first{1, 64, 36}, second{2, 32, 18};
    frame.views = {WholeView(first), WholeView(second)};
    // Bits again: 1 is layer 0 and takes the red quad, 2 is layer 1 and takes the green one.
    frame.views[0].layers = {1};
    frame.views[1].layers = {2};
    // Where nothing is drawn a canvas must add nothing to the sum, so the backgrounds are clear
    // instead of grey.
    for (Painter::View& view : frame.views) view.background = Color{0, 0, 0, 0};
    frame.quads = {At(0, 0, 8, 9, {.color = red}), At(4, 0, 12, 9, {.color = green})};
    frame.quads[1].layer = 1;
    frame.compositions = {{.shader = "Sum",
                           .textures = {{"_First", first}, {"_Second", second}, {"_Missing", {7, 9, 9}}},
                           .numbers = {{"_Strength", .5f}},
                           .colors = {{"_Tint", {1, 1, 0}}}}};
    Draw();
    // Two views and the composition that joins them.
    EXPECT_EQ(painter->LastEffort().canvases, 3);
    EXPECT_THAT(Seen(2, 4), IsAbout(red));
    // Both quads lie here: red 1 plus green 1 × .5. The tint of (1, 1, 0) lets both through and
    // would take away blue.
    EXPECT_THAT(Seen(6, 4), IsAbout(Color{1, .5f, 0}));
    EXPECT_THAT(Seen(10, 4), IsAbout(Color{0, .5f, 0}));
    EXPECT_THAT(Seen(14, 4), IsAbout(black));
    EXPECT_EQ(painter->Capture(second).width, 32);
    EXPECT_EQ(Seen(14, 4, first).a, 0);

    // Only what comes out differently is drawn again.
    Draw();
    // The same frame again must cost nothing.
    EXPECT_EQ(painter->LastEffort().canvases, 0);
    frame.compositions[0].numbers[0].second = 1;
    Draw();
    // The number belongs to the composition, so the two canvases it reads are kept.
    EXPECT_EQ(painter->LastEffort().canvases, 1);
    EXPECT_THAT(Seen(10, 4), IsAbout(green));
    frame.quads[1].look.color = blue;
    Draw();
    // The quad is seen by the second view, so that canvas and the composition built on it are
    // drawn again, the first is not.
    EXPECT_EQ(painter->LastEffort().canvases, 2);

    frame.compositions[0].shader = "Nonsense";
    Draw();
    EXPECT_TRUE(log.Has("There is no shader \"Nonsense\"."));
    // This error was wanted; left in the log it would fail the test in the destructor.
    log.errors.clear();
}

TEST_F(PainterTest, ViewsShareACanvas) {
    frame.quads = {At(7, 4, 9, 5, {.color = red})};
    frame.views = {WholeView(), WholeView(), WholeView()};
    frame.views[1].area = {{.5f, 0}, {1, 1}};
    frame.views[1].halfHeight = 1;                  // wholly red
    frame.views[1].aspect = 1;
    frame.views[1].centre = {8.5f, 4.5f};
    // The view now spans x 8.1 to 8.9 and y 4.1 to 4.9, wholly inside the quad, so the right half
    // of the canvas is red up to its corner.
    frame.views[1].halfHeight = .4f;
    frame.views[2].area = {{0, 0}, {.25f, 1}};
    // Without a background the view doesn't wipe its area, so what the first view drew there
    // stays.
    frame.views[2].background.reset();
    frame.views[2].turn = 90;                       // what lay across stands upright
    frame.views[2].aspect = 1;
    Draw();
    EXPECT_THAT(Seen(12, 1), IsAbout(red));
    EXPECT_THAT(Seen(15.8f, 8.8f), IsAbout(red));
    EXPECT_THAT(Seen(7.4f, 4.5f), IsAbout(red));
    EXPECT_THAT(Seen(6, 4.5f), IsAbout(grey));
    // Turned, the quad's 2 units of width stand upright and reach from y = 3.5 to 5.5; lying it
    // would end at 5.
    EXPECT_THAT(Seen(2, 5.3f), IsAbout(red));
    EXPECT_THAT(Seen(2.9f, 4.5f), IsAbout(grey));
}

TEST_F(PainterTest, TilesLookAlikeNearAndFar) {
    // Stripes of red and green columns; one large blue tile covers the cells above and beside it.
    const std::vector<Painter::Tile> tiles{{Pictures().Add(Picture(32, 32, red))},
                                           {Pictures().Add(Picture(32, 32, green))},
                                           {Pictures().Add(Picture(96, 96, blue)), {{0, 0}, {3, 3}}}};
    constexpr int side = 80;
    std::vector<std::uint16_t> cells;
    // Cells are stored row by row from below. Columns 0 to 3 are red, 4 to 7 green and so on, and
    // from column 40 on there is nothing.
    for (int i = 0; i < side * side; ++i) cells.push_back(i % side < 40 ? i % side / 4 % 2 : Painter::TileLayer::noTile);
    // Row 4, column 2: the blue tile covers columns 2 to 4 and rows 4 to 6, over the stripes that
    // are there.
    cells[4 * side + 2] = 2;
    for (const float zoom : {1.f, 5.f}) {           // the second sees all 6,400 cells
        SCOPED_TRACE(zoom);
        frame.tileLayers = {{.tiles = tiles, .cells = cells, .width = side, .corner = {0, 0}, .right = {1 / zoom, 0}, .up = {0, 1 / zoom}}};
        frame.views[0].centre = Vec2{8, 4.5f};
        frame.quads = {At(1, 0, 2, 1, {.color = white})};
        Draw();
        EXPECT_THAT(Seen(3.5f / zoom, .4f), IsAbout(red));
        EXPECT_THAT(Seen(4.5f / zoom, .4f), IsAbout(green));
        EXPECT_THAT(Seen(3.5f / zoom, 6.5f / zoom), IsAbout(blue));
        EXPECT_THAT(Seen(1.5f, .5f), IsAbout(white)) << "quads lie above tiles of their rank";
        // Near, x = 15 is column 15, a green one. Far, a cell is a fifth of a unit and x = 15 is
        // column 75, which is empty.
        EXPECT_THAT(Seen(15, 8), IsAbout(zoom == 1 ? green : grey));
    }
    // The view now begins at y = 6 while the blue tile's cell is in row 4. The tile still reaches
    // up to 7, so leaving out cells beyond the view must allow for large tiles.
    frame.views[0].centre.y += 6;                   // the large tile's own cell is out of view
    frame.tileLayers[0].right = {1, 0};
    frame.tileLayers[0].up = {0, 1};
    Draw();
    EXPECT_THAT(Seen(3.5f, .7f), IsAbout(blue));
}

TEST_F(PainterTest, TheInterfaceIsDrawnPixelForPixel) {
    // Letters are shapes of one byte a pixel.
    const std::uint8_t shape[] = {255, 0, 128, 9, 0, 255, 0, 9};
    const Atlas::Region letter = Pictures().Add(Picture::Shape(3, 2, shape, 4));
    const auto at = [](float left, float lower, float right, float upper) { return Painter::CornersOf({{left, lower}, {right, upper}}); };
    frame.quads = {At(0, 0, 16, 9, {.color = red})};
    // The interface is measured in pixels from the lower left, not in units of the world.
    frame.interface = {{.corners = at(10, 10, 13, 12), .picture = letter, .look = {.color = blue}},
                       {.corners = at(20, 10, 40, 30), .look = {.color = green}, .clip = Box{{22, 12}, {30, 20}}},
                       {.corners = at(50, 10, 60, 20), .look = {.color = black}, .masking = Painter::Masking::Outside}};
    frame.interfaceMasks = {{at(52, 12, 56, 16)}};
    Draw();
    const Picture p = painter->Capture();
    const auto pixel = [&](int x, int y) { return p.At(x, p.height - 1 - y); };
    EXPECT_THAT(pixel(10, 11), IsAbout(blue));
    EXPECT_THAT(pixel(11, 11), IsAbout(red));
    // The byte 128 is about half opacity, so blue and the red below it mix evenly.
    EXPECT_THAT(pixel(12, 11), IsAbout(Color{.5f, 0, .5f}));
    EXPECT_THAT(pixel(11, 10), IsAbout(blue));
    EXPECT_THAT(pixel(13, 10), IsAbout(red));
    // The clip takes in its lower bound and leaves out its upper one: pixels 22 to 29 are green,
    // 30 is not.
    for (const auto& [x, color] : {std::pair{21, red}, {22, green}, {29, green}, {30, red}}) EXPECT_THAT(pixel(x, 15), IsAbout(color)) << x;
    EXPECT_THAT(pixel(25, 11), IsAbout(red));
    EXPECT_THAT(pixel(51, 14), IsAbout(black));
    EXPECT_THAT(pixel(53, 14), IsAbout(red)) << "the mask leaves a hole";
}

TEST_F(PainterTest, TheAtlasKeepsPicturesApart) {
    // Pictures of many sizes come and go; what is left shows what it did, and the room is used again.
    Atlas& atlas = Pictures();
    // The three remainders repeat together after 7 × 5 × 3 = 105 numbers, so 60 pictures all get
    // different colours.
    const auto colorOf = [](int i) { return Color{float(i % 7) / 6, float(i % 5) / 4, float(i % 3) / 2}; };
    std::vector<std::pair<Atlas::Region, int>> kept;
    int pages = 0;
    for (int round = 0; round < 6; ++round) {
        for (int i = 0; i < 60; ++i) kept.emplace_back(atlas.Add(Picture(20 + i * 37 % 200, 10 + i * 53 % 170, colorOf(i))), i);
        // Counted when 120 pictures are held, the most there ever are here. Each later round adds
        // 60 and removes 60, so more pages at the end would mean that freed room is not used
        // again.
        if (round == 1) pages = atlas.Pages();
        if (round == 0) continue;
        for (int i = 0; i < 60; ++i) atlas.Remove(kept[std::size_t(i)].first);
        kept.erase(kept.begin(), kept.begin() + 60);
    }
    EXPECT_EQ(atlas.Pages(), pages);
    const auto shows = [&](Atlas::Region region, Color color) {
        frame.quads = {{.corners = Painter::CornersOf({{0, 0}, {16, 9}}), .picture = region}};
        Draw();
        const Picture p = painter->Capture();
        // The points include the corners and edges, where a neighbour in the atlas would shine
        // through first.
        for (int y : {0, 18, 35}) for (int x : {0, 32, 63}) EXPECT_THAT(p.At(x, y), IsAbout(color));
    };
    for (std::size_t i = 0; i < kept.size(); i += 13) shows(kept[i].first, colorOf(kept[i].second));

    const Atlas::Region slot = kept.back().first;
    // The region stays valid while its picture and size change, so quads that hold it needn't be
    // told.
    atlas.Change(slot, Picture(33, 44, red));
    shows(slot, red);
    EXPECT_EQ(atlas.SizeOf(slot), (Vec2{33, 44}));
    atlas.Change(slot, Picture(33, 44, blue));      // the quad is the same, the picture is not
    shows(slot, blue);
    // The changed picture is among these, so slot now names a region that has been removed.
    for (const auto& [region, i] : kept) atlas.Remove(region);
    frame.quads = {{.corners = Painter::CornersOf({{0, 0}, {16, 9}}), .picture = slot}};
    Draw();
    EXPECT_THAT(Seen(8, 4), IsAbout(grey)) << "a removed picture shows nothing";
}

TEST_F(PainterTest, SheetsComeAndGoAsAWhole) {
    constexpr int columns = 9, count = 70;                      // more than one row of a page holds
    Picture picture(columns * 50, 8 * 30);
    const auto colorOf = [](int i) { return Color{float(i % 7) / 6, float(i % 5) / 4, float(i % 3) / 2}; };
    for (int i = 0; i < count; ++i)
        for (int y = 0; y < 30; ++y) for (int x = 0; x < 50; ++x) picture.Set(i % columns * 50 + x, i / columns * 30 + y, colorOf(i));
    // The sheet is cut once and added forty times, each time giving 70 regions of its own.
    const auto sheet = Atlas::Prepare(picture, 50, 30, count);
    std::vector<std::vector<Atlas::Region>> sheets;
    const int before = Pictures().Pages();
    for (int i = 0; i < 40; ++i) sheets.push_back(Pictures().Add(*sheet));
    EXPECT_GT(Pictures().Pages(), before);
    const auto looksRight = [&](const std::vector<Atlas::Region>& frames) {
        // 8 ends the picture's first row and 9 begins the second; 0 and 69 are the first and the
        // last.
        for (const int i : {0, 8, 9, 34, 35, 69}) {
            frame.quads = {At(0, 0, 16, 9)};
            frame.quads[0].picture = frames[std::size_t(i)];
            Draw();
            const Picture p = painter->Capture();
            for (int y : {0, 18, 35}) for (int x : {0, 32, 63}) EXPECT_THAT(p.At(x, y), IsAbout(colorOf(i))) << i;
        }
    };
    looksRight(sheets[0]);
    looksRight(sheets[39]);
    // All but the first sheet go, so the check below also shows that what stays is not harmed by
    // giving back pages.
    for (std::size_t i = 1; i < sheets.size(); ++i) for (const Atlas::Region region : sheets[i]) Pictures().Remove(region);
    // Pages left empty are given back here, not by Remove, so the count is compared after this
    // call.
    Pictures().KeepOnePageFree();
    EXPECT_EQ(Pictures().Pages(), before);
    looksRight(sheets[0]);
    for (const Atlas::Region region : sheets[0]) Pictures().Remove(region);
}

TEST_F(PainterTest, ShowsPicturesLargerThanAPage) {
    Picture wide(2200, 12, red);
    // On 64 pixels one pixel takes about 34 texels: green begins at x = 8 and blue at about 15.3.
    for (int x = 1100; x < 2200; ++x) for (int y = 0; y < 12; ++y) wide.Set(x, y, x < 2100 ? green : blue);
    const Atlas::Region region = Pictures().Add(wide);
    frame.quads = {At(0, 0, 16, 9)};
    frame.quads[0].picture = region;
    Draw();
    EXPECT_THAT(Seen(7.5f, 4), IsAbout(red));
    // Steps of .25 visit pixel after pixel, so a gap or a seam anywhere in the green is found.
    for (float x = 8.3f; x < 15; x += .25f) EXPECT_THAT(Seen(x, 4), IsAbout(green)) << x;
    EXPECT_THAT(Seen(15.7f, 4), IsAbout(blue));
    Pictures().Remove(region);
}
