#pragma once
#include "platform/Component.h"

// The speech of a cutscene.
class ScrollController : public Component {
    DESCRIBED(ScrollController)
    FIELD(float, clickWaitTime);                    // seconds until it takes clicks again
    FIELD(Handle<Object>, speakerPointer);          // a line from the speech to who says it

    FIELD(bool, pickingCharacterToSwap);            // it waits until a member has made room
    FIELD(bool, allowSettings);                     // also while somebody speaks

    void CloseScroll();
    FIELD(Handle<class Image>, speakerImage);
};
