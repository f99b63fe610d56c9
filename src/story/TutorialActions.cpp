#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "story/ActionFamily.h"
#include "tutorial/ButtonBlinker.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialManager.h"
#include "world/SceneController.h"

// Scripted actions by which the player is taught something.
class TutorialTriggers : public TriggerActions {
    DESCRIBED(TutorialTriggers, TriggerActions)

    // The lesson inputGameObject of this scene, from where the player left off. One that is being taught goes on.
    void ActivateTutorial() {
        const Handle<Object> lesson = Trigger().inputGameObject;
        TutorialManager& panel = *Tracker::ST->tutorialManager;
        if (!lesson || lesson->IsActive() || !TutorialManager::IsWanted()) return;
        for (const Handle<Object>& other : lesson->Parent()->Children()) other->SetActive(false);
        Variables().StopChatter();
        panel.ResetTutorialbjects();
        lesson->Get<TutorialController>()->Activate();
    }

    // The lesson about a panel, or a battle, by its place inputInt among them. Whoever wants it before the game begins is taught the world, too.
    void OpenATutorialTutorial() {
        if (!Scene().inCombat) TutorialManager::SetWanted(true);
        GameVariables& game = Variables();
        game.arrivedAtDestination = game.attacked = game.delayed = game.skipped = false;
        Scene().disableAllClicking = Scene().disableUIClicking = Scene().clickingDeactivated = Scene().inCombat;
        Tracker::ST->tutorialManager->EnalbeTutorial(Tracker::ST->GMTutorialHolder->Child(Trigger().inputInt)->name);
    }

    // The button inputGameObject pulses until it is pressed. That wakes the trigger inputName2, if it is near.
    void BlinkMenuItem() {
        const Handle<Object> button = Trigger().inputGameObject;
        if (!button) return;
        Handle<ButtonBlinker> pulse = button->Get<ButtonBlinker>();                 // two would not find its size again
        if (!pulse) pulse = button->Add<ButtonBlinker>();
        if (!Trigger().inputName2.empty()) pulse->activateTrigger = Trigger().inputName2;
    }
};
DESCRIBE(TutorialTriggers, ActivateTutorial, OpenATutorialTutorial, BlinkMenuItem);
