#pragma once
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"

class AbilityBase;

// Abilities or spells that are alike. They are found by their names: whatever a family describes can be chosen in a battle, with nothing to be
// done anywhere else.
//
//     // abilities/Kicks.cpp
//     class Kicks : public AbilityFamily {
//         DESCRIBED(Kicks, AbilityFamily)
//         void Stomp();
//         void Stomp_Phase2();
//     };
//     DESCRIBE(Kicks, Stomp, Stomp_Phase2);
//
// What the steps have to do stands in abilities/CombatAbilities.h, under AbilityPhases.cpp.
class AbilityFamily : public Component {
    DESCRIBED(AbilityFamily)
    // False: no family has it. Only what somebody has chosen begins a deed of its own; what flies to its target still belongs to the last one.
    static bool Perform(Object& battle, const std::string& step, bool isChosen = false);

protected:
    CombatAbilities& Abilities() const;
    CombatCycler& Battle() const { return *Abilities().combatCycler; }
    CombatCalculator& Hits() const { return *Abilities().combatCalculator; }

    // ---- Whose deed it is, also after a wait in which the turn has passed. Then it ends nobody's turn, nor goes on in it.
    CombatController& Caster() const { return *deed_.caster; }
    EntityStats& CasterStats() const { return *Caster().entityStats; }
    bool IsLate() const { return deed_.turn != Battle().turnNumber; }
    bool PlaysItself() const;                                               // a monster, an ally, or a hero on automatic
    List<Ref<AbilityBase>> CastersAbilities() const;
    Ref<AbilityBase> Row(const std::string& ability) const;                 // its record of the ability
    void Pay(const std::string& ability) const;                             // and learns
    void Practise(const std::string& ability, float bonus = 0) const;       // learns by the throw alone
    // The caster's throw against somebody's resistance
    bool Overcomes(const std::string& ability, float difficulty, float bonus, bool learns = false) const;
    float Level(const std::string& ability) const;                          // that counts
    static int Turns(float level);                                          // that an effect of such a level lasts

    // ---- What is seen and heard
    void Glow(CombatController& who, Color color) const;                    // its outline flares up and fades
    Handle<Object> Float(const char* look, Vec3 place) const;               // one more picture of a ward, to rise and fade
    Routine Rise(Handle<Object> one, Handle<Object> other);                 // the turn ends when they are gone, after three seconds at the latest
    void Refuse(const char* english, float delay = 0) const;                // gives the ability up, and says why

    void End(float seconds) const;                                          // the turn, after a while

    // ---- The same combatant acts again. The delay button is gone for this turn.
    void GoOn(AbilityBase& ability) const;                                  // at once
    void GoOnLater(AbilityBase& ability, float delay) const;                // with the pose's end
    void UseUpSteps() const { Caster().moveLimit = 0; }                     // before: it acts again, but walks no more

    // ---- Beginnings
    void ClearMarks() const;
    bool RefuseRooted() const;                                              // true: nothing else happens, and the player sees why
    void OfferOpponents() const;                                            // those within range and sight
    void OfferToo(bool (*isMeant)(const CombatController& opponent)) const; // opponents, beside the friends who are offered
    void AskForOneNear() const;                                             // a step further than its weapon reaches
    void AwaitSomebody() const;                                             // the next press is the ability's target, and no blow of the weapon
    void AnswerByItself() const;                                            // presses the target that an automatic turn chose

    // ---- Ways
    Vec3 FarthestOf(const List<Vec3>& tiles, const CombatController& who) const;       // from the caster, for somebody whom it drives away
    Routine Dash(Handle<CombatController> who, Vec3 tile, float speed) const;           // straight there, in tiles a second

    // ---- Blows
    Handle<CombatController> Victim() const;                                // the first defender, if there is one
    bool HasHitLiving() const;                                              // and who still stands
    void StrikeWith(const Ref<AbilityBase>& ability, bool endsTurn = true) const;       // the caster at all defenders

private:
    struct { Handle<CombatController> caster; int turn = 0; } deed_;
};
