#include "input/UIJoystickController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/DragObject.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/OnScreenKeyboard.h"
#include "input/Teller.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "story/AlertController.h"
#include "text/LocalizationHelper.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialManager.h"
#include "ui/Bag.h"
#include "ui/Formation.h"
#include "ui/HeroGrowth.h"
#include "ui/ListPage.h"
#include "ui/TooltipController.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

static ButtonHighlighter& Frame() { return *Tracker::ST->buttonHighlighter; }
static bool IsUsable(const Handle<Object>& thing) { return thing && Navigation::IsUsable(*thing); }
static bool AreButtonsChosen() { return Tracker::ST->buttonLists->combatState == 1; }

// ---- The frame

static void CloseNote() {
    const Handle<GameVariables> game = Tracker::ST->gameVariables;
    if (game && game->autoTooltip && Shown().alertController->alertOpen) Shown().alertController->ClickCycle();
}

// A slider's is on the name beside it.
static Handle<TooltipController> NoteOf(const Handle<Object>& button) {
    if (!button) return {};
    const Handle<Object> name = button->Get<Slider>() && button->Parent() ? button->Parent()->Child(button->name + " Name") : nullptr;
    return (name ? name : button)->Get<TooltipController>();
}

// With a pad there is no pointer to rest on a button: around the field it tells at once what it does.
static void Explain(const Handle<Object>& target) {
    const Handle<TooltipController> note = NoteOf(target);
    const UIState& shown = Shown();
    const bool hasCard = note && note->isSlot && shown.inventoryToggle && !shown.stashIsOpen && !shown.Bags().duplicateOpen;         // which says the same
    if (!note || hasCard) return;
    if (Saved().usingController && !Navigation::HasWindow() && !note->entityInLineup) note->DisplayNoteFromButtonHighlighter();
    else note->DisplayNoteFromFrame();
}

// Windows with a card show there what the frame comes to.
static void TellAbout(const Object& button) {
    for (Handle<Object> holder = const_cast<Object&>(button); holder; holder = holder->Parent())
        for (int i = 0; i < holder->ComponentCount(); ++i) if (auto* teller = dynamic_cast<Teller*>(&holder->ComponentAt(i))) return teller->TellAbout(button);
}

static void LookAt(UIJoystickController& driver, const Handle<Object>& thing) {
    Interface::Select(thing);
    driver.isLooking = true;
    if (!driver.nowDragging) TellAbout(*thing);
    driver.isLooking = false;
    Interface::Select(thing);
}

void UIJoystickController::SetNewHighlightTarget(Handle<Object> target) {
    ButtonHighlighter& frame = Frame();
    const Handle<Object> before = std::exchange(frame.myTarget, target);
    frame.object.SetActive(target && IsPlayedByButtons());
    if (target) frame.AdaptToObjectSize(target, true);
    if (before == target) return;
    steps_.clear();
    if (!IsPlayedByButtons()) return;
    CloseNote();
    if (const Handle<TooltipController> note = NoteOf(before)) note->CancelPressHover();
    Explain(target);
}

void UIJoystickController::StayAt(Handle<Object> target) {
    SetNewHighlightTarget(target);
    framesToRow_ = 0;
}

void UIJoystickController::ResetHJoystickHighlights(Handle<Object> buttonTarget) {
    Navigation::Forget();
    if (buttonTarget && Tracker::ST->buttonHighlighter) Frame().object.SetPosition(buttonTarget->Position());
}

// ---- From window to window

static const Navigation::Spot* Find(const Navigation::Spots& spots, const Handle<Object>& button) {
    const auto found = std::ranges::find(spots, button, &Navigation::Spot::button);
    return button && found != spots.end() ? &*found : nullptr;
}

// Most often a look at its middle is enough.
static bool IsInReach(const Handle<Object>& button) {
    if (!IsUsable(button)) return false;
    const auto under = Interface::ElementsUnder(ButtonHighlighter::Around(*button).Centre());
    return (!under.empty() && under.front()->IsChildOf(*button)) || Find(Navigation::Reach(), button);
}

