#pragma once
#include "input/Claim.h"
#include "platform/Collider.h"
#include "platform/Component.h"

class Clip;
class Font;
class HeroBase;
class KioskBase;
class ParticleSystem;
class SceneBase;
class SkillBase;
class StashBase;
class StoneBase;
class TextGraphic;
class Tilemap;
class WandererController;

// The scene now shown. Every scene has one; SceneController::sceneController is the present one. Its sources are named below, each with what it does.
class SceneController : public Component {
    DESCRIBED(SceneController)

    // ---- What is going on in the scene now shown: who and what is there, and what the player may do.
    enum class LocationState { Outdoor, Indoor, Underground, OverWorld };

    // The scene itself
    FIELD(std::string, sceneName);                                  // of its file
    static bool IsBattlefield(std::string_view scene) { return scene.find("combat") != scene.npos; }
    bool IsBattlefield() const { return IsBattlefield(sceneName); }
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

    // What may be done now, set and cleared by many
    FIELD(bool, inMenu);
    FIELD(bool, inCombat);
    FIELD(bool, dialogueOpen);
    FIELD(bool, runningDialogueChain);
    FIELD(bool, cutsceneWithCombat);
    FIELD(bool, inUITutorial);
    FIELD(bool, inTutorial);
    FIELD(Claim, clickingDeactivated);                              // the field takes no presses, but panels work
    FIELD(Claim, disableAllClicking);                               // nothing takes any: something goes on that may not be disturbed
    FIELD(bool, disableCharClicking);
    FIELD(bool, disableUIClicking);                                 // the interface takes none: somebody types or watches a scene
    bool AreHandsFree() const { return !clickingDeactivated && !disableAllClicking; }
    bool TakesClicks() const;                                       // on the field. Around a fire it takes none, though the hands are free: people talk there.
    FIELD(bool, haltTime);
    FIELD(bool, searching);
    FIELD(bool, generatingItems);
    FIELD(bool, finishedLoading);
    FIELD(bool, playerIsReady);                                     // for the next place: this one is being left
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
    NEEDED(Handle<class LoadNewArea>, loadNewArea);
    FIELD(Handle<class RespecStation>, respecController);
    FIELD(Handle<class BrewController>, brewController);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only, as the next
    FIELD(Handle<class CombatCalculator>, combatCalculator);
    FIELD(List<Handle<Object>>, otherRunes, newList);                   // that stand elsewhere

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
    FIELD(Handle<Object>, particleContainer);
    FIELD(Handle<Object>, secretContainer);
    FIELD(Handle<Object>, stashContainer);
    FIELD(Handle<Object>, stonesContainer);
    FIELD(Handle<Object>, arcaneContainer);
    FIELD(Handle<Object>, exitContainer);
    FIELD(List<Handle<Object>>, exitList, newList);
    FIELD(Handle<Object>, townsfolkPathHolder);

    // Ground
    FIELD(List<Handle<Tilemap>>, avoidanceTilemaps, newList);       // what creatures see of the ground, the topmost last
    FIELD(List<Handle<Tilemap>>, waterTilemaps, newList);
    FIELD(Handle<Tilemap>, fogBlockerTilemap);
    FIELD(Handle<Object>, sweeperHolder);
    FIELD(Handle<Object>, fleeBlocksTester);
    FIELD(List<Handle<Object>>, mapRemoveObjects, newList);         // grounds apart from the others: on the map only while the party is there
    FIELD(Handle<Object>, roomBlockers);
    FIELD(Layers, useMask);

    // Light and weather
    FIELD(float, humidtyLevel);                                     // 0 to 1, as authored
    FIELD(float, lightMult, 1.25f);                                 // strength of all light: above this it glares
    FIELD(Color, torchColor, Color{1, 0.75f, 0.195f, 1});
    FIELD(Color, noTorchColor, Color{0.345f, 0.345f, 1, 1});
    FIELD(bool, hasUnderlayment);
    FIELD(Handle<ParticleSystem>, nightParticles);
    FIELD(Handle<ParticleSystem>, allDayParticles);
    FIELD(bool, canRain);
    FIELD(bool, rainSoundOnly);
    FIELD(float, rainChance, 1);

