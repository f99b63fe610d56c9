/*
 * Adds up and merges the bonuses of effects. The fields that count are picked by type and name
 * from the record's own description, so Strength and Take work on the same set.
 */
#include "rules/StatChangeBase.h"
#include "rules/ItemAttributeModifier.h"

DESCRIBE(StatChangeBase);

void StatChangeBase::SetEffectType(std::string_view name) {
    if (const auto kind = ValueOf<EffectType>(name)) m_EffectType = *kind;
}

// The numbers that add up when one effect joins another, and by which two are compared.
static const std::vector<std::uint32_t>& Bonuses() {
    // Built at the first call and then kept. A new float field whose name starts with "mod" joins
    // without a change here.
    static const std::vector<std::uint32_t> places = [] {
        std::vector<std::uint32_t> found;
        for (const Field& field : StatChangeBase::StaticInfo().fields) {
            if (field.type->kind != Kind::Real) continue;
            const bool isModifier = field.name.starts_with("mod") && field.name != "modMonsterTypeMult";
            if (isModifier || field.name == "rooted" || field.name == "damageMultiplier" || field.name == "dealExtraDamage") found.push_back(field.offset);
        }
        return found;
    }();
    return places;
}

static float& Bonus(const StatChangeBase& change, std::uint32_t place) {
    return *reinterpret_cast<float*>(reinterpret_cast<char*>(const_cast<StatChangeBase*>(&change)) + place);
}

float StatChangeBase::Strength() const {
    float sum = 0;
    for (std::uint32_t place : Bonuses()) sum += Bonus(*this, place);
    return sum;
}

void StatChangeBase::Take(const StatChangeBase& other) {
    const float factor = damageMultiplier;
    for (std::uint32_t place : Bonuses()) Bonus(*this, place) += Bonus(other, place);
    // With 1.5 here and 1 in the other, the loop makes 2.5 and this puts 1.5 back; with 2 in the
    // other, 3.5 stays.
    if (other.damageMultiplier <= 1) damageMultiplier = factor;         // an ordinary factor makes nothing stronger
}