bool UIJoystickController::IsAtHome() const {
    const Handle<Object> target = Frame().myTarget;
    return IsPlayedByButtons() && !stations_.empty() && stations_.back().place == Navigation::Place() && IsInReach(target) && target->IsChildOf(*stations_.back().place);
}

// Windows that were left on the way back are forgotten.
void UIJoystickController::Enter(const Handle<Object>& place) {
    const auto known = std::ranges::find(stations_, place, &Station::place);
    if (known != stations_.end()) stations_.erase(known + 1, stations_.end());
    else {
        // What the button did is told in a notice, such as a recipe learned: behind it the frame is back in the list, too.
        const bool isNotice = place == Shown().alertScroll && !IsOn(Handle<Object>(Shown().alertController->yesButton->object));
        if (framesToRow_ > 0 && isNotice && !stations_.empty()) {
            stations_.back().target = {};
            stations_.back().box = stations_.back().row;
        }
        stations_.push_back({place, {}, {}, {}});
    }
    isNew_ = true;
    framesToRow_ = 0;
    lostFrame_ = Time::frameNumber;
    leanTime_ = -1e9f;                              // whoever walked in here has not pushed the frame
}

// It remembers where it stands: what opens next gives it back, and so does a lesson that has been read.
void UIJoystickController::Remember() {
    const Handle<Object> target = Frame().myTarget;
    if (target && target->IsChildOf(Tracker::ST->tutorialManager->object)) return;
    if (IsUsable(target) && Element::Of(*target)) {
        stations_.back().target = target;
        stations_.back().box = ButtonHighlighter::Around(*target);
        if (Navigation::IsRow(*target)) stations_.back().row = stations_.back().box;
    }
}

// Back from another window it stands where it stood before. A new one begins where somebody wished it, or at its beginning; so does a
// page that has turned. If only what it stood on is gone, it goes to what lies nearest.
void UIJoystickController::Settle() {
    const Navigation::Spots spots = Navigation::Reach();
    const Station& station = stations_.back();
    const bool wasMouseUsed = Time::frameNumber > lostFrame_ + 1;               // what it pressed last counts
    const Handle<Object> present = Frame().myTarget, selected = wasMouseUsed ? Interface::Selected() : nullptr;
    const auto within = [&](const Handle<Object>& button) {
        const Navigation::Spot* spot = Find(spots, button);
        return spot && !spot->isBeside ? button : Handle<Object>();
    };
    Handle<Object> target;
    if (!std::exchange(isNew_, false)) target = present ? Find(spots, present) ? present : nullptr : within(selected);
    if (!target) target = within(station.target);
    const bool hasTurned = IsUsable(station.target) || (station.target && !station.target->IsActiveInScene() && !station.target->GetInParents<ScrollView>());
    if (!target && station.box.Size() != Vec2() && !hasTurned) target = Navigation::Nearest(spots, station.box);
    if (!target) target = within(present);
    if (!target) target = within(selected);
    if (!target) target = Navigation::FindNearestButton(spots);
    // Whatever card lies open stays open: only the player turns to another.
    const Handle<ListPage> list = target && Navigation::IsRow(*target) ? target->GetInParents<ListPage>() : nullptr;
    if (list && Find(spots, list->ChosenRow())) target = list->ChosenRow();
    SetNewHighlightTarget(target);
    if (target) LookAt(*this, target);
    lostFrame_ = 0;
}

// Whoever reads a lesson reads on, and after its last line begins with the window: what was passed on the way to "Continue" is not meant.
bool UIJoystickController::AwaitsLesson() {
    if (readsOn_ <= 0) return false;
    readsOn_ -= Time::realFrame;
    const TutorialManager& lesson = *Tracker::ST->tutorialManager;
    const Handle<Object> next = lesson.acceptButton->object;
    const bool isOver = !lesson.activeTutorial || readsOn_ <= 0;
    if (!isOver && !(IsUsable(next) && lesson.activeTutorial->running)) return true;
    readsOn_ = 0;
    const Handle<Object> target = isOver ? Navigation::FindNearestButton(Navigation::Reach()) : next;
    SetNewHighlightTarget(target);
    if (isOver && target) LookAt(*this, target);
    return true;
}

