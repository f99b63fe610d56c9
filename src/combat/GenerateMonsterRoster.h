#pragma once
#include "platform/Component.h"

// Who takes part in the next battle, and how well the party knows them.
class GenerateMonsterRoster : public Component {
    DESCRIBED(GenerateMonsterRoster)
    FIELD(List<std::string>, monsterRoster, newList);                   // "rat_1-1", or "rat_1-1/Brute/0.5" for one that is half as large again
    FIELD(List<std::string>, allyRoster, newList);                      // templates of those at the party's side
    FIELD(bool, cannotFlee);                                            // to the end
    FIELD(std::string, overrideLevel);                                  // the scene that the party comes back to, unless it is the one it left

    // Who fights at the side of this one: the stronger the party, the more. With an override it stands alone.
    List<std::string> PreGenerateList(Handle<class FeatController> featController, int overrideNum);
    void GenerateMonsterList(const class EntityController& entityController);       // those of the one that was met: its very list, so that the fallen are gone from it

    // One that nobody meets: its numbers are those that it would have in a battle. It goes with its parent.
    static Handle<Object> Specimen(const Object& model);
    int GenerAllMonsters() const;                                       // the bestiary knows every kind then; gives how many traits they have

    bool GetSpeciesKnown(std::string_view monsterName) const;           // every trait of its species
    float GetLoreBonus(std::string_view monsterName, std::string_view monsterType, std::string_view monsterTypeSecondary, std::string_view monsterBody) const;
};
