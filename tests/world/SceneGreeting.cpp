/*
 * Enters scenes that announce their title and checks the letters that appear, their placing and
 * their end, along with the flags for the first moments and two achievements counted on arrival.
 * The fixture supplies a holder, a letter to copy and a fill that asks for the title; the tests
 * then let frames pass and read the holder's children through Shown.
 */
#include "tests/world/Visit.h"
#include "core/VariableBase.h"
#include "lifecycle/AchievementBase.h"
#include "platform/Label.h"

namespace {

struct SceneGreetingTest : VisitTest {
    Handle<Object> holder = Object::Make("title", game.tracker.object);
    SceneGreetingTest() {
        holder->Add<Element>();
        const Handle<Object> letter = Object::Make("letter", game.tracker.object);
        letter->Add<Element>();
        letter->Add<Label>();
        // The template stays inactive and outside the holder, so Shown reads just the letters made
        // for a title.
        letter->SetActive(false);
        game.ui.titlePopUpHolder = holder;
        game.ui.titleLetterFade = letter;
        fill = [](SceneController& scene) { scene.titlePopUp = true; scene.sceneTitle = "Ai ji"; };
    }
    std::string Shown() const {
        std::string text;
        for (const Handle<Object>& letter : holder->Children()) text += letter->Get<Label>()->text;
        return text;
    }
};

TEST_F(SceneGreetingTest, WritesTheNameAcrossTheMiddle) {
    Enter();
    EXPECT_EQ(Shown(), "");
    game.Frames(90);
    ASSERT_EQ(Shown(), "Ai ji");
    // Positions are the letters' centres, so half a width leads to the left edge. Widths of 4, 2
    // and 6 would start at -6 and put the centres at -4, -1 and 3.
    float left = holder->Child(0)->LocalPosition().x - holder->Child(0)->Get<Label>()->PreferredWidth() / 2, width = 0;
    for (const Handle<Object>& letter : holder->Children()) {
        const float own = letter->Get<Label>()->PreferredWidth();
        EXPECT_GT(own, 0) << "also a space";
        EXPECT_NEAR(letter->LocalPosition().x, left + width + own / 2, 0.01f);
        width += own;
    }
    EXPECT_NEAR(left, -width / 2, 0.01f);
    game.Frames(310);
    EXPECT_EQ(Shown(), "");
}

TEST_F(SceneGreetingTest, GreetsNobodyWhoComesFromABattle) {
    game.variables.exitingCombat = true;
    Enter();
    game.Frames(90);
    EXPECT_EQ(Shown(), "");
    // Coming from a battle holds back the greeting of the arrival alone; a title asked for
    // directly is still written.
    Scene().AnimateSceneFromHere("Ai");
    game.Frames(90);
    EXPECT_EQ(Shown(), "Ai");
}

TEST_F(SceneGreetingTest, LetsTheFirstSecondPass) {
    Enter();
    EXPECT_TRUE(Scene().withinFirstFrames);
    // The frames add up: the flags are read after 0, 1, 32 and 74 frames.
    game.Frames();
    EXPECT_FALSE(Scene().withinFirstFrames);
    EXPECT_TRUE(Scene().withinFirstHalfSecond);
    game.Frames(31);
    EXPECT_FALSE(Scene().withinFirstHalfSecond);
    EXPECT_TRUE(Scene().withinFirstSecond);
    game.Frames(42);
    EXPECT_FALSE(Scene().withinFirstSecond);
}

TEST_F(SceneGreetingTest, CountsWhatOnlyScenesKnow) {
    const auto Achievement = [this](const char* name) {
        const Ref<AchievementBase> made = New<AchievementBase>();
        made->achievementName = name;
        game.variables.myVariables->allAchievements.Add(made);
        return made;
    };
    const Ref<AchievementBase> moons = Achievement("ACH_VISIT_ALL_MOONS"), halls = Achievement("ACH_DECALCIFY_ALL_BLEAK_HALLS");
    marks = {{"cave_rat_1-1/a/Petrified", {5, 0}}, {"cave_rat_1-1/b/Petrified", {6, 0}}, {"cave_rat_1-1/c", {7, 0}}};
    fill = [](SceneController& scene) { scene.sceneTitle = "Bleak Halls"; };
    // Two scenes are entered but the moons are tallied once, for the door. The marks and the title
    // set above hold for both visits.
    Enter("miala_door1");
    Enter("halls");
    game.Frames(60);
    EXPECT_EQ(moons->tallyRecieved, 1);
    EXPECT_EQ(halls->tallyRecieved, 5);
}

} // namespace
