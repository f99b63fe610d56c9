/*
 * Plays the game through its windows, with presses, keys, clicks in the world and a resting
 * pointer, and checks what is shown, what is taken and whether time runs. The base fixture adds
 * presses that insist on a visible button, a click that waits for the walk to end, and a way to
 * find parts by name. Two walkers go through the tree of a window and write down what leaves the
 * screen or lacks room. Further fixtures start a battle, and win one with many spoils, before the
 * test begins. Screen size and language are global, so tests that change them put them back.
 */
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "combat/CombatController.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/Gifts.h"
#include "input/BinaryChoiceController.h"
#include "lifecycle/StatTracker.h"
#include "magic/AbilityDetails.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/Screen.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "tests/Play.h"
#include "tutorial/TutorialManager.h"
#include "ui/BattleControls.h"
#include "ui/FoundCard.h"
#include "ui/MapController.h"
#include "rules/Things.h"
#include "ui/Bag.h"
#include "world/DisarmController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/StashBase.h"
#include "world/StashController.h"

// The windows of the game as players meet them, by presses.
namespace {

struct Windows : Play {
    static bool IsSheetOpen() { return UIController::IsShown(Shown().inventoryUIElements); }
    // A failed assertion leaves only this method, not the test that called it, so the test goes on
    // without the press. Use PressBlindly where the target may rightly be covered or out of reach.
    void Press(const Handle<Object>& button) {
        ASSERT_TRUE(IsOn(button)) << (button ? button->name : "nothing") << " is not there to be pressed";
        Play::Press(*button);
    }
    void ClickOn(const char* thing) {
        Play::ClickOn(Vec2(Object::FindActive(thing)->Position()));
        // The leader may first have to walk there. The wait ends when she stands still, or after
        // 900 frames at the latest, and three more frames let a window open. The thing must be
        // active, since its position is read at once.
        for (int i = 0; i < 900 && Leader().currentlyMoving; ++i) stage.Frames();
        stage.Frames(3);
    }
    // Goes down from the interface's own object by the names of children, one level for each name.
    // All but the last must exist, because the next step goes through them.
    static Handle<Object> Part(std::initializer_list<const char*> way) {
        Handle<Object> at = Shown().object;
        for (const char* name : way) at = at->Child(name);
        return at;
    }
};

// Whatever is shown must be seen whole. Lists show a part of what they hold, and some pictures cover everything.
void NameWhatLeaves(const Object& thing, const std::string& way, std::string& found) {
    // Something inactive or without an element ends the walk here, together with all that hangs
    // below it. Otherwise each fault adds its path to found, which is never emptied here, so
    // callers clear it between windows.
    const Element* element = Element::Of(thing);
    if (!thing.IsActive() || !element) return;
    const Handle<Graphic> look = thing.Get<Graphic>();
    const Handle<TextGraphic> text = thing.Get<TextGraphic>();
    const auto corners = element->WorldCorners();
    const Vec2 low = corners[0], high = corners[2], screen = Screen::Size();
    // Counts as seen only if its graphic is enabled and not fully transparent, and if a text has
    // any words. Something at least as large as the screen in both directions is a backdrop and
    // may reach beyond it.
    const bool isSeen = look && look->IsEnabled() && look->color.a > 0 && !(text && text->text.empty()), coversAll = high.x - low.x >= screen.x && high.y - low.y >= screen.y;
    // One pixel is allowed for rounding: on a screen 1024 wide a right edge at 1025 passes and one
    // at 1026 does not.
    if (isSeen && !coversAll && (low.x < -1 || low.y < -1 || high.x > screen.x + 1 || high.y > screen.y + 1)) found += "  " + way;
    // The clipping area itself has been checked by now, but what it holds may lie outside and is
    // cut off there.
    if (thing.Get<ClipArea>()) return;
    for (const Handle<Object>& child : thing.Children()) NameWhatLeaves(*child, way + "/" + child->name, found);
}

TEST_F(Windows, FitEveryScreen) {
    stage.Frames(300);                              // the name of the place is gone
    for (const auto& [width, height] : {std::pair{1024, 768}, {1280, 1024}, {1280, 800}, {1920, 1080}, {2560, 1080}, {800, 600}}) {
        SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height));
        Screen::width = width;
        Screen::height = height;
        // Pictures are taken only if the environment asks for them, and then the display has to be
        // opened anew in the size under test.
        if (std::getenv("PICTURES")) { Display::Close(); Display::OpenUnseen(width, height); }
        stage.Frames(2);
        std::string found;
        NameWhatLeaves(*Shown().mainCanvas, "", found);
        EXPECT_EQ(found, "") << "around the field";
        // The windows are switched on one at a time and directly, without the game state that
        // would open them, so each layout is judged alone.
        std::vector<Handle<Object>> windows = {Part({"Container", "Frame"}), Part({"Lock"}), Part({"Choice"}), Part({"saved_games"})};
        for (const char* layer : {"Panels", "Windows"}) for (const Handle<Object>& window : Part({layer})->Children()) windows.push_back(window);
        for (const Handle<Object>& window : windows) {
            window->SetActive(true);
            stage.Frames(2);
            found.clear();
            NameWhatLeaves(*window, window->name, found);
            EXPECT_EQ(found, "");
            Look("fit_" + window->name + std::to_string(width));
            window->SetActive(false);
        }
        // The map goes through its own toggle instead, once to open and once to close it before
        // the next size.
        UI().ToggleMap();
        stage.Frames(2);
        found.clear();
        NameWhatLeaves(Tracker::ST->mapController->object, "Map", found);
        EXPECT_EQ(found, "");
        Look("fit_map" + std::to_string(width));
        UI().ToggleMap();
    }
    // Back to 1280 by 720, because the size would otherwise stay for the tests that follow.
    Screen::width = 1280;
    Screen::height = 720;
}

