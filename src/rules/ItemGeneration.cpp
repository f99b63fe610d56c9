/*
 * Creates items, either by chance or as a text asks. GenerateItem and GenerateItemBase draw a
 * template from a group of folders, copy it and let chance improve the copy; the first returns a
 * switched-off object, the second only the record. GenerateStringItems reads one text per item and
 * either names a template or goes through GenerateItem, then settles metal, enchantment and value.
 * Templates are shared, so changes are made to copies only. Enchantments meet in
 * FindEnchantedAttributeModifier, which keeps them in one block of the item.
 */
#include "rules/ItemGeneration.h"
#include "core/GameVariables.h"
#include "core/ResourceDB.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "presentation/DayNightController.h"
#include "rules/Belongings.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemPictures.h"
#include "rules/ItemText.h"
#include "rules/Things.h"
#include "world/SceneController.h"

// Ends the search when no template fits, for example because the tier asked for is too low for all
// of them.
static constexpr int triesAtMost = 999;

static const std::string itemFolder = "Prefabs/Items/";
static int Level() { return SceneController::sceneController->sceneLevel; }

// Once the party has had a unique item, there will never be another.
static bool HasPartyHad(const ItemBase& item) {
    const std::string& name = item.identifiedName;
    return Progress().uniquesObtained.Contains(name) || Belongings::Find(name);
}

// ---- Bonuses that a new item may have

static void Enchant(ItemBase& item) { GF::FindEnchantedAttributeModifier(item)->ApplyBonuses(item, Variables().itemAttributes, Level()); }
static bool CanHoldEnchantment(const ItemBase& item) {
    return item.canBeEnchanted && item.m_ItemType != ItemBase::ItemType::Gem && item.m_ItemType != ItemBase::ItemType::Chest;
}

static void LetChanceImprove(ItemBase& item) {
    const int special = Random::Whole(0, 100), superior = Random::Whole(0, 100), enchanted = Random::Whole(0, 100);
    // A roll runs from 0 to 99, so a difficulty of 90 leaves 10 chances in 100, while 0 lets every
    // roll pass and 100 none.
    const bool isSpecial = item.canBeSpecial && special >= item.enchantDifficulty;
    const bool isSuperior = item.canBeSuperior && superior > 93;
    const bool isEnchanted = CanHoldEnchantment(item) && enchanted >= item.enchantDifficulty;
    // Special and superior bonuses go into the first block, so an item that can have them must
    // come with at least one.
    if (isSpecial) item.itemAttributeModifiers[0]->ApplyBonuses(item, Variables().specialAttributes, Level());
    if (isSuperior) item.itemAttributeModifiers[0]->MakeSuperior(float(Level()));
    if (isEnchanted) Enchant(item);
    if (isSpecial || isSuperior || isEnchanted) {
        item.generateFromScratch = false;
        item.hasBeenModified = true;
    }
    // Does not depend on the rolls above: an item marked this way teaches its monster type
    // whenever it is generated.
    if (item.invokeOnGenerate == "SelectLowestLoreType") item.itemAttributeModifiers[0]->SelectLowestLoreType(item);
}

// ---- Drawing a template

namespace {

// A group of folders. The more there is in one, the more often it is drawn.
class Folders {
public:
    Folders(int group, const List<std::string>& without) {
        for (const std::string& folder : Variables().listOfDirectories[group]->itemDirectory) {
            const Ref<ResourceItem> shelf = without.Contains(folder) ? nullptr : ResourceDB::GetFolder(itemFolder + folder);
            // Enters the folder once for each child: with 30 in one folder and 10 in another, the
            // first is drawn three times out of four. An empty folder is not entered at all.
            if (shelf) candidates_.insert(candidates_.end(), shelf->childs.size(), folder);
        }
    }
    bool AreEmpty() const { return candidates_.empty(); }
    const List<Handle<Object>>& DrawTemplates() {
        const std::string& folder = candidates_[std::size_t(Random::Whole(0, int(candidates_.size())))];
        const auto known = templates_.find(folder);
        // Loaded at the first draw from a folder and kept for later tries. A std::map does not
        // move its entries, so a returned reference stays good while others are added.
        return known != templates_.end() ? known->second : templates_.emplace(folder, Content::Templates(itemFolder + folder)).first->second;
    }

private:
    std::vector<std::string> candidates_;
    std::map<std::string, List<Handle<Object>>> templates_;
};

struct Wish {
    int tier;
    const std::string& weaponType;
    const List<std::string>& without;
    bool isForShop;

