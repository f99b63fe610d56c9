#pragma once
#include "platform/Component.h"

// Magic outside battle.
class SpellDetails : public Component {
    DESCRIBED(SpellDetails)
    FIELD(bool, castingSpell);
    FIELD(Ref<class SpellBase>, thisSpell);         // being cast, or cast last
    FIELD(Handle<class EntityStats>, casterStats);  // by whom
    FIELD(List<Handle<class EntityStats>>, confirmedCharacters, newList);           // whom it would help; then those on whom it works
    FIELD(bool, spellConditionsMet);                // it has worked: only then it is paid
    FIELD(bool, usingArcaneSight);
    FIELD(List<Handle<class EntityController>>, interactableEntities, newList);     // whom the present spell may be cast on
    FIELD(List<Handle<class MoonCycleController>>, interactableRunes, newList);     // or the runes that it may bind
    FIELD(List<Handle<Object>>, objectSpells, newList);             // that stand in the scene
    FIELD(float, telekinesisRange);                 // how much farther than usual the leader reaches
    List<Routine> environmentConditionSpells{newList};              // what spells have begun in the scene
    FIELD(float, longstrideTimer, 1);               // below 1 while the spell works, as the next
    FIELD(float, etherwalkTimer, 1);
    FIELD(float, longstrideSpeed);
    FIELD(float, lightTimer, 1);
    FIELD(bool, humidityRunning);                   // a spell changes the air
    Routine humidityIE;
    Routine arcanSightIE;
    Routine etherwalkIE;

    bool IsThere(std::string_view spell) const;     // it stands in the scene
    void CancelSpellsCasting();                     // in a battle also the ability being aimed, and the list that it was chosen from
    void SpellOutOfCombat();                        // `thisSpell`, by `casterStats`: it waits for whom it is meant, or says why not
    void RepeatSpell();                             // the last one, by the same caster
    void EndArcaneSight();                          // the scene looks as it is again
    void ClearSpell(const std::string& toClear);    // whatever of it stands in the scene; with Etherwalk, what it does ends too
    void CleanEnvironmentalSpells();                // before another scene
    void ResetBasicOutlines();                      // the party is seen as it is, without outlines
    void SetFadeOn();                               // the whole party looks as the spell that is on has it
    void InitateSpellOnObject(Handle<Object> spellThisObject);
    void AddRuneBindings(bool addSkill);            // marks the runes of this scene that are bound
    void InitateSpellOCharacter(List<Handle<class EntityStats>> spellTheseCharacter);       // the spell that waits for whom it is meant
    FIELD(Handle<Object>, cancelCastingButton);     // while a spell waits for its target

private:
    void EndEtherwalk();
    void EndCast();
    void PayAndLearn();
};
