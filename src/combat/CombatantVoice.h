#pragma once
#include "combat/CombatantGear.h"

// What is heard of a combatant. Its clips and abilities call these.
class CombatantVoice : public CombatantGear {
    DESCRIBED(CombatantVoice, CombatantGear)
    void PlayWeaponSound();
    void PlayDeathSound();
    void PlaySpecialSound();
    void PlayTauntSound();                          // coming in, of many of a kind only some are heard
    void PlayDamageSound(const std::string& soundType);         // "slash", "pierce", "blunt", "acid", "generic" or "generic_big"

private:
    void PlayOneOf(const List<Ref<Clip>>& clips, float volume);
    bool IsTauntHeard();
};
