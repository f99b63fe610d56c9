/*
 * Drives an Invoker from outside: a test fills its fields, names a function by string, switches
 * its object on and then looks at what changed in the world. The shared fixture holds a game whose
 * four containers are real objects, because the tests hang gates, wolves and rats under them to be
 * found by name. The last test comes from the other side and lets an InvokerNode of a talk make
 * its own copies of a template.
 */
#include "story/Invoker.h"
#include "core/SceneBase.h"
#include "platform/Log.h"
#include "story/DialogueGraph.h"
#include "story/ScrollController.h"
#include "tests/Game.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityState.h"

namespace {

struct Script : testing::Test {
    // Must stay the first member: members are built in the order of declaration, and the two
    // references below need a running game.
    Game game;
    ContainerDataHandler& containers = game.Serve(game.scene.containerDataHandler);
    Invoker& action = Inactive("action");

    Script() {
        for (Handle<Object>* place : {&containers.townsfolkContainerTransform, &containers.heroContainerTransform, &containers.entityContainerTransform, &containers.triggerContainerTransform})
            *place = Object::Make("container");
    }
    // The object is switched off before the component is added, so adding it does not yet count as
    // being enabled.
    static Invoker& Inactive(const char* name) {
        const Handle<Object> object = Object::Make(name);
        object->SetActive(false);
        return *object->Add<Invoker>();
    }
    // Off and then on, because an object left active by the run before would not be enabled anew.
    void Do(const char* function) {
        action.functionToInvoke = function;
        action.object.SetActive(false);
        action.object.SetActive(true);
    }
};

TEST_F(Script, ActsEachTimeItIsEnabled) {
    const Handle<Object> gate = Object::Make("gate", containers.triggerContainerTransform);
    action.listOfThings = {"gate"};
    for (int time = 0; time < 2; ++time) {
        // Closed again before each run, so the second pass proves that a second enabling acts too.
        gate->SetActive(false);
        Do("ActivateTriggers");
        EXPECT_TRUE(gate->IsActive());
    }
    gate->SetActive(false);
    action.invokeDelay = 0.5f;
    Do("ActivateTriggers");
    EXPECT_FALSE(action.activated);
    // The delay must end between the two looks: the gate is still shut after 29 frames and open
    // after 32.
    game.Frames(29);
    EXPECT_FALSE(gate->IsActive());
    game.Frames(3);
    EXPECT_TRUE(gate->IsActive() && action.activated);

    // Collecting starts only here and the delay is back at zero, so the one error counted belongs
    // to the unknown name.
    Log::Collector log;
    action.invokeDelay = 0;
    Do("Unknown");
    EXPECT_EQ(log.errors.size(), 1u);
}

TEST_F(Script, TheLastOfOneNameIsMeant) {
    // The hero's wolf is made first and still wins over the townsman's, so the container decides
    // and not the order of making.
    const Handle<Object> waiting = Object::Make("Wolf", containers.heroContainerTransform);
    Object::Make("Wolf", containers.townsfolkContainerTransform);
    action.listOfThings = {"Wolf", "Nobody"};
    EXPECT_TRUE(action.GetEntity(0) == waiting);
    EXPECT_TRUE(action.GetEntity(1) == waiting) << "whom it does not find changes nothing";
}

// ---- What it does

TEST_F(Script, EachRunTakesTheNextPlace) {
    game.AddHero("Kara");
    PlayerController& leader = game.AddLeader({0, 0});
    game.Frames();
    action.entityName = "Player";
    action.entity = leader.object;
    action.listOfFloats = {3.5f, 7};
    // Each run takes the entry that activationCount points at: the first goes to {2, 0}, the
    // second to {2, 3}, and the count ends at 2.
    action.moveLocation = {{2, 0}, {2, 3}};
    for (const Vec2 place : {Vec2(2, 0), Vec2(2, 3)}) {
        Do("MoveEntityLocation");
        game.Frames(90);
        EXPECT_EQ(Vec2(leader.object.Position()), place);
    }
    EXPECT_EQ(action.activationCount, 2);
}

TEST_F(Script, AWellOfMagicIsDrunkFromOnce) {
    const Ref<HeroBase> travelled = New<HeroBase>(), stranger = New<HeroBase>();
    travelled->originalName = "Bodo";
    stranger->originalName = "Nobody";
    travelled->hasJoined = true;
    game.database._heroBaseCollection = {travelled, stranger};
    action.otherName = "leak_AGI";
    // Run twice on purpose: the hero who has joined must end with 1 and not 2.
    for (int time = 0; time < 2; ++time) Do("AddArcaneLeak");
    EXPECT_EQ(travelled->enhancedAGI, 1);
    EXPECT_EQ(stranger->enhancedAGI, 0);
}

TEST_F(Script, OneWhoIsGoneForGoodIsForgotten) {
    SceneBase& record = *(game.scene.thisScene = New<SceneBase>());
    for (const char* name : {"rat/Spawned", "wolf"}) {
        game.AddCreature(name, {50, 50}).object.SetParent(containers.entityContainerTransform);
        record._lookup_entityNames.Add(name);
        record._lookup_entities.Add(New<EntityState>());
        record._lookup_entities.Last()->_lookup_entityName = name;
        // Cleared so that the name in the list is looked up, and not the creature of the pass
        // before.
        action.entity = nullptr;
        action.amount = 9999;
        action.listOfThings = {name};
        Do("DestroyGameObject");
    }
    ASSERT_EQ(record._lookup_entityNames.Count(), 1) << "whoever came during this visit leaves no trace";
    // The two lists go by the same index. The spawned rat's entries are gone, so index 0 is now
    // the wolf.
    EXPECT_TRUE(record._lookup_entities[0]->removedAfterCombat);
    EXPECT_EQ(containers.entityContainerTransform->ChildCount(), 0);
}

// ---- In a talk

TEST_F(Script, ATalkSetsItOffAndClearsItAway) {
    game.tracker.invoker = Inactive("template");
    ScrollController& scroll = game.Serve(game.ui.scrollController);
    InvokerNode node;
    node.invokeFunction = "Blank";
    node.invokeString = "\"Hm!";
    node.listOfThings = {"a"};
    // Counts active roots only, which leaves out the template itself, as that stays switched off.
    const auto copies = [] {
        int count = 0;
        for (const Handle<Object>& root : World::Roots()) count += root->name.starts_with("template") && root->IsActive();
        return count;
    };
    node.Act(scroll, true);
    EXPECT_EQ(copies(), 1);
    game.Frames(50);
    EXPECT_EQ(copies(), 1);
    game.Frames(15);
    EXPECT_EQ(copies(), 0);

    scroll.object.SetActive(false);
    node.Act(scroll, true);
    game.Frames();
    EXPECT_EQ(copies(), 0) << "with the scroll closed it goes at once";
}

} // namespace
