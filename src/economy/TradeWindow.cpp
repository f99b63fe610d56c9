/*
 * Runs the window in which the party trades with the keeper it talks to. Open finds the shop
 * through the book's speaker, and Turn picks the side that sells. Gather then lists that side's
 * things as offers, each with a price and perhaps an obstacle. The offer at chosen_ feeds
 * ShowPrice, which keeps count_ in range, and Trade hands both to the ShopController. After a
 * change the list is filled again, since offers_ holds only what was true when it was gathered.
 */
#include "economy/TradeWindow.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/Goods.h"
#include "economy/SellMenu.h"
#include "economy/ServicesMenu.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "input/UIJoystickController.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "story/BookController.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/UIController.h"
#include "world/EntityController.h"

using LocalizationHelper::Say;

DESCRIBE(TradeWindow, Open, Close, ShowGoods, ShowBag, ShowServices, ToggleSellOptions, More, Fewer, Trade, MarkForSale, Lock);

// What was paid for a thing holds while the party deals with that keeper.
static void ForgetOldPrices() { for (const Ref<ItemBase>& item : Party().inventoryItems) item->lastExchangedFor = 0; }

// ---- Opening and closing

void TradeWindow::Open() {
    UIState& shown = Shown();
    Bag& bags = shown.Bags();
    const Handle<Object> keeper = shown.bookController->thisSpeaker;
    shop_ = keeper ? keeper->Get<ShopController>() : nullptr;
    ForgetOldPrices();
    // If the speaker has no shop the window stays shut, though the old prices are forgotten all
    // the same.
    if (!shop_) return;
    // Stacks are joined before the first page is gathered, so the list shows whole piles.
    shop_->PileUp();
    bags.shopKeeperStats = shop_->entityStats;
    shown.currentCharacter = Party().partyMembers[0];
    shown.characterStats = Party().allCharacterStats[0];
    UI().PlaceCharacterHighlighter();
    bags.currentItem = {};
    bags.currentItemBase = nullptr;
    // The talk is only hidden here, so that Close can show it again.
    shown.dialogueBook->SetActive(false);
    ::Show(shown.shopTab, false);
    object.SetActive(true);
    for (const Handle<Image>& tab : {buyTab, sellTab}) tab->object.SetActive(shop_->TradesNow());
    servicesTab->object.SetActive(shop_->offersServices);
    if (shop_->offersServices) ShowServices();
    else ShowGoods();
    shown.SetWorldSpeed();
}

// Whoever does not talk has nothing more to say.
void TradeWindow::Close() {
    // Without this check, a call while the window is shut would bring up the dialogue book.
    if (!object.IsActive()) return;
    UIState& shown = Shown();
    ForgetOldPrices();
    object.SetActive(false);
    shown.shopping = shown.servicing = shown.training = false;
    UI().RemoveCharacterHighlighter();
    const Handle<EntityController> keeper = shop_ ? shop_->Get<EntityController>() : nullptr;
    ::Show(shown.shopTab, shown.shopTabActive);
    shown.dialogueBook->SetActive(true);
    if (keeper && keeper->noTalking) shown.bookController->CloseBook();
    else shown.bookController->DialogueButtonSetup(true);
    shown.SetWorldSpeed();
}

// ---- Its pages

void TradeWindow::ShowTab(const Handle<Image>& tab) {
    for (const Handle<Image>& other : {buyTab, sellTab, servicesTab}) other->color = GF::ChoiceColor(other == tab);
    const bool isServices = tab == servicesTab;
    for (const Handle<Object>& part : goodsPage) part->SetActive(!isServices);
    services->object.SetActive(isServices);
    sellMenu->object.SetActive(false);
    for (const Handle<Object>& buttons : sellButtons) buttons->SetActive(tab == sellTab);
    // Shopping and servicing exclude each other, and Update reads servicing to leave the list
    // alone on the services page.
    Shown().shopping = !isServices;
    Shown().servicing = isServices;
    Shown().training = false;
}

