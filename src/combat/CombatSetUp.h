#pragma once
#include "combat/CombatDressing.h"

// How a battle begins. As the arena is made, everybody is chosen, placed and ordered; before its first frame they set out onto the
// field. The first turn begins when all have come in.
class CombatSetUp : public CombatDressing {
    DESCRIBED(CombatSetUp, CombatDressing)
    void Created() override;
    void Enabled() override;
    void Start() override;

    void DisablePlayer();                               // the leader's walking figure leaves the field
    void SetTirednessValues();                          // fighting those who are stronger wears the party out
    Routine DestroyViewBlocker();

protected:
    void ChooseWater();

private:
    // As the arena is made
    void TakeServices();
    void LookAtArena();
    void PrepareScreen();
    void PrepareMarkers();
    void PlayBattleMusic();
    void Muster();
    void FindExits();

    // Before its first frame
    void ResetInterface();
    void SendEverybodyIn();
    void Dismiss(CombatController& monster);
    void RegenerateParty();
    void AnnounceAmbush();
    void RunStartTriggers();
    void ShowBattle();

    bool isBattle_ = false, hasBegun_ = false;
};
