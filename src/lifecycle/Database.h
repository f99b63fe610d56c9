#pragma once
#include "lifecycle/DatabaseFiles.h"
#include "lifecycle/DatabaseMatching.h"
#include "lifecycle/DatabaseNewGame.h"
#include "lifecycle/DatabaseRecords.h"

// The title menu; saving and loading; the records of the game in play.
class Database : public DatabaseFiles, public DatabaseRecords, public DatabaseMatching, public DatabaseNewGame {
    DESCRIBED(Database, DatabaseFiles, DatabaseRecords, DatabaseMatching, DatabaseNewGame)
    // A hero between the record that is saved and the stat block that lives. Lists are shared, so that what it learns is in both.
    void CopyHeroValues(HeroBase& heroToCopy, class EntityStats& characterStats);
    void RegisterHero(const Ref<HeroBase>& heroToRegister, class EntityStats& characterStats);

    void SaveData();                                // into the slot in use
    void LoadData();                                // from it
    void SetMenuButtons();                          // for keys and pads, as the present window asks
    void ResetHighlightButtons();                   // keys and pads point at nothing any more
    void SetSaveIndex(int saveIndex);               // does with that slot what `_savingOrLoading` says
};
