#pragma once
#include "platform/Component.h"

// A button that the story gives to the player, on its way from the middle of the screen to its place. It flies in real time, after
// any talk; with it comes a flag of the progress.
class FlyingButton : public Component {
    DESCRIBED(FlyingButton)
    FIELD(Handle<Object>, place);                   // the real button, shown in the end
    FIELD(std::string, flag);                       // empty: none

    void Start() override;
    void Update() override;
    void Arrive();                                  // at once
    static void ArriveAll();                        // before the game is saved, or a battle left: they are the player's already

private:
    Vec3 goal_;
};
