#pragma once
#include "input/Claim.h"
#include "platform/Component.h"

class Button;
class DoorController;
class EntityStats;
class Image;
class ItemBase;
class Sprite;
class StashController;
class TextGraphic;
class TrapController;

// The panel for locks and traps: a hero picks the lock or disarms the trap, or the party uses its key or a pickaxe. The world stands
// still behind it. Chests that the party carries are dealt with in its inventory, where the panel has two buttons of its own.
class DisarmController : public Component {
    DESCRIBED(DisarmController)
    FIELD(Handle<DoorController>, doorController);          // what it is about: one of these
    FIELD(Handle<StashController>, stashController);
    FIELD(Handle<class SecretController>, secretController);
    FIELD(Handle<TrapController>, trapController);
    FIELD(Handle<TextGraphic>, titleText);
    NEEDED(Handle<Button>, pickLockButton);
    FIELD(Handle<Button>, unlockButton);
    FIELD(Handle<Button>, disarmButton);
    FIELD(Handle<Button>, pickAxeButton);
    FIELD(Handle<Button>, closeButton);
    FIELD(Handle<Object>, unlockBackground);                // around the key
    NEEDED(Handle<Image>, keyImage);
    FIELD(Ref<Sprite>, keyDefaultSprite);
    FIELD(Handle<Image>, lockDifficultyIndicator);          // this lock is beyond the hero's skill
    FIELD(Handle<Image>, pickerImageSlot);
    NEEDED(Handle<Image>, pickerImage);
    NEEDED(Handle<class ButtonTimer>, unlockTimer);         // how much harder the lock still is after a failure
    FIELD(float, difficulty);
    FIELD(Handle<Button>, uiPickLockButton);                // for chests that the party carries, in its inventory
    FIELD(Handle<Button>, uiDisarmButton);
    FIELD(Ref<ItemBase>, currentKey);
    FIELD(Handle<EntityStats>, disarmingCharacter);

    void ShowLockOf(StashController& stash);
    void ShowLockOf(DoorController& door);                  // or what blocks the way
    void ShowTrap(TrapController& trap);

    void ChoosePicker(EntityStats& hero);                   // for this lock and all to come
    void ResetControllers();
    void SetButtonStates(const std::string& titleTextTX, bool picklock, bool unlock, bool disarm, bool pickaxe, const Ref<Sprite>& keyImg, const Ref<ItemBase>& keyUsed);
    void SetButtonStatesUI();                               // for the carried chest and trap that were put here
    bool NoticesTrap(int trapDifficulty) const;             // the hero who would disarm it
    void PickLock();                                        // takes a second, or none at all in the inventory
    void UseKey();                                          // which is spent
    void PickAxe();
    void DisarmTrap();
    void CloseDisarmController();
    void HidePickAxe();

private:
    struct Ways { bool picks = false, unlocks = false, disarms = false, digs = false; Ref<Sprite> keyPicture; Ref<ItemBase> key; };
    void Open(const std::string& title, const Ways& ways);
    bool IsInBag() const;
    void FindPicker();
    void ShowPicker();
    void TakeDifficulty();
    bool IsBeyondSkill() const;
    bool Tries(float against) const;
    void LearnFromFailure() const;
    Routine Pick();
    void PickInBag();
    void OpenTarget();
    void Fail();
    Held hands_;
};
