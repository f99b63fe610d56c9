/*
 * Counts anew what worn items, item sets, resonance and effects add to an entity.
 * CalculateEquipmentBonuses clears the sums, gathers what is worn, adds everything up through the
 * table of bonuses, and then hands over to RecalculateStats. Each bonus with a box on the
 * character sheet is also noted in shownBonuses for the icons. CheckForSTRReqFailures repeats the
 * count until the worn items and the strength agree. CalculateCharms adds the party's charms on
 * top of sums that already stand, so a new count wipes them.
 */
#include "rules/EntityStats.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemRequirements.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "rules/Things.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

// ---- What adds to what

namespace {

using Stats = EntityStats;
using Item = ItemAttributeModifier;
using Effect = StatChangeBase;
using Sheet = Bag;

// One row ties a sum of the entity to the fields that feed it, by pointers to members. The loops
// that clear, add and show bonuses all read these rows, so a new row is handled by all of them.
struct Bonus {
    float Stats::*stat;
    float Item::*ofItem;                            // none: items have no such bonus
    float Effect::*ofEffect;                        // likewise
    Handle<TextGraphic> Sheet::*box = nullptr;      // of the character sheet: bonuses show there as icons
    float Item::*ofItemForAll = nullptr;            // a bonus to this stat and its like
    float Effect::*ofEffectForAll = nullptr;
};

// These shorthands need the same field name in each class they mention. Rows whose names differ,
// such as lifeSteal and modLifeSteal, are written out.
#define BOTH(name) &Stats::name, &Item::name, &Effect::name
#define ITEM(name) &Stats::name, &Item::name, nullptr
#define EFFECT(name) &Stats::name, nullptr, &Effect::name
#define BOX(name) &Sheet::character##name##BoxText

// Rows are tallied from top to bottom, which also sets the order in which one item's bonuses reach
// a shared box: modHitPoints comes before modMaxHP in the box for HP.
constexpr Bonus bonuses[] = {
    {BOTH(modSTR), BOX(STR)},
    {BOTH(modAGI), BOX(AGI)},
    {BOTH(modMND), BOX(MND)},
    {BOTH(modSPI), BOX(SPI)},
    {BOTH(modRES), BOX(RES)},
    {BOTH(modSPD), BOX(SPD)},
    {BOTH(modHitPoints), BOX(HP)},
    {BOTH(modManaPoints), BOX(MP)},
    {BOTH(modMaxHP), BOX(HP)},
    {BOTH(modMaxMP), BOX(MP)},
    {BOTH(modDefense), BOX(TotalDefense)},
    {BOTH(modArmorRating), BOX(ArmorRating)},
    {BOTH(modWillpower), BOX(Willpower)},
    {BOTH(modReflex), BOX(Reflex)},
    {BOTH(modResistSlashing), BOX(ResistSlashing), &Item::modResistAllWeaponDamage},
    {BOTH(modResistPiercing), BOX(ResistPiercing), &Item::modResistAllWeaponDamage},
    {BOTH(modResistBlunt), BOX(ResistBlunt), &Item::modResistAllWeaponDamage},
    {BOTH(modResistPhysical), BOX(ResistPhysical)},
    {BOTH(modResistFear), BOX(ResistFear)},
    {BOTH(modResistMagic), BOX(ResistMagic)},
    {BOTH(modResistEarth), BOX(ResistEarth), &Item::modResistAllElements, &Effect::modResistAllElements},
    {BOTH(modResistFire), BOX(ResistFire), &Item::modResistAllElements, &Effect::modResistAllElements},
    {BOTH(modResistIce), BOX(ResistIce), &Item::modResistAllElements, &Effect::modResistAllElements},
    {BOTH(modResistShock), BOX(ResistShock), &Item::modResistAllElements, &Effect::modResistAllElements},
    {BOTH(modResistAcid), BOX(ResistAcid), &Item::modResistAllElements, &Effect::modResistAllElements},
    {BOTH(modResistPoison), BOX(ResistPoison), &Item::modResistAllElements, &Effect::modResistAllElements},
    {BOTH(modResistHoly)},
    {BOTH(modResistEvil)},
    {BOTH(modResistAlteration)},
    {EFFECT(modResistStaff)},
    {EFFECT(modResistSword)},
    {EFFECT(modResistAxe)},
    {EFFECT(modResistBow)},
    {EFFECT(modResistClub)},
    {EFFECT(modResistHammer)},
    {EFFECT(modResistReach)},
    {EFFECT(modResistPhysicalDamage)},
    {EFFECT(modRange)},                             // of items: see TallyAttributeModifiers
    {BOTH(modSpellRange)},
    {BOTH(modToHit), BOX(ToHit)},
    {BOTH(modDodge), BOX(Dodge)},
    {BOTH(modInitiative), BOX(Initiative)},
    {BOTH(modMovementRate), BOX(MovementRate)},
    {BOTH(modFlanking)},
    {BOTH(modBackstab)},
    {BOTH(modCriticalRate)},
    {BOTH(modCriticalMultiplier)},
    {BOTH(modHealthRegen)},
    {BOTH(modManaRegen)},
    {BOTH(modDestructionMagic)},
    {BOTH(modBindingMagic)},
    {BOTH(modProtectionMagic)},
    {BOTH(modSummoningMagic)},
    {BOTH(modTravellingMagic)},
    {BOTH(modTransmutationMagic)},
    {BOTH(modTransferenceMagic)},
    {EFFECT(modVoidMark)},
    {EFFECT(modManaShield)},
    {EFFECT(modParry)},
    {&Stats::lifeSteal, &Item::modLifeSteal, &Effect::modLifeSteal},
    {&Stats::manaSteal, &Item::modManaSteal, &Effect::modManaSteal},
    {&Stats::findGold, &Item::modFindGold, &Effect::modFindGold},
    {&Stats::findGems, &Item::modFindGems, &Effect::modFindGems},
    {BOTH(modDigChance)},
    {BOTH(modLearnChance)},
    {BOTH(modItemMultiplier)},
    {ITEM(modMaxAbilityLvl)},
    {ITEM(modMaxSpellLvl)},
    {&Stats::modManaCostReduction, &Item::manaCostReduction, nullptr},
};

#undef BOTH
#undef ITEM
#undef EFFECT
#undef BOX

// What else is counted anew
constexpr float Stats::*otherSums[] = {
    &Stats::armorRating, &Stats::modMinDmg, &Stats::modMaxDmg, &Stats::modResistMind, &Stats::modResonance,
};

// Bonuses to a hero's skills, in the order of the skills
constexpr float Item::*skillLevels[] = {
    &Item::modHandToHandWeapons, &Item::modAwareness, &Item::modEvasion, &Item::modOneHandedWeapons, &Item::modTwoHandedWeapons,
    &Item::modRangedWeapons, &Item::modMonsterLore, &Item::modSurvival, &Item::modFirstAid, &Item::modMusic, &Item::modDisarm,
    &Item::modStealth, &Item::modIdentify, &Item::modBarter, &Item::modBrew,
};
// Positions in the table above and in a hero's skill list alike; they must move with both.
constexpr int evasion = 2, stealth = 11;

// The flag of a block that ties it to a moon, and the index of that moon's dial in
// rotationControllers.
struct Moon { bool Item::*binds; int dial; };
constexpr Moon moons[] = {{&Item::miala, 3}, {&Item::gammon, 2}, {&Item::tethrys, 1}};

bool IsUp(int dial) {                               // a moon without a dial never rises
    const List<Handle<RotationController>>& dials = Clock().rotationControllers;
    return dial < dials.Count() && dials[dial] && dials[dial]->risen;
}

// An effect's strength above zero switches the flag on; how far above makes no difference to it.
struct State { bool Stats::*isSuffered; float Effect::*strength; };
constexpr State states[] = {
    {&Stats::stunned, &Effect::stunned}, {&Stats::frozen, &Effect::frozen}, {&Stats::rooted, &Effect::rooted},
    {&Stats::silenced, &Effect::silenced}, {&Stats::diminished, &Effect::diminished}, {&Stats::blind, &Effect::blind},
};

} // namespace

