#pragma once
#include "platform/Component.h"

class Tilemap;

// An area painted in the scene: who may appear there as the days pass. It is never seen.
class SpawnRules : public Component {
    DESCRIBED(SpawnRules)
    FIELD(List<std::string>, whoCanSpawnHere, newList);     // "cave_rat_1-1"
    FIELD(Handle<Tilemap>, thisTileMap);
    FIELD(List<Cell>, availableTiles, newList);             // where they then stand

    void Created() override;
};
