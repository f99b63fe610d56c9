/*
 * Checks everything that shifts a fighter or an object across the field: short pushes, long
 * throws, pulls, leaps, arcs and a lunge that returns. Calls start a movement, battle.Frames then
 * lets simulated time pass, and the final place is compared. Kara at (0, 0) is the usual attacker
 * and the rat the usual victim, so directions follow from where the rat is put. The rat's place is
 * kept both in its object and in its controller's pos, and most tests set the two together.
 */
#include "tests/Battle.h"

namespace {

struct Movers : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {1, 0});
    CombatAbilities& abilities = battle.abilities;
    CombatController& victim = Battle::Fighter(rat);
    Movers() {
        battle.BeginTurn(kara);
        rat.entityController->moveMask = Layers::Named({"Obstructions", "TransparentFX"});
    }
    // Drops z, so that places can be compared as tiles although fighters stand at z = -1.
    Vec2 PlaceOf(const EntityStats& stats) const { return stats.object.Position(); }
};

}

TEST_F(Movers, PushedByOneTile) {
    // A row's set runs on the shared fixture just before the push, and its change lasts into the
    // rows after it. That is why the weight row lifts the roots and the wall row lifts the weight.
    // The wall itself is not taken away, so it has to come last: at (2, 0) it would stop the
    // straight push too.
    struct Case { const char* when; Vec2 rat; bool moves; Vec2 to; std::function<void(Movers&)> set = [](Movers&) {}; };
    for (const Case& c : {
        Case{"straight",       {1, 0},  true,  {2, 0}},
        Case{"across",         {1, -1}, true,  {2, -2}},
        Case{"by its roots",   {1, 0},  false, {1, 0}, [](Movers& m) { m.rat.rooted = true; }},
        Case{"by its weight",  {1, 0},  false, {1, 0}, [](Movers& m) { m.rat.rooted = false; m.rat.resistKnockback = true; }},
        Case{"by a wall",      {1, 0},  false, {1, 0}, [](Movers& m) { m.rat.resistKnockback = false; m.battle.Block({2, 0}, "Obstructions"); }},
    }) {
        SCOPED_TRACE(c.when);
        rat.object.SetPosition({c.rat, -1});
        victim.pos = {c.rat, -1};
        c.set(*this);
        // The answer and isMoving are known at once, before a frame has run. The 2 seconds of
        // frames after it let the push finish, which clears isMoving again.
        EXPECT_EQ(abilities.GenericKnockback(rat.object, kara.object.Position(), rat.object.Position(), true), c.moves);
        EXPECT_EQ(victim.isMoving, c.moves);
        battle.Frames(20, 0.1f);
        EXPECT_EQ(PlaceOf(rat), c.to);
        EXPECT_FALSE(victim.isMoving);
    }
}

TEST_F(Movers, HurledUntilSomethingStopsIt) {
    EntityStats& bat = battle.AddEnemy("bat", {5, 0});
    bat.hitPoints = bat.totalHitPoints = 20;
    abilities.ExtremeKnockback(victim, Battle::Fighter(kara), 7);
    // The bat is hurt by the call itself, before the rat has flown a single frame. The rat later
    // comes to rest on (4, 0), the tile in front of it.
    EXPECT_EQ(bat.hitPoints, 16);
    for (const Handle<EntityStats>& stats : battle.cycler.allEntityStats) EXPECT_FALSE(stats->myBuffer->IsActive());
    battle.Frames(20, 0.1f);
    EXPECT_EQ(PlaceOf(rat), Vec2(4, 0));

    bat.object.SetPosition({-5, 3, -1});
    // The throw starts along the diagonal from Kara through (1, 1), but the landing place is not
    // on it: y is held at 3 while x goes on to 7.
    rat.object.SetPosition({1, 1, -1});
    abilities.ExtremeKnockback(victim, Battle::Fighter(kara), 7);
    battle.Frames(20, 0.1f);
    EXPECT_EQ(PlaceOf(rat), Vec2(7, 3)) << "the field ends there";

    // One tile is no flight.
    rat.object.SetPosition({1, 0, -1});
    victim.pos = {1, 0, -1};
    // A wall on (3, 0) leaves just (2, 0) free behind the rat, and for a single tile it is not
    // thrown at all.
    battle.Block({3, 0}, "Obstructions", {0.9f, 0.9f});
    abilities.ExtremeKnockback(victim, Battle::Fighter(kara), 7);
    battle.Frames(20, 0.1f);
    EXPECT_EQ(PlaceOf(rat), Vec2(1, 0));
}

