/*
 * Opens and closes the panels and makes the world stand still or go on to match. The toggles
 * change flags; ToggleAllTabs then brings the elements on the screen in line with them, and
 * through CheckForMenus pauses or resumes the field and sets Time::scale. A flag that is changed
 * without ToggleAllTabs therefore leaves the old panel in sight. The speed is worked out anew from
 * the present state each time. The last part tells whether a press belongs to the interface or to
 * the world.
 */
#include "ui/UIController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/ControlsWindow.h"
#include "input/DismissController.h"
#include "input/FixedJoystick.h"
#include "input/HandsWatch.h"
#include "input/InteractionJoystick.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "lifecycle/StatTrackerController.h"
#include "magic/SpellDetails.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/AlertController.h"
#include "story/BookController.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialManager.h"
#include "ui/Asked.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/MapController.h"
#include "ui/PickList.h"
#include "world/DisarmController.h"
#include "world/EntityController.h"
#include "world/ExchangeController.h"
#include "world/SceneController.h"

namespace {

// Pointers to members let one loop serve all the menus: IsAnyMenuOpen, ShowPanels and Turn work
// from the table below. A new menu needs a row there, and ToggleCombatResolution, which names the
// flags by hand, has to be told of it too.
struct Panel { bool UIController::*isOpen; List<Handle<Object>> UIController::*elements; };

// Each of these is a menu: the world stands still behind it, but for the spoils of a battle.
constexpr Panel menus[] = {
    {&UIController::inventoryToggle, &UIController::inventoryUIElements},
    {&UIController::settingsToggle, &UIController::settingsUIElements},
    {&UIController::creditsToggle, &UIController::creditsUIElements},
    {&UIController::monsterStatisticsToggle, &UIController::monsterStatisticsUIElements},
    {&UIController::questsToggle, &UIController::questUIElements},
    {&UIController::combatResolutionToggle, &UIController::combatResolutionUIElements},
    {&UIController::recipesToggle, &UIController::recipeUIElements},
    {&UIController::formationToggle, &UIController::formationUIElements},
};

void ShowAll(const List<Handle<Object>>& elements, bool areShown) {
    for (const Handle<Object>& element : elements) Show(element, areShown);
}
void ShowFirst(const List<Handle<Object>>& elements, bool isShown) {
    if (!elements.IsEmpty()) Show(elements[0], isShown);
}
void Remove(const Handle<Object>& thing) {
    if (thing) thing->Destroy();
}
void Empty(const Handle<Object>& holder, int from = 0) {
    if (holder) for (int i = from; i < holder->ChildCount(); ++i) holder->Child(i)->Destroy();
}
bool IsTitle() { return SceneController::sceneController->sceneName.starts_with("menu"); }

} // namespace

// ---- The screen follows the flags

bool UIController::IsAnyMenuOpen() const { return std::ranges::any_of(menus, [this](const Panel& panel) { return this->*panel.isOpen; }); }

void UIController::ToggleAllTabs() {
    UIController& shown = *this;
    Bags().LayDownWeapons();
    CloseSmallWindows();
    // Where only the hero is exchanged, the same panels stay up. ShowInventoryView reads this flag
    // as well, so it may be reset only after that call.
    if (!swappingCharacters) {
        ShowPanels();
        shown.ToggleStatsLineup();
    }
    ShowInventoryView();
    CheckForMenus();
    shown.ToggleButtonLineup();
    shown.ToggleQuickSlotLineup();
    swappingCharacters = false;
    if (!IsShown(inventoryUIElements)) Show(splitSetupGroup, false);
}

void UIController::CloseSmallWindows() {
    if (dismissController) dismissController->object.SetActive(false);          // it asked about the hero who was shown
    Remove(availabilityHighlighter);
    RemoveCharacterHighlighter();
    Show(readButton, false);
}

void UIController::ShowPanels() {
    if (stashIsOpen && !inventoryToggle && !Bags().IsFromWorld()) Bags().CloseStash();        // out of the bag
    for (const Panel& panel : menus) ShowAll(this->*panel.elements, this->*panel.isOpen);
    if (settingsToggle || creditsToggle) ShowAll(combatResolutionUIElements, false);          // after a defeat the menu opens in its place
    ShowCampPanels();
    if (!settingsToggle) Show(saveLoadTab, false);          // the saved games are a page of the settings
}

// Where a spell waits for one of the heroes, nothing else is to be chosen.
void UIController::ShowCampPanels() const { ShowAll(campingUIElements, campingToggle && !IsAnyMenuOpen() && !Tracker::ST->spellDetails->castingSpell); }

