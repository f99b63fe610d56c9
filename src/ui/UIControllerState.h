#pragma once
#include "platform/Component.h"

class ItemBase;
class TextGraphic;

// What the interface shows and what is chosen in it. Panels bring their own parts of this along.
class UIControllerState : public virtual Component {
    DESCRIBED(UIControllerState)
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only
    FIELD(Handle<class PartyController>, partyController);
    FIELD(Handle<class EntityStats>, characterStats);               // whose things and numbers are shown
    FIELD(Handle<Object>, currentCharacter);                        // the same hero's object
    FIELD(List<Handle<Object>>, ui_playerSlots, newList);           // the portraits, in the order of the party
    FIELD(Handle<class Dropdown>, loreDropdown);
    FIELD(Handle<Object>, currentTalker);

    FIELD(Handle<Object>, mainCanvas);
    FIELD(float, canvasScale, 1);
    FIELD(Handle<class Image>, screenFlash);                        // covers the whole screen; off when nothing flashes
    FIELD(Handle<class Camera>, mapCamera);
    FIELD(Handle<class SpriteRenderer>, fogMaskRenderer);           // mist over the whole picture; its first four children belong to it
    FIELD(Handle<Object>, titlePopUpHolder);                        // the name of a scene just entered
    FIELD(Handle<Object>, titleLetterFade);                         // to be copied: one of its letters
    FIELD(Handle<class InteractionJoystick>, interactionJoystick);

    // Windows
    FIELD(Handle<Object>, alertScroll);
    FIELD(Handle<class AlertController>, alertController);
    FIELD(Handle<Object>, inputScroll);                             // for typing a text
    FIELD(Handle<Object>, dialogueScroll);                          // the speeches of cutscenes
    FIELD(Handle<class ScrollController>, scrollController);
    FIELD(Handle<class BookController>, bookController);
    FIELD(Handle<class InfoController>, infoController);
    FIELD(bool, aMenuIsOpen, true);                                 // until the first look at all panels
    FIELD(bool, screenIsCoveredByMenu, true);
    FIELD(bool, talking);
    FIELD(bool, shopping);
    FIELD(bool, aFloatingMenuIsOpen);
    FIELD(bool, brewing);
    FIELD(bool, training);
    FIELD(bool, servicing);
    FIELD(bool, respeccing);                                        // points are given out anew
    FIELD(bool, stashIsOpen);
    FIELD(bool, dropdownIsOpen);
    FIELD(List<Handle<Object>>, tutorialUIInfoUIElements, newList);
    FIELD(bool, inventoryToggle);
    FIELD(Handle<Object>, dialogueBook);                            // the book of conversations
    FIELD(Handle<Object>, loadingScreen);
    FIELD(Handle<Object>, loadingScreenSplit);                      // opens upon a battle
    FIELD(Handle<Object>, characterCreationUI);
    FIELD(Handle<Object>, systemTimerHolder);                       // countdowns over containers that fill up again
    FIELD(bool, consuming);                                         // somebody is about to eat or drink
    FIELD(Handle<Object>, disarmController);
    FIELD(Handle<class DismissController>, dismissController);
    FIELD(Handle<Object>, exchangeController);
    FIELD(Handle<Object>, interactionMenu);                         // over a creature that is held pressed
    FIELD(Handle<Object>, saveLoadTab);                             // the saved games
    FIELD(Handle<class Label>, saveLoadText);                       // their title
    FIELD(List<Handle<Object>>, saveLoadButtons, newList);          // one for each slot
    FIELD(Handle<Object>, locationSelectMenu);
    FIELD(Handle<Object>, charSelectMenu);
    FIELD(Handle<Object>, skillAbilitySpellButtonHolder);
    FIELD(List<Handle<Object>>, settingsUIElements, newList);
    FIELD(List<Handle<Object>>, instructionsUIElements, newList);
    FIELD(List<Handle<Object>>, recipeUIElements, newList);
    FIELD(List<Handle<Object>>, questUIElements, newList);
    FIELD(int, questStartNum);                                      // the first quest on the page
    FIELD(int, questNum);                                           // the one being read
    FIELD(List<Handle<Object>>, stashInventoryElements, newList);
    FIELD(List<Handle<Object>>, campingUIElements, newList);

    // Buttons: torch, search, camp, action, talent, map, stealth; and menu, lore
    FIELD(List<Handle<Object>>, buttonLineUp, newList);
    FIELD(List<Handle<Object>>, upperLeftButtons, newList);
    FIELD(List<Handle<Object>>, statsLineUp, newList);              // beside the inventory
    FIELD(Handle<Object>, stealthCenter);                           // where the tutorial points for sneaking
    FIELD(Handle<class Dropdown>, searchDropdown);
    FIELD(Handle<class Dropdown>, actionDropdown);
    FIELD(Handle<class Image>, abilityButtonImage);
    FIELD(Ref<class Sprite>, specialActive);                        // on the talent's button when it is ready
    FIELD(Ref<class Sprite>, lastSpellImage);                       // of the spell cast last, to be cast again