void UIJoystickController::LeaveWindows() {
    stations_.clear();
    readsOn_ = 0;
    CloseNote();
    Frame().myTarget = held_ = {};
    nowDragging = false;
    if (Scene().combatCycler) Navigation::ReturnToField();
    else Frame().object.SetActive(false);
}

// ---- Every frame

bool UIJoystickController::MoveInMenus() {
    const UIState& shown = Shown();
    const auto isOpen = [](const Handle<Dropdown>& list) { return list && list->IsOpen(); };
    const bool wasOpen = std::exchange(dropDownOpen, isOpen(shown.searchDropdown) || isOpen(shown.actionDropdown) || isOpen(shown.loreDropdown));
    if (dropDownOpen != wasOpen) shown.SetWorldSpeed();         // the world waits for the choice

    const Handle<Object> place = Navigation::Place();
    if (!place) {
        if (!stations_.empty()) LeaveWindows();
        return TakeBack();
    }
    if (stations_.empty() || place != stations_.back().place) Enter(place);
    else if (!isNew_) Remember();
    if (TakeBack() || AwaitsLesson()) return true;
    const KeyMapperController& keys = Keys();
    const bool goesOn = place == shown.alertScroll && keys.GetKeyDown(keys.skip);
    const bool isAsked = (Input::WasPressed(KeyCode::Return) || goesOn) && !IsTyping();         // also by those who use the mouse else
    const bool wasSeen = Frame().object.IsActive();
    if (isAsked && !IsPlayedByButtons()) usedWASD = true;
    if (!isNew_ && Frame().object.IsActive() && IsInReach(Frame().myTarget)) lostFrame_ = 0;
    else if (lostFrame_ == 0) lostFrame_ = Time::frameNumber;
    if (IsPlayedByButtons() && lostFrame_ == Time::frameNumber) return true;        // in the next frame a new page has filled
    if (IsPlayedByButtons() && lostFrame_ > 0) Settle();
    if (framesToRow_ > 0 && --framesToRow_ == 0 && !Party().usingOptionOnCharacter) ReturnToRow();       // first a hero is chosen
    if (hAxis != 0 || yAxis != 0) Push({hAxis, yAxis});
    // Who just took up pad or keys sees first what a press would do. By keys, the way out and the title's menu do no harm; a new hero's sheet would spend a point.
    const bool isHarmless = isAsked && ((Scene().inMenu && place != shown.characterCreationUI) || Frame().myTarget == Navigation::WayOut(Navigation::Reach()));
    if (wasSeen || isHarmless || !(keys.gpadSouth[0] || isAsked)) TakeConfirm();
    if (const Handle<OnScreenKeyboard> typewriter = Tracker::ST->OSK; keys.gpadWest[0] && typewriter && place == typewriter->object) typewriter->Erase();
    TakeCard();
    TurnPages();
    ScrollList();
    return true;
}

// ---- Back

void UIJoystickController::TellOfBattleWithoutMenu() {
    const Handle<CombatCycler> battle = Scene().combatCycler;
    if (!battle || !battle->roundBegun || battle->roundOverPreEmpt || Navigation::HasWindow()) return;
    const bool byPad = Keys().gpadStart[0];             // it has no F9
    Variables().ShowAlertText(LocalizationHelper::Say(byPad ? "The menu opens after the battle" : "NoMenuInBattle"), {1, 1, 1, 1}, 1);
}

