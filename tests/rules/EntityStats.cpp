/*
 * Checks how EntityStats turns attributes, worn things, effects and traits into totals, and how
 * the character sheet shows where they come from. Wear swaps the thing at one place of
 * equipmentHolder and Suffer hangs an effect on Kara; both then call CalculateEquipmentBonuses,
 * and a test that edits an item or effect by hand has to call it itself. ExpectValues reads the
 * outcome by field name. Several tests calculate twice, because a total must be built afresh and
 * not grow on the last one. OpenSheet adds the boxes and slots that the icons need.
 */
#include "combat/FeatController.h"
#include "combat/TraitHolder.h"
#include "combat/WeaponController.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "combat/TraitFamily.h"
#include "tests/Game.h"
#include "ui/Bag.h"
#include "ui/TooltipController.h"

using Place = EntityStats::Place;

// A hero of ordinary gifts, and what she wears.
struct Wardrobe : Game {
    EntityStats& kara = AddHero("Kara");

    using Fill = std::function<void(ItemAttributeModifier&)>;
    static Ref<ItemBase> Make(const std::string& name, const Fill& fill) {
        const Ref<ItemBase> item = Item(name, name + "_1-1");
        item->itemAttributeModifiers = {New<ItemAttributeModifier>()};
        fill(*item->itemAttributeModifiers[0]);
        return item;
    }
    void Wear(int place, const Ref<ItemBase>& item) {
        // A child's index is its place, so the old thing must be gone at once and the new one
        // moved to the same index. A delayed removal would leave both there while
        // AssignWearableItems looks.
        kara.equipmentHolder->Child(place)->DestroyNow();
        Thing(item, kara.equipmentHolder)->SetSiblingIndex(place);
        kara.AssignWearableItems();
        kara.CalculateEquipmentBonuses();
    }
    // An empty place holds blank_item, so that the places after it keep their index.
    void TakeOff(int place) { Wear(place, Item("", "blank_item")); }

    // Neither Created nor Initiate is called here, yet the numbers count at the recalculation. A
    // test can change the returned effect's SB and calculate again to get new totals.
    StatChange& Suffer(const std::function<void(StatChangeBase&)>& fill) {
        StatChange& effect = *kara.object.Add<StatChange>();
        fill(*effect.SB);
        kara.CalculateEquipmentBonuses();
        return effect;
    }
};

struct Value { const char* name; float value; };
static void ExpectValues(const EntityStats& stats, const std::vector<Value>& values) {
    for (const Value& expected : values) EXPECT_EQ(GetNumber(stats, expected.name).value(), expected.value) << expected.name;
}

// ---- Strength carries the armour

TEST(EntityStats, ARingCarriesTheArmor) {
    Wardrobe game;
    EntityStats& kara = game.kara;
    kara.LVL = 4;
    kara.STR = 12;
    const Ref<ItemBase> ring = game.Make("ring", [](auto& block) { block.modSTR = 3; block.modResistAllElements = 10; });
    const Ref<ItemBase> armor = game.Make("armor", [](auto& block) { block.modDefense = 2; });
    armor->armorRating = 3;
    armor->strReq = 14;
    // 12 + 3 = 15 carries armour that asks for 14. Life fits 4 levels of 22: half of 15 is 7.5,
    // plus 10 resilience and 5, rounded to the even number. Without the ring, half of 12 leads to
    // 21 and so 84, and the armour's rating and defence fall away.
    const std::vector<Value> with = {{"totalSTR", 15}, {"maxHP", 88}, {"armorRating", 3}, {"defense", 3}, {"resistFire", 10}, {"resistPhysical", 12}, {"toHit", 14}};
    const std::vector<Value> without = {{"totalSTR", 12}, {"maxHP", 84}, {"armorRating", 0}, {"defense", 1}, {"resistFire", 0}, {"resistPhysical", 11}, {"toHit", 14}};

    game.Wear(Place::Finger, ring);
    game.Wear(Place::Chest, armor);
    ExpectValues(kara, with);
    game.TakeOff(Place::Finger);
    EXPECT_TRUE(armor->unableToUse);
    ExpectValues(kara, without);
    game.Wear(Place::Finger, ring);
    EXPECT_FALSE(armor->unableToUse);
    ExpectValues(kara, with);

    // In the menu the armour is not refused: 12 falls short of 14, yet it keeps counting.
    game.scene.inMenu = true;
    game.TakeOff(Place::Finger);
    EXPECT_FALSE(armor->unableToUse);
    ExpectValues(kara, {{"totalSTR", 12}, {"armorRating", 3}, {"defense", 3}});
}

