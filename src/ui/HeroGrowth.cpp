/*
 * Turns the inventory between the hero's things and the four pages of growth, and keeps the marks
 * on their tabs up to date. ToggleCombatSkills goes in or out, Open changes the page within, and
 * page_ remembers the last one for the next time. The flag displayInventory is lowered here and
 * raised again by Bag::SetInventoryOnlyState.
 */
#include "ui/HeroGrowth.h"
#include "core/ParserRecords.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "platform/Graphic.h"
#include "rules/EntityStats.h"
#include "text/LocalizedUIText.h"
#include "ui/Bag.h"
#include "ui/HeroPages.h"
#include "ui/UIController.h"

DESCRIBE(HeroGrowth, ToggleCombatSkills, ToggleSkills, ToggleAbilities, ToggleSpells, ToggleTraitsMenu);

void HeroGrowth::ToggleCombatSkills() {
    Bag& bags = Shown().Bags();
    if (object.IsActive()) return bags.SetInventoryOnlyState(true);
    UI().CancelTutorials();                         // about the things
    object.SetActive(true);
    Shown().displayInventory = false;
    for (const Handle<Object>& part : {bags.itemStatsDisplay, bags.sortingMenu}) Show(part, false);
    bags.currentItem = {};                          // nor is it framed when the things come back
    for (const Handle<Object>& mark : {bags.itemHighlighter, Shown().availabilityHighlighter}) if (mark) mark->Destroy();
    // The card of an item has just been hidden, so the numbers take their place beside the page
    // again.
    bags.ShowNumbers();
    Open(page_);
}

void HeroGrowth::Enabled() { LocalizedUIText::Write(title, "Learning"); }

void HeroGrowth::Disabled() {
    object.SetActive(false);
    LocalizedUIText::Write(title, "Inventory");
}

void HeroGrowth::CycleInventoryTab(int by) {
    // Position 0 is the things, and 1 to 4 are the pages. From the last page a step of 1 gives (4
    // + 1 + 5) % 5 = 0, the things; from the things a step of -1 gives (0 - 1 + 5) % 5 = 4, the
    // last page. Adding the count keeps a step back from going below zero.
    const int all = pages.Count() + 1, next = ((object.IsActive() ? page_ + 1 : 0) + by + all) % all;
    if (next > 0 && object.IsActive()) return Open(next - 1);
    // The panel is still closed, so the page is only noted here, and ToggleCombatSkills opens it.
    if (next > 0) page_ = next - 1;
    ToggleCombatSkills();
}

void HeroGrowth::Open(int page) {
    if ((page == Skills) != (page_ == Skills)) UI().CancelTutorials();          // the other three share theirs
    page_ = page;
    // Having looked at the page is enough: Update then puts out the mark for this hero, but one
    // that belongs to another hero stays.
    if (page == Spells && learner == Shown().characterStats) learner = nullptr;
    for (int i = 0; i < pages.Count(); ++i) {
        pages[i]->object.SetActive(i == page);
        tabs[i]->color = GF::ChoiceColor(i == page);
    }
}

void HeroGrowth::ShowSkill(const std::string& name) {
    // Whatever is not among the hero's abilities is looked for among the spells.
    const int page = Parser::FindAbility(Shown().characterStats->skillsHolder->myAbilities, name) ? Abilities : Spells;
    Open(page);
    pages[page]->ShowOwn(name);
}

std::string HeroGrowth::PresentSkill() const { return pages[page_]->PresentSkill(); }

// Whoever presses a thing on the hero's figure wants to see its card.
void HeroGrowth::Update() {
    if (IsOn(Shown().Bags().itemStatsDisplay)) return ToggleCombatSkills();
    if (!Shown().characterStats) return;
    const EntityStats& hero = *Shown().characterStats;
    newSkills->SetActive(hero.skillPoints > 0);
    newAbilities->SetActive(hero.abilityPoints > 0);
    newTraits->SetActive(hero.traitPoints > 0);
    newSpells->SetActive(learner == Shown().characterStats);
}
