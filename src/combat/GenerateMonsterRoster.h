#pragma once
#include "platform/Component.h"

// Who takes part in the next battle, and how well the party knows them.
class GenerateMonsterRoster : public Component {
    DESCRIBED(GenerateMonsterRoster)
    bool GetSpeciesKnown(std::string_view monsterName) const;           // every trait of its species
    List<std::string> PreGenerateList(Handle<class FeatController> featController, int overrideNum);       // who fights at the side of this one
};