// Without the belt she is strong enough for it; with it she is not.
TEST(EntityStats, WhatWeakensItsBearerIsDroppedOnce) {
    Wardrobe game;
    const Ref<ItemBase> belt = game.Make("belt", [](auto& block) { block.modSTR = -3; block.modDefense = 5; });
    belt->strReq = 9;
    // 10 - 3 = 7 is below the 9 asked for, so the belt is refused. Without it she has 10, which
    // would be enough, but it must not be let in again on that account. The second round starts
    // with the refusal already marked and must end the same.
    for (int i = 0; i < 2; ++i) {
        game.Wear(Place::Waist, belt);
        EXPECT_TRUE(belt->unableToUse);
        ExpectValues(game.kara, {{"totalSTR", 10}, {"defense", 1}});
    }
    // Lowers the demand to 9 - 2 = 7, just what she has with the belt on, so being equal is
    // enough.
    belt->strReqMod = 2;
    game.kara.CalculateEquipmentBonuses();
    EXPECT_FALSE(belt->unableToUse);
    ExpectValues(game.kara, {{"totalSTR", 7}, {"defense", 6}});
}

// ---- Sets

TEST(EntityStats, ThreePiecesMakeASet) {
    Wardrobe game;
    const Ref<ItemAttributeModifier> bonus = New<ItemAttributeModifier>();
    bonus->setName = "Wolf";
    bonus->modSTR = 2;
    game.variables.setAttributes = {bonus};
    // The text may name several sets with a slash between them, and Any joins a set that is
    // complete.
    const auto piece = [&](const char* name, const char* sets) {
        const Ref<ItemBase> item = game.Make(name, [](auto&) {});
        item->setName = sets;
        return item;
    };
    const Ref<ItemBase> cap = piece("cap", "Wolf"), gloves = piece("gloves", "Bear/Wolf"), boots = piece("boots", "Wolf"), charm = piece("charm", "Any");
    game.Wear(Place::Head, cap);
    game.Wear(Place::Hands, gloves);
    EXPECT_EQ(game.kara.totalSTR, 10);
    game.Wear(Place::Feet, boots);
    // The bonus of 2 comes once for each piece: three pieces give 10 + 6, and the charm below
    // makes it 18.
    EXPECT_EQ(game.kara.totalSTR, 16);
    game.Wear(Place::Trinket, charm);
    EXPECT_EQ(game.kara.totalSTR, 18);
    game.kara.CalculateEquipmentBonuses();
    EXPECT_EQ(game.kara.totalSTR, 18);

    game.TakeOff(Place::Feet);
    // Cap and gloves are left with the charm, and the charm does not count as the missing third
    // piece.
    EXPECT_EQ(game.kara.totalSTR, 10);
    // No set bonus may stay behind in an item's own list, not even in the boots, which were taken
    // off while the set was complete.
    for (const Ref<ItemBase>& item : {cap, gloves, boots, charm}) EXPECT_EQ(item->itemAttributeModifiers.Count(), 1) << item->identifiedName;
}

// ---- What counts, and when

