#pragma once
#include "exploration/PlayerHands.h"

class ArcaneController;
class TriggerController;

// What the leader notices on its way, and what notices it.
class PlayerChecks : public PlayerHands {
    DESCRIBED(PlayerChecks, PlayerHands)
    void SecretsSpotCheck();
    void TogglesSpotCheck();
    void EnemySpotCheck();
    void StashSpotCheck();
    void CheckCreature(EntityController& creature);                 // it may attack, notice the party, lose it, wake or run away
    void CheckForFleeing(EntityController& creature);
    void CheckTrigger(TriggerController& trigger, Vec2 place);
    void CheckArcaneTrigger(ArcaneController& mark, Vec2 place);
    void ToggleStealth();
    void StealthBypass(bool playSound);

private:
    bool IsTouched(const EntityController& creature) const;
    void MeetMonster(EntityController& monster, bool isBoss);
    void BeWatched(EntityController& creature);
    void WakeSleeper(EntityController& sleeper);
};
