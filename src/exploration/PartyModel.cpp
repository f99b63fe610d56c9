#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "world/EntityController.h"
#include "world/KioskController.h"
#include "world/StashBase.h"

ClassWide<bool> PartyController::partyManagerExists;

