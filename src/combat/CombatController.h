#pragma once
#include "combat/CombatControllerState.h"

// One combatant on the battle grid. Each family of what it does has a header of its own.
class CombatController : public CombatControllerState {
    DESCRIBED(CombatController, CombatControllerState)
    void ToggleMyHealthBar(bool show);
    void FlipOutliners();                           // as the body is turned
    void DetermineBrute();

    void ReEnable();                                // its first steps once more, for another battle
    Routine EnterFieldDelayer();                    // onto the field, when its turn to come in is there; `checkedIn` tells when it stands
    Routine InitiateStaticEntry();                  // it wakes where it lies
    void Afraid(Handle<Object> afraidCaster);       // runs from that one
    void EndAfraid();
    void EndAttackAnimation(CombatController& cC);
    void DetermineStance();
    void ToggleStanceOn();
    void ToggleStanceOff();
    Routine FadeWater();
    void SetMainLayers(float overrideNum);          // 9999: by where it stands
    void SetShieldLayers();
    void SetShieldNames(int position1, Ref<class Sprite> shieldSprite, Ref<Sprite> shieldShadowSprite);
    void CycleWeaponImage();
    void FlipWeapon();
    void CreateMyWeapon();
    void GenerateMyShield();
    void PlayDamageSound(const std::string& soundType);         // "slash", "pierce", "blunt", "acid", "generic" or "generic_big"
};
