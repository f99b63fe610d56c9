#pragma once
#include "exploration/PlayerBattles.h"

// What passes between the leader and each creature in view, in every frame: it may attack, notice the party or lose it, wake, or
// run away.
class PlayerChecks : public PlayerBattles {
    DESCRIBED(PlayerChecks, PlayerBattles)
    void CheckCreature(EntityController& creature);

private:
    bool IsTouched(Vec2 place) const;
    void MeetMonster(EntityController& monster, bool isBoss);
    void StartBattle(EntityController& monster);
    void BeWatched(EntityController& creature);
    void LosePursuer(EntityController& creature);
    void WakeSleeper(EntityController& sleeper);
};
