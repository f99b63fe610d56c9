#pragma once
#include "platform/Component.h"

class AudioSource;
class Clip;
class Collider;
class FleeController;

// Sends things across the scene, batch after batch: birds over the fields, townsfolk on their walks, vermin out of a broken pot, and
// in a battle the swarm of a spell. Those with a FleeController fly off to one place.
class DirectionalSpawner : public Component {
    DESCRIBED(DirectionalSpawner)

    // What comes
    NEEDED(List<Handle<Object>>, objectsToSpawn, newList);          // templates: one for each batch
    FIELD(bool, spawnInOrder);                                      // one after the other, not at random
    FIELD(int, spawnIndex, -1);                                     // the last one
    FIELD(bool, spawnOneAtATime);
    FIELD(List<float>, spawnSpeeds, newList);                       // of each template, to which chance adds
    FIELD(float, randomMin, 3);
    FIELD(float, randomMax, 10);
    FIELD(float, minSpeed, 1);
    FIELD(float, maxSpeed, 100);
    FIELD(float, animationSpeed, 1);
    FIELD(float, distanceScale, 1);                                 // of its size
    FIELD(std::string, renderLayer, "Tops");                        // the lists hold one for each template, if they hold any
    FIELD(List<std::string>, renderLayers, newList);
    FIELD(int, renderNum, 100);
    FIELD(List<int>, renderNums, newList);
    FIELD(Handle<AudioSource>, myAudioSource);
    FIELD(List<Ref<Clip>>, spawnerClips, newList);                  // one for each template
    FIELD(bool, playAudio, true);

    // When
    FIELD(bool, spawnInEnvironment, true);                          // by itself; else somebody sets the interval to 0
    FIELD(float, spawnInterval, 1);                                 // seconds until the next batch
    FIELD(bool, startAtZero);
    FIELD(bool, intervalBasedOnTOD);                                // more often the higher the sun stands
    FIELD(float, intervalTOD);                                      // how often at noon, a second
    FIELD(bool, spawnDuringDay, true);
    FIELD(bool, spawnDuringNight, true);

    // From where to where
    FIELD(Handle<Object>, player);                                  // they start around it: the leader, if nobody else is named
    FIELD(bool, useAlternatePos);
    FIELD(Handle<Object>, alternateTransform);                      // or around this
    FIELD(bool, areaSpawn);
    FIELD(Handle<Collider>, myBounds);                              // or anywhere in here
    FIELD(bool, spawnPositionsFromList);
    FIELD(List<Handle<Object>>, spawnPositions, newList);           // or on one of these
    FIELD(Vec2, xDest, Vec2{-20, 20});                              // how far the goal may lie from there
    FIELD(Vec2, yDest, Vec2{-20, 20});
    FIELD(Vec3, destPos);
    FIELD(Handle<Object>, particleContianer);

    // Townsfolk on their walks. Each start is the first of the places, one beside the other in the tree, that lie on the way.
    FIELD(bool, isWanderer);
    FIELD(int, wandererMax, 20);                                    // in the scene at a time
    FIELD(float, spawnIntervalConst, 1);                            // about so many seconds lie between them; it goes on across visits

    // A spell's swarm: the spell takes effect when the last of them is there
    FIELD(bool, asSpell);
    FIELD(Ref<class SpellBase>, thisSpell);
    FIELD(Handle<class CombatAbilities>, combatAbilities);
    FIELD(std::string, effectName);
    FIELD(bool, applyEffect);
    FIELD(bool, attemptEnd, true);
    FIELD(float, endDelayTime, 0.75f);
    FIELD(float, reachCount);                                       // seconds that the last one needs

    void Start() override;
    void Update() override;
    Routine SpawnObject();                                          // one batch

private:
    float NextInterval() const;
    int BatchSize() const;
    bool MayComeNow() const;
    bool IsCrowded() const;
    void Spawn(int kind, Vec3 centre, bool isLast);
    void SendOff(FleeController& it, int kind, bool isLast);
    void SetWandererOnPath(class EntityController& it, const Object& start) const;
    void RegisterWanderer(class EntityController& it) const;
};
