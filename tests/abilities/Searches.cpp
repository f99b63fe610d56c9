/*
 * Checks the questions that abilities and automatic fighters ask about the field: who stands
 * where, which tiles lie around a target, who is near, where to attack from and where to flee.
 * Kara has the turn at (0, 0), with Zezu and the bat in one column above her and the rat to her
 * right. Several expected values rest on that layout. Some searches also write their findings into
 * shared state or into the list they are given, which the tests check too.
 */
#include "tests/Battle.h"

namespace {

struct Searches : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &zezu = battle.AddHero("Zezu", {0, 1}), &rat = battle.AddEnemy("rat", {1, 0}), &bat = battle.AddEnemy("bat", {0, 2});
    CombatAbilities& abilities = battle.abilities;
    CombatCycler& cycler = battle.cycler;
    Searches() { battle.BeginTurn(kara); }
};

// Each name is followed by a space, and the order counts as well as the members.
std::string Names(const List<Handle<Object>>& all) {
    std::string names;
    for (const Handle<Object>& one : all) names += one->name + " ";
    return names;
}

}

TEST_F(Searches, WhoStandsOnATile) {
    // A place may be off by a little: 0.004 still finds the rat, 0.006 does not.
    EXPECT_EQ(abilities.GetEntityAtLocation({1.004f, 0}).OrNull(), &Battle::Fighter(rat));
    EXPECT_FALSE(abilities.GetEntityAtLocation({1.006f, 0}));
    Battle::Fighter(rat).fled = true;
    EXPECT_FALSE(abilities.GetEntityAtLocation({1, 0}));
}

TEST_F(Searches, RingsOfTiles) {
    // Not on whole tiles on purpose: the rings turn out to lie around (-2, 4).
    rat.object.SetPosition({-2.6f, 3.7f, -1});
    struct Case { int from, to, count; Vec3 first; };
    // Whole square rings without the centre: 3 x 3 - 1 = 8, 5 x 5 - 1 = 24, and ring 3 alone is 7
    // x 7 - 5 x 5 = 24. Each list begins at the corner with the greatest x and smallest y, so ring
    // 3 starts at (-2 + 3, 4 - 3) = (1, 1). The bat's tile (0, 2) is counted too. A range that
    // runs backwards gives nothing.
    for (const Case& c : {Case{0, 1, 8, {-1, 3}}, Case{1, 2, 24, {-1, 3}}, Case{3, 3, 24, {1, 1}}, Case{2, 0, 0, {}}}) {
        const List<Vec3> tiles = abilities.GetFreeTilesInRange(rat.object, Battle::Fighter(kara), c.from, c.to, {});
        EXPECT_EQ(tiles.Count(), c.count);
        if (c.count) EXPECT_EQ(tiles[0], c.first);
    }
    // Without a target, the first tile is the fighter's own place.
    EXPECT_EQ(abilities.GetFreeTilesInRange({}, Battle::Fighter(kara), 1, 3, {})[0], kara.object.Position());
    const List<Vec3> tiles{{0, 0}, {0, 1}, {1, 0}, {5, 5}};
    // The rat has left (1, 0), so only Zezu's tile goes and 3 stay. The second call drops the
    // tiles of both heroes, which leaves 2. Copies keep the four tiles the same for both.
    EXPECT_EQ(abilities.ReduceOccupiedPositions(tiles.Copy()).Count(), 3) << "one's own tile is free";
    EXPECT_EQ(abilities.StripListOfPLayerLocs(tiles.Copy()).Count(), 2);
}

TEST_F(Searches, BehindSomebodysBack) {
    EXPECT_TRUE(Battle::Fighter(rat).mySpriteRenderer->flipX);          // it looks at Kara
    const List<Vec3> behind = abilities.GetBehindTile({1, 0}, *kara.entityController, 9, false, Layers::Named({"TransparentFX"}), cycler.surroundingTiles);
    // The rat looks left, so behind it is the column x = 2: the tiles at y = -1, 0 and 1. With
    // nobody on the tile asked about there is no back, and the list is empty.
    EXPECT_EQ(behind.Count(), 3);
    for (const Vec3& tile : behind) EXPECT_EQ(tile.x, 2);
    EXPECT_TRUE(abilities.GetBehindTile({5, 5}, *kara.entityController, 9, false, {}, cycler.surroundingTiles).IsEmpty());
}

