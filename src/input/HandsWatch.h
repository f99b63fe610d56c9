#pragma once
#include "platform/World.h"
#include <vector>

class CombatCycler;

// Many take the player's hands away for a while, and each has to give them back on every way out. Should one forget, this does it: once
// no press has counted for ten seconds and nothing is under way, the leader stands free again, or the turn ends, and the log names who
// took them last.
class HandsWatch : public Component {
    DESCRIBED(HandsWatch)

    // Soon it would step in. The menu and loading lead out already, whatever bars them else.
    static bool LetsOut();

    void Created() override { present_ = *this; }
    void AfterUpdate() override;

private:
    static bool DoesAPressCount();
    static bool IsTurnOfPlayer(const CombatCycler& battle);
    static bool IsSomethingComing();                // that ends by itself
    static std::vector<float> Signs();              // change as long as something is under way
    static void FreeLeader();
    static void EndTurn(CombatCycler& battle);

    static ClassWide<Handle<HandsWatch>> present_;
    std::vector<float> signs_;
    float stillness_ = 0;                           // real seconds
};
