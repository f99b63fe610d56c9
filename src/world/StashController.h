#pragma once
#include "world/CarriedChest.h"

// Something whose contents the party can take: a chest, a sack, a plant, an ore vein, remains, a hidden cache, and the chests
// that the party carries along.
class StashController : public CarriedChest {
    DESCRIBED(StashController, CarriedChest)
    void Created() override;
    void Start() override;
    void BecameVisible() override;
    void BecameInvisible() override;

    void OnMouseDown() override;                            // opens it, or shows its lock, if the leader reaches it
    void OnMouseUp() override;                              // or lets the leader walk there

    void Open();                                            // unlocked and within reach
    void CheckChestInventory();                             // looks as it is; after every change of what is in it
    void SetSprite(bool checkForVisibility);                // how far it has grown back; full again, it is filled again
    void SetVisiblity();
    void CheckForControllerAssist(bool activateSet);        // shows which keys do what here, or hides them
    void CountOre();                                        // a vein that was found

private:
    void TakeOver(const Ref<StashBase>& saved);
    void FillForTheFirstTime();
    void ShareRecord();
    void ShowBody(const Ref<Sprite>& sprite);
    void ShowEmpty();
    void ShowLight();
    bool HoldsThings() const;
    bool IsUnseen() const;
    bool MayBeOpened(bool byProxy) const;
};
