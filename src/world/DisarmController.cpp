/*
 * Fills the panel over a locked door, a chest or a trap and carries out what its buttons do. The
 * Show methods clear the old target, store their own and go through Open to SetButtonStates, which
 * finds the hero, reads the difficulty and takes a hold on clicking; CloseDisarmController gives
 * that hold back. The button methods then roll a skill check or look for the key or pickaxe, and
 * pass the outcome to the door, chest or trap. A carried chest takes a shorter path, without the
 * wait and without closing the panel.
 */
#include "world/DisarmController.h"
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Leveler.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "text/LocalizedUIText.h"
#include "ui/Bag.h"
#include "ui/ButtonTimer.h"
#include "ui/UIController.h"
#include "ui/UIState.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/TrapController.h"

DESCRIBE(DisarmController, PickLock, UseKey, PickAxe, DisarmTrap, CloseDisarmController);

static constexpr Color green{0, 1, 0, 1}, red{1, 0, 0, 1};
// An index, so the saved list of names must hold more than 10 entries before it is used;
// FindPicker and ChoosePicker both test the count first.
static constexpr int disarmSkill = 10;              // among the party's skills

// Changes only whether the button can be pressed. Whether it is seen is set apart from this, so a
// button can stand there dead.
static void Enable(const Handle<Button>& button, bool isUsable) { if (button) button->interactable = isUsable; }

static void Say(const std::string& english, Color color, float size) {
    PopUp{.text = LocalizationHelper::GetPopUp(english, "PopUps_Main"), .over = Tracker::ST->player, .offset = {0, 1.75f}, .size = size, .color = color,
        .kind = PopUp::News}.Show();
}

// ---- Shown for something

void DisarmController::ResetControllers() {
    // All four go, because later code asks them in turn which is set. A chest left over from
    // before would override a door's difficulty in TakeDifficulty.
    doorController = {};
    stashController = {};
    secretController = {};
    trapController = {};
    if (keyImage) keyImage->sprite = keyDefaultSprite;
}

void DisarmController::Open(const std::string& title, const Ways& ways) {
    object.SetActive(true);
    SetButtonStates(LocalizationHelper::Say(title), ways.picks, ways.unlocks, ways.disarms, ways.digs, ways.keyPicture, ways.key);
    Shown().SetWorldSpeed();
    // A copy, since the players' buttons are added below and must not pile up in the shared list
    // each time the panel opens.
    const List<Handle<Object>> buttons = Tracker::ST->buttonLists->disarmButtons.Copy();
    buttons.AddAll(GF::AddValidPlayerButtons());
    // With a key picture and at least two buttons entry 1 is handed over, otherwise entry 0. An
    // empty list gives an empty handle, so nothing is indexed in it.
    Navigation::Offer(buttons, buttons.IsEmpty() ? Handle<Object>() : buttons[ways.keyPicture && buttons.Count() > 1 ? 1 : 0]);
}

void DisarmController::ShowLockOf(StashController& stash) {
    ResetControllers();
    stashController = stash;
    Open("Locked", {.picks = true});
}

// The key is searched by name in the group's inventory, and a door without a key name skips the
// search. A passage that is not locked but needs a pickaxe gets picks = false and digs = true, and
// so shows neither lock nor key.
void DisarmController::ShowLockOf(DoorController& door) {
    ResetControllers();
    doorController = door;
    const DoorBase& record = *door.doorBase;
    const Handle<Object> key = record.keyName.empty() ? Handle<Object>() : Parser::ReturnItemInGroupInv(record.keyName);
    Ways ways{.picks = record.locked, .unlocks = bool(key), .digs = record.requiresPickAxe};
    if (key) {
        ways.keyPicture = key->Get<SpriteRenderer>()->sprite;
        ways.key = key->Get<ItemHolder>()->itemBase;
    }
    // The pickaxe decides the title even when the door is locked as well.
    Open(record.requiresPickAxe ? "Blocked" : "Locked", ways);
}

void DisarmController::ShowTrap(TrapController& trap) {
    ResetControllers();
    trapController = trap;
    Open("TRAP!", {.disarms = true});
}

// The hero who does this for the party, or else the first who stands.
void DisarmController::FindPicker() {
    const PartyController& party = Party();
    List<std::string>& names = Progress().skillNames;
    // A game without such a list gets one here, with one entry for each default skill, so that the
    // index of a skill fits into it.
    if (!names || names.IsEmpty()) {
        names = newList;
        for (int i = Saved().defaultSkillsHolder->mySkills.Count(); i > 0; --i) names.Add("Reziri");
    }
    const List<Handle<Object>> standing = party.Standing();
    // With nobody standing the first of the whole party serves, so that the hero is set even then.
    disarmingCharacter = standing.IsEmpty() ? party.allCharacterStats[0] : standing[0]->Get<EntityStats>();
    // The saved hero counts only while standing. Somebody else steps in otherwise, but the saved
    // name stays, and the choice holds again once that hero is up.
    for (const Handle<Object>& hero : standing) if (names.Count() > disarmSkill && hero->name == names[disarmSkill]) disarmingCharacter = hero->Get<EntityStats>();
}

