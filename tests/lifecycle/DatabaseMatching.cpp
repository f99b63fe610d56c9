/*
 * Hands saved skills, spells and quests to Database's Match methods and checks which values come
 * from the present definitions and which stay as saved. Skills are found by name in the catalogue
 * that the fixture installs, while spells and quests get their definition as an argument. The
 * saved object is changed in place.
 */
#include "tests/Game.h"
#include "core/SpellBase.h"
#include "story/QuestBase.h"

// A new version of the game changes what a saved thing can do, never what the player has made of it.
namespace {

struct Matching : testing::Test {
    Game game;
    SkillsHolder& catalogue = *Object::Make("Skills")->Add<SkillsHolder>();
    Matching() { game.database.defaultSkillsHolder = catalogue; }
};

TEST_F(Matching, KeepsLevelsAndLearning) {
    const Ref<SkillBase> brew = New<SkillBase>();
    brew->skillName = "Brew";
    brew->skill_Price = 3;
    brew->max_Level = 20;
    // Another entry stands before Brew, so a match that simply took the first one would miss the
    // price of 3.
    catalogue.mySkills.Add(New<SkillBase>());
    catalogue.mySkills.Add(brew);
    SkillBase mine;
    mine.skillName = "Brew";
    mine.skill_Lvl = 4;
    game.database.MatchSkill(mine);
    EXPECT_EQ(mine.skill_Price, 3);
    EXPECT_EQ(mine.skill_Lvl, 4);
    // The catalogue's 20 is not taken over for a skill, whereas the spell below does get its 30
    // from the definition.
    EXPECT_EQ(mine.max_Level, 15);
    SkillBase forgotten;
    forgotten.skillName = "Whistling";
    // A skill the catalogue doesn't know keeps its name and its price instead of being emptied or
    // dropped.
    game.database.MatchSkill(forgotten);
    EXPECT_EQ(forgotten.skillName, "Whistling");
    EXPECT_EQ(forgotten.skill_Price, 1);

    SpellBase authored, learned;
    authored.maxRange = 7;
    authored.fireMult = 2;
    authored.max_Level = 30;
    learned.percentLearned = 0.5f;
    learned.isLearned = true;
    game.database.MatchSpell(learned, authored);
    EXPECT_EQ(learned.maxRange, 7);
    EXPECT_EQ(learned.fireMult, 2);
    EXPECT_EQ(learned.max_Level, 30);
    EXPECT_EQ(learned.percentLearned, 0.5f);
    EXPECT_TRUE(learned.isLearned);
}

TEST_F(Matching, GivesQuestsTheStepsTheyHaveNow) {
    const auto quest = [](int steps) {
        QuestBase made;
        for (int i = 0; i < steps; ++i) {
            made.phases.Add(New<QuestPhaseBase>());
            made.phases[i]->phaseName = "step " + std::to_string(i);
        }
        return made;
    };
    QuestBase saved = quest(3);
    saved.phases[2]->completed = saved.phases[2]->known = true;
    // Going from three steps to five keeps the completed step 2 and adds what is lacking from the
    // definition; the new step 4 arrives hidden. Going down to two afterwards cuts the rest off,
    // even the completed step.
    game.database.MatchQuests(saved, quest(5));
    ASSERT_EQ(saved.phases.Count(), 5);
    EXPECT_TRUE(saved.phases[2]->completed);
    EXPECT_EQ(saved.phases[4]->phaseName, "step 4");
    EXPECT_TRUE(saved.phases[4]->hidden);
    game.database.MatchQuests(saved, quest(2));
    EXPECT_EQ(saved.phases.Count(), 2);
}

} // namespace
