#pragma once
#include "combat/CombatantVoice.h"

class CombatController;

// How weapon and shield follow the body, frame by frame. The tables of a template name pictures of their sheets: "12_3" is picture 12 of
// the weapon and 3 of its far end; "7-20" is picture 7 of the shield, drawn by 20 farther in front.
class CombatantPoses : public CombatantVoice {
    DESCRIBED(CombatantPoses, CombatantVoice)
    void ShowWalkingPose();                         // as a walk begins
    void ShowIdlePose();                            // at rest
    void ShowReadyPose();                           // by the first entries of the tables in use
    void CarryWeapon();                             // as the arms of a walker swing: the clip of walking calls it
    void MoveWeaponPosition();                      // by the next entries; clips call it in each of their frames
    void CycleWeaponImage();                        // by the present ones

    void SetShieldNames(int position1, Ref<class Sprite> shieldSprite, Ref<Sprite> shieldShadowSprite);
    void SetShieldImage(int imageIndex);
    void ResetShieldImage();                        // before the first round
    void SetShieldLayers();

private:
    bool IsFighting() const;                        // elsewhere weapons are things like others
    bool IsArmed() const;                           // by more than nature
    bool UsesBothHands() const;
    std::string WalkingEntry() const;
    void ShowWeapon(const std::string& entry);
    void FollowWithShield(int position);
};
