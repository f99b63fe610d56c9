#include "ui/HeroGrowth.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "magic/FieldMagic.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(HeroGrowth, Toggle, ShowSkills, ShowAbilities, ShowSpells, ShowTraits, Learn, PutOnBar);

static const SkillsHolder& Catalogue() { return *Tracker::ST->database->defaultSkillsHolder; }

EntityStats& HeroGrowth::Hero() const { return *Shown().characterStats; }
int HeroGrowth::Slot() const { return Shown().characterStats ? Party().allCharacterStats.IndexOf(Shown().characterStats) : -1; }
std::string HeroGrowth::Named(const Ref<SkillBase>& skill) const { return LocalizationHelper::GetSkillInfo(skill, LocalizationHelper::SkillTextType::Text, "Skills_Main"); }

// ---- Opening

void HeroGrowth::Toggle() {
    object.SetActive(!object.IsActive());
    if (object.IsActive()) Open(page_);
}

static bool IsCasting() {
    if (!Tracker::ST) return false;                                 // the game ends
    const Handle<SpellDetails> spells = Tracker::ST->spellDetails;
    return spells && spells->castingSpell;
}

void HeroGrowth::Disabled() {                                       // with the inventory
    if (IsCasting()) Tracker::ST->spellDetails->CancelSpellsCasting();
    object.SetActive(false);
}

void HeroGrowth::Open(Page page) {
    if (IsCasting()) Tracker::ST->spellDetails->CancelSpellsCasting();
    page_ = page;
    chosen_ = 0;
    Fill();
}

bool HeroGrowth::IsStale() const { return shown_ != Shown().characterStats || isCasting_ != IsCasting() || ListPage::IsStale(); }

void HeroGrowth::Gather() {
    shown_ = Shown().characterStats;
    isCasting_ = IsCasting();
    if (Slot() < 0) return;
    switch (page_) {
        case Page::Skills: ListSkills(); break;
        case Page::Abilities: ListAbilities(); break;
        case Page::Spells: ListSpells(); break;
        case Page::Traits: ListTraits(); break;
    }
    ShowBar();
}

// ---- What there is

void HeroGrowth::ListSkills() {
    EntityStats& hero = Hero();
    points->text = Say("Skill Points") + ": " + NumberText(hero.skillPoints);
    for (const Ref<SkillBase>& skill : hero.skillsHolder->mySkills) {
        const int missing = Tracker::ST->leveler->PointsToNextLevel(hero, *skill, int(skill->skill_Lvl));
        const bool isOwned = skill->doIHaveThisSkill;
        Add({.name = skill->skillName, .title = Named(skill), .level = isOwned ? NumberText(HalfEven(skill->skill_Lvl)) : "",
             .state = isOwned ? Say("Next level") + ": " + NumberText(missing) : Say("Not learned"),
             .text = LocalizationHelper::GetSkillInfo(skill, LocalizationHelper::SkillTextType::Description, "Skills_Main"), .action = "Raise", .icon = SkillPicture(skill->skillName),
             .isBright = isOwned, .canLearn = isOwned && hero.skillPoints > 0});
    }
}

