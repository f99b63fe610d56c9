#pragma once
#include "world/EntityFollowing.h"

// How one creature, townsperson, pet or party member behaves in a scene. Out of sight only townsfolk go on with their day.
class EntityController : public EntityFollowing {
    DESCRIBED(EntityController, EntityFollowing)
    void Created() override;
    void Enabled() override;
    void Start() override;
    void Update() override;
    void AfterUpdate() override;
    void BecameVisible() override;
    void BecameInvisible() override;

    void ChooseAction();                            // to wander, to idle or to work
    void GenerateSpawnables();                      // who fights at its side

private:
    void FindOwnParts();
    void FindHeroRecord();
    void LearnGround();
    void JoinScene();
    void RestoreSleep();
    Routine RestUnlessSeen();
    void RunClocks();
    bool WalkWandererPath();                        // false: it left the scene
    void Act();
    void WalkOrRest();
    void Rest();
    bool StaysOutOfLists() const;
};
