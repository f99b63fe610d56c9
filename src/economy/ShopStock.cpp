/*
 * Fills a keeper's shop with goods and takes old ones away. Start ties the shop's record to the
 * hero record saved under the keeper's name, then Open rebuilds objects for the saved goods, drops
 * what has expired, makes the fixed offers and adds what the time passed has earned. A thing for
 * sale lives as a record in shopBase->myShopItems and as an inactive object under
 * myItemsForSaleHolder, and the two have to come and go together. New goods pass through Stock,
 * which sets material, enchantment, value and age.
 */
#include "economy/ShopController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "presentation/DayNightController.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "rules/ItemPictures.h"
#include "rules/ItemText.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

static float Now() { return Clock().WorldTime(); }

ShopController::ShopController() : shopBase(New<ShopBase>()) {}

std::string ShopController::Problem(const Object*) const {
    for (const List<std::string>& goods : {shopBase->alwaysMakeOne, itemsICanGenerate, shopBase->additionalItemsICanGenerate})
        if (const std::string problem = ItemText::ProblemIn(goods); !problem.empty()) return problem;
    return {};
}

// ---- The shop opens

void ShopController::Start() {
    // Taken before shopBase may be swapped for the saved record, so that offers the saved one
    // lacks can still be added below.
    const List<std::string> always = shopBase->alwaysMakeOne;
    PartyController& party = Party();
    const List<Ref<HeroBase>>& everybody = Saved()._heroBaseCollection;
    if (!Parser::GetHeroBase(everybody, object.name)) party.AddHeroToDatabase(object);
    const Ref<HeroBase> keeper = Parser::GetHeroBase(everybody, object.name);
    // A saved record that has been through here before wins over the keeper's own. On the first
    // visit the keeper's own record is stored and marked instead.
    if (keeper->shopBase && keeper->shopBase->iHaveBeenUpdated) shopBase = keeper->shopBase;
    else {
        keeper->shopBase = shopBase;
        shopBase->iHaveBeenUpdated = true;
    }
    if (!shopBase->alwaysMakeOne || shopBase->alwaysMakeOne.IsEmpty()) shopBase->alwaysMakeOne = always;
    else for (const std::string& offer : always) if (!shopBase->alwaysMakeOne.Contains(offer)) shopBase->alwaysMakeOne.Add(offer);  // new since then
    if (!entityStats) entityStats = Get<EntityStats>();
    entityStats->heroBase = keeper;
    if (const Handle<EntityController> body = Get<EntityController>()) body->shopController = static_cast<ShopController&>(*this);
    if (!entityStats->myItemsForSaleHolder) entityStats->myItemsForSaleHolder = Object::Make("SaleItems", object);
    Scene().activeShops.Add(static_cast<ShopController&>(*this));
    // This shortens only the list of records, so it has to run before Open makes objects from
    // them.
    CheckForExtraUniques();
    Run(Open());
}

Routine ShopController::Open() {
    const Routine showing = GenerateExistingIE();
    co_await showing;
    // Expiry is judged by walking the objects, so they must exist by now. It comes before the next
    // two steps so that an expired fixed offer is made again in the same opening and the freed
    // room counts for new goods.
    CheckToRemoveOldItems();
    co_await EndOfFrame;
    GenerateAlwaysItems();
    co_await EndOfFrame;
    GenerateMissing(false);
}

static void Finish(const Handle<Object>& thing, ItemBase& item) {
    GF::CheckForPictures(thing, item);
    item.needsIdentification = item.identified = true;
}

Routine ShopController::GenerateExistingIE() {
    // PileUp does nothing while this flag is up, since part of the stock may still have no object.
    const Meanwhile generates(*this, &ShopController::isGenerating);
    // The walk uses a copy because the routine pauses between items and the list may change
    // meanwhile.
    for (const Ref<ItemBase>& item : shopBase->myShopItems.Copy()) {
        const Handle<Object> thing = Make(NameOf(item->m_ItemType) + "/" + item->prefabName);
        if (!thing) continue;
        thing->Get<ItemHolder>()->itemBase = item;
        item->CalculateValue();
        Finish(thing, *item);
        if (item->timeCreated == -1) item->timeCreated = 1;
        co_await EndOfFrame;
    }
}

