/*
 * Checks the lights of the outdoor area against the clock and the leader's place: house windows, a
 * tree crown that turns translucent, lamps that fade with distance, and the leader's own light.
 * The tests set the time of day, a fraction where 0.5 is noon, or move the leader, then let frames
 * pass until the slow changes settle.
 */
#include "presentation/Lamps.h"
#include "core/Services.h"
#include "exploration/LoadNewArea.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/LightFlicker.h"
#include "presentation/ToggleLight.h"
#include "tests/Play.h"

namespace {

struct Lamps : Play {
    // Taken before the constructor changes the area and used afterwards, so the clock has to
    // outlast that change.
    DayNightController& clock = Clock();
    Lamps() {
        GoTo("outdoor_Zezivarod_Vale", {29, 9});
    }
};

TEST_F(Lamps, WindowsAreLitInTheEvening) {
    const Handle<Object> house = Object::FindActive("House");
    ASSERT_TRUE(house);
    const Object& windows = *house->Child("Windows");
    // The order matters: 0.3 follows a lit hour, so the lamps are still going out after 2 frames
    // and are dark only after the next 220. The last 0.8 shows that they can be lit again.
    for (const auto& [hour, isLit] : {std::pair{0.5f, false}, {0.8f, true}, {0.99f, true}, {0.1f, true}, {0.3f, false}, {0.7f, false}, {0.8f, true}}) {
        SCOPED_TRACE(hour);
        clock.currentTimeOfDay = hour;
        stage.Frames(2);
        if (hour == 0.3f) EXPECT_TRUE(windows.Child(0)->IsActive()) << "they go out slowly";
        stage.Frames(220);
        EXPECT_EQ(windows.Child(0)->IsActive(), isLit);
        EXPECT_EQ(windows.Get<SpriteRenderer>()->color.a > 0.01f, isLit);
        if (isLit) EXPECT_GT(windows.Child(0)->Get<PointLight>()->intensity, 0.8f);
    }
}

TEST_F(Lamps, ATreeThinsOutBeforeTheLeader) {
    // Only the place is kept; the tree itself is looked up again after each GoTo.
    const Vec2 foot = Object::FindActive("Tree 4")->Position();
    for (const auto& [place, alpha] : {std::pair{foot + Vec2{0, 2}, 0.4f}, {foot - Vec2{0, 1}, 1.f}}) {
        GoTo("outdoor_Zezivarod_Vale", place);
        EXPECT_FLOAT_EQ(Object::FindActive("Tree 4")->Child("Crown")->Get<SpriteRenderer>()->color.a, alpha);
    }
}

TEST_F(Lamps, AreStillLitForWhoComesAfterMidnight) {
    // Set before entering, so the windows have to be lit on arrival and not wait for an evening to
    // pass. 0.05 of a day is 1:12 at night.
    clock.currentTimeOfDay = 0.05f;
    GoTo("outdoor_Zezivarod_Vale", {29, 9});
    const Object& windows = *Object::FindActive("House")->Child("Windows");
    EXPECT_TRUE(windows.Child(0)->IsActive());
    EXPECT_GT(windows.Get<SpriteRenderer>()->color.a, 0.5f);
}

TEST_F(Lamps, FadeWithTheLeadersDistance) {
    struct Case { const char* where; Vec2 away; float end, part; };
    // Distance is the larger of the two axes: for (3, 5) it is 5, so (6 - 5) / (6 - 2) = 0.25 of
    // the light remains. When both distances are 2 that divisor would be 0, and the light is
    // simply whole up to 2 and out beyond it.
    for (const Case& c : {
        Case{"beside it",                        {1, 2},  6, 1},
        Case{"the farther way counts",           {3, 5},  6, 0.25f},
        Case{"out of reach",                     {9, 0},  6, 0},
        Case{"no room to fade in: still near",   {2, 0},  2, 1},
        Case{"no room to fade in: just beyond",  {2.5f, 0}, 2, 0},
    }) {
        SCOPED_TRACE(c.where);
        const Handle<Object> lamp = Object::Make("lamp");
        lamp->SetPosition(Leader().object.Position() + Vec3(c.away));
        const Handle<PointLight> light = lamp->Add<PointLight>();
        light->intensity = 2;
        const Handle<LightDistanceFade> fade = lamp->Add<LightDistanceFade>();
        fade->lightToFade = light;
        fade->distanceToBeginFade = 2;
        fade->distanceToEndFade = c.end;
        stage.Frames(2);
        // Starting from an intensity of 2 shows that the fade scales the lamp's own strength
        // instead of setting it.
        EXPECT_FLOAT_EQ(light->intensity, 2 * c.part);
    }
}

// The torch is worth most where it is dark, and the sun outshines it.
TEST_F(Lamps, TheLeadersLightKnowsTheHour) {
    const PointLight& light = *Tracker::ST->shadowingLight;
    // The same call lights the torch here and puts it out further down, so the three strengths in
    // between are measured with the torch burning.
    Tracker::ST->toggleLight->ToggleTorch(false);
    const auto strengthAt = [&](float hour) {
        clock.currentTimeOfDay = hour;
        stage.Frames(30);
        return light.intensity;
    };
    const float noon = strengthAt(0.5f), evening = strengthAt(0.78f), night = strengthAt(0.95f);
    EXPECT_LT(noon, evening);
    EXPECT_LT(evening, night);
    EXPECT_GE(light.range, 8);
    Tracker::ST->toggleLight->ToggleTorch(false);
    EXPECT_LT(strengthAt(0.95f), night);
    EXPECT_EQ(light.range, 20);
}

}
