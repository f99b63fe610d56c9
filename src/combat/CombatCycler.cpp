/*
 * Picks from the order of turns the fighters who are present now, and leaves the battle's own
 * lists as they were.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatPropController.h"
#include "combat/GenerateMonsterRoster.h"
#include "combat/ObjectTimer.h"
#include "combat/WardController.h"
#include "core/FindPathing.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/MusicController.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/MessageQueuer.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(CombatCycler);

List<Handle<CombatController>> CombatCycler::Present() const {
    // Removing from allCombatController itself would shift its places against allEntitiesList and
    // allEntityStats, which share its index.
    const List<Handle<CombatController>> present = allCombatController.Copy();
    // The handle is tested first, so IsPresent is not called through an empty one.
    present.RemoveIf([](const Handle<CombatController>& fighter) { return !fighter || !fighter->IsPresent(); });
    return present;
}
