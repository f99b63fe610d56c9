#pragma once
#include "ui/PictureDrag.h"

// Where each hero stands when a battle begins: twelve places in three rows, the enemy to the right. Heroes change places by a drag,
// or by one press on each.
class Formation : public PictureDrag {
    DESCRIBED(Formation, PictureDrag)
    NEEDED(Handle<Object>, highlight);              // around the one pressed first

    void FillFormationSlots() const;
    void Choose();                                  // the place that was pressed
    void PutDown(Handle<Object> place);             // whoever was chosen was carried there
    void FormationBackButton();                     // to the inventory
    void Enabled() override;

protected:
    bool MayDrag(int place) const override;
    void Exchange(int from, int to) override;

private:
    int first_ = -1;
};
