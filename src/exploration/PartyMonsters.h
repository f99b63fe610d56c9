#pragma once
#include "exploration/PartyChoices.h"

class MonsterBase;

// The same panel with spells to train and with monsters: those that the party knows, has killed, or may call into a battle.
class PartyMonsters : public PartyChoices {
    DESCRIBED(PartyMonsters, PartyChoices)
    void PopulateSpellChoices(Handle<Object> picture);                     // of the hero whose picture was pressed
    void ShowAllMonsters();                                         // from the bestiary, to open one of its pages
    void PopulateMonsterChoices();
    void PopulateMonsterChoicesVevura();                            // to be tracked
    // Kinds of creatures, or "Any". What is too strong for the caster, or costs too much mana, is seen but cannot be chosen.
    void PopulateMonsterChoicesCombat(const List<std::string>& allowedTypes, const List<std::string>& restrictedTypes);
    void SetMonsterHighlightButtons();                              // for keys and pads
    void PreSpawnMonster(Handle<Object> picture);                          // what becomes of the choice depends on where it was made

    static float HighestTier(const EntityStats& caster);            // of the spells that it can learn

private:
    Handle<Object> MonsterModel() const;
    ChoiceGrid MonsterGrid(Handle<Object> model, float rowHeight = 1) const;
    void OfferSummon(ChoiceGrid& grid, const MonsterBase& monster, const List<std::string>& kinds, const std::string& wanted) const;
    void OpenPage(const std::string& monster);
    void Summon(Object& picture, const std::vector<std::string>& parts);
    void CallForTraining(const std::string& monster);
};
