#pragma once
#include "ui/SkillList.h"

class Dropdown;
class Image;
class Slider;
class Sprite;
class TextGraphic;

// What the interface shows in a battle only, and the buttons of the hero whose turn it is.
class BattleControls : public SkillList {
    DESCRIBED(BattleControls, SkillList)
    FIELD(Handle<Object>, skipTurnButton);
    FIELD(Handle<Image>, skipTurnImage);
    FIELD(Ref<Sprite>, skipTurnNormal);
    FIELD(Ref<Sprite>, skipTurnHighlighted);
    FIELD(Handle<Object>, delayTurnButton);
    FIELD(Handle<Object>, fleeButton);              // at the edge of the field
    FIELD(Handle<Object>, autoTurnButton);
    FIELD(Handle<Object>, combatSummonButton);      // calls in another hero
    FIELD(Handle<Object>, movementDisplay);
    FIELD(Handle<TextGraphic>, movementNumDisplay); // steps left
    FIELD(Handle<Object>, actionPanel);             // tells what the next press does
    FIELD(Handle<TextGraphic>, actionPanelText);
    FIELD(Handle<Object>, gridButton);
    FIELD(Handle<Object>, gridObject);              // the lines between the tiles
    FIELD(Handle<Object>, turnOrderHolder);         // portraits in the order of their turns, behind its first child
    FIELD(Handle<Object>, turnOrderFrame);          // to be copied for each
    FIELD(Handle<Object>, cascadingEnemiesHolder);  // the fallen, among the results
    FIELD(List<Handle<Object>>, combatQuickButtons, newList);
    FIELD(Handle<Object>, firstEnemy);
    FIELD(Handle<Object>, middleTile);              // the mark on which a pad begins

    // Bars of life over the enemies. Each has the place of its combatant in CombatCycler::statSliderCC.
    FIELD(Handle<Object>, combatStatSlider);        // to be copied; its fourth child has the numbers
    FIELD(Handle<Object>, combatStatSlidersGroup);
    FIELD(List<Handle<Slider>>, combatStatSliders, newList);
    FIELD(List<int>, allEntitiesID, newList);
    FIELD(float, windowAdjustment, 1);

    // Of the way there, and hidden meanwhile
    FIELD(List<Handle<Object>>, levelUpTabs, newList);
    FIELD(Handle<Object>, campCenter);
    FIELD(Handle<Object>, musicParticles);

    // While anybody walks, attacks or casts, turns do not end.
    void SkipTurnProxy();
    void DelayTurnProxy();
    void FleeProxy();
    void AutoProxy();
    void FlipCharProxy();
    void SummonHeroProxy(const std::string& heroName);
    void ToggleCombatGrid();
    void SetSliderColor(Handle<Slider> thisSlider, Color newColor);
    Routine SplitLoadingScreen();                   // opens like a gate

    // A menu covers them: those that were seen come back after it.
    FIELD(List<Handle<Object>>, buttonMenuToggles, newList);
    void FillToggleCombatButtons();
    void EmptyToggleCombatButtons();

    // The spell cast last, among the leader's actions
    void SetLastSpellSprite();
    Routine SetLastSpellSpriteIE(Handle<Dropdown> thisDropdown);    // while the list is open

private:
    bool IsBusy() const;
};
