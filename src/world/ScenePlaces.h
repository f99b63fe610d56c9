#pragma once
#include "world/SceneGrowth.h"

class StoneBase;
class WandererController;

// What is in this scene and matters beyond it: stones between which the party travels, posts where heroes train, townsfolk who
// are only passing.
class ScenePlaces : public SceneGrowth {
    DESCRIBED(ScenePlaces, SceneGrowth)
    void ActivateStone(const std::string& summoningStoneName);
    void ActivateKeyStone(Handle<Object> thisKeyStone);
    void ActivateMustStones();                      // those that are awake from the start

    // The nearest stone that is awake: here, or else in the scenes next to this one, or else in those next to them. It is then in
    // `stoneLevelName` and `stoneVector`.
    void FindNearestSceneStone();
    void TeleportToSummoningStone();                // there, or to where the game begins
    List<Ref<StoneBase>> GetAllStones(bool foundOnly) const;        // of all scenes seen so far, each name once

    void AssignToKiosk(class KioskController& thisKiosk);           // whoever trains there walks to it, or appears
    void UpdateKiosks();

    void SpawnWanderers();                          // where they were when the party left
    Routine SetWandererOnPath(Ref<WandererController> wandererController, Handle<class EntityController> thisEC);

private:
    struct Nearest;
    void PutLeader(Vec3 place) const;
};
