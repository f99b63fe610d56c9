/*
 * Carries the marks of used remarks over from the hero's record to the component's list, matched
 * by tag, and then makes that list the hero's own.
 */
#include "story/CommentController.h"
#include "core/HeroBase.h"
#include "rules/EntityStats.h"
#include "story/CommentBase.h"

DESCRIBE(CommentController, ReconcileComments);

void CommentController::ReconcileComments() {
    if (!myES) myES = Get<EntityStats>();
    HeroBase& hero = *myES->heroBase;
    for (const Ref<CommentBase>& remark : myComments) {
        // The tag must be built before the comparison below.
        remark->GenerateTag();
        remark->ownerName = object.name;
        if (hero.myComments) for (const Ref<CommentBase>& saved : hero.myComments) if (saved->myTag == remark->myTag) remark->hasBeenUsed = saved->hasBeenUsed;
    }
    hero.myComments = myComments;
}
