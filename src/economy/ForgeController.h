#pragma once
#include "economy/Workbench.h"

// The forge gives weapons, armour and shields a metal, for ore of it and gold. The same metal can be worked in again.
class ForgeController : public Workbench {
    DESCRIBED(ForgeController, Workbench)
    NEEDED(List<Handle<Button>>, materialButtons, newList);         // iron, silver, corundum
    FIELD(bool, applyingFromForge);                                 // it is changing an item's material right now
    FIELD(std::string, onlyApplyChangesTo);                         // to this one

    struct Cost { int ore, gold; };
    static Cost CostOf(const ItemBase& item, int metal, float skill);

    void SetMaterialType(const std::string& materialName);          // works with this metal from now on

private:
    bool Takes(const ItemBase& item) const override;
    void Gather() override;
    void Prepare(const Piece& piece) override;
    void Do(const Piece& piece) override;
    void Improve(ItemBase& item);                                    // the metal in, without the luck of a skilled hand

    int metal_ = 0;
    bool isAsked_ = false;                                          // the metal was chosen for this very thing
};
