/*
 * Tables that tell what protective spells and weapon blessings change, kept as data so that code
 * in battles and elsewhere can work from the same rows. Most of the columns are names of stats or
 * pointers to members, which a reader applies to the spell or the item at hand. Two functions
 * about the size of a volley and the length of a blessing are declared along with them.
 */
#pragma once
#include "core/SpellBase.h"
#include "platform/Values.h"
#include "presentation/SoundNames.h"
#include "rules/ItemAttributeModifier.h"

class EntityStats;

// Stands in the second and later rows of a spell, whose first row already gives the outline its
// colour.
inline constexpr Color asBefore{0, 0, 0, 0};

// What protections change, in battles and elsewhere
struct Protection {
    // Several rows may share a name, and the spell then changes several stats: ElementalShield has
    // four rows. The title differs in every row, so it tells the changes apart.
    const char *name, *title, *icon, *field;
    // Null where the protection has no such multiplier, as with MaintainForm; test it before use.
    float AbilityBase::*growth;
    // The scale depends on the field: 30 for a resistance, 0.25 for modDefense, 0 for StoneSkin.
    // Do not treat it as a whole number.
    float base;
    Color color;                // of the outline
};
inline constexpr Protection protections[] = {
    {"ResistShock",     "ResistShock",      "buff_shockRes",  "modResistShock",      &AbilityBase::shockMult,  30, {1, 1, 0, 1}},
    {"ResistFire",      "ResistFire",       "buff_fireRes",   "modResistFire",       &AbilityBase::fireMult,   30, {1, 0, 0, 1}},
    {"ResistEarth",     "ResistEarth",      "buff_earthRes",  "modResistEarth",      &AbilityBase::earthMult,  30, {0.3f, 0.2f, 0, 1}},
    {"ResistIce",       "ResistIce",        "buff_iceRes",    "modResistIce",        &AbilityBase::iceMult,    30, {0, 1, 1, 1}},
    {"ElementalShield", "ElementalShieldE", "buff_earthRes",  "modResistEarth",      &AbilityBase::earthMult,  10, {1, 0.5f, 0, 1}},
    {"ElementalShield", "ElementalShieldF", "buff_fireRes",   "modResistFire",       &AbilityBase::earthMult,  10, asBefore},
    {"ElementalShield", "ElementalShieldI", "buff_iceRes",    "modResistIce",        &AbilityBase::earthMult,  10, asBefore},
    {"ElementalShield", "ElementalShieldS", "buff_shockRes",  "modResistShock",      &AbilityBase::earthMult,  10, asBefore},
    {"RepelCorrosion",  "RepelCorrosionA",  "buff_acidRes",   "modResistAcid",       &AbilityBase::poisonMult, 30, {0.7f, 1, 0, 1}},
    {"RepelCorrosion",  "RepelCorrosionP",  "buff_poisonRes", "modResistPoison",     &AbilityBase::poisonMult, 30, asBefore},
    {"MaintainForm",    "MaintainFormA",    "buff_alterRes",  "modResistAlteration", nullptr,                  40, {1, 0, 1, 1}},
    {"MaintainForm",    "MaintainFormD",    "buff_defense",   "modDefense",          nullptr,                  0.25f, asBefore},
    {"StoneSkin",       "StoneSkin",        "buff_armor",     "modArmorRating",      &AbilityBase::earthMult,  0, {1, 1, 1, 1}},
};

// What blessings add to the blows of a weapon
struct Enchantment {
    const char* name;
    // Damage and growth point into the spell, bonus into the modifier of an item; the three in a
    // row must belong to the same element.
    float AbilityBase::*damage;
    float AbilityBase::*growth;
    float ItemAttributeModifier::*bonus;
    Cue sound;                  // in battles
    int color;                  // of its damage
};
inline constexpr Enchantment enchantments[] = {
    {"BlessWeapon",   &AbilityBase::holyDmg,   &AbilityBase::holyMult,   &ItemAttributeModifier::modHolyDamage,   Cues::shieldRises, 7},
    {"Electrify",     &AbilityBase::shockDmg,  &AbilityBase::shockMult,  &ItemAttributeModifier::modShockDamage,  Cues::flameBursts, 5},
    {"SearingBrand",  &AbilityBase::fireDmg,   &AbilityBase::fireMult,   &ItemAttributeModifier::modFireDamage,   Cues::heals, 3},
    {"VenemousTouch", &AbilityBase::poisonDmg, &AbilityBase::poisonMult, &ItemAttributeModifier::modPoisonDamage, Cues::missileFlies, 6},
};

// So many fly at once. 1: it is no volley.
int MissilesOf(const SpellBase& spell, const EntityStats& caster);

// How long such a spell lasts. 0: it is none of these.
float BlessingTurns(const SpellBase& spell, const EntityStats& caster);
