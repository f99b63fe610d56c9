#pragma once
#include "platform/Component.h"

class ControllerRebindManager;

// Tells which key and which pad button does what, and lets the player change them. A third page is about the sticks on the screen.
class ControlsWindow : public Component {
    DESCRIBED(ControlsWindow)
    NEEDED(List<Handle<Object>>, pages, newList);
    NEEDED(List<Handle<Object>>, tabs, newList);    // one for each
    NEEDED(Handle<Object>, keyRows);
    NEEDED(Handle<ControllerRebindManager>, buttonRows);
    NEEDED(Handle<Object>, rowTemplate);            // a name, and a button with what is bound

    void EnableKeyBinding();
    void ClearWindows();
    void ShowPage(int page);
    void Reset();                                   // what the page shows
    void Update() override;

private:
    void Fill();
    Handle<Object> AddRow(const Handle<Object>& rows, const char* title) const;
    bool isFilled_ = false;
};
