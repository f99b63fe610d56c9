/*
 * Runs fighters through a simulated battle and checks walking, mouse and touch input, an attack,
 * harm taken on the way, and the end of a battle. The fixture gives Kara the turn and a component
 * that a trait calls by name when she has moved. Tests give an order or feed input events, let
 * frames run, and read the state of fighters and cycler. Movement plays out over frames, so places
 * are read after enough of them have passed.
 */
#include "combat/TraitFamily.h"
#include "platform/InputEvents.h"
#include "presentation/CameraController.h"
#include "tests/Battle.h"
#include "core/TraitBase.h"
#include "platform/Collider.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"

namespace {

// Counts how often a trait came to its moment.
class Bell : public TraitFamily {
    DESCRIBED(Bell, TraitFamily)
    FIELD(int, rings);
    void Ring() { ++rings; }
};

}

// Makes Ring callable by its name as a string; invokeFunction in the fixture must keep the same
// spelling.
DESCRIBE(Bell, Ring);

namespace {

// Kara's turn, with a rat four tiles away.
struct Combatants : testing::Test {
    // Members are built in the order they are declared, and the fighters, their controllers and
    // the bell draw on the ones above them, so the order must stay.
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {-2, 0}), &rat = battle.AddEnemy("rat", {2, 0});
    CombatController &hero = Battle::Fighter(kara), &foe = Battle::Fighter(rat);
    Bell& bell = *kara.object.Add<Bell>();

    Combatants() {
        const Ref<TraitBase> trait = New<TraitBase>();
        trait->m_ImplimentTime = TraitBase::ImplimentTime::postMove;
        trait->invokeFunction = "Ring";
        hero.featController->allTraits.Add(trait);
        hero.entityController->myCollider = *kara.object.Add<BoxCollider>();
        battle.HandOver(kara);
        battle.Frames(2);
    }
    Vec2 Place() const { return kara.object.Position(); }
    // Input events take screen positions, so tiles go through the battle's own camera first.
    Vec2 OnScreen(Vec2 place) const { return battle.tracker.cameraController->thisCamera->WorldToScreen(place); }
    void Walk(Vec2 goal) {
        hero.GoToLocation(false, goal.x, goal.y);
        battle.Frames(300);
    }
};

}

TEST_F(Combatants, WalkAsFarAsTheyMay) {
    // A diagonal step costs as much as a straight one: from (-2, 0) to (0, 1) is two steps, which
    // leaves 3 of 5. The goal at (-2, 12) is cut off after five, at (-2, 5). Halves round away
    // from zero, so 2.5 becomes 3 and -2.5 becomes -3. The bell rings twice for a walk, once if
    // she is already there, and not at all if the goal is refused.
    struct Case { const char* when; Vec2 goal, end; int stepsLeft, rings; };
    for (const Case& c : {
        Case{"all the way", {0, 1}, {0, 1}, 3, 2},
        Case{"no farther than the steps reach", {-2, 12}, {-2, 5}, 0, 2},
        Case{"to the nearest tile, halves away from the middle", {-2, 2.5f}, {-2, 3}, 2, 2},
        Case{"and below", {-2, -2.5f}, {-2, -3}, 2, 2},
        Case{"it is there", {-2, 0}, {-2, 0}, 5, 1},
        Case{"a wall", {-4, 0}, {-2, 0}, 5, 0},
        Case{"somebody stands there", {2, 0}, {-2, 0}, 5, 0},
    }) {
        SCOPED_TRACE(c.when);
        // One battle serves all the cases, so everything a walk changes is set back here. hero.pos
        // is kept apart from the object's position and must follow it.
        kara.object.SetPosition({-2, 0, -1});
        hero.pos = kara.object.Position();
        hero.moveLimit = 5;
        bell.rings = 0;
        Object& wall = battle.Block({-4, 0}, "Obstructions", {0.9f, 0.9f});
        Walk(c.goal);
        wall.DestroyNow();
        EXPECT_EQ(Place(), c.end);
        EXPECT_EQ(hero.moveLimit, c.stepsLeft);
        EXPECT_EQ(bell.rings, c.rings);
        EXPECT_FALSE(hero.isMoving);
        EXPECT_FALSE(battle.cycler.actionInProgress);
    }
}

TEST_F(Combatants, PressesShowAWayAndWalkIt) {
    const auto press = [&](Vec2 place) { InputEvents::MovePointer(OnScreen(place)); InputEvents::Press(KeyCode::Mouse0); battle.Frames(2); };
    const auto release = [&] { InputEvents::Release(KeyCode::Mouse0); battle.Frames(120); };
    press({-1, 2});
    EXPECT_EQ(hero.testAttackPosition, Vec2(-1, 2));
    EXPECT_FALSE(hero.isMoving);
    release();
    EXPECT_EQ(Place(), Vec2(-1, 2));

    // The other button gives it up.
    press({0, 3});
    // The first button is still held, so letting it go afterwards must not start the walk.
    InputEvents::Press(KeyCode::Mouse1);
    battle.Frames(2);
    release();
    EXPECT_EQ(Place(), Vec2(-1, 2));
    InputEvents::Release(KeyCode::Mouse1);

    press({0, 3});
    release();
    EXPECT_EQ(Place(), Vec2(0, 3)) << "it was only that press";

    // Its own tile means the end of the turn, another one that it goes on.
    press({0, 3});
    EXPECT_TRUE(battle.cycler.preparingToSkip);
    release();
    EXPECT_TRUE(battle.cycler.preparingToSkip);
    press({1, 3});
    EXPECT_FALSE(battle.cycler.preparingToSkip);
}

