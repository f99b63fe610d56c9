#pragma once
#include "lifecycle/DatabaseFiles.h"
#include "lifecycle/DatabaseLoading.h"
#include "lifecycle/DatabaseMatching.h"
#include "lifecycle/DatabaseNewGame.h"
#include "lifecycle/DatabaseRecords.h"
#include "lifecycle/DatabaseSaving.h"
#include "lifecycle/DatabaseSlots.h"

// The title menu; saving and loading; the records of the game in play.
class Database : public DatabaseFiles, public DatabaseRecords, public DatabaseMatching, public DatabaseSaving, public DatabaseLoading,
                 public DatabaseSlots, public DatabaseNewGame {
    DESCRIBED(Database, DatabaseFiles, DatabaseRecords, DatabaseMatching, DatabaseSaving, DatabaseLoading, DatabaseSlots, DatabaseNewGame)
    void SetMenuButtons();                          // for keys and pads, as the present window asks
    void ResetHighlightButtons();                   // keys and pads point at nothing any more
};
