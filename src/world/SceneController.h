#pragma once
#include "world/SceneEntry.h"

// The scene now shown. Every scene has one; SceneController::sceneController is the present one. Each family of its operations has
// a header of its own.
class SceneController : public SceneEntry {
    DESCRIBED(SceneController, SceneEntry)
    static constexpr int callOrder = -900;          // everything else of the scene looks for it in its first steps
    static ClassWide<Handle<SceneController>> sceneController;
};
