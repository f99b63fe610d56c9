#include "world/StoneController.h"
#include "core/SceneBase.h"

DESCRIBE(StoneController);
