#pragma once
#include "platform/Component.h"

// What the party may use at once on the field, laid out over it while the world waits: spells beside the portraits of those who know
// them, or things of the shared inventory. The buttons stand in UIController::skillAbilitySpellButtonHolder.
class PickList : public Component {
    DESCRIBED(PickList)
    NEEDED(Handle<Object>, spellButton);            // to be copied: its first child marks what is too hard
    NEEDED(Handle<Object>, itemButton);             // its first child tells how many there are
    NEEDED(Handle<Object>, fieldShade);             // lies over the field and takes its presses: nobody begins a talk in standing time

    void ShowSpells();
    void ShowItems();                               // in a battle, a second call gives the choice up
    void Close();
    bool IsOpen() const { return isOpen_; }

    void Cast();                                    // the spell that was pressed
    void Update() override;

private:
    void Open();
    void Finish(const char* whyEmpty);
    void AddSpells(int slot);
    bool isOpen_ = false;
};