// The order matters. Sets can be counted only once the worn items are known, and must lend their
// blocks before AddWornItems tallies them. AssessWeapon finds the controller that
// WieldWithBothHands asks for. RecalculateStats has to see the finished sums.
void EntityStats::CalculateEquipmentBonuses() {
    const List<Ref<SkillBase>> skills = skillsHolder->mySkills;
    ForgetBonuses();
    CalculateWornEquipment();
    CalculateSets();
    AddWornItems();
    AssessWeapon();
    CalculateResonance();
    AddEffects();
    WieldWithBothHands();
    RecalculateStats(skills);
    ShowBonusIcons();           // last: whatever the sheet lacks costs a picture, never a number
}

// Everything below only adds, so without this a second count would double each bonus.
void EntityStats::ForgetBonuses() {
    shownBonuses.clear();
    for (const Bonus& bonus : bonuses) this->*bonus.stat = 0;
    for (const auto sum : otherSums) this->*sum = 0;
    // The table has just set it to 0, but as a multiplier it starts at 1: a bonus of 0.25 makes it
    // 1.25.
    modItemMultiplier = 1;
    for (const Ref<SpellBase>& spell : skillsHolder->mySpells) spell->bonusLevels = 0;
    for (const Ref<SkillBase>& skill : skillsHolder->mySkills) skill->outsideEnhancement = 0;
}

