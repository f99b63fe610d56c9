#pragma once
#include "world/EntityControllerState.h"

// How a creature is seen and heard: what it does while it stands about, its steps on every ground, its wading, its place among
// others in the picture.
//
// Its animations run in loops. Their clips call back: SetIdling or SetWorking where a loop begins, StopAnimation where it ends,
// HaltAnimations on a last picture that may be held, PlayFootsteps and the other sounds where they belong.
class EntityLooks : public EntityControllerState {
    DESCRIBED(EntityLooks, EntityControllerState)

    // ---- Standing about. As a part of its day it goes on much longer.
    void InitiateIdleAction(bool dailyAction);
    void InitiateWorkAction(bool dailyAction);
    void InitiateTauntAction(bool dailyAction);
    void ActivateConstantIdling();                  // small movements while it rests, if it has such
    void TurnOffAnimations();
    static void ShowWay(Animator& anim, Vec2 way);  // has its walk seen from the side, from behind or from the front

    void StopAnimation();
    void EndTaunt();
    void SetIdling();
    void SetWorking();
    void HaltAnimations();
    Routine IncreaseLoops(bool idle, bool work);
    Routine ResetAnimationsAfterHold();

    // ---- Sounds
    void PlayIdling();
    void PlayWorking();
    void PlayAwaken();
    void PlayFootsteps();
    Routine PlaySound(Ref<Clip> thisClip, float playVolume, float delayTime);               // from where it stands
    void PlaySoundReg(const Ref<Clip>& thisClip, float playVolume, float delayTime);        // at once, everywhere

    // ---- The ground
    std::string CheckTileType(Vec3 testPos);        // the sprite under that point; takes over what it means to walk there
    bool CheckAvoidanceTiles(Vec3 testPos) const;   // it would rather not go there
    bool CheckRefusalTiles(Vec3 testPos) const;     // it never goes there
    bool CheckAdherenceTiles(Vec3 testPos);         // it may go there: it keeps to some ground, or to none
    void MakeRipples();
    void FadeWater(float speed = 2, int above = 2);         // the water around its legs, so many places above its picture

    // ---- In the picture
    void CheckFlip(float pos1x, float pos2x);       // turns from the second toward the first
    void SetCharacterLayer();
    Routine Fade(float speed, float amountToFadeIn, float startingFade);

private:
    void Begin(const char* action, const char* flag, float loopSpeed, float loops, float more, bool dailyAction);
    void FinishLoops(float& taken, float loops, const char* flag, const char* loopFlag);
    void PlayActionSound(const char* flag, const List<Ref<Clip>>& sounds, float delay, bool isHeld);
    int PickAnother(int count);                     // than the one played last, if there is another
    void Wade(bool isWet);
    bool HasTileAt(Vec3 place, const List<std::string>& names) const;
};
