#pragma once
#include "exploration/PartyProgress.h"

class HeroBase;

// Makes the members from their records.
class PartyGeneration : public PartyProgress {
    DESCRIBED(PartyGeneration, PartyProgress)
    void GenerateParty();                                           // the whole party anew, with its inventory
    Handle<EntityStats> GeneratePlayer(const Ref<HeroBase>& hero);  // one more member
    void AssignTrueNames();                                         // as the player calls them

    // Copied from the catalogue, since they learn. "Fireball/3" is one of level 3.
    void AddSkillsToHero(int slot, const List<std::string>& names);
    void AddAbilitiesToHero(int slot, const List<std::string>& names);
    bool AddSpellsToHero(int slot, const List<std::string>& names, bool fullKnowledge);     // false: it knows them all
    void AddTraitsToHero(int slot, const List<std::string>& names);
    void AddStartingSkills(const std::string& heroName);

    void GeneratePlayerItems(Handle<Object> hero, int slot);        // what it wears
    void TeachBeginnings(int slot);                                 // skills, abilities, spells and traits
    void MakeSpellsAvailable(Handle<Object> hero);                  // those in its spell book

protected:
    static bool IsKnown(const HeroBase& hero);                      // there is a template to make it from
private:
    void ShowPortrait(int slot) const;
};
