#pragma once
#include "abilities/AbilityMovers.h"

// Combatants that are pushed over the field, or pulled.
class AbilityKnockback : public AbilityMovers {
    DESCRIBED(AbilityKnockback, AbilityMovers)
    static Vec2 KnockDirection(Vec2 difference);                    // one tile that way, for whoever stands on whole tiles

    // The flight. Whoever starts it has made sure that the way is free. `reduceSOT`: it grows slower.
    void MoveTargetToLocation(Handle<Object> entityToMove, Vec3 moveLoc, Vec2 knockDirection, float speed, float moveDelay, bool reduceSOT);
    Routine MoveTargetToLocationIE(Handle<Object> entityToMove, Vec3 moveLoc, Vec2 knockDirection, float speed, float moveDelay, bool reduceSOT);

    // One tile away from where the push comes from. False: there is no room, or it stands firm. With `changeBuffers` combatants take room, and
    // keep their blockers on.
    bool GenericKnockback(Object& affectedEntity, Vec3 startPosition, Vec3 currentPosition, bool changeBuffers);

    // As far as there is room, and two tiles at least. Whoever it crashes into suffers half of the damage.
    void ExtremeKnockback(CombatController& myTarget, CombatController& thisAttacker, float lastDamageDealt);
    void ExtremePull(CombatController& myTarget, CombatController& thisAttacker, float lastDamageDealt);        // to the attacker, or to what stands between
    Routine RestoreKnockBack(bool originalKnockback, Handle<EntityStats> thisES);

private:
    struct Landing { Vec2 tile; float distance; Handle<CombatController> victim; };
    void Prepare(CombatController& target, bool skipMine);
    bool IsTaken(Vec2 from, Vec2 tile, Layers wayMask) const;
    void Hurl(CombatController& target, Vec2 direction, const Landing& landing, float damage);
    void Finish(CombatController& target);
};
