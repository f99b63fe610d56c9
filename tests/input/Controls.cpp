/*
 * Uses the game's interface as a player would, with keyboard, mouse, pad and finger, and checks
 * that each of them gets to what it needs. Controls starts at the title screen and finds the
 * window for changing keys by the names of its children; Begin goes on into a new game. The hands
 * classes turn a wish such as Press or Back into the input of their device, and the tests look at
 * the state of the interface afterwards. Frames must run between input and check, since input is
 * handled in frames. The last test needs no game and compares distances between boxes.
 */
#include "exploration/LoadNewArea.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "input/BinaryChoiceController.h"
#include "input/ControllerRebindManager.h"
#include "input/InteractionJoystick.h"
#include "input/OnScreenKeyboard.h"
#include "lifecycle/SettingsController.h"
#include "platform/Preferences.h"
#include "platform/Time.h"
#include "platform/Label.h"
#include "presentation/ToggleLight.h"
#include "rules/ItemBase.h"
#include "rules/Things.h"
#include "story/AlertController.h"
#include "story/InputController.h"
#include "tests/Chance.h"
#include "tests/input/Hands.h"
#include "ui/Bag.h"
#include "ui/MapController.h"

namespace {

struct Controls : AtTitle {
    static Object& Window() { return *Shown().mainCanvas->Child("Windows")->Child("Controls"); }
    // Leads to the button of a row, not to the row; Parent() of it is the row, where the row's own
    // Reset lies.
    static Object& Row(const char* page, const char* title) { return *Window().Child(page)->Child("Rows")->Child(title)->Child("Key"); }
    static std::string Bound(const char* page, const char* title) { return Row(page, title).GetInChildren<TextGraphic>()->text; }
    // Bold type marks an entry that shares its key or button with another one.
    static bool IsMarked(const char* page, const char* title) { return Row(page, title).GetInChildren<TextGraphic>()->isBold; }
    // Begins at the title screen, so it can't be used once a game runs.
    void Open(Hands& hands) {
        hands.Press(*Object::FindActive("title_screen")->Child("Menu")->Child("Preferences"));
        Look("preferences");
        hands.Press(*Shown().settingsPreferencesElements[0]->Child("Controls"));
        ASSERT_TRUE(Window().IsActiveInScene());
    }
    void Begin() {
        // The frames let the new scene come up before a test touches it.
        Saved().NewGame();
        stage.Frames(90);
    }
};

TEST_F(Controls, KeysCanBeChangedForGood) {
    {
        Keyboardist hands(stage);
        Open(hands);
        EXPECT_EQ(Bound("Keys", "Camp"), "C");
        hands.Press(Row("Keys", "Camp"));               // Return is held, and let go
        hands.Tap(KeyCode::G);
        EXPECT_EQ(Bound("Keys", "Camp"), "G");
        hands.Press(Row("Keys", "Up"));
        // Escape ends the asking and is not taken as the new key.
        hands.Tap(KeyCode::Escape);
        EXPECT_EQ(Bound("Keys", "Up"), "W");
        AtTitle::Press(Row("Keys", "Up"));
        // F9 can't be given away. The window goes on asking, which is why the mouse is needed
        // next.
        hands.Tap(KeyCode::F9);
        EXPECT_EQ(Bound("Keys", "Up"), "W") << "it loads the last quick save, and nothing else";
        EXPECT_TRUE(Keys().assigningKeyboardKey);
        // This press ends the asking and does no more: Camp is still on G in the second half, so
        // nothing was reset.
        PressBlindly(*Window().Child("Reset"));
        EXPECT_FALSE(Keys().assigningKeyboardKey) << "the mouse leads back, too";
        hands.Press(Row("Keys", "Up"));
        // T belongs to the torch already. It is accepted all the same, and both rows are marked.
        hands.Tap(KeyCode::T);
        EXPECT_TRUE(IsMarked("Keys", "Up") && IsMarked("Keys", "Torch")) << "they share a key";
        Look("controls_shared");
    }
    // The settings have to be written before the restart, or the second half would read the old
    // ones.
    Preferences::Flush();
    Start();                                            // the program ends and starts again, with another keyboard
    PassTheStars();
    Keyboardist hands(stage);
    // The key in the place of G now bears another letter. What was saved is the place of the key,
    // so the row shows the new letter.
    InputEvents::ChangeKeyboard(true, {{Key::G, "Ж"}});
    Open(hands);
    EXPECT_EQ(Bound("Keys", "Camp"), "Ж");
    hands.Press(*Window().Child("Reset"));
    EXPECT_EQ(Bound("Keys", "Camp"), "C");
    EXPECT_FALSE(IsMarked("Keys", "Torch"));
    Begin();
    // After the reset, T must no longer walk and W must walk again. Both are tried, as a leader
    // who obeys nothing would pass the first check.
    const Vec2 place = Leader().object.Position();
    hands.Tap(KeyCode::T, 10);
    EXPECT_EQ(Vec2(Leader().object.Position()), place) << "the old key leads nowhere";
    hands.Tap(KeyCode::W, 10);
    EXPECT_GT(Leader().object.Position().y, place.y);
}

TEST_F(Controls, PadButtonsToo) {
    {
        PadPlayer hands(stage);
        Open(hands);
        // The page that is open first depends on the device in hand.
        EXPECT_TRUE(Window().Child("Buttons")->IsActive()) << "which are those in hand";
        hands.Tap(PadButton::RightTrigger);
        EXPECT_TRUE(Window().Child("Sticks")->IsActive()) << "triggers turn the tabs, from the one that shines";
        hands.Tap(PadButton::LeftTrigger);
        hands.Press(Row("Buttons", "Inventory"));       // with the button that is still held
        Look("controls_prompt");
        hands.Tap(PadButton::RightStick);
        EXPECT_EQ(Bound("Buttons", "Inventory"), "Right Stick Press");
        hands.Press(Row("Buttons", "Menu"));
        // Select has another use already, hence the mark.
        hands.Tap(PadButton::Select);
        EXPECT_TRUE(IsMarked("Buttons", "Menu"));
        // Each row can be reset by itself. The way back is there as long as the row differs from
        // what it was, and goes once it has been used.
        const Handle<Object> reset = Row("Buttons", "Menu").Parent()->Child("Reset");
        hands.Press(*reset);
        EXPECT_EQ(Bound("Buttons", "Menu"), "Start");
        EXPECT_FALSE(reset->IsActive());
        // The old pad is taken off, so that after the restart just the new one is connected.
        InputEvents::Detach(hands.Device());
    }
    Start();
    Begin();
    PadPlayer hands(stage);
    hands.Tap(PadButton::East);                         // whose pad it is
    // The old button is tried before the new one, since the new one opens the bags and would hide
    // what the old one did.
    hands.Tap(PadButton::North);
    EXPECT_FALSE(Shown().inventoryToggle);
    hands.Tap(PadButton::RightStick);
    EXPECT_TRUE(Shown().inventoryToggle);
}

// Also with one that leads back, opens the menu or uses things, until that is given another.
TEST_F(Controls, AnyPadButtonConfirms) {
    PadPlayer hands(stage);
    Open(hands);
    // The buttons here have uses of their own, so each must become Confirm and lose nothing by it:
    // the window has to stay open even when East confirms.
    for (const PadButton button : {PadButton::East, PadButton::Start, PadButton::West, PadButton::North, PadButton::RightTrigger}) {
        SCOPED_TRACE(ControlName(button));
        // Tells the hands which button to confirm with. It must follow what is bound at the
        // moment: South after a reset, the new button after a change.
        hands.confirms = PadButton::South;
        hands.Press(Row("Buttons", "Confirm"));
        hands.Tap(button);
        EXPECT_TRUE(IsMarked("Buttons", "Confirm"));
        hands.confirms = button;
        hands.Press(*Window().Child("Reset"));
        EXPECT_EQ(Bound("Buttons", "Confirm"), "A");
        ASSERT_TRUE(Window().IsActiveInScene());
    }
    // The two change places, and the press that takes it back does not lead out, too.
    hands.confirms = PadButton::South;
    hands.Press(Row("Buttons", "Confirm"));
    hands.Tap(PadButton::East);
    hands.confirms = PadButton::East;
    hands.Press(Row("Buttons", "Back"));
    hands.Tap(PadButton::South);
    // Pressed with East, which by this very press becomes Back again. The window must still be
    // open when it is let go.
    hands.Press(*Window().Child("Reset"));
    EXPECT_EQ(Bound("Buttons", "Back"), "B");
    EXPECT_TRUE(Window().IsActiveInScene());
}

TEST_F(Controls, ThePointerClicksBesideAPad) {
    Begin();
    PadPlayer hands(stage);
    // The case without the wish comes first, as the other one opens the settings and they would
    // still be open.
    for (const bool isWanted : {false, true}) {
        Tracker::ST->settingsController->mouseWJoystick = isWanted;
        // A press on the pad first, so that it counts as the device in hand when the pointer is
        // moved.
        hands.Tap(PadButton::East);
        InputEvents::MovePointer(Shown().upperLeftButtons[0]->Position());
        stage.Frames(3);
        hands.Tap(PadButton::RightStick);
        EXPECT_EQ(Shown().AreSettingsOpen(), isWanted);
    }
    hands.Back();
    MapController& map = *Tracker::ST->mapController;
    map.ToggleMap();
    ASSERT_TRUE(map.inMap);
    InputEvents::MovePointer(map.object.Child("Close")->Position());
    stage.Frames(3);
    // The wish from the last pass is still on, so the stick clicks on the map's Close as well.
    hands.Tap(PadButton::RightStick);
    EXPECT_FALSE(map.inMap);
}

TEST_F(Controls, NamesCanBeWrittenWithoutKeys) {
    // Run once with a pad and once with a finger. It returns nothing, because the ASSERT inside
    // needs that, and such a failure ends just this round of writing.
    const auto write = [&](Hands& hands) {
        hands.Press(*Object::FindActive("title_screen")->Child("Menu")->Child("New Game"));
        hands.Press(*Tracker::ST->binaryChoiceController->noButton);            // wants no lessons
        const Object& name = *Shown().characterCreationUI->Child("Name");
        hands.Press(name);
        const OnScreenKeyboard& writer = *Tracker::ST->OSK;
        ASSERT_TRUE(writer.object.IsActiveInScene());
        // Dots pressed twice are off again; otherwise the Z would come out with them.
        for (int i = 0; i < 2; ++i) hands.Press(*writer.object.Child("Dots"));          // and are taken back
        hands.Press(*writer.keyHolder->Child("Key Z"));         // names begin with a capital
        hands.Press(*writer.object.Child("Acute"));
        Look("writer_accent");
        // The keys are named after the letter they show. After the first letter they have turned
        // small, so they are looked up anew for each press.
        hands.Press(*writer.keyHolder->Child("Key o"));
        hands.Press(*writer.keyHolder->Child("Key e"));
        // The accent went to the o and was used up by it, so the e is plain, and erasing takes the
        // e away whole: Zó is left.
        hands.Press(*writer.object.Child("Erase"));
        Look("writer");
        hands.Back();
        EXPECT_FALSE(writer.object.IsActiveInScene());
        EXPECT_EQ(name.Get<InputField>()->text, "Zó");
    };
    { PadPlayer hands(stage); write(hands); }
    Start();
    PassTheStars();
    { Finger hands(stage); write(hands); }
    // There is no such letter, so the accent stays as a sign of its own in front.
    EXPECT_EQ(OnScreenKeyboard::ApplyAccent("b", "¨"), "¨b");
}

TEST_F(Controls, NumbersNeedNoLetters) {
    Begin();
    Finger hands(stage);
    Shown().inputScroll->Get<InputController>()->OpenInput("How many?", false, {}, "makeInt", 0, false);
    stage.Frames(3);
    // The touch on the field brings up the keyboard, which shows digits here because the input
    // asks for a number.
    hands.TapAt(Shown().inputScroll->Get<InputController>()->inputField->object.Position());
    const OnScreenKeyboard& writer = *Tracker::ST->OSK;
    for (const char* key : {"Key 1", "Key 0", "Key 0"}) hands.Press(*writer.keyHolder->Child(key));
    Look("writer_number");
    EXPECT_EQ(writer.written->text, "100");
}

TEST_F(Controls, TheStickAppearsUnderTheThumb) {
    Begin();
    Finger hands(stage);
    ::Shown().controls->EnableKeyBinding();
    stage.Frames(3);
    hands.Press(*Window().Child("Tabs")->Child("Touch"));
    // Chooses the stick that is unseen until the field is touched, and then stands where the thumb
    // is.
    hands.Press(*Window().Child("Sticks")->Child("Appears"));
    hands.Press(*Window().Child("Close"));
    const Image& stick = *Shown().joyStick->Get<Image>();
    for (int touch = 0; touch < 3; ++touch) {
        const Vec2 place = Leader().object.Position(), thumb{200, 300};
        InputEvents::Touch(1, thumb);
        stage.Frames(3);
        EXPECT_GT(stick.color.a, 0);
        EXPECT_LT(Distance(Vec2(stick.object.Position()), thumb), 0.01f);
        // Right, left and right again, so that the leader stays around the same ground and a wall
        // is less likely to stop him.
        InputEvents::Drag(1, thumb + Vec2{touch % 2 ? -60.f : 60.f, 0});
        stage.Frames(30);
        Look("stick_appears");
        InputEvents::Lift(1);
        stage.Frames(5);
        EXPECT_EQ(stick.color.a, 0);
        // Half a second at three tiles a second is 1.5 tiles at best; half a tile shows that the
        // stick led him, whatever time he needed to start.
        EXPECT_GT(std::abs(Leader().object.Position().x - place.x), 0.5f);
    }
    const Object& portrait = *Shown().ui_playerSlots[1];
    // First a touch beside the portrait, where the stick could appear, and then one on the
    // portrait itself.
    hands.TapAt(portrait.Position() + Vec3{80, 0});
    hands.Press(portrait);
    EXPECT_TRUE(Shown().inventoryToggle) << "the unseen stick is not in the way";
}

// An open list keeps it away, but not for longer than that.
TEST_F(Controls, TheStickComesBackWithTheField) {
    Begin();
    Finger hands(stage);
    hands.TapAt({640, 500});
    // The quick save must exist before F9 is pressed below, for that loads it while the list is
    // open.
    Saved().SaveSlot(Database::quickSave);
    // Runs 90 frames before it looks, so that whatever was open has had time to close.
    const auto isThere = [this] { stage.Frames(90); return IsOn(Shown().joyStick) && Shown().joyStick->Get<Image>()->IsEnabled(); };
    hands.Press(Shown().actionDropdown->object);
    Keyboardist(stage).Tap(KeyCode::F9);
    EXPECT_TRUE(isThere()) << "another game was loaded";
    // Now the guide and the list are open together, and one choice has to close both.
    hands.Press(*Shown().tooltipButton);
    hands.Press(Shown().actionDropdown->object);
    hands.Press(*Object::FindActive("Item 2: Dig"));
    EXPECT_FALSE(IsOn(Shown().alertScroll));
    EXPECT_TRUE(isThere()) << "the guide closed with the choice";
    // Without the tool the choice comes to nothing, and then the game must not be left standing
    // still.
    EXPECT_EQ(Time::scale, 1) << "there is no shovel";
}

TEST_F(Controls, TheWheelTurnsToTheTorch) {
    Begin();
    PadPlayer hands(stage);
    const bool wasLit = Tracker::ST->toggleLight->torchStatus;
    // The wheel is open as long as the shoulder button is held, and time stands still meanwhile.
    InputEvents::Press(hands.Device(), PadButton::RightShoulder);
    stage.Frames(3);
    EXPECT_EQ(Time::scale, 0);
    InputEvents::Tilt(hands.Device(), PadButton::RightStick, {1, 0});
    stage.Frames(3);
    Look("wheel");
    // The stick is back in the middle for two frames before the button is let go. What it last
    // pointed at must still be chosen, or a quick flick would do nothing.
    InputEvents::Tilt(hands.Device(), PadButton::RightStick, {});
    stage.Frames(2);
    InputEvents::Release(hands.Device(), PadButton::RightShoulder);
    stage.Frames(3);
    EXPECT_NE(Tracker::ST->toggleLight->torchStatus, wasLit) << "a flick is enough";
    EXPECT_EQ(Time::scale, 1);
}

TEST_F(Controls, ThingsCanBeCarried) {
    Begin();
    PadPlayer pad(stage);
    Finger finger(stage);
    // Reads the slot anew at each call, so it tells what lies there at that moment.
    const auto at = [](int slot) { return Things::RecordOf(Party().inventoryHolder->Child(slot))->prefabName; };
    const std::string first = at(0);
    pad.OpenBags();
    ASSERT_TRUE(Shown().inventoryToggle);
    // The steps below are counted from slot 0, so the frame has to be there when the bags open.
    ASSERT_EQ(Tracker::ST->buttonHighlighter->myTarget, Shown().Bags().ItemInvSlot[0]);
    InputEvents::Press(pad.Device(), PadButton::South);
    stage.Frames(3);
    // The bags have three slots in a row: two steps down lead from 0 to 3 and on to 6. Each step
    // is a press of its own while South goes on holding the thing.
    for (int i = 0; i < 2; ++i) {
        InputEvents::Press(pad.Device(), PadButton::Down);
        stage.Frames(2);
        InputEvents::Release(pad.Device(), PadButton::Down);
        stage.Frames(2);
    }
    Look("carried");
    InputEvents::Release(pad.Device(), PadButton::South);
    stage.Frames(3);
    EXPECT_EQ(at(6), first) << "two rows below";

    const Vec2 from = Shown().Bags().ItemInvSlot[6]->Position(), to = Shown().Bags().ItemInvSlot[10]->Position();
    InputEvents::Touch(1, from);
    stage.Frames(2);
    // Goes by way of the middle, as a finger does. A touch that turned up at the goal at once
    // would not show that the thing is carried along.
    InputEvents::Drag(1, (from + to) * 0.5f);
    stage.Frames(2);
    InputEvents::Drag(1, to);
    stage.Frames(2);
    InputEvents::Lift(1);
    stage.Frames(3);
    EXPECT_EQ(at(10), first);
    // The thing leaves the bag when it is put on, so another name must be found in its slot.
    for (int taps = 0; taps < 2; ++taps) finger.TapAt(to);
    EXPECT_NE(at(10), first) << "two taps wear it";
}

TEST_F(Controls, HintsAndSliders) {
    Begin();
    Keyboardist hands(stage);
    // Held for half a second, Tab shows the keys on the buttons; a short tap, further down, brings
    // the frame to the buttons instead.
    InputEvents::Press(KeyCode::Tab);
    stage.Frames(30);
    Look("hints");
    EXPECT_TRUE(Shown().upperLeftButtons[0]->Child("Key"));
    hands.Tap(KeyCode::M);                              // what has been read is pressed at once
    EXPECT_TRUE(Tracker::ST->mapController->inMap);
    // The hints go with the key, and M works without them as well.
    InputEvents::Release(KeyCode::Tab);
    stage.Frames(3);
    hands.Tap(KeyCode::M);
    EXPECT_FALSE(Tracker::ST->mapController->inMap);
    EXPECT_FALSE(Shown().upperLeftButtons[0]->Child("Key"));
    hands.Tap(KeyCode::Tab);                            // to the buttons around the field, and back
    hands.Press(*Shown().ui_playerSlots[1]);
    EXPECT_TRUE(Shown().inventoryToggle);
    hands.Back();
    // No place means that the frame is gone and the keys belong to the field again.
    EXPECT_FALSE(Navigation::Place());

    hands.OpenMenu();
    hands.Press(*Shown().settingsUIElements[0]->Child("Menu")->Child("Preferences"));
    const Slider& difficulty = *Shown().settingsPreferencesElements[0]->Child("Difficulty")->Get<Slider>();
    hands.Press(difficulty.object);
    const float before = difficulty.value;
    hands.Tap(KeyCode::RightArrow);
    // A push too small for a step must still move the slider by a whole one, or the keys could
    // never move it.
    EXPECT_EQ(difficulty.value, before + 0.5f) << "its own step, however small the push";
    const Slider& tiredness = *difficulty.object.Parent()->Child("Tiredness")->Get<Slider>();
    hands.Press(tiredness.object);
    hands.Tap(KeyCode::RightArrow);
    // This slider stands for words, so it goes from one whole number to the next.
    EXPECT_EQ(tiredness.value, 1) << "between its words there is nothing";
}

// Held open, the disc offers all that is near; let go, it does nothing.
TEST_F(Controls, TheDiscOffersWhatIsNear) {
    Begin();
    GoTo("outdoor_Zezivarod_Vale", {24, 6});
    Object& girl = *Object::FindActive("farm_girl_1-1");
    Leader().object.SetPosition(girl.Position() + Vec3{0, 1.2f});
    // Moved along with the leader, since pos is where he is heading and the old one would lead him
    // away again.
    Leader().pos = Leader().object.Position();
    stage.Frames(10);
    const InteractionJoystick& disc = *Shown().interactionJoystick;
    InputEvents::Press(KeyCode::Space);
    stage.Frames(3);
    Look("disc");
    // There must be something to choose from and a mark on it, or the check that letting go does
    // nothing would prove little.
    EXPECT_GT(disc.proxyHolder->ChildCount(), 0);
    EXPECT_TRUE(disc.selectionHighlighter->IsActiveInScene());
    EXPECT_EQ(Time::scale, 0);
    InputEvents::Release(KeyCode::Space);
    stage.Frames(3);
    // Opening the disc, with the girl beside him, must not turn into a talk when the key goes up.
    EXPECT_FALSE(disc.interactionJoystickInUse || Shown().talking);
    EXPECT_EQ(Time::scale, 1);

    Keyboardist hands(stage);
    // Walking up turns his back on her. Use goes for what he faces, so she is left alone until he
    // turns round.
    hands.Walk({0, 1}, 3);                              // she is behind the leader now
    hands.Use();
    EXPECT_FALSE(Shown().talking);
    hands.Walk({0, -1}, 3);
    // They could be used in her place, as they fly about.
    SendButterfliesAway();
    hands.Use();
    EXPECT_TRUE(Shown().talking);
}

// Wherever the mouse was left.
TEST_F(Controls, KeysReachWhatTheMouseDoes) {
    Begin();
    Keyboardist hands(stage);
    // Here, asksWho says whether the window deals with one hero, who can be changed by pressing a
    // portrait.
    struct Station { const char *scene, *thing, *window; bool asksWho; };
    for (const Station& it : {Station{"outdoor_Zezivarod_Vale", "Kettle", "Kettle", true}, {"outdoor_Zezivarod_Vale", "Notice board", "Statistics", false}, {"town_Dizaruz_indoors", "Mirror", "Mirror", true}}) {
        SCOPED_TRACE(it.thing);
        GoTo(it.scene, {24, 6});
        // One tile below the thing; the step up that follows makes him face it.
        Leader().object.SetPosition(Object::FindActive(it.thing)->Position() + Vec3{0, -1});
        Leader().pos = Leader().object.Position();
        stage.Frames(10);
        // The pointer lies on a button far from the thing. Use must go by where the leader looks
        // and not press that button.
        InputEvents::MovePointer(Shown().upperLeftButtons[0]->Position());
        hands.Walk({0, 1}, 1);
        const Object& window = *Shown().mainCanvas->Child("Windows")->Child(it.window);
        // Stops as soon as the window is there, since a further press would go to the window.
        for (int presses = 0; presses < 3 && !window.IsActiveInScene(); ++presses) hands.Use();        // a butterfly may come between
        EXPECT_TRUE(window.IsActiveInScene());
        hands.LookAround();
        if (it.asksWho) {
            hands.Press(*Shown().ui_playerSlots[1]);
            EXPECT_EQ(Shown().currentCharacter, Party().partyMembers[1]) << "it is for whoever is pressed";
            // Pressing a portrait changes the hero and doesn't close the window.
            EXPECT_TRUE(window.IsActiveInScene());
        }
        hands.Back();
        EXPECT_FALSE(window.IsActiveInScene());
    }
}

// Also for those who walk by mouse.
TEST_F(Controls, SpaceGoesOn) {
    Begin();
    Keyboardist hands(stage);
    for (const bool byMouse : {false, true}) {
        SCOPED_TRACE(byMouse);
        // Walking by keys makes the keyboard the device in hand. The pointer is moved after that,
        // so in the second pass the mouse was used last.
        hands.Walk({1, 0}, 5);
        if (byMouse) InputEvents::MovePointer({400, 300});
        stage.Frames(3);
        Shown().alertController->OpenAlert("Three coins and a button.", 0, false, "", false, true, false, {}, false);
        stage.Frames(5);
        ASSERT_TRUE(IsOn(Shown().alertScroll));
        hands.Tap(KeyCode::Space);
        EXPECT_FALSE(IsOn(Shown().alertScroll));
    }
}

// The knob stays under the pointer, so the interface waits until it is let go.
TEST_F(Controls, TheInterfaceIsSizedByADrag) {
    AtTitle::Press(*Object::FindActive("title_screen")->Child("Menu")->Child("Preferences"));
    const Slider& size = *Shown().settingsPreferencesElements[0]->Child("Size of the Interface")->Get<Slider>();
    const Vec2 knob = size.knob->object.Position(), middle = size.object.Position();
    InputEvents::MovePointer(knob);
    InputEvents::Press(KeyCode::Mouse0);
    // The knob is dragged in four steps to the middle of the slider. If the interface changed its
    // size on the way, the slider would move under the pointer and the next step would miss.
    for (const float way : {0.25f, 0.5f, 0.75f, 1.f}) {
        stage.Frames(2);
        InputEvents::MovePointer(knob + (middle - knob) * way);
    }
    stage.Frames(2);
    // Checked while the button is still down: the slider lies where it was.
    EXPECT_EQ(Vec2(size.knob->object.Position()), middle);
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(2);
    EXPECT_EQ(size.value, 0.75f);
    // The middle of the slider stands for 0.75, and after the release the canvas has taken it
    // over.
    EXPECT_EQ(*Canvas::size, 0.75f);
}

TEST_F(Controls, AnotherHeroTakesTheLead) {
    Begin();
    PadPlayer hands(stage);
    // Kept as a handle of its own, since the order of the party is about to change.
    const Handle<Object> second = Party().partyMembers[1];
    // North alone opens the bags. Used together with Down it picks the leader, so letting it go
    // must not open them too.
    InputEvents::Press(hands.Device(), PadButton::North);
    stage.Frames(2);
    InputEvents::Press(hands.Device(), PadButton::Down);
    stage.Frames(2);
    InputEvents::Release(hands.Device(), PadButton::Down);
    stage.Frames(2);
    InputEvents::Release(hands.Device(), PadButton::North);
    stage.Frames(3);
    EXPECT_EQ(Party().partyMembers[0], second);
    EXPECT_FALSE(Shown().inventoryToggle);
}

// Held, a portrait goes along with the frame; let go where it was, it opens the bags.
TEST_F(Controls, HeroesAreCarriedToAnotherPlace) {
    Begin();
    // Takes hold of the thing the frame is on, pushes it one step and lets go. Nothing may come
    // between, as a release without a push counts as a press.
    const auto carry = [&](Pushing& hands, const Object& from, Vec2 way) {
        hands.Reach(from);
        hands.Hold(true);
        hands.Push(way);
        hands.Hold(false);
    };
    const auto tryWith = [&](Pushing& hands, const std::function<void()>& lookAtButtons) {
        // Read at the start of each round, because the pad's round leaves another order to the
        // keyboard's.
        const Handle<Object> second = Party().partyMembers[1];
        lookAtButtons();
        carry(hands, *Shown().ui_playerSlots[1], {0, 1});
        stage.Frames(10);
        EXPECT_EQ(Party().partyMembers[0], second);
        EXPECT_FALSE(Shown().inventoryToggle || Shown().characterHighlighter);
        EXPECT_TRUE(IsOn(Shown().tooltipButton));
        hands.Press(*Shown().ui_playerSlots[0]);
        ASSERT_TRUE(Shown().inventoryToggle);
        hands.Press(*Shown().inventoryUIElements[0]->Child("Formation"));
        // A reference, so it shows the change; the two names below are copies from before it.
        const List<std::string>& names = Progress().formationNames;
        const std::string hero = names[5], other = names[4];
        ASSERT_FALSE(hero.empty());
        // Slots are named from 1 and the list counts from 0: slot 6 is entry 5, and one step to
        // the left is entry 4. The two heroes change places.
        carry(hands, *Shown().formationUIElements[0]->Child("Form_Slot-6"), {-1, 0});
        EXPECT_EQ(names[4], hero);
        EXPECT_EQ(names[5], other);
        hands.Back();
        // One step back may lead to the bags or all the way out, so the second is taken only if
        // the bags are still open.
        if (Shown().inventoryToggle) hands.Back();
        EXPECT_FALSE(Navigation::Place());
    };
    PadPlayer pad(stage);
    pad.Tap(PadButton::Left);
    // The frame is left while the button is held on a portrait. That hold has to be forgotten, or
    // it would act on the portrait when the frame returns.
    pad.Hold(true);
    pad.Back();
    pad.Hold(false);
    pad.Tap(PadButton::Left);
    EXPECT_FALSE(Shown().inventoryToggle) << "what was left is not pressed when the frame comes back";
    pad.Back();
    tryWith(pad, [&] { pad.Tap(PadButton::Left); });
    Keyboardist keys(stage);
    tryWith(keys, [&] { keys.Tap(KeyCode::Tab); });
}

// Places are compared from edge to edge: what lies in the same row or column comes first, however wide or shifted it is.
TEST(Directions, LeadToTheNextThing) {
    const Vec2 up{0, 1}, down{0, -1}, left{-1, 0}, right{1, 0};
    // Made from the lower left corner and the size; y grows upwards, so what lies below has the
    // smaller one.
    const auto box = [](float x, float y, float width, float height) { return Box{{x, y}, {x + width, y + height}}; };
    // In each case next must be nearer to from than other is, when going the given way.
    struct Case { const char* what; Box from, next, other; Vec2 way; };
    for (const Case& c : {
        Case{"the shifted one below, not the one below that", box(837, 400, 180, 10), box(828, 350, 120, 26), box(828, 310, 240, 26), down},
        Case{"the near tab, not a key far below", box(100, 600, 200, 40), box(310, 600, 200, 40), box(320, 520, 60, 30), right},
        Case{"the wide row below a small tab", box(245, 600, 115, 34), box(138, 530, 420, 40), box(138, 485, 420, 40), down},
        Case{"the one that is barely aside, not the far one in the row", box(14, 540, 48, 48), box(134, 474, 60, 60), box(460, 506, 80, 80), right},
        Case{"of two in the same distance the squarer one", box(317, 322, 180, 10), box(148, 240, 200, 26), box(485, 240, 200, 26), down},
        Case{"the neighbour, not the cross that lies on it", box(14, 540, 48, 48), box(14, 600, 48, 48), box(41, 566, 16, 16), up},
        Case{"whatever there is, if nothing is ahead", box(528, 220, 224, 36), box(945, 15, 150, 28), box(528, 265, 224, 36), right},
    }) {
        SCOPED_TRACE(c.what);
        const auto next = Navigation::HowFar(c.from, c.next, c.way);
        ASSERT_TRUE(next);
        // No distance means that the box can't be reached that way, which is put behind whatever
        // can.
        EXPECT_LT(*next, Navigation::HowFar(c.from, c.other, c.way).value_or(1e9f));
    }
    EXPECT_FALSE(Navigation::HowFar(box(0, 0, 10, 10), box(20, 0, 10, 10), left));
}

} // namespace
