/*
 * Moves enchantments between things by way of a shared pool, and strengthens them for manatite.
 * EnchantController::Chosen first refills the pool with prices for the present thing and then
 * hands on to the workbench, whose offer Prepare writes. Stripping adds blocks to
 * Progress().strippedEnchants and enchanting takes one out. The pool's choice is a place in that
 * same list, so the pool is filled anew after each removal. Work that alters blocks measures the
 * worth before and evens it out afterwards.
 */
#include "economy/EnchantController.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "economy/Crafting.h"
#include "economy/Goods.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"

using LocalizationHelper::Say;

DESCRIBE(EnchantmentPool, Choose);
DESCRIBE(EnchantController, StripEnchant, AmplifyEnchantment, ThrowAway, DestroyEnchantment, KeepEnchantment);

using Block = ItemAttributeModifier;
static constexpr const char* manatite = "Manatite";

// Starts with one empty line so that back() is valid from the first letter on. Empty lines are
// dropped at the end: "A\n\nB\n" gives A and B, and an empty text gives no lines.
static std::vector<std::string> LinesOf(const Ref<Block>& block) {
    std::vector<std::string> lines(1);
    for (const char letter : block->CheckForBonuses(nullptr)) if (letter == '\n') lines.emplace_back(); else lines.back() += letter;
    std::erase(lines, "");
    return lines;
}

static int EnchantmentsOn(const ItemBase& item, bool onlyLoose = false) {
    int count = 0;
    for (const Ref<Block>& block : item.itemAttributeModifiers) count += block->enchantment && !(onlyLoose && block->cannotStrip);
    return count;
}

static bool HasOwnBonus(const ItemBase& item) {
    for (const Ref<Block>& block : item.itemAttributeModifiers) if (!block->enchantment && !LinesOf(block).empty()) return true;
    return false;
}

// ---- What waits for another thing

int EnchantmentPool::PriceOf(int place) const {
    // With two enchantments on the thing, a weight of 10 and a skill of 9, the price is 2 + (10 -
    // 3) = 9. The clamp comes before basePrice is added, so skill cannot bring it below 1 plus
    // what the thing already carries.
    const float weight = Progress().strippedEnchants[place]->GetIdentificationDifficulty();
    return basePrice + int(Clamp(weight - Crafting::Skill() / 3, 1.f, 99.f));
}

void EnchantmentPool::Gather() {
    const std::string heading = LocalizationHelper::GetItemInfo("Enchantments:", "ItemInfo_Main");
    const auto& pool = Progress().strippedEnchants;
    for (int i = 0; i < pool.Count(); ++i) {
        std::vector<std::string> lines = LinesOf(pool[i]);
        std::erase_if(lines, [&](const std::string& line) { return line.find(heading) != line.npos; });
        std::string rest;
        for (std::size_t line = 1; line < lines.size(); ++line) rest += lines[line] + "\n";
        Add({.title = lines.empty() ? Say("Enchantment") : lines[0], .level = NumberText(PriceOf(i)), .text = rest, .isBright = true});
    }
}

void EnchantmentPool::Chosen(const Entry&) {
    isPicked_ = isPicked_ && Present();
    if (isPicked_) return;
    constexpr Color plain{0.95f, 0.9f, 0.78f, 1};
    if (Present()) Present()->row->Child("Name")->Get<TextGraphic>()->color = plain;
    nameText->text = Say(Present() ? "Choose an enchantment" : "Nothing was stripped yet");
    description->text.clear();
}

void EnchantmentPool::Enabled() {
    ListPage::Enabled();
    isPicked_ = false;
}

void EnchantmentPool::PopulateEnchants(bool keepsChoice) {
    isPicked_ = isPicked_ && keepsChoice;
    Fill();
}

