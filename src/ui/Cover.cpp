/*
 * Makes the parts in beneath invisible while a Cover is enabled, adding an ElementGroup where one
 * is missing.
 */
#include "ui/Cover.h"
#include "platform/Element.h"

DESCRIBE(Cover);

void Cover::Hide(bool isHidden) const {
    for (const Handle<Object>& part : beneath) {
        if (!part) continue;
        Handle<ElementGroup> group = part->Get<ElementGroup>();
        if (!group) group = part->Add<ElementGroup>();
        // Showing again sets full alpha, whatever it was before.
        group->alpha = isHidden ? 0 : 1;
        group->blocksPointer = !isHidden;
    }
}