TEST(EntityStats, SomeBonusesHaveConditions) {
    Wardrobe game;
    DayNightController& clock = game.Serve(game.tracker.dayNightController);
    for (int i = 0; i < 4; ++i) {
        clock.rotationControllers.Add(game.Add<RotationController>());
        clock.rotationControllers[i]->risen = false;
    }
    const Ref<ItemBase> cloak = game.Make("cloak", [](auto& block) { block.modSTR = 2; block.modStealth = 3; block.modRange = 1; });
    cloak->armorRating = 1;
    cloak->armorBoost = 1;
    ItemAttributeModifier& block = *cloak->itemAttributeModifiers[0];
    game.Wear(Place::Back, cloak);
    ExpectValues(game.kara, {{"totalSTR", 12}, {"armorRating", 2}, {"modRange", 1}});
    EXPECT_EQ(game.kara.skillsHolder->mySkills[11]->outsideEnhancement, 3);

    // The flags pile up: an earlier moon is still demanded but has risen by then, so in each round
    // only the new one is missing. The dial is the moon's index in rotationControllers; these
    // three leave index 0 alone.
    for (const auto& [moon, dial] : {std::pair(&ItemAttributeModifier::tethrys, 1), std::pair(&ItemAttributeModifier::gammon, 2), std::pair(&ItemAttributeModifier::miala, 3)}) {
        block.*moon = true;
        game.kara.CalculateEquipmentBonuses();
        // The rating, 1 + 1, belongs to the item and not to the block, so it counts whatever the
        // moons do.
        ExpectValues(game.kara, {{"totalSTR", 10}, {"armorRating", 2}});
        clock.rotationControllers[dial]->risen = true;
        game.kara.CalculateEquipmentBonuses();
        ExpectValues(game.kara, {{"totalSTR", 12}});
    }
    cloak->needsIdentification = true;
    game.kara.CalculateEquipmentBonuses();
    ExpectValues(game.kara, {{"totalSTR", 10}, {"armorRating", 2}, {"modRange", 0}});
    EXPECT_EQ(game.kara.skillsHolder->mySkills[11]->outsideEnhancement, 0);
}

TEST(EntityStats, AQuiverNeedsABow) {
    Wardrobe game;
    const Ref<ItemBase> quiver = game.Make("quiver", [](auto& block) { block.modRange = 2; }), bow = game.Make("bow", [](auto& block) { block.modRange = 1; });
    quiver->m_ItemType = ItemBase::ItemType::Quiver;
    game.Wear(Place::Shield, quiver);
    EXPECT_EQ(game.kara.modRange, 0);
    bow->m_WeaponClass = ItemBase::WeaponClass::Bow;
    game.Wear(Place::Weapon, bow);
    EXPECT_EQ(game.kara.modRange, 3);
}

TEST(EntityStats, WeaponsAskForTheirSkill) {
    struct Case { const char* when; ItemBase::WeaponType type; bool usesBothHands; const char* skill; float toHit, defense; };
    using Type = ItemBase::WeaponType;
    // Without a weapon skill toHit is 11. Skill 4 makes it 15, skill 5 makes it 16, and claws use
    // skill 2 and give 13. A one-handed weapon with usingTwoHanded set loses one point of toHit
    // and one of defense.
    for (const Case& c : {
        Case{"one hand",            Type::OneHanded, false, "OneHandedWeapons",  15, 1},
        Case{"the other one helps", Type::OneHanded, true,  "OneHandedWeapons",  14, 0},
        Case{"two hands",           Type::TwoHanded, true,  "TwoHandedWeapons",  16, 1},
        Case{"claws",               Type::Claws,     false, "HandToHandWeapons", 13, 1},
    }) {
        SCOPED_TRACE(c.when);
        Wardrobe game;
        const List<Ref<SkillBase>>& skills = game.kara.skillsHolder->mySkills;
        skills[0]->skill_Lvl = 2;
        skills[3]->skill_Lvl = 4;
        skills[4]->skill_Lvl = 5;
        const Ref<ItemBase> weapon = game.Make("weapon", [](auto& block) { block.modMaxDamage = 3; });
        weapon->m_WeaponType = c.type;
        weapon->usingTwoHanded = c.usesBothHands;
        // Put in place by hand and not through Wear, which would calculate before the
        // WeaponController is there to receive the damage bonus.
        game.kara.Worn(Place::Weapon) = game.Thing(weapon, game.kara.equipmentHolder);
        const WeaponController& held = *game.kara._ItemWeapon->Add<WeaponController>();
        game.kara.CalculateEquipmentBonuses();
        EXPECT_EQ(game.kara.weaponType, c.skill);
        ExpectValues(game.kara, {{"toHit", c.toHit}, {"defense", c.defense}});
        EXPECT_EQ(held.modMaxDamage, 3);
        game.TakeOff(Place::Weapon);
        // The name of the last skill stays after the weapon is gone, but its level no longer
        // counts.
        EXPECT_EQ(game.kara.weaponType, c.skill);
        ExpectValues(game.kara, {{"weaponSkill", 0}, {"toHit", 11}});
    }
}

