/*
 * Tells whether boxes, circles and polygons cover a point or touch each other, and where a way
 * first meets a circle or polygon. The makers sort their input into the simplest kind that fits,
 * and what has no area or leaves the world becomes nothing. The tests compare bounds first where
 * they can, then go by the kind. A point on the border is covered, and a meeting is given as a
 * part of the way from 0 to 1, or empty if there is none.
 */
#include "platform/Shapes.h"
#include <span>

// Strictly on the same side. A 0 lies on the line and counts as apart from nothing, so mere
// touching is still found.
static bool AreApart(double side, double otherSide) { return (side > 0 && otherSide > 0) || (side < 0 && otherSide < 0); }

Shape::Shape(const Box& box) {
    // A mirrored object hands its box over with the corners swapped.
    const auto [left, right] = std::minmax({box.low.x, box.high.x});
    const auto [low, high] = std::minmax({box.low.y, box.high.y});
    bounds_ = {{left, low}, {right, high}};
    if (IsInWorld(box.low) && IsInWorld(box.high) && left < right && low < high) kind_ = Kind::box;
}

Shape Shape::Circle(Vec2 centre, float radius) {
    Shape shape = Box{centre - Vec2{radius, radius}, centre + Vec2{radius, radius}};
    // The box has already judged the size: with radius 0 it has no area, and the shape does not
    // become a circle. A radius of -2 gives the same circle as 2, as the box sorts its corners and
    // the radius loses its sign.
    if (shape.HasArea()) shape.kind_ = Kind::circle;
    shape.centre_ = centre;
    shape.radius_ = std::abs(radius);
    return shape;
}

// Tries both ways round, with the first edge upright or level. The comparison is exact, so a box
// turned even slightly stays a polygon.
static bool IsUprightBox(std::span<const Vec2> c) {
    return c.size() == 4 && ((c[0].x == c[1].x && c[1].y == c[2].y && c[2].x == c[3].x && c[3].y == c[0].y) ||
                             (c[0].y == c[1].y && c[1].x == c[2].x && c[2].y == c[3].y && c[3].x == c[0].x));
}

static bool AreOnOneLine(std::span<const Vec2> corners) {
    const auto second = std::find_if(corners.begin(), corners.end(), [&](Vec2 c) { return c != corners[0]; });
    // If all corners are equal, `second` is the end, but then the range is empty and it is never
    // read; the answer is true.
    return std::all_of(second, corners.end(), [&](Vec2 c) { return Segment(corners[0], *second).Side(c.x, c.y) == 0; });
}

Shape Shape::Polygon(std::vector<Vec2> corners) {
    if (corners.empty()) return {};
    Box bounds{corners[0], corners[0]};
    for (Vec2 c : corners)
        bounds = {{std::min(bounds.low.x, c.x), std::min(bounds.low.y, c.y)}, {std::max(bounds.high.x, c.x), std::max(bounds.high.y, c.y)}};
    Shape shape = bounds;
    // Bounds alone would not show this: a slanting line from (0, 0) to (2, 2) has bounds with an
    // area, yet covers none.
    if (!std::all_of(corners.begin(), corners.end(), IsInWorld) || AreOnOneLine(corners)) shape.kind_ = Kind::nothing;
    if (!shape.HasArea() || IsUprightBox(corners)) return shape;
    shape.kind_ = Kind::polygon;
    shape.ring_ = std::move(corners);
    // Repeating the first corner lets the loops take each edge as i - 1 to i, the closing one
    // included.
    shape.ring_.push_back(shape.ring_[0]);
    return shape;
}

bool Shape::Covers(double x, double y) const {
    if (kind_ == Kind::nothing) return false;
    if (kind_ == Kind::circle) {
        const double dx = x - centre_.x, dy = y - centre_.y;
        return dx * dx + dy * dy <= double(radius_) * radius_;
    }
    if (x < bounds_.low.x || x > bounds_.high.x || y < bounds_.low.y || y > bounds_.high.y) return false;
    if (kind_ == Kind::box) return true;
    // Inside is where a ray to the side crosses an odd number of edges.
    bool isInside = false;
    for (std::size_t i = 1; i < ring_.size(); ++i) {
        const Segment edge(ring_[i - 1], ring_[i]);
        const double side = edge.Side(x, y);
        if (side == 0 && edge.Touches(x, y, x, y)) return true;
        // The one-sided comparison counts a corner at the ray's height once. With y = 5, an edge
        // from 0 to 5 is not crossed but the next, from 5 to 10, is. Level edges never count.
        if ((edge.y > y) != (edge.endY > y) && (side > 0) == (edge.endY > edge.y)) isInside = !isInside;
    }
    return isInside;
}

