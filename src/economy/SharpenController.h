#pragma once
#include "economy/Workbench.h"

// The grindstone: edges cut deeper for an elder stone and gold. Each time it costs more.
class SharpenController : public Workbench {
    DESCRIBED(SharpenController, Workbench)
    FIELD(int, basePrice, 250);                                     // for the easiest work on a thing of the first tier

    int CostOf(const ItemBase& item, float skill) const;            // in gold

private:
    bool Takes(const ItemBase& item) const override;                // what has an edge
    void Prepare(const Piece& piece) override;
    void Do(const Piece& piece) override;
};
