/*
 * Carries out three blows: one with the flat of the weapon, one that drives a line of enemies
 * back, and one with the shield. The plainly named method offers the targets, its second phase
 * runs after the choice, and the two blows that move people go on in a coroutine. Harm is tuned
 * through the weapon's damage bounds or addDamageMod, which has to happen before StrikeWith.
 * Victims pass through Hits().defenders, which Batter refills by itself with whoever stands on the
 * line.
 */
#include "abilities/BlowFamily.h"
#include "combat/WeaponController.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "platform/Clip.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Things.h"

// Blows with the whole body behind them. They strike by themselves when their target is chosen.
class HeavyBlows : public BlowFamily {
    DESCRIBED(HeavyBlows, BlowFamily)
    void Slam();            void Slam_Phase2();             // with the flat of any weapon
    void Batter();          void Batter_Phase2();           Routine Batter_Phase3();        // through a line of enemies, who are driven back
    void ShieldBash();      void ShieldBash_Phase2();       Routine ShieldBash_Phase3();

private:
    void FindThoseOnLine();
    // The list taken is filled although it is const: a List is a handle to shared contents, so
    // const doesn't prevent Add. That is also why lists are copied with Copy().
    void DriveBack(CombatController& victim, const List<Handle<Object>>& taken);
    void StrikeWithShield(const AbilityBase& ability);
};
DESCRIBE(HeavyBlows, Slam, Slam_Phase2, Batter, Batter_Phase2, Batter_Phase3, ShieldBash, ShieldBash_Phase2, ShieldBash_Phase3);

// A weapon that strikes otherwise than usual, until the blow has fallen.
struct BorrowedStrength {
    // Both bounds are remembered here, so this has to be built before the first change to them.
    explicit BorrowedStrength(WeaponController& weapon) : weapon(weapon), minDamage(weapon.minDamage), maxDamage(weapon.maxDamage) {}
    // The bounds come back on every way out of the scope. The weapon is held by reference and must
    // outlive this.
    ~BorrowedStrength() { weapon.minDamage = minDamage; weapon.maxDamage = maxDamage; }
    WeaponController& weapon;
    const float minDamage, maxDamage;
};

// ---- Slam

void HeavyBlows::Slam() {
    ClearMarks();
    AwaitSomebody();
    Battle().performAbCheckInCalc = Battle().attackAbility = true;
    OfferOpponents();
}

void HeavyBlows::Slam_Phase2() {
    CombatController& caster = Caster();
    Object& victim = Victim()->object;
    Abilities().executingAbilityOrSpell = true;
    Abilities().CheckFlip(caster.object.Position().x, victim.Position().x);
    const Ref<AbilityBase> slam = Row("Slam");
    Pay("Slam");
    AddSkill(*slam);
    {
        const BorrowedStrength usual(*caster.weaponController);
        // The kind of damage is written on the item itself, which BorrowedStrength doesn't cover,
        // so it is put back by hand after the strike.
        const auto usualKind = std::exchange(caster.weaponIB->m_DamageType, ItemBase::DamageType::Blunt);
        WeaponController& weapon = usual.weapon;
        // Level 1 gives 0.9 of the usual maximum, level 3 all of it, level 5 1.1 times as much.
        weapon.maxDamage *= 0.9f + 0.05f * (Abilities().EffectiveLevel(*slam) - 1);
        // The lowered maximum can fall below the minimum: 19 to 20 at level 1 has a maximum of 18,
        // so the minimum becomes 18 too.
        weapon.minDamage = std::min(weapon.minDamage, weapon.maxDamage);
        caster.attackPosition = victim.Position();
        StrikeWith(slam);
        caster.weaponIB->m_DamageType = usualKind;
    }
    caster.InitiateAttackAnimation();
    // A miss teaches nothing, though it has been paid for above.
    if (Hits().didAnythingGetHit) Practise("Slam");
    const List<Ref<Clip>>& thuds = Sounds().genericFleshHitSound;
    Lunge(0.35f, 0.575f, thuds.IsEmpty() ? nullptr : thuds[0]);
}

// ---- Batter

void HeavyBlows::Batter() {
    ClearMarks();
    AwaitSomebody();
    OfferOpponents();
}

