/*
 * Lets loops reach the twelve worn-item fields by number; the table must follow the order of
 * Place, and a number outside it is not caught.
 */
#include "rules/EntityStats.h"

Handle<Object>& EntityStats::Worn(int place) {
    static constexpr Handle<Object> EntityStats::*places[Place::count] = {
        &EntityStats::_ItemBack, &EntityStats::_ItemHead, &EntityStats::_ItemNeck, &EntityStats::_ItemWeapon,
        &EntityStats::_ItemChest, &EntityStats::_ItemShield, &EntityStats::_ItemSpellBook, &EntityStats::_ItemWaist,
        &EntityStats::_ItemHands, &EntityStats::_ItemTrinket, &EntityStats::_ItemFeet, &EntityStats::_ItemFinger,
    };
    return this->*places[place];
}
