#pragma once
#include "platform/Component.h"
#include "platform/World.h"
#include <vector>

class CombatCycler;
class Dropdown;
class EntityStats;
class Image;
class Sprite;
class TextGraphic;

// The interface: its panels, and what others may ask of it. Its sources are named below, each with what it does.
class UIController : public Component {
    DESCRIBED(UIController)

    // ---- UIController.cpp
    // What the interface shows and what is chosen in it. Panels bring their own parts of this along.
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
    FIELD(Handle<Object>, interactionMenu);                         // over a creature that is held pressed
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

    // Buttons: torch, search, camp, action, talent, map, stealth; and menu, lore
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
    FIELD(Handle<Object>, fAHeroHolder);
    FIELD(Handle<Object>, kWHeroHolder);
    FIELD(Handle<Object>, pMHeroHolder);
    FIELD(Handle<Object>, aidGroup);
    FIELD(Handle<Object>, watchGroup);
    FIELD(List<Handle<Object>>, campingButtonLineUp, newList);
    FIELD(Handle<Object>, campCenter);
    FIELD(Handle<Object>, musicParticles);
    FIELD(List<Handle<Object>>, levelUpTabs, newList);

    FIELD(bool, displayInventory, true);                            // the things, and not what the hero can do
    FIELD(Handle<Object>, combatSkillsDisplay);                     // the pages that show it
    FIELD(bool, showingStats);                                      // on the character sheet
    FIELD(bool, monsterStatisticsToggle);

    // ---- Panels.cpp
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
    FIELD(Handle<Object>, joyStickButton);                          // shows or hides the stick

    void ToggleAllTabs();
    bool CheckForMenus();                       // pauses the world behind a panel, or lets it go on; true: one is open
    // For whoever opens or closes a window, or changes the pace: nobody else sets the time scale.
    void SetWorldSpeed() const;
    void ResumeAt(float speed) const;           // the pace before a pause that changed nothing else, unless the world is still held up

    // Each opens its panel and closes the others, or closes it. While all clicking is off, nothing opens.
    void ToggleSettings();
    void ToggleCredits();
    void ToggleQuests();
    void ToggleRecipes();
    void ToggleMonsterStatistics();
    void ToggleCombatResolution();
    void ToggleCampingUI();                     // beside the others; not in a battle
    void ToggleMap();
    void ToggleFormation();                     // who stands where in battle

    bool MayOpenSettings() const;               // not while somebody speaks or types
    bool AreSettingsOpen() const { return IsShown(settingsUIElements); }
    static bool IsShown(const List<Handle<Object>>& panel) { return !panel.IsEmpty() && IsOn(panel[0]); }

    void CloseWindow(Handle<Object> closeThis);
    void DisableButtons();                      // until the next look at them

    // Whether the pointer points at the interface and not at the scene; the second does not count the sticks. While a pad's
    // buttons do the pressing, it never does.
    bool IsPointerOverUIObject() const;
    bool IsPointerOverUIObjectSansThumbstick() const;
    void SetDropDown(bool amIActive);           // open at once, closed with the end of the frame

    // ---- ButtonRows.cpp
    // The buttons around the field, as far as the story has given them to the player, and the sticks on the screen.
    FIELD(List<Handle<Object>>, quickSlotLineUp, newList);          // in battles
    FIELD(bool, quickSlotStatus);                                   // the battle wants them seen
    FIELD(List<Handle<Object>>, flyingButtons, newList);            // on their way to their places
    FIELD(Handle<Object>, iaJoyStick);
    FIELD(List<Ref<class Sprite>>, subSpritesLore, newList);        // of what the lore button offers
    FIELD(List<Ref<class Sprite>>, subSpritesAction, newList);      // and the action button

    void ToggleButtonLineup();                  // shows what may be used now
    void SetButtonLineup(bool toSet);           // the same, or nothing
    void DisableLineupButtons();                // until the next look at them
    void ToggleQuickSlotLineup();
    void ToggleStatsLineup();

    void ToggleJoystick(bool toggleValue);      // the sticks; that for actions stays wherever there may be something to do
    void JoyStickButton(bool setOnly);          // turns their pictures on or off; or only shows them as they were turned
    void JoystickToggleAlpha(float alpha);      // of the stick to walk with

    // The story gives the player a button: it flies there from the middle of the screen. Then its flag of the progress is set.
    void ButtonPopIntoPlace(Handle<Object> buttonToMimic, const std::string& boolToEnable, bool useSubSprite, const Ref<class Sprite>& spriteToUse);

    void GenerateButtonFlasher(Handle<Object> attachTo);            // points it out
    void ResetButton(Handle<class Image> thisButton);               // its own colour again
    void SetTutorialState(bool onOrOff);                            // shows the running tutorial again, or hides it
    void SetTutorialObject(Handle<Object> setThis);                 // what its present step waits for
    void SetClickedAsTutorialObject();
    void SendMessageMe(const std::string& messageThis);             // runs the operation of that name

    // ---- PartyPortraits.cpp
    // The party beside the field: a portrait for each member, with its life and its mana. Whoever drops one portrait on another has
    // the two heroes change places; the first of them leads.
    NEEDED(Handle<Object>, statSlider);                             // to be copied: a frame that holds the two bars
    NEEDED(Handle<Object>, createdStatSliders);
    FIELD(Ref<class Sprite>, specialWaiting);                       // on the talent's button until it is ready again
    FIELD(List<Handle<Object>>, ui_skillIndicators, newList);       // there are new points to spend: one mark for each portrait
    FIELD(List<Handle<Object>>, ui_abilityIndicators, newList);
    FIELD(List<Handle<Object>>, ui_traitIndicators, newList);
    NEEDED(Handle<Object>, highlightHolder);
    FIELD(std::string, currentCharacterName);

