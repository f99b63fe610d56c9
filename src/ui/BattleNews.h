#pragma once
#include "platform/Component.h"

class TextGraphic;

// The line at the upper edge of a battle: whom the pointer or the frame rests on, and how surely a weapon hits it; else, while nothing is
// asked, what was done last. Whoever has just pressed somebody reads first what came of it.
class BattleNews : public Component {
    DESCRIBED(BattleNews)
    NEEDED(Handle<Object>, panel);
    NEEDED(Handle<TextGraphic>, text);

    void AfterUpdate() override;

private:
    std::string ChanceAgainst(const class CombatCycler& battle, const class CombatController& fighter);
    const char* WhyNot(const CombatCycler& battle, const CombatController& fighter);
    bool LeadsNearer(const CombatCycler& battle, const CombatController& fighter);
    std::string LatestDeed();
    int told_ = 0;                                  // lines of the log
    std::string deed_;                              // the last one that is news
    float age_ = 0;                                 // seconds since then
    Handle<CombatController> struck_;               // under the pointer since then

    struct Way {
        int turn = -1;
        Vec2 from, to;
        float range = 0;
        bool operator==(const Way&) const = default;
    };
    Way way_;                                       // the last that was sought
    bool leadsNearer_ = false;
};
