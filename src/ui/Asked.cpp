/*
 * Ranks what waits for the player by testing the state of UI and scene in order of precedence,
 * where the first match wins, and lets something else open only if that one answer is among those
 * its caller accepts.
 */
#include "ui/Asked.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Widgets.h"
#include "story/AlertController.h"
#include "story/ScrollController.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include <algorithm>

// Notes about a button and the guide only explain.
static bool IsNotice() { return IsOn(Shown().alertScroll) && !Shown().showingInfo && !Variables().autoTooltip; }

static bool IsFriendChosen() {
    const Handle<CombatCycler> battle = Scene().combatCycler;
    return Party().usingOptionOnCharacter || (battle && battle->waitingForResponse && battle->targetAllied);
}

Asked WhatIsAsked() {
    const UIState& shown = Shown();
    const SceneController& scene = Scene();
    for (const Handle<Object>& question : {shown.inputScroll, shown.characterCreationUI, shown.locationSelectMenu, shown.charSelectMenu}) if (IsOn(question)) return Asked::Question;
    // Tested before disableAllClicking, so an open lock still counts as Lock while clicking is
    // off.
    if (IsOn(shown.disarmController) || IsOn(shown.exchangeController)) return Asked::Lock;
    if (shown.respeccing || scene.disableAllClicking || scene.cutsceneWithCombat || IsOn(shown.dialogueScroll)) return Asked::Question;
    if (scene.dialogueOpen) return shown.scrollController->allowSettings ? Asked::Speech : Asked::Question;
    // An alert whose yes button is on wants a choice: a caller that accepts only Notice is still
    // refused.
    if (IsNotice()) return IsOn(Handle<Object>(shown.alertController->yesButton->object)) ? Asked::Question : Asked::Notice;
    if (shown.shopping || shown.servicing || shown.training || shown.brewing) return Asked::Trade;
    if (shown.talking) return Asked::Talk;
    if (shown.stashIsOpen) return Asked::Chest;
    return IsFriendChosen() ? Asked::Target : Asked::Nothing;
}

bool MayOpen(bool isOpen, std::initializer_list<Asked> over) {
    if (isOpen) return true;
    const Asked asked = WhatIsAsked();
    if (asked != Asked::Nothing && std::ranges::find(over, asked) == over.end()) return false;
    // The scroll can be on though Nothing is asked, since IsNotice passes over info and tooltips;
    // it gets its click here too.
    if (IsOn(Shown().alertScroll)) Shown().alertController->ClickCycle();
    return true;
}
