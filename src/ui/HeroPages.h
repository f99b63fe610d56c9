#pragma once
#include "ui/ListPage.h"

class AbilityBase;
class Button;
class EntityStats;
class HeroBase;
class SkillBar;
class SkillBase;
class SkillsHolder;
class SpellBase;
class TraitBase;

// A page about the hero on show: what it can do, and on some of them what it could learn.
class HeroPage : public ListPage {
    DESCRIBED(HeroPage, ListPage)
    NEEDED(Handle<TextGraphic>, points);                // still to be spent
    NEEDED(Handle<Button>, actButton);                  // learns what is chosen, or casts it
    NEEDED(Handle<TextGraphic>, actText);
    FIELD(Handle<Image>, ownTab);                       // turn between the two lists
    FIELD(Handle<Image>, newTab);

    void ShowOwn() { Turn(false); }
    void ShowNew() { Turn(true); }
    bool ShowOwn(const std::string& skill);             // false: it is not here
    void Forget() override;
    std::string PresentSkill() const { return Present() ? Present()->name : ""; }

protected:
    void Gather() final;
    bool IsStale() const override;                      // another hero is on show
    virtual void ListFor(EntityStats& hero) = 0;
    void Turn(bool isNew);
    void OfferAct(const char* english, bool isThere, bool isReady);
    void NotePoints(const char* english, int amount, bool HeroBase::*areSeen);
    void Spent();                                       // points, for good: it is heard, and marks go
    std::string MissingPoints(const SkillBase& skill) const;    // of progress, until the next level
    static EntityStats& Hero();
    static int Slot();                                  // in the party; -1: none
    static std::string Named(const Ref<SkillBase>& skill);
    static std::string About(const Ref<SkillBase>& skill);
    static std::string Fact(const std::string& name, const std::string& value);

    bool isNew_ = false;                                // the second list

private:
    Handle<EntityStats> shown_;
};

// Points raise a skill: some of them, or as many as its next level needs. Nothing is spent before it is confirmed.
class SkillPage : public HeroPage {
    DESCRIBED(SkillPage, HeroPage)
    NEEDED(Handle<Object>, increaseSkillMenuGroup);     // chooses how many
    NEEDED(Handle<TextGraphic>, skillAmountDisplayBox);
    NEEDED(Handle<TextGraphic>, skillIncreaseTextBox);  // the level that they would give
    NEEDED(Handle<Element>, skillIncreaseBar);          // and how much of the next one
    NEEDED(Handle<Button>, confirmButton);

    void ChangeSkillAmountToImpliment(int by);
    void IncreaseSelectedSkill();                       // by the chosen amount
    void AddEntireSkillLevel();

private:
    void ListFor(EntityStats& hero) override;
    void Chosen(const Entry& card) override;
    void Describe(const SkillBase& skill);
    void UpdateSelectedSkillDisplay();
    void Spend(int amount);
    Ref<SkillBase> Picked() const;
    int amount_ = 0;
};

// What is done in battles. It may stand on the quick bar, and be used at a lower level than was learned, which costs less mana.
class DeedPage : public HeroPage {
    DESCRIBED(DeedPage, HeroPage)
    NEEDED(Handle<SkillBar>, bar);
    NEEDED(Handle<Button>, barButton);
    NEEDED(Handle<TextGraphic>, barText);
    NEEDED(Handle<Object>, spellLevelSetup);
    NEEDED(Handle<TextGraphic>, spellLevelDisplayText);

    void PlaceSkillInQuickBar();                        // or takes it off
    void ChangeCastLevel(int by);

protected:
    void OfferUse(const Ref<AbilityBase>& deed, bool isUsable);
    virtual Ref<AbilityBase> Find(const std::string& name) const = 0;
    virtual int HighestLevel(const AbilityBase& deed) const = 0;        // at which it could be used
};

class AbilityPage : public DeedPage {
    DESCRIBED(AbilityPage, DeedPage)
    void BuySkill();

private:
    void ListFor(EntityStats& hero) override;
    void Chosen(const Entry& card) override;
    Ref<AbilityBase> Find(const std::string& name) const override;
    int HighestLevel(const AbilityBase& deed) const override;
    void ListTalent(const EntityStats& hero);
    void ListOwn(EntityStats& hero);
    void ToggleAddSkillsMenu(const EntityStats& hero);
    void Describe(const Ref<AbilityBase>& ability);
    void DescribeNew(const Ref<AbilityBase>& ability);
};

// Spells come from books, and stay once they are learned. Some also work outside battles.
class SpellPage : public DeedPage {
    DESCRIBED(SpellPage, DeedPage)
    void Cast();                                        // a second press gives it up
    void Disabled() override;

private:
    void ListFor(EntityStats& hero) override;
    void Chosen(const Entry& card) override;
    bool IsStale() const override;
    Ref<AbilityBase> Find(const std::string& name) const override;
    int HighestLevel(const AbilityBase& deed) const override;
    static std::string NoteOn(const SpellBase& spell, const EntityStats& hero);
    static std::string StateOf(const SpellBase& spell, const EntityStats& hero);
    void Describe(const Ref<SpellBase>& spell);
    bool isCasting_ = false;                            // as the page shows it
};

class TraitPage : public HeroPage {
    DESCRIBED(TraitPage, HeroPage)
    void BuySkill();

private:
    void ListFor(EntityStats& hero) override;
    void Chosen(const Entry& card) override;
    static std::string Obstacle(const TraitBase& trait, const EntityStats& hero);      // why the hero cannot have it; empty: it can
};
