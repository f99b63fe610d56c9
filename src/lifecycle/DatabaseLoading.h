#pragma once
#include "platform/World.h"

class TransferData;

// Brings a saved game back: its records take the place of those in play, and the world is made after them. A file that cannot be
// read changes nothing.
class DatabaseLoading : public virtual Component {
    DESCRIBED(DatabaseLoading)
    void LoadData();                                // the slot in use, or the nearest one below that has a game
    void DistributeTransferData();
    void ClearSpellData();                          // ends all magic outside battle

private:
    int FindSlot() const;
    void TakeRecords(const TransferData& file);
    void EndGameInPlay();
    void FillGaps();
    void MatchDefinitions();
    void BringBackParty();
    void BringBackClock();
    void BringBackLeader();
    void WatchQuests();
    void ShowGame();
};
