#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class ParticleSystem;
class SceneBase;
class SkillBase;
class Tilemap;

// What is going on in the scene now shown: who and what is there, and what the player may do.
class SceneState : public Component {
    DESCRIBED(SceneState)
    enum class LocationState { Outdoor, Indoor, Underground, OverWorld };

    // The scene itself
    FIELD(std::string, sceneName);                                  // of its file
    FIELD(std::string, sceneTitle);                                 // on the banner; translations are found by it
    FIELD(std::string, sceneAbbrev);                                // follows names of containers and secrets in the records, after a "/"
    FIELD(bool, titlePopUp);                                        // shows the banner on entry
    FIELD(std::string, combatName);                                 // the scene in which its battles are fought
    FIELD(int, sceneLevel, 1);                                      // of its items and monsters
    FIELD(int, minimumMonsterLVL);
    FIELD(int, playerLevelTotal);
    FIELD(LocationState, m_locationState, LocationState::Outdoor);
    FIELD(bool, underGround);
    FIELD(bool, insideStructure);
    FIELD(bool, outside);
    FIELD(bool, overWorld);
    FIELD(Ref<SceneBase>, thisScene);                               // what is saved of it
    FIELD(Handle<Object>, sceneManager);                            // its own object

    // What may be done now, set and cleared by many
    FIELD(bool, inMenu);
    FIELD(bool, inCombat);
    FIELD(bool, dialogueOpen);
    FIELD(bool, runningDialogueChain);
    FIELD(bool, cutsceneWithCombat);
    FIELD(bool, inUITutorial);
    FIELD(bool, inTutorial);
    FIELD(bool, clickingDeactivated);
    FIELD(bool, disableAllClicking);
    FIELD(bool, disableCharClicking);
    FIELD(bool, disableUIClicking);
    FIELD(bool, disableMonsterHits);
    FIELD(bool, haltTime);
    FIELD(bool, searching);
    FIELD(bool, generatingItems);
    FIELD(bool, leavingCombat);
    FIELD(bool, finishedLoading);
    FIELD(bool, playerIsReady);
    FIELD(bool, withinFirstFrames, true);
    FIELD(bool, withinFirstHalfSecond, true);
    FIELD(bool, withinFirstSecond, true);

    // Who works with it
    FIELD(Handle<class ContainerDataHandler>, containerDataHandler);
    FIELD(Handle<class SpawnEntites>, spawnEntities);
    FIELD(Handle<class MusicController>, musicController);
    FIELD(Handle<class Database>, database);
    FIELD(Handle<class PlayerController>, playerController);
    FIELD(Handle<Object>, thePlayer);
    FIELD(Handle<Object>, playerCollider);
    FIELD(Handle<class CameraController>, camController);
    FIELD(Handle<class PartyController>, partyController);
    FIELD(Handle<class DayNightController>, dnController);
    FIELD(Handle<class UIController>, uiController);
    FIELD(Handle<class LoadNewArea>, loadNewArea);
    FIELD(Handle<class RespecController>, respecController);
    FIELD(Handle<class BrewController>, brewController);
    FIELD(Handle<Object>, combatManager);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only, as the next
    FIELD(Handle<class CombatCalculator>, combatCalculator);
    FIELD(Handle<Object>, blankScreen);
    FIELD(Handle<Object>, blankScreenMesh);
    FIELD(Handle<Object>, runeSymbols);
    FIELD(Handle<Object>, otherRunes);

    // In view now: things enter and leave these lists by themselves, and only what is in them is looked at
    FIELD(List<Handle<Object>>, nearbyEntities, newList);
    FIELD(List<Handle<class EntityController>>, nearbyEntityController, newList);
    FIELD(List<Handle<Object>>, nearbySecrets, newList);
    FIELD(List<Handle<class SecretController>>, nearbySecretController, newList);
    FIELD(List<Handle<Object>>, nearbyStashes, newList);
    FIELD(List<Handle<class StashController>>, nearbyStashController, newList);
    FIELD(List<Handle<Object>>, nearbyArcaneMarks, newList);
    FIELD(List<Handle<class ArcaneController>>, nearbyArcaneMarksController, newList);
    FIELD(List<Handle<Object>>, nearbyTriggers, newList);
    FIELD(List<Handle<class TriggerController>>, nearbyTriggerController, newList);
    FIELD(List<Handle<Object>>, nearbyDoors, newList);
    FIELD(List<Handle<class DoorController>>, nearbyDoorsController, newList);
    FIELD(List<Handle<Object>>, nearbyToggles, newList);
    FIELD(List<Handle<class ToggleController>>, nearbyToggleController, newList);
    FIELD(List<Handle<class PlaqueController>>, nearbyPlaqueController, newList);
    FIELD(List<Handle<class TriggerController>>, nearbyTriggerUseController, newList);
    FIELD(List<Handle<class FleeController>>, nearbyFleeController, newList);

