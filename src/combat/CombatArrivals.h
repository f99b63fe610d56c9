#pragma once
#include "combat/CombatGeneration.h"

// Whoever joins a battle that is already going on, and what the one whose turn it is does beside fighting.
class CombatArrivals : public CombatGeneration {
    DESCRIBED(CombatArrivals, CombatGeneration)
    // Fights for the party as a "hero", else as an "enemy"; the bonus raises its level. It moves after all others. None if there is no
    // such template. The destination changes nothing.
    Handle<Object> AddEntity(const std::string& entityName, Vec3 addLocations, Vec3 destinationLocations, const std::string& heroOrEnemy, int startLayer, float summoningBonus);
    void SummonHero(const std::string& heroName);       // from those who wait, in the place of the hero whose turn it is

    void InitiateTaunt();
    void FlipCharacter();                               // it turns round, if it can move at all

protected:
    Handle<Slider> GiveSlider(CombatController& fighter, Vec3 size);        // hidden

private:
    void ReplaceInLists(CombatController& hero);
    void EquipSummoned(CombatController& hero, const std::string& heroName);
    void TakeOverTurn(CombatController& hero);
};
