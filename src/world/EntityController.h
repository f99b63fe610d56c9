#pragma once
#include "world/EntityControllerState.h"

// How one creature, townsperson, pet or party member behaves in a scene.
class EntityController : public EntityControllerState {
    DESCRIBED(EntityController, EntityControllerState)
    void ClearDeadCampRoles();          // the dead and petrified neither tend nor watch nor play
};
