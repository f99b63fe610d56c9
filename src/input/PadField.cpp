#include "input/UIJoystickController.h"
#include "combat/Battlefield.h"
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/ButtonNames.h"
#include "input/ControlsWindow.h"
#include "input/InteractionJoystick.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/OnScreenKeyboard.h"
#include "input/ShowKeyController.h"
#include "platform/Camera.h"
#include "platform/Screen.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "story/AlertController.h"
#include "ui/BattleControls.h"
#include "ui/HeroGrowth.h"
#include "ui/PickList.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

static ButtonHighlighter& Frame() { return *Tracker::ST->buttonHighlighter; }
static int Sign(float x) { return x > 0 ? 1 : -1; }

// ---- Menu, map, and the party's order

bool UIJoystickController::TakeMenuButtons() {
    const Handle<OnScreenKeyboard> typewriter = Tracker::ST->OSK;
    if (Keys().gpadStart[0] && typewriter && typewriter->object.IsActiveInScene()) return typewriter->ConfirmInputController(), true;
    TakeSelect();
    if (Scene().inMenu) return false;
    const KeyMapperController& keys = Keys();
    leadsToCard_ = hAxis == 0 && yAxis == 0 && (leadsToCard_ || keys.gpadWest[0]);
    UIController& shown = UI();
    // They work wherever the frame stands on the field.
    if ((keys.gpadStart[0] || keys.gpadNorth[2] || (keys.gpadRTriggerValue > 0.25f && !Scene().inCombat)) && Tracker::ST->buttonLists->combatState == 1 && !Navigation::HasWindow()) SwitchToButtons();
    if (keys.gpadStart[0]) {
        if (std::exchange(selectButtonDown, false)) {           // all that the buttons do
            ShowKeys(false, false);
            Shown().controls->EnableKeyBinding();
        } else if (shown.AreSettingsOpen()) shown.ToggleSettings();
        else if (!Navigation::IsFieldCovered() || (Scene().inCombat && Variables().allDied)) {
            Variables().AttemptEscape2();
            TellOfBattleWithoutMenu();
            Leader().escPressed = false;            // no key was pressed
        }
        return true;
    }
    if (TakeSpells()) return true;
    const bool pushesAlong = yAxis != 0 && std::abs(yAxis) > std::abs(hAxis);
    if (pushesAlong && keys.gpadNorth[1] && !Navigation::HasWindow() && !Scene().inCombat) { SwapCharacters(Sign(yAxis)); return true; }
    if (pushesAlong && keys.gpadWest[1] && (shown.inventoryToggle || shown.shopping || shown.servicing)) { CycleCharacter(Sign(yAxis)); return true; }
    if (hAxis != 0 && !pushesAlong && keys.gpadWest[1] && IsInBags()) { shown.combatSkillsDisplay->Get<HeroGrowth>()->CycleInventoryTab(Sign(hAxis)); return true; }
    if (!keys.gpadNorth[2]) return false;
    if (std::exchange(movingCharacter_, false)) {
        SetNewHighlightTarget({});                  // its note would count as a window
        shown.PerformCharacterSwap();
    } else if (!Navigation::IsFieldCovered() || shown.inventoryToggle || shown.combatResolutionToggle) OpenInventory();
    return true;
}

// A short press opens the map, or leads from the battle's field to its buttons; a long one shows which button does what. On the
// keyboard that is Tab, which leads to the buttons everywhere. In windows only the long press counts.
void UIJoystickController::TakeSelect() {
    const KeyMapperController::ButtonState& select = Keys().gpadSelect;
    const bool byKey = Input::WasReleased(KeyCode::Tab), isReleased = select[2] || byKey, isHeld = select[1] || Input::IsHeld(KeyCode::Tab);
    if (select[0] || (Input::WasPressed(KeyCode::Tab) && !IsTyping())) {
        selectButtonDown = true;
        selectTimer_ = 0;
    }
    if (!selectButtonDown) return;
    if (!isHeld && !isReleased) {                   // it was let go over the map
        selectButtonDown = false;
        return ShowKeys(false, false);
    }
    selectTimer_ += Time::realFrame;
    if (selectTimer_ >= 0.25f && !showingKeys) ShowKeys(true, false);
    if (!isReleased) return;
    selectButtonDown = false;
    if (showingKeys) return ShowKeys(false, false);
    if (Navigation::IsFieldCovered()) return;
    if (byKey || Scene().inCombat) SwitchToButtons();
    else Variables().AttemptMap();
}

// On the way the right trigger lays out what the party can cast.
bool UIJoystickController::TakeSpells() {
    const UIController& shown = UI();
    if (Scene().inCombat || Navigation::Place()) return false;
    if (Keys().gpadRTriggerValue <= 0.25f) {
        usedTabs_ = false;
        return false;
    }
    const SceneController& scene = Scene();
    const bool isBarred = !scene.TakesClicks() || shown.aMenuIsOpen() || shown.aFloatingMenuIsOpen || shown.interactionJoystick->HoldsHands();
    if (std::exchange(usedTabs_, true) || isBarred || !shown.actionDropdown || !IsOn(Handle<Object>(shown.actionDropdown->object))) return false;
    shown.pickList->ShowSpells();
    return true;
}

