/*
 * Sets the clock, calls GrowPlants on the entered scene and checks how far plants, ores and heroes
 * in training have come. Stashes and posts are made by hand and added after Enter, so that the
 * arrival itself does not advance them. Time comes from the clock and the skipped days, or from
 * the first argument when that is not zero.
 */
#include "tests/world/Visit.h"
#include "core/Named.h"
#include "core/SpellBase.h"
#include "core/VariableBase.h"
#include "platform/Label.h"
#include "presentation/FadeToNothing.h"
#include "presentation/DayNightController.h"
#include "rules/Leveler.h"
#include "world/KioskBase.h"
#include "world/StashBase.h"

namespace {

struct SceneGrowthTest : VisitTest {
    DayNightController& clock = *game.tracker.dayNightController;
    VariableBase& progress = *game.variables.myVariables;
    SceneGrowthTest() {
        game.Need(game.tracker.leveler);
        game.tracker.alertText = game.Add<Label>("alert", game.tracker.object);
        game.tracker.alertText->object.Add<FadeToNothing>();
    }

    static Ref<StashBase> Plant(float daysToRegrow, float grown = 0) {
        const Ref<StashBase> plant = New<StashBase>();
        plant->daysToRegrow = daysToRegrow;
        plant->growthTimer = grown;
        return plant;
    }
};

TEST_F(SceneGrowthTest, WhatWasTakenGrowsBack) {
    Enter();
    const Ref<StashBase> herb = Plant(4), ore = Plant(4), charmed = Plant(4);
    charmed->timeMultiplier = 2;
    charmed->multiplyDecreaser = 0.75f;
    Record().plantStashes = {herb, charmed, ore};
    Record().oreStashes = {ore};
    // One day counts, 3 - 2, and a plant that needs 4 days gains 1 / 4 = 0.25. The charmed one
    // gains double, 0.5, and its multiplyDecreaser falls by that gain from 0.75 to 0.25.
    clock.globalTime = 3;
    progress._acceleratedTime = 2;                  // nothing grows in days that were skipped
    Scene().GrowPlants(0, false);
    EXPECT_EQ(herb->growthTimer, 0.25f);
    EXPECT_EQ(ore->growthTimer, 0.25f) << "once, though it stood in both lists";
    // The ore is taken out of the plants' list, which leaves herb and charmed there.
    EXPECT_EQ(Record().plantStashes.Count(), 2);
    EXPECT_EQ(charmed->growthTimer, 0.5f);
    EXPECT_EQ(charmed->multiplyDecreaser, 0.25f);
    // Half a day is given directly: 0.5 / 4 = 0.125 for the herb. The charmed plant gains 0.25,
    // which uses up the rest of its multiplyDecreaser and sets its multiplier back to 1.
    Scene().GrowPlants(0.5f, false);
    EXPECT_EQ(herb->growthTimer, 0.375f);
    EXPECT_EQ(charmed->growthTimer, 0.75f);
    EXPECT_EQ(charmed->timeMultiplier, 1) << "the charm is used up";
    // Growth stops at 1, however many days have passed.
    clock.globalTime = 100;
    Scene().GrowPlants(0, false);
    EXPECT_EQ(herb->growthTimer, 1);
}

// A level at a time; what is left counts for the next.
TEST_F(SceneGrowthTest, HeroesLearnAtTheirPosts) {
    Enter();
    HeroBase& kara = *game.party.allCharacterStats[0]->heroBase;
    kara.totalMND = 20;
    const Ref<SpellBase> spell = New<SpellBase>();
    spell->skillName = "MagicMissile";
    spell->cappedLevel = 9;
    kara.mySpells.Add(spell);
    const auto post = [&](const char* skill, float trained) {
        const Ref<KioskBase> made = New<KioskBase>();
        made->characterAssigned = "Kara";
        made->mySkillName = skill;
        made->growthTimerRealtime = trained;
        made->neededForAdvancement = 2;
        progress.allKiosks.Add(made);
        return made;
    };
    // With one day gone and 2 needed, music goes from 4 to 4 + 1 - 2 = 3 although another level
    // would be covered, and missile from 1 to 0. The post at 9999 is passed over entirely, down to
    // its recorded time.
    const Ref<KioskBase> music = post("Music", 4), missile = post("MagicMissile", 1), closed = post("Music", 9999);
    SkillBase& skill = *Named::Last(kara.mySkills, &SkillBase::skillName, "Music");
    const float before = skill.skill_Progress;
    clock.globalTime = 1;
    Scene().GrowPlants(0, false);
    EXPECT_EQ(music->growthTimerRealtime, 3);
    EXPECT_GT(skill.skill_Progress, before);
    EXPECT_EQ(missile->growthTimerRealtime, 0);
    EXPECT_GT(spell->skill_Progress, 0);
    EXPECT_NEAR(spell->percentLearned, 0.12f, 0.0001f);
    EXPECT_EQ(closed->growthTimerRealtime, 9999);
    EXPECT_EQ(closed->lastRecordedGlobalTime, 0);
    EXPECT_EQ(music->lastRecordedGlobalTime, 1);
}

} // namespace
