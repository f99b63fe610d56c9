#include "core/Signs.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "ui/UIState.h"

Routine PopUp::Rise() const {
    return Variables().CreatePopUpText(text, over, offset, size, scale, color, outline, moves, isOverInterface, delay, isAboveMenus, kind, false, false);
}
void PopUp::Show() const { Variables().Run(Rise()); }

void SayBesidePortrait(const EntityStats& member, const std::string& text) {
    const List<Handle<EntityStats>>& party = Party().allCharacterStats;
    for (int slot = 0; slot < std::min(party.Count(), Shown().ui_playerSlots.Count()); ++slot)
        if (party[slot].OrNull() == &member)
            PopUp{.text = text, .over = Shown().ui_playerSlots[slot], .offset = Vec3(285, -75) * Shown().canvasScale, .size = 1.25f, .color = {1, 0.8f, 0.4f, 1}, .isOverInterface = true,
                  .kind = PopUp::Word}.Show();
}

void OutlineFlash::Start() const {
    Variables().Run(GF::ActivateOutlineFlash(delay, fighter, outline, color, size, alpha, seconds, ends, fadeSpeed > 0, fadeSpeed, fadeFrom, fadeTo));
}
