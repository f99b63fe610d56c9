/*
 * Puts lines, points and areas to Queries and compares the hits with answers worked out
 * beforehand. Shapes and tile maps go in with an owner, a layer and a depth, and the number that
 * comes back is used to move, switch or remove them later. Small scenes reckoned by hand come
 * first, several of them through ExpectMet, which asks one question in several ways. The last test
 * changes a random scene thousands of times and checks the owners found against a second reckoning
 * in whole numbers.
 */
#include "platform/Queries.h"
#include <gtest/gtest.h>
#include <limits>
#include <random>

// Owners are names here, and a hit reads "door at 0.5".
static void* Named(const char* name) { return const_cast<char*>(name); }

// Works only for hits whose owner came from Named, since it reads the pointer as a C string.
static std::string Text(const Hit& hit) {
    char text[80];
    std::snprintf(text, sizeof text, "%s at %g", static_cast<const char*>(hit.owner), hit.part);
    return text;
}
static std::string Text(const std::optional<Hit>& hit) { return hit ? Text(*hit) : "none"; }
static std::string Text(const std::vector<Hit>& hits) {
    std::string text;
    for (const Hit& hit : hits) text += (text.empty() ? "" : ", ") + Text(hit);
    return text;
}

// none lies outside the 0 to 1 of a real part, so one float says both whether and where. hair is a
// power of two, so values such as 4.5 - hair are exact and the near misses don't hang on rounding.
static constexpr float none = -1, hair = 1 / 1024.f;

// Every question must give the same answer, there and back.
static void ExpectMet(const Queries& queries, Vec2 from, Vec2 to, float part) {
    // Expects a scene with a single shape or map, as All must return exactly one hit, even where
    // the line crosses several walls of a map.
    const auto hit = queries.First(from, to, Layers::all);
    EXPECT_FLOAT_EQ(hit ? hit->part : none, part);
    EXPECT_EQ(queries.All(from, to, Layers::all).size(), part == none ? 0 : 1);
    EXPECT_EQ(queries.IsBlocked(from, to, Layers::all), part != none);
    // Only IsBlocked is asked backwards: the part would differ from the other end, but whether
    // something is met must not.
    EXPECT_EQ(queries.IsBlocked(to, from, Layers::all), part != none);
}

TEST(Queries, EdgesAndCornersBelongToABox) {
    Queries queries;
    queries.Add(Named("box"), 0, Box::Around({5, 5}, {1, 1}), 0);
    struct Case { const char* when; Vec2 from, to; float part; };
    for (const Case& c : {
        // The box spans 4.5 to 5.5 both ways. From 2.5 to 6.5 the line is 4 long and reaches the
        // edge after 2, hence 0.5. A start inside or on the edge counts as 0.
        Case{"plain hit",                   {2.5f, 5},      {6.5f, 5},          0.5f},
        Case{"ends a hair before",          {2.5f, 5},      {4.5f - hair, 5},   none},
        Case{"ends on the edge",            {2.5f, 5},      {4.5f, 5},          1},
        Case{"starts inside and leaves",    {5, 5},         {9, 5},             0},
        Case{"stays inside",                {4.75f, 5},     {5.25f, 5},         0},
        Case{"starts on an edge, leaves",   {5.5f, 5},      {9, 5},             0},
        Case{"starts on a corner, leaves",  {5.5f, 5.5f},   {9, 9},             0},
        Case{"touches a corner",            {4, 5},         {5, 4},             0.5f},
        Case{"passes a hair from it",       {4, 5 - hair},  {5, 4 - hair},      none},
        Case{"runs along an edge",          {2.5f, 4.5f},   {6.5f, 4.5f},       0.5f},
        Case{"a hair beside the edge",      {2.5f, 4.5f - hair}, {6.5f, 4.5f - hair}, none},
        Case{"point inside",                {5, 5},         {5, 5},             0},
        Case{"point on a corner",           {4.5f, 5.5f},   {4.5f, 5.5f},       0},
        Case{"point a hair outside",        {5.5f + hair, 5}, {5.5f + hair, 5}, none},
    }) {
        SCOPED_TRACE(c.when);
        ExpectMet(queries, c.from, c.to, c.part);
    }
}

