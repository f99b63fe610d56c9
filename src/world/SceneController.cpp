#include "world/SceneController.h"
#include "platform/NotBuilt.h"

DESCRIBE(SceneController);

ClassWide<Handle<SceneController>> SceneController::sceneController;

void SceneController::ActivateMustStones() { notBuilt("SceneController::ActivateMustStones"); }
void SceneController::SpawnWanderers() { notBuilt("SceneController::SpawnWanderers"); }
void SceneController::GrowPlants(float, bool) { notBuilt("SceneController::GrowPlants"); }
void SceneController::ForgetShopBatch() {
    shopCToGenerateFrom.Clear();
    statsToGenerateFrom.Clear();
    shopsToGenerateFrom.Clear();
    itemsToGenerate.Clear();
}

void SceneController::StartBatchShopGeneration() { notBuilt("SceneController::StartBatchShopGeneration"); }
