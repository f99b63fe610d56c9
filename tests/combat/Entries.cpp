/*
 * Tests how fighters come onto the field, whose taunt is heard, and how a flight in fear starts
 * and ends. Newcomers puts fighters to the left with a place to reach. The entry tests run
 * EnterFieldDelayer on them, let frames pass, and read isMoving, checkedIn and the position. A
 * fighter that does not set out has to check in at once, and one whose walk gets stuck has to do
 * so after a while.
 */
#include "core/HeroBase.h"
#include "platform/AudioSource.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Battle.h"
#include "world/EntityState.h"

namespace {

// Nobody has come in yet: all stand left of the field, one below the other.
struct Newcomers {
    Battle battle;
    Newcomers() { battle.cycler.SetEnabled(false); }

    // The number is the row: fighter 3 starts at (-3, 3) and is bound for (2, 3), five tiles to
    // the right. Different numbers keep their ways apart.
    CombatController& AddMonster(int number) {
        EntityStats& stats = battle.AddEnemy("rat", {-3, float(number)});
        CombatController& fighter = Battle::Fighter(stats);
        stats.m_EntryType = EntityStats::NaturalEntryType::Move;
        fighter.featController->myPrefabName = "cave_rat_1-1";
        if (!fighter.findPaths) fighter.findPaths = *stats.object.Add<FindPathing>();
        fighter.enterMask = Layers::Named({"Obstructions"});
        fighter.combatStartPosition = {2, float(number), -1};
        fighter.pos = stats.object.Position();
        return fighter;
    }
    // The layer matters: it is the one named in enterMask, so a wall on it stands in the way of
    // coming in.
    void Block(Vec2 tile) {
        BoxCollider& wall = battle.Add<BoxCollider>("Wall");
        wall.object.SetLayer("Obstructions");
        wall.object.SetPosition(tile);
    }
};

}

TEST(Entries, ComeInWaves) {
    Newcomers field;
    std::vector<CombatController*> all;
    for (int i = 0; i < 8; ++i) all.push_back(&field.AddMonster(i));
    for (CombatController* fighter : all) fighter->Run(fighter->EnterFieldDelayer());
    const auto walking = [&] { return std::ranges::count_if(all, [](CombatController* fighter) { return fighter->isMoving; }); };
    field.battle.Frames(5);
    EXPECT_EQ(walking(), 0);
    // The frames add up: two walk after 15, five after 75 and eight after 135, the earlier waves
    // still being on their way.
    for (const auto& [frames, count] : {std::pair(10, 2), {60, 5}, {60, 8}}) {
        field.battle.Frames(frames);
        EXPECT_EQ(walking(), count);
    }
    // From -3 to 2 are five steps. They are stored backwards, and pos already holds the first tile
    // of the way.
    EXPECT_EQ(all[0]->movementList.Count(), 5);
    EXPECT_EQ(all[0]->movementList[0], Vec2(2, 0)) << "the last step stands first";
    EXPECT_EQ(Vec2(all[0]->pos), Vec2(-2, 0));
}

TEST(Entries, NeverKeepTheOthersWaiting) {
    struct Case { const char* when; bool isBlocked, isThere, isAmbush, isMonster; Vec2 place; bool walks; };
    for (const Case& c : {
        // After 15 frames a walker has set out, but its object still stands at (-3, 0). One whose
        // place is taken ends a tile further left and counts as come in.
        Case{"a free way", false, false, false, true, {-3, 0}, true},
        Case{"its place is taken", true, false, false, true, {-4, 0}, false},
        Case{"it stands there", false, true, false, true, {2, 0}, false},
        Case{"surprised in camp", false, true, true, false, {2, 0}, false},
    }) {
        SCOPED_TRACE(c.when);
        Newcomers field;
        CombatController& fighter = field.AddMonster(0);
        fighter.isMonster = c.isMonster;
        field.battle.variables.ambushed = c.isAmbush;
        if (c.isThere) fighter.object.SetPosition(fighter.combatStartPosition);
        if (c.isAmbush) fighter.movementList = {fighter.combatStartPosition};
        if (c.isBlocked) field.Block({2, 0});
        fighter.Run(fighter.EnterFieldDelayer());
        field.battle.Frames(15);
        EXPECT_EQ(fighter.isMoving, c.walks);
        EXPECT_EQ(fighter.checkedIn, !c.walks);
        EXPECT_EQ(Vec2(fighter.object.Position()), c.place);
    }
}

