/*
 * Checks a blow from the throw to its aftermath: hit or miss, damage and resistances, shields,
 * position, skills and messages. Strike names attacker and defender, lines up the random numbers,
 * runs AttemptToHit and returns what the rat's total has lost. The numbers are taken in a fixed
 * order, so each setting that causes a further throw, such as fire damage or a stab from behind,
 * needs its draw at the right place in the list.
 */
#include "tests/Battle.h"
#include "core/AbilityBase.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

namespace {

using Weapon = ItemBase::WeaponType;

// Kara strikes a rat that has no armour. She throws 5 to 11, or 10 after a walk, against 0 or 1.
struct Hits : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {1, 0});
    CombatCalculator& hits = battle.calculator;
    ItemBase* sword = &battle.Arm(kara, 5, 5);

    Hits() {
        battle.BeginTurn(kara);
        rat.defense = 0;
        // Enough to outlast a test's blows: the rows of the longest table add up to 85.
        rat.hitPoints = rat.totalHitPoints = 100;
    }
    // Draws: her throw, its dodge, luck; then 6 or 7 for the weapon, 1 to 100 for a critical blow.
    float Strike(std::initializer_list<double> draws = {10, 0, 0, 6, 100}, float override = 0) {
        hits.attackers = {kara.object};
        hits.defenders = {rat.object};
        const float before = rat.totalHitPoints;
        Random::Next(draws);
        hits.AttemptToHit(nullptr, true, true, override, false);
        // A number left over would become the first throw of the next strike and shift all that
        // follow, so it is caught here.
        EXPECT_EQ(Random::DrawsLeft(), 0);
        return before - rat.totalHitPoints;
    }
};

}

TEST_F(Hits, WeaponsHurtByTheirKindAndWeight) {
    struct Case { const char* when; float damage; std::function<void(EntityStats&, EntityStats&, ItemBase&)> set; double lastDraw = 100; };
    for (const Case& c : {
        Case{"plainly", 6, [](auto&, auto&, auto&) {}},
        Case{"after a walk", 5, [](auto& kara, auto&, auto&) { Battle::Fighter(kara).hasMoved = true; }},
        Case{"strong arms", 12, [](auto& kara, auto&, auto&) { kara.totalSTR = 20; }},
        Case{"with both hands", 16, [](auto& kara, auto&, auto& sword) { sword.usingTwoHanded = true; kara.totalSTR = 20; }},
        Case{"half resisted", 3, [](auto&, auto& rat, auto&) { rat.resistSlashing = 50; }},
        Case{"the wrong resistance", 6, [](auto&, auto& rat, auto&) { rat.resistBlunt = 50; }},
        Case{"a thick hide", 3, [](auto&, auto& rat, auto&) { rat.resistPhysicalDamage = 50; }},
        Case{"hardened against swords", 2, [](auto&, auto& rat, auto& sword) { sword.m_WeaponClass = ItemBase::WeaponClass::Sword; rat.resistSword = 70; }},
        Case{"armour", 2, [](auto&, auto& rat, auto&) { rat.armorRating = 4; }},
        Case{"a critical blow", 12, [](auto&, auto&, auto& sword) { sword.criticalChance = 0.5f; }, 50},
        Case{"not quite a critical blow", 6, [](auto&, auto&, auto& sword) { sword.criticalChance = 0.5f; }, 51},
        Case{"too heavy", 4, [](auto&, auto&, auto& sword) { sword.strReq = sword.strReqTwoHanded = 13; }},
        Case{"a toy", 0, [](auto&, auto&, auto& sword) { sword.noDamage = true; }},
        Case{"marked by the void", 8, [](auto&, auto& rat, auto&) { rat.modVoidMark = 2; }},
    }) {
        SCOPED_TRACE(c.when);
        // Working out the bonuses afresh takes back what the row before did to strength and
        // resistances. The defense is set to 0 after that, not before, so that the calculation
        // cannot give it back.
        kara.CalculateEquipmentBonuses();
        rat.CalculateEquipmentBonuses();
        rat.defense = 0;
        Battle::Fighter(kara).hasMoved = false;
        ItemBase& fresh = battle.Arm(kara, 5, 5);
        c.set(kara, rat, fresh);
        EXPECT_EQ(Strike({10, 0, 0, Battle::Fighter(kara).hasMoved ? 5. : 6., c.lastDraw}), c.damage);
    }
}

