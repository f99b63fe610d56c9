#pragma once
#include "platform/Actions.h"
#include "platform/Component.h"

class Clip;
class Slider;

// Plays the game by keys and pads: moves the frame between what Navigation finds, and knows what every button of a pad does where.
class UIJoystickController : public Component {
    DESCRIBED(UIJoystickController)
    static constexpr int callOrder = -20;           // a press that is meant for a window is not meant for the leader

    // ---- PadHandlers.cpp
    // Hears what the pads do and writes it into the key mapper, where everybody reads it. The first pad on which a button is
    // pressed is the player's: buttons and triggers of others are not heard while it is plugged in.
    std::shared_ptr<Pad> selectedGamepad;

    void Created() override;
    void AfterUpdate() override;
    void Destroyed() override;
    bool AcceptGamepadInput(const ActionNotice& context);
    void ShakeGamePad(float shakeTime, float lowFreq, float highFreq);         // for 99999 seconds means for this frame
    std::shared_ptr<Pad> GetGamepad() const { return selectedGamepad && selectedGamepad->IsAttached() ? selectedGamepad : Input::CurrentPad(); }
    ActionMap* Actions() const { return actions_.get(); }
    void FollowWalkKeys();                          // walking by the pad's actions knows the player's own keys

    // ---- UIJoystickController.cpp
    // Where the player's hands push, in this frame. A key or stick that is held pushes again and again.
    FIELD(float, hAxis);
    FIELD(float, yAxis);
    FIELD(bool, atRestLastFrame, true);             // sticks and cross
    FIELD(bool, usedWASD);                          // keys drive the interface; until the mouse moves
    FIELD(float, fullLockout);                      // seconds in which nothing is heard
    FIELD(bool, buttonAClickDelay);                 // this press has been used up
    FIELD(bool, lockoutXYAB);                       // the four buttons rest until all are let go

    void Update() override;
    bool IsPlayedByButtons() const;                 // only then the frame is seen
    void OpenInventory();

    // ---- PadWindows.cpp
    // In windows and among the buttons around the field.
    FIELD(List<Handle<Object>>, windowHolders, newList);    // whose children are windows
    FIELD(List<Handle<Object>>, aroundField, newList);
    FIELD(List<Handle<Object>>, innerWindows, newList);     // parts of windows that lie over the rest; the outer ones first
    FIELD(List<Handle<Object>>, choosesHero, newList);      // windows that ask the portraits whom they are for
    FIELD(List<Handle<Object>>, beginnings, newList);       // of windows that do not begin at their first button: one, or what holds it
    FIELD(List<Handle<Object>>, tabs, newList);             // are turned by the triggers
    FIELD(List<Handle<Object>>, objectsList, newList);      // what somebody has offered
    FIELD(bool, choosesFromList);                           // beside windows: only among that
    FIELD(Ref<Clip>, moves);                                // is heard when the frame does
    FIELD(bool, dropDownOpen);                              // one of the three menus of the field

    void SetNewHighlightTarget(Handle<Object> target);              // none hides the frame
    void StayAt(Handle<Object> target);             // also after a press that would lead back to a list
    Handle<Object> Ahead(Vec2 way) const;           // where a push leads; back the same way leads where the frame came from
    bool IsAtHome() const;                          // the frame stands in the window on top
    FIELD(bool, isLooking);                         // the frame comes by and wants to be told: nothing opens
    void ResetHJoystickHighlights(Handle<Object> buttonTarget = {});        // forgets what was in reach, and rests there

    // Things, portraits and places of the quick bar can be carried: a push while the confirming button is held takes them along.
    FIELD(bool, dragObjectCheck);                   // a push would
    FIELD(bool, nowDragging);
    void CheckDragPrep();                           // the page has turned: so it does

    // ---- PadField.cpp
    // What else a pad can do on the way: the party's order, the menu, the map; in battles the field's tiles.
    FIELD(Vec3, oldComabtPos);                      // where the frame last was on the field
    FIELD(bool, selectButtonDown);
    FIELD(bool, showingKeys);
    List<Handle<class ShowKeyController>> showKeys{newList};

