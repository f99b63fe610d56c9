#pragma once
#include "platform/Component.h"

// The window in which the party gives things to creatures and harvests them.
class ExchangeController : public Component {
    DESCRIBED(ExchangeController)
    // Opens it, for a creature or for a thing of the scene.
    void SetButtonStates(Handle<class EntityController> eC, const std::string& titleTextTX, bool giveItem, bool takeItem, bool useTool);
};
