#pragma once
#include "platform/Values.h"
#include <algorithm>
#include <optional>
#include <vector>

// Nothing stands, and nothing is met, farther out than this. That goes for coordinates that are no numbers, too.
inline bool IsInWorld(Vec2 p) {
    constexpr float end = 1 << 29;
    return std::abs(p.x) <= end && std::abs(p.y) <= end;
}

// The straight way between two points. Kept in double, where differences and products of coordinates are exact: whether it
// just touches something or just misses it is never a matter of luck.
struct Segment {
    double x = 0, y = 0, endX = 0, endY = 0;
    Segment(double x, double y, double endX, double endY) : x(x), y(y), endX(endX), endY(endY) {}
    Segment(Vec2 from, Vec2 to) : Segment(from.x, from.y, to.x, to.y) {}

    Vec2 At(double part) const { return {float(x + (endX - x) * part), float(y + (endY - y) * part)}; }
    // Above 0 for a point on the left, below 0 for one on the right, 0 on the line or its continuation.
    double Side(double px, double py) const { return (endX - x) * (py - y) - (endY - y) * (px - x); }
    bool Touches(double left, double low, double right, double high) const;
    // At which part of the way, from 0 to 1, it reaches a rectangle that it touches.
    double PartTo(double left, double low, double right, double high) const;
};

// What a collider covers in the world, edges and corners included: an upright box, a circle or a polygon.
// Without area, or with a corner out of the world, it covers nothing.
class Shape {
public:
    Shape() = default;
    Shape(const Box& box);
    static Shape Circle(Vec2 centre, float radius);
    static Shape Polygon(std::vector<Vec2> corners);        // in order, either way round; hollows are fine

    const Box& Bounds() const { return bounds_; }
    bool HasArea() const { return kind_ != Kind::nothing; }
    bool Contains(Vec2 point) const { return Covers(point.x, point.y); }
    bool Touches(const Shape& other) const;
    // At which part of the way it is met: 0 when the way starts inside, none when it misses.
    std::optional<double> MetAt(const Segment& way) const;

private:
    enum class Kind : std::uint8_t { nothing, box, circle, polygon };
    bool Covers(double x, double y) const;
    std::optional<double> CircleMetAt(const Segment& way) const;
    std::optional<double> PolygonMetAt(const Segment& way) const;

    Box bounds_;
    Kind kind_ = Kind::nothing;
    float radius_ = 0;              // of a circle
    Vec2 centre_;
    std::vector<Vec2> ring_;        // of a polygon: its corners, the first once more at the end
};

inline bool Segment::Touches(double left, double low, double right, double high) const {
    if (std::max(x, endX) < left || std::min(x, endX) > right || std::max(y, endY) < low || std::min(y, endY) > high) return false;
    // It passes by when the two corners farthest off the line lie on the same side of it.
    const bool rises = (endX >= x) == (endY >= y);
    const double upper = Side(rises ? left : right, high), lower = Side(rises ? right : left, low);
    return !((upper > 0 && lower > 0) || (upper < 0 && lower < 0));
}

inline double Segment::PartTo(double left, double low, double right, double high) const {
    double part = 0;
    if (x < left) part = (left - x) / (endX - x);
    else if (x > right) part = (right - x) / (endX - x);
    if (y < low) part = std::max(part, (low - y) / (endY - y));
    else if (y > high) part = std::max(part, (high - y) / (endY - y));
    return std::min(part, 1.0);
}

inline std::optional<double> Shape::MetAt(const Segment& way) const {
    if (kind_ == Kind::circle) return CircleMetAt(way);
    if (kind_ == Kind::nothing || !way.Touches(bounds_.low.x, bounds_.low.y, bounds_.high.x, bounds_.high.y)) return {};
    if (kind_ == Kind::polygon) return PolygonMetAt(way);
    return way.PartTo(bounds_.low.x, bounds_.low.y, bounds_.high.x, bounds_.high.y);
}
