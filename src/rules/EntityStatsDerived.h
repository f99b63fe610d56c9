#pragma once
#include "rules/EntityStatsState.h"

class SkillBase;

// What follows from its attributes, its level and the bonuses of the moment.
class EntityStatsDerived : public EntityStatsState {
    DESCRIBED(EntityStatsDerived, EntityStatsState)

    // The end of every count; traits that change a number afterwards call it too, and are not run by it again. Evasion is looked
    // up in `skillBase`.
    void RecalculateStats(const List<Ref<SkillBase>>& skillBase);

protected:
    struct Busy {                                           // with something that must not begin again before it is done
        bool& flag;
        explicit Busy(bool& f) : flag(f) { flag = true; }
        ~Busy() { flag = false; }
    };
    Handle<class CombatController> Combatant() const;       // none for those who never fight
    void RunTraits(std::string_view moment) const;

private:
    void SumUpAttributes();
    void SetPools();
    void SetDefenses(float evasion);
    void SetResistances();
    void CapLevels();

    bool isFinishing = false;                               // traits have the last word on its numbers
};
