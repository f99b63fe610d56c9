#pragma once
#include "platform/Component.h"

class Camera;
class Element;

// The stick on the screen, under the left thumb. A pad's left stick does the same.
class FixedJoystick : public Component {
    DESCRIBED(FixedJoystick)
    FIELD(Handle<Element>, background);             // its own element, unless another is named
    FIELD(Handle<Element>, handle);
    FIELD(Handle<class PlayerController>, playerController);
    FIELD(Vec2, joystickPosition);                  // its centre on the screen, as of the last press
    FIELD(bool, joyStickInUse);
    FIELD(Vec2, direction);                         // from the centre, in pixels of a screen of 1280 x 720; a pad or a key pushes up to 100 for each axis
    FIELD(Vec2, input);                             // the same from 0 to 1
    FIELD(float, divider1, 1);                      // its width by this: where the push is full
    FIELD(float, divider2, 2);                      // and how far the handle goes then
    FIELD(float, handLimitReplacer, 1);
    FIELD(bool, controllerInUse);
    FIELD(bool, controllerLastFrame);

    void Created() override;
    void Update() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

    void SimulatePointerUp();                       // lets go of it: the leader stops
    void ResetJoystick();                           // the leader goes on

    // An unseen stick appears where the player presses, takes that press, and goes again.
    void AppearAt(Vec2 place);
    void Disappear();

    // Nobody asks for these.
    FIELD(Handle<Object>, fakeHandle);              // rests in its place while it appears only where it is pressed

private:
    Element& Background() const;
    void Centre();
    void Push(Vec2 pointer);
    void FollowPointer();
    bool followsPointer_ = false;                   // it was not there yet when the press began
};
