#pragma once
#include "combat/CombatAim.h"

class MonsterBase;
class TraitBase;

// What the party learns of the monsters that it has defeated. Knowledge only grows.
class MonsterKnowledge : public CombatAim {
    DESCRIBED(MonsterKnowledge, CombatAim)
    // A battle teaches once about each kind, however many of it fell. Whoever meets a new kind first writes a page about it.
    void AddNewEnemiesToLore();
    float AssessLoreLearning(EntityStats& entityStats) const;           // drawn anew with every call; 0 for a party without the skill
    void TallyMonsterKills() const;

private:
    List<Handle<Object>> LivingHeroes() const;
    void Learn(const List<Ref<TraitBase>>& entries, std::initializer_list<std::string> kinds, EntityStats& monster) const;
    void Remember(TraitBase& entry, float amount, const EntityStats& monster) const;
    void StudyPage(MonsterBase& page, EntityStats& monster) const;
};
