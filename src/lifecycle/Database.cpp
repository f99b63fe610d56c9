#include "lifecycle/Database.h"
#include "core/TraitBase.h"
#include "platform/Log.h"

DESCRIBE(Database);

void Database::MatchTrait(const Ref<TraitBase>& thisTrait, const Ref<TraitBase>& toMatch) {
    if (!thisTrait) { Log::Line("This trait == null"); return; }
    if (!toMatch) { Log::Line("toMatch trait == null"); return; }
    TraitBase matched = *toMatch;
    matched.lockedByMonster = thisTrait->lockedByMonster;
    matched.usableOnlyByHumanoids = thisTrait->usableOnlyByHumanoids;
    matched.unlocked = thisTrait->unlocked;
    matched.amountKnown = thisTrait->amountKnown;
    *thisTrait = matched;
}
