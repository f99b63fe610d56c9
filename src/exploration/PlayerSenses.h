#pragma once
#include "exploration/PlayerHands.h"

class SecretController;

// What the leader notices on its way. Each look is a roll from 0 to 10 and the party's shared awareness against how well a thing
// is hidden.
class PlayerSenses : public PlayerHands {
    DESCRIBED(PlayerSenses, PlayerHands)
    void SecretsSpotCheck();                        // what it overlooks, waits for a while
    void TogglesSpotCheck();
    void EnemySpotCheck();                          // in camp whoever keeps watch looks too
    void StashSpotCheck();

private:
    bool IsElsewhere() const;                       // the player looks at the map, or at a lock
    bool IsHiddenBy(Layers layers, Vec2 place) const;
    float FromHere(Vec2 place) const;
    void Spot(SecretController& secret);
    float LookForCreatures() const;
    void Unveil(EntityController& monster);
    void PointOut(EntityController& monster);
};
