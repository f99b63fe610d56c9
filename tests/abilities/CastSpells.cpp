/*
 * Casts spells through the same two steps as a player would and checks damage, healing, effects
 * and reach. The first step prepares the spell. Those that need a target get it from defenders or
 * releasedPos before the _Phase2 step, while others find their own and need only the first. Many
 * results arrive later, with a missile or a wave, so the tests let frames pass before they compare
 * life. The fixture sets known life, mana and spirit for everybody, and the last test runs a table
 * of spells over one and the same formation.
 */
#include "tests/Battle.h"
#include "abilities/ProjectileController.h"
#include "abilities/Reach.h"
#include "core/ParserRecords.h"
#include "core/SpellBase.h"
#include "core/SkillsHolder.h"
#include "lifecycle/AchievementController.h"
#include "platform/NumberText.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/DeedFacts.h"

namespace {

struct CastSpells : testing::Test {
    Battle battle;
    // The two heroes stand side by side, and so do the enemies three tiles away. A spell that
    // spreads from the rat can reach the bat without touching the heroes.
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &toma = battle.AddHero("Toma", {0, 1}), &rat = battle.AddEnemy("rat", {3, 0}), &bat = battle.AddEnemy("bat", {3, 1});
    CombatAbilities& abilities = battle.abilities;
    CombatCalculator& hits = battle.calculator;
    CastSpells() {
        battle.Need(battle.tracker.achievementController);
        for (int i = 0; i < 2; ++i) battle.ui.ui_playerSlots.Add(Object::Make("portrait"));
        battle.Need(battle.tracker.binaryChoiceController);
        battle.Need(battle.tracker.keyMapperController);
        battle.Need(battle.tracker.uiJoystickController);
        battle.Frames(2);                                           // everybody has counted what they wear
        battle.BeginTurn(kara);
        kara.manaPoints = kara.totalManaPoints = 50;
        kara.totalSPI = 10;
        // Both the current and the total values are set, since the tests read the totals. With 20
        // of 40 there is room for healing as well as for harm.
        for (EntityStats* one : {&kara, &toma, &rat, &bat}) {
            one->hitPoints = one->totalHitPoints = 20;
            one->maxHP = one->totalMaxHP = 40;
            one->defense = one->resistPhysical = 0;                 // nobody parries or stands firm by chance
        }
    }
    // The holder keeps the spell, so the reference stays good for changes after the call. Nothing
    // is replaced: a second call with the same name adds a second spell.
    SpellBase& Know(const std::string& name, float level) {
        const Ref<SpellBase> spell = New<SpellBase>();
        spell->skillName = name;
        spell->skill_Lvl = level;
        spell->max_Level = spell->cappedLevel = 15;
        spell->maxRange = 6;
        spell->m_MagicType = SpellBase::MagicType::Destruction;
        kara.skillsHolder->mySpells.Add(spell);
        return *spell;
    }
    // For spells aimed at somebody. The target is named after the first step and before the
    // second; spells aimed at a tile need releasedPos instead.
    void Cast(const std::string& name, EntityStats& target) {
        abilities.callAbilityFunction(name, kara);
        hits.defenders = {target.object};                           // pressed
        abilities.callAbilityFunction(name + "_Phase2", kara);
    }
};

}

TEST_F(CastSpells, HealsTheLivingAndHurtsTheUndead) {
    // The first level heals 15 with a spirit of 10, and 21 with 14. The third level heals 25, so
    // 30 would become 55 but stops at the maximum of 40. An undead loses 3 instead of gaining 15.
    struct Case { const char* when; float level, spirit, life; bool isUndead; float after; };
    SpellBase& heal = Know("Heal", 1);
    for (const Case& c : {
        Case{"first level",      1, 10, 20, false, 35},
        Case{"third level",      3, 10, 10, false, 35},
        Case{"a strong spirit",  1, 14, 10, false, 31},
        Case{"never above all",  3, 10, 30, false, 40},
        Case{"undead",           1, 10, 20, true,  17},
    }) {
        SCOPED_TRACE(c.when);
        heal.skill_Lvl = c.level;
        kara.totalSPI = c.spirit;
        toma.hitPoints = toma.totalHitPoints = c.life;
        Battle::Fighter(toma).featController->m_CreatureType = c.isUndead ? FeatController::CreatureType::Undead : FeatController::CreatureType::Human;
        abilities.ResetButton(false);
        Cast("Heal", toma);
        EXPECT_EQ(toma.totalHitPoints, c.after);
    }
}

