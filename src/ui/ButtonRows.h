#pragma once
#include "ui/Panels.h"

// The buttons around the field, as far as the story has given them to the player, and the sticks on the screen.
class ButtonRows : public Panels {
    DESCRIBED(ButtonRows, Panels)
    FIELD(List<Handle<Object>>, quickSlotLineUp, newList);          // in battles
    FIELD(bool, quickSlotStatus);                                   // the battle wants them seen
    FIELD(List<Handle<Object>>, flyingButtons, newList);            // on their way to their places
    FIELD(Handle<Object>, iaJoyStick);
    FIELD(List<Ref<class Sprite>>, subSpritesLore, newList);        // of what the lore button offers

    void ToggleButtonLineup();                  // shows what may be used now
    void SetButtonLineup(bool toSet);           // the same, or nothing
    void DisableLineupButtons();                // until the next look at them
    void ToggleQuickSlotLineup();
    void ToggleStatsLineup();

    void ToggleJoystick(bool toggleValue);      // the sticks; that for actions stays wherever there may be something to do
    void JoyStickButton(bool setOnly);          // turns their pictures on or off; or only shows them as they were turned
    void JoystickToggleAlpha(float alpha);      // of the stick to walk with
    void JoystickToggleVisibility(bool isOn);

    // The story gives the player a button: it flies there from the middle of the screen. Then its flag of the progress is set.
    void ButtonPopIntoPlace(Handle<Object> buttonToMimic, const std::string& boolToEnable, bool useSubSprite, const Ref<class Sprite>& spriteToUse);

    void GenerateButtonFlasher(Handle<Object> attachTo);            // points it out
    void ResetButton(Handle<class Image> thisButton);               // its own colour again
    void SetTutorialState(bool onOrOff);                            // shows the running tutorial again, or hides it
    void SetTutorialObject(Handle<Object> setThis);                 // what its present step waits for
    void SetClickedAsTutorialObject();
    void SendMessageMe(const std::string& messageThis);             // runs the operation of that name

private:
    Routine MoveAndScale(Handle<Object> orignalObj, Handle<Object> objectToMS, std::string boolToEnable);
    bool IsFieldFree() const;
    void ShowStickPictures(bool areShown) const;
};