    // Rest
    FIELD(List<Handle<Object>>, availableBeds, newList);
    FIELD(List<Handle<Object>>, characterLocations, newList);       // named after the heroes who stand there
    FIELD(List<Handle<Object>>, innRestSpots, newList);
    FIELD(Ref<SkillBase>, innSkill);
    FIELD(int, innCost);
    FIELD(std::string, innText);
    FIELD(Handle<Object>, lanternPosition);
    FIELD(float, campingTimeSpeed, 1);
    FIELD(float, scriptedSpeed, 1);                                 // as a script wants it, out of camps and battles

    // The summoning stone that was chosen
    FIELD(std::string, stoneLevelName);
    FIELD(Vec3, stoneVector);

    FIELD(Vec3, waitMidPoint);
    FIELD(int, senseLimit);
    FIELD(Ref<class DialogueGraph>, myDialogue);

    // What shops are to have again, item by item: the shop and what to make
    FIELD(List<Handle<class ShopController>>, shopCToGenerateFrom, newList);
    FIELD(List<std::string>, itemsToGenerate, newList);

    Routine humidityIE;
    Routine arcaenSight;

    SceneController();

    // ---- SceneAtmosphere.cpp
    // The air of a scene: fog over unseen ground, mist over the picture, light, and the dark view of a curse.
    void SetFogTilesIE();                                           // lifts the fog around the leader at once
    bool Uncover(Cell cell);                                        // lifts the fog there and notes it for later visits; false: there was none
    void ReconcileFogTiles();                                       // lifts what the party has seen on earlier visits

    // The mist thickens or thins out to that level, 0 to 1, by `changeSpeed` a second.
    void InitiateHumidty(float humidityLevel, float changeSpeed);

    void ToggleLightSpell(bool status);                             // shows or hides the lights that spells have made

    // The world as the cursed see it, or the usual one again: each call changes over. The second flag changes nothing.
    void TriggerCurse(bool showTentacles, bool showArcaneMarks);
    Routine ActivateCurseTemp(bool showTentacles, bool showArcaneMarks);        // it flickers, then reveals the marks for good
    Routine ActivateCurseBurst(float burstLength, bool showTentacles, bool showArcaneMarks, Ref<Clip> playThis);
    void CheckStashesForMagicItems();                               // marks the containers in view that hold any

    // Switches the creatures around the leader on or off for a camp; the next call gives them back their freedom.
    void ToggleEnemiesWithinDistance(float distanceToEnable, bool enable);

    Routine DelayParticleActivation(Handle<Object> particles);      // at the end of the frame

    // ---- SceneGreeting.cpp
    // The first moments in a scene: its name over the picture, and what has to wait until everything stands.
    Routine AnimateSceneName(std::string strComplete);              // writes it letter by letter, and takes it away again
    void AnimateSceneFromHere(const std::string& inputName);
    Routine WithinFirstSecond();

    // How far a letter reaches in that text, from its beginning to the next.

    // ---- SceneGrowth.cpp
    // What the passing days do to a scene: plants and ores grow back, heroes learn at their posts, and shelves fill again.

    // Up to the present time of the world, and by so many days more. The second argument is for the pictures of containers.
    void GrowPlants(float amountToIncrease, bool checkForVisibility);
    void IncreaseTimersInStashList(const List<Ref<StashBase>>& theseStashes, float amountToIncrease) const;

    void ForgetShopBatch();                         // whoever fills it, begins with that
    void StartBatchShopGeneration();                // one thing a frame; `generatingItems` until all are made

    // ---- ScenePlaces.cpp
    // What is in this scene and matters beyond it: stones between which the party travels, posts where heroes train, townsfolk who
    // are only passing.
    void ActivateStone(const std::string& summoningStoneName);
    void ActivateKeyStone(Handle<Object> thisKeyStone);
    void ActivateMustStones();                      // those that are awake from the start

    // The nearest stone that is awake: here, or else in the scenes next to this one, or else in those next to them. It is then in
    // `stoneLevelName` and `stoneVector`.
    void FindNearestSceneStone();
    void TeleportToSummoningStone();                // there, or to where the game begins
    List<Ref<StoneBase>> GetAllStones(bool foundOnly) const;        // of all scenes seen so far, each name once

