#pragma once
#include "platform/Component.h"

// Short ways through the game.
class CheatController : public Component {
    DESCRIBED(CheatController)
    void OnDebugPanel() override;
    void TeleporToTown();
    void KillAllEnemies();                          // of the battle, if there is one
    void IncreaseTimeSpeed();                       // step by step up to eight times, then as usual. It lasts until the place is left.
    Routine TakeScreenshot();                       // without these panels: MapScreenshot.png, beside the saved games
    FIELD(Vec2, pictureSize);                       // in pixels; zero: as large as the window

private:
    bool isPosing_ = false;
};
