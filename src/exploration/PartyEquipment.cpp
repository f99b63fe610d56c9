#include "exploration/PartyEquipment.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/EffectController.h"
#include "presentation/ImageMatcher.h"
#include "presentation/LayerPositionMatcher.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemPictures.h"
#include "rules/StatChange.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(PartyEquipment, RefillMIssingItems, CalculateAllEquipmentBonuses, MatchOutlinersToPlayer);

static constexpr const char* blankName = "blank_item";
static constexpr int weaponPlace = 3, shieldPlace = 5;

// The places of worn things, in the order in which every list keeps them
using Place = Handle<Object> EntityStatsState::*;
static constexpr Place places[] = {
    &EntityStatsState::_ItemBack,  &EntityStatsState::_ItemHead,      &EntityStatsState::_ItemNeck,  &EntityStatsState::_ItemWeapon,
    &EntityStatsState::_ItemChest, &EntityStatsState::_ItemShield,    &EntityStatsState::_ItemSpellBook, &EntityStatsState::_ItemWaist,
    &EntityStatsState::_ItemHands, &EntityStatsState::_ItemTrinket,   &EntityStatsState::_ItemFeet,  &EntityStatsState::_ItemFinger,
};
static constexpr int placeCount = int(std::size(places));

static Ref<ItemBase> RecordOf(const Handle<Object>& thing) { return thing->Get<ItemHolder>()->itemBase; }

void PartyEquipment::Created() {
    ignoreMask = Layers::Named({"MinorObstructions", "Obstructions", "Ceiling", "Gates", "Holding", "ExitLayers", "HeroBlocker"});
    if (partyManagerExists) return;
    partyManagerExists = true;
    database = Tracker::ST->database;
}

// ---- Worn

void PartyEquipment::AssignWearableItems(EntityStats& stats) {
    const SceneController& scene = **SceneController::sceneController;
    if (scene.inCombat && !(scene.combatCycler && scene.combatCycler->handlingInventory)) return;
    const Handle<CombatController> fighter = stats.entityController ? stats.entityController->combatController : Handle<CombatController>();
    for (int i = 0; i < placeCount; ++i) stats.*places[i] = stats.equipmentHolder->Child(i);
    if (fighter) fighter->hasWeapon = stats._ItemWeapon->name != blankName;
    for (const Handle<Object>& worn : stats.equipmentHolder->Children()) worn->SetActive(false);
    if (stats.object.name == "Zezu" && stats.myWornEquipmentIB.Count() > 1 && RecordOf(stats._ItemHead)->prefabName == "ashkins_fangs_1-1") stats.myWornEquipmentIB[1]->SetBodyType("Neck");
}

void PartyEquipment::RegenerateEquipSetup(EntityStats& stats) {
    const Handle<CombatController> fighter = stats.entityController ? stats.entityController->combatController : Handle<CombatController>();
    const List<Handle<Object>>& worn = stats.myWornEquipment;
    worn.Resize(placeCount);
    for (int i = 0; i < placeCount; ++i) worn[i] = stats.*places[i];
    for (int i = placeCount - 1; i >= 0; --i) {
        if (!worn[i]) worn[i] = GenerateItem(blankName, "Items/Blank");
        else if (i == shieldPlace && fighter && fighter->myShield) worn[i] = fighter->myShield;
        else if (i == weaponPlace && fighter && fighter->myWeapon) worn[i] = fighter->myWeapon;
        worn[i]->SetParent(stats.equipmentHolder);
        worn[i]->SetSiblingIndex(0);
    }
    stats.myWornEquipmentIB.Resize(placeCount);
    for (int i = 0; i < placeCount; ++i) stats.myWornEquipmentIB[i] = RecordOf(worn[i]);

    for (int i = stats.equipmentHolder->ChildCount() - 1; i >= placeCount; --i) {
        const Handle<Object> stray = stats.equipmentHolder->Child(i);
        int slot = inventoryItems.Count() - 1;
        while (slot >= 0 && !(inventoryItems[slot] == RecordOf(stray))) --slot;
        if (slot < 0 || inventoryHolder->ChildCount() >= inventoryItems.Count()) stray->Destroy();
        else {
            stray->SetParent(inventoryHolder);
            stray->SetSiblingIndex(slot);
        }
    }
}