void HeavyBlows::Batter_Phase2() {
    // Raised before the coroutine starts. Batter_Phase3 takes it down again if it finds nobody to
    // strike.
    Abilities().executingAbilityOrSpell = true;
    Run(Batter_Phase3());
}

// Walls don't save anybody behind them.
void HeavyBlows::FindThoseOnLine() {
    const CombatCycler& battle = Battle();
    const Vec2 own = Caster().object.Position(), way = Vec2(Victim()->object.Position()) - own;
    Hits().defenders.Clear();
    // Only members of allEnemiesList are gathered below, so for one of their own the list stays
    // empty and Batter_Phase3 gives up.
    if (battle.allEnemiesList.Contains(battle.currentEntity)) return;
    // The line is ten times as long as the way to the chosen victim, so it reaches those behind: a
    // victim 1.5 away makes it 15 long.
    for (const Physics::Hit& met : Physics::LineAll(own, own + way * 10, Layers::Named({"Obstructions", "TransparentFX"}))) {
        const Handle<Object> one = met.Thing().Parent();
        if (one && battle.allEnemiesList.Contains(one) && !battle.heroesList.Contains(one)) Hits().defenders.Add(one);
    }
}

Routine HeavyBlows::Batter_Phase3() {
    CombatAbilities& abilities = Abilities();
    const Ref<AbilityBase> batter = Row("Batter");
    Pay("Batter");
    abilities.addDamageMod += abilities.DmgModCalc(*batter);
    abilities.DisableAllEntityBuffers(false);
    abilities.EnableEntityBuffers(true, true, false);
    abilities.OrientToTarget();
    FindThoseOnLine();
    if (Hits().defenders.IsEmpty()) {
        Battle().activeAbilityName = "Batter";
        abilities.executingAbilityOrSpell = false;                  // or nobody could ever press anything again
        co_return;
    }
    Caster().attackPosition = Victim()->object.Position();
    Caster().InitiateAttackAnimation();
    // A copy, since the coroutine waits below and the shared list may be changed meanwhile.
    const List<Handle<Object>> victims = Hits().defenders.Copy(), taken(newList);
    // Whoever can be moved stops being an obstacle for the others, while those who stand firm keep
    // their buffers.
    for (const Handle<Object>& one : victims) if (const EntityStats& stats = *one->Get<EntityStats>(); !StandsFirm(stats)) Show(stats.myBuffer, false);
    co_await Seconds(0.25f);
    for (int i = victims.Count() - 1; i >= 0; --i) if (victims[i]) DriveBack(*victims[i]->Get<CombatController>(), taken);          // the farthest makes room for the next
    // The blockers only keep two victims from getting the same tile. They go as soon as everybody
    // has been placed.
    for (const Handle<Object>& blocker : taken) blocker->DestroyNow();
    StrikeWith(batter);
    abilities.DisableAllEntityBuffers(false);
    Practise("Batter", 100);
    Battle().waitingForResponse = false;
}

// To the tile behind it, or else to one beside that.
void HeavyBlows::DriveBack(CombatController& victim, const List<Handle<Object>>& taken) {
    const EntityStats& stats = *victim.entityStats;
    const Vec2 from = victim.object.Position(), direction = Abilities().KnockDirection(from - Vec2(Caster().object.Position())), behind = HalfEven(from + direction);
    const List<Vec3>& around = Battle().surroundingTiles;
    const Layers walls = Abilities().minorBlockMask | Layers::Named({"TransparentFX"});
    // The tiles are tried in this order. A victim at (4, 2) driven along (1, 0) is offered (5, 2),
    // then (5, 3), then (5, 1), and last the tiles shifted by the first two surrounding offsets.
    for (const Vec2 aside : {Vec2{}, Vec2{-direction.y, direction.x}, Vec2{direction.y, -direction.x}, Vec2(around[0]), Vec2(around[1])}) {
        const Vec2 tile = HalfEven(behind + aside);
        // The limit lets a diagonal step of 1.41 through, but not two tiles. Driven along (1, 1),
        // both sideways tiles lie 2 away and drop out.
        if (Distance(from, tile) >= 1.89f || Physics::IsBlocked(from, tile, walls)) continue;
        // Firmness is asked only once a free tile is found. Either way, one who stays gets the
        // buffer back below.
        if (StandsFirm(stats)) break;
        // The tile is held for this victim while the next ones look for theirs. Without the
        // template the victim still moves, but nothing holds the tile.
        if (const Handle<Object> blocker = Content::Template("Prefabs/Highlighters/path_blocker1")) taken.Add(blocker->Copy(tile));
        Abilities().MoveTargetToLocation(victim.object, {tile, -1}, direction, 7, 0.5f, true);
        return;
    }
    Show(stats.myBuffer, true);
    if (stats.resistKnockback) SayResisted(victim);
}

