/*
 * Plays out blows and deaths and checks what they leave behind: the cycler's lists, experience,
 * statistics, portraits, ice, stuns, void marks and wounds. Most tests go through Strike, which
 * hands over the turn, fills the calculator's attackers and defenders and runs frames until the
 * hit is done. Two tests drive the calculator directly, one to start a death without a blow, the
 * other to hit two victims at once.
 */
#include "core/SpellBase.h"
#include "lifecycle/StatTracker.h"
#include "platform/Graphic.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Battle.h"
#include "world/EntityState.h"

namespace {

struct Deaths : testing::Test {
    Battle battle;
    EntityStats &kara = battle.AddHero("Kara", {0, 0}), &rat = battle.AddEnemy("rat", {1, 0});
    CombatCalculator& hits = battle.calculator;
    StatTracker& numbers = *battle.variables.myVariables->statTracker;

    // Lands one blow and runs ten frames of 0.1 for its aftermath. Dodge is set to 0 so that the
    // victim does not evade. The blow has to be finished by the end, as the next call overwrites
    // the same attackers and defenders.
    void Strike(EntityStats& who, EntityStats& whom, float damage) {
        battle.BeginTurn(who);
        hits.attackers = {who.object};
        hits.defenders = {whom.object};
        whom.dodge = 0;
        hits.AttemptToHit(nullptr, true, true, damage, false);
        battle.Frames(10, 0.1f);
        EXPECT_TRUE(hits.finished);
    }
    bool IsDead(const EntityStats& stats) { return Battle::Fighter(stats).isDead; }
};

}

TEST_F(Deaths, OfEnemies) {
    rat.experienceValue = 3;
    rat.LVL = 2;
    StatChange& shield = *kara.object.Add<StatChange>();
    // The shield sits on Kara but names the rat as its caster, so the rat's death has to reach a
    // change on somebody else and switch off cycleOnCaster.
    shield.caster = rat.object;
    shield.cycleOnCaster = true;
    // The rat outlives 19 points and dies of one more, so reaching exactly zero is death.
    Strike(kara, rat, 19);
    EXPECT_FALSE(IsDead(rat));
    EXPECT_EQ(battle.cycler.lastAttackedByHero.Count(), 1);

    Strike(kara, rat, 1);
    EXPECT_TRUE(IsDead(rat));
    EXPECT_TRUE(battle.cycler.enemiesList.IsEmpty());
    EXPECT_EQ(battle.cycler.deadEnemiesList.Count(), 1);
    EXPECT_EQ(battle.cycler.allLivingEntitiesList.Count(), 1);
    // experienceValue times LVL, 3 * 2 = 6.
    EXPECT_EQ(battle.cycler.experienceAccumulation, 6);
    EXPECT_EQ(numbers.totalMonstersDefeated, 1);
    EXPECT_FALSE(shield.cycleOnCaster);
    EXPECT_FALSE(Battle::Fighter(rat).inKillProcess);
    EXPECT_FALSE(rat.object.Get<BoxCollider>()->IsEnabled());
}

TEST_F(Deaths, OfHeroesAndThoseWhomTheySummoned) {
    EntityStats& wolf = battle.AddEnemy("wolf", {0, 1});
    // The wolf stands with the enemies, yet it falls with Kara because she is its summoner.
    Battle::Fighter(wolf).summoner = Battle::Fighter(kara);
    Battle::Fighter(wolf).summoned = true;
    battle.ui.ui_SlotImages = {battle.Add<Image>("portrait")};
    battle.party.deadTint = {0.3f, 0, 0, 1};
    Strike(rat, kara, 50);
    EXPECT_TRUE(IsDead(kara) && IsDead(wolf));
    EXPECT_EQ(battle.cycler.deadHeroesList.Count(), 1);
    EXPECT_TRUE(battle.cycler.heroesList.IsEmpty());
    EXPECT_EQ(battle.ui.ui_SlotImages[0]->color, battle.party.deadTint);
    EXPECT_EQ(numbers.deaths, 1);
    EXPECT_EQ(battle.cycler.experienceAccumulation, 0) << "the wolf came later";
}

// Friends who fight beside the party have no portrait.
TEST_F(Deaths, DarkenTheirOwnPortrait) {
    EntityStats &tom = battle.AddHero("Tom", {0, 1}), &wolf = battle.AddHero("wolf", {0, 2});
    // The wolf still fights as a hero but has no image. Kara has place 0 and Tom place 1, so the
    // wolf's death must darken neither.
    battle.party.partyMembers.Remove(wolf.object);
    battle.ui.ui_SlotImages = {battle.Add<Image>("first"), battle.Add<Image>("second")};
    battle.party.deadTint = {0.3f, 0, 0, 1};
    const auto isDark = [&](int place) { return battle.ui.ui_SlotImages[place]->color == battle.party.deadTint; };
    Strike(rat, wolf, 50);
    EXPECT_FALSE(isDark(0) || isDark(1));
    Strike(rat, tom, 50);
    EXPECT_TRUE(!isDark(0) && isDark(1));
}

