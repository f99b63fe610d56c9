/*
 * Carries out a family of shots in steps that are registered by name. A first step clears old
 * marks, sets battle flags and ranges and offers targets; the later steps work on the chosen
 * victim or tile, pay the cost and apply damage modifiers. Steps that must wait for animations run
 * on as routines. They share the battle state, the modifiers in Abilities() and the list
 * Hits().defenders, so modifiers and defenders have to be in place before the attack is resolved.
 */
#include "abilities/BlowFamily.h"
#include "abilities/ProjectileController.h"
#include "combat/GFLevels.h"
#include "core/AbilityBase.h"
#include "core/Services.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Meanwhile.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "text/LocalizationHelper.h"

// What archers can do besides shooting at one opponent. Most of it works with other weapons too.
class Shots : public BlowFamily {
    DESCRIBED(Shots, BlowFamily)
    void Puncture();        void Puncture_Phase2();         Routine Puncture_Phase3();      // through a whole line
    void SplitShot();       void SplitShot_Phase2();        Routine SplitShot_Phase3();     // at the nearest one besides
    void TripleShot();      void TripleShot_Phase2();       Routine TripleShot_Phase3();    // at two who stand close to the first
    void Volley();          void Volley_Phase2();           Routine Volley_Phase3(Vec3 middle);     // on everybody around a tile
    void ArcingShot();      void ArcingShot_Phase2();       // the farther, the harder
    void PointBlank();      void PointBlank_Phase2();       // at neighbours
    void GrievousShot();    void GrievousShot_Phase2();     // leaves a wound that bleeds
    void Mark();            void Mark_Phase2();             // who is marked suffers more until the next turn

private:
    void Offer(bool showsTargets = true) const { Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), showsTargets, false, false, ""); }
    void Aim(float minRange, float maxRange) const;
    bool IsPiercing() const;
    float FindThoseOnLine();
    Handle<Object> Streak(const Object& target, float length) const;
    void Shoot(const Ref<AbilityBase>& ability);
    void LoosenArrows() const;
    Handle<Object> FindAnother(const List<Handle<Object>>& besides, bool closeToFirst) const;
    ProjectileController& DropArrow(Vec3 middle) const;
};
// Volley_Phase3 takes an argument and isn't listed here; Volley_Phase2 starts it directly.
DESCRIBE(Shots, Puncture, Puncture_Phase2, Puncture_Phase3, SplitShot, SplitShot_Phase2, SplitShot_Phase3, TripleShot, TripleShot_Phase2, TripleShot_Phase3,
         Volley, Volley_Phase2, ArcingShot, ArcingShot_Phase2, PointBlank, PointBlank_Phase2, GrievousShot, GrievousShot_Phase2, Mark, Mark_Phase2);

// Measured on the map plane; z, which only layers the pictures, is left out.
static float Apart(const Object& one, const Object& other) { return Distance(Vec2(one.Position()), Vec2(other.Position())); }

// ---- What they share

void Shots::Aim(float minRange, float maxRange) const {
    // The two pairs must agree, because FindThoseOnLine takes the arrow's length from `maxRange`
    // but the reach for victims from `tempMaxRange`.
    CombatCycler& battle = Battle();
    battle.minRange = battle.tempMinRange = minRange;
    battle.maxRange = battle.tempMaxRange = maxRange;
}

// An arrow on its way, drawn from the caster to its target.
Handle<Object> Shots::Streak(const Object& target, float length) const {
    const Handle<Object> look = Content::Template("Prefabs/Spells/puncture_effect_1-1");
    if (!look) return {};
    const Vec3 from = Caster().object.Position(), way = target.Position() - from;
    const Handle<Object> streak = look->Copy(from);
    if (const Handle<SpriteRenderer> picture = streak->Get<SpriteRenderer>()) picture->sortingOrder = Caster().mySpriteRenderer->sortingOrder + 20;
    // Turns the angle from radians into degrees: a target straight above gives 90. The length is
    // then stretched along the streak's own x axis, which points at the target.
    streak->SetRotation(Turn::Degrees({0, 0, std::atan2(way.y, way.x) * 57.29578f}));
    streak->SetLocalScale({length, 0.5f, 1});
    return streak;
}

