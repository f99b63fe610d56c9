#pragma once
#include "platform/Describe.h"

// What a creature, townsperson or hero is doing in its scene. It outlives the scene.
class EntityState : public Record {
    DESCRIBED(EntityState)
    FIELD(std::string, _lookup_entityName);     // by which its scene finds it
    FIELD(float, _lookup_entityLocX);           // 9999: a hero who is here already
    FIELD(float, _lookup_entityLocY);
    FIELD(bool, _lookup_entityFlipX);           // faces left
    FIELD(float, globalTimeRecorded);       // saved, and read by nobody
    FIELD(bool, removedAfterCombat);            // a fight took it out of its scene
    FIELD(float, forcedBrute);                  // above 0: a brute, this much larger than others

    FIELD(bool, dead);
    FIELD(bool, sleeping);
    FIELD(bool, sleepingAtCombat);  // when the fight began
    FIELD(bool, watching);          // looks out for the party; a member keeps watch in camp
    FIELD(bool, tending);           // tends the wounded in camp
    FIELD(bool, alerted);
    FIELD(bool, pursuing);
    FIELD(bool, spottedPlayer);
    FIELD(bool, fleeing);
    FIELD(bool, sneaking);
    FIELD(bool, hidden);
    FIELD(bool, unnoticed);
    FIELD(bool, petrified);
    FIELD(bool, playingMusic);      // in camp
    FIELD(bool, cannotFleeFrom);    // a fight with it is to the end

    FIELD(bool, canBeForcedAwake, true);
    FIELD(float, spotAttempted);    // seconds until the leader may try again to spot it
    FIELD(bool, proximityWake);     // wakes when the leader comes near
    FIELD(bool, sleepAfterIdle);
    FIELD(float, lightDelay);       // seconds from waking until its light goes on
    FIELD(int, dayNightSleepWake);  // which rule its sleep follows; 0: none
    FIELD(float, wakeProximity, 1);
    FIELD(bool, shadowWhileSleeping, true);

    FIELD(int, playerLevelTotal);                       // of the party for which mySpawnables were drawn
    FIELD(float, combatSafety);                         // seconds until it may start another fight
    FIELD(List<std::string>, mySpawnables, newList);    // who fights at its side
    FIELD(std::string, overrideLevel);
};
