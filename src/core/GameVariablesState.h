#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class AttributeNames;
class DialogueGraph;
class ItemAttributeModifier;
class Material;
class QuestBase;
class RecipeList;
class Sprite;
class Tilemap;
class VariableBase;

// Folders of item templates, from one of which an item is drawn.
class DirectoryArray : public Record {
    DESCRIBED(DirectoryArray)
    FIELD(List<std::string>, itemDirectory, newList);
};

// The state that the whole game shares and that belongs to nobody else. It lives from the start of the game to its end.
class GameVariablesState : public virtual Component {
    DESCRIBED(GameVariablesState)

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
    FIELD(bool, abilityMenuOpen);
    FIELD(bool, passThroughScene);                                  // the next scene is entered without its greetings
    FIELD(bool, introAlreadyLoaded);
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
    FIELD(int, mouseWheelTicks);
    FIELD(int, dragThreshold, 10);                                      // in pixels
    FIELD(Color, defaultLighting);
    FIELD(Handle<Object>, tutorialObject);                          // what the tutorial points at
    FIELD(List<Handle<Object>>, draggedObjects, newList);
    Routine chatIE;                                                 // the remark being typed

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
    FIELD(List<Ref<Sprite>>, damageIcon, newList);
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

    GameVariablesState();
    void Created() override;

    void GenerateSurfaceNames();
    void SetBoolFalse(const std::string& boolToSet);                // the flag of that name
};
