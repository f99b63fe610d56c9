#pragma once
#include "abilities/AbilitySearches.h"

class Clip;

// Leaps, lunges and flights over the field, and who turns to whom. None of them ends the turn: `isMoving` tells when somebody has arrived.
class AbilityMovers : public AbilitySearches {
    DESCRIBED(AbilityMovers, AbilitySearches)
    // Sends somebody to a tile after a wait, in a dash or with a jump. It lands after 3 seconds at the latest. The name and `initiateAttack`
    // change nothing.
    Routine Independant_Mover(Handle<Object> entity, std::string abilityName, float waitTime, float flySpeed, bool doJump, bool initiateAttack, Vec3 newPos,
                              bool playSoundOnLand, Ref<Clip> soundToPlay, bool endTaunt);
    Routine MoveObjectInArc(Handle<Object> objectToMove, Vec3 startPos, Vec3 endPos, float trajectoryHeight, float speed);
    Routine MoveToAndBack(Handle<CombatController> attackerController, Handle<Object> attacker, Vec3 startPos, Vec3 target, Ref<Clip> playThis,
                          float delayTime, float timeToHang);
    Routine MoveTargetToPosition(Handle<Object> target, Vec3 destination, float flySpeed);
    Routine DisableAfterMove(Handle<CombatController> defenderController);      // whoever was made to walk rests again
    Routine StretchAndFade(Handle<Object> toStretchAndFade, Vec3 stretchGoal, float speed, bool destroyAtEnd);

    void CheckFlip(float pos1x, float pos2x);                                   // whose turn it is looks from the first toward the second
    Routine CheckFlipIE(Handle<CombatController> thisCC);                       // to its target, once it has one
    void CheckSpriteFlip(CombatController& combatController, float targetX);
    void OrientToTarget();                                                      // whose turn it is, to its first defender

protected:
    static constexpr Wait aMoment{Wait::GameTime, 0.01f};
};