// The far throw wins over the short push, whichever comes first.
TEST_F(Movers, OneFlightAtATime) {
    const auto push = [&](Vec3 from) { abilities.GenericKnockback(rat.object, from, rat.object.Position(), true); };
    const auto hurl = [&] { abilities.ExtremeKnockback(victim, Battle::Fighter(kara), 7); };
    struct Case { const char* when; std::function<void()> first, second; Vec2 to; };
    // The throw ends on (7, 0) in either order, so it replaces a push under way and is not
    // replaced by one. Of two pushes the first stays: the second, from (1, -1), would have sent
    // the rat up to (1, 1), but it still lands on (2, 0).
    for (const Case& c : {
        Case{"pushed, then hurled", [&] { push({0, 0}); }, hurl, {7, 0}},
        Case{"hurled, then pushed", hurl, [&] { push({0, 0}); }, {7, 0}},
        Case{"pushed from two sides", [&] { push({0, 0}); }, [&] { push({1, -1}); }, {2, 0}},
    }) {
        SCOPED_TRACE(c.when);
        rat.object.SetPosition(victim.pos = {1, 0, -1});
        c.first();
        c.second();
        battle.Frames(30, 0.05f);
        EXPECT_EQ(PlaceOf(rat), c.to);
        EXPECT_FALSE(victim.isMoving);
    }
}

TEST_F(Movers, PulledToTheAttacker) {
    rat.object.SetPosition({4, 0, -1});
    // The pull ends on the tile beside Kara, not on hers, and costs her no hit points.
    abilities.ExtremePull(victim, Battle::Fighter(kara), 7);
    EXPECT_EQ(kara.hitPoints, 20);
    battle.Frames(20, 0.1f);
    EXPECT_EQ(PlaceOf(rat), Vec2(1, 0));
}

TEST_F(Movers, LeapsAndDashesArrive) {
    for (const bool jumps : {true, false}) {
        const Handle<Object> stone = Object::Make("stone");
        abilities.Run(abilities.Independant_Mover(stone, "", 0.1f, 50, jumps, false, {4, 2}, false, {}, false));
        battle.Frames(3, 0.1f);
        EXPECT_NE(Vec2(stone->Position()), Vec2(0, 0));
        battle.Frames(40, 0.1f);
        // Compared exactly, z included, so the mover has to finish on the target itself and not
        // merely close to it.
        EXPECT_EQ(stone->Position(), Vec3(4, 2, -1));
    }
    const Handle<Object> bomb = Object::Make("bomb");
    // An arc 2 high that lasts 1 second. After 5 frames of 0.1 it is halfway, near x = 2 and at
    // its top, so y is about 2. Ten more frames take it well past the end.
    abilities.Run(abilities.MoveObjectInArc(bomb, {0, 0}, {4, 0}, 2, 1));
    battle.Frames(5, 0.1f);
    EXPECT_NEAR(bomb->Position().y, 2, 0.2f);
    battle.Frames(10, 0.1f);
    EXPECT_TRUE(SamePlace(bomb->Position(), {4, 0}));

    Battle::Fighter(kara).entityMoveSpeed = 3;
    abilities.Run(abilities.MoveToAndBack(Battle::Fighter(kara), kara.object, {0, 0, -1}, {0.45f, 0, -1}, {}, 0.1f, 0.2f));
    // The speed is set to 0 within the call, before any frame, and the old 3 returns once she is
    // back. A lunge cut short would not get that far.
    EXPECT_EQ(Battle::Fighter(kara).entityMoveSpeed, 0);
    battle.Frames(20, 0.05f);
    EXPECT_EQ(PlaceOf(kara), Vec2(0, 0));
    EXPECT_EQ(Battle::Fighter(kara).entityMoveSpeed, 3);
}

TEST_F(Movers, WhoLooksWhere) {
    const auto looksLeft = [&] { return Battle::Fighter(kara).mySpriteRenderer->flipX; };
    abilities.CheckFlip(5, 2);
    EXPECT_TRUE(looksLeft());
    // With both x equal there is no direction to take, so she keeps looking the way she did. The
    // rat at x = 1 then turns her to the right.
    abilities.CheckFlip(3, 3);
    EXPECT_TRUE(looksLeft());
    battle.calculator.defenders = {rat.object};
    abilities.OrientToTarget();
    EXPECT_FALSE(looksLeft());
}