TEST(EntityStats, NecklacesResound) {
    Wardrobe game;
    for (const int place : {Place::Neck, Place::Finger, Place::Head, Place::Chest}) {
        const Ref<ItemBase> item = game.Make("thing", [](auto& block) { block.modResonance = 2; });
        item->m_MaterialType = place == Place::Chest ? ItemBase::MaterialType::Iron : ItemBase::MaterialType::Silver;
        game.Wear(place, item);
    }
    // Four things carry 2 each, but the sum is 4. Three of them are silver, so material alone does
    // not settle what counts.
    EXPECT_EQ(game.kara.resonance, 4);
}

TEST(EntityStats, EffectsCountToo) {
    Wardrobe game;
    StatChange& ward = game.Suffer([](auto& change) { change.modResistAllElements = 10; change.modResistSword = 5; change.modStealth = 4; change.stunned = 0.5f; });
    // Half a stun counts as a whole one, and resistance to swords does not spread to slashing.
    ExpectValues(game.kara, {{"resistFire", 10}, {"resistPoison", 10}, {"resistSword", 5}, {"resistSlashing", 0}, {"stunned", 1}, {"frozen", 0}});
    EXPECT_EQ(game.kara.skillsHolder->mySkills[11]->outsideEnhancement, 4);
    EXPECT_FALSE(game.kara.AssessChilled());
    ward.SB->effectName = "chilled_1-1";
    // Follows the effect's name without a recalculation. Being a boss overrides it, as the next
    // check shows.
    EXPECT_TRUE(game.kara.AssessChilled());
    game.kara.isBoss = true;
    EXPECT_FALSE(game.kara.AssessChilled());

    ward.SB->itemAttributeModifiers = {New<ItemAttributeModifier>()};
    ward.SB->itemAttributeModifiers[0]->modResistAllWeaponDamage = 7;
    ward.SB->stunned = 0;
    game.kara.CalculateEquipmentBonuses();
    ExpectValues(game.kara, {{"resistSlashing", 7}, {"resistBlunt", 7}, {"stunned", 0}});
}

// ---- What follows from the attributes

TEST(EntityStats, FollowFromAttributes) {
    Wardrobe game;
    game.kara.LVL = 3;
    game.kara.CalculateEquipmentBonuses();
    ExpectValues(game.kara, {{"maxHP", 60}, {"maxMP", 30}, {"hitPointLeveler", 20}, {"magicPointLeveler", 10}, {"willpower", 10}, {"reflex", 10},
        {"resistPhysical", 11}, {"resistFear", 11}, {"resistMagic", 11}, {"resistMind", 11}, {"resistAlteration", 11}, {"initiative", 10}, {"movementRate", 3},
        {"toHit", 13}, {"dodge", 3}, {"defense", 1}, {"resistSlashing", 0}, {"resistFire", 0}, {"resistHoly", 100}, {"resistEvil", 0}});

    game.kara.skillsHolder->mySkills[2]->skill_Lvl = 6;
    game.Suffer([](auto& change) { change.modRES = 4; change.modSTR = -20; change.modResistSlashing = change.modResistStaff = 5; change.modDefense = 2; });
    // 10 - 20 would be -10, but strength stops at 1. Half of that with 14 resilience and 5 makes
    // 19.5, which goes to 20. Dodge is the earlier 3 plus the skill level of 6.
    ExpectValues(game.kara, {{"totalSTR", 1}, {"hitPointLeveler", 20}, {"reflex", 12}, {"dodge", 9}, {"resistSlashing", 9}, {"resistStaff", 5}, {"defense", 3}});
    game.kara.RecalculateStats(game.kara.skillsHolder->mySkills);
    ExpectValues(game.kara, {{"defense", 3}});
}

TEST(EntityStats, HalvesGoToTheEvenNeighbour) {
    // The life fits half the strength plus resilience plus 5: 15 and 10 give 22.5 and so 22, 17
    // and 10 give 23.5 and so 24. Rounding halves up would give 23 in the first case.
    for (const auto& [strength, resilience, life] : {std::tuple(15, 10, 22), std::tuple(17, 10, 24), std::tuple(15, 11, 24), std::tuple(1, 1, 6)}) {
        Wardrobe game;
        game.kara.STR = float(strength);
        game.kara.RES = float(resilience);
        game.kara.CalculateEquipmentBonuses();
        EXPECT_EQ(game.kara.maxHP, life) << strength << ", " << resilience;
    }
}

