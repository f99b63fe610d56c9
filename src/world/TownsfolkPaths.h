#pragma once
#include "platform/Component.h"

// A place where a townsperson is to be at its hour, and what happens there.
class TownsfolkPaths : public Component {
    DESCRIBED(TownsfolkPaths)
    enum class LocationState { Outdoor, Indoor, Underground, OverWorld };
    FIELD(Vec3, thisLocation);
    FIELD(LocationState, m_locationState, LocationState::Outdoor);
    FIELD(bool, enterDoor);
    FIELD(bool, exitDoor);
    FIELD(bool, enterBed);
    FIELD(bool, exitBed);
    FIELD(bool, performIdle);
    FIELD(bool, performWork);
    void Created() override { thisLocation = object.Position(); }
};
