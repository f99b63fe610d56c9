/*
 * Turns the texts of a container into items, and keeps account of what it has held. FillWith makes
 * things from texts, for a first filling or for what Refill finds missing; GenerateItems makes
 * things for the items already in the stash. The account of kinds lets CheckForNewItems tell a
 * text that was added later from one already served, and lets BackfillRandomItemsList replace a
 * random text by what was drawn for it. For a new item the material comes first, then the
 * enchantment, and Finish last, since it works out the value.
 */
#include "world/StashController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "rules/ItemPictures.h"
#include "rules/ItemText.h"
#include "rules/Things.h"
#include "world/SceneController.h"
#include "world/StashBase.h"

using Metal = ItemBase::MaterialType;

static int Level() { return SceneController::sceneController->sceneLevel; }
static std::string KindOf(const ItemBase& item) { return NameOf(item.m_ItemType) + "/" + item.prefabName + "/" + NameOf(item.m_MaterialType); }

// ---- New items

// A rare piece of armour is better than it was meant to be.
static void ImproveArmor(ItemBase& item) {
    // Only iron armour can change, on rolls of 95 to 99, so five times in a hundred.
    if (item.m_ItemType != ItemBase::ItemType::Armor || item.m_MaterialType != Metal::Iron || Random::Whole(0, 100) <= 94) return;
    // One in ten of these is corundum, the rest silver: about 0.5 and 4.5 in a hundred of all iron
    // armour. Clearing the flag below makes GenerateItems keep this item instead of following the
    // template.
    item.m_MaterialType = Random::Whole(0, 100) > 89 ? Metal::Corundum : Metal::Silver;
    item.generateFromScratch = false;
}

static void ChooseMaterial(ItemBase& item, const std::string& material) {
    const Metal before = item.m_MaterialType;
    if (!material.empty() && material != "Default") {
        const List<std::string>& metals = Variables().randomMetals;
        // A named metal is set as it stands. "RandomMetal" touches iron only and draws from the
        // first three of the list, or from fewer if it is shorter.
        if (material != "RandomMetal") item.SetMaterialType(material);
        else if (item.m_MaterialType == Metal::Iron) item.SetMaterialType(metals[Random::Whole(0, std::min(3, metals.Count()))]);
        item.generateFromScratch = false;
    }
    ImproveArmor(item);
    // Another material needs its adjustments made again; without this Finish would leave those of
    // the old one.
    if (item.m_MaterialType != before) item.madeAdjustments = false;
}

static void Enchant(ItemBase& item) {
    item.forcedEnchant = true;
    item.generateFromScratch = false;
    GF::FindEnchantedAttributeModifier(item)->ApplyBonuses(item, Variables().itemAttributes, Level());
}

static void Finish(const Handle<Object>& thing, ItemBase& item) {
    GF::CheckForPictures(thing, item);
    if (!item.madeAdjustments) item.MakeMaterialAdjustments();          // once: the chest may have been opened before
    item.CalculateValue();
}

Handle<Object> StashController::MakeFrom(const Object& pattern) const {
    const Handle<Object> thing = pattern.Copy(object.Position());
    // Asleep, so that it does not show up in the scene while it lies in the container.
    thing->SetActive(false);
    thing->name = pattern.name;
    return thing;
}

// Nothing that holds things or spells lies in a chest that the party carries.
Handle<Object> StashController::Make(const ItemText& text) const {
    Handle<Object> thing;
    if (text.IsRandom()) {
        const bool isRestricted = dropStash && ReadWhole(text.Folder());
        // An unknown group leaves the thing empty, and a missing tier counts as 0.
        if (const std::optional<int> group = GF::GroupOf(text.Folder()))
            thing = GF::GenerateItem(text.Tier().value_or(0), *group, "", isRestricted ? List<std::string>{"Chest", "SpellBook"} : List<std::string>(newList), false);
    } else if (const Handle<Object> pattern = Content::Template(text.Path())) thing = MakeFrom(*pattern);
    // What a battle leaves thus has a blank item where none could be made. Elsewhere the caller
    // gets nothing and FillWith stops.
    if (!thing && dropStash) thing = MakeFrom(*Content::Template("Prefabs/Items/Blank/blank_item"));        // all its places are there
    return thing;
}

void StashController::PutIn(const Handle<Object>& thing) {
    thing->SetPosition(object.Position());
    thing->SetParent(itemContainer);
    itemsInContainer.Add(thing);
}

void StashController::GenerateStringItems() { FillWith(genericItems.Copy()); }

