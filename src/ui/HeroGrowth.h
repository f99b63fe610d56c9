#pragma once
#include "ui/ListPage.h"

class Button;
class EntityStats;
class SkillBase;

// What the hero on show can do, and what it could learn: a page of the inventory. Points are spent here, and the quick bar of battles is filled.
class HeroGrowth : public ListPage {
    DESCRIBED(HeroGrowth, ListPage)
    NEEDED(Handle<TextGraphic>, points);
    NEEDED(Handle<Button>, learnButton);
    NEEDED(Handle<TextGraphic>, learnText);
    NEEDED(Handle<Object>, quickBar);                   // its children are the places

    void Toggle();
    void ShowSkills() { Open(Page::Skills); }
    void ShowAbilities() { Open(Page::Abilities); }
    void ShowSpells() { Open(Page::Spells); }
    void ShowTraits() { Open(Page::Traits); }
    void Learn();
    void PutOnBar();                                    // what is chosen, on the place that was pressed
    void Disabled() override;

private:
    enum class Page { Skills, Abilities, Spells, Traits };
    void Open(Page page);
    void Gather() override;
    void Chosen(const Entry& card) override;
    bool IsStale() const override;                      // another hero is on show
    void ListSkills();
    void ListAbilities();
    void ListSpells();
    void ListTraits();
    void Cast(const std::string& name) const;           // outside battles; a second press gives it up
    void ShowBar() const;
    EntityStats& Hero() const;
    int Slot() const;                                   // in the party; -1: none
    std::string Named(const Ref<SkillBase>& skill) const;

    Page page_ = Page::Skills;
    Handle<EntityStats> shown_;
    bool isCasting_ = false;                            // as the page shows it
};
