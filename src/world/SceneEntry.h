#pragma once
#include "world/ScenePlaces.h"

class HeroBase;

// How a scene comes to life around the party: it finds its record, or begins one, and brings back what that says.
class SceneEntry : public ScenePlaces {
    DESCRIBED(SceneEntry, ScenePlaces)
    void Created() override;                        // before everything else of the scene
    void Start() override;
    void FinishedLoading();                         // everybody is there

    void CheckForNewTriggers();                     // those that the record does not know yet are active
    void AddDynamicStashes();                       // containers that were made while the party was here
    void RegisterSecrets();
    Color ChooseTorchColor();
    void SetSceneType(const std::string& sceneState);

private:
    // As it is made
    void TakeOthers();
    void GreetLeader();
    void FindRecord();
    void ShowMist();
    void TakeTorchAlong();
    void HangParticles();
    void BringBackHeroes();
    bool Trains(const HeroBase& hero) const;
    Routine HideLoadingScreen();

    // Before its first frame
    void ReadySticks();
    void ReadyMusic();
    void ReadyView();
    void ReadyTitle();
    void ReadySliders();
    void GoToCheatTarget();
    void RestartTrail();
    Routine ShowCampStatus();
    Routine CalculateBonuses();

    void RestoreCamp();
    class SceneController& Whole();
};