void PartyEquipment::CalculateAllEquipmentBonuses() { for (const Handle<EntityStats>& stats : allCharacterStats) stats->CalculateEquipmentBonuses(); }

bool PartyEquipment::SetEmptyWeapon(EntityStats& stats) {
    if (!stats._ItemWeapon || stats._ItemWeapon->name != blankName) return false;
    const Handle<Object> natural = Content::Template("Prefabs/Items/Weapon/" + stats.naturalWeapon);
    if (!natural) { Log::Warning(stats.object.name, " has no natural weapon \"", stats.naturalWeapon, "\"."); return false; }
    stats._ItemWeapon->SetParent({});
    stats._ItemWeapon->Destroy();
    const Handle<Object> weapon = natural->Copy(Vec3());
    weapon->SetActive(false);
    weapon->SetParent(stats.equipmentHolder);
    weapon->SetSiblingIndex(weaponPlace);
    const Ref<ItemBase> record = RecordOf(weapon);
    weapon->name = record->prefabName;
    record->charNaturalWeapon = true;
    record->tempWeapon = false;
    stats._ItemWeapon = weapon;
    if (stats.myWornEquipment.Count() > weaponPlace) stats.myWornEquipment[weaponPlace] = weapon;
    if (stats.myWornEquipmentIB.Count() > weaponPlace) stats.myWornEquipmentIB[weaponPlace] = record;

    const Handle<WeaponController> controller = weapon->Get<WeaponController>();
    stats.myWeaponController = controller;
    const Handle<CombatController> fighter = stats.entityController->combatController;
    if (controller) {
        controller->myWeilderController = fighter;
        controller->myWeilder = stats.object;
        controller->myWeilderSpriteRenderer = stats.entityController->mySpriteRenderer;
        controller->entityController = stats.entityController;
        controller->minDamage = stats.minDamage;
        controller->maxDamage = stats.maxDamage;
        controller->weaponMaxRange = stats.naturalRange;
    }
    if (fighter) {
        fighter->myWeapon = weapon;
        fighter->weaponController = controller;
        fighter->weaponIB = record;
        if (fighter->featController && fighter->featController->m_BodyType != FeatController::BodyType::Basic) record->SetMaterialType(NameOf(fighter->featController->m_BodyType));
    }
    return true;
}

// ---- What works on the members, to be seen

void PartyEquipment::SetCharacterBuffPositions(bool onPlayer) {
    const auto give = [](const Handle<Object>& holder, Object& owner) {
        if (!holder) return;
        holder->SetParent(owner);
        holder->SetLocalScale({1, 1, 1});
        holder->SetLocalPosition({});
    };
    for (int i = 0; i < partyMembers.Count(); ++i)
        for (const Handle<Object>& holder : {allCharacterCC[i]->buffHolder, allCharacterCC[i]->buffLocationHolder}) give(holder, *partyMembers[i]);
    if (!onPlayer || partyMembers.IsEmpty()) return;
    PlayerController& leader = *Tracker::ST->playerController;
    leader.buffHolder = allCharacterCC[0]->buffHolder;
    leader.buffLocationHolder = allCharacterCC[0]->buffLocationHolder;
    for (const Handle<Object>& holder : {leader.buffHolder, leader.buffLocationHolder}) give(holder, *Tracker::ST->player);
    MatchOutlinersToPlayer();
}

static Handle<Object> CopyOntoLeader(const Handle<Object>& shown, StatChange& effect) {
    Object& leader = *Tracker::ST->player;
    const Handle<Object> copy = shown->Copy(leader.Position());
    copy->SetParent(leader);
    copy->SetLocalPosition({});
    effect.playerSub = copy;
    if (const Handle<SpriteRenderer> picture = copy->Get<SpriteRenderer>()) Tracker::ST->playerController->myEntityController->extraOutliners.Add(picture);
    return copy;
}

