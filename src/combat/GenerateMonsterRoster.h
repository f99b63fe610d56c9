#pragma once
#include "platform/Component.h"

// Who takes part in the next battle, and how well the party knows them.
class GenerateMonsterRoster : public Component {
    DESCRIBED(GenerateMonsterRoster)
    FIELD(List<std::string>, monsterRoster, newList);                   // who fights
    FIELD(List<std::string>, allyRoster, newList);                      // at the party's side
    FIELD(bool, cannotFlee);                                            // to the end
    FIELD(std::string, overrideLevel);                                  // of the monsters

    void GenerateMonsterList(const class EntityController& entityController);       // those at its side: its very list, so that the fallen are gone from it
    bool GetSpeciesKnown(std::string_view monsterName) const;           // every trait of its species
    List<std::string> PreGenerateList(Handle<class FeatController> featController, int overrideNum);       // who fights at the side of this one
};
