/*
 * Checks what a scene's record keeps of creatures, heroes, townsfolk and triggers from one visit
 * to the next. A test says beforehand what stands in the scene, calls Enter, changes the objects
 * in place and calls Leave, which writes them to the record. It then reads the record itself or
 * enters again and looks at what was restored. Objects are looked up by name, so the names tie a
 * visit to the one before.
 */
#include "tests/world/Visit.h"
#include "combat/CombatController.h"
#include "core/VariableBase.h"
#include "platform/Clip.h"
#include "presentation/DayNightController.h"
#include "world/WandererController.h"

namespace {

struct ContainerDataHandlerTest : VisitTest {
    // The names and the states are two lists in the same order, so the index of a name finds its
    // state. The name must be in the record, for the index is not checked.
    const EntityState& StateOf(const std::string& name) { return *Record()._lookup_entities[Record()._lookup_entityNames.IndexOf(name)]; }
};

TEST_F(ContainerDataHandlerTest, FindsCreaturesAsTheyWereLeft) {
    marks = {{"cave_rat_1-1/a", {5, 3}}, {"slime_1-1/a", {6, 3}}, {"horn_beetle_1-1/a", {20, 9}}};
    Enter();
    EntityController &rat = *Find("cave_rat_1-1/a"), &slime = *Find("slime_1-1/a");
    // Creatures keep fractions of a tile, whereas the heroes' places are rounded.
    rat.object.SetPosition({8.25f, 2.5f, -1});
    rat.CheckFlip(0, 1);
    rat.entityState->sleeping = true;
    slime.entityState->petrified = true;
    Leave();
    marks.clear();                                  // they only say who stands there at first
    Enter("elsewhere");
    Enter();

    // The first two references belong to the creatures of the first visit, so both are looked up
    // again.
    EntityController &ratAgain = *Find("cave_rat_1-1/a"), &slimeAgain = *Find("slime_1-1/a");
    EXPECT_EQ(ratAgain.object.Position(), Vec3(8.25f, 2.5f, -1));
    EXPECT_TRUE(ratAgain.mySpriteRenderer->flipX);
    EXPECT_TRUE(ratAgain.entityState->sleeping);
    EXPECT_TRUE(ratAgain.anim->GetBool("Sleeping"));
    EXPECT_FALSE(slimeAgain.mySpriteRenderer->flipX);
    EXPECT_FALSE(slimeAgain.anim->GetBool("Sleeping"));
    EXPECT_TRUE(slimeAgain.anim->GetBool("Petrified"));
    // The beetle was never touched, and with the marks gone its place can only come from the
    // record.
    EXPECT_EQ(Find("horn_beetle_1-1/a")->object.Position(), Vec3(20, 9, -1));
}

// Drawn larger, it stands higher by half of what it has grown.
TEST_F(ContainerDataHandlerTest, TakesABruteFromWhereItStands) {
    marks = {{"cave_rat_1-1/a/Brute/2", {10, 4}}};
    Enter();
    EntityController& brute = *Find("cave_rat_1-1/a/Brute/2");
    // Lifted, it stands at 5, of which 1 is the lift, and 4 is recorded. Not lifted, it stands at
    // 4 and that is recorded as it is. Taking the lift off regardless would sink it at each visit.
    for (const bool isLifted : {true, false}) {
        brute.combatController->wasOffsetThisFrame = isLifted;
        brute.object.SetPosition({10, isLifted ? 5.f : 4.f, -1});
        Leave();
        EXPECT_EQ(StateOf("cave_rat_1-1/a/Brute/2")._lookup_entityLocY, 4);
    }
}

TEST_F(ContainerDataHandlerTest, KeepsTheStateOfThoseWhoFell) {
    marks = {{"cave_rat_1-1/a", {5, 3}}};
    Enter();
    const Ref<EntityState> fallen = New<EntityState>();
    fallen->removedAfterCombat = true;
    // Another state takes the place of the rat's own in the record. Leaving must write place and
    // time into this one and not swap it for the one the rat carries, or removedAfterCombat would
    // be lost.
    Record()._lookup_entities[0] = fallen;
    Find("cave_rat_1-1/a")->object.SetPosition({6, 3, -1});
    game.tracker.dayNightController->globalTime = 12;
    game.variables.myVariables->_acceleratedTime = 2;
    Leave();
    EXPECT_EQ(Record()._lookup_entities[0], fallen);
    EXPECT_EQ(fallen->_lookup_entityLocX, 6);
    // The time recorded is the global time less the accelerated time: 12 - 2 = 10.
    EXPECT_EQ(fallen->globalTimeRecorded, 10);
}

TEST_F(ContainerDataHandlerTest, RemembersWhereHeroesWereFirst) {
    marks = {{"Zezu", {3.5f, 4.5f}}};
    Enter();
    Find("Zezu")->object.SetPosition({7.2f, 1.5f, -1});
    Find("Zezu")->mySpriteRenderer->flipX = true;
    Leave();
    // The first place is rounded to whole tiles, halves to the even number: 3.5 gives 4 and 4.5
    // gives 4, too. The place where he was left goes into his state instead: 7.2 gives 7 and 1.5
    // gives 2.
    EXPECT_EQ((Vec2{Record()._lookup_heroLocX[0], Record()._lookup_heroLocY[0]}), (Vec2{4, 4}));
    EXPECT_EQ((Vec2{Record()._lookup_heroes[0]->_lookup_entityLocX, Record()._lookup_heroes[0]->_lookup_entityLocY}), (Vec2{7, 2}));
    EXPECT_TRUE(game.database._heroBaseCollection.Last()->flipX);

    Record()._lookup_heroNames.Add("Stray");                       // a name without a state, from an older save
    Leave();
    // Names and states must pair up, so a name that has no state is dropped on leaving.
    EXPECT_EQ(Record()._lookup_heroNames.Count(), 1);
}

// Townsfolk stand in the scene itself; the record only says how they fare.
TEST_F(ContainerDataHandlerTest, FindsTownsfolkAsTheyWereLeft) {
    fill = [](SceneController& scene) {
        const Handle<Object> people = scene.containerDataHandler->townsfolkContainerTransform;
        Content::Template("Prefabs/Townsfolk/farmer_1-1")->Copy(Vec3(2, 2, -1), people)->name = "Farmer";
        const Handle<Object> passerby = Content::Template("Prefabs/Townsfolk/villager_1-1")->Copy(Vec3(4, 2, -1), people);
        passerby->name = "Passer-by";
        // A wanderer is not recorded with the townsfolk. His place goes to his wandererController,
        // which is why locX is 4 afterwards.
        passerby->Get<EntityController>()->isWanderer = true;
        passerby->Get<EntityController>()->wandererController = New<WandererController>();
        // It lies among the people without being one, and must not get into the record.
        Object::Make("PathHolder", people);
    };
    Enter();
    Find("Farmer")->object.SetPosition({9, 2, -1});
    Find("Farmer")->entityState->sleeping = true;
    const Ref<WandererController> way = Find("Passer-by")->wandererController;
    Leave();
    EXPECT_EQ(Record()._lookup_townsfolkNames.Count(), 1);
    EXPECT_EQ(way->locX, 4);
    Enter();
    // The scene puts the farmer at (2, 2), so the 9 comes from the record.
    EXPECT_EQ(Find("Farmer")->object.Position(), Vec3(9, 2, -1));
    EXPECT_TRUE(Find("Farmer")->anim->GetBool("Sleeping"));
}

TEST_F(ContainerDataHandlerTest, KnowsThePetAgain) {
    marks = {{"cave_rat_1-1/a", {5, 3}}, {"slime_1-1/a", {6, 3}}};
    // The name must be set before entering, since the leader is given the pet while the scene is
    // being set up.
    game.variables.myVariables->petName = "slime_1-1/a";
    Enter();
    EXPECT_EQ(leader.petController, Find("slime_1-1/a"));
}

TEST_F(ContainerDataHandlerTest, LeavesCreaturesOffThatAStorySwitchedOff) {
    marks = {{"cave_rat_1-1/a", {5, 3}}, {"slime_1-1/a", {6, 3}}};
    Enter();
    for (const bool isOn : {false, true, false}) {
        Find("cave_rat_1-1/a")->object.SetActive(isOn);
        // The second visit shows that a creature that is switched off is still recorded when the
        // scene is left again.
        for (int visit = 0; visit < 2; ++visit) {
            Leave();
            Enter();
            EXPECT_EQ(Find("cave_rat_1-1/a")->object.IsActive(), isOn);
            EXPECT_TRUE(Find("slime_1-1/a")->object.IsActive());
        }
    }
}

TEST_F(ContainerDataHandlerTest, LeavesTriggersAsTheyWere) {
    triggers = {{"bridge falls", true}, {"asleep", false}, {"sprung", true}};
    Enter();
    Holder("Triggers")->Child("sprung")->SetActive(false);
    Leave();
    EXPECT_EQ(Record()._lookup_triggerNames.Count(), 1);
    // The scene now has \"asleep\" switched on, but it was left off and stays off. \"new here\"
    // was not there at the first visit and keeps what the scene says.
    triggers["asleep"] = triggers["new here"] = true;
    Enter();
    for (const auto& [name, isOn] : std::map<std::string, bool>{{"bridge falls", true}, {"asleep", false}, {"sprung", false}, {"new here", true}})
        EXPECT_EQ(Holder("Triggers")->Child(name)->IsActive(), isOn) << name;
    Leave();
    // A name in this list switches a trigger on although it was left off.
    Record()._lookup_triggersToEnable.Add("sprung");
    Enter();
    EXPECT_TRUE(Holder("Triggers")->Child("sprung")->IsActive());
}

} // namespace
