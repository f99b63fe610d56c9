#pragma once
#include "combat/CombatControllerState.h"

// How a combatant is seen and heard on the field: its way in, its size, its fears, and what it holds in its hands.
class CombatantLooks : public CombatControllerState {
    DESCRIBED(CombatantLooks, CombatControllerState)
    void FlipOutliners();                           // as the body is turned
    void DetermineBrute();

    Routine EnterFieldDelayer();                    // onto the field, when its turn to come in is there; `checkedIn` tells when it stands
    Routine InitiateStaticEntry();                  // it wakes where it lies
    void InitialTaunt();                            // whoever has come in shows it. It checks in when that is over.
    void Afraid(Handle<Object> afraidCaster);       // runs from that one
    void EndAfraid();
    void SetMainLayers(float overrideNum);          // 9999: by where it stands
    void SetShieldLayers();
    void SetShieldNames(int position1, Ref<class Sprite> shieldSprite, Ref<Sprite> shieldShadowSprite);
    void CycleWeaponImage();
    void FlipWeapon();
    void CheckFlipWWeapon(CombatController& attackerController, Object& defender);      // turns the attacker toward the other
    void ResetShieldImage();                        // before the first round
    void ToggleMyHealthBar(bool toggleState);

    // What it holds, by what it does
    void ShowWalkingPose();                         // as a walk begins
    void ShowIdlePose();                            // at rest
    void ShowReadyPose();                           // by the first entries of the tables in use
    void CreateMyWeapon();
    void GenerateMyShield();
    Handle<Object> ChooseRandomItem(List<std::string> itemSelection);       // one of a template's gear; may be none
    void MakeRandomArmor();
    void PlayDamageSound(const std::string& soundType);         // "slash", "pierce", "blunt", "acid", "generic" or "generic_big"
};
