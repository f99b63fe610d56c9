#pragma once
#include "combat/CombatantAttacks.h"

// What the player's hands do on the field. Automatic turns, scripts and portraits press in the same way.
class CombatantPresses : public CombatantAttacks {
    DESCRIBED(CombatantPresses, CombatantAttacks)
    void OnMouseDown() override;                    // attacks this one, aims at it, or skips its own turn
    void OnMouseEnter() override;
    void OnMouseExit() override;

    void InitialButtonDown();
    Routine CallMouseDown();                        // follows a press that is held
    void SubForMouseButtonDown();                   // a press on the board: shows a way, walks it, or gives a waiting ability its target
    void SubForMouseButtonUp();
    bool IsPointerOverUIObject() const;
};