void TradeWindow::Turn(bool sells) {
    sells_ = sells;
    // The index belongs to the page being left, so it goes back to the start before the new list
    // is filled.
    chosen_ = 0;
    count_ = 1;
    ShowTab(sells ? sellTab : buyTab);
    Fill();
}

void TradeWindow::ShowServices() {
    ShowTab(servicesTab);
    services->ServicesToggleProxy(shop_);
}

void TradeWindow::ToggleSellOptions() {
    if (sellMenu->object.IsActive()) sellMenu->object.SetActive(false);
    else sellMenu->Open(shop_);
}

// ---- What there is

void TradeWindow::Update() {
    gold->text = Say("Gold") + ": " + NumberText(Party().goldCoins);
    if (!Shown().servicing) ListPage::Update();
}

bool TradeWindow::IsStale() const {
    // Gather notes the hero and the number of goods. Another hero may bargain differently, and
    // goods can still arrive while the window is open, so either change makes the list out of
    // date.
    return shop_ && (dealer_ != Shown().currentCharacter || goods_ != shop_->shopBase->myShopItems.Count() || ListPage::IsStale());
}

void TradeWindow::Gather() {
    offers_.clear();
    if (!shop_) return;
    const PartyController& party = Party();
    dealer_ = Shown().currentCharacter;
    goods_ = shop_->shopBase->myShopItems.Count();
    // A bag's objects and records are matched by index, while the keeper's records are read from
    // the objects themselves.
    if (sells_) for (int i = 0; i < party.inventoryItems.Count(); ++i) AddOffer(party.inventoryHolder->Child(i), party.inventoryItems[i]);
    else for (const Handle<Object>& thing : shop_->entityStats->myItemsForSaleHolder->Children()) AddOffer(thing, Things::RecordOf(thing));
}

void TradeWindow::AddOffer(const Handle<Object>& thing, const Ref<ItemBase>& item) {
    // Blank slots get no offer, so an index into offers_ is not a slot in the bag. It does match
    // the cards, as each offer adds one.
    if (Things::IsBlank(*item)) return;
    shop_->PutPrice(*item, sells_);
    std::string obstacle;
    // The lock is tested first because IsForSale refuses locked things too, and the player would
    // otherwise read the vaguer reason.
    if (sells_ && item->sellLock) obstacle = Say("Locked");
    else if (sells_ && !ShopController::IsForSale(thing)) obstacle = Say("Not for sale");
    else if (!sells_ && Goods::IsKnownRecipe(*item)) obstacle = Say("Known already");
    else if (!sells_ && !Party().CheckGoldAmount(item->currentBarterPrice)) obstacle = Say("Not enough gold");
    // Half price is a note and no obstacle: the card is dimmed and the words are red, but the
    // thing can still be sold. Things with a price from an earlier exchange do not get this note.
    const bool isHalf = sells_ && obstacle.empty() && item->lastExchangedFor == 0 && !shop_->shopBase->Buys(*item);
    const std::string note = isHalf ? Say("Half price") : obstacle, marked = sells_ && item->markedForSale ? Say("Marked for sale") + "  " : !sells_ && item->lastExchangedFor != 0 ? Say("You sold this") + "  " : "";

    const std::string state = marked + (note.empty() ? "" : "<color=#FF0000>" + note + "</color>");
    const Goods::Words words = Goods::Describe(thing);
    offers_.push_back({thing, item, obstacle});
    Add({.name = item->prefabName, .title = words.name, .level = NumberText(item->currentBarterPrice),
         .state = state.empty() ? Say("Haggles_Format", "{0} haggles", {Shown().characterStats->displayName}) : state, .text = words.text,
         .icon = Things::PictureOf(*thing), .isBright = note.empty()});
    Dress(*entries_.back().row, *item);
}