bool Shape::Touches(const Shape& other) const {
    if (!HasArea() || !other.HasArea() || !bounds_.Touches(other.bounds_)) return false;
    if (kind_ == Kind::box && other.kind_ == Kind::box) return true;
    if (kind_ == Kind::circle) {
        // Swaps at most once, since the other shape is no circle; below here this one is a box or
        // a polygon.
        if (other.kind_ != Kind::circle) return other.Touches(*this);
        const double dx = double(other.centre_.x) - centre_.x, dy = double(other.centre_.y) - centre_.y, reach = double(radius_) + other.radius_;
        return dx * dx + dy * dy <= reach * reach;
    }
    // Either an edge meets the other shape, or the other lies wholly inside.
    const auto& [low, high] = bounds_;
    const Vec2 corners[] = {low, {high.x, low.y}, high, {low.x, high.y}, low};
    const std::span<const Vec2> ring = kind_ == Kind::box ? std::span<const Vec2>(corners) : ring_;
    for (std::size_t i = 1; i < ring.size(); ++i)
        if (other.MetAt({ring[i - 1], ring[i]})) return true;
    // With no edge met, the other shape is wholly inside or wholly outside, so a single point of
    // it decides.
    return Contains(other.kind_ == Kind::circle ? other.centre_ : other.kind_ == Kind::box ? other.bounds_.low : other.ring_[0]);
}

// Solves for the nearer crossing, with `length` being the square of the way's length. From (0, 0)
// to (10, 0) with centre (5, 0) and radius 3: length 100, along 50, off 0, room 900, so the part
// is (50 - 30) / 100 = 0.2, at x = 2.
std::optional<double> Shape::CircleMetAt(const Segment& way) const {
    if (Covers(way.x, way.y)) return 0;
    const double dx = way.endX - way.x, dy = way.endY - way.y, toX = centre_.x - way.x, toY = centre_.y - way.y;
    const double length = dx * dx + dy * dy, along = dx * toX + dy * toY, off = dx * toY - dy * toX;
    const double room = double(radius_) * radius_ * length - off * off;     // 0: the line just touches
    // Also catches a way of no length, where `along` is 0, before the division by it.
    if (along <= 0 || room < 0) return {};
    const double part = (along - std::sqrt(room)) / length;
    if (part > 1) return {};
    return std::max(part, 0.0);
}

std::optional<double> Shape::PolygonMetAt(const Segment& way) const {
    if (Covers(way.x, way.y)) return 0;
    const double dx = way.endX - way.x, dy = way.endY - way.y, length = dx * dx + dy * dy;
    if (length == 0) return {};
    // Beyond any real part, so it stands for nothing met.
    double nearest = 2;
    for (std::size_t i = 1; i < ring_.size(); ++i) {
        const Segment edge(ring_[i - 1], ring_[i]);
        if (AreApart(way.Side(edge.x, edge.y), way.Side(edge.endX, edge.endY))) continue;
        const double start = edge.Side(way.x, way.y), end = edge.Side(way.endX, way.endY);
        if (AreApart(start, end)) continue;
        // The sides shrink evenly along the way: 3 at the start and -1 at the end meet at 3 / 4 =
        // 0.75.
        if (start != end) nearest = std::min(nearest, start / (start - end));
        else {      // along the edge: both its ends lie ahead, or both behind
            const double one = ((edge.x - way.x) * dx + (edge.y - way.y) * dy) / length;
            const double other = ((edge.endX - way.x) * dx + (edge.endY - way.y) * dy) / length;
            // Testing one end is enough: an edge reaching across the start would have covered it,
            // and that has returned 0 above.
            if (one >= 0) nearest = std::min({nearest, one, other});
        }
    }
    if (nearest > 1) return {};
    return nearest;
}
