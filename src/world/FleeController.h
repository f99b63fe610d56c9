#pragma once
#include "platform/Component.h"

class ItemBase;

// A small animal that runs or flies off. Some can be caught.
class FleeController : public Component {
    DESCRIBED(FleeController)
    FIELD(float, speed);                            // units a second
    FIELD(Vec3, destPos);                           // it is gone when it gets there
    FIELD(float, touchRange, 1.65f);
    FIELD(bool, catchable);
    FIELD(bool, interactable);                      // the interaction disc knows it
    FIELD(std::string, giveItemName);               // what it becomes in the party's hands: "Animals/butterfly_1-1"

    void Update() override;
    void BecameVisible() override;
    void BecameInvisible() override;
    void Destroyed() override { BecameInvisible(); }
    void OnMouseDown() override;
    void OnMouseUp() override;
    void CheckQuests(const Ref<ItemBase>& itemBase);        // to be begun with this thing, or watching for it

private:
    float Reach() const;
    void GiveItem();
};
