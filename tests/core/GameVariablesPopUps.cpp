/*
 * Shows pop-ups, fixed texts and moving interface elements on a small canvas and checks their
 * look, their timing and their end. The fixture gives the game a switched-off pattern to copy, a
 * camera to turn world places into screen places, and two holders that receive the copies. The
 * tests then advance frame by frame, often with Time::scale at 0, to tell real time from world
 * time.
 */
#include "tests/Game.h"
#include "platform/Camera.h"
#include "platform/Label.h"
#include "presentation/CameraController.h"
#include "presentation/CombatTextRiser.h"
#include "presentation/FadeToNothing.h"

namespace {

struct PopUps : testing::Test {
    Game game;
    const Handle<Object> canvas = game.Add<Element>("canvas").object;
    const Handle<Object> place = Object::Make("door");
    CombatTextRiser& pattern = *Content::Template("Prefabs/Game/pop_up")->Copy()->Get<CombatTextRiser>();

    PopUps() {
        canvas->Add<Canvas>();
        game.ui.mainCanvas = canvas;
        game.variables.popUpHolder = game.Add<Element>("below", canvas).object;
        game.variables.topPopUpHolder = game.Add<Element>("above", canvas).object;
        game.variables.popUpGameObject = pattern;
        pattern.object.SetActive(false);
        const Handle<Object> eye = Object::Make("camera");
        eye->SetActive(false);
        game.tracker.cameraController = eye->Add<CameraController>();
        game.tracker.cameraController->thisCamera = eye->Add<Camera>();
        eye->SetActive(true);
    }
    ~PopUps() override { Time::scale = 1; }

