/*
 * Goes through a table of eight scenes and visits the obelisk, the sentinel and the well that it
 * lists. A find is measured by a counter that is read before the visit and has to be one higher
 * after it, so the test does not depend on what was found earlier. After the last scene it checks
 * the two feats and the hero's gain.
 */
#include "tests/story/Talks.h"
#include "core/GFText.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/StatTracker.h"
#include "rules/EntityStats.h"

// Eight obelisks, five sentinels and six wells of magic stand along the road, and all can be reached.
TEST_F(Talks, TheOldStonesOfTheRoad) {
    struct Place { const char* scene; Vec2 obelisk, sentinel, leak; };
    // Marks a place that the scene does not have; the comparisons with it below skip that visit.
    constexpr Vec2 none;
    for (const Place& p : {
        Place{"underground_Zezivarod_Caverns_lvl1", {24, -33}, {13, -36}, {19, -37}},
        Place{"outdoor_Zezivarod_Vale", {38, 15}, {46, 16}, {26, 22}},
        Place{"underground_RenaultsShelter", {26, 8}, none, {31, 20}},
        Place{"indoor_Tethrys_door1", {5, 11}, {22, 8}, {20, 6}},
        Place{"underground_Bleak_Halls_lvl1", {28, 7}, {27, 22}, none},
        Place{"outdoor_Gammon_door1", {20, 12}, none, {7, 5}},
        Place{"underground_Miala_door1", {22, 12}, none, {18, 5}},
        Place{"outdoor_White_Hill", {17, 6}, {27, 12}, none}}) {
        SCOPED_TRACE(p.scene);
        const int read = Progress().statTracker->obelisksFound.Count();
        const auto visit = [&](Vec2 where) {
            Leader().combatSafety = 60;                             // the others who live there do not matter now
            GoTo(where, p.scene);
        };
        visit(p.obelisk);
        ClickOn(Object::FindActive("Obelisk")->Position());
        // Clicks go on until the count rises, for at most 90 turns of 12 frames.
        for (int i = 0; i < 90 && Progress().statTracker->obelisksFound.Count() == read; ++i) {
            InputEvents::Click({640, 300});
            stage.Frames(12);
        }
        EXPECT_EQ(Progress().statTracker->obelisksFound.Count(), read + 1);
        stage.Frames(90);
        Look(std::string("stone_") + p.scene);
        const int open = int(GF::GetNumberCounter("SentinelWingsOpen"));
        if (p.sentinel != none) {
            // Arriving is enough here: neither wings nor wells take a press, unlike the obelisk
            // above.
            visit(p.sentinel);
            EXPECT_EQ(int(GF::GetNumberCounter("SentinelWingsOpen")), open + 1);
            Look(std::string("wings_") + p.scene);
        }
        if (p.leak != none) {
            const int drunk = Saved()._heroBase[0]->arcaneLeaksFound.Count();
            visit(p.leak);
            EXPECT_EQ(Saved()._heroBase[0]->arcaneLeaksFound.Count(), drunk + 1);
            Look(std::string("leak_") + p.scene);
        }
    }
    for (const char* feat : {"ACH_FIND_ALL_OBELISKS", "ACH_ACTIVATE_ALL_ANGELS"}) EXPECT_TRUE(Parser::GetAchievementBase(Progress().allAchievements, feat)->completed) << feat;
    // The test does not set this itself; the round has to leave the first hero with exactly 1.
    EXPECT_EQ(Saved()._heroBase[0]->enhancedSTR, 1);
}