// Whatever is written in a language has room. A single line may stand out a little above and below.
void NameWhatIsTooLong(const Object& thing, const std::string& way, std::string& found) {
    const Handle<TextGraphic> text = thing.Get<TextGraphic>();
    // Without an element the room is zero, which the next condition leaves out. Texts that shrink
    // to fit, and elements that grow with their content, cannot be too long and are passed over
    // too.
    const Vec2 room = Element::Of(thing) ? Element::Of(thing)->Size() : Vec2{};
    if (text && !text->text.empty() && !text->bestFit && room.x > 1 && room.y > 1 && !thing.Get<ContentFitter>()) {
        // Asked with the width of the room, so that a text that wraps tells the height it needs at
        // that width.
        const Vec2 needed = text->PreferredSize(room.x);
        const auto told = [](Vec2 size) { return NumberText(int(size.x)) + " x " + NumberText(int(size.y)); };
        // Width counts only for text that does not wrap. Height may go a quarter over: a room 20
        // high takes 25.
        if ((!text->wraps && needed.x > room.x + 1) || needed.y > room.y * 1.25f) found += "  " + way + " needs " + told(needed) + " of " + told(room) + ": " + text->text + "\n";
    }
    // Unlike the walk for the screen's edges, this one goes into inactive children too, so words
    // that are hidden just now are measured as well.
    for (const Handle<Object>& child : thing.Children()) NameWhatIsTooLong(*child, way + "/" + child->name, found);
}

TEST_F(Windows, HaveRoomForTheirWordsInEveryLanguage) {
    std::vector<Handle<Object>> windows = {Part({"Container", "Frame"}), Part({"Lock"}), Part({"Choice"}), Part({"saved_games"})};
    for (const char* layer : {"Panels", "Windows"}) for (const Handle<Object>& window : Part({layer})->Children()) windows.push_back(window);
    for (const char* language : {"en", "fr", "ja"}) {
        SCOPED_TRACE(language);
        // Chosen before the windows are switched on, so each one comes up and passes a frame in
        // that language.
        Locales::Select(*Locales::Find(language));
        for (const Handle<Object>& window : windows) {
            window->SetActive(true);
            stage.Frames(1);
            std::string found;
            NameWhatIsTooLong(*window, window->name, found);
            EXPECT_EQ(found, "");
            window->SetActive(false);
        }
    }
    // The language is global, and other tests compare English words.
    Locales::Select(*Locales::Find("en"));
}

