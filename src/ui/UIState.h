#pragma once
#include "platform/Component.h"
#include "platform/World.h"

class Bag;
class BattleControls;
class CombatCycler;
class Dropdown;
class EntityStats;
class Image;
class Sprite;
class TextGraphic;

// The places of buttons in buttonLineUp, upperLeftButtons and campingButtonLineUp, as Interface.json lists them: it is complained
// about where one stands elsewhere. What holds a number for a place (a trigger, a lesson) means the same.
namespace FieldRow { enum { Torch, Search, Camp, Action, Talent, Map, Stealth, ActionOutside }; }       // the last only says where the hand belongs outside camps
namespace CornerRow { enum { Menu, Lore }; }
namespace CampRow { enum { Faster, Fastest, OneHour, TwoHours, FourHours, EightHours, TwelveHours, WholeDay, UntilNight, UntilHealed, UntilMorning, Stay, Stop }; }

// What the interface shows and what is chosen in it, and what the whole game asks of it. How it does that, and what only its own
// windows need, is told in UIController.h.
class UIState : public Component {
    DESCRIBED(UIState)

    std::string Problem(const Object* bearer) const override;
    Bag& Bags() const;                      // the bags and the sheet of the hero on show, on the same object
    BattleControls& InBattle() const;       // and what is shown in battles only

