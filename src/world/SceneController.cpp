#include "world/SceneController.h"

DESCRIBE(SceneController);

ClassWide<Handle<SceneController>> SceneController::sceneController;
