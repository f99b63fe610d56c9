#include "ui/ListPage.h"
#include "core/Tracker.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "presentation/SoundController.h"
#include "text/LocalizationHelper.h"

DESCRIBE(ListPage, Choose);

static constexpr Color gold{0.98f, 0.79f, 0.38f, 1}, plain{0.95f, 0.9f, 0.78f, 1}, faint{0.6f, 0.55f, 0.5f, 1};

std::string ListPage::Say(const char* english) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", english, english); }
Ref<Sprite> ListPage::SkillPicture(const std::string& name) { return Content::Load<Sprite>("Abilities/" + name); }

void ListPage::Update() {
    if (IsStale()) Fill();
}

void ListPage::Fill() {
    isStale_ = false;
    entries_.clear();
    rows->DestroyChildren();
    Gather();
    Show(std::min(chosen_, int(entries_.size()) - 1));
}

void ListPage::Add(Entry entry) {
    entry.row = rowTemplate->Copy(rows);
    entry.row->name = "Row_" + NumberText(int(entries_.size()));
    entry.row->SetActive(true);
    entry.row->Child("Name")->Get<TextGraphic>()->text = entry.title;
    entry.row->Child("Level")->Get<TextGraphic>()->text = entry.level;
    Image& picture = *entry.row->Child("Icon")->Get<Image>();
    if (entry.icon) picture.sprite = entry.icon;
    entries_.push_back(std::move(entry));
}

void ListPage::Show(int entry) {
    chosen_ = std::max(entry, 0);
    const Entry card = Present() ? *Present() : Entry{.title = Say("Nothing yet")};
    nameText->text = card.title;
    stateText->text = card.state;
    description->text = card.text;
    for (std::size_t i = 0; i < entries_.size(); ++i) entries_[i].row->Child("Name")->Get<TextGraphic>()->color = int(i) == chosen_ ? gold : entries_[i].isBright ? plain : faint;
    Chosen(card);
}

void ListPage::Choose() {
    const Handle<Object> row = Interface::Selected();
    if (!row || !row->name.starts_with("Row_")) return;
    Show(std::atoi(row->name.c_str() + 4));
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.menuSounds, 31, 0.25f);
}
