/*
 * Puts four kinds of trap effect on one hero outside a battle and reads what they leave behind:
 * records in the hero's statChange list, flags on the body, the animator's speed and the
 * portrait's colour. Game, trap and hero are filled in first, and the effects are attached
 * afterwards in a fixed order that the checks rely on.
 */
#include "combat/GFTrapEffects.h"
#include "combat/FeatController.h"
#include "platform/Graphic.h"
#include "rules/BuffController.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Game.h"
#include "world/TrapController.h"

TEST(TrapEffects, StayInTheirVictim) {
    Game game;
    game.Need(game.tracker.buffController);
    game.ui.ui_SlotImages = {game.Add<Image>("portrait")};
    game.party.frostTint = {0, 0, 1, 1};
    game.scene.sceneLevel = 4;
    TrapController& trap = game.Add<TrapController>("trap");
    // Both ends of the range are equal, so no roll can change the damage expected below.
    trap.dmgMin = trap.dmgMax = 2;
    trap.difficulty = 30;
    EntityStats& kara = game.AddHero("Kara");
    CombatController& body = *kara.entityController->combatController;
    body.featController = *kara.object.Add<FeatController>();
    body.anim = *kara.object.Get<Animator>();
    body.mySpriteRenderer = *kara.object.Get<SpriteRenderer>();
    kara.resistPoison = 10;

    GF::AttachEffectOutsideCombat("Poison", kara.object, trap);
    GF::AttachEffectOutsideCombat("Ice", kara.object, trap);
    GF::AttachEffectOutsideCombat("Blind", kara.object, trap);
    GF::AttachEffectOutsideCombat("Laughter", kara.object, trap);
    ASSERT_EQ(kara.statChange.Count(), 3);
    // Poison was attached first, so its record has index 0.
    const StatChangeBase& poison = *kara.statChange[0]->SB;
    EXPECT_EQ(poison.statTimer, 4);
    EXPECT_EQ(poison.maxDamagePerTurn, 2);
    EXPECT_EQ(poison.vulnerabilityToDmg, 10);
    EXPECT_EQ(poison.difficultyToBreak, 30);
    EXPECT_TRUE(body.poisoned && body.chilled && kara.blind);
    EXPECT_EQ(body.anim->speed, 0.5f);
    EXPECT_EQ(game.ui.ui_SlotImages[0]->color, game.party.frostTint);
}
