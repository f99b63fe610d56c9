#pragma once
#include "platform/Component.h"

// The picture of a container on an object of its own: it tells the container when it comes into view.
class SubStashController : public Component {
    DESCRIBED(SubStashController)
    FIELD(Handle<class StashController>, myParentStashC);
    void BecameVisible() override;
    void BecameInvisible() override;
};
