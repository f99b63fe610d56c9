/*
 * Lays wards in a battle of one hero and one enemy and checks which tiles they cover, how long
 * they last and what they do to whoever stands in them. Lay creates a ward and updates the
 * positions, the test then sets the ward's own flags, and Visit moves a figure and runs the
 * cycler's check. Flags must be set before Visit, because the effect is worked out there. The
 * wards share the list allWards of the master controller, where the newest is the last.
 */
#include "combat/WardController.h"
#include "core/AuraBase.h"
#include "core/SpellBase.h"
#include "platform/Tilemap.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Battle.h"
#include "world/EntityController.h"

namespace {

// The battle must stay the first member: the ones below are made from it, and members are built in
// the order of their declaration.
struct Wards : testing::Test {
    Battle battle;
    WardMasterController& all = battle.Need(battle.tracker.wardMasterController);
    EntityStats& kara = battle.AddHero("Kara", {0, 0});
    EntityStats& rat = battle.AddEnemy("rat", {4, 0});

    Wards() {
        all.wardHolder = Object::Make("Wards");
        all.wardTempalte = Content::Template("Prefabs/Game/ward")->Get<WardController>();
        all.blockingTile = New<Tile>();
        battle.BeginTurn(kara);
    }
    // Kara is the caster until a test names another. The limit of two turns is set after the ward
    // is made, and the positions are updated last, so that Covers and Visit find the ward where it
    // was laid.
    WardController& Lay(const std::string& kind, int steps, Vec2 place, const Ref<AbilityBase>& ability = {}) {
        WardController& ward = *all.CreateWard(all.wardHolder, kind, steps, 3, Vec3(place), true, {}, ability, {});
        ward.caster = kara.object;
        ward.timeLimit = 2;
        all.UpdateWardPositions();
        return ward;
    }
    // Asks about the last ward in the list, so it must follow the Lay that it is meant for.
    bool Covers(Vec2 tile) const { return all.Covers(all.allWards.Count() - 1, tile); }
    // Setting the position does not start the ward's effect; the check of the cycler does, and it
    // must come second to see the new tile.
    void Visit(EntityStats& stats, Vec2 tile) {
        stats.object.SetPosition(Vec3(tile));
        battle.cycler.CheckForWardInteraction(*stats.entityController);
    }
    // Each call makes a new record with the same name, so wards can share an ability by name
    // without sharing the object.
    static Ref<AbilityBase> Ability(float level) {
        const Ref<AbilityBase> ability = New<AbilityBase>();
        ability->skillName = "Safeguard";
        ability->skill_Lvl = level;
        ability->cappedLevel = 20;
        ability->dmgMult = 2;
        return ability;
    }
};

TEST_F(Wards, LieWhereTheyAreLaid) {
    Lay("Poison", 1, {2, -1});
    // One step around (2, -1) is a square of three by three: x from 1 to 3 and y from -2 to 0,
    // corners included. The tiles refused in the next line each lie two away along one axis.
    for (const Vec2 tile : {Vec2{2, -1}, Vec2{1, 0}, Vec2{3, -2}}) EXPECT_TRUE(Covers(tile));
    for (const Vec2 tile : {Vec2{0, 0}, Vec2{4, -1}, Vec2{2, 1}}) EXPECT_FALSE(Covers(tile));
    // This number of steps gives a column of three tiles, one tile wide, instead of a square: (3,
    // 0) would lie within a square of one step but stays free here.
    Lay("Slow", 9901, {2, 0});
    for (const Vec2 tile : {Vec2{2, 1}, Vec2{2, 0}, Vec2{2, -1}}) EXPECT_TRUE(Covers(tile)) << "a wall";
    EXPECT_FALSE(Covers({3, 0}));
}

TEST_F(Wards, EndWithTheirTime) {
    Lay("Poison", 1, {2, 0});
    // With a limit of 2, the first count leaves the ward standing and the second removes it.
    battle.cycler.CheckWardimers();
    EXPECT_EQ(all.allWards.Count(), 1);
    battle.cycler.CheckWardimers();
    EXPECT_EQ(all.allWards.Count(), 0);
}

TEST_F(Wards, LendArmourToWhoStaysWithin) {
    // Read before the ward is laid, so the test holds whatever armour the hero begins with.
    const float plain = kara.armorRating;
    WardController& ward = Lay("ArmorRating", 1, {2, 0}, Ability(1));
    ward.effectIsStatChange = true;
    ward.affectsEnemies = false;
    ward.defenseAmount = 3;
    Visit(kara, {2, 0});
    EXPECT_EQ(kara.armorRating, plain + 3);
    Visit(rat, {2, 1});
    EXPECT_TRUE(rat.statChange.IsEmpty()) << "it is for friends";
    // Four tiles from the middle and so outside: the loan of 3 must be taken back in full.
    Visit(kara, {-2, 0});
    EXPECT_EQ(kara.armorRating, plain);
}

TEST_F(Wards, TakeStepsFromWhoWadesThrough) {
    WardController& ward = Lay("Slow", 1, {2, 0}, Ability(3));
    ward.effectIsStatChange = true;
    ward.defenseAmount = 2;
    CombatController& fighter = *rat.entityController->combatController;
    fighter.moveLimit = 5;
    fighter.movementList = {Vec2{0, 0}, Vec2{1, 0}, Vec2{2, 0}};
    // Two steps are walked already. The limit falls from 5 to 5 - 2 = 3, which leaves 3 - 2 = 1
    // step, so the path of three tiles is cut to one.
    fighter.walkCounter = 2;
    Visit(rat, {2, 0});
    EXPECT_EQ(fighter.moveLimit, 3);
    EXPECT_EQ(fighter.movementList.Count(), 1);
    ASSERT_EQ(rat.statChange.Count(), 1);
    EXPECT_EQ(rat.statChange[0]->SB->modSPD, -1);
    EXPECT_EQ(rat.statChange[0]->SB->statTimer, 3);
}

// Whoever strikes after a walk through fumes remembers whom.
TEST_F(Wards, LeaveLaterBlowsAlone) {
    WardController& fumes = Lay("Poison", 1, {3, 0}, Ability(1));
    fumes.caster = rat.object;
    Visit(kara, {3, 0});
    // The blow below is of use as a test only if the fumes have left this flag raised.
    EXPECT_TRUE(battle.calculator.wardDamage);
    battle.calculator.attackers = {kara.object};
    battle.calculator.defenders = {rat.object};
    battle.calculator.AttemptToHit(nullptr, false, true, 1, false);
    // Twenty frames of a tenth of a second give the blow two seconds to play out.
    battle.Frames(20, 0.1f);
    EXPECT_EQ(battle.cycler.lastAttackedByHero.Count(), 1);
}

// Whoever walks through its own fumes to strike has prepared the blow for somebody else.
TEST_F(Wards, TakeNothingFromAPreparedBlow) {
    const Ref<AbilityBase> poison = Ability(1);
    poison->poisonDmg = 2;
    Lay("Poison", 1, {3, 0}, poison);
    // Far more than the poison's 2, so the damage would reach 50 if the fumes took the bonus that
    // was prepared for the blow.
    battle.abilities.addDamageMod = 50;
    battle.calculator.spellBonusMult = 0.25f;
    battle.cycler.attackAbility = battle.cycler.abilityInProgress = true;
    Visit(kara, {3, 0});
    EXPECT_LT(battle.calculator.lastDamageDealt, 50);
    EXPECT_EQ(battle.abilities.addDamageMod, 50);
    EXPECT_EQ(battle.calculator.spellBonusMult, 0.25f);
    EXPECT_TRUE(battle.cycler.attackAbility && battle.cycler.abilityInProgress);
}

// All auras have one name.
TEST_F(Wards, OfTheFirstWearerWorkBesideTheSecond) {
    for (const Vec2 place : {Vec2{2, 0}, Vec2{8, 0}}) {
        WardController& ward = Lay("ResistMagic", 1, place, Ability(1));
        ward.effectIsStatChange = true;
        ward.defenseAmount = 1;
    }
    Visit(rat, {2, 1});
    EXPECT_EQ(rat.statChange.Count(), 1);
    // The squares around the two wards end at x = 3 and begin again at x = 7, so x = 5 lies in
    // neither.
    Visit(rat, {5, 0});
    EXPECT_TRUE(rat.statChange.IsEmpty());
}

TEST_F(Wards, OfFireTakeTheirPlaceWhereALessFireBurns) {
    const Ref<AuraBase> ember = New<AuraBase>();
    ember->skillName = ember->auraName = "Ember";
    ember->effectType = "Fire";
    ember->maxDamage = ember->statTimer = 3;
    ember->onGoingEffect = ember->onGoingDamage = true;
    WardController& ward = Lay("Aura", 1, {2, 0});
    ward.effectIsStatChange = true;
    ward.auraLink = ember;
    // The ward burns for 3. A fire of 1 gives way to it, and a fire of 9 stays; in both cases
    // there is one fire afterwards, not two.
    for (const float before : {1.f, 9.f}) {
        battle.abilities.AttachSpellEffect({}, Battle::Fighter(rat), {.effect = "on_fire_1-1", .title = "OnFire", .damageType = "Fire", .turns = 9, .most = before});
        Visit(rat, {2, 0});
        ASSERT_EQ(rat.statChange.Count(), 1);
        EXPECT_EQ(rat.statChange[0]->SB->maxDamagePerTurn, std::max(before, 3.f));
    }
}

TEST_F(Wards, StrikeHarderOverACrack) {
    float harm[2] = {};
    for (const bool hasCrack : {false, true}) {
        WardController& rift = Lay("Pulse", 1, {4, 0});
        const Ref<SpellBase> spell = rift.spellLink = New<SpellBase>();
        spell->skillName = "UnstableRift";
        spell->magicDmg = 4;
        rift.wardObject = Object::Make("rift_1-1");
        if (hasCrack) Object::Make("crevice_1-1", rift.object);
        rat.hitPoints = rat.totalHitPoints = 100;
        rat.defense = 0;
        // Both rounds get the same draws, so the difference between them comes from the crack
        // alone. The seed set after the pulse ends this fixed series.
        Random::Next({100, 4});
        all.Pulse(rift);
        Random::Seed(1);
        harm[hasCrack] = 100 - rat.totalHitPoints;
    }
    EXPECT_EQ(harm[true], harm[false] + 5);
}

// Holy ground strikes only those who shun it, and several wards of one ability strike once.
TEST_F(Wards, StrikeOnce) {
    // The two wards have separate ability records with one name, so a single entry in
    // stackedWardAbilities shows that they are not told apart by object.
    for (int i = 0; i < 2; ++i) Lay("Holy", 1, {4, 0}, Ability(1));
    Visit(rat, {4, 0});
    EXPECT_TRUE(all.stackedWardAbilities.IsEmpty());
    rat.entityController->avoidanceTypes.Add("Holy");
    Visit(rat, {4, 0});
    EXPECT_EQ(all.stackedWardAbilities.Count(), 1);
    EXPECT_FALSE(all.usingWardHits);
}

}