// After Cascade those beside the target take a little. Whoever the spell itself reaches takes all of it.
TEST_F(CastSpells, SplashOnThoseBeside) {
    // Bounds for what the bat loses; the rat has to lose at least 6 in both rows. The 6 of the
    // second row lies above the 2 of the first, so full damage cannot be mistaken for a splash.
    struct Case { const char* spell; List<Handle<Object>> aimedAt; float least, most; };
    for (const Case& c : {
        Case{"Shock",    {rat.object},             1, 2},
        Case{"FireBall", {rat.object, bat.object}, 6, 99},
    }) {
        SCOPED_TRACE(c.spell);
        for (EntityStats* one : {&rat, &bat}) one->hitPoints = one->totalHitPoints = one->maxHP = one->totalMaxHP = 100;
        kara.totalSPI = 30;
        hits.splashDamage = true;
        abilities.splashMod = 2;
        hits.attackers = {kara.object};
        // A copy, so that nothing the calculator does to its list reaches the table.
        hits.defenders = c.aimedAt.Copy();
        // Goes straight to the calculator, without the two steps, which is why attackers,
        // defenders and the splash are set by hand above.
        hits.AttemptMagic({Parser::GetSpellBase(battle.database.defaultSkillsHolder->mySpells, c.spell)}, false, "", false, 1, false, false, 0, 0, false);
        EXPECT_LE(rat.totalHitPoints, 94);
        EXPECT_GE(100 - bat.totalHitPoints, c.least);
        EXPECT_LE(100 - bat.totalHitPoints, c.most);
    }
}

TEST_F(CastSpells, MissilesHurtTogether) {
    Know("MagicMissile", 5).magicDmg = 4;
    kara.totalSPI = 10;                                             // three of them
    kara.modDestructionMagic = 1.5f;
    Cast("MagicMissile", rat);
    battle.Frames(5, 0.1f);
    // The three missiles count as one blow times three, not as three blows.
    EXPECT_EQ(abilities.multDamageMod, 3);
    EXPECT_EQ(abilities.addDamageMod, 2);
    EXPECT_EQ(rat.totalHitPoints, 20) << "they are on their way";
    battle.Frames(30, 0.05f);
    EXPECT_LT(rat.totalHitPoints, 20);
    // The bat stands right beside the rat, but the missiles do not spread.
    EXPECT_EQ(bat.totalHitPoints, 20);
}

TEST_F(CastSpells, SeekersShareThemselvesOut) {
    Know("MagicMissile", 1);
    Know("SeekingMissile", 5).magicDmg = 4;
    kara.modDestructionMagic = 10;
    // No second step follows: the spell picks its own targets.
    abilities.callAbilityFunction("SeekingMissile", kara);
    battle.Frames(5, 0.1f);
    // Three missiles for two enemies, so the first one gets the third missile too. The 10 points
    // are split into 4, 3 and 3, and dividedDamages has one sum for each enemy, 7 and 3, not one
    // for each missile.
    ASSERT_EQ(hits.defenders.Count(), 3);
    EXPECT_EQ(hits.defenders[0], hits.defenders[2]);
    ASSERT_EQ(hits.dividedDamages.Count(), 2);
    EXPECT_EQ(hits.dividedDamages[0], 7) << "4 with the first, 3 with the third";
    EXPECT_EQ(hits.dividedDamages[1], 3);
    battle.Frames(30, 0.05f);
    EXPECT_LT(rat.totalHitPoints, 20);
    EXPECT_LT(bat.totalHitPoints, 20);
}

// Whoever has dived is still there, whoever has fled is not.
TEST_F(CastSpells, SomeReachEverybodyWhoIsPresent) {
    CombatController &diver = Battle::Fighter(rat), &runner = Battle::Fighter(bat);
    battle.cycler.combatLight = battle.Add<PointLight>("torch");
    diver.hidden = true;
    runner.fled = true;
    // Setting fled does not touch the lists, so the bat is taken out by hand. Its object stays on
    // the field at (3, 1), where a spell that went by position alone would still find it.
    battle.cycler.enemiesList.Remove(bat.object);
    battle.cycler.targetList = battle.cycler.enemiesList.Copy();
    for (const char* spell : {"BatSwarm", "TideOfShadow"}) {
        SCOPED_TRACE(spell);
        Know(spell, 5).magicDmg = 4;
        rat.hitPoints = rat.totalHitPoints = bat.hitPoints = bat.totalHitPoints = 100;
        abilities.ResetButton(false);
        abilities.callAbilityFunction(spell, kara);
        battle.Frames(60, 0.05f);
        EXPECT_LT(rat.totalHitPoints, 100);
        EXPECT_EQ(bat.totalHitPoints, 100);
    }
}

