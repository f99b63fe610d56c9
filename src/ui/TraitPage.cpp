/*
 * Lists a hero's traits, or those that can be learned, and trades trait points for new ones.
 * ListFor turns each trait into a card and settles there whether it can be learned, with Obstacle
 * giving the reason against it. Chosen shows that verdict on the button and in the state text, and
 * BuySkill relies on the same canLearn before it takes a point.
 */
#include "combat/FeatController.h"
#include "core/GFLookups.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "ui/HeroPages.h"

using LocalizationHelper::Say;

DESCRIBE(TraitPage, BuySkill, ShowOwn, ShowNew);

using Words = LocalizationHelper::TraitTextType;
static std::string Text(const Ref<TraitBase>& trait, Words which) { return LocalizationHelper::GetTraitInfo(trait, which, "Skills_Main"); }

// The monsters that it is learned from, by their name
static std::string TeacherOf(const TraitBase& trait) {
    // Without such a template the bare lockedByMonster is looked up as the name instead.
    const Handle<Object> teacher = Content::Template("Prefabs/Monsters/" + trait.lockedByMonster + "_1-1");
    return LocalizationHelper::GetEntityNames(teacher ? teacher->Get<EntityStats>()->displayName : trait.lockedByMonster, "EntityNames_Main");
}

// Gives only the first obstacle, in the order kind, study, strength; an empty text means none.
// Trait points are not looked at here, ListFor adds that test.
std::string TraitPage::Obstacle(const TraitBase& trait, const EntityStats& hero) {
    if (hero.isAnimal ? trait.usableOnlyByHumanoids : trait.usableOnlyByAnimals) return Say(hero.isAnimal ? "Not for animals" : "For animals only");
    const List<std::string>& freed = Progress().traitsUnlocked;
    // A trait that the hero already has needs no study, however it is locked.
    const bool isOwned = Parser::FindTrait(hero.skillsHolder->myTraits, trait.actualName);
    if (!isOwned && GF::IsTraitLocked(trait, true) && !(freed && freed.Contains(trait.actualName))) return Say("Study first") + ": " + TeacherOf(trait);
    return hero.totalSTR < float(trait.strReq) ? Say("Strength") + ": " + NumberText(trait.strReq) : "";
}

void TraitPage::ListFor(EntityStats& hero) {
    NotePoints("Trait Points", hero.traitPoints, &HeroBase::sawTraitPoints);
    const List<Ref<TraitBase>>& own = hero.skillsHolder->myTraits;
    for (const Ref<TraitBase>& trait : isNew_ ? GF::SortTraitListByName(Catalogue().myTraits, true, hero) : own) {
        if (isNew_ && !trait->individualTrait) continue;
        // Stays false on the page of the hero's own traits, so Obstacle is asked there as well,
        // and a trait whose strength the hero no longer reaches says so in its note.
        const bool isOwned = isNew_ && Parser::FindTrait(own, trait->actualName);
        const std::string obstacle = isOwned ? "" : Obstacle(*trait, hero), detail = Text(trait, Words::Detail);
        // A card is bright when nothing but points may be lacking, and canLearn asks for a point
        // too: with 0 points an open trait is bright but cannot be bought.
        Add({.name = trait->actualName, .title = isOwned ? "<color=#73CFFF>" + Text(trait, Words::DisplayName) + "</color>" : Text(trait, Words::DisplayName),
             .level = isNew_ && !isOwned ? "1" : "", .text = Text(trait, Words::Info) + (detail.empty() ? "" : "\n" + detail),
             .icon = SkillPicture(trait->iconName.empty() ? trait->actualName : trait->iconName), .isBright = obstacle.empty() && !isOwned,
             .canLearn = isNew_ && !isOwned && obstacle.empty() && hero.traitPoints > 0,
             .note = isOwned ? Say("Known") : obstacle.empty() ? "" : "<color=#ff9a80>" + obstacle + "</color>"});
    }
}

void TraitPage::Chosen(const Entry& card) {
    OfferAct("Learn", isNew_ && card.isBright, card.canLearn);
    // The "1" is the price, and has to agree with the single point that BuySkill takes.
    stateText->text = card.note.empty() && isNew_ && Present() ? Fact(Say("Trait Points"), "1") : card.note;
}

void TraitPage::BuySkill() {
    if (Slot() < 0 || !isNew_ || !Present() || !Present()->canLearn) return;
    // A copy, because ShowOwn still needs the name after the hero's traits and the page have
    // changed.
    const std::string name = Present()->name;
    EntityStats& hero = Hero();
    --hero.traitPoints;
    Party().AddTraitsToHero(Slot(), {name});
    hero.Get<FeatController>()->CatchUp();
    Spent();
    HeroPage::ShowOwn(name);
}
