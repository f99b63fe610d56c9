#pragma once
#include <string>
#include "platform/References.h"

class EntityStats;
class ItemBase;
class Object;
class WeaponController;

// What the card of an item says, in words and numbers, and always in terms of the hero who would use it.
struct ItemCardText {
    const Ref<ItemBase> item;
    const EntityStats& hero;
    const Ref<ItemBase> rival;                  // worn in its place, and compared figure by figure; none: nothing is
    const Ref<ItemBase> worn;                   // in its place, compared or not
    const Handle<WeaponController> weapon;      // if it is one

    static ItemCardText Of(const Object& thing, const EntityStats& hero, bool isCompared);
    std::string Name() const;
    std::string Write() const;
    bool IsReadable() const;

private:
    std::string Notes() const;
    std::string Spells() const;
    std::string Set() const;
    std::string Damage() const;
    std::string Kind() const;
    std::string Range() const;
    std::string Armour() const;
    std::string Needs() const;
    std::string Critical() const;
    std::string Specials() const;
    std::string Bonuses() const;
    std::string Growth() const;
    int HeroBonus() const;
    bool TakesBothHands() const;
};