// Its own first, then what it could learn.
void HeroGrowth::ListAbilities() {
    EntityStats& hero = Hero();
    points->text = Say("Ability Points") + ": " + NumberText(hero.abilityPoints);
    const List<Ref<AbilityBase>>& own = hero.skillsHolder->myAbilities;
    const auto add = [&](const Ref<AbilityBase>& ability, bool isOwned) {
        const bool isTaught = isOwned || (ability->lockedBy.empty() || Parser::FindAbility(own, ability->lockedBy));
        std::string state = isOwned ? Say("Mastery") + ": " + NumberText(HalfEven(ability->mastery * 100)) + "%" : Say("Price") + ": " + NumberText(ability->skill_Price);
        if (!isTaught) state = Say("Needs") + " " + Named(Parser::GetAbilityBase(Catalogue().myAbilities, ability->lockedBy));
        Add({.name = ability->skillName, .title = Named(ability), .level = isOwned ? NumberText(HalfEven(ability->skill_Lvl)) : "", .state = state,
             .text = LocalizationHelper::GetSkillInfo(ability, LocalizationHelper::SkillTextType::Description, "Skills_Main"), .action = "Learn", .icon = SkillPicture(ability->skillName), .isBright = isOwned,
             .canLearn = !isOwned && isTaught && hero.abilityPoints >= ability->skill_Price, .fitsBar = isOwned && ability->quickSlottable});
    };
    for (const Ref<AbilityBase>& ability : own) if (ability->doIHaveThisSkill) add(ability, true);
    for (const std::string& name : Variables().upgradeAbilities) {
        const Ref<AbilityBase> ability = Parser::GetAbilityBase(Catalogue().myAbilities, name);
        if (!ability || Parser::FindAbility(own, name)) continue;
        if (hero.isAnimal ? ability->pickableOnlyByHumanoids : ability->pickableOnlyByAnimals) continue;
        add(ability, false);
    }
}

// They come from books, and stay once they are learned.
void HeroGrowth::ListSpells() {
    const EntityStats& hero = Hero();
    points->text = Say("Mana") + ": " + NumberText(HalfEven(hero.totalManaPoints));
    for (const Ref<SpellBase>& spell : hero.skillsHolder->mySpells) {
        const bool isReady = spell->isLearned || spell->inSpellBook;
        const bool worksHere = isReady && !Scene().inCombat && FieldMagic::Has(spell->skillName);
        const std::string learned = NumberText(HalfEven(std::min(spell->percentLearned, 1.f) * 100)) + "%";
        Add({.name = spell->skillName, .title = Named(spell), .level = NumberText(HalfEven(spell->skill_Lvl + float(spell->bonusLevels))),
             .state = spell->isLearned ? Say("Learned") : (isReady ? Say("From a book") + ", " : "") + Say("Learned") + " " + learned,
             .text = LocalizationHelper::GetSkillInfo(spell, LocalizationHelper::SkillTextType::Description, "Skills_Main"),
             .action = !worksHere ? "" : isCasting_ ? "Cancel" : "Cast", .icon = SkillPicture(spell->skillName), .isBright = isReady, .canLearn = worksHere, .fitsBar = isReady && spell->quickSlottable});
    }
}

void HeroGrowth::ListTraits() {
    const EntityStats& hero = Hero();
    points->text = Say("Trait Points") + ": " + NumberText(hero.traitPoints);
    const List<Ref<TraitBase>>& own = hero.skillsHolder->myTraits;
    const auto add = [&](const Ref<TraitBase>& trait, bool isOwned) {
        const bool isStrongEnough = hero.totalSTR >= float(trait->strReq);
        Add({.name = trait->actualName, .title = LocalizationHelper::GetTraitInfo(trait, LocalizationHelper::TraitTextType::DisplayName, "Skills_Main"),
             .state = isOwned ? "" : isStrongEnough ? Say("Price") + ": 1" : Say("Strength") + " " + NumberText(trait->strReq),
             .text = LocalizationHelper::GetTraitInfo(trait, LocalizationHelper::TraitTextType::Info, "Skills_Main"), .action = "Learn",
             .icon = SkillPicture(trait->iconName.empty() ? trait->actualName : trait->iconName), .isBright = isOwned, .canLearn = !isOwned && isStrongEnough && hero.traitPoints > 0});
    };
    for (const Ref<TraitBase>& trait : own) add(trait, true);
    const Ref<VariableBase> variables = Variables().myVariables;
    for (const Ref<TraitBase>& trait : Catalogue().myTraits) {
        const bool isFree = trait->unlocked || trait->lockedByMonster.empty() || (variables->traitsUnlocked && variables->traitsUnlocked.Contains(trait->actualName));
        if (!isFree || !trait->individualTrait || Parser::FindTrait(own, trait->actualName) || (hero.isAnimal ? trait->usableOnlyByHumanoids : trait->usableOnlyByAnimals)) continue;
        add(trait, false);
    }
}

