/*
 * Checks the small pictures that show a fighter's states, and the names given to those states. The
 * icons of the first test build on one another: each call leaves a picture behind, and later ones
 * have to find a place around it. The names are looked up in skills and traits from the game's own
 * prefabs, so the expected ones depend on that content.
 */
#include "combat/GFStatusIcons.h"
#include "combat/TraitHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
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
    // An icon without a picture is still made and put in the second place, but the next one may
    // lie there too.
    EXPECT_EQ(show("no such picture")->object.LocalPosition(), Vec3(2, 1));
    EXPECT_EQ(show("modSTR")->object.LocalPosition(), Vec3(2, 1)) << "what is not seen takes no place";
    const Handle<SpriteRenderer> third = show("modSTR");
    EXPECT_EQ(third->object.LocalPosition(), Vec3(3, 1));
    // The first of these takes the fourth place; the second finds none free and shares it.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(show("modSTR")->object.LocalPosition(), Vec3(4, 1));
    // Destroyed at once, so that its place is free for the very next call.
    third->object.DestroyNow();
    EXPECT_EQ(show("modSTR")->object.LocalPosition(), Vec3(3, 1));
    // One above the 7 of the body, so that it is drawn in front.
    EXPECT_EQ(body.buffs.Last()->sortingOrder, 8);
    EXPECT_FALSE(GF::GenerateBuffDebuff("modSTR", nullptr));
}

// After what they show, or the spell, ability, song or trait that they come from.
TEST(StatusIcons, HaveNames) {
    Game game;
    game.database.defaultSkillsHolder = Content::Template("Prefabs/Game/skills")->Get<SkillsHolder>();
    game.database.traitHolder = Content::Template("Prefabs/Game/traits")->Get<TraitHolder>();
    StatChange& change = game.Add<StatChange>();
    // In the first row the picture decides and not the title. Where the title decides, the name
    // can differ from it: WarSongDamage is shown as War Song.
    for (const auto& [title, look, name] : {
        std::tuple("Anything",      "poisoned_1-1", "Poisoned"),
        std::tuple("Analyze",       "",             "Analyze"),
        std::tuple("WarSongDamage", "",             "War Song"),
        std::tuple("CaveRatPack",   "",             "Pack"),
        std::tuple("Anything",      "",             ""),
    }) {
        change.SB->statChangeTitle = title;
        change.SB->effectName = look;
        EXPECT_EQ(GF::NameOfState(change), name);
    }
}
