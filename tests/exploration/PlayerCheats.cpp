/*
 * Checks the cheat keys: holding Y, U, O and P together turns them on, and from then on a letter
 * pressed with Shift acts on the party, the monsters or the language. Press() plays one full
 * keystroke, and the test that is not about the unlocking sets the flag itself.
 */
#include "core/SceneBase.h"
#include "core/SpellBase.h"
#include "platform/InputEvents.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "rules/Leveler.h"
#include "tests/Game.h"
#include "world/EntityState.h"

namespace {

struct PlayerCheatsTest : testing::Test {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    PlayerController& leader = game.AddLeader({2, 3});
    bool& cheats = game.variables.myVariables->cheatMode;
    PlayerCheatsTest() {
        game.ui.buttonLineUp.Resize(8);
        game.Frames(2);
    }

    // A frame passes with the keys down and another after their release, so the next Press()
    // counts as a new stroke.
    void Press(KeyCode key, bool withShift = true) {
        if (withShift) InputEvents::Press(KeyCode::LeftShift);
        InputEvents::Press(key);
        game.Frames();
        InputEvents::Release(key);
        InputEvents::Release(KeyCode::LeftShift);
        game.Frames();
    }
};

TEST_F(PlayerCheatsTest, WorkOnceFourKeysWereHeld) {
    Press(KeyCode::E);
    EXPECT_EQ(kara.hitPoints, 20);
    for (const KeyCode key : {KeyCode::Y, KeyCode::U, KeyCode::O}) InputEvents::Press(key);
    game.Frames();
    EXPECT_FALSE(cheats);
    InputEvents::Press(KeyCode::P);
    game.Frames();
    EXPECT_TRUE(cheats);
    Press(KeyCode::E, false);
    EXPECT_EQ(kara.hitPoints, 20);
    Press(KeyCode::E);
    EXPECT_EQ(kara.hitPoints, 1);
}

TEST_F(PlayerCheatsTest, HelpToTryThings) {
    cheats = true;
    game.Serve(game.tracker.leveler);
    const Ref<SpellBase> spark = New<SpellBase>();
    spark->skillName = "Spark";
    // The spell stands at its cap of 3, so P has to lift cap and level together to 4.
    spark->cappedLevel = 3;
    spark->skill_Lvl = 3;
    kara.skillsHolder->mySpells.Add(spark);
    Press(KeyCode::P);
    EXPECT_EQ(spark->skill_Lvl, 4);
    EXPECT_EQ(spark->cappedLevel, 4);

    kara.LVL = 50;                                          // more than 100 points are worth
    Log::Collector log;
    Press(KeyCode::L);
    EXPECT_EQ(kara.experiencePoints, 100);
    EXPECT_TRUE(log.Has("Transcribe Book")) << "the same key without Shift counts too";

    EntityController& rat = game.AddCreature("rat_1-1/1", {9, 9}, true);
    game.scene.allEntities.Add(rat);
    game.scene.thisScene = New<SceneBase>();
    game.scene.thisScene->_lookup_entities.Add(rat.entityState);
    // Holds the state by itself, because Q may take the creature away and rat would then refer to
    // nothing.
    const Ref<EntityState> state = rat.entityState;
    Press(KeyCode::Q);
    EXPECT_TRUE(state->removedAfterCombat);
    EXPECT_TRUE(game.scene.allEntities.IsEmpty());

    const std::string before = Locales::Selected().code;
    Press(KeyCode::Z);
    EXPECT_NE(Locales::Selected().code, before);
    // The language belongs to Locales and not to the fixture, so it must be put back for later
    // tests.
    Locales::Select(*Locales::Find(before));
}

} // namespace
