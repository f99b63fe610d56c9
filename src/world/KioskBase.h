#pragma once
#include "platform/Describe.h"

// A post where a hero trains one skill or spell while the party is away.
class KioskBase : public Record {
    DESCRIBED(KioskBase)
    FIELD(std::string, myKioskName);        // of its object
    FIELD(std::string, mySkillName);
    FIELD(std::string, mySkillDisplayName);
    FIELD(std::string, characterAssigned);  // empty: nobody trains here
    FIELD(float, lastRecordedGlobalTime);
    FIELD(float, growthTimerRealtime);      // time trained and not yet paid out in levels; 9999: it does not count
    FIELD(float, neededForAdvancement);     // time for the next level
};
