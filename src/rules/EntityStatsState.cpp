#include "rules/EntityStats.h"
#include "combat/WeaponController.h"
#include "core/HeroBase.h"
#include "core/SkillsHolder.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/CommentController.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

Handle<Object>& EntityStats::Worn(int place) {
    static constexpr Handle<Object> EntityStats::*places[Place::count] = {
        &EntityStats::_ItemBack, &EntityStats::_ItemHead, &EntityStats::_ItemNeck, &EntityStats::_ItemWeapon,
        &EntityStats::_ItemChest, &EntityStats::_ItemShield, &EntityStats::_ItemSpellBook, &EntityStats::_ItemWaist,
        &EntityStats::_ItemHands, &EntityStats::_ItemTrinket, &EntityStats::_ItemFeet, &EntityStats::_ItemFinger,
    };
    return this->*places[place];
}
