#pragma once
#include "platform/Actions.h"
#include "platform/Component.h"

// Which window keys and pads move in, and between what.
class UIJoystickController : public Component {
    DESCRIBED(UIJoystickController)

    // ---- PadHandlers.cpp
    // Hears what the pads do and writes it into the key mapper, where everybody reads it. The first pad on which a button is
    // pressed is the player's: buttons and triggers of others are not heard while it is plugged in.
    std::shared_ptr<Pad> selectedGamepad;
    std::shared_ptr<Pad> thisGamePad;               // the one that rumbles: plugged in when the game began

    void Created() override;
    void Start() override;
    void AfterUpdate() override;
    void Destroyed() override;
    bool AcceptGamepadInput(const ActionNotice& context);
    void ShakeGamePad(float shakeTime, float lowFreq, float highFreq);         // for 99999 seconds means for this frame

    // ---- UIJoystickController.cpp
    FIELD(List<Handle<Object>>, objectsList, newList);      // what the frame may move to now
    FIELD(bool, dragObjectCheck);                           // what it moves to may be dragged
    FIELD(bool, usedWASD);                                  // the movement keys drive the interface

    FIELD(bool, dropDownOpen);
    FIELD(bool, buttonAClickDelay);                         // the next press has been used up
    FIELD(bool, lockoutXYAB);                               // the four buttons rest for a moment
    FIELD(bool, radialOpen);                                // the wheel of actions
    FIELD(float, movingUnderRadial);                        // seconds until walking goes on after it

    void ResetHJoystickHighlights(Handle<Object> buttonTarget = {});        // forgets what was in reach, and rests there
    void SetWindowState(std::string_view windowName);
    void CheckDragPrep();                                   // a drag that the pad asked for begins
    void OpenInventory();
    void CycleDropDown();                                   // moves into the list that is open

    // In battles
    FIELD(Vec3, oldComabtPos);                              // where the frame last was on the field
    FIELD(bool, selectButtonDown);
    FIELD(bool, showingKeys);
    void ShowKeys(bool toToggle, bool disableAll);
    void SetHighlighterCombatSize();
    Handle<Object> FindNearestDirectional(Vec3 direction);

private:
    // ---- PadHandlers.cpp
    Routine ShakeGamepadIE(float shakeTime);
    std::unique_ptr<ActionMap> actions_;
};