void DisarmController::ShowPicker() {
    if (pickerImageSlot) if (const Handle<Object> hint = pickerImageSlot->object.Child("Who tries")) hint->SetActive(Party().partyMembers.Count() > 1);
    pickerImage->sprite = disarmingCharacter->entityController->mySpriteRenderer->sprite;
    pickerImage->object.SetLocalScale({disarmingCharacter->iconSize, disarmingCharacter->iconSize, 1});
}

// FindPicker runs first for its side effect: it fills an empty list of names, without which the
// choice could not be saved. The hero it finds is replaced right after.
void DisarmController::ChoosePicker(EntityStats& hero) {
    FindPicker();
    const List<std::string>& names = Progress().skillNames;
    if (names.Count() > disarmSkill) names[disarmSkill] = hero.object.name;
    disarmingCharacter = hero;
    ShowPicker();
    if (pickLockButton->interactable) Show(lockDifficultyIndicator->object, IsBeyondSkill());
}

// Hands the record with the failure counter to the timer, or null where there is no door or chest.
// If two targets were set the later line would win, and with none the old difficulty stays.
void DisarmController::TakeDifficulty() {
    unlockTimer->doorBase = doorController ? doorController->doorBase : nullptr;
    unlockTimer->stashBase = stashController ? stashController->stashBase : nullptr;
    if (doorController) difficulty = float(doorController->lockDifficulty);
    if (stashController) difficulty = float(stashController->lockDifficulty);
    if (trapController) difficulty = float(trapController->difficulty);
}

// Compares the bare difficulty, without what failures add. At skill level 5 the limit is 24: a
// lock of 24 can still be tried, one of 25 is beyond the hero.
bool DisarmController::IsBeyondSkill() const {
    return difficulty > Parser::GetSkillLvl(*disarmingCharacter, disarmingCharacter->skillsHolder->mySkills, "Disarm") + 19;
}

// FindPicker and TakeDifficulty must both have run before the indicator is set at the end, because
// IsBeyondSkill needs the hero and the difficulty.
void DisarmController::SetButtonStates(const std::string& titleTextTX, bool picklock, bool unlock, bool disarm, bool pickaxe, const Ref<Sprite>& keyImg, const Ref<ItemBase>& keyUsed) {
    FindPicker();
    currentKey = keyUsed;
    UIState& shown = Shown();
    shown.ToggleJoystick(false);
    shown.aFloatingMenuIsOpen = true;
    Show(shown.Bags().itemStatsDisplay, false);
    Show(shown.Bags().markForSaleButton, false);
    // Kept in a member, because the hold has to outlast this call; CloseDisarmController resets
    // it.
    hands_ = Scene().disableAllClicking.Hold();

    TakeDifficulty();
    // A door may be locked and yet not allow picking. Then the button is dead and the timer
    // hidden, and only a key helps.
    const bool mayPick = picklock && (!doorController || doorController->allowPicking);
    Enable(pickLockButton, mayPick);
    Enable(unlockButton, unlock);
    // With the pickaxe as the only way this is false and the lock's parts vanish. A door that is
    // locked and needs the pickaxe too keeps them.
    const bool hasLock = !trapController && (picklock || unlock || !pickaxe);          // a boulder has none
    for (Object* part : {&pickLockButton->object, &unlockButton->object, &keyImage->object}) part->SetActive(hasLock);
    Show(disarmButton->object, disarm);
    const bool hasPickAxe = Variables().CheckForPickAxe();
    // Without a pickaxe the button is still shown, but dead, and its text says what is needed.
    Enable(pickAxeButton, pickaxe && hasPickAxe);
    LocalizedUIText::Write(pickAxeButton->object.Child("Text"), hasPickAxe ? "Use the Pickaxe" : "Requires_a_Pickaxe");
    Show(pickAxeButton->object, pickaxe);
    Show(closeButton->object, true);
    Show(pickerImageSlot->object, picklock || disarm);
    ShowPicker();
    keyImage->sprite = keyImg ? keyImg : keyDefaultSprite;
    Show(unlockBackground, bool(keyImg));
    titleText->text = titleTextTX;
    Show(unlockTimer->sliderObject, mayPick);
    Show(lockDifficultyIndicator->object, picklock && IsBeyondSkill());
}

void DisarmController::HidePickAxe() { if (pickAxeButton) pickAxeButton->object.SetActive(false); }

