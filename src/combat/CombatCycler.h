#pragma once
#include "platform/Component.h"
#include "platform/Layers.h"
#include <vector>

class AbilityBase;
class EntityStats;
class FeatController;
class MonsterBase;
class PointLight;
class QuickSlotButton;
class Slider;
class Sprite;
class SpriteRenderer;
class StashBase;
class StatChange;
class Tilemap;
class TraitBase;

// What the present turn and its action know. All of it begins anew with every turn.
struct TurnState {
    // What was begun
    bool actionInProgress = false;                                  // presses on the board start nothing new
    bool abilityInProgress = false, attackAbility = false, attackAbilityResponse = false, moveAbility = false, castingSpell = false;
    bool waitingForResponse = false, targetAllied = false, selectTilePosition = false;          // for its target
    bool resistKnockbackTemp = false, performAbCheckInCalc = false, useAttackTypeAnim = true;
    std::string activeAbilityName;
    float deferredMagicLossAttack = 0, deferredMagicLossTurnEnd = 0;                            // mana to be taken with the attack, or the end of the turn
    float maxRange = -1, minRange = -1;                             // of the weapon; -1: none

    // How it goes
    bool moved = false, tookTurnEndingAction = false, failedToCompleteAnAction = false, cannotReachTarget = false, turnInProcessOfEnding = false;
    bool beforeAfriadOver = false;                                  // waits until nobody runs in fear
    bool showAvailableMoves = false;                                // tiles that the present hero can reach
    int showAvailableMovesNum = 0;

    // Turns that play by themselves
    std::string currentActionName, abilityActionName;
    List<std::string> strCut2;                                      // the words of the action: the second names the rule for the target
    Handle<Object> currentTarget;
    int attemptNum = 1;
    bool skippedAutoPhase1 = false, attemptedAnAction = false, preparingToSkip = false, tryAttackingAnotherTarget = false, outOfMagicPoints = false;
    bool makeAttack = false, castSpell = false, needToMove = false, needToUseMoveAbility = false, needToUseAttackAbility = false;
    bool needToUseStationaryAbility = false, isTargetInRange = false, foundValidTarget = false;
};

// The battle, from the loading of its arena until the party has left it. Its sources are named below, each with what it does.
class CombatCycler : public Component, public TurnState {
    DESCRIBED(CombatCycler)

    // ---- CombatCyclerState.cpp
    // What is known of the battle in progress: who fights, whose turn it is, and what that one is doing. A new controller comes with
    // every arena.

    // Who works with it
    FIELD(Handle<class Database>, database);
    FIELD(Handle<class PartyController>, partyController);
    FIELD(Handle<Object>, partyManager);
    FIELD(Handle<Object>, gameManager);
    FIELD(Handle<class BuffController>, buffController);
    FIELD(Handle<class ToggleLight>, toggleLight);
    FIELD(Handle<class GenerateMonsterRoster>, generateMonsterRoster);
    FIELD(Handle<class Leveler>, leveler);
    FIELD(Handle<class MessageQueuer>, messageQueuer);
    FIELD(Handle<class UIController>, uiController);
    FIELD(Handle<class QuickSlotButton>, quickSlotButton);
    NEEDED(Handle<class CombatCalculator>, combatCalculator);
    NEEDED(Handle<class CombatAbilities>, combatAbilities);
    NEEDED(Handle<class MusicController>, musicController);
    FIELD(Handle<Object>, quickSlots);                              // the first row of the hero's abilities
    FIELD(Handle<class FindPathing>, testPather);

