/*
 * Turns the skill of the hero on show into help at a workbench. Skill reads it, Relief lowers a
 * difficulty by it, MayImprove rolls against it, and Practise puts it to a skill check. An item's
 * own bonuses go into its first block, which Base adds when there is none.
 */
#include "economy/Crafting.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/Leveler.h"
#include "ui/UIState.h"

float Crafting::Skill() {
    const Handle<EntityStats> hero = Shown().characterStats;
    if (!hero || !Party().allCharacterStats.Contains(hero)) return 0;
    return Parser::GetSkillLvl(*hero, hero->skillsHolder->mySkills, "Brew");
}

int Crafting::Relief(float skill) { return Clamp(int(HalfEven(skill / 3)), 0, 9999); }
void Crafting::Practise(int level) { Tracker::ST->leveler->SkillCheck(Shown().currentCharacter, 0, "Brew", float(level), false, true); }

ItemAttributeModifier& Crafting::Base(ItemBase& item) {
    if (item.itemAttributeModifiers.IsEmpty()) item.itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    return *item.itemAttributeModifiers[0];
}

void Crafting::MayImprove(ItemBase& item, float skill) {
    // The first roll must not exceed the skill, the second picks the bonus. If that one falls past
    // 9 and the item cannot be superior, nothing changes.
    if (Random::Whole(0, 100) > int(skill)) return;
    ItemAttributeModifier& base = Base(item);
    const int luck = Random::Whole(0, 11);
    if (luck <= 4) base.modFine += 1;
    else if (luck <= 6) base.modHoned += 1;
    else if (luck <= 9) base.modExquisite += 1;
    else if (base.CanBeSuperior()) base.MakeSuperior(2);
}
