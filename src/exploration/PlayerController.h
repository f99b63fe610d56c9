#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class Animator;
class ArcaneController;
class Camera;
class SecretController;
class Sprite;
class SpriteMask;
class SpriteRenderer;
class TriggerController;

// The leader of the party on the way through a scene: takes what the player's hands do, walks, looks about, and lets things
// happen where it comes. There is one for the whole run of the game.
class PlayerController : public Component {
    DESCRIBED(PlayerController)

    // ---- PlayerState.cpp
    // What the leader knows and is about to do. The leader is one object for the whole run of the game.
    static ClassWide<bool> playerExists;            // the first leader is the one in use

    // Who works with the leader
    FIELD(Handle<class Database>, database);
    FIELD(Handle<class MessageQueuer>, messageQueuer);
    NEEDED(Handle<class FindPathing>, findPaths);
    NEEDED(Handle<Camera>, mainCamera);
    NEEDED(Handle<class CameraController>, camController);
    NEEDED(Handle<class FixedJoystick>, fixedJoystick);             // also fed by pads and direction keys
    NEEDED(Handle<class PartyController>, partyController);
    NEEDED(Handle<class UIController>, uiController);
    FIELD(Handle<class LoadNewArea>, loadNewArea);                  // prepares battles
    FIELD(Handle<class GenerateMonsterRoster>, generateMonsterRoster);
    NEEDED(Handle<class ToggleLight>, toggleLight);
    FIELD(Handle<class GameVariables>, gameVariables);
    NEEDED(Handle<class EntityController>, myEntityController);     // the leader as a creature
    FIELD(Handle<class EntityController>, petController);
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class DayNightController>, dnController);

    // Body
    NEEDED(Handle<Animator>, anim);
    NEEDED(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myShadowSpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myFakeRimLighterRenedrer);
    FIELD(Handle<class FakeRimLighting>, myRimLighting);
    FIELD(Handle<SpriteMask>, mySpriteMask);                        // cuts the torch's glow to the present frame
    FIELD(Handle<SpriteRenderer>, lightSpell);                      // the halo of the light spell
    FIELD(List<Ref<Sprite>>, mySprites, newList);
    FIELD(List<Ref<Sprite>>, stealthSprites, newList);              // of the stealth button
    FIELD(int, animationNumber);                                    // from the name of the sprite now shown
    FIELD(Handle<Object>, childObj);
    FIELD(Handle<Object>, torchImage);
    FIELD(Handle<Object>, shadowingLight);
    FIELD(Handle<Object>, tempLight);
    FIELD(Vec3, lightPos, Vec3{0, -0.095f, 0.1f});                  // of the shadowing light: on the torch's side
    FIELD(Handle<Object>, buffHolder);
    FIELD(Handle<Object>, buffLocationHolder);
    FIELD(Handle<Object>, playerCollider);
    NEEDED(Handle<BoxCollider>, myCollider);                        // for contact; on only while creatures are checked
    FIELD(Handle<CircleCollider>, characterDetector);               // within it creatures show their chat bubble

    // Walking
    FIELD(float, moveSpeed, 3.5f);                                  // units a second, in this frame
    FIELD(float, baseSpeed, 3.5f);                                  // at rest: 3.5 walking, 1.75 sneaking
    FIELD(float, slowDown);
    FIELD(Vec3, pos);                                               // moves toward it in this frame
    FIELD(Vec3, lastPos);                                           // where the last frame ended
    FIELD(Vec2, posVec2);
    FIELD(float, distToTarget);
    FIELD(bool, currentlyMoving);
    FIELD(bool, movingInStraightLine);
    FIELD(bool, doNotMove);                                         // refuses walks by pointer
    FIELD(bool, actionWalkLock);                                    // likewise, set by the interface
    FIELD(int, clickPointX);                                        // the tile pointed to
    FIELD(int, clickPointY);
    FIELD(Vec2, clickPointFloat);
    FIELD(Vec2, clickPointInt);
    FIELD(List<Vec2>, movementList, newList);                       // from the goal, at 0, back to the next step
    FIELD(int, walkCounter);                                        // the step it is on; -1: none left, -2: arrived and at rest
    FIELD(Vec3, walkPosition);
    FIELD(float, tempNum, 0.56f);                                   // how far one step by key or stick goes, for each axis
    FIELD(Vec2, numberToAdd);                                       // where that step leads
    FIELD(float, changeAngle1, -30);                                // tried when such a step is blocked
    FIELD(float, changeAngle2, 60);
    FIELD(bool, cornerFree);                                        // may cut corners
    FIELD(float, distanceVariance);                                 // by so much
    FIELD(Vec2, playerTestLoc);
    FIELD(Vec2, tileTestLoc);
    FIELD(Handle<Object>, targetMatch);                             // while set, the goal follows it

    // The trail that the others walk
    FIELD(List<Vec2>, followList, newList);                         // the newest first, 25 at the most
    FIELD(bool, dropFollowSpots);                                   // marks every point, to look at
    FIELD(double, distanceChecker);                                 // walked since the last point
    FIELD(float, distanceThreshold, 0.25f);

    // Layers that matter to the leader
    FIELD(Layers, checkMask);                                       // exits
    FIELD(Layers, spotMask);                                        // hides what lies behind
    FIELD(Layers, ignoreMask);                                      // walls for walks by pointer
    FIELD(Layers, joyMask);                                         // and by keys and stick
    FIELD(Layers, monsterIgnoreMask);
    FIELD(Layers, fogMask);
    FIELD(Layers, scanMask);

    // Checks and their clocks, in seconds
    FIELD(float, spotDistance, 5);
    FIELD(float, partySpot);                                        // the party's shared awareness
    FIELD(float, spotTicker);
    FIELD(float, rapidTicker);
    FIELD(float, abilityTicker);                                    // since the talent was used; ready at 10
    FIELD(float, manualSearchTicker);                               // until the next search
    FIELD(float, dontWakeTimer);                                    // sleepers sleep on meanwhile
    FIELD(float, combatSafety);                                     // no monster starts a battle meanwhile
    FIELD(float, closeRanks);                                       // the others walk close behind the leader meanwhile
    FIELD(float, fogDamper);
    FIELD(bool, enteringBattle);
    FIELD(bool, hiddenBeforeCombat);

    // Hands: presses are ignored for some frames after others
    FIELD(int, clickDamper);
    FIELD(int, upClickDamper);
    FIELD(int, pressDamper, 1);
    FIELD(bool, keyboardMovement);
    FIELD(float, flipXTicker);                                      // until the sprite may turn again
    FIELD(bool, escPressed);
    FIELD(bool, pressedOnLeft);                                     // the left quarter of the screen
    FIELD(bool, startedOverUI);
    FIELD(int, tempNoCloseDropdown);                                // an open list stays open for so many frames
    FIELD(float, shopTabDistanceToDrop);            // below the upper edge, in units of the interface
    FIELD(List<std::string>, languages, List<std::string>{"en", "ja", "ko", "zh", "es", "fr", "de", "it", "pt-PT", "pt-BR", "ru", "pl", "uk"});

    // ---- PlayerFog.cpp
    // How fog lifts around the leader. Lines go out from its tile to a ring of others, and the first bit of fog that each of them
    // meets is gone. There are three rings, each with a pass of its own.
    static constexpr float untilFrameEnds = 9999;
    static constexpr Cell leadersTile{9999, 9999, 9999};

    // In real seconds: first the delay, then the interval after each pass. Right after another one it does nothing.
    Routine DetectFog(float timesToRun, float delayTime, float checkInterval, Cell whereToCheckFrom);
    void InstantFogDetection(bool fadeOut, Cell whereToCheckFrom);

    // ---- PlayerWalk.cpp
    // How the leader walks: to a place pointed at, or where a scene's script wants it. Walks go straight, or from point to point of a
    // way over the tiles.

    // To the tile under the pointer, or to `clickPointFloat` where code has set it.
    void GoToLocation(bool nonClickSystem);
    Vec2 FreeTile() const;                                          // under the leader, or the nearest one: where its ways begin
    void MoveInStraightLine();                                      // to `clickPointFloat`, whatever is in the way
    void TimelineMove(Vec2 clickPoint);
    void StopPlayerMovement(bool cameraToo, bool snapCamera);       // on the middle of a tile, or at once

    void CheckFlip(float pos1x, float pos2x, bool roundPos);        // turns from the second toward the first
    bool TestForCorners(Vec2 testVec1, Vec2 testVec2);
    void ActivateConstantIdling();
    void PetSetup();
    void RemovePet();
    void LeavePet();                                        // and says so
    void ResetLongstride();

    // ---- PlayerErrands.cpp
    // Whatever can be used answers to a press from nearby. If it was out of reach, the end of the press sends the leader: it walks up to
    // the thing, after it if that moves, and uses it there. Where nobody can get, a word says so.
    bool IsSentTo(const Object& thing, float reach);                // the press that ends now was for it, from too far away
    void GoAndUse(Object& thing, float reach, std::function<void()> use);
    template <class Thing> void WalkUpTo(Thing& thing, float reach) {
        if (IsSentTo(thing.object, reach)) GoAndUse(thing.object, reach, PressOn(Handle<Thing>(thing)));
    }
    template <class Thing> static std::function<void()> PressOn(const Handle<Thing>& thing) {
        return [thing] { thing->OnMouseDown(); };
    }
    Routine StandUntilRelease();                                    // after a press on what is within reach: it leads nobody away, wherever it ends
    bool WalksToAct() const { return bool(errand_.use); }
    void ForgetActions() { errand_ = {}; }

    // ---- PlayerSteps.cpp
    // How the leader walks by keys and stick: one short step, planned anew in every frame. Where a wall is in the way it slides along.
    void JoyStickDirectionMove(Vec2 direction, bool overrideSpeed);     // the longer the direction, the faster; keys give 100 for each axis

    // ---- PlayerLooks.cpp
    // The leader's place in the picture, and what must match its present frame: torch, mask and outline.
    void SetCharacterLayer();

    // ---- PlayerPanels.cpp
    // What wheel and keys do to the interface while the party is on its way, and what the leader keeps up to date there.
    void SetScrollWheelNumbers();

    // ---- PlayerSenses.cpp
    // What the leader notices on its way. Each look is a roll from 0 to 10 and the party's shared awareness against how well a thing
    // is hidden.
    void SecretsSpotCheck();                        // what it overlooks, waits for a while
    void TogglesSpotCheck();
    void EnemySpotCheck();                          // in camp whoever keeps watch looks too
    void StashSpotCheck();

    // ---- PlayerStealth.cpp
    // How the party sneaks, and who is afraid of it all the same.
    FIELD(float, fleeDistance);                     // to the creature looked at last

    void ToggleStealth(bool playSound);             // the button: not while the player is busy with something else
    void StealthBypass(bool playSound);             // whatever else asks for it

    void CheckForFleeing(EntityController& creature);
    void GenerateFleePositions(EntityController& creature, Vec3 location, Vec3 direction);

    // ---- PlayerBattles.cpp
    // What the leader walks into: places where something happens, and battles.
    bool CheckTrigger(TriggerController& trigger, Vec2 place);      // true: it lies in the trigger's area, and that fires by itself
    void CheckArcaneTrigger(ArcaneController& mark, Vec2 place);

    // For scripts: nobody needs to meet. Allies fight at the party's side.
    void TriggerCombatFromOtherSource(EntityController& monster, const List<Handle<EntityController>>& allies);
    // Hands over to the scene of the battle, which is being loaded meanwhile. The first steps run at once.
    Routine LoadBattle(EntityController& monster, List<Handle<EntityController>> allies);

    // ---- PlayerChecks.cpp
    // What passes between the leader and each creature in view, in every frame: it may attack, notice the party or lose it, wake, or
    // run away.
    void CheckCreature(EntityController& creature);

    // ---- PlayerController.cpp
    static constexpr int callOrder = -10;           // before the creatures: they count on what the leader did in this frame
    void Created() override;
    void Enabled() override;
    void Start() override;
    void Update() override;
    void AfterUpdate() override;

    // Nobody asks for these.
    FIELD(Handle<Object>, unitGameObject);                          // its own
    FIELD(bool, newDestinationInitiated);
    void RemoveExtraBlockers();