Handle<Object> ShopController::Make(const std::string& path) const {
    const Handle<Object> origin = Content::Template("Prefabs/Items/" + path);
    if (!origin) return {};
    const Handle<Object> thing = origin->Copy(object.Position());
    thing->SetActive(false);
    thing->name = Parts(path).back();
    thing->SetParent(entityStats->myItemsForSaleHolder);
    return thing;
}

void ShopController::CheckForExtraUniques() {
    const List<Ref<ItemBase>>& items = shopBase->myShopItems;
    // Of several uniques with one prefabName the last in the list stays: with copies at 1 and 4,
    // the one at 1 goes. Walking backwards keeps the lower indexes valid after a removal.
    for (int i = items.Count() - 1; i >= 0; --i)
        if (items[i]->unique && Named::LastIndex(items, &ItemBase::prefabName, items[i]->prefabName) != i) items.RemoveAt(i);
}

void ShopController::CheckToRemoveOldItems() {
    // Uniques do not expire unless the shop's doNotGenerate list has "unique" in it.
    const bool losesUniques = shopBase->doNotGenerate.Contains("unique");
    for (const Handle<Object>& thing : entityStats->myItemsForSaleHolder->Children()) {
        const Handle<ItemHolder> holder = thing->Get<ItemHolder>();
        const Ref<ItemBase> item = holder ? holder->itemBase : nullptr;
        if (!item || item->timeCreated == -1 || item->lastsForever || (item->unique && !losesUniques)) continue;
        // A thing made on day 10 with 3 days to stay goes from day 13 on. The object is destroyed
        // only if its record really was in the list.
        if (item->daysUntilRemoval <= Now() - item->timeCreated && shopBase->myShopItems.Remove(item)) thing->Destroy();
    }
}

// ---- New goods

void ShopController::SetItemLevelLimits() {
    // The tier is half the party's level but at least 2: level 10 gives 5, while level 2 gives 1,
    // which is raised to 2.
    const std::string tier = std::to_string(Clamp(Party().AssessPartyLevel(true) / 2, 2, 9999));
    for (int i = 0; i < itemsICanGenerate.Count(); ++i) {
        std::vector<std::string_view> parts = Parts(itemsICanGenerate[i]);
        // Missing parts become "Default" and those past the third are cut, so "Potion/heal" turns
        // into "Potion/heal/Default/5". A later call therefore replaces the old tier and does not
        // append a second one.
        parts.resize(3, "Default");
        itemsICanGenerate[i] = std::string(parts[0]) + "/" + std::string(parts[1]) + "/" + std::string(parts[2]) + "/" + tier;
    }
}

void ShopController::GenerateMissing(bool useSceneBatch) {
    if (keepsUpWithPartyLevel) SetItemLevelLimits();
    // generateInterval is a rate, in goods per day: 2.5 days at a rate of 2 want 5 things. If the
    // shop may hold 20 and has 18, only 2 of them are made.
    const int wanted = int((Now() - shopBase->lastRecordedSpawnTime) * shopBase->generateInterval);
    const int times = wanted < 0 ? 0 : std::min(wanted, maxItemsToHold - shopBase->myShopItems.Count());
    GenerateItemList(times, useSceneBatch);
}

