#include "core/Services.h"
#include "story/ActionFamily.h"
#include "ui/HelpWindow.h"
#include "ui/InfoController.h"
#include "ui/UIState.h"

// Pages of pictures and texts, which the player finds again under the help.
class InfoTriggers : public TriggerActions {
    DESCRIBED(InfoTriggers, TriggerActions)

    // For each row: a picture of listOfStrings, "sheet_frame", framed if listOfInts has a 1 there, and a text of strings.
    void CreateInfoDisplay() {
        const List<bool> framed(newList);
        for (const int flag : Trigger().listOfInts) framed.Add(flag != 0);
        Pages().CreateInfoBoxes(Trigger().listOfStrings, framed, Trigger().strings);
        Shown().alertScroll->Get<HelpWindow>()->ShowPages();
    }
    void CreateInfoDisplayFromMemory() {                        // inputInt
        if (Pages().IsEmpty()) return;
        Pages().OpenFromMemory(Trigger().inputInt);
        Shown().alertScroll->Get<HelpWindow>()->ShowPages();
    }

private:
    static InfoController& Pages() { return *Shown().infoController; }
};
DESCRIBE(InfoTriggers, CreateInfoDisplay, CreateInfoDisplayFromMemory);