private:
    // ---- PlayerFog.cpp
    void LookAround() { Run(DetectFog(3, 0, 0.05f, leadersTile)); }
    void LookToward(Cell offset, bool fadeOut, Cell from);

    // ---- PlayerTrail.cpp
    void CountTheWay();
    void LeaveTrail();
    void CompressTrail();                           // at each arrival the others close up a little

    // ---- PlayerWalk.cpp
    void FindSpeed();                                               // of this frame
    float WalkingSpeed(float slowest) const;
    void WalkOn();                                                  // one frame's way
    bool SetOut();                                                  // on the way just found; false if it ends where it begins
    void CallPet();
    void FeelGround();
    bool IsWayClear() const;
    void WalkAround();
    void FindWay(bool nearMode);
    void Move();
    void MoveTorchlight();
    void LookAtCorner();
    void TakeNextPoint();
    void Rest();

    // ---- PlayerErrands.cpp
    void NotePress();
    bool MayGoTo(const Object& thing) const;
    void Approach();
    void FindPlaceWithinReach();
    bool HasArrived() const;
    void GiveUp();
    bool RunErrand();                                               // true: it has arrived and acts
    struct Errand { Handle<Object> thing; float reach = 0; std::function<void()> use; Vec2 place; };   // where it was when the walk was planned
    Errand errand_;
    Vec2 pressedFrom_{1e6f, 1e6f};                                  // where it stood at the last press

    // ---- PlayerSteps.cpp
    Vec2 Short(Vec2 way) const;
    void ResetWalk();
    void LeaveWall();
    void SetStepSpeed(float push);
    bool SlideAlongWall(Vec2& direction);               // false: there is no way on
    void KeepFeetOffWalls(float up);
    void PlanStep(float up);

    // ---- PlayerLooks.cpp
    void MatchOutline();
    void MatchFrame();
    void PlaceTorch();

    // Brutes are drawn larger than they are: between two frames of the game they have their own size again.
    void GrowBrutes();
    void ShrinkBrutes();

    // ---- PlayerPanels.cpp
    void MoveShopTab();
    void CheckQuickKeys();                          // saves with F5, loads with F9
    void QuickSave();
    void QuickLoad();
    void Refuse(const char* key, const char* english) const;        // a quick key, with a word

    // ---- PlayerHands.cpp
    bool IsTextBeingTyped() const;
    void ReadCommandKeys();
    void ReadDirectionKeys();
    void ReadPointer();
    bool AreHandsFree() const;                      // nothing but the walk asks for them
    void OpenInstructions();
    void Press();
    void Hold(bool isOverInterface);
    void MarkPlace();
    void Release();
    void UseTrapsAt(Vec2 place);

    // ---- PlayerSenses.cpp
    bool IsElsewhere() const;                       // the player looks at the map, or at a lock
    bool IsHiddenBy(Layers layers, Vec2 place) const;
    float FromHere(Vec2 place) const;
    void Spot(SecretController& secret);
    float LookForCreatures() const;
    void Unveil(EntityController& monster);
    void PointOut(EntityController& monster);

    // ---- PlayerStealth.cpp
    void Sneak(bool playSound);
    void WalkUpright(bool playSound);
    void ShowStealth(int picture);
    void RunFarAway(EntityController& creature, Vec2 away);
    List<Vec2> TilesAhead(Vec3 location, Vec3 direction) const;

    // ---- PlayerBattles.cpp
    bool CanFightHere() const;                                      // the scene has a place for battles
    void PrepareBattlefield();
    void PutEverythingAside();
    void Enlist(EntityController& monster, const List<Handle<EntityController>>& allies);
    void WakeParty();
    void ChooseMusic(const EntityController& monster);

    // ---- PlayerChecks.cpp
    bool IsTouched(Vec2 place) const;
    void MeetMonster(EntityController& monster, bool isBoss);
    void StartBattle(EntityController& monster);
    void BeWatched(EntityController& creature);
    void LosePursuer(EntityController& creature);
    void WakeSleeper(EntityController& sleeper);

    // ---- PlayerCheats.cpp
    void LookForCheatChord();
    void ReadDebugKeys();
    void MakeItemSuperior();
    void ResetStore();
    void DropQuest();
    void ArmStopTriggers();
    void KillEveryone();
    void MarkLog();
    void WeakenParty();
    void OfferTeleports();
    void GoToThirdCreature();
    void UnlockEverything();
    void ShuffleHealth();
    void TranscribeBook();
    void TranscribeBookBack();
    void ChangeLanguage();
    void Die();
    void WriteSpeeches();
    void ClearView();
    void RaiseSpells();
    void GiveExperience();
    void MasterAbilities();

    // ---- PlayerController.cpp
    void ShowChatBubbles();
    void CountTooltipsDown();
    void RunClocks();
    void LookForHiddenThings();
    void MeetCreatures();
    void EnterTriggers();
};