    void AssignToKiosk(class KioskController& thisKiosk);           // whoever trains there walks to it, or appears
    bool Trains(const HeroBase& hero) const;                        // at any post, here or elsewhere
    void UpdateKiosks();

    void SpawnWanderers();                          // where they were when the party left
    Routine SetWandererOnPath(Ref<WandererController> wandererController, Handle<class EntityController> thisEC);

    // ---- SceneEntry.cpp
    // How a scene comes to life around the party: it finds its record, or begins one, and brings back what that says.
    std::string Problem(const Object* bearer) const override;
    void Created() override;                        // before everything else of the scene
    void Start() override;
    void FinishedLoading();                         // everybody is there

    void CheckForNewTriggers();                     // those that the record does not know yet are active
    void AddDynamicStashes();                       // containers that were made while the party was here
    void RegisterSecrets();
    Color ChooseTorchColor();
    void SetSceneType(const std::string& sceneState);

    // ---- SceneController
    static constexpr int callOrder = -900;          // everything else of the scene looks for it in its first steps
    static ClassWide<Handle<SceneController>> sceneController;

    // Nobody asks for these.
    FIELD(Handle<Object>, mapObjectsOnly);
    FIELD(Handle<Object>, parallaxTile);
    FIELD(List<Handle<class FadeToNothing>>, runeSymbols, newList);     // show themselves for a moment to who knows about runes
    FIELD(Handle<Object>, sceneManager);                            // its own object
    FIELD(bool, disableMonsterHits);
    FIELD(bool, leavingCombat);
    FIELD(Handle<Object>, combatManager);
    FIELD(Handle<Object>, blankScreen);
    FIELD(Handle<Object>, blankScreenMesh);
    FIELD(List<Handle<class TutorialController>>, tutorialControllers, newList);
    FIELD(List<Handle<Object>>, timelines, newList);
    FIELD(Handle<Object>, spawnFieldBasic);
    FIELD(Handle<Tilemap>, squareBlockers);
    FIELD(Handle<Tilemap>, potentialBlockers);
    FIELD(List<Cell>, blockedTiles, newList);
    FIELD(Cell, tempVec2Int);
    FIELD(bool, simulatePhysics);
    FIELD(float, cameraExpansion, 1.25f);                           // how much wider some cameras look before they choose
    FIELD(int, layerIterator, 10);
    FIELD(List<Handle<Object>>, entityTextures, newList);
    FIELD(List<Handle<class EntityStats>>, statsToGenerateFrom, newList);
    FIELD(List<Ref<class ShopBase>>, shopsToGenerateFrom, newList);
    int CalculateLengthOfMessage(const TextGraphic& thisTextBox, const Ref<Font>& thisFont, int thisFontSize, char32_t letter) const;

private:
    // ---- SceneAtmosphere.cpp
    Routine ChangeHumidity(float humidityLevel, float changeSpeed);
    void RevealFoundMarks();

    // ---- SceneGreeting.cpp
    void RemoveTitle() const;
    Handle<TextGraphic> AddLetter(const std::string& letter) const;
    void CountDoors() const;
    void CountThePetrified() const;

    // ---- SceneGrowth.cpp
    void GrowInRealTime(bool checkForVisibility) const;
    void Train(KioskBase& post) const;
    void ShowProgress(const KioskBase& post) const;
    Routine BatchShopGenerateIE();

    // ---- ScenePlaces.cpp
    struct Nearest;
    void PutLeader(Vec3 place) const;

    // ---- SceneEntry.cpp
    // As it is made
    void TakeOthers();
    void GreetLeader();
    void FindRecord();
    void ShowMist();
    void TakeTorchAlong();
    void HangParticles();
    void BringBackHeroes();
    Routine HideLoadingScreen();

    // Before its first frame
    void ReadySticks();
    void ReadyMusic();
    void ReadyView();
    void ReadyTitle();
    void ReadySliders();
    void GoToCheatTarget();
    void RestartTrail();
    Routine ShowCampStatus();
    Routine CalculateBonuses();

    void RestoreCamp();
};
