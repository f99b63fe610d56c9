#pragma once
#include "combat/BattleSpoils.h"

// The end of a battle: its results, then its window. The party leaves the arena when the player closes that.
class CombatResults : public BattleSpoils {
    DESCRIBED(CombatResults, BattleSpoils)
    // Once in each arena. GameVariables tells how it ended: `justFled`, `allDied`, or neither after a victory.
    Routine CombatResolution();

private:
    struct Gain { int trainingValue = 1; float experience = 0; bool hasNewLevel = false; };

    void CloseInterface() const;
    void StopFight();
    void EndEffects() const;
    void EndPoses() const;
    float ExperienceOfEach(int trainingValue) const;
    void Reward(int member, Gain& gain);
    void CelebrateLevel(int member);
    void CountFlight() const;
    bool OpenEndAlert(const std::string& alert) const;          // false: there is nothing to tell
    void FitMessageLog() const;
};
