/*
 * Builds items and blocks of bonuses by hand and pins how they are priced, changed by their metal,
 * compared, strengthened and put into words. Bonuses fills a block from field names and numbers,
 * Make puts it into a new item, and a test then calls the method in question and compares numbers
 * or exact text. Most tests are tables of cases, and those that need the game's state build a new
 * Game for each case, so that nothing carries over.
 */
#include "core/SpellBase.h"
#include "economy/ForgeController.h"
#include "platform/Random.h"
#include "rules/AttributeNames.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "tests/Game.h"

// What items are worth, and what their bonuses say and do.

namespace {

using Block = ItemAttributeModifier;

using Numbers = std::vector<std::pair<std::string, float>>;

// Flags are 1. `against` are kinds of monsters.
Ref<Block> Bonuses(const Numbers& numbers, const Numbers& against = {}) {
    const Ref<Block> block = New<Block>();
    // A field that can't be set fails the test here and doesn't quietly leave the bonus at
    // nothing.
    for (const auto& [field, value] : numbers) EXPECT_TRUE(SetNumber(*block, field, value)) << field;
    for (const auto& [kind, multiplier] : against) {
        block->modMonsterType.Add(kind);
        block->modMonsterTypeMult.Add(multiplier);
    }
    return block;
}

// Puts in one block, which the tests reach as itemAttributeModifiers[0]; a test that wants more
// adds them afterwards.
Ref<ItemBase> Make(ItemBase::ItemType type, const Ref<Block>& bonuses) {
    const Ref<ItemBase> item = New<ItemBase>();
    item->m_ItemType = type;
    item->itemAttributeModifiers.Add(bonuses);
    return item;
}

TEST(Items, AreWorthWhatTheyDo) {
    using Type = ItemBase::ItemType;
    using enum ItemBase::MaterialType;
    // value is the plain sum, price the same sum kept within limits. They part in the last two
    // cases: -95 is raised to a price of 1, and 499,910,004 is cut to 9,999,999. Fractions are
    // dropped before multiplying: a strength of 2.9 counts as 2 and gives 2 * 5 + 2 * 25 = 60.
    struct Case { const char* when; void (*make)(ItemBase&); int value, price; };
    for (const Case& c : {
        Case{"a plain thing of its tier", [](ItemBase& i) { i.itemAttributeModifiers.Clear(); i.itemTier = 3; i.m_MaterialType = Book; }, 40, 40},
        Case{"no tier counts for less than one", [](ItemBase& i) { i.itemTier = 0; i.m_MaterialType = Silver; }, 15 + 5, 20},
        Case{"armour, but not its first point", [](ItemBase& i) { i.armorRating = 2; i.armorBoost = 1; i.m_MaterialType = Coins; }, 205, 205},
        Case{"the reach of a bow", [](ItemBase& i) { i.m_WeaponClass = ItemBase::WeaponClass::Bow; i.minRange = 2; i.maxRange = 6; i.m_MaterialType = Coins; }, 14 + 5, 19},
        Case{"strength is dear, fractions are not paid", [](ItemBase& i) { i.itemAttributeModifiers[0]->modSTR = 2.9f; i.m_MaterialType = Coins; }, 2 * 5 + 2 * 25, 60},
        Case{"an enchanted orb", [](ItemBase& i) { i.m_ItemType = Type::Orb; i.m_MaterialType = Coins; i.itemAttributeModifiers[0]->modMND = 1; i.itemAttributeModifiers[0]->enchantment = true; }, 105 + 60 + 25, 190},
        Case{"food feeds", [](ItemBase& i) { i.m_ItemType = Type::Food; i.itemAttributeModifiers[0]->modHitPoints = 12; i.m_MaterialType = Food; }, 13, 13},
        Case{"a charm with a common name", [](ItemBase& i) { i.m_ItemType = Type::Charm; i.prefabName = "charm_healing_1-1"; i.uniqueValue = 66; i.m_MaterialType = Coins; }, 4, 4},
        Case{"worth less than nothing", [](ItemBase& i) { i.uniqueValue = -100; i.m_MaterialType = Coins; }, -95, 1},
        Case{"beyond all treasure", [](ItemBase& i) { i.itemAttributeModifiers[0]->modIgnoreArmor = 9999; i.itemTier = 200; }, (9999 * 5 + 1) * 9999, 9999999},
    }) {
        SCOPED_TRACE(c.when);
        Game game;
        const Ref<ItemBase> item = Make(Type::Special, Bonuses({}));
        c.make(*item);
        item->CalculateValue();
        EXPECT_EQ(item->value, c.value);
        EXPECT_EQ(item->currentBarterPrice, c.price);
    }
}

TEST(Items, TakeAfterTheirMetal) {
    using enum ItemBase::ItemType;
    struct Case { const char* name; ItemBase::ItemType type; const char* metal; float resistance; float strReq, damage; int armour; float gems, resistanceAfter; };
    for (const Case& c : {
        // A pickaxe finds 1 gem for Iron, 3 for Silver and 5 for Corundum, but pickaxe_silver_1-1
        // gains nothing from Silver. A Silver helmet goes from 8 to 13 against magic, while a
        // Silver shield that starts at 10 stays there.
        Case{"pickaxe_1-1",          Weapon, "Iron",     0,  0, 0, 0, 1, 0},
        Case{"pickaxe_1-1",          Weapon, "Silver",   0,  1, 0, 0, 3, 0},
        Case{"pickaxe_1-1",          Weapon, "Corundum", 0,  2, 1, 0, 5, 0},
        Case{"pickaxe_silver_1-1",   Weapon, "Silver",   0,  0, 0, 0, 0, 0},
        Case{"sword_1-1",            Weapon, "Corundum", 0,  2, 1, 0, 0, 0},
        Case{"helmet_1-1",           Armor,  "Iron",     8,  0, 0, 0, 0, 8},
        Case{"helmet_1-1",           Armor,  "Silver",   8,  1, 0, 0, 0, 13},
        Case{"shield_1-1",           Shield, "Silver",   10, 1, 0, 0, 0, 10},
        Case{"shield_1-1",           Shield, "Corundum", 8,  0, 0, 1, 0, 8},
        Case{"ring_1-1",             Ring,   "Silver",   8,  0, 0, 0, 0, 8},
    }) {
        SCOPED_TRACE(std::string(c.name) + " of " + c.metal);
        Game game;
        const Ref<ItemBase> item = Make(c.type, Bonuses({{"modResistMagic", c.resistance}}));
        item->prefabName = c.name;
        item->SetMaterialType(c.metal);
        // Goes by the material, so SetMaterialType comes first. The item is marked as adjusted
        // even when nothing changes, as with the Iron helmet.
        item->MakeMaterialAdjustments();
        EXPECT_EQ(item->strReqMod, c.strReq);
        EXPECT_EQ(item->materialDmgBonus, c.damage);
        EXPECT_EQ(item->armorBoost, c.armour);
        EXPECT_EQ(item->itemAttributeModifiers[0]->modFindGems, c.gems);
        EXPECT_EQ(item->itemAttributeModifiers[0]->modResistMagic, c.resistanceAfter);
        EXPECT_TRUE(item->madeAdjustments);
    }

    Game game;
    ForgeController& forge = game.Serve(game.tracker.forgeController);
    // While the forge is applying, a metal it wasn't asked for changes nothing. In the table above
    // Corundum puts 2 on the strReqMod of a sword; here it stays 0, yet the sword is marked as
    // adjusted.
    forge.applyingFromForge = true;
    forge.onlyApplyChangesTo = "Silver";
    const Ref<ItemBase> sword = Make(Weapon, Bonuses({}));
    sword->SetMaterialType("Corundum");
    sword->SetMaterialType("Default");
    sword->MakeMaterialAdjustments();
    EXPECT_EQ(sword->strReqMod, 0) << "the forge was asked for silver";
    EXPECT_TRUE(sword->madeAdjustments);
}

TEST(Bonuses, MakeAnItemHardToIdentify) {
    struct Case { Numbers numbers, against; float difficulty; };
    // The sum isn't held at zero: harmful bonuses make -4. Some don't count, as modResistEvil,
    // modCriticalRate and modHoned together give 0. Fractions are kept: 0.25 and 9999 make
    // 9999.25, which a float holds exactly, so EXPECT_EQ will do.
    for (const Case& c : {
        Case{{}, {}, 0},
        Case{{{"modSTR", 2}, {"modResistFire", 15}}, {}, 4},
        Case{{{"modSTR", -3}, {"modResistFire", -15}}, {}, -4},
        Case{{{"modResistMagic", 6}}, {}, 2},
        Case{{{"modResistEvil", 50}, {"modCriticalRate", 1}, {"modHoned", 9}}, {}, 0},
        Case{{{"modResistAllElements", 10}}, {}, 4},
        Case{{{"modCollateral", 0.25f}, {"modIgnoreArmor", 9999}}, {}, 9999.25f},
        Case{{{"modHandToHandWeapons", 2}}, {{"Undead", 0.2f}, {"Slime", 0.4f}}, 5},
    }) EXPECT_EQ(Bonuses(c.numbers, c.against)->GetIdentificationDifficulty(), c.difficulty);
}

TEST(Bonuses, TellItemsApartInAStack) {
    struct Case { const char* when; Ref<Block> a, b; bool areAlike; };
    const Ref<Block> plain = Bonuses({}), spell = Bonuses({});
    // Set by hand, because Bonuses takes numbers and this is text.
    spell->modExtraSpell = "Shock";
    // Asked from both sides, since the answer must not depend on which block does the comparing.
    // Another kind of foe or another multiplier tells two blocks apart, but a block with foes is
    // still like one without.
    for (const Case& c : {
        Case{"nothing",        plain, Bonuses({}), true},
        Case{"stronger",       Bonuses({{"modSTR", 1}}), Bonuses({{"modSTR", 2}}), false},
        Case{"not looked at",  Bonuses({{"superior", 1}, {"modCriticalRate", 1}, {"modRange", 1}}), plain, true},
        Case{"against others", Bonuses({}, {{"Undead", 0.2f}}), Bonuses({}, {{"Vermin", 0.2f}}), false},
        Case{"against more",   Bonuses({}, {{"Undead", 0.2f}}), Bonuses({}, {{"Undead", 0.3f}}), false},
        Case{"against nobody", Bonuses({}, {{"Undead", 0.2f}}), plain, true},
        Case{"another spell",  spell, plain, false},
    }) {
        SCOPED_TRACE(c.when);
        EXPECT_EQ(c.a->CompareToThis(*c.b), c.areAlike);
        EXPECT_EQ(c.b->CompareToThis(*c.a), c.areAlike);
    }
}

TEST(Bonuses, GrowTogether) {
    const Ref<Block> block = Bonuses({{"modSTR", 2}, {"modHealthRegen", 1}, {"modResistFire", 10}, {"modResistAllElements", 1}, {"modCriticalRate", 0.05f}},
                                     {{"Undead", 0.2f}, {"Slime", 0}});
    // Adds to what is there and leaves a zero at zero, as modAGI and the Slime entry show. modSTR
    // gains 1, modHealthRegen 2, modResistFire 5 and the Undead multiplier a half, from 0.2 to
    // 0.7. modCriticalRate doesn't grow.
    block->AmplifyEnchantment(1);
    EXPECT_EQ(block->modSTR, 3);
    EXPECT_EQ(block->modHealthRegen, 3) << "twice";
    EXPECT_EQ(block->modResistFire, 15);
    EXPECT_EQ(block->modResistAllElements, 2);
    EXPECT_EQ(block->modCriticalRate, 0.05f);
    EXPECT_EQ(block->modAGI, 0);
    EXPECT_FLOAT_EQ(block->modMonsterTypeMult[0], 0.7f);
    EXPECT_EQ(block->modMonsterTypeMult[1], 0);

    // The roll must be set before MakeSuperior takes it. 2.5 is rounded to 2 before it is added,
    // so a strength of 3 becomes 5, where rounding 5.5 would give 6; modHealthRegen gains 2 twice
    // and goes from 3 to 7. Unlike before, the Slime entry rises from zero.
    Random::Next({2.5});
    block->MakeSuperior(2);
    EXPECT_TRUE(block->superior);
    EXPECT_EQ(block->modSTR, 5) << "halves go to the even";
    EXPECT_EQ(block->modHealthRegen, 7);
    EXPECT_EQ(block->modResistFire, 17);
    EXPECT_EQ(block->modMonsterTypeMult[1], 0.2f);
}

TEST(Bonuses, BecomeKnownToThoseWhoSurvive) {
    Game game;
    SkillBase& survival = *game.AddHero("Kara").skillsHolder->mySkills[7];
    game.party.allCharacterStats[0]->totalMND = 10;
    AttributeNames names;
    names.attributeDifficult = 4;
    // The order matters, for one object goes through all three: level 3 falls short of the
    // difficulty of 4, level 4 meets it, and at level 1 the attribute is still known, since
    // knowledge once gained isn't taken back.
    for (const auto& [level, isKnown] : {std::pair{3.f, false}, {4.f, true}, {1.f, true}}) {
        survival.skill_Lvl = level;
        names.EvaluateKnowledge();
        EXPECT_EQ(names.attributeKnown, isKnown) << level;
    }
}

TEST(Bonuses, AreDescribedLineByLine) {
    using enum ItemBase::ItemType;
    struct Case { const char* when; ItemBase::ItemType type; Numbers numbers; const char* text; };
    // Some numbers are percents already and others are fractions: modResistFire 15 reads 15%,
    // modCollateral 0.25 reads 25%. Lines come in the method's own order, so Summoning stands
    // above Transmutation though it was given second.
    for (const Case& c : {
        Case{"nothing", Ring, {}, ""},
        Case{"an enchantment", Ring, {{"enchantment", 1}, {"modSTR", 2}, {"modResistFire", 15}},
             "\n<color=#D76EFF>Enchantments:</color>\n\n<color=#FCDF86>STR:</color>    2\nResist Fire:    15%"},
        Case{"one that waits for its moon", Ring, {{"enchantment", 1}, {"gammon", 1}, {"modResistFire", 15}}, "\nResist Fire:    15%"},
        Case{"one that stays", Ring, {{"cannotStrip", 1}, {"modSTR", -1}}, "<color=#FAC960>\n<color=#FCDF86>STR:</color>    1</color>"},
        Case{"quality of a weapon", Weapon, {{"modHoned", 2}}, "\nMIN Dmg Bonus: 2"},
        Case{"quality of a shield", Shield, {{"modHoned", 2}}, ""},
        Case{"elements of a weapon", Weapon, {{"modFireDamage", 3}}, "\n<color=#FF5800>Fire Weapon Damage: 3</color>"},
        Case{"elements of an orb", Orb, {{"modFireDamage", 3}}, "\n<color=#FF5800>Fire Spell Damage: 3</color>"},
        Case{"some armour", Weapon, {{"modIgnoreArmor", 5}}, "\nIgnore Armor:    5"},
        Case{"all armour", Weapon, {{"modIgnoreArmor", 9999}}, "\nIgnore All Armor"},
        Case{"fractions", Weapon, {{"modCollateral", 0.25f}, {"modCriticalRate", 0.25f}}, "\nCollateral Damage:    25%\nCritical Rate:    25%"},
        Case{"pushes only away", Weapon, {{"modKnockback", -1}}, ""},
        Case{"schools of magic", Ring, {{"modTransmutationMagic", 2}, {"modSummoningMagic", 1}},
             "\n<color=#85ACFF>Summoning Magic:</color>    \n   +1\n   Monster Health Bonus"
             "\n<color=#85ACFF>Transmutation Magic:</color>    \n   +2 Memorize All\n   +2 Spell Duration"},
        Case{"skills and finds", Ring, {{"modVoidMark", 1}, {"modBrew", 1}, {"modLearnChance", 2.5f}, {"modItemMultiplier", 0.1f}},
             "\nVoid Mark:    1\n        Takes Damage on Hit\nCraft    1\nLearn Faster:    2.5%\nItem Benefit Increase: +10%"},
    }) {
        SCOPED_TRACE(c.when);
        Game game;
        const Ref<ItemBase> item = Make(c.type, Bonuses(c.numbers));
        // The item decides the wording: modFireDamage is told as weapon damage on a weapon and
        // spell damage on an orb, and modHoned is told for a weapon but not for a shield.
        EXPECT_EQ(item->itemAttributeModifiers[0]->CheckForBonuses(item), c.text);
    }
}

TEST(Bonuses, DescribeFoesAndSpells) {
    Game game;
    const Ref<SpellBase> shock = New<SpellBase>();
    shock->skillName = "SmallShock";
    shock->skill_Text = "Small Shock";
    // The block names the spell by skillName but the text shows skill_Text, so the spell must be
    // on record before the block is described.
    game.Serve(game.database.defaultSkillsHolder).mySpells.Add(shock);
    const Ref<Block> block = Bonuses({{"modHoned", 2}, {"modKnockback", 1}}, {{"Undead", 0.2f}, {"", 1}, {"Slime", -0.1f}});
    block->modExtraSpell = "SmallShock";
    // With no item to ask, modHoned isn't told. The foe with an empty name is passed over, though
    // it has a multiplier.
    EXPECT_EQ(block->CheckForBonuses(nullptr), "\n+20% damage <color=#86C0FF>vs</color> Undead\n-10% damage <color=#86C0FF>vs</color> Slime"
                                               "\n<color=#BFA3FF>Spell:</color>    +1 Small Shock\nKnockback");
}

TEST(Bonuses, NoteWhatTheyListed) {
    Game game;
    const Ref<Block> first = Bonuses({{"enchantment", 1}, {"modSTR", -3}, {"modFear", 1}, {"modBrew", 2}, {"modResistAllElements", 5}});
    const Ref<Block> second = Bonuses({{"enchantment", 1}, {"modSTR", 1}});
    const Ref<ItemBase> tonic = Make(ItemBase::ItemType::Potion, first);
    tonic->itemAttributeModifiers.Add(second);
    // Describes the block twice to show that its notes aren't doubled: three entries remain, and
    // the indexes below rely on them.
    for (int time = 0; time < 2; ++time) first->CheckForBonuses(tonic);
    ASSERT_EQ(first->attributesModifiedSoFar.Count(), 3);
    EXPECT_EQ(first->attributesModifiedSoFar[0], "modResistAllElements");
    EXPECT_EQ(first->attributesModifiedSoFar[2], "modSTR");
    EXPECT_EQ(first->attributeValuesModifiedSoFar[2], -3);

    // The tonic's first block is enchanted too and carries the heading, so the second leaves it
    // out.
    EXPECT_EQ(second->CheckForBonuses(tonic).find("Enchantments"), std::string::npos) << "one heading for all";
    EXPECT_NE(second->CheckForBonuses(nullptr).find("Enchantments"), std::string::npos) << "on its own it has one";
}

} // namespace