    bool Accepts(const ItemBase& item) const {
        // The tier is an upper limit, not a match: a wish for 5 accepts 1 to 5. Items that only
        // shops sell pass when the wish comes from a shop.
        if (item.itemTier > tier || !(item.canBeGenerated || (isForShop && item.shopOnly))) return false;
        if (!weaponType.empty() && NameOf(item.m_WeaponType) != weaponType) return false;
        if (item.unique && without.Contains("unique")) return false;
        // A single list of unwanted words covers all these kinds of name, and Folders has already
        // applied it to the folder names.
        const std::string words[] = {item.prefabName, NameOf(item.m_MaterialType), NameOf(item.m_WeaponClass), NameOf(item.m_WeaponType), NameOf(item.m_ItemType)};
        return std::ranges::none_of(words, [&](const std::string& word) { return without.Contains(word); });
    }
};

} // namespace

static Handle<Object> DrawTemplate(Folders folders, const Wish& wish) {
    if (folders.AreEmpty()) return {};
    List<Handle<Object>> templates = folders.DrawTemplates();
    for (int tries = 0; tries < triesAtMost; ++tries) {
        if (templates.IsEmpty()) return {};
        const Handle<Object> drawn = templates[Random::Whole(0, templates.Count())];
        const ItemBase& item = *Things::RecordOf(drawn);
        // Another one out of the same folder.
        if (item.unique && (wish.isForShop || HasPartyHad(item))) continue;
        // Recipes fill a folder, so each of them is as rare as one of them.
        const bool isTooCommon = item.m_ItemType == ItemBase::ItemType::Recipe && Random::Whole(0, templates.Count()) != 0;
        if (!isTooCommon && wish.Accepts(item)) return drawn;
        // After a refusal the next try draws a folder anew, which may be the same one. A unique
        // item that is refused above skips this step and stays in its folder.
        templates = folders.DrawTemplates();
    }
    return {};
}

Handle<Object> GF::GenerateItem(int tier, int directoryInt, const std::string& restriction, const List<std::string>& restrictedAttr, bool fromShop) {
    const Handle<Object> drawn = DrawTemplate({directoryInt, restrictedAttr}, {tier, restriction, restrictedAttr, fromShop});
    if (!drawn) return {};
    const Handle<Object> thing = drawn->Copy({0, 0});
    ItemBase& item = *Things::RecordOf(thing);
    // Such a glyph follows the scene: level 7 gives tier 5, and levels up to 3 give tier 1. It has
    // to be set before chance improves the item, since the ending of the name depends on the tier.
    if (item.prefabName.find("charm_glyph") != item.prefabName.npos) item.itemTier = Clamp(Level() - 2, 1, 9999);
    LetChanceImprove(item);
    CheckForPictures(thing, item);
    thing->name = item.prefabName;
    thing->SetActive(false);
    item.randomlyGenerated = true;
    return thing;
}

Ref<ItemBase> GF::GenerateItemBase(int tier, int directoryInt) {
    Folders folders(directoryInt, newList);
    // With no folder to draw from, the loop is skipped and the blank record below is returned.
    for (int tries = 0; tries < triesAtMost && !folders.AreEmpty(); ++tries) {
        const List<Handle<Object>>& templates = folders.DrawTemplates();
        if (templates.IsEmpty()) continue;
        const Ref<ItemBase> drawn = templates[Random::Whole(0, templates.Count())]->Get<ItemHolder>()->itemBase;
        if (drawn->itemTier > tier || !drawn->canBeGenerated) continue;
        // The drawn record belongs to the template, and improving it directly would change all
        // later copies.
        const Ref<ItemBase> item = DeepCopy(drawn);
        LetChanceImprove(*item);
        item->MakeMaterialAdjustments();
        item->CalculateValue();
        return item;
    }
    // Callers get a blank record instead of null when nothing fits.
    const Ref<ItemBase> freePlace = New<ItemBase>();
    freePlace->prefabName = "blank_item";
    freePlace->m_MaterialType = ItemBase::MaterialType::Blank;
    return freePlace;
}

// ---- Making what a text asks for

