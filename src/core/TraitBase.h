#pragma once
#include "platform/Describe.h"

// What a hero or monster is like: up to two operations that run, by name, at two moments of play.
class TraitBase : public Record {
    DESCRIBED(TraitBase)
    enum class ImplimentTime {
        preLoad, oneTime, eachRound, eachTurn, preMove, preAttack, postAttack, preDefense, postDefense, preDamage, postDamage,
        onDeath, onExitUnderGround, onEnterUnderground, onItemChange, afterStatCalc, postPositioning, preCombatStart, turnStart,
        moonRiseFall, dayNightChange, preDamageCalc, preLevel, preDefenderCycle, postMove
    };
    enum class ImplimentTime2 {
        none, preLoad, oneTime, eachRound, eachTurn, preMove, preAttack, postAttack, preDefense, postDefense, preDamage, postDamage,
        onDeath, onExitUnderGround, onEnterUnderground, onItemChange, afterStatCalc, postPositioning, preCombatStart, turnStart,
        moonRiseFall, dayNightChange, preDamageCalc, preLevel
    };

    FIELD(std::string, assignmentIdentifier);               // with actualName: which of the known kinds of monster
    FIELD(std::string, displayName);
    FIELD(std::string, actualName);                         // everything finds it by this name
    FIELD(List<std::string>, oneTimeConditions, newList);   // always empty

    // The first operation and what it is given
    FIELD(std::string, invokeFunction);
    FIELD(float, traitValue);
    FIELD(int, goodOrBad);  // weak or strong; the second operation gets it too
    FIELD(std::string, invokeString);
    FIELD(std::string, secondInvokeString);
    FIELD(std::string, tertiaryInvokeString);

    // The second
    FIELD(std::string, altInvokeFunction);
    FIELD(std::string, altInvokeString);
    FIELD(std::string, altSecondaryInvokeString);
    FIELD(float, altTraitValue);

    FIELD(bool, clearEachScene);
    FIELD(bool, clearAtDayNightChange);
    FIELD(std::string, lockedByMonster);        // heroes may take it once this kind of monster is known; empty: always
    FIELD(bool, hasHalfEffect);                 // of a moon's trait: half of it stays while the moon is down
    FIELD(ImplimentTime, m_ImplimentTime);      // when the first operation runs
    FIELD(ImplimentTime2, m_ImplimentTime2);    // and the second

    // English; translations fall back on them.
    FIELD(std::string, traitInfo);
    FIELD(std::string, traitDetail);

    FIELD(bool, typeTrait);
    FIELD(bool, bodyTrait);
    FIELD(bool, speciesTrait);
    FIELD(bool, individualTrait);
    FIELD(bool, usableOnlyByAnimals);
    FIELD(bool, usableOnlyByHumanoids);
    FIELD(bool, unlocked);      // heroes may take it
    FIELD(float, amountKnown);  // how much of this monster trait the party has seen
    FIELD(std::string, iconName);
    FIELD(int, strReq);         // strength from which on it applies

    std::string Problem(const Object* bearer) const override;
};