    // The arena
    FIELD(Handle<Object>, activateTriggers);                        // holds what is set off when the battle starts
    FIELD(Handle<Object>, thePlayer);
    FIELD(Handle<Object>, theCamera);
    NEEDED(Handle<Object>, combatTorchImage);
    NEEDED(Handle<PointLight>, combatLight);
    FIELD(Handle<PointLight>, actionLight);                         // follows whoever acts
    FIELD(Handle<Object>, combatTorchDup);
    FIELD(Handle<Object>, campFire);
    FIELD(Handle<Object>, dummyLightObj);
    FIELD(bool, torchIsBeingHeld);
    FIELD(bool, torchStatusStStart);                                // as it was before the battle
    FIELD(bool, testing);                                           // a tutorial drives the battle: clicking stays off
    FIELD(Handle<Object>, arenaBarrier);
    FIELD(Handle<Object>, combatGrid);
    FIELD(Handle<Object>, combatItems);
    NEEDED(Handle<Object>, combatStashObj);
    NEEDED(Handle<Object>, TileHolder);
    FIELD(Handle<Object>, propHolder);
    FIELD(Handle<Object>, propBlockersHolder);
    FIELD(int, propHolderMin);
    FIELD(int, propHolderMax);
    FIELD(int, propBlockersHolderMin);
    FIELD(int, propBlockersHolderMax);
    FIELD(Handle<Object>, tempBlockers);
    FIELD(Handle<Object>, waterPresence);
    FIELD(bool, noNewMonsters);
    FIELD(Ref<Sprite>, infoButtonNormal);
    FIELD(Handle<Object>, highlighterHolder);                       // marks on tiles go below these two
    FIELD(Handle<Object>, secondaryHighlighterHolder);
    NEEDED(Handle<Tilemap>, allSpotsTile);                          // where somebody may be placed
    NEEDED(Handle<Tilemap>, allySpots);
    NEEDED(Handle<Tilemap>, fleeTiles);
    FIELD(Handle<Tilemap>, frontLineSpotsTile);
    FIELD(Handle<Tilemap>, midLineSpotsTile);
    FIELD(Handle<Tilemap>, rearLineSpotsTile);
    NEEDED(Handle<Tilemap>, ambushedLineSpotsTile);
    FIELD(Handle<Tilemap>, noStaticSpawns);
    NEEDED(Handle<Tilemap>, entireSpawnField);

    // Whose turn it is: all four describe the same combatant
    FIELD(Handle<Object>, currentEntity);
    FIELD(Handle<class CombatController>, currentEntityController);
    FIELD(Handle<class EntityController>, currentEC);
    FIELD(Handle<class EntityStats>, currentEntityStats);

    // What it brings
    FIELD(float, experienceAccumulation);                           // of the fallen enemies
    FIELD(Ref<StashBase>, combatStash);
    FIELD(Handle<class StashController>, combatStashC);
    FIELD(List<Handle<Slider>>, activeSliders, newList);            // hidden while a menu is open
    FIELD(List<Handle<Object>>, turnOrderOutliners, newList);
    FIELD(List<std::string>, analyzedMonsters, newList);            // names of templates, in this battle
    FIELD(Vec3, entityStartPosition);

    // Aiming
    FIELD(Handle<Object>, areaOfEffectHighlighter);
    FIELD(Handle<Object>, areaOfEffectHighlighter1);
    FIELD(Handle<Object>, areaOfEffectHighlighter2);
    Routine releaseIE;                                              // shows the aim while the press is held
    FIELD(bool, waitingToReleasePhase2);
    FIELD(bool, activatingReleasePhase2);
    FIELD(Handle<Object>, animated_movement_highlighter);
    FIELD(Handle<Object>, final_animated_movement_highlighter);
    FIELD(Handle<Object>, turnCycleHighlighter);                    // under whose turn it is
    FIELD(Handle<Object>, pathHighlighter);

    FIELD(bool, pressedSkipLastFrame);                              // one press skips one turn
    FIELD(bool, pressedDelayLastFrame);

    // On the field
    FIELD(List<Handle<SpriteRenderer>>, hiddenOutliners, newList);
    FIELD(List<Handle<class CombatPropController>>, allProps, newList);
    FIELD(List<std::string>, playedTaunt, newList);                 // names of templates whose taunt was heard
    FIELD(List<Handle<CombatController>>, lastAttackedByHero, newList);     // the latest first

