/*
 * Opens the collected hints one at a time in the alert window, leafs through them, and decides
 * which of the two hint buttons is on the screen. The hints of the field and those of battles
 * share one tooltipNum, so ShowNextTooltip and NextToolTip bring it into the range of their list
 * before OpenHint uses it as an index. In a battle the hint button leads to the question about a
 * tutorial instead. ResetTurnOutliners undoes what TooltipController does to mark a combatant.
 */
#include "ui/UIController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonNames.h"
#include "lifecycle/SettingsController.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Unicode.h"
#include "rules/EntityStats.h"
#include "story/AlertController.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "tutorial/TutorialManager.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

static const List<std::string>& Hints() { return Tracker::ST->messageQueuer->tooltipAlerts; }
static AlertController& Alert() { return *Shown().alertController; }

// The parts are found by their place among the window's children, so their order there must stay
// as it is. Child 4 follows the setting for further tutorials, whatever the count.
static void ShowParts(int count) {
    const Object& window = Alert().object;
    for (int i = 0; i < count; ++i) window.Child(i)->SetActive(true);
    window.Child(4)->SetActive(Progress().secondaryTutorialsEnabled);
}

// Translators find a hint by its first four words.
static std::string Translated(const std::string& hint) {
    std::size_t end = 0;
    // Each round moves end to the next space: in "Press the left button twice" it goes 5, 9, 14,
    // 21, and the key is made of "Press the left button". A hint of four words or fewer leaves end
    // at npos, and substr then takes all of it.
    for (int word = 0; word < 4 && end != hint.npos; ++word) end = hint.find(' ', word ? end + 1 : 0);
    const std::string key = LocalizationHelper::SanitizeKeyPart(hint.substr(0, end));
    // The hint itself is the fallback. Button names are filled in last, so they get into
    // translated texts, too.
    return ButtonNames::FillIn(LocalizationHelper::GetLocalizedStringOrFallback("Tutorial_Main", key, hint));
}

// There is one button for the field and one for battles, where something must stand behind it.
void UIController::ShowHintButton() const {
    const bool fights = SceneController::sceneController->inCombat;
    const Handle<TutorialManager> lessons = Tracker::ST->tutorialManager;
    Show(tooltipButton, !fights && !aMenuIsOpen() && !SceneController::sceneController->inMenu && !Variables().deathMode);
    Show(combatTooltipButton, fights && !screenIsCoveredByMenu && lessons && !lessons->uiTutorials.IsEmpty());
}

void UIController::OpenHint(const List<std::string>& hints, bool hasLargeLayout) {
    if (hints.IsEmpty()) Alert().OpenAlert("", 0, false, "", false, false, false, nullptr, false);
    else {
        const std::string& hint = hints[tooltipNum];
        // The length is that of the hint before translation: from 250 on it gets the large layout,
        // if the caller allows it.
        Alert().OpenAlert(Translated(hint), 0, true, "", hasLargeLayout && Unicode::Count(hint) > 249, false, false, nullptr, true);
    }
    Alert().tooltipNumbers->text = std::to_string(tooltipNum + 1) + " / " + std::to_string(hints.Count());
}

void UIController::ShowNextTooltip(Handle<Object>) {
    const SceneController& scene = **SceneController::sceneController;
    if (scene.disableUIClicking || !scene.AreHandsFree()) return;
    if (Hints().IsEmpty()) Alert().object.Child(3)->SetActive(false);
    if (!detailedUIInfoUIElements.IsEmpty()) detailedUIInfoUIElements[0]->SetActive(false);
    // Leaves before tooltipNum is touched, so the place among the field's hints is kept.
    if (scene.inCombat) return OfferTutorial();
    showingInfo = true;

    const int last = Hints().Count() - 1;
    // Without hints last is -1 and so is tooltipNum; OpenHint then shows an empty alert with "0 /
    // 0".
    tooltipNum = std::min(std::max(tooltipNum, 0), last);
    Log::Line("Opening Alert from UIController Tooltip");
    OpenHint(Hints(), true);
    // The last hint is on show, so nothing is left for the button to flash for.
    if (tooltipNum == last) toolTipActive = false;
    ShowParts(3);
    Shown().FixCJKWrapping(Alert().tooltipNumbers);
    Progress().furthestSeenTooltipNum = tooltipNum;
}

void UIController::OfferTutorial() {
    const Tracker& all = **Tracker::ST;
    const CombatCycler& battle = *Shown().combatCycler;
    // The question is put during a hero's turn while no action is running.
    if (battle.actionInProgress || !battle.currentEntityStats || !battle.currentEntityStats->entityController->isHero) return;
    all.floatingTrigger->inputInt = 2;
    all.binaryChoiceController->Ask(LocalizationHelper::GetLocalizedStringOrFallback("Tutorial_Main", "Tutorial_Query", "Would you like to follow a Tutorial?"), "OpenATutorialTutorial");
}

void UIController::NextToolTip(bool forward) {
    const bool inCombat = SceneController::sceneController->inCombat;
    const List<std::string>& hints = inCombat ? Tracker::ST->messageQueuer->combatTooltipAlerts : Hints();
    if (hints.IsEmpty()) return;
    // Stops at both ends instead of going round: with 5 hints, forward from index 4 stays at 4.
    tooltipNum = Clamp(tooltipNum + (forward ? 1 : -1), 0, hints.Count() - 1);
    Log::Line("Opening Alert from UIController NextToolTip");
    OpenHint(hints, !inCombat);
    if (!inCombat) ShowParts(4);
}

void UIController::ResetTurnOutliners() {
    const Handle<CombatCycler> battle = Shown().combatCycler;
    if (!SceneController::sceneController->inCombat || !battle) return;
    for (const Handle<Object>& outline : battle->turnOrderOutliners) if (outline) outline->Destroy();
    battle->turnOrderOutliners.Clear();
    // Where life is shown all the time, numbers and bars stay as they are.
    if (Tracker::ST->settingsController->displayHPAlways) return;
    for (const Handle<TextGraphic>& life : sliderHPIndicators) {
        if (!life || !life->object.IsActiveInScene() || !life->object.Parent()) continue;
        life->object.SetActive(false);
        // Takes back the height of 0.3 that CreateAnOutliner gives the bar of a marked combatant.
        life->object.Parent()->SetLocalScale({0.9f, 0.15f, 1});
    }
}
