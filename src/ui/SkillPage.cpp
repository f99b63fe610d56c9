/*
 * Lists a hero's skills, describes the chosen one and spends skill points on it. `amount_` holds
 * the points chosen but not yet spent: ListFor and Chosen set it back to 0, and
 * ChangeSkillAmountToImpliment moves it and refreshes the preview. Picked gives the chosen skill
 * only if the hero owns it, so others have no preview and cannot be raised. Both ways of spending
 * run through Spend, which takes the points, adds them to the progress and then lets the leveler
 * set the level.
 */
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "ui/HeroPages.h"

using LocalizationHelper::Say;

DESCRIBE(SkillPage, ChangeSkillAmountToImpliment, IncreaseSelectedSkill, AddEntireSkillLevel);

static const Leveler& Levels() { return *Tracker::ST->leveler; }
static int LevelOf(const SkillBase& skill) { return int(skill.skill_Lvl); }

// What the hero's attributes make of it, and what it wears
static float EffectiveLevel(const EntityStats& hero, const SkillBase& skill) {
    // Only the learned level is scaled; `outsideEnhancement` is added after the rounding. Halves
    // go to the even number: with a factor of 1.5, level 3 gives 4.5 and so 4, level 5 gives 7.5
    // and so 8.
    return HalfEven(skill.skill_Lvl * Party().GetSkillBonuses(hero, skill.skillName)) + skill.outsideEnhancement;
}

// ---- The list

// Whoever is the best of the party at something shines, unless its attributes hold it back.
void SkillPage::ListFor(EntityStats& hero) {
    amount_ = 0;
    NotePoints("Skill Points", hero.skillPoints, &HeroBase::sawSkillPoints);
    for (const Ref<SkillBase>& skill : hero.skillsHolder->mySkills) {
        const bool isOwned = skill->doIHaveThisSkill && skill->skill_Lvl >= 1, isBest = isOwned && Party().GetHighestSkill(hero.object, skill->skillName);
        const float level = isOwned ? EffectiveLevel(hero, *skill) : 0;
        const char* color = !isBest ? "#FFFFFF" : level < skill->skill_Lvl ? "#FF6E00" : "#FAC960";
        Add({.name = skill->skillName, .title = Named(skill), .level = "<color=" + std::string(color) + ">" + NumberText(level) + "</color>",
             .state = isOwned ? "" : Say("Not learned"), .text = About(skill), .icon = SkillPicture(skill->skillName), .isBright = isOwned,
             .part = isOwned ? Levels().AmountToNextSkillLVL(hero, *skill, LevelOf(*skill)) : -1});
    }
}

Ref<SkillBase> SkillPage::Picked() const {
    return Present() && Present()->isBright ? Parser::GetSkillBase(Hero().skillsHolder->mySkills, Present()->name) : nullptr;
}

// ---- The card

void SkillPage::Chosen(const Entry&) {
    amount_ = 0;
    if (const Ref<SkillBase> skill = Picked()) Describe(*skill);
    UpdateSelectedSkillDisplay();
}

void SkillPage::Describe(const SkillBase& skill) {
    const EntityStats& hero = Hero();
    const float more = EffectiveLevel(hero, skill) - skill.skill_Lvl;
    stateText->text = "<color=#FFF4C2>" + Say("Base_Skill_Level") + ": </color><color=" + (more == 0 ? "#FAC960>" : "#FF8000>") + NumberText(skill.skill_Lvl) + "</color>";
    // The difference is shown beside the learned level: learned 5 and effective 8 read 5 + 3,
    // effective 4 reads 5 - 1, and equal levels show the 5 alone.
    if (more > 0) stateText->text += " + <color=#00ffffff>" + NumberText(int(more)) + "</color>";
    if (more < 0) stateText->text += " - <color=#FF0002>" + NumberText(int(-more)) + "</color>";

    std::string helpers;
    for (const HeroAttribute& a : heroAttributes)
        if (skill.helperStats && skill.helperStats.Contains(std::string("total") + a.name)) helpers += (helpers.empty() ? "" : ", ") + Say(a.title);
    if (!helpers.empty()) AddLine(Fact(Say("Helped by"), helpers));
    if (skill.shareable) AddLine(Fact(Say("With the whole party"), NumberText(Party().GetSharedSkill(hero.object, skill.skillName, true, true))));
}

// What the chosen points would do
void SkillPage::UpdateSelectedSkillDisplay() {
    const Ref<SkillBase> skill = Picked();
    increaseSkillMenuGroup->SetActive(bool(skill));
    confirmButton->object.SetActive(bool(skill));
    if (!skill) return OfferAct("", false, false);
    EntityStats& hero = Hero();
    // The points are tried out on a copy, so the hero's skill stays as it is until Spend. If 10
    // points reach the next level and 25 the one after, 12 chosen points move the loop on by one
    // level.
    SkillBase raised = *skill;
    raised.skill_Progress += float(amount_);
    int level = LevelOf(raised);
    while (Levels().PointsToNextLevel(hero, raised, level) <= 0) ++level;
    skillAmountDisplayBox->text = NumberText(amount_);
    skillIncreaseTextBox->text = Fact(Say("Level"), NumberText(level));
    skillIncreaseBar->anchorMax.x = Clamp(Levels().AmountToNextSkillLVL(hero, raised, level), 0.f, 1.f);
    confirmButton->interactable = amount_ > 0;

    // Reckoned from the real skill, not from the raised copy, so the price of a whole level does
    // not change with the chosen amount.
    const int needed = Levels().PointsToNextLevel(hero, *skill, LevelOf(*skill));
    const bool suffices = needed <= hero.skillPoints;
    OfferAct("", true, suffices);
    actText->text = Say("NextLevelForFormat", "Next level for {0} {1:point|points}", {suffices ? NumberText(needed) : "<color=#FF0000>" + NumberText(needed) + "</color>", needed});
}

void SkillPage::ChangeSkillAmountToImpliment(int by) {
    amount_ = Clamp(amount_ + by, 0, Hero().skillPoints);
    UpdateSelectedSkillDisplay();
}

// ---- Spending

void SkillPage::Spend(int amount) {
    const Ref<SkillBase> skill = Picked();
    EntityStats& hero = Hero();
    // Points are not spent in part: with 8 left and 10 needed for a level, nothing happens.
    if (!skill || amount <= 0 || amount > hero.skillPoints) return;
    hero.skillPoints -= amount;
    skill->skill_Progress += float(amount);
    // Comes after the progress has been raised, and the page is refilled only once points,
    // progress and level have all been changed.
    Tracker::ST->leveler->SetSkillLvl(hero, hero.object, *skill);
    Spent();
    Refill();
}

void SkillPage::IncreaseSelectedSkill() { Spend(amount_); }
void SkillPage::AddEntireSkillLevel() {
    if (const Ref<SkillBase> skill = Picked()) Spend(Levels().PointsToNextLevel(Hero(), *skill, LevelOf(*skill)));
}
