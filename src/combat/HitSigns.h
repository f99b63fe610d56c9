#pragma once
#include "combat/CombatCalculatorState.h"
#include <string>

class StatChange;

// What everybody sees of a blow: numbers and icons over those who take part, and their names in the log.
class HitSigns : public CombatCalculatorState {
    DESCRIBED(HitSigns, CombatCalculatorState)
    // Something new that works on a combatant, with its icon. Fill in its numbers and begin it.
    StatChange& Attach(CombatController& fighter, const std::string& icon, const std::string& title, float turns);

protected:
    static constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1};

    std::string NameFor(const EntityStats& stats) const;            // in the player's language; heroes have one name everywhere
    void ShowNumber(Object& over, float amount, Color color, float delay, Vec3 offset = {}, float size = 1);
    void ShowWord(Object& over, const std::string& english, Color color, float delay);
};
