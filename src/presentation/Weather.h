#pragma once
#include "platform/Component.h"

class AudioSource;
class Collider;
class ParticleSystem;

// Clouds, or their shadows, that drift across a place. None appears on top of another.
class CloudGenerator : public Component {
    DESCRIBED(CloudGenerator)
    FIELD(List<Handle<Object>>, cloudObjects, newList);     // to be copied; each has a box
    FIELD(float, minSecondsToSpawn);
    FIELD(float, maxSecondsToSpawn);
    FIELD(float, spawnTimer);
    FIELD(float, nextSpawnTime);
    FIELD(float, cloudSpeed, 1);
    FIELD(float, spawnX);                                   // from here
    FIELD(float, killOnX);                                  // to here
    FIELD(float, spawnYMin);
    FIELD(float, spawnYMax);
    FIELD(float, preSpawnNum, 10);                          // so many are there from the start
    FIELD(Vec3, spawnLoc);
    FIELD(Vec3, moveVector);
    FIELD(List<Handle<Object>>, myClouds, newList);
    FIELD(List<Handle<Collider>>, myCloudsBoxes, newList);
    void Start() override;
    void Update() override;
private:
    void Place(float x);
};

// Makes the banks of fog of a place, and rests.
class FogGenerator : public Component {
    DESCRIBED(FogGenerator)
    FIELD(List<Handle<Object>>, avalableBanks, newList);    // to be copied
    FIELD(Vec2, fogPlacement);
    FIELD(int, fogDensity);                                 // so many
    FIELD(Vec3, fogDirection);
    FIELD(float, fogMasterSpeed);
    void Start() override;

    // Nobody asks for these.
    FIELD(List<Handle<Object>>, fogBanks, newList);
};

// A bank of fog: it drifts on, and what leaves the view on one side comes back on the other.
class FogController : public Component {
    DESCRIBED(FogController)
    FIELD(float, fogSpeed);
    FIELD(Vec3, fogDirection);
    FIELD(Handle<Object>, cameraLoc);
    void Update() override;
};

// Lets drops fall from the ceiling.
class DropletController : public Component {
    DESCRIBED(DropletController)
    FIELD(int, waitCounter);
    FIELD(int, waitRange);                                  // one drop in about so many frames
    FIELD(Handle<Object>, dropContainer);
    void Update() override;
};

class CaveDroplet : public Component {
    DESCRIBED(CaveDroplet)
    FIELD(Vec3, pos);                                       // where it lands
    FIELD(int, dropSpeed, 12);                              // units a second
    void Start() override;
    void Update() override;
};

// Rain that falls in one place, whenever it rains.
class LocalizedRain : public Component {
    DESCRIBED(LocalizedRain)
    NEEDED(Handle<ParticleSystem>, rainParticles);
    NEEDED(Handle<ParticleSystem>, splashParticles);
    NEEDED(Handle<AudioSource>, rainSound);
    FIELD(int, rainIntensity, 1000);                        // drops a second, once it pours
    void Created() override;
    void Update() override;
private:
    void Pour(float rate) const;
};