// Needs a victim. Callers set their damage modifiers and any further defenders first, since
// StrikeWith comes before the animation starts.
void Shots::Shoot(const Ref<AbilityBase>& ability) {
    Caster().attackPosition = Victim()->object.Position();
    StrikeWith(ability);
    Caster().CheckFlipWWeapon(Caster(), Victim()->object);
    Caster().InitiateAttackAnimation();
}

void Shots::LoosenArrows() const {
    for (const Handle<Object>& defender : Hits().defenders) {
        // The callers have waited 0.85 seconds since the shot, and a defender may be gone by now.
        if (!defender) continue;
        Streak(*defender, Apart(Caster().object, *defender));
        // The upper bound stays at 1 or more even if there are no arrow sounds.
        Sounds().Play(Sounds().arrowSounds, Random::Whole(0, std::max(Sounds().arrowSounds.Count(), 1)), 0.75f);
    }
}

// ---- Puncture

bool Shots::IsPiercing() const {
    // Arrows are worn in the shield's place. If something else or nothing is there, the damage
    // type of the weapon itself decides.
    const Ref<ItemBase> arrows = CasterStats().myWornEquipmentIB[EntityStats::Place::Shield];
    const ItemBase& weapon = arrows && arrows->m_ItemType == ItemBase::ItemType::Arrow ? *arrows : *Caster().weaponIB;
    return weapon.m_DamageType == ItemBase::DamageType::Piercing;
}

void Shots::Puncture() {
    if (CasterStats().rooted && !IsPiercing()) return Refuse("Not Piercing");
    ClearMarks();
    CombatCycler& battle = Battle();
    AwaitSomebody();
    battle.attackAbility = true;
    Abilities().addDamageMod += Abilities().DmgModCalc(*Row("Puncture"));
    // A ranged weapon loses two tiles, so 8 becomes 6; other weapons keep their reach. The minimum
    // of 1.89 leaves out neighbours, as even a diagonal one is only 1.41 away.
    Aim(1.89f, Caster().weaponIB->m_WeaponType == ItemBase::WeaponType::Ranged ? battle.maxRange - 2 : battle.tempMaxRange);
    Offer(false);
    AnswerByItself();
}

void Shots::Puncture_Phase2() { Run(Puncture_Phase3()); }

// Gives how far the arrow flies: as far as the weapon, or to the first wall.
float Shots::FindThoseOnLine() {
    const CombatCycler& battle = Battle();
    const Handle<Object> aimedAt = Victim()->object;
    const Vec2 own = Caster().object.Position(), way = Vec2(aimedAt->Position()) - own;
    float length = battle.maxRange;
    // `modRange` lengthens the reach for victims, but not the length of the streak.
    const float reach = battle.tempMaxRange + CasterStats().modRange * 1.25f;
    Hits().defenders.Clear();
    // The line runs on behind the one aimed at, ten times as far as that one stands: at 3 tiles it
    // is 30 long. The limits below then cut it down.
    for (const Physics::Hit& met : Physics::LineAll(own, own + way * 10, Layers::Named({"Obstructions", "TransparentFX"}))) {
        const Handle<Object> one = met.Thing().Parent();
        const float far = Distance(own, Vec2(met.point));
        if (one && battle.targetList.Contains(one)) {
            // The one aimed at counts even beyond the reach. The second check keeps somebody whom
            // the line meets more than once from being listed, and hit, twice.
            if ((far <= reach || one == aimedAt) && !Hits().defenders.Contains(one)) Hits().defenders.Add(one);
        } else if (met.Thing().name.find("entityBuffer") == std::string::npos) length = std::min(length, far);
    }
    return length;
}

Routine Shots::Puncture_Phase3() {
    const Ref<AbilityBase> row = Row("Puncture");
    Battle().waitingForResponse = false;
    Abilities().executingAbilityOrSpell = true;
    Pay("Puncture");
    // Kept because FindThoseOnLine empties the defenders; if it finds nobody, this one is still
    // shot at.
    const Handle<Object> first = Victim()->object;
    Caster().CheckFlipWWeapon(Caster(), *first);
    Abilities().DisableAllEntityBuffers(false);
    // The buffers are switched on just for the line test and off again right after it.
    Abilities().EnableEntityBuffers(true, true, false);
    const float length = FindThoseOnLine();
    Abilities().DisableAllEntityBuffers(false);
    if (Hits().defenders.IsEmpty()) Hits().defenders.Add(first);
    ClearMarks();
    // Replaces the modifier rather than adding to it: 0.75 at level 1, 1.0 at level 6.
    Abilities().multDamageMod = 0.75f + 0.05f * (Level("Puncture") - 1);
    const Handle<Object> streak = Streak(*first, length);
    // The streak is made now, while the positions are known, but stays hidden until the arrow
    // leaves: 0.45 seconds later, or 0.85 with a ranged weapon.
    Show(streak, false);
    Shoot(row);
    co_await Seconds(0.45f);
    if (Caster().weaponIB->m_WeaponType == ItemBase::WeaponType::Ranged) co_await Seconds(0.4f);
    Show(streak, true);
    Sounds().Play(Cues::arrowFlies);
    Practise("Puncture");
}

