#include "exploration/PartyModel.h"
#include "combat/CombatController.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/KioskController.h"
#include "world/StashBase.h"

DESCRIBE(PartyModel);

ClassWide<bool> PartyModel::partyManagerExists;

PartyController& PartyModel::Whole() { return static_cast<PartyController&>(*this); }