TEST(EntityStats, LifeMayExceedItsMaximumAndManaMayNot) {
    Wardrobe game;
    game.kara.hitPoints = game.kara.manaPoints = 500;
    game.Suffer([](auto& change) { change.modMaxMP = 5; change.modHitPoints = 7; });
    // The effect's life is added on top, 500 + 7, and not cut to the maximum of 20. Mana is cut to
    // its maximum, 10 + 5.
    ExpectValues(game.kara, {{"totalMaxHP", 20}, {"hitPoints", 500}, {"totalHitPoints", 507}, {"totalMaxMP", 15}, {"manaPoints", 15}});
    game.kara.hitPoints = game.kara.manaPoints = -3;
    game.kara.CalculateEquipmentBonuses();
    ExpectValues(game.kara, {{"hitPoints", 0}, {"manaPoints", 0}});
}

TEST(EntityStats, BonusesMoveTheCapsOfWhatIsKnown) {
    Wardrobe game;
    const auto learn = [](const auto& list, auto record, int cap) {
        record->skillName = "Spark";
        record->cappedLevel = cap;
        record->max_Level = 10;
        record->skill_Lvl = 9;
        list.Add(record);
        return record;
    };
    const Ref<AbilityBase> ability = learn(game.kara.skillsHolder->myAbilities, New<AbilityBase>(), 9);
    const Ref<SpellBase> spell = learn(game.kara.skillsHolder->mySpells, New<SpellBase>(), 9);
    const Ref<ItemBase> crown = game.Make("crown", [](auto& block) { block.modMaxAbilityLvl = block.modMaxSpellLvl = 2; });
    game.Wear(Place::Head, crown);
    // 9 + 2 goes past max_Level, which is 10 and does not limit a cap raised by a bonus.
    EXPECT_EQ(ability->cappedLevel, 11);
    EXPECT_EQ(spell->cappedLevel, 11);
    game.kara.CalculateEquipmentBonuses();
    EXPECT_EQ(ability->cappedLevel, 11);
    game.TakeOff(Place::Head);
    EXPECT_EQ(ability->cappedLevel, 9);

    // A thing that lends the very spell lifts a cap that is reached.
    game.Wear(Place::Hands, game.Make("gloves", [](auto& block) { block.modExtraSpell = "Spark"; }));
    EXPECT_EQ(spell->bonusLevels, 1);
    // The crown is off, so the cap was 9 again, and the lent level makes it 10.
    EXPECT_EQ(spell->cappedLevel, 10);
}

namespace {
// A trait that changes a number and has the rest follow from it.
struct ThickSkin : TraitFamily {
    DESCRIBED(ThickSkin, TraitFamily)
    void Harden() {
        EntityStats& stats = *Get<EntityStats>();
        stats.armorRating = 4;
        stats.RecalculateStats(stats.skillsHolder->mySkills);
    }
};
// Makes Harden known by name, which is how invokeFunction reaches it.
DESCRIBE(ThickSkin, Harden);
}

TEST(EntityStats, TraitsHaveTheLastWord) {
    Wardrobe game;
    FeatController& feats = *game.kara.object.Add<FeatController>();
    game.kara.entityController->combatController->featController = feats;
    game.kara.object.Add<ThickSkin>();
    // The record names the function and the moment to call it; the ThickSkin component on Kara's
    // object supplies the function.
    feats.allTraits.Add(New<TraitBase>());
    feats.allTraits[0]->invokeFunction = "Harden";
    feats.allTraits[0]->m_ImplimentTime = TraitBase::ImplimentTime::afterStatCalc;
    game.Suffer([](auto& change) { change.modDefense = 2; change.modArmorRating = 1; });
    // Harden sets the rating to 4 and the effect's 1 still comes on top. Defence is 1 + 2: the
    // recalculation that Harden starts does not add the effect twice.
    ExpectValues(game.kara, {{"armorRating", 5}, {"defense", 3}});
}

// ---- Icons on the character sheet

struct OpenSheet : Wardrobe {
    Object& strength = Box(ui.Bags().characterSTRBoxText);
    Object& life = Box(ui.Bags().characterHPBoxText);