bool UIJoystickController::TakeBack() {
    const bool byKey = Input::WasPressed(KeyCode::Escape), byMouse = Input::WasReleased(KeyCode::Mouse1) && Navigation::HasWindow();
    if ((!byKey && !byMouse && !Keys().gpadEast[0]) || (byKey && IsTyping() && !IsOn(Shown().inputScroll))) return false;
    const Handle<Object> place = stations_.empty() ? nullptr : stations_.back().place, cancel = Tracker::ST->spellDetails->cancelCastingButton;
    const Handle<Dropdown> list = place && place->Parent() ? place->Parent()->Get<Dropdown>() : nullptr;
    if (nowDragging) {
        Frame().myTarget = {};
        EndDrag();
    } else if (list) list->Hide();
    else if (const Handle<OnScreenKeyboard> typewriter = Tracker::ST->OSK; typewriter && place == typewriter->object) typewriter->CloseOSK();
    else if (Shown().inventoryToggle && Tracker::ST->spellDetails->castingSpell) Tracker::ST->spellDetails->CancelSpellsCasting();        // not the bags
    else if (const Handle<Object> exit = place ? Navigation::WayOut(Navigation::Reach()) : nullptr) ExecuteSelection(exit);
    else if (!Navigation::IsFieldCovered() && IsOn(cancel)) ExecuteSelection(cancel);
    else if (!Navigation::HasWindow() && AreButtonsChosen()) SwitchToButtons();
    else if (!byMouse && Camps() && !Navigation::IsFieldCovered()) {          // first the rest ends, then the camp
        const List<Handle<Object>>& restButtons = Shown().campingButtonLineUp;
        if (!restButtons.IsEmpty() && IsOn(restButtons.Last())) ExecuteSelection(restButtons.Last());
        else Variables().AttemptCamp();
    }
    else if (!Navigation::HasWindow() && place && choosesFromList) Navigation::Forget();
    else {
        if (byKey) TellOfBattleWithoutMenu();
        return false;
    }
    // The leader would open the menu.
    if (const Handle<PlayerController> leader = Tracker::ST->playerController; byKey && leader->IsActiveAndEnabled()) leader->escPressed = true;
    return true;
}

// ---- Confirm

// There it may be about to be carried to another one, so only letting go of it is a press.
static bool IsPortraitOnField(const Object& button) {
    const Handle<DragObject> portrait = button.Get<DragObject>();
    return portrait && AreButtonsChosen() && portrait->MayTakePortrait();
}

// Held on the same button it presses again and again, if that turns a page or changes a number.
void UIJoystickController::TakeConfirm() {
    const KeyMapperController& keys = Keys();
    const bool isPressed = keys.gpadSouth[0] || (!IsTyping() && (Input::WasPressed(KeyCode::Return) || (usedWASD && keys.GetKeyDown(keys.skip))));
    const bool isHeld = keys.gpadSouth[1] || Input::IsHeld(KeyCode::Return);
    const Handle<Object> target = Frame().myTarget;
    if (isPressed && IsUsable(target)) {
        isPressDue_ = IsPortraitOnField(*target);
        if (!isPressDue_) ExecuteSelection(target);
        held_ = target;
        heldTime_ = 0;
        dragObjectCheck = true;
        return;
    }
    if (!isHeld && !(usedWASD && Input::IsHeld(keys.skip))) {
        dragObjectCheck = false;
        if (nowDragging) EndDrag();
        else if (held_ && held_ == target) isPressDue_ ? ExecuteSelection(target) : UseThing(*held_);
        else if (const Handle<Formation> formation = held_ && target ? target->GetInParents<Formation>() : nullptr) formation->PutDown(target);
        held_ = {};
        return;
    }
    heldTime_ += Time::realFrame;
    if (heldTime_ < 0.35f || nowDragging || held_ != target || !IsUsable(target) || !Navigation::Repeats(*target)) return;
    heldTime_ = 0.2f;
    ExecuteSelection(target);
}

Handle<Object> UIJoystickController::OnCardOfThing() const {
    const Handle<Object> target = Frame().myTarget;
    const Handle<DragObject> thing = target ? target->Get<DragObject>() : nullptr;
    if (!thing || thing->kind != DragObject::Kind::Thing || nowDragging || !IsOn(Shown().Bags().itemStatsDisplay)) return {};
    const Navigation::Spots spots = Navigation::Reach();
    const Navigation::Spot* place = Find(spots, target);
    return place ? Navigation::OnCardBeside(spots, *place, {1, 0}) : nullptr;
}

