#include "presentation/CameraController.h"
#include "platform/Camera.h"

DESCRIBE(CameraController);
