/*
 * Rebuilds the party's shared belongings as scene objects from the records in the database.
 * GenerateSharedItems clears the old objects, then goes through the saved places in turn: the
 * prefab is made, its present rules are copied into the saved record, old errors there are mended,
 * and the record replaces the one the prefab brought. The children of inventoryHolder,
 * inventoryItems and inventoryItemsSB thus share one numbering. Chests are filled on the way and
 * the moonstones counted anew. RefillMIssingItems writes the current lists back and takes the same
 * path.
 */
#include "exploration/PartyController.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "rules/Belongings.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemPictures.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/TrapController.h"

static constexpr const char* moonstones = "moonstones_1-1";

// Stands for an empty place, so that the lists hold a record there instead of null. The single
// blank modifier matters: the mending functions read entry 0 of that list without a check.
static Ref<ItemBase> EmptyPlace() {
    const Ref<ItemBase> blank = New<ItemBase>();
    blank->prefabName = "blank_item";
    blank->SetMaterialType("Blank");
    blank->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    return blank;
}

// Copies the rules from the prefab's record, while what belongs to this one thing, such as its
// stack count and modifiers, stays as saved. A unique thing can be enchanted whatever its prefab
// says.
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
    item.allCharacters = present.allCharacters;
    item.canBeEquipped = present.canBeEquipped;
    item.canBeEnchanted = present.canBeEnchanted || present.unique;
    item.bookOrNote = present.bookOrNote;
    item.overrideShieldUse = present.overrideShieldUse;
    if (item.m_ItemType == ItemBase::ItemType::Key) item.identifiedName = present.identifiedName;
    if (item.m_ItemType == ItemBase::ItemType::SpellBook) item.canBeSold = false;
    if (item.m_ItemType == ItemBase::ItemType::Orb) item.m_BodyPlacement = present.m_BodyPlacement;
    if (item.prefabName != moonstones) return;
    item.canBeSold = false;
    item.itemNotes = present.itemNotes;
    item.stackMax = 99;
}

// ---- What earlier versions wrote

static bool Holds(const std::string& text, std::string_view part) { return text.find(part) != text.npos; }

// The branches form one chain, so a record gets at most one of these repairs. A thing of the
// Ashkin set, for instance, is tested no further even when it isn't the fangs.
static void MendRecord(ItemBase& item) {
    const Ref<ItemAttributeModifier>& bonuses = item.itemAttributeModifiers[0];
    if (Holds(item.unidentifiedName, " Ore") || item.unidentifiedName == "Manatite") item.isOre = true;
    else if (item.identifiedName == "Isobel's Inheretance") item.identifiedName = "Isobel's Inheritance";
    else if (item.setName == "Ashkin") { if (item.prefabName == "ashkins_fangs_1-1") item.SetBodyType("Neck"); }
    else if (item.prefabName == "moldy_book_1") item.isMoldyBook = true;
    else if (item.prefabName == "planar_slag_1-1") {
        // The spell is written only while the enchantment flag is unset, so a record that was
        // mended before keeps the spell it has.
        if (!bonuses->enchantment) bonuses->modExtraSpell = "Gravitanos";
        bonuses->enchantment = true;
    }
    else if (item.prefabName == "bucket_1-1") item.itemToReplace = "Blank/blank_item";
    else if (Holds(item.prefabName, "_gel_1-1") || Holds(item.prefabName, "milk_bucket_1-1")) item.itemToReplace = "Special/bucket_1-1";
}

static void MendKinds(ItemBase& item) {
    if (item.unidentifiedName == "Elder Stone") item.isOre = true;
    const List<std::string>& kinds = item.itemAttributeModifiers[0]->modMonsterType;
    if (!kinds || kinds.IsEmpty()) return;
    if (item.prefabName == "abbermantus_1-1") item.setName = "Aberrant";
    for (int i = 0; i < kinds.Count(); ++i) if (kinds[i] == "Abberation") kinds[i] = "Aberration";
}

