#include "tests/combat/Caverns.h"

namespace {

struct Fields : Caverns {};

TEST_F(Fields, AreAsStrongAsThePlaceAround) {
    GoTo("outdoor_Zezivarod_Vale", {40, 18});
    const int level = Scene().sceneLevel;
    EXPECT_GT(level, 1);
    Meet({"lamp_moth_1-1"});
    ASSERT_TRUE(Scene().inCombat);
    EXPECT_EQ(Scene().sceneLevel, level);
    const EntityStats& moth = *Fight().allEnemiesCC[0]->entityStats;
    EXPECT_GT(moth.LVL, moth.startingLVL + 1) << "stronger than in the caverns";
}

} // namespace
