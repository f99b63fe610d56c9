#pragma once
#include "platform/Component.h"

// The sign over somebody's head. A press on it is meant for whoever stands below, if that one takes any.
class HeadSign : public Component {
    DESCRIBED(HeadSign)
    void Start() override;
    void Update() override;
    void OnMouseDown() override;
    void OnMouseUp() override;

private:
    Handle<class EntityController> Bearer() const;
};
