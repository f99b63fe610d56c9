/*
 * Lists a hero's abilities, or with isNew_ those on offer, and buys new ones with ability points.
 * ListFor fills the page with entries that carry the ability's name, and Chosen turns that name
 * back into an ability to fill the card. Whether something can be learnt is worked out while the
 * list is made and stored in canLearn, on which BuySkill relies. So the list has to be refilled
 * whenever points or abilities change.
 */
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "ui/DeedFacts.h"
#include "ui/HeroPages.h"
#include "ui/SkillBar.h"

using LocalizationHelper::Say;

DESCRIBE(AbilityPage, BuySkill, ShowOwn, ShowNew, PlaceSkillInQuickBar, ChangeCastLevel);

Ref<AbilityBase> AbilityPage::Find(const std::string& name) const { return Parser::GetAbilityBase(Hero().skillsHolder->myAbilities, name); }

int AbilityPage::HighestLevel(const AbilityBase& deed) const {
    // Never below 1, and never above the ability's maximum plus the hero's bonus: level 7 with a
    // maximum of 5 and a bonus of 1 gives 6. Fractions are dropped, so 4.8 counts as 4.
    return deed.skill_Lvl < 1 ? 1 : std::max(1, std::min(int(deed.skill_Lvl), deed.max_Level + int(Hero().modMaxAbilityLvl)));
}

// ---- The lists

void AbilityPage::ListFor(EntityStats& hero) {
    if (isNew_) {
        NotePoints("Ability Points", hero.abilityPoints, &HeroBase::sawAbilityPoints);
        return ToggleAddSkillsMenu(hero);
    }
    points->text = Say("Ability Points") + ": " + NumberText(hero.abilityPoints);
    ListTalent(hero);
    ListOwn(hero);
}

void AbilityPage::ListTalent(const EntityStats& hero) {
    if (hero.specialAbilityName.empty()) return;
    // The cleaned name only serves to look up the texts. The entry and its picture keep the name
    // as it is.
    const std::string name = LocalizationHelper::SanitizeKeyPart(hero.specialAbilityName);
    const auto text = [](const std::string& key) { return LocalizationHelper::GetSkillsInfo(key, "Skills_Main"); };
    Add({.name = hero.specialAbilityName, .title = text(name), .text = text(name + "_Text"), .icon = SkillPicture(hero.specialAbilityName),
         .isBright = true, .note = Say("Talent")});
}

// Some abilities bring others along, which are free once they are mastered.
static void Grant(const List<Ref<AbilityBase>>& own, const List<Ref<AbilityBase>>& all, int slot) {
    // Goes by index and copies the name, because the hero's abilities may grow inside the loop. A
    // name missing from the catalogue is passed over, and so is an ability the hero already has.
    for (int i = 0; i < own.Count(); ++i)
        if (const std::string given = own[i]->givesAbility; Parser::FindAbility(all, given) && !Parser::FindAbility(own, given)) Party().AddAbilitiesToHero(slot, {given});
}

void AbilityPage::ListOwn(EntityStats& hero) {
    const List<Ref<AbilityBase>>& own = hero.skillsHolder->myAbilities;
    // Done before the loop, so that what is granted is listed at once and the list does not grow
    // while it is walked through.
    Grant(own, Catalogue().myAbilities, Slot());
    for (const Ref<AbilityBase>& ability : own) {
        // An ability can be in the hero's list without being his yet.
        if (!ability->doIHaveThisSkill) continue;
        const bool isLocked = SkillBar::IsLocked(*ability, own);
        // A locked entry names what must be mastered first, whatever its own mastery. Otherwise
        // mastery counts as full from 1 on, and below that it is a percentage rounded down: 0.456
        // shows as 45%.
        Add({.name = ability->skillName, .title = Named(ability), .level = NumberText(ability->skill_Lvl), .text = About(ability), .icon = SkillPicture(ability->skillName),
             .isBright = !isLocked,
             .note = isLocked ? Say("Master first") + ": " + Named(Parser::GetAbilityBase(Catalogue().myAbilities, ability->lockedBy))
                     : ability->mastery >= 1 ? Say("Mastered") : Say("Mastery") + ": " + NumberText(int(ability->mastery * 100)) + "%",
             .part = Tracker::ST->leveler->AmountToNextSkillLVL(hero, *ability, int(ability->skill_Lvl))});
    }
}

// Who travels with the party, or could: great arts are not taught twice.
static bool IsKnownToAnother(const AbilityBase& ability) {
    // What costs less than 2 points may be learnt by any number of heroes.
    if (ability.skill_Price < 2) return false;
    for (const Ref<HeroBase>& hero : Saved()._heroBaseCollection)
        if ((hero->canJoinParty || hero->hasJoined) && Parser::FindAbility(hero->myAbilities, ability.skillName)) return true;
    return false;
}
// An animal is not offered what only humanoids can pick, nor the other way round. An ability with
// neither flag suits both.
static bool IsForOthers(const AbilityBase& ability, const EntityStats& hero) { return hero.isAnimal ? ability.pickableOnlyByHumanoids : ability.pickableOnlyByAnimals; }

