#pragma once
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/TraitBase.h"
#include "rules/EntityStats.h"

class CombatAbilities;
class StatChange;

// Traits that are alike. A trait names an operation; it is found by that name: whatever a family describes can be named in content, with
// nothing to be done anywhere else.
//
//     // combat/TraitsOfVoice.cpp
//     class TraitsOfVoice : public TraitFamily {
//         DESCRIBED(TraitsOfVoice, TraitFamily)
//         void Howl();                        // as loud as Amount()
//     };
//     DESCRIBE(TraitsOfVoice, Howl);
//
// A routine takes what it needs of the trait before it waits: by then another one is at work.
class TraitFamily : public Component {
    DESCRIBED(TraitFamily)
    static bool Exists(const std::string& operation);
    static bool Perform(FeatController& bearer, const std::string& operation);     // false: no family has it

protected:
    virtual bool NeedsBattle() const { return false; }              // elsewhere its traits do nothing

    // ---- The trait at work
    FeatController& Feats() const { return *Get<FeatController>(); }
    const TraitBase& Trait() const { return *Feats().activeTrait; }
    float Amount() const { return Feats().amountX; }
    std::string Word() const { return Feats().effectStringX; }
    std::string SecondWord() const { return Feats().secondaryStringX; }
    std::string ThirdWord() const { return Feats().tertiaryStringX; }

    // ---- Who has it, and where
    EntityStats& Stats() const { return *Get<EntityStats>(); }
    CombatController& Fighter() const;
    CombatCycler& Battle() const { return *Feats().combatCycler; }
    CombatAbilities& Abilities() const { return *Battle().combatAbilities; }
    CombatCalculator& Hits() const { return *Battle().combatCalculator; }
    bool IsMember() const;                                          // of the party
    bool IsNeighbour(const Object& other) const;                    // beside it, or corner to corner
    bool StandsOn(const std::string& grounds) const;                // "water", "grass grit"

    // ---- Other numbers for its bearer. What has one title is there once: see StatChange::Initiate.
    StatChange& Change(const std::string& title, const std::string& field, float amount, float override) const;
    void Keep(const std::string& title, const std::string& field, float amount) const;          // for good
    void End(const std::string& title) const;
    bool Restore(float life, float mana, bool fillStatBoxes = false) const;                     // false: there is no life left to heal

    // ---- What is seen
    static void ShowGain(Object& over, float amount, Color color, float delay = 0);
    static void PopUpDamage(Object& over, float amount, const std::string& kind);                  // in the colour of its kind: "Fire"
};

// The next turn waits as long as one of these lives, however its routine ends.
class TurnHold {
public:
    explicit TurnHold(CombatCycler& battle);
    ~TurnHold();
    TurnHold(const TurnHold&) = delete;
    TurnHold& operator=(const TurnHold&) = delete;
private:
    Handle<CombatCycler> battle_;
};
