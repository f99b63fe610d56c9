#pragma once
#include "platform/Component.h"

// Something on the field of a battle that lasts for some rounds: a block of ice, a fire. Then it fades, and is in nobody's way.
class ObjectTimer : public Component {
    DESCRIBED(ObjectTimer)
    FIELD(float, objectTimer);                                      // in rounds
    FIELD(Handle<class FadeToNothing>, fadeToNothing);              // takes it away
    FIELD(Handle<class PolygonCollider>, polygonCollider2D);
    FIELD(Handle<class BoxCollider>, boxCollider2D);

    void Created() override;                                        // joins the battle
    void CycleDown();                                               // somebody's turn begins
};