TEST_F(Deaths, NotInLessons) {
    battle.scene.inTutorial = true;
    Strike(rat, kara, 50);
    EXPECT_FALSE(IsDead(kara));
    // The blow of 50 stops at 1, and the total is brought down to 1 as well.
    EXPECT_EQ(kara.hitPoints, 1);
    EXPECT_EQ(kara.totalHitPoints, 1);
}

TEST_F(Deaths, TurnToIce) {
    struct Case { const char* when; FeatController::BodyType body; bool freezes, isIce; };
    for (const Case& c : {
        Case{"by frost", FeatController::BodyType::Basic, true, true},
        Case{"by something cold", FeatController::BodyType::Basic, false, false},
        Case{"but fire does not freeze", FeatController::BodyType::Fire, true, false},
    }) {
        SCOPED_TRACE(c.when);
        EntityStats& victim = battle.AddEnemy("victim", {2, 2});
        Battle::Fighter(victim).featController->m_BodyType = c.body;
        Battle::Fighter(victim).lastDamageType.Add("Ice");
        hits.currentSpell = New<SpellBase>();
        hits.currentSpell->freeze = c.freezes;
        // No blow comes first, so the damage type and the spell are put in place by hand. All
        // three victims were last hurt by ice; whether the spell freezes and whether the body is
        // Fire decides the outcome.
        hits.Run(hits.InitiateDeath(victim.object));
        battle.Frames(5, 0.1f);
        EXPECT_TRUE(IsDead(victim));
        EXPECT_EQ(victim.permanentFreeze, c.isIce);
        EXPECT_EQ(bool(victim.object.Child("chilled_1-1")), c.isIce);
        EXPECT_EQ(Battle::Fighter(victim).anim->GetBool("IsDead"), !c.isIce);
    }
}

// What happens a moment after a blow happens to whom it hit, whatever was hit since.
TEST_F(Deaths, EveryVictimIsStunnedForItself) {
    EntityStats& bat = battle.AddEnemy("bat", {0, 1});
    battle.Arm(kara, 1, 1).stunChance = 14;
    battle.BeginTurn(kara);
    hits.attackers = {kara.object};
    hits.defenders = {rat.object, bat.object};
    rat.dodge = bat.dodge = 0;
    // The bat is hit second and cannot be stunned. If the delayed stun looked up the latest
    // defender and not the one it was started for, the rat would go free.
    bat.cannotBeStunned = true;
    kara.toHit = 100;
    hits.AttemptToHit(nullptr, true, true, 1, false);
    battle.Frames(5, 0.1f);
    ASSERT_EQ(rat.statChange.Count(), 1);
    EXPECT_EQ(rat.statChange[0]->SB->statChangeTitle, "Stunned");
    EXPECT_EQ(rat.statChange[0]->SB->statTimer, 4);
    EXPECT_TRUE(rat.stunned);
    EXPECT_TRUE(bat.statChange.IsEmpty());
}

TEST_F(Deaths, MarksOfTheVoidBurst) {
    const Ref<ItemAttributeModifier> curse = New<ItemAttributeModifier>();
    curse->modVoidMark = 3;
    battle.Arm(kara, 1, 1).itemAttributeModifiers.Add(curse);
    kara.CalculateWornEquipment();
    rat.hitPoints = rat.totalHitPoints = 15;
    Strike(kara, rat, 1);
    EXPECT_EQ(rat.modVoidMark, 3);
    EXPECT_EQ(rat.hitPoints, 14);
    // The first blow takes 15 to 14 and leaves a mark of 3. The second takes its own 1 and the
    // mark's 3: 14 - 1 - 3 = 10.
    Strike(kara, rat, 1);
    EXPECT_EQ(rat.hitPoints, 10);
    EXPECT_EQ(rat.statChange.Count(), 1);
}

TEST_F(Deaths, WoundsStayOpen) {
    const Ref<ItemAttributeModifier> edge = New<ItemAttributeModifier>();
    edge->modBleeding = 3;
    battle.Arm(kara, 1, 1).itemAttributeModifiers.Add(edge);
    Strike(kara, rat, 8);
    ASSERT_EQ(rat.statChange.Count(), 1);
    const StatChangeBase& wound = *rat.statChange[0]->SB;
    EXPECT_EQ(wound.maxDamagePerTurn, 3);
    EXPECT_EQ(wound.lastDamageDealt, 8);
    EXPECT_EQ(wound.difficultyToBreak, 11);
    // The blow of 8 left 12 of the rat's 20 hit points. The wound takes 4, half of
    // lastDamageDealt, and not the 3 in maxDamagePerTurn.
    rat.statChange[0]->DealDamage();
    EXPECT_EQ(rat.hitPoints, 8) << "half of the blow";
}