    // Text, colour and place are fixed here, so a test names only what it looks at. Pop-ups on
    // unscaled time go to the upper holder, the others to the lower one.
    void Show(int style, float textScale, float modScale, Color outline, float delay = 0, bool unscaled = false, bool fade = true) {
        game.variables.TriggerPopUp("12", place, {1, 2, 0}, textScale, modScale, {1, 0, 0, 0.2f}, outline, fade, false, delay, unscaled, style, false);
    }
    int Shown() const { return game.variables.popUpHolder->ChildCount() + game.variables.topPopUpHolder->ChildCount(); }
    // Reads the first pop-up of the lower holder, which must exist. Its children stand in the
    // order of the styles, so the style is the index.
    TextGraphic& Text(int style) const { return *game.variables.popUpHolder->Child(0)->Child(style)->Get<TextGraphic>(); }
};

TEST_F(PopUps, WaitInRealTimeUnlessThereIsABattle) {
    Time::scale = 0;
    pattern.allPopUpText[0]->fontSize = 13;
    Show(0, 1.5f, 1, {0, 0, 0, 1}, 1);
    game.Frames(9, 0.1f);
    EXPECT_EQ(Shown(), 0);
    game.Frames(2, 0.1f);
    ASSERT_EQ(Shown(), 1);
    // 13 * 1.5 = 19.5, rounded to 20.
    EXPECT_EQ(Text(0).fontSize, 20);
    EXPECT_EQ(Text(0).maxSize, 30);

    game.scene.inCombat = true;
    Show(0, 1, 1, {0, 0, 0, 1}, 1);
    // Two seconds pass, but in battle the delay follows world time, which stands still. The second
    // pop-up comes only after the scale is 1 again and another 1.1 seconds have gone by.
    game.Frames(20, 0.1f);
    EXPECT_EQ(Shown(), 1);
    Time::scale = 1;
    game.Frames(11, 0.1f);
    EXPECT_EQ(Shown(), 2);
}

TEST_F(PopUps, TakeTheirStyleAndGoWhenTheyHavePlayed) {
    const Vec2 frame = pattern.allPopUpText[1]->Get<Element>()->sizeDelta;
    Show(1, 2, 0.5f, {0, 0, 1, 0.5f});
    game.Frames(2);
    const TextGraphic& text = Text(1);
    EXPECT_EQ(text.text, "12");
    EXPECT_TRUE(text.object.IsActiveInScene());
    EXPECT_FALSE(text.object.Parent()->Child(0)->IsActive());
    EXPECT_EQ(text.outlineColor, (Color{0, 0, 1, 0.5f}));
    // The text scale of 2 enlarges the frame, while the other factor, 0.5, shrinks the text object
    // itself.
    EXPECT_EQ(text.Get<Element>()->sizeDelta, frame * 2);
    EXPECT_EQ(text.object.LocalScale(), Vec3(0.5f, 0.5f, 0.5f));
    EXPECT_EQ(Vec2(text.object.Parent()->Position()), Vec2(game.tracker.cameraController->thisCamera->WorldToScreen({1, 2})));
    game.Frames(60, 0.1f);
    EXPECT_EQ(Shown(), 0);

    Time::scale = 0;
    Show(3, 9, 2, {}, 0, true);
    Show(0, 1, 1, {1, 1, 1, 1}, 0, true, false);
    game.Frames(2);
    ASSERT_EQ(game.variables.topPopUpHolder->ChildCount(), 2);
    // With style 3 the factor 2 goes to the pop-up as a whole, not to its text.
    EXPECT_EQ(game.variables.topPopUpHolder->Child(0)->LocalScale(), Vec3(2, 2, 2));
    // An outline of full white is replaced by black at half strength.
    EXPECT_EQ(game.variables.topPopUpHolder->Child(1)->Child(0)->Get<TextGraphic>()->outlineColor, (Color{0, 0, 0, 0.5f}));
    game.Frames(60, 0.1f);
    EXPECT_EQ(Shown(), 1) << "one that does not fade stays";
}

TEST_F(PopUps, NeedTheirPlaceAndAKnownStyle) {
    Show(4, 1, 1, {});
    // The delay is still running when the place is destroyed, so this pop-up must be given up. The
    // one before it has no delay and fails by its style alone.
    Show(0, 1, 1, {}, 0.5f);
    game.Frames(2);
    place->DestroyNow();
    game.Frames(10, 0.1f);
    EXPECT_EQ(Shown(), 0);
}

TEST_F(PopUps, LeaveTheFixedTextsToFade) {
    const auto text = [&](const char* name) { return Content::Template(std::string("Prefabs/Interface/") + name)->Copy(canvas)->Get<TextGraphic>(); };
    game.tracker.saveText = text("save_text");
    game.tracker.alertText = text("alert_text");
    // The same two objects serve both times, so the second round shows that they come back after
    // being hidden.
    for (int i = 0; i < 2; ++i) {
        game.variables.ShowSaveText("Quick Saving...", {0, 1, 1, 1}, 0.5f);
        game.variables.ShowAlertText("Quest Complete", {1, 1, 0, 1}, 0.5f);
        Time::scale = 0;
        game.Frames(7, 0.1f);
        for (const Handle<TextGraphic>& shown : {game.tracker.saveText, game.tracker.alertText}) EXPECT_LT(shown->color.a, 1) << "they are read while the world is paused";
        game.Frames(30, 0.1f);
        for (const Handle<TextGraphic>& shown : {game.tracker.saveText, game.tracker.alertText}) EXPECT_FALSE(shown->object.IsActive());
        Time::scale = 1;
    }
}

TEST_F(PopUps, CopiesOfElementsGrowAndFade) {
    Image& logo = game.Add<Image>("logo", canvas);
    Object::Make("child", logo.object);
    game.variables.Run(game.variables.PopObject(logo.object, 2, 5));
    // The copy is expected as the last child of the canvas.
    const Handle<Object> copy = canvas->Child(canvas->ChildCount() - 1);
    float size = 1;
    for (int i = 0; i < 100 && copy; ++i) {
        game.Frames();
        // The frame may have destroyed the copy, so it is tested again before it is read. size
        // keeps the last scale seen, about 1.8 on the way to 2.
        if (copy) { size = copy->LocalScale().x; EXPECT_EQ(copy->ChildCount(), 0); EXPECT_GT(copy->Get<Image>()->color.a, 0); }
    }
    EXPECT_FALSE(copy);
    EXPECT_NEAR(size, 1.8, 0.12);
    EXPECT_EQ(logo.object.LocalScale().x, 1);

    game.variables.Run(game.variables.SlowDropUIOBject(logo, 50, {300, 200}, 3));
    // The drop starts 50 above its goal, at 250, and has sunk by less than 10 so far.
    EXPECT_GT(logo.object.Position().y, 240);
    game.Frames(200);
    EXPECT_NEAR(logo.object.Position().y, 200, 2);
    EXPECT_EQ(logo.object.Position().x, 300);
}

} // namespace
