#pragma once
#include "platform/Component.h"

// Something on the field of a battle that lasts for some rounds: a block of ice, a fire. Then it fades, and stands in nobody's way any more.
class ObjectTimer : public Component {
    DESCRIBED(ObjectTimer)
    FIELD(float, objectTimer);                                      // in rounds
    FIELD(Handle<class FadeToNothing>, fadeToNothing);              // takes it away
    FIELD(Handle<class PolygonCollider>, polygonCollider2D);
    FIELD(Handle<class BoxCollider>, boxCollider2D);

    void Created() override;                                        // joins the battle
    void CycleDown();                                               // somebody's turn begins
};
