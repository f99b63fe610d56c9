#pragma once
#include "exploration/PlayerPanels.h"

// What the player's hands do to the leader: keys for its actions, keys to walk by, and the pointer. A press marks the place, holding
// it leads the leader on, letting go sends it there.
class PlayerHands : public PlayerPanels {
    DESCRIBED(PlayerHands, PlayerPanels)
protected:
    bool IsTextBeingTyped() const;
    void ReadCommandKeys();
    void ReadDirectionKeys();
    void ReadPointer();

private:
    bool AreHandsFree() const;                      // nothing but the walk asks for them
    void OpenInventory();
    void OpenInstructions();
    void Press();
    void Hold(bool isOverInterface);
    void MarkPlace();
    void Release();
    void UseTrapsAt(Vec2 place);
};
