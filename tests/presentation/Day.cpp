/*
 * Judges the light of the game by captured pictures instead of by its fields. Day opens a display
 * if there is none, sets the hour, lets some frames pass and reduces the picture to a mean colour,
 * whose brightness and warmth are then compared between hours. The second test reads single pixels
 * to tell whether something falling can be seen. The comparisons are relative, so a change of the
 * art may shift the colours as long as their order holds.
 */
#include "exploration/LoadNewArea.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/ParticleSystem.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "presentation/Weather.h"
#include "tests/Play.h"

// The vale from dawn to midnight: the hour can be told from the picture.
namespace {

struct Day : Play {
    DayNightController& clock = Clock();
    Day() {
        GoTo("outdoor_Zezivarod_Vale", {29, 9});
        // Pixels can be read only from an open display; one that is open already is kept.
        if (!Display::IsOpen()) Display::OpenUnseen(1280, 720);
    }
    // The mean colour of the picture, without the buttons around it
    Color At(float hour, const char* name) {
        clock.currentTimeOfDay = hour;
        stage.Frames(8);
        Look(name);
        const Picture picture = Display::Capture();
        Color sum{0, 0, 0, 1};
        for (int x = 0; x < 32; ++x)
            for (int y = 0; y < 16; ++y) {
                // Takes 32 by 16 points, hence the 512 below. In a picture 1280 wide, x runs from
                // 256 to 1000 in steps of 24, which leaves the edges out.
                const Color c = picture.At(picture.width / 5 + x * picture.width * 3 / 160, picture.height / 5 + y * picture.height / 32);
                sum.r += c.r / 512;
                sum.g += c.g / 512;
                sum.b += c.b / 512;
            }
        return sum;
    }
    static float Brightness(Color c) { return (c.r + c.g + c.b) / 3; }
    static float Warmth(Color c) { return c.r / c.b; }
};

TEST_F(Day, IsSeen) {
    const Color night = At(0, "day_1_midnight"), dawn = At(0.26f, "day_2_dawn"), morning = At(0.35f, "day_3_morning"), noon = At(0.5f, "day_4_noon"),
                afternoon = At(0.68f, "day_5_afternoon"), dusk = At(0.78f, "day_6_dusk"), evening = At(0.86f, "day_7_evening");
    EXPECT_LT(Brightness(night) * 1.5f, Brightness(dawn));
    EXPECT_LT(Brightness(dawn), Brightness(morning));
    EXPECT_LT(Brightness(morning), Brightness(noon));
    EXPECT_LT(Brightness(afternoon), Brightness(noon));
    EXPECT_LT(Brightness(dusk), Brightness(afternoon));
    EXPECT_LT(Brightness(evening), Brightness(dusk));
    EXPECT_GT(Warmth(dusk), Warmth(noon)) << "the sun goes down in red";
    EXPECT_GT(Warmth(noon), Warmth(night)) << "and the moons are blue";

    Tracker::ST->toggleLight->ToggleTorch(false);
    stage.Frames(30);
    // The same hour as the evening, so the torch makes the difference.
    const Color torch = At(0.86f, "day_8_torch");
    EXPECT_GT(Brightness(torch), Brightness(evening));
    EXPECT_GT(Warmth(torch), Warmth(evening));
    // Puts the torch out again, or it would brighten the rainy noon that is compared with the dry
    // one.
    Tracker::ST->toggleLight->ToggleTorch(false);

    Tracker::ST->cameraController->rainParticles->rate = 1000;
    EXPECT_LT(Brightness(At(0.5f, "day_9_rain")), Brightness(noon)) << "clouds hide the sun";
}

// It stays above the ground. Ceilings drip, but nothing is seen to fall where nobody has looked yet.
TEST_F(Day, RainIsNotSeenInTheDark) {
    const Handle<ParticleSystem> rain = Tracker::ST->cameraController->rainParticles;
    // Keeps the rain going while the scene changes, so that it is the cave that hides it.
    Progress().rainTime = 300;
    rain->rate = 1000;
    stage.Frames(10);
    EXPECT_GT(rain->ParticleCount(), 0);
    GoTo("underground_RenaultsShelter", {26, 29});
    EXPECT_FALSE(IsOn(rain->object));

    // Screen places count from the bottom and the rows of the picture from the top, so y is turned
    // round.
    const auto brightness = [&](Vec2 place) {
        stage.Frames();
        const Picture picture = Display::Capture();
        const Vec2 at = Leader().mainCamera->WorldToScreen(place);
        return Brightness(picture.At(int(at.x), picture.height - int(at.y)));
    };
    struct Case { const char* where; Vec2 place; bool isSeen; };
    for (const Case& c : {Case{"over the floor", {23, 28}, true}, Case{"in the dark", {31, 31}, false}}) {
        SCOPED_TRACE(c.where);
        const float before = brightness(c.place);
        // Hangs 0.75 above the point that is measured; scaled by 8 it should reach down to it.
        const Handle<Object> drop = Content::Template("Prefabs/cave_droplet")->Copy(Vec3(c.place + Vec2(0, 0.75f)));
        drop->Get<CaveDroplet>()->SetEnabled(false);            // hangs there, and is large enough to be found
        drop->SetLocalScale({8, 8, 1});
        // The point must get brighter by more than 0.05 over the floor, and must not in the dark.
        EXPECT_EQ(brightness(c.place) > before + 0.05f, c.isSeen) << before;
        Look("cave_drop");
    }
}

}
