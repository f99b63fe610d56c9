/*
 * Reads and writes the levels and progress of named skills, abilities and spells, and works out
 * what casting costs. Small templates serve lists of different record types through the fields
 * they share in SkillBase. Reading takes the last record of a name, while writing changes every
 * record of it. Effective skill levels and costs are computed anew on each call and are not
 * stored.
 */
#include "core/ParserLevels.h"
#include "core/Named.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "text/LocalizationHelper.h"

// The field is passed as a pointer to member, so one function serves both level and progress. A
// missing name reads as 0, which looks the same as a stored 0.
template <class T> static float Get(const List<Ref<T>>& list, float SkillBase::*field, std::string_view name) {
    const Ref<T> record = Named::Last(list, &SkillBase::skillName, name);
    return record ? (*record).*field : 0;
}
// All records of the name get the value, so a later read finds it whichever duplicate it takes. A
// missing name changes nothing and adds no record.
template <class T> static void Set(const List<Ref<T>>& list, float SkillBase::*field, std::string_view name, float value) {
    for (const Ref<T>& record : list) if (record->skillName == name) (*record).*field = value;
}
template <class T> static std::string Text(const List<Ref<T>>& list, std::string_view name) {
    const Ref<SkillBase> record = Named::Last(list, &SkillBase::skillName, name);
    return record ? LocalizationHelper::GetSkillInfo(record, LocalizationHelper::SkillTextType::Text, "Skills_Main") : "";
}

// ---- Skills

float Parser::GetSkillLvl(const EntityStats& entityStats, const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName) {
    const Ref<SkillBase> skill = Named::Last(skillBase, &SkillBase::skillName, theSkillName);
    // The lent part is added before the aptitude is applied: level 3 with 1 lent and a bonus of
    // 1.5 gives 6. A missing skill stays at 0 whatever the bonus.
    const float level = skill ? skill->skill_Lvl + GetOutsideEnhancements(*skill) : 0;
    return HalfEven(level * Party().GetSkillBonuses(entityStats, theSkillName));
}

float Parser::GetOutsideEnhancements(const SkillBase& skillBase) { return skillBase.outsideEnhancement; }
std::string Parser::GetSkillText(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName) { return Text(skillBase, theSkillName); }
float Parser::GetSkillProgress(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName) { return Get(skillBase, &SkillBase::skill_Progress, theSkillName); }
void Parser::SetSkillProgress(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName, float setValue) { Set(skillBase, &SkillBase::skill_Progress, theSkillName, setValue); }
// Sets the stored level, without the lent part or the aptitude, so GetSkillLvl may give another
// number right afterwards.
void Parser::SetSkillLvl(const List<Ref<SkillBase>>& skillBase, std::string_view theSkillName, float setValue) { Set(skillBase, &SkillBase::skill_Lvl, theSkillName, setValue); }

// ---- Abilities

float Parser::GetAbilityLvl(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName) { return Get(abilityBase, &SkillBase::skill_Lvl, theSkillName); }
float Parser::GetAbilityProgress(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName) { return Get(abilityBase, &SkillBase::skill_Progress, theSkillName); }
float Parser::GetAbilityStats(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName) { return GetAbilityProgress(abilityBase, theSkillName); }
std::string Parser::GetAbilityText(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName) { return Text(abilityBase, theSkillName); }
void Parser::SetAbilityLvl(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName, float setValue) { Set(abilityBase, &SkillBase::skill_Lvl, theSkillName, setValue); }
void Parser::SetAbilityProgress(const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName, float setValue) { Set(abilityBase, &SkillBase::skill_Progress, theSkillName, setValue); }

// ---- Costs

template <class T> static float Cost(const EntityStats& caster, const List<Ref<T>>& list, std::string_view name, bool isEnemy) {
    float cost = 0;
    if (const Ref<T> record = Named::Last(list, &SkillBase::skillName, name)) {
        const AbilityBase& known = *record;
        // The first level is covered by the base cost, so only levels beyond it count, up to the
        // cap: level 7 with a cap of 5 gives 4. Below level 1 the subtraction would turn into a
        // discount, hence the 0.
        const float furtherLevels = isEnemy || known.skill_Lvl < 1 ? 0 : std::min(known.skill_Lvl, float(known.cappedLevel)) - 1;
        // With a cost of 10, a multiplier of 0.1 and 4 further levels this gives 10 + 10 * 0.4 =
        // 14.
        cost = HalfEven(known.skill_Cost + known.skill_Cost * (known.skill_CostMultiplier * furtherLevels));
    }
    // Comes after the rounding, so a fraction in the reduction stays in the result.
    cost -= caster.modManaCostReduction;
    // An unknown name starts at 0 and is lifted to 1 here, as is a cost that the reduction would
    // push below it. "Blank" skips the limits and may come out as 0 or negative.
    return name == "Blank" ? cost : Clamp(cost, 1.f, 999999.f);
}

float Parser::GetAbilityCost(const EntityStats& thisES, const List<Ref<AbilityBase>>& abilityBase, std::string_view theSkillName, bool isEnemy) { return Cost(thisES, abilityBase, theSkillName, isEnemy); }
// Whoever knows both kinds of missiles pays one price for them.
float Parser::GetSpellCost(const EntityStats& thisES, const List<Ref<SpellBase>>& spellBase, std::string_view theSkillName, bool isEnemy) {
    // The swap replaces the whole record, so level, cap and multiplier of "MagicMissile" count
    // too. Without it in the list, "SeekingMissile" is priced by its own record.
    constexpr std::string_view one = "MagicMissile";
    return Cost(thisES, spellBase, theSkillName == "SeekingMissile" && Named::Has(spellBase, &SkillBase::skillName, one) ? one : theSkillName, isEnemy);
}

// ---- Spells lent by items

bool Parser::CheckForSpellOnItems(const SpellBase& spellBase, const List<Ref<ItemBase>>& itemsToCheck) {
    bool isFound = false;
    for (const Ref<ItemBase>& item : itemsToCheck) {
        // A spell can be lent in two ways, by the item's attribute list or by one of its
        // modifiers. The loop goes on after a hit, so each matching modifier gets its log line.
        isFound |= item->attributeList.Contains(spellBase.skillName);
        for (const Ref<ItemAttributeModifier>& modifier : item->itemAttributeModifiers)
            if (modifier->modExtraSpell == spellBase.skillName) {
                Log::Line("FOUIND SPELL on ITEM: ", item->prefabName);
                isFound = true;
            }
    }
    return isFound;
}

// Sets the flag both ways: a spell leaves the book when none of these items lends it. Calling it
// again with the same items changes nothing.
void Parser::ToggleBookSpell(SpellBase& spellBase, const List<Ref<ItemBase>>& itemsToCheck) { spellBase.inSpellBook = CheckForSpellOnItems(spellBase, itemsToCheck); }
