/*
 * Tests what the place of a fight does to those in it: the level of its monsters, the ground's
 * effect on the chance to hit, and water. The party goes somewhere, meets monsters there, and
 * waits for a hero's turn before the tiles are examined.
 */
#include "tests/combat/Caverns.h"
#include "abilities/CombatAbilities.h"
#include "platform/SpriteRenderer.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

namespace {

struct Fields : Caverns {
    static int WetTiles() {
        int wet = 0;
        // Goes over 14 columns and 8 rows, adding 1 for each wet tile. It asks through the acting
        // fighter, so a turn must have begun.
        for (int x = -7; x <= 6; ++x) for (int y = -3; y <= 4; ++y) wet += Acting().entityController->IsInWaterAt({float(x), float(y)});
        return wet;
    }
    static bool Wades(const CombatController& fighter) { return fighter.entityController->inWater && fighter.entityController->waterOverlay->color.a == 1; }
    static bool IsUnder(const CombatController& fighter, const std::string& effect) {
        for (const Handle<StatChange>& it : fighter.entityStats->statChange) if (it && it->SB->statChangeTitle == effect) return true;
        return false;
    }
};

TEST_F(Fields, AreAsStrongAsThePlaceAround) {
    GoTo("outdoor_Zezivarod_Vale", {40, 18});
    // Noted before the meeting, to show that the fight keeps the level of the place.
    const int level = Scene().sceneLevel;
    EXPECT_GT(level, 1);
    Meet({"lamp_moth_1-1"});
    ASSERT_TRUE(AwaitHero());
    EXPECT_EQ(Scene().sceneLevel, level);
    const EntityStats& moth = *Fight().allEnemiesCC[0]->entityStats;
    EXPECT_GT(moth.LVL, moth.startingLVL + 1) << "stronger than in the caverns";
    EXPECT_EQ(WetTiles(), 0) << "far from the lake";
}

// Also told before the blow
TEST_F(Fields, RatsAreHarderToHitOnBareStone) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    CombatController& rat = *Fight().allEnemiesCC[0];
    std::map<bool, int> chance;
    for (int x = -7; x <= 6; ++x) for (int y = -3; y <= 3; ++y) {
        rat.object.SetPosition({float(x), float(y), -1});
        const int percent = Fight().combatCalculator->ChanceToHit(Acting(), rat);          // it has felt the ground now
        // Later tiles overwrite earlier ones of the same kind, so one chance stays for stone and
        // one for the rest. Two entries prove that both kinds were found.
        chance[rat.entityController->surfaceType.find("stone") != std::string::npos] = percent;
    }
    ASSERT_EQ(chance.size(), 2u) << "slabs lie there";
    EXPECT_LT(chance[true], chance[false]);
}

// The party was met while it stood in the lake.
TEST_F(Fields, HaveAShore) {
    GoTo("underground_Zezivarod_Caverns_lvl1", {36, -32});
    Meet({"slime_1-1"});
    ASSERT_TRUE(AwaitHero());
    EXPECT_GT(WetTiles(), 0);
    const CombatController& hero = Acting();
    // The hero walks in by itself, while the slime is pushed in below, as both ways have to be
    // noticed.
    ClickOn({-5, -2});
    stage.Frames(150);
    EXPECT_TRUE(Wades(hero));

    const CombatController& slime = *Fight().allEnemiesCC[0];
    Fight().combatAbilities->MoveTargetToLocation(slime.object, {2, -2, -1}, {0, -1}, 20, 0.15f, false);
    stage.Frames(90);
    EXPECT_TRUE(Wades(slime)) << "pushed in, on somebody else's turn";
    Look("shore");
    // The effect need not come at once, so up to four turns are passed, stopping as soon as it is
    // there.
    for (int turn = 0; turn < 4 && !IsUnder(slime, "StatFromTilewater"); ++turn) {
        ASSERT_TRUE(AwaitHero());
        Fight().SkipTurn();
        stage.Frames(60);
    }
    EXPECT_TRUE(IsUnder(slime, "StatFromTilewater")) << "wet slimes hardly burn";
}

} // namespace
