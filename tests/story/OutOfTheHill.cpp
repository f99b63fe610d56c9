#include "tests/Play.h"
#include "exploration/LoadNewArea.h"
#include "story/DialogueGraph.h"
#include "story/ScrollController.h"

// The party comes along the road, and somebody calls out to it.
TEST_F(Play, OdvarCallsFromTheFence) {
    Scene().loadNewArea->StartNewGame("outdoor_Zezivarod_Vale", {{15, 14}, -1});
    stage.Frames(90);
    ScrollController& scroll = *Shown().scrollController;
    ClickOn({21, 12});
    for (int i = 0; i < 400 && !scroll.selectingOptions; ++i) {
        if (scroll.object.IsActive() && i % 8 == 0) InputEvents::Click({640, 300});
        stage.Frames(4);
    }
    ASSERT_TRUE(scroll.selectingOptions);
    Look("odvar_calls");
    Press(*scroll.tempButtonHolder->Child("2"));
    for (int clicks = 0; clicks < 12 && scroll.object.IsActive(); ++clicks) {
        InputEvents::Click({640, 300});
        stage.Frames(40);
    }
    EXPECT_FALSE(scroll.object.IsActive());
    EXPECT_FALSE(Scene().disableAllClicking);
    EXPECT_TRUE(Shown().buttonLineUp[0]->IsActive());
    const Vec2 before = Leader().object.Position();
    ClickOn(before + Vec2{0, -1});
    stage.Frames(60);
    EXPECT_NE(Vec2(Leader().object.Position()), before) << "the world is the player's again";
}