// What else can be done with a thing: pushes would lead over others, and the card would follow. Pushed while it is held, the same button
// turns to another hero or page.
void UIJoystickController::TakeCard() {
    const KeyMapperController& keys = Keys();
    const bool isLetGo = keys.gpadWest[2] && std::exchange(leadsToCard_, false), isAsked = isLetGo || (keys.GetKeyDown(keys.interact) && !IsTyping());
    const Handle<Object> thing = Frame().myTarget;
    if (!isAsked || !OnCardOfThing()) return;
    if (thing != Shown().Bags().currentlySelectedItem) LookAt(*this, thing);        // it still tells of what was put on last
    const Handle<Object> button = OnCardOfThing();
    if (!button) return;
    GoTo(button);
    steps_ = {{thing, {1, 0}}};                     // one push back
}

// It is worn or taken off. What would be used up waits for a press of its own, and so does a weapon whose grip can be changed: that button
// stands on its card, too, and all ways there lead over other things.
void UIJoystickController::UseThing(const Object& thing) {
    const Handle<DragObject> piece = thing.Get<DragObject>();
    const Bag& bags = Shown().Bags();
    if (Shown().stashIsOpen && bags.currentlySelectedItem == Interface::Selected()) {           // in or out of what stands open
        if (IsUsable(bags.putInButton)) return GoTo(bags.putInButton);
        for (const Handle<Object>& button : Shown().stashInventoryElements) if (IsUsable(button) && button->name == "Take") return GoTo(button);
    }
    if (!piece || piece->kind != DragObject::Kind::Thing || Shown().stashIsOpen || !IsOn(bags.itemStatsDisplay)) return;
    if (IsOn(bags.wieldTwoHandedButton) && IsUsable(bags.unequipButton->object)) return GoTo(bags.unequipButton->object);
    if (piece->WearOrTakeOff()) return;
    const Handle<Object> button = OnCardOfThing();
    const bool isSigned = button && button->GetInChildren<TextGraphic>();       // small pictures are for something else
    if (isSigned && !Navigation::Destroys(*button)) GoTo(button);
}

// What a button did is done once, and another tab begins in its list: the frame never waits on a button that would do it again.
void UIJoystickController::ReturnToRow() {
    Navigation::Spots rows = Navigation::Reach();
    const auto isListed = [](const Navigation::Spot& spot) { return bool(spot.button->GetInParents<ListPage>()); };
    const bool hasList = std::ranges::any_of(rows, isListed);                               // what the hero wears stands beside it
    std::erase_if(rows, [&](const Navigation::Spot& spot) { return !Navigation::IsRow(*spot.button) || (hasList && !isListed(spot)); });
    const Box& before = stations_.back().row;
    const Handle<Object> near = Navigation::Nearest(rows, before.Size() != Vec2() ? before : stations_.back().box);
    const Handle<ListPage> list = near ? near->GetInParents<ListPage>() : nullptr;
    const Handle<Object> chosen = list ? list->ChosenRow() : nullptr;                       // the button may have opened another card
    if (near) GoTo(Find(rows, chosen) ? chosen : near);
}

