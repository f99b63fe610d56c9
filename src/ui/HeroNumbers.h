#pragma once
#include "ui/ItemUse.h"

class Slider;

// The numbers of the hero on show, beside its things: its strengths on one page, what it withstands on the other. The card of an
// item takes their place.
class HeroNumbers : public ItemUse {
    DESCRIBED(HeroNumbers, ItemUse)
    FIELD(bool, statsUp, true);                             // which page
    FIELD(bool, resistUp);
    FIELD(Handle<TextGraphic>, characterLVLBoxText);
    FIELD(Handle<TextGraphic>, characterEXPBoxText);        FIELD(Handle<Slider>, characterEXPSlider);
    FIELD(Handle<Slider>, characterHPSlider);               FIELD(Handle<Slider>, characterMPSlider);
    FIELD(Handle<TextGraphic>, characterResistMindBoxText);
    FIELD(Handle<TextGraphic>, characterResistEvilBoxText);
    FIELD(Handle<TextGraphic>, characterResistAlterationBoxText);

    void FillStatBoxes();                                   // counts what the hero wears anew, and writes all numbers
    void ToggleShowStats();                                 // the first page, alone
    void ToggleShowResist();                                // the second
    void ShowNumbers() const;                               // the present one, unless something else stands there
    void TriggerLvlTabs();                                  // marks of new points to spend

private:
    void ShowPage(bool isFirst);
    void WriteNumbers(const EntityStats& hero);
};
