#pragma once
#include "platform/Component.h"

class ParticleSystem;

// Particles that belong to the day or to the night, and become fewer with the light.
class ParticleController : public Component {
    DESCRIBED(ParticleController)
    FIELD(bool, nightOnly);
    FIELD(bool, fadeNightLevels);                           // more of them the darker it is
    FIELD(bool, dayOnly);
    FIELD(bool, fadeDayLevels);                             // and the brighter
    FIELD(float, maxRate, 1000);                            // a second
    FIELD(float, clampNum, 0.5f);                           // as few as that: none
    FIELD(bool, prewarm, true);
    FIELD(Handle<ParticleSystem>, thisParticle);
    FIELD(bool, isPlaying);                                 // as far as this knows
    FIELD(float, baseRate);                                 // as authored
    void Start() override;
    void Update() override;
private:
    void ChooseState();
    float Rate() const;
};

// Sends out motes that fly away first and gather somewhere then.
class ParticleMaker : public Component {
    DESCRIBED(ParticleMaker)
    NEEDED(Handle<Object>, particleToMake);                 // to be copied
    NEEDED(Handle<class ParticleCollector>, particleToMakeC);
    FIELD(Handle<Object>, newParticle);
    FIELD(float, creationInterval, 1);                      // seconds
    FIELD(float, intervalTimer);
    FIELD(Vec3, myDestination);                             // where they gather
    FIELD(Vec3, myWarpLoc);                                 // and where they fly first, more or less
    void Start() override;
    void Update() override;
};

class ParticleCollector : public Component {
    DESCRIBED(ParticleCollector)
    FIELD(Handle<Object>, thisParticle);                    // its own object
    FIELD(Vec3, trajectory);
    FIELD(Vec3, destination);
    FIELD(float, particleSpeed);                            // away: less and less
    FIELD(float, collectSpeed);                             // home: more and more
    FIELD(float, sizeSpeed);
    FIELD(Vec3, destinationSize);
    void Start() override;
    void Update() override;
};
