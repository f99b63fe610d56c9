#pragma once
#include "combat/CombatDisplay.h"

class AbilityBase;

// Heroes aim as long as the press is held. What was chosen acts where the player lets go.
class CombatAim : public CombatDisplay {
    DESCRIBED(CombatAim, CombatDisplay)
    // "SubForMouseButtonDown" aims at a tile, anything else at somebody: without anybody there the ability goes on waiting. The other mouse
    // button, or the pad's east or west, takes back the aim, not the ability. Kept in `releaseIE`.
    Routine SpellAbilityHoldPattern(std::string messageToSend);

private:
    void ShowArea();
    Vec3 AimPoint(bool byPad) const;
    void Deliver(bool atTile, Vec3 tile);
    void TakeBack();
    void FadeArea() const;
};
