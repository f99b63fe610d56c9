#pragma once
#include "combat/CombatantPresses.h"

// One combatant on the battle grid. Each family of what it does has a header of its own.
class CombatController : public CombatantPresses {
    DESCRIBED(CombatController, CombatantPresses)
    void Created() override;
    void Start() override;
    void Update() override;
    void Disabled() override;
    void ReEnable();                                // its first steps once more, for another battle

    // For developers: where its way in stands.
    void LogEntryState(const std::string& stage) const;
    Routine DebugTauntCompletion();
};
