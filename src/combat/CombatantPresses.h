#pragma once
#include "combat/CombatantAttacks.h"

// What the player's hands do on the field. Automatic turns, scripts and portraits press in the same way.
//
// A press on a tile shows the way there, dragging moves its end, and letting go walks it; on a phone a second tap does. A press on a
// combatant attacks it; on whose turn it is, the second one skips the turn. While an ability waits for its target, a press aims.
class CombatantPresses : public CombatantAttacks {
    DESCRIBED(CombatantPresses, CombatantAttacks)
    void OnMouseDown() override;
    void OnMouseEnter() override;                   // its life in numbers
    void OnMouseExit() override;

    void InitialButtonDown();
    Routine CallMouseDown();                        // follows a press that is held
    // On the board, taken by whose turn it is. Automatic turns press whom their ability is meant for: it is carried out at once.
    void SubForMouseButtonDown();
    void SubForMouseButtonUp();
    bool IsPointerOverUIObject() const;

protected:
    bool TakeHands();                               // false: they end its frame

private:
    bool TakeButtons();
    bool TakeTouch();
    bool TakeRelease(bool byFrame, bool pressesAgain);
    bool IsFieldOpen() const;
    bool MayPress() const;
    bool CanBePressed() const;
    bool IsLedByPlayer() const;                     // whose turn it is
    void ToggleSkip();
    void ArmSkip();
    void TakePressedTile();
    void PressTile();
    void ShowWayTo(Vec2 tile);
    void Aim(const char* press, bool isTarget);
    Handle<Object> LifeInNumbers() const;
};
