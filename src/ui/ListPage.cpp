/*
 * Runs a page with a list of rows on one side and a card for the chosen row on the other. Fill
 * empties the list, has the page Gather its entries, which Add turns into rows, stacks them and
 * shows one; Show then fills the card and lets the page add to it in Chosen. chosen_ is an index
 * into entries_, and the same number stands in each row's name, which is how a selected row finds
 * its entry again. Update refills a stale page and keeps the selected row in sight.
 */
#include "ui/ListPage.h"
#include "core/Services.h"
#include "input/Navigation.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"

using LocalizationHelper::Say;

DESCRIBE(ListPage, Choose);

static constexpr Color gold{0.98f, 0.79f, 0.38f, 1}, plain{0.95f, 0.9f, 0.78f, 1}, faint{0.6f, 0.55f, 0.5f, 1};

Ref<Sprite> ListPage::SkillPicture(const std::string& name) { return Content::Load<Sprite>("Abilities/" + name); }

void ListPage::Update() {
    if (IsStale()) Fill();
    FollowSelection();
}

// ---- The list

// What goes at the end of the frame takes no room until then.
void ListPage::Clear(const Object& holder, int from) {
    for (int i = from; i < holder.ChildCount(); ++i) {
        holder.Child(i)->SetActive(false);
        holder.Child(i)->Destroy();
    }
}

// Done once: a group that arranged its rows in every frame would take longer than all else on the screen.
void ListPage::StackRows() const {
    const Handle<LayoutGroup> group = rows->Get<LayoutGroup>();
    if (!group || group->direction != LayoutGroup::Direction::Vertical) return;
    LayoutGroup& column = *group;
    column.fitsContent = false;
    column.SetEnabled(false);
    float depth = column.paddingHigh.y;
    // Goes by the entries and not by the children of the holder, since rows that were just cleared
    // are still among those until the end of the frame.
    for (const Entry& entry : entries_) {
        Element& row = *entry.row->Get<Element>();
        row.anchorMin = {0, 1};
        row.anchorMax = {1, 1};
        row.sizeDelta.x = -column.paddingLow.x - column.paddingHigh.x;
        // With a padding of 10, a spacing of 4 and rows 40 high, the first row lies at -30 and the
        // second at -74.
        row.anchoredPosition = {(column.paddingLow.x - column.paddingHigh.x) / 2, -depth - row.sizeDelta.y / 2};
        depth += row.sizeDelta.y + column.spacing.y;
    }
    rows->Get<Element>()->sizeDelta.y = depth + column.paddingLow.y;
}

void ListPage::Fill() {
    isStale_ = false;
    entries_.clear();
    Clear(*rows);
    Gather();
    StackRows();
    if (const Handle<ScrollView> list = rows->GetInParents<ScrollView>()) list->SetVerticalPosition(list->VerticalPosition());      // it may have become shorter
    // If entry 5 was chosen and only 3 are left, the last one, 2, is shown. An empty list gives 0,
    // and Show then says that there is nothing yet.
    Show(std::min(chosen_, std::max(int(entries_.size()) - 1, 0)));
}

void ListPage::Forget() {
    chosen_ = 0;
    if (const Handle<ScrollView> list = rows->GetInParents<ScrollView>()) list->SetVerticalPosition(1);
}

void ListPage::Refill() {
    // Copied before Fill throws the entries away. The choice is found again by name, as its row
    // may have moved; if it is gone, what Fill chose by number stays.
    const std::string name = Present() ? Present()->name : "";
    Fill();
    ShowNamed(name);
}

static void ShowPart(const Object& row, float part) {
    const Handle<Object> bar = row.Child("Bar");
    if (!bar) return;
    // A negative part means that there is nothing to measure, and hides the bar; 0.25 fills a
    // quarter of it.
    bar->SetActive(part >= 0);
    bar->Child("Done")->Get<Element>()->anchorMax.x = Clamp(part, 0.f, 1.f);
}

void ListPage::ShowNote(const Object& row, const std::string& note) {
    row.Child("Note")->Get<TextGraphic>()->text = note;
    row.Child("Name")->Get<Element>()->anchoredPosition.y = note.empty() ? 0 : 10;
}

void ListPage::Add(Entry entry) {
    entry.row = rowTemplate->Copy(rows);
    const Object& row = *entry.row;
    // The entry is not in the list yet, so the size is the index it will get. TellAbout and Choose
    // read the number after the four letters of "Row_".
    entry.row->name = "Row_" + NumberText(int(entries_.size()));
    entry.row->SetActive(true);
    row.Child("Name")->Get<TextGraphic>()->text = entry.title;
    row.Child("Level")->Get<TextGraphic>()->text = entry.level;
    Image& icon = *row.Child("Icon")->Get<Image>();
    if (entry.icon) icon.sprite = entry.icon;
    if (row.Child("Note")) {
        ShowNote(row, entry.note);
        icon.color.a = entry.isBright ? 1 : 0.5f;
    }
    ShowPart(row, entry.part);
    entries_.push_back(std::move(entry));
}

