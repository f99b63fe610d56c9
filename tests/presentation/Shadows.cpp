/*
 * Checks the shadow under a creature, the rim of light at its edge and the sun values that drive
 * shadows by day. Most tests stop the clock and the sun controller, set their fields by hand and
 * call the drawing or update step directly, so a result depends only on those inputs. The last
 * test runs the whole game and checks that the parts agree with torch and daylight.
 */
#include "core/ParameterIds.h"
#include "core/Services.h"
#include "exploration/LoadNewArea.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "tests/Play.h"
#include "tests/world/Creature.h"

namespace {

// A rat at (2, 2) and a light, in a world whose clock stands still.
struct Shadows : CreatureTest {
    DayNightController& clock = game.Need(game.tracker.dayNightController);
    ShadowController& sun = game.Need(game.tracker.shadowController);
    ToggleLight& torch = *game.tracker.toggleLight;
    EntityController& rat = Rat({2, 2});
    EntityShadow& shadow = *rat.entityShadows;
    const Handle<Object> light = Object::Make("light");

    Shadows() {
        // Left running, these two could overwrite the hours and alphas that the tests set by hand.
        clock.SetEnabled(false);
        sun.SetEnabled(false);
        shadow.playerLight = sun.playerLight = light;
        shadow.makeShadow = true;
    }
    void Be(bool underGround, bool night, bool hasTorch) {
        clock.underGround = underGround;
        clock.nightTime = night;
        clock.dayTime = !night;
        torch.torchStatus = hasTorch;
    }
    // Calls the drawing step without running a frame, so nothing else in the world moves. Several
    // calls let a smoothed value settle.
    void Draw(int times = 1) { while (times-- > 0) shadow.BeforeDrawing(); }
    // Of the picture, once it leans
    Vec2 Feet() const { const float y = shadow.footHeight - 0.5f; return shadow.mySpriteRenderer->object.ToWorld({shadow.myHorizontalSkew * y, y}); }
};

TEST_F(Shadows, AreAsDarkAsTheLightAllows) {
    sun.shadowDayAlpha = 0.6f;
    sun.shadowNightAlpha = 0.8f;
    struct Case { const char* when; bool underGround, night, hasTorch; float alpha; };
    // By day, and at night with a torch, the shadow gets half the sun controller's alpha: 0.6
    // gives 0.3 and 0.8 gives 0.4. Under the ground a torch gives a fixed 0.5, and without a torch
    // there is no shadow at night or in a cave.
    for (const Case& c : {
        Case{"by day",                false, false, false, 0.3f},
        Case{"at night, torch",       false, true,  true,  0.4f},
        Case{"at night",              false, true,  false, 0},
        Case{"in a cave, torch",      true,  false, true,  0.5f},
        Case{"in a cave",             true,  false, false, 0},
    }) {
        SCOPED_TRACE(c.when);
        Be(c.underGround, c.night, c.hasTorch);
        Draw();
        EXPECT_FLOAT_EQ(shadow.mySpriteRenderer->color.a, c.alpha);
        // Water multiplies whatever the light gave, so 0.3 becomes 0.0225. It is set back to 1
        // below, or the next case would be dimmed as well.
        shadow.waterMod = 0.075f;
        Draw();
        EXPECT_FLOAT_EQ(shadow.mySpriteRenderer->color.a, c.alpha * 0.075f) << "on water";
        shadow.waterMod = 1;
    }
    Be(true, false, true);
    rat.entityState->sleeping = true;
    Draw();
    EXPECT_FLOAT_EQ(shadow.mySpriteRenderer->color.a, 0.5f);
    // Sleep alone leaves the shadow as it was; only together with this flag does it vanish.
    rat.entityState->shadowWhileSleeping = false;
    Draw();
    EXPECT_EQ(shadow.mySpriteRenderer->color.a, 0);
}

TEST_F(Shadows, BeginAtTheFeetAndLeanAwayFromTheLight) {
    // The rat stands at (2, 2) and its picture reaches half a unit down, so the feet are
    // footHeight above 1.5.
    const Vec2 feet = Vec2(2, 1.5f + shadow.footHeight);
    for (const Vec2 way : {Vec2{-1, 0}, {1, 2}, {0, -1}, {-9, 0}, {9, 9}}) {
        // The light stands opposite to the way the shadow should fall, and the signs of skew and
        // vertical scale must follow that way. A light level with the feet would need an endless
        // skew, so the lean is held within 6 to either side.
        light->SetPosition(feet - way);
        Be(true, false, true);
        Draw(40);
        EXPECT_NEAR(Distance(Feet(), feet), 0, 0.001f) << way.x << " " << way.y;
        // The shader must get the same skew as the field, or the picture would lean differently
        // from what Feet works out.
        const float lean = shadow.mySpriteRenderer->ShownMaterial()->GetFloat(ParameterIds::shadows_HorizontalSkew);
        EXPECT_EQ(lean, shadow.myHorizontalSkew);
        EXPECT_LE(std::abs(lean), 6);
        EXPECT_GE(lean * way.x, 0);
        EXPECT_GE(shadow.verticalReScale * way.y, 0);
        if (std::abs(way.x) == 9) EXPECT_EQ(std::abs(lean), 6);
    }
    // By day the lean comes from the sun controller's tree values, not from the light's place, and
    // the feet must stay put all the same.
    sun.treeMyHorizontalSkew = -1.5f;
    sun.treeVerticalReScale = sun.treeReScale.y = 0.8f;
    Be(false, false, false);
    Draw();
    EXPECT_NEAR(Distance(Feet(), feet), 0, 0.001f) << "by day";
}

TEST_F(Shadows, KnowTheFrameByItsName) {
    // The number is the run of digits that ends the name: "rat_atlas_1_5" gives 5, and "rat_112"
    // gives 112, not 12. A name without digits at its end gives 0.
    for (const auto& [name, frame] : {std::pair("rat_12", 12), {"rat_atlas_1_5", 5}, {"rat_112", 112}, {"7", 7}, {"a rat", 0}, {"rat_", 0}}) {
        const Ref<Sprite> picture = New<Sprite>();
        picture->name = name;
        rat.mySpriteRenderer->sprite = picture;
        shadow.GenerateAnimationNumber();
        EXPECT_EQ(rat.currentAnimationNum, frame) << name;
    }
}

TEST_F(Shadows, FollowTheSun) {
    sun.dnController = clock;
    sun.sunLight = light;
    struct Case { const char* when; float time; bool night; float elevation, dayAlpha, nightAlpha; };
    for (const Case& c : {
        Case{"noon",     0.5f, false, -15.9968f, 0.8f,  1.25f},
        Case{"dawn",     0.2f, false, -39.98f,   0.0f,  1.25f},
        Case{"midnight", 0,    true,  0,         0,     1.25f},
    }) {
        SCOPED_TRACE(c.when);
        Be(false, c.night, false);
        clock.currentTimeOfDay = c.time;
        // Each needs the other: Update works out the angle, and the light is turned by that angle
        // before the next Update. Three rounds let them agree.
        for (int i = 0; i < 3; ++i) {
            light->SetLocalRotation(Turn::Degrees({clock.upDownAngle, 360 * c.time - 180, 0}));
            sun.Update();
        }
        // The 0 in the midnight row is only a filler, as the elevation is not compared at night.
        if (!c.night) EXPECT_NEAR(clock.upDownAngle, c.elevation, 0.01f);
        EXPECT_NEAR(sun.shadowDayAlpha, c.dayAlpha, 0.05f);
        EXPECT_FLOAT_EQ(sun.shadowNightAlpha, c.nightAlpha);
        if (c.time == 0.5f) EXPECT_NEAR(sun.treeMyHorizontalSkew, 0, 0.001f) << "it stands in the south";
        if (c.time == 0.2f) EXPECT_LT(sun.treeMyHorizontalSkew, -1);
    }
}

TEST_F(Shadows, TheRimLiesOnTheSideOfTheLight) {
    FakeRimLighting& rim = *shadow.fakeRimLight->Get<FakeRimLighting>();
    rim.shadowController = sun;
    rim.makeShadow = true;
    sun.shadowNightAlpha = 1.25f;
    light->SetPosition({5, 2});
    Be(true, false, true);
    // Holds for one call only: the next AfterUpdate glides again, which is why it is set once more
    // before the daylight check.
    rim.instant = true;
    rim.AfterUpdate();
    EXPECT_FLOAT_EQ(rim.myMoverEntity->LocalPosition().x, -0.125f) << "the copy leaves the edge that faces the light";
    EXPECT_FLOAT_EQ(rim.mySpriteRenderer->color.a, 0.75f);
    EXPECT_EQ(Vec2(rim.rimMask->Position()), Vec2(rat.object.Position())) << "and its shape stays";
    light->SetPosition({-5, 2});
    rim.AfterUpdate();
    // The light has changed sides, yet after a single step the copy is still on its old side.
    EXPECT_LT(rim.myMoverEntity->LocalPosition().x, 0) << "it moves over smoothly";
    Be(false, false, false);
    rim.instant = true;
    rim.AfterUpdate();
    EXPECT_EQ(rim.mySpriteRenderer->color.a, 0) << "by day";
}

// ---- In the game

struct ShadowsInPlay : Play {};

TEST_F(ShadowsInPlay, ComeWithTheTorch) {
    const EntityShadow& shadow = *Leader().myEntityController->entityShadows;
    stage.Frames(10);
    EXPECT_EQ(shadow.mySpriteRenderer->color.a, 0);
    Tracker::ST->toggleLight->ToggleTorch(false);
    stage.Frames(60);
    EXPECT_FLOAT_EQ(shadow.mySpriteRenderer->color.a, 0.5f);
    Look("shadows_by_torch");
    // Standing still under a torch, the shadow must not tremble: lean and length stay within 0.01
    // of these for 30 frames.
    const float lean = shadow.myHorizontalSkew, length = shadow.verticalReScale;
    for (int i = 0; i < 30; ++i) {
        stage.Frames();
        EXPECT_NEAR(shadow.myHorizontalSkew, lean, 0.01f) << "calm";
        EXPECT_NEAR(shadow.verticalReScale, length, 0.01f);
    }
    Tracker::ST->toggleLight->ToggleTorch(false);
    // The shadow belongs to the leader, so the reference is used again in the new area, while the
    // house is looked up there.
    GoTo("outdoor_Zezivarod_Vale", {16, 18});
    for (const float time : {0.3f, 0.5f, 0.7f}) {
        Clock().currentTimeOfDay = time;
        stage.Frames(60);
        EXPECT_GT(shadow.mySpriteRenderer->color.a, 0.1f);
        const Object& house = *Object::FindActive("House");
        EXPECT_EQ(Vec2(house.Child("Foot")->Child("Shadow")->Position()), Vec2(house.Position()) - Vec2(0.5f, 0.5f)) << "it leans from the foot of the wall";
        Look("shadows_by_day_" + std::to_string(int(time * 10)));
    }
}

}
