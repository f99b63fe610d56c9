#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Object.h"
#include "platform/Timeline.h"
#include "story/ActionFamily.h"
#include "story/ScrollController.h"
#include "story/Topics.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

// What cutscenes and talks do to the scroll, and to what the party knows.
class TalkInvokers : public InvokerActions {
    DESCRIBED(TalkInvokers, InvokerActions)

    // The next talk of `dialogue`, or always the same one with genericBool. A cutscene of whatever holds this waits for it.
    void OpenDialogue() {
        Invoker& action = Action();
        if (Scene().inCombat) return;
        Scene().disableMonsterHits = true;
        if (!action.dialogue || action.activationCount >= action.dialogue.Count()) return;
        const Handle<Object> holder = action.object.Parent();
        Shown().scrollController->OpenScroll(action.dialogue[action.activationCount], holder ? holder->Get<TimelinePlayer>() : nullptr);
        if (!action.genericBool) ++action.activationCount;
        action.activated = true;
    }

    void ProgressDialogue() {
        Shown().scrollController->ClickCycle();
        Action().activated = true;
    }

    void RestoreScroll() {
        Shown().scrollController->RestoreScroll();
        Action().activated = true;
    }

    // At the end of a cutscene: what the scroll has hidden. The lore comes once the party has some.
    void RestoreUpperLeftButtons() {
        const List<Handle<Object>>& buttons = Shown().upperLeftButtons;
        for (int i = 0; i < buttons.Count(); ++i) if (i != 1 || Progress().loreEnabled) Show(buttons[i], true);
        Variables().SetDropDownsInteractable(true);
        Shown().scrollController->finished = true;
        Action().activated = true;
    }

    // Leads the talk on: option 1 if the flag otherName of the progress is as genericBool says, else 0.
    void CheckBoolForOptionPath() {
        const bool* flag = FieldOf<bool>(Progress(), Action().otherName);
        Shown().scrollController->GoOnBy(flag && *flag == Action().genericBool ? 1 : 0);
        Action().activated = true;
    }

    void AddWordToDictionary() {                            // otherName
        Topics::Learn(Action().otherName);
        Action().activated = true;
    }
    void AddWordToDictionaryFromInvoker() { AddWordToDictionary(); }
};
DESCRIBE(TalkInvokers, OpenDialogue, ProgressDialogue, RestoreScroll, RestoreUpperLeftButtons, CheckBoolForOptionPath, AddWordToDictionary,
         AddWordToDictionaryFromInvoker);