void UIController::ShowInventoryView() {
    UIController& shown = *this;
    Bag& bags = shown.Bags();
    if (!inventoryToggle) {
        // CloseSmallWindows took the highlighter away. After a change of hero it is put back for
        // other menus too, unless a dialogue or a notice is up.
        if (swappingCharacters && aMenuIsOpen() && !IsOn(dialogueBook) && !IsOn(alertScroll)) shown.PlaceCharacterHighlighter();
        return;
    }
    displayInventory = !IsOn(combatSkillsDisplay);
    bags.PopulatePersonalInventory();
    bags.PopulateSharedInventory();
    if (IsOn(bags.charResistDisplay) || IsOn(bags.charStatsDisplay)) bags.FillStatBoxes();
    shown.PlaceCharacterHighlighter();
}

// ---- The world follows the screen

bool UIController::CheckForMenus() {
    Log::Line("Checking for Menus");
    // Pause and Resume read this handle, so it is renewed before either runs.
    sceneController = SceneController::sceneController;
    if (partyGoldBox) partyGoldBox->text = std::to_string(partyController->goldCoins);
    const bool isAnyOpen = IsAnyMenuOpen();
    Log::Line(isAnyOpen ? "Menu Open true" : "Menu Open False");
    // What was told on the field stays there, behind the panel. The line at the upper edge would run through the panel's title.
    if (isAnyOpen && !screenIsCoveredByMenu) {
        // Done only on the step from no menu to one. When one panel gives way to another,
        // screenIsCoveredByMenu is still set, and newer notices stay where they are.
        if (Tracker::ST->overTopText) Tracker::ST->overTopText->object.SetActive(false);
        if (Variables().topPopUpHolder)
            for (const Handle<Object>& notice : Variables().topPopUpHolder->Children()) notice->SetParent(Variables().popUpHolder);
    }
    showingStats = screenIsCoveredByMenu = isAnyOpen;
    if (isAnyOpen) Pause();
    else Resume();
    // This has to follow Resume, which clears dropDownOpen; before that, IsWorldHeldUp would still
    // count the list as open and keep the speed at 0.
    SetWorldSpeed();

    // The sun is seen beside every panel, the moons are not.
    const List<Handle<RotationController>>& dials = Clock().rotationControllers;
    for (int i = 1; i < dials.Count(); ++i) dials[i]->SetVisibility();
    if (!isAnyOpen && !inventoryToggle && !sceneController->inCombat) JoyStickButton(true);
    Leader().startedOverUI = false;
    return isAnyOpen;
}

// Battles go on behind messages, and behind the inventory while their spoils are shared out.
bool UIController::IsWorldHeldUp() const {
    // The spoils lift this rule for any menu beside them, but the checks below still apply: an
    // open stash stops time even then.
    if (IsAnyMenuOpen() && !combatResolutionToggle && !IsTitle()) return true;
    // A notice lets time run only while there is a combatCycler whose roundOverPreEmpt is not set.
    if (IsOn(alertScroll) && !(combatCycler && !combatCycler->roundOverPreEmpt)) return true;
    const Handle<StatTrackerController> board = Tracker::ST->messageBoard;
    // Windows that stop time merely by being on. If controls or the message board are missing, an
    // empty handle takes their place, so that nothing is read through them.
    const std::array questions{interactionMenu, disarmController, exchangeController, inputScroll, charSelectMenu, locationSelectMenu,
                               controls ? Handle<Object>(controls->object) : nullptr,
                               board ? board->theBoard : Handle<Object>()};
    const Handle<SpellDetails> spells = Tracker::ST->spellDetails;
    const UIJoystickController& pad = *Tracker::ST->uiJoystickController;
    const bool isElsewhere = Tracker::ST->mapController && Tracker::ST->mapController->inMap;
    if (isElsewhere || pad.radialOpen || pad.dropDownOpen || (interactionJoystick && interactionJoystick->HoldsHands()) || (pickList && pickList->IsOpen())) return true;
    return stashIsOpen || talking || shopping || servicing || brewing || respeccing || (spells && spells->castingSpell) || std::ranges::any_of(questions, IsOn);
}