TEST_F(Combatants, WalkOnThePhoneAfterASecondTap) {
    battle.database.onAndroid = true;
    const auto tap = [&](Vec2 place, std::optional<Vec2> to = {}) {
        InputEvents::Touch(1, OnScreen(place));
        battle.Frames(2);
        if (to) InputEvents::Drag(1, OnScreen(*to));
        battle.Frames(2);
        InputEvents::Lift(1);
        battle.Frames(120);
    };
    // The first tap merely picks (-1, 3). The drag then ends on that same tile, yet does not count
    // as the second tap, because it began on (0, 3).
    tap({-1, 3});
    EXPECT_EQ(Place(), Vec2(-2, 0));
    tap({0, 3}, Vec2{-1, 3});
    EXPECT_EQ(Place(), Vec2(-2, 0)) << "it was dragged there";
    tap({-1, 3});
    EXPECT_EQ(Place(), Vec2(-1, 3));
}

TEST_F(Combatants, StrikeWhomTheyReach) {
    rat.object.SetPosition({-1, 0, -1});
    battle.cycler.minRange = 0;
    // Measured in a straight line, a diagonal neighbour is about 1.41 away and in reach, while a
    // tile two steps along a row is not.
    battle.cycler.maxRange = 1.89f;
    rat.hitPoints = rat.totalHitPoints = 100;
    hero.anim->controller = Content::Load<AnimatorController>("Animations/creature");
    battle.abilities.doNotEndFromAttack = true;
    foe.OnMouseDown();
    EXPECT_TRUE(hero.isAttacking);
    EXPECT_TRUE(battle.scene.disableAllClicking);
    battle.Frames(10);
    EXPECT_EQ(hero.anim->StateTag(), "Attacking");
    battle.Frames(90);
    EXPECT_FALSE(hero.isAttacking);
    EXPECT_EQ(battle.calculator.defenders[0], Handle<Object>(rat.object));
    EXPECT_TRUE(battle.cycler.turnInProgress) << "the ability goes on";
}

TEST_F(Combatants, MayDieOfAStep) {
    StatChange& mire = *kara.object.Add<StatChange>();
    mire.SB = New<StatChangeBase>();
    mire.SB->mired = 10;
    mire.SB->ongoingEffect = true;
    mire.SB->statTimer = 5;
    mire.cycleOnMoveEnd = true;
    mire.entityStats = kara;
    kara.statChange = {mire};
    kara.hitPoints = kara.totalHitPoints = 5;
    // With mired at 10 against 5 hit points, the walk must break off before x = 0 and still clear
    // isMoving.
    Walk({0, 0});
    EXPECT_LT(Place().x, 0) << Place().x;
    EXPECT_FALSE(hero.isMoving);
}

// Only the party counts, whoever else fell beside it.
TEST(BattleEnds, WhenNobodyOfThePartyIsLeft) {
    // The ally takes up an entry in the dead list without being of the party. With Kara fallen the
    // list holds two entries, as many as heroesAtStart, and the battle must still go on because
    // Veri stands.
    struct Case { const char* when; bool karaFled, veriFell, hasEnded, isLost; };
    for (const Case& c : {
        Case{"one still stands",            false, false, false, false},
        Case{"one fled, the other fell",    true,  true,  true,  false},
        Case{"both fell",                   false, true,  true,  true},
    }) {
        SCOPED_TRACE(c.when);
        Battle battle;
        CombatCycler& cycler = battle.cycler;
        cycler.messageQueuer = battle.tracker.messageQueuer;
        const EntityStats &kara = battle.AddHero("Kara", {0, 0}), &veri = battle.AddHero("Veri", {1, 0});
        cycler.heroesAtStart = 2;
        cycler.deadHeroesList.Add(Object::Make("an ally"));
        (c.karaFled ? cycler.fledHeroesList : cycler.deadHeroesList).Add(kara.object);
        if (c.veriFell) cycler.deadHeroesList.Add(veri.object);
        battle.AddEnemy("rat", {3, 0});
        cycler.DetectBattleEnd();
        EXPECT_EQ(battle.variables.allDied, c.isLost);
        EXPECT_EQ(battle.variables.justFled, c.hasEnded && c.karaFled);
        EXPECT_EQ(cycler.roundOverPreEmpt, c.hasEnded);
    }
}
