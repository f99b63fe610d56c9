#include "economy/BrewController.h"
#include "platform/NotBuilt.h"

DESCRIBE(BrewController);

void BrewController::CheckBrewMenu() { notBuilt("BrewController::CheckBrewMenu"); }
void BrewController::EmptyBrewery() { notBuilt("BrewController::EmptyBrewery"); }
void BrewController::TakePotion() { notBuilt("BrewController::TakePotion"); }
void BrewController::AddPotionIngredientsToCraftTable() { notBuilt("BrewController::AddPotionIngredientsToCraftTable"); }
void BrewController::SetBrewHighlightButtons() { notBuilt("BrewController::SetBrewHighlightButtons"); }