// The speed before a pause is of no interest: a window may outlast the camp or the battle in which it was opened.
void UIController::SetWorldSpeed() const {
    const SettingsController& settings = *Tracker::ST->settingsController;
    const SceneController& scene = **SceneController::sceneController;
    const bool isEntering = combatCycler && !combatCycler->roundBegun;
    const Handle<Slider> battleSpeed = isEntering ? settings.combatEntrySpeedSlider : settings.combatSpeedSlider;
    // The first case that applies wins: what holds the world up gives 0, then comes the camp's
    // speed, then the battle's slider, then the scripted speed. A battle without a slider falls
    // through to the last.
    Time::scale = IsWorldHeldUp() ? 0 : Camps() ? scene.campingTimeSpeed : scene.inCombat && battleSpeed ? battleSpeed->value : scene.scriptedSpeed;
}

// Lets the caller choose a speed without breaking a pause: ResumeAt(0.5) gives 0.5 on a free
// field, but leaves 0 where something holds the world up. A speed of 0 or less is ignored, so this
// cannot stop the world.
void UIController::ResumeAt(float speed) const {
    SetWorldSpeed();
    if (Time::scale > 0 && speed > 0) Time::scale = speed;
}

// Runs again when one panel gives way to another, so its steps must bear repetition.
void UIController::Pause() {
    Show(tooltipButton, false);
    if (loreDropdown) loreDropdown->Hide();             // its button stays beside the panel
    ToggleJoystick(false);
    if (buttonLineUp.Count() > FieldRow::Camp) Show(buttonLineUp[FieldRow::Camp], false);
    if (!campingUIElements.IsEmpty()) Show(campingUIElements[0]->Child(0), false);
    if (sceneController->inCombat) ShowLifeBars(false);
    InBattle().FillToggleCombatButtons();
}

// Runs at every check that finds no menu open, even if nothing was paused before. So it sets the
// field up from battle, camp and progress instead of undoing Pause step by step.
void UIController::Resume() {
    UIController& shown = *this;
    Bag& bags = shown.Bags();
    const VariableBase& progress = Progress();
    const bool isInBattle = sceneController->inCombat, camps = Camps();
    Variables().RemoveDraggedObjects();
    if (bags.duplicateOpen) bags.RemoveDuplicateSlots();
    CancelTutorials();
    if (loreDropdown) loreDropdown->Hide();             // opened over the panel
    Tracker::ST->uiJoystickController->dropDownOpen = false;        // an open list keeps the sticks away
    ShowHintButton();
    partyController->ShowDismissButtons(false);
    for (const Handle<Object>& window : {saveLoadTab, bags.itemStatsDisplay, bags.markForSaleButton}) Show(window, false);
    if (progress.campEnabled && buttonLineUp.Count() > FieldRow::Camp) Show(buttonLineUp[FieldRow::Camp], true);

    if (isInBattle) {
        ShowLifeBars(true);
    } else {
        if (!campingUIElements.IsEmpty()) Show(campingUIElements[0]->Child(0), true);
        if (fixedJoystick) fixedJoystick->ResetJoystick();
    }
    // In a camp or a battle the joystick is left as it is.
    if (!camps && !isInBattle) shown.ToggleJoystick(progress.joystickUse);
    shown.InBattle().EmptyToggleCombatButtons();
}

// What was seen before the menu opened is seen again. Besides, a monster's life is seen by those who know it, or while something reveals it,
// but nothing gives away where one has dived.
void UIController::ShowLifeBars(bool areShown) {
    if (!combatCycler) return;
    // Matches bar and fighter by object name alone. Where several share a name, hidden ones are
    // passed over, and one of the others that is known or revealed is enough.
    const auto isKnown = [this](const std::string& name) {
        for (const Handle<CombatController>& fighter : combatCycler->allCombatController) {
            if (!fighter || fighter->hidden || fighter->object.name != name) continue;
            if (Parser::GetMonsterBase(fighter->featController->myPrefabName)->knowHP) return true;
            for (const Handle<StatChange>& effect : fighter->entityController->entityStats->statChange) if (effect && effect->SB->showHealthBar) return true;
        }
        return false;
    };
    for (const Handle<Slider>& bar : combatCycler->activeSliders) {
        if (!bar) continue;
        if (!areShown) {
            // Only bars that are on are noted. A second Pause finds them off and adds nothing, so
            // the list outlasts a change of panels; it is cleared when the bars are shown again.
            if (bar->object.IsActive()) coveredBars_.Add(bar);
            bar->object.SetActive(false);
        } else if (bar->value > 0 && (coveredBars_.Contains(bar) || isKnown(bar->object.name))) bar->object.SetActive(true);
    }
    if (areShown) coveredBars_.Clear();
}

// The first is about battles.
void UIController::CancelTutorials() {
    const Handle<TutorialManager> tutorials = Tracker::ST->tutorialManager;
    if (tutorials && tutorials->activeTutorial && tutorials->uiTutorials.IndexOf(tutorials->activeTutorial) > 0) tutorials->activeTutorial->End();
}