// ---- Things worn

static void TakeBackSetBonuses(const Ref<ItemBase>& item) {
    // Only lent blocks carry temp, so the item's own blocks stay. An item without a list is passed
    // over.
    if (item && item->itemAttributeModifiers) item->itemAttributeModifiers.RemoveIf([](const Ref<Item>& block) { return block->temp; });
}

void EntityStats::CalculateWornEquipment() {
    setNames.Clear();
    myWornEquipment.Clear();
    for (int place = 0; place < Place::count; ++place) {
        const Handle<Object> worn = Worn(place);
        myWornEquipment.Add(worn);
        // Fills the list up with blank items, so that every place has an entry that can be read by
        // its number.
        if (myWornEquipmentIB.Count() <= place) myWornEquipmentIB.Add(New<ItemBase>());
        if (!worn) continue;
        const Ref<ItemBase> item = worn->Get<ItemHolder>()->itemBase;
        // The item that leaves gives back its lent blocks now, because later counts no longer
        // reach it through this list.
        if (myWornEquipmentIB[place] != item) TakeBackSetBonuses(std::exchange(myWornEquipmentIB[place], item));
        // The loops over blocks further down expect a list, even an empty one.
        if (!item->itemAttributeModifiers) item->itemAttributeModifiers = newList;
        // An item may belong to several sets, and each name counts as one piece.
        for (std::string_view set : Parts(item->setName)) setNames.Add(std::string(set));
    }
}

void EntityStats::CalculateSets() {
    // Taken back before counting, so a set that has fallen below three pieces loses its bonus.
    for (const Ref<ItemBase>& item : myWornEquipmentIB) TakeBackSetBonuses(item);
    for (int i = 0; i < setNames.Count(); ++i) {
        const std::string& set = setNames[i];
        // Each set is handled where its name first appears. With A, B, A, A the first A counts
        // three pieces and lends the bonus; the later ones are skipped.
        if (set.empty() || setNames.IndexOf(set) < i) continue;
        int pieces = 0;
        for (int other = i; other < setNames.Count(); ++other) pieces += setNames[other] == set;
        if (pieces >= 3) LendSetBonus(set);
    }
}

