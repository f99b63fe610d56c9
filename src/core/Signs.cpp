#include "core/Signs.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "platform/SpriteRenderer.h"

Routine PopUp::Rise() const {
    return Variables().CreatePopUpText(text, over, offset, size, scale, color, outline, moves, isOverInterface, delay, isAboveMenus, kind, false, false);
}
void PopUp::Show() const { Variables().Run(Rise()); }

void OutlineFlash::Start() const {
    Variables().Run(GF::ActivateOutlineFlash(delay, fighter, outline, color, size, alpha, seconds, ends, fadeSpeed > 0, fadeSpeed, fadeFrom, fadeTo));
}
