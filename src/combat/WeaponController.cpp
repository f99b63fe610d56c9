#include "combat/WeaponController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "combat/CombatController.h"
#include "platform/Clip.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"
#include "platform/NotBuilt.h"

DESCRIBE(WeaponController);

void WeaponController::CalculateWeaponDamage(const ItemBase& item) {
    modMinDamage = modMaxDamage = 0;
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) {
        modMinDamage += block->modMinDamage + block->modHoned + block->modExquisite;
        modMaxDamage += block->modMaxDamage + block->modFine + block->modExquisite;
    }
}

void WeaponController::SetSprites() { notBuilt("WeaponController::SetSprites"); }
