/*
 * Gives the class-wide flag of the party its one definition.
 */
#include "exploration/PartyController.h"

ClassWide<bool> PartyController::partyManagerExists;