namespace {

// The order belongs to GetRandomMetal, whose 0 means iron and whose 1 means silver.
constexpr ItemBase::MaterialType availableMetals[] = {ItemBase::MaterialType::Iron, ItemBase::MaterialType::Silver};

Handle<Object> Make(const ItemText& spec) {
    if (spec.IsRandom()) {
        // Both the group and the tier must be readable from the text, or nothing is made.
        const std::optional<int> group = GF::GroupOf(spec.Folder()), tier = spec.Tier();
        return group && tier ? GF::GenerateItem(*tier, *group, "", newList, false) : nullptr;
    }
    const Handle<Object> source = Content::Template(spec.Path());
    if (!source) return {};
    const Handle<Object> thing = source->Copy({0, 0});
    thing->SetActive(false);
    thing->name = spec.Template();
    return thing;
}

void Finish(ItemBase& item, const ItemText& spec) {
    // Only iron is open to the draw, so an item whose template has another material keeps it.
    if (spec.Material() == "Random" && item.m_MaterialType == ItemBase::MaterialType::Iron) item.m_MaterialType = availableMetals[GF::GetRandomMetal()];
    // No roll is needed here, but gems, chests and items that cannot be enchanted are still left
    // as they are.
    if (spec.IsEnchanted() && CanHoldEnchantment(item)) {
        item.forcedEnchant = true;
        item.generateFromScratch = false;
        Enchant(item);
    }
    item.MakeMaterialAdjustments();
    item.CalculateValue();
    item.timeCreated = Clock().WorldTime();
}

} // namespace

List<Handle<Object>> GF::GenerateStringItems(const List<std::string>& itemsToGenerate) {
    // A null list gives null back, whereas an empty one gives an empty list.
    if (!itemsToGenerate) return nullptr;
    const List<Handle<Object>> made(newList);
    for (const std::string& text : itemsToGenerate) {
        const ItemText spec(text);
        const Handle<Object> thing = Make(spec);
        // Texts that yield nothing are skipped, so the result can be shorter and its places need
        // not match those of the texts.
        if (!thing) continue;
        ItemBase& item = *Things::RecordOf(thing);
        // Must come before Finish, because enchanting can add an ending to the identified name,
        // and the name is what HasPartyHad compares.
        if (item.unique && HasPartyHad(item)) {
            thing->Destroy();
            continue;
        }
        Finish(item, spec);
        made.Add(thing);
        CheckForPictures(thing, item);
    }
    return made;
}

// ---- Small services

int GF::GetRandomMetal() {
    // About one draw in ten is above 90 and gives silver; exactly 90 is still iron.
    const float draw = Random::Real(0, 1) * 100;
    Log::Line(draw);
    return draw > 90 ? 1 : 0;
}

std::optional<int> GF::GroupOf(const std::string& name) {
    const List<Ref<DirectoryArray>>& groups = Variables().listOfDirectories;
    // A text that is a whole number is taken as an index and is not tried as a folder name;
    // outside the range it gives no group.
    if (const std::optional<int> number = ReadWhole(name)) return *number >= 0 && *number < groups.Count() ? number : std::nullopt;
    // A name stands for a group only if that folder is the group's sole one.
    for (int i = 0; i < groups.Count(); ++i) if (const auto& folders = groups[i]->itemDirectory; folders.Count() == 1 && folders[0] == name) return i;
    return {};
}

int GF::GetDirectoryNumFromName(std::string_view nameToLookFor) {
    const List<Ref<DirectoryArray>>& groups = Variables().listOfDirectories;
    for (int i = 0; i < groups.Count(); ++i) if (groups[i]->itemDirectory[0] == nameToLookFor) return i;
    // Group 0 is also the answer for an unknown name, so the caller cannot tell the two apart;
    // GroupOf can.
    return 0;
}

Ref<ItemAttributeModifier> GF::FindEnchantedAttributeModifier(const ItemBase& thisItem) {
    // The first enchanted block is used again, so repeated enchantments add up in it instead of
    // making new blocks.
    for (const Ref<ItemAttributeModifier>& block : thisItem.itemAttributeModifiers) if (block->enchantment) return block;
    const Ref<ItemAttributeModifier> fresh = New<ItemAttributeModifier>();
    fresh->enchantment = true;
    thisItem.itemAttributeModifiers.Add(fresh);
    return fresh;
}

// Gives the name of a random spell up to this tier that may be drawn and is not among the others,
// or an empty text if there is none.
std::string GF::GetSpellWithinRange(int spellLevel, const List<std::string>& others) {
    std::vector<std::string> fitting;
    for (const Ref<SpellBase>& spell : Saved().defaultSkillsHolder->mySpells)
        if (spell->spellTier <= spellLevel && spell->canBeRandom && !others.Contains(spell->skillName)) fitting.push_back(spell->skillName);
    return fitting.empty() ? "" : fitting[std::size_t(Random::Whole(0, int(fitting.size())))];
}
