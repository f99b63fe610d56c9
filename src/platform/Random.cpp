#include "platform/Random.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <random>
#include <utility>

static std::mt19937_64 stream{std::random_device{}()};
static std::deque<double> scripted;

// The library's own distributions differ from system to system; the same seed shall mean the same game everywhere.
static std::uint64_t Below(std::uint64_t count) {
    const std::uint64_t rest = -count % count;      // so many draws would favour the low results
    std::uint64_t draw;
    do draw = stream(); while (draw < rest);
    return draw % count;
}

static double Scripted(double low, double high, bool isWhole) {
    const double draw = scripted.front();
    scripted.pop_front();
    if (draw >= low && draw <= high && (!isWhole || draw == std::floor(draw))) return draw;
    std::fprintf(stderr, "The scripted draw %g does not fit: asked was a %s number from %g to %g.\n", draw, isWhole ? "whole" : "real", low, high);
    std::abort();
}

int Random::Whole(int a, int b) {
    if (b < a) std::swap(a, b);
    const std::int64_t last = std::max<std::int64_t>(a, std::int64_t(b) - 1);
    if (!scripted.empty()) return int(Scripted(a, double(last), true));
    return int(a + std::int64_t(Below(std::uint64_t(last - a + 1))));
}

float Random::Real(float a, float b) {
    if (b < a) std::swap(a, b);
    if (!scripted.empty()) return float(Scripted(a, b, false));
    constexpr std::uint64_t steps = 1 << 24;        // as fine as a float from 0 to 1 can be
    const double part = double(Below(steps + 1)) / steps;
    return std::clamp(float(a + (double(b) - a) * part), a, b);
}

void Random::Seed(std::uint64_t seed) {
    stream.seed(seed);
    scripted.clear();
}

void Random::Next(std::initializer_list<double> draws) { scripted.insert(scripted.end(), draws); }
int Random::DrawsLeft() { return int(scripted.size()); }

// ---- For the eye and the ear

static std::minstd_rand glimmer{std::random_device{}()};

static double Share() { return double(glimmer() - std::minstd_rand::min()) / double(std::minstd_rand::max() - std::minstd_rand::min() + 1.); }
int Chance::Whole(int a, int b) { return a + int(Share() * std::max(b - a, 1)); }
float Chance::Real(float a, float b) { return float(a + (double(b) - a) * Share()); }
