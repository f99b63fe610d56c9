#include "input/RadialController.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Graphic.h"
#include "platform/Widgets.h"
#include "world/SceneController.h"

DESCRIBE(RadialController);

// The torch is always there.
static constexpr bool VariableBase::*given[] = {
    &VariableBase::handEnabled, &VariableBase::loreEnabled, &VariableBase::stealthEnabled, &VariableBase::talentEnabled,
    &VariableBase::campEnabled, &VariableBase::mapEnabled,  nullptr,                       &VariableBase::searchEnabled,
};

void RadialController::Open() {
    object.SetActive(true);
    Mark(-1);
    const Handle<CombatCycler> battle = Scene().combatCycler;
    for (int i = 0; i < icons.Count(); ++i) {
        Image& icon = *icons[i];
        if (battle) {
            const Handle<Object> slot = battle->quickSlots->Child(i);
            icon.sprite = slot->Get<Image>()->sprite;
            icon.color = slot->Get<Image>()->color.WithAlpha(slot->Get<Button>()->interactable ? 1 : 0.5f);
        } else {
            icon.sprite = iconSprites[i];
            icon.color = {};
        }
        icon.object.SetActive(battle || !given[i] || Progress().*given[i]);
    }
}

void RadialController::Mark(int sector) {
    highlighter->SetActive(sector >= 0);
    highlighter->SetLocalRotation(Turn::Degrees(float(sector) * 45));
}
