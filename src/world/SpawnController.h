#pragma once
#include "platform/Component.h"

// Fills a scene with monsters again as the days pass.
class SpawnController : public Component {
    DESCRIBED(SpawnController)
    FIELD(List<Handle<Object>>, spawnChooser, newList);             // what may come, to be copied; these never wake
    FIELD(double, spawnCounter);                    // days since the last one came

    void Setup();                                   // when the party enters: makes up for the days it was away
};
