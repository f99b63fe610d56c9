/*
 * Sells many of the party's things to one keeper after a question. Open remembers the keeper and
 * marks the buttons for kinds by what that keeper buys. AskQuestion stores the choice in what_ and
 * wanted_, lets Choose gather and price the matching things, and shows their count, sum and names.
 * On yes, ExecuteInvoker calls Choose again and sells what it returns, so both steps depend on the
 * same stored choice, on the two toggles and on the keeper set by Open.
 */
#include "economy/SellMenu.h"
#include "core/GameVariables.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "economy/Goods.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"

DESCRIBE(SellMenu, AskQuestion, ShowKinds, ExecuteInvoker, CloseMenu);


void SellMenu::Open(const Handle<ShopController>& keeper) {
    keeper_ = keeper;
    object.SetActive(true);
    question->SetActive(false);
    ShowKinds();
}

// ---- The kinds

static std::vector<std::string> KindsOf(const Object& button) {
    std::vector<std::string> kinds;
    for (const std::string_view part : Parts(button.name)) kinds.emplace_back(part);
    // The first part is only a prefix: "Sell/Necklace/Ring" leaves Necklace and Ring.
    kinds.erase(kinds.begin());
    return kinds;
}

void SellMenu::ShowKinds() {
    question->SetActive(false);
    const ShopBase& shop = *keeper_->shopBase;
    for (const Handle<Object>& button : kinds->Children()) {
        const std::vector<std::string> names = KindsOf(*button);
        const auto isOn = [&](const List<std::string>& list) { return std::ranges::any_of(names, [&](const std::string& name) { return list.Contains(name); }); };
        // One accepted kind is enough for a button, but one refused kind spoils it: with Ring
        // refused, a button for Necklace and Ring counts as not bought.
        const bool isBought = isOn(shop.typeLimitationAcception) && !isOn(shop.itemsThatWillNotBeBought);
        // With the toggle on, every button can be pressed; the red text still tells which kinds
        // the keeper does not deal in.
        button->Get<Button>()->interactable = isBought || sellNonVendor->isOn;
        const std::string name = LocalizationHelper::GetSellTypeList(names);
        button->Child("Text")->Get<TextGraphic>()->text = isBought ? name : "<color=#FF8080>" + name + "</color>";
    }
}

// ---- Which things

static bool IsEnchanted(const ItemBase& item) {
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) if (block->enchantment) return true;
    // Unique things count as enchanted even without an enchantment block.
    return item.unique;
}

bool SellMenu::Qualifies(const ItemBase& item) const {
    if (what_ == "marked") return item.markedForSale;
    // Everything passes here, because Choose itself asks the keeper and allows no half price for
    // this choice.
    if (what_ == "accepted") return true;
    if (what_ == "wearable") return item.canBeEquipped;
    // Ore is settled here by the first wanted kind: it goes with "Ore" and never with
    // "Ingredient", even if its item type would match.
    if (item.isOre && !wanted_.empty() && (wanted_[0] == "Ore" || wanted_[0] == "Ingredient")) return wanted_[0] == "Ore";
    const std::string names[] = {NameOf(item.m_ItemType), NameOf(item.m_WeaponType), NameOf(item.m_WeaponClass)};
    return std::ranges::any_of(names, [&](const std::string& name) { return std::ranges::find(wanted_, name) != wanted_.end(); });
}

// Writes a price on each chosen item although it is const, because the items are shared with the
// inventory. Callers may read currentBarterPrice right afterwards.
std::vector<SellMenu::Piece> SellMenu::Choose() const {
    std::vector<Piece> chosen;
    const PartyController& party = Party();
    for (int i = 0; i < party.inventoryItems.Count(); ++i) {
        // The holder's children and inventoryItems must keep the same order, since index i joins
        // the object to its item.
        const Piece piece{party.inventoryHolder->Child(i), party.inventoryItems[i]};
        ItemBase& item = *piece.item;
        if (!ShopController::IsForSale(piece.thing) || !Qualifies(item) || (IsEnchanted(item) && !sellMagical->isOn)) continue;
        if (item.torch && what_ != "marked") continue;                          // nobody means to walk on in the dark
        // Half price never overrides a refusal: what the keeper's record rules out stays with the
        // party even when the toggle is on.
        const bool takesHalf = sellNonVendor->isOn && what_ != "accepted" && !keeper_->shopBase->Refuses(item);
        if (!keeper_->shopBase->Buys(item) && !takesHalf) continue;
        keeper_->PutPrice(item, true);
        chosen.push_back(piece);
    }
    return chosen;
}

// ---- The question

std::string SellMenu::Name() const {
    if (what_ == "marked") return LocalizationHelper::GetSellItemStatement("SellItems_Marked", "items you have marked for sale");
    if (what_ == "accepted") return LocalizationHelper::GetSellItemStatement("SellItems_VendorAccepts", "items that this Vendor accepts");
    if (what_ == "wearable") return LocalizationHelper::GetSellItemStatement("SellItems_Equippable", "equippable items");
    return LocalizationHelper::GetSellTypeList(wanted_);
}

void SellMenu::AskQuestion(const std::string& what) {
    what_ = what;
    const Handle<Object> pressed = Interface::Selected();
    // Kinds are read from the name of the selected button, so anything selected outside the kinds
    // column is ignored.
    if (what == "kinds" && (!pressed || pressed->Parent() != kinds)) return;
    wanted_ = what == "kinds" ? KindsOf(*pressed) : std::vector<std::string>();
    std::int64_t sum = 0;
    int count = 0;
    std::string names;
    for (const Piece& piece : Choose()) {
        names += (names.empty() ? "" : ", ") + Goods::Describe(piece.thing).name;
        count += piece.item->numberInStack;
        // Widened before multiplying: a stack of 300 at 9999990 gold comes to 2999997000, more
        // than a 32-bit int holds.
        sum += std::int64_t(piece.item->currentBarterPrice) * piece.item->numberInStack;
    }
    const bool vendorOnly = (what == "wearable" || what == "kinds") && !sellNonVendor->isOn;
    questionText->text = LocalizationHelper::GetSellQuestion(Name(), !sellMagical->isOn, vendorOnly) + "\n\n"
        + LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "SellAll_Sum", "Things: {0}, gold: {1}", {count, NumberText(sum)});
    if (count > 0) questionText->text += "\n" + names;
    if (sellNonVendor->isOn) questionText->text += "\n" + LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "SellAll_Half", "What this keeper does not deal in goes at half the price.");
    // With nothing to sell the question still appears, showing zero, but cannot be answered with
    // yes.
    question->Child("Yes")->Get<Button>()->interactable = count > 0;
    question->SetActive(true);
    Sounds().Play(Cues::treasureIsFound);
}

void SellMenu::ExecuteInvoker() {
    // The list is complete before the first sale, so that no sale can disturb the indices by which
    // Choose walks the inventory. Each stack is sold whole.
    const std::vector<Piece> pieces = Choose();
    for (const Piece& piece : pieces) keeper_->SellSelectedItem(piece.thing, piece.item->numberInStack);
    question->SetActive(false);
    if (pieces.empty()) return;
    Variables().CheckReduceInventorySize();
    SoundController& sounds = Sounds();
    sounds.Play(Cues::coinsFall);
}

// Hides only the question; the menu's own object stays active.
void SellMenu::CloseMenu() { question->SetActive(false); }
