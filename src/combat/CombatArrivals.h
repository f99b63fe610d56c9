#pragma once
#include "combat/CombatGeneration.h"

// Whoever joins a battle that is already going on.
class CombatArrivals : public CombatGeneration {
    DESCRIBED(CombatArrivals, CombatGeneration)
    // Fights for the party as a "hero", else as an "enemy"; the bonus makes it stronger than its template. It moves after all others.
    // None if there is no such template. The destination changes nothing.
    Handle<Object> AddEntity(const std::string& entityName, Vec3 addLocations, Vec3 destinationLocations, const std::string& heroOrEnemy, int startLayer, float summoningBonus);
    void SummonHero(const std::string& heroName);       // in the place of the hero whose turn it is

    void InitiateTaunt();
    void FlipCharacter();                               // turns whose turn it is round
};
