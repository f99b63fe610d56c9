/*
 * Checks the arithmetic of hit points in GF: losses, gains and resistances. Each test builds its
 * own Game, sets the few stats that matter, calls the function and reads back the own points, the
 * total and the figures kept by the StatTracker. The own points and the total have to move
 * together, since the total also holds what shields and worn things lend.
 */
#include "combat/GFPools.h"
#include "lifecycle/StatTracker.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Game.h"

TEST(GFPools, LentPointsGoFirst) {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    kara.hitPoints = 10;
    // Her own 10, the 6 whole points of the shield and the 2 of the ring.
    kara.totalHitPoints = 10 + 6 + 2;
    StatChange& shield = *kara.object.Add<StatChange>();
    shield.SB->modHitPoints = 6.5f;                 // only whole points help
    ItemHolder& ring = game.Add<ItemHolder>("ring");
    ring.itemBase = New<ItemBase>();
    ring.itemBase->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
    ring.itemBase->itemAttributeModifiers[0]->modHitPoints = 2;
    // An empty place comes first, so the search through her equipment has to pass over it to find
    // the ring.
    kara.myWornEquipment = {Handle<Object>(), ring.object};

    // 6 come from the shield, which keeps its half point, and 1 from the ring, so nothing is left
    // for her own points to lose.
    EXPECT_EQ(GF::CalcualteHPLoss(kara, 7), 0);
    EXPECT_EQ(shield.SB->modHitPoints, 0.5f);
    EXPECT_EQ(ring.itemBase->itemAttributeModifiers[0]->modHitPoints, 1);
    EXPECT_EQ(kara.hitPoints, 10);
    // The ring gives its last point and she loses the other 3, which is also what is returned and
    // counted as damage taken.
    EXPECT_EQ(GF::CalcualteHPLoss(kara, 4), 3);
    EXPECT_EQ(kara.hitPoints, 7);
    EXPECT_EQ(kara.totalHitPoints, 7);
    EXPECT_EQ(game.variables.myVariables->statTracker->damageTaken, 3);
}

TEST(GFPools, NobodyDiesOfALessonButThePupils) {
    Game game;
    EntityStats &pupil = game.AddHero("Kara"), &rat = game.AddHero("rat");
    // Off both party lists, the rat no longer counts as a pupil, though it was made as a hero.
    game.party.partyMembers.RemoveAt(1);
    game.party.allCharacterStats.RemoveAt(1);
    game.scene.inTutorial = true;
    GF::CalcualteHPLoss(pupil, 50);
    GF::CalcualteHPLoss(rat, 50);
    EXPECT_EQ(pupil.hitPoints, 0);
    EXPECT_EQ(rat.hitPoints, 1);
    // The whole blow is counted, although the rat was stopped at 1.
    EXPECT_EQ(game.variables.myVariables->statTracker->damageDealt, 50);
}

TEST(GFPools, GainsStopAtTheHighestValue) {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    game.ui.ui_playerSlots.Add(Object::Make("slot"));
    kara.hitPoints = 15;
    kara.totalHitPoints = 0;
    // From 15 there is room for 5 of the 10, and the total gets those 5 as well.
    GF::GainLifeAndMana(kara, 10, 0, false, true);
    EXPECT_EQ(kara.hitPoints, 20);
    EXPECT_EQ(kara.totalHitPoints, 5) << "the same change";
    EXPECT_EQ(game.variables.myVariables->statTracker->resuscitations, 1);
    kara.hitPoints = kara.totalHitPoints = 26;          // a blessing has left it behind
    GF::GainLifeAndMana(kara, 10, 0, false, true);
    // Already above her highest value of 20, she gains nothing, but is not pulled down to it
    // either.
    EXPECT_EQ(kara.hitPoints, 26);
    GF::GainLifeAndMana(kara, -3, 0, false, true);
    EXPECT_EQ(kara.totalHitPoints, 23);
}

TEST(GFPools, BothKindsOfDamageAreResisted) {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    kara.resistFire = kara.resistMagic = 50;
    EXPECT_EQ(GF::DamageProcessor(kara, 10, "Fire", "None"), 5);
    // Both resistances are taken from the full 10, 5 and 5, and not one after the other, which
    // would leave 2.5.
    EXPECT_EQ(GF::DamageProcessor(kara, 10, "Fire", "Generic"), 0);
    EXPECT_EQ(GF::DamageProcessor(kara, 10, "None", "Ice"), 10);
}
