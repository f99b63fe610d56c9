#pragma once
#include "abilities/CombatAbilitiesState.h"

class WeaponController;

// How combatants stand out on the field, and whether they stand in the way: each has a blocker, which is off except while an
// ability looks where there is room.
class CombatantOutlines : public CombatAbilitiesState {
    DESCRIBED(CombatantOutlines, CombatAbilitiesState)
    void Outline(CombatController& cC, Color color);                // until outlines are hidden; hidden combatants get none
    void DisableOutliners(bool disableAll);                         // not the lasting ones of effects; false: none at all

    // GF::ActivateOutlineFlash, on the combatant's own outline
    void Flash(CombatController& cC, Color color, float size, float duration, bool turnOffAtEnd, float fadeSpeed = 0, float fadeStart = 0, float fadeEnd = 0);

    // Lasting ones. Whoever asked for them destroys them.
    Handle<Object> CreateEntityOutliner(CombatController& cC, Color newColor);
    Handle<Object> CreateWeaponOutliner(const WeaponController& wC, Color newColor);     // none: the weapon has no outline
    Handle<Object> CreateHiddenOutliner(CombatController& cC);      // shines through what stands before it; hidden until then

    // "Mine": the blocker of whose turn it is, which is off after the first and on after the second.
    void EnableEntityBuffers(bool skipMine, bool skipDead, bool skipHidden);        // whoever is skipped keeps its own as it is
    void DisableAllEntityBuffers(bool skipMine);

    void ShowHarm(Object& over, float amount, float delay);
    void ShowLife(Object& over, float amount, Color color);         // what a spell gave or took, at once
    void ShowWord(Object& over, const std::string& english, Color color, float delay = 0);      // in the player's language
    void ToggleEntityVisibility(CombatController& cC, bool makeVisible);
    void ToggleIconsAndOutliners(CombatController& cC, bool toggleOn);              // of what works on it
    Routine PopInIcon(Handle<Object> iconToPop, float speed, Vec3 destinationSize);
};
