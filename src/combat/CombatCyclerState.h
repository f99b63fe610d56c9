#pragma once
#include "platform/Component.h"
#include "platform/Layers.h"

class PointLight;
class Slider;
class Sprite;
class SpriteRenderer;
class StashBase;
class Tilemap;

// What is known of the battle in progress: who fights, whose turn it is, and what that one is doing. A new controller comes with
// every arena.
class CombatCyclerState : public Component {
    DESCRIBED(CombatCyclerState)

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
    FIELD(Handle<class CombatCalculator>, combatCalculator);
    FIELD(Handle<class CombatAbilities>, combatAbilities);
    FIELD(Handle<class MusicController>, musicController);
    FIELD(Handle<Object>, quickSlots);                              // the first row of the hero's abilities
    FIELD(Handle<class FindPathing>, testPather);

    // The arena
    FIELD(Handle<Object>, activateTriggers);                        // holds what is set off when the battle starts
    FIELD(Handle<Object>, thePlayer);
    FIELD(Handle<Object>, theCamera);
    FIELD(Handle<Object>, combatTorchImage);
    FIELD(Handle<PointLight>, combatLight);
    FIELD(Handle<PointLight>, actionLight);                         // follows whoever acts
    FIELD(Handle<Object>, combatTorchDup);
    FIELD(Handle<Object>, campFire);
    FIELD(Handle<Object>, mainLightWard);
    FIELD(Handle<Object>, dummyLightObj);
    FIELD(bool, torchIsBeingHeld);
    FIELD(bool, torchStatusStStart);                                // as it was before the battle
    FIELD(bool, testing);                                           // a tutorial drives the battle: clicking stays off
    FIELD(Handle<Object>, arenaBarrier);
    FIELD(Handle<Object>, combatGrid);
    FIELD(Handle<Object>, combatItems);
    FIELD(Handle<Object>, combatStashObj);
    FIELD(Handle<Object>, TileHolder);
    FIELD(Handle<Object>, propHolder);
    FIELD(Handle<Object>, propBlockersHolder);
    FIELD(int, propHolderMin);
    FIELD(int, propHolderMax);
    FIELD(int, propBlockersHolderMin);
    FIELD(int, propBlockersHolderMax);
    FIELD(Handle<Object>, tempBlockers);
    FIELD(Handle<Object>, waterPresence);
    FIELD(Handle<Object>, waterSwap);
    FIELD(bool, alwaysUseWater);
    FIELD(bool, noNewMonsters);
    FIELD(Handle<Object>, inProgressAlert);
    FIELD(Ref<Sprite>, infoButtonT);                                // of the tooltip button, in a battle that teaches
    FIELD(Ref<Sprite>, infoButtonNormal);
    FIELD(Handle<Object>, highlighterHolder);                       // marks on tiles go below these two
    FIELD(Handle<Object>, secondaryHighlighterHolder);
    FIELD(Handle<Tilemap>, allSpotsTile);                           // where somebody may be placed
    FIELD(Handle<Tilemap>, allySpots);
    FIELD(Handle<Tilemap>, fleeTiles);
    FIELD(Handle<Tilemap>, frontLineSpotsTile);
    FIELD(Handle<Tilemap>, midLineSpotsTile);
    FIELD(Handle<Tilemap>, rearLineSpotsTile);
    FIELD(Handle<Tilemap>, ambushedLineSpotsTile);
    FIELD(Handle<Tilemap>, noStaticSpawns);
    FIELD(Handle<Tilemap>, entireSpawnField);

    // Whose turn it is: all four describe the same combatant
    FIELD(Handle<Object>, currentEntity);
    FIELD(Handle<class CombatController>, currentEntityController);
    FIELD(Handle<class EntityController>, currentEC);
    FIELD(Handle<class EntityStats>, currentEntityStats);

    // What it brings
    FIELD(float, experienceAccumulation);                           // of the fallen enemies
    FIELD(int, itemsAccumulated);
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
    FIELD(List<Handle<Object>>, alliesList, newList);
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
    FIELD(std::string, currentActionName);
    FIELD(std::string, strToCut2);                                  // the same, and its words: their second names the rule for the target
    FIELD(List<std::string>, strCut2);
    FIELD(int, entityCycleNum);                                     // the place whose turn it is
    FIELD(int, previousCycleNum);
    FIELD(bool, usingPortrait);                                     // the last press came by a portrait
    FIELD(bool, summoningHero);
    FIELD(int, bruteStage);                                         // 1 while the frame is worked out, 2 after: brutes are drawn larger then
    FIELD(bool, quickPressDelay);
    FIELD(bool, selectionActive);                                   // presses on the board wait

