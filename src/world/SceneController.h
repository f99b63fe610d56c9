#pragma once
#include "world/SceneEntry.h"

// The scene now shown. Every scene has one; SceneController::sceneController is the present one.
class SceneController : public SceneEntry {
    DESCRIBED(SceneController, SceneEntry)
    static constexpr int callOrder = -900;          // everything else of the scene looks for it in its first steps
    static ClassWide<Handle<SceneController>> sceneController;

    void ActivateMustStones();                                      // summoning stones that are awake from the start
    void SpawnWanderers();
    void GrowPlants(float extraTime, bool checkVisibility);
    void ForgetShopBatch();                                         // whoever fills it, begins with that
    void StartBatchShopGeneration();
};
