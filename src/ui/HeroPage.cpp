/*
 * Holds what the pages about a hero share: gathering the list, wording the cards, and handling
 * points, the quick bar and the level of use. Gather notes the hero and leaves the listing to
 * ListFor of the page at hand; IsStale compares that note with the hero now on show. After points
 * are spent or a level is changed, the numbers or the card are brought up to date from here.
 */
#include "core/HeroBase.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/HeroPages.h"
#include "ui/SkillBar.h"
#include "ui/UIState.h"

using LocalizationHelper::Say;

DESCRIBE(HeroPage);
DESCRIBE(DeedPage);

// This needs a hero on show and does not test for one; Gather asks Slot first, which gives -1 for
// nobody and for a hero outside the party.
EntityStats& HeroPage::Hero() { return *Shown().characterStats; }
int HeroPage::Slot() { return Shown().characterStats ? Party().allCharacterStats.IndexOf(Shown().characterStats) : -1; }

// ---- Words

using Words = LocalizationHelper::SkillTextType;

std::string HeroPage::Named(const Ref<SkillBase>& skill) { return LocalizationHelper::GetSkillInfo(skill, Words::Text, "Skills_Main"); }

std::string HeroPage::About(const Ref<SkillBase>& skill) {
    const std::string more = LocalizationHelper::GetSkillInfo(skill, Words::Detail, "Skills_Main");
    return LocalizationHelper::GetSkillInfo(skill, Words::Description, "Skills_Main") + (more.empty() ? "" : "\n" + more);
}

std::string HeroPage::Fact(const std::string& name, const std::string& value) { return "<color=#FFF4C2>" + name + ": </color><color=#FAC960>" + value + "</color>"; }

std::string HeroPage::MissingPoints(const SkillBase& skill) const {
    // The level may have a fraction, and int cuts it off: at 2.7 the points are asked for from
    // level 2.
    const int missing = Tracker::ST->leveler->PointsToNextLevel(Hero(), skill, int(skill.skill_Lvl));
    // The card never announces zero or fewer points, but at least 1.
    return Say("ToNextLevelFormat", "{0} to Next Level", {std::max(missing, 1)});
}

// ---- What is listed

bool HeroPage::IsStale() const { return shown_ != Shown().characterStats || ListPage::IsStale(); }

void HeroPage::Gather() {
    // The hero is noted even if nothing can be listed, or the page would count as stale for as
    // long as that hero is on show.
    shown_ = Shown().characterStats;
    if (ownTab) ownTab->color = GF::ChoiceColor(!isNew_);
    if (newTab) newTab->color = GF::ChoiceColor(isNew_);
    if (Slot() >= 0) ListFor(Hero());
}

void HeroPage::Turn(bool isNew) {
    isNew_ = isNew;
    // A position in one list means nothing in the other, so the choice starts again at the first
    // entry.
    chosen_ = 0;
    Fill();
}

void HeroPage::Forget() {
    isNew_ = false;
    ListPage::Forget();
}

bool HeroPage::ShowOwn(const std::string& skill) {
    // The page may have been left on the second list, so it is turned to what the hero has before
    // the name is looked up.
    ShowOwn();
    return ShowNamed(skill);
}

void HeroPage::OfferAct(const char* english, bool isThere, bool isReady) {
    actButton->object.SetActive(isThere);
    actButton->interactable = isReady;
    actText->text = Say(english);
}

// ---- Points

void HeroPage::NotePoints(const char* english, int amount, bool HeroBase::*areSeen) {
    // The flag is set before the marks are refreshed, so that the refresh can already take it into
    // account.
    points->text = Say(english) + ": " + NumberText(amount);
    (*Hero().heroBase).*areSeen = true;
    Shown().Bags().TriggerLvlTabs();
}

void HeroPage::Spent() {
    Sounds().Play(Cues::bagIsSorted);
    Shown().Bags().FillStatBoxes();                            // they stand beside the page
    Shown().Bags().TriggerLvlTabs();
}

// ---- Deeds

void DeedPage::OfferUse(const Ref<AbilityBase>& deed, bool isUsable) {
    const bool fits = isUsable && bar->CanThisBeDragged(deed->skillName);
    barButton->object.SetActive(fits);
    if (fits) barText->text = Say(bar->Holds(deed->skillName) ? "Off the Quick Bar" : "On the Quick Bar");
    spellLevelSetup->SetActive(isUsable);
    if (!isUsable) return;
    // The level is put right in the deed itself, not only on the card: with 3 as the highest, a
    // stored 0 becomes 1 and a stored 5 becomes 3.
    const int highest = HighestLevel(*deed), level = deed->cappedLevel = Clamp(deed->cappedLevel, 1, highest);
    // Red tells that the deed is held below what the hero could do, such as 2 where 3 is possible.
    spellLevelDisplayText->text = level < highest ? "<color=#FF0000>" + NumberText(level) + "</color>" : NumberText(level);
}

void DeedPage::ChangeCastLevel(int by) {
    const Ref<AbilityBase> deed = Find(PresentSkill());
    if (!deed) return;
    // Steps beyond either end change nothing: at level 3 of 3, a step of 1 stays at 3.
    deed->cappedLevel = Clamp(deed->cappedLevel + by, 1, HighestLevel(*deed));
    // The card was written with the old level, so it is shown anew.
    Show(chosen_);
}

void DeedPage::PlaceSkillInQuickBar() {
    bar->AddOrRemove(PresentSkill());
    Show(chosen_);
}
