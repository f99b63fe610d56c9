#pragma once
#include "ui/BattleControls.h"

// The way out of a battle: the area has been waiting behind it, and takes the party back a few frames later.
class BattleExit : public BattleControls {
    DESCRIBED(BattleExit, BattleControls)
    FIELD(Handle<Object>, cascadingEnemiesBlank);                   // to be copied: one of the fallen

    void UnloadCombat(bool askFirst);           // may ask whether loot is left behind
    Routine FinishUnloadComabt();
    void FinishUnload();                        // the field's interface, and the heroes as they walk
    void ActivateNewScene();                    // lets the waiting scene begin

private:
    bool IsLootLeft() const;
    void AskForLoot() const;
    void TakeBackSwapped();
    void EndFight(int member) const;
    void ShowField() const;
    void RestoreLight() const;
};