    // The order of turns: place i of the three lists is the same combatant. Whoever dies, turns to stone or flees keeps its place
    // and is passed over.
    FIELD(List<Handle<Object>>, allEntitiesList, newList);
    FIELD(List<Handle<CombatController>>, allCombatController, newList);
    FIELD(List<Handle<EntityStats>>, allEntityStats, newList);

    // The sides
    FIELD(List<Handle<Object>>, allEnemiesList, newList);           // fallen ones too, in the order of their sliders
    FIELD(List<Handle<CombatController>>, allEnemiesCC, newList);
    FIELD(List<Handle<CombatController>>, statSliderCC, newList);
    FIELD(List<Handle<Object>>, allLivingEntitiesList, newList);    // of both sides
    FIELD(List<Handle<Object>>, enemiesList, newList);              // still standing; the battle is won when it is empty
    FIELD(List<Handle<CombatController>>, enemiesCControllers, newList);
    FIELD(List<Handle<Object>>, deadEnemiesList, newList);          // in the order in which they fell
    FIELD(List<Handle<Object>>, deadHeroesList, newList);
    FIELD(List<Handle<Object>>, incapacitatedHeroesList, newList);  // turned to stone
    FIELD(List<Handle<Object>>, fledHeroesList, newList);
    FIELD(List<Handle<Object>>, heoroesStartedDead, newList);
    FIELD(List<Handle<Object>>, tempHeroesList, newList);           // summoned
    FIELD(List<Handle<Object>>, heroesList, newList);               // the heroes' side still standing, with all who help them
    FIELD(List<Handle<Object>>, failedTargets, newList);            // of the present action
    FIELD(List<Handle<class ObjectTimer>>, objectTimers, newList);
    FIELD(List<Handle<Object>>, ventCracks, newList);
    FIELD(List<Handle<class WardController>>, pulseEmitters, newList);
    FIELD(List<Handle<CombatController>>, delayTurnList, newList);  // their turn is still to come

    // A hero called in for another, until the party leaves
    FIELD(Handle<Object>, swappedCharacter);
    FIELD(Handle<Object>, originalSwap);
    FIELD(int, swappedIndex);

    FIELD(List<std::string>, usedAbilities, newList);               // those that work once in a turn
    FIELD(List<std::string>, endAlerts, newList);                   // "Reziri/Mastered/Slam"

    // Counters
    FIELD(int, heroesAtStart);                                      // who could fight
    FIELD(List<Handle<PointLight>>, listOfLights, newList);
    FIELD(List<std::string>, actionList, newList);                  // still open in this turn
    FIELD(std::string, strToCut2);                                  // the same
    FIELD(int, entityCycleNum);                                     // the place whose turn it is
    FIELD(int, previousCycleNum);
    FIELD(int, bruteStage);                                         // 1 while the frame is worked out, 2 after: brutes are drawn larger then
    FIELD(bool, quickPressDelay);
    FIELD(bool, selectionActive);                                   // presses on the board wait

    // The turn and its action. What begins anew with every turn belongs to `TurnState`.
    bool isHandedOver = false;                                      // whoever has the turn may act
    FIELD(bool, turnCycleStarted);                                  // between two turns
    FIELD(List<Vec2>, availableMoves, newList);
    FIELD(bool, doINeedLineOfSight);
    FIELD(std::string, eachTurnEffectHappened);                     // to whom
    FIELD(std::string, accurateAbilityName);
    FIELD(std::string, abilityActionText);
    FIELD(float, buttonDelayer, 1);                                 // presses on the board count from 0 on

    // Placing
    FIELD(List<Vec3>, takenSpaces, newList);
    FIELD(List<Vec3>, fleePositions, newList);
    FIELD(Vec3, placementLocation);
    FIELD(float, placementLocationY);
    FIELD(List<Vec3>, tileMapPositions, newList);
    FIELD(List<Vec2>, allSpots, newList);
    FIELD(Layers, placementMask);
    FIELD(Layers, blockMask);
    FIELD(Layers, minorBlockMask);
    FIELD(int, numberIterator);                                     // makes names unique; saved with the game
    FIELD(List<Handle<Object>>, entityColliders, newList);
    FIELD(List<Vec3>, surroundingTiles, newList);
    FIELD(List<Vec3>, surroundingTilesTwoLayers, newList);
    FIELD(List<Vec3>, preservedTiles, newList);
    FIELD(List<Vec2>, preservedTilesTemp, newList);