// Takes back what SetButtonStates claimed. The mark for an open floating menu is cleared before
// SetWorldSpeed, the reverse of the order in which Open sets them.
void DisarmController::CloseDisarmController() {
    object.SetActive(false);
    UIState& shown = Shown();
    hands_.reset();
    shown.aFloatingMenuIsOpen = false;
    // Goes back to the saved setting, not simply to on, for the player may have the joystick
    // turned off.
    shown.ToggleJoystick(Progress().joystickUse);
    if (currentKey) currentKey->canBeDiscarded = true;
    shown.SetWorldSpeed();
    PlayerController& leader = Leader();
    leader.upClickDamper = 2;
    leader.actionWalkLock = false;
    Saved().ResetHighlightButtons();
    // Over an open inventory its buttons are set up anew; elsewhere the highlighter of the
    // character is taken away.
    if (shown.inventoryToggle) shown.Bags().SetUpInventoryButtons();
    else UI().RemoveCharacterHighlighter();
}

// ---- Picking the lock

void DisarmController::PickLock() {
    Sounds().Play(Cues::whirls);
    // Both ways and the close button are shut before the attempt, or a second press during the
    // wait in Pick would start another one.
    Enable(pickLockButton, false);
    Enable(unlockButton, false);
    Show(closeButton->object, false);
    if (IsInBag()) PickInBag();
    else Run(Pick());
}

// False as well when there is no trap, or a trap without a trigger.
static bool HoldsForGood(const Handle<TrapController>& trap) { return trap && trap->triggerController && trap->triggerController->neverDisable; }
bool DisarmController::IsInBag() const { return stashController && stashController->dropStash; }

// The check runs against the number passed in, but the fourth argument comes from the field. For a
// lock of 12 with a counter of 30, Pick passes 42, while the fourth argument is still made from 12
// / 5 = 2.4.
bool DisarmController::Tries(float against) const {
    return Tracker::ST->leveler->SkillCheck(disarmingCharacter->object, against, "Disarm", HalfEven(difficulty / 5), false, true);
}

Routine DisarmController::Pick() {
    // Read before the wait, so a counter that changes during that second no longer matters. A lock
    // of 15 is tried at 15 when fresh and at 45 with the counter at 30; the 9999 puts a door that
    // allows no picking out of reach.
    float harder = stashController ? stashController->stashBase->unlockCounter : 0;
    if (doorController) harder = doorController->doorBase->unlockCounter + (doorController->allowPicking ? 0 : 9999);
    co_await RealSeconds(1);
    if (Tries(difficulty + harder)) OpenTarget();
    else Fail();
}

// By whoever's things are on show
void DisarmController::PickInBag() {
    UIState& shown = Shown();
    if (!shown.currentCharacter) return;
    disarmingCharacter = shown.currentCharacter->Get<EntityStats>();
    const Handle<StashController> chest = stashController;
    StashBase& record = *chest->stashBase;
    // The counter is in the field only for the check. With a lock of 15, a counter of 30 and skill
    // level 10, the sum of 45 would pass the limit of 29 and Fail would call the lock beyond the
    // hero, though 15 is not.
    difficulty = record.unlockCounter + float(record.lockDifficulty);
    const bool opens = Tries(difficulty);
    difficulty = float(record.lockDifficulty);              // what is only harder for a while is not beyond anybody's skill
    if (!opens) return Fail();
    Say("Success", green, 1.5f);
    record.locked = false;
    record.found = true;
    chest->CheckChestInventory();
    if (uiPickLockButton) Show(uiPickLockButton->object, false);
    // Rolled only for a trap nobody has seen yet, by the hero who has just picked the lock.
    if (record.trapped && !record.trapSeen && NoticesTrap(record.trapDifficulty)) {
        record.trapSeen = true;
        if (uiDisarmButton) Show(uiDisarmButton->object, true);
        Sounds().Play(Cues::trapIsSeen, 0.5f);
    }
    // A trap in sight keeps the chest shut though it is unlocked; DisarmTrap opens it later. An
    // unnoticed one lets it open, and is then struck from the record unless its trigger is never
    // disabled.
    if (record.trapped && record.trapSeen) return;
    shown.Bags().OpenDropStash();
    if (!HoldsForGood(chest->trapController)) record.trapped = false;
}

// Needs disarmingCharacter to be set. The fourth argument is held between 1 and 99: a difficulty
// of 3 gives 0 and becomes 1, 12 gives 2, and 600 gives 120 and becomes 99.
bool DisarmController::NoticesTrap(int trapDifficulty) const {
    return Tracker::ST->leveler->SkillCheck(disarmingCharacter->object, float(trapDifficulty), "Awareness", float(std::clamp(trapDifficulty / 5, 1, 99)), false, true);
}

