/*
 * Writes the price of a room, or that the stay is free, onto its own label whenever it is enabled.
 */
#include "ui/InnOffer.h"
#include "core/Services.h"
#include "platform/Label.h"
#include "text/LocalizationHelper.h"
#include "world/SceneController.h"

DESCRIBE(InnOffer);

std::string InnOffer::Words() {
    const int price = Scene().innCost;
    return price > 0 ? LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Inn_Price", "A room for {0} gold, however long you stay", {price})
                     : LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Inn_Free", "Stay as long as you like");
}

void InnOffer::Enabled() {
    // The price comes from the scene, so the text stays as it is without a scene controller.
    if (const Handle<Label> label = Get<Label>(); label && SceneController::sceneController) label->text = Words();
}