TEST(Queries, ShapesAreMetWhereTheyAre) {
    // hollow is an L, with its foot at y 4 to 5 and its upright at x 4 to 5. The line "across a
    // hollow" follows x + y = 13, a side of its convex hull, so taking the outline for convex
    // would give a false hit.
    const std::vector<Vec2> triangle{{4, 4}, {6, 4}, {5, 6}}, hollow{{4, 4}, {8, 4}, {8, 5}, {5, 5}, {5, 8}, {4, 8}};
    const std::vector<Vec2> mirrored(hollow.rbegin(), hollow.rend());
    const float nan = std::numeric_limits<float>::quiet_NaN();
    struct Case { const char* when; Shape shape; Vec2 from, to; float part; };
    for (const Case& c : {
        // The third line passes (4.5, 4.5), a corner of the circle's bounding box, but 0.71 from
        // the centre against a radius of 0.5. Shapes without area or with a corner that is not a
        // number must not be met, while a box with swapped corners counts as the box it spans.
        Case{"circle: touched in one point",    Shape::Circle({5, 5}, 0.5f), {4, 4.5f}, {6, 4.5f}, 0.5f},
        Case{"circle: from its rim outwards",   Shape::Circle({5, 5}, 0.5f), {5.5f, 5}, {7, 5}, 0},
        Case{"circle: past its box's corner",   Shape::Circle({5, 5}, 0.5f), {4, 5}, {5, 4}, none},
        Case{"triangle: along its side",        Shape::Polygon(triangle), {3, 4}, {7, 4}, 0.25f},
        Case{"triangle: just its tip",          Shape::Polygon(triangle), {3, 6}, {7, 6}, 0.5f},
        Case{"triangle: point beside its side", Shape::Polygon(triangle), {4.25f, 5}, {4.25f, 5}, none},
        Case{"across a hollow",                 Shape::Polygon(hollow), {6, 7}, {7, 6}, none},
        Case{"from a hollow to the foot",       Shape::Polygon(hollow), {6, 6}, {6, 4}, 0.5f},
        Case{"the same, wound the other way",   Shape::Polygon(mirrored), {6, 6}, {6, 4}, 0.5f},
        Case{"turned box: its corner",          Shape::Polygon({{5, 4}, {6, 5}, {5, 6}, {4, 5}}), {4, 4}, {4, 6}, 0.5f},
        Case{"box with its corners swapped",    Box{{6, 6}, {4, 4}}, {3, 5}, {7, 5}, 0.25f},
        Case{"box shrunk to a point",           Box{{5, 5}, {5, 5}}, {4, 5}, {6, 5}, none},
        Case{"box without height",              Box{{4, 5}, {6, 5}}, {5, 4}, {5, 6}, none},
        Case{"circle without radius",           Shape::Circle({5, 5}, 0), {4, 5}, {6, 5}, none},
        Case{"polygon on one line",             Shape::Polygon({{4, 4}, {5, 5}, {6, 6}}), {4, 6}, {6, 4}, none},
        Case{"polygon without corners",         Shape::Polygon({}), {-1, 0}, {1, 0}, none},
        Case{"polygon with a broken corner",    Shape::Polygon({{4, 4}, {6, 4}, {nan, 5}, {5, 6}}), {3, 4.5f}, {7, 4.5f}, none},
    }) {
        SCOPED_TRACE(c.when);
        Queries queries;
        queries.Add(Named("shape"), 0, c.shape, 0);
        ExpectMet(queries, c.from, c.to, c.part);
    }
}

