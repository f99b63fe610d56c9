#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class Clip;
class DoorBase;
class Sprite;
class SpriteRenderer;

// A door, a gate, or a passage that has to be broken open. Closed it stands in the way; open it lies on a layer that nobody minds.
class DoorController : public Component {
    DESCRIBED(DoorController)
    FIELD(std::string, doorName);                                   // its object's; its record is found by it
    FIELD(std::string, keyName);                                    // the item that opens it
    FIELD(Ref<DoorBase>, doorBase);                                 // what is saved of it
    FIELD(Handle<Object>, thePlayer);
    FIELD(Handle<Object>, myDoor);
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<Object>, entrance);                                // there only while it is open

    // Its parts and their pictures
    FIELD(List<Handle<SpriteRenderer>>, thisDoor, newList);
    FIELD(List<Ref<Sprite>>, openSprites, newList);
    FIELD(List<Ref<Sprite>>, closedSprites, newList);
    FIELD(List<Ref<Sprite>>, proxySprites, newList);                // on the disc of things within reach: open, closed

    FIELD(Handle<class LoadNewArea>, loadNewArea);                  // the way out behind it
    FIELD(Layers, checkMask);
    FIELD(float, clickdistance, 1.65f);
    FIELD(Handle<class SecretController>, secretLink);              // found by opening it
    FIELD(Handle<class StashController>, stashLink);                // seen once it is broken
    FIELD(Handle<Object>, disableOnOpen);                           // gone while it is open
    FIELD(List<Handle<Object>>, disableTheseOnOpen, newList);       // gone for good
    FIELD(Ref<Clip>, openSound);
    FIELD(Ref<Clip>, closeSound);
    FIELD(Ref<Clip>, destroySound);
    FIELD(bool, staysOpen);
    FIELD(bool, startsOpen);
    FIELD(bool, allowPicking, true);
    FIELD(int, lockDifficulty);

    DoorController();
    void Created() override;
    void Start() override;
    void BecameVisible() override;
    void BecameInvisible() override;
    void BeforeDrawing() override;
    void OnMouseDown() override;                                    // opens or closes it, or shows its lock, if the leader reaches it
    void OnMouseUp() override;                                      // or lets the leader walk there

    void CheckDoorStatus();
    void OpenCloseDoor();
    void StartDoorDestroyed();                                      // broken already when the party comes

    // For what scenes want of it
    void SecretFound();
    void UsePickAxeOnDoor() {}

    // Nobody asks for these.
    Routine DisableDoor();

private:
    void ShowParts(const List<Ref<Sprite>>& sprites);
    void StandAside();
    void Open();
    void Close();
    void Break();
    void RevealSecret(bool isDestroyed);
    float Reach() const;
};
