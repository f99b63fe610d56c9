#pragma once
#include "platform/Component.h"
#include "platform/World.h"
#include <functional>

class AbilityBase;
class CombatCycler;
class EntityStats;
class Image;
class QuickSlotButton;
class Slider;
class Sprite;
class TextGraphic;
class TutorialObject;

// What the interface shows in a battle only: the buttons of the hero whose turn it is, the order of the turns, bars of life, and the way
// out. It stands beside the UIController.
class BattleControls : public Component {
    DESCRIBED(BattleControls)

    // ---- BattleControls.cpp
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
    NEEDED(Handle<TextGraphic>, actionPanelText);
    FIELD(Handle<Object>, gridButton);
    FIELD(Handle<Object>, gridObject);              // the lines between the tiles
    NEEDED(Handle<Object>, turnOrderHolder);        // portraits in the order of their turns, behind its first child
    FIELD(Handle<Object>, turnOrderFrame);          // to be copied for each
    FIELD(Handle<Object>, cascadingEnemiesHolder);  // the fallen, among the results
    FIELD(List<Handle<Object>>, combatQuickButtons, newList);

    // Bars of life over the enemies. Each has the place of its combatant in CombatCycler::statSliderCC.
    FIELD(Handle<Object>, combatStatSlider);        // to be copied; its fourth child has the numbers
    FIELD(Handle<Object>, combatStatSlidersGroup);
    FIELD(List<Handle<Slider>>, combatStatSliders, newList);
    FIELD(List<int>, allEntitiesID, newList);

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
    void Clear();                                   // another game begins

    // ---- SkillList.cpp
    // All that the hero whose turn it is could do, laid out over the field: spells first, then abilities.
    FIELD(Handle<Object>, spellButton);             // the second child marks spells that are too hard
    FIELD(float, spellAbilityButtonScale, 1);

    void GenerateSpellsAbilitiesCombat();           // opens the list, or closes it

    // ---- BattleExit.cpp
    // The way out of a battle: the area has been waiting behind it, and takes the party back a few frames later.
    FIELD(Handle<Object>, cascadingEnemiesBlank);                   // to be copied: one of the fallen

    void UnloadCombat(bool askFirst);           // may ask whether loot is left behind
    Routine FinishUnloadComabt();
    void FinishUnload();                        // the field's interface, and the heroes as they walk
    void ActivateNewScene();                    // lets the waiting scene begin
    bool IsLootLeft() const;

    // Nobody asks for these.
    FIELD(Handle<Object>, firstEnemy);
    FIELD(Handle<Object>, middleTile);              // the mark on which a pad begins

private:
    double turnEnded_ = -1;                     // by a press, in real time: fast battles are pressed no faster
    // ---- BattleControls.cpp
    bool IsBusy() const;
    void EndTurnBy(const std::function<void()>& way, bool TutorialObject::*lesson = nullptr);      // in a lesson only what it asks for

    // ---- SkillList.cpp
    struct Layout { Vec3 corner; float step, rightEnd, x = 0, y = 0; };
    void Open(CombatCycler& battle);
    void CloseEmpty(CombatCycler& battle);
    void ListSpells(const EntityStats& caster, const QuickSlotButton& pattern, Layout& layout) const;
    void ListAbilities(const EntityStats& caster, const QuickSlotButton& pattern, Layout& layout) const;
    Object& AddButton(const EntityStats& caster, const AbilityBase& skill, const QuickSlotButton& pattern, Layout& layout) const;
    void RaiseOverBar(float step) const;
    void FrameFirst() const;

    // ---- BattleExit.cpp
    void AskForLoot() const;
    void TakeBackSwapped();
    void EndFight(int member) const;
    void ShowField() const;
    void RestoreLight() const;
};
