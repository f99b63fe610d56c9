/*
 * Takes back an ability or spell that is being aimed in battle. CancelBattleCast first makes sure
 * that no blow has begun, then clears the casting flags, lets the battle drop its aim, and last
 * clears the list, tooltips and highlights from the screen.
 */
#include "magic/BattleCast.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/Navigation.h"
#include "input/BinaryChoiceController.h"
#include "magic/SpellDetails.h"
#include "platform/Widgets.h"
#include "presentation/CircleProjector.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

static void DropAim(CombatCycler& battle) {
    // Struck from the used abilities, or the hero could not choose the same one again. This needs
    // activeAbilityName as it still stands.
    battle.usedAbilities.Remove(battle.activeAbilityName);
    battle.releaseIE.Stop();
    battle.TakeBack();
    battle.combatAbilities->ResetMods();
    battle.combatAbilities->ResetButton(true);
}

static void CloseList(const UIState& shown) {
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    if (shown.skillAbilitySpellButtonHolder) shown.skillAbilitySpellButtonHolder->DestroyChildren();
    if (shown.highlightHolder) shown.highlightHolder->DestroyChildren();
    for (const Handle<Object>& box : {Tracker::ST->floatingToolTip, Tracker::ST->floatingToolTip2, Tracker::ST->leftTooltip}) Show(box, false);
    if (const Handle<Object> mark = Tracker::ST->toolTipItemHighlighter) mark->Destroy();
}

void CancelBattleCast() {
    CombatCycler& battle = Battle();
    if (battle.IsTurnOpen() && battle.combatAbilities->HasBegun()) return;              // a blow that falls cannot be taken back
    UIState& shown = Shown();
    shown.consuming = Tracker::ST->spellDetails->castingSpell = false;
    if (const Handle<CircleProjector> ring = Variables().rangeRingInner) ring->object.SetActive(false);
    // Once the round is over there is no aim left to drop; the windows are closed all the same.
    if (!battle.roundOver) DropAim(battle);
    CloseList(shown);
    // An open choice between two answers keeps clicks disabled.
    if (!Tracker::ST->binaryChoiceController->choiceActive) SceneController::sceneController->disableAllClicking = false;
    if (shown.loreDropdown) shown.loreDropdown->interactable = true;
    // With one of these three windows open, the keys stay there.
    if (!shown.monsterStatisticsToggle && !shown.recipesToggle && !shown.questsToggle) Navigation::ReturnToField();
}
