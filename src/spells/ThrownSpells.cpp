/*
 * Three spells that travel before they strike. The first step of each asks the player for an
 * opponent or a tile, Phase2 begins the spell and throws the projectile, Phase4 deals the damage.
 * The steps hand nothing to each other directly: Phase4 looks the spell up again by name, and the
 * two area spells read the place of impact from the last projectile.
 */
#include "abilities/ProjectileController.h"
#include "core/Services.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundNames.h"
#include "spells/AimedSpells.h"

// Spells that are thrown: a dart at somebody, a bomb or a ball of fire at a tile.
class ThrownSpells : public AimedSpells {
    DESCRIBED(ThrownSpells, AimedSpells)
    void PoisonDart();      void PoisonDart_Phase2();       void PoisonDart_Phase4();
    void PoisonBomb();      void PoisonBomb_Phase2();       void PoisonBomb_Phase4();
    void FireBall();        void FireBall_Phase2();         void FireBall_Phase4();

private:
    Vec3 WhereItBurst() const;
};
DESCRIBE(ThrownSpells, PoisonDart, PoisonDart_Phase2, PoisonDart_Phase4, PoisonBomb, PoisonBomb_Phase2, PoisonBomb_Phase4,
         FireBall, FireBall_Phase2, FireBall_Phase4);

// Needs a projectile to have been thrown, as lastProjectile is followed without a test. A
// destination of (5, 3) with an offset of (0, 0.5) gives (5, 2.5).
Vec3 ThrownSpells::WhereItBurst() const { return Abilities().lastProjectile->destination - Abilities().lastProjectile->explosionOffset; }

// ---- Poison Dart

void ThrownSpells::PoisonDart() { AskForOpponent("PoisonDart"); }

void ThrownSpells::PoisonDart_Phase2() {
    const Vec3 goal = Victim()->object.Position();
    const Ref<SpellBase> spell = Begin("PoisonDart", goal);
    // Added at the throw and not in Phase4, unlike the area spells; in both places it would count
    // twice.
    Abilities().addDamageMod += SchoolBonus(*spell);
    Throw("Prefabs/Spells/poison_dart_1-1", spell, Caster().object.Position(), goal);
    Sounds().Play(Cues::boltFlies);
}

void ThrownSpells::PoisonDart_Phase4() {
    Hits().attackers = {Caster().object};
    Hits().AttemptMagic({Spell("PoisonDart")}, true, "Poison", true, 1, false, false, 0, float(Hits().defenders.Count()), true);
}

// ---- Poison Bomb

void ThrownSpells::PoisonBomb() { AskForTile("PoisonBomb"); }

void ThrownSpells::PoisonBomb_Phase2() {
    const Vec3 from = Caster().object.Position(), goal = ChosenPlace();
    // Tested before Begin, so a refused tile starts nothing and the player is asked again.
    if (!IsInRange(goal) || !IsClear(goal)) return AskForAnotherTile("PoisonBomb");
    const Ref<SpellBase> spell = Begin("PoisonBomb", goal);
    Sounds().Play(Cues::fireFlies);
    ProjectileController& bomb = Throw("Prefabs/Spells/poison_bomb_1-1", spell, from, goal);
    bomb.myTarget = {};                                             // a bow through the air, not straight at somebody
    bomb.destination = goal;
    // MoveObjectInArc carries it, so it gets no speed of its own.
    bomb.speed = 0;
    Abilities().Run(Abilities().MoveObjectInArc(bomb.object, from, goal, 2, 2));
}

void ThrownSpells::PoisonBomb_Phase4() {
    const Ref<SpellBase> spell = Spell("PoisonBomb");
    const Vec3 middle = WhereItBurst();
    Abilities().addDamageMod += SchoolBonus(*spell);
    Hits().defenders.Clear();
    TakeWhoStandsOn(middle);
    TakeThoseAround(middle);
    // Middle and surroundings share one list here, so one strike serves both at the same strength.
    Strike(spell, "Poison");
    End(1.5f);
}

// ---- Fire Ball

void ThrownSpells::FireBall() { AskForTile("FireBall"); }

void ThrownSpells::FireBall_Phase2() {
    const Vec3 goal = ChosenPlace();
    if (!IsInRange(goal) || !IsClear(goal)) return AskForAnotherTile("FireBall");
    const Ref<SpellBase> spell = Begin("FireBall", goal);
    Sounds().Play(Cues::fireFlies);
    Throw("Prefabs/Spells/fire_ball_1-1", spell, Caster().object.Position(), goal);
}

// Whoever stands in the middle burns; those around it burn half as much, friends too.
void ThrownSpells::FireBall_Phase4() {
    const Ref<SpellBase> spell = Spell("FireBall");
    const Vec3 middle = WhereItBurst();
    Abilities().addDamageMod += SchoolBonus(*spell);
    CameraShake::Shake(0.25f, 0.45f);
    Hits().defenders.Clear();
    TakeWhoStandsOn(middle);
    // Kept now, because the list is emptied before the second strike needs the answer.
    const bool hasHit = !Hits().defenders.IsEmpty();
    if (hasHit) Strike(spell, "Fire");
    Hits().defenders.Clear();
    TakeThoseAround(middle);
    // With one in the middle and two beside it, the one is struck in full, then the two at 0.5
    // with false at the end; with an empty middle this is the only strike, and it ends in true.
    Strike(spell, "Fire", 0.5f, 0, !hasHit);
    End(1.5f);
}
