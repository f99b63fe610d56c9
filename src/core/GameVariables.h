#pragma once
#include "core/ParameterIds.h"
#include "platform/Collider.h"
#include "platform/Component.h"

class AttributeNames;
class CombatController;
class DialogueGraph;
class Dropdown;
class EntityController;
class EntityStats;
class Image;
class ItemAttributeModifier;
class ItemBase;
class Material;
class QuestBase;
class RecipeList;
class Sprite;
class SpriteRenderer;
class TextGraphic;
class Tilemap;
class VariableBase;

// Folders of item templates, from one of which an item is drawn.
class DirectoryArray : public Record {
    DESCRIBED(DirectoryArray)
    FIELD(List<std::string>, itemDirectory, newList);
};

// What serves the whole game and belongs to nobody else. Its sources are named below, each with what it does.
class GameVariables : public Component, public ParameterIds {
    DESCRIBED(GameVariables)

    // ---- GameVariablesState.cpp
    // The state that the whole game shares and that belongs to nobody else. It lives from the start of the game to its end.

    // The game in play
    FIELD(Ref<VariableBase>, myVariables);                          // a new game has one
    FIELD(List<Ref<QuestBase>>, myQuests, newList);
    FIELD(List<Ref<RecipeList>>, myRecipes, newList);               // learned; the very list that is saved
    FIELD(List<Handle<class QuestListener>>, questListeners, newList);
    FIELD(List<Handle<class StatChange>>, globalStatChangesList, newList);  // everything that works on somebody for a time
    FIELD(List<std::string>, monstersKilled, newList);
    FIELD(List<std::string>, previousScenes, newList);
    FIELD(List<std::string>, stashBuriedPotentials, newList);
    FIELD(List<std::string>, errorsLogged, newList);
    FIELD(std::string, recentErrors);

    // What is going on
    FIELD(bool, autoTooltip);                                       // a tooltip shows that nobody pressed for
    FIELD(bool, traitAbilitySelectionOpen);
    FIELD(bool, traitMenuOpen);
    FIELD(bool, passThroughScene);                                  // the next scene is entered without its greetings
    FIELD(bool, savingDisabled);
    FIELD(bool, justFled);                                          // out of the last battle
    FIELD(bool, allDied);
    FIELD(bool, exitingCombat);                                     // the next scene shows no title
    FIELD(bool, combatTraining);
    FIELD(bool, ambushed);
    FIELD(bool, deathMode);                                         // the whole party died while exploring
    FIELD(bool, checkForBooksAndNotes);
    FIELD(float, preventionTimer);
    FIELD(bool, tutorialChecking);
    FIELD(bool, arrivedAtDestination);                              // what a hero did in the tutorial of battles, as the next three
    FIELD(bool, attacked);
    FIELD(bool, delayed);
    FIELD(bool, skipped);
    FIELD(bool, musicOverride, true);                               // the scene's music keeps still: the title menu plays its own
    FIELD(bool, curseMode);
    FIELD(bool, cheatTeleporting);
    FIELD(bool, haltCountdown);                                     // of tooltips
    FIELD(float, masterTooltipCounter);
    FIELD(float, mouseMoveTimer);                                   // seconds that the mouse has been on the move
    FIELD(int, dragThreshold, 10);                                      // in pixels
    FIELD(Handle<Object>, tutorialObject);                          // what the tutorial points at
    FIELD(List<Handle<Object>>, draggedObjects, newList);
    Routine chatIE;                                                 // the remark being typed
    Handle<Object> chatSpot;                                        // the place that called for it, if one did

    // Where walkers, fliers, blows and eyes are stopped
    FIELD(Layers, groundedMoveMask);
    FIELD(Layers, flyingMoveMask);
    FIELD(Layers, groundedAttackMask);
    FIELD(Layers, flyingAttackMask);
    FIELD(Layers, campfireMask);
    FIELD(Layers, fogMask);

