/*
 * A spell that throws an opponent away from its caster along a straight row of tiles. Foresee
 * works out the whole flight before anything moves, and WallOfForce_Phase3 uses the result to
 * decide whether the victim stands firm. If not, Hurl moves the victim, stuns whoever stopped it
 * and strikes. The same Flight is handed on throughout, so that wall, movement and damage agree
 * although time passes between them.
 */
#include "platform/Collider.h"
#include "core/Services.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "spells/AimedSpells.h"

// A wall of force hurls somebody straight away, until something stops it.
class ForceWalls : public AimedSpells {
    DESCRIBED(ForceWalls, AimedSpells)
    void WallOfForce();     void WallOfForce_Phase2();

private:
    // The end is the last free tile and steps the number of tiles to it. stoppedBy is empty when
    // nothing was met, or when nobody was found where the obstacle stands.
    struct Flight { Vec3 end; int steps = 0; Handle<CombatController> stoppedBy; };
    Flight Foresee(CombatController& victim, Vec2 step) const;
    Routine WallOfForce_Phase3(Handle<CombatController> victim);
    Routine Hurl(Handle<CombatController> victim, Flight flight, Vec2 step);
    void StunWhoWasHit(const Flight& flight);
};
DESCRIBE(ForceWalls, WallOfForce, WallOfForce_Phase2);

void ForceWalls::WallOfForce() { AskForOpponent("WallOfForce"); }

void ForceWalls::WallOfForce_Phase2() {
    const Handle<CombatController> victim = Victim();
    Begin("WallOfForce", victim->object.Position());
    Sounds().Play(Cues::forceRises);
    Run(WallOfForce_Phase3(victim));
}

// The last free tile on its way
ForceWalls::Flight ForceWalls::Foresee(CombatController& victim, Vec2 step) const {
    constexpr int farthest = 19;
    const Vec2 from = victim.object.Position();
    Flight flight{.end = {HalfEven(from), -1}};
    // Others have to be able to stop the flight, but the victim's own buffer is hidden, since each
    // line starts where the victim stands. The buffers are switched off again after the loop, also
    // when it breaks.
    Abilities().EnableEntityBuffers(false, true, false);
    Show(victim.entityStats->myBuffer, false);
    while (flight.steps < farthest) {
        // From (2, 3) with a step of (1, 0) and an obstacle on (5, 3), the flight ends on (4, 3)
        // after 2 steps. Each round tests the whole line from the start, not just the last step.
        const Vec2 next = HalfEven(Vec2(flight.end) + step);
        if (const auto met = Physics::Line(from, next, Abilities().blockMask)) {
            flight.stoppedBy = Abilities().GetEntityAtLocation({HalfEven(Vec2(met->Thing().Position())), -1});
            break;
        }
        flight.end = {next, -1};
        ++flight.steps;
    }
    Abilities().DisableAllEntityBuffers(false);
    return flight;
}

Routine ForceWalls::WallOfForce_Phase3(Handle<CombatController> victim) {
    const EntityStats& stats = *victim->entityStats;
    const Vec3 from = victim->object.Position();
    const Vec2 step = CombatAbilities::KnockDirection(Vec2(from) - Vec2(Caster().object.Position()));
    const Flight flight = Foresee(*victim, step);
    // More than 18 steps means that all 19 tiles were free and nothing would stop the victim; this
    // too counts as standing firm. Overcomes is asked only if the first two conditions have not
    // decided.
    const bool standsFirm = flight.steps > 18 || stats.resistKnockback || !Overcomes("WallOfForce", stats.resistPhysical, 0);
    const Handle<Object> wall = Picture("Prefabs/Spells/force_wall_1-1", from - Vec3(step * 0.8f), standsFirm ? 0.3f : 0.9f, 0.8f);
    if (wall) wall->SetRotation(Turn::Degrees({0, 0, std::atan2(step.y, step.x) * 57.29578f}));
    if (standsFirm) {
        Abilities().ShowWord(victim->object, "Resisted", {1, 1, 1, 1}, 0.375f);
        co_return End(1.1f);
    }
    co_await Seconds(0.5f);
    // The victim may have gone during the wait, and stats belongs to it, so this test comes before
    // stats is read again.
    if (!victim) co_return End(0);
    Sounds().Play(Cues::forcePushes);
    if (!stats.rooted) Abilities().Run(Send(wall, flight.end, 20));
    Run(Hurl(victim, flight, step));
}

// The farther, the harder; but whoever is rooted only feels half of it, where it stands.
Routine ForceWalls::Hurl(Handle<CombatController> victim, Flight flight, Vec2 step) {
    // Read before the wait, so that a change during the flight does not alter the strength of the
    // blow.
    const bool isRooted = victim->entityStats->rooted;
    if (!isRooted && flight.steps > 0) {
        Abilities().MoveTargetToLocation(victim->object, flight.end, step, 20, 0, false);
        // At 20 tiles a second, 6 steps wait 0.3 seconds and 0.05 more for the landing.
        co_await Seconds(float(flight.steps) / 20 + 0.05f);
    }
    Sounds().Play(Cues::earthStrikes);
    CameraShake::Shake(0.15f, 0.25f);
    const Ref<SpellBase> spell = Spell("WallOfForce");
    if (!victim) co_return End(0);
    Hits().defenders = {victim->object};
    StunWhoWasHit(flight);
    // Whole-number division: 7 steps add 3 to the damage, and a single step adds nothing.
    Abilities().addDamageMod += SchoolBonus(*spell) + float(flight.steps / 2);
    Strike(spell, "", isRooted ? 0.5f : 1);
    End(float(flight.steps / 5 + 1));
}

void ForceWalls::StunWhoWasHit(const Flight& flight) {
    if (!flight.stoppedBy || flight.stoppedBy->isDead) return;
    // Added before the stun is decided, so whoever resists the stun still takes the blow that Hurl
    // strikes afterwards.
    Hits().defenders.Add(flight.stoppedBy->object);
    const EntityStats& stats = *flight.stoppedBy->entityStats;
    if (stats.cannotBeStunned || !Overcomes("WallOfForce", stats.resistPhysical, CasterStats().toHit)) return;
    const float level = Level(*Spell("WallOfForce"));
    Abilities().CalculateStatChanges(flight.stoppedBy->object, {.level = int(level), .title = "Stunned", .icon = "debuff_stun",
                                                                .field = "stunned", .amount = level, .low = 1, .high = 10});
}
