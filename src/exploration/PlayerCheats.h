#pragma once
#include "exploration/PlayerChecks.h"

// For developers: keys to try things out. They work once Y, U, O and P have been held together, for the rest of that game.
class PlayerCheats : public PlayerChecks {
    DESCRIBED(PlayerCheats, PlayerChecks)
protected:
    void LookForCheatChord();
    void ReadDebugKeys();

private:
    void MakeItemSuperior();
    void ResetStore();
    void DropQuest();
    void ArmStopTriggers();
    void KillEveryone();
    void MarkLog();
    void WeakenParty();
    void OfferTeleports();
    void GoToThirdCreature();
    void UnlockEverything();
    void ShuffleHealth();
    void TranscribeBook();
    void TranscribeBookBack();
    void ChangeLanguage();
    void Die();
    void WriteSpeeches();
    void ClearView();
    void RaiseSpells();
    void GiveExperience();
    void MasterAbilities();
    void FitLightFloors();
};