    // Turns that play by themselves
    FIELD(Handle<Object>, cascader);
    FIELD(List<Handle<Object>>, potentialTargets, newList);
    FIELD(List<Handle<Object>>, highlightedOpponents, newList);
    FIELD(List<Handle<Object>>, targetList, newList);
    FIELD(List<Vec3>, potentialTiles, newList);
    FIELD(Vec3, chosenTile, Vec3{-100, -100, -100});                // none
    FIELD(bool, doIHaveLineOfSight);
    FIELD(float, lastDistanceChecked);

    // Rounds and turns
    FIELD(bool, roundBegun);                                        // everybody has come in
    FIELD(bool, roundOverPreEmpt);                                  // the end has begun: turns stop at their next step
    FIELD(bool, roundOver);                                         // its results are shown
    FIELD(bool, partyLeaves);                                       // the player has closed them
    FIELD(bool, victoryTaunt);
    FIELD(bool, myFirstTurn, true);
    FIELD(bool, turnInProgress);
    FIELD(bool, turnAffectingActionInProgress);                     // something beside the turn still runs
    FIELD(bool, endConditionsMet);
    FIELD(bool, forceEnd);
    FIELD(bool, assessingTurnEnd);
    FIELD(bool, lateCycle);
    FIELD(bool, initializing);

    // What the party knew of its enemies
    FIELD(float, loreAtStart);
    FIELD(List<std::string>, loreBoostName, newList);               // names of templates
    FIELD(List<float>, loreBoostValue, newList);

    // Aim and pointer
    FIELD(float, tempMaxRange);                                     // of the ability or spell
    FIELD(float, tempMinRange);
    FIELD(Vec3, releasedPos);
    FIELD(bool, releasedWithController);
    FIELD(bool, handlingInventory);                                 // it is open
    FIELD(Vec2, mousePosXY);                                        // the tile under the pointer, now and before
    FIELD(Vec2, oldMousePosXY);
    FIELD(Vec2, controllerPosXY);                                   // and under the pad's cursor
    FIELD(Vec2, oldControllerPosXY);
    FIELD(bool, cancelledClick);
    FIELD(bool, mouseGoingUp);

    Routine turnEndAssesser;                                        // the watch for the end of the turn
    Routine combatCycler;                                           // the running turn

    FIELD(int, lvlDifference);
    FIELD(float, lvlDiffMod);
    FIELD(int, roundsPassed, 1);
    FIELD(float, actionStartTime);                                  // in game time; 0 until the turn is set up
    FIELD(int, linesBeforeTurn);                                    // of the log book, as the turn began
    FIELD(int, turnNumber);                                         // another one for each action of a combatant

    CombatCycler();
    // Of both sides, in the order of turns. Whoever waits between two of them asks the next one again.
    List<Handle<CombatController>> Present() const;
    void BeginAction();
    bool CheckMovements() const;                                    // somebody walks
    bool CheckAttacking() const;
    void PlaceTurnHighlighter(Handle<CombatController> entityToHighlight);
    void UsePlayersSpeed() const;                                   // of battles

    // ---- CombatPlacement.cpp
    // Where everybody comes onto the field, and where they end up. The party's side lies left of x = 0, that of its enemies right of it.
    static constexpr Vec3 noSpot{9999, 9999, 9999};

    // Both give the place where it comes in, and set where it goes; `noSpot`: there is no room.
    Vec3 GatherFormationInfo(CombatController& entityToPlace);
    Vec3 SetRandomLocation(CombatController& entityToPlace, const Tilemap& areaToPlace);