TEST(Queries, ChangesCountAtOnce) {
    Queries queries;
    const int door = queries.Add(Named("door"), 3, Box::Around({5, 5}, {1, 1}), 0);
    const auto across = [&](float y, Layers layers = Layers::all) { return queries.IsBlocked({2, y}, {8, y}, layers); };
    EXPECT_TRUE(across(4.5f));
    queries.Switch(door, false);
    EXPECT_FALSE(across(5));
    // Moved while off: switching on must bring the door up at the new place, with nothing left at
    // the old one.
    queries.Place(door, Box::Around({5, 25}, {1, 1}), 0);
    queries.Switch(door, true);
    EXPECT_FALSE(across(5));
    EXPECT_TRUE(across(25));
    // The lower edge is now at 4.5 + hair, so the line at 4.5 misses. Even so small a shift must
    // count.
    queries.Place(door, Box::Around({5, 5 + hair}, {1, 1}), 0);
    EXPECT_FALSE(across(4.5f));
    EXPECT_TRUE(across(5, {1 << 3}));
    queries.SetLayer(door, 31);
    EXPECT_FALSE(across(5, {1 << 3}));
    EXPECT_FALSE(across(5, {}));
    EXPECT_TRUE(across(5, {1u << 31}));
    queries.Remove(door);
    EXPECT_FALSE(across(5));
    queries.Add(Named("gate"), 3, Box::Around({5, 5}, {1, 1}), 0);
    EXPECT_EQ(Text(queries.First(Vec2{5, 5}, Layers::all)), "gate at 0");
}

TEST(Queries, AllComeInOrderAndNearerToTheViewerFirst) {
    Queries queries;
    queries.Add(Named("post"), 0, Box{{4, 4}, {6, 6}}, 0);
    queries.Add(Named("gate"), 0, Box{{9, 4}, {11, 6}}, 0);
    queries.Add(Named("well"), 0, Shape::Circle({0, 5}, 1), 0);
    const int rug = queries.Add(Named("rug"), 0, Box{{4, -50}, {60, 50}}, 0);
    // The line is 20 long, and post and rug both begin at x = 4, so each is met at 4 / 20 = 0.2.
    // With equal part and depth, the one added first is expected first.
    EXPECT_EQ(Text(queries.All({0, 5}, {20, 5}, Layers::all)), "well at 0, post at 0.2, rug at 0.2, gate at 0.45");
    // The lower depth is nearer to the viewer. It decides between equal parts but doesn't outrank
    // distance, so the well stays ahead.
    queries.Place(rug, Box{{4, -50}, {60, 50}}, -1);
    EXPECT_EQ(Text(queries.All({0, 5}, {20, 5}, Layers::all)), "well at 0, rug at 0.2, post at 0.2, gate at 0.45");
    EXPECT_EQ(Text(queries.First({2, 5}, {6, 5}, Layers::all)), "rug at 0.5");
    // The third number is the map's depth. At a point every part is 0, so depth alone puts fog,
    // rug and post in order.
    const int fog = queries.AddTiles(Named("fog"), 0, {0, 0, -2});
    queries.SetWall(fog, {4, 4}, true);
    EXPECT_EQ(Text(queries.All(Vec2{5, 5}, Layers::all)), "fog at 0, rug at 0, post at 0");
    EXPECT_EQ(queries.Touching(Box{{-1, 4}, {4, 5}}, Layers::all), (std::vector{Named("fog"), Named("rug"), Named("post"), Named("well")}));
}

