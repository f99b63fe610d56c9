#pragma once
#include "platform/Component.h"
#include "platform/Layers.h"

class AbilityBase;
class Animator;
class Clip;
class CombatController;
class ItemBase;
class Slider;
class SpriteMask;
class SpriteRenderer;
class TrailRenderer;

// One combatant on the battle grid. Its sources are named below, each with what it does.
//
// It rests until there is a battle. Then it comes onto the field, and has checked in when it stands there; from the first round on only
// whose turn it is walks and takes presses.
class CombatController : public Component {
    DESCRIBED(CombatController)

    // ---- CombatControllerState.cpp
    // One combatant on the battle grid: how it stands, where it walks, what it holds and what it remembers. Heroes carry theirs
    // everywhere; outside battles it rests.

    // How it stands
    FIELD(bool, isMonster);
    FIELD(bool, hasWeapon);                         // and its picture
    FIELD(int, musicIndex);                         // of the battle that it begins
    FIELD(bool, isMoving);
    FIELD(bool, isDead);
    FIELD(bool, inKillProcess);                     // it is falling
    FIELD(bool, poisoned);
    FIELD(bool, chilled);
    FIELD(bool, summoned);                          // came in during the battle
    FIELD(bool, heroSummoned);                      // likewise, on the heroes' side
    FIELD(Handle<class CombatController>, summoner);
    FIELD(bool, dropItems, true);
    FIELD(bool, runningAfraid);
    FIELD(bool, morphing);
    FIELD(bool, fled);
    FIELD(bool, hidden);                            // not to be seen, nor pressed
    FIELD(bool, delayed);
    FIELD(bool, checkedIn);                         // has come onto the field
    FIELD(bool, iveBeenActivatedAlready);
    FIELD(bool, isFlanked);
    FIELD(bool, youCanMoveOnMe);                    // the next walk may end on a taken tile
    FIELD(bool, dontMoveOnInit);
    FIELD(bool, disableAfterRun);
    FIELD(bool, overrideMouse);                     // a script presses in the player's place
    FIELD(Handle<Slider>, mySlider);                // its life, above it

    // Turns
    FIELD(bool, hasMoved);
    FIELD(int, lastMoved);                          // above 0 while a step has its effects
    FIELD(int, handOffset);
    FIELD(int, turnsTaken);
    FIELD(int, numberOfActionsLeft, 1);
    FIELD(int, moveLimit, 100);                     // tiles it may still walk in this turn

    // Brutes are larger than others of their kind, and of another colour.
    FIELD(float, brute, 1);
    FIELD(bool, bruteSet);
    FIELD(bool, wasOffsetThisFrame);
    FIELD(Vec3, HSV, Vec3{0, 1, 0});
    FIELD(Vec3, HSV2, Vec3{0, 1, 0});

    // What it remembers, the latest first
    FIELD(List<std::string>, lastSpecialUsed, newList);             // by itself: abilities and spells, and nothing for a plain blow
    FIELD(List<std::string>, usedAgainstMe, newList);
    FIELD(List<std::string>, lastAttackedMe, newList);
    FIELD(List<std::string>, lastDamageType, newList);
    FIELD(Handle<CombatController>, lastAttacked);
    FIELD(std::string, followUpAbility);            // the second step of an ability, in the next attempt

    FIELD(bool, usingAutoButton);
    FIELD(bool, onAuto);                            // this turn plays by itself
    FIELD(bool, fullAuto);                          // and every other

