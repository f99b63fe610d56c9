#pragma once
#include "platform/Component.h"

class AbilityBase;
class Button;
class EntityStats;
class SkillBase;
class SpellBase;
class TextGraphic;
class TraitBase;

// What the hero on show can do, and what it could learn: a page of the inventory. Points are spent here, and the quick bar of battles is filled.
class HeroGrowth : public Component {
    DESCRIBED(HeroGrowth)
    NEEDED(Handle<Object>, rows);                       // of the list
    NEEDED(Handle<Object>, rowTemplate);
    NEEDED(Handle<TextGraphic>, points);
    NEEDED(Handle<TextGraphic>, nameText);
    NEEDED(Handle<TextGraphic>, stateText);             // its level, or why it cannot be learned
    NEEDED(Handle<TextGraphic>, description);
    NEEDED(Handle<Button>, learnButton);
    NEEDED(Handle<TextGraphic>, learnText);
    NEEDED(Handle<Object>, quickBar);                   // its children are the places

    void Toggle();
    void ShowSkills() { Open(Page::Skills); }
    void ShowAbilities() { Open(Page::Abilities); }
    void ShowSpells() { Open(Page::Spells); }
    void ShowTraits() { Open(Page::Traits); }
    void Choose();                                      // the row that was pressed
    void Learn();
    void PutOnBar();                                    // what is chosen, on the place that was pressed
    void Update() override;                             // another hero may be on show
    void Disabled() override;

private:
    enum class Page { Skills, Abilities, Spells, Traits };
    struct Entry {
        Handle<Object> row;
        std::string name, title, level, state, text, icon, action;
        bool isOwned = false, canLearn = false, fitsBar = false;
    };
    void Open(Page page);
    void Fill();
    void Show(int entry);
    void Add(Entry entry);
    void ListSkills();
    void ListAbilities();
    void ListSpells();
    void ListTraits();
    void ShowBar() const;
    EntityStats& Hero() const;
    int Slot() const;                                   // in the party; -1: none
    std::string Named(const Ref<SkillBase>& skill) const;

    Page page_ = Page::Skills;
    std::vector<Entry> entries_;
    int chosen_ = 0;
    Handle<EntityStats> shown_;
};
