/*
 * Plays a real game to see an achievement reached by walking, shown on its page and gone again in
 * a new game, then holds the goals against the content that can fulfil them. The first test takes
 * its achievement by position in Progress().allAchievements, the second looks four of them up by
 * name. The first depends on its order: reach the goal, read the page, delete the saves, load.
 */
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/StatTracker.h"
#include "platform/Label.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "tests/Play.h"
#include "world/SpawnEntites.h"
#include <map>
#include <set>

namespace {

struct Achievements : Play {
    static AchievementBase& First() { return *Progress().allAchievements[0]; }
};

TEST_F(Achievements, AreReachedOnceInEachGame) {
    // Half a tile below the 1,000 that the page shows as the goal, so a walk towards a point three
    // units away carries the tally across it.
    Progress().statTracker->tilesTraversed = 999.5f;
    ClickOn(Vec2(Leader().object.Position()) + Vec2(0, 3));
    stage.Frames(60);
    EXPECT_TRUE(First().completed);
    Look("achievement");

    UI().ToggleSettings();
    stage.Frames(3);
    Press(*Shown().settingsUIElements[0]->Child("Menu")->Child("Achievements"));
    Object& page = *Shown().achievementElements[0];
    Press(*page.Child("All")->Child("ACH_WALK_1000"));
    Look("achievements");
    EXPECT_EQ(page.Child("Name")->Get<Label>()->text, "First Steps");
    EXPECT_TRUE(page.Child("Count")->Get<Label>()->text.ends_with(" / 1,000"));
    Press(*page.Child("All")->Child("ACH_VISIT_ALL_MOONS"));
    EXPECT_EQ(page.Child("Count")->Get<Label>()->text, "0 / 3");
    Press(*page.Child("Close"));
    EXPECT_FALSE(page.IsActiveInScene());

    // Without any saved game the next one begins anew.
    Database& saved = Saved();
    // Comes before the deletes, because a write still under way could put a file back after them.
    // Save and backup both go, so that neither can be loaded in place of a new game.
    saved.FinishSaving();
    Files::Delete(saved.GetLoadPath(Database::beginning));
    Files::Delete(saved.BackupPath(Database::beginning));
    saved.LoadLastSave();
    stage.Frames(90);
    EXPECT_FALSE(First().completed);
    // A bound instead of zero, as the new game has already run for 90 frames; a tally carried over
    // from the old one would be near 1,000.
    EXPECT_LT(First().tallyRecieved, 10);
}

TEST_F(Achievements, AskForNoMoreThanThereIs) {
    int species = 0, characteristics = 0, potions = 0;
    std::set<std::string> shared;
    for (const Handle<Object>& origin : Content::Templates("Prefabs/Monsters")) {
        int own = 0;
        // Species traits count once per monster that has them, the others once per name. Two
        // monsters with two species traits each and one trait in common give species 2,
        // characteristics 4 and shared 1, so at most 5 characteristics can be learned.
        for (const Ref<TraitBase>& trait : Scene().spawnEntities->Reserve(origin->name)->Get<FeatController>()->allTraits)
            if (trait->speciesTrait) ++own;
            else shared.insert(trait->actualName);
        species += own > 0;
        characteristics += own;
    }
    for (const Ref<RecipeList>& recipe : Saved().defaultRecipeHolder->potionRecipes) potions += recipe->category == "Potion";
    // Each name goes with the most that can be had. A goal may lie below that number, but one
    // above it could never be reached.
    for (const auto& [name, most] : std::map<std::string, int>{{"ACH_LEARN_ALL_TRAITS", species}, {"ACH_LEARN_ALL_CHARACTERISTICS", characteristics + int(shared.size())},
                                                               {"ACH_BREW_EVERY_POTION", potions}, {"ACH_COMPLETE_ALL_QUESTS", Saved().defaultQuestHolder->myQuests.Count()}})
        EXPECT_LE(Parser::GetAchievementBase(Progress().allAchievements, name)->tallyNeeded, most) << name;
}

} // namespace