TEST(Queries, TileWallsFillTheirCells) {
    struct Case { const char* when; std::vector<Cell> walls; Vec2 from, to; float part; Cell cell; };
    for (const Case& c : {
        // Cell x spans x + 0.5 to x + 1.5 here. Wall 170 thus ends at 171.5, and a line from 200
        // to 0 meets it after 28.5 of 200, or 0.1425. In "between two rows", y = 6.5 is the shared
        // edge of rows 5 and 6, so both count and the nearer wall wins.
        Case{"met at its edge",             {{4, 6}},           {4, 7}, {6, 7}, 0.25f, {4, 6}},
        Case{"starts inside",               {{4, 6}},           {5, 7}, {9, 7}, 0, {4, 6}},
        Case{"no cutting of a corner",      {{4, 5}},           {4, 6}, {5, 7}, 0.5f, {4, 5}},
        Case{"beside it",                   {{4, 6}},           {4, 5}, {4, 9}, none, {}},
        Case{"first of a row, from afar",   {{4, 6}, {90, 6}, {170, 6}}, {200, 7}, {0, 7}, 0.1425f, {170, 6}},
        Case{"between two rows",            {{7, 5}, {5, 6}},   {3.5f, 6.5f}, {13.5f, 6.5f}, 0.2f, {5, 6}},
        Case{"left of and below the origin", {{-70, -3}, {90, 80}}, {-69, 0}, {-69, -4}, 0.375f, {-70, -3}},
    }) {
        SCOPED_TRACE(c.when);
        Queries queries;
        const int map = queries.AddTiles(Named("map"), 0, {0.5f, 0.5f});       // the tile centred on (5, 7) is cell (4, 6)
        for (Cell wall : c.walls) queries.SetWall(map, wall, true);
        ExpectMet(queries, c.from, c.to, c.part);
        if (const auto hit = queries.First(c.from, c.to, Layers::all)) EXPECT_EQ(hit->cell, c.cell);
        queries.PlaceTiles(map, {0.5f, 1000.5f});
        EXPECT_FALSE(queries.IsBlocked(c.from, c.to, Layers::all));
        // The map must be back in place first, or the last check would pass because of the
        // distance and say nothing about the cleared walls.
        queries.PlaceTiles(map, {0.5f, 0.5f});
        for (Cell wall : c.walls) queries.SetWall(map, wall, false);
        EXPECT_FALSE(queries.IsBlocked(c.from, c.to, Layers::all));
    }
}

// Whoever looks for the tile behind an edge asks whether the point is a whole or half number.
TEST(Queries, PointsOnEdgesAreExact) {
    Queries queries;
    const int fog = queries.AddTiles(Named("fog"), 0, {0.5f, 0.5f});
    for (int i = -30; i < 30; ++i) {
        // Row 9 has its lower edge at 9.5 and row -11 its upper edge at -9.5. The columns reach
        // from x = -29.5 to 30.5, so no line below slips past the side.
        queries.SetWall(fog, {i, 9}, true);
        queries.SetWall(fog, {i, -11}, true);
    }
    for (int x = -20; x <= 20; ++x)
        for (int up : {-1, 1}) {
            const auto hit = queries.First({0.1f, 0.3f}, {x + 0.1f, up * 17.f}, Layers::all);
            ASSERT_TRUE(hit);
            // Compared exactly: a part such as 9.2 / 16.7 has no exact float, and a point reckoned
            // from it could land just beside 9.5.
            EXPECT_EQ(hit->point.y, up * 9.5f);
        }
}

// Where a place is called open, no line within it may be met; and the open field must be called so.
TEST(Queries, NothingIsMetWhereAPlaceIsOpen) {
    std::mt19937 random(5);
    // Steps of a sixteenth, from 0 up to but not including most: below(2) ends at 1.9375.
    const auto below = [&](int most) { return float(random() % unsigned(most * 16)) / 16; };
    Queries queries;
    const int map = queries.AddTiles(Named("map"), 0, {0.5f, 0.5f});
    for (int i = 0; i < 60; ++i) queries.SetWall(map, {int(below(100)), int(below(100))}, true);
    for (int i = 0; i < 60; ++i) {
        const Vec2 place{below(100), below(100)};
        if (i % 2) queries.Add(Named("box"), 1, Box::Around(place, {below(3), below(3)}), 0);
        else queries.Add(Named("disc"), 1, Shape::Circle(place, below(2)), 0);
    }
    int open = 0;
    for (int i = 0; i < 3000; ++i) {
        const Box place = Box::Around({std::round(below(100)), std::round(below(100))}, {2, 2});
        // A "not open" isn't checked further; only the count after the loop keeps IsOpen from
        // saying it too freely.
        if (!queries.IsOpen(place, Layers::all)) continue;
        ++open;
        for (int k = 0; k < 20; ++k)
            ASSERT_FALSE(queries.IsBlocked(place.low + Vec2{below(2), below(2)}, k < 10 ? place.Centre() : place.high, Layers::all));
    }
    EXPECT_GT(open, 1500);
    // 4 is the bit of layer 2, while this scene uses layers 0 and 1.
    EXPECT_TRUE(queries.IsOpen(Box{{0, 0}, {100, 100}}, Layers{4})) << "other layers don't count";
}