void TradeWindow::Dress(const Object& row, const ItemBase& item) const {
    const UIState& shown = Shown();
    row.Child("Frame")->Get<Image>()->sprite = shown.Bags().FrameOf(item);
    const Ref<Sprite> quality = shown.Bags().QualityMark(item);
    row.Child("Quality")->SetActive(bool(quality));
    if (quality) row.Child("Quality")->Get<Image>()->sprite = quality;
    row.Child("Sold before")->SetActive(!sells_ && item.lastExchangedFor != 0);
    row.Child("Marked")->SetActive(sells_ && item.markedForSale);
    row.Child("Locked")->SetActive(sells_ && item.sellLock);
}

void TradeWindow::Chosen(const Entry&) {
    count_ = 1;
    ShowPrice();
}

// ---- How many

void TradeWindow::Count(int change) {
    // The count may leave its range here, below 1 or above the stack, because ShowPrice brings it
    // back at once.
    count_ += change;
    ShowPrice();
}

void TradeWindow::ShowPrice() {
    const Offer* offer = Picked();
    tradeButton->object.SetActive(offer);
    for (const Handle<Object>& button : ownButtons) button->SetActive(offer);
    amount->SetActive(offer && offer->item->numberInStack > 1);
    if (!offer) return;
    const ItemBase& item = *offer->item;
    // With 100 gold and a price of 30, a stack of 10 allows 3. A price of 0 is divided as 1, which
    // avoids a division by zero. If the gold buys none, the count still shows 1 and the obstacle
    // keeps the button off.
    const int most = sells_ ? item.numberInStack : std::min(item.numberInStack, Party().goldCoins / std::max(item.currentBarterPrice, 1));
    count_ = Clamp(count_, 1, std::max(most, 1));
    amount->Child("Number")->Get<TextGraphic>()->text = NumberText(count_);
    tradeText->text = Say(sells_ ? "Sell" : "Buy") + ": " + NumberText(std::int64_t(item.currentBarterPrice) * count_);
    tradeButton->interactable = offer->obstacle.empty();
    // The running flash is stopped first, or two routines would change the font size at the same
    // time.
    flash_.Stop();
    flash_ = Run(PriceFlash());
}

Routine TradeWindow::PriceFlash() {
    // The size goes from 40 to 24 in steps of 4, which makes four pauses or about a hundredth of a
    // second.
    for (tradeText->fontSize = 40; tradeText->fontSize > 24; tradeText->fontSize -= 4) co_await RealSeconds(0.0025f);
}

// ---- Things for gold

void TradeWindow::Trade() {
    if (!Picked() || !Picked()->obstacle.empty()) return;
    // This is a copy because Gather clears offers_, and a reference into it would not survive
    // that.
    const Offer offer = *Picked();
    const int count = Clamp(count_, 1, offer.item->numberInStack);
    // Worked out before the trade, which changes the size of the stack. If some are left, the
    // choice stays where it is.
    const bool isLast = count == offer.item->numberInStack;
    SoundController& sounds = Sounds();
    sounds.Play(sounds.treasureSounds, int(offer.item->m_MaterialType));
    sounds.Play(Cues::coinsFall);
    if (sells_) shop_->SellSelectedItem(offer.thing, count);
    else shop_->BuySelectedItem(offer.thing, count);
    if (sells_) Variables().CheckReduceInventorySize();
    Fill();
    if (!isLast) return;
    // Whoever presses on does not mean what lies in its place now. Keys and pads go back to the list; for all others nothing is chosen.
    UIJoystickController& driver = *Tracker::ST->uiJoystickController;
    if (driver.IsPlayedByButtons() && Present()) driver.SetNewHighlightTarget(Present()->row);
    else Show(-1);
}

void TradeWindow::MarkForSale() {
    if (!Picked() || !sells_) return;
    Goods::Mark(*Picked()->item);
    // The refill shows the new mark on the card.
    Fill();
}

void TradeWindow::Lock() {
    if (!Picked() || !sells_) return;
    // The reference reaches into the record itself, so the lock outlasts this list, and the refill
    // below turns it into the obstacle that stops Trade.
    bool& isLocked = Picked()->item->sellLock;
    isLocked = !isLocked;
    SoundController& sounds = Sounds();
    sounds.Play(isLocked ? Cues::padlockCloses : Cues::padlockOpens);
    Fill();
}