// What lies in a chest is told before anybody takes it.
TEST_F(Windows, ChestsTellWhatTheyHold) {
    ClickOn("Chest by the fire");
    ASSERT_TRUE(Shown().stashIsOpen);
    // Slots count from 0, and the press goes to the slot's first child, which stands for the thing
    // in it.
    Press(Shown().Bags().stashSlots[1]->object.Child(0));
    Look("chest_card");
    ASSERT_TRUE(IsOn(Shown().Bags().stashCard->object));
    EXPECT_EQ(Shown().Bags().stashCard->nameText->text, "Bread Loaf");
    EXPECT_LE(Element::Of(*Shown().Bags().itemHighlighter)->Size().x, 90);
    Press(Part({"Container", "Close"}));
    EXPECT_EQ(Shown().Bags().invStashItemNumberHolder->ChildCount(), 0) << "numbers without a window";
    // Opened a second time, because the two ways to close must each clear the numbers: the close
    // button above, and Take All, which shuts the chest by itself.
    ClickOn("Chest by the fire");
    Press(Part({"Container", "Take All"}));
    EXPECT_FALSE(Shown().stashIsOpen);
    EXPECT_EQ(Shown().Bags().invStashItemNumberHolder->ChildCount(), 0) << "numbers without things";
    EXPECT_FALSE(IsOn(Shown().Bags().stashCard->object));

    // A window closed long ago has no say in the speed of the world.
    ClickOn("Vault door");
    ASSERT_TRUE(IsOn(Shown().disarmController));
    EXPECT_EQ(Time::scale, 0);
    // The settings take the place of the lock window. Time has to stay at 0 through the change,
    // although the window that stopped it first is gone.
    Press(Shown().upperLeftButtons[0]);
    EXPECT_TRUE(Shown().AreSettingsOpen()) << "the menu can be had meanwhile";
    EXPECT_FALSE(IsOn(Shown().disarmController));
    EXPECT_EQ(Time::scale, 0);
    Press(Shown().upperLeftButtons[0]);
    ClickOn("Vault door");
    // With the lock window open, a press on a portrait chooses who tries and marks that hero.
    // Closing the window must remove the mark and let time run again.
    Press(Shown().ui_playerSlots[2]);
    EXPECT_TRUE(Shown().characterHighlighter) << "who is to try";
    Press(Part({"Lock", "Close"}));
    EXPECT_FALSE(Shown().characterHighlighter);
    EXPECT_EQ(Time::scale, 1);
}

TEST_F(Windows, ThingsTellWhatTheyAreWhileThePointerRests) {
    // Rests the pointer on a slot for 70 frames and returns the words of the lower box, or nothing
    // if that box stays shut. Only this one box is looked at, so a hint in another would read as
    // empty too.
    const auto rest = [&](const Handle<Object>& slot) {
        InputEvents::MovePointer(slot->Position());
        stage.Frames(70);
        return IsOn(Tracker::ST->floatingToolTip2) ? Tracker::ST->floatingText2->text : "";
    };
    // A running tutorial would hold the hints back.
    Tracker::ST->tutorialManager->EndTutorial();
    ClickOn("Chest by the fire");
    EXPECT_NE(rest(Shown().Bags().stashSlots[1]->object.Child(0)).find("Bread Loaf"), std::string::npos);
    // The coloured name is followed by the note and nothing more, so the end of the text is
    // compared and not just a part of it.
    EXPECT_TRUE(rest(Shown().Bags().stashSlots[3]->object.Child(0)).ends_with("</color>\nIt appears to be a block of thinly sliced wood")) << "no more than its card";
    Press(Part({"Container", "Close"}));
    Press(Shown().ui_playerSlots[0]);
    EXPECT_NE(rest(Shown().Bags().ItemInvSlot[0]).find("Crook"), std::string::npos);
    Look("thing_hint");
    const Handle<Object>& box = Tracker::ST->floatingToolTip2;
    // The distance allowed grows with the canvas, as positions are in pixels of the screen.
    EXPECT_LT(std::abs(box->Position().y - Shown().Bags().ItemInvSlot[0]->Position().y), 120 * Shown().canvasScale) << "beside it";
    EXPECT_EQ(rest(Shown().Bags().ItemInvSlot[14]), "") << "nothing lies there";
    InputEvents::MovePointer(Shown().Bags().ItemInvSlot[0]->Position());
    InputEvents::Press(KeyCode::Mouse0);
    // Held longer than the 30 frames after which a button in the line-up shows its note on the
    // scroll. A thing in the bag must not do so.
    stage.Frames(40);
    EXPECT_FALSE(IsOn(Shown().alertScroll)) << "whoever holds it is about to drag it";
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(2);
}