TEST(Queries, LinesToNowhereAndFarAway) {
    Queries queries;
    const float nan = std::numeric_limits<float>::quiet_NaN(), infinity = std::numeric_limits<float>::infinity();
    queries.Add(Named("sea"), 0, Box{{-5000, -5000}, {5000, -10}}, 0);
    queries.Add(Named("isle"), 0, Shape::Circle({3000, 0}, 1), 0);
    const int lost = queries.AddTiles(Named("lost"), 0, {nan, 0});
    queries.SetWall(lost, {0, 0}, true);
    // The other end, (0, -20), lies in the sea, so a usable line would be met. An end that is not
    // a number, infinite or as far off as -1e30 must void the whole line.
    for (Vec2 end : {Vec2{nan, 0}, Vec2{0, infinity}, Vec2{-infinity, nan}, Vec2{0, -1e30f}}) {
        EXPECT_FALSE(queries.IsBlocked({0, -20}, end, Layers::all));
        EXPECT_FALSE(queries.First(end, {0, -20}, Layers::all));
        EXPECT_TRUE(queries.All(end, Layers::all).empty());
    }
    EXPECT_EQ(Text(queries.All({-1000, 0}, {7000, 0}, Layers::all)), "isle at 0.499875");
    EXPECT_EQ(Text(queries.First({4999, 5}, {4999, -25}, Layers::all)), "sea at 0.5");
    EXPECT_EQ(Text(queries.First(Vec2{3000, 1}, Layers::all)), "isle at 0");
}

TEST(Queries, AreasTouch) {
    const Shape box = Box{{4, 4}, {6, 6}}, disc = Shape::Circle({5, 5}, 1), wedge = Shape::Polygon({{4, 4}, {8, 4}, {4, 8}});
    struct Case { const char* when; Shape one, other; bool touch; };
    for (const Case& c : {
        // The slanted side of wedge follows x + y = 12, so a box starting at (7, 7) misses it
        // though it lies within the wedge's bounding box, and one starting at (6, 6) touches. The
        // two circles whose boxes touch are 2.47 apart, more than their radii together.
        Case{"boxes at a corner",           box, Box{{6, 6}, {7, 7}}, true},
        Case{"box in a box",                box, Box{{4.5f, 4.5f}, {5, 5}}, true},
        Case{"circles at a point",          disc, Shape::Circle({7, 5}, 1), true},
        Case{"circles whose boxes touch",   disc, Shape::Circle({6.75f, 6.75f}, 1), false},
        Case{"circle in a box's corner",    disc, Box{{5.75f, 5.75f}, {7, 7}}, false},
        Case{"circle within a wedge",       wedge, Shape::Circle({5, 5}, 0.25f), true},
        Case{"wedge within a circle",       wedge, Shape::Circle({5, 5}, 9), true},
        Case{"wedge and box before it",     wedge, Box{{7, 7}, {8, 8}}, false},
        Case{"wedge and box on its side",   wedge, Box{{6, 6}, {8, 8}}, true},
        Case{"nothing",                     box, Box{{5, 5}, {5, 5}}, false},
    }) {
        SCOPED_TRACE(c.when);
        EXPECT_EQ(c.one.Touches(c.other), c.touch);
        EXPECT_EQ(c.other.Touches(c.one), c.touch);
    }

    Queries queries;
    const int fog = queries.AddTiles(Named("fog"), 0, {0.5f, 0.5f});
    for (int y = 0; y < 9; ++y)
        for (int x = 0; x < 9; ++x) queries.SetWall(fog, {x, y}, x != 4);
    // The box spans x 5.025 to 5.975 and y 4.525 to 5.475, which is columns 4 and 5 of row 4.
    // Column 4 has no walls, so (5, 4) is left.
    EXPECT_EQ(queries.WallsTouching(fog, Box::Around({5.5f, 5}, {0.95f, 0.95f})), (std::vector<Cell>{{5, 4}}));
    EXPECT_EQ(queries.WallsTouching(fog, Shape::Circle({4.5f, 4.5f}, 0.25f)), (std::vector<Cell>{{3, 3}, {3, 4}}));
}

