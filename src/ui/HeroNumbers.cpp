/*
 * Writes the numbers of the hero on show into their boxes and bars, and turns between the page of
 * strengths and the page of resistances. FillStatBoxes has the worn things counted and then
 * writes; WriteStatBoxes writes what is already there. Both find the hero through HeroOnShow and
 * do nothing without one. Tables of member pointers tie each box to its number, so that most rows
 * need no code of their own.
 */
#include "ui/Bag.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "ui/UIController.h"

namespace {

using Box = Handle<TextGraphic> Bag::*;
using Number = float EntityStats::*;

// The order has to match heroAttributes, since WriteNumbers walks both with one index; a swapped
// pair would put a number into the wrong box.
constexpr Box attributeBoxes[] = {&Bag::characterSTRBoxText, &Bag::characterAGIBoxText, &Bag::characterMNDBoxText,
                                  &Bag::characterSPIBoxText, &Bag::characterRESBoxText, &Bag::characterSPDBoxText};

// A number that needs no colour, rounding or second half is added here, and is then both written
// and given its icon position.
constexpr struct { Box box; Number number; } plainNumbers[] = {
    {&Bag::characterLVLBoxText, &EntityStats::LVL},
    {&Bag::characterArmorRatingBoxText, &EntityStats::armorRating},
    {&Bag::characterToHitBoxText, &EntityStats::toHit},
    {&Bag::characterDodgeBoxText, &EntityStats::dodge},
    {&Bag::characterInitiativeBoxText, &EntityStats::initiative},
    {&Bag::characterMovementRateBoxText, &EntityStats::movementRate},
    {&Bag::characterWillpowerBoxText, &EntityStats::willpower},
    {&Bag::characterReflexBoxText, &EntityStats::reflex},
    {&Bag::characterResistPhysicalBoxText, &EntityStats::resistPhysical},
    {&Bag::characterResistFearBoxText, &EntityStats::resistFear},
    {&Bag::characterResistMindBoxText, &EntityStats::resistMind},
    {&Bag::characterResistMagicBoxText, &EntityStats::resistMagic},
    {&Bag::characterResistEarthBoxText, &EntityStats::resistEarth},
    {&Bag::characterResistFireBoxText, &EntityStats::resistFire},
    {&Bag::characterResistIceBoxText, &EntityStats::resistIce},
    {&Bag::characterResistShockBoxText, &EntityStats::resistShock},
    {&Bag::characterResistPoisonBoxText, &EntityStats::resistPoison},
    {&Bag::characterResistAcidBoxText, &EntityStats::resistAcid},
    {&Bag::characterResistEvilBoxText, &EntityStats::resistEvil},
    {&Bag::characterResistAlterationBoxText, &EntityStats::resistAlteration},
    {&Bag::characterResistSlashingBoxText, &EntityStats::resistSlashing},
    {&Bag::characterResistPiercingBoxText, &EntityStats::resistPiercing},
    {&Bag::characterResistBluntBoxText, &EntityStats::resistBlunt},
};

// The second value is what the total is measured against. With 12 expected, a total of 9 is red,
// 14 has the other colour, and 12 stays plain.
std::string Colored(float total, float own) {
    const std::string text = NumberText(total);
    return total < own ? "<color=#FF0000>" + text + "</color>" : total > own ? "<color=#00ffffff>" + text + "</color>" : text;
}

// Boxes and bars are optional fields, so one that the panel lacks is passed over.
void Tell(const Handle<TextGraphic>& box, const std::string& text) { if (box) box->text = text; }
void Fill(const Handle<Slider>& bar, float part) { if (bar) bar->SetValueQuietly(part); }

} // namespace

void Bag::ListIconHolders() {
    // Only a box with a child has an icon, and it is the first child that counts. Positions are
    // appended in the order of the tables, and nothing is cleared here, so a second call would add
    // them again.
    const auto add = [this](const Handle<TextGraphic>& box) {
        if (box && box->object.ChildCount() > 0) allIconPositions.Add(box->object.Child(0));
    };
    for (const auto box : attributeBoxes) add(this->*box);
    for (const auto& number : plainNumbers) add(this->*number.box);
    for (const Handle<TextGraphic>& box : {characterTotalDefenseBoxText, characterHPBoxText, characterMPBoxText}) add(box);
}

