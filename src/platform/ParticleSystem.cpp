/*
 * Emits, moves and ages small particles in steps of time. Update passes one frame and Simulate
 * many short slices, both through Advance, which first moves and drops what is out and then, while
 * playing, turns the rate into new particles. Emit draws their values from the random state that
 * Start seeds, so Start has to come before the first of them.
 */
#include "platform/ParticleSystem.h"
#include <numbers>

DESCRIBE(ParticleSystem, Play, Stop, Clear);

float ParticleSystem::AuthoredRate() const { return rateCurve.Count() > 0 ? rateCurve[0].y : rate; }

void ParticleSystem::Start() {
    // Never zero: the shifts and xors in Between would turn a zero into zero for ever.
    chance_ = std::uint32_t(std::uintptr_t(this) >> 4) | 1;
    if (!playsAtStart || isPlaying_) return;
    Play();
    if (prewarm && loops) Simulate(duration);
}

void ParticleSystem::Play() {
    if (std::exchange(isPlaying_, true)) return;
    time_ = owed_ = 0;
}

void ParticleSystem::Stop() { isPlaying_ = false; }

void ParticleSystem::Clear() { particles_.clear(); }

// 0.12 seconds pass as 0.05, 0.05 and 0.02, so that new particles start at different times.
void ParticleSystem::Simulate(float seconds) { for (; seconds > 0; seconds -= 0.05f) Advance(std::min(seconds, 0.05f)); }

void ParticleSystem::Update() { Advance(Time::frame); }

static float OnCurve(const List<Vec2>& curve, float time) {
    for (int i = 1; i < curve.Count(); ++i)
        if (time < curve[i].x) return Blend(curve[i - 1].y, curve[i].y, (time - curve[i - 1].x) / std::max(curve[i].x - curve[i - 1].x, 1e-6f));
    return curve.Last().y;
}

void ParticleSystem::Advance(float seconds) {
    for (Particle& p : particles_) {
        p.age += seconds;
        p.velocity += pull * seconds;
        p.position += p.velocity * seconds;
    }
    std::erase_if(particles_, [](const Particle& p) { return p.age >= p.lifetime; });
    if (!isPlaying_) return;
    time_ += seconds;
    if (time_ > duration) {
        if (loops) time_ = std::fmod(time_, std::max(duration, 0.01f));
        else return Stop();
    }
    owed_ += (rateCurve.Count() > 0 ? OnCurve(rateCurve, time_) : rate) * rateMultiplier * seconds;
    // At 10 a second and frames of 0.016 seconds, 0.16 is owed each time: the seventh frame
    // reaches 1.12, emits one and keeps 0.12. What is due while the system is full is dropped, not
    // put off.
    for (; owed_ >= 1; --owed_) if (ParticleCount() < most) Emit();
}

float ParticleSystem::Between(Vec2 bounds) {
    chance_ ^= chance_ << 13;
    chance_ ^= chance_ >> 17;
    chance_ ^= chance_ << 5;
    return bounds.x + (bounds.y - bounds.x) * float(chance_ & 0xffff) / 65535;
}

void ParticleSystem::Emit() {
    const float turn = Between(angle) * std::numbers::pi_v<float> / 180, pace = Between(speed);
    const Vec2 place{Between({-area.x / 2, area.x / 2}), Between({-area.y / 2, area.y / 2})};
    particles_.push_back({followsObject ? place : Vec2(object.ToWorld(place)), Vec2{std::cos(turn), std::sin(turn)} * pace, 0, Between(lifetime), Between(size), emitted_++});
}

Box ParticleSystem::Bounds() const {
    Box bounds = WorldBounds(Box::Around({}, area));
    for (const Particle& p : particles_) {
        const Vec2 at = followsObject ? Vec2(object.ToWorld(p.position)) : p.position;
        bounds = {{std::min(bounds.low.x, at.x - p.size), std::min(bounds.low.y, at.y - p.size)}, {std::max(bounds.high.x, at.x + p.size), std::max(bounds.high.y, at.y + p.size)}};
    }
    return bounds;
}
