#pragma once
#include "platform/Component.h"

// What the game opens with. It covers the stage on which nothing has begun yet, and goes as soon as a game is played.
class TitleMenu : public Component {
    DESCRIBED(TitleMenu)
    NEEDED(Handle<Object>, newGameButton);
    NEEDED(Handle<Object>, loadButton);             // only while there is something to load

    void ShowCredits();
    void QuitGame();

    void Start() override;
    void Update() override;
};
