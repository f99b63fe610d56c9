#pragma once
#include "platform/World.h"

// How a new game begins: with a fresh record of everything, the first heroes, and the leader at the edge of the light.
class DatabaseNewGame : public virtual Component {
    DESCRIBED(DatabaseNewGame)
    static ClassWide<bool> saveManagerExists;       // the first one serves the whole run of the game

    void Created() override;
    void Start() override;
    void NewGame();

private:
    void ForgetGame();
    void GatherHeroes();
    void PackBags();
    void BeginRecords();
    void PutLeaderUnderground();
};