void EntityStats::LendSetBonus(std::string_view set) const {
    for (const Ref<Item>& block : Variables().setAttributes) {
        if (block->setName != set) continue;
        for (const Ref<ItemBase>& item : myWornEquipmentIB) {
            // An item that cannot be used would not be tallied, so it is lent nothing.
            if (item->unableToUse) continue;
            const auto sets = Parts(item->setName);
            // An item of the set "Any" receives the bonus of a completed set, though it does not
            // count towards that set's three pieces.
            if (std::find(sets.begin(), sets.end(), set) == sets.end() && std::find(sets.begin(), sets.end(), "Any") == sets.end()) continue;
            // An item holds at most one lent block of a set. Every fitting item gets one, however,
            // so a block with 1 STR on three pieces adds 3 in all.
            bool hasIt = false;
            for (const Ref<Item>& other : item->itemAttributeModifiers) hasIt |= other->setName == set;
            if (hasIt) continue;
            // The block is shared and not copied; temp marks it in every item that holds it.
            item->itemAttributeModifiers.Add(block);
            block->temp = true;
        }
    }
}

void EntityStats::AddWornItems() {
    for (int place = 0; place < Place::count; ++place) {
        const Ref<ItemBase> item = myWornEquipmentIB[place];
        // The handle tells whether the place is filled: the item record of an emptied place keeps
        // its last item.
        if (!myWornEquipment[place] || item->unableToUse) continue;
        for (const Ref<Item>& block : item->itemAttributeModifiers) TallyAttributeModifiers(block, myWornEquipment[place], item);
        // Armor counts for unidentified items too, whose blocks TallyAttributeModifiers skips.
        armorRating += float(item->armorRating + item->armorBoost);
    }
}

void EntityStats::TallyAttributeModifiers(const Ref<ItemAttributeModifier>& newItemAttributeModifier, Handle<Object>, const Ref<ItemBase>& thisItem) {
    currentItemMods = newItemAttributeModifier;
    const Item& block = *newItemAttributeModifier;
    // One moon that is down silences the whole block; a block bound to two moons needs both up.
    for (const Moon& moon : moons)
        if (block.*moon.binds && !IsUp(moon.dial)) return;
    // Blocks that come from an effect have no item and pass this test.
    if (thisItem && thisItem->needsIdentification && !thisItem->identified) return;

    for (const Bonus& bonus : bonuses) {
        if (!bonus.ofItem) continue;
        const float own = block.*bonus.ofItem, forAll = bonus.ofItemForAll ? block.*bonus.ofItemForAll : 0;
        // A block with 10 against fire and 5 against all elements adds 15 to fire, and 5 to each
        // other element that it does not name itself.
        this->*bonus.stat += own + forAll;
        if (!bonus.box || (own == 0 && forAll == 0)) continue;
        // For the weapon resistances the icon tells only the block's own part, though the sum
        // takes both.
        const bool tellsOwnOnly = bonus.ofItemForAll == &Item::modResistAllWeaponDamage;
        shownBonuses.push_back({bonus.box, {}, newItemAttributeModifier, thisItem, tellsOwnOnly ? own : own + forAll});
    }

    const bool isQuiver = thisItem && thisItem->m_ItemType == ItemBase::ItemType::Quiver;
    // The range of a quiver counts only beside a bow. This condition is why the table gives
    // modRange no item field.
    if (!isQuiver || myWornEquipmentIB[Place::Weapon]->m_WeaponClass == ItemBase::WeaponClass::Bow) modRange += block.modRange;

    if (!block.modExtraSpell.empty()) AddSpellLevel(block.modExtraSpell);
    // The table of skill levels follows the skill order of heroes. Monsters may have a short list
    // in another order, as AddSpot builds it, and the levels would land on the wrong skills.
    if (!isMonster) AddSkillLevels(newItemAttributeModifier, thisItem);
}

// A spell that has reached its cap may go one level beyond it.
void EntityStats::AddSpellLevel(const std::string& spellName) const {
    for (const Ref<SpellBase>& spell : skillsHolder->mySpells) {
        if (spell->skillName != spellName) continue;
        spell->bonusLevels += 1;
        // A spell at level 5 with a cap of 5 gets a cap of 6. A second block for the same spell
        // still adds a bonus level, but 5 no longer equals the cap, so that stays at 6.
        if (spell->skill_Lvl == float(spell->cappedLevel)) spell->cappedLevel += 1;
    }
}

