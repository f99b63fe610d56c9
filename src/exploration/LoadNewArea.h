#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class ExitBase;

// A way out: to another place of the same scene, or into another one. Every scene also has one by which everything else changes
// scenes: a new game, a loaded one, a battle.
class LoadNewArea : public Component {
    DESCRIBED(LoadNewArea)
    enum class LocationState { Outdoor, Indoor, Underground, OverWorld };
    enum class ExitDirection { Out, In, Up, Down };

    FIELD(std::string, levelName);                  // empty: within this scene
    FIELD(int, playerNewLocX);                      // the tile where the leader arrives
    FIELD(int, playerNewLocY);
    FIELD(LocationState, m_locationState, LocationState::Outdoor);          // what kind of place it leads to
    FIELD(ExitDirection, m_ExitDirection, ExitDirection::Out);
    FIELD(int, mySound, 3);
    FIELD(float, rangeToClick, 1.45f);
    FIELD(List<std::string>, itemReqToPass, newList);
    FIELD(Handle<Collider>, colliderName);
    FIELD(Layers, checkMask);
    FIELD(Handle<class DoorController>, doorController);
    FIELD(bool, partOfDoor);
    FIELD(Handle<class SecretController>, secretController);
    FIELD(Handle<class TriggerController>, myTrigger);
    FIELD(List<Handle<class TriggerController>>, myTriggers, newList);
    FIELD(Ref<ExitBase>, thisExit);                 // what is saved of it
    FIELD(bool, loadScene);                         // the party is on its way out
    FIELD(bool, usingProxy);                        // pressed from afar
    FIELD(bool, usingMoveProxy);                    // the leader has come for it
    FIELD(bool, loadingAsync);
    FIELD(std::string, levelToLoad);

    LoadNewArea();
    void Created() override;
    void OnMouseDown() override;
    void OnMouseUp() override;
    void ActivateOnMouseDown();
    float CheckDistToExit();

    void loadlevelNonAsync(const std::string& level);
    void StartNewGame(const std::string& level, Vec3 loadSpot);
    void LoadSavedLevel();
    void TeleporTo(int newLocX, int newLocY, const std::string& level);

private:
    bool IsRefused() const;
    bool MayPass() const;
    void MoveInside();
    void LeaveScene();
    void CaptureScene() const;
    void BringWaitingHeroes() const;
    Handle<Collider> hit_;                          // the first thing between the leader and the exit
};
