/*
 * Answers the presses on the battle buttons, puts those buttons away while a menu covers them, and
 * clears the battle interface. Presses that end a turn all pass through EndTurnBy, which decides
 * in one place whether they count. FillToggleCombatButtons and EmptyToggleCombatButtons are a pair
 * that shares buttonMenuToggles: the first notes what it hides, the second shows just that again
 * and empties the list.
 */
#include "ui/BattleControls.h"
#include "abilities/CombatAbilities.h"
#include "combat/AutomaticTurns.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "magic/SpellDetails.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/TutorialObject.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(BattleControls, GenerateSpellsAbilitiesCombat, SkipTurnProxy, DelayTurnProxy, FleeProxy, AutoProxy, FlipCharProxy,
         SummonHeroProxy, ToggleCombatGrid, UnloadCombat);

// What the player is asked to do now, if anything.
static const TutorialObject* PresentStep() {
    const Handle<TutorialManager> tutorials = Tracker::ST->tutorialManager;
    const Handle<TutorialController> active = tutorials ? tutorials->activeTutorial : nullptr;
    // The index may have run past the last step, as with three steps and index 3. That counts as
    // no step, so EndTurnBy falls back to the ordinary click lock.
    return active && active->currentIndex < active->tutorialObject.Count() ? active->tutorialObject[active->currentIndex].OrNull() : nullptr;
}

// Behind a panel no time passes, so that no turn could end.
bool BattleControls::IsBusy() const {
    const CombatCycler& battle = Battle();
    return Shown().screenIsCoveredByMenu || battle.CheckMovements() || battle.CheckAttacking() || battle.combatAbilities->executingAbilityOrSpell;
}

// Whoever presses twice means one turn. An open list or an aim would keep the next hero from doing anything.
void BattleControls::EndTurnBy(const std::function<void()>& way, bool TutorialObject::*lesson) {
    constexpr double doublePress = 0.4;
    const TutorialObject* step = lesson && SceneController::sceneController->inTutorial ? PresentStep() : nullptr;
    // A present step replaces the click lock by its own flag, so the button a lesson asks for
    // works even while clicks are locked. Flee and auto pass no lesson, so for them the lock
    // decides in a tutorial too.
    const bool isAllowed = step ? step->*lesson : !Scene().clickingDeactivated;
    // After a press at 10.0 seconds, one at 10.3 is dropped and one at 10.5 counts. A refused
    // press leaves turnEnded_ alone, so it does not prolong the wait.
    if (!isAllowed || IsBusy() || Time::real - turnEnded_ < doublePress) return;
    turnEnded_ = Time::real;
    Tracker::ST->spellDetails->CancelSpellsCasting();
    way();
}

void BattleControls::SkipTurnProxy() { EndTurnBy([] { Battle().SkipTurn(); }, &TutorialObject::allowSkipOnly); }
void BattleControls::DelayTurnProxy() { EndTurnBy([] { Battle().DelayTurn(1); }, &TutorialObject::allowDelayOnly); }
void BattleControls::FleeProxy() { EndTurnBy([] { Battle().Flee(); }); }

void BattleControls::AutoProxy() {
    EndTurnBy([] {
        CombatController& hero = *Battle().currentEntityController;
        // Both marks are set before AutoTurnPhase1 runs, so it finds the hero already on
        // automatic.
        hero.usingAutoButton = hero.onAuto = true;
        if (Battle().isHandedOver) Battle().Get<AutomaticTurns>()->AutoTurnPhase1();       // a turn that is about to begin starts by itself
    });
}

void BattleControls::FlipCharProxy() { Battle().FlipCharacter(); }
void BattleControls::SummonHeroProxy(const std::string& heroName) { if (!Scene().clickingDeactivated) Battle().SummonHero(heroName); }

void BattleControls::ToggleCombatGrid() {
    // Bound by reference, so that the flip lands in Progress() itself and the next press starts
    // from there.
    bool& isShown = Progress().combatGridStatus;
    isShown = !isShown;
    Show(gridObject, isShown);
}

// ---- Behind a menu

void BattleControls::FillToggleCombatButtons() {
    // Entries in the list mean that an earlier call has put the buttons away. A second menu over
    // the first then changes nothing.
    if (!SceneController::sceneController->inCombat || !buttonMenuToggles.IsEmpty()) return;
    for (const Handle<Object>& button : {skipTurnButton, delayTurnButton, fleeButton, autoTurnButton, movementDisplay}) {
        // What was off before the menu is not noted and stays off after it: with skip and flee on
        // and the rest off, just those two come back.
        if (!IsOn(button)) continue;
        buttonMenuToggles.Add(button);
        button->SetActive(false);
    }
    Show(turnOrderHolder, false);
    Show(Shown().combatTooltipButton, false);
}

void BattleControls::EmptyToggleCombatButtons() {
    if (!SceneController::sceneController->inCombat) return;
    for (const Handle<Object>& button : buttonMenuToggles) Show(button, true);
    buttonMenuToggles.Clear();
    Show(turnOrderHolder, true);
}

// ---- What the battle shows

void BattleControls::SetSliderColor(Handle<Slider> thisSlider, Color newColor) {
    // The filling is the first child of the slider's second child, so a slider has to keep its
    // parts in that order.
    if (const Handle<Image> filling = thisSlider->object.Child(1)->Child(0)->Get<Image>()) filling->color = newColor;
}

Routine BattleControls::SplitLoadingScreen() {
    co_await Seconds(0.15f);
    const Handle<Object> gate = Shown().loadingScreenSplit;
    if (!gate) co_return;
    const Handle<Element> upper = gate->Child(1)->Get<Element>(), lower = gate->Child(0)->Get<Element>();
    // Each pass moves the halves 15 apart from the middle: an upper half 600 high that starts at 0
    // is out of the way after 40 passes.
    while (upper->anchoredPosition.y < upper->Height()) {
        upper->anchoredPosition.y += 15;
        lower->anchoredPosition.y -= 15;
        co_await RealSeconds(0.01f);
    }
    gate->SetActive(false);
    // Back to 0 once hidden, so that the gate is closed when it is next shown.
    upper->anchoredPosition.y = lower->anchoredPosition.y = 0;
}

void BattleControls::Clear() {
    buttonMenuToggles.Clear();                      // those that would come back after a menu
    Shown().quickSlotStatus = false;
    for (const Handle<Object>& slots : Shown().quickSlotLineUp) Show(slots, false);
    for (const Handle<Object>& part : {skipTurnButton, delayTurnButton, autoTurnButton, fleeButton, combatSummonButton, gridButton, movementDisplay,
                                       actionPanel, Shown().combatTooltipButton})
        Show(part, false);
    // The holders themselves stay, since later battles fill them again; only what was made inside
    // them goes.
    for (const Handle<Object>& holder : {combatStatSlidersGroup, Shown().skillAbilitySpellButtonHolder})
        if (holder) for (const Handle<Object>& made : holder->Children()) made->Destroy();
    Show(turnOrderHolder, true);                    // a menu may have hidden it
    const int portraits = turnOrderHolder ? turnOrderHolder->ChildCount() : 0;
    for (int i = 1; i < portraits; ++i) turnOrderHolder->Child(i)->Destroy();               // the first is their frame
    // The bars were destroyed above, so the lists that go with them are emptied in the same call.
    combatStatSliders.Clear();
    Shown().sliderHPIndicators.Clear();
    allEntitiesID.Clear();
}