// What would be gone again by now is not made.
void ShopController::GenerateItemList(int timesToExecute, bool useSceneBatch) {
    const List<std::string> offers = itemsICanGenerate.Copy();
    if (shopBase->additionalItemsICanGenerate) offers.AddAll(shopBase->additionalItemsICanGenerate);
    // Zero returns before lastRecordedSpawnTime is set, so time too short for one thing keeps
    // adding up until the next call.
    if (timesToExecute == 0 || offers.IsEmpty()) return;
    const List<std::string> batch(newList);
    // At a rate of 2 and 5 days to keep, only values of i below 10 pass, so 12 times yield 10
    // things.
    for (int i = timesToExecute - 1; i >= 0; --i) if (float(i) < shopBase->generateInterval * daysToKeepItems) batch.Add(offers[Random::Whole(0, offers.Count())]);
    // MakeItem counts this down by one for each thing made, so the first of the batch is the
    // oldest and the last is new.
    timeMadeSpacer = float(batch.Count() - 1);
    SceneController& scene = Scene();
    if (useSceneBatch) for (const std::string& text : batch) {
        // These four lists run side by side, and each text needs one entry in all of them.
        scene.shopCToGenerateFrom.Add(static_cast<ShopController&>(*this));
        scene.statsToGenerateFrom.Add(entityStats);
        scene.shopsToGenerateFrom.Add(shopBase);
        scene.itemsToGenerate.Add(text);
    } else scene.Run(GenerateStringItems(batch));               // the scene hears of its end even if the keeper goes
    shopBase->lastRecordedSpawnTime = Now();
}

// The list comes by value because the routine goes on after the caller has returned.
Routine ShopController::GenerateStringItems(List<std::string> itemsToGenerate) {
    const Meanwhile generates(Scene(), &SceneController::generatingItems);
    for (const std::string& text : itemsToGenerate) {
        // The scene runs this routine, so the keeper can vanish during a pause. The check has to
        // come before its members are used again.
        if (IsGone()) break;
        if (MakeItem(text)) co_await EndOfFrame;
    }
}

// ---- One thing

struct ShopController::Wish {
    std::vector<std::string_view> parts;
    // The parts are views into the text, which must outlive the Wish. There are at least five,
    // with missing ones empty: group, name, material, level or "*", and count or "*".
    explicit Wish(std::string_view text) : parts(Parts(text)) { parts.resize(std::max<std::size_t>(parts.size(), 5)); }

    std::string Path() const { return std::string(parts[0]) + "/" + std::string(parts[1]); }
    bool IsEnchanted() const { return parts[3] == "*" || parts[4] == "*"; }
    Handle<Object> Draw(const List<std::string>& without) const {
        if (parts[1] != "Random") return {};
        // A first part longer than two characters is looked up as a directory name, and a shorter
        // one is read as the group's number, or 0 if it is none.
        const int group = parts[0].size() > 2 ? GF::GetDirectoryNumFromName(parts[0]) : ReadWhole(parts[0]).value_or(0);
        // A level that is not a number, such as "*", falls back to the scene's level.
        return GF::GenerateItem(ReadWhole(parts[3]).value_or(Scene().sceneLevel), group, "", without, true);
    }
};

int ShopController::GetRandomMetal() const {
    const float draw = Random::Real(0, 100);
    // With 70 and 90 as the chances at 1 and 2, a draw of 95 gives 2, 80 gives 1 and 50 gives 0.
    // The result is then cut to the last metal this shop has, so the list must not be empty; Stock
    // checks that first.
    const int metal = draw > metalChances[2] ? 2 : draw > metalChances[1] ? 1 : 0;
    return std::min(metal, shopBase->availableMetals.Count() - 1);
}

void ShopController::ResetArmorMaterial(ItemBase& item) const {
    // About one iron armor in twenty gets past this line, and about one in ten of those becomes
    // corundum, the others silver.
    if (item.m_ItemType != ItemBase::ItemType::Armor || item.m_MaterialType != ItemBase::MaterialType::Iron || Random::Whole(0, 100) < 95) return;
    item.m_MaterialType = Random::Whole(0, 100) >= 90 ? ItemBase::MaterialType::Corundum : ItemBase::MaterialType::Silver;
}