    // Gives it a free tile at its destination or near it, with a way there from its side of the field. False: there is none.
    bool TestDestination(CombatController& cController, EntityController& eController);

    Vec3 TestValidityOfZero(EntityController& eController, Vec3 zeroPos) const;     // or the next tile to the right that it would walk on
    bool TestTileEmpty(Vec2 testPosition, bool blockMinor) const;                   // minor things only stop walkers
    bool IsAlly(const CombatController& fighter) const;                             // came along with the party

    // ---- CombatGeneration.cpp
    // Brings the party, its allies and its enemies into the arena and rolls who moves first.
    void GeneratePartyAssets();
    void GenerateAlliedAssets();
    void GenerateEnemiesAssets();
    void DetermineInitiativeOrder();

    // Brutes are larger only to the eye: while a frame is worked out they stand on their tile like others.
    void MakeBrutesSmall();
    void MakeBrutesBig();
    void StandOnTiles();                                // until the next picture: before anybody asks who stands where

    // ---- CombatArrivals.cpp
    // Whoever joins a battle that is already going on, and what the one whose turn it is does beside fighting.

    // Fights for the party as a "hero", else as an "enemy"; the bonus raises its level. It moves after all others. None if there is no
    // such template. The destination changes nothing.
    Handle<Object> AddEntity(const std::string& entityName, Vec3 addLocations, Vec3 destinationLocations, const std::string& heroOrEnemy, int startLayer, float summoningBonus);
    void SummonHero(const std::string& heroName);       // from those who wait, in the place of the hero whose turn it is

    void InitiateTaunt();
    void FlipCharacter();                               // it turns round, if it can move at all

    // ---- CombatLight.cpp
    // The light by which the battle is fought: the camp's fire, or a torch on the ground or in somebody's hand.
    void DetermineLightType();
    void FindCampPlacement();                           // where an ambushed party wakes up

    Object& Torch() const;                              // by a fire it is a spare one, lit as soon as somebody holds it
    void CreateDummyLight(Handle<Object> attachTo);     // a held torch shines from where its bearer stands
    void DropTorch(CombatController& bearer);           // burning, onto its tile; nothing happens if it holds none
    void PickUpTorch(Handle<Object> torchHolder);       // into the weapon that it is the flame of

    // False: the heroes' weapons and shields go back to the things they wear, while the inventory is open. True: into their hands.
    void PutItemsBackIntoPlace(bool activate);

    // ---- CombatDressing.cpp
    // Makes every battle in one arena look different.
    void PanTileStrips();                               // bands of ground move sideways, or are not there at all
    void RandomizeProps();                              // things stand where nobody has to walk
    void DisableTempBlockers();

    // ---- CombatSetUp.cpp
    // How a battle begins. As the arena is made, everybody is chosen, placed and ordered; before its first frame they set out onto the
    // field. The first turn begins when all have come in.
    void Created() override;
    void Enabled() override;
    void Start() override;

    void DisablePlayer();                               // the leader's walking figure leaves the field
    void SetTirednessValues();                          // fighting those who are stronger wears the party out

    // ---- CombatTurnEnds.cpp
    // A turn ends by itself when its combatant has nothing left to do.

    // Looks a hundred times a second. Each turn has its own; only one is at work.
    Routine TurnEndAssesser();
    bool IsNobodyLeftToFight() const;                   // and nothing is under way
    bool IsStriking() const;                            // whose turn it is
    Routine WaitBeforeCycle(float timeToWait, Handle<CombatController> thisCC);         // it taunts, as it could still walk

    // ---- CombatTurns.cpp
    // The change of turns. Whoever ends a turn advances the order, clears `turnInProgress` and starts the next change. It goes on when
    // everybody stands on a tile.
    void StartTurnCycle();                              // its routine is in `combatCycler`
    Routine CycleTurn();
    void IncreaseCycleNum();                            // spends an action; with the last of them the order moves on
    void ForceEndTurn();
    bool IsTurnOpen() const;                            // somebody may still begin something in it
    static void ShowIdleBow(CombatController& fighter);         // no arrow on it; other weapons stay as they are

