#pragma once
#include "platform/Component.h"

// Magic outside battle. The spells themselves are families (magic/FieldMagic.h); here is what they have in common, and what others ask.
class SpellDetails : public Component {
    DESCRIBED(SpellDetails)
    FIELD(bool, castingSpell);                      // the player chooses for whom it is
    FIELD(Ref<class SpellBase>, thisSpell);         // being cast, or cast last
    FIELD(Handle<class EntityStats>, casterStats);  // by whom
    FIELD(List<Handle<class EntityStats>>, confirmedCharacters, newList);           // whom it would help; then those on whom it works
    FIELD(bool, spellConditionsMet);                // it has worked: only then it is paid
    FIELD(Handle<Object>, cancelCastingButton);     // while a spell waits for its target

    // What else the present spell may be meant for: things in reach, each with a mark, and a ring around them
    FIELD(List<Handle<class EntityController>>, interactableEntities, newList);
    FIELD(List<Handle<class MoonCycleController>>, interactableRunes, newList);
    FIELD(List<Handle<Object>>, thingsToDestroy, newList);
    FIELD(Handle<Object>, newRing);

    // What spells have begun. Progress runs from 0 to 1, and is 1 while the spell does not work.
    FIELD(List<Handle<Object>>, objectSpells, newList);             // that stand in the scene
    List<Routine> environmentConditionSpells{newList};              // that end with it
    FIELD(float, longstrideTimer, 1);
    FIELD(float, longstrideSpeed);
    FIELD(float, etherwalkTimer, 1);
    FIELD(float, lightTimer, 1);
    FIELD(float, humidityTimer, 1);
    FIELD(bool, humidityRunning);                   // a spell changes the air
    FIELD(float, telekinesisRange);                 // how much farther than usual the leader reaches
    FIELD(bool, usingArcaneSight);
    Routine longstrideIE;
    Routine etherwalkIE;
    Routine lightIE;
    Routine humidityIE;
    Routine telekinesisIE;
    Routine gravitanosIE;
    Routine arcanSightIE;

    // ---- FieldCast.cpp
    // `thisSpell`, by `casterStats`. It waits for whom it is meant, works at once if it needs nobody, or says why it does not.
    void SpellOutOfCombat();
    static const char* WhatBars(const class EntityStats& caster, const class SpellBase& spell);       // from being cast now; in English
    void RepeatSpell();                             // the last one, by the same caster; or gives up the one that waits
    bool KnowsLastSpell() const;                    // its caster can still cast it, given the mana
    void CancelSpellsCasting();                     // in a battle also the ability being aimed, and the list that it was chosen from
    void InitateSpellOCharacter(List<Handle<class EntityStats>> spellTheseCharacter);       // for them
    void InitateSpellOnObject(Handle<Object> spellThisObject);                              // or for a rune

    // ---- Runes.cpp
    void AddRuneBindings(bool addSkill);            // marks the runes of this scene that are bound

    // ---- SpellDetails.cpp
    bool IsThere(std::string_view spell) const;     // it stands in the scene
    Handle<Object> CreateRing(float ringRadius, Color ringColor) const;         // on the ground, around the leader
    void ClearSpell(const std::string& toClear);    // whatever of it stands in the scene; with Etherwalk, what it does ends too
    void CleanEnvironmentalSpells();                // before another scene
    void EndEtherwalk();
    void EndArcaneSight();                          // the scene looks as it is again
    void SetFadeOn();                               // the whole party looks as the spell that is on has it
    void ResetBasicOutlines();                      // the party is seen as it is, without outlines
    void SettleLight() const;                       // whether spells give light, after one has begun or ended

private:
    // ---- FieldCast.cpp
    List<Handle<Object>> ButtonsOfTargets();        // for keys and pads
    void Work();
    void PayAndLearn(float cost);
    void ForgetTargets();
    void EndCast();
};
