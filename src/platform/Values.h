#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

// Points, colours and the arithmetic that the rules of the game count on: 32-bit floats, in the order written.

struct Vec2 {
    float x = 0, y = 0;
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Vec2 operator*(float f, Vec2 a) { return a * f; }
    friend constexpr Vec2 operator/(Vec2 a, float f) { return {a.x / f, a.y / f}; }
    constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    constexpr Vec2& operator-=(Vec2 b) { return *this = *this - b; }
    constexpr bool operator==(const Vec2&) const = default;
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vec3(Vec2 p, float z = 0) : x(p.x), y(p.y), z(z) {}
    constexpr operator Vec2() const { return {x, y}; }
    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend constexpr Vec3 operator*(float f, Vec3 a) { return a * f; }
    friend constexpr Vec3 operator/(Vec3 a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
    constexpr Vec3& operator-=(Vec3 b) { return *this = *this - b; }
    friend constexpr bool operator==(const Vec3& a, const Vec3& b) { return a.x == b.x && a.y == b.y && a.z == b.z; }
};

// A whole tile or cell.
struct Cell {
    int x = 0, y = 0, z = 0;
    constexpr bool operator==(const Cell&) const = default;
};

// Each part from 0 to 1, kept exactly as written: fades end on equality.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend constexpr Color operator*(Color c, float f) { return {c.r * f, c.g * f, c.b * f, c.a * f}; }
    friend constexpr Color operator*(Color c, Color d) { return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr bool operator==(const Color&) const = default;
};

// An upright rectangle by its lower left and upper right corner, edges included.
struct Box {
    Vec2 low, high;
    static constexpr Box Around(Vec2 centre, Vec2 size) { return {centre - size * 0.5f, centre + size * 0.5f}; }
    constexpr Vec2 Centre() const { return (low + high) * 0.5f; }
    constexpr Vec2 Size() const { return high - low; }
    constexpr bool Contains(Vec2 p) const { return p.x >= low.x && p.x <= high.x && p.y >= low.y && p.y <= high.y; }
    constexpr bool Touches(const Box& b) const { return low.x <= b.high.x && high.x >= b.low.x && low.y <= b.high.y && high.y >= b.low.y; }
    constexpr bool operator==(const Box&) const = default;
};

// A turn in space. Nearly everything turns about the z axis, which points at the viewer.
struct Turn {
    float x = 0, y = 0, z = 0, w = 1;
    static Turn Degrees(float aboutZ) { return Degrees({0, 0, aboutZ}); }
    static Turn Degrees(Vec3 angles);       // about z first, then x, then y
    Vec3 Angles() const;                    // the same, each from 0 up to, not including, 360
    friend Turn operator*(Turn a, Turn b);  // b first, then a
    Vec3 operator*(Vec3 p) const;
    Turn Back() const { return {-x, -y, -z, w}; }
    constexpr bool operator==(const Turn&) const = default;
};

// Rounding. A rule that only says "rounded" means HalfEven: 2.5 gives 2, 3.5 gives 4.
inline float HalfEven(float x) { return std::nearbyint(x); }
inline double HalfEven(double x) { return std::nearbyint(x); }
inline Vec2 HalfEven(Vec2 p) { return {HalfEven(p.x), HalfEven(p.y)}; }
inline float HalfAway(float x) { return std::round(x); }
inline Vec2 HalfAway(Vec2 p) { return {HalfAway(p.x), HalfAway(p.y)}; }
inline float Down(float x) { return std::floor(x); }
inline float TowardZero(float x) { return std::trunc(x); }

// An empty range gives its lower bound.
template <class T> constexpr T Clamp(T value, T low, T high) { return value < low || high < low ? low : high < value ? high : value; }

// Steps of at most `step` that land exactly on the target.
inline float MoveTowards(float from, float to, float step) { return std::abs(to - from) <= step ? to : from + (to > from ? step : -step); }
Vec2 MoveTowards(Vec2 from, Vec2 to, float step);
Vec3 MoveTowards(Vec3 from, Vec3 to, float step);

// `part` is kept within 0 and 1.
inline float Blend(float a, float b, float part) { return a + (b - a) * Clamp(part, 0.f, 1.f); }
inline Vec2 Blend(Vec2 a, Vec2 b, float part) { return a + (b - a) * Clamp(part, 0.f, 1.f); }
inline Vec3 Blend(Vec3 a, Vec3 b, float part) { return a + (b - a) * Clamp(part, 0.f, 1.f); }
Color Blend(Color a, Color b, float part);

inline float Length(Vec2 p) { return std::sqrt(p.x * p.x + p.y * p.y); }
inline float Length(Vec3 p) { return std::sqrt(p.x * p.x + p.y * p.y + p.z * p.z); }
inline float Distance(Vec2 a, Vec2 b) { return Length(a - b); }
inline float Distance(Vec3 a, Vec3 b) { return Length(a - b); }

// Two places are one when not even a hundred-thousandth lies between them.
inline bool SamePlace(Vec3 a, Vec3 b) { const Vec3 d = a - b; return d.x * d.x + d.y * d.y + d.z * d.z < 1e-10f; }