TEST_F(Windows, OreWaitsForAPickaxe) {
    StashController& vein = *Object::FindActive("Chest by the fire")->Get<StashController>();
    ClickOn("Chest by the fire");
    // The chest is turned into ore while its window is open, so the next press on a slot has to
    // read the kind afresh.
    vein.m_StashType = StashController::StashType::Ore;
    Things::RecordOf(vein.itemsInContainer[1])->needsPickAxe = true;
    Press(Shown().Bags().stashSlots[1]->object.Child(0));
    Look("ore");
    EXPECT_NE(Shown().Bags().stashCard->text->text.find("Requires a Pickaxe"), std::string::npos);
    const Handle<Object> takeAll = Part({"Container", "Take All"});
    EXPECT_FALSE(takeAll->Get<Button>()->interactable);
    // Needing silver changes the picture of the pickaxe on the button.
    vein.m_MaterialNeeded = StashController::MaterialNeeded::Silver;
    Press(Shown().Bags().stashSlots[1]->object.Child(0));
    Look("ore_silver");
    EXPECT_EQ(Part({"Container", "Mine", "Pickaxe"})->Get<Image>()->sprite->name, "pickaxe_silver_outline");
    Press(Part({"Container", "Close"}));
    // Reopened, so nothing is chosen. Take All now takes what needs no pickaxe, leaves the other
    // thing behind and keeps the window open because of it.
    ClickOn("Chest by the fire");
    Press(takeAll);
    EXPECT_TRUE(Shown().stashIsOpen);
    Look("ore_left");
    Press(Part({"Container", "Close"}));
    ASSERT_EQ(vein.itemsInContainer.Count(), 1);
    EXPECT_TRUE(Things::RecordOf(vein.itemsInContainer[0])->needsPickAxe);
}

TEST_F(Windows, OreHidesGemsAndGrowsBack) {
    const auto goThere = [&] { GoTo("underground_RenaultsShelter", {8, 7}); };
    GoTo("underground_RenaultsShelter", {12, 3});
    ClickOn("What Varur has put aside");
    Press(Part({"Container", "Take All"}));
    EXPECT_EQ(Progress().statTracker->oreMined, 0) << "what lies in a chest was mined by somebody else";
    goThere();
    // Given only after the chest has been emptied, so that the count of ore was still 0 when it
    // was checked.
    const Handle<Object> pickaxe = Party().GenerateItem("pickaxe_1-1", "Items/Weapon");
    Gifts::Keep(pickaxe, Things::RecordOf(pickaxe));
    ClickOn("Manatite vein 0");
    Press(Shown().Bags().stashSlots[0]->object.Child(0));
    // Sets the numbers that are drawn next, so it has to stand right before the press that uses
    // them.
    Random::Next({479, 12});                        // with the one that the pickaxe adds, enough for an emerald
    Press(Part({"Container", "Mine"}));
    EXPECT_EQ(Progress().statTracker->gemsMined, 1);
    EXPECT_EQ(Progress().statTracker->oreMined, 1);
    Press(Part({"Container", "Take All"}));
    // Looked up anew each time, since going there again may put another object in the place of the
    // old one.
    const auto vein = [] { return Object::FindActive("Manatite vein 0")->Get<StashController>(); };
    EXPECT_TRUE(vein()->stashBase->empty);
    // The days add up: after 27 the vein is still empty, and after 2 more, 29 in all, two things
    // have grown.
    for (const auto& [days, things] : {std::pair{27, 0}, {2, 2}}) {
        Clock().globalTime += days;
        goThere();
        Look("vein" + std::to_string(things));
        EXPECT_EQ(vein()->itemsInContainer.Count(), things);
    }
}

