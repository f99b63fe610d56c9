/*
 * Adds up the kinds of damage in a blow and lowers them by what the defender resists. The running
 * amounts are members of the calculator, reached through the pointers in each DamageKind, so one
 * loop can serve many kinds. The first methods fill these amounts from abilities, trinkets,
 * weapons and gear, and the later ones scale them in place, so calling one of them twice applies
 * it twice. Kinds that take part are noted on the defender, who must be set by then.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/DamageKinds.h"
#include "combat/FeatController.h"
#include "combat/Gear.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/Things.h"

// 25 leaves 0.75 of the damage, -50 raises it to 1.5 and 150 gives -0.5.
float CombatCalculator::LeftBy(float resistance) { return 1 - Clamp(resistance / 100, -999999.f, 999999.f); }

float CombatCalculator::MoonOf(const DamageKind& kind) const {
    if (!kind.moon) return 1;
    const float moon = Clock().*kind.moon;
    // Moonstones strengthen a moon that already helps, never a neutral or a weak one, and never
    // magic. A moon of 1.25 with five stones becomes 1.3 for a hero.
    const bool isHelped = moon > 1 && &kind != &Kinds::magic && combatCycler->heroesList.Contains(attacker);
    return isHelped ? moon + float(gameVariables->myVariables->moonstoneCount) * 0.01f : moon;
}

void CombatCalculator::Note(const DamageKind& kind) const { defenderController->lastDamageType.Add(kind.name); }

// ---- Abilities

float CombatCalculator::AtLevel(const AbilityBase& ability, const DamageKind& kind, float levelsAboveFirst) {
    const float base = ability.*kind.base;
    // A base of 10 with a growth of 0.1 gives 13 at three levels above the first. The clamp keeps
    // a level below the first from taking anything off the base.
    return base + base * Clamp(ability.*kind.growth * levelsAboveFirst, 0.f, 999999.f);
}

void CombatCalculator::AssessAbilityTypes(const AbilityBase& ability) {
    using namespace Kinds;
    // One is subtracted so that the first level brings the plain base.
    const float levels = CombatAbilities::EffectiveLevel(ability) - 1;
    for (const DamageKind* kind : {&slashing, &piercing, &blunt, &acid, &magic, &fire, &ice, &earth, &shock, &poison, &holy}) {
        // Growth alone brings nothing: without a base the kind is neither added nor noted.
        if (ability.*kind->base <= 0) continue;
        this->*kind->damage += AtLevel(ability, *kind, levels);
        Note(*kind);
    }
}

// ---- Weapons

void CombatCalculator::CalculateDamageTypes(const EntityStats& entityStats) {
    const Handle<Object> trinket = entityStats._ItemTrinket;
    if (!trinket || Things::IsBlank(trinket)) return;
    const List<Ref<ItemAttributeModifier>>& bonuses = trinket->Get<ItemHolder>()->itemBase->itemAttributeModifiers;
    for (const DamageKind* kind : Kinds::bodily) this->*kind->damage += Gear::Sum(bonuses, kind->ofItems);
}

// The kinds of damage that the weapon does by itself. Arrows decide in the bow's place.
struct CombatCalculator::Edges {
    ItemBase::DamageType first;
    ItemBase::OtherDamageType second;
    // A kind named in both places still counts once, since this only answers yes or no.
    bool Has(const char* kind) const { return NameOf(first) == kind || NameOf(second) == kind; }
};

CombatCalculator::Edges CombatCalculator::EdgesOfBlow() const {
    // Arrows are worn in the shield's place, so that is where to look for them.
    const Ref<ItemBase> held = attackerEntityStats->myWornEquipmentIB[EntityStats::Place::Shield];
    const ItemBase& striking = held && held->m_ItemType == ItemBase::ItemType::Arrow ? *held : *attackerWeaponIB;
    return {striking.m_DamageType, striking.m_OtherDamageType};
}

void CombatCalculator::ConvertMinMaxToDamageType(const ItemBase& weaponItemBase, float initialDamage) {
    // A weapon with two kinds splits the throw and the skill bonus evenly. A throw of 10 with a
    // weaponSkill of 6 makes 12 of one kind, or 6 of each of two.
    const float share = weaponItemBase.m_OtherDamageType == ItemBase::OtherDamageType::None ? 1 : 0.5f;
    const float amount = initialDamage * share + Down(attackerEntityStats->weaponSkill / 3) * share;
    const Edges edges = EdgesOfBlow();
    for (const DamageKind* kind : {&Kinds::slashing, &Kinds::piercing, &Kinds::blunt, &Kinds::acid}) if (edges.Has(kind->name)) this->*kind->damage += amount;
}

void CombatCalculator::GatherWeaponVulnerabilities() {
    static constexpr std::pair<const DamageKind*, const char*> sounds[] = {
        {&Kinds::slashing, "slash"}, {&Kinds::piercing, "pierce"}, {&Kinds::blunt, "blunt"}, {&Kinds::acid, "acid"}};
    weaponVulnerability = weaponVulnerability2 = 0;
    std::string first, second;
    const Edges edges = EdgesOfBlow();
    for (const auto& [kind, sound] : sounds) {
        // Kept as a fraction: a resistance of 30 becomes 0.3. Acid counts as 0 here, whatever the
        // defender resists.
        const float resisted = kind == &Kinds::acid ? 0 : (*defenderEntityStats).*kind->resistance / 100;
        if (NameOf(edges.first) == kind->name) first = sound, weaponVulnerability = resisted;
        if (NameOf(edges.second) == kind->name) second = std::string("/") + sound, weaponVulnerability2 = resisted;
    }
    // Two kinds give a sound such as "slash/pierce". If neither kind has a sound, the earlier
    // hitType stays.
    if (!(first + second).empty()) hitType = first + second;

    using Weapon = ItemBase::WeaponType;
    const Weapon weapon = attackerWeaponIB->m_WeaponType;
    // Teeth, claws and suckers have the last word over the sound chosen above.
    if (weapon == Weapon::Teeth || weapon == Weapon::Claws || weapon == Weapon::Suck) hitType = attackerEntityStats->isBig ? "generic_big" : "generic";
}

// ---- Elements

static float Throw(const DamageKind& kind, float amount) {
    // A kind whose lowest is 1 doesn't vary and comes back as it is.
    if (amount <= 0 || kind.lowest == 1) return amount;
    const float least = std::min(HalfEven(amount * kind.lowest), 999999.f);
    // An amount of 10 with a lowest of 0.5 is thrown between 5 and 11. When the lower end would be
    // under 2, it becomes 1.
    return Random::Real(least < 2 ? 1 : least, amount + 1);
}

float CombatCalculator::AssessItemElementalTypes(const List<Ref<ItemBase>>& itemBases, const EntityStats& entityStats) {
    Log::Line("Assessing Weapon Elemental Types");
    std::vector<float> amounts;
    for (const DamageKind* kind : Kinds::elements) amounts.push_back(this->*kind->damage);
    for (const Ref<ItemBase>& item : itemBases) {
        if (!item) continue;
        const List<Ref<ItemAttributeModifier>> bonuses = Gear::Bonuses(*item);
        for (std::size_t i = 0; i < amounts.size(); ++i) amounts[i] += Gear::Sum(bonuses, Kinds::elements[i]->ofItems);
        // Bodily damage goes straight into its members, without a throw or a resistance.
        // GetWeaponDamageResistances deals with those.
        for (const DamageKind* kind : Kinds::bodily) this->*kind->damage += Gear::Sum(bonuses, kind->ofItems);
    }
    for (const Handle<StatChange>& change : attackerEntityStats->statChange)
        if (change) for (std::size_t i = 0; i < amounts.size(); ++i) amounts[i] += (*change->SB).*Kinds::elements[i]->ofEffects;

    // Stays if no element gets through with more than 0.
    predominateDamageType = 8;
    float total = 0, most = 0;
    for (std::size_t i = 0; i < amounts.size(); ++i) {
        const DamageKind& kind = *Kinds::elements[i];
        if (amounts[i] <= 0) continue;
        // Thrown first and resisted after. A resistance above 100 makes the amount negative, which
        // lowers the total and cannot become the predominant kind.
        const float amount = ::Throw(kind, amounts[i]) * LeftBy(entityStats.*kind.resistance);
        total += amount;
        // The moon changes the member only. The total that is returned leaves it out.
        this->*kind.damage = MoonOf(kind) * (this->*kind.damage + amount);
        if (amount > most) most = amount, predominateDamageType = kind.color;
        if (&kind == &Kinds::poison) hitByPoison = true;
        Note(kind);
    }
    Log::Line("Total Weapon Damage from Elemental: ", total);
    return HalfEven(total);
}

void CombatCalculator::GetAdditionalItemDamage() {
    using Type = ItemBase::ItemType;
    // Magic is left out, and nothing is thrown or resisted here: the plain sums are added.
    const auto add = [&](const auto& amountOf) { for (const DamageKind* kind : Kinds::elements) if (kind != &Kinds::magic) this->*kind->damage += amountOf(*kind); };
    for (const Ref<ItemBase>& item : Gear::Worn(*attackerEntityStats)) {
        // Of all that is worn, only orbs, rings and necklaces add to a spell.
        if (item->m_ItemType != Type::Orb && item->m_ItemType != Type::Ring && item->m_ItemType != Type::Necklace) continue;
        const List<Ref<ItemAttributeModifier>> bonuses = Gear::Bonuses(*item);
        add([&](const DamageKind& kind) { return Gear::Sum(bonuses, kind.ofItems); });
    }
    for (const Handle<StatChange>& change : attackerEntityStats->statChange)
        if (change) add([&](const DamageKind& kind) { return (*change->SB).*kind.ofEffects; });
}

// ---- Resistances of the body

float CombatCalculator::GetWeaponDamageResistances(const EntityStats& entityStats) {
    float left = 1;
    // Overwrites `left` with each kind that is present, so the order of the calls decides what is
    // returned: acid if there is any, otherwise the last bodily kind, and 1 if there is none.
    const auto resist = [&](const DamageKind& kind) {
        if (this->*kind.damage <= 0) return;
        left = LeftBy(entityStats.*kind.resistance);
        this->*kind.damage = HalfEven(this->*kind.damage * left);
        Note(kind);
    };
    for (const DamageKind* kind : Kinds::bodily) resist(*kind);
    Log::Line("Material Resist: ", materialResist);
    // The material takes its part off the physical resistance: 40 against a materialResist of 15
    // leaves 25, so 0.75 gets through. Slashing damage of 20 against a slashing resistance of 50
    // is 10 before this and 7.5 after it.
    const float hide = LeftBy(entityStats.resistPhysicalDamage - materialResist);
    // The lower bound of 0 keeps a resistance above 100 from turning bodily damage into healing.
    for (const DamageKind* kind : Kinds::bodily) this->*kind->damage = Clamp(this->*kind->damage * hide, 0.f, 999999.f);
    // Acid comes after the hide, so that only its own resistance lowers it.
    resist(Kinds::acid);
    acidDmg = Clamp(acidDmg, 0.f, 999999.f);
    return left;
}

void CombatCalculator::CheckForWeaponClass() {
    const ItemBase::WeaponClass weapon = attackerWeaponIB->m_WeaponClass;
    if (weapon == ItemBase::WeaponClass::Natural || weapon == ItemBase::WeaponClass::None) return;
    // The resistance is looked up by a name put together from the weapon class. If there is no
    // such number it counts as 0 and the damage stays whole.
    const float left = LeftBy(GetNumber(*defenderEntityStats, "resist" + NameOf(weapon)).value_or(0));
    for (const DamageKind* kind : Kinds::bodily) this->*kind->damage *= left;
}

// Gives 1 for a defender with an ordinary body. Against an incorporeal one, a single match is
// enough for 0: the attacker's advantage over its type, a worn item or an effect on the attacker.
float CombatCalculator::CheckForIncorporealNullification() const {
    const FeatController& defender = *defenderController->featController;
    if (defender.m_BodyType != FeatController::BodyType::Incorporeal) return 1;
    const bool isItsEnemy = attackerTypeAdvantage == NameOf(defender.m_CreatureType) || attackerTypeAdvantage == NameOf(defender.m_CreatureTypeSecondary);
    // The advantage counts only against a defender on the enemies' side. Items and effects work
    // against either side.
    if (isItsEnemy && combatCycler->enemiesList.Contains(currentDefender)) return 0;
    for (const Ref<ItemBase>& item : Gear::Worn(*attackerEntityStats))
        for (const Ref<ItemAttributeModifier>& bonuses : item->itemAttributeModifiers)
            if (bonuses && bonuses->modMonsterType && bonuses->modMonsterType.Contains("Incorporeal")) return 0;
    for (const Handle<StatChange>& change : attackerEntityStats->statChange) if (change && change->SB->modMonsterType == "Incorporeal") return 0;
    return 1;
}
