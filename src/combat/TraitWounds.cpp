/*
 * Hurts, heals, frightens or pushes fighters in a battle. Some traits read the blow being resolved
 * from the battle's calculator, so they make sense only while its defender and damage are set;
 * others gather those around the bearer and work through them one by one. Damage to neighbours
 * goes through the damage processor before life is taken, and the number popped up is the one from
 * before that step. Only the delayed burst around the bearer runs as a routine, which holds the
 * turn and starts the deaths it causes.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/GFPools.h"
#include "combat/TraitFamily.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/Unicode.h"
#include "presentation/SoundNames.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"

// Traits that hurt, heal, frighten or push somebody. Most of them answer the blow being resolved.
class TraitWounds : public TraitFamily {
    DESCRIBED(TraitWounds, TraitFamily)
    // To whom it strikes
    void Terrify();
    void ChillingTouch();
    void DrainsLife();                      // a part of the damage

    // To itself
    void HealedBySomething();               // "Poison"
    void DeepRoots();                       // while somebody in water has the turn

    // To all around it
    void KnockbackSurrounding();
    void DamageSurrounding();               // "Fire"
    void SpreadDamageToAllies();            // a part of the "Fire" that strikes it
    void IgniteSkill();                     // to all heroes, for each level of the skill

private:
    bool NeedsBattle() const override { return true; }
    bool IsFriend(const EntityStats& other) const;
    bool Overcomes(float resistance) const;
    List<Handle<Object>> Around(bool enemies) const;
    void Heal(float amount, float shown, bool fillStatBoxes, Color color, float delay = 0) const;
    Routine DamageSurroundingIE(Handle<CombatCycler> battle, std::string kind, float damage);
};
DESCRIBE(TraitWounds, Terrify, ChillingTouch, DrainsLife, HealedBySomething, DeepRoots, KnockbackSurrounding, DamageSurrounding,
         SpreadDamageToAllies, IgniteSkill);

// ---- Whom it strikes

// Members of the party are friends, and so are all others.
bool TraitWounds::IsFriend(const EntityStats& other) const {
    const auto isMember = [](const EntityStats& stats) {
        for (const Handle<EntityStats>& member : Party().allCharacterStats) if (member.OrNull() == &stats) return true;
        return false;
    };
    // Equal answers mean the same side, so two monsters are friends although neither is in the
    // party.
    return isMember(Stats()) == isMember(other);
}

bool TraitWounds::Overcomes(float resistance) const {
    const float roll = HalfEven(Random::Real(0, 100));
    // The roll must be greater than the resistance: against 30 a roll of 30 fails and 31 succeeds.
    // As no roll exceeds 100, a resistance of 100 always holds. A friend is never overcome.
    return !IsFriend(*Hits().defenderEntityStats) && resistance < roll;
}

void TraitWounds::Terrify() {
    if (!Overcomes(Hits().defenderEntityStats->resistFear)) return;
    Abilities().CalculateStatChanges(*Hits().currentDefender, {
        .title = "Terrify", .icon = "debuff_fear", .field = "afraid", .amount = 1, .low = -1, .high = 1,
        .type = "UI_attribute_1-1", .isOngoing = true});
}

// It slows and makes clumsy, but not those who burn.
void TraitWounds::ChillingTouch() {
    EntityStats& victim = *Hits().defenderEntityStats;
    if (!Overcomes(victim.resistIce)) return;
    CombatController& fighter = *Hits().defenderController;
    // The change is attached first and filled in afterwards; it takes effect with Initiate() at
    // the end.
    StatChange& chill = Hits().Attach(fighter, "buff_null", "Chilled", 5);
    StatChangeBase& numbers = *chill.SB;
    numbers.visibleEffect = true;
    numbers.effectName = "chilled_1-1";
    numbers.damageType = "Ice";
    numbers.statModType = "debuff_effect_1-1";
    // The bearer's level, not the victim's, sets how hard it is to shake off.
    numbers.difficultyToBreak = Stats().LVL;
    using Body = FeatController::BodyType;
    // Bodies of fire or lava still get the change and its visible effect, but none of the
    // penalties in this block.
    if (const Body body = fighter.featController->m_BodyType; body != Body::Fire && body != Body::Lava) {
        chill.clearAtEndOfCombat = true;
        // A bearer of level 7 takes 7 from the victim's dodge.
        numbers.modDodge -= HalfEven(Stats().LVL);
        fighter.speedModifier = 0.5f;
        // Halves whatever speed the animation has now, so running it twice leaves a quarter,
        // whereas speedModifier is set to a fixed half.
        fighter.anim->speed *= 0.5f;
        fighter.chilled = true;
    }
    // Has to come last, when the numbers it applies are complete.
    chill.Initiate();
}

void TraitWounds::DrainsLife() {
    // A blow of 42 with an amount of 0.2 gives 8.4, rounded to 8.
    const float damage = Hits().damageDealt, gain = HalfEven(Amount() * damage);
    // A blow without damage shows no number, and neither does a bearer with no life left.
    if (Restore(gain, 0) && damage > 0) ShowGain(object, gain, {0, 1, 0, 1}, 0.375f);
}

// ---- Itself

void TraitWounds::Heal(float amount, float shown, bool fillStatBoxes, Color color, float delay) const {
    // What is healed is rounded up, 2.3 to 3, while the number shown is passed separately.
    if (Restore(std::ceil(amount), 0, fillStatBoxes)) ShowGain(object, shown, color, delay);
}

void TraitWounds::HealedBySomething() {
    // Builds the name of a calculator field from the trait's word: "Poison" asks for hitByPoison.
    // A name that is not found counts as 0 and heals nothing.
    if (GetNumber(Hits(), "hitBy" + Word()).value_or(0) > 0) Heal(Amount(), Amount(), true, {0, 1, 1, 1}, 0.825f);
}

void TraitWounds::DeepRoots() {
    // Asks about whoever has the turn, not about the bearer.
    if (!Battle().currentEC || !Battle().currentEC->inWater) return;
    Sounds().Play(Cues::woundsClose);
    Heal(Amount(), Amount(), false, {1, 0.8f, 0, 1});
}

// ---- All around it

// Whom nothing hides from it
List<Handle<Object>> TraitWounds::Around(bool enemies) const {
    const Vec3 middle{Vec2(object.Position()), -1};
    const List<Handle<Object>> reached =
        Abilities().GetNearbyEntities(Fighter(), true, middle, 8, false, enemies, true, false, Battle().surroundingTiles);
    // The search starts from the bearer's own tile, so it is taken out of the result here.
    reached.Remove(object);
    return reached;
}

void TraitWounds::KnockbackSurrounding() {
    const Vec3 own = object.Position();
    const Layers wallsAndFighters = Layers::Named({"MinorObstructions", "Obstructions", "Ceiling", "TransparentFX"});
    // Walks a copy of the offsets, as pushing somebody calls into the battle again.
    for (const Vec3& offset : Battle().surroundingTiles.Copy()) {
        const Handle<CombatController> pushed = Abilities().GetEntityAtLocation(own + offset);
        if (!pushed || pushed->isDead) continue;
        const Vec3 from = pushed->object.Position();
        const Vec2 direction = CombatAbilities::KnockDirection(Vec2(from) - Vec2(own));
        const Vec3 landing{Vec2(from) + direction, from.z};
        Log::Line("KNOCKING BACK: ", pushed->object.name, " New Pos: ", landing);
        // Done anew for each neighbour: the blocker hidden for the one before must be back before
        // the next path is tested.
        Abilities().EnableEntityBuffers(false, true, false);
        // Its own blocker would otherwise lie at the start of its path and could stop it.
        Show(pushed->entityStats->myBuffer, false);
        const bool standsFirm = pushed->entityStats->rooted || pushed->entityStats->resistKnockback;
        // Somebody rooted or resisting stays, and so does one whose way to the landing place is
        // blocked by a wall or another fighter.
        if (standsFirm || Physics::IsBlocked(from, landing, wallsAndFighters)) continue;
        Abilities().MoveTargetToLocation(pushed->object, landing, direction, 10, 1, true);
    }
    // Stands after the loop, so that the blockers are switched off however many neighbours were
    // skipped.
    Abilities().DisableAllEntityBuffers(false);
}

void TraitWounds::SpreadDamageToAllies() {
    const std::string kind = Word();
    // The word "Fire" becomes the field name fireDmg. If that holds 20 and the amount is 0.25,
    // each ally is dealt 5; a missing field gives 0 and ends it below.
    const float damage = HalfEven(Amount() * GetNumber(Hits(), Unicode::ToLower(kind) + "Dmg").value_or(0));
    if (damage <= 0) return;
    for (const Handle<Object>& friendly : Around(false)) {
        EntityStats& stats = *friendly->Get<EntityStats>();
        GF::CalcualteHPLoss(stats, int(HalfEven(GF::DamageProcessor(stats, damage, kind, "None"))));
        PopUpDamage(*friendly, damage, kind);
    }
}

void TraitWounds::IgniteSkill() {
    Sounds().Play(Cues::acidBurns);
    for (const Handle<Object>& hero : Battle().heroesList.Copy()) {
        // Skips heroes who are gone or not present in the battle.
        if (!hero || !hero->Get<CombatController>()->IsPresent()) continue;
        EntityStats& stats = *hero->Get<EntityStats>();
        // Grows with each hero's own level in the skill: an amount of 2.5 at level 3 is 7.5, cut
        // to 7. Without any level there is no damage.
        const float damage = TowardZero(Amount() * Parser::GetSkillLvl(stats, stats.skillsHolder->mySkills, Word()));
        if (damage <= 0) continue;
        GF::CalcualteHPLoss(stats, int(damage));
        PopUpDamage(*hero, damage, Word());
    }
}

// Word and amount are read here, before the routine waits, because another trait may be at work
// when it goes on.
void TraitWounds::DamageSurrounding() { Battle().Run(DamageSurroundingIE(Battle(), Word(), HalfEven(Amount()))); }

// It runs on the battle: by now its bearer may be dead.
Routine TraitWounds::DamageSurroundingIE(Handle<CombatCycler> battle, std::string kind, float damage) {
    const TurnHold hold(*battle);
    co_await Seconds(0.25f);
    // The bearer's object may have disappeared during the wait, and everything below needs it.
    if (IsGone() || damage <= 0) co_return;
    for (const Handle<Object>& one : Around(true)) {
        CombatController& victim = *one->Get<CombatController>();
        EntityStats& stats = *victim.entityStats;
        // Remembered to tell whether the hit took any life; the number is shown only if it did.
        const float before = stats.totalHitPoints;
        if (before <= 0 || victim.morphing) continue;
        GF::CalcualteHPLoss(stats, int(HalfEven(GF::DamageProcessor(stats, damage, kind, "None"))));
        if (stats.totalHitPoints < before) PopUpDamage(*one, damage, kind);
        // Goes on to the death only for somebody who has just run out of life and is not already
        // being killed.
        if (stats.totalHitPoints > 0 || victim.inKillProcess) continue;
        // An attack under way is ended before the death begins.
        if (victim.isAttacking) victim.EndAttackAnimation(*battle->currentEntityController);
        Hits().Run(Hits().InitiateDeath(*one));
    }
    // The hold is still alive here, so the next turn waits another quarter of a second after the
    // last hit.
    co_await Seconds(0.25f);
}
