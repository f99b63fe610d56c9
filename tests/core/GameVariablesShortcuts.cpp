/*
 * Checks which GameVariables shortcuts get through to the screen and which are refused. The
 * fixture builds a small screen by hand, with buttons that add to one shared counter and three
 * lists that can open. A test changes what is shown or open, calls a shortcut, and reads the
 * counter or the open lists. The last test leaves the fixture aside and runs a started game, where
 * a shortcut and a pointer click must work the same torch.
 */
#include "tests/Game.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "input/DropDownDetector.h"
#include "lifecycle/Database.h"
#include "platform/Input.h"
#include "platform/InputEvents.h"
#include "platform/Scenes.h"
#include "platform/Widgets.h"
#include "presentation/ToggleLight.h"
#include "ui/MapController.h"

namespace {

// The buttons of the screen, which count how often they are pressed.
struct Shortcuts : testing::Test {
    Game game;
    const Handle<Object> canvas = game.Add<Element>("canvas").object;
    GameVariables& keys = game.variables;
    int pressed = 0;

    Shortcuts() {
        canvas->Add<Canvas>();
        const Handle<Object> leader = Object::Make("leader");
        leader->SetActive(false);
        game.tracker.playerController = leader->Add<PlayerController>();
        game.Serve(game.tracker.toggleLight);
        game.Serve(game.tracker.mapController);
        game.ui.inputScroll = Object::Make("text entry");
        game.ui.inputScroll->SetActive(false);
        // Slots 1 and 3 hold the search and action lists, which never add to the counter. The
        // other five are counting buttons, and slot 0 is the one the torch shortcut presses.
        for (int i = 0; i < 7; ++i) game.ui.buttonLineUp.Add(i == 1 ? AddList(game.ui.searchDropdown) : i == 3 ? AddList(game.ui.actionDropdown) : AddButton());
        game.ui.upperLeftButtons = {AddButton(), AddList(game.ui.loreDropdown)};
    }
    Handle<Object> AddButton() {
        Button& button = game.Add<Button>("button", canvas);
        button.listeners.push_back([this] { ++pressed; });
        return button.object;
    }
    Handle<Object> AddList(Handle<Dropdown>& place) {
        Dropdown& list = game.Add<Dropdown>("list", canvas);
        // The list starts with one child, the inactive Template. Open() relies on this, since it
        // takes a second child as the sign of an open list.
        const Handle<Object> pattern = game.Add<DropDownDetector>("Template", list.object).object;
        pattern->SetActive(false);
        game.Add<Toggle>("Item", Object::Make("Content", Object::Make("Viewport", pattern)));
        place = list;
        return list.object;
    }
    int Presses(void (GameVariables::*shortcut)()) {
        // Only the difference counts, so presses made earlier in a test don't matter. A result of
        // 0 means that the shortcut was refused.
        const int before = pressed;
        (keys.*shortcut)();
        return pressed - before;
    }
    std::string Open() {
        // A frame passes first, so that a list closed just before has lost its extra child when
        // the children are counted.
        game.Frames();
        std::string open;
        for (const auto& [name, list] : {std::pair("search ", game.ui.searchDropdown), std::pair("action ", game.ui.actionDropdown), std::pair("lore ", game.ui.loreDropdown)})
            if (list->object.ChildCount() > 1) {
                open += name;
                // Both the template and the opened child must report isOpen, while for a closed
                // list the template must not.
                for (int i = 0; i < 2; ++i) EXPECT_TRUE(list->object.Child(i)->Get<DropDownDetector>()->isOpen);
            } else EXPECT_FALSE(list->object.Child(0)->Get<DropDownDetector>()->isOpen);
        return open;
    }
};

TEST_F(Shortcuts, PressWhatCanBeSeen) {
    constexpr auto torch = &GameVariables::AttemptTorch, map = &GameVariables::AttemptMap;
    EXPECT_EQ(Presses(torch), 1);
    EXPECT_EQ(Presses(map), 1);
    // Hiding the button is enough to silence its shortcut; the map, which has another button, is
    // refused only once the search list opens.
    game.ui.buttonLineUp[0]->SetActive(false);
    EXPECT_EQ(Presses(torch), 0);
    keys.AttemptSearch();
    EXPECT_EQ(Presses(map), 0) << "a list is open";
    keys.AttemptSearch();
    game.Frames();
    EXPECT_EQ(Presses(map), 1);
    game.ui.inputScroll->SetActive(true);
    EXPECT_EQ(Presses(map), 0) << "letters are typed";
    keys.AttemptLore();
    EXPECT_EQ(Open(), "");
}

TEST_F(Shortcuts, OpenOneListAtATime) {
    keys.AttemptSearch();
    EXPECT_EQ(Open(), "search ");
    keys.AttemptSearch();
    EXPECT_EQ(Open(), "");
    keys.AttemptAction();
    EXPECT_EQ(Open(), "action ");
    EXPECT_EQ(game.tracker.playerController->tempNoCloseDropdown, 0);
    keys.AttemptLore();
    EXPECT_EQ(Open(), "lore ");
    // The value stays 0 when a list opens with no other open, and becomes 3 when the lore list
    // takes the place of the open action list.
    EXPECT_EQ(game.tracker.playerController->tempNoCloseDropdown, 3);
    keys.SetDropDownsInteractable(false);
    keys.AttemptAction();
    EXPECT_EQ(game.ui.actionDropdown->object.ChildCount(), 1);
}

TEST_F(Shortcuts, OpenTheMenuUnlessSomethingElseIsOpen) {
    constexpr auto escape = &GameVariables::AttemptEscape, pad = &GameVariables::AttemptEscape2;
    bool& escPressed = game.tracker.playerController->escPressed;
    EXPECT_EQ(Presses(escape), 1);
    EXPECT_TRUE(escPressed);
    game.ui.locationSelectMenu = Object::Make("places");
    game.ui.locationSelectMenu->SetActive(false);
    EXPECT_EQ(Presses(escape), 1);
    // Each flag is set alone and cleared again, so that a refusal can come from that flag only.
    for (bool* isOpen : {&game.ui.shopping, &game.ui.talking, &game.ui.respeccing, &game.tracker.toggleLight->camping, &game.tracker.mapController->inMap}) {
        *isOpen = true;
        EXPECT_EQ(Presses(escape), 0);
        *isOpen = false;
    }
    game.ui.locationSelectMenu->SetActive(true);
    EXPECT_EQ(Presses(escape), 0);

    game.settings.mouseWJoystick = false;
    // The places menu is still active here and would stop AttemptEscape, yet the pad's shortcut
    // presses its button.
    EXPECT_EQ(Presses(pad), 1) << "a pad asks for nothing";
    EXPECT_FALSE(Input::isCursorVisible);
    EXPECT_TRUE(game.database.usingController);
    game.ui.upperLeftButtons[0]->SetActive(false);
    EXPECT_EQ(Presses(pad), 0);
    // The cursor flag is static and outlives the fixture, so it is put back for the tests that
    // follow.
    Input::isCursorVisible = true;
}

TEST_F(Shortcuts, KnowHowLongTheMouseMoves) {
    const auto frame = [&](Vec2 place) { InputEvents::MovePointer(place); game.Frames(1, 0.5f); keys.CheckMouseMovement(); };
    for (int i = 1; i <= 6; ++i) frame({float(i) * 10, 5});
    // Six frames of 0.5, each with a new place, add up to 3. The first frame at rest gives 1
    // instead of 2.5, and the second takes off 0.5.
    EXPECT_NEAR(keys.mouseMoveTimer, 3, 1e-4);
    frame({60, 5});
    EXPECT_EQ(keys.mouseMoveTimer, 1);
    frame({60, 5});
    EXPECT_EQ(keys.mouseMoveTimer, 0.5f);
}

TEST_F(Shortcuts, ForgetWhatWasDragged) {
    const Handle<Object> gone = Object::Make("gone"), copy = Object::Make("copy");
    keys.draggedObjects = {copy, gone};
    game.ui.downOnCharacter = true;
    // An entry whose object is already gone must not stop the removal of the others.
    gone->DestroyNow();
    keys.RemoveDraggedObjects();
    EXPECT_EQ(keys.draggedObjects.Count(), 1);
    EXPECT_FALSE(game.ui.downOnCharacter);
    game.Frames();
    EXPECT_FALSE(copy);
}

TEST(ScreenButtons, AnswerToKeysAsToPresses) {
    Stage stage;
    Content::Open(contentFolder);
    Scenes::Load("menu_start");
    stage.Frames(3);
    Saved().NewGame();
    stage.Frames(90);
    GameVariables& keys = Variables();
    const UIState& shown = Shown();
    // The test compares with the state it finds, so it doesn't matter whether a new game starts
    // with the torch lit.
    const bool wasLit = Tracker::ST->toggleLight->torchStatus;
    keys.AttemptTorch();
    EXPECT_NE(Tracker::ST->toggleLight->torchStatus, wasLit);
    InputEvents::Click(shown.buttonLineUp[0]->Position());
    stage.Frames(4);
    EXPECT_EQ(Tracker::ST->toggleLight->torchStatus, wasLit);
    for (const Handle<Object>& given : {shown.buttonLineUp[1], shown.upperLeftButtons[1]}) given->SetActive(true);
    keys.AttemptSearch();
    EXPECT_TRUE(shown.searchDropdown->IsOpen());
    keys.AttemptLore();
    EXPECT_FALSE(shown.searchDropdown->IsOpen());
    EXPECT_TRUE(shown.loreDropdown->IsOpen());
}

} // namespace