// ---- Opening and closing

void UIController::Turn(bool UIController::*panel) {
    // Read before the loop, which clears this panel's flag too. With the recipes open, Turn on the
    // quests leaves the quests on and the recipes off; a second Turn closes the quests as well.
    // The spoils keep their flag, unless they are the panel turned.
    const bool opens = !(this->*panel);
    for (const Panel& other : menus) if (other.isOpen != &UIController::combatResolutionToggle) this->*other.isOpen = false;
    this->*panel = opens;
    displayInventory = false;
    ClearPopUps();
    // The flags must be final by now, since this call also decides on pause and speed.
    ToggleAllTabs();
    Bags().FightOn();
}

void UIController::TurnWithin(bool UIController::*opener, bool UIController::*page) {
    // A page closes to where it came from. Credits opened from the settings set wasOpenedWithin_,
    // and Turn clears the settings' flag. The next press finds leadsBack true, so Turn on the
    // settings closes the credits and opens the settings again. Opened from the field, the page
    // just closes.
    const bool opens = !(this->*page), leadsBack = !opens && wasOpenedWithin_;
    // Written only after leadsBack has read it. Credits and formation share this one flag, which
    // works because Turn never leaves both open and each opening sets it anew.
    wasOpenedWithin_ = opens && this->*opener;
    Turn(leadsBack ? opener : page);
}

void UIController::ClearPopUps() const { for (const Handle<Object>& holder : {Variables().popUpHolder, Variables().topPopUpHolder}) Empty(holder); }

void UIController::SoundMenu(const Cue& sound) const {
    if (Saved()._savingOrLoading.empty()) Sounds().Play(sound, 0.35f);
}

void UIController::CloseSettingsPages() const {
    for (const List<Handle<Object>>& page : {settingsPreferencesElements, achievementElements}) ShowFirst(page, false);
    if (controls && IsOn(Handle<Object>(controls->object))) controls->ClearWindows();
}

void UIController::ToggleSettings() {
    if (IsTitle()) { ShowFirst(settingsPreferencesElements, false); return; }
    if (IsOn(locationSelectMenu) && !IsOn(inputScroll)) partyController->CloseCharacterSelect();            // nobody travels
    // True when the press closes the settings or HandsWatch lets it out. It also gets past the
    // check of disableAllClicking and spreading below.
    const bool leadsOut = settingsToggle || HandsWatch::LetsOut();
    if (!MayOpen(leadsOut, {Asked::Speech, Asked::Lock, Asked::Notice, Asked::Trade, Asked::Talk, Asked::Chest, Asked::Target})) return;
    UIController& shown = *this;
    Bag& bags = shown.Bags();
    const SceneController& scene = **SceneController::sceneController;
    Log::Line("Canceling Spell Casting from Toggle Settings");
    Tracker::ST->spellDetails->CancelSpellsCasting();
    ShowFirst(achievementElements, false);
    // If CloseStash answers true, the press is used up and the settings are not turned.
    if (bags.CloseStash()) return;
    if (IsOn(disarmController)) disarmController->Get<DisarmController>()->CloseDisarmController();
    if (IsOn(exchangeController)) exchangeController->Get<ExchangeController>()->CloseExchangeController();
    // A press that ends here has still cancelled spells and closed the windows above.
    if (!leadsOut && (scene.disableAllClicking || partyController->spreading)) return;

    Show(bags.sortingMenu, false);
    if (shopping || talking || brewing || training || servicing) {
        shown.CloseShop();
        if (bookController) bookController->CloseBook();
    }
    if (IsOn(alertScroll)) alertController->ClickCycle();
    // In a battle the settings are not turned, unless allDied is set.
    if (!scene.inCombat || Variables().allDied) {
        Show(bags.itemStatsDisplay, false);
        Show(bags.markForSaleButton, false);
        Turn(&UIController::settingsToggle);
    }

    SoundMenu(AreSettingsOpen() ? Cues::settingsClose : Cues::settingsOpen);
    if (!AreSettingsOpen()) Saved().ResetHighlightButtons();
    Leader().upClickDamper = 2;
    // With the settings and their preferences page both open, outside battle, Turn has just closed
    // the settings. The page is hidden and the method runs once more, which opens them again; the
    // page is off by then, so the second run ends here.
    if (!IsShown(settingsPreferencesElements)) return;
    settingsPreferencesElements[0]->SetActive(false);       // from there the way leads back to the settings
    ToggleSettings();
}

