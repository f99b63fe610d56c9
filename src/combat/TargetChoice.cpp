#include "combat/CombatCycler.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/Named.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

using Targets = List<Handle<Object>>;

// ---- Who is there

Targets CombatCycler::FillPotentialTargets(const std::string& targetType) {
    potentialTargets.Clear();
    const Targets* others = targetType == "Heroes" ? &enemiesList : targetType == "Monsters" ? &heroesList : nullptr;
    for (int i = 0; others && i < allEntitiesList.Count(); ++i) {
        const Handle<Object> one = allEntitiesList[i];
        const Handle<CombatController> fighter = allCombatController[i];
        if (!one || !fighter || fighter->fled || fighter->hidden) continue;
        bool isOut = false;
        for (const Targets& list : {*others, deadEnemiesList, deadHeroesList, incapacitatedHeroesList, failedTargets}) isOut = isOut || list.Contains(one);
        if (!isOut) potentialTargets.Add(one);
    }
    return potentialTargets;
}

bool CombatCycler::IsEligible(const Handle<Object>& one) const {
    return targetList.Contains(one) && !deadEnemiesList.Contains(one) && !deadHeroesList.Contains(one) && !incapacitatedHeroesList.Contains(one);
}

float CombatCycler::DistanceTo(const Object& one) const { return Distance(Vec2(currentEntity->Position()), Vec2(one.Position())); }

void CombatCycler::AddFailedTarget(const Handle<Object>& target) { if (target && !failedTargets.Contains(target)) failedTargets.Add(target); }

// ---- The rules

// The second word of an action
struct CombatCycler::TargetRule {
    std::string_view name;
    bool isAttack;
    void (*select)(CombatCycler&, const Targets&);
    static const TargetRule* Find(std::string_view name);
};

const CombatCycler::TargetRule* CombatCycler::TargetRule::Find(std::string_view name) {
    static constexpr TargetRule rules[] = {
        {"Random",   true,  [](CombatCycler& turn, const Targets& available) { turn.SelectRandomTarget(available); }},
        {"Nearest",  true,  [](CombatCycler& turn, const Targets& available) { turn.SelectNearestTarget(available); }},
        {"MiddleX",  true,  [](CombatCycler& turn, const Targets& available) { turn.SelectMiddleXTarget(available); }},
        {"Single",   true,  [](CombatCycler& turn, const Targets& available) { turn.SelectSingleTarget(available); }},
        {"Furthest", true,  [](CombatCycler& turn, const Targets& available) { turn.SelectFurthestTarget(available); }},
        {"Weakest",  true,  [](CombatCycler& turn, const Targets& available) { turn.SelectWeakestTarget(available); }},
        {"HighMana", true,  [](CombatCycler& turn, const Targets& available) { turn.SelectMostChargedTarget(available); }},
        {"Self",     false, [](CombatCycler& turn, const Targets&) { turn.currentTarget = turn.currentEntity; }},
        {"Allied",   false, [](CombatCycler& turn, const Targets&) { turn.SelectAlliedTarget(); }},
    };
    const TargetRule* rule = std::ranges::find(rules, name, &TargetRule::name);
    return rule == std::end(rules) ? nullptr : rule;
}

bool CombatCycler::IsTarget(std::string_view word) { return TargetRule::Find(word); }

void CombatCycler::SelectTarget() {
    if (!strCut2 || strCut2.Count() < 2) { currentTarget = {}; return; }
    Log::Line("*************************Selecting A Target******************************");
    foundValidTarget = false;
    const Targets available(newList);
    for (const Handle<Object>& target : potentialTargets) {
        if (failedTargets.Contains(target)) continue;
        Log::Line("Potential Target: ", target->name);
        available.Add(target);
    }
    if (potentialTargets.IsEmpty() && strCut2[1] != "Self") currentTarget = {};
    else {
        Log::Line("Current Entity is: ", currentEntity->name);
        if (const TargetRule* rule = TargetRule::Find(strCut2[1])) {
            rule->select(*this, available);
            if (rule->isAttack) actionToTake = "Attack";
        }
    }
    Log::Line("Current Target is: ", currentTarget ? currentTarget->name : "NULL");
}

// Whoever is worth more than `least`, and more than all before it.
template <class Worth> static Handle<Object> FindMost(const Targets& available, float least, Worth&& worth) {
    Handle<Object> best;
    for (const Handle<Object>& one : available) if (const float value = worth(one); value > least) least = value, best = one;
    return best;
}
constexpr float none = -1e9f;

Handle<Object> CombatCycler::FindNearest(const Targets& available) const {
    return FindMost(available, -1000, [&](const Handle<Object>& one) { return IsEligible(one) ? -DistanceTo(*one) : none; });
}

void CombatCycler::SelectRandomTarget(const Targets& available) {
    currentTarget = {};
    Log::Line("Potential Targets ", available.Count());
    if (available.IsEmpty()) return;
    currentTarget = available[Random::Whole(0, available.Count())];
    Log::Line("My RANDOM target is: ", currentTarget->name);
}

void CombatCycler::SelectNearestTarget(const Targets& available) {
    if (available.IsEmpty()) currentTarget = {};
    const Handle<Object> nearest = FindNearest(available);
    if (!nearest) return;
    currentTarget = nearest;
    Log::Line("My NEAREST target is: ", nearest->name);
}