    OpenSheet() {
        for (auto box : {&Bag::characterAGIBoxText, &Bag::characterTotalDefenseBoxText, &Bag::characterDodgeBoxText}) Box(ui.Bags().*box);
        for (int i = 0; i < Place::count; ++i) ui.Bags().bodySlots.Add(Add<Image>("slot " + std::to_string(i)));
        ui.displayInventory = ui.showingStats = true;
        ui.canvasScale = 2;
        settings.dpiValue = 0.5f;
        database.defaultSkillsHolder = Add<SkillsHolder>();
        database.traitHolder = Add<TraitHolder>();
    }
    // Prepares one number of the sheet: the label goes into the Bag's field, and an object below
    // it, listed in allIconPositions, receives the icons.
    Object& Box(Handle<TextGraphic>& place) {
        place = Add<RichLabel>("box");
        const Handle<Object> holder = Object::Make("icons", place->object);
        ui.Bags().allIconPositions.Add(holder);
        return *holder;
    }
    static std::string Note(const Object& icons, int index) { return icons.Child(index)->Get<TooltipController>()->tooltipNote; }
};

TEST(EntityStats, ShowsWhereBonusesComeFrom) {
    OpenSheet game;
    const auto wear = [&](int place, const char* name, ItemBase::ItemType type, float strength, bool enchanted = false) {
        const Ref<ItemBase> item = game.Make(name, [&](auto& block) { block.modSTR = strength; block.enchantment = enchanted; });
        item->m_ItemType = type;
        game.Wear(place, item);
    };
    wear(Place::Head, "Helmet", ItemBase::ItemType::Armor, 2);
    wear(Place::Chest, "Mail", ItemBase::ItemType::Armor, -2.5f);
    wear(Place::Finger, "Ring", ItemBase::ItemType::Ring, 1, true);
    // Three things but two icons, because the two of type Armor share one and are listed together
    // in its note.
    ASSERT_EQ(game.strength.ChildCount(), 2);
    EXPECT_EQ(game.strength.Child(0)->name, "UI_buff_armor_1-1");
    EXPECT_EQ(game.Note(game.strength, 0), "<color=#FFFFFF>Helmet</color>: +2\n<color=#FFFFFF>Mail</color>: +2");
    EXPECT_EQ(game.Note(game.strength, 1), "<color=#FFE017>Ring</color>: +1");
    EXPECT_EQ(game.strength.Child(1)->Position().x - game.strength.Child(0)->Position().x, 20);
    EXPECT_EQ(game.strength.Child(1)->Get<TooltipController>()->highlighterReference[0]->name, "slot 11");

    StatChange& blessing = game.Suffer([](auto& change) {
        change.statChangeTitle = "Blessing";
        change.statModType = "buff_effect_1-1";
        change.statTimer = 4;
        change.modHitPoints = change.modMaxHP = 5;
    });
    blessing.caster = game.kara.object;
    game.kara.heroBase->renamedName = "Lanna";
    game.kara.CalculateEquipmentBonuses();
    ASSERT_EQ(game.life.ChildCount(), 2);
    EXPECT_EQ(game.Note(game.life, 1), "<color=#FFE017>Blessing</color>: +5\nCast by: Lanna\nRounds Left: 4");

    game.ui.showingStats = false;
    game.kara.CalculateEquipmentBonuses();
    // Recalculating with the stats hidden clears the old icons and makes no new ones.
    EXPECT_EQ(game.life.ChildCount() + game.strength.ChildCount(), 0);
}

TEST(EntityStats, ASheetWithoutABoxCostsAPictureAndNoNumber) {
    OpenSheet game;
    const Ref<ItemBase> robe = game.Make("Robe", [](auto& block) { block.modResistFire = 5; block.modSTR = 2; });
    robe->armorRating = 7;
    game.Wear(Place::Chest, robe);
    // Makes sure the premise holds: there is no box for fire resistance. The calculation has to
    // run on regardless, to the numbers and the strength icon below.
    EXPECT_FALSE(game.ui.Bags().characterResistFireBoxText);
    EXPECT_EQ(game.kara.armorRating, 7);
    EXPECT_EQ(game.kara.totalSTR, game.kara.STR + 2);
    EXPECT_EQ(game.strength.ChildCount(), 1);
}