void PartyEquipment::MatchOutlinersToPlayer() {
    PlayerController& leader = *Tracker::ST->playerController;
    EntityController& body = *leader.myEntityController;
    for (const Handle<SpriteRenderer>& outline : body.extraOutliners) if (outline) outline->object.Destroy();
    body.extraOutliners.Clear();
    if (Tracker::ST->toggleLight->camping || allCharacterStats.IsEmpty()) return;
    const List<Handle<StatChange>> effects = allCharacterStats[0]->statChange.Copy();
    const Handle<Object> leaderObject = Tracker::ST->player;
    for (const Handle<StatChange>& effect : effects)
        if (effect && effect->outliner && effect->attachedTo != leaderObject)
            if (const Handle<ImageMatcher> matcher = CopyOntoLeader(effect->outliner, *effect)->Get<ImageMatcher>()) {
                matcher->entityController = body;
                matcher->mySpriteRenderer = matcher->Get<SpriteRenderer>();
                matcher->copiedSpriteRenderer = body.outlinerSpriteRenderer;
            }
    for (const Handle<StatChange>& effect : effects) {
        if (!effect || !effect->effect || effect->attachedTo == leaderObject) continue;
        const Handle<EffectController> shown = CopyOntoLeader(effect->effect, *effect)->Get<EffectController>();
        if (!shown) continue;
        shown->onPlayer = true;
        shown->statChange = effect;
        if (const Handle<LayerPositionMatcher> matcher = shown->layerPositionMatcher) {
            matcher->onPlayer = true;
            matcher->mySpriteRenderer = matcher->Get<SpriteRenderer>();
            matcher->myHost = leaderObject;
            matcher->myHostSpriteRenderer = leader.myShadowSpriteRenderer;
        }
    }
}

// ---- The shared inventory

Handle<Object> PartyEquipment::GenerateItem(const std::string& itemName, const std::string& itemType) {
    Handle<Object> item = Content::Template("Prefabs/" + itemType + "/" + itemName);
    if (!item) item = Content::Template("Prefabs/Items/Blank/blank_item");
    item = item->Copy(Vec3());
    item->name = itemName;
    return item;
}

void PartyEquipment::RefillMIssingItems() { if (inventoryItems.Count() != inventoryHolder->ChildCount()) GenerateSharedItems(); }

static Ref<ItemBase> EmptyPlace() {
    const Ref<ItemBase> blank = New<ItemBase>();
    blank->prefabName = blankName;
    blank->SetMaterialType("Blank");
    blank->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    return blank;
}

// What the game has changed about its items since the save was written
static void TakeOver(ItemBase& item, const ItemBase& present) {
    item.strReq = present.strReq;
    item.strReqTwoHanded = present.strReqTwoHanded;
    item.criticalChance = present.criticalChance;
    item.criticalMultiplier = present.criticalMultiplier;
    item.unique = present.unique;
    item.stackMax = present.stackMax;
    item.specialInfo = present.specialInfo;
    item.armorRating = present.armorRating;
    item.useSTR = present.useSTR;
    item.setName = present.setName;
    item.keyword = present.keyword;
    item.canBeEquipped = present.canBeEquipped;
    item.canBeEnchanted = present.canBeEnchanted;
    item.bookOrNote = present.bookOrNote;
    item.overrideShieldUse = present.overrideShieldUse;
}

static bool Holds(const std::string& text, std::string_view part) { return text.find(part) != text.npos; }

static void MendOldRecord(ItemBase& item) {
    if (Holds(item.unidentifiedName, " Ore") || item.unidentifiedName == "Manatite") item.isOre = true;
    else if (item.identifiedName == "Isobel's Inheretance") item.identifiedName = "Isobel's Inheritance";
    else if (item.setName == "Ashkin") { if (item.prefabName == "ashkins_fangs_1-1") item.SetBodyType("Neck"); }
    else if (item.prefabName == "moldy_book_1") item.isMoldyBook = true;
    else if (item.prefabName == "planar_slag_1-1") {
        if (item.itemAttributeModifiers.IsEmpty() || item.itemAttributeModifiers[0]->enchantment) return;
        item.itemAttributeModifiers[0]->enchantment = true;
        item.itemAttributeModifiers[0]->modExtraSpell = "Gravitanos";
    }
    else if (item.prefabName == "bucket_1-1") item.itemToReplace = "Blank/blank_item";
    else if (Holds(item.prefabName, "_gel_1-1") || Holds(item.prefabName, "milk_bucket_1-1")) item.itemToReplace = "Special/bucket_1-1";
}