    // Who works with it
    NEEDED(Handle<class FindPathing>, findPaths);
    FIELD(Handle<class EntityShadow>, entityShadows);
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class DayNightController>, dayNightController);
    FIELD(Handle<class GameVariables>, gameVariables);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only, as the next
    FIELD(Handle<class CombatCalculator>, combatCalculator);
    FIELD(Handle<CombatController>, downTarget);
    NEEDED(Handle<class EntityStats>, entityStats);
    NEEDED(Handle<class EntityController>, entityController);
    NEEDED(Handle<class FeatController>, featController);
    FIELD(Handle<TrailRenderer>, trailRenderer);
    FIELD(List<Handle<class FollowerController>>, followers, newList);

    // How it is seen and heard
    FIELD(float, entityMoveSpeed);                  // tiles a second
    FIELD(Handle<Object>, healthBarLoc);
    FIELD(Handle<Object>, buffLocationHolder);
    NEEDED(Handle<Object>, buffHolder);
    FIELD(List<Vec3>, buffLocations, newList);      // places of the icons; the last one takes all that find no other
    FIELD(List<Handle<SpriteRenderer>>, buffs, newList);            // icons of what works on it
    FIELD(Vec3, pos);                               // walks toward it
    FIELD(Vec3, lastPos);                           // where its last step began
    NEEDED(Handle<Animator>, anim);
    FIELD(float, speedModifier, 1);                 // of all its movements
    FIELD(float, moveAnimSpeed);
    FIELD(float, attackAnimSpeed, 1);
    FIELD(float, animSpeed);                        // while it stands
    FIELD(List<Ref<Clip>>, deathSound, newList);
    FIELD(List<Ref<Clip>>, femaleDeathSound, newList);
    FIELD(List<Ref<Clip>>, tauntSound, newList);
    FIELD(List<Ref<Clip>>, specialSound, newList);
    FIELD(int, animDelay);
    NEEDED(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Vec3, spellEmissionPoint);                // where beams leave it: so many pixels ahead of its middle, and as many above
    FIELD(Handle<SpriteRenderer>, myShadowSpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myWeaponSpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myWeaponShadowSpriteRenderer);

    // Walking
    FIELD(int, walkCounter);                        // the next step; -1: none left
    FIELD(bool, isAttacking);
    FIELD(List<Vec2>, movementList, newList);       // the last step first
    FIELD(Vec3, walkPosition);
    FIELD(Vec2, clickPointFloat);                   // the tile pressed last
    FIELD(Cell, clickPointInt);
    FIELD(int, clickPointX);
    FIELD(int, clickPointY);
    FIELD(int, moveTarget, -1);
    FIELD(Layers, enterMask);
    FIELD(Layers, blockMask);
    FIELD(Layers, attackMask);
    FIELD(Vec3, combatStartPosition);
    FIELD(Vec3, defaultStartPosition);
    FIELD(Vec2, testAttackPosition);                // pressed twice, it walks there

    // In its hands, and how it holds them: tables of poses, one for each frame
    FIELD(Handle<Object>, myWeapon);
    FIELD(Handle<Object>, myShield);
    FIELD(Handle<Object>, myArmor);
    FIELD(Handle<class WeaponController>, weaponController);
    FIELD(Ref<ItemBase>, weaponIB);
    FIELD(Handle<class ShieldController>, shieldController);
    FIELD(Handle<class ItemHolder>, weaponHolder);
    FIELD(List<std::string>, weaponOffsetHolder, newList);          // the one in use
    FIELD(List<std::string>, weaponOffsetOneHanded, newList);
    FIELD(List<std::string>, weaponOffsetTwoHanded, newList);
    FIELD(List<std::string>, weaponOffsetRanged, newList);
    FIELD(List<std::string>, weaponOffsetMagic, newList);
    FIELD(List<std::string>, weaponOffsetTaunt, newList);
    FIELD(List<std::string>, weaponOffsetDeath, newList);
    FIELD(List<std::string>, shieldOffsetHolder, newList);          // the one in use
    FIELD(List<std::string>, shieldOffsetOneHanded, newList);
    FIELD(List<std::string>, shieldOffsetMagic, newList);
    FIELD(List<std::string>, shieldOffsetTaunt, newList);
    FIELD(List<std::string>, shieldOffsetDeath, newList);
    FIELD(std::string, weaponIdleSpriteOneHanded);
    FIELD(std::string, weaponIdleSpriteTwoHanded);
    FIELD(std::string, weaponMoveOneHandedSprite);
    FIELD(std::string, weaponMoveTwoHandedSprite);
    FIELD(int, weaponIdleSpriteRanged);
    FIELD(int, shieldIdleSprite);
    FIELD(int, weaponMoveRangedSprite);
    FIELD(int, shieldMoveSprite);
    FIELD(int, positionIteration);
    FIELD(int, positionCut);
    FIELD(int, layerMod);
    FIELD(List<std::string>, weaponCutter, List<std::string>{"0", "0"});
    FIELD(List<std::string>, positionCutter, List<std::string>{"0", "0"});

    FIELD(Handle<Object>, attackPrefab);
    FIELD(Handle<Object>, attackAnimation);
    FIELD(Vec3, attackPosition);
    FIELD(float, myLayerOrder);

    // Rims of light, and what cuts them to their shapes
    FIELD(Handle<SpriteRenderer>, myFakeLightingRenderer);
    FIELD(Handle<SpriteMask>, myRimMaskRenderer);
    FIELD(Handle<SpriteMask>, myWeaponRimMaskRenderer);
    FIELD(Handle<SpriteMask>, myWeaponMaskRenderer);
    FIELD(Handle<SpriteRenderer>, myShieldFakeLightingRenderer);
    FIELD(Handle<SpriteMask>, myShieldRimMaskRenderer);

    FIELD(bool, iClicked);
    FIELD(bool, hitMovementStep);
    FIELD(bool, behindSomething);                   // in this frame
    FIELD(Handle<SpriteRenderer>, behindSomethingSR);
    Routine showMovePositions;

    CombatController();
    bool IsPresent() const { return !isDead && !fled; }             // who can be struck, healed and waited for
    bool IsSeen() const { return IsPresent() && !hidden; }          // who can be offered, framed and told of

    // ---- CombatantGear.cpp
    // How a combatant is made ready for the field: its size, and what it holds and wears.
    void DetermineBrute();                          // a `brute` above 1 is settled already, otherwise chance decides
    void SetWeaponTypeNumber();                     // tells its clips what it holds
    void CreateMyWeapon();                          // takes the weapon that it wears into its hands; without one it fights as nature made it
    void GenerateMyShield();
    void MakeRandomArmor();
    Handle<Object> ChooseRandomItem(List<std::string> itemSelection);       // one of its kind's gear; none if there is no such template

    // "folder/template/material/tier/*": the last three may be missing, the material may be "Default", "*" stands for an enchantment.
    // "3/Random/Default/5//Ranged" draws a ranged weapon of up to tier 5 out of the fourth group of folders.
    Handle<Object> GenerateStringItems(const std::string& itemToMake);

    // ---- CombatantVoice.cpp
    // What is heard of a combatant. Its clips and abilities call these.
    void PlayWeaponSound();
    void PlayDeathSound();
    void PlaySpecialSound();
    void PlayTauntSound();                          // coming in, of many of a kind only some are heard
    void PlayDamageSound(const std::string& soundType);         // "slash", "pierce", "blunt", "acid", "generic" or "generic_big"

    // ---- CombatantPoses.cpp
    // How weapon and shield follow the body, frame by frame. The tables of a template name pictures of their sheets: "12_3" is picture 12 of
    // the weapon and 3 of its far end; "7-20" is picture 7 of the shield, drawn by 20 farther in front.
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

    // ---- CombatantLooks.cpp
    // How a combatant stands in the picture: what of it lies above what, and which way it looks. Mirrored it looks to the left.
    static constexpr float byPlace = 9999;
    void SetMainLayers(float overrideNum);          // a sorting order, or `byPlace`: who stands lower covers the others, and the living cover the dead

    void TurnTo(float x);                           // with all that it holds; right above or below it nothing changes
    void FlipOutliners();                           // as the body is turned
    void FlipWeapon();                              // that of whose turn it is, whoever calls
    void CheckFlipWWeapon(CombatController& attackerController, Object& defender);      // turns the attacker toward the other

    void ShowBody();                                // with its shadow
    void ToggleMyIcons(bool toggleState);
    void ToggleMyOutlines(bool toggleState);        // what is seen of the effects that work on it
    void ToggleMyHealthBar(bool toggleState);

    // ---- CombatantEntry.cpp
    // How a combatant comes onto the field, and how it runs from what it fears. It checks in when its clip of taunting or waking ends: the
    // first round begins once everybody has.
    Routine EnterFieldDelayer();                    // when its turn to come in is there
    void EnterField(float pointX, float pointY);    // sets out to that tile, as far as its steps reach
    Routine InitiateStaticEntry();                  // it wakes where it lies
    void InitialWaking();
    void InitialTaunt();

    void Afraid(Handle<Object> afraidCaster);       // runs from that one
    void EndAfraid();
    bool IsBound() const;                           // stunned, rooted or frozen: it stays on its tile

    // ---- CombatantStances.cpp
    // How a combatant holds itself: ready to strike, casting, at rest.
    void DetermineStance();                         // by its weapon
    void ToggleStanceOn();
    void ToggleStanceOff();                         // that of whose turn it is, whoever calls
    void TurnOffAllAnimations();
    void ActivateConstantIdling();
    void ResetWeaponOffset();                       // its taunt, waking or spell is over; the first time it checks in
    void InitiateMagicAnimation();

    bool PlaysItself() const;                       // a monster, an ally, or a hero on automatic

    // ---- CombatantWalk.cpp
    // How a combatant walks: tile by tile along `movementList`, with what each step does to it.
    static constexpr float pressedTile = 10000;

    // Sets out to the nearest tile, as far as its steps reach. `pressedTile` stands for the tile under the pointer, or under the frame
    // of keys and pads.
    void GoToLocation(bool testRun, float pointX, float pointY);
    Vec2 Tile() const;                              // on which it stands. Brutes are drawn above theirs.
    bool DoMoveEffects();                           // of one step; true: it died of them
    void CheckStepLanding();
    Routine ShowMovePositions(float delay, int moveCountOffset);        // marks again what it can reach; kept in `showMovePositions`
    Routine FadeWater();
    void ResetColliders();

    // ---- CombatantAttacks.cpp
    // Attacks with weapons. They begin on whom they are meant for; the attacker is always the one whose turn it is.
    void MakeAnAttack();                            // on this one, if need be after a walk
    void MoveToAndAttackTarget();

    void InitiateAttackAnimation();                 // on the attacker
    void EndAttackAnimation(CombatController& cC);
    void GenerateAttackEffect();                    // the clip of the blow calls it

    // ---- CombatantPresses.cpp
    // What the player's hands do on the field. Automatic turns, scripts and portraits press in the same way.
    // 
    // A press on a tile shows the way there, dragging moves its end, and letting go walks it; on a phone a second tap does. A press on a
    // combatant attacks it; on whose turn it is, the second one skips the turn. While an ability waits for its target, a press aims.
    void OnMouseDown() override;
    void BeChosen();                                // for the ability that waits: by whoever plays by itself, or by its portrait
    void OnMouseEnter() override;                   // its life in numbers
    void OnMouseExit() override;

    void InitialButtonDown();
    Routine CallMouseDown();                        // follows a press that is held
    // On the board, taken by whose turn it is. Automatic turns press whom their ability is meant for: it is carried out at once.
    void SubForMouseButtonDown();
    void SubForMouseButtonUp();
    bool IsPointerOverUIObject() const;

    // ---- CombatController.cpp
    void Created() override;
    void Start() override;
    void Update() override;
    void Disabled() override;
    void ReEnable() { Start(); }                    // its first steps once more, for another battle

    // For developers: where its way in stands.
    void LogEntryState(const std::string& stage) const;
    Routine DebugTauntCompletion();

    // Nobody asks for these.
    FIELD(Handle<Object>, thisGameObject);
    FIELD(Vec3, clickPoint3D);
    FIELD(int, tempX);
    FIELD(int, tempY);
    FIELD(bool, newDestinationInitiated);
    FIELD(Handle<SpriteRenderer>, myWeaponFakeLightingRenderer);

