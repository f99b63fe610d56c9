/*
 * Runs a keeper's service on the things of the party, while derived classes say what it takes,
 * costs and does. Gather lists the things, Chosen shows the offer for one of them, and Work does
 * the deed and hands the changed record to Finish, which brings its data up to date and shows it
 * again. Cards and pieces_ are filled side by side, because the chosen index of the list is used
 * to look up the piece.
 */
#include "economy/Workbench.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/Goods.h"
#include "exploration/PartyController.h"
#include "platform/Clip.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "story/Invoker.h"
#include "text/LocalizationHelper.h"
#include "ui/ItemCardText.h"
#include "ui/UIState.h"

using LocalizationHelper::Say;

DESCRIBE(Workbench, Work);

std::string Workbench::Line(const char* key, const char* english) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english); }
std::string Workbench::Price(const std::string& what, bool isPayable) { return (isPayable ? "<color=#FFFFFF>" : "<color=#FF0000>") + what + "</color>"; }

bool Workbench::IsStale() const { return onlooker_ != Shown().currentCharacter || ListPage::IsStale(); }

void Workbench::Gather() {
    const PartyController& party = Party();
    onlooker_ = Shown().currentCharacter;
    // The inventory comes first with an empty wearer; that empty name is what later marks a thing
    // as free to be worked on.
    pieces_.clear();
    for (const Handle<Object>& thing : party.inventoryHolder->Children()) AddPiece(thing, "");
    for (const Handle<EntityStats>& hero : party.allCharacterStats)
        for (const Handle<Object>& thing : hero->equipmentHolder->Children()) AddPiece(thing, hero->displayName);
}

void Workbench::AddPiece(const Handle<Object>& thing, const std::string& wearer) {
    const Handle<ItemHolder> holder = thing->Get<ItemHolder>();
    const Ref<ItemBase> item = holder ? holder->itemBase : nullptr;
    if (!item || Things::IsBlank(*item) || item->charNaturalWeapon || !Takes(*item)) return;
    const Goods::Words words = Goods::Describe(thing);
    // Piece and card are added together, after all refusals. Adding one without the other would
    // make Picked() return a different thing from the one shown.
    pieces_.push_back({thing, item, wearer});
    Add({.name = item->prefabName, .title = words.name + (wearer.empty() ? "" : " – " + wearer), .text = words.text, .icon = Things::PictureOf(*thing), .isBright = wearer.empty()});
}

void Workbench::Chosen(const Entry&) {
    // Everything is switched off first. For a worn thing the button stays visible but dead, since
    // Prepare, which may enable it, is not called.
    offer->text.clear();
    workButton->interactable = false;
    workButton->object.SetActive(Picked());
    if (!Picked()) return;
    if (Picked()->wearer.empty()) Prepare(*Picked());
    else offer->text = Say("Worn_By_Format", "{0} is wearing this. Take it off first.", {Picked()->wearer});
}

std::string Workbench::Foresee(const Piece& piece, const std::function<void(ItemBase&)>& change) {
    const EntityStats& hero = *Shown().characterStats;
    const auto linesOf = [&](const Object& thing) {
        std::vector<std::string> lines(1);
        for (const char letter : ItemCardText::Of(thing, hero, false).Write()) if (letter == '\n') lines.emplace_back(); else lines.back() += letter;
        return lines;
    };
    // The change is tried on a copy, and only lines that the present card lacks are kept. If
    // "Damage 4" becomes "Damage 5" and "Weight 2" stays, the result names just "Damage 5". Lines
    // that would vanish are not mentioned, and without new lines the text is empty.
    const Handle<Object> model = piece.thing->Copy();
    change(*Things::RecordOf(model));
    const std::vector<std::string> before = linesOf(*piece.thing);
    std::string text;
    for (const std::string& line : linesOf(*model)) if (!line.empty() && std::ranges::find(before, line) == before.end()) text += "\n" + line;
    model->Destroy();
    return text.empty() ? "" : Say("Afterwards") + ":" + text;
}

void Workbench::Work() {
    if (!Picked() || !workButton->interactable) return;
    // A copy, not the pointer: Finish fills the list anew, and pieces_ is cleared in Gather.
    const Piece piece = *Picked();
    Do(piece);
    Finish(piece.item, Glow(*piece.item));
}

void Workbench::Finish(const Ref<ItemBase>& item, Color glow) {
    item->generateFromScratch = false;                  // it no longer is as its template
    item->CalculateValue();
    item->lastExchangedFor = 0;                         // nor what was once sold or bought
    if (sound) Sounds().Play(sound);
    ReFindItem(item);
    // Present() is asked after the list was refilled, so that the glow lands on the new row. An
    // alpha of 0 means no glow.
    if (glow.a > 0 && Present()) Tracker::ST->invoker->Run(Tracker::ST->invoker->InitializeSingleItemSignal2(item, Present()->row->Child("Icon"), glow));
}

void Workbench::ReFindItem(const Ref<ItemBase>& item) {
    Fill();
    // The thing is found by its record, as its index may have shifted. If the service no longer
    // takes it, nothing is chosen here.
    for (std::size_t i = 0; i < pieces_.size(); ++i) if (pieces_[i].item == item) Show(int(i));
}