void UIJoystickController::ExecuteSelection(const Handle<Object>& target) {
    CloseNote();
    if (const Handle<TooltipController> note = NoteOf(target)) note->CancelPressHover();
    const bool beginsLesson = target->name == "Help";
    if (beginsLesson || target == Handle<Object>(Tracker::ST->tutorialManager->acceptButton->object)) readsOn_ = 0.6f;
    const bool isBesideRow = !stations_.empty() && stations_.back().row.Size() != Vec2() && target->IsChildOf(*stations_.back().place) && !Navigation::IsRow(*target);
    const bool isPortrait = !stations_.empty() && stations_.back().row.Size() != Vec2() && Shown().ui_playerSlots.Contains(target);
    const bool isGoneOnWith = Navigation::Repeats(*target) || beginnings.Contains(target) || target->Get<Slider>() || target->Get<InputField>() || beginsLesson;
    framesToRow_ = (isBesideRow || isPortrait) && !isGoneOnWith ? 2 : 0;
    buttonAClickDelay = true;
    if (const Handle<CombatCycler> battle = Scene().combatCycler) battle->pressedSkipLastFrame = true;
    else if (AreButtonsChosen()) SwitchToButtons();             // one press, and the leader walks on
    Interface::Select(target);
    const Handle<InputField> field = target->Get<InputField>();
    if (const Handle<OnScreenKeyboard> typewriter = Tracker::ST->OSK; field && typewriter && Saved().usingController) return typewriter->SetActiveFocus(field);
    Interface::Submit(*target);
}

// ---- Directions

Handle<Object> UIJoystickController::Ahead(Vec2 way) const {
    Navigation::Spots spots = Navigation::Reach();
    if (nowDragging) std::erase_if(spots, [](const Navigation::Spot& spot) { return !spot.button->Get<DragObject>(); });        // nothing else can take it
    const Handle<Object> next = Navigation::Next(spots, Frame().myTarget, way), card = Shown().Bags().itemStatsDisplay, thing = Shown().Bags().currentlySelectedItem;
    // Out of the card of a thing, back to it.
    if (way.x < 0 && card && Frame().myTarget && Frame().myTarget->IsChildOf(*card) && !(next && next->IsChildOf(*card)) && Find(spots, thing)) return thing;
    // Of several in the next row or column, the one that it came from; and from its card back to a thing.
    const Navigation::Spot *before = !steps_.empty() && steps_.back().way == way * -1 ? Find(spots, steps_.back().from) : nullptr, *nearest = Find(spots, next);
    const bool isOnPortrait = Shown().ui_playerSlots.Contains(Frame().myTarget);        // its cross lies beside it
    const bool isFromCard = before && way.x != 0 && before->button->Get<DragObject>() && !isOnPortrait && !Navigation::IsRow(*Frame().myTarget);
    return before && (!nearest || isFromCard || Navigation::AreLevel(before->box, nearest->box, way)) ? before->button : next;
}

void UIJoystickController::Push(Vec2 push) {
    const Vec2 way = std::abs(push.x) > std::abs(push.y) ? Vec2{push.x > 0 ? 1.f : -1.f, 0} : Vec2{0, push.y > 0 ? 1.f : -1.f};
    const Handle<Object> from = Frame().myTarget;
    if (const Handle<Slider> slider = from ? from->Get<Slider>() : nullptr; slider && Nudge(*slider, way)) return;
    if (dragObjectCheck && !nowDragging) SetObjectToDrag();
    const Handle<Object> next = Ahead(way);
    if (!next) {
        // Texts have no rows to move to.
        const Handle<ScrollView> text = ListInView();
        if (text && way.y != 0) text->SetVerticalPosition(text->VerticalPosition() + (way.y > 0 ? 0.2f : -0.2f));
        return;
    }
    std::vector<Step> steps = std::move(steps_);
    if (!steps.empty() && steps.back().way == way * -1 && steps.back().from == next) steps.pop_back();
    else steps.push_back({from, way});
    GoTo(next);
    steps_ = std::move(steps);
}

void UIJoystickController::GoTo(const Handle<Object>& next) {
    Navigation::UpdateScrollToSelected(*next);
    SetNewHighlightTarget(next);
    LookAt(*this, next);
    if (moves) Sounds().Play(moves, 0.15f);
}

// By the smallest step that it knows. False: that way leads off it.
bool UIJoystickController::Nudge(Slider& slider, Vec2 way) {
    const float along = slider.isVertical ? way.y : way.x, across = slider.isVertical ? way.x : way.y;
    if (std::abs(along) <= std::abs(across)) return false;
    const float before = slider.value, step = (slider.maxValue - slider.minValue) / 20 * (along > 0 ? 1 : -1);
    for (int steps = 1; steps <= 20 && slider.value == before; ++steps) slider.SetValue(before + step * float(steps));
    return true;
}