// Whole-number arithmetic leaves no doubt about who touches whom. Places lie on a coarse raster, so that touches are common.
namespace exact {
struct Point { int x, y; };
struct Figure { std::vector<Point> corners; Point centre{}; int radius = 0; };      // convex and counter-clockwise, or a circle

// Twice the signed area of the triangle a, b, p: positive when p lies left of the way from a to b,
// 0 when on that line. (0, 0), (4, 0) and (1, 2) give 8.
int Side(Point a, Point b, Point p) { return (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x); }
bool IsBetween(Point a, Point b, Point p) {
    return !Side(a, b, p) && std::min(a.x, b.x) <= p.x && p.x <= std::max(a.x, b.x) && std::min(a.y, b.y) <= p.y && p.y <= std::max(a.y, b.y);
}
bool AreOpposite(int a, int b) { return (a < 0 && b > 0) || (a > 0 && b < 0); }
// Strictly opposite sides mean a true crossing; touches at an end and overlaps along one line are
// left to IsBetween. This also covers a equal to b, a single point lying on c to d.
bool Cross(Point a, Point b, Point c, Point d) {
    return (AreOpposite(Side(a, b, c), Side(a, b, d)) && AreOpposite(Side(c, d, a), Side(c, d, b))) ||
           IsBetween(a, b, c) || IsBetween(a, b, d) || IsBetween(c, d, a) || IsBetween(c, d, b);
}
bool IsMet(const Figure& f, Point a, Point b) {
    if (f.radius) {
        const auto square = [](Point p, Point q) { return (p.x - q.x) * (p.x - q.x) + (p.y - q.y) * (p.y - q.y); };
        // The foot of the perpendicular must fall between the ends, and the squared distance to
        // the line, off * off / length, is compared without dividing. From (0, 0) to (8, 0) with
        // centre (4, 3) and radius 3, 24 * 24 equals 9 * 64: a touch.
        const int reach = f.radius * f.radius, length = square(a, b), along = (b.x - a.x) * (f.centre.x - a.x) + (b.y - a.y) * (f.centre.y - a.y);
        const std::int64_t off = Side(a, b, f.centre);
        return square(f.centre, a) <= reach || square(f.centre, b) <= reach ||
               (along > 0 && along < length && off * off <= std::int64_t(reach) * length);
    }
    // With no side crossed, the line is wholly in or wholly out, so testing a is enough. Being
    // left of every side means inside only for convex, counter-clockwise corners. A figure without
    // corners would count as met, so empty walls are skipped before the call.
    bool isInside = true;
    for (std::size_t i = 0; i < f.corners.size(); ++i) {
        const Point c = f.corners[i], d = f.corners[(i + 1) % f.corners.size()];
        if (Cross(a, b, c, d)) return true;
        isInside &= Side(c, d, a) > 0;
    }
    return isInside;
}
}

