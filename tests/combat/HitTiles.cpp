/*
 * Checks how the CombatCalculator chooses places and targets on the grid: free neighbours, the
 * nearest, farthest and opposite tile of a list, and the enemies along a line. Obstacles are real
 * objects on named layers, so an answer depends on the mask that is passed.
 */
#include "tests/Battle.h"

TEST(HitTiles, FreeOnesLieAround) {
    Battle battle;
    const Layers walls = Layers::Named({"Obstructions"}), all = Layers::Named({"Obstructions", "TransparentFX"});
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {1, 0});
    battle.BeginTurn(kara);
    battle.Block({0, 1}, "Obstructions", {0.9f, 0.9f});
    const auto free = [&](Layers mask, bool toggle) { return battle.calculator.GetFreeTiles(kara.object.Position(), kara.entityController, mask, toggle); };

    // Eight neighbours less the blocked one. With the wider mask and the toggle, the rat's tile
    // goes as well and leaves 6.
    EXPECT_EQ(free(walls, false).Count(), 7);
    const List<Vec3> fewer = free(all, true);
    EXPECT_EQ(fewer.Count(), 6);
    EXPECT_FALSE(fewer.Contains({1, 0, -1}));
    // The search must leave the rat's buffer switched off.
    EXPECT_FALSE(rat.myBuffer->IsActive());
    EXPECT_EQ(battle.calculator.GetFreeTilesLimitedScope(kara.object.Position(), {}, walls, false, -1, 2, -2, 2).Count(), 4);

    // The fallen take no place.
    Battle::Fighter(rat).isDead = true;
    EXPECT_EQ(free(all, true).Count(), 7);
}

TEST(HitTiles, OneOfSeveral) {
    Battle battle;
    battle.Block({2, -3}, "Obstructions");
    const Layers walls = Layers::Named({"Obstructions"});
    const CombatCalculator& hits = battle.calculator;
    const List<Vec3> tiles{{2, 2}, {2, 3}, {2, -3}, {6, 1}, {7, 1}, {-8, 1}, {3, 4}, {1, 1}};
    // 1.5 and 2.5 both become 2. Rounding up would find (2, 3), which is also in the list.
    EXPECT_EQ(hits.GetClosestTile({1.5f, 2.5f}, tiles), Vec3(2, 2));                // halves are rounded to even
    EXPECT_EQ(hits.GetClosestTile({200, 0}, tiles), CombatCalculator::noTile);
    EXPECT_EQ(hits.GetFurthestTile({2, 1}, {}, tiles, walls), Vec3(6, 1));          // the edge of the field is out of reach
    EXPECT_EQ(hits.GetOppositeTile({2, 1}, {2, 3}, tiles, walls), Vec3(2, 3));
    EXPECT_EQ(hits.GetOppositeTile({1, 3}, {1, 2}, List<Vec3>{{2, 2}, {6, 1}}, walls), Vec3(6, 1));
    // The one tile on offer is the blocked one, so there is nothing to choose.
    EXPECT_EQ(hits.GetOppositeTile({2, 1}, {2, 3}, List<Vec3>{{2, -3}}, walls), CombatCalculator::noTile);
}

TEST(HitTiles, EnemiesOnALine) {
    Battle battle;
    battle.AddHero("Kara", {0, 0});
    EntityStats &far = battle.AddEnemy("far", {4, 0}), &near = battle.AddEnemy("near", {2, 0}), &hidden = battle.AddEnemy("hidden", {3, 0});
    battle.AddEnemy("aside", {2, 2});
    Battle::Fighter(hidden).hidden = true;
    battle.calculator.CheckForEnemiesInPath({-1, 0}, {5, 0});
    // The far rat was added first, so the order comes from the distance along the line. The hidden
    // one and the one beside the line are left out.
    ASSERT_EQ(battle.calculator.defenders.Count(), 2);
    EXPECT_EQ(battle.calculator.defenders[0], Handle<Object>(near.object));
    EXPECT_EQ(battle.calculator.defenders[1], Handle<Object>(far.object));
}
