#pragma once
#include "platform/Component.h"

class Animator;
class Clip;
class Object;
class SpriteRenderer;

// Something that flies from its caster to its target and does there what it was made for:
//
//     const Handle<Object> dart = Content::Template("Prefabs/Spells/poison_dart_1-1")->Copy(caster.Position());
//     ProjectileController& flight = *dart->Get<ProjectileController>();
//     flight.startPosition = caster.Position();
//     flight.myTarget = victim;                   // or `destination`
//     flight.combatAbilities = abilities;         // runs `abilityToInvoke` when it goes off
//
// All of it within one frame: it sets out with the next. Its pictures are two states of its animation, named after their size in pixels:
// "Spell_Stages_32" as it grows and flies, "Spell_Explode_32" as it goes off.
class ProjectileController : public Component {
    DESCRIBED(ProjectileController)

    // ---- The way
    FIELD(Vec3, startPosition);
    FIELD(Vec3, destination);                       // without one and without a target it goes off where it starts
    FIELD(Handle<Object>, myTarget);                // it flies to the tile where the target stands now
    FIELD(Vec3, curveTarget);                       // it swerves toward this point first
    FIELD(float, speed);                            // tiles a second; grows on a curved way
    FIELD(float, curveSpeed);
    FIELD(float, releaseTimer);                     // seconds until it sets out
    FIELD(bool, visibleBeforeRelease);
    FIELD(bool, moveToDestination, true);           // false: somebody else moves it
    FIELD(bool, impacted);                          // it has arrived, or was told to go off where it is
    FIELD(bool, nullSpell);                         // it does nothing at all

    // ---- What it does there
    FIELD(float, explosionDelay);                   // seconds after its arrival
    FIELD(Handle<class CombatAbilities>, combatAbilities);
    FIELD(std::string, abilityToInvoke);            // "MagicMissile_Phase4"
    FIELD(bool, invokeAbility, true);
    std::string Problem(const Object* bearer) const override;
    FIELD(Ref<class SpellBase>, thisSpell);
    FIELD(Handle<class FollowerController>, followController);      // it is carried by one, and ends with it
    FIELD(Ref<Clip>, impactSound);                  // it arrives
    FIELD(Ref<Clip>, hitSound);                     // it goes off; the object stays until it was heard

    // ---- How it looks as it goes off
    FIELD(Vec3, explodeScale);                      // zero: as before
    FIELD(Vec3, explodeOffset);                     // from the destination; zero: where it is
    FIELD(Vec3, explosionOffset);
    FIELD(float, explosionSpeed, 1);
    FIELD(bool, transitionAnimationOnContact);      // at once, not at the end of the present picture
    FIELD(bool, advanceOneFrameUponImpact);         // its first picture stands until then
    FIELD(bool, matchBehindTarget);
    FIELD(bool, matchInFrontOfTarget);
    FIELD(int, sortingOffset);
    FIELD(bool, straitenAtImpact);
    FIELD(bool, shakeCam, true);

    // ---- Its pictures
    NEEDED(Handle<Animator>, anim);
    FIELD(int, spellSpriteSize);
    FIELD(bool, hasStages);
    FIELD(bool, increaseSizePerLvl);                // level 1 shows the first picture of its growth, level 9 the last
    FIELD(bool, playToLevelLimit);                  // it grows in flight, up to `animFrameLimit`
    FIELD(bool, playAllStages);                     // it moves all the time
    FIELD(bool, loopStages);
    FIELD(float, animFrameLimit, 1);
    FIELD(float, animSpeed, 999);
    NEEDED(Handle<SpriteRenderer>, myRenderer);
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, outlinerSpriteRenderer);
    FIELD(Handle<Object>, outliner);                // shown while its outline flashes

    // ---- Its end
    FIELD(bool, fadeOut, true);
    FIELD(bool, fadeOutNow);
    FIELD(float, fadeTimer, 1);                     // what is left to be seen
    FIELD(float, fadeDelay, 1);
    FIELD(float, fadeSpeed, 0.25f);
    FIELD(bool, fadeOnlyAfterAnimationEnds);
    FIELD(bool, destroyAtAll, true);                // false: nothing of the following ends it
    FIELD(bool, destroyOnAnimEnd);
    FIELD(bool, destroyOnImpact);
    FIELD(Handle<class ObjectTimer>, objectTimer);

    void Explode();
    void StagesEnded();
    Routine StartFade();

    void Created() override;
    void Start() override;
    void Update() override;
    void AfterUpdate() override;

    // Nobody asks for these.
    FIELD(float, showMyAnimSpeed);
    FIELD(List<Handle<class FadeToNothing>>, fadeList, newList);

private:
    std::string Picture(const char* kind) const;    // "Spell_Explode_" and the size
    void ShowLevel();
    void Fly();
    void TestArrival();
    void CountDown();
    void FindOrder();
    void Fade();
    void EndWithPictures();
    void DestroyOnceHeard(Object& what);
};
