#pragma once
#include "platform/Component.h"

class ArcaneBase;
class BoxCollider;
class Clip;
class Sprite;
class SpriteRenderer;

// A mark that nobody sees until magic shows it. What it switches on and off then, or when the leader steps on it, stays so.
class ArcaneController : public Component {
    DESCRIBED(ArcaneController)
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Ref<Sprite>, revealedSprite);                                     // its picture, as authored
    FIELD(Ref<ArcaneBase>, arcaneBase);                                     // what is saved of it
    FIELD(Handle<BoxCollider>, thisCollider);
    FIELD(bool, hasTrigger);                                                // acts when the leader steps on it
    FIELD(bool, triggerOnVisible);                                          // or as soon as it is revealed
    FIELD(List<Handle<Object>>, enableGroup, newList);
    FIELD(List<Handle<Object>>, disableGroup, newList);
    FIELD(List<Handle<SpriteRenderer>>, spritesToEnable, newList);
    FIELD(List<Handle<Object>>, activeWhenVisible, newList);
    FIELD(List<Handle<Object>>, disableWhenVisible, newList);
    FIELD(List<Handle<ArcaneController>>, secondaryActivations, newList);   // revealed with it
    FIELD(Ref<Clip>, triggerSound);
    FIELD(float, soundVolume, 1);

    ArcaneController();
    void Created() override;
    void BecameVisible() override;
    void BecameInvisible() override;

    void Show(bool isShown);                        // its picture
    void Find();                                    // seen while it is revealed
    void RevealSecondary();
    void TriggerThis(bool playSound);
    Routine FadeAway(float fadeTimer);              // to nothing
};
