#pragma once
#include "platform/Describe.h"

// A townsperson on a walk through the scene.
class WandererController : public Record {
    DESCRIBED(WandererController)
    FIELD(std::string, wandererName);       // its template: "Prefabs/Townsfolk/" + wandererName
    FIELD(bool, wanderer);                  // on its way
    FIELD(float, locX);
    FIELD(float, locY);
    FIELD(List<float>, pathX, newList);     // the points of its way
    FIELD(List<float>, pathY, newList);
    FIELD(int, amountAlongPath);            // the point it has reached
};
