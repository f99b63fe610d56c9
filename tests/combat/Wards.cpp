#include "combat/WardController.h"
#include "core/SpellBase.h"
#include "platform/Tilemap.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Battle.h"
#include "world/EntityController.h"

namespace {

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
    WardController& Lay(const std::string& kind, int steps, Vec2 place, const Ref<AbilityBase>& ability = {}) {
        WardController& ward = *all.CreateWard(all.wardHolder, kind, steps, 3, Vec3(place), true, {}, ability, {});
        ward.caster = kara.object;
        ward.timeLimit = 2;
        all.UpdateWardPositions();
        return ward;
    }
    bool Covers(Vec2 tile) const { return all.Covers(all.allWards.Count() - 1, tile); }
    void Visit(EntityStats& stats, Vec2 tile) {
        stats.object.SetPosition(Vec3(tile));
        battle.cycler.CheckForWardInteraction(*stats.entityController);
    }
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
    for (const Vec2 tile : {Vec2{2, -1}, Vec2{1, 0}, Vec2{3, -2}}) EXPECT_TRUE(Covers(tile));
    for (const Vec2 tile : {Vec2{0, 0}, Vec2{4, -1}, Vec2{2, 1}}) EXPECT_FALSE(Covers(tile));
    Lay("Slow", 9901, {2, 0});
    for (const Vec2 tile : {Vec2{2, 1}, Vec2{2, 0}, Vec2{2, -1}}) EXPECT_TRUE(Covers(tile)) << "a wall";
    EXPECT_FALSE(Covers({3, 0}));
}

TEST_F(Wards, EndWithTheirTime) {
    Lay("Poison", 1, {2, 0});
    battle.cycler.CheckWardimers();
    EXPECT_EQ(all.allWards.Count(), 1);
    battle.cycler.CheckWardimers();
    EXPECT_EQ(all.allWards.Count(), 0);
}

TEST_F(Wards, LendArmourToWhoStaysWithin) {
    const float plain = kara.armorRating;
    WardController& ward = Lay("ArmorRating", 1, {2, 0}, Ability(1));
    ward.effectIsStatChange = true;
    ward.affectsEnemies = false;
    ward.defenseAmount = 3;
    Visit(kara, {2, 0});
    EXPECT_EQ(kara.armorRating, plain + 3);
    Visit(rat, {2, 1});
    EXPECT_TRUE(rat.statChange.IsEmpty()) << "it is for friends";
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
    fighter.walkCounter = 2;
    Visit(rat, {2, 0});
    EXPECT_EQ(fighter.moveLimit, 3);
    EXPECT_EQ(fighter.movementList.Count(), 1);
    ASSERT_EQ(rat.statChange.Count(), 1);
    EXPECT_EQ(rat.statChange[0]->SB->modSPD, -1);
    EXPECT_EQ(rat.statChange[0]->SB->statTimer, 3);
}

// Holy ground strikes only those who shun it, and several wards of one ability strike once.
TEST_F(Wards, StrikeOnce) {
    for (int i = 0; i < 2; ++i) Lay("Holy", 1, {4, 0}, Ability(1));
    Visit(rat, {4, 0});
    EXPECT_TRUE(all.stackedWardAbilities.IsEmpty());
    rat.entityController->avoidanceTypes.Add("Holy");
    Visit(rat, {4, 0});
    EXPECT_EQ(all.stackedWardAbilities.Count(), 1);
    EXPECT_FALSE(all.usingWardHits);
}

}
