#pragma once
#include "platform/Component.h"

// Something that comes over other parts of the interface. What lies beneath is neither seen nor pressed until it is gone.
class Cover : public Component {
    DESCRIBED(Cover)
    FIELD(List<Handle<Object>>, beneath, newList);
    void Enabled() override { Hide(true); }
    void Disabled() override { Hide(false); }
private:
    void Hide(bool isHidden) const;
};
