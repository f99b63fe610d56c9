/*
 * Lets whole fights play themselves and checks that the party wins them within a band of rounds.
 * One body serves the table at the end: it gathers the companions, brings the heroes to the row's
 * level, fills them up, seeds the dice and meets the roster made from the row's monster. Then it
 * runs frames until the round-over flag rises, putting heroes on automatic when their turn comes,
 * and reads the survivors and the number of rounds.
 */
#include "tests/combat/Caverns.h"
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "platform/Random.h"
#include "rules/Leveler.h"
#include "ui/BattleControls.h"

namespace {

// Who is met where, by how many heroes, and how far they have come by then.
struct Encounter { const char* where; int level; std::vector<const char*> companions; const char* monster; int atLeast, atMost; };
// GoogleTest prints a failing row with this; without it a struct shows up as raw bytes.
std::ostream& operator<<(std::ostream& out, const Encounter& encounter) { return out << encounter.where; }

struct Balance : Caverns, testing::WithParamInterface<Encounter> {};

// A party that nobody commands, with no more than it began with, wins on its way: not at once, and before anybody is tired of it.
TEST_P(Balance, IsOnThePlayersSide) {
    const Encounter& encounter = GetParam();
    for (const char* hero : encounter.companions) Party().AddNewMemberToParty(hero, false, "", false);
    stage.Frames(10);
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) {
        // Sixty tries bound the climb if the level stops rising. A hero at or above the level
        // already gets none.
        for (int i = 0; i < 60 && hero->LVL < float(encounter.level); ++i) Tracker::ST->leveler->UpdateLVL(hero->object, 20, true);
        hero->CalculateEquipmentBonuses();
        hero->hitPoints = hero->totalHitPoints = hero->totalMaxHP;
        hero->manaPoints = hero->totalManaPoints = hero->totalMaxMP;
    }
    Random::Seed(100);
    const Handle<Object> monster = Content::Template("Prefabs/Monsters/" + std::string(encounter.monster));
    Meet(Tracker::ST->generateMonsterRoster->PreGenerateList(monster->Get<FeatController>(), 0));
    ASSERT_TRUE(Scene().inCombat);
    // After 24,000 frames an unfinished fight is given up.
    for (int i = 0; i < 60 * 400 && !Fight().roundOverPreEmpt; ++i) {
        stage.Frames();
        if (IsHerosTurn() && !Acting().onAuto && !Fight().actionInProgress && Fight().buttonDelayer <= 0) Shown().InBattle().AutoProxy();
    }
    int standing = 0;
    for (const Handle<CombatController>& hero : Party().allCharacterCC) standing += !hero->isDead;
    EXPECT_GT(standing, 0);
    EXPECT_THAT(Fight().roundsPassed, testing::AllOf(testing::Ge(encounter.atLeast), testing::Le(encounter.atMost)));
}

// Three heroes are there before anybody joins, so two companions make five and three make six.
const std::vector<const char*> five{"Vevura", "Varur"}, six{"Vevura", "Varur", "Rezuzov"};
INSTANTIATE_TEST_SUITE_P(Of, Balance, testing::Values(
    Encounter{"the caverns", 2, {}, "cave_rat_1-1", 2, 6},
    Encounter{"the black water", 2, {}, "cave_feeder_1-1", 3, 10},
    Encounter{"the vale", 4, {"Vevura"}, "bean_beetle_1-1", 2, 7},
    Encounter{"the shelter", 5, five, "tunnel_spider_1-1", 3, 8},
    Encounter{"the drain", 5, five, "slime_mother_1-1", 4, 12},
    Encounter{"Tethrys", 7, six, "lost_glove_1-1", 3, 8},
    Encounter{"the Bleak Halls", 8, six, "crypt_knight_1-1", 4, 12},
    Encounter{"box five", 9, six, "beholder_lesser_1-1", 5, 16},
    Encounter{"Gammon", 9, six, "dumpling_1-1", 4, 10},
    Encounter{"Miala", 10, six, "night_owl_1-1", 3, 9},
    Encounter{"the White Hill", 11, six, "grown_moth_1-1", 4, 13},
    Encounter{"the great lamp", 11, six, "vascatar_1-1", 8, 20}));

} // namespace
