#pragma once
#include "exploration/PlayerCheats.h"

// The leader of the party on the way through a scene: takes what the player's hands do, walks, looks about, and lets things
// happen where it comes. There is one for the whole run of the game.
class PlayerController : public PlayerCheats {
    DESCRIBED(PlayerController, PlayerCheats)
    static constexpr int callOrder = -10;           // before the creatures: they count on what the leader did in this frame
    void Created() override;
    void Enabled() override;
    void Start() override;
    void Update() override;
    void AfterUpdate() override;

private:
    void ShowChatBubbles();
    void CountTooltipsDown();
    bool ServeWalkThenInteract();                   // true: it has arrived and acts
    void RunClocks();
    void LookForHiddenThings();
    void MeetCreatures();
    void EnterTriggers();
};
