#include "presentation/CameraController.h"

DESCRIBE(CameraController);
