/*
 * Decides whom an automatic turn acts on. FillPotentialTargets gathers the visible fighters of one
 * side in the battle's potentialTargets, so it has to run before SelectTarget, which drops the
 * failedTargets and lets the rule named by the second word of strCut2 write currentTarget.
 * SelectTargetInRange goes through the same potentialTargets for somebody who can be hit from
 * here, and what it adds to failedTargets narrows later choices. ChooseToHeal goes round the rules
 * and sets action, target and list itself.
 */
#include "combat/AutomaticTurns.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/Named.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"

using Targets = List<Handle<Object>>;

// ---- Who is there

Targets AutomaticTurns::FillPotentialTargets(const std::string& targetType) {
    CombatCycler& battle = Battle();
    battle.potentialTargets.Clear();
    // A side is found by leaving out the other one, so a fighter in neither list counts for both.
    // A word other than these two gives an empty list.
    const Targets* others = targetType == "Heroes" ? &battle.enemiesList : targetType == "Monsters" ? &battle.heroesList : nullptr;
    if (others)
        for (const Handle<CombatController>& one : battle.Present())
            if (one->IsSeen() && !others->Contains(one->object) && !battle.failedTargets.Contains(one->object)) battle.potentialTargets.Add(one->object);
    return battle.potentialTargets;
}

bool AutomaticTurns::IsEligible(const Handle<Object>& one) const {
    CombatCycler& battle = Battle();
    // Being on targetList is not enough: the dead of both sides and incapacitated heroes are ruled
    // out too. The nearest, furthest and most charged rules ask this; random, middle and weakest
    // take the list as it comes.
    return battle.targetList.Contains(one) && !battle.deadEnemiesList.Contains(one) && !battle.deadHeroesList.Contains(one) && !battle.incapacitatedHeroesList.Contains(one);
}

// Depth is left out, so only the distance in the x-y plane counts. There must be a current entity.
float AutomaticTurns::DistanceTo(const Object& one) const { return Distance(Vec2(Battle().currentEntity->Position()), Vec2(one.Position())); }

void AutomaticTurns::AddFailedTarget(const Handle<Object>& target) { if (target && !Battle().failedTargets.Contains(target)) Battle().failedTargets.Add(target); }

// ---- The rules

// The second word of an action
struct AutomaticTurns::TargetRule {
    std::string_view name;
    // Whether applying the rule also sets actionToTake to "Attack", which happens even when the
    // rule finds nobody.
    bool isAttack;
    void (*select)(AutomaticTurns&, const Targets&);
    static const TargetRule* Find(std::string_view name);
};

const AutomaticTurns::TargetRule* AutomaticTurns::TargetRule::Find(std::string_view name) {
    // The table is static because Find returns a pointer into it. Names must match exactly; an
    // unknown one gives null, and SelectTarget then leaves target and action alone.
    static constexpr TargetRule rules[] = {
        {"Random",   true,  [](AutomaticTurns& turn, const Targets& available) { turn.SelectRandomTarget(available); }},
        {"Nearest",  true,  [](AutomaticTurns& turn, const Targets& available) { turn.SelectNearestTarget(available); }},
        {"MiddleX",  true,  [](AutomaticTurns& turn, const Targets& available) { turn.SelectMiddleXTarget(available); }},
        {"Single",   true,  [](AutomaticTurns& turn, const Targets& available) { turn.SelectSingleTarget(available); }},
        {"Furthest", true,  [](AutomaticTurns& turn, const Targets& available) { turn.SelectFurthestTarget(available); }},
        {"Weakest",  true,  [](AutomaticTurns& turn, const Targets& available) { turn.SelectWeakestTarget(available); }},
        {"HighMana", true,  [](AutomaticTurns& turn, const Targets& available) { turn.SelectMostChargedTarget(available); }},
        {"Self",     false, [](AutomaticTurns& turn, const Targets&) { turn.Battle().currentTarget = turn.Battle().currentEntity; }},
        {"Allied",   false, [](AutomaticTurns& turn, const Targets&) { turn.SelectAlliedTarget(); }},
    };
    const TargetRule* rule = std::ranges::find(rules, name, &TargetRule::name);
    return rule == std::end(rules) ? nullptr : rule;
}

bool AutomaticTurns::IsTarget(std::string_view word) { return TargetRule::Find(word); }

