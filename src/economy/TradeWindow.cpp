#include "economy/TradeWindow.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/Things.h"
#include "story/BookController.h"
#include "ui/ItemCardText.h"
#include "ui/UIController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(TradeWindow, Open, Close, ShowGoods, ShowBag, More, Fewer, Trade);

static constexpr int coins = 6;                         // among the sounds of treasure

// ---- Opening and closing

void TradeWindow::Open() {
    UIController& shown = Shown();
    const Handle<Object> keeper = shown.bookController->thisSpeaker;
    shop_ = keeper ? keeper->Get<ShopController>() : nullptr;
    if (!shop_) return;
    shown.shopKeeperStats = shop_->entityStats;
    shown.currentCharacter = Party().partyMembers[0];
    shown.characterStats = Party().allCharacterStats[0];
    shown.currentItem = {};
    shown.currentItemBase = nullptr;
    shown.shopping = shown.aMenuIsOpen = true;
    shown.dialogueBook->SetActive(false);
    object.SetActive(true);
    shown.SetWorldSpeed();
    ShowGoods();
}

void TradeWindow::Close() {
    if (!object.IsActive()) return;
    UIController& shown = Shown();
    object.SetActive(false);
    shown.shopping = false;
    shown.dialogueBook->SetActive(true);
    shown.bookController->DialogueButtonSetup(true);
    shown.SetWorldSpeed();
}

// ---- What there is

void TradeWindow::Turn(bool sells) {
    sells_ = sells;
    chosen_ = 0;
    count_ = 1;
    Fill();
}

bool TradeWindow::IsStale() const {
    return shop_ && (dealer_ != Shown().currentCharacter || goods_ != shop_->shopBase->myShopItems.Count() || ListPage::IsStale());
}

void TradeWindow::Gather() {
    offers_.clear();
    if (!shop_) return;
    const PartyController& party = Party();
    dealer_ = Shown().currentCharacter;
    goods_ = shop_->shopBase->myShopItems.Count();
    constexpr Color open{1, 1, 1, 1}, closed{0.6f, 0.6f, 0.6f, 1};
    buyTab->color = sells_ ? closed : open;
    sellTab->color = sells_ ? open : closed;
    gold->text = Say("Gold") + ": " + NumberText(party.goldCoins);
    if (sells_) for (int i = 0; i < party.inventoryItems.Count(); ++i) AddOffer(party.inventoryHolder->Child(i), party.inventoryItems[i]);
    else for (const Handle<Object>& thing : shop_->entityStats->myItemsForSaleHolder->Children()) AddOffer(thing, Things::RecordOf(thing));
}

static bool IsFull(const StashBase& stash) {
    for (const Ref<ItemBase>& inside : stash.myItems) if (inside && !Things::IsBlank(*inside)) return true;
    return stash.goldCoins > 0;
}

// What went from the party to a keeper keeps the price it had then.
void TradeWindow::AddOffer(const Handle<Object>& thing, const Ref<ItemBase>& item) {
    if (Things::IsBlank(*item)) return;
    const UIController& shown = Shown();
    const float barter = Party().GetSharedSkill(shown.currentCharacter, "Barter", true, false);
    const bool isWanted = shop_->shopBase->Buys(*item);
    item->CalculateValue();
    const int price = sells_ ? ShopBase::PriceToKeeper(*item, barter, isWanted) : ShopBase::PriceToParty(*item, barter);
    item->currentBarterPrice = item->lastExchangedFor != 0 ? item->lastExchangedFor : price;

    const Handle<StashController> chest = item->chest ? thing->Get<StashController>() : nullptr;
    std::string obstacle;
    if (sells_ && item->sellLock) obstacle = Say("Locked");
    else if (sells_ && (!item->canBeSold || (chest && IsFull(*chest->stashBase)))) obstacle = Say("Not for sale");
    else if (!sells_ && !Party().CheckGoldAmount(item->currentBarterPrice)) obstacle = Say("Not enough gold");
    const bool isHalf = sells_ && obstacle.empty() && item->lastExchangedFor == 0 && !isWanted;
    const std::string note = isHalf ? Say("Half price") : obstacle;

    const Handle<WeaponController> weapon = thing->Get<WeaponController>();
    if (weapon) weapon->CalculateWeaponDamage(*item);
    UIController::NameByQuality(*item);
    const ItemCardText words{item, *shown.characterStats, nullptr, nullptr, weapon};
    const std::string facts = words.Write(), many = item->numberInStack > 1 ? " (" + NumberText(item->numberInStack) + ")" : "";
    offers_.push_back({thing, item, obstacle});
    Add({.name = item->prefabName, .title = words.Name() + many, .level = NumberText(item->currentBarterPrice),
         .state = note.empty() ? "" : "<color=#FF0000>" + note + "</color>",
         .text = facts.substr(std::min(facts.find_first_not_of('\n'), facts.size())),
         .icon = Things::PictureOf(*thing), .isBright = note.empty()});
}

