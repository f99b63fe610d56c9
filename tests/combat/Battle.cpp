#include "tests/Stage.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "platform/Content.h"
#include "platform/Display.h"
#include "platform/Scenes.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// The game as players know it: a monster of the caverns touches the party.
namespace {

struct Battle : testing::Test {
    Stage stage;
    Battle() {
        Content::Open(SOURCE_FOLDER "/content");
        Scenes::Load("menu_start");
        stage.Frames(90);
        MeetRat();
    }
    ~Battle() override { Display::Close(); }

    static PlayerController& Leader() { return *Tracker::ST->playerController; }
    static CombatCycler& Fight() { return *SceneController::sceneController->combatCycler; }

    void MeetRat() {
        for (const Handle<EntityController>& it : SceneController::sceneController->allEntities) {
            if (!it->object.name.starts_with("cave_rat")) continue;
            Leader().combatSafety = it->entityState->combatSafety = -1;
            it->object.SetPosition(Leader().object.Position());
        }
        for (int i = 0; i < 600 && !(SceneController::sceneController->combatCycler && Fight().roundBegun); ++i) stage.Frames();
    }
};

TEST_F(Battle, BringsEverybodyOntoTheField) {
    ASSERT_EQ(World::SceneName(), "combat_underground");
    ASSERT_TRUE(Fight().roundBegun);
    EXPECT_EQ(Fight().heroesList.Count(), 3);
    EXPECT_GE(Fight().enemiesList.Count(), 1);
    for (const Handle<Object>& hero : Fight().heroesList) EXPECT_LT(hero->Position().x, 0) << hero->name;
    for (const Handle<Object>& enemy : Fight().enemiesList) EXPECT_GE(enemy->Position().x, 0) << enemy->name;
    EXPECT_FALSE(Leader().object.IsActive()) << "the heroes stand for themselves";
}

} // namespace