void CombatCycler::SelectFurthestTarget(const Targets& available) {
    if (available.IsEmpty()) currentTarget = {};
    const Handle<Object> furthest = FindMost(available, 0, [&](const Handle<Object>& one) { return IsEligible(one) ? DistanceTo(*one) : none; });
    if (furthest) currentTarget = furthest;
}

void CombatCycler::SelectMiddleXTarget(const Targets& available) {
    currentTarget = {};
    if (available.IsEmpty()) return;
    const Handle<Object> leftmost = FindMost(available, -100, [](const Handle<Object>& one) { return -one->Position().x; });
    const Handle<Object> rightmost = FindMost(available, -100, [](const Handle<Object>& one) { return one->Position().x; });
    for (const Handle<Object>& one : available) if (one != leftmost && one != rightmost) currentTarget = one;
    if (currentTarget) return;
    currentTarget = rightmost;
    if (rightmost) Log::Line("My MIDDLE target is: ", rightmost->name);
}

void CombatCycler::SelectSingleTarget(const Targets& available) {
    if (available.IsEmpty()) { currentTarget = {}; return; }
    for (int i = 0; i < 2; ++i) Log::Line("Potential Targets ", available.Count());
    Handle<Object>& kept = currentEntityController->featController->myTarget;
    if (!kept || !available.Contains(kept) || kept->Get<CombatController>()->isDead) {
        const Handle<Object> nearest = FindNearest(available);
        if (!nearest) return;
        kept = nearest;
        Log::Line("My SINGLE target is: ", kept->name);
    }
    currentTarget = kept;
}

void CombatCycler::SelectWeakestTarget(const Targets& available) {
    const Targets inOrder(newList);
    for (const Handle<CombatController>& fighter : allCombatController) if (fighter && available.Contains(fighter->object)) inOrder.Add(fighter->object);
    currentTarget = FindMost(inOrder, -9999, [](const Handle<Object>& one) { return -one->Get<EntityStats>()->totalHitPoints; });
}

void CombatCycler::SelectMostChargedTarget(const Targets& available) {
    if (available.IsEmpty()) currentTarget = {};
    const Handle<Object> charged = FindMost(available, 0, [&](const Handle<Object>& one) { return IsEligible(one) ? one->Get<EntityStats>()->totalManaPoints : none; });
    if (charged) currentTarget = charged;
}

void CombatCycler::SelectAlliedTarget() {
    const bool isHero = heroesList.Contains(currentEntity), isEnemy = !isHero && enemiesList.Contains(currentEntity);
    const Targets allied = isHero ? FillPotentialTargets("Heroes") : isEnemy ? FillPotentialTargets("Monsters") : Targets(newList);
    Log::Line("*************************Selecting Allied Target******************************");
    Log::Line("Allied Targets ", allied.Count());
    if (!allied.IsEmpty()) {
        currentTarget = allied[Random::Whole(0, allied.Count())];
        Log::Line("Allied Target is: ", currentTarget->name);
        return;
    }
    Log::Line("List is empty or null");
    currentTarget = {};
    FillPotentialTargets(isHero ? "Monsters" : "Heroes");
}

// ---- Friends first

// A hero who can heal tries that once in its turn, before anything else, when somebody of the party is on the last quarter of its life.
bool CombatCycler::ChooseToHeal() {
    if (!partyController->partyMembers.Contains(currentEntity) || MustHandBack()) return false;
    failedTargets.RemoveIf([&](const Handle<Object>& one) { return heroesList.Contains(one); });        // whoever was too far away is no opponent less
    if (std::exchange(hasSeenToFriends_, true)) return false;
    const Handle<Object> dying = FindMost(heroesList, -0.25f, [&](const Handle<Object>& one) {
        const EntityStats& stats = *one->Get<EntityStats>();
        const bool canBeHelped = partyController->partyMembers.Contains(one) && stats.totalHitPoints > 0 && !stats.entityController->entityState->petrified;
        return canBeHelped ? -stats.totalHitPoints / stats.totalMaxHP : none;
    });
    const Ref<SpellBase> heal = Named::Last(currentEntityStats->skillsHolder->mySpells, &SpellBase::skillName, "Heal");
    const bool canHeal = heal && (heal->isLearned || (heal->inSpellBook && !heal->isLocked));
    if (!dying || !canHeal || !ChooseSpell("Heal")) return false;
    currentActionName = "Spell Allied Spell Heal";
    currentTarget = dying;
    potentialTargets = {dying};
    return true;
}

// ---- Another one

Handle<Object> CombatCycler::SelectTargetInRange() {
    if (!strCut2) return {};
    Log::Line("*************************Selecting A Target In Range******************************");
    const Vec3 here = currentEntity->Position();
    for (const Handle<Object>& target : potentialTargets) {
        if (!target || failedTargets.Contains(target)) continue;
        if (IsMyTargetInRange(here, target) && (!doINeedLineOfSight || DoIHaveLineOfSight(currentEntity, here, target, target->Position(), false))) {
            Log::Line("Retargeted to: ", target->name);
            return target;
        }
        Log::Line("Added ", target->name, " to Failed Targets");
        if (currentTarget) AddFailedTarget(target);
    }
    return {};
}