// ---- Learning

void HeroGrowth::Chosen(const Entry& card) {
    learnButton->object.SetActive(!card.action.empty() && (page_ == Page::Skills || page_ == Page::Spells || !card.isBright));
    learnButton->interactable = card.canLearn;
    learnText->text = card.action.empty() ? "" : Say(card.action.c_str());
}

void HeroGrowth::Learn() {
    if (Slot() < 0 || !Present() || !Present()->canLearn) return;
    const std::string name = Present()->name;
    if (page_ == Page::Spells) return Cast(name);
    EntityStats& hero = Hero();
    if (page_ == Page::Skills) {                                    // as much as the next level needs, or all that is left
        for (const Ref<SkillBase>& skill : hero.skillsHolder->mySkills) {
            if (skill->skillName != name) continue;
            const int spent = std::min(std::max(Tracker::ST->leveler->PointsToNextLevel(hero, *skill, int(skill->skill_Lvl)), 1), hero.skillPoints);
            hero.skillPoints -= spent;
            skill->skill_Progress += float(spent);
            Tracker::ST->leveler->SetSkillLvl(hero, hero.object, *skill);
        }
    } else if (page_ == Page::Abilities) {
        hero.abilityPoints -= Parser::GetAbilityBase(Catalogue().myAbilities, name)->skill_Price;
        Party().AddAbilitiesToHero(Slot(), {name});
        const Ref<AbilityBase> ability = Parser::GetAbilityBase(hero.skillsHolder->myAbilities, name);
        ability->doIHaveThisSkill = true;
        const int free = hero.myQuickChoices.IndexOf("Blank");
        if (free >= 0 && ability->quickSlottable) hero.myQuickChoices[free] = name;
    } else if (page_ == Page::Traits) {
        --hero.traitPoints;
        Party().AddTraitsToHero(Slot(), {name});
        if (const Handle<FeatController> feats = hero.Get<FeatController>()) for (const char* moment : {"oneTime", "onItemChange", "moonRiseFall", "dayNightChange"}) feats->RunTraits(moment, "SendMessage");
    }
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.menuSounds, 52);
    Shown().TriggerLvlTabs();
    Fill();
    for (std::size_t i = 0; i < entries_.size(); ++i) if (entries_[i].name == name) Show(int(i));
}

void HeroGrowth::Cast(const std::string& name) const {
    SpellDetails& spells = *Tracker::ST->spellDetails;
    if (spells.castingSpell) return spells.CancelSpellsCasting();
    spells.casterStats = Hero();
    spells.thisSpell = Parser::GetSpellBase(Hero().skillsHolder->mySpells, name);
    spells.SpellOutOfCombat();
}

// ---- The quick bar

void HeroGrowth::ShowBar() const {
    const List<std::string>& choices = Hero().myQuickChoices;
    for (int i = 0; i < quickBar->ChildCount(); ++i)
        if (const Ref<Sprite> icon = Content::Load<Sprite>("Abilities/" + (i < choices.Count() ? choices[i] : "Blank"))) quickBar->Child(i)->Child("Icon")->Get<Image>()->sprite = icon;
}

void HeroGrowth::PutOnBar() {
    const Handle<Object> place = Interface::Selected();
    if (!place || Slot() < 0 || place->Parent() != quickBar) return;
    const List<std::string>& choices = Hero().myQuickChoices;
    const int number = std::atoi(place->name.c_str() + std::string_view("Place_").size());
    if (number < 0 || number >= choices.Count()) return;
    const bool fits = Present() && Present()->fitsBar;
    const std::string name = fits ? Present()->name : "Blank";
    if (const int before = choices.IndexOf(name); fits && before >= 0) choices[before] = choices[number];        // both change places
    choices[number] = name;
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.menuSounds, 31, 0.25f);
    ShowBar();
}
