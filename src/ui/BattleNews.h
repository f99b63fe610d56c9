#pragma once
#include "platform/Component.h"

class TextGraphic;

// The line at the upper edge of a battle, while it asks for nothing: whom the pointer or the frame rests on, else what was done last.
class BattleNews : public Component {
    DESCRIBED(BattleNews)
    NEEDED(Handle<Object>, panel);
    NEEDED(Handle<TextGraphic>, text);

    void AfterUpdate() override;

private:
    std::string LatestDeed();
    int told_ = 0;                                  // lines of the log
    float age_ = 0;                                 // seconds since the last one
};
