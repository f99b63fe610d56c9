#pragma once
#include "exploration/PartyGeneration.h"

// The records of everybody with a name: heroes, townspeople, shopkeepers. Each has one for the whole game.
class PartyRecords : public PartyGeneration {
    DESCRIBED(PartyRecords, PartyGeneration)
    // Finds or begins the record of a character. Whoever has one gets only what its template has gained since.
    void AddHeroToDatabase(Object& characterToAdd);
    void AddAllHeroesToDatabase();                                  // those who may ever join
    void CheckForNewItems(EntityStats& stats);
    void SetInitialHealthAndMana(EntityStats& stats);               // as at its first level
    void GenerateTownsfolkItems(EntityStats& stats, const List<Ref<ItemBase>>& items);     // the things for what it carries

    // The player may name heroes: one who joins, or anybody whom the party meets.
    void SetHeroName(int slot);
    void SetGlobalHeroName(const std::string& heroName);
    void ApplyInputName();                                          // takes what was typed

protected:
    void CloseConversation() const;
};
