#include "abilities/ProjectileController.h"
#include "spells/SpellFamily.h"
#include "core/ScreenHelpers.h"
#include "core/Tracker.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "presentation/CameraShake.h"
#include "presentation/SoundController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"

// Spells that are thrown: a dart at somebody, a ball of fire at a tile.
class ThrownSpells : public SpellFamily {
    DESCRIBED(ThrownSpells, SpellFamily)
    void PoisonDart();      void PoisonDart_Phase2();       void PoisonDart_Phase4();
    void FireBall();        void FireBall_Phase2();         void FireBall_Phase4();

private:
    void OfferTiles() const;
    void RefuseTile(const std::string& name) const;
    bool IsBlocked(Vec3 tile) const;                                // and the player sees by what
    void Prepare(Vec3 goal) const;
    ProjectileController& Throw(const char* look, const Ref<SpellBase>& spell, Vec3 goal) const;
};
DESCRIBE(ThrownSpells, PoisonDart, PoisonDart_Phase2, PoisonDart_Phase4, FireBall, FireBall_Phase2, FireBall_Phase4);

// ---- What they share

void ThrownSpells::Prepare(Vec3 goal) const {
    Take();
    Hits().attackers = {Caster().object};
    Abilities().CheckFlip(Caster().object.Position().x, goal.x);
    Caster().InitiateMagicAnimation();
    Battle().castingSpell = true;
}

ProjectileController& ThrownSpells::Throw(const char* look, const Ref<SpellBase>& spell, Vec3 goal) const {
    const Vec3 from = Caster().object.Position(), way = goal - from;
    ProjectileController& thing = *Content::Template(look)->Copy(from)->Get<ProjectileController>();
    thing.startPosition = from;
    if (const Handle<CombatController> target = Abilities().GetEntityAtLocation(goal)) thing.myTarget = target->object;
    else thing.destination = goal;
    thing.combatAbilities = Abilities();
    thing.thisSpell = spell;
    thing.object.SetRotation(Turn::Degrees({0, 0, std::atan2(way.y, way.x) * 57.29578f}));
    Abilities().lastProjectile = thing;
    return thing;
}

// ---- Poison Dart

void ThrownSpells::PoisonDart() {
    AimAt(*Spell("PoisonDart"));
    OfferOpponents();
    Await(false);
    AnswerByItself();
}

void ThrownSpells::PoisonDart_Phase2() {
    if (Abilities().TestTargetValidity("PoisonDart", true)) return TryAgain("PoisonDart");
    const Ref<SpellBase> spell = Spell("PoisonDart");
    const Vec3 goal = Victim()->object.Position();
    Prepare(goal);
    Abilities().addDamageMod += SchoolBonus(*spell);
    PayForSpell("PoisonDart");
    Throw("Prefabs/Spells/poison_dart_1-1", spell, goal);
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.spellSounds, 17);
}

void ThrownSpells::PoisonDart_Phase4() {
    Hits().AttemptMagic({Spell("PoisonDart")}, true, "Poison", true, 1, false, false, 0, float(Hits().defenders.Count()), true);
    Abilities().Run(Abilities().EndSpellCasting(1.25f, false));
    Battle().PlaceTurnHighlighter(Caster());
    Show(Tracker::ST->uiController->skipTurnButton, true);
    Abilities().Run(Abilities().ResetButtonOnDelay(0.5f));
}

// ---- Fire Ball

void ThrownSpells::OfferTiles() const { Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), false, false, true, ""); }

void ThrownSpells::FireBall() {
    AimAt(*Spell("FireBall"));
    OfferTiles();
    Await(false);
    Battle().selectTilePosition = true;
    AnswerByItself();
    Battle().abilityActionText = LocalizationHelper::GetPopUp("Select a Location", "PopUps_Main");
}

void ThrownSpells::RefuseTile(const std::string& name) const {
    TryAgain(name);
    if (!PlaysItself()) OfferTiles();
}

bool ThrownSpells::IsBlocked(Vec3 tile) const {
    const Vec3 from = Caster().object.Position();
    const auto wall = Physics::Line(from, tile, Abilities().minorBlockMask);
    if (wall && !PlaysItself()) {
        GF::DrawAngleLines(from, tile);
        GF::XMarkTarget(wall->point);
    }
    return bool(wall);
}

void ThrownSpells::FireBall_Phase2() {
    const Ref<SpellBase> spell = Spell("FireBall");
    Vec3 goal = Abilities().IsAutomated(Caster()) && Battle().currentTarget ? Battle().currentTarget->Position() : Vec3(Battle().releasedPos);
    goal.z = -1;
    const float reach = Battle().maxRange + CasterStats().modSpellRange;
    if (Distance(Vec2(Caster().object.Position()), Vec2(goal)) > reach || IsBlocked(goal)) return RefuseTile("FireBall");
    Prepare(goal);
    Battle().selectTilePosition = false;
    PayForSpell("FireBall");
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.fireHitSound, 1);
    Throw("Prefabs/Spells/fire_ball_1-1", spell, goal);
}

// Whoever stands in the middle burns; those around it burn half as much, friends too.
void ThrownSpells::FireBall_Phase4() {
    CombatAbilities& abilities = Abilities();
    const Ref<SpellBase> spell = Spell("FireBall");
    const Vec3 middle = abilities.lastProjectile->destination - abilities.lastProjectile->explosionOffset;
    const Handle<CombatController> hit = abilities.GetEntityAtLocation(middle);
    abilities.addDamageMod += SchoolBonus(*spell);
    CameraShake::Shake(0.25f, 0.45f);
    if (hit) {
        Hits().defenders = {hit->object};
        Hits().AttemptMagic({spell}, false, "Fire", true, 1, false, false, 0, 0, true);
    }
    Hits().defenders = List<Handle<Object>>(newList);
    abilities.GetNearbyEntities(Caster(), true, middle, 8, false, true, true, true, Battle().surroundingTiles);
    Hits().AttemptMagic({spell}, false, "Fire", true, 0.5f, false, false, 0, 1, !hit);
    abilities.Run(abilities.EndSpellCasting(1.5f, true));
}
