#pragma once
#include "platform/Component.h"

class Sprite;

// Remarks of the members: typed letter by letter beside a portrait, and gone after a while. Menus hold them up.
class GameVariablesBanter : public virtual Component {
    DESCRIBED(GameVariablesBanter)
    void StartChatter(int charIndex, const std::string& chatText, float delay);
    void StopChatter();
    Routine AnimateText(std::string strComplete, Ref<Sprite> characterSprite, int soundIndex, float delay);
};