Ref<ItemBase> ShopController::Stock(const Handle<Object>& thing, const Wish& wish) const {
    thing->SetParent(entityStats->myItemsForSaleHolder);
    const Ref<ItemBase> item = thing->Get<ItemHolder>()->itemBase;
    const List<std::string>& metals = shopBase->availableMetals;
    const std::string_view material = wish.parts[2];
    // No material, or "Default", keeps what the template has. "Random" changes only iron things,
    // while any other word is set as it stands. A shop without metals skips all of this.
    if (!material.empty() && material != "Default" && metals && !metals.IsEmpty()) {
        if (material != "Random") item->SetMaterialType(material);
        else if (item->m_MaterialType == ItemBase::MaterialType::Iron) item->SetMaterialType(metals[GetRandomMetal()]);
    }
    ResetArmorMaterial(*item);
    if (wish.IsEnchanted()) {
        item->generateFromScratch = false;
        item->forcedEnchant = true;
        GF::FindEnchantedAttributeModifier(*item)->ApplyBonuses(*item, Variables().itemAttributes, Scene().sceneLevel);
    }
    shopBase->myShopItems.Add(item);
    Finish(thing, *item);
    item->MakeMaterialAdjustments();
    // The value is worked out once material and enchantment are settled.
    item->CalculateValue();
    item->timeCreated = Now();
    item->daysUntilRemoval = daysToKeepItems;
    return item;
}

bool ShopController::MakeItem(const std::string& text) {
    const Wish wish(text);
    Handle<Object> thing = wish.Draw(shopBase->doNotGenerate);
    if (!thing) thing = Make(wish.Path());
    if (!thing) {
        Log::Warning(object.name, " does without \"", text, "\": there is no such item.");
        return false;
    }
    // The reference stays good after the returned Ref is gone because Stock has put the record
    // into myShopItems.
    ItemBase& item = *Stock(thing, wish);
    // Goods are dated back as if made one after another: five things at a rate of 2 count down
    // from 4 and get 2, 1, 1, 0 and 0 days. A rate of zero dates nothing back.
    const float rate = shopBase->generateInterval, days = rate > 0 ? std::floor(timeMadeSpacer / rate) : 0;
    --timeMadeSpacer;
    // The lower bound of 0 keeps a dated-back thing away from -1, which means that it never goes.
    item.timeCreated = Clamp(item.timeCreated - days, 0.f, 1e10f);
    const auto is = [&](const char* word) { return item.prefabName.find(word) != std::string::npos; };
    if (item.m_ItemType == ItemBase::ItemType::Potion && (is("heal") || is("mana") || is("rejuv"))) item.numberInStack = Random::Whole(1, 10);
    return true;
}

// ---- What the keeper always has

bool ShopController::HasHad(const ItemBase& unique) const {
    const std::string& name = unique.identifiedName;
    // Part of a name is enough here: a unique counts as had if a longer name in stock contains its
    // own.
    for (const Ref<ItemBase>& item : shopBase->myShopItems) if (item->identifiedName.find(name) != std::string::npos) return true;
    return Progress().uniquesObtained.Contains(name) || Belongings::Find(name);
}

void ShopController::GenerateAlwaysItems() {
    for (const std::string& text : shopBase->alwaysMakeOne.Copy()) {
        const Wish wish(text);
        if (Named::Has(shopBase->myShopItems, &ItemBase::prefabName, wish.parts[1])) continue;
        Handle<Object> thing = wish.Draw(newList);
        if (!thing) {
            const Handle<Object> origin = Content::Template("Prefabs/Items/" + wish.Path());
            // The template's record is read before a copy is made, so a unique the party has had
            // already is left out. Drawn things do not pass this check.
            const Ref<ItemBase> item = origin ? origin->Get<ItemHolder>()->itemBase : nullptr;
            if (!item || (item->unique && HasHad(*item))) continue;
            thing = Make(wish.Path());
        }
        const Ref<ItemBase> item = Stock(thing, wish);
        // A number in the fifth part is the stack's size. A "*" there asks for enchantment and
        // leaves the size alone.
        if (const std::optional<int> count = ReadWhole(wish.parts[4])) item->numberInStack = *count;
    }
}
