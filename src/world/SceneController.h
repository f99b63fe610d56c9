#pragma once
#include "world/SceneState.h"

// The scene now shown. Every scene has one; SceneController::sceneController is the present one.
class SceneController : public SceneState {
    DESCRIBED(SceneController, SceneState)
    static constexpr int callOrder = -900;          // everything else of the scene looks for it in its first steps
    static ClassWide<Handle<SceneController>> sceneController;
};