void TradeWindow::Chosen(const Entry&) {
    count_ = 1;
    ShowPrice();
}

// ---- How many

void TradeWindow::Count(int change) {
    count_ += change;
    ShowPrice();
}

void TradeWindow::ShowPrice() {
    const Offer* offer = Picked();
    tradeButton->object.SetActive(offer);
    amount->SetActive(offer && offer->item->numberInStack > 1);
    if (!offer) return;
    const ItemBase& item = *offer->item;
    const int most = sells_ ? item.numberInStack : std::min(item.numberInStack, Party().goldCoins / std::max(item.currentBarterPrice, 1));
    count_ = Clamp(count_, 1, std::max(most, 1));
    amount->Child("Number")->Get<TextGraphic>()->text = NumberText(count_);
    tradeText->text = Say(sells_ ? "Sell" : "Buy") + ": " + NumberText(std::int64_t(item.currentBarterPrice) * count_);
    tradeButton->interactable = offer->obstacle.empty();
}

// ---- Things for gold

void TradeWindow::Trade() {
    if (!Picked() || !Picked()->obstacle.empty()) return;
    const Offer offer = *Picked();
    const int count = Clamp(count_, 1, offer.item->numberInStack);
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.treasureSounds, int(offer.item->m_MaterialType));
    sounds.Play(sounds.treasureSounds, coins);
    if (sells_) Sell(offer, count);
    else Buy(offer, count);
    Fill();
}

// Some of a stack, as a thing of its own
static Handle<Object> Split(const Handle<Object>& thing, ItemBase& item, const Handle<Object>& holder, int count) {
    const Handle<Object> part = thing->Copy(holder);
    part->name = thing->name;
    part->SetActive(false);
    Things::RecordOf(part)->numberInStack = count;
    item.numberInStack -= count;
    return part;
}

static void Remove(const Handle<Object>& thing) {
    thing->SetParent({});
    thing->Destroy();
}

void TradeWindow::Buy(const Offer& offer, int count) {
    PartyController& party = Party();
    UIController& shown = Shown();
    const std::int64_t price = std::int64_t(offer.item->currentBarterPrice) * count;
    if (price > party.goldCoins) return;
    party.goldCoins -= int(price);

    const bool isAll = count == offer.item->numberInStack;
    if (isAll) shop_->shopBase->myShopItems.Remove(offer.item);
    const Handle<Object> thing = isAll ? offer.thing : Split(offer.thing, *offer.item, shop_->entityStats->myItemsForSaleHolder, count);
    const Ref<ItemBase> item = Things::RecordOf(thing);
    if (item->unique && !Progress().uniquesObtained.Contains(item->identifiedName)) Progress().uniquesObtained.Add(item->identifiedName);
    if (item->m_ItemType == ItemBase::ItemType::Recipe) {           // it is learned at once
        Tracker::ST->gameVariables->AddRecipe(*item);
        return Remove(thing);
    }
    if (shown.CheckForFreeStackMatch(*item, thing)) return Remove(thing);
    const Handle<Object> place = shown.FindBlankSlotInSharedInv(party.inventoryHolder);
    shown.SendItemToSharedInventory(place, thing, item);
    Remove(place);
    if (const Handle<StashController> chest = item->chest ? thing->Get<StashController>() : nullptr) {
        chest->stashBase->goldCoins = 0;
        chest->CreateDropStash(false);
    }
}

void TradeWindow::Sell(const Offer& offer, int count) {
    PartyController& party = Party();
    const Handle<Object> goods = shop_->entityStats->myItemsForSaleHolder;
    const std::int64_t purse = party.goldCoins + std::int64_t(offer.item->currentBarterPrice) * count;
    party.goldCoins = int(std::min<std::int64_t>(purse, std::numeric_limits<int>::max()));

    Ref<ItemBase> item = offer.item;
    if (count < item->numberInStack) item = Things::RecordOf(Split(offer.thing, *offer.item, goods, count));
    else Shown().ReplaceItemWithBlank(offer.thing, party.inventoryHolder, offer.thing->SiblingIndex(), false)->SetParent(goods);
    item->markedForSale = false;
    item->lastsForever = item->lastsForever || item->unique;
    item->daysUntilRemoval = float(Clamp(item->value / 10, 1, 10));
    item->timeCreated = Tracker::ST->dayNightController->WorldTime();
    item->lastExchangedFor = item->currentBarterPrice;
    shop_->shopBase->myShopItems.Add(item);
    Tracker::ST->gameVariables->CheckReduceInventorySize();
}