    // Sticks on the screen: one to walk, one to act
    FIELD(Handle<Object>, joyStick);
    FIELD(Handle<class FixedJoystick>, fixedJoystick);

    // The sign of a shop, which comes down from above
    FIELD(Handle<Object>, shopTabMover);
    FIELD(Handle<Object>, shopTab);
    FIELD(Handle<class Image>, shopTabSubImage);
    FIELD(Vec3, shopTabStart);                                      // where it hides
    FIELD(bool, shopTabActive);

    // The party's portraits
    FIELD(List<Handle<class Image>>, ui_SlotImages, newList);
    FIELD(List<Handle<Object>>, statSliders, newList);
    FIELD(Vec3, scaleFixer, Vec3{1, 1, 1});
    FIELD(Handle<Object>, ui_SlotPlace_1);                          // the place of the first
    FIELD(Handle<Object>, downCharObject);                          // a portrait that is pressed
    FIELD(bool, downOnCharacter);
    FIELD(bool, isDragging);

    // Who does what in camp, and where that is shown
    FIELD(Handle<Object>, firstAider);
    FIELD(Handle<Object>, keepWatcher);
    FIELD(Handle<Object>, musicPlayer);
    FIELD(Handle<Object>, fAHeroHolder);
    FIELD(Handle<Object>, kWHeroHolder);
    FIELD(Handle<Object>, pMHeroHolder);
    FIELD(Handle<Object>, aidGroup);
    FIELD(Handle<Object>, watchGroup);
    FIELD(List<Handle<Object>>, campingButtonLineUp, newList);

    FIELD(bool, displayInventory, true);
    FIELD(bool, showingStats);                                      // on the character sheet
    FIELD(bool, monsterStatisticsToggle);

    // The shared inventory
    FIELD(Handle<Object>, blankItem);                               // to be copied wherever a place is free
    FIELD(Handle<Object>, emptySlot);                               // never taken for a free place
    FIELD(Handle<Object>, combatItemsHolder);                       // things on their way from one place to another
    FIELD(List<Handle<Object>>, ItemInvSlot, newList);
    FIELD(int, advanceBy, 15);                                      // places on a page
    FIELD(Handle<class StashController>, currentStashC);            // the open container
    FIELD(Handle<Object>, popUpGem);                                // to be copied: shows what was found

    // The character sheet: pictures of the things worn, and a box for each number. The first child of a box holds the icons of
    // what changes its number; allIconPositions are all these holders.
    FIELD(List<Handle<class Image>>, bodySlots, newList);
    FIELD(List<Handle<Object>>, allIconPositions, newList);
    FIELD(Handle<TextGraphic>, characterSTRBoxText);                      FIELD(Handle<TextGraphic>, characterAGIBoxText);
    FIELD(Handle<TextGraphic>, characterMNDBoxText);                      FIELD(Handle<TextGraphic>, characterSPIBoxText);
    FIELD(Handle<TextGraphic>, characterRESBoxText);                      FIELD(Handle<TextGraphic>, characterSPDBoxText);
    FIELD(Handle<TextGraphic>, characterHPBoxText);                       FIELD(Handle<TextGraphic>, characterMPBoxText);
    FIELD(Handle<TextGraphic>, characterTotalDefenseBoxText);             FIELD(Handle<TextGraphic>, characterArmorRatingBoxText);
    FIELD(Handle<TextGraphic>, characterWillpowerBoxText);                FIELD(Handle<TextGraphic>, characterReflexBoxText);
    FIELD(Handle<TextGraphic>, characterResistSlashingBoxText);           FIELD(Handle<TextGraphic>, characterResistPiercingBoxText);
    FIELD(Handle<TextGraphic>, characterResistBluntBoxText);              FIELD(Handle<TextGraphic>, characterResistPhysicalBoxText);
    FIELD(Handle<TextGraphic>, characterResistFearBoxText);               FIELD(Handle<TextGraphic>, characterResistMagicBoxText);
    FIELD(Handle<TextGraphic>, characterResistEarthBoxText);              FIELD(Handle<TextGraphic>, characterResistFireBoxText);
    FIELD(Handle<TextGraphic>, characterResistIceBoxText);                FIELD(Handle<TextGraphic>, characterResistShockBoxText);
    FIELD(Handle<TextGraphic>, characterResistAcidBoxText);               FIELD(Handle<TextGraphic>, characterResistPoisonBoxText);
    FIELD(Handle<TextGraphic>, characterToHitBoxText);                    FIELD(Handle<TextGraphic>, characterDodgeBoxText);
    FIELD(Handle<TextGraphic>, characterInitiativeBoxText);               FIELD(Handle<TextGraphic>, characterMovementRateBoxText);

protected:
    class UIController& Whole();
};
