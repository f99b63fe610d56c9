#pragma once
#include "platform/Describe.h"

class AchievementBase : public Record {
    DESCRIBED(AchievementBase)
    FIELD(std::string, achievementName);    // "ACH_..."
    FIELD(int, myIndex);                    // among all achievements
    FIELD(std::string, achievementSpriteName);
    FIELD(std::string, displayName);        // English; its texts are found by it
    FIELD(std::string, displayRequirements);
    FIELD(bool, prepToComplete);            // half done
    FIELD(bool, completed);
    FIELD(bool, hidden);
    FIELD(float, tallyNeeded);              // 0 and less: nothing is counted, it is reached at one stroke
    FIELD(float, tallyRecieved);

    void CheckTally();                      // reached, if enough was counted
    void CompleteAchievement();             // reached
};
