#pragma once
#include "platform/Renderer.h"
#include "platform/Sprite.h"

// Many small pictures that live for a moment: rain, sparks, motes. Its chance is its own: the game's random numbers are the
// same with and without it.
class ParticleSystem : public Renderer {
    DESCRIBED(ParticleSystem, Renderer)
    FIELD(Ref<Sprite>, sprite);                     // none: a square point
    FIELD(List<Ref<Sprite>>, sprites, newList);     // in place of the one: each particle has one of them, some of them mirrored
    FIELD(bool, playsAtStart, true);
    FIELD(bool, prewarm, false);                    // begins as if it had played for one duration
    FIELD(bool, loops, true);
    FIELD(float, duration, 5);
    FIELD(float, rate, 10);                         // particles a second; kept while it is stopped
    FIELD(float, rateMultiplier, 1);
    FIELD(List<Vec2>, rateCurve, newList);          // time and rate, in place of the constant one
    FIELD(int, most, 1000);

    FIELD(Vec2, area);                              // around the object, where they appear
    FIELD(Vec2, lifetime, Vec2{1, 1});              // pairs are bounds: each particle takes a value between
    FIELD(Vec2, speed, Vec2{1, 1});
    FIELD(Vec2, angle, Vec2{0, 360});               // of its way, in degrees; 90 is up
    FIELD(Vec2, pull);                              // units a second, for each second
    FIELD(Vec2, size, Vec2{0.1f, 0.1f});
    FIELD(float, endSize, 1);                       // times its own size
    FIELD(float, fadeIn, 0);                        // seconds until it is wholly there
    FIELD(Color, endColor, Color{1, 1, 1, 0});      // from the renderer's colour
    FIELD(bool, followsObject, false);              // particles move along with it

    struct Particle { Vec2 position, velocity; float age = 0, lifetime = 1, size = 1; int number = 0; };
    const std::vector<Particle>& Particles() const { return particles_; }
    int ParticleCount() const { return int(particles_.size()); }
    float AuthoredRate() const;                     // at the beginning of its curve, if it has one

    void Play();
    void Stop();                                    // those that are out live on
    void Clear();
    void Simulate(float seconds);                   // passes so much time at once
    bool IsPlaying() const { return isPlaying_; }
    bool IsStopped() const { return !isPlaying_ && particles_.empty(); }

    Box Bounds() const override;
    void Start() override;
    void Update() override;

private:
    void Advance(float seconds);
    void Emit();
    float Between(Vec2 bounds);
    std::vector<Particle> particles_;
    bool isPlaying_ = false;
    float time_ = 0, owed_ = 0;                     // since the beginning; parts of a particle not yet emitted
    std::uint32_t chance_ = 0;
    int emitted_ = 0;
};
