/*
 * Checks things that last for a number of turns: an orb bound to its host by a FollowerController,
 * and an object on the field with an ObjectTimer. The fixture wires the bond by hand, with Kara as
 * the host and the rat as the fighter whose followers list it counts in. The tests let frames pass
 * for movement and upkeep, and call CycleDown themselves in place of the turn order.
 */
#include "abilities/ProjectileController.h"
#include "combat/FollowerController.h"
#include "combat/ObjectTimer.h"
#include "platform/AudioSource.h"
#include "presentation/FadeToNothing.h"
#include "tests/Battle.h"

// An orb circles Kara, made by the rat.
struct Followers : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {2, 3}), &rat = battle.AddEnemy("rat", {5, 0});
    ProjectileController& orb = battle.Add<ProjectileController>("orb");
    FollowerController& bond = *orb.object.Add<FollowerController>();

    Followers() {
        orb.SetEnabled(false);
        bond.combatController = Battle::Fighter(rat);
        bond.projectileController = orb;
        bond.myParent = kara.object;
        bond.myObject = orb.object;
        bond.invokeFunction = "ActivateImpact";
    }
    bool IsCounted() const { return Battle::Fighter(rat).followers.Contains(bond); }
};

TEST_F(Followers, FlyIntoTheirHostWhenTheirTurnsAreOver) {
    // The same bond and orb serve both passes, so what the first has switched or set is put back
    // here.
    for (const int turns : {1, 2}) {
        bond.SetEnabled(true);
        orb.impacted = false;
        bond.activationTimer = turns;
        if (turns == 2) Battle::Fighter(rat).followers.Add(bond);
        battle.Frames(2);
        for (int turn = 1; turn <= turns; ++turn) {
            EXPECT_TRUE(IsCounted());
            EXPECT_FALSE(orb.impacted) << turn << " of " << turns;
            bond.CycleDown();
        }
        EXPECT_TRUE(orb.impacted);
        EXPECT_EQ(Vec2(orb.destination), Vec2(2, 3));
        EXPECT_FALSE(IsCounted());
        EXPECT_FALSE(bond.IsEnabled());
    }
}

TEST_F(Followers, CircleTheirHostAndGoWithWhomTheyCountFor) {
    bond.orbitInEllipse = true;
    bond.speed = 10;
    Vec2 farthest;
    // The largest offset on either axis gives the half-axes of the ellipse wherever the orb
    // begins, as long as the frames take it past both extremes.
    for (int i = 0; i < 120; ++i) {
        battle.Frames();
        const Vec2 away = Vec2(orb.object.Position()) - Vec2(2, 3);
        farthest = {std::max(farthest.x, std::abs(away.x)), std::max(farthest.y, std::abs(away.y))};
    }
    EXPECT_NEAR(farthest.x, 1, 0.02f);
    EXPECT_NEAR(farthest.y, 0.436f, 0.02f);

    // The object is destroyed below, so a handle is asked whether it still exists; the reference
    // orb must not be used after that.
    const Handle<Object> thing = orb.object;
    bond.killOnEnemyDeath = true;
    // The flag alone must not remove the orb while the rat lives.
    battle.Frames(5);
    EXPECT_TRUE(thing);
    Battle::Fighter(rat).isDead = true;
    battle.Frames(5);
    EXPECT_FALSE(thing);
}

// Two rounds of four are eight turns.
TEST_F(Followers, ThingsOnTheFieldLastForRounds) {
    battle.AddEnemy("bat", {5, 2});
    battle.AddEnemy("slime", {5, -2});
    const Handle<Object> ice = Object::Make("ice");
    // Inactive while it is put together, so that the timer wakes with its duration, collider and
    // fade already set.
    ice->SetActive(false);
    ObjectTimer& timer = *ice->Add<ObjectTimer>();
    timer.objectTimer = 2;
    timer.boxCollider2D = *ice->Add<BoxCollider>();
    timer.fadeToNothing = *ice->Add<FadeToNothing>();
    timer.fadeToNothing->SetEnabled(false);
    ice->SetActive(true);
    for (int turn = 1; turn <= 8; ++turn) {
        // Looked at before the count goes down, so the timer must still be listed ahead of the
        // eighth call and gone after it.
        EXPECT_TRUE(battle.cycler.objectTimers.Contains(timer)) << turn;
        timer.CycleDown();
    }
    EXPECT_TRUE(battle.cycler.objectTimers.IsEmpty());
    EXPECT_TRUE(timer.fadeToNothing->IsEnabled());
    EXPECT_FALSE(timer.boxCollider2D->IsEnabled());
}
