#pragma once
#include "platform/Names.h"

// What materials and animators call the things that the game changes every frame, as numbers: quicker to find than the names.
struct ParameterIds {
    // Materials
    static constexpr int
        shadows_HorizontalSkew = NameId("_HorizontalSkew"),
        fade_ShaderAlpha = NameId("_ShaderAlpha"),
        outlineFade_OutlineColor = NameId("_OutlineColor"),
        outlineFade_OutlineSize = NameId("_OutlineSize"),
        outlineFade_OutlineAlpha = NameId("_OutlineAlpha"),
        bruteH = NameId("_HueShift"),
        bruteS = NameId("_Saturation"),
        bruteV = NameId("_Brightness"),
        flip_Etherwalk = NameId("_Etherwalk");

    // Animators
    static constexpr int
        constantlyIdling = NameId("Constantly_Idling"),
        constantlyIdlingSpeed = NameId("AnimalConstantlyIdleSpeed"),
        waking = NameId("Waking"),
        idling = NameId("Idling"),
        working = NameId("Working"),
        sleeping = NameId("Sleeping"),
        playingMusic = NameId("PlayingMusic"),
        goingToSleep = NameId("GoingToSleep"),
        animalWorkSpeed = NameId("AnimalWorkSpeed"),
        animalIdleSpeed = NameId("AnimalIdleSpeed"),
        loopIdle = NameId("LoopIdle"),
        loopWork = NameId("LoopWork"),
        animalWalkSpeed = NameId("AnimalWalkSpeed"),
        moveX = NameId("MoveX"),
        moveY = NameId("MoveY"),
        fleeing = NameId("Fleeing"),
        isMoving = NameId("IsMoving"),
        taunt = NameId("Taunt"),
        combatMoveX = NameId("CombatMoveX"),
        combatMoveY = NameId("CombatMoveY"),
        oneHandedSwing = NameId("OneHandedSwing"),
        twoHandedSwing = NameId("TwoHandedSwing"),
        rangedAttack = NameId("RangedAttack"),
        combatStance_OneHanded = NameId("CombatStance_OneHanded"),
        combatStance_TwoHanded = NameId("CombatStance_TwoHanded"),
        attacking = NameId("Attacking"),
        castSpell = NameId("CastSpell"),
        inCombatStance = NameId("InCombatStance"),
        isDead = NameId("IsDead"),
        petrified = NameId("Petrified"),
        combatDeathNormal = NameId("Combat_Death_Normal");      // a state
};
