#pragma once
#include "exploration/PlayerSenses.h"

// How the party sneaks, and who is afraid of it all the same.
class PlayerStealth : public PlayerSenses {
    DESCRIBED(PlayerStealth, PlayerSenses)
    FIELD(float, fleeDistance);                     // to the creature looked at last

    void ToggleStealth(bool playSound);             // unless the player is busy with something else
    void StealthBypass(bool playSound);

    void CheckForFleeing(EntityController& creature);
    void GenerateFleePositions(EntityController& creature, Vec3 location, Vec3 direction);

private:
    void Sneak(bool playSound);
    void WalkUpright(bool playSound);
    void ShowStealth(int picture);
    void RunFarAway(EntityController& creature, Vec2 away);
    List<Vec2> TilesAhead(Vec3 location, Vec3 direction) const;
};
