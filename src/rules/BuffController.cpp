#include "rules/BuffController.h"
#include "rules/StatChange.h"

DESCRIBE(BuffController, CycleDown);

// Over a copy: ticks end effects, and their end may end others.
void BuffController::CycleDown() {
    const List<Handle<StatChange>> all = statList.Copy();
    for (int i = all.Count() - 1; i >= 0; --i)
        if (all[i] && statList.Contains(all[i])) all[i]->CycleDown();
}
