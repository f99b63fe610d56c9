/*
 * Turns an ability or a spell into short lines for the player, worked out for one hero.
 * DeedStrengths looks up amounts by field names pieced together from the two tables below, scales
 * them by level, school and spirit, and pairs each line with a picture. DeedFacts gives plain
 * sentences on reach, bows and the turn. Both only read the deed and the hero, and either may
 * return an empty list.
 */
#include "ui/DeedFacts.h"
#include "abilities/CombatAbilities.h"
#include "abilities/Reach.h"
#include "core/SpellBase.h"
#include "core/Services.h"
#include "platform/NumberText.h"
#include "rules/EntityStats.h"
#include "spells/Protections.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/UIState.h"

using LocalizationHelper::Say;

// The kind is the front half of a field name: "ice" with "DmgDisplay" is looked up as
// "iceDmgDisplay". A new row therefore has to match the names of the described fields.
struct Strength { const char *kind, *picture, *name; };

// The order of the rows is the order of the lines on show.
constexpr Strength damages[] = {
    {"magic", "MagicMissile", "Magic"}, {"earth", "Collapse", "Earth"},    {"fire", "FireBall", "Fire"},  {"ice", "GlacialShards", "Ice"},
    {"shock", "Shock", "Shock"},        {"poison", "PoisonDart", "Poison"}, {"holy", "Judgement", "Holy"}, {"acid", "Melt", "Acid"},
    {"slashing", "Hamstring", "Slashing"}, {"piercing", "Backstab", "Piercing"}, {"blunt", "Slam", "Blunt"},
};
constexpr Strength helps[] = {
    {"heal", "Heal", "Life"},
    {"earthShield", "ResistEarth", "Earth Resistance"},      {"fireShield", "ResistFire", "Fire Resistance"},
    {"iceShield", "ResistIce", "Ice Resistance"},            {"shockShield", "ResistShock", "Shock Resistance"},
    {"poisonShield", "RepelCorrosion", "Poison Resistance"}, {"genericShield", "ElementalShield", "Resistances"},
    {"acidShield", "RepelCorrosion", "Acid Resistance"},     {"armor", "StoneSkin", "Armor_Rating"},
};

std::vector<DeedStrength> DeedStrengths(const SpellBase& spell, const EntityStats& hero) {
    std::vector<DeedStrength> all;
    const Ref<ExtraDetails> shown = spell.extraDetails && !spell.extraDetails.IsEmpty() ? spell.extraDetails[0] : nullptr;
    const float levels = spell.CountingLevel() - 1;
    // Both parts are added once to each kind that has a value. With dmgMod 4, dmgMult 0.5 and two
    // levels above the first, own is 4 + 4 × 0.5 × 2 = 8.
    const float school = Shown().Bags().GetTraitValues(hero, NameOf(spell.m_MagicType)), own = spell.dmgMod + spell.dmgMod * spell.dmgMult * levels;
    const auto tell = [&](const Strength& it, const Described& source, const char* first, const char* growth) {
        const float value = GetNumber(source, it.kind + std::string(first)).value_or(0), more = GetNumber(source, it.kind + std::string(growth)).value_or(0);
        // A field that is not found counts as 0 too, so a kind the spell lacks gives no line, even
        // if school and own are above 0.
        if (value == 0) return;
        // Value 10, growth 0.5, two levels, spirit 20, school 3 and own 8 give 3 + 8 + (10 + 10) ×
        // 2 = 51. With three missiles the line reads "3 × 51": the amount is for one of them.
        const float amount = HalfEven(school + own + (value + value * more * levels) * (hero.totalSPI / 10));
        const int missiles = MissilesOf(spell, hero);
        all.push_back({"<color=#FAC960>" + (missiles > 1 ? NumberText(missiles) + " × " : "") + NumberText(amount) + "</color>  " + Say(it.name), it.picture});
    };
    // The first block of details goes before the spell's own fields. Without it only damage is
    // told, and only for a damageSpell.
    if (shown) {
        for (const Strength& it : damages) tell(it, *shown, "DmgDisplay", "MultDisplay");
        for (const Strength& it : helps) tell(it, *shown, "Amount", "Mult");
    } else if (spell.damageSpell) for (const Strength& it : damages) tell(it, spell, "Dmg", "Mult");
    if (const float turns = BlessingTurns(spell, hero); turns > 0) all.push_back({"<color=#FAC960>" + NumberText(turns) + "</color>  " + Say("Turns", "Turns", {turns}), spell.skillName});
    return all;
}

std::vector<std::string> DeedFacts(const AbilityBase& deed, const EntityStats& hero) {
    std::vector<std::string> facts;
    // A deed without a step in battle has no facts at all, so callers must expect an empty list.
    if (!CombatAbilities::HasStep(deed.skillName)) return facts;
    const SpellBase* spell = dynamic_cast<const SpellBase*>(&deed);
    const float range = Down(ReachOf(deed, hero));
    // A range of 0, or one of everywhere and beyond, is not written as a number. Only a deed that
    // is no spell then falls back on the weapon's reach.
    if (range > 0 && range < everywhere) facts.push_back(Say("Range_Sentence", "Range: {0}.", {"<color=#FAC960>" + NumberText(range) + "</color>"}));
    else if (!spell && deed.lineOfSight) facts.push_back(Say("Reaches as far as the weapon."));
    if (!deed.usableWithMelee) facts.push_back(Say("Takes a bow."));
    if (!deed.usableWithRanged) facts.push_back(Say("Not with a bow."));
    facts.push_back(!deed.doesNotEndTurn ? Say("Your turn ends with it.") : deed.endsWalk ? Say("Once a turn, and you may act again, but not walk.") : Say("Once a turn, and you may act again."));
    return facts;
}
