#pragma once
#include "combat/CombatantPresses.h"

// One combatant on the battle grid. Each family of what it does has a header of its own.
//
// It rests until there is a battle. Then it comes onto the field, and has checked in when it stands there; from the first round on only
// whose turn it is walks and takes presses.
class CombatController : public CombatantPresses {
    DESCRIBED(CombatController, CombatantPresses)
    void Created() override;
    void Start() override;
    void Update() override;
    void Disabled() override;
    void ReEnable() { Start(); }                    // its first steps once more, for another battle

    // For developers: where its way in stands.
    void LogEntryState(const std::string& stage) const;
    Routine DebugTauntCompletion();

private:
    void FindOwnParts();
    void PlaceSigns();
    void LieOrWake();
    void Forget();
    void TakeServices();
    void StandStill();
    void ArmItself();
    void ShowStepsLeft() const;
};
