#pragma once
#include "platform/Component.h"

class BoxCollider;
class Sprite;
class SpriteRenderer;

// A thing of the scene that looks out for the party, turns after it, and works its toggle: for whoever comes with a torch, or without,
// or with the light of a spell, or when the air is dry.
class LookController : public Component {
    DESCRIBED(LookController)
    NEEDED(Handle<class ToggleController>, myToggle);
    FIELD(Handle<Object>, lookAtObject);                    // the leader, if nobody else is named

    // It turns, a while after whom it watches has gone by. While it looks that way, nobody else works the toggle.
    FIELD(bool, followsEntity, true);
    FIELD(float, lookDelay);
    FIELD(float, delayTimer);
    FIELD(bool, onRight, true);                             // where that one is, and was in the last frame
    FIELD(bool, previousDirection);
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Ref<Sprite>, rightLookImage);
    FIELD(Ref<Sprite>, leftLookImage);
    FIELD(bool, checkMyParentsXScale);                      // the parent may be mirrored, not it itself

    // What it answers to, and from how near
    FIELD(bool, affectedByTorchOn);
    FIELD(bool, affectedByTorchOff);
    FIELD(float, distanceToTorchAffect, 1.5f);
    FIELD(bool, affectedByLight);
    FIELD(float, effectRange, 2);
    FIELD(bool, affectedByMoisture);
    FIELD(Handle<BoxCollider>, mySpace);                    // once the leader leaves it, the toggle goes off again

    // Two of them
    FIELD(Handle<LookController>, myPartner);
    FIELD(Handle<Object>, onePartnerOn);                    // there while both are on
    FIELD(Handle<Object>, bothPartnersOff);                 // or while they are not

    void Start() override;
    void Update() override;
    void ClickWithToggleState(bool toggleCheck);            // flips the toggle if it stands so
    bool LookingAtPlayer() const;

private:
    bool IsMirrored() const;
    void TurnAfter();
    void Answer(bool isCalled);
};
