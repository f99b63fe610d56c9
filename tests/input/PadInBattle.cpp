#include "input/ButtonLists.h"
#include "tests/combat/Caverns.h"
#include "tests/input/Hands.h"

namespace {

struct PadInBattle : Caverns {
    PadPlayer pad{stage};
    bool IsAmongButtons() const { return Tracker::ST->buttonLists->combatState == 1; }
};

// A spell from the row of buttons, and its victim on the field.
TEST_F(PadInBattle, ChoosesAndAims) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitTurnOf("Veriviv"));
    CombatController& rat = *Fight().enemiesList[0]->Get<CombatController>();
    rat.object.SetPosition(Acting().object.Position() + Vec3{2, 0});
    rat.entityController->pos = rat.object.Position();
    stage.Frames(5);
    const float life = rat.entityStats->totalHitPoints;
    pad.Tap(PadButton::Select);
    Look("pad_explains");
    pad.Press(*Fight().quickSlots->Child(1));
    Look("pad_aims");
    EXPECT_EQ(Fight().activeAbilityName, "MagicMissile");
    EXPECT_FALSE(IsAmongButtons()) << "the frame is back on the field";
    pad.Strike(rat.object.Position());
    stage.Frames(200);
    EXPECT_LT(rat.entityStats->totalHitPoints, life);
}

// With the button that uses things the frame jumps from fighter to fighter; with the one that leads back a trigger ends the turn.
TEST_F(PadInBattle, HasShortWays) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const Handle<Object> hero = Fight().currentEntity, rat = Fight().enemiesList[0];
    InputEvents::Press(pad.Device(), PadButton::West);
    for (int pushes = 0; pushes < 4 && Vec2(Fight().controllerPosXY) != HalfEven(Vec2(rat->Position())); ++pushes) pad.Tap(PadButton::Right);
    EXPECT_EQ(Vec2(Fight().controllerPosXY), HalfEven(Vec2(rat->Position())));
    InputEvents::Release(pad.Device(), PadButton::West);
    stage.Frames(3);
    ASSERT_EQ(Fight().currentEntity, hero);

    pad.Tap(PadButton::Select);
    EXPECT_TRUE(IsAmongButtons());
    pad.Back();
    EXPECT_FALSE(IsAmongButtons());
    InputEvents::Press(pad.Device(), PadButton::East);
    stage.Frames(2);
    pad.Tap(PadButton::RightTrigger);
    InputEvents::Release(pad.Device(), PadButton::East);
    stage.Frames(60);
    EXPECT_NE(Fight().currentEntity, hero);
}

} // namespace
