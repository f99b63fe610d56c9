/*
 * Checks a night at an inn, from the price of the room to the moment when the party stands up
 * again. The fixture builds a small inn with a lantern and two rows of spots, StayAtInn seats the
 * heroes there, and ReturnToGroupFromInnRest brings them back to the floor. The stay has to come
 * first, because the return works on the seats, the hidden leader and the lantern that it left
 * behind.
 */
#include "platform/Animation.h"
#include "presentation/TimeController.h"
#include "presentation/ToggleLight.h"
#include "tests/Game.h"
#include "ui/ScreenFade.h"
#include "world/EntityState.h"

namespace {

// Chairs stand in a row, and below them the places to get up.
struct Inn : Game {
    EntityStats &kara = AddHero("Kara"), &brom = AddHero("Brom");
    PlayerController& leader = AddLeader();
    Inn() {
        Serve(tracker.timeController);
        Serve(tracker.screenFade);
        // Both heroes share one controller whose single parameter is the one that the tests read
        // back with GetBool.
        const Ref<AnimatorController> moves = New<AnimatorController>();
        moves->parameters.Add(New<AnimationParameter>());
        moves->parameters[0]->name = "Sitting";
        for (const Handle<EntityController>& member : party.allCharacterControllers) {
            member->anim->controller = moves;
            member->findPaths = leader.findPaths;
        }
        scene.sceneName = "town_Dizaruz_indoors";
        scene.campingTimeSpeed = 1;
        scene.lanternPosition = Object::Make("lantern");
        scene.lanternPosition->SetPosition({8, 8});
        // Spots 0 to 5 are the chairs at height 5, and 6 to 11 the places below them at height 3.
        // Spot 7, for example, has 7 % 6 = 1 and lies at (1, 3), right under chair 1 at (1, 5).
        for (int i = 0; i < 12; ++i) {
            scene.innRestSpots.Add(Object::Make("spot"));
            scene.innRestSpots[i]->SetPosition({float(i % 6), i < 6 ? 5.f : 3.f, -1});
        }
        Frames();
    }
};

} // namespace

TEST(PartyInns, ARoomHasItsPrice) {
    struct Case { const char* when; int gold; bool wasThere; const char* inn; bool stays; };
    // In this town 40 coins are enough and 39 are not. The price is not asked when the game was
    // saved at the inn, nor at this point in a scene with another name, so both cases work with an
    // empty purse.
    for (const Case& c : {
        Case{"one coin is missing",         39, false, "town_Dizaruz_indoors", false},
        Case{"just enough",                 40, false, "town_Dizaruz_indoors", true},
        Case{"the game was saved there",    0,  true,  "town_Dizaruz_indoors", true},
        Case{"others ask later",            0,  false, "inn",                  true},
    }) {
        SCOPED_TRACE(c.when);
        Inn game;
        game.party.goldCoins = c.gold;
        game.scene.sceneName = c.inn;
        game.party.StayAtInn(c.wasThere);
        EXPECT_EQ(game.tracker.toggleLight->camping, c.stays);
        // The purse is the same afterwards even when the party stays: having the coins is checked
        // here, but they are not taken.
        EXPECT_EQ(game.party.goldCoins, c.gold);
    }
}

TEST(PartyInns, EverybodyTakesAChairAndLeavesItAgain) {
    Inn game;
    game.brom.entityController->entityState->petrified = true;
    // With true the price does not matter, so the test needs no gold.
    game.party.StayAtInn(true);
    // The leader is moved to the lantern at once, whereas the chairs are checked after some
    // frames.
    EXPECT_EQ(Vec2(game.leader.object.Position()), Vec2(8, 8));
    game.Frames(10);
    // The handle is kept because the light is looked at once more after the party has left.
    const Handle<Object> lantern = game.tracker.toggleLight->campFire;
    ASSERT_TRUE(lantern);
    EXPECT_EQ(lantern->name, "lantern_1-1");
    // Hero i gets chair i, at (i, 5). Brom is moved to his chair like anyone else, but as a stone
    // he does not take the sitting pose.
    for (int i = 0; i < 2; ++i) {
        const EntityController& member = *game.party.allCharacterControllers[i];
        EXPECT_EQ(Vec2(member.object.Position()), Vec2(float(i), 5));
        EXPECT_EQ(member.mySpriteRenderer->sortingLayer, "Tops");
        EXPECT_EQ(member.anim->GetBool("Sitting"), i == 0) << "stones do not sit";
    }
    EXPECT_FALSE(game.leader.mySpriteRenderer->IsEnabled());

    game.ui.campingToggle = true;                   // the camp's panel
    game.party.Run(game.party.ReturnToGroupFromInnRest());
    // The leader was hidden at (8, 8) and must appear at the first hero's place, (0, 3), and not
    // where the lantern stands.
    EXPECT_EQ(Vec2(game.leader.object.Position()), Vec2(0, 3)) << "not on the table with the lantern";
    EXPECT_EQ(Vec2(game.brom.object.Position()), Vec2(1, 3));
    EXPECT_EQ(game.brom.entityController->mySpriteRenderer->sortingLayer, "Characters");
    EXPECT_FALSE(game.kara.entityController->anim->GetBool("Sitting"));
    // Clicks stay locked while the party gets up and are free again within 150 frames, when the
    // light has gone out as well.
    EXPECT_TRUE(game.scene.disableAllClicking);
    game.Frames(150);
    EXPECT_FALSE(game.scene.disableAllClicking);
    EXPECT_EQ(lantern->GetInChildren<PointLight>()->intensity, 0);
}