TEST_F(Hits, ElementsAreThrownAndResisted) {
    const Ref<ItemAttributeModifier> flames = New<ItemAttributeModifier>();
    flames->modFireDamage = 3;
    flames->modPiercingDamage = 1;
    sword->itemAttributeModifiers.Add(flames);
    rat.resistFire = 50;
    // The 4 ahead of the critical throw is for the fire, and half of it is resisted. The piercing
    // point is added without a throw.
    EXPECT_EQ(Strike({10, 0, 0, 6, 4, 100}), 6 + 1 + 2);
    EXPECT_EQ(hits.predominateDamageType, 3);
    for (const char* kind : {"Fire", "Slashing", "Piercing"}) EXPECT_TRUE(Battle::Fighter(rat).lastDamageType.Contains(kind));
    rat.resistFire = 150;
    // Resistance above 100 turns the sign: 4 less 150 in 100 of it is -2.
    EXPECT_EQ(Strike({10, 0, 0, 6, 4, 100}), 6 + 1 - 2) << "it heals a little";
}

// As for spells: slimes do not catch fire.
TEST_F(Hits, FlamesAndFrostSpareTheImmune) {
    using Kind = ItemBase::SecondaryDamageType;
    struct Case { Kind kind; float ItemBase::*chance; bool EntityStats::*immune; const char* effect; };
    for (const Case& c : {Case{Kind::Fire, &ItemBase::chanceToBurn, &EntityStats::cannotBeEngulfed, "OnFire"}, {Kind::Ice, &ItemBase::chanceToChill, &EntityStats::cannotBeChilled, "Chilled"}})
        for (const bool isImmune : {false, true}) {
            SCOPED_TRACE(std::string(c.effect) + (isImmune ? ", immune" : ""));
            sword = &battle.Arm(kara, 5, 5);
            sword->m_SecondaryDamageType = c.kind;
            // Far above 100, so that the effect comes unless something prevents it.
            sword->*c.chance = 999;
            rat.*c.immune = isImmune;
            Strike();
            // The effect does not have to be there at once; these frames give it time to arrive.
            battle.Frames(10, 0.1f);
            EXPECT_EQ(rat.statChange.Count(), !isImmune);
            // Goes through a copy, since ending an effect may take it off the list that is being
            // walked. Ending it also keeps it out of the next row.
            for (const Handle<StatChange>& effect : rat.statChange.Copy()) {
                EXPECT_EQ(effect->SB->statChangeTitle, c.effect);
                effect->ReturnStatsToNormal();
            }
        }

    // The loop has left the rat immune to fire. That is taken back, so that the water alone can
    // keep the flames away.
    rat.cannotBeEngulfed = false;
    rat.entityController->inWater = true;
    sword->m_SecondaryDamageType = Kind::Fire;
    sword->chanceToBurn = 999;
    Strike();
    battle.Frames(10, 0.1f);
    EXPECT_TRUE(rat.statChange.IsEmpty()) << "water puts it out";
}

TEST_F(Hits, AFixedDamageIsStillParried) {
    rat.armorRating = 50;
    // The 7 replaces the weapon's 6, which is still drawn, and the armour of 50 takes nothing from
    // it.
    EXPECT_EQ(Strike({10, 0, 0, 6, 100}, 7), 7);

    StatChange& parry = *rat.object.Add<StatChange>();
    parry.caster = rat.object;
    parry.SB->modParry = 4;
    // The last four draws are one for each charge of the parry. Three of them succeed and take a
    // point each, 7 - 3 = 4; the one that fails is used up too.
    EXPECT_EQ(Strike({10, 0, 0, 6, 100, 1, 0, 1, 1}, 7), 4);
    battle.Frames();
    EXPECT_TRUE(rat.statChange.IsEmpty()) << "its charges are used up";
}

TEST_F(Hits, AManaShieldCostsWhoeverCastIt) {
    StatChange& shield = *rat.object.Add<StatChange>();
    shield.SB->modManaShield = 10;
    rat.manaPoints = rat.totalManaPoints = 8;
    shield.caster = rat.object;
    // The whole blow of 6 goes into the shield, and the rat pays one point of mana for each: 10 -
    // 6 = 4 and 8 - 6 = 2.
    EXPECT_EQ(Strike(), 0);
    EXPECT_EQ(shield.SB->modManaShield, 4);
    EXPECT_EQ(rat.manaPoints, 2);

    // For others it costs twice as much: 0, 2 and 4 points are there, 6 are not.
    shield.caster = kara.object;
    kara.manaPoints = kara.totalManaPoints = 5;
    // Three points are held off. The third is begun with 1 mana left, and the mana stops at 0
    // instead of going below.
    EXPECT_EQ(Strike(), 3);
    EXPECT_EQ(shield.SB->modManaShield, 1);
    EXPECT_EQ(kara.manaPoints, 0);
}