void DisarmController::OpenTarget() {
    const Handle<DoorController> door = doorController;
    const Handle<StashController> stash = stashController;
    CloseDisarmController();
    if (door) {
        // Unlocked here first, so that the door finds no lock to report in its own Open; the word
        // of success below takes the place of that message.
        door->doorBase->locked = false;
        door->OpenCloseDoor();
    }
    if (stash) {
        stash->stashBase->locked = false;
        stash->Open();
    }
    // A chest whose trap is still live gets no such word.
    if (!stash || !stash->trapController || stash->trapController->disabled) Say("Success", green, 1.5f);
}

// The first failure teaches something; and for a while the lock is harder.
void DisarmController::Fail() {
    // References into the saved record, so what is written below lasts beyond the panel. Either a
    // door or a chest must be set; a trap alone has no counter.
    float& counter = doorController ? doorController->doorBase->unlockCounter : stashController->stashBase->unlockCounter;
    float& log = doorController ? doorController->doorBase->unlockTimeLog : stashController->stashBase->unlockTimeLog;
    if (counter == 0) LearnFromFailure();
    // Set, not added: a second failure while it still counts brings it back to 30, not to 60, and
    // teaches nothing.
    counter = 30;
    log = float(Clock().playTime);

    const bool isTrapped = stashController && stashController->trapController && stashController->stashBase->trapped && !stashController->trapController->disabled;
    // Skill comes before bad luck in the choice of words. A plain failure at a trapped chest says
    // nothing, because the trap goes off instead.
    if (IsBeyondSkill()) Say(doorController && !doorController->allowPicking ? "This door requires a key" : "This lock is beyond my skill", red, 1);
    else if (!isTrapped) Say("Failed", red, 1.5f);
    if (isTrapped) {
        // Cleared before the trap goes off, so a carried chest is already without its trap in the
        // record by then.
        if (IsInBag()) stashController->stashBase->trapped = false;
        stashController->trapController->GoOff();
    }
    if (!IsInBag()) CloseDisarmController();
}

void DisarmController::LearnFromFailure() const {
    const int skill = Parser::GetSkillNum(disarmingCharacter->skillsHolder->mySkills, "Disarm");
    Tracker::ST->leveler->UpdateSkillLVL(disarmingCharacter->object, "Disarm", true, 1, skill, false);
}

// ---- Other ways

void DisarmController::UseKey() {
    if (!doorController) return;
    Sounds().Play(Cues::unlocks);
    const Handle<DoorController> door = doorController;
    const Handle<Object> key = Parser::ReturnItemInGroupInv(door->doorBase->keyName);
    CloseDisarmController();
    // The key is looked up afresh, and if it is gone the panel just closes. The lock is left on
    // here, and the door takes it off in Open and reports it.
    if (!key) return;
    Belongings::Take(key, 1);
    door->OpenCloseDoor();
}

// The pickaxe is asked for again, since OpenCloseDoor does not test for it. Unlike a key it is not
// used up.
void DisarmController::PickAxe() {
    const Handle<DoorController> door = doorController;
    const bool isCarried = Variables().CheckForPickAxe();
    CloseDisarmController();
    if (door && isCarried) door->OpenCloseDoor();
}

// ---- Disarming

void DisarmController::SetButtonStatesUI() {
    // The inventory's pick button has a timer of its own, which must be given the record of the
    // chest now in stashController.
    TakeDifficulty();
    if (uiPickLockButton && stashController) uiPickLockButton->object.Get<ButtonTimer>()->stashBase = stashController->stashBase;
}

// Whoever fails, sets it off.
void DisarmController::DisarmTrap() {
    const Handle<TrapController> trap = trapController;
    if (!trap) return;
    // For a carried chest the hero whose inventory is open does it, not the one saved for the
    // party.
    if (IsInBag() && Shown().currentCharacter) disarmingCharacter = Shown().currentCharacter->Get<EntityStats>();
    difficulty = float(trap->difficulty);
    if (Tries(difficulty)) {
        Say("Disarmed", green, 1.5f);
        trap->DisableTrap();
    } else {
        // Not tied to a counter as in Fail, so each failed try at a trap teaches.
        LearnFromFailure();
        const Handle<TriggerController> trigger = trap->triggerController;
        trap->ActivateTrap(false);
        // A sprung trap's trigger is switched off, unless it is one that is never disabled.
        if (trigger && !HoldsForGood(trap)) trigger->object.SetActive(false);
        Say("Failed", red, 1.5f);
    }
    if (!IsInBag()) return CloseDisarmController();
    // Reached after success and failure alike: either way the carried chest has lost its trap and
    // opens.
    stashController->stashBase->trapped = false;
    if (uiDisarmButton) Show(uiDisarmButton->object, false);
    Shown().Bags().OpenDropStash();
}
