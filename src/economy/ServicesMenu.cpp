/*
 * Builds the list of a keeper's services and lessons and shows the panel for the chosen row.
 * ServicesToggleProxy stores the keeper, rebuilds the rows and opens the first; later presses and
 * focus changes go through ServicesToggle and TellAbout to Show. A row's name carries its meaning:
 * a service row bears its panel's name, a lesson row the keeper's offer, which is handed on to the
 * training panel.
 */
#include "economy/ServicesMenu.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "economy/ShopController.h"
#include "economy/TrainingPanel.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

DESCRIBE(ServicesMenu, ServicesToggle);

static constexpr struct { const char *key, *english; } services[] = {
    {"Identify_Item", "Identify Item"}, {"Engrave_Item", "Engrave Item"}, {"Forge_Item", "Forge Item"},
    {"Enchant_Item", "Enchant Item"}, {"Sharpen_Weapon", "Sharpen Weapon"}};

// Offers such as "Brew/1/5" contain a slash; a panel's name must not, or its row would be taken
// for a lesson.
static bool IsSkill(const Object& row) { return row.name.find('/') != row.name.npos; }

void ServicesMenu::AddRow(const std::string& name, const std::string& text) {
    const Handle<Object> row = entry->Copy(column);
    row->name = name;
    row->Child("Text")->Get<TextGraphic>()->text = text;
    row->SetActive(true);
}

void ServicesMenu::ServicesToggleProxy(const Handle<ShopController>& keeper) {
    keeper_ = keeper;
    // Goes backwards, so that removing a row does not shift those still to be removed.
    for (int i = column->ChildCount() - 1; i >= 0; --i) column->Child(i)->DestroyNow();
    // Stops at the shorter of the flags and the table, so a keeper with few flags is fine; panels
    // must reach as far as the flags that are set.
    for (int i = 0; i < std::min(keeper->servicesBools.Count(), int(std::size(services))); ++i)
        if (keeper->servicesBools[i]) AddRow(panels[i]->name, LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", services[i].key, services[i].english));
    if (!keeper->trainSkills.IsEmpty()) heading->Copy(column)->SetActive(true);
    for (const std::string& offer : keeper->trainSkills) {
        const Ref<SkillBase> skill = Parser::GetSkillBase(Shown().characterStats->skillsHolder->mySkills, Parts(offer)[0]);
        // A skill not found among the hero's is shown by the first part of the offer: "Brew" for
        // "Brew/1/5".
        AddRow(offer, skill ? LocalizationHelper::GetSkillInfo(skill, LocalizationHelper::SkillTextType::Text, "Skills_Main") : std::string(Parts(offer)[0]));
    }
    object.SetActive(true);
    // The heading is skipped, as it opens nothing. Without any row no panel is chosen.
    for (const Handle<Object>& row : column->Children()) if (row->name != heading->name) return Show(*row);
}

void ServicesMenu::ServicesToggle() {
    const Handle<Object> row = Interface::Selected();
    if (!row || row->Parent() != column) return;
    Sounds().Play(Cues::pageIsTurned, 0.25f);
    Show(*row);
    if (IsSkill(*row)) training->FocusOnLesson();
}

void ServicesMenu::TellAbout(const Object& row) {
    // Mere focus opens lessons, but a service only while the training panel is open; otherwise the
    // workbench in use would be replaced.
    if (row.Parent() == column && (IsSkill(row) || training->object.IsActive())) Show(row);
}

void ServicesMenu::Show(const Object& row) {
    constexpr Color gold{0.98f, 0.79f, 0.38f, 1}, plain{0.95f, 0.9f, 0.78f, 1};
    for (const Handle<Object>& other : column->Children())
        if (other->name != heading->name) other->Child("Text")->Get<TextGraphic>()->color = other->name == row.name ? gold : plain;
    const bool isSkill = IsSkill(row);
    // No panel bears a lesson's name, so choosing a lesson closes them all.
    for (const Handle<Object>& panel : panels) panel->SetActive(panel->name == row.name);
    training->object.SetActive(isSkill);
    Shown().training = isSkill;
    if (isSkill) training->TrainSkillSetup(*keeper_, row.name);
}