void EntityStats::AddSkillLevels(const Ref<ItemAttributeModifier>& block, const Ref<ItemBase>& item) {
    const List<Ref<SkillBase>>& skills = skillsHolder->mySkills;
    // The shorter of the two lists sets the end, so a hero with few skills is no trouble.
    for (int i = 0; i < std::min(skills.Count(), int(std::size(skillLevels))); ++i) skills[i]->outsideEnhancement += (*block).*skillLevels[i];
    // Evasion is raised as a skill, and its icon stands at the box for dodging.
    if (skills.Count() > evasion && block->modEvasion != 0) shownBonuses.push_back({&Sheet::characterDodgeBoxText, {}, block, item, block->modEvasion});
}

// ---- The weapon, and what resounds

// The skill that a weapon trains: "TwoHandedWeapons". Claws, teeth and suckers are trained like fists.
static std::string SkillOf(const ItemBase& weapon) {
    using Type = ItemBase::WeaponType;
    const bool isGrown = weapon.m_WeaponType == Type::Claws || weapon.m_WeaponType == Type::Teeth || weapon.m_WeaponType == Type::Suck;
    return NameOf(isGrown ? Type::HandToHand : weapon.m_WeaponType) + "Weapons";
}

void EntityStats::AssessWeapon() {
    if (!_ItemWeapon) return;
    const ItemBase& weapon = *myWornEquipmentIB[Place::Weapon];
    weaponSkill = 0;
    // A blank weapon leaves weaponType as it was and weaponSkill at 0, yet its damage is still
    // worked out below.
    if (!Things::IsBlank(_ItemWeapon)) {
        weaponType = SkillOf(weapon);
        const List<Ref<SkillBase>>& skills = skillsHolder->mySkills;
        if (!skills.IsEmpty()) weaponSkill = Parser::GetSkillLvl(static_cast<EntityStats&>(*this), skills, weaponType);     // monsters may have none
    }
    myWeaponController = _ItemWeapon->Get<WeaponController>();
    if (myWeaponController) myWeaponController->CalculateWeaponDamage(weapon);
}

// One hand would do: the other one is missed elsewhere.
void EntityStats::WieldWithBothHands() {
    if (!_ItemWeapon || !myWeaponController) return;
    const ItemBase& weapon = *myWornEquipmentIB[Place::Weapon];
    if (weapon.m_WeaponType != ItemBase::WeaponType::OneHanded || !weapon.usingTwoHanded) return;
    // Taken from the sums, which start at zero in each count, so the penalty does not pile up.
    modAGI -= 1;
    modSPD -= 1;
    modDefense -= 1;
}

void EntityStats::CalculateResonance() {
    const Ref<ItemBase> necklace = myWornEquipmentIB[Place::Neck];
    // Each worn item of the necklace's material adds the modResonance of its first block: two such
    // items with a value of 3 give 6. The necklace itself does not count.
    if (Party().allCharacterStats.Contains(static_cast<EntityStats&>(*this)) && !necklace->itemAttributeModifiers.IsEmpty())
        for (int place = 0; place < Place::count; ++place)
            if (place != Place::Neck && myWornEquipmentIB[place]->m_MaterialType == necklace->m_MaterialType)
                modResonance += necklace->itemAttributeModifiers[0]->modResonance;
    // Also reached by those outside the party, whose sum is still the zero that ForgetBonuses set.
    resonance = modResonance;
}

// ---- What works on it for a time

void EntityStats::AddEffects() {
    // Cleared here because AddEffect only switches states on: one effect is enough, and another
    // without it does not undo it.
    for (const State& state : states) this->*state.isSuffered = false;
    for (const Handle<StatChange>& effect : statChange.Copy()) if (effect) AddEffect(effect);
}

