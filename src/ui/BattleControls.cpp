#include "ui/BattleControls.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "platform/Screen.h"
#include "platform/Widgets.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/TutorialObject.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(BattleControls, SkipTurnProxy, DelayTurnProxy, FleeProxy, AutoProxy, FlipCharProxy, SummonHeroProxy, ToggleCombatGrid);

static CombatCycler& Battle() { return *SceneController::sceneController->combatCycler; }
static bool IsClickingOff() { return SceneController::sceneController->clickingDeactivated; }

// What the player is asked to do now, if anything.
static const TutorialObject* PresentStep() {
    const Handle<TutorialManager> tutorials = Tracker::ST->tutorialManager;
    const Handle<TutorialController> active = tutorials ? tutorials->activeTutorial : nullptr;
    return active && active->currentIndex < active->tutorialObject.Count() ? active->tutorialObject[active->currentIndex].OrNull() : nullptr;
}

bool BattleControls::IsBusy() const { return Battle().CheckMovements() || Battle().CheckAttacking() || Battle().combatAbilities->executingAbilityOrSpell; }

void BattleControls::SkipTurnProxy() {
    if (IsBusy()) return;
    if (const Handle<Object> list = Tracker::ST->uiController->skillAbilitySpellButtonHolder) for (const Handle<Object>& entry : list->Children()) entry->Destroy();
    const TutorialObject* step = SceneController::sceneController->inTutorial ? PresentStep() : nullptr;
    if (step ? step->allowSkipOnly : !IsClickingOff()) Battle().SkipTurn();
}

void BattleControls::DelayTurnProxy() {
    if (IsBusy()) return;
    const TutorialObject* step = PresentStep();
    if (!IsClickingOff() || (step && step->allowDelayOnly)) Battle().DelayTurn(1);
}

void BattleControls::FleeProxy() { Battle().Flee(); }
void BattleControls::FlipCharProxy() { Battle().FlipCharacter(); }
void BattleControls::SummonHeroProxy(const std::string& heroName) { if (!IsClickingOff()) Battle().SummonHero(heroName); }

void BattleControls::AutoProxy() {
    if (IsClickingOff()) return;
    Battle().currentEntityController->usingAutoButton = Battle().currentEntityController->onAuto = true;
    Battle().AutoTurnPhase1();
}

void BattleControls::ToggleCombatGrid() {
    bool& isShown = Tracker::ST->gameVariables->myVariables->combatGridStatus;
    isShown = !isShown;
    Show(gridObject, isShown);
}

void BattleControls::SetSliderColor(Handle<Slider> thisSlider, Color newColor) {
    if (const Handle<Image> filling = thisSlider->object.Child(1)->Child(0)->Get<Image>()) filling->color = newColor;
}

Routine BattleControls::SplitLoadingScreen() {
    co_await Seconds(0.15f);
    const Handle<Object> gate = Tracker::ST->uiController->loadingScreenSplit;
    if (!gate) co_return;
    const Handle<Element> upper = gate->Child(1)->Get<Element>(), lower = gate->Child(0)->Get<Element>();
    while (upper->anchoredPosition.y < float(Screen::height)) {
        upper->anchoredPosition.y += 15;
        lower->anchoredPosition.y -= 15;
        co_await RealSeconds(0.01f);
    }
    gate->SetActive(false);
    upper->anchoredPosition.y = lower->anchoredPosition.y = 0;
}
