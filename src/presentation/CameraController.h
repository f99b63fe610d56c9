#pragma once
#include "platform/Component.h"

// The main camera.
class CameraController : public Component {
    DESCRIBED(CameraController)
    FIELD(Handle<class Camera>, thisCamera);
};