TEST_F(Windows, AnotherLeaderSeesAsFarAsUsual) {
    Tracker::ST->abilityDetails->TalentReziri();
    stage.Frames(60);
    // Sets by hand the two portraits that a drag would set, then swaps them, which gives the party
    // another leader. The zoom must not outlast the change.
    Shown().itemToSwap1 = Shown().ui_playerSlots[0];
    Shown().itemToSwap2 = Shown().ui_playerSlots[1];
    UI().PerformCharacterSwap();
    EXPECT_FALSE(Tracker::ST->cameraController->cameraIsZoomed);
}

TEST_F(Windows, ReadingANotePressesNothing) {
    const Handle<Object> torch = Shown().buttonLineUp[0];
    // Remembered rather than assumed, since the test only asks whether the torch has changed.
    const bool wasLit = Tracker::ST->toggleLight->torchStatus;
    InputEvents::MovePointer(torch->Position());
    InputEvents::Press(KeyCode::Mouse0);
    // Thirty frames are long enough for the press to count as reading. The note stops time, and
    // letting go closes it without working the torch, whereas the short press at the end does.
    stage.Frames(30);
    Look("note");
    EXPECT_TRUE(IsOn(Shown().alertScroll));
    EXPECT_EQ(Time::scale, 0);
    InputEvents::Release(KeyCode::Mouse0);
    stage.Frames(3);
    EXPECT_FALSE(IsOn(Shown().alertScroll));
    EXPECT_EQ(Time::scale, 1);
    EXPECT_EQ(Tracker::ST->toggleLight->torchStatus, wasLit);
    Press(torch);
    EXPECT_NE(Tracker::ST->toggleLight->torchStatus, wasLit);
}

// The note was there first.
TEST_F(Windows, ARemarkIsReadBelowANote) {
    const Handle<Object> note = Tracker::ST->floatingToolTip;
    const Image& remark = *Tracker::ST->tutorialManager->remarkBackdrop;
    InputEvents::MovePointer(Shown().buttonLineUp[2]->Position());
    stage.Frames(60);
    ASSERT_TRUE(IsOn(note));
    Variables().StartChatter(2, "Led by a nose. I have trusted worse instruments.", 0);
    stage.Frames(30);
    // Both must be on the screen together, or comparing their edges would prove nothing.
    ASSERT_TRUE(IsOn(note) && remark.object.IsActiveInScene() && remark.IsEnabled());
    Look("note_and_remark");
    // The note's lower edge may not lie below the remark's upper edge.
    EXPECT_GE(Element::Of(*note)->WorldCorners()[0].y, Element::Of(remark.object)->WorldCorners()[2].y);
    // A press on the remark has to end there. If it fell through to the world, the leader would
    // get a way to walk.
    PressBlindly(remark.object);
    stage.Frames(10);
    EXPECT_TRUE(Leader().movementList.IsEmpty()) << "nobody walks to the ground behind it";
}

// The book in the corner is seen beside every panel.
TEST_F(Windows, AListClosesAsAPanelOpens) {
    // The assignment within the call enables the lore and switches its button on in one step.
    Shown().upperLeftButtons[CornerRow::Lore]->SetActive(Progress().loreEnabled = true);
    Press(Shown().loreDropdown->object);
    ASSERT_TRUE(Shown().loreDropdown->IsOpen());
    // The same key twice: the first press opens the panel, the second closes it, and the list has
    // to be shut after each.
    for (const KeyCode key : {KeyCode::I, KeyCode::I}) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(3);
        EXPECT_FALSE(Shown().loreDropdown->IsOpen());
        if (Shown().inventoryToggle) Press(Shown().loreDropdown->object);           // opened over the panel, it closes with that
    }
    // Closing both must leave nothing behind: time runs and both sticks are back.
    EXPECT_EQ(Time::scale, 1);
    for (const Handle<Object>& stick : {Shown().joyStick, Shown().iaJoyStick}) EXPECT_TRUE(IsOn(stick)) << stick->name;
}