    // Items: values and colours follow the order of the materials, colours and icons of damage that of its kinds
    FIELD(List<int>, materialValue, List<int>{1, 1, 1, 1, 5, 15, 0, 3, 2, 0, 10, 4, 5, 0, 3, 5, 25, 1, 50, 5, 35, 5});
    FIELD(List<Ref<DirectoryArray>>, listOfDirectories, newList);
    FIELD(List<std::string>, itemAttributes, newList);              // bonuses that chance may give an item
    FIELD(List<std::string>, specialAttributes, newList);
    FIELD(List<std::string>, typeAttributes, newList);              // kinds of monsters that weapons may be made against
    FIELD(List<Ref<AttributeNames>>, attributeNames, newList);
    FIELD(List<Ref<ItemAttributeModifier>>, setAttributes, newList);
    FIELD(List<std::string>, randomMetals, newList);
    FIELD(List<Color>, materialColor, newList);
    FIELD(List<Color>, damageColor, newList);
    FIELD(List<int>, approvedBowImages, newList);
    FIELD(List<Ref<Sprite>>, pickOutlines, newList);
    FIELD(List<std::string>, startingAbilityOptions, newList);
    FIELD(List<std::string>, upgradeAbilities, newList);
    FIELD(Color, affirmative);                                      // of answers in a talk
    FIELD(Color, negative);
    FIELD(Color, neutral);

    // Places
    FIELD(List<Cell>, formationPositions, newList);                 // the twelve tiles where heroes begin a battle
    FIELD(List<Vec2>, directionTest1, List<Vec2>{{0, 0.05f}, {0.05f, 0.05f}, {0.05f, 0}, {0.05f, -0.05f}, {0, -0.05f}, {-0.05f, -0.05f}, {-0.05f, 0}, {-0.05f, 0.05f}});
    FIELD(List<Cell>, fogTestLocations, newList);                   // tiles around the leader where fog lifts: one of the three rings
    FIELD(List<Cell>, surroundingLocations, newList);
    FIELD(List<Cell>, fogRingTestLocationsDark, newList);
    FIELD(List<Cell>, fogRingTestLocationsNight, newList);
    FIELD(List<Cell>, fogRingTestLocationsDay, newList);

    // Names of tiles by what they are made of, read off maps painted with them
    FIELD(List<std::string>, dirtTileNames, newList);
    FIELD(List<std::string>, grassTileNames, newList);
    FIELD(List<std::string>, gritTileNames, newList);
    FIELD(List<std::string>, woodTileNames, newList);
    FIELD(List<std::string>, stoneTileNames, newList);
    FIELD(List<std::string>, waterTileNames, newList);
    FIELD(List<std::string>, pathTileNames, newList);
    FIELD(List<std::string>, carpetTileNames, newList);
    FIELD(List<Handle<Tilemap>>, surfaceNameGenerators, newList);

    // Things to be copied, and where copies go
    FIELD(Handle<class CombatTextRiser>, popUpGameObject);
    FIELD(Handle<Object>, popUpHolder);
    FIELD(Handle<Object>, topPopUpHolder);                          // above menus
    FIELD(Ref<Material>, fakeRimLightingMaterial);
    FIELD(Ref<Material>, drawLineMat);
    FIELD(Ref<Material>, combatIconMat);
    FIELD(Handle<Object>, petIdentifier);
    FIELD(Handle<Object>, player);
    FIELD(Handle<Object>, mainCamera);
    FIELD(Handle<Object>, infoSpeaker);
    FIELD(Ref<DialogueGraph>, infoConversation);
    FIELD(Ref<Sprite>, infoSprite);
    FIELD(List<Handle<class FollowBobController>>, allFollowers, newList);
    FIELD(List<Handle<class ButtonBlinker>>, allBlinkers, newList);
    FIELD(List<Handle<Object>>, iconHighlighters, newList);
    FIELD(List<Ref<Sprite>>, chatBubbleSprites, newList);
    FIELD(Handle<Object>, kioskSliderHolder);
    FIELD(List<Handle<class Slider>>, kioskSliders, newList);
    FIELD(Handle<class Slider>, kioskSlider);
    FIELD(Handle<Object>, fogReplacer);                             // fog over ground seen before
    FIELD(Handle<Object>, fogReplacer2);
    FIELD(List<Ref<Sprite>>, waterAtlas, newList);                  // sixteen pictures for each kind of water
    FIELD(Handle<Object>, rippleTrail);
    FIELD(Handle<class SpriteRenderer>, botRippleRenderer);
    FIELD(Handle<class SpriteRenderer>, topRippleRenderer);
    FIELD(Handle<class CircleProjector>, rangeRing);
    FIELD(Handle<class CircleProjector>, rangeRingInner);
    FIELD(Handle<class SpriteRenderer>, pieSlice);                  // a cone on the ground
    FIELD(Handle<Object>, pieSliceHolder);
    FIELD(Handle<class FindPathing>, findPaths);
    FIELD(List<Handle<class Button>>, sellTypes, newList);

