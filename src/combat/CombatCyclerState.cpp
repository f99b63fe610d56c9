#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatPropController.h"
#include "combat/GenerateMonsterRoster.h"
#include "combat/ObjectTimer.h"
#include "combat/WardController.h"
#include "core/FindPathing.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/MusicController.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/MessageQueuer.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

CombatCycler::CombatCycler() : combatStash(New<StashBase>()) { actionInProgress = true; }            // until the first turn

void CombatCycler::BeginAction() { actionStartTime = float(Time::game); }

static bool AnyOf(const List<Handle<CombatController>>& all, bool CombatController::*flag) {
    for (const Handle<CombatController>& one : all) if (one && (*one).*flag) return true;
    return false;
}
bool CombatCycler::CheckMovements() const { return AnyOf(allCombatController, &CombatController::isMoving); }
bool CombatCycler::CheckAttacking() const { return AnyOf(allCombatController, &CombatController::isAttacking); }

void CombatCycler::UsePlayersSpeed() const { Shown().SetWorldSpeed(); }

void CombatCycler::PlaceTurnHighlighter(Handle<CombatController> entityToHighlight) {
    if (!entityToHighlight || !turnCycleHighlighter) return;
    turnCycleHighlighter->SetPosition(entityToHighlight->object.Position());
    if (const Handle<SpriteRenderer> look = turnCycleHighlighter->Get<SpriteRenderer>()) look->SetEnabled(true);
    turnCycleHighlighter->SetActive(true);
}
