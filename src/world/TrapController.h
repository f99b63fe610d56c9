#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class Clip;
class EntityStats;

// What a trap does to its victims for a while.
class TrapEffects : public Record {
    DESCRIBED(TrapEffects)
    FIELD(int, abilityLvl);                                 // the higher, the longer
    FIELD(std::string, debuffName);                         // its title
    FIELD(std::string, debuff_name);                        // its icon
    FIELD(std::string, statModType);
    FIELD(List<std::string>, debuffType, newList);          // fields of StatChangeBase that it changes
    FIELD(List<float>, modAmount, newList);                 // by so much each, within the next two
    FIELD(float, lowClamp);
    FIELD(float, highClamp);
    FIELD(float, overrideValue);                            // unless it is 0: all of them by this
    FIELD(bool, ongoingEffect);                             // acts on every tick
    FIELD(bool, combatOnly);                                // ends with the next battle
    FIELD(bool, cycleOnCaster);
};

// Strikes the party: from the ground where it walks, or out of a chest. Its trigger sets it off and its secret says whether the party
// has seen it; all three stand in one object, which is gone when the trap is.
class TrapController : public Component {
    DESCRIBED(TrapController)
    enum class SaveType { Reflex, Will, Fear };
    enum class DamageType { None, Slashing, Piercing, Blunt, Acid };
    enum class SecondaryDamageType { None, Magic, Earth, Fire, Ice, Shock, Poison, Holy, Generic, Acid };

    FIELD(Handle<BoxCollider>, thisCollider);               // where it is pressed to be disarmed
    FIELD(Handle<class TriggerController>, triggerController);
    FIELD(float, clickDistance, 1.65f);

    // Whom it strikes
    FIELD(int, numberToDamage);
    FIELD(bool, damageInOrder);                             // the first of the party, not anybody
    FIELD(bool, damageCurrentInUI);                         // and whoever's things are on show

    // How hard. Whoever saves gets off free, or with half.
    FIELD(int, difficulty);                                 // to save, and to disarm it
    FIELD(SaveType, m_SaveType, SaveType::Reflex);
    FIELD(bool, halfDamageOnSave);
    FIELD(int, dmgMin);                                     // also of the effects that it leaves, in each turn
    FIELD(int, dmgMax);
    FIELD(float, dmgPercent);                               // above 0: this part of the victim's life instead
    FIELD(DamageType, m_DamageType, DamageType::None);
    FIELD(SecondaryDamageType, m_SecondaryDamageType, SecondaryDamageType::None);
    FIELD(List<Ref<TrapEffects>>, effectsToApply, newList);
    FIELD(List<std::string>, specialEffects, newList);      // see GF::AttachEffectOutsideCombat

    FIELD(bool, disabled);
    FIELD(bool, disableAfterUse, true);                     // unless its trigger is never disabled
    FIELD(bool, trapSeen);                                  // the party knew of it when it went off
    FIELD(List<Ref<Clip>>, activateSounds, newList);
    FIELD(List<Ref<Clip>>, disarmSounds, newList);

    void OnMouseDown() override;                            // shows how to disarm it, if it is known and the leader reaches it
    void OnMouseUp() override;                              // or lets the leader walk there

    void ActivateTrap(bool showTrapText);
    void GoOff();                                           // by its trigger: a lid was lifted, a pick slipped
    void DisableTrap();                                     // for good
    bool IsKnown() const;                                   // armed, and the party has seen it
    bool IsReached() const;
    void RandomizeTrap();                                   // for a chest that the party carries

private:
    Handle<class SecretController> Secret() const;
    bool StaysArmed() const;
    float Reach() const;
    std::vector<EntityStats*> ChooseVictims() const;
    void Strike(EntityStats& victim, bool isFirst) const;
    void Afflict(EntityStats& victim, const TrapEffects& effect) const;
};