TEST_F(Hits, TheThrowDecides) {
    struct Case { const char* when; double blow, dodge, luck; bool isBlind, hits; };
    // Equal throws count as a hit. Luck can save a throw that is too low, and blindness spoils one
    // that would easily do.
    for (const Case& c : {
        Case{"just enough", 9, 9, 0, false, true},
        Case{"not enough",  8, 9, 0, false, false},
        Case{"lucky",       8, 9, 20, false, true},
        Case{"blind",       9, 1, 0, true, false},
    }) {
        SCOPED_TRACE(c.when);
        rat.dodge = 10;
        if (c.isBlind) {
            kara.object.Add<StatChange>()->SB->blind = 1;
            kara.CalculateEquipmentBonuses();
            ASSERT_TRUE(kara.blind);
        }
        // A miss ends the blow before the weapon and critical throws, so those numbers must not be
        // lined up.
        const float damage = c.hits ? Strike({c.blow, c.dodge, c.luck, 6, 100}) : Strike({c.blow, c.dodge, c.luck});
        EXPECT_EQ(damage, c.hits ? 6 : 0);
        // Blindness lasts for this one blow, even though it missed.
        EXPECT_FALSE(kara.blind);
    }
    // Misses are told as well as hits.
    EXPECT_EQ(battle.tracker.messageQueuer->logBook.Count(), 4);
}

TEST_F(Hits, HeroesKnowMonstersAndReachUpToStrongerOnes) {
    battle.cycler.loreBoostName.Add("");
    battle.cycler.loreBoostValue.Add(3);
    rat.LVL = 5;
    EXPECT_EQ(Strike({14, 0, 0, 6, 100}), 9);           // 12 and the 3 that she knows
    rat.dodge = 100;
    // 14 and the 4 levels make 18, which equals the dodge and so hits; against 19 it falls one
    // short.
    EXPECT_EQ(Strike({14, 18, 0, 6, 100}), 9);          // 4 levels help
    EXPECT_EQ(Strike({14, 19, 0}), 0);
}

TEST_F(Hits, NoDefenderIsForgotten) {
    EntityStats &safe = battle.AddEnemy("safe", {0, 1}), &bat = battle.AddEnemy("bat", {0, -1});
    bat.defense = 0;
    battle.abilities.protectedEntities.Add(safe.object);
    battle.cycler.deferredMagicLossAttack = 2;
    kara.manaPoints = kara.totalManaPoints = 10;
    hits.attackers = {kara.object};
    hits.defenders = {rat.object, safe.object, bat.object};
    // Five numbers for the rat and five for the bat. The protected one between them takes no draw
    // and must not end the round.
    Random::Next({10, 0, 0, 6, 100, 10, 0, 0, 7, 100});
    hits.AttemptToHit(nullptr, true, true, 0, false);
    EXPECT_EQ(rat.hitPoints, 94);
    EXPECT_EQ(safe.hitPoints, 20);
    EXPECT_EQ(bat.hitPoints, 13);
    // Two defenders were struck at 2 mana each; the protected one costs nothing.
    EXPECT_EQ(kara.manaPoints, 6) << "for each of them";
    EXPECT_EQ(hits.lastDamageDealt, 7);
    // The damage is done when the call returns, but the attack is finished only after some time
    // has passed, so whoever waits for it has to let frames go by.
    EXPECT_FALSE(hits.finished);
    battle.Frames(4, 0.2f);
    EXPECT_TRUE(hits.finished);
}

TEST_F(Hits, HeroesLearnFromTheirBlows) {
    // A real blow comes first, because the skill check works with the attacker and weapon that it
    // leaves behind.
    Strike();
    const List<Ref<SkillBase>>& skills = kara.skillsHolder->mySkills;
    // Counts the skills that have made progress and sets them back to 0, so that each call sees
    // just what is new since the last.
    const auto learned = [&] {
        int count = 0;
        for (const Ref<SkillBase>& skill : skills) if (std::exchange(skill->skill_Progress, 0.f) > 0) ++count;
        return count;
    };
    for (const Ref<SkillBase>& skill : skills) skill->skill_Lvl = 1;            // not even the worst throw fails
    hits.PerformWeaponSkillCheck();
    EXPECT_GT(skills[3]->skill_Progress, 0);                // OneHandedWeapons
    EXPECT_EQ(learned(), 1);
    sword->versatile = true;
    hits.PerformWeaponSkillCheck();
    // A versatile weapon trains three skills with one blow instead of one.
    EXPECT_EQ(learned(), 3);
    // Enemies learn nothing from the same check.
    hits.attacker = rat.object;
    hits.PerformWeaponSkillCheck();
    EXPECT_EQ(learned(), 0);
}

TEST_F(Hits, OneWithoutBodyDoesNotStopTheAttack) {
    const Handle<Object> stone = Object::Make("stone");
    hits.attackers = {kara.object};
    // The stone has no fighter and stands first. It should cost one logged error, and the rat
    // behind it is still struck with the fixed 5.
    hits.defenders = {stone, rat.object};
    Log::Collector log;
    hits.AttemptToHit(nullptr, true, true, 5, false);
    EXPECT_EQ(rat.hitPoints, 95);
    EXPECT_EQ(log.errors.size(), 1u);
    battle.Frames(10, 0.1f);
    EXPECT_TRUE(hits.finished);
}

