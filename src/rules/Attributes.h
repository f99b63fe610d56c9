#pragma once
#include "rules/EntityStats.h"

// The six attributes as players shape them with points, in the order in which sheets show them.
struct HeroAttribute {
    const char* name;
    float EntityStats::*own;
    float EntityStats::*enhanced;                       // what elixirs and training added for good
    const char *title, *about;

    static constexpr int usual = 10, lowest = 3;

    // Points from a value to the next, or back: the farther from the usual, the dearer.
    static constexpr int StepCost(int lower) { return (lower >= usual ? lower + 2 - usual : usual - lower + 1) / 2; }
};

inline constexpr HeroAttribute heroAttributes[] = {
    {"STR", &EntityStats::STR, &EntityStats::enhancedSTR, "Strength", "Blows hit harder, and heavy weapons and armor are no burden."},
    {"AGI", &EntityStats::AGI, &EntityStats::enhancedAGI, "Agility", "Blows and arrows find their target, and locks open more easily."},
    {"MND", &EntityStats::MND, &EntityStats::enhancedMND, "Mind", "There is more mana, spells are learned sooner, and the will is harder to break."},
    {"SPI", &EntityStats::SPI, &EntityStats::enhancedSPI, "Spirit", "Magic comes out stronger, and that of others does less."},
    {"RES", &EntityStats::RES, &EntityStats::enhancedRES, "Resilience", "There is more life, and less gets through to it."},
    {"SPD", &EntityStats::SPD, &EntityStats::enhancedSPD, "Speed", "The hero acts earlier and gets farther."},
};