void AutomaticTurns::SelectTarget() {
    CombatCycler& battle = Battle();
    if (!battle.strCut2 || battle.strCut2.Count() < 2) { battle.currentTarget = {}; return; }
    Log::Line("*************************Selecting A Target******************************");
    battle.foundValidTarget = false;
    const Targets available(newList);
    for (const Handle<Object>& target : battle.potentialTargets) {
        if (battle.failedTargets.Contains(target)) continue;
        Log::Line("Potential Target: ", target->name);
        available.Add(target);
    }
    // "Self" needs nobody else, so it alone goes on with an empty list. The test looks at
    // potentialTargets rather than at available: when all of them have failed, the rule still runs
    // and has to cope with an empty list.
    if (battle.potentialTargets.IsEmpty() && battle.strCut2[1] != "Self") battle.currentTarget = {};
    else {
        Log::Line("Current Entity is: ", battle.currentEntity->name);
        if (const TargetRule* rule = TargetRule::Find(battle.strCut2[1])) {
            rule->select(*this, available);
            if (rule->isAttack) actionToTake = "Attack";
        }
    }
    Log::Line("Current Target is: ", battle.currentTarget ? battle.currentTarget->name : "NULL");
}

// Whoever is worth more than `least`, and more than all before it.
template <class Worth> static Handle<Object> FindMost(const Targets& available, float least, Worth&& worth) {
    Handle<Object> best;
    // The comparison is strict, so the first of equals wins: worths of 3, 5 and 5 above a floor of
    // 0 give the second. Null comes back when nobody beats the floor.
    for (const Handle<Object>& one : available) if (const float value = worth(one); value > least) least = value, best = one;
    return best;
}
// Lower than the floors passed to FindMost here, so whoever is given this worth can't be chosen.
constexpr float none = -1e9f;

Handle<Object> AutomaticTurns::FindNearest(const Targets& available) const {
    // Distances are negated to make the smallest the most: 4 and 7 become -4 and -7, and -4 wins.
    // The floor means that somebody 1000 or more away is not found.
    return FindMost(available, -1000, [&](const Handle<Object>& one) { return IsEligible(one) ? -DistanceTo(*one) : none; });
}

void AutomaticTurns::SelectRandomTarget(const Targets& available) {
    CombatCycler& battle = Battle();
    battle.currentTarget = {};
    Log::Line("Potential Targets ", available.Count());
    if (available.IsEmpty()) return;
    battle.currentTarget = available[Random::Whole(0, available.Count())];
    Log::Line("My RANDOM target is: ", battle.currentTarget->name);
}

void AutomaticTurns::SelectNearestTarget(const Targets& available) {
    if (available.IsEmpty()) Battle().currentTarget = {};
    const Handle<Object> nearest = FindNearest(available);
    // With candidates of whom none is eligible, the earlier target stays; only an empty list
    // clears it.
    if (!nearest) return;
    Battle().currentTarget = nearest;
    Log::Line("My NEAREST target is: ", nearest->name);
}

void AutomaticTurns::SelectFurthestTarget(const Targets& available) {
    if (available.IsEmpty()) Battle().currentTarget = {};
    // The floor of 0 is not beaten by a distance of 0, so whoever stands on the very same spot is
    // passed over.
    const Handle<Object> furthest = FindMost(available, 0, [&](const Handle<Object>& one) { return IsEligible(one) ? DistanceTo(*one) : none; });
    if (furthest) Battle().currentTarget = furthest;
}

void AutomaticTurns::SelectMiddleXTarget(const Targets& available) {
    CombatCycler& battle = Battle();
    battle.currentTarget = {};
    if (available.IsEmpty()) return;
    const Handle<Object> leftmost = FindMost(available, -100, [](const Handle<Object>& one) { return -one->Position().x; });
    const Handle<Object> rightmost = FindMost(available, -100, [](const Handle<Object>& one) { return one->Position().x; });
    // There is no break, so the last one between the extremes wins: with x of 1, 3, 5 and 9 in
    // that order, it is the one at 5.
    for (const Handle<Object>& one : available) if (one != leftmost && one != rightmost) battle.currentTarget = one;
    if (battle.currentTarget) return;
    // Reached with one or two candidates, where nobody is left between the extremes.
    battle.currentTarget = rightmost;
    if (rightmost) Log::Line("My MIDDLE target is: ", rightmost->name);
}

void AutomaticTurns::SelectSingleTarget(const Targets& available) {
    CombatCycler& battle = Battle();
    if (available.IsEmpty()) { battle.currentTarget = {}; return; }
    for (int i = 0; i < 2; ++i) Log::Line("Potential Targets ", available.Count());
    // A reference into the fighter's featController, so that a new choice made below is remembered
    // for later turns.
    Handle<Object>& kept = battle.currentEntityController->featController->myTarget;
    // The remembered target is replaced when it is missing, dead or not in available, which also
    // happens once it has joined failedTargets.
    if (!kept || !available.Contains(kept) || kept->Get<CombatController>()->isDead) {
        const Handle<Object> nearest = FindNearest(available);
        if (!nearest) return;
        kept = nearest;
        Log::Line("My SINGLE target is: ", kept->name);
    }
    battle.currentTarget = kept;
}