void EntityStats::AddEffect(Handle<StatChange> effect) {
    const Effect& payload = *effect->SB;
    for (const Bonus& bonus : bonuses) {
        if (!bonus.ofEffect) continue;
        const float own = payload.*bonus.ofEffect, sum = own + (bonus.ofEffectForAll ? payload.*bonus.ofEffectForAll : 0);
        this->*bonus.stat += sum;
        // The icon needs a bonus of the effect's own. One that only resists all elements is added
        // without an icon; with 10 of its own and 5 for all, the icon tells 15.
        if (bonus.box && own != 0) shownBonuses.push_back({bonus.box, effect, {}, {}, sum});
    }
    for (const State& state : states) this->*state.isSuffered |= payload.*state.strength > 0;
    // Short skill lists, such as those of many monsters, have no skill at this position and are
    // left alone.
    if (skillsHolder->mySkills.Count() > stealth) skillsHolder->mySkills[stealth]->outsideEnhancement += payload.modStealth;
    // Without an item these blocks skip identification and get no icon, but they still wait for
    // their moons.
    for (const Ref<Item>& block : payload.itemAttributeModifiers) TallyAttributeModifiers(block, {}, {});
}

// A boss answers false even while it carries the effect.
bool EntityStats::AssessChilled() const {
    for (const Handle<StatChange>& effect : statChange.Copy())
        if (effect && effect->SB->effectName.find("chilled") != std::string::npos) return !isBoss;
    return false;
}

// ---- Strength

// A thing may lower the very strength that it needs. So what was dropped once stays dropped until the next count.
void EntityStats::CheckForSTRReqFailures() {
    // The count inside the loop may lead back here; the flag stops that, and Busy lowers it again
    // on every way out.
    if (isSettling || SceneController::sceneController->inMenu) return;
    const Busy settling(isSettling);
    const List<Ref<ItemBase>> dropped(newList);
    bool hasChanged = false;
    // Ends for certain: an item dropped in this call is not taken up again, so each can change
    // only a few times.
    while (DropWhatIsTooHeavy(dropped)) {
        // Leaves with the new marks set but without a recount.
        if (Saved().nowLoading) return;
        CalculateEquipmentBonuses();
        hasChanged = true;
    }
    // The lists are drawn again only if something changed while they are in view.
    if (!hasChanged || !Shown().displayInventory) return;
    Shown().Bags().PopulateSharedInventory();
    Shown().Bags().PopulatePersonalInventory();
}

// True: something changed.
bool EntityStats::DropWhatIsTooHeavy(const List<Ref<ItemBase>>& dropped) const {
    bool hasChanged = false;
    for (const Ref<ItemBase>& item : myWornEquipmentIB) {
        // Things without any block are not tested for strength.
        if (item->itemAttributeModifiers.IsEmpty()) continue;
        const bool isTooHeavy = Requirements::StrengthFor(*item, item->usingTwoHanded) > totalSTR;
        // Gloves that need 10 and take 1 are dropped when strength falls to 9. The recount gives
        // 10 again, and without the list they would come back and fall forever.
        if (isTooHeavy == item->unableToUse || (!isTooHeavy && dropped.Contains(item))) continue;
        // Several items may change in one pass, all judged by the same totalSTR; the caller's
        // recount renews it.
        item->unableToUse = isTooHeavy;
        hasChanged = true;
        if (!isTooHeavy) continue;
        Log::Line("Disabling: ", item->prefabName);
        dropped.Add(item);
    }
    return hasChanged;
}

// ---- Charms

void EntityStats::CalculateCharms() {
    // Each member of the party gains from the charms that any member wears. The bonuses go on top
    // of the present sums, so a second call without a new count adds them again.
    if (!Party().allCharacterStats.Contains(static_cast<EntityStats&>(*this))) return;
    for (const Handle<EntityStats>& member : Party().allCharacterStats)
        for (int place = 0; place < member->myWornEquipment.Count(); ++place) {
            const Handle<Object> worn = member->myWornEquipment[place];
            if (!worn || worn->name.find("charm_") == std::string::npos) continue;
            Log::Line("CHARM!: ", worn->name);
            currentItemBase = member->myWornEquipmentIB[place];
            for (int i = 0; i < currentItemBase->itemAttributeModifiers.Count(); ++i) {
                TallyAttributeModifiers(currentItemBase->itemAttributeModifiers[i], worn, currentItemBase);
                Log::Line("Did Attribute Modifier for: ", currentItemBase->prefabName, " ", i);
            }
        }
}
