/*
 * Gives the victim of a blow a stun, a root, a weakness or fear shortly after the hit. Each check
 * copies the blow with PresentBlow, leaves early when nothing could take effect, waits for
 * tillFelt and then lets Overcomes decide by a skill check. The copy has to be taken before the
 * wait. Success attaches a StatChange to the victim, except for the root, which goes through
 * combatAbilities.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFLevels.h"
#include "core/AbilityBase.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

static constexpr Wait tillFelt{Wait::GameTime, 0.35f};
// A quarter of the strength, rounded: 8 gives two turns.
static float TurnsOf(float strength) { return HalfEven(strength * 0.25f); }

bool CombatCalculator::Blow::HasVictim() const { return defender && defender->entityStats->totalHitPoints > 0; }

bool CombatCalculator::Overcomes(const Blow& blow, const std::string& skill, float EntityStats::*resistance, float strength) const {
    if (!blow.HasVictim()) return false;
    Log::Line("Attempting ", skill);
    // An ability passes a strength of 0 and gets no bonus. A weapon with a chance of 10 tries with
    // 15 if toHit is 5.
    const float bonus = strength > 0 ? strength + combatCycler->currentEntityStats->toHit : 0;
    return leveler->AbilityCheck(combatCycler->currentEntity, (*blow.defender->entityStats).*resistance, skill, bonus, 1, false);
}

Routine CombatCalculator::CheckForStun(Ref<AbilityBase> ability) {
    const Blow blow = PresentBlow();
    const float chance = blow.weapon ? blow.weapon->stunChance : 0;
    if ((!ability && chance <= 0) || blow.defender->entityStats->cannotBeStunned) co_return;
    co_await tillFelt;
    float strength = chance, turns = TurnsOf(chance);
    // The ability tries first. If it fails, or has no stun, the weapon still gets its own attempt
    // below, with the strength and turns already set from its chance.
    if (ability && ability->stun && Overcomes(blow, ability->skillName, &EntityStats::resistPhysical, 0)) {
        // A level of 0.5 counts as 1, and a level of 7 with a cap of 5 counts as 5.
        strength = ability->skill_Lvl < 1 ? 1 : std::min(ability->skill_Lvl, float(ability->cappedLevel));
        turns = float(GF::GetLevelingCurve(1.25f, int(strength), 1, 9999) + 1);
    } else if (chance <= 0 || !Overcomes(blow, "GenericStun", &EntityStats::resistPhysical, chance)) co_return;
    Log::Line("Stunned");
    StatChange& stun = Attach(*blow.defender, "debuff_stun", "Stunned", turns);
    stun.SB->stunned = strength;
    stun.Initiate();
}

Routine CombatCalculator::CheckForRoot() {
    const Blow blow = PresentBlow();
    const float chance = blow.weapon ? blow.weapon->rootChance : 0;
    if (chance <= 0 || blow.defender->entityStats->cannotBeRooted) co_return;
    co_await tillFelt;
    // Overcomes looks for a living victim only now, after the wait, so whoever died meanwhile is
    // not rooted.
    if (!Overcomes(blow, "GenericRoot", &EntityStats::resistPhysical, chance)) co_return;
    Log::Line("Rooted");
    combatAbilities->GenericRoot(*blow.attacker, *blow.defender, chance);
}

Routine CombatCalculator::CheckForDiminish() {
    const Blow blow = PresentBlow();
    const float chance = blow.weapon ? blow.weapon->diminishChance : 0;
    if (chance <= 0 || blow.defender->entityStats->cannotBeDiminished) co_return;
    co_await tillFelt;
    if (!Overcomes(blow, "GenericDiminish", &EntityStats::resistPhysical, chance)) co_return;
    Log::Line("Diminished");
    StatChange& weakness = Attach(*blow.defender, "debuff_diminish", "Diminished", TurnsOf(chance));
    weakness.SB->diminished = chance;
    weakness.Initiate();
}

// Nobody is immune to fear.
Routine CombatCalculator::CheckForFear() {
    const Blow blow = PresentBlow();
    float terror = 0;
    // A negative modFear counts as 0 and cannot weaken the others: 3 and -2 make 3.
    if (blow.weapon) for (const Ref<ItemAttributeModifier>& bonuses : blow.weapon->itemAttributeModifiers) if (bonuses) terror += std::max(bonuses->modFear, 0.f);
    if (terror <= 0) co_return;
    co_await tillFelt;
    if (!Overcomes(blow, "GenericFear", &EntityStats::resistFear, terror)) co_return;
    Log::Line("Feared");
    StatChange& fear = Attach(*blow.defender, "debuff_fear", "Afraid", TurnsOf(terror));
    if (blow.attacker) fear.caster = blow.attacker->object;
    // The turns come from the unrounded sum, only the strength is rounded.
    fear.SB->afraid = HalfEven(terror);
    fear.Initiate();
}