// The order wraps around. Letting go puts the leader there.
void UIJoystickController::SwapCharacters(int toMove) {
    UIController& shown = UI();
    const int count = Party().partyMembers.Count();
    if (count < 2) return;
    if (!std::exchange(movingCharacter_, true)) {
        charDragIndex_ = 0;
        shown.itemToSwap1 = shown.ui_playerSlots[0];
    }
    charDragIndex_ = (charDragIndex_ - toMove + count) % count;
    shown.itemToSwap2 = shown.ui_playerSlots[charDragIndex_];
    SetNewHighlightTarget(shown.itemToSwap2);
}

void UIJoystickController::CycleCharacter(int toMove) {
    UIController& shown = UI();
    const int count = Party().partyMembers.Count();
    const int present = shown.currentCharacter ? Party().partyMembers.IndexOf(shown.currentCharacter) : -1;
    const int next = present < 0 ? 0 : (present - toMove + count) % count;
    if (next != present) GameVariables::Press(shown.ui_playerSlots[next]);
}

void UIJoystickController::ShowKeys(bool toToggle, bool) {
    showingKeys = toToggle;
    for (const Handle<ShowKeyController>& key : showKeys) if (key) key->Show(toToggle && !Navigation::IsFieldCovered());
    for (const Handle<Object>& cap : caps_) if (cap) cap->Destroy();
    caps_.clear();
    if (toToggle && Navigation::HasWindow()) ShowKeysOfWindow();
}

// What a press would do now.
void UIJoystickController::ShowKeysOfWindow() {
    const Navigation::Spots spots = Navigation::Reach();
    const Handle<Object> target = Frame().myTarget, exit = Navigation::WayOut(spots);
    const struct { Handle<Object> button; const char* name; } all[] = {
        {target, "confirm"},
        {OnCardOfThing(), "use"},
        {exit == target ? nullptr : exit, "back"},
        {Navigation::Page(spots, target, false), "page back"},
        {Navigation::Page(spots, target, true), "page on"},
        {Navigation::Tab(spots, -1), "tab back"},
        {IsInBags() ? Shown().inventoryUIElements[0]->Child("Learning") : Navigation::Tab(spots, 1), "tab on"},
    };
    for (const auto& one : all) if (one.button) caps_.push_back(ShowKeyController::MakeCap(*one.button, ButtonNames::Of(one.name)));
}

// ---- The buttons around the field

// Before a turn is handed over its buttons are not there yet, and the frame would stay on what else is.
static bool IsHerosTurn(const CombatCycler& battle) {
    return battle.isHandedOver && Party().partyMembers.Contains(battle.currentEntity) && !battle.combatAbilities->executingAbilityOrSpell && !battle.roundOverPreEmpt;
}

// Seen from the leader, on screens of all shapes alike; but up and down always lead to the same ones, however near the leader comes to an edge.
static Handle<Object> ButtonTowards(Vec2 way) {
    const Vec2 unit{float(Screen::width) / 640, float(Screen::height) / 360};        // so large that a slant counts for more than a short way
    Vec2 here = Tracker::ST->cameraController->thisCamera->WorldToScreen(Leader().object.Position());
    if (way.y != 0) here = Vec2{float(Screen::width), float(Screen::height)} / 2;
    const Navigation::Spots spots = Navigation::Reach();
    Handle<Object> best = Navigation::FindNearestButton(spots);
    float least = 100000;                           // farther than any screen
    for (const Navigation::Spot& spot : spots) {
        const Vec2 offset = spot.box.Centre() - here;
        if (const float rank = Navigation::Rank({offset.x / unit.x, offset.y / unit.y}, way); rank < least) { least = rank; best = spot.button; }
    }
    return best;
}

// The notes that the frame itself brings up are no reason to leave.
static bool IsFieldShut() {
    const bool isNoteOpen = Variables().autoTooltip && Shown().alertController->alertOpen;
    return Scene().disableAllClicking || Party().spreading || (!Scene().TakesClicks() && !isNoteOpen);
}

void UIJoystickController::SwitchToButtons(Vec2 way) {
    int& isAmongButtons = Tracker::ST->buttonLists->combatState;
    const Handle<CombatCycler> battle = Scene().combatCycler;
    if (isAmongButtons == 1) {
        isAmongButtons = 0;
        if (battle) Navigation::ReturnToField();
        else Navigation::Forget();
        return;
    }
    if (Navigation::HasWindow() || (battle ? !IsHerosTurn(*battle) : IsFieldShut())) return;
    isAmongButtons = 1;
    if (!battle) return SetNewHighlightTarget(ButtonTowards(way));
    whoseButtons_ = battle->currentEntity;
    battle->SetCombatButtons();
}

