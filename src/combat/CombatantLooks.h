#pragma once
#include "combat/CombatControllerState.h"

// How a combatant is seen and heard on the field: its way in, its size, its fears, and what it holds in its hands.
class CombatantLooks : public CombatControllerState {
    DESCRIBED(CombatantLooks, CombatControllerState)
    void FlipOutliners();                           // as the body is turned
    void DetermineBrute();

    Routine EnterFieldDelayer();                    // onto the field, when its turn to come in is there; `checkedIn` tells when it stands
    Routine InitiateStaticEntry();                  // it wakes where it lies
    void Afraid(Handle<Object> afraidCaster);       // runs from that one
    void EndAfraid();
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
