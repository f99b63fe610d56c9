/*
 * Shows one kettle's table and potion with a list of usable ingredients, and passes the player's
 * presses on to the kettle. BrewToggle picks the kettle and opens the window, Gather builds the
 * list, Choose lays things down, and Brew and Take act on the potion. The table itself stays in
 * the kettle; drawn_ is a copy of what was last shown, and IsStale compares the two to notice a
 * change.
 */
#include "economy/BrewWindow.h"
#include "core/Services.h"
#include "economy/BrewController.h"
#include "economy/Goods.h"
#include "economy/RecipeList.h"
#include "economy/Station.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "presentation/SoundNames.h"
#include "rules/Belongings.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(BrewWindow, Close, ToggleRecipesWithinBrew, Choose, TakeBack, Brew, Take, ReadPotion);

// ---- Opening and closing

void BrewWindow::BrewToggle(BrewController& kettle) {
    kettle_ = kettle;
    Station::Enter(Shown().brewing);
    chosen_ = 0;
    object.SetActive(true);
    Sounds().Play(Cues::pointIsSpent);
}

void BrewWindow::ToggleRecipesWithinBrew() {
    UIState& shown = Shown();
    if (Scene().disableAllClicking) return;
    shown.recipesToggle = !shown.recipesToggle;
    for (const Handle<Object>& element : shown.recipeUIElements) ::Show(element, shown.recipesToggle);
}

void BrewWindow::Close() {
    // A second call stops here, so Station::Leave runs only for a window that was open.
    if (!object.IsActive()) return;
    if (kettle_) {
        // A waiting potion goes to the party, while the table is merely cleared, since its things
        // never left the bag.
        kettle_->TakePotion();
        kettle_->EmptyBrewery();
    }
    object.SetActive(false);
    Station::Leave(Shown().brewing);
}

// ---- The list

bool BrewWindow::IsStale() const { return kettle_ && (brewer_ != Shown().currentCharacter || drawn_ != kettle_->table || ListPage::IsStale()); }

// Nobody cooks a sword: only kinds that some recipe takes are offered.
void BrewWindow::Gather() {
    // Choose uses chosen_ as an index into things_, so each push_back below must be paired with
    // one Add in the same order.
    things_.clear();
    if (!kettle_) return;
    brewer_ = Shown().currentCharacter;
    const auto isCooked = [&](const std::string& kind) {
        for (const Ref<RecipeList>& recipe : kettle_->availableRecipes)
            for (const std::string& part : recipe->Ingredients()) if (part.starts_with(kind + "/")) return true;
        return false;
    };
    for (const auto& [thing, item, satchel, isWorn] : Belongings::All()) {
        if (isWorn || !item->canBeDiscarded || item->unique || !isCooked(NameOf(item->m_ItemType))) continue;
        // A stack that lies wholly on the table stays listed with 0 and is dimmed, rather than
        // vanishing under the player's selection.
        const int free = kettle_->FreeOf(thing);
        things_.push_back(thing);
        Add({.name = item->prefabName, .title = item->engravedName.empty() ? LocalizationHelper::GetItemInfo(item->identifiedName, "ItemInfo_Main") : item->engravedName, .level = NumberText(free),
             .text = Goods::Describe(thing).text, .icon = Things::PictureOf(*thing), .isBright = free > 0});
    }
}

void BrewWindow::Chosen(const Entry&) { RefreshBrewingMenu(); }

void BrewWindow::Choose() {
    ListPage::Choose();
    // Also covers an empty list, where chosen_ is 0 and so is the size.
    if (chosen_ >= int(things_.size())) return;
    // Lay refuses when the stack has none left or all places are filled; the list then needs no
    // refilling.
    if (!kettle_->Lay(things_[std::size_t(chosen_)])) return;
    Fill();
    Interface::Select(Present()->row);                      // so that the next press lays down another
}

// ---- The table

void BrewWindow::Draw(const Object& place, const Handle<Object>& thing, int count) {
    Image& picture = *place.Child("Picture")->Get<Image>();
    picture.object.SetActive(bool(thing));
    if (thing) picture.sprite = Things::PictureOf(*thing);
    // A number appears from 2 upwards; a single thing or an empty place shows none.
    place.Child("Number")->Get<TextGraphic>()->text = count > 1 ? NumberText(count) : "";
}

void BrewWindow::RefreshBrewingMenu() {
    if (!kettle_) return;
    // Taken at each drawing; without it IsStale would go on reporting a difference after the first
    // change.
    drawn_ = kettle_->table;
    for (int i = 0; i < places.Count(); ++i) {
        const BrewController::Place& place = kettle_->table.at(std::size_t(i));
        Draw(*places[i], place.thing, place.count);
    }
    const Handle<Object> potion = kettle_->Potion();
    Draw(*output, potion, potion ? Things::RecordOf(potion)->numberInStack : 0);
    brewButton->interactable = kettle_->MayBrew();
    stateText->text = LocalizationHelper::Say(kettle_->MayBrew() ? "Only a recipe makes a potion. Anything else boils away." : "Three things make a potion. Press them in the list.");
    takeButton->interactable = bool(potion);
}

void BrewWindow::TakeBack() {
    const int place = places.IndexOf(Interface::Selected());
    // Clears the place with its whole count, so three of a thing go back at once. The table then
    // differs from drawn_, which makes the window stale and due for redrawing.
    if (place >= 0) kettle_->table.at(std::size_t(place)) = {};
}

void BrewWindow::ReadPotion() {
    const Handle<Object> potion = kettle_ ? kettle_->Potion() : nullptr;
    if (!potion) return;
    const Goods::Words words = Goods::Describe(potion);
    nameText->text = words.name;
    description->text = words.text;
}

void BrewWindow::Brew() {
    if (!kettle_->MayBrew()) return;
    const BrewController::Outcome outcome = kettle_->Boil();
    Fill();
    if (outcome == BrewController::Outcome::Potion) return;
    const bool isFull = outcome == BrewController::Outcome::Full;
    // The message is written after Fill, because a redraw through RefreshBrewingMenu sets
    // stateText again.
    stateText->text.clear();
    nameText->text = LocalizationHelper::Say(isFull ? "The kettle is full" : "Nothing came of it");
    description->text = LocalizationHelper::Say(isFull ? "Take out the potion first." : "The three things have boiled away. No recipe names them together, in this order.");
}

void BrewWindow::Take() {
    // With no potion waiting this does nothing, and the press only refills the list.
    kettle_->TakePotion();
    Fill();
}