TEST_F(CastSpells, TheFallenRiseAgain) {
    CombatCycler& cycler = battle.cycler;
    Know("DedivovesBreath", 1);
    CombatController& body = Battle::Fighter(toma);
    // A death made by hand. The flag, the life and the three lists have to agree, or the spell
    // would meet somebody half dead.
    body.isDead = true;
    toma.hitPoints = toma.totalHitPoints = 0;
    cycler.heroesList.Remove(toma.object);
    cycler.allLivingEntitiesList.Remove(toma.object);
    cycler.deadHeroesList.Add(toma.object);

    // The rat is put on the body's tile and listed among the living, so that the tile counts as
    // taken.
    cycler.allLivingEntitiesList.Add(rat.object);
    const Vec3 away = rat.object.Position();
    rat.object.SetPosition(toma.object.Position());
    Cast("DedivovesBreath", toma);
    EXPECT_TRUE(body.isDead) << "somebody stands on the body";
    EXPECT_EQ(cycler.activeAbilityName, "DedivovesBreath");
    EXPECT_EQ(kara.totalManaPoints, 50);

    rat.object.SetPosition(away);
    // Only the second step is repeated. The refusal cost no mana and left the spell active, so the
    // choice is still open.
    hits.defenders = {toma.object};
    abilities.callAbilityFunction("DedivovesBreath_Phase2", kara);
    EXPECT_FALSE(body.isDead);
    // The first level brings her back with just 2 points.
    EXPECT_EQ(toma.totalHitPoints, 2);
    EXPECT_TRUE(cycler.heroesList.Contains(toma.object));
    EXPECT_TRUE(cycler.deadHeroesList.IsEmpty());
}

// Out of the battle, but not off the field, and nothing reaches it there.
TEST_F(CastSpells, AStoneKeepsItsTileAndItsLife) {
    Know("Petrify", 15);
    // The rat is the caster here, so it needs what Know gave to Kara.
    rat.skillsHolder->mySpells = kara.skillsHolder->mySpells;
    // An effect on the rat that runs down with the turns of its caster, Toma. Once he is stone he
    // has no turns, and it would last for ever if it went on counting his.
    const Handle<StatChange> spell = abilities.CalculateStatChanges(rat.object, {.title = "Distract", .icon = "buff_null", .field = "modDefense", .amount = -1, .low = -9, .high = 9, .countsCastersTurns = true});
    spell->caster = toma.object;
    StatChange& poison = abilities.CalculateStatChanges(toma.object, {.title = "Poisoned", .icon = "buff_null", .field = "modDefense", .amount = -1, .low = -9, .high = 9});
    poison.SB->minDamagePerTurn = poison.SB->maxDamagePerTurn = 5;
    rat.totalSPI = 999;
    battle.BeginTurn(rat);
    abilities.callAbilityFunction("Petrify", rat);
    hits.defenders = {toma.object};
    abilities.callAbilityFunction("Petrify_Phase2", rat);
    battle.Frames(10, 0.1f);
    ASSERT_TRUE(toma.IsStone());
    EXPECT_FALSE(spell->cycleOnCaster) << "it has no more turns in which its spells could end";
    // Would take 5 of his 20 if he were flesh.
    poison.DealDamage();
    EXPECT_EQ(toma.totalHitPoints, 20);

    // His tile must not be offered as free, and he must not be among those whom an area strikes,
    // even though he stands next to its middle.
    EXPECT_FALSE(hits.GetFreeTiles(kara.object.Position(), {}, Layers::Named({"TransparentFX"}), true).Contains({0, 1, -1}));
    const List<Handle<Object>> struck = abilities.GetNearbyEntities(Battle::Fighter(rat), false, kara.object.Position(), 8, false, true, false, false, battle.cycler.surroundingTiles);
    EXPECT_FALSE(struck.Contains(toma.object));
    abilities.ResetButton(true);
    EXPECT_FALSE(abilities.SeemsFree(toma.object.Position())) << "nobody is called or knocked onto it";
}