// ---- Several targets

Handle<Object> Shots::FindAnother(const List<Handle<Object>>& besides, bool closeToFirst) const {
    // Gives the candidate nearest to the caster, or an empty handle if nobody fits. Those in
    // `besides` and those without hit points are passed over.
    const CombatCycler& battle = Battle();
    Object& caster = Caster().object;
    Handle<Object> found;
    float least = 9999;
    for (const Handle<Object>& one : battle.targetList) {
        if (!one || besides.Contains(one) || one->Get<EntityStats>()->totalHitPoints <= 0) continue;
        const float far = Apart(caster, *one);
        // For TripleShot a candidate must be in range of the caster and within 2.89 tiles of the
        // first defender. This reads `besides[0]`, so the list must not be empty and the first
        // victim has to stay at its head.
        const bool fits = closeToFirst ? far >= battle.minRange && far <= battle.maxRange && Apart(*besides[0], *one) <= 2.89f
                                       : Battle().DoIHaveLineOfSight(caster, caster.Position(), one, one->Position(), false);
        // At equal distance the later one in the list wins.
        if (!fits || far > least) continue;
        least = far;
        found = one;
    }
    return found;
}

void Shots::SplitShot() {
    ClearMarks();
    AwaitSomebody();
    Battle().performAbCheckInCalc = Battle().attackAbility = true;
    Offer(false);
    AnswerByItself();
}

void Shots::SplitShot_Phase2() { Run(SplitShot_Phase3()); }

Routine Shots::SplitShot_Phase3() {
    // The second target is sought before anything is paid, so giving up here costs nothing.
    const Handle<Object> second = FindAnother(Hits().defenders, false);
    if (!second) {                                      // nobody else in sight: the ability waits for another choice
        Hits().defenders.Clear();
        // Sets the name again so that the next choice leads back to this ability. A caster that
        // plays by itself makes no second choice, so its button is reset and its actions start
        // over.
        Battle().activeAbilityName = "SplitShot";
        if (PlaysItself()) {
            Abilities().ResetButton(false);
            Abilities().RebootActions();
        }
        co_return;
    }
    const Ref<AbilityBase> row = Row("SplitShot");
    Abilities().executingAbilityOrSpell = true;
    // Added to the modifiers already there, where Puncture sets its own.
    Abilities().multDamageMod += Abilities().DmgModCalc(*row);
    Hits().defenders.Add(second);
    Pay("SplitShot");
    Shoot(row);
    co_await Seconds(0.85f);
    LoosenArrows();
}

void Shots::TripleShot() {
    ClearMarks();
    AwaitSomebody();
    Battle().performAbCheckInCalc = Battle().attackAbility = true;
    // Three tiles less than the weapon has: 8 becomes 5. FindAnother holds the further targets to
    // the same limits.
    Aim(1.89f, Battle().maxRange - 3);
    Offer();
    AnswerByItself();
}

void Shots::TripleShot_Phase2() { Run(TripleShot_Phase3()); }

Routine Shots::TripleShot_Phase3() {
    const Ref<AbilityBase> row = Row("TripleShot");
    Abilities().executingAbilityOrSpell = true;
    Abilities().multDamageMod += Abilities().DmgModCalc(*row);
    // Each search leaves out those already added, so the two passes find different targets. If one
    // or both find nobody, the shot goes on with fewer, unlike SplitShot.
    for (int i = 0; i < 2; ++i) if (const Handle<Object> next = FindAnother(Hits().defenders, true)) Hits().defenders.Add(next);
    Pay("TripleShot");
    Shoot(row);
    co_await Seconds(0.85f);
    LoosenArrows();
}

// ---- A rain of arrows

