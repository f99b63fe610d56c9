/*
 * Gives summoning abilities their common steps: finding free tiles, placing a creature on one side
 * of the battle, showing its arrival and letting it come to rest. Bring fixes the side from the
 * current entity and stores the goal tile in pos, and Settle later compares the creature's real
 * position with that pos. When nothing can be called, ChooseElse clears the choice and lets an
 * automatic player try again.
 */
#include "abilities/SummonFamily.h"
#include "combat/AutomaticTurns.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

DESCRIBE(SummonFamily);

bool SummonFamily::IsVermin(const CombatController& creature) {
    const FeatController& feats = *creature.featController;
    return creature.object.name.find("slime_drop") != std::string::npos || feats.m_CreatureType == FeatController::CreatureType::Vermin ||
           feats.m_CreatureTypeSecondary == FeatController::CreatureTypeSecondary::Vermin;
}

int SummonFamily::CountSummoned(bool vermin) const {
    int count = 0;
    // An empty handle ends the test before it is used, and each match adds 1. Vermin and others
    // are counted apart, so the total is the sum of both calls.
    for (const Handle<CombatController>& one : Battle().allCombatController) count += one && one->heroSummoned && !one->isDead && IsVermin(*one) == vermin;
    return count;
}

List<Vec3> SummonFamily::FindRoom() const {
    const Handle<EntityController> body = Battle().currentEC;
    return GF::ShuffleVectorList(Hits().GetFreeTiles(Caster().object.Position(), body, body->moveMask, true));
}

// Names come from content and saves, and become paths: only those of known creatures do.
Handle<CombatController> SummonFamily::Bring(const std::string& kind, Vec3 from, Vec3 tile, float bonus) const {
    if (kind.find_first_of("/.") != std::string::npos) return {};
    CombatCycler& battle = Battle();
    const bool isHeros = CallsForHeroes();
    const int order = Caster().mySpriteRenderer ? Caster().mySpriteRenderer->sortingOrder + 5 : 0;
    const Handle<Object> made = battle.AddEntity(kind, from, tile, isHeros ? "hero" : "enemy", order, bonus);
    // Callers have to expect an empty handle, both for a refused name and when no entity was made.
    if (!made) return {};
    CombatController& arrival = *made->Get<CombatController>();
    arrival.summoner = Caster();
    arrival.summoned = arrival.fullAuto = true;
    arrival.heroSummoned = isHeros;
    // The goal is recorded before the creature sets out, so pos may be ahead of where it is drawn
    // until the move is over.
    arrival.pos = arrival.combatStartPosition = tile;
    if (arrival.entityController->myCollider) arrival.entityController->myCollider->SetEnabled(true);
    if (arrival.entityController->entityState) arrival.entityController->entityState->sleeping = false;
    if (isHeros && !battle.tempHeroesList.Contains(made)) battle.tempHeroesList.Add(made);
    if (from != tile) Abilities().Run(Abilities().MoveTargetToPosition(made, tile, 4));
    return arrival;
}

void SummonFamily::Shine(const CombatController& arrival) const {
    const Handle<Object> beams = Content::Template("Prefabs/Effects/summon_beams_1-1");
    if (!beams) return;
    const Handle<Object> light = beams->Copy(arrival.object.Position() - Vec3{0, 0.5f});
    light->SetLocalScale({2, 10, 1});
    Abilities().Run(Abilities().StretchAndFade(light, {1.5f, 0, 1}, 0.25f, true));
}

// Polls every 0.05 seconds, for about three seconds at most, until nobody is waking or away from
// its pos. Whoever is late is then put on its tile, keeping its z, so a stuck move or animation
// cannot hold this up for good. The list is taken by value because the routine outlives its
// caller, and the handles are tested again because a creature may be gone after a wait.
Routine SummonFamily::Settle(List<Handle<CombatController>> arrivals) const {
    co_await EndOfFrame;
    for (float patience = 3; patience > 0; patience -= 0.05f) {
        bool isSomebodyWaking = false;
        for (const Handle<CombatController>& one : arrivals) isSomebodyWaking |= one && (one->anim->GetBool("Waking") || Vec2(one->object.Position()) != Vec2(one->pos));
        if (!isSomebodyWaking) break;
        co_await Seconds(0.05f);
    }
    for (const Handle<CombatController>& one : arrivals) {
        if (!one) continue;
        one->object.SetPosition({Vec2(one->pos), one->object.Position().z});
        one->anim->SetBool(ParameterIds::sleeping, false);
        one->anim->speed = 1;
        one->isMoving = false;
        one->ToggleStanceOn();
        one->SetMainLayers(9999);
        const List<Handle<Object>>& foes = one->heroSummoned ? Battle().enemiesList : Battle().heroesList;
        if (!foes.IsEmpty() && foes[0]) one->CheckFlipWWeapon(*one, *foes[0]);
    }
}

void SummonFamily::ChooseElse() const {
    CombatCycler& battle = Battle();
    Hits().defenders.Clear();
    battle.currentTarget = {};
    battle.activeAbilityName.clear();
    ++battle.attemptNum;
    Abilities().DisableOutliners(true);
    Abilities().executingAbilityOrSpell = false;
    Abilities().ResetButton(!PlaysItself());
    // This comes last, since the next automatic attempt must find the old target, ability name and
    // executing flag already cleared.
    if (PlaysItself()) battle.Get<AutomaticTurns>()->AutoTurnPhase1();
}

// True means that the caller must stop. The modifiers are reset before ChooseElse, which may
// already start another automatic attempt.
bool SummonFamily::RefuseSummoned() const {
    if (!Caster().summoned) return false;
    Abilities().ResetMods();
    ChooseElse();
    return true;
}