    void ShowKeys(bool toToggle, bool disableAll);  // which key or button does what
    void SetHighlighterCombatSize();
    Handle<Object> FindNearestDirectional(Vec3 direction);          // in objectsList, among those who fight

    // ---- PadWheel.cpp
    // The wheel of actions: it opens while a shoulder button is held.
    FIELD(bool, radialOpen);
    FIELD(float, movingUnderRadial);                // seconds until walking goes on after it

    void ActivateRadial(bool myActivity);

private:
    // ---- PadHandlers.cpp
    bool OnlyConfirms(const ActionNotice& notice) const;
    Routine ShakeGamepadIE(std::shared_ptr<Pad> pad, float shakeTime);
    std::unique_ptr<ActionMap> actions_;
    bool walksByKeys_ = false;                      // they push the left stick's action too

    // ---- UIJoystickController.cpp
    static bool IsTyping();                         // keys write a text, and do nothing else
    void ReadKeys();
    void ReadPad();
    void Repeat();
    void WatchMouse();
    void CountDown();
    Routine EndAButtonDelay();
    Vec2 leaning_;                                  // as long as it lasts
    float leanTime_ = 0;
    bool CheckForControllerActivity() const;

    // ---- PadWindows.cpp
    bool MoveInMenus();                             // false: there is nothing but the field
    void Settle();
    static void TellOfBattleWithoutMenu();
    bool TakeBack();
    void TakeConfirm();
    void TakeCard();
    Handle<Object> OnCardOfThing() const;           // the main button for what is in the frame; none: it has no card
    void UseThing(const Object& thing);
    void ReturnToRow();
    bool AwaitsLesson();
    void ExecuteSelection(const Handle<Object>& target);
    void Push(Vec2 push);
    void GoTo(const Handle<Object>& next);
    void TurnPages();
    bool IsInBags() const;
    void ScrollList();
    Handle<class ScrollView> ListInView() const;
    bool Nudge(Slider& slider, Vec2 way);
    void SetObjectToDrag();
    void EndDrag();
    void Enter(const Handle<Object>& place);
    void LeaveWindows();
    void Remember();

    // The windows that the frame went through, each opened from the one before.
    struct Station { Handle<Object> place, target; Box box, row; };         // where it stood last, and in a list
    std::vector<Station> stations_;
    bool isNew_ = false;                            // the last one: the frame has not come there yet
    std::uint32_t lostFrame_ = 0;                   // since when it stands nowhere
    // The steps since it last jumped.
    struct Step { Handle<Object> from; Vec2 way; };
    std::vector<Step> steps_;
    float readsOn_ = 0;                             // seconds that it waits for the next line of a lesson
    int framesToRow_ = 0;                           // until it goes back to the list: the page has filled by then
    Handle<Object> held_;                           // what the confirming button still holds
    bool isPressDue_ = false;                       // it is pressed when that is let go
    bool leadsToCard_ = false;                      // the left one of the four buttons: nothing was pushed since it went down
    bool usedTabs_ = false;                         // a trigger turns one tab each time it is pulled
    float heldTime_ = 0;

    // ---- PadField.cpp
    bool TakeMenuButtons();
    bool TakeSpells();
    void TakeSelect();
    void ShowKeysOfWindow();
    std::vector<Handle<Object>> caps_;              // what it shows
    void SwitchToButtons(Vec2 way = {0, -1});       // or back
    void LeaveOrEnterButtons();
    void SwapCharacters(int toMove);
    void CycleCharacter(int toMove);
    void MoveOnField();
    bool TakeTurnButtons();
    Handle<Object> whoseButtons_;                   // in a battle: who chooses among them
    float selectTimer_ = 0;
    bool movingCharacter_ = false;
    int charDragIndex_ = 0;

    // ---- PadWheel.cpp
    bool TakeWheel();                               // true: it is open
    void ChooseSector();
    void ExecuteRadialAction();
    bool MayOpenWheel() const;
    int sector_ = -1;
    Vec2 walkingWay_;                               // the stick pointed there before the wheel opened: it is no choice
    float wheelTime_ = 0, restTime_ = 0;            // open, and with the sticks at rest
};
