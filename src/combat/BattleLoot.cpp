/*
 * Turns each fallen monster into gold and things for the window of the results. GenerateLootDrop
 * adds the gold to `combatStash`, then takes what was held, worn and rolled for, in that order,
 * and hangs it below `combatItems`. CountSpoils rebuilds the stash's list from that pile. Before
 * the first call `combatItems` must be set and the gold be zero, as OpenResults sees to;
 * GenerateItemFill comes after the last, since its blanks join the same pile.
 */
#include "combat/BattleEnd.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/StashBase.h"

// It lies there as in a bag.
template <class Held> static void LayDown(Object& thing, const Handle<Held>& look, const Handle<Object>& pile) {
    // A thing without its controller only changes its parent. Otherwise the controller is switched
    // off, and the thing and its shadow both take the default icon.
    if (look) {
        look->SetEnabled(false);
        look->iveBeenActivatedBefore = true;
        for (const Handle<SpriteRenderer>& picture : {thing.Get<SpriteRenderer>(), look->myShadowSpriteRenderer}) if (picture) picture->sprite = look->myDefaultIcon;
    }
    thing.SetParent(pile);
}

static bool IsThing(const Handle<Object>& thing) { return thing && !thing->name.starts_with("blank_item"); }
static bool IsOfBody(const ItemBase& weapon) { return weapon.tempWeapon || weapon.charNaturalWeapon; }

// Claws and teeth stay with their owner, and so do arrows.
void BattleEnd::DropHeld(const EntityStats& enemy) const {
    if (const Handle<Object> weapon = enemy._ItemWeapon; IsThing(weapon)) {
        weapon->SetActive(false);
        if (!enemy.excludeFromDrops.Contains(weapon->name) && !IsOfBody(*weapon->Get<ItemHolder>()->itemBase)) LayDown(*weapon, weapon->Get<WeaponController>(), Battle().combatItems);
    }
    if (const Handle<Object> shield = enemy._ItemShield; IsThing(shield)) {
        if (shield->Get<ItemHolder>()->itemBase->m_ItemType == ItemBase::ItemType::Arrow) return;
        shield->SetActive(false);
        if (!enemy.excludeFromDrops.Contains(shield->name)) LayDown(*shield, shield->Get<ShieldController>(), Battle().combatItems);
    }
}

void BattleEnd::DropWorn(const EntityStats& enemy, int trainingValue) const {
    if (!enemy.equipmentHolder) return;
    // Backwards, because SetParent takes a child out of the holder and moves up those behind it.
    // The draw must fall below 4 after an ordinary battle, below 1 after a training fight.
    for (int i = enemy.equipmentHolder->ChildCount() - 1; i >= 0; --i)
        if (IsThing(enemy.equipmentHolder->Child(i)) && Random::Whole(0, 5) < 5 - trainingValue) enemy.equipmentHolder->Child(i)->SetParent(Battle().combatItems);
}

void BattleEnd::DropRolled(const EntityStats& enemy, int trainingValue) {
    // The lowest number that the gate can draw: 4 for a `trainingValue` of 1, since the 0 is
    // raised to 1, and 2 for a value of 4. An entry of `alwaysItemDrops` needs exactly a 4, so
    // training adds draws that fail.
    const int least = 5 - int(Clamp(float(trainingValue - 1), 1.f, 99.f));
    const List<std::string> drops(newList);
    for (const std::string& item : enemy.alwaysItemDrops) {
        const int gate = Random::Whole(least, 5);
        Log::Line("ROLL FOR DROP!: ", gate);
        if (gate == 4) drops.Add(item);
    }
    struct Table { const List<std::string>& items; int threshold; };
    for (const Table& table : {Table{enemy.commonItemDrops, 499}, Table{enemy.uncommonItemDrops, 899}, Table{enemy.rareItemDrops, 989}, Table{enemy.uniqueItemDrops, 998}}) {
        for (const std::string& item : table.items) {
            const int luck = Random::Whole(0, 1000);
            // An entry must pass both draws, this gate and the threshold of its table. A luck of
            // 950 is enough for a common or uncommon item, but not for a rare one, which needs at
            // least 990.
            if (Random::Whole(least, 5) <= 3) continue;
            Log::Line("ROLL FOR DROP!: ", luck);
            if (luck > table.threshold) drops.Add(item);
        }
    }
    for (const Handle<Object>& thing : GF::GenerateStringItems(drops)) {
        if (enemy.excludeFromDrops.Contains(thing->name)) { thing->Destroy(); continue; }
        thing->SetParent(Battle().combatItems);
        thing->SetActive(false);
        ++itemsAccumulated;
    }
}

// Nobody leaves something behind that exists only once.
void BattleEnd::CountSpoils() const {
    Bag& bags = Shown().Bags();
    CombatCycler& battle = Battle();
    // Emptied first, because this runs after each monster and reads the whole pile anew; otherwise
    // earlier finds would be listed twice.
    battle.combatStash->myItems.Clear();
    bool hasUnique = false;
    for (const Handle<Object>& thing : bags.combatItemsHolder->Children()) {
        battle.combatStash->myItems.Add(thing->Get<ItemHolder>()->itemBase);
        hasUnique |= battle.combatStash->myItems.Last()->unique;
    }
    if (hasUnique) Log::Line("Unique Item Present: Cannot Continue Yet");
    if (bags.combatContinue) bags.combatContinue->interactable = !hasUnique;
}

void BattleEnd::GenerateLootDrop(Handle<Object> deadEnemy, int trainingValue) {
    EntityStats& enemy = *deadEnemy->Get<EntityStats>();
    Battle().combatStash->goldCoins += int(HalfEven(Random::Real(0, enemy.LVL) + float(enemy.extraGoldCarried) * 1.25f));
    enemy.SetEnabled(false);
    enemy.entityController->SetEnabled(false);
    enemy.entityController->combatController->SetEnabled(false);
    DropHeld(enemy);
    DropWorn(enemy, trainingValue);
    DropRolled(enemy, trainingValue);
    CountSpoils();
}

void BattleEnd::GenerateItemFill() {
    CombatCycler& battle = Battle();
    constexpr int row = 4;
    itemsAccumulated = battle.combatItems->ChildCount();
    // With 5 things, 1 stands in the last row, so 11 blanks bring the pile to 16, four whole rows;
    // 8 things get 12 blanks and make 20.
    Shown().Bags().combatSlotFillNum = 3 * row - itemsAccumulated % row;
    Log::Line("Generating Combat Fill");
    const Handle<Object> blank = Content::Template("Prefabs/Items/Blank/blank_item");
    for (int i = 0; i < Shown().Bags().combatSlotFillNum; ++i) blank->Copy(Vec3{}, battle.combatItems)->SetActive(false);
}