// Keys and pads also reach rows that are out of sight.
void ListPage::FollowSelection() {
    const Handle<Object> selected = Interface::Selected();
    // Acts only when the selection changes; otherwise it would undo the player's own scrolling in
    // every frame.
    if (selected == followed_) return;
    followed_ = selected;
    const Handle<ScrollView> list = rows->GetInParents<ScrollView>();
    if (!list || !list->viewport || !selected || selected->Parent() != rows) return;
    const std::array window = list->viewport->WorldCorners(), row = selected->Get<Element>()->WorldCorners();       // the first is below the second
    const float above = row[1].y - window[1].y, below = window[0].y - row[0].y;
    // A row 30 above the window moves the content by -30, one 30 below by 30, and one inside not
    // at all. The corners are in world units, so the scale is divided out.
    list->content->anchoredPosition.y += (above > 0 ? -above : std::max(below, 0.f)) / list->object.Scale().y;
}

// ---- The card

// Measured once, as cards can be long.
float ListPage::HeightOf(const TextGraphic& text, float indent) const {
    const LayoutGroup& column = *lines->Get<LayoutGroup>();
    return text.text.empty() ? 0 : text.PreferredSize(lines->Get<Element>()->Width() - column.paddingLow.x - column.paddingHigh.x - indent).y;
}

void ListPage::Show(int entry) {
    chosen_ = entry;
    const Entry card = Present() ? *Present() : Entry{.title = entries_.empty() ? Say("Nothing yet") : ""};
    nameText->text = card.title;
    stateText->text = card.state;
    description->text = card.text;
    if (picture) {
        picture->SetEnabled(bool(card.icon));
        picture->sprite = card.icon;
    }
    if (lines) {
        // Child 0 stays; the lines that AddLine made for the card before go.
        Clear(*lines, 1);
        description->Get<Element>()->sizeDelta.y = HeightOf(*description, 0);
        lines->Get<Element>()->anchoredPosition.y = 0;
    }
    const Handle<Image> frame = rowTemplate->Get<Image>();
    const Ref<Sprite> look = frame ? frame->sprite : nullptr, bright = look ? look->Sibling(1) : nullptr;       // as under the pointer
    for (std::size_t i = 0; i < entries_.size(); ++i) {
        const Object& row = *entries_[i].row;
        const bool isChosen = int(i) == chosen_;
        row.Child("Name")->Get<TextGraphic>()->color = isChosen ? gold : entries_[i].isBright ? plain : faint;
        if (bright) row.Get<Image>()->sprite = isChosen ? bright : look;
    }
    // Last, when the old lines are cleared and the card is filled, so that the page can add its
    // own beneath.
    Chosen(card);
}

bool ListPage::ShowNamed(std::string_view name) {
    for (std::size_t i = 0; i < entries_.size(); ++i) {
        if (entries_[i].name != name) continue;
        // An entry already on show is not built again, but still counts as found.
        if (int(i) != chosen_) Show(int(i));
        return true;
    }
    return false;
}

void ListPage::AddLine(const std::string& text, const Ref<Sprite>& icon, float part) {
    const Handle<Object> line = lineTemplate->Copy(lines);
    line->SetActive(true);
    TextGraphic& words = *line->Child("Text")->Get<TextGraphic>();
    words.text = text;
    Element &box = *line->Get<Element>(), &column = *words.Get<Element>();
    Image& sign = *line->Child("Icon")->Get<Image>();
    sign.SetEnabled(bool(icon));
    sign.sprite = icon;
    // Words alone take the full width and only the height they need; otherwise the template's
    // height is the least.
    if (!icon && part < 0) {
        box.sizeDelta.y = 0;
        column.sizeDelta.x = column.anchoredPosition.x = 0;
    }
    // Follows the change of width, on which the height depends. A sizeDelta.x of -40 means an
    // indent of 40.
    box.sizeDelta.y = std::max(box.sizeDelta.y, HeightOf(words, -column.sizeDelta.x));
    ShowPart(*line, part);
}

void ListPage::TellAbout(const Object& row) {
    if (row.Parent() != rows) return;
    if (const int entry = std::atoi(row.name.c_str() + 4); entry != chosen_) Show(entry);
}

std::pair<std::string, std::string> ListPage::CardOf(const Object& row) const {
    // The entry on show is left out, as its text can already be read on the card.
    for (const Entry& entry : entries_) if (entry.row.OrNull() == &row && &entry != Present()) return {entry.title, entry.text};
    return {};
}

Handle<Button> ListPage::Deed() const { return {}; }

void ListPage::Choose() {
    const Handle<Object> row = Interface::Selected();
    if (!row || !row->name.starts_with("Row_")) return;
    Show(std::atoi(row->name.c_str() + 4));
    Sounds().Play(Cues::pageIsTurned, 0.25f);
    // The empty Deed above leaves the focus on the row; a usable button moves it there.
    if (const Handle<Button> deed = Deed(); deed && Navigation::IsUsable(deed->object)) Navigation::GoOnAt(deed->object);
}
