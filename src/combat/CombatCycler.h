#pragma once
#include "combat/CombatResults.h"

class EntityStats;

// The battle, from the loading of its arena until the party has left it. Each family of what it does has a header of its own.
class CombatCycler : public CombatResults {
    DESCRIBED(CombatCycler, CombatResults)
    static constexpr int callOrder = -800;              // its frame begins before that of the combatants

    // Wards and auras on the field
    bool CheckForWardInteraction(EntityController& entityC);       // true: it has no life left
    void CheckWardimers();
    void AddWardTypeToMyAvoidanceTilemaps(EntityController& myEC);
    void CheckForAuras(CombatController& thisCC, bool doOnHit, Handle<EntityStats> defenderStats);
    void RemoveAuraFromEntity(Object& toRemoveFrom, WardController& toRemove);
    void RemoveAllAurasFromEntity(Object& toRemoveFrom);
    bool CheckForProhibitedTerrain(const Object& prohibitedEntity, Vec3 placementLocation) const;
};
