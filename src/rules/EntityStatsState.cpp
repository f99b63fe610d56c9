#include "rules/EntityStatsState.h"
#include "combat/WeaponController.h"
#include "core/HeroBase.h"
#include "core/SkillsHolder.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/CommentController.h"
#include "ui/UIController.h"
#include "world/EntityController.h"

DESCRIBE(EntityStatsState);

Handle<Object>& EntityStatsState::Worn(int place) {
    static constexpr Handle<Object> EntityStatsState::*places[Place::count] = {
        &EntityStatsState::_ItemBack, &EntityStatsState::_ItemHead, &EntityStatsState::_ItemNeck, &EntityStatsState::_ItemWeapon,
        &EntityStatsState::_ItemChest, &EntityStatsState::_ItemShield, &EntityStatsState::_ItemSpellBook, &EntityStatsState::_ItemWaist,
        &EntityStatsState::_ItemHands, &EntityStatsState::_ItemTrinket, &EntityStatsState::_ItemFeet, &EntityStatsState::_ItemFinger,
    };
    return this->*places[place];
}