void Shots::Volley() {
    ClearMarks();
    CombatCycler& battle = Battle();
    // A tile is chosen here instead of an opponent, so the middle may be empty ground.
    battle.castingSpell = battle.waitingForResponse = battle.selectTilePosition = true;
    Abilities().ShowAttackOptions(Caster().object.Position(), Caster(), false, false, true, "");
    AnswerByItself();
    battle.abilityActionText = LocalizationHelper::GetPopUp("Select a Location", "PopUps_Main");
}

void Shots::Volley_Phase2() {
    CombatCycler& battle = Battle();
    Abilities().executingAbilityOrSpell = true;
    battle.waitingForResponse = false;
    // An automated caster aims at its current target, if it has one; otherwise the tile that was
    // released on counts. It is settled here and handed over by value, so later changes don't
    // shift the volley.
    const Vec3 middle = Abilities().IsAutomated(Caster()) && battle.currentTarget ? battle.currentTarget->Position() : Vec3(battle.releasedPos);
    Run(Volley_Phase3(middle));
}

ProjectileController& Shots::DropArrow(Vec3 middle) const {
    Sounds().Play(Sounds().arrowSounds, Random::Whole(0, std::max(Sounds().arrowSounds.Count(), 1)), 0.1f);
    // Each arrow comes down up to 2 tiles from the middle along either axis.
    const Vec2 goal = Vec2(middle) + Vec2{Random::Real(-2, 2), Random::Real(-2, 2)};
    ProjectileController& arrow = *Content::Template("Prefabs/Spells/volley_1-1")->Copy({goal.x - 7, goal.y + 7, -1})->Get<ProjectileController>();
    arrow.combatAbilities = Abilities();
    // Must be set in the same frame as the copy, because the projectile's Start moves it here.
    // From there it is about 14.1 tiles to the goal, some 0.35 seconds at speed 40. The z of -1
    // also keeps a goal at the map's origin from being the zero vector, which would count as no
    // destination.
    arrow.startPosition = {goal.x - 10, goal.y + 10, -1};
    arrow.destination = {goal.x, goal.y, -1};
    arrow.speed = 40;
    return arrow;
}

Routine Shots::Volley_Phase3(Vec3 middle) {
    CombatCycler& battle = Battle();
    CombatAbilities& abilities = Abilities();
    const Ref<AbilityBase> row = Row("Volley");
    Hits().defenders.Clear();
    battle.turnInProgress = true;
    const List<Handle<Object>> targets = abilities.GetNearbyEntities(Caster(), true, middle, 32, true, true, true, false, battle.surroundingTilesTwoLayers).Copy();
    // Adds whoever stands on the middle tile itself if the search around it left them out.
    if (const Handle<CombatController> hit = abilities.GetEntityAtLocation(middle); hit && !targets.Contains(hit->object)) targets.Add(hit->object);
    // A copy, so that changes to the defenders during the attack don't alter `targets`, which is
    // needed again after the waits.
    Hits().defenders = targets.Copy();
    abilities.multDamageMod += abilities.DmgModCalc(*row);
    Hits().attackers = {Caster().object};
    ClearMarks();
    abilities.CheckFlip(Caster().object.Position().x, middle.x);
    // Holds `doNotEndFromAttack` from before the attack animation until just before End(0), so
    // that this routine ends the turn itself once the arrows are down.
    Meanwhile goesOn(abilities, &CombatAbilities::doNotEndFromAttack);
    Caster().attackPosition = middle;
    Caster().InitiateAttackAnimation();
    co_await Seconds(0.35f);

    battle.castingSpell = true;
    // More arrows with level and spirit: a scaled value of 4.6 is cut to 4 and gives 9, with
    // pauses of 1/9 second. The 5 added keeps that division from meeting a zero.
    const int arrows = int(GF::LevelScaleMultiplier(Level("Volley"), 20, CasterStats().totalSPI / 10 * 9)) + 5;
    Pay("Volley");
    Sounds().Play(Cues::holyLightStrikes);
    const List<Handle<Object>> inFlight(newList);
    for (int i = 0; i <= arrows; ++i) {
        inFlight.Add(DropArrow(middle).object);
        co_await Seconds(1.f / float(arrows));
    }
    // One attempt covers all defenders. The arrows are given no ability to invoke here and serve
    // as the picture of the volley.
    Hits().AttemptToHit(row, false, false, 0, false);
    co_await Seconds(0.75f);
    for (const Handle<Object>& target : targets) if (target) battle.UpdateMonsterSlider(*target->Get<EntityStats>());
    // Waits until the arrows have destroyed themselves, which empties their handles, but for no
    // more than about 3 seconds, so that an arrow left over can't hold up the battle.
    for (float patience = 3; patience > 0 && !inFlight.IsEmpty(); patience -= 0.05f) {
        inFlight.RemoveIf([](const Handle<Object>& arrow) { return !arrow; });
        co_await Seconds(0.05f);
    }
    co_await Seconds(0.4625f);
    Practise("Volley");
    goesOn.End();
    End(0);
}

