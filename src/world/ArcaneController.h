#pragma once
#include "platform/Component.h"

// An arcane mark on the ground.
class ArcaneController : public Component {
    DESCRIBED(ArcaneController)
    FIELD(Ref<class ArcaneBase>, arcaneBase);       // what is saved of it
    FIELD(Handle<class BoxCollider>, thisCollider); // its area
    FIELD(bool, hasTrigger);                        // it has an effect on whoever steps on it

    ArcaneController();
    void TriggerThis(bool playSound);
};
