#include "ui/InnOffer.h"
#include "core/Services.h"
#include "platform/Label.h"
#include "text/LocalizationHelper.h"
#include "world/SceneController.h"

DESCRIBE(InnOffer);

void InnOffer::Enabled() {
    const Handle<Label> label = Get<Label>();
    if (!label || !SceneController::sceneController) return;
    const int price = Scene().innCost;
    label->text = price > 0 ? LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Inn_Price", "A room for {0} gold, however long you stay", {price})
                            : LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Inn_Free", "Stay as long as you like");
}
