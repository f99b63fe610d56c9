#pragma once
#include "combat/CombatPlacement.h"

class FeatController;

// Brings the party, its allies and its enemies into the arena and rolls who moves first.
class CombatGeneration : public CombatPlacement {
    DESCRIBED(CombatGeneration, CombatPlacement)
    void GeneratePartyAssets();
    void GenerateAlliedAssets();
    void GenerateEnemiesAssets();
    void DetermineInitiativeOrder();

    // Brutes are larger only to the eye: while a frame is worked out they stand on their tile like others.
    void MakeBrutesSmall();
    void MakeBrutesBig();

protected:
    void RollInitiative(EntityStats& stats) const;
    void RollInitiative(EntityStats& stats, float around) const;
    void TakePlace(CombatController& fighter, int sortingOrder);
    void TakeEnemySide(CombatController& fighter);
    void GiveTraits(CombatController& fighter);
    void BeginTraits(CombatController& fighter);        // and what the party knows of its kind
    void NameAfter(Object& fighter, std::string_view kind);
    void AddHiddenFrame(CombatController& fighter);     // shown while it stands behind something
    void Appear(CombatController& fighter, Color flash);                    // at once, where nobody walks in
    void JoinAgain(CombatController& hero);             // who has fought before
    void ReadyHero(CombatController& hero);
    void BeginHeroTraits(CombatController& hero);
    void HideQuickSlots();

private:
    void PlaceHero(CombatController& hero, int member);
    void AddFormationBonus(EntityStats& stats, const std::string& name) const;
};
