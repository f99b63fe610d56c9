#pragma once
#include "world/SceneState.h"

// How a scene comes to life around the party: it finds its record, or begins one, and brings back what that says.
class SceneEntry : public SceneState {
    DESCRIBED(SceneEntry, SceneState)
    void Created() override;                        // before everything else of the scene
    void Start() override;
    void FinishedLoading();                         // everybody is there

    void CheckForNewTriggers();                     // those that the record does not know yet are active
    void AddDynamicStashes();                       // containers that were made while the party was here
    void RegisterSecrets();
    Color ChooseTorchColor();
    void SetSceneType(const std::string& sceneState);

    // True: clears the fog that the party has lifted here; false: notes what it has lifted since it came.
    void ReconcileFogTiles(bool loadingScene);
    Routine SetFogTilesIE();                        // around the leader, at once


private:
    void TakeOthers();
    void FindRecord();
    void BringBackHeroes();
    void RestartTrail();
    Routine HideLoadingScreen();
    Routine CalculateBonuses();
    Routine WithinFirstSecond();
};
