#pragma once
#include "platform/Component.h"

class TextGraphic;

// Heads the window after a battle by how it ended. Who has lost or fled finds no loot there, but what comes next.
class BattleResults : public Component {
    DESCRIBED(BattleResults)
    FIELD(Handle<TextGraphic>, title);
    FIELD(Handle<TextGraphic>, outlook);
    FIELD(List<Handle<Object>>, loot, newList);         // what is there after a victory only

    void Enabled() override;
};
