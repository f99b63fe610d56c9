#pragma once
#include "platform/Component.h"

// Opens in cheat mode with F10. The tools are its children: each is at work while it is active, and has a panel of its own.
class DeveloperTools : public Component {
    DESCRIBED(DeveloperTools)
    void Update() override;
    void OnDebugPanel() override;

private:
    bool isOpen_ = false;
};