    // Takes the combatant whose turn comes. Whatever lasts for a number of its turns is a turn shorter then. Nobody begins a turn without
    // enemies, and the last of them may die here.
    void HookScripts();
    void SetUpScriptConnections();
    void LeaveSpellsToBearers(const Object& caster) const;      // who has no more turns: from now on theirs count

    // ---- FleeAndDelay.cpp
    // A turn may pass without an action, and a battle without a victory.
    void SkipTurn();
    void DelayTurn(int amountToDelay);                  // behind the next one who lives, whatever the amount
    void ChangeEntityNum(Handle<Object> entityToMove, int amountToDelay);
    void RemoveFromDelayList();

    void CheckFleePosition();                           // from the edge of the field a hero may leave it
    void Flee();

    void DetectBattleEnd();
    void KillAll();                                     // for developers

    // ---- CombatRounds.cpp
    // The first turn of a battle, and what comes after the last.
    void BeginFirstRound();                             // once everybody has come in
    void ShowFallen() const;                            // among the results
    void QuickLoad();                                   // leaves the battle for the game saved quickly

    // ---- CombatReach.cpp
    // What can be hit from where.
    bool IsMyTargetInRange(Vec3 testFromPos, Handle<Object> thisTarget);        // of the present action
    // Combatants never hide each other, walls do. The mask is that of whose turn it is.
    bool DoIHaveLineOfSight(Handle<Object> looker, Vec3 lookerPos, Handle<Object> target, Vec3 targetPos, bool ignoreThis);

    // ---- CombatFrames.cpp
    // What the battle looks after in every frame: clocks, keys, who stands behind what.
    void Update() override;
    void AfterUpdate() override;

    Routine FramDelayFunction(Handle<CombatController> cC, std::string functionToDelay, int functionInt);       // at the end of this frame
    void DelayedShake(float duration, float amount, float delayTime);
    Routine DelayedShakeIE(float duration, float amount, float delayTime);
    void RemoveQuickPressDelay();                       // with the end of this frame
    Routine RemoveQuickPressDelayIE();
    void CycleEntities(Vec3 direction);                 // the pad's frame moves to the next combatant that way

    // ---- QuickBar.cpp
    // The abilities and spells at hand for the hero whose turn it is, and which of them it can use now.
    void PopulateQuickBarIcons();
    void CheckButtonAvailability();

    // ---- TurnOrderBar.cpp
    // Who moves when: a portrait for each who still stands, named by its place in the order.
    void PopulateTurnOrderIcons();

    // ---- CombatDisplay.cpp
    // What the screen shows of the battle: whose turn it is, how everybody fares, and what the present hero can do.
    void ToggleButtons(bool enable);                    // those of heroes only; some are gone once it has moved or acted
    void SetCombatButtons();                            // keys and pads reach them, and the portraits
    void CheckForActionText();
    void RunTutorialChecks();

    // Bars of life
    void UpdateMonsterSlider(EntityStats& stats);
    void UpdateSliderPositions();

    // On the field
    void AssessAvailablePositions(Handle<CombatController> cC, int moveCountOffset);           // only for whose turn it is
    void MakeHighlightPath(Vec2 positionToDrop);        // marks the way there
    void PlaceHighlighterOntoLastAttacked();            // the pad's frame
    void LeadFrameOn();                                 // where somebody stood, a press of pad or keys would only walk

    // ---- CombatAim.cpp
    // Heroes aim as long as the press is held. What was chosen acts where the player lets go.

    // "SubForMouseButtonDown" aims at a tile, anything else at somebody: without anybody there the ability goes on waiting. The other mouse
    // button, or the pad's east or west, takes back the aim, not the ability. Kept in `releaseIE`.
    Routine SpellAbilityHoldPattern(std::string messageToSend);
    // Whom a press there means: whoever stands on the tile, else a large one whose body covers it.
    Handle<CombatController> FighterAt(Vec3 screenPoint) const;
    void TakeBack();                                    // the press, and the area that it showed

