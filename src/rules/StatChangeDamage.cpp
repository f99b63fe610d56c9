/*
 * Works out one tick of harm and takes it from the bearer. DealDamage gets the amounts for life
 * and mana from ThrowHarm, subtracts them, shows them and keeps them in SB, where the next tick
 * may halve them. ThrowHarm changes SB as it goes, so it must run just once for each tick.
 * DropTrail stands apart from this and leaves walls behind a bearer who moves.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFPools.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

// Poison, fire and mires: what an effect does to its bearer, tick by tick.

static float Throw(float least, float most) { return float(Random::Whole(int(least), int(most) + 1)); }

// Those in a battle suffer at everybody's turn, a part each time; what is less than a point waits for the next.
static float OnePart(float whole, float parts, float& leftOver) {
    // 10 in 3 parts gives 3, 3 and 4, with 0.33 and then 0.67 waiting in leftOver. The small
    // addition keeps a sum such as 3.99999 from being cut to 3.
    const float part = whole / parts + leftOver, points = Down(part + 0.0001f);         // three thirds are one
    leftOver = part - points;
    return points;
}

void StatChange::DealDamage() {
    const Handle<CombatController> fighter = Fighter();
    // Leaving before ThrowHarm means that a skipped tick raises neither the mire nor the damage
    // range.
    if (!fighter || fighter->fled || entityStats->totalHitPoints <= 0 || entityStats->IsStone()) return;
    Log::Line("Dealing Damage to ", object.name);

    Harm harm = ThrowHarm(*fighter);
    GF::CalcualteHPLoss(*entityStats, int(harm.life));
    GF::CalcualteMPLoss(*entityStats, int(harm.mana));
    if (SB->effectName == "Poisoned") fighter->poisoned = true;
    if (SB->effectName == "Chilled" || SB->effectName == "Frozen") fighter->chilled = true;
    // In a battle, the battle sees to the dead.
    if (!Shown().combatCycler && entityStats->hitPoints <= 0) entityStats->entityController->Die();

    // The weapon's blessing makes the wound look worse than it is.
    if (myEnhancer && myEnhancer->SB->damageType == SB->damageType) harm.life = HalfEven(harm.life * myEnhancer->SB->damageMultiplier);
    ShowNumber(harm.life, entityStats->totalHitPoints);
    ShowNumber(harm.mana, entityStats->totalManaPoints);
    SB->lastDamageDealt = harm.life;
    SB->lastManaDamageDealt = harm.mana;
    // 8 runs down through 4, 2 and 1. Either amount at 1 ends the whole effect, life and mana
    // together.
    if (SB->halveDamageEachRound && (harm.life == 1 || harm.mana == 1)) SB->statTimer = 0;

    Shown().UpdateStatSlider();
    if (combatCycler && entityStats->isMonster && fighter->mySlider) combatCycler->UpdateMonsterSlider(*entityStats);
}

StatChange::Harm StatChange::ThrowHarm(const CombatController& fighter) {
    StatChangeBase& change = *SB;
    float ofWalking = 0;
    if (change.mired > 0) {
        // With mired at 2 and 3 steps walked this is 6. The mire deepens to 3 even if the bearer
        // stood still.
        ofWalking = HalfEven(change.mired * float(fighter.lastMoved));
        change.mired += 1;
    }
    Log::Line("Move Damage: ", ofWalking);
    // Raised before the throw, so the first tick already has it. Throw cuts its bounds to whole
    // numbers: a least damage of 2 with an increment of 0.5 still throws from 2 now, and from 3 at
    // the next tick.
    change.minDamagePerTurn += change.damageIncrement;
    change.maxDamagePerTurn += change.damageIncrement;

    Harm harm;
    harm.life = HalfEven(change.damageMultiplier * (ofWalking + Throw(change.minDamagePerTurn, change.maxDamagePerTurn)));
    harm.mana = HalfEven(change.damageMultiplier * Throw(change.minManaDamagePerTurn, change.maxManaDamagePerTurn));
    // 25 leaves 0.75 of the harm, so 20 becomes 15; a negative number makes it more.
    const float share = 1 - change.vulnerabilityToDmg / 100;
    if (change.cycleEveryTurn) {
        // One round brings about one full throw, however many are alive: with 4 of them and 10
        // thrown each time, the parts are 2, 3, 2, 3.
        const float parts = combatCycler ? float(combatCycler->allLivingEntitiesList.Count()) : 6;
        harm.life = OnePart(harm.life * share, parts, change.accumulatedDamage);
        harm.mana = OnePart(harm.mana * share, parts, change.accumulatedManaDamage);
    } else {
        harm.life = HalfEven(harm.life * share);
        harm.mana = HalfEven(harm.mana * share);
    }
    if (change.halveDamageEachRound) {
        // Replaces what was thrown above. lastDamageDealt must be filled in before the first tick,
        // since half of 0 stays 0.
        harm.life = HalfEven(change.lastDamageDealt * 0.5f);
        harm.mana = HalfEven(change.lastManaDamageDealt * 0.5f);
    }
    return harm;
}

void StatChange::ShowNumber(float amount, float left) const {
    if (!combatCycler || amount <= 0) return;
    GameVariables& game = Variables();
    // The colours are indexed by EffectType, so a new kind needs an entry of its own there.
    const Color color = game.damageColor[int(SB->m_EffectType)];
    PopUp{.text = NumberText(amount), .over = object, .color = color, .kind = PopUp::Kind(left > 0 ? 0 : 1)}.Show();
}

void StatChange::DropTrail() {
    const Handle<CombatController> fighter = Fighter();
    if (!fighter || fighter->fled || entityStats->totalHitPoints <= 0) return;
    Log::Line("Dropping Trail for ", object.name);
    const Vec3 left = fighter->lastPos;
    // Returns before trailing is lowered, so a wall that finds no room is not used up.
    if (combatCycler && combatCycler->combatAbilities->GetEntityAtLocation(left)) return;       // whoever changed places with it stands there
    const Handle<Object> wall = Content::Template("Prefabs/Spells/wander_wall_1-1")->Copy({HalfEven(left.x), HalfEven(left.y), HalfEven(left.z)});
    toDestroy.Add(wall);
    wall->Get<SpriteRenderer>()->sortingOrder = int(HalfEven(-100 * object.Position().y)) + 30;
    SB->trailing -= 1;
}
