/*
 * Places marks in a scene, enters it and checks who stands there afterwards. A mark's name says
 * what to make: the part before the first slash is the template of a monster, later parts such as
 * Petrified or Brute change it, and a plain name means a hero. On a return the scene is rebuilt
 * from its record, to which marks that are new are added. Tests therefore alter the record or the
 * marks between two calls of Enter.
 */
#include "tests/world/Visit.h"
#include "combat/CombatController.h"
#include "platform/Log.h"

namespace {

struct SpawnEntitesTest : VisitTest {
    int CountOf(const char* holder) { return Holder(holder)->ChildCount(); }
    SpawnEntites& Spawner() { return *Scene().spawnEntities; }
};

TEST_F(SpawnEntitesTest, WakesWhomTheMarksName) {
    marks = {{"cave_rat_1-1/a", {5, 3}}, {"cave_rat_1-1/b/Petrified", {6, 3}}, {"Zezu", {7, 3}}};
    Enter();
    // Both rats share one template, which is kept inactive in reserve. The hero is not counted
    // among allEntities and is written to the heroes' list, not to the monsters'.
    EXPECT_EQ(Spawner().reserveMonsters.Count(), 1);
    EXPECT_EQ(Spawner().reserveMonsters[0]->name, "cave_rat_1-1");
    EXPECT_FALSE(Spawner().reserveMonsters[0]->IsActiveInScene());
    EXPECT_EQ(Scene().allEntities.Count(), 2);
    EXPECT_TRUE(Scene().finishedLoading);

    EntityController &first = *Find("cave_rat_1-1/a"), &second = *Find("cave_rat_1-1/b/Petrified"), &hero = *Find("Zezu");
    EXPECT_FALSE(first.entityState->petrified);
    EXPECT_TRUE(second.entityState->petrified);
    EXPECT_EQ(first.object.Position(), Vec3(5, 3, -1));
    EXPECT_EQ(first.object.Child(0)->name, "cave_rat_1-1/aShadow");
    EXPECT_EQ(hero.object.Parent(), Holder("Heroes"));
    EXPECT_FALSE(hero.combatController->IsEnabled());
    EXPECT_EQ(first.entityStats->skillsHolder->mySkills.Count(), 3);
    EXPECT_EQ(Record()._lookup_entityNames.Count(), 2);
    EXPECT_EQ(Record()._lookup_heroNames[0], "Zezu");
}

TEST_F(SpawnEntitesTest, MakesBrutesOfTheMarkedOnly) {
    marks = {{"cave_rat_1-1/a/Brute/2", {5, 3}}, {"cave_rat_1-1/b", {6, 3}}, {"cave_rat_1-1/c/Brute/0.5", {7, 3}}};
    Enter();
    // The number after Brute is taken as it stands, fractions included; without that part the
    // value stays 0.
    EXPECT_EQ(Find("cave_rat_1-1/a/Brute/2")->entityState->forcedBrute, 2);
    EXPECT_EQ(Find("cave_rat_1-1/b")->entityState->forcedBrute, 0);
    EXPECT_EQ(Find("cave_rat_1-1/c/Brute/0.5")->entityState->forcedBrute, 0.5f);
}

TEST_F(SpawnEntitesTest, GoesOnWithoutAMissingTemplate) {
    // Two of the four marks have no template. Names with a slash are looked for under Monsters and
    // the plain one under Characters, and loading must go on to the slime that comes last.
    marks = {{"cave_rat_1-1/a", {5, 3}}, {"griffon_9-9/a", {6, 3}}, {"Nobody", {8, 3}}, {"slime_1-1/a", {7, 3}}};
    Log::Collector log;
    Enter();
    EXPECT_EQ(CountOf("Entities"), 2);
    EXPECT_TRUE(Scene().finishedLoading);
    EXPECT_TRUE(log.Has("There is no \"Prefabs/Monsters/griffon_9-9\" to put into meadow."));
    EXPECT_TRUE(log.Has("There is no \"Prefabs/Characters/Nobody\" to put into meadow."));

    // The record of an older version may name one too, or try to reach another folder.
    for (const char* name : {"griffon_9-9/b", "../Characters/Zezu_/a"}) {
        // Names and states are parallel lists joined by index, so both get an entry each time.
        Record()._lookup_entityNames.Add(name);
        Record()._lookup_entities.Add(New<EntityState>());
    }
    Leave();
    Enter();
    EXPECT_EQ(CountOf("Entities"), 2);
    EXPECT_TRUE(Scene().finishedLoading);
}

TEST_F(SpawnEntitesTest, RebuildsWhoIsLeft) {
    marks = {{"cave_rat_1-1/a", {5, 3}}, {"slime_1-1/a", {6, 3}}};
    Enter();
    // Index 0 is the rat, the first one marked. Its entry remains in the record, but the flag
    // keeps it from being made again, even though its mark is still there.
    Record()._lookup_entities[0]->removedAfterCombat = true;
    const Ref<EntityState> newcomer = New<EntityState>();
    newcomer->_lookup_entityLocX = 9;
    Record()._lookup_entityNames.Add("cave_bat_1-1/21/Spawned");
    Record()._lookup_entities.Add(newcomer);
    Record()._lookup_entityNames.Add("Old Gate");                  // stands in the scene itself
    Record()._lookup_entities.Add(New<EntityState>());
    Leave();
    marks["horn_beetle_1-1/new/Petrified"] = {8, 4};            // new in this version of the game
    Enter();
    EXPECT_FALSE(Find("cave_rat_1-1/a"));
    EXPECT_TRUE(Find("slime_1-1/a"));
    EXPECT_EQ(Find("cave_bat_1-1/21/Spawned")->object.Position().x, 9);
    EXPECT_TRUE(Find("horn_beetle_1-1/new/Petrified")->entityState->petrified);
    // The slime, the bat from the record and the beetle from the new mark make 3. The gate has no
    // template to be made from and adds nobody.
    EXPECT_EQ(CountOf("Entities"), 3);
}

TEST_F(SpawnEntitesTest, LeavesHeroesWhereTheyBelong) {
    struct Case { const char* when; bool hasJoined, waits, hasMark, isThere; };
    for (const Case& c : {Case{"never met the party", false, false, true, true}, Case{"sent away from here", true, true, true, true},
                          Case{"waits at an inn elsewhere", true, true, false, false}}) {
        SCOPED_TRACE(c.when);
        marks = {{"Zezu", {7, 3}}};
        // The first visit creates the hero's data, which the case then changes before the second
        // visit decides whether he stands there. Each case has a scene of its own.
        Enter(c.when);
        HeroBase& hero = *game.database._heroBaseCollection.Last();
        ASSERT_EQ(hero.originalName, "Zezu");
        hero.hasJoined = c.hasJoined;
        hero.waiting = c.waits;
        if (!c.hasMark) marks.clear();
        Leave();
        Enter(c.when);
        EXPECT_EQ(bool(Find("Zezu")), c.isThere);
        // His data is removed so that the next case meets him afresh and not with the flags set
        // here.
        game.database._heroBaseCollection.RemoveAt(game.database._heroBaseCollection.Count() - 1);
    }
    Enter("he joins");
    game.AddHero("Zezu").object.KeepAcrossScenes();
    Leave();
    Enter("he joins");
    EXPECT_FALSE(Find("Zezu"));
}

TEST_F(SpawnEntitesTest, PutsNobodyIntoBattles) {
    marks = {{"cave_rat_1-1/a", {5, 3}}};
    // The mark would place a rat in an ordinary scene; here the scene's name makes it a battle,
    // and the holder stays empty.
    Enter("combat_cave");
    EXPECT_EQ(CountOf("Entities"), 0);
    EXPECT_TRUE(Scene().inCombat);
}

} // namespace
