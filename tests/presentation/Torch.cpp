/*
 * Checks that ToggleTorch picks its light values by the two place flags on the clock, which must
 * be set before the call, and that an open dialogue blocks it unless avoidConditions is set.
 */
#include "presentation/DayNightController.h"
#include "core/Services.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "tests/Play.h"

namespace {

struct Torch : Play {
    ToggleLight& torch = *Tracker::ST->toggleLight;
};

TEST_F(Torch, LightsAsThePlaceAllows) {
    DayNightController& clock = Clock();
    ShadowController& shadows = *Tracker::ST->shadowController;
    struct Case { const char* where; bool overWorld, underGround; float lit, dark; };
    for (const Case& c : {Case{"open country", true, false, 4.35f, 1.6f}, {"caverns", false, true, 1.35f, 0.3f}, {"town", false, false, 0.55f, 0.45f}}) {
        SCOPED_TRACE(c.where);
        clock.overWorld = c.overWorld;
        clock.underGround = c.underGround;
        // Cleared in each round, so that the later comparison proves this round's call set it and
        // not the one before.
        shadows.playerLight = nullptr;
        torch.ToggleTorch(true);
        EXPECT_TRUE(torch.torchStatus);
        EXPECT_FLOAT_EQ(torch.lightEnhancement, c.lit);
        EXPECT_EQ(torch.torchLight, -20);
        EXPECT_TRUE(shadows.playerLight == Tracker::ST->shadowingLightObj) << "shadows turn from it";
        // The same argument now puts the light out: true does not mean lit.
        torch.ToggleTorch(true);
        EXPECT_FALSE(torch.torchStatus);
        EXPECT_FLOAT_EQ(torch.lightEnhancement, c.dark);
        EXPECT_EQ(torch.torchLight, 10);
    }
}

TEST_F(Torch, StaysAsItIsWhileOthersSpeak) {
    Scene().dialogueOpen = true;
    torch.ToggleTorch(true);
    EXPECT_FALSE(torch.torchStatus);
    torch.avoidConditions = true;
    torch.ToggleTorch(true);
    EXPECT_TRUE(torch.torchStatus) << "unless a script wants it";
}

}
