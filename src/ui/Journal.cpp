/*
 * Opens the pages of the lore menu, and lets other code refresh the quest page or the bestiary
 * without knowing whether it is open. LoreMenu changes the toggles in the shared UI state, and
 * ToggleAllTabs then acts on them. The refreshing functions find their page through the panel's
 * first element and do nothing if it is closed.
 */
#include "ui/Journal.h"
#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/ParserQuests.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Widgets.h"
#include "ui/TooltipController.h"
#include "ui/UIController.h"

DESCRIBE(LoreMenu, LoreOption, SpecialToggleMonsterStatistics);

void LoreMenu::LoreOption() {
    Dropdown& menu = *Get<Dropdown>();
    // Has to be read before the menu is reset, which overwrites it.
    const int page = menu.value;
    menu.SetValueQuietly(menu.options.Count() + 1);         // closed again, and the same page may be chosen next
    TooltipController::SparePointer();                      // the list lay over the portraits
    if (page == 0) UI().ToggleMonsterStatistics();
    if (page == 1) UI().ToggleQuests();
    if (page == 2) UI().ShowTeleportOptions();
    if (page == 3) UI().ToggleRecipes();
}

// The spoils of the battle wait behind it.
void LoreMenu::SpecialToggleMonsterStatistics() {
    const Handle<Object> selected = Interface::Selected();
    if (!selected) return;
    const List<Ref<MonsterBase>>& pages = Saved()._knownMonsters;
    // "Goblin(Clone)" becomes "Goblin"; a name without a bracket stays whole.
    const std::string monster = selected->name.substr(0, selected->name.find('('));
    // Runs backwards so that of two equal names the first wins. An unknown monster leaves the
    // index as it was.
    for (int i = pages.Count() - 1; i >= 0; --i) if (pages[i]->monsterName == monster) Progress().monsterLoreIndex = i;
    UIState& shown = Shown();
    shown.monsterStatisticsToggle = !shown.monsterStatisticsToggle;
    shown.inventoryToggle = shown.creditsToggle = shown.settingsToggle = false;
    shown.ToggleAllTabs();
}

template <class Page> static Handle<Page> PageOf(const List<Handle<Object>>& panel) { return panel.IsEmpty() || !IsOn(panel[0]) ? nullptr : panel[0]->GetInChildren<Page>(); }

void Journal::FillQuestBoxes() {
    if (const Handle<QuestPage> page = PageOf<QuestPage>(Shown().questUIElements)) page->FillQuestBoxes();
}
void Journal::FillMonsterStatBoxes() {
    if (const Handle<BestiaryPage> page = PageOf<BestiaryPage>(Shown().monsterStatisticsUIElements)) page->FillMonsterStatBoxes();
}

// The book in the corner shines while there is a quest that nobody has read.
void Journal::CheckQuestAlerts() {
    const Handle<Dropdown> menu = Shown().loreDropdown;
    const Handle<Image> book = menu ? menu->Get<Image>() : nullptr;
    // While lore is not enabled the book stays white, even with unread quests.
    if (book) book->color = Parser::CheckQuestAlerts(Variables().myQuests) && Progress().loreEnabled ? Color{1, 0.8f, 0.35f, 1} : Color{1, 1, 1, 1};
}