    // A drag: what is moved, and what lies under the pointer
    FIELD(Handle<Object>, itemToSwap1);
    FIELD(Handle<Object>, itemToSwap2);

    void CreateStatSliders();                   // after members came or went
    void UpdateStatSlider();                    // after any change of life or mana: who falls leads no longer
    void UpdateSliders();
    void UpdateIconColors();                    // who is dead, poisoned, frozen or of stone; and who gets up follows again

    void PerformCharacterSwap();                // of the two portraits above, unless a round of a battle is going on
    void PlaceCharacterHighlighter();           // around the hero on show
    void HighLightAllCharacters(const List<Handle<class EntityStats>>& confirmedCharacters);     // until the next call

    void EndFlashes();                          // portraits look as they did before
    void BeginFlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed);
    Routine FlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed);     // in real time

    // ---- TooltipAlerts.cpp
    // Hints that scripts have collected for the player, read one at a time in the alert window; and what else tells of the things
    // on the screen.
    FIELD(int, tooltipNum);                         // the hint that is shown
    FIELD(bool, toolTipActive);                     // there is one to be read: its button may flash
    FIELD(bool, showingInfo);                       // the alert window shows hints
    FIELD(List<Handle<Object>>, detailedUIInfoUIElements, newList);
    FIELD(List<Handle<TextGraphic>>, sliderHPIndicators, newList);          // life in numbers, each on its bar over a combatant

    void ShowNextTooltip(Handle<Object> thisTooltip);       // in a battle it offers a tutorial instead
    void NextToolTip(bool forward);
    void DeactivateTooltipButton() { toolTipActive = false; }
    void ShowHintButton() const;                    // after every change of place or panel
    void ResetTurnOutliners();                      // nobody's place in the turn order is pointed at any more
    static void CheckDistanceDisable(Object& uiElement, const Object& player, const Object& target, float acceptDistance);     // grey: too far away

    // ---- UIController.cpp
    static constexpr int callOrder = -800;      // it stands before anybody opens a panel
    static ClassWide<bool> iExist;              // the first one serves the whole run of the game
    void Created() override;
    void Start() override;

    void CreateItemFollower(class EntityController& thisEC, Object& thisItem);      // what floats along with whoever wears it, once for each item

    void ReLinkScene();                 // to the scene now shown
    void MeasureCanvas();               // when the window has another size
    // Lessons and triggers name what they point at: a field of the interface, of the bags or of the battle. None: there is no such field.
    static const ClassInfo* OwnerOf(std::string_view field);
    const Described& Having(std::string_view field) const;
    class Bag& Bags() const;            // the bags and the sheet of the hero on show, on the same object
    class BattleControls& InBattle() const;     // and what is shown in battles only
    void CheckForQuestCompletion();     // asks everybody who watches a goal
    FIELD(Handle<Object>, playerButtonHolder);
    void ClearPlayerButtons();          // those of the heroes to choose from, unless the party rests
    // After a text was written: fits its size and its lines, where the player's language asks for it.
    void FixCJKWrapping(Handle<TextGraphic> textComponent);
    void ShowTeleportOptions();         // magic/Waystones.cpp: the stones that are awake
    void ShowAllTeleportOptions();      // magic/Waystones.cpp, for developers: every scene
    void CloseShop();                   // and the kettle
    void SuggestInnStay();              // asks whether the party stays the night, for the price of this scene's inn

    void TalkToggle();                  // a conversation with the present talker
    void AddQuest(const Ref<class QuestBase>& quest, bool addAlerts, bool displayAlert);     // to the journal
    void ShowNewPoints() const;                 // marks on the portraits

    // Kept for those who read the state from outside; no rule asks for it.
    FIELD(int, questStartNum);                                      // the first quest on the page
    FIELD(Handle<Object>, downCharObject);                          // a portrait that is pressed
    FIELD(bool, downOnCharacter);
    void JoystickToggleVisibility(bool isOn);

private:
    // ---- Panels.cpp
    void Turn(bool UIController::*panel);             // opens it alone, or closes it
    void TurnWithin(bool UIController::*opener, bool UIController::*page);       // closed, it leads back to where it was opened from
    bool wasOpenedWithin_ = false;
    void ClearPopUps() const;
    void SoundMenu(int sound) const;
    void ShowInventoryView();
    void CloseSmallWindows();
    void ShowPanels();
    bool IsAnyMenuOpen() const;
    bool IsWorldHeldUp() const;
    void Pause();
    void Resume();
    void ShowLifeBars(bool areShown) const;
    void CancelTutorials();
    void OpenLore(bool UIController::*page, int sound);
    Routine CloseDropDown();

    // ---- ButtonRows.cpp
    bool IsFieldFree() const;
    void ShowStickPictures(bool areShown) const;

    // ---- PartyPortraits.cpp
    struct Flash { Handle<Image> icon; Color rest; int number; };       // and what it looks like afterwards
    std::vector<Flash>::iterator FlashOf(const Handle<Image>& icon);
    void Tint(const Handle<Image>& icon, Color color);
    int SlotOf(const Handle<Object>& portrait) const;
    bool MaySwap(int source, int target) const;
    void ExchangeHeroes(int source, int target) const;
    void RestTalent();
    void RejoinLeader(int slot) const;
    void WalkOn() const;
    void KeepShowing(int slot);
    void Remark(int source, int target) const;
    Handle<Object> Frame(int slot) const;
    std::vector<Flash> flashes_;
    int flashNumber_ = 0;

    // ---- TooltipAlerts.cpp
    void OfferTutorial();
    void OpenHint(const List<std::string>& hints, bool hasLargeLayout);

    // ---- UIController.cpp
    void PlaceSticks() const;
};