    GameVariables();
    void Created() override;

    void GenerateSurfaceNames();
    void SetBoolFalse(const std::string& boolToSet);                // the flag of that name

    // ---- GameVariablesInventory.cpp
    // What the party carries and knows: room in its inventory, places in its formation, recipes, and what pickaxes bring to light.

    // The shared inventory always has a few free places: it grows and shrinks by 120 at a time.
    void CheckInventoryMax();
    void CheckReduceInventorySize();

    void PlaceCharacterInFormation(EntityController& characterToPlace);         // where it stood before, or else where there is room
    void RemoveCharacterFromFormation(const std::string& characterToRemove);

    void AddRecipe(const ItemBase& thisItem);                                   // learns what is written on a recipe
    void CheckForRecipe(const Ref<RecipeList>& recipe);                            // of the catalogue, once

    // Buttons of the brewing table
    void ActivateBrewController();
    void EmptyBrewery();
    void TakePotion();
    void AddPotionIngredientsToCraftTable();

    bool CheckForPickAxe();
    // A pickaxe of this metal or a harder one. Without a metal: the one that finds most gems, if that is what it is for.
    Ref<ItemBase> CheckForPickAxeMaterial(const std::string& materialReq, bool forGems);
    std::string RollForGem(float findGemValue);                                 // a template's name; empty: none was found

    // ---- GameVariablesPopUps.cpp
    // Texts and pictures that rise over somebody and fade, and other small movements that catch the eye.

    // Over a thing of the world, or with `screenSpace` over an element of the interface; kinds 0 to 2 show the text, 3 the picture
    // that their template has. With `unscaled` it is above menus and moves while the world stands. Whoever runs it may be gone
    // before the delay is over: then nothing appears. The last two say nothing.
    Routine CreatePopUpText(std::string text, Handle<Object> location, Vec3 posOffset, float textScale, float modScale, Color setColor, Color outlineColor,
                            bool fade, bool screenSpace, float delayTime, bool unscaled, int popupIndex, bool textNotImage, bool localize);
    // Runs it here, so that it appears in any case.
    void TriggerPopUp(const std::string& text, Handle<Object> location, Vec3 posOffset, float textScale, float modScale, Color setColor, Color outlineColor,
                      bool fade, bool screenSpace, float delayTime, bool unscaled, int fontIndex, bool localize);
    // Over the leader, in the player's language: why something cannot be done.
    void WarnParty(const std::string& english);

    // Four texts with a place of their own on the screen
    void ShowSaveText(const std::string& textToShow, Color colorToShow, float fadeDelay);
    void ShowAlertText(const std::string& textToShow, Color colorToShow, float fadeDelay);
    void ShowOverTopText(const std::string& textToShow, Color colorToShow, float fadeDelay);
    void ShowEndingText(const std::string& textToShow, Color colorToShow, float fadeDelay);