    // ---- CombatCycler.cpp
    static constexpr int callOrder = -800;              // its frame begins before that of the combatants

    // ---- CombatWards.cpp: wards and auras on the field
    bool CheckForWardInteraction(EntityController& entityC);       // true: it has no life left
    void CheckWardimers();
    void AddWardTypeToMyAvoidanceTilemaps(EntityController& myEC);
    void CheckForAuras(CombatController& thisCC, bool doOnHit, Handle<EntityStats> defenderStats);
    void RemoveAuraFromEntity(Object& toRemoveFrom, WardController& toRemove);
    void RemoveAllAurasFromEntity(Object& toRemoveFrom);
    bool CheckForProhibitedTerrain(const Object& prohibitedEntity, Vec3 placementLocation) const;

    // Nobody asks for these.
    FIELD(bool, alwaysUseWater);
    FIELD(Handle<Object>, inProgressAlert);
    FIELD(Ref<Sprite>, infoButtonT);                                // of the tooltip button, in a battle that teaches
    FIELD(Handle<Object>, waterSwap);
    FIELD(Handle<Object>, mainLightWard);
    FIELD(List<Handle<Object>>, alliesList, newList);
    FIELD(bool, summoningHero);
    FIELD(float, deferredMagicLossMove);                            // mana to be taken with the move
    FIELD(List<Vec3>, lastResortPositions, newList);
    FIELD(float, placementLocationX);
    FIELD(List<Vec3>, surroundingTilesThreeLayers, newList);
    FIELD(List<Vec3>, allSpawnPositions, newList);
    FIELD(List<Vec3>, availableSpawnTiles, newList);
    Routine DestroyViewBlocker();

private:
    // ---- CombatPlacement.cpp
    std::vector<Vec2> SpotsOf(const Tilemap& area) const;
    bool IsTaken(Vec2 tile) const;
    bool IsOpen(const CombatController& fighter, Vec3 spot) const;
    Vec3 EntryPoint(const CombatController& fighter) const;
    List<Vec3> FindCandidates(const CombatController& fighter) const;
    bool TryDestination(CombatController& fighter, EntityController& body, Vec3 tile, Vec3 zero);
    void KeepLastWayFree() const;

    // ---- CombatGeneration.cpp
    void RollInitiative(EntityStats& stats) const;
    void RollInitiative(EntityStats& stats, float around) const;
    void TakePlace(CombatController& fighter, int sortingOrder);
    void TakeEnemySide(CombatController& fighter);
    void GiveTraits(CombatController& fighter);
    void BeginTraits(CombatController& fighter);        // and what the party knows of its kind
    void NameAfter(Object& fighter, std::string_view kind);
    void AddHiddenFrame(CombatController& fighter);     // shown while it stands behind something
    void Appear(CombatController& fighter, Color flash);                    // at once, where nobody walks in
    void JoinAgain(CombatController& hero);             // who has fought before
    void ReadyHero(CombatController& hero);
    void BeginHeroTraits(CombatController& hero);
    void HideQuickSlots();
    void PlaceHero(CombatController& hero, int member);
    void AddFormationBonus(EntityStats& stats, const std::string& name) const;

    // ---- CombatArrivals.cpp
    Handle<Slider> GiveSlider(CombatController& fighter, Vec3 size);        // hidden
    void ReplaceInLists(CombatController& hero);
    void EquipSummoned(CombatController& hero, const std::string& heroName);
    void TakeOverTurn(CombatController& hero);

    // ---- CombatLight.cpp
    void LightCampFire();
    void LightTorch();
    Handle<WardController> MakeLightWard(const std::string& type, int stepsOutwards, float dimensions, const std::string& name);
    void GiveTorchWards(Handle<Object> carrier);
    void TakeUpWeapon(CombatController& hero);
    void PutAwayWeapon(CombatController& hero);
    void HandleShield(CombatController& hero, bool activate);
    void DropLostAuras(CombatController& hero);