// ---- The whole

int PartyController::FillChest(StashController& chest, int places, const Ref<StashBase>& contents) {
    chest.stashBase = contents;
    if (chest.dropStash && !contents->dropStash) {
        const Handle<TrapController> guard = std::exchange(chest.trapController, {});        // it was theirs before the game began
        chest.CreateDropStash(true);
        chest.trapController = guard;
        return 0;
    }
    while (contents->myItems.Count() < places) contents->myItems.Add(EmptyPlace());
    chest.ReawakenDropStash();
    // Stacks of 3 and 5 moonstones in one chest give 8, which the caller adds to the party's
    // count.
    int stones = 0;
    for (const Ref<ItemBase>& inside : contents->myItems) {
        if (inside->prefabName != moonstones) continue;
        stones += inside->numberInStack;
        inside->stackMax = 99;
    }
    return stones;
}

void PartyController::GenerateSharedItems() {
    VariableBase& progress = Progress();
    const Database& saved = Saved();
    const List<Ref<ItemBase>>& items = saved._inventoryItems;
    const List<Ref<StashBase>>& chests = saved._inventoryItemsSB;
    for (const Handle<Object>& old : inventoryHolder->Children()) old->DestroyNow();
    inventoryItems.Clear();
    inventoryItemsSB.Clear();
    // Both lists are stretched first, since fewer places may be saved than progress counts: 20
    // records and a count of 24 give 24 places, and the last four are filled below with blanks.
    items.Resize(std::max(items.Count(), progress.inventoryItemCount));
    chests.Resize(std::max(chests.Count(), items.Count()));

    progress.moonstoneCount = 0;
    for (int place = 0; place < items.Count(); ++place) {
        if (!items[place]) items[place] = EmptyPlace();
        if (!chests[place]) chests[place] = New<StashBase>();
        const Ref<ItemBase> item = items[place];
        if (!item->itemAttributeModifiers) item->itemAttributeModifiers = newList;
        if (item->itemAttributeModifiers.IsEmpty()) item->itemAttributeModifiers.Add(New<ItemAttributeModifier>());

        const Handle<Object> thing = GenerateItem(item->prefabName, "Items/" + NameOf(item->m_ItemType));
        ItemHolder& holder = *thing->Get<ItemHolder>();
        TakeOver(*item, *holder.itemBase);
        if (!saved.onApple && !saved.onOSX) MendRecord(*item);
        MendKinds(*item);
        // From here the thing and the lists share one record. This has to follow TakeOver, which
        // still reads the prefab's own record through the holder.
        holder.itemBase = item;
        thing->SetActive(false);
        thing->SetParent(inventoryHolder);
        GF::CheckForPictures(thing, *item);

        item->numberInStack = Clamp(item->numberInStack, 1, 9999);
        if (item->prefabName == moonstones) progress.moonstoneCount += item->numberInStack;
        inventoryItems.Add(item);
        inventoryItemsSB.Add(item->chest ? chests[place] : New<StashBase>());
        if (const Handle<StashController> chest = thing->Get<StashController>(); chest && item->chest)
            progress.moonstoneCount += FillChest(*chest, item->holdAmount, chests[place]);
    }
    // Worn things are left out here; MakeReady brings back their effects hero by hero.
    for (const Belongings::Belonging& held : Belongings::All()) if (!held.isWorn) BringBackEffects(held.thing);
}

// What the party has counts, not what was saved last.
void PartyController::RefillMIssingItems() {
    if (inventoryItems.Count() == inventoryHolder->ChildCount()) return;
    // Copies are needed because GenerateSharedItems clears the party's own lists before it goes
    // through the saved ones; a list shared by both would be empty by then.
    database->_inventoryItems = inventoryItems.Copy();
    database->_inventoryItemsSB = inventoryItemsSB.Copy();
    GenerateSharedItems();
}