TEST(Entries, MayBeAnAwakening) {
    Newcomers field;
    CombatController& slime = field.AddMonster(0);
    // A static sleeper gets to its place without a walk, and checks in once it has woken: not yet
    // after 20 frames, but by 80.
    slime.entityStats->m_EntryType = EntityStats::NaturalEntryType::Static;
    slime.entityController->entityState->sleeping = true;
    slime.dontMoveOnInit = true;
    slime.Run(slime.EnterFieldDelayer());
    field.battle.Frames(20);
    EXPECT_EQ(slime.anim->StateName(), "Wake");
    EXPECT_FALSE(slime.checkedIn);
    field.battle.Frames(60);
    EXPECT_TRUE(slime.checkedIn);
    EXPECT_FALSE(slime.entityController->entityState->sleeping);
    EXPECT_EQ(Vec2(slime.object.Position()), Vec2(2, 0));
}

// The battle begins without whoever is held up on the way.
TEST(Entries, AreNotAwaitedInVain) {
    Newcomers field;
    CombatController& rat = field.AddMonster(0);
    // A stopped animation holds up the walk. The rat is still missing after 300 frames and has to
    // count as come in by 720.
    rat.anim->speed = 0;
    rat.Run(rat.EnterFieldDelayer());
    field.battle.Frames(60 * 5);
    EXPECT_FALSE(rat.checkedIn);
    field.battle.Frames(60 * 7);
    EXPECT_TRUE(rat.checkedIn);
}

TEST(Entries, AreHeardOfSomeOfAKind) {
    Newcomers field;
    const Ref<Clip> squeak = Content::Load<Clip>("creatures/rat_1");
    std::vector<CombatController*> rats;
    for (int i = 0; i < 3; ++i) {
        rats.push_back(&field.AddMonster(i));
        rats.back()->tauntSound = {squeak};
        rats.back()->entityController->myAudioSource = *rats.back()->object.Get<AudioSource>();
    }
    int heard[3] = {};
    for (int round = 0; round < 100; ++round) {
        // What was played is kept between calls, so without this the later rounds would not start
        // like the first.
        field.battle.cycler.playedTaunt.Clear();
        for (int i = 0; i < 3; ++i) {
            SoundRecorder ear;
            rats[std::size_t(i)]->PlayTauntSound();
            heard[i] += int(ear.played.size());
        }
    }
    EXPECT_EQ(heard[0], 100);
    EXPECT_EQ(heard[2], 100) << "the last one always";
    // The middle rat is left to chance. The wide bounds rule out both extremes without fixing the
    // odds.
    EXPECT_GT(heard[1], 20);
    EXPECT_LT(heard[1], 80);

    SoundRecorder ear;
    field.battle.cycler.roundOverPreEmpt = true;
    rats[0]->PlayTauntSound();
    EXPECT_TRUE(ear.played.empty());
}

TEST(Entries, EndInFear) {
    Newcomers field;
    CombatController& rat = field.AddMonster(0);
    EntityStats& stats = *rat.entityStats;
    field.battle.BeginTurn(stats);
    // The fraction is dropped: 3.9 has to give a moveLimit of 3.
    stats.movementRate = 3.9f;
    EntityStats& kara = field.battle.AddHero("Kara", {-4, 0});
    StatChange& bond = *stats.object.Add<StatChange>();
    bond.SB = New<StatChangeBase>();
    stats.statChange = {bond};
    struct Case { const char* bond; float stunned, life; bool runs; };
    // Being constricted, being stunned and having no life left each keep the rat from running. The
    // last row has none of these, and burning does not hold it.
    for (const Case& c : {Case{"constricted_1-1", 0, 5, false}, Case{"", 1, 5, false}, Case{"on_fire_1-1", 0, 0, false}, Case{"on_fire_1-1", 0, 5, true}}) {
        SCOPED_TRACE(c.bond);
        bond.SB->effectName = c.bond;
        bond.SB->stunned = c.stunned;
        stats.totalHitPoints = c.life;
        rat.moveLimit = 0;
        rat.Afraid(kara.object);
        EXPECT_EQ(rat.moveLimit, c.runs ? 3 : 0);
    }
    rat.isMoving = true;
    // The destination stands first here too, so a flight cut short ends on (4, 4), not on (3, 3).
    rat.movementList = {{4, 4}, {3, 3}};
    rat.EndAfraid();
    EXPECT_FALSE(rat.runningAfraid || rat.isMoving);
    EXPECT_EQ(Vec2(rat.object.Position()), Vec2(4, 4));
}