// ---- One target

void Shots::ArcingShot() {
    ClearMarks();
    AwaitSomebody();
    Battle().performAbCheckInCalc = Battle().attackAbility = true;
    // Shifts both ends of the weapon's range: 4 to 8 becomes 2 to 9.
    Aim(Battle().minRange - 2, Battle().maxRange + 1);
    Offer(false);
    AnswerByItself();
}

void Shots::ArcingShot_Phase2() {
    Pay("ArcingShot");
    Abilities().executingAbilityOrSpell = true;
    const float far = Apart(Caster().object, Victim()->object);
    // Each tile beyond the first adds 1 damage, and one more for every four levels. At 5 tiles
    // level 3 adds 4 and level 4 adds 8; an adjacent target adds nothing.
    Abilities().addDamageMod += HalfEven((far - 1) * (1 + Down(Level("ArcingShot") / 4)));
    Shoot(Row("ArcingShot"));
}

void Shots::PointBlank() {
    ClearMarks();
    // The modifiers are set in this first step, because the second one only marks the ability as
    // running and pays.
    Abilities().addToHitMod += Level("PointBlank");
    Abilities().multDamageMod += Abilities().DmgModCalc(*Row("PointBlank"));
    Battle().performAbCheckInCalc = Battle().attackAbility = Battle().attackAbilityResponse = true;
    // The same 1.89 that the other shots use as a minimum is the maximum here, so diagonal
    // neighbours are in reach and anyone two tiles away is not.
    Aim(0, 1.89f);
    Offer();
    AnswerByItself();
}

void Shots::PointBlank_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Pay("PointBlank");
}

void Shots::GrievousShot() {
    ClearMarks();
    // A rooted caster can't use this at all, whatever the arrows, while Puncture still allows
    // piercing ones.
    if (CasterStats().rooted) {
        Abilities().ResetButton(true);
        if (PlaysItself()) Abilities().RebootActions();
        return;
    }
    Battle().performAbCheckInCalc = Battle().attackAbility = Battle().attackAbilityResponse = Battle().resistKnockbackTemp = true;
    Offer();
    AnswerByItself();
}

void Shots::GrievousShot_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    Pay("GrievousShot");
    const float level = Level("GrievousShot");
    // The blow has been struck by now, since its damage is read below. Each level above the first
    // takes 2 off the victim's resistance: 10 counts as 6 at level 3. The cost is already paid,
    // even if the wound fails.
    if (!HasHitLiving() || !Overcomes("GrievousShot", Victim()->entityStats->resistPhysical - 2 * (level - 1), 0)) return;
    // With 8 damage at level 3, harm is 10, and Bleed gets 10, 20 and 15.
    const float harm = Hits().damageDealt + level - 1;
    Hits().Bleed(*Victim(), harm, 2 * harm, 5 * level);
}

// ---- The mark

void Shots::Mark() {
    ClearMarks();
    AwaitSomebody();
    Aim(0, 99);
    Offer();
}

void Shots::Mark_Phase2() {
    Abilities().executingAbilityOrSpell = true;
    const Ref<AbilityBase> row = Row("Mark");
    Battle().usedAbilities.Add("Mark");
    // The victim's `extraDamage` rises by the level of Mark. The timer is set to 1 and counts the
    // caster's turns, not the victim's, which is why the mark lasts until the caster's next one.
    Abilities().CalculateStatChanges(Victim()->object, {.title = "Mark", .icon = "debuff_mark", .field = "extraDamage", .amount = Level("Mark"), .low = 0, .high = 9999,
                                                        .countsCastersTurns = true}).SB->statTimer = 1;
    Practise("Mark");
    Pay("Mark");
    GoOn(*row);
}