    // The turn and its action: all of these begin anew with every turn
    FIELD(bool, turnCycleStarted);                                  // between two turns
    FIELD(bool, actionInProgress, true);                            // presses on the board start nothing new
    FIELD(bool, bypassForEntityClick);                              // but the next one on a combatant does
    FIELD(bool, abilityInProgress);
    FIELD(bool, attackAbility);
    FIELD(bool, attackAbilityResponse);
    FIELD(bool, moveAbility);
    FIELD(bool, castingSpell);
    FIELD(bool, waitingForResponse);                                // for its target
    FIELD(bool, targetAllied);
    FIELD(bool, selectTilePosition);
    FIELD(bool, useAttackTypeAnim, true);
    FIELD(bool, performAbCheckInCalc);
    FIELD(bool, tookTurnEndingAction);
    FIELD(bool, failedToCompleteAnAction);
    FIELD(bool, cannotReachTarget);
    FIELD(bool, showAvailableMoves);                                // tiles that the present hero can reach
    FIELD(int, showAvailableMovesNum);
    FIELD(List<Vec2>, availableMoves, newList);
    FIELD(bool, skippedAutoPhase1);
    FIELD(bool, doINeedLineOfSight);
    FIELD(bool, resistKnockbackTemp);
    FIELD(std::string, eachTurnEffectHappened);                     // to whom
    FIELD(std::string, activeAbilityName);
    FIELD(std::string, accurateAbilityName);
    FIELD(std::string, abilityActionText);
    FIELD(float, deferredMagicLossMove);                            // mana to be taken with the move, the attack, the end of the turn
    FIELD(float, deferredMagicLossAttack);
    FIELD(float, deferredMagicLossTurnEnd);
    FIELD(int, attemptNum);
    FIELD(float, buttonDelayer, 1);                                 // presses on the board count from 0 on

    // Placing
    FIELD(List<Vec3>, takenSpaces, newList);
    FIELD(List<Vec3>, lastResortPositions, newList);
    FIELD(List<Vec3>, fleePositions, newList);
    FIELD(Vec3, placementLocation);
    FIELD(float, placementLocationX);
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
    FIELD(List<Vec3>, surroundingTilesThreeLayers, newList);
    FIELD(List<Vec3>, allSpawnPositions, newList);
    FIELD(List<Vec3>, availableSpawnTiles, newList);
    FIELD(List<Vec3>, preservedTiles, newList);
    FIELD(List<Vec2>, preservedTilesTemp, newList);

    // Turns that play by themselves
    FIELD(Handle<Object>, cascader);
    FIELD(int, chooseAction);
    FIELD(List<Handle<Object>>, potentialTargets, newList);
    FIELD(List<Handle<Object>>, highlightedOpponents, newList);
    FIELD(List<Handle<Object>>, targetList, newList);
    FIELD(Handle<Object>, currentTarget);
    FIELD(std::string, whoToTarget);
    FIELD(List<Vec3>, potentialTiles, newList);
    FIELD(Vec3, chosenTile, Vec3{-100, -100, -100});                // none
    FIELD(bool, makeAttack);
    FIELD(bool, castSpell);
    FIELD(bool, needToMove);
    FIELD(bool, needToUseMoveAbility);
    FIELD(bool, needToUseAttackAbility);
    FIELD(bool, needToUseStationaryAbility);
    FIELD(bool, isTargetInRange);
    FIELD(bool, doIHaveLineOfSight);
    FIELD(bool, attemptedAnAction);
    FIELD(bool, foundValidTarget);
    FIELD(bool, preparingToSkip);
    FIELD(bool, tryAttackingAnotherTarget);
    FIELD(bool, outOfMagicPoints);
    FIELD(std::string, actionToTake);
    FIELD(std::string, abilityActionName);
    FIELD(float, lastDistanceChecked);

    // Rounds and turns
    FIELD(bool, roundBegun);                                        // everybody has come in
    FIELD(bool, roundOverPreEmpt);                                  // the end has begun: turns stop at their next step
    FIELD(bool, roundOver);                                         // its results are shown
    FIELD(bool, victoryTaunt);
    FIELD(bool, myFirstTurn, true);
    FIELD(bool, turnInProcessOfEnding);
    FIELD(bool, turnInProgress);
    FIELD(bool, turnAffectingActionInProgress);                     // something beside the turn still runs
    FIELD(bool, endConditionsMet);
    FIELD(bool, forceEnd);
    FIELD(bool, assessingTurnEnd);
    FIELD(bool, beforeAfriadOver);                                  // waits until nobody runs in fear
    FIELD(bool, lateCycle);
    FIELD(bool, initializing);
    FIELD(bool, moved);

    // What the party knew of its enemies
    FIELD(float, loreAtStart);
    FIELD(List<std::string>, loreBoostName, newList);               // names of templates
    FIELD(List<float>, loreBoostValue, newList);

    // Aim and pointer
    FIELD(float, maxRange);                                         // of the weapon; -1: none
    FIELD(float, minRange);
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

    CombatCyclerState();
    void BeginAction();
    bool CheckMovements() const;                                    // somebody walks
    bool CheckAttacking() const;
    void PlaceTurnHighlighter(Handle<CombatController> entityToHighlight);
    void UsePlayersSpeed() const;                                   // of battles

protected:
    class CombatCycler& Whole();                                    // the families of its operations reach each other through it
};