    Routine PopObject(Handle<Object> popIt, float destinationSize, float speed);            // a copy of it grows and fades
    Routine SlowDropUIOBject(Handle<Image> itemToDrop, float dropDistance, Vec2 destination, float speed);
    void ChangeSizeOverTime(Handle<Object> objectToChange, float speed, float targetSize);

    // ---- GameVariablesOutlines.cpp
    // Signs around creatures and on the ground. They run here, and so go on when whoever asked for them is gone.

    // GF::ActivateOutlineFlash. Whether it is the leader changes nothing.
    void StartOutlineFlash(float delay, Handle<CombatController> cC, Handle<SpriteRenderer> sR, Color outlineColor, float outlineSize, float alphaValue,
                           float duration, bool turnOffAtEnd, bool fadeAway, float fadeSpeed, float fadeStart, float fadeEnd, bool isPlayer);

    // One more outline around a combatant, which whoever asked for it destroys.
    Handle<Object> CreateEntityOutliner(Handle<CombatController> cC, Color newColor, bool permanent);

    // A cone on the ground, as long as the way to the target unless a length is given.
    void CreatePieSlice(Vec3 emenateFrom, Vec3 target, float distanceFromSource);

    // Clears the fog around a place: how often, after how long, and at which interval.
    void StartFogDetectionFromSecure(int inputInt, float amount2, float amount, Vec3 locationPos);

    // ---- GameVariablesDeath.cpp
    // The end of the party on its way: everything falls silent, the screen turns dark red, and the death screen offers the saved games.
    void ActivateDeathMode();
    Routine DelayDeathPopUp();
    void UndoDeath();                               // a game is loaded; it brings back the rest itself

    // ---- GameVariablesShortcuts.cpp
    // Keys, pads and the wheel of actions press the same buttons as the pointer, and only while those can be seen.
    void AttemptTorch();
    void AttemptCamp();
    void AttemptTalent();
    void AttemptStealth();
    void AttemptMap();
    void AttemptSearch();                           // one of the three lists is open at a time; a second press closes it
    void AttemptAction();
    void AttemptLore();
    void AttemptEscape();                           // the menu, unless something else is open
    void AttemptEscape2();                          // by a pad: in any case

    static void Press(Handle<Object> entry);        // selects a button and confirms it

    void SetDropDownsInteractable(bool toSet);
    void FinishBinaryChoice();                      // with the end of this frame
    void FinishSelectionActive();                   // likewise
    void RemoveDraggedObjects();
    void OpenInfoConversation();
    void CheckMouseMovement();
    void PlayInventorySound() {}

    // ---- GameVariablesBanter.cpp
    // Remarks of the members: typed letter by letter beside a portrait, and gone after a while. Menus hold them up.
    void StartChatter(int charIndex, const std::string& chatText, float delay);
    void StopChatter();
    void EndChatter();                              // and puts its panel away
    Routine AnimateText(std::string strComplete, Ref<Sprite> characterSprite, int soundIndex, float delay);

    // ---- GameVariablesExport.cpp
    // For writers: what people say and what books and notes tell, in text files to read outside the game.

    // Replaces the file of this speaker or else of this item, in the folder "Dialogues" among the player's files. Speakers with
    // the same first name share one. A note has its text, everything else its dialogue, which is left where the reading ended.
    void OutPutCharacterSpeechToFile(Handle<EntityStats> thisEntity, Ref<ItemBase> thisItem, Handle<TextGraphic> thisText, Ref<DialogueGraph> myDialogue);

    // Nobody asks for these.
    FIELD(bool, abilityMenuOpen);
    FIELD(bool, introAlreadyLoaded);
    FIELD(int, mouseWheelTicks);
    FIELD(Color, defaultLighting);
    FIELD(List<Ref<Sprite>>, damageIcon, newList);

private:
    // ---- GameVariablesShortcuts.cpp
    static void PressMenu();
    void PressButton(const char* name, int button);
    void ToggleList(const char* name, int which);
    Routine EndBinaryChoice();
    Routine EndSelection();
};
