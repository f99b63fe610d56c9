/*
 * Tries out interface components by building small scenes for them: objects are made on the main
 * canvas, given a component and its fields, and then left to run for some frames. The results are
 * read from positions, colours, fill and activity. Time is counted in frames, so the expected
 * states depend on how many are run.
 */
#include "core/Services.h"
#include "input/InteractionJoystick.h"
#include "input/RadialLoadController.h"
#include "platform/Element.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CaptureScreenshot.h"
#include "story/Invoker.h"
#include "tests/Play.h"
#include "ui/PopUpChatController.h"
#include "ui/SmallLayouts.h"
#include "world/EntityController.h"

namespace {

// What the game itself leaves unused, as content would name it.
struct ForContent : Play {
    Handle<Object> Piece(const char* name, Vec2 place, Vec2 size = {40, 40}) {
        const Handle<Object> piece = Object::Make(name, Shown().mainCanvas);
        Element& element = *piece->Add<Element>();
        element.anchoredPosition = place;
        element.SetSize(size);
        return piece;
    }
};

TEST_F(ForContent, SomebodySpeaksBesideAPortrait) {
    // A copy is filled in while the original stays untouched, and it is activated only after its
    // fields are set, so that it runs with these values.
    Invoker& says = *Tracker::ST->invoker->object.Copy(Vec3())->Get<Invoker>();
    says.functionToInvoke = "CreatePopUpChat";
    says.indexNum = 1;
    says.listOfThings = {"Resisted", "0.5", "0.8", "1", "0.8"};
    says.object.SetActive(true);
    stage.Frames(120);
    // The handle turns false once the bubble is destroyed, which is how its end is noticed below.
    // Index 1 above corresponds to this second portrait.
    const Handle<PopUpChatController> bubble = Shown().ui_playerSlots[1]->GetInChildren<PopUpChatController>();
    ASSERT_TRUE(bubble);
    EXPECT_EQ(bubble->myText->text, "Resisted");
    EXPECT_EQ(bubble->myText->color.a, 1);
    Look("bubble");
    stage.Frames(360);
    EXPECT_FALSE(bubble);
}

TEST_F(ForContent, PiecesFollowEachOther) {
    const Handle<Object> start = Piece("start", {-100, 0}), end = Piece("end", {200, 300}), line = Piece("line", {});
    LineDrawer& drawn = *line->Add<LineDrawer>();
    drawn.start = start;
    drawn.end = end;
    const Handle<Object> words = Piece("words", {0, -200}, {300, 40}), mark = Piece("mark", {});
    TextGraphic& text = *words->Add<Label>();
    text.text = "ale";
    AttachToRect& tag = *mark->Add<AttachToRect>();
    tag.targetText = text;
    tag.spacing = 10;
    const Handle<Object> frame = Piece("frame", {});
    frame->Add<HeightMatcher>()->itemsToCheck = {start, end};
    stage.Frames(2);
    // Both pieces are 40 high and their places differ by 300 in height, so together they span 300
    // + 40 = 340.
    EXPECT_NEAR(Element::Of(*frame)->Height(), 340, 0.1f);
    const auto corners = Element::Of(*line)->WorldCorners();
    // The line is a stretched rectangle: the middle of one short edge lies on the start, the
    // middle of the opposite one on the end.
    EXPECT_LT(Distance((corners[0] + corners[3]) * 0.5f, Vec2(start->Position())), 0.1f);
    EXPECT_LT(Distance((corners[1] + corners[2]) * 0.5f, Vec2(end->Position())), 0.1f);
    EXPECT_EQ(line->SiblingIndex(), 0) << "everything else covers it";
    // Only the growth is compared, as the exact width of the text depends on the font.
    const float near = mark->Position().x;
    text.text = "ale and bread";
    stage.Frames(2);
    EXPECT_GT(mark->Position().x, near + 20);
}

TEST_F(ForContent, AButtonIsHeldUntilItsRingIsFull) {
    const Handle<Object> button = Piece("button", {0, 200}), ring = Piece("ring", {60, 200});
    button->Add<Image>();
    int presses = 0;
    button->Add<Button>()->listeners.push_back([&] { ++presses; });
    RadialLoadController& hold = *button->Add<RadialLoadController>();
    hold.myImage = ring->Add<Image>();
    // A short press must not count. The listener fires once, after the hold has filled the ring.
    Press(*button);
    EXPECT_EQ(presses, 0);
    InputEvents::Press(KeyCode::Mouse0);
    stage.Frames(60);
    EXPECT_TRUE(ring->IsActive());
    // Half full after 60 frames, so the 60 that follow complete it.
    EXPECT_NEAR(hold.myImage->fillAmount, 0.5f, 0.05f);
    stage.Frames(60);
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(3);
    EXPECT_EQ(presses, 1);
    EXPECT_FALSE(ring->IsActive());
}

// Only whoever is near can be talked to.
TEST_F(ForContent, AMenuOpensOverACreature) {
    const Handle<Object> menu = Piece("menu", {});
    Object::Make("Talk", menu)->Add<Image>();
    menu->SetActive(false);
    Shown().interactionMenu = menu;
    EntityController& creature = *Party().allCharacterControllers[1];
    creature.followingPlayer = false;
    // One creature near and one far. The menu opens and stops the world for both, but the picture
    // is dimmed to 0.5 at a distance of 5.
    for (const float far : {1.f, 5.f}) {
        menu->SetActive(false);
        // The first round has left the world stopped; it must run again for the second to show
        // that the menu stops it.
        Shown().SetWorldSpeed();
        creature.object.SetPosition(Leader().object.Position() + Vec3{far, 0});
        creature.interactable = creature.activateInteractionTimer = true;
        stage.Frames(15);
        EXPECT_TRUE(menu->IsActive());
        EXPECT_EQ(Time::scale, 0);
        EXPECT_EQ(menu->Child(0)->Get<Image>()->color.r, far < 2 ? 1 : 0.5f);
    }
    // Called by name, as content would do it. It closes the menu and sets the world going without
    // starting a talk.
    Shown().Call("TalkToggle");
    EXPECT_FALSE(menu->IsActive());
    EXPECT_FALSE(Shown().talking);
    EXPECT_EQ(Time::scale, 1);
}

} // namespace
