#pragma once
#include "platform/Component.h"

// Short ways through the game.
class CheatController : public Component {
    DESCRIBED(CheatController)
    void OnDebugPanel() override;
    void TeleporToTown();
    void KillAllEnemies();                          // of the battle, if there is one
};
