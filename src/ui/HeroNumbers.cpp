#include "ui/UIController.h"
#include "core/HeroBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"

namespace {

using Box = Handle<TextGraphic> UIController::*;
using Number = float EntityStats::*;

// An attribute has the colour of what is done to it.
constexpr struct { Box box; Number total, own, trained; } attributes[] = {
    {&UIController::characterSTRBoxText, &EntityStats::totalSTR, &EntityStats::STR, &EntityStats::enhancedSTR},
    {&UIController::characterAGIBoxText, &EntityStats::totalAGI, &EntityStats::AGI, &EntityStats::enhancedAGI},
    {&UIController::characterMNDBoxText, &EntityStats::totalMND, &EntityStats::MND, &EntityStats::enhancedMND},
    {&UIController::characterSPIBoxText, &EntityStats::totalSPI, &EntityStats::SPI, &EntityStats::enhancedSPI},
    {&UIController::characterRESBoxText, &EntityStats::totalRES, &EntityStats::RES, &EntityStats::enhancedRES},
    {&UIController::characterSPDBoxText, &EntityStats::totalSPD, &EntityStats::SPD, &EntityStats::enhancedSPD},
};

constexpr struct { Box box; Number number; } plainNumbers[] = {
    {&UIController::characterLVLBoxText, &EntityStats::LVL},
    {&UIController::characterArmorRatingBoxText, &EntityStats::armorRating},
    {&UIController::characterToHitBoxText, &EntityStats::toHit},
    {&UIController::characterDodgeBoxText, &EntityStats::dodge},
    {&UIController::characterInitiativeBoxText, &EntityStats::initiative},
    {&UIController::characterMovementRateBoxText, &EntityStats::movementRate},
    {&UIController::characterWillpowerBoxText, &EntityStats::willpower},
    {&UIController::characterReflexBoxText, &EntityStats::reflex},
    {&UIController::characterResistPhysicalBoxText, &EntityStats::resistPhysical},
    {&UIController::characterResistFearBoxText, &EntityStats::resistFear},
    {&UIController::characterResistMindBoxText, &EntityStats::resistMind},
    {&UIController::characterResistMagicBoxText, &EntityStats::resistMagic},
    {&UIController::characterResistEarthBoxText, &EntityStats::resistEarth},
    {&UIController::characterResistFireBoxText, &EntityStats::resistFire},
    {&UIController::characterResistIceBoxText, &EntityStats::resistIce},
    {&UIController::characterResistShockBoxText, &EntityStats::resistShock},
    {&UIController::characterResistPoisonBoxText, &EntityStats::resistPoison},
    {&UIController::characterResistAcidBoxText, &EntityStats::resistAcid},
    {&UIController::characterResistEvilBoxText, &EntityStats::resistEvil},
    {&UIController::characterResistAlterationBoxText, &EntityStats::resistAlteration},
    {&UIController::characterResistSlashingBoxText, &EntityStats::resistSlashing},
    {&UIController::characterResistPiercingBoxText, &EntityStats::resistPiercing},
    {&UIController::characterResistBluntBoxText, &EntityStats::resistBlunt},
};

std::string Colored(float total, float own) {
    const std::string text = NumberText(total);
    return total < own ? "<color=#FF0000>" + text + "</color>" : total > own ? "<color=#00ffffff>" + text + "</color>" : text;
}

void Tell(const Handle<TextGraphic>& box, const std::string& text) { if (box) box->text = text; }
void Fill(const Handle<Slider>& bar, float part) { if (bar) bar->SetValueQuietly(part); }

} // namespace

void UIController::ListIconHolders() {
    const auto add = [this](const Handle<TextGraphic>& box) {
        if (box && box->object.ChildCount() > 0) allIconPositions.Add(box->object.Child(0));
    };
    for (const auto& attribute : attributes) add(this->*attribute.box);
    for (const auto& number : plainNumbers) add(this->*number.box);
    for (const Handle<TextGraphic>& box : {characterTotalDefenseBoxText, characterHPBoxText, characterMPBoxText}) add(box);
}

Handle<EntityStats> UIController::HeroOnShow() const {
    const int slot = currentCharacter ? partyController->partyMembers.IndexOf(currentCharacter) : -1;
    return slot < 0 ? nullptr : partyController->allCharacterStats[slot];
}

void UIController::FillStatBoxes() {
    const Handle<EntityStats> hero = HeroOnShow();
    if (!hero) return;
    Log::Line("Reassessing in FillStatBoxes");
    partyController->AssignWearableItems(*hero);
    hero->CalculateEquipmentBonuses();
    UpdateStatSlider();
    WriteStatBoxes();
}

void UIController::WriteStatBoxes() {
    const Handle<EntityStats> hero = HeroOnShow();
    if (!hero) return;
    Tell(characterNameBoxText, hero->heroBase ? hero->heroBase->ShownName() : hero->displayName);
    WriteNumbers(*hero);
}

void UIController::WriteNumbers(const EntityStats& hero) {
    for (const auto& [box, total, own, trained] : attributes) Tell(this->*box, Colored(hero.*total, hero.*own + hero.*trained));
    for (const auto& [box, number] : plainNumbers) Tell(this->*box, NumberText(hero.*number));
    Tell(characterTotalDefenseBoxText, NumberText(HalfEven(hero.defense)));
    Tell(characterHPBoxText, NumberText(hero.totalHitPoints) + " / " + NumberText(hero.totalMaxHP));
    Tell(characterMPBoxText, NumberText(hero.totalManaPoints) + " / " + NumberText(hero.totalMaxMP));
    Fill(characterHPSlider, hero.totalMaxHP > 0 ? hero.totalHitPoints / hero.totalMaxHP : 0);
    Fill(characterMPSlider, hero.totalMaxMP > 0 ? hero.totalManaPoints / hero.totalMaxMP : 0);
    const Handle<Leveler> leveler = Tracker::ST->leveler;
    if (!leveler) return;
    Tell(characterEXPBoxText, NumberText(HalfEven(hero.experiencePoints)) + " / " + NumberText(leveler->amountToNextLVL(hero.object)));
    Fill(characterEXPSlider, leveler->PercentToNextLVL(hero.object));
}

// ---- Pages

void UIController::ShowNumbers() const {
    Show(charStatsDisplay, statsUp);
    Show(charResistDisplay, resistUp);
}

void UIController::ShowPage(bool isFirst) {
    statsUp = isFirst;
    resistUp = !isFirst;
    for (const Handle<Object>& other : {itemStatsDisplay, markForSaleButton}) Show(other, false);
    ShowNumbers();
    FillStatBoxes();
    duplicateOpen = false;
    if (dupInventorySlots) Show(dupInventorySlots->object.Parent(), false);
    if (!statsLineUp.IsEmpty() && expandButtons.Count() > 2 && statsLineUp.Last()->ChildCount() > 1) statsLineUp.Last()->Child(1)->Get<Image>()->sprite = expandButtons[2];
}

void UIController::ToggleShowStats() { ShowPage(true); }
void UIController::ToggleShowResist() { ShowPage(false); }

void UIController::TriggerLvlTabs() {
    if (!characterStats) return;
    Show(levelUpHighlighter, characterStats->skillPoints + characterStats->abilityPoints + characterStats->traitPoints > 0);
    ShowNewPoints();
}