void AutomaticTurns::SelectWeakestTarget(const Targets& available) {
    const Targets inOrder(newList);
    // Rebuilt in the order of allCombatController, so that this order settles who wins among
    // equally weak ones.
    for (const Handle<CombatController>& fighter : Battle().allCombatController) if (fighter && available.Contains(fighter->object)) inOrder.Add(fighter->object);
    // Hit points are negated, so 5 beats 12. Unlike the nearest and furthest rules, this one
    // assigns even a null result and so clears the target.
    Battle().currentTarget = FindMost(inOrder, -9999, [](const Handle<Object>& one) { return -one->Get<EntityStats>()->totalHitPoints; });
}

void AutomaticTurns::SelectMostChargedTarget(const Targets& available) {
    if (available.IsEmpty()) Battle().currentTarget = {};
    // Somebody without mana can't beat the floor of 0, so if nobody has any, the earlier target
    // stays.
    const Handle<Object> charged = FindMost(available, 0, [&](const Handle<Object>& one) { return IsEligible(one) ? one->Get<EntityStats>()->totalManaPoints : none; });
    if (charged) Battle().currentTarget = charged;
}

void AutomaticTurns::SelectAlliedTarget() {
    CombatCycler& battle = Battle();
    const bool isHero = battle.heroesList.Contains(battle.currentEntity), isEnemy = !isHero && battle.enemiesList.Contains(battle.currentEntity);
    const Targets allied = isHero ? FillPotentialTargets("Heroes") : isEnemy ? FillPotentialTargets("Monsters") : Targets(newList);
    Log::Line("*************************Selecting Allied Target******************************");
    Log::Line("Allied Targets ", allied.Count());
    if (!allied.IsEmpty()) {
        battle.currentTarget = allied[Random::Whole(0, allied.Count())];
        Log::Line("Allied Target is: ", battle.currentTarget->name);
        return;
    }
    Log::Line("List is empty or null");
    battle.currentTarget = {};
    // With no ally to choose, potentialTargets is filled with the opposing side instead of staying
    // empty.
    FillPotentialTargets(isHero ? "Monsters" : "Heroes");
}

// ---- Friends first

// A hero who can heal tries that once in its turn, before anything else, when somebody of the party is on the last quarter of its life.
bool AutomaticTurns::ChooseToHeal() {
    CombatCycler& battle = Battle();
    if (!battle.partyController->partyMembers.Contains(battle.currentEntity) || MustHandBack()) return false;
    // Stands before the once-a-turn check, so that failed heroes are forgotten on later calls as
    // well.
    battle.failedTargets.RemoveIf([&](const Handle<Object>& one) { return battle.heroesList.Contains(one); });        // whoever was too far away is no opponent less
    // The flag is set before it is known whether a heal is possible, so a fruitless look also uses
    // up the one attempt.
    if (std::exchange(hasSeenToFriends_, true)) return false;
    // The worth is the negated share of life left, so the lowest share wins. 20 of 100 gives -0.2
    // and beats the floor, while exactly 25 of 100 does not.
    const Handle<Object> dying = FindMost(battle.heroesList, -0.25f, [&](const Handle<Object>& one) {
        const EntityStats& stats = *one->Get<EntityStats>();
        const bool canBeHelped = battle.partyController->partyMembers.Contains(one) && stats.Stands();
        return canBeHelped ? -stats.totalHitPoints / stats.totalMaxHP : none;
    });
    const Ref<SpellBase> heal = Named::Last(battle.currentEntityStats->skillsHolder->mySpells, &SpellBase::skillName, "Heal");
    // ChooseSpell stands last so that it is called only once there is somebody to heal and the
    // spell is at hand.
    if (!dying || !heal || !heal->IsAtHand() || !ChooseSpell("Heal")) return false;
    battle.currentActionName = "Spell Allied Spell Heal";
    battle.currentTarget = dying;
    battle.potentialTargets = {dying};
    return true;
}

// ---- Another one

Handle<Object> AutomaticTurns::SelectTargetInRange() {
    CombatCycler& battle = Battle();
    if (!battle.strCut2) return {};
    Log::Line("*************************Selecting A Target In Range******************************");
    const Vec3 here = battle.currentEntity->Position();
    for (const Handle<Object>& target : battle.potentialTargets) {
        if (!target || battle.failedTargets.Contains(target)) continue;
        // The first one that fits is returned, in list order and not by distance. Line of sight is
        // tested only for those in range, and only if the action needs it.
        if (battle.IsMyTargetInRange(here, target) && (!battle.doINeedLineOfSight || battle.DoIHaveLineOfSight(battle.currentEntity, here, target, target->Position(), false))) {
            Log::Line("Retargeted to: ", target->name);
            return target;
        }
        Log::Line("Added ", target->name, " to Failed Targets");
        if (battle.currentTarget) AddFailedTarget(target);
    }
    return {};
}
