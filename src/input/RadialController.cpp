/*
 * Fills the wheel's icons afresh on opening, from the battle's quick slots or else from fixed
 * sprites and progress flags. Opening also clears the highlight, so a sector has to be marked
 * after Open, not before. One index serves the icons, the flags and the sprites or slots, so their
 * orders must agree.
 */
#include "input/RadialController.h"
#include "combat/CombatCycler.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "platform/Graphic.h"
#include "platform/Widgets.h"
#include "presentation/ToggleLight.h"
#include "world/SceneController.h"

DESCRIBE(RadialController);

// The torch is always there.
static constexpr bool VariableBase::*given[] = {
    &VariableBase::handEnabled, &VariableBase::loreEnabled, &VariableBase::stealthEnabled, &VariableBase::talentEnabled,
    &VariableBase::campEnabled, &VariableBase::mapEnabled,  nullptr,                       &VariableBase::searchEnabled,
};

// A tent or an inn; pale where nobody can rest.
static void ShowCamp(Image& icon) {
    const SceneBase::CampStatus status = Scene().thisScene->m_CampStatus;
    const bool isInn = status == SceneBase::CampStatus::Inn;
    // The bool is the index: 0 without an inn, 1 with one. Where nobody can rest, entry 0 is used
    // too, at half opacity.
    icon.sprite = Tracker::ST->toggleLight->campSprites[isInn];
    icon.color = Color().WithAlpha(status == SceneBase::CampStatus::None ? 0.5f : 1);
}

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
        // Has to follow the plain sprite and colour, because it replaces both.
        if (!battle && given[i] == &VariableBase::campEnabled) ShowCamp(icon);
        // A null entry is tested before the flag is read through it, and counts as given.
        icon.object.SetActive(battle || !given[i] || Progress().*given[i]);
    }
}

void RadialController::Mark(int sector) {
    highlighter->SetActive(sector >= 0);
    // Sector 2 turns it by 90 degrees; -1 would give -45, but then it is hidden.
    highlighter->SetLocalRotation(Turn::Degrees(float(sector) * 45));
}