void EnchantmentPool::Choose() {
    // Set before ListPage::Choose, since Chosen wipes name and text while nothing is picked.
    // Reassess refills this list, which is why the row to select is looked up only afterwards.
    isPicked_ = true;
    ListPage::Choose();
    object.GetInParents<EnchantController>()->Reassess();
    if (Present()) Interface::Select(Present()->row);
}

// ---- The offer

bool EnchantController::Takes(const ItemBase& item) const { return item.canBeEnchanted || EnchantmentsOn(item) > 0; }

int EnchantController::AmplifyCost(const ItemBase& item) {
    int cost = 0;
    // Each block is rounded by itself, and blocks that cannot be stripped count too, because
    // AmplifyEnchantment strengthens those as well.
    for (const Ref<Block>& block : item.itemAttributeModifiers) if (block->enchantment) cost += int(HalfEven(block->GetIdentificationDifficulty()));
    return std::max(cost, 0);                   // what weakens its bearer weighs less than nothing
}

void EnchantController::Chosen(const Entry& card) {
    // Both buttons start switched off, because Prepare sets them only for a thing that carries an
    // enchantment. basePrice has to be set before the pool is filled, as Gather writes the prices
    // into the rows.
    for (const Handle<Button>& button : {amplifyButton, stripEnchantButton}) button->interactable = false;
    pool->basePrice = Picked() ? EnchantmentsOn(*Picked()->item) : 0;
    pool->PopulateEnchants(true);
    trashButton->interactable = pool->Picked() >= 0;
    Workbench::Chosen(card);
}

void EnchantController::Reassess() { Chosen({}); }

void EnchantController::Prepare(const Piece& piece) {
    const ItemBase& item = *piece.item;
    const std::string name = LocalizationHelper::GetItemInfo(manatite, "ItemInfo_Main");
    const int carried = Goods::Count(manatite), number = EnchantmentsOn(item);
    bool lacksManatite = false;
    offer->text = name + ": " + NumberText(carried);
    if (number > 0) {
        const int cost = AmplifyCost(item);
        const bool isPayable = carried >= cost;
        if (item.canBeEnchanted) offer->text += "\n" + Price(Say("Amplify") + ": " + NumberText(cost), isPayable);
        amplifyButton->interactable = isPayable && item.canBeEnchanted;
        lacksManatite = !isPayable && item.canBeEnchanted;
        stripEnchantButton->interactable = EnchantmentsOn(item, true) > 0;
    } else if (HasOwnBonus(item)) offer->text += "\n" + Say("Its bonus is its own and cannot be stripped");
    // A stack is refused because Do, unlike stripping and amplifying, does not set the rest of the
    // stack aside first.
    if (!item.canBeEnchanted) offer->text += "\n" + Say("Cannot be enchanted");
    else if (item.numberInStack > 1) offer->text += "\n" + Say("Split the stack first");
    else if (pool->Picked() >= 0) {
        const int cost = pool->PriceOf(pool->Picked());
        offer->text += "\n" + Price(Say("Enchant") + ": " + NumberText(cost), carried >= cost);
        workButton->interactable = carried >= cost;
        lacksManatite |= carried < cost;
    } else offer->text += "\n" + Say(Progress().strippedEnchants.IsEmpty() ? "First strip an enchantment from another thing" : "Choose an enchantment");
    if (lacksManatite) offer->text += "\n" + Say("Collect more Manatite");
}

// ---- The work

static int WorthOf(ItemBase& item) {
    item.CalculateValue();
    return item.value;
}

// Keepers pay nothing for the party's own magic: it would be gold out of nothing.
static void KeepWorth(ItemBase& item, int before) {
    // If the worth rises from 100 to 140, uniqueValue falls by 40, or by 160 for a charm. A loss
    // of worth is not made good.
    const int shareOfCharms = item.m_ItemType == ItemBase::ItemType::Charm ? 4 : 1;
    item.uniqueValue -= std::max(WorthOf(item) - before, 0) * shareOfCharms;
}