void AbilityPage::ToggleAddSkillsMenu(const EntityStats& hero) {
    const List<Ref<AbilityBase>>& own = hero.skillsHolder->myAbilities;
    for (const std::string& name : Variables().upgradeAbilities) {
        const Ref<AbilityBase> ability = Parser::GetAbilityBase(Catalogue().myAbilities, name);
        if (!ability || IsForOthers(*ability, hero)) continue;
        // Ownership is tested first, so a costly ability of the hero's own reads as known and not
        // as taken by another.
        const bool isOwned = Parser::FindAbility(own, name), isTaken = !isOwned && IsKnownToAnother(*ability);
        // Known and taken abilities stay in the list, coloured but not bright. Too few points do
        // not dim an entry: with 2 points, one that costs 3 is bright, but canLearn is false.
        Add({.name = name, .title = isOwned ? "<color=#FAC960>" + Named(ability) + "</color>" : isTaken ? "<color=#ff7a6a>" + Named(ability) + "</color>" : Named(ability),
             .level = isOwned ? "" : NumberText(ability->skill_Price), .text = About(ability), .icon = SkillPicture(name),
             .isBright = !isOwned && !isTaken, .canLearn = !isOwned && !isTaken && hero.abilityPoints >= ability->skill_Price,
             .note = isOwned ? Say("Known_Ability", "Known") : isTaken ? Say("Known to another hero") : ""});
    }
}

// ---- The card

void AbilityPage::Chosen(const Entry& card) {
    // New abilities come from the catalogue, known ones from the hero's own list, where his level
    // and mastery are kept. Without a hero in the slot there is nothing of his to look up.
    const Ref<AbilityBase> ability = isNew_ ? Parser::GetAbilityBase(Catalogue().myAbilities, card.name) : Slot() < 0 ? nullptr : Find(card.name);
    // Both offers are made before the return below, so that a card without an ability updates them
    // too, with false.
    OfferUse(ability, ability && !isNew_);
    OfferAct("Learn", ability && isNew_ && card.isBright, card.canLearn);
    if (!ability) return;
    for (const std::string& fact : DeedFacts(*ability, Hero())) AddLine(fact);
    if (isNew_) DescribeNew(ability);
    else Describe(ability);
}

void AbilityPage::Describe(const Ref<AbilityBase>& ability) {
    const EntityStats& hero = Hero();
    // The level is held between 1 and cappedLevel, so 0 shows as 1. The cost is the one worked out
    // for this hero, while DescribeNew shows the plain value from the catalogue.
    stateText->text = Fact(Say("Skill Level"), NumberText(Clamp(ability->skill_Lvl, 1.f, float(ability->cappedLevel)))) + "\n" +
                      Fact(Say("Cost"), NumberText(Parser::GetAbilityCost(hero, hero.skillsHolder->myAbilities, ability->skillName, false)));
    AddLine(Fact(Say("Max Level"), NumberText(hero.modMaxAbilityLvl + float(ability->max_Level))));
    AddLine(MissingPoints(*ability));
}

void AbilityPage::DescribeNew(const Ref<AbilityBase>& ability) {
    // The first figure is what BuySkill takes from the hero's ability points. The second is not
    // touched by buying.
    stateText->text = Fact(Say("Ability Points"), NumberText(ability->skill_Price)) + "\n" + Fact(Say("Cost"), NumberText(ability->skill_Cost));
    if (ability->givesAbility.empty()) return;
    // ListOwn hands this one over later through Grant, without taking points for it.
    const Ref<AbilityBase> next = Parser::GetAbilityBase(Catalogue().myAbilities, ability->givesAbility);
    AddLine(Fact(Say("Leads on to"), Named(next)), SkillPicture(ability->givesAbility));
}

void AbilityPage::BuySkill() {
    // The points are not compared again here: canLearn already holds that result from
    // ToggleAddSkillsMenu.
    if (Slot() < 0 || !isNew_ || !Present() || !Present()->canLearn) return;
    const std::string name = Present()->name;
    Hero().abilityPoints -= Parser::GetAbilityBase(Catalogue().myAbilities, name)->skill_Price;
    Party().AddAbilitiesToHero(Slot(), {name});
    // AddOrRemove would take away an ability that is already in the bar, hence the test.
    if (!bar->Holds(name)) bar->AddOrRemove(name);      // if there is room
    Spent();
    // This also works out canLearn anew: with 3 points, buying for 2 leaves 1, and another for 2
    // can no longer be learnt.
    Refill();                                           // one may want more of them
}
