/*
 * Checks number, date and version parsing, counters, entity lookup and trait order with small
 * tables of input and expected result. The first two tests pass text in and compare what comes
 * back. The others fill a Game first, because these helpers take counters, containers or known
 * monsters from the running game.
 */
#include "combat/GenerateMonsterRoster.h"
#include "core/GFLookups.h"
#include "core/GFText.h"
#include "core/MonsterBase.h"
#include "core/TraitBase.h"
#include "tests/Game.h"
#include "world/ContainerDataHandler.h"

namespace {

TEST(GF, NumbersAreReadWhereverTheyWereWritten) {
    struct Case { const char* text; float number; };
    // Comma and point both mark the decimals, so "1,05" is 1.05 and not 105; empty text counts as
    // 0.
    for (const Case& c : {Case{"3.25", 3.25f}, Case{"-1,5", -1.5f}, Case{"-0.5", -0.5f}, Case{".75", 0.75f}, Case{"7", 7}, Case{"1,05", 1.05f}, Case{"", 0}, Case{"2.", 2}})
        EXPECT_FLOAT_EQ(GF::FixParse(c.text), c.number) << c.text;
}

TEST(GF, DatesPutTheMonthFirst) {
    struct Case { const char *text, *fixed; };
    // Day and month change places only when the first part cannot be a month and the second can:
    // 31.12.2024 becomes 12/31/2024, with slashes, while 31/31/2024 comes back unchanged. The time
    // is carried over as written.
    for (const Case& c : {
        Case{"12/31/2024 23:10:00", "12/31/2024 23:10:00"},
        Case{"2024-12-31 23:10:00", "2024-12-31 23:10:00"},
        Case{"31/12/2024 23:10:00", "12/31/2024 23:10:00"},         // not 11:10
        Case{"31.12.2024 09:05:07 PM", "12/31/2024 09:05:07 PM"},
        Case{"31-12-2024 9:05:07 AM", "12/31/2024 9:05:07 AM"},
        Case{"yesterday", "yesterday"},
        Case{"31/31/2024 23:10:00", "31/31/2024 23:10:00"},
    }) EXPECT_EQ(GF::FixTime(c.text), c.fixed);
}

TEST(GF, VersionsAreComparedPartByPart) {
    Game game;
    struct Case { const char *save, *game; bool isUpToDate; };
    for (const Case& c : {Case{"1.7.6", "1.7.6.0", true}, Case{"1.7.6", "1.7.6.1", false}, Case{"1.2.0.0", "1.1.5.0", false}, Case{"2.0", "1.0.0.0", true}, Case{"", "1.0", false}}) {
        game.database.currentVersion = c.game;
        EXPECT_EQ(GF::ParseVersionNumber(c.save), c.isUpToDate) << c.save << " in " << c.game;
    }
    struct Match { const char *version, *wanted; bool isReached; };
    for (const Match& c : {Match{"1.8.9.0", "1.8.9.0", true}, Match{"1.8.8.9", "1.8.9.0", false}, Match{"1.8.9.0", "1.8.9", true}, Match{"", "1.0", false}})
        EXPECT_EQ(GF::CheckVersionMatch(c.version, c.wanted), c.isReached) << c.version << " for " << c.wanted;
}

TEST(GF, CountersOfOneNameAddUp) {
    Game game;
    // 3 + 4 make 7: the whole name before the slash must match, and an entry without a number adds
    // nothing.
    game.variables.myVariables->numberCounters = {"bones/3", "bones/4", "bonesX/9", "bones"};
    EXPECT_EQ(GF::GetNumberCounter("bones"), 7);
    EXPECT_EQ(GF::GetNumberCounter("bone"), 0);
}

TEST(GF, TheLastOfOneNameIsFound) {
    Game game;
    ContainerDataHandler& containers = game.Add<ContainerDataHandler>();
    game.scene.containerDataHandler = containers;
    for (Handle<Object>* place : {&containers.townsfolkContainerTransform, &containers.entityContainerTransform, &containers.triggerContainerTransform}) *place = Object::Make("container");
    const Handle<Object> member = game.AddHero("Wolf").object;
    EXPECT_TRUE(GF::GetEntity("Wolf") == member);
    // From here both bear the name, and the one in the entity container wins over the party
    // member.
    const Handle<Object> creature = Object::Make("Wolf", containers.entityContainerTransform);
    EXPECT_TRUE(GF::GetEntity("Wolf") == creature);
    EXPECT_FALSE(GF::GetEntity("wolf"));
}

TEST(GF, TraitsThatMayBeTakenComeFirst) {
    Game game;
    game.Serve(game.tracker.generateMonsterRoster);
    const List<Ref<TraitBase>> traits(newList);
    const auto add = [&](const char* name, const char* lockedBy = "") {
        const Ref<TraitBase> trait = New<TraitBase>();
        trait->actualName = name;
        trait->lockedByMonster = lockedBy;
        traits.Add(trait);
        return trait;
    };
    add("animal")->usableOnlyByAnimals = true;
    add("strange", "Goblin");
    add("learned", "Goblin")->unlocked = true;
    add("studied", "Wolf");
    add("common");
    for (const char* name : {"Wolf-1", "Bat"}) {
        const Ref<MonsterBase> page = New<MonsterBase>();
        // Wolf-1 has to satisfy the lock "Wolf", so the ending after the dash does not count.
        page->monsterName = name;
        game.database._knownMonsters.Add(page);
    }
    // Of bats the party knows little, which is no reason to lock what no monster locks.
    const Ref<TraitBase> species = New<TraitBase>();
    species->speciesTrait = true;
    game.database._knownMonsters[1]->monsterTraits.Add(species);

    const auto sorted = [&](bool useBestiary) {
        std::string names;
        for (const Ref<TraitBase>& trait : GF::SortTraitListByName(traits, useBestiary, {})) names += trait->actualName + " ";
        return names;
    };
    // Usable traits lead, then locked ones, then those for animals, and within a group the order
    // of adding stays. With the bestiary the known wolf opens "studied"; without it that trait
    // falls behind "strange".
    EXPECT_EQ(sorted(true), "learned studied common strange animal ");
    EXPECT_EQ(sorted(false), "learned common strange studied animal ");
}

} // namespace
