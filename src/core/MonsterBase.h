#pragma once
#include "platform/Describe.h"

class TraitBase;

// A page of the bestiary: what the party knows of one kind of monster.
class MonsterBase : public Record {
    DESCRIBED(MonsterBase)
    FIELD(std::string, monsterName);    // of its template; everything finds the page by it
    FIELD(List<Ref<TraitBase>>, monsterTraits, newList);
    FIELD(int, monsterLvl);
    FIELD(List<std::string>, monsterType, newList);

    FIELD(bool, knowHP);    // learned in battle, one by one
    FIELD(bool, knowMP);
    FIELD(bool, knowInitiative);
    FIELD(bool, knowWeaponInfo);
    FIELD(bool, knowRange);
    FIELD(bool, knowDefense);
    FIELD(bool, knowCompanions);

    FIELD(int, kills);
    FIELD(bool, isBoss);
    FIELD(bool, needsWater);    // lives in it
    FIELD(float, iconSize, 1);
};
