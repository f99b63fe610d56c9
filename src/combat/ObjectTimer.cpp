#include "combat/ObjectTimer.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "presentation/FadeToNothing.h"
#include "world/SceneController.h"

DESCRIBE(ObjectTimer);

void ObjectTimer::Created() { if (Scene().combatCycler) Battle().objectTimers.Add(*this); }

// A round has as many turns as there are fighters.
void ObjectTimer::CycleDown() {
    CombatCycler& battle = Battle();
    const int fighters = battle.allLivingEntitiesList.Count();
    objectTimer = fighters > 0 ? objectTimer - 1 / float(fighters) : 0;
    constexpr float nothing = 0.0001f;                              // thirds and sevenths do not add up to a whole
    if (objectTimer > nothing) return;
    battle.objectTimers.Remove(*this);
    if (fadeToNothing) fadeToNothing->SetEnabled(true);
    if (polygonCollider2D) polygonCollider2D->SetEnabled(false);
    if (boxCollider2D) boxCollider2D->SetEnabled(false);
}