// What grows back is what was taken, and no more: things that were left count for their texts, those that chance drew for one of its own.
void StashController::Refill() {
    // A copy, because entries are struck out below and genericItems must keep the full list for
    // the next time.
    const List<std::string> missing = genericItems.Copy();
    int others = 0;
    for (const Ref<ItemBase>& left : stashBase->myItems) {
        int text = 0;
        while (text < missing.Count() && ItemText(missing[text]).Template() != left->prefabName) ++text;
        if (text < missing.Count()) missing.RemoveAt(text);
        else ++others;
    }
    // With one fixed and two random texts, if the fixed item and one drawn item are left, the
    // fixed text is struck out above and the last random one here; one random text is filled
    // again. Going backwards keeps the places still to be looked at from shifting.
    for (int i = missing.Count() - 1; i >= 0 && others > 0; --i) {
        if (!ItemText(missing[i]).IsRandom()) continue;
        missing.RemoveAt(i);
        --others;
    }
    FillWith(missing);
}

void StashController::FillWith(const List<std::string>& texts) {
    for (const std::string& line : texts) {
        const ItemText text(line);
        const Handle<Object> thing = Make(text);
        // Stops at the first failure, so later texts are not filled either; what was put in before
        // stays.
        if (!thing) {
            Log::Warning(object.name, " ends before \"", line, "\": there is no such item.");
            return;
        }
        PutIn(thing);
        const Ref<ItemBase> item = Things::RecordOf(thing);
        ChooseMaterial(*item, text.Material());
        if (text.IsEnchanted()) Enchant(*item);
        // A count in the text wins; without one the item keeps its own number.
        item->numberInStack = text.Count().value_or(item->numberInStack);
        stashBase->myItems.Add(item);
        Finish(thing, *item);
        // After the material and the enchantment, because both are part of the kind that is
        // written down.
        RegisterSingleItem(*item);
    }
}

// ---- As it was left

// What nothing was ever done to is made anew, so that it follows its template.
void StashController::GenerateItems(const Ref<StashBase>& stashToGenerate) {
    // The items come from the container's own record; of the argument it matters only whether
    // there is one.
    const List<Ref<ItemBase>>& items = stashBase->myItems;
    for (int i = 0; i < items.Count(); ++i) {
        const Ref<ItemBase> known = items[i];
        const Handle<Object> pattern = Content::Template("Prefabs/Items/" + NameOf(known->m_ItemType) + "/" + known->prefabName);
        if (!pattern) {
            Log::Warning(object.name, " ends before \"", known->prefabName, "\": there is no such item any more.");
            return;
        }
        const Handle<Object> thing = MakeFrom(*pattern);
        PutIn(thing);
        // A reference to what the thing holds: assigning the known item to it below puts that item
        // into the new thing.
        Ref<ItemBase>& item = thing->Get<ItemHolder>()->itemBase;
        const bool isToBeRead = item->bookOrNote;
        // A fresh record replaces the known one if nothing was done to it and the template agrees;
        // without a stash the template is not asked. With a stash the number in the stack is
        // carried over, so five stay five.
        if (known->generateFromScratch && (item->generateFromScratch || !stashToGenerate)) {
            if (stashToGenerate) item->numberInStack = known->numberInStack;
            items[i] = item;
        } else item = known;
        // Taken from the template in both cases, so a later change there reaches items that were
        // kept.
        item->bookOrNote = isToBeRead;
        Finish(thing, *item);
    }
}

// ---- What it has held

void StashController::RegisterSingleItem(const ItemBase& singleItem) {
    const std::string kind = KindOf(singleItem) + (singleItem.forcedEnchant ? "/*" : "");
    stashBase->recordedItems.Add(kind);
    if (dropStash) stashBase->dropChestGenericItems.Add(kind);
    if (singleItem.randomlyGenerated) stashBase->randomItems.Add(kind);
}

void StashController::RegisterItems() {
    for (const Ref<ItemBase>& item : stashBase->myItems) if (!stashBase->recordedItems.Contains(KindOf(*item))) RegisterSingleItem(*item);
}

// Chance may have given it another metal than its template has.
bool StashController::HasHeld(const ItemText& text, const ItemBase& pattern) const {
    // Armour counts in any metal because ImproveArmor may have changed it: an iron shield that
    // became silver is still the one its text asked for. Elsewhere a text that names no metal is
    // compared by the template's.
    const bool isOfAnyMetal = text.Material() == "RandomMetal" || pattern.m_ItemType == ItemBase::ItemType::Armor;
    const std::string material = NameOf(ValueOf<Metal>(text.Material()).value_or(pattern.m_MaterialType));
    for (const std::string& kind : stashBase->recordedItems) {
        const ItemText held(kind);
        if (held.Path() == text.Path() && held.IsEnchanted() == text.IsEnchanted() && (isOfAnyMetal || held.Material() == material)) return true;
    }
    return false;
}

