/*
 * Gives the battle's state its stash at the start, times actions, tells from the list of fighters
 * whether anybody walks or attacks, and marks whose turn it is.
 */
#include "combat/CombatCycler.h"
#include "combat/CombatController.h"
#include "core/Services.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "ui/UIState.h"
#include "world/StashBase.h"

CombatCycler::CombatCycler() : combatStash(New<StashBase>()) { actionInProgress = true; }            // until the first turn

void CombatCycler::BeginAction() { actionStartTime = float(Time::game); }

// The flag is a pointer to member, so one loop serves both checks; null handles are skipped, and
// an empty list gives false.
static bool AnyOf(const List<Handle<CombatController>>& all, bool CombatController::*flag) {
    for (const Handle<CombatController>& one : all) if (one && (*one).*flag) return true;
    return false;
}
bool CombatCycler::CheckMovements() const { return AnyOf(allCombatController, &CombatController::isMoving); }
bool CombatCycler::CheckAttacking() const { return AnyOf(allCombatController, &CombatController::isAttacking); }

void CombatCycler::UsePlayersSpeed() const { Shown().SetWorldSpeed(); }

void CombatCycler::PlaceTurnHighlighter(Handle<CombatController> entityToHighlight) {
    // If either is null, a marker already shown stays where it was.
    if (!entityToHighlight || !turnCycleHighlighter) return;
    // Moved before it is switched on, so a hidden marker does not appear at its former place.
    turnCycleHighlighter->SetPosition(entityToHighlight->object.Position());
    if (const Handle<SpriteRenderer> look = turnCycleHighlighter->Get<SpriteRenderer>()) look->SetEnabled(true);
    turnCycleHighlighter->SetActive(true);
}