// ---- Pages and lists

void UIJoystickController::TurnPages() {
    const KeyMapperController& keys = Keys();
    const bool isBack = keys.gpadLShoulder[0] || Input::WasPressed(KeyCode::PageUp), isOn = keys.gpadRShoulder[0] || Input::WasPressed(KeyCode::PageDown);
    const int tab = keys.gpadLTriggerValue > 0.25f ? -1 : keys.gpadRTriggerValue > 0.25f ? 1 : 0;
    const bool isNewPull = tab != 0 && !std::exchange(usedTabs_, true);
    if (tab == 0) usedTabs_ = false;
    if (!isBack && !isOn && !isNewPull) return;
    if (isNewPull && IsInBags()) {
        framesToRow_ = 2;                                   // from a portrait, too
        return Shown().combatSkillsDisplay->Get<HeroGrowth>()->CycleInventoryTab(tab);
    }
    const Navigation::Spots spots = Navigation::Reach();
    const Handle<Object> target = Frame().myTarget;
    const Handle<Object> button = isNewPull ? Navigation::Tab(spots, tab) : Navigation::Page(spots, target, isOn);
    if (!button && !isNewPull) if (const Handle<Object> row = Navigation::PageOfList(spots, target, isOn)) return GoTo(row);
    if (!button) return;
    ExecuteSelection(button);
    if (IsUsable(target)) LookAt(*this, target);            // another thing lies there now
}

// They have tabs of their own.
bool UIJoystickController::IsInBags() const {
    const UIState& shown = Shown();
    return shown.inventoryToggle && !shown.talking && !shown.Bags().duplicateOpen && !stations_.empty() && stations_.back().place == shown.inventoryUIElements[0];
}

// The one that the frame is in, or else the window's first.
Handle<ScrollView> UIJoystickController::ListInView() const {
    const Handle<Object> target = Frame().myTarget;
    if (const Handle<ScrollView> own = target ? target->GetInParents<ScrollView>() : nullptr) return own;
    for (const Handle<ScrollView>& list : stations_.back().place->GetAll<ScrollView>(true)) if (list->object.IsActiveInScene()) return list;
    return {};
}

void UIJoystickController::ScrollList() {
    const float tilt = Keys().gpadRJoyVertical;             // down is positive
    if (std::abs(tilt) < 0.15f) return;
    const Handle<ScrollView> list = ListInView();
    if (!list) return;
    list->SetVerticalPosition(list->VerticalPosition() - tilt * Time::realFrame * 0.6f);
    // The frame stays in sight.
    const Navigation::Spots spots = Navigation::Reach();
    const Navigation::Spot* row = Find(spots, Frame().myTarget);
    if (!row || row->list != list || row->isInSight) return;
    Navigation::Spots seen;
    for (const Navigation::Spot& spot : spots) if (spot.list == list && spot.isInSight) seen.push_back(spot);
    const Handle<Object> next = Navigation::Nearest(seen, row->box);
    if (!next) return;
    SetNewHighlightTarget(next);
    LookAt(*this, next);
}

// ---- Things that are carried

void UIJoystickController::SetObjectToDrag() {
    const Handle<DragObject> thing = Frame().myTarget ? Frame().myTarget->Get<DragObject>() : nullptr;
    nowDragging = thing && thing->SimulateOnBeginDrag();
    if (nowDragging) held_ = thing->object;
}

void UIJoystickController::EndDrag() {
    nowDragging = false;
    const Handle<DragObject> thing = held_ ? held_->Get<DragObject>() : nullptr;
    const Handle<Object> target = Frame().myTarget;
    CloseNote();                                    // it would count as a window when heroes change places
    if (thing) thing->SimulateOnMouseUp(target ? target->Get<DragObject>() : nullptr);
}

void UIJoystickController::CheckDragPrep() { if (dragObjectCheck && atRestLastFrame && !nowDragging) SetObjectToDrag(); }
