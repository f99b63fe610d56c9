#pragma once
#include "platform/Component.h"

class Image;

// Makes a button pulse until the player presses it.
class ButtonBlinker : public Component {
    DESCRIBED(ButtonBlinker)
    FIELD(Handle<Image>, imageToBlink);             // none: its own
    FIELD(Color, color2, Color{1, 0.8255886f, 0.514151f, 1});       // when it is large
    FIELD(Vec3, bigSize, Vec3{1.25f, 1.25f, 1.25f});
    FIELD(float, interval, 0.5f);                   // real seconds in each state
    FIELD(std::string, activateTrigger);            // in the scene, by the press
    FIELD(bool, canBeStopped, true);                // by the press
    FIELD(bool, canBeDestroyed, true);              // before its button is

    void Created() override;
    void Start() override;
    void Enabled() override;
    void OnPointerDown(PointerEvent&) override;
    void OnSubmit() override;
    void DestroyButton();                           // the button looks as before
    static void ClearAll();                         // those that may go

private:
    Routine BlinkButton();
    void Show(bool isBig) const;
    Color color1_;
    Vec3 originalSize_;
    bool hasStarted_ = false;
};
