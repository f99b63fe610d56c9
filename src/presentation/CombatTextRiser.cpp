/*
 * Switches on one of four popup styles and destroys the object once that style's animation has
 * ended.
 */
#include "presentation/CombatTextRiser.h"
#include "platform/Animator.h"
#include "platform/Label.h"

DESCRIBE(CombatTextRiser);

void CombatTextRiser::SetText(const std::string& popupText, int popupIndex) {
    if (popupIndex < 0 || popupIndex > 3) return;
    for (int i = 0; i < 4; ++i) object.Child(i)->SetActive(i == popupIndex);
    // Style 3 is the picture and has no text to fill, so popupText is ignored there.
    if (popupIndex < 3) allPopUpText[popupIndex]->text = popupText;
    activeAnimator = allPopUps[popupIndex];
}

void CombatTextRiser::Update() {
    if (activeAnimator && activeAnimator->IsActiveAndEnabled() && !activeAnimator->IsInTransition() && activeAnimator->StateTime() >= 1) object.Destroy();
}