TEST(Queries, AgreeWithWholeNumbersThroughAllChanges) {
    constexpr int raster = 4, span = 14 * raster, shapes = 12, mapSize = 14;
    std::mt19937 stream(7);
    const auto below = [&](int n) { return int(stream() % unsigned(n)); };
    const auto anywhere = [&] { return exact::Point{below(span), below(span)}; };
    // Quarters with these offsets are exact in a float, so both reckonings see the same places.
    const auto place = [](exact::Point p) { return Vec2{p.x / float(raster) - 5, p.y / float(raster) + 250}; };

    struct Thing { exact::Figure figure; int number = -1; bool isOn = true; };
    // Sized once and not grown, since the addresses of its elements serve as owners.
    std::vector<Thing> things(shapes);
    Queries queries;
    struct Map { exact::Point corner; int number = -1; std::vector<exact::Figure> walls{mapSize * mapSize}; };
    // The second map sits half a cell to the left and a quarter up, so walls of the two can
    // overlap but their edges don't coincide.
    Map maps[] = {{{0, 0}}, {{-2, 1}}};
    for (Map& map : maps) map.number = queries.AddTiles(&map, 0, place(map.corner));

    const auto reshape = [&](Thing& thing) {
        const exact::Point a = anywhere(), side{1 + below(8), below(8)};
        // An old radius has to go, as IsMet takes any figure with a radius for a circle.
        thing.figure = {};
        // For the triangle, side is turned a quarter to the left: (3, 1) gives (-1, 3), which
        // keeps the corners counter-clockwise. side.x is at least 1 and the box adds 1 to its
        // height, so no figure is flat.
        if (const int kind = below(3); kind == 0) {
            thing.figure = {{}, a, 1 + below(6)};
            return Shape::Circle(place(a), thing.figure.radius / float(raster));
        } else if (kind == 1) thing.figure.corners = {a, {a.x + side.x, a.y + side.y}, {a.x - side.y, a.y + side.x}};
        else thing.figure.corners = {a, {a.x + side.x, a.y}, {a.x + side.x, a.y + side.y + 1}, {a.x, a.y + side.y + 1}};
        std::vector<Vec2> corners;
        for (exact::Point p : thing.figure.corners) corners.push_back(place(p));
        return Shape::Polygon(corners);
    };

    for (int round = 0; round < 4000; ++round) {
        Thing& thing = things[below(shapes)];
        if (thing.number < 0) {
            thing.number = queries.Add(&thing, 1, reshape(thing), 0);
            thing.isOn = true;
        } else if (const int change = below(8); change == 0) {
            queries.Remove(thing.number);
            thing.number = -1;
        } else if (change < 4) queries.Switch(thing.number, thing.isOn = !thing.isOn);
        else queries.Place(thing.number, reshape(thing), 0);

        Map& map = maps[round % 2];
        const int x = below(mapSize), y = below(mapSize), left = map.corner.x + x * raster, low = map.corner.y + y * raster;
        exact::Figure& wall = map.walls[y * mapSize + x];
        // A wall that is picked is always cleared and an empty cell filled once in 8 times, so the
        // walls stay sparse.
        if (below(8) || !wall.corners.empty()) wall = {};
        else wall.corners = {{left, low}, {left + raster, low}, {left + raster, low + raster}, {left, low + raster}};
        queries.SetWall(map.number, {x, y}, !wall.corners.empty());

        for (int cast = 0; cast < 8; ++cast) {
            const exact::Point a = anywhere(), b = cast ? anywhere() : a;
            const Vec2 from = place(a), to = place(b);
            std::vector<void*> due, met;
            for (Thing& t : things)
                if (t.number >= 0 && t.isOn && IsMet(t.figure, a, b)) due.push_back(&t);
            // A map is due once, however many of its walls are met.
            for (Map& m : maps)
                if (std::any_of(m.walls.begin(), m.walls.end(), [&](const auto& w) { return !w.corners.empty() && IsMet(w, a, b); }))
                    due.push_back(&m);
            const std::vector<Hit> all = queries.All(from, to, Layers::all);
            for (const Hit& hit : all) met.push_back(hit.owner);
            // All goes by distance, not by address, so both lists are sorted before comparing. An
            // owner reported twice would fail too.
            std::sort(due.begin(), due.end());
            std::sort(met.begin(), met.end());
            ASSERT_EQ(met, due) << "round " << round << ": " << from.x << ", " << from.y << " to " << to.x << ", " << to.y;

            const auto first = queries.First(from, to, Layers::all);
            ASSERT_EQ(queries.IsBlocked(from, to, Layers::all), !due.empty());
            ASSERT_EQ(first.has_value(), !due.empty());
            if (!first) continue;
            ASSERT_EQ(first->owner, all[0].owner);
            ASSERT_EQ(first->part, all[0].part);
            // Nothing stands before the first.
            if (first->part > 0.01f) ASSERT_FALSE(queries.IsBlocked(from, Segment(from, to).At(first->part - 0.01), Layers::all));
        }
    }
}
