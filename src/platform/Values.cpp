/*
 * Calculates turns as quaternions, and steps and blends of points and colours. Turn::Degrees
 * builds a turn from three angles, and Turn::Angles takes it apart by the same order of axes.
 */
#include "platform/Values.h"
#include <numbers>

constexpr float degree = std::numbers::pi_v<float> / 180;

Turn operator*(Turn a, Turn b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
            a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
            a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w,
            a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vec3 Turn::operator*(Vec3 p) const {
    const Vec3 axis{x, y, z};
    const auto cross = [](Vec3 a, Vec3 b) { return Vec3{a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; };
    // The short form of turn * p * turn.Back(); it holds only for a turn of length 1.
    const Vec3 t = cross(axis, p) * 2;
    return p + t * w + cross(axis, t);
}

Turn Turn::Degrees(Vec3 angles) {
    const auto about = [](float angle, float x, float y, float z) {
        const float half = angle * degree / 2, s = std::sin(half);
        return Turn{x * s, y * s, z * s, std::cos(half)};
    };
    // The rightmost acts first. Another order would no longer fit the formulas in Angles.
    return about(angles.y, 0, 1, 0) * about(angles.x, 1, 0, 0) * about(angles.z, 0, 0, 1);
}

Vec3 Turn::Angles() const {
    const auto positive = [](float radians) {
        const float angle = std::fmod(radians / degree, 360.f);
        // A tiny negative angle plus 360 rounds to 360 itself, which must read as 0.
        return angle < 0 ? (angle + 360 >= 360 ? 0 : angle + 360) : angle;
    };
    // Rounding can carry this slightly past 1, where asin gives no number.
    const float sine = Clamp(2 * (w * x - y * z), -1.f, 1.f);
    if (std::abs(sine) > 0.99999f)      // looking straight up or down, only one of the other two is left
        return {positive(std::asin(sine)), positive(2 * std::atan2(y, w)), 0};
    return {positive(std::asin(sine)),
            positive(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
            positive(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

Vec3 MoveTowards(Vec3 from, Vec3 to, float step) {
    const Vec3 way = to - from;
    const float length = Length(way);
    // Length 0 has its own test because a negative step gets past the first one and would divide
    // by it.
    return length <= step || length == 0 ? to : from + way / length * step;
}

Vec2 MoveTowards(Vec2 from, Vec2 to, float step) { return MoveTowards(Vec3(from), Vec3(to), step); }

Color Blend(Color a, Color b, float part) {
    return {Blend(a.r, b.r, part), Blend(a.g, b.g, part), Blend(a.b, b.b, part), Blend(a.a, b.a, part)};
}
