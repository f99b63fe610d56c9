#include "tests/combat/Caverns.h"
#include "core/Services.h"
#include "platform/Random.h"
#include "rules/Leveler.h"
#include "ui/BattleControls.h"

namespace {

// Who is met where, and how far a party has come by then.
struct Encounter { const char* where; int level, rounds; std::vector<const char*> companions, monsters; };
std::ostream& operator<<(std::ostream& out, const Encounter& encounter) { return out << encounter.where; }

struct Balance : Caverns, testing::WithParamInterface<Encounter> {};

// A party that nobody commands, with no more than it began with, wins on its way, and before anybody is tired of it.
TEST_P(Balance, IsOnThePlayersSide) {
    const Encounter& encounter = GetParam();
    for (const char* hero : encounter.companions) Party().AddNewMemberToParty(hero, false, "", false);
    stage.Frames(10);
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) {
        for (int i = 0; i < 60 && hero->LVL < float(encounter.level); ++i) Tracker::ST->leveler->UpdateLVL(hero->object, 20, true);
        hero->CalculateEquipmentBonuses();
        hero->hitPoints = hero->totalHitPoints = hero->totalMaxHP;
        hero->manaPoints = hero->totalManaPoints = hero->totalMaxMP;
    }
    Random::Seed(100);
    List<std::string> monsters(newList);
    for (const char* kind : encounter.monsters) monsters.Add(kind);
    Meet(monsters);
    ASSERT_TRUE(Scene().inCombat);
    for (int i = 0; i < 60 * 400 && !Fight().roundOverPreEmpt; ++i) {
        stage.Frames();
        if (IsHerosTurn() && !Acting().onAuto && !Fight().actionInProgress && Fight().buttonDelayer <= 0) Shown().InBattle().AutoProxy();
    }
    int standing = 0;
    for (const Handle<CombatController>& hero : Party().allCharacterCC) standing += !hero->isDead;
    EXPECT_GT(standing, 0);
    EXPECT_LE(Fight().roundsPassed, encounter.rounds);
}

// As many as travel by then, and as many as they meet.
const std::vector<const char*> five{"Vevura", "Varur"}, six{"Vevura", "Varur", "Rezuzov"};
INSTANTIATE_TEST_SUITE_P(Of, Balance, testing::Values(
    Encounter{"the caverns", 1, 6, {}, {"cave_rat_1-1", "cave_rat_1-1"}},
    Encounter{"the black water", 2, 10, {}, {"cave_feeder_1-1"}},
    Encounter{"the shelter", 4, 15, five, {"tunnel_spider_1-1", "tunnel_spider_1-1", "tunnel_spider_1-1", "slime_drop_1-1"}},
    Encounter{"Tethrys", 7, 15, six, {"lost_glove_1-1", "lost_glove_1-1", "lost_glove_1-1", "lost_glove_1-1", "lost_glove_1-1"}},
    Encounter{"the Bleak Halls", 8, 18, six, {"skeleton_1-1", "skeleton_1-1", "zombie_1-1", "crypt_knight_1-1", "crypt_knight_1-1"}},
    Encounter{"box five", 9, 18, six, {"beholder_lesser_1-1", "ghast_1-1"}},
    Encounter{"Gammon", 9, 18, six, {"dumpling_1-1", "dumpling_1-1", "embergit_1-1", "embergit_1-1"}},
    Encounter{"the White Hill", 11, 15, six, {"grown_moth_1-1", "glare_1-1"}},
    Encounter{"the great lamp", 11, 18, six, {"vascatar_1-1"}}));

} // namespace
