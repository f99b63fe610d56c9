#pragma once
#include "exploration/BattleScenes.h"
#include "platform/Collider.h"

class ExitBase;

// A way out: to another place of the same scene, or into another one. Every scene also has one by which everything else changes
// scenes: a new game, a loaded one, a battle.
class LoadNewArea : public BattleScenes {
    DESCRIBED(LoadNewArea, BattleScenes)
    enum class ExitDirection { Out, In, Up, Down };

    FIELD(std::string, levelName);                  // empty: within this scene
    FIELD(ExitDirection, m_ExitDirection, ExitDirection::Out);              // its picture on the map
    FIELD(int, mySound, 3);
    FIELD(float, rangeToClick, 1.45f);
    FIELD(List<std::string>, itemReqToPass, newList);                       // the party must carry all of them
    FIELD(std::string, question);                   // asked before the party leaves, where nobody would expect a way: in English, as in PopUps_Main
    FIELD(Handle<Collider>, colliderName);          // its own; without one it is always within reach
    FIELD(Layers, checkMask);
    FIELD(Handle<class DoorController>, doorController);                    // it stands in this door
    FIELD(bool, partOfDoor);
    FIELD(Handle<class SecretController>, secretController);                // found by passing
    FIELD(Handle<class TriggerController>, myTrigger);
    FIELD(List<Handle<class TriggerController>>, myTriggers, newList);
    FIELD(Ref<ExitBase>, thisExit);                 // what is saved of it

    LoadNewArea();
    std::string Problem(const Object* bearer) const override;
    void Created() override;
    void OnMouseDown() override;
    void OnMouseUp() override;
    void Use();                                     // from anywhere
    void ActivateOnMouseDown();                     // from the menu of places
    void SendLeader();                              // who walks here and leaves
    float CheckDistToExit();

private:
    bool IsRefused() const;
    bool MayPass() const;
    bool IsAgreed();
    void MoveInside();
    void LeaveScene();
    void PlaySound() const;
    Handle<Collider> hit_;                          // the first thing between the leader and the exit
};
