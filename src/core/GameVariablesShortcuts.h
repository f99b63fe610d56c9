#pragma once
#include "platform/Component.h"

class Dropdown;

// Keys, pads and the wheel of actions press the same buttons as the pointer, and only while those can be seen.
class GameVariablesShortcuts : public virtual Component {
    DESCRIBED(GameVariablesShortcuts)
    void AttemptTorch();
    void AttemptCamp();
    void AttemptTalent();
    void AttemptStealth();
    void AttemptMap();
    void AttemptSearch();                           // one of the three lists is open at a time; a second press closes it
    void AttemptAction();
    void AttemptLore();
    void AttemptEscape();                           // the menu, unless something else is open
    void AttemptEscape2();                          // by a pad: in any case

    static void Press(Handle<Object> entry);        // selects a button and confirms it

    void SetDropDownsInteractable(bool toSet);
    void FinishBinaryChoice();                      // with the end of this frame
    void FinishSelectionActive();                   // likewise
    void RemoveDraggedObjects();
    void OpenInfoConversation();
    void CheckMouseMovement();
    void PlayInventorySound() {}

private:
    static void PressMenu();
    void PressButton(const char* name, int button);
    void ToggleList(const char* name, int which);
    Routine EndBinaryChoice();
    Routine EndSelection();
};
