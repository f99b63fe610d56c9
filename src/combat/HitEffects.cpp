/*
 * Gives a hit its burn, chill or poison that lasts, and the one who struck it his practice. The
 * routine for effects copies what it needs from the calculator, waits, and then walks a table of
 * elements, each tried by its own chance but with the same two rolls. The skill checks stand apart
 * from it: one turns the weapon's type into a skill for the leveler, the other passes on an
 * ability's name, held back by a flag that spells share.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/DamageKinds.h"
#include "combat/Gear.h"
#include "combat/WeaponController.h"
#include "core/Parts.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/ItemBase.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "world/EntityController.h"

// ---- Fire, frost and poison

namespace {
struct Element {
    // Has to refer to the shared kind itself, since the routine tells fire by its address.
    const DamageKind& kind;
    float ItemBase::*chance;
    float share;                                                    // of the blow: what it hurts in each turn at least
    const char* effectName;
    const char* title;
};
}
// The routine finds the damage for a row by its position, so the order must match its damages
// array: fire, ice, poison.
static const Element lasting[] = {
    {Kinds::fire, &ItemBase::chanceToBurn, 3, "on_fire_1-1", "OnFire"},
    {Kinds::ice, &ItemBase::chanceToChill, 3, "chilled_1-1", "Chilled"},
    {Kinds::poison, &ItemBase::chanceToPoison, 1, "poisoned_1-1", "Poisoned"},
};

// Orbs, and what works on the attacker, let every blow try.
static bool Brings(const EntityStats& attacker, const DamageKind& kind) {
    for (const Ref<ItemBase>& item : Gear::Worn(attacker))
        if (item->m_ItemType == ItemBase::ItemType::Orb)
            for (const Ref<ItemAttributeModifier>& bonuses : Gear::Bonuses(*item)) if ((*bonuses).*kind.ofItems > 0) return true;
    for (const Handle<StatChange>& change : attacker.statChange) if (change && (*change->SB).*kind.ofEffects > 0) return true;
    return false;
}

Routine CombatCalculator::AttemptToAtttachWeaponEffect() {
    // Taken before the wait, because the calculator's fields may belong to another blow when the
    // routine goes on.
    const Blow blow = PresentBlow();
    const Handle<WeaponController> held = attackerWeaponController;
    const float damages[] = {fireDmg, iceDmg, poisonDmg};
    Log::Line("Attempting to attach Secondary Effect");
    co_await Seconds(IsRanged() ? 0.525f + 0.65f : 0.525f);
    // The victim can be gone after the wait, and all that follows reads from it.
    if (!blow.HasVictim()) co_return;

    const EntityStats& victim = *blow.defender->entityStats;
    const float luck = float(Random::Whole(0, 100)), strength = float(Random::Whole(0, 100));      // the same for all three
    for (const Element& element : lasting) {
        const float damage = damages[&element - lasting];
        const bool isInWeapon = NameOf(blow.weapon->m_SecondaryDamageType) == element.kind.name;
        // With no attacker left, only the weapon's second damage type or damage already done
        // brings the element.
        if (!isInWeapon && damage <= 0 && !(blow.attacker && Brings(*blow.attacker->entityStats, element.kind))) continue;
        if (CombatAbilities::IsImmune(victim, element.kind.name)) continue;
        if (&element.kind == &Kinds::fire && !victim.isFlying && victim.entityController->inWater) continue;       // the water puts it out
        Log::Line("Attempting to Attach ", element.kind.name, " Effect");
        const float resistance = victim.*element.kind.resistance;
        // At resistance 20, luck 50 and chance 30, a strength of 40 makes 70 against 70 and fails;
        // 41 succeeds. From resistance 100 on, another 1000 is needed.
        const float needed = resistance + luck + (resistance >= 100 ? 1000 : 0);
        Log::Line("Total Resistance: ", needed);
        if ((*blow.weapon).*element.chance + strength <= needed) continue;
        // Fire damage of 12 with 2 to 5 in the weapon gives at least 12 / 3 + 2 = 6 and at most
        // 17. Poison has a share of 1, so it starts from the whole 12.
        const float least = HalfEven(damage / element.share) + (isInWeapon ? TowardZero(held->secondaryMinDamage) : 0);
        const float most = damage + (isInWeapon ? TowardZero(held->secondaryMaxDamage) : 0);
        combatAbilities->AttachWeaponEffect(held, blow.defender->object, *blow.defender, resistance, 3, element.effectName, true, element.title, element.kind.name,
                                            least, most, "debuff_effect_1-1");
    }
}

// ---- Learning

void CombatCalculator::PerformWeaponSkillCheck() {
    if (!attackerEntityStats->_ItemWeapon || combatCycler->enemiesList.Contains(attacker)) return;
    using Weapon = ItemBase::WeaponType;
    const auto learn = [&](Weapon type) { leveler->SkillCheck(attacker, 0, NameOf(type) + "Weapons", defenderEntityStats->LVL, false, true); };
    const ItemBase& weapon = *attackerWeaponIB;
    // One blow trains all three ways of fighting, whatever type the weapon has.
    if (weapon.versatile) {
        for (Weapon type : {Weapon::HandToHand, Weapon::OneHanded, Weapon::TwoHanded}) learn(type);
        return;
    }
    switch (weapon.m_WeaponType) {
        case Weapon::Teeth: case Weapon::Claws: case Weapon::Slime: case Weapon::Suck: return learn(Weapon::HandToHand);
        case Weapon::OneHanded: return learn(weapon.usingTwoHanded ? Weapon::TwoHanded : Weapon::OneHanded);
        default: return learn(weapon.m_WeaponType);
    }
}

void CombatCalculator::PerformAbilitySkillCheck(const std::string& abilityName) {
    // The first call sets the flag and later ones stop here until it is cleared, as AttemptMagic
    // does before its casters.
    if (std::exchange(madeSkillCheck, true)) return;
    // Parts of one ability train the same skill: "Storm_Phase2" counts as "Storm".
    const bool isLaterPart = abilityName.find("Phase") != std::string::npos;
    leveler->AbilityCheck(attacker, 0, isLaterPart ? std::string(Parts(abilityName, '_').front()) : abilityName, 0, 1, true);
}
