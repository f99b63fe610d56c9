/*
 * Checks when a monster's touch starts a battle, what holds it off, and what the battle scene is
 * told beforehand. The fixture puts a wolf within reach of the leader, and Attacks() asks for one
 * battle and takes it back, so a test can ask many times in one world. Where the aftermath
 * matters, tests call CheckCreature or TriggerCombatFromOtherSource themselves and look at the
 * roster, the database and the music. The last test turns to trigger areas.
 */
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "exploration/LoadNewArea.h"
#include "platform/Camera.h"
#include "platform/Clip.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "presentation/TimeController.h"
#include "story/TriggerController.h"
#include "tests/Game.h"
#include "world/EntityState.h"

namespace {

// A wolf stands right before the leader.
struct PlayerBattlesTest : testing::Test {
    Log::Collector log;                                     // every battle leaves a warning
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    EntityStats& bodo = game.AddHero("Bodo");
    GenerateMonsterRoster& fighters = game.Serve(game.tracker.generateMonsterRoster);
    PlayerController& leader = game.AddLeader({0, 0});
    EntityController& wolf = game.AddCreature("wolf_1-1/3", {0.2f, 0}, true);
    EntityState& state = *wolf.entityState;

    // The high combatSafety keeps the wolf from starting a battle of its own during the two frames
    // of setup; it drops to -1 at the end because zero still protects.
    PlayerBattlesTest() {
        game.Serve(game.tracker.timeController);
        game.scene.loadNewArea = leader.loadNewArea = game.Add<LoadNewArea>("Loader");
        game.scene.combatName = "engine_hall";
        leader.combatSafety = 1000;
        game.Frames(2);
        state.mySpawnables = List<std::string>{"wolf_1-1", "wolf_2-1"};
        leader.combatSafety = state.combatSafety = -1;
    }
    // Whether a battle begins in this moment. Afterwards it was never there.
    bool Attacks() {
        // Asks once, straight away, and reads the answer before wiping it. StopAll() ends the
        // entry into battle that has just begun, and disableAllClicking must be lowered since it
        // would refuse the next battle. What a battle does to hidden and hiddenBeforeCombat stays,
        // and SomeAreNotSeenAndSomeNotHeld reads it.
        leader.CheckCreature(wolf);
        const bool attacks = leader.enteringBattle;
        leader.StopAll();
        leader.enteringBattle = game.scene.disableAllClicking = false;
        leader.combatSafety = state.combatSafety = -1;
        return attacks;
    }
};

TEST_F(PlayerBattlesTest, MonstersAttackThoseWhomTheyTouch) {
    EXPECT_TRUE(Attacks());
    for (bool* flag : {&state.sleeping, &state.petrified, &game.variables.allDied, &game.scene.disableAllClicking.isRaised}) {
        *flag = true;
        EXPECT_FALSE(Attacks());
        *flag = false;
    }
    leader.combatSafety = 0;
    EXPECT_FALSE(Attacks());
    state.combatSafety = 0;
    EXPECT_FALSE(Attacks());
    Time::scale = 0;
    EXPECT_FALSE(Attacks());
    Time::scale = 1;
    wolf.object.SetPosition({3, 0});
    EXPECT_FALSE(Attacks());
    // The wolf is out of the leader's reach now, but a touch on a follower counts too, as long as
    // that follower has hit points.
    bodo.entityController->myCollider = *bodo.object.Add<BoxCollider>();
    bodo.object.SetPosition({3, 0});
    EXPECT_TRUE(Attacks());
    game.party.allCharacterStats[1]->hitPoints = 0;
    EXPECT_FALSE(Attacks());
}

TEST_F(PlayerBattlesTest, SomeAreNotSeenAndSomeNotHeld) {
    leader.myEntityController->entityState->hidden = true;
    wolf.spotDistance = -5;                                 // it sees nobody
    EXPECT_FALSE(Attacks());
    state.pursuing = true;
    EXPECT_TRUE(Attacks());
    EXPECT_TRUE(leader.hiddenBeforeCombat);
    EXPECT_FALSE(leader.myEntityController->entityState->hidden);

    game.spells.etherwalkTimer = 0.5f;
    EXPECT_FALSE(Attacks());
    FeatController& nature = *wolf.object.Add<FeatController>();
    nature.m_BodyType = FeatController::BodyType::Incorporeal;
    wolf.combatController->featController = nature;
    EXPECT_TRUE(Attacks());

    // The boss of a cutscene is always met.
    nature.m_BodyType = FeatController::BodyType::Basic;
    // Etherwalk still runs, the wolf has a Basic body, sees nobody and no longer pursues, and
    // clicks are disabled: these grounds refused a battle before, and the boss overrides them
    // together.
    leader.myEntityController->entityState->hidden = game.scene.cutsceneWithCombat = game.scene.disableAllClicking = wolf.entityStats->isBoss = true;
    state.pursuing = false;
    EXPECT_TRUE(Attacks());
}

TEST_F(PlayerBattlesTest, WithoutAPlaceToFightTheyLetGo) {
    log.warnings.clear();
    game.scene.combatName = "no_such_place";
    // Called directly, since Attacks() would set combatSafety back to -1. As zero already refuses
    // a battle, the 5 keeps the wolf from trying again at once.
    leader.CheckCreature(wolf);
    EXPECT_FALSE(leader.enteringBattle);
    EXPECT_FALSE(game.scene.disableAllClicking);
    EXPECT_EQ(leader.combatSafety, 5);
    EXPECT_EQ(log.warnings.size(), 1u);
}

TEST_F(PlayerBattlesTest, ABattleIsHandedOver) {
    // This battle really loads its scene, so whatever the test still reads or the frames still
    // need has to outlive the old one.
    for (const Handle<Object>& thing : {Handle<Object>(game.tracker.object), Handle<Object>(kara.object), Handle<Object>(bodo.object), Handle<Object>(leader.mainCamera->object)})
        thing->KeepAcrossScenes();
    game.sounds.combatMusic = List<Ref<Clip>>{New<Clip>(), New<Clip>()};
    game.sounds.combatMusicTime = List<float>{0, 12};
    wolf.combatController->musicIndex = 1;
    state.unnoticed = state.cannotFleeFrom = true;
    bodo.entityController->entityState->watching = true;
    // The roster takes the part before the first slash, guard_2-1, while _enemyToRemove keeps the
    // wolf's full name. At (50, 50) the ally is far from the wolf and joins because it is handed
    // in.
    EntityController& ally = game.AddCreature("guard_2-1/gate/Spawned", {50, 50});
    leader.myEntityController->entityState->hidden = true;

    leader.TriggerCombatFromOtherSource(wolf, List<Handle<EntityController>>{ally});
    EXPECT_TRUE(game.scene.disableAllClicking);
    EXPECT_EQ(fighters.monsterRoster, state.mySpawnables) << "the same list: who falls is gone from it";
    ASSERT_EQ(fighters.allyRoster.Count(), 1);
    EXPECT_EQ(fighters.allyRoster[0], "guard_2-1");
    EXPECT_TRUE(fighters.cannotFlee);
    EXPECT_TRUE(game.variables.ambushed);
    EXPECT_EQ(game.database._enemyToRemove, "wolf_1-1/3");
    EXPECT_FALSE(bodo.entityController->entityState->watching);
    EXPECT_TRUE(leader.hiddenBeforeCombat && !leader.myEntityController->entityState->hidden) << "nobody fights as a shadow";

    for (int i = 0; i < 10 && World::SceneName() != "engine_hall"; ++i) game.Frames();
    EXPECT_EQ(World::SceneName(), "engine_hall");
    EXPECT_EQ(game.sounds.selectedCombatMusic, game.sounds.combatMusic[1]);
    EXPECT_EQ(game.sounds.selectedCombatTime, 12);
}

TEST_F(PlayerBattlesTest, TriggersKnowWhoIsInTheirArea) {
    TriggerController& trap = game.Add<TriggerController>("trap");
    EXPECT_FALSE(leader.CheckTrigger(trap, {0, 0}));
    trap.colliderBounds = *trap.object.Add<BoxCollider>();
    EXPECT_TRUE(leader.CheckTrigger(trap, {0.5f, 0}));
    trap.triggerByUse = true;
    EXPECT_FALSE(leader.CheckTrigger(trap, {0, 0}));
    trap.triggerByUse = trap.onThisTrigger = false;
    trap.disableFirstTime = true;
    trap.invokeFunction = "ChooseChatter";
    // The order matters: Reziri is not in the party, so the trap stays active; Bodo is, so it
    // fires and disableFirstTime switches it off.
    for (const char* speaker : {"Reziri", "Bodo"}) {
        trap.listOfStrings = {speaker};
        EXPECT_EQ(leader.CheckTrigger(trap, {0.5f, 0}), speaker == std::string("Bodo"));
        EXPECT_EQ(trap.object.IsActive(), speaker != std::string("Bodo")) << "what only Reziri would say waits until he is here";
    }
    trap.object.SetActive(true);

    // Pretends that the leader already stands inside, so that a check from outside counts as
    // leaving.
    trap.onThisTrigger = trap.disableOnLeave = true;
    EXPECT_FALSE(leader.CheckTrigger(trap, {0.6f, 0}));
    EXPECT_FALSE(trap.onThisTrigger);
    EXPECT_FALSE(trap.object.IsActive());
}

} // namespace
