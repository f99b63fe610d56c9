#include "combat/GFStatusIcons.h"
#include "tests/Game.h"

TEST(StatusIcons, TakeTheFirstFreePlace) {
    Game game;
    CombatController& body = *game.AddHero("Kara").entityController->combatController;
    body.mySpriteRenderer = *body.Get<SpriteRenderer>();
    body.mySpriteRenderer->sortingOrder = 7;
    body.buffHolder = Object::Make("Buffs", body.object);
    body.buffLocations = {{1, 1}, {2, 1}, {3, 1}, {4, 1}};
    const auto show = [&](const char* name) { return GF::GenerateBuffDebuff(name, body); };
    EXPECT_EQ(show("modSTR")->object.LocalPosition(), Vec3(1, 1));
    EXPECT_EQ(show("no such picture")->object.LocalPosition(), Vec3(2, 1));
    EXPECT_EQ(show("modSTR")->object.LocalPosition(), Vec3(2, 1)) << "what is not seen takes no place";
    const Handle<SpriteRenderer> third = show("modSTR");
    EXPECT_EQ(third->object.LocalPosition(), Vec3(3, 1));
    for (int i = 0; i < 2; ++i) EXPECT_EQ(show("modSTR")->object.LocalPosition(), Vec3(4, 1));
    third->object.DestroyNow();
    EXPECT_EQ(show("modSTR")->object.LocalPosition(), Vec3(3, 1));
    EXPECT_EQ(body.buffs.Last()->sortingOrder, 8);
    EXPECT_FALSE(GF::GenerateBuffDebuff("modSTR", nullptr));
}