TEST_F(CastSpells, FireBurnsAroundItsTileAndGoesOnBurning) {
    SpellBase& fire = Know("FireBall", 1);
    // The burning that follows takes its strength from this: the effect's highest damage per turn
    // is the same 8.
    fire.fireDmg = 8;
    fire.breakEffectMod = 3;
    fire.onGoingEffect = fire.onGoingDamage = true;
    abilities.callAbilityFunction("FireBall", kara);
    battle.cycler.maxRange = 6.89f;
    battle.cycler.releasedPos = {3, 0, -1};
    // Fixes the rolls, so that it does not depend on chance whether the rat catches fire.
    Random::Seed(5);
    abilities.callAbilityFunction("FireBall_Phase2", kara);
    // The ball is still flying. Nobody is hurt until it arrives.
    EXPECT_EQ(rat.totalHitPoints, 20);
    battle.Frames(60, 0.02f);
    EXPECT_LT(rat.totalHitPoints, 20);
    EXPECT_LT(bat.totalHitPoints, 20);
    EXPECT_EQ(toma.totalHitPoints, 20);
    ASSERT_EQ(rat.statChange.Count(), 1);
    EXPECT_EQ(rat.statChange[0]->SB->statChangeTitle, "OnFire");
    EXPECT_EQ(rat.statChange[0]->SB->maxDamagePerTurn, 8);
}

// No armour saves it, and those beside it feel the burst.
TEST_F(CastSpells, CalledCreaturesBurst) {
    Know("Destabilize", 1).magicDmg = 20;
    // Beside the rat, on the side away from the bat. It must be hurt by the burst but survive it,
    // while the rat with the same 128 points does not.
    EntityStats& mole = battle.AddEnemy("mole", {3, -1});
    for (EntityStats* one : {&rat, &mole}) one->hitPoints = one->totalHitPoints = one->maxHP = one->totalMaxHP = 128;
    Battle::Fighter(rat).summoned = true;
    rat.armorRating = 5;
    Cast("Destabilize", rat);
    EXPECT_LE(rat.totalHitPoints, 0);
    EXPECT_LT(mole.totalHitPoints, 128);
    EXPECT_GT(mole.totalHitPoints, 0);
}

TEST_F(CastSpells, FriendsTakeFearAndBondsAway) {
    using Effect = CombatAbilities::NewEffect;
    for (const char* ability : {"Courage", "Cleanse"}) battle.Ability(kara, ability, 1);
    for (const auto& [ability, field] : {std::pair("Courage", "afraid"), {"Cleanse", "stunned"}, {"Cleanse", "silenced"}}) {
        SCOPED_TRACE(field);
        // All three troubles share one title, so isTroubled can look for it whatever field is
        // affected.
        abilities.CalculateStatChanges(toma.object, Effect{.title = "Trouble", .icon = "debuff_fear", .field = field, .amount = 3, .low = 1, .high = 6});
        const auto isTroubled = [&] {
            for (const Handle<StatChange>& change : toma.statChange) if (change && change->SB->statChangeTitle == "Trouble") return true;
            return false;
        };
        // Without this a trouble that never took hold would look like one that was cured.
        EXPECT_TRUE(isTroubled());
        abilities.callAbilityFunction(ability, kara);
        battle.Frames(15, 0.1f);
        EXPECT_FALSE(isTroubled());
    }
}

TEST_F(CastSpells, ReachAsFarAsTheirCardsSay) {
    struct Case { const char* name; float level, reach; };
    for (const Case& c : {Case{"Heal", 1, 4}, Case{"Heal", 3, 6}, Case{"Shock", 1, 4}, Case{"Shock", 10, 6}, Case{"Ignite", 1, everywhere}}) {
        SCOPED_TRACE(c.name);
        // A deep copy, because the level is changed below and the database's own spell must stay
        // as it is for the other rows.
        const Ref<SpellBase> spell = DeepCopy(Parser::GetSpellBase(battle.database.defaultSkillsHolder->mySpells, c.name));
        spell->skill_Lvl = c.level;
        spell->cappedLevel = 15;
        // Replaces the whole list, so that the spell is not found at the level of an earlier row.
        kara.skillsHolder->mySpells = List<Ref<SpellBase>>{spell};
        abilities.ResetButton(false);
        abilities.callAbilityFunction(c.name, kara);
        EXPECT_EQ(battle.cycler.tempMaxRange, c.reach);
        const std::string fact = DeedFacts(*spell, kara)[0];
        EXPECT_EQ(fact.starts_with("Range"), c.reach < everywhere) << fact;
        // The number has to stand between the marks around it, so that a 4 is not found inside a
        // 14. Spells that reach everywhere must show no range at all.
        EXPECT_EQ(fact.find(">" + NumberText(c.reach) + "<") != fact.npos, c.reach < everywhere) << fact;
    }
}

