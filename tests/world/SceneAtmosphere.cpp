/*
 * Checks the mood of a scene: its mist, the darkness of a curse, marks that come to light and the
 * creatures around a camp. The fixture prepares a small indoor scene through fill, and Enter has
 * to run before Scene or Mark is used. Curses are switched by TriggerCurse at once or by
 * ActivateCurseTemp as a flicker over many frames. The effects are spread over the camera's
 * material, the clock, the mist and the marks, so the tests look at all of these on the way in and
 * on the way back.
 */
#include "tests/world/Visit.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "core/VariableBase.h"
#include "presentation/ToggleLight.h"
#include "world/ArcaneBase.h"
#include "world/ArcaneController.h"

namespace {

// A scene with a mark that nobody has found yet, beside the leader.
struct SceneAtmosphereTest : VisitTest {
    SpriteRenderer& mist = game.Add<SpriteRenderer>("mist", game.tracker.object);
    DayNightController& clock = *game.tracker.dayNightController;
    SceneAtmosphereTest() {
        game.ui.fogMaskRenderer = mist;
        clock.sun = game.Add<PointLight>("sun", game.tracker.object);
        clock.curseColor = {0.5f, 0, 0.5f, 1};
        // Kept for later and not run here. What it sets is the state before any curse, and the
        // mist of 0.2 is what the scene returns to afterwards.
        fill = [](SceneController& scene) {
            scene.m_locationState = SceneController::LocationState::Indoor;
            scene.humidtyLevel = 0.2f;
            ArcaneController& mark = *Object::Make("mark", scene.object)->Add<ArcaneController>();
            mark.mySpriteRenderer = *mark.object.Add<SpriteRenderer>();
            mark.mySpriteRenderer->sprite = Content::Load<Sprite>("Cave/crystal_0");
            // Keeps the mark out of sight until a curse or arcane sight shows it. Whether this
            // flag is cleared decides if the mark stays visible later.
            mark.arcaneBase->hidden = true;
        };
    }
    // Looks the mark up anew on each call, because entering again may bring another scene with
    // other objects.
    static ArcaneController& Mark() { return *Scene().allArcaneMarksControllers[0]; }
    bool IsDark() const { return leader.camController->lightRenderMaterial->GetFloat("_DarkenEntities") == 1; }
};

TEST_F(SceneAtmosphereTest, MistMovesAtItsOwnSpeed) {
    Enter();
    Scene().InitiateHumidty(0.8f, 0.5f);
    // From 0.2 the mist gains 0.5 a second, so it is near 0.7 after 60 frames. The last 0.1 needs
    // 12 more, and the 20 below show that it stops exactly at 0.8.
    game.Frames(60);
    EXPECT_NEAR(mist.color.a, 0.7f, 0.02f);
    EXPECT_EQ(Record().tempHumidity, mist.color.a);
    game.Frames(20);
    EXPECT_EQ(mist.color.a, 0.8f);

    game.spells.humidityRunning = true;             // the air belongs to a spell
    Scene().InitiateHumidty(0, 0.5f);
    game.Frames(20);
    EXPECT_EQ(mist.color.a, 0.8f);
}

TEST_F(SceneAtmosphereTest, CursesChangeOverAndBack) {
    Enter();
    const Handle<Object> glow = Object::Make("LightSpell");
    game.spells.objectSpells.Add(glow);
    const Handle<Object> tentacles = Object::Make("tentacles");
    tentacles->SetActive(false);
    leader.myEntityController->curseObject = tentacles;

    // No frame is stepped after this call, so everything below has to change within it.
    Scene().TriggerCurse(true, false);
    EXPECT_TRUE(IsDark());
    EXPECT_TRUE(game.variables.curseMode);
    EXPECT_TRUE(tentacles->IsActive());
    EXPECT_FALSE(glow->IsActive());
    EXPECT_TRUE(clock.underGround);
    EXPECT_EQ(clock.sun->color, clock.curseColor);
    EXPECT_EQ(mist.color.a, 1);
    EXPECT_TRUE(Mark().mySpriteRenderer->sprite);
    EXPECT_TRUE(Mark().arcaneBase->found);

    Scene().TriggerCurse(false, false);
    EXPECT_FALSE(IsDark());
    EXPECT_FALSE(game.variables.curseMode);
    EXPECT_FALSE(tentacles->IsActive());
    EXPECT_TRUE(glow->IsActive());
    EXPECT_TRUE(clock.outside) << "only the flicker knows the way back inside";
    EXPECT_EQ(mist.color.a, 0.2f);
    // The curse has shown the mark and set found, but hidden was not cleared, so its picture goes
    // when the curse ends.
    EXPECT_FALSE(Mark().mySpriteRenderer->sprite);
    EXPECT_EQ(leader.camController->lightRenderMaterial->GetFloat("_Multiplier"), 1.25f);
}

TEST_F(SceneAtmosphereTest, CursesStayBehind) {
    Enter();
    Scene().TriggerCurse(true, true);
    // The curse is not lifted by hand. Entering another scene has to undo it, both in the camera
    // and in the variables.
    Enter("elsewhere");
    EXPECT_FALSE(IsDark());
    EXPECT_FALSE(game.variables.curseMode);
    EXPECT_TRUE(clock.insideStructure);
}

TEST_F(SceneAtmosphereTest, ArcaneSightRevealsForGood) {
    Enter();
    Scene().Run(Scene().ActivateCurseTemp(false, true));
    struct Case { int frames; bool isDark; };
    // The frames of the rows add up, so the looks are taken after 1, 16, 44, 50, 54, 59, 104 and
    // 289 frames. It goes dark four times, and the last time is the longest.
    for (const Case& c : {Case{1, true}, Case{15, false}, Case{28, true}, Case{6, false}, Case{4, true}, Case{5, false}, Case{45, true}, Case{185, false}}) {
        game.Frames(c.frames);
        EXPECT_EQ(IsDark(), c.isDark);
    }
    EXPECT_TRUE(Mark().mySpriteRenderer->sprite);
    EXPECT_FALSE(Mark().arcaneBase->hidden);
    EXPECT_TRUE(clock.insideStructure);
    // Ending a curse hides marks that are still hidden. This one no longer is, so even two calls
    // leave its picture, and it is still there after leaving and coming back.
    Scene().TriggerCurse(false, false);
    Scene().TriggerCurse(false, false);
    EXPECT_TRUE(Mark().mySpriteRenderer->sprite);
    Leave();
    Enter();
    EXPECT_TRUE(Mark().mySpriteRenderer->sprite);
}

TEST_F(SceneAtmosphereTest, CampsQuietTheCreaturesAround) {
    // Set before Enter, which places them. The distances lie on both sides of the limits used
    // below: 8 and 9.5 around 9, 29 and 31 around 30.
    marks = {{"cave_rat_1-1/near", {8, 0}}, {"slime_1-1/seen", {9.5f, 0}}, {"slime_1-1/further", {29, 0}}, {"horn_beetle_1-1/far", {31, 0}}};
    Enter();
    EntityController &near = *Find("cave_rat_1-1/near"), &further = *Find("slime_1-1/further"), &far = *Find("horn_beetle_1-1/far");
    const float hides = near.hideValue;
    // The three within 30 tiles go into toggledEntities and are harder to find by 5. The list is
    // what the second call works from, so the 5 is taken back exactly once.
    Scene().ToggleEnemiesWithinDistance(30, true);
    EXPECT_EQ(near.hideValue, hides + 5);
    EXPECT_EQ(Scene().toggledEntities.Count(), 3);
    EXPECT_FALSE(Scene().toggledEntities.Contains(far));
    further.entityState->unnoticed = true;
    Scene().ToggleEnemiesWithinDistance(9, false);
    EXPECT_EQ(near.hideValue, hides);
    EXPECT_TRUE(near.IsEnabled() && Find("slime_1-1/seen")->IsEnabled());
    // The way back is not the same for all: the one at 29 stays switched off, while the one at 9.5
    // is active although it is beyond the 9. All three leave the list.
    EXPECT_FALSE(further.IsEnabled());
    EXPECT_FALSE(further.entityState->unnoticed);
    EXPECT_EQ(Scene().toggledEntities.Count(), 0);
}

} // namespace