// Begins every test within a battle whose first round has started. Fight follows the scene's
// cycler, so it may be called only once there is one.
struct AfterBattle : Windows {
    AfterBattle() {
        // Pressed before the battle, so that the saved game to which a defeat leads back is one
        // from before it.
        InputEvents::Press(KeyCode::F5);
        stage.Frames(30);
        InputEvents::Release(KeyCode::F5);
        for (const Handle<EntityController>& it : Scene().allEntities) {
            if (!it->object.name.starts_with("cave_rat")) continue;
            Leader().combatSafety = it->entityState->combatSafety = -1;
            // The rats are set down on the leader's own spot, so that the fight begins without a
            // search for them.
            it->object.SetPosition(Leader().object.Position());
        }
        // The scene's cycler is tested before Fight is called, because until the battle starts
        // there is nothing for it to return. The wait gives up after 900 frames.
        for (int i = 0; i < 900 && !(Scene().combatCycler && Fight().roundBegun); ++i) stage.Frames();
        stage.Frames(120);
    }
    static CombatCycler& Fight() { return *Scene().combatCycler; }
};

TEST_F(AfterBattle, SpoilsAreLookedAtAndTakenOneByOne) {
    Look("battle_buttons");
    // Set while the rats are alive, so that it is in place when KillAll has them leave something.
    for (const Handle<Object>& rat : Fight().enemiesList) rat->Get<EntityStats>()->alwaysItemDrops = {"Gem/emerald_1-1/Default"};       // by chance they leave nothing
    Fight().KillAll();
    stage.Frames(600);
    ASSERT_TRUE(UIController::IsShown(Shown().combatResolutionUIElements));
    Look("victory");
    Press(Shown().Bags().combatInventorySlots[0]);
    Look("loot_card");
    ASSERT_TRUE(Shown().Bags().currentItem);
    EXPECT_TRUE(IsOn(Shown().Bags().lootCard->object));
    // Name and count are noted before the press, since taking the thing changes both the choice
    // and the stash.
    const std::string chosen = Things::RecordOf(Shown().Bags().currentItem)->prefabName;
    const int count = Fight().combatStash->myItems.Count();
    Press(Shown().Bags().combatTakeButton->object);
    EXPECT_EQ(Fight().combatStash->myItems.Count(), count - 1) << chosen;
    EXPECT_FALSE(IsOn(Shown().Bags().lootCard->object));

    // Chooses again and then opens and closes a hero's sheet over the spoils. The choice must not
    // outlast that, so its card is gone.
    Press(Shown().Bags().combatInventorySlots[1]);
    Press(Shown().ui_playerSlots[1]);
    EXPECT_TRUE(IsSheetOpen());
    Look("sheet_and_spoils");
    Press(Shown().ui_playerSlots[1]);
    EXPECT_FALSE(IsSheetOpen());
    EXPECT_FALSE(IsOn(Shown().Bags().lootCard->object)) << "nothing is chosen any more";

    // Money still lying there makes Continue ask first. While the question stands, a press on Take
    // behind it must do nothing, so the 5 coins remain.
    Fight().combatStash->goldCoins = 5;
    Press(Shown().Bags().combatContinue->object);
    ASSERT_TRUE(Tracker::ST->binaryChoiceController->object.IsActiveInScene());
    PressBlindly(*Part({"Panels", "Spoils", "Take"}));
    EXPECT_EQ(Fight().combatStash->goldCoins, 5) << "the question comes first";

    // No leads back to the spoils, where things can be chosen again. The game is then loaded with
    // a card open, which must take the card and the frame with it.
    Press(*Tracker::ST->binaryChoiceController->noButton);
    Press(Shown().Bags().combatInventorySlots[1]);
    EXPECT_TRUE(IsOn(Shown().Bags().lootCard->object));
    InputEvents::Press(KeyCode::F9);
    stage.Frames(60);
    InputEvents::Release(KeyCode::F9);
    EXPECT_FALSE(Shown().Bags().lootCard->object.IsActive() || Shown().Bags().itemHighlighter) << "the next spoils are others";
}