    // In the whole scene
    FIELD(List<Handle<class EntityController>>, allEntities, newList);
    FIELD(List<Handle<class EntityController>>, allTownsfolk, newList);
    FIELD(List<Handle<class EntityController>>, toggledEntities, newList);
    FIELD(List<Handle<class StashController>>, allStashControllers, newList);
    FIELD(List<Handle<class ArcaneController>>, allArcaneMarksControllers, newList);
    FIELD(List<Handle<class KioskController>>, allKiosks, newList);
    FIELD(List<Handle<class ShopController>>, activeShops, newList);
    FIELD(List<Handle<class TriggerController>>, universalTriggerControllers, newList);     // looked at wherever they are
    FIELD(List<Handle<class TriggerController>>, builtUpTriggers, newList);
    FIELD(Handle<Object>, tutorialContainer);
    FIELD(List<Handle<class TutorialController>>, tutorialControllers, newList);
    FIELD(Handle<Object>, particleContainer);
    FIELD(Handle<Object>, secretContainer);
    FIELD(Handle<Object>, stashContainer);
    FIELD(Handle<Object>, stonesContainer);
    FIELD(Handle<Object>, arcaneContainer);
    FIELD(Handle<Object>, exitContainer);
    FIELD(List<Handle<Object>>, exitList, newList);
    FIELD(Handle<Object>, townsfolkPathHolder);
    FIELD(List<Handle<Object>>, timelines, newList);
    FIELD(Handle<Object>, spawnFieldBasic);

    // Ground
    FIELD(List<Handle<Tilemap>>, avoidanceTilemaps, newList);       // what creatures see of the ground, the topmost last
    FIELD(List<Handle<Tilemap>>, waterTilemaps, newList);
    FIELD(Handle<Tilemap>, squareBlockers);
    FIELD(Handle<Tilemap>, potentialBlockers);
    FIELD(Handle<Tilemap>, fogBlockerTilemap);
    FIELD(List<Cell>, fogBlockerRemovedList, newList);
    FIELD(List<Cell>, blockedTiles, newList);
    FIELD(Handle<Object>, blockTests);
    FIELD(Handle<Object>, sweeper);
    FIELD(Handle<Object>, sweeperHolder);
    FIELD(Handle<Object>, fleeBlocksTester);
    FIELD(Handle<Object>, mapObjectsOnly);
    FIELD(Handle<Object>, mapRemoveObjects);
    FIELD(Handle<Object>, roomBlockers);
    FIELD(Handle<Object>, parallaxTile);
    FIELD(Layers, useMask);
    FIELD(Cell, tempVec2Int);

    // Light and weather
    FIELD(float, humidtyLevel);                                     // 0 to 1, as authored
    FIELD(float, lightMult, 1.25f);
    FIELD(Color, torchColor, Color{1, 0.75f, 0.195f, 1});
    FIELD(Color, noTorchColor, Color{0.345f, 0.345f, 1, 1});
    FIELD(bool, containsSecondFloors);
    FIELD(bool, hasUnderlayment);
    FIELD(Handle<Object>, secondFloorShadowContainer);
    FIELD(Handle<ParticleSystem>, nightParticles);
    FIELD(Handle<ParticleSystem>, allDayParticles);
    FIELD(bool, simulatePhysics);
    FIELD(bool, canRain);
    FIELD(bool, rainSoundOnly);
    FIELD(float, rainChance, 1);
    FIELD(float, cameraExpansion, 1.25f);                           // how much wider some cameras look before they choose

    // Rest
    FIELD(List<Handle<Object>>, availableBeds, newList);
    FIELD(List<Handle<Object>>, characterLocations, newList);       // named after the heroes who stand there
    FIELD(List<Handle<Object>>, innRestSpots, newList);
    FIELD(Ref<SkillBase>, innSkill);
    FIELD(int, innCost);
    FIELD(std::string, innText);
    FIELD(Handle<Object>, lanternPosition);
    FIELD(float, campingTimeSpeed);

    // The summoning stone that was chosen
    FIELD(std::string, stoneLevelName);
    FIELD(Vec3, stoneVector);

    FIELD(Vec3, waitMidPoint);
    FIELD(int, layerIterator, 10);
    FIELD(int, senseLimit);
    FIELD(Ref<class DialogueGraph>, myDialogue);
    FIELD(List<Handle<Object>>, entityTextures, newList);

    // What shops are to have again, item by item: the shop, its keeper, its record and what to make
    FIELD(List<Handle<class ShopController>>, shopCToGenerateFrom, newList);
    FIELD(List<Handle<class EntityStats>>, statsToGenerateFrom, newList);
    FIELD(List<Ref<class ShopBase>>, shopsToGenerateFrom, newList);
    FIELD(List<std::string>, itemsToGenerate, newList);

    Routine humidityIE;
    Routine arcaenSight;

    SceneState();
};