private:
    // ---- CombatantGear.cpp
    void GrowStronger(int steps);
    void TakeWeapon(Object& weapon);
    void TakeNaturalWeapon();
    void WearAs(int place, Object& thing);

    // ---- CombatantVoice.cpp
    void PlayOneOf(const List<Ref<Clip>>& clips, float volume);
    bool IsTauntHeard();

    // ---- CombatantPoses.cpp
    bool IsFighting() const;                        // elsewhere weapons are things like others
    bool IsArmed() const;                           // by more than nature
    bool UsesBothHands() const;
    std::string WalkingEntry() const;
    void ShowWeapon(const std::string& entry);
    void FollowWithShield(int position);

    // ---- CombatantLooks.cpp
    void SetWeaponLayers(int order);
    void TurnBody(bool left);
    void TurnWeapon();

    // ---- CombatantEntry.cpp
    void WalkIn();
    void PlanEntry();
    void BeginPose();

    // ---- CombatantStances.cpp
    enum class Grip { None, OneHand, TwoHands, Bow };
    Grip GripOn(const Ref<ItemBase>& weapon) const;
    void ShowTurnMark(bool isShown) const;          // under whose turn it is

    // ---- CombatantWalk.cpp
    void Wade();
    bool Walk();                                    // one frame on its way, or at rest. False: there is no life left in it.
    void TakePressedPoint();
    void DisarmSkip();                              // the next press on it does not skip its turn
    bool IsItsTurn() const;
    bool IsOwnTile(Vec2 tile) const { return tile == HalfEven(Vec2(object.Position())); }
    bool FindWay(bool testRun);
    void SetOut();
    void StayHere();
    void RefreshMoves(float delay);

    bool StandOnTile();
    void TakeStep();
    void FollowWalk();
    void Arrive();
    void ArriveOnTurn();
    void ArriveOnField();
    void CarryWards() const;
    Routine wading_;

    // ---- CombatantAttacks.cpp
    void WatchBlow();                               // the turn ends with it, unless an ability goes on
    void TakeBlow();
    void ComeNearer();
    void FindWayAround();
    void ChooseAnother();
    Ref<AbilityBase> AbilityInUse() const;

    // ---- CombatantPresses.cpp
    bool TakeHands();                               // false: they end its frame
    bool TakeButtons();
    bool TakeTouch();
    bool TakeRelease(bool byFrame, bool pressesAgain);
    bool IsFieldOpen() const;
    bool MayPress() const;
    bool CanBePressed() const;
    bool IsLedByPlayer() const;                     // whose turn it is
    void ToggleSkip();
    void ArmSkip();
    void TakePressedTile();
    void PressTile();
    void ShowWayTo(Vec2 tile);
    void Aim(const char* press, bool isTarget);
    Handle<Object> LifeInNumbers() const;

    // ---- CombatController.cpp
    void FindOwnParts();
    void PlaceSigns();
    void LieOrWake();
    void Forget();
    void TakeServices();
    void StandStill();
    void ArmItself();
    void ShowStepsLeft() const;
};
