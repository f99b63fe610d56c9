#pragma once
#include "exploration/PlayerLooks.h"

// What wheel and keys do to the interface while the party is on its way, and what the leader keeps up to date there.
class PlayerPanels : public PlayerLooks {
    DESCRIBED(PlayerPanels, PlayerLooks)
    void SetScrollWheelNumbers();
    void SetLastSpellSprite();                      // whether the last spell may be cast again, in the open list of actions
    void RemoveExtraBlockers();

protected:
    void ShowLastSpell();
    void MoveShopTab();
    bool CheckQuickKeys();                          // saves with F5, loads with F9; false: not now, and nothing else in this frame
private:
    void QuickSave();
    void QuickLoad();
};