// Toma stands between Kara and the rat, the bat beside it, and a mole far behind.
struct WhoIsHurt { const char *spell, *hurt; float seconds; };
// Each spell of the table gets a battle of its own, so the damage of one cannot show up in the
// next.
struct AimAtTheRat : CastSpells, testing::WithParamInterface<WhoIsHurt> {};

TEST_P(AimAtTheRat, HurtsThose) {
    const WhoIsHurt& c = GetParam();
    EntityStats& mole = battle.AddEnemy("mole", {6, 0});
    mole.maxHP = mole.totalMaxHP = mole.hitPoints = mole.totalHitPoints = 20;
    toma.object.SetPosition({2, 0, -1});
    for (EntityStats* one : {&rat, &bat, &mole}) one->isMonster = true;
    // The 24 offsets of a square of five by five around a tile, without the tile itself.
    for (float y = -2; y <= 2; ++y)
        for (float x = -2; x <= 2; ++x) if (x != 0 || y != 0) battle.cycler.surroundingTilesTwoLayers.Add({x, y});
    SpellBase& spell = Know(c.spell, 1);
    spell.magicDmg = spell.holyDmg = 15;

    abilities.callAbilityFunction(c.spell, kara);
    battle.cycler.maxRange = 6.89f;
    battle.cycler.releasedPos = rat.object.Position();
    // The spell says after its first step whether it wants a tile. If it does, releasedPos is
    // enough; if not, the rat is the one pressed.
    if (!battle.cycler.selectTilePosition) hits.defenders = {rat.object};
    abilities.callAbilityFunction(std::string(c.spell) + "_Phase2", kara);
    battle.Frames(int(c.seconds * 50), 0.02f);
    // The names are joined in the order of the loop, each with a space after it. A row of the
    // table has to keep to both, or it fails although the right ones were hurt.
    std::string hurt;
    for (EntityStats* one : {&kara, &toma, &rat, &bat, &mole}) if (one->totalHitPoints < 20) hurt += one->object.name + " ";
    EXPECT_EQ(hurt, c.hurt);
    // Judgement heals friends while it hurts enemies. No other spell here may leave Toma with more
    // than his 20.
    EXPECT_EQ(toma.totalHitPoints > 20, std::string(c.spell) == "Judgement");
}

// The seconds leave each spell time to arrive. FlameLance follows the row y = 0 and so misses the
// bat at (3, 1), while PlasmaBurst spares the rat it is aimed at and hurts those beside it. The
// names of the spells become the names of the tests, so each may stand here only once and may hold
// only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Spells, AimAtTheRat, testing::Values(
    WhoIsHurt{"Lightning",       "rat ",                1},
    WhoIsHurt{"Leech",           "rat ",                1},
    WhoIsHurt{"Collapse",        "rat ",                1},
    WhoIsHurt{"MinisterOfWrath", "rat ",                2},
    WhoIsHurt{"WallOfForce",     "rat mole ",           1.2f},      // which it is hurled against
    WhoIsHurt{"FlameLance",      "Toma rat mole ",      1},
    WhoIsHurt{"WaveOfFire",      "Toma rat bat mole ",  1.6f},
    WhoIsHurt{"PoisonBomb",      "Toma rat bat ",       1},
    WhoIsHurt{"GlacialShards",   "Toma rat bat ",       1},
    WhoIsHurt{"Erupt",           "Toma rat bat ",       1},
    WhoIsHurt{"PlasmaBurst",     "Toma bat ",           1},
    WhoIsHurt{"Judgement",       "rat bat ",            3}),
    [](const auto& spell) { return std::string(spell.param.spell); });
