#pragma once
#include "platform/Component.h"

// A post where heroes may train.
class KioskController : public Component {
    DESCRIBED(KioskController)
    FIELD(Ref<class KioskBase>, kioskBase);         // what is saved of it
    FIELD(Handle<class SpriteRenderer>, charImage); // who trains there
    FIELD(Handle<Object>, trainingImage);           // stands lower while somebody does
    FIELD(bool, usingProxy);
    FIELD(Handle<class Slider>, mySlider);          // how far the hero who trains here has come

    void UpdatePos();                               // of the slider, on the screen

    void CheckForSkillAdvancement();                // pays out the time trained, before the hero leaves
};