// On the way the cross of a pad leads to the buttons, and the stick back to the leader's feet.
void UIJoystickController::LeaveOrEnterButtons() {
    const KeyMapperController& keys = Keys();
    const Handle<InteractionJoystick> disc = Shown().interactionJoystick;
    const Handle<CombatCycler> battle = Scene().combatCycler;
    if (battle && battle->currentEntity != whoseButtons_ && Tracker::ST->buttonLists->combatState == 1) SwitchToButtons();      // the turn is over
    if (Scene().inCombat || Scene().inMenu || Navigation::HasWindow() || nowDragging || Party().usingOptionOnCharacter || (disc && disc->interactionJoystickInUse)) return;
    const bool isPushed = (hAxis != 0 || yAxis != 0) && !usedWASD, byCross = keys.gpadDPadHorizontal != 0 || keys.gpadDPadVertical != 0;
    const bool isAmongButtons = Tracker::ST->buttonLists->combatState == 1;
    if (isAmongButtons ? IsFieldShut() || (isPushed && !byCross) : isPushed && byCross && !Navigation::Place()) SwitchToButtons({hAxis, yAxis});
}

// ---- The field of a battle

void UIJoystickController::SetHighlighterCombatSize() {
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    if (!frame || Tracker::ST->binaryChoiceController->choiceActive || Navigation::Place()) return;
    frame->myTarget = {};
    frame->StandOn(frame->object.Position());
}

void UIJoystickController::MoveOnField() {
    const Handle<CombatCycler> battle = Scene().combatCycler;
    if (const Handle<Object> target = Frame().myTarget; !target || !Element::Of(*target)) oldComabtPos = GF::GetScreenPos(Frame().object.Position());
    if (!battle || !battle->roundBegun || battle->roundOverPreEmpt || TakeTurnButtons()) return;
    ButtonHighlighter& frame = Frame();
    if (!frame.object.IsActive() && (Keys().gpadSouth[0] || Input::WasPressed(KeyCode::Return))) {
        if (!IsPlayedByButtons()) usedWASD = true;
        Navigation::ReturnToField();
        buttonAClickDelay = true;                   // who just took up the pad sees first where a press would fall
    }
    if (hAxis == 0 && yAxis == 0) return;
    const bool wasSeen = frame.object.IsActive();
    frame.object.SetActive(true);
    if (Keys().gpadWest[1]) {
        battle->CycleEntities({hAxis * 1000, yAxis * 1000});
        return SetHighlighterCombatSize();
    }
    Vec2 tile = GF::GetScreenPos(frame.object.Position());
    if (!wasSeen || !Battlefield::ground.Contains(tile)) tile = battle->currentEntity ? HalfEven(Vec2(battle->currentEntity->Position())) : Vec2();
    tile += HalfEven(Vec2{hAxis, yAxis});
    frame.myTarget = {};
    const auto& [low, high] = Battlefield::ground;
    tile = {Clamp(tile.x, low.x, high.x), Clamp(tile.y, low.y, high.y)};
    frame.StandOn(Tracker::ST->cameraController->thisCamera->WorldToScreen(tile));
}

// The triggers press the two buttons beside the steps. With the back button held, they end the turn or put it off.
bool UIJoystickController::TakeTurnButtons() {
    BattleControls& controls = Shown().InBattle();
    const KeyMapperController& keys = Keys();
    const bool skips = keys.gpadRTriggerValue > 0.25f, delays = !skips && keys.gpadLTriggerValue > 0.25f;
    if (!skips && !delays) usedTabs_ = false;
    if ((!skips && !delays) || std::exchange(usedTabs_, true)) return false;
    const bool isAboutTurn = keys.gpadEast[1];
    const Handle<Object> steps = controls.movementDisplay;
    const Handle<Object> button = isAboutTurn ? (skips ? controls.skipTurnButton : controls.delayTurnButton) : steps ? steps->Child(skips ? "Skills" : "Turn round") : nullptr;
    if (!button || !button->IsActiveInScene()) return false;
    GameVariables::Press(button);
    lockoutXYAB = isAboutTurn;
    return true;
}

Handle<Object> UIJoystickController::FindNearestDirectional(Vec3 direction) {
    const Camera& camera = *Tracker::ST->cameraController->thisCamera;
    const Vec2 here = Frame().object.Position();
    Handle<Object> best;
    float least = 100000;
    for (const Handle<Object>& one : objectsList) {
        if (!one || !one->IsActive() || one == Frame().myTarget) continue;
        const Vec2 offset = (Vec2(camera.WorldToScreen(one->Position())) - here) * (720 / float(Screen::height));
        if (Length(offset) < 1) continue;
        if (const float rank = Navigation::Rank(offset, direction); rank < least) { least = rank; best = one; }
    }
    return best ? best : Frame().myTarget;
}
