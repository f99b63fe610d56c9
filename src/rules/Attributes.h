#pragma once
#include "core/HeroBase.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"

// The six attributes, in the order in which sheets show them.
struct HeroAttribute {
    const char* name;
    float EntityStats::*own;
    float EntityStats::*enhanced;                       // what elixirs and training added for good
    float EntityStats::*mod;                            // the bonuses of the moment
    float EntityStats::*total;                          // the value that counts
    int HeroBase::*ownSaved;
    int HeroBase::*enhancedSaved;
    float ItemAttributeModifier::*ofItem;
    const char *title, *about;

    static constexpr int usual = 10, lowest = 3;

    // Points from a value to the next, or back: the farther from the usual, the dearer.
    static constexpr int StepCost(int lower) { return (lower >= usual ? lower + 2 - usual : usual - lower + 1) / 2; }

    static bool IsBonus(std::string_view field);        // "modSTR" and its like
    static void Recall(EntityStats& stats, const HeroBase& hero);           // what was added for good
};

#define ATTRIBUTE(name) #name, &EntityStats::name, &EntityStats::enhanced##name, &EntityStats::mod##name, &EntityStats::total##name, \
                        &HeroBase::name, &HeroBase::enhanced##name, &ItemAttributeModifier::mod##name
inline constexpr HeroAttribute heroAttributes[] = {
    {ATTRIBUTE(STR), "Strength", "Blows hit harder, and heavy weapons and armor are no burden."},
    {ATTRIBUTE(AGI), "Agility", "Blows and arrows find their target, and locks open more easily."},
    {ATTRIBUTE(MND), "Mind", "There is more mana, spells are learned sooner, and the will is harder to break."},
    {ATTRIBUTE(SPI), "Spirit", "Magic comes out stronger, and that of others does less."},
    {ATTRIBUTE(RES), "Resilience", "There is more life, and less gets through to it."},
    {ATTRIBUTE(SPD), "Speed", "The hero acts earlier and gets farther."},
};
#undef ATTRIBUTE

inline bool HeroAttribute::IsBonus(std::string_view field) {
    for (const HeroAttribute& a : heroAttributes) if (field.starts_with("mod") && field.substr(3) == a.name) return true;
    return false;
}

inline void HeroAttribute::Recall(EntityStats& stats, const HeroBase& hero) {
    for (const HeroAttribute& a : heroAttributes) stats.*a.enhanced = float(hero.*a.enhancedSaved);
}
