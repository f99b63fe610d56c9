#pragma once
#include "exploration/PartyProgress.h"

class HeroBase;

// Makes the members from their records, and the records of everybody the party meets.
class PartyGeneration : public PartyProgress {
    DESCRIBED(PartyGeneration, PartyProgress)

    // ---- Members
    void GenerateParty();
    Handle<EntityStats> GeneratePlayer(const Ref<HeroBase>& hero);
    void AssignTrueNames();                                         // as the player calls them

    // From the catalogue, as copies: they learn. "Fireball/3" is one of level 3.
    void AddSkillsToHero(int slot, const List<std::string>& names);
    void AddAbilitiesToHero(int slot, const List<std::string>& names);
    bool AddSpellsToHero(int slot, const List<std::string>& names, bool fullKnowledge);     // false: it knows them all
    void AddTraitsToHero(int slot, const List<std::string>& names);
    void AddStartingSkills(const std::string& heroName);
    void GeneratePlayerItems(Handle<Object> hero, int slot);
    void MakeSpellsAvailable(Handle<Object> hero);                  // those in its spell book

    // ---- Everybody else with a name
    void AddHeroToDatabase(Object& characterToAdd);
    void CheckForNewItems(EntityStats& stats);                      // what a later version of the game gives it
    void SetInitialHealthAndMana(EntityStats& stats);
    void AddAllHeroesToDatabase();
    void GenerateTownsfolkItems(EntityStats& stats, const List<Ref<ItemBase>>& items);

    void SetHeroName(int slot);                                     // the player may choose another
    void SetGlobalHeroName(const std::string& heroName);
    void ApplyInputName();
};
