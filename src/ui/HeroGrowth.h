#pragma once
#include "platform/Component.h"

class HeroPage;
class Image;

// The pages of the inventory on which the hero on show grows: skills, abilities, spells and traits, and below them the quick bar.
class HeroGrowth : public Component {
    DESCRIBED(HeroGrowth)
    NEEDED(List<Handle<HeroPage>>, pages, newList);     // in this order
    NEEDED(List<Handle<Image>>, tabs, newList);         // likewise
    NEEDED(Handle<Object>, newSkills);                  // marks on the tabs: there are points to spend
    NEEDED(Handle<Object>, newAbilities);
    NEEDED(Handle<Object>, newTraits);
    NEEDED(Handle<Object>, newSpells);                  // or spells that the hero has not looked at yet
    FIELD(Handle<class EntityStats>, learner);          // whose they are
    NEEDED(Handle<Object>, title);                      // of the whole panel

    void ToggleCombatSkills();                                      // or back to the things
    void CycleInventoryTab(int by);                                  // through the things and these pages
    void ToggleSkills() { Open(Skills); }
    void ToggleAbilities() { Open(Abilities); }
    void ToggleSpells() { Open(Spells); }
    void ToggleTraitsMenu() { Open(Traits); }
    void ShowSkill(const std::string& name);            // the card of an ability or a spell that the hero has
    std::string PresentSkill() const;                   // whose card is open
    void Forget() { page_ = Skills; }                   // which page was open: another game begins

    void Update() override;
    void Enabled() override;
    void Disabled() override;                           // with the inventory, which opens with its things

private:
    enum { Skills, Abilities, Spells, Traits };
    void Open(int page);
    int page_ = Skills;
};
