/*
 * Fills the quick bar of the fighter whose turn it is and marks which slots it can use now.
 * PopulateQuickBarIcons loads the pictures and then calls CheckButtonAvailability, which sorts
 * each choice into blank, ability or spell and hands the last two to OfferAbility or OfferSpell.
 * Both end in Offer or Refuse, which set colour, button and mana flag together. Slots and choices
 * are matched by index, so the two lists must keep the same order.
 */
#include "combat/CombatCycler.h"
#include "combat/CombatController.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "ui/QuickSlotButton.h"

static Image& PictureOf(const QuickSlotButton& slot) { return *slot.object.Get<Image>(); }

// The last place is a pattern for the full list.
List<Handle<QuickSlotButton>> CombatCycler::Slots() const {
    const List<Handle<QuickSlotButton>> slots(newList);
    // The smaller count wins, so that no index runs past either list: 9 children and 6 choices
    // give 6 slots, 5 children and 6 choices give 4. Without a bar or choices there are none. Once
    // quickSlots exists, currentEntityStats is read unchecked, so callers must have set it.
    const int count = quickSlots && currentEntityStats->myQuickChoices ? std::min(quickSlots->ChildCount() - 1, currentEntityStats->myQuickChoices.Count()) : 0;
    for (int i = 0; i < count; ++i) slots.Add(quickSlots->Child(i)->Get<QuickSlotButton>());
    return slots;
}

void CombatCycler::PopulateQuickBarIcons() {
    Log::Line("Populating Quick Bar Icons");
    if (!currentEntity || enemiesList.Contains(currentEntity)) return;
    const List<Handle<QuickSlotButton>> slots = Slots();
    // Under fullAuto the pictures stay as they are, but availability is still worked out below.
    if (!currentEntityController->fullAuto)
        for (int i = 0; i < slots.Count(); ++i) PictureOf(*slots[i]).sprite = Content::Load<Sprite>("Abilities/" + currentEntityStats->myQuickChoices[i]);
    CheckButtonAvailability();
}

// ---- What can be used

static void Offer(QuickSlotButton& slot) {
    PictureOf(slot).color = Color{1, 1, 1, 1};
    slot.thisButton->interactable = true;
    slot.outOfMagic = false;
}
static void Refuse(QuickSlotButton& slot, bool isForMana = false) {
    PictureOf(slot).color = Color{1, 1, 1, 0.5f};
    slot.thisButton->interactable = false;
    // Once set, the flag survives further refusals; only Offer clears it.
    slot.outOfMagic = slot.outOfMagic || isForMana;
}

void CombatCycler::CheckButtonAvailability() {
    if (roundOver || roundOverPreEmpt || !currentEntityStats) return;
    const EntityStats& stats = *currentEntityStats;
    Log::Line("Checking Button Availability for: ", stats.object.name);
    Log::Line("MP: ", stats.manaPoints);
    Log::Line("Total MP: ", stats.totalManaPoints);
    const List<Handle<QuickSlotButton>> slots = Slots();
    for (int i = 0; i < slots.Count(); ++i) {
        const std::string& name = stats.myQuickChoices[i];
        if (name == "Blank") Offer(*slots[i]);
        else if (const Ref<AbilityBase> ability = Parser::GetAbilityBase(stats.skillsHolder->myAbilities, name)) OfferAbility(*slots[i], *ability);
        else OfferSpell(*slots[i], name);
    }
}

bool CombatCycler::FitsWeapon(const AbilityBase& skill) const {
    using Kind = ItemBase::WeaponType;
    // Bare hands count as melee, since a missing weapon is not ranged.
    const Ref<ItemBase> weapon = currentEntityController->weaponIB;
    const bool isRanged = weapon && (weapon->m_WeaponType == Kind::Ranged || weapon->m_WeaponType == Kind::Suck);
    return isRanged ? skill.usableWithRanged : skill.usableWithMelee;
}

void CombatCycler::OfferAbility(QuickSlotButton& slot, const AbilityBase& ability) const {
    const EntityStats& stats = *currentEntityStats;
    const float cost = Parser::GetAbilityCost(stats, stats.skillsHolder->myAbilities, ability.skillName, stats.isMonster);
    if ((cost > stats.totalManaPoints && !stats.isBoss) || !FitsWeapon(ability)) return Refuse(slot, true);
    if (!ability.usableOncePerTurn || !ability.usedThisTurn) return Offer(slot);
    Refuse(slot);
    Log::Line(ability.skillName, ": Not Available");
}

void CombatCycler::OfferSpell(QuickSlotButton& slot, const std::string& name) {
    const EntityStats& stats = *currentEntityStats;
    const float cost = Parser::GetSpellCost(stats, stats.skillsHolder->mySpells, name, stats.isMonster);
    if (cost <= 0 && !stats.isBoss) return;
    if (name == "SeekingMissile" && heroesList.Contains(currentEntity) && !currentEntityController->summoned) LearnMissiles();
    const Ref<SpellBase> spell = Parser::GetSpellBase(stats.skillsHolder->mySpells, name);
    if (spell && (spell->isLearned || spell->inSpellBook) && cost <= stats.totalManaPoints && FitsWeapon(*spell)) {
        Offer(slot);
        // Offer has just cleared outOfMagic, so this refusal does not count as a lack of mana.
        // Only exactly 0 in timesPerCombat blocks the spell; a negative number passes.
        if ((spell->usableOncePerTurn && spell->usedThisTurn) || spell->timesPerCombat == 0) Refuse(slot);
    } else {
        Refuse(slot, true);
        Log::Line(name, ": Not Available, No MP");
    }
    // The better of the two bonuses counts, plus one: bonuses of 2 and 3 give 4, so a spell of
    // tier 4 stays usable while one of tier 5 turns red.
    const float tier = Clamp(std::max(partyController->GetStatBonus(stats.totalSPI), partyController->GetStatBonus(stats.totalMND)) + 1, 0.f, 10000.f);
    Color& color = PictureOf(slot).color;
    if (slot.thisButton->interactable && spell && tier < float(spell->spellTier)) {
        slot.thisButton->interactable = false;
        color = {1, 0, 0, 1};
    }
    if (!stats.silenced) return;
    slot.thisButton->interactable = false;
    // Only green and blue change, so earlier marks stay readable: white becomes magenta, and a
    // refused slot keeps its half transparency.
    color = {color.r, 0, 1, color.a};
}

// The seeking missile is the plain one with a will of its own: it is as good.
void CombatCycler::LearnMissiles() const {
    const List<Ref<SpellBase>>& spells = currentEntityStats->skillsHolder->mySpells;
    if (!Parser::FindSpell(spells, "MagicMissile")) partyController->AddSpellsToHero(Parser::GetHeroIndex(currentEntity->name), {"MagicMissile"}, false);
    const Ref<SpellBase> seeking = Parser::GetSpellBase(spells, "SeekingMissile"), plain = Parser::GetSpellBase(spells, "MagicMissile");
    // Both spells must be found before level and progress can be copied from the plain one.
    if (!seeking || !plain) return;
    seeking->skill_Lvl = plain->skill_Lvl;
    seeking->skill_Progress = plain->skill_Progress;
}
