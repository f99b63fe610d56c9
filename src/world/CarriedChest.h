#pragma once
#include "world/StashContents.h"

// A chest among the party's own things. It has a fixed number of places, and its record lies beside it in the inventory.
class CarriedChest : public StashContents {
    DESCRIBED(CarriedChest, StashContents)
    void CreateDropStash(bool fillChest);           // as it comes to the party: with things drawn by chance, and perhaps locked and trapped; or bare
    void ReawakenDropStash();                       // as it was saved
    void DetermineLock();
    void DetermineTrap();

private:
    void Clear();
};