// ---- Where they stand

TEST_F(Hits, FromTwoSidesAndFromBehind) {
    // The rat stays at (1, 0), so a friend flanks from the tile next to it that lies opposite
    // Kara. When mirrored the rat looks left, towards Kara at (0, 0); unmirrored it has its back
    // to her. A stab from behind also needs a fitting kind of damage: piercing will do, blunt will
    // not.
    struct Case { const char* when; Vec2 kara, friendly; bool isMirrored; ItemBase::DamageType kind; bool flanks, stabs; };
    using Kind = ItemBase::DamageType;
    for (const Case& c : {
        Case{"face to face",               {0, 0}, {0, 3},  true,  Kind::Slashing, false, false},
        Case{"between two",                {0, 0}, {2, 0},  true,  Kind::Slashing, true,  false},
        Case{"too far away",               {0, 0}, {3, 0},  true,  Kind::Slashing, false, false},
        Case{"beside each other",          {0, 0}, {0, 1},  true,  Kind::Slashing, false, false},
        Case{"from behind",                {0, 0}, {0, 3},  false, Kind::Piercing, false, true},
        Case{"with a club",                {0, 0}, {0, 3},  false, Kind::Blunt,    false, false},
        Case{"from above",                 {1, 1}, {1, -1}, false, Kind::Slashing, true,  false},
    }) {
        SCOPED_TRACE(c.when);
        // Added in the first pass and then moved about, as the battle is shared by all rows.
        if (battle.cycler.heroesList.Count() == 1) battle.AddHero("Zezu", {0, 3});
        kara.object.SetPosition(c.kara);
        battle.cycler.heroesList[1]->SetPosition(c.friendly);
        rat.object.Get<SpriteRenderer>()->flipX = c.isMirrored;
        sword->m_DamageType = c.kind;
        // Both checks are called directly here, so the fields that they read have to be filled in
        // by hand. isFlanked is cleared because the row before may have set it.
        hits.attacker = kara.object;
        hits.currentDefender = rat.object;
        hits.defenderController = Battle::Fighter(rat);
        hits.defenderEntityStats = rat;
        Battle::Fighter(rat).isFlanked = false;
        hits.CheckForFlanking();
        EXPECT_EQ(Battle::Fighter(rat).isFlanked, c.flanks);
        EXPECT_EQ(hits.CheckForBackstabbing(rat.object, Battle::Fighter(rat), kara.object, Battle::Fighter(kara), *sword), c.stabs);
    }
}

TEST_F(Hits, FlankingHurtsMore) {
    battle.AddHero("Zezu", {2, 0});
    // Standing on two sides adds nothing by itself; the bonus needs her flanking value, which then
    // makes a quarter more, 6 * 1.25 = 7.5.
    EXPECT_EQ(Strike(), 6);
    kara.flanking = 1;
    EXPECT_EQ(Strike(), 8);                                 // 7.5
}

TEST_F(Hits, BackstabsHaveToOvercomeTheBody) {
    rat.object.Get<SpriteRenderer>()->flipX = false;
    kara.backstab = 4;
    rat.resistPhysical = 11;
    // The 7 after the weapon's throw is for the stab. With her 4 it only equals the resistance of
    // 11, which is not enough; 8 and 4 make 12 and get through.
    EXPECT_EQ(Strike({10, 0, 0, 6, 7, 100}), 6);
    EXPECT_FALSE(hits.canBackstab);
    // Halves go to the even number: 10.5 becomes 10, just as 7.5 becomes 8.
    EXPECT_EQ(Strike({10, 0, 0, 6, 8, 100}), 10);           // 10.5
    EXPECT_TRUE(hits.canBackstab);
}

TEST_F(Hits, OnlyWeaponsAreSaidToStabFromBehind) {
    rat.object.Get<SpriteRenderer>()->flipX = false;
    kara.backstab = 4;
    const List<std::string>& told = battle.tracker.messageQueuer->logBook;
    Strike({10, 0, 0, 6, 8, 100});
    EXPECT_TRUE(told.Last().find("from behind") != std::string::npos) << told.Last();
    const Ref<AbilityBase> growl = New<AbilityBase>();
    growl->skillName = "Growl";
    // Both still stand as they did for the stab, so the wording must come from the kind of attack
    // and not from the position or what the last blow left behind.
    hits.AttemptAbility({growl}, false, false, 3, true);
    EXPECT_TRUE(told.Last().find("attacked") != std::string::npos) << told.Last();
}