    // ---- CombatDressing.cpp
    void FindFreeSpots();
    std::vector<Handle<Object>> Scatter(const Handle<Object>& models, int count) const;
    void RemoveHiddenProps(const std::vector<Handle<Object>>& placed) const;

    // ---- CombatSetUp.cpp
    void ChooseWater();
    // As the arena is made
    void TakeServices();
    void LookAtArena();
    void PrepareScreen();
    void PrepareMarkers();
    void PlayBattleMusic();
    void Muster();
    void FindExits();

    // Before its first frame
    void ResetInterface();
    void SendEverybodyIn();
    void Dismiss(CombatController& monster);
    void RegenerateParty();
    void AnnounceAmbush();
    void RunStartTriggers();
    void ShowBattle();

    bool isBattle_ = false, hasBegun_ = false;

    // ---- CombatTurnEnds.cpp
    enum class Failure { None, TurnEnds, GoesOn };
    void EndTurn();
    Failure AssessFailure();

    // ---- CombatTurns.cpp
    // The turn that ends
    List<Handle<StatChange>> FindTeleports() const;
    Routine CarryBack(StatChange& teleport);
    void ReleaseHands();
    void AdvancePattern();
    void HoldWalker();
    Routine ComeToRest();
    bool IsSomebodyOnTheWay();
    void SnapToTiles();
    Vec2 FindRest(const CombatController& fighter, const std::vector<Vec2>& taken) const;
    void StopEverybody();
    void DealLastingDamage();
    void ForgetTurn();

    // The turn that begins
    void TakeNext();
    void Regenerate();
    bool IsSomebodyAfraid(bool mustStop) const;
    void WatchForEnd();
    void MeetWards();
    void ListActions();
    void BuryStragglers();
    void LoseTurn();
    void OfferFlight();
    bool IsHeldBack() const;
    void RunTurnTraits();
    void MarkTurn();
    void GiveSteps();
    void ShowOptions();
    void HandOver();

    bool MustPassOver() const;
    void PassOver();
    void CountDownItsSpells() const;
    void CountDownItsEffects();

    // ---- FleeAndDelay.cpp
    struct Place { Handle<Object> entity; Handle<CombatController> fighter; Handle<EntityStats> stats; };
    Place TakeFromOrder(int place) const;
    void PutIntoOrder(int place, const Place& who) const;
    int FirstLiving(int from) const;
    std::string NameOfCurrent() const;
    void HideTurnMarks() const;
    void Stand();

    // ---- CombatRounds.cpp
    void ShowKnownSliders();
    void OfferTutorial() const;
    void ShowFrozen(const CombatController& fallen, Object& picture) const;
    void ClearScreen() const;
    void DisbandParty() const;

    // ---- CombatFrames.cpp
    bool HasTurnTimedOut() const;
    void FollowPointer();
    void FindHidden();
    void ShowHidden(CombatController& fighter) const;
    void TakeAbilityKeys() const;
    void TakeTurnKeys();
    void TakeDeveloperKeys();
    void DismissTutorialTexts() const;

    // ---- QuickBar.cpp
    List<Handle<QuickSlotButton>> Slots() const;
    bool FitsWeapon(const AbilityBase& skill) const;
    void OfferAbility(QuickSlotButton& slot, const AbilityBase& ability) const;
    void OfferSpell(QuickSlotButton& slot, const std::string& name);
    void LearnMissiles() const;

    // ---- TurnOrderBar.cpp
    void ShowFace(Object& portrait, const CombatController& fighter) const;
    void PlaceBar(Vec3 firstPlace, float step, int portraits);

    // ---- CombatDisplay.cpp
    bool HasActed() const;

    // ---- CombatAim.cpp
    void ShowArea();
    Vec3 AimPoint(bool byPad, bool atTile) const;
    void Deliver(bool atTile, Vec3 tile);
    void DestroySpellHighlighter() const;
};
