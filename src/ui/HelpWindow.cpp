/*
 * Keeps three views, of pages, cards and hints, one at a time: every change goes through ShowOnly,
 * which turns one on and the other two off. Open also sets the tabs; the toggles change the view
 * alone. ShowPages and ShowCard raise an alert with an empty message before they choose a view.
 */
#include "ui/HelpWindow.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "platform/Interface.h"
#include "story/AlertController.h"
#include "text/MessageQueuer.h"
#include "ui/InfoController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(HelpWindow, Open, LoadInfoBoxes, ToggleDetailedUIInfo, ToggleNormalInfoOnly);

void HelpWindow::ShowOnly(const Handle<Object>& view) const {
    for (const Handle<Object>& one : {Handle<Object>(pages->object), guide, hints}) Show(one, one == view);
}

void HelpWindow::Open() {
    // A second press does not open anything anew, it clicks the alert on.
    if (IsOn(Handle<Object>(object))) return Get<AlertController>()->ClickCycle();
    UI().ShowNextTooltip({});
    // The window may still be off after the call above, and then there is nothing to arrange.
    if (Scene().inCombat || !IsOn(Handle<Object>(object))) return;
    const bool hasHints = !Tracker::ST->messageQueuer->tooltipAlerts.IsEmpty();
    ShowOnly(hasHints ? hints : guide);
    Show(pagesTab, !pages->IsEmpty());
    Show(hintsTab, hasHints);
    // The cards need a tab only when there is another view to come back from; with neither hints
    // nor pages they are already all there is.
    Show(guideTab, hasHints || !pages->IsEmpty());
}

void HelpWindow::LoadInfoBoxes() {
    if (pages->IsEmpty()) return;                   // there are none yet
    pages->OpenFromMemory(Progress().infoTipNum);
    ShowOnly(pages->object);
}

void HelpWindow::ToggleDetailedUIInfo() { ShowOnly(guide); }
void HelpWindow::ToggleNormalInfoOnly() { ShowOnly(hints); }

static void OpenEmpty(const HelpWindow& window) { window.Get<AlertController>()->OpenAlert("", 0, false, "", false, false, false, nullptr, false); }

void HelpWindow::ShowPages() {
    OpenEmpty(*this);
    ShowOnly(pages->object);
}

void HelpWindow::ShowCard(int number) {
    OpenEmpty(*this);
    ShowOnly(guide);
    const Handle<Object> card = guide->Child(number);
    Interface::Select(card);
    Interface::Submit(*card);
}
