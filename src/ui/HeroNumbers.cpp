#include "ui/HeroNumbers.h"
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
#include "ui/UIController.h"

DESCRIBE(HeroNumbers, ToggleShowStats, ToggleShowResist);

namespace {

using Box = Handle<TextGraphic> HeroNumbers::*;
using Number = float EntityStats::*;

// An attribute has the colour of what is done to it.
constexpr struct { Box box; Number total, own, trained; } attributes[] = {
    {&HeroNumbers::characterSTRBoxText, &EntityStats::totalSTR, &EntityStats::STR, &EntityStats::enhancedSTR},
    {&HeroNumbers::characterAGIBoxText, &EntityStats::totalAGI, &EntityStats::AGI, &EntityStats::enhancedAGI},
    {&HeroNumbers::characterMNDBoxText, &EntityStats::totalMND, &EntityStats::MND, &EntityStats::enhancedMND},
    {&HeroNumbers::characterSPIBoxText, &EntityStats::totalSPI, &EntityStats::SPI, &EntityStats::enhancedSPI},
    {&HeroNumbers::characterRESBoxText, &EntityStats::totalRES, &EntityStats::RES, &EntityStats::enhancedRES},
    {&HeroNumbers::characterSPDBoxText, &EntityStats::totalSPD, &EntityStats::SPD, &EntityStats::enhancedSPD},
};

constexpr struct { Box box; Number number; } plainNumbers[] = {
    {&HeroNumbers::characterLVLBoxText, &EntityStats::LVL},
    {&HeroNumbers::characterArmorRatingBoxText, &EntityStats::armorRating},
    {&HeroNumbers::characterToHitBoxText, &EntityStats::toHit},
    {&HeroNumbers::characterDodgeBoxText, &EntityStats::dodge},
    {&HeroNumbers::characterInitiativeBoxText, &EntityStats::initiative},
    {&HeroNumbers::characterMovementRateBoxText, &EntityStats::movementRate},
    {&HeroNumbers::characterWillpowerBoxText, &EntityStats::willpower},
    {&HeroNumbers::characterReflexBoxText, &EntityStats::reflex},
    {&HeroNumbers::characterResistPhysicalBoxText, &EntityStats::resistPhysical},
    {&HeroNumbers::characterResistFearBoxText, &EntityStats::resistFear},
    {&HeroNumbers::characterResistMindBoxText, &EntityStats::resistMind},
    {&HeroNumbers::characterResistMagicBoxText, &EntityStats::resistMagic},
    {&HeroNumbers::characterResistEarthBoxText, &EntityStats::resistEarth},
    {&HeroNumbers::characterResistFireBoxText, &EntityStats::resistFire},
    {&HeroNumbers::characterResistIceBoxText, &EntityStats::resistIce},
    {&HeroNumbers::characterResistShockBoxText, &EntityStats::resistShock},
    {&HeroNumbers::characterResistPoisonBoxText, &EntityStats::resistPoison},
    {&HeroNumbers::characterResistAcidBoxText, &EntityStats::resistAcid},
    {&HeroNumbers::characterResistEvilBoxText, &EntityStats::resistEvil},
    {&HeroNumbers::characterResistAlterationBoxText, &EntityStats::resistAlteration},
    {&HeroNumbers::characterResistSlashingBoxText, &EntityStats::resistSlashing},
    {&HeroNumbers::characterResistPiercingBoxText, &EntityStats::resistPiercing},
    {&HeroNumbers::characterResistBluntBoxText, &EntityStats::resistBlunt},
};

std::string Colored(float total, float own) {
    const std::string text = NumberText(total);
    return total < own ? "<color=#FF0000>" + text + "</color>" : total > own ? "<color=#00ffffff>" + text + "</color>" : text;
}

void Tell(const Handle<TextGraphic>& box, const std::string& text) { if (box) box->text = text; }
void Fill(const Handle<Slider>& bar, float part) { if (bar) bar->SetValueQuietly(part); }

} // namespace

void HeroNumbers::FillStatBoxes() {
    const int slot = currentCharacter ? partyController->partyMembers.IndexOf(currentCharacter) : -1;
    if (slot < 0) return;
    Log::Line("Reassessing in FillStatBoxes");
    EntityStats& hero = *partyController->allCharacterStats[slot];
    partyController->AssignWearableItems(hero);
    hero.CalculateEquipmentBonuses();
    UpdateStatSlider();
    Tell(characterNameBoxText, hero.heroBase ? hero.heroBase->renamedName : hero.displayName);
    WriteNumbers(hero);
}

void HeroNumbers::WriteNumbers(const EntityStats& hero) {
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

void HeroNumbers::ShowNumbers() const {
    Show(charStatsDisplay, statsUp);
    Show(charResistDisplay, resistUp);
}

void HeroNumbers::ShowPage(bool isFirst) {
    statsUp = isFirst;
    resistUp = !isFirst;
    for (const Handle<Object>& other : {skillSelectionMenu, itemStatsDisplay, markForSaleButton}) Show(other, false);
    ShowNumbers();
    FillStatBoxes();
    duplicateOpen = false;
    if (dupInventorySlots) Show(dupInventorySlots->object.Parent(), false);
    if (!statsLineUp.IsEmpty() && expandButtons.Count() > 2 && statsLineUp.Last()->ChildCount() > 1) statsLineUp.Last()->Child(1)->Get<Image>()->sprite = expandButtons[2];
}

void HeroNumbers::ToggleShowStats() {
    Whole().EmtpySkillLocks();
    ShowPage(true);
}
void HeroNumbers::ToggleShowResist() { ShowPage(false); }

void HeroNumbers::TriggerLvlTabs() {
    if (!characterStats) return;
    const auto mark = [&](int tab, int points) { if (tab < statsLineUp.Count() && statsLineUp[tab]->ChildCount() > 0) Show(statsLineUp[tab]->Child(0), points > 0); };
    mark(6, characterStats->traitPoints);
    mark(3, characterStats->abilityPoints);
    ShowNewPoints();
}