void UIController::ToggleCredits() {
    if (IsTitle()) { ShowFirst(creditsUIElements, false); return; }
    TurnWithin(&UIController::settingsToggle, &UIController::creditsToggle);
    Leader().upClickDamper = 2;
}

// The pages of the party's lore. They would lie behind whoever the party deals with, and whoever speaks is heard out first.
void UIController::OpenLore(bool UIController::*page, const Cue& sound) {
    // The order matters: a press that MayOpen refuses leaves the stash open. If CloseStash answers
    // true, the press ends there and the page is not turned.
    if (!MayOpen(this->*page, {Asked::Chest, Asked::Target}) || Bags().CloseStash()) return;
    CloseSettingsPages();
    Turn(page);
    Sounds().Play(sound, 0.5f);
}

void UIController::ToggleMonsterStatistics() {
    if (monsterStatisticsToggle && IsOn(charSelectMenu)) partyController->CloseCharacterSelect();          // without it, its portraits would call for a fight
    OpenLore(&UIController::monsterStatisticsToggle, Cues::bestiaryOpens);
}
void UIController::ToggleQuests() { OpenLore(&UIController::questsToggle, Cues::journalOpens); }
void UIController::ToggleRecipes() { OpenLore(&UIController::recipesToggle, Cues::recipesOpen); }
void UIController::ToggleMap() { Tracker::ST->mapController->ToggleMap(); }

// Beside it the inventory may stay open, to take the spoils.
void UIController::ToggleCombatResolution() {
    // The flags are set by hand because Turn would close the inventory too. ClearPopUps and
    // FightOn, which Turn calls, are not run here.
    combatResolutionToggle = !combatResolutionToggle;
    creditsToggle = settingsToggle = formationToggle = monsterStatisticsToggle = questsToggle = recipesToggle = false;
    ToggleAllTabs();
}

void UIController::ToggleFormation() {
    if (!MayOpen(formationToggle, {Asked::Chest, Asked::Target})) return;
    TurnWithin(&UIController::inventoryToggle, &UIController::formationToggle);
    ToggleJoystick(false);
}

void UIController::ToggleCampingUI() {
    if (SceneController::sceneController->inCombat) return;
    // The camp has no row in menus, so it neither counts as an open menu nor closes one.
    // ToggleAllTabs shows its elements through ShowCampPanels while no menu is open.
    campingToggle = !campingToggle;
    ToggleAllTabs();
}

void UIController::CloseWindow(Handle<Object> closeThis) {
    closeThis->SetActive(false);
    // Only while the monster statistics are open and pad or keys are in use does the highlighter
    // come back.
    const bool usesKeys = Saved().usingController || Tracker::ST->uiJoystickController->usedWASD;
    if (monsterStatisticsToggle && usesKeys && Tracker::ST->buttonHighlighter) Tracker::ST->buttonHighlighter->object.SetActive(true);
}

void UIController::DisableButtons() {
    Log::Line("DisablingButtons");
    ShowAll(upperLeftButtons, false);
    ShowAll(buttonLineUp, false);
}

// ---- The pointer

static bool IsPadPressing(const Handle<CombatCycler>& battle) {
    const KeyMapperController& pad = Keys();
    // While the left mouse button is held, the pad's buttons do not count; releasedWithController
    // counts in either case.
    return (!Input::IsHeld(KeyCode::Mouse0) && (pad.gpadSouth[1] || pad.gpadSouth[2] || pad.gpadWest[1] || pad.gpadWest[2])) || (battle && battle->releasedWithController);
}

// A press on the pad is not aimed with the pointer, which may just happen to rest on a button.
// During such a press the answer is therefore no.
bool UIController::IsPointerOverUIObject() const { return !IsPadPressing(combatCycler) && Interface::IsPointerOver(); }

bool UIController::IsPointerOverUIObjectSansThumbstick() const {
    if (!IsPointerOverUIObject()) return false;
    // One element of the joystick anywhere under the pointer is enough for a no, even if other
    // elements lie there too.
    return std::ranges::none_of(Interface::ElementsUnder(Input::Pointer()), [](const Handle<Object>& element) { return bool(element->GetInParents<FixedJoystick>()); });
}

// Whoever looks later in this frame still sees the list open: the press that closed it was meant for it.
void UIController::SetDropDown(bool amIActive) {
    // Opening has no such delay: from this call on, the list counts as open.
    if (amIActive) dropdownIsOpen = true;
    else Run(CloseDropDown());
}
Routine UIController::CloseDropDown() {
    co_await EndOfFrame;
    dropdownIsOpen = false;
}