static int OwnWorth(const ItemBase& item) {
    const Handle<Object> model = Content::Template("Prefabs/Items/" + NameOf(item.m_ItemType) + "/" + item.prefabName);
    return model ? std::max(Things::RecordOf(model)->uniqueValue, 0) : 0;
}

void EnchantController::Do(const Piece& piece) {
    const int place = pool->Picked();
    const auto& waiting = Progress().strippedEnchants;
    if (place < 0 || place >= waiting.Count()) return;
    ItemBase& item = *piece.item;
    // Price and worth are both read before anything changes: the place must still name the chosen
    // enchantment, and KeepWorth needs the worth without it.
    Goods::Take(manatite, pool->PriceOf(place));
    const int worth = WorthOf(item);
    item.hasBeenModified = item.used = true;
    // On a thing without blocks this puts an empty one in front, so that MayImprove below writes
    // into that and not into the enchantment, where the bonus could be stripped along with it.
    Crafting::Base(item);                                           // the first block is always its own
    item.itemAttributeModifiers.Add(waiting[place]);
    waiting.RemoveAt(place);
    pool->PopulateEnchants(false);
    Crafting::MayImprove(item, Crafting::Skill());
    KeepWorth(item, worth);
    item.identified = true;
    Crafting::Practise(1);
}

void EnchantController::StripEnchant() {
    if (!Picked() || !stripEnchantButton->interactable) return;
    const Piece piece = *Picked();
    Goods::KeepOne(piece.thing);
    const int worth = WorthOf(*piece.item);
    const auto& blocks = piece.item->itemAttributeModifiers;
    // Backwards, so that a removal does not shift the blocks still to be visited. Of two loose
    // ones the later therefore enters the pool first.
    for (int i = blocks.Count() - 1; i >= 0; --i) {
        const Ref<Block> block = blocks[i];
        if (!block->enchantment || block->cannotStrip) continue;
        Progress().strippedEnchants.Add(block);
        blocks.RemoveAt(i);
    }
    Crafting::Base(*piece.item);
    // uniqueValue may still lack what earlier enchanting took off. It goes back to the template's
    // value, and KeepWorth then lowers it only if the stripped thing would be worth more than
    // before.
    piece.item->uniqueValue = OwnWorth(*piece.item);
    KeepWorth(*piece.item, worth);
    Finish(piece.item, {1, 0, 0, 1});
}

void EnchantController::AmplifyEnchantment() {
    if (!Picked() || !amplifyButton->interactable) return;
    const Piece piece = *Picked();
    const int cost = AmplifyCost(*piece.item);
    Goods::KeepOne(piece.thing);
    Goods::Take(manatite, cost);
    const int worth = WorthOf(*piece.item);
    for (const Ref<Block>& block : piece.item->itemAttributeModifiers) if (block->enchantment) block->AmplifyEnchantment(1);
    piece.item->hasBeenModified = piece.item->used = true;
    KeepWorth(*piece.item, worth);
    Finish(piece.item, {0, 0, 0, 0});
}

void EnchantController::Enabled() {
    Workbench::Enabled();
    KeepEnchantment();
}

void EnchantController::ThrowAway() {
    if (pool->Picked() < 0) return;
    question->Child("Text")->Get<TextGraphic>()->text = Say("Destroy this enchantment?") + "\n" + pool->nameText->text + "\n" + pool->description->text;
    question->SetActive(true);
}

void EnchantController::KeepEnchantment() { question->SetActive(false); }

// The next one takes its place, and is chosen.
void EnchantController::DestroyEnchantment() {
    KeepEnchantment();
    const int place = pool->Picked();
    const auto& waiting = Progress().strippedEnchants;
    if (place < 0 || place >= waiting.Count()) return;
    waiting.RemoveAt(place);
    // Of three, destroying place 1 leaves two, and the same number now names the next one.
    // Destroying place 2 leaves nothing there, so the choice is dropped.
    pool->PopulateEnchants(place < waiting.Count());
    Reassess();
}
