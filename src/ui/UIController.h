#pragma once
#include "ui/UIState.h"
#include <vector>

// The interface at work: its panels, rows of buttons, portraits and hints. Its sources are named below, each with what it does.
class UIController : public UIState {
    DESCRIBED(UIController, UIState)

    // ---- Panels.cpp
    // The panels that cover the field. Flags say which are open: one at a time, but for the spoils of a battle and the camp, which
    // stand beside others. Whoever changes a flag calls ToggleAllTabs, and the screen, the clock and the buttons follow.
    void ToggleAllTabs() override;
    bool CheckForMenus();                       // pauses the world behind a panel, or lets it go on; true: one is open
    void SetWorldSpeed() const override;
    void ResumeAt(float speed) const;           // the pace before a pause that changed nothing else, unless the world is still held up

    // Each opens its panel and closes the others, or closes it. While all clicking is off, nothing opens.
    void ToggleSettings();
    void ToggleCredits();
    void ToggleQuests();
    void ToggleRecipes();
    void ToggleMonsterStatistics();
    void ToggleCombatResolution();
    void ToggleCampingUI();                     // beside the others; not in a battle
    void ShowCampPanels() const;                // while the party camps, and nothing else is open or asked
    void ToggleMap();
    void ToggleFormation();                     // who stands where in battle

    void CloseSettingsPages() const;            // preferences, achievements and controls
    void CancelTutorials();                     // about panels: they end with theirs

    void CloseWindow(Handle<Object> closeThis);
    void DisableButtons() override;

    bool IsPointerOverUIObject() const override;
    bool IsPointerOverUIObjectSansThumbstick() const;       // the stick does not count
    void SetDropDown(bool amIActive);           // open at once, closed with the end of the frame

    // ---- ButtonRows.cpp
    // The buttons around the field, as far as the story has given them to the player, and the sticks on the screen.
    void ToggleButtonLineup() override;
    void SetButtonLineup(bool toSet) override;
    void DisableLineupButtons();                // until the next look at them
    void ToggleQuickSlotLineup();
    void ToggleStatsLineup();

    void ToggleJoystick(bool toggleValue) override;
    void JoyStickButton(bool setOnly);          // turns their pictures on or off; or only shows them as they were turned
    void JoystickToggleAlpha(float alpha);      // of the stick to walk with

    // The story gives the player a button: it flies there from the middle of the screen. Then its flag of the progress is set.
    void ButtonPopIntoPlace(Handle<Object> buttonToMimic, const std::string& boolToEnable, bool useSubSprite, const Ref<class Sprite>& spriteToUse);

    void GenerateButtonFlasher(Handle<Object> attachTo);            // points it out
    void ResetButton(Handle<class Image> thisButton);               // its own colour again
    void SetTutorialState(bool onOrOff) override;
    void SetTutorialObject(Handle<Object> setThis);                 // what its present step waits for
    void SetClickedAsTutorialObject();
    void SendMessageMe(const std::string& messageThis);             // runs the operation of that name

    // ---- PartyPortraits.cpp
    // The party beside the field: a portrait for each member, with its life and its mana. Whoever drops one portrait on another has
    // the two heroes change places; the first of them leads.
    void CreateStatSliders() override;
    void UpdateStatSlider() override;
    void UpdateSliders();
    void UpdateIconColors() override;

    void PerformCharacterSwap();                // of the two portraits above, unless a round of a battle is going on
    void PlaceCharacterHighlighter();           // around the hero on show
    void RemoveCharacterHighlighter() const;    // nobody is any more
    void HighLightAllCharacters(const List<Handle<class EntityStats>>& confirmedCharacters);     // until the next call

    void EndFlashes();                          // portraits look as they did before
    void BeginFlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed) override;
    Routine FlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed);     // in real time

    // ---- TooltipAlerts.cpp
    // Hints that scripts have collected for the player, read one at a time in the alert window; and what else tells of the things
    // on the screen.
    void ShowNextTooltip(Handle<Object> thisTooltip);       // in a battle it offers a tutorial instead
    void NextToolTip(bool forward);
    void DeactivateTooltipButton() { toolTipActive = false; }
    void ShowHintButton() const;                    // after every change of place or panel
    void ResetTurnOutliners() override;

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
    void CheckForQuestCompletion() override;
    void ClearPlayerButtons() override;
    void FixCJKWrapping(Handle<TextGraphic> textComponent) override;
    void ShowTeleportOptions();         // magic/Waystones.cpp: the stones that are awake
    void ShowAllTeleportOptions();      // magic/Waystones.cpp, for developers: every scene
    void CloseShop();                   // and the kettle
    void SuggestInnStay();              // asks whether the party stays the night, for the price of this scene's inn

    void TalkToggle();                  // a conversation with the present talker
    void AddQuest(const Ref<class QuestBase>& quest, bool addAlerts, bool displayAlert);     // to the journal
    void ShowNewPoints() const;                 // marks on the portraits

    // Nobody asks for these.
    void JoystickToggleVisibility(bool isOn);

private:
    // ---- Panels.cpp
    void Turn(bool UIController::*panel);             // opens it alone, or closes it
    void TurnWithin(bool UIController::*opener, bool UIController::*page);       // closed, it leads back to where it was opened from
    bool wasOpenedWithin_ = false;
    List<Handle<class Slider>> coveredBars_{newList};   // of life, by the open menu
    void ClearPopUps() const;
    void SoundMenu(const struct Cue& sound) const;
    void ShowInventoryView();
    void CloseSmallWindows();
    void ShowPanels();
    bool IsAnyMenuOpen() const;
    bool IsWorldHeldUp() const;
    void Pause();
    void Resume();
    void ShowLifeBars(bool areShown);
    void OpenLore(bool UIController::*page, const struct Cue& sound);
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