Ref<ItemBase> StashController::DrawNew(const ItemText& text) const {
    const std::optional<int> group = GF::GroupOf(text.Folder());
    if (!group) return nullptr;
    const Ref<ItemBase> item = GF::GenerateItemBase(text.Tier().value_or(0), *group);
    item->randomlyGenerated = true;
    ChooseMaterial(*item, text.Material());
    // Written down after the metal is chosen, as the kind contains it.
    stashBase->randomItems.Add(KindOf(*item));
    stashBase->recordedItems.Add(KindOf(*item));
    return item;
}

List<Ref<ItemBase>> StashController::CheckForNewItems() {
    const List<Ref<ItemBase>> fresh(newList);
    // Where chance is to be drawn afresh, nothing counts as new.
    if (refreshRandomness) return fresh;
    for (const std::string& line : genericItems) {
        // A random text matches once BackfillRandomItemsList has put the drawn kind in its place;
        // as long as it still reads "/Random/" it is drawn for again.
        if (stashBase->recordedItems.Contains(line)) continue;
        const ItemText text(line);
        Ref<ItemBase> item;
        if (text.IsRandom()) item = DrawNew(text);
        else if (const Handle<Object> pattern = Content::Template(text.Path())) {
            if (HasHeld(text, *Things::RecordOf(pattern))) continue;
            item = DeepCopy(Things::RecordOf(pattern));
            ChooseMaterial(*item, text.Material());
            // The text itself is noted, so the next call passes it at the first test.
            stashBase->recordedItems.Add(line);
        }
        if (!item) {
            Log::Line("Could not find: ", text.Path());
            // Ends the search, but what was found so far is still returned. Putting it into the
            // container is left to the caller.
            break;
        }
        if (text.IsEnchanted()) Enchant(*item);
        stashBase->empty = false;
        Finish({}, *item);
        fresh.Add(item);
    }
    return fresh;
}

// Without texts, such as in a cache that was made on the way, it holds what it holds.
void StashController::CheckForOverflowItems() {
    const int texts = genericItems.Count();
    if (dropStash || stashBase->regenerate || texts == 0 || stashBase->myItems.Count() <= texts) return;
    // Cuts from the end: with five texts and seven items the last two go.
    stashBase->myItems.Resize(texts);
    if (stashBase->randomItems.Count() > texts) stashBase->randomItems.Resize(texts);
}

void StashController::BackfillRandomItemsList() {
    if (refreshRandomness) return;
    int line = 0;
    for (const std::string& drawn : stashBase->randomItems) {
        while (line < genericItems.Count() && genericItems[line].find("/Random/") == std::string::npos) ++line;
        // Draws go to random texts in order, the first to the first. A text once replaced no
        // longer contains "/Random/", so the search moves on; draws beyond the last random text
        // are dropped.
        if (line == genericItems.Count()) return;
        genericItems[line] = drawn;
    }
}

// ---- By chance

void StashController::PrepNewStash(int numberOfItems, int maxTier, const List<std::string>& itemsToAdd) {
    while (numberOfItems-- > 0) {
        std::vector<std::string_view> parts;
        std::string line;
        // The fourth part is the chance: 30 passes on rolls of 0 to 30. After 10000 misses the
        // last line drawn is taken, so the loop ends. The list must not be empty.
        for (int tries = 0; tries < 10000; ++tries) {
            const int roll = Random::Whole(0, 100);
            line = itemsToAdd[Random::Whole(0, itemsToAdd.Count())];
            // The parts point into line, so it has to stay unchanged until the text is put
            // together below.
            parts = Parts(line);
            if (ReadWhole(parts.at(3)).value_or(0) >= roll) break;
        }
        const std::string text = std::string(parts.at(0)) + "/" + std::string(parts.at(1)) + "/" + std::string(parts.at(2));
        genericItems.Add(parts[1] == "Random" ? text + "/" + NumberText(maxTier) : text);
    }
}

void StashController::GenerateRandomGold() {
    // One in seven holds no gold, and one in seven holds double. At level 4 the usual sum is 12 to
    // 40, doubled 24 to 80; at level 0 it is nothing.
    const int luck = Random::Whole(0, 7);
    stashBase->goldCoins = luck == 0 ? 0 : Random::Whole(3 * Level(), 10 * Level() + 1) * (luck == 6 ? 2 : 1);
}