    // After any change of what it tells of
    virtual void ToggleAllTabs() = 0;           // panels, after a flag of one was changed
    virtual void DisableButtons() = 0;          // until the next look at them
    virtual void ToggleButtonLineup() = 0;      // the buttons that may be used now
    virtual void SetButtonLineup(bool toSet) = 0;       // the same, or none
    virtual void ToggleJoystick(bool toggleValue) = 0;  // the sticks; that for actions stays wherever there may be something to do
    virtual void CreateStatSliders() = 0;       // members came or went
    virtual void UpdateStatSlider() = 0;        // life or mana: who falls leads no longer
    virtual void UpdateIconColors() = 0;        // who is dead, poisoned, frozen or of stone; and who gets up follows again
    virtual void CheckForQuestCompletion() = 0; // asks everybody who watches a goal
    virtual void ResetTurnOutliners() = 0;      // nobody's place in the turn order is pointed at any more
    virtual void ClearPlayerButtons() = 0;      // those of the heroes to choose from, unless the party rests
    virtual void SetTutorialState(bool onOrOff) = 0;    // shows the running tutorial again, or hides it
    virtual void FixCJKWrapping(Handle<TextGraphic> textComponent) = 0;     // a text was written: its size and lines, where the language asks for it
    virtual void BeginFlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed) = 0;

    // For whoever opens or closes a window, or changes the pace: nobody else sets the time scale.
    virtual void SetWorldSpeed() const = 0;

    // Whether the pointer points at the interface and not at the scene. While a pad's buttons do the pressing, it never does.
    virtual bool IsPointerOverUIObject() const = 0;

    bool IsTelling() const { return talking || creditsToggle || IsOn(dialogueScroll); }     // somebody speaks, or the end is told: news wait
    bool aMenuIsOpen() const;           // a panel, a message, or somebody or something that the party deals with
    bool AreSettingsOpen() const { return IsShown(settingsUIElements); }
    static bool IsShown(const List<Handle<Object>>& panel) { return !panel.IsEmpty() && IsOn(panel[0]); }

    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only
    NEEDED(Handle<class PartyController>, partyController);
    FIELD(Handle<class EntityStats>, characterStats);               // whose things and numbers are shown
    FIELD(Handle<Object>, currentCharacter);                        // the same hero's object
    NEEDED(List<Handle<Object>>, ui_playerSlots, newList);          // the portraits, in the order of the party
    FIELD(Handle<class Dropdown>, loreDropdown);
    FIELD(Handle<Object>, currentTalker);

    FIELD(Handle<Object>, mainCanvas);
    FIELD(float, canvasScale, 1);
    FIELD(float, windowAdjustment, 1);
    FIELD(Handle<class Image>, screenFlash);                        // covers the whole screen; off when nothing flashes
    FIELD(Handle<class Camera>, mapCamera);
    FIELD(Handle<class SpriteRenderer>, fogMaskRenderer);           // mist over the whole picture; its first four children belong to it
    FIELD(Handle<Object>, titlePopUpHolder);                        // the name of a scene just entered
    FIELD(Handle<Object>, titleLetterFade);                         // to be copied: one of its letters
    FIELD(Handle<class InteractionJoystick>, interactionJoystick);

    // Windows
    NEEDED(Handle<Object>, alertScroll);
    NEEDED(Handle<class AlertController>, alertController);
    FIELD(Handle<Object>, inputScroll);                             // for typing a text
    FIELD(Handle<Object>, dialogueScroll);                          // the speeches of cutscenes
    NEEDED(Handle<class ScrollController>, scrollController);
    FIELD(Handle<class BookController>, bookController);
    FIELD(Handle<class NoteController>, noteController);
    FIELD(Handle<class InfoController>, infoController);
    FIELD(bool, screenIsCoveredByMenu, true);                       // until the first look at all panels
    FIELD(bool, talking);
    FIELD(bool, shopping);
    FIELD(bool, aFloatingMenuIsOpen);
    FIELD(bool, brewing);
    FIELD(bool, training);
    FIELD(bool, servicing);
    FIELD(bool, respeccing);                                        // points are given out anew
    FIELD(bool, stashIsOpen);
    FIELD(bool, dropdownIsOpen);
    FIELD(bool, inventoryToggle);
    FIELD(Handle<Object>, dialogueBook);                            // the book of conversations
    FIELD(Handle<Object>, loadingScreen);
    FIELD(Handle<Object>, loadingScreenSplit);                      // opens upon a battle
    FIELD(Handle<Object>, characterCreationUI);
    FIELD(Handle<Object>, systemTimerHolder);                       // countdowns over containers that fill up again
    FIELD(bool, consuming);                                         // somebody is about to eat or drink
    FIELD(Handle<Object>, disarmController);
    NEEDED(Handle<class ControlsWindow>, controls);
    FIELD(Handle<class DismissController>, dismissController);
    FIELD(Handle<Object>, exchangeController);
    FIELD(Handle<Object>, interactionMenu);                         // over a creature whose interaction timer runs: its first button talks to it
    NEEDED(Handle<Object>, saveLoadTab);                            // the saved games
    NEEDED(Handle<class Label>, saveLoadText);                      // their title
    NEEDED(List<Handle<Object>>, saveLoadButtons, newList);         // one for each slot
    FIELD(Handle<Object>, locationSelectMenu);
    NEEDED(Handle<Object>, charSelectMenu);
    NEEDED(Handle<Object>, skillAbilitySpellButtonHolder);
    FIELD(List<Handle<Object>>, settingsUIElements, newList);
    FIELD(List<Handle<Object>>, recipeUIElements, newList);
    NEEDED(Handle<class PickList>, pickList);                       // spells or things to be used at once
    FIELD(Handle<class BrewWindow>, brewWindow);                    // opened by kettles
    FIELD(List<Handle<Object>>, questUIElements, newList);
    FIELD(int, recipeNum);                                          // the recipe being read
    FIELD(int, questNum);                                           // and the quest
    NEEDED(List<Handle<Object>>, stashInventoryElements, newList);
    FIELD(List<Handle<Object>>, campingUIElements, newList);

    // Buttons of the field, and in the corner: FieldRow and CornerRow name their places
    NEEDED(List<Handle<Object>>, buttonLineUp, newList);
    NEEDED(List<Handle<Object>>, upperLeftButtons, newList);
    NEEDED(List<Handle<Object>>, statsLineUp, newList);             // beside the inventory
    FIELD(Handle<Object>, stealthCenter);                           // where the tutorial points for sneaking
    NEEDED(Handle<class Dropdown>, searchDropdown);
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
    FIELD(bool, isDragging);

    // Who does what in camp, and where that is shown
    FIELD(Handle<Object>, firstAider);
    FIELD(Handle<Object>, keepWatcher);
    FIELD(Handle<Object>, musicPlayer);
    FIELD(Handle<Object>, aidGroup);
    FIELD(Handle<Object>, watchGroup);
    FIELD(List<Handle<Object>>, campingButtonLineUp, newList);      // CampRow
    FIELD(Handle<Object>, campCenter);
    FIELD(Handle<Object>, musicParticles);
    FIELD(List<Handle<Object>>, levelUpTabs, newList);

    FIELD(bool, displayInventory, true);                            // the things, and not what the hero can do
    FIELD(Handle<Object>, combatSkillsDisplay);                     // the pages that show it
    FIELD(bool, showingStats);                                      // on the character sheet
    FIELD(bool, monsterStatisticsToggle);

    // The panels that cover the field. Flags say which are open: one at a time, but for the spoils of a battle and the camp, which
    // stand beside others. Whoever changes a flag calls ToggleAllTabs, and the screen, the clock and the buttons follow.
    FIELD(bool, settingsToggle);
    FIELD(bool, creditsToggle);
    FIELD(bool, questsToggle);
    FIELD(bool, recipesToggle);
    FIELD(bool, formationToggle);
    FIELD(bool, combatResolutionToggle);
    FIELD(bool, campingToggle);

    // What belongs to each: the first is the panel itself
    FIELD(List<Handle<Object>>, inventoryUIElements, newList);
    FIELD(List<Handle<Object>>, creditsUIElements, newList);
    NEEDED(List<Handle<Object>>, monsterStatisticsUIElements, newList);
    FIELD(List<Handle<Object>>, combatResolutionUIElements, newList);
    FIELD(List<Handle<Object>>, formationUIElements, newList);
    FIELD(List<Handle<Object>>, settingsPreferencesElements, newList);      // a page of the settings, as the next
    FIELD(List<Handle<Object>>, achievementElements, newList);

    // Small windows and marks that go when panels change
    FIELD(Handle<Object>, splitSetupGroup);
    FIELD(Handle<Object>, readButton);
    FIELD(Handle<Object>, availabilityHighlighter);
    FIELD(Handle<Object>, characterHighlighter);                    // around the portrait of the hero on show
    FIELD(bool, swappingCharacters);                                // two heroes change places: panels stay as they are

    FIELD(Handle<TextGraphic>, partyGoldBox);
    FIELD(Handle<Object>, tooltipButton);                           // there are hints to be read
    FIELD(Handle<Object>, combatTooltipButton);

    // What the rows of buttons are made of
    FIELD(List<Handle<Object>>, quickSlotLineUp, newList);          // in battles
    FIELD(bool, quickSlotStatus);                                   // the battle wants them seen
    FIELD(List<Handle<Object>>, flyingButtons, newList);            // on their way to their places
    FIELD(Handle<Object>, iaJoyStick);
    FIELD(List<Ref<class Sprite>>, subSpritesLore, newList);        // of what the lore button offers
    FIELD(List<Ref<class Sprite>>, subSpritesAction, newList);      // and the action button

    // What the portraits are made of
    NEEDED(Handle<Object>, statSlider);                             // to be copied: a frame that holds the two bars
    NEEDED(Handle<Object>, createdStatSliders);
    FIELD(Ref<class Sprite>, specialWaiting);                       // on the talent's button until it is ready again
    FIELD(List<Handle<Object>>, ui_skillIndicators, newList);       // there are new points to spend: one mark for each portrait
    FIELD(List<Handle<Object>>, ui_abilityIndicators, newList);
    FIELD(List<Handle<Object>>, ui_traitIndicators, newList);
    NEEDED(Handle<Object>, highlightHolder);
    FIELD(std::string, currentCharacterName);

    // A drag of portraits: what is moved, and what lies under the pointer
    FIELD(Handle<Object>, itemToSwap1);
    FIELD(Handle<Object>, itemToSwap2);

    // The hints that scripts have collected for the player
    FIELD(int, tooltipNum);                         // the hint that is shown
    FIELD(bool, toolTipActive);                     // there is one to be read: its button may flash
    FIELD(bool, showingInfo);                       // the alert window shows hints
    FIELD(List<Handle<Object>>, detailedUIInfoUIElements, newList);
    FIELD(List<Handle<TextGraphic>>, sliderHPIndicators, newList);          // life in numbers, each on its bar over a combatant

    FIELD(Handle<Object>, playerButtonHolder);

    // Nobody asks for these.
    FIELD(Handle<Object>, joyStickButton);                          // shows or hides the stick
    FIELD(Handle<Object>, fAHeroHolder);
    FIELD(Handle<Object>, kWHeroHolder);
    FIELD(Handle<Object>, pMHeroHolder);
    FIELD(int, questStartNum);                                      // the first quest on the page
    FIELD(Handle<Object>, downCharObject);                          // a portrait that is pressed
    FIELD(bool, downOnCharacter);
};
