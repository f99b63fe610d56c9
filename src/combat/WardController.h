#pragma once
#include "platform/Component.h"

class AbilityBase;
class CombatController;
class StatChange;

// One ward: a patch of tiles that acts on whoever stands there. It strikes with a spell or ability, or changes somebody's numbers.
class WardController : public Component {
    DESCRIBED(WardController)
    enum class WardType { None, Magic, Earth, Fire, Ice, Shock, Poison, Holy, Light, ArmorRating, ResistMagic, Slow, Aura, Pulse };
    FIELD(WardType, m_WardType, WardType::None);
    FIELD(int, defenseAmount);                      // its strength
    FIELD(Handle<Object>, wardObject);              // what is seen of it, and goes with it
    FIELD(Handle<class Tilemap>, wardTiles);
    FIELD(Handle<Object>, caster);
    FIELD(Ref<class SpellBase>, spellLink);         // what it strikes with, as the next
    FIELD(Ref<AbilityBase>, abilityLink);
    FIELD(Ref<class AuraBase>, auraLink);           // what it lends
    FIELD(Ref<class ItemBase>, auraItem);           // that spreads it
    FIELD(int, timeLimit);                          // the caster's turns until it ends
    FIELD(Handle<Object>, followsObject);           // its picture stays with its carrier
    FIELD(bool, isAura);
    FIELD(bool, affectsAllies, true);
    FIELD(bool, affectsEnemies, true);
    FIELD(bool, effectIsStatChange);                // false: it strikes

    void SetWardType(const std::string& wardType);
    void CycleDown();                               // a turn of its caster is over
    void EnactEffect(CombatController& cC);         // on somebody who stands in it. Blows are only gathered: see WardMasterController::AttemptToHit.
    void End();

    // Nobody asks for these.
    FIELD(float, wardSize, 1);

private:
    bool Concerns(const CombatController& fighter) const;
    void GatherBlow() const;
    void ChangeNumbers(CombatController& fighter);
    void Slow(CombatController& fighter, float level);
    void SpreadAura(CombatController& fighter);
    StatChange& Lay(CombatController& fighter, const std::string& icon, float turns) const;
    void Begin(StatChange& change) const;
};