TEST_F(Searches, WhoIsNear) {
    // The order of these tiles decides the order of what is found: (0, 2) stands first, so the bat
    // comes before the rat, and with a limit of 1 it is the bat alone.
    const List<Vec3> twoSteps{{0, 2}, {0, 1}, {1, 0}, {2, 0}};
    struct Case { const char* when; bool standing, enemies, allies; int limit; std::string found; };
    for (const Case& c : {
        Case{"on the tiles",                true,  true,  false, 8, "bat rat "},
        Case{"in straight lines",           false, true,  false, 8, "rat "},            // Zezu covers the bat
        Case{"friends",                     false, false, true,  8, "Zezu "},
        Case{"both",                        false, true,  true,  8, "Zezu rat "},
        Case{"one of them",                 true,  true,  true,  1, "bat "},
    }) {
        SCOPED_TRACE(c.when);
        // The search also fills the calculator's defenders, and the last row's would otherwise
        // still be among them.
        battle.calculator.defenders.Clear();
        EXPECT_EQ(Names(abilities.GetNearbyEntities(Battle::Fighter(kara), true, {0.3f, 0}, c.limit, c.standing, c.enemies, c.allies, true, twoSteps)), c.found);
        EXPECT_EQ(Names(battle.calculator.defenders), c.found);
    }
    // Small, but it lies on the line from Kara to the rat. The bat is still covered by Zezu, so
    // nobody is left.
    battle.Block({0.5f, 0}, "Obstructions", {0.2f, 0.2f});
    EXPECT_EQ(Names(abilities.GetNearbyEntities(Battle::Fighter(kara), true, {0, 0}, 8, false, true, false, false, twoSteps)), "") << "walls shield";

    Battle::Fighter(rat).isDead = true;
    // In neither list the rat has no opponents to look for. Among the dead enemies its side is
    // known again, and it finds Zezu on (0, 1). Kara's tile is not one of those searched.
    cycler.enemiesList.Remove(rat.object);
    EXPECT_EQ(Names(abilities.GetNearbyEntities(Battle::Fighter(rat), true, {0, 0}, 8, true, true, false, false, twoSteps)), "") << "it has no side";
    cycler.deadEnemiesList.Add(rat.object);
    EXPECT_EQ(Names(abilities.GetNearbyEntities(Battle::Fighter(rat), true, {0, 0}, 8, true, true, false, false, twoSteps)), "Zezu ");
}

TEST_F(Searches, WhereToAttackFrom) {
    battle.variables.findPaths = battle.Add<FindPathing>("paths");
    const Layers walls = Layers::Named({"Obstructions"});
    rat.object.SetPosition({5, 0, -1});
    const List<Vec3> tiles{{4, 0}, {3, 0}, {2, 0}, {5, 3}, {6, 0}};
    battle.Block({6, 0}, "Obstructions", {0.5f, 0.5f});
    // The rat at x = 5 can be hit from (4, 0) and (3, 0), and the second is nearer to Kara. (2, 0)
    // and (5, 3) are 3 away, and (6, 0) is walled. The call removes those three from the caller's
    // own list, const or not.
    EXPECT_EQ(abilities.GetTileInRangeThatAllowsAttack(tiles, rat.object, Battle::Fighter(kara), walls, 2), Vec3(3, 0, -1));
    EXPECT_EQ(tiles.Count(), 2) << "the others are out of range or in a wall";
    EXPECT_EQ(abilities.GetTileInRangeThatAllowsAttack(newList, rat.object, Battle::Fighter(kara), walls, 2), CombatCalculator::noTile);
}

TEST_F(Searches, TheAfraidDontRunPastTheirFear) {
    battle.tracker.testPather = battle.Add<FindPathing>("paths");
    cycler.fleePositions = {{-4, 0}, {12, 0}};
    // The argument is where the fear stands. From (0, 0) the exit at -4 is nearer, but the fear at
    // -2 is in the way, so it is the one at 12. Without any exit the answer is her own place.
    EXPECT_EQ(abilities.FindClosestCombatExit({-2, 0}), Vec3(12, 0));
    EXPECT_EQ(abilities.FindClosestCombatExit({2, 0}), Vec3(-4, 0));
    cycler.fleePositions.Clear();
    EXPECT_EQ(abilities.FindClosestCombatExit({2, 0}), kara.object.Position());
}

TEST_F(Searches, StepsLeadInRings) {
    const Handle<Object> leader = Object::Make("leader");
    leader->SetActive(false);
    battle.tracker.playerController = leader->Add<PlayerController>();
    battle.tracker.playerController->findPaths = battle.Add<FindPathing>("paths");
    // A square of 2 x steps + 1 tiles a side: 3 x 3 = 9 and 5 x 5 = 25. The two odd ones are 0
    // steps, which give no tile at all, and -1, which gives one.
    for (const auto& [steps, count] : {std::pair{0, 0}, {1, 9}, {2, 25}, {-1, 1}}) EXPECT_EQ(abilities.FindAccessable(kara, Layers::Named({"Obstructions"}), steps, {0.2f, 0}).Count(), count);
}