// No arrow leads to empty places.
struct TwoPages : AfterBattle {
    // Found after the battle has been set up by the base, and kept so that both tests and the
    // destructor look at the same two arrows.
    Handle<Object> down = Part({"Panels", "Spoils", "Down"}), up = Part({"Panels", "Spoils", "Up"});
    TwoPages() {
        // Five more things from each enemy are too many for one page, which the arrow down
        // confirms. They are added to what the enemies would drop anyway.
        for (const Handle<CombatController>& enemy : Fight().enemiesCControllers)
            for (const char* thing : {"Food/apple_1-1", "Food/cheese_1-1", "Ingredient/herb_1-1", "Potion/healing_1-1", "Potion/mana_1-1"}) enemy->entityStats->alwaysItemDrops.Add(thing);
        Fight().KillAll();
        stage.Frames(600);
        EXPECT_TRUE(IsOn(down));
        Look("two_pages");
    }
    // Runs after each test's body and so holds for both ways of taking: once everything is gone,
    // neither arrow may be left.
    ~TwoPages() {
        EXPECT_FALSE(IsOn(down) || IsOn(up));
        Look("all_taken");
    }
};
TEST_F(TwoPages, TakenAtOnce) { Press(Part({"Panels", "Spoils", "Take"})); }
TEST_F(TwoPages, TakenOneByOne) {
    const Bag& bags = Shown().Bags();
    // Goes once over all slots of the page and takes what each holds. At an empty slot the button
    // cannot be used, and the press is left out.
    const auto takePage = [&] {
        for (const Handle<Object>& slot : bags.combatInventorySlots) {
            Press(slot);
            if (bags.combatTakeButton->interactable) Press(bags.combatTakeButton->object);
        }
    };
    // Empties the page in sight first, then turns to the next one as long as the arrow down is
    // there.
    for (takePage(); IsOn(down); takePage()) Press(down);
    EXPECT_TRUE(Fight().combatStash->myItems.IsEmpty());
}

// Lost for good: the saved game comes back, with everything in its place.
TEST_F(AfterBattle, ADefeatSaysSoAndLeadsBack) {
    // Between turns there may be nobody whose turn it is, so that is tested before anything is
    // read from them.
    const auto isHerosTurn = [] { return Fight().currentEntityController && !Fight().currentEntityController->isMonster; };
    const auto isFree = [&] { return isHerosTurn() && !Scene().disableAllClicking && !Fight().actionInProgress; };
    const List<Handle<EntityStats>>& heroes = Party().allCharacterStats;
    // The sheet is opened only when a hero may act, with no action running and clicks allowed.
    for (int i = 0; i < 1500 && !isFree(); ++i) stage.Frames();
    Press(Shown().ui_playerSlots[1]);
    // One child for each of the twelve places of the body. Opening the sheet in battle must
    // neither add nor lose any.
    for (const Handle<EntityStats>& hero : heroes) EXPECT_EQ(hero->equipmentHolder->ChildCount(), 12) << hero->object.name;
    Press(Shown().ui_playerSlots[1]);
    EXPECT_FALSE(IsSheetOpen());

    for (int i = 0; i < 400 && !UIController::IsShown(Shown().combatResolutionUIElements); ++i) {
        // Done again in each round, so that healing cannot draw the battle out. Those who have
        // fallen are left at zero, or they would come back to life.
        for (const Handle<EntityStats>& hero : heroes) if (hero->hitPoints > 0) hero->hitPoints = hero->totalHitPoints = 1;
        // The heroes pass every turn and leave the rats to win. At 30 frames a round the loop ends
        // after 12000 frames at the latest.
        if (isHerosTurn()) Shown().InBattle().SkipTurnProxy();
        stage.Frames(30);
    }
    Look("defeat");
    EXPECT_EQ(Part({"Panels", "Spoils", "Title"})->Get<Label>()->text, "Defeat");
    EXPECT_FALSE(IsOn(Part({"Panels", "Spoils", "Take"})));
    Press(Shown().Bags().combatContinue->object);
    stage.Frames(300);
    // Opens the third hero's sheet in the loaded game. A picture in the weapon's place shows that
    // the gear came back along with the hero.
    Press(Shown().ui_playerSlots[2]);
    Look("after_defeat");
    EXPECT_TRUE(Shown().Bags().bodySlots[EntityStats::Place::Weapon]->sprite);
}

} // namespace
