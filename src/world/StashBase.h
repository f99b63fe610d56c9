#pragma once
#include "platform/Describe.h"

class ItemBase;

// A container of the world and what lies in it: a chest, an ore vein, a plant, a pile.
class StashBase : public Record {
    DESCRIBED(StashBase)
    FIELD(std::string, stashName);  // "object/scene"
    FIELD(bool, found);             // opened or uncovered by the party
    FIELD(bool, oreRegistered);     // counted among the ores found
    FIELD(bool, empty);
    FIELD(bool, open);
    FIELD(bool, locked);
    FIELD(int, lockDifficulty);
    FIELD(int, trapDifficulty);
    FIELD(bool, trapSeen);
    FIELD(bool, trapped);           // and the trap is set
    FIELD(bool, hasBeenOpened);
    FIELD(bool, hidden);
    FIELD(bool, buried);
    FIELD(bool, temporary);         // not in the scene as authored: made again at every visit
    FIELD(bool, dropStash);         // what a battle left behind
    FIELD(bool, stayOpen);

    // Growing back
    FIELD(bool, regenerate);
    FIELD(bool, regenIfVisible, true);      // also before the party's eyes
    FIELD(bool, showOnMap, true);
    FIELD(bool, animated);
    FIELD(float, growthTimer, 1);           // 0 to 1, in the time of the world
    FIELD(float, growthTimerRealtime, 1);   // 0 to 1, in the time played
    FIELD(float, daysToRegrow, 14);
    FIELD(float, hoursToRegrowRealtime);    // 0: it grows in the time of the world
    FIELD(float, lastRecordedGlobalTime);
    FIELD(float, lastRecordedPlayTime);
    FIELD(float, timeMultiplier, 1);
    FIELD(float, multiplyDecreaser);

    FIELD(int, goldCoins);
    FIELD(List<Ref<ItemBase>>, myItems, newList);   // place by place

    // What it held, held by chance and gave away, so that it is filled likewise again
    FIELD(List<std::string>, randomItems, newList);
    FIELD(List<std::string>, recordedItems, newList);
    FIELD(List<std::string>, itemsTaken, newList);
    FIELD(List<std::string>, originalItemNames, newList);
    FIELD(List<std::string>, dropChestGenericItems, newList);

    // On the map
    FIELD(bool, isPlant);
    FIELD(bool, isMineral);
    FIELD(float, myXLoc);
    FIELD(float, myYLoc);

    FIELD(float, unlockCounter);        // how much harder the lock has become by failing
    FIELD(float, unlockTimeLog);        // play time of the last failure
    FIELD(float, countdownTimer);       // seconds until it has grown back
    FIELD(bool, noAwakeUntilReady);     // whoever makes it starts it too
};
