#pragma once
#include "platform/Component.h"

// Wards and auras on the battlefield.
class WardMasterController : public Component {
    DESCRIBED(WardMasterController)

    // One entry for each ward in each of these four
    FIELD(List<Handle<class Tilemap>>, allWards, newList);
    FIELD(List<Handle<Object>>, wardCarrier, newList);              // on whom or what it sits
    FIELD(List<Handle<class WardController>>, wardControllers, newList);
    FIELD(List<bool>, combatOnly, newList);

    FIELD(bool, usingWard);                                         // the blow being resolved is a ward's
};