Handle<EntityStats> Bag::HeroOnShow() const {
    UIController& shown = UI();
    const int slot = shown.currentCharacter ? shown.partyController->partyMembers.IndexOf(shown.currentCharacter) : -1;
    // The two lists of the party run in parallel: a member's slot in one is the slot of its stats
    // in the other. The result is null for nobody, and for someone who is not in the party.
    return slot < 0 ? nullptr : shown.partyController->allCharacterStats[slot];
}

void Bag::FillStatBoxes() {
    const Handle<EntityStats> hero = HeroOnShow();
    if (!hero) return;
    Log::Line("Reassessing in FillStatBoxes");
    Shown().partyController->AssignWearableItems(*hero);
    // The bonuses have to be counted before anything is written, or the boxes would show the
    // numbers from before the last change of equipment.
    hero->CalculateEquipmentBonuses();
    Shown().UpdateStatSlider();
    WriteStatBoxes();
}

void Bag::WriteStatBoxes() {
    const Handle<EntityStats> hero = HeroOnShow();
    if (!hero) return;
    Tell(characterNameBoxText, hero->heroBase ? hero->heroBase->ShownName() : hero->displayName);
    WriteNumbers(*hero);
}

void Bag::WriteNumbers(const EntityStats& hero) {
    for (std::size_t i = 0; i < std::size(heroAttributes); ++i) {       // an attribute has the colour of what is done to it
        const HeroAttribute& a = heroAttributes[i];
        // Points that the hero owns and enhancements both belong to the expected value. With 10 of
        // its own and 2 enhanced, a total of 12 is plain, and only what goes beyond or below that
        // is coloured.
        Tell(this->*attributeBoxes[i], Colored(hero.*a.total, hero.*a.own + hero.*a.enhanced));
    }
    for (const auto& [box, number] : plainNumbers) Tell(this->*box, NumberText(hero.*number));
    Tell(characterTotalDefenseBoxText, NumberText(HalfEven(hero.defense)));
    Tell(characterHPBoxText, NumberText(hero.totalHitPoints) + " / " + NumberText(hero.totalMaxHP));
    Tell(characterMPBoxText, NumberText(hero.totalManaPoints) + " / " + NumberText(hero.totalMaxMP));
    // A maximum of zero gives an empty bar instead of a division by zero; 30 of 40 points fill it
    // to 0.75.
    Fill(characterHPSlider, hero.totalMaxHP > 0 ? hero.totalHitPoints / hero.totalMaxHP : 0);
    Fill(characterMPSlider, hero.totalMaxMP > 0 ? hero.totalManaPoints / hero.totalMaxMP : 0);
    const Handle<Leveler> leveler = Tracker::ST->leveler;
    // Without a leveler the experience box and its bar keep what they showed before.
    if (!leveler) return;
    Tell(characterEXPBoxText, NumberText(HalfEven(hero.experiencePoints)) + " / " + NumberText(leveler->amountToNextLVL(hero.object)));
    Fill(characterEXPSlider, leveler->PercentToNextLVL(hero.object));
}

// ---- Pages

void Bag::ShowNumbers() const {
    Show(charStatsDisplay, statsUp);
    Show(charResistDisplay, resistUp);
}

void Bag::ShowPage(bool isFirst) {
    UIController& shown = UI();
    // The two flags are opposites from here on. They outlast a card that covers the page, and
    // ShowNumbers brings the right one back from them.
    statsUp = isFirst;
    resistUp = !isFirst;
    for (const Handle<Object>& other : {itemStatsDisplay, markForSaleButton}) Show(other, false);
    ShowNumbers();
    FillStatBoxes();
    // The list of duplicates is closed along with its flag, which ShowSheet reads to decide
    // whether this page may be opened at all.
    duplicateOpen = false;
    if (dupInventorySlots) Show(dupInventorySlots->object.Parent(), false);
    // The counts are tested first because the third sprite and the second child are taken by
    // index.
    if (!shown.statsLineUp.IsEmpty() && expandButtons.Count() > 2 && shown.statsLineUp.Last()->ChildCount() > 1) shown.statsLineUp.Last()->Child(1)->Get<Image>()->sprite = expandButtons[2];
}

void Bag::ToggleShowStats() { ShowPage(true); }
void Bag::ToggleShowResist() { ShowPage(false); }

void Bag::TriggerLvlTabs() {
    UIController& shown = UI();
    if (!shown.characterStats) return;
    // Points of any one of the three kinds are enough to light the mark.
    Show(levelUpHighlighter, shown.characterStats->skillPoints + shown.characterStats->abilityPoints + shown.characterStats->traitPoints > 0);
    shown.ShowNewPoints();
}
