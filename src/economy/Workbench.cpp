#include "economy/Workbench.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/Goods.h"
#include "exploration/PartyController.h"
#include "platform/Clip.h"
#include "platform/Label.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"

DESCRIBE(Workbench, Work);

std::string Workbench::Line(const char* key, const char* english) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english); }
std::string Workbench::Price(const std::string& what, bool isPayable) { return (isPayable ? "<color=#FFFFFF>" : "<color=#FF0000>") + what + "</color>"; }

bool Workbench::IsStale() const { return onlooker_ != Shown().currentCharacter || ListPage::IsStale(); }

void Workbench::Gather() {
    const PartyController& party = Party();
    onlooker_ = Shown().currentCharacter;
    pieces_.clear();
    for (int i = 0; i < party.inventoryItems.Count(); ++i) {
        const Ref<ItemBase> item = party.inventoryItems[i];
        if (Things::IsBlank(*item) || !Takes(*item)) continue;
        const Handle<Object> thing = party.inventoryHolder->Child(i);
        const Goods::Words words = Goods::Describe(thing);
        pieces_.push_back({thing, item});
        Add({.name = item->prefabName, .title = words.name, .text = words.text, .icon = Things::PictureOf(*thing), .isBright = true});
    }
}

void Workbench::Chosen(const Entry&) {
    offer->text.clear();
    workButton->interactable = false;
    workButton->object.SetActive(Picked());
    if (Picked()) Prepare(*Picked());
    else offer->text = Line("Take off first what is worn", "Take off first what is worn");
}

void Workbench::Work() {
    if (!Picked() || !workButton->interactable) return;
    const Piece piece = *Picked();
    Do(piece);
    Finish(piece.item);
}

void Workbench::Finish(const Ref<ItemBase>& item) {
    item->generateFromScratch = false;                  // it no longer is as its template
    item->CalculateValue();
    if (sound) Tracker::ST->soundController->Play(sound);
    Again(item);
}

void Workbench::Again(const Ref<ItemBase>& item) {
    Fill();
    for (std::size_t i = 0; i < pieces_.size(); ++i) if (pieces_[i].item == item) Show(int(i));
}