// ---- Shield Bash

void HeavyBlows::ShieldBash() {
    // Refused before any marks or range are touched, so only the button and the modifiers need
    // resetting.
    if (Things::IsBlank(CasterStats()._ItemShield)) {
        Abilities().ResetButton(true);
        Abilities().ResetMods();
        Abilities().ShowWord(Caster().object, "No Shield", {1, 1, 0, 1});
        return;
    }
    ClearMarks();
    CombatCycler& battle = Battle();
    AwaitSomebody();
    battle.resistKnockbackTemp = true;
    // The reach is set before the targets are offered, so that it is the shield's and not that of
    // the weapon in hand.
    battle.tempMinRange = 0;
    battle.tempMaxRange = 1;
    OfferOpponents();
}

void HeavyBlows::ShieldBash_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Battle().waitingForResponse = false;
    Run(ShieldBash_Phase3());
}

// The shield takes the weapon's place for this one blow. Its weight is the bearer's strength.
void HeavyBlows::StrikeWithShield(const AbilityBase& ability) {
    // A passing object carries the shield's item for the calculation, and is destroyed once the
    // blow has been struck.
    const Handle<Object> shield = Object::Make("Shield");
    Hits().alternateItemBase = shield->Add<ItemHolder>()->itemBase = CasterStats()._ItemShield->Get<ItemHolder>()->itemBase;
    Hits().alternateItemBaseObj = shield;
    const BorrowedStrength usual(*Caster().weaponController);
    // Equal bounds leave no spread. With 30 strength, level 1 gives 3; level 3 with a bluntMult of
    // 0.05 gives 30 * 0.2 = 6.
    usual.weapon.minDamage = usual.weapon.maxDamage = CasterStats().totalSTR * (0.1f + (Abilities().EffectiveLevel(ability) - 1) * ability.bluntMult);
    Abilities().addDamageMod += Abilities().DmgModCalc(ability);
    StrikeWith(Row("ShieldBash"));
    shield->DestroyNow();
}

Routine HeavyBlows::ShieldBash_Phase3() {
    CombatAbilities& abilities = Abilities();
    const Ref<AbilityBase> bash = Row("ShieldBash");
    const Handle<CombatController> victim = Victim();
    const EntityStats& stats = *victim->entityStats;
    StrikeWithShield(*bash);
    const bool hasHit = Hits().didAnythingGetHit;
    Sounds().Play(Cues::shieldStrikes);
    if (hasHit) victim->PlayDamageSound("blunt");
    if (Stuns("ShieldBash")) Stun(abilities.EffectiveLevel(*bash));
    Lunge(0.2f, 0.475f);
    Pay("ShieldBash");
    Practise("ShieldBash");

    const Vec2 from = victim->object.Position(), direction = abilities.KnockDirection(from - Vec2(Caster().object.Position())), tile = HalfEven(from + direction);
    // The others' buffers have to count in the test below, but the victim's own would be in the
    // way at its very start.
    abilities.EnableEntityBuffers(false, true, false);
    Show(stats.myBuffer, false);
    if (hasHit && !StandsFirm(stats) && !Physics::IsBlocked(from, tile, abilities.blockMask)) {
        // A straight push sums to 1, a diagonal one to more, and that longer way is flown a little
        // faster.
        const bool isAcross = std::abs(direction.x) + std::abs(direction.y) > 1;
        const Routine flight = abilities.MoveTargetToLocationIE(victim->object, {tile, -1}, direction, isAcross ? 6.4f : 6, 0.215f, true);
        // Waited for, so that the buffers go and the turn ends only after the landing.
        co_await flight;
    } else if (stats.resistKnockback) SayResisted(*victim);
    abilities.DisableAllEntityBuffers(false);
    Battle().waitingForResponse = false;
    End(1);
}