static constexpr const char* moonstones = "moonstones_1-1";

static void Refresh(ItemBase& item, const ItemBase& present) {
    using Type = ItemBase::ItemType;
    if (item.m_ItemType == Type::SpellBook) item.canBeSold = false;
    if (item.unique) item.canBeEnchanted = true;
    if (item.m_ItemType == Type::Key) item.identifiedName = present.identifiedName;
    if (item.unidentifiedName == "Elder Stone") item.isOre = true;
    if (item.prefabName == moonstones) {
        item.canBeSold = false;
        item.itemNotes = present.itemNotes;
        item.stackMax = 99;
    }
    if (!item.itemAttributeModifiers) item.itemAttributeModifiers = newList;
    if (item.itemAttributeModifiers.IsEmpty()) item.itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    const List<std::string>& kinds = item.itemAttributeModifiers[0]->modMonsterType;
    if (kinds && !kinds.IsEmpty()) {
        if (item.prefabName == "abbermantus_1-1") item.setName = "Aberrant";
        for (int i = 0; i < kinds.Count(); ++i) if (kinds[i] == "Abberation") kinds[i] = "Aberration";
    }
}

void PartyEquipment::GenerateSharedItems() {
    VariableBase& progress = *Tracker::ST->gameVariables->myVariables;
    Database& saved = *Tracker::ST->database;
    for (const Handle<Object>& old : inventoryHolder->Children()) old->DestroyNow();
    inventoryItems.Clear();
    inventoryItemsSB.Clear();
    while (saved._inventoryItems.Count() < progress.inventoryItemCount) saved._inventoryItems.Add(EmptyPlace());
    while (saved._inventoryItemsSB.Count() < saved._inventoryItems.Count()) saved._inventoryItemsSB.Add(New<StashBase>());
    for (int i = 0; i < saved._inventoryItemsSB.Count(); ++i) if (!saved._inventoryItemsSB[i]) saved._inventoryItemsSB[i] = New<StashBase>();

    int stones = 0;
    for (int i = 0; i < saved._inventoryItems.Count(); ++i) {
        const Ref<ItemBase> item = saved._inventoryItems[i];
        const Handle<Object> thing = GenerateItem(item->prefabName, "Items/" + NameOf(item->m_ItemType));
        const Ref<ItemBase> present = RecordOf(thing);
        TakeOver(*item, *present);
        if (!saved.onApple && !saved.onOSX) MendOldRecord(*item);
        Refresh(*item, *present);
        thing->SetParent(inventoryHolder);
        thing->SetActive(false);
        thing->Get<ItemHolder>()->itemBase = item;
        GF::CheckForPictures(thing, *item);
        item->numberInStack = Clamp(item->numberInStack, 1, 9999);
        if (item->prefabName == moonstones) stones += item->numberInStack;
        inventoryItems.Add(item);

        const Handle<StashController> chest = item->chest ? thing->Get<StashController>() : Handle<StashController>();
        if (!chest) { inventoryItemsSB.Add(New<StashBase>()); continue; }
        const Ref<StashBase> contents = saved._inventoryItemsSB[i];
        chest->stashBase = contents;
        inventoryItemsSB.Add(contents);
        if (chest->dropStash && !contents->dropStash) { chest->CreateDropStash(true); continue; }
        while (contents->myItems.Count() < item->holdAmount) contents->myItems.Add(EmptyPlace());
        chest->ReawakenDropStash();
        for (const Ref<ItemBase>& inside : contents->myItems)
            if (inside->prefabName == moonstones) {
                stones += inside->numberInStack;
                inside->stackMax = 99;
            }
    }
    progress.moonstoneCount = stones;
}
