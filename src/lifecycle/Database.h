#pragma once
#include "lifecycle/DatabaseFiles.h"
#include "lifecycle/DatabaseNewGame.h"
#include "lifecycle/DatabaseRecords.h"

// The title menu; saving and loading; the records of the game in play.
class Database : public DatabaseFiles, public DatabaseRecords, public DatabaseNewGame {
    DESCRIBED(Database, DatabaseFiles, DatabaseRecords, DatabaseNewGame)
    // Copies what the catalogue says about a trait; what the party knows of it stays.
    void MatchTrait(const Ref<TraitBase>& thisTrait, const Ref<TraitBase>& toMatch);

    void CopyHeroValues(const HeroBase& hero, class EntityStats& stats);       // the living numbers from the saved ones
    void SaveQuickly();
    void LoadQuickly();
};
