#pragma once
#include "platform/Component.h"

class Animator;
class TextGraphic;

// A text or picture that rises over somebody, fades and is gone. Its four children are the styles: three for texts, one for a
// picture.
class CombatTextRiser : public Component {
    DESCRIBED(CombatTextRiser)
    NEEDED(List<Handle<Animator>>, allPopUps, newList);
    FIELD(List<Handle<TextGraphic>>, allPopUpText, newList);        // of the first three
    FIELD(Handle<Animator>, activeAnimator);

    void SetText(const std::string& popupText, int popupIndex);
    void Update() override;
};
