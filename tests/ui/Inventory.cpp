/*
 * Checks the grid of the bag and its sorting without a played scene: a small panel is built by
 * hand, the bag is drawn into it, and the tests read back frames, marks, numbers and page texts.
 * The panel lays out a slot template with a known order of children, and the marks are read by
 * that order. The sorting tests build a fixed heap on top of it and compare the order of names
 * afterwards. Drawing does not happen by itself here, so a test changes the records first and then
 * calls the bag to draw or sort.
 */
#include "combat/FeatController.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/UIJoystickController.h"
#include "platform/Graphic.h"
#include "platform/Sprite.h"
#include "rules/ItemAttributeModifier.h"
#include "tests/ui/Carrying.h"
#include "tutorial/ButtonBlinker.h"
#include "ui/Bag.h"

namespace {

using Type = ItemBase::ItemType;

// The panel in which the bag is seen.
struct Panel : Carrying {
    EntityStats& kara = AddHero("Kara");
    const Handle<Object> canvas = Piece("canvas", {});

    explicit Panel(const std::vector<std::string>& names) : Carrying(names) {
        party.partyMembers[0]->Add<FeatController>();
        party.allCharacterCC[0]->featController = party.partyMembers[0]->Get<FeatController>();
        // Needed by the tint tests: things for animals alone must count as unusable for her.
        kara.isHumanoid = true;
        ui.Bags().slotTemplate = Piece("frame", canvas);
        ui.Bags().slotTemplateRect = *Element::Of(*ui.Bags().slotTemplate);
        ui.Bags().slotTemplateRect->anchoredPosition = {20, 0};
        // Child 0 is the picture and children 1 to 8 are the marks. Marks() reads them by these
        // numbers, so the order and the count must agree with it.
        for (int i = 0; i < 9; ++i) Piece(i == 0 ? "picture" : "mark", ui.Bags().slotTemplate);
        ui.Bags().allInventorySlots = *Element::Of(*Piece("AllSlots", canvas));
        ui.Bags().dupInventorySlots = *Element::Of(*Piece("AllDupSlots", Piece("window", canvas)));
        ui.Bags().itemNumberHolder = Piece("numbers", canvas);
        ui.Bags().itemDisplayBox = Piece("number", canvas);
        ui.Bags().itemDisplayTextBox = Piece("text", ui.Bags().itemDisplayBox)->Add<Label>();
        ui.Bags().pageDisplayBox = Add<Label>();
        // The canvas is what counts as the open inventory. Switching it off later is how a test
        // makes the bag unseen.
        ui.inventoryUIElements.Add(canvas);
        for (int i = 0; i < 22; ++i) {
            ui.Bags().itemMaterialFrames.Add(New<Sprite>());
            ui.Bags().itemEnchantedMaterialFrames.Add(New<Sprite>());
        }
        for (int i = 0; i < 5; ++i) ui.Bags().uniqueFrames.Add(New<Sprite>());
        for (int i = 0; i < 4; ++i) ui.Bags().expandButtons.Add(New<Sprite>());
        // Comes last, because slots are made from the template, holders and frames set above.
        // Three by five gives the 15 slots that all the page numbers below are based on.
        ui.Bags().PopulateSlots(3, 5);
    }

    static Handle<Object> Piece(const char* name, Handle<Object> parent) {
        const Handle<Object> element = Object::Make(name, parent);
        element->Add<Element>();
        element->Add<Image>();
        return element;
    }
    // Gives as many names as there are places, the first ones filled and the rest empty. count
    // must not be greater than places, as the names are written by index into a list of that
    // length.
    static std::vector<std::string> Things(int count, int places) {
        std::vector<std::string> names(std::size_t(places), "");
        for (int i = 0; i < count; ++i) names[std::size_t(i)] = "thing" + std::to_string(i);
        return names;
    }
    Handle<Object> Frame(int slot) { return ui.Bags().ItemInvSlot[slot]->Parent(); }
    // Gives the numbers of the visible marks in rising order: marks 4 and 6 read "46", and a bare
    // slot reads as empty text. The picture, child 0, is left out.
    std::string Marks(int slot) {
        std::string marks;
        for (int i = 1; i <= 8; ++i) if (Frame(slot)->Child(i)->IsActive()) marks += char('0' + i);
        return marks;
    }
};

TEST(InventoryGrid, ShowsPageByPage) {
    // 120 places in pages of 15 make 8 pages. The 50 things fill places 0 to 49, so the last of
    // them lies on page 4, since 49 / 15 is 3 and pages are counted from 1.
    Panel game(Panel::Things(50, 120));
    ASSERT_EQ(game.ui.Bags().ItemInvSlot.Count(), 15);
    EXPECT_EQ(game.ui.Bags().ItemInvSlot[14]->name, "ItemInvSlot-15");
    const auto pages = [&] { return game.ui.Bags().pageDisplayBox->text; };
    game.ui.Bags().PopulateSharedInventory();
    EXPECT_EQ(pages(), "1 / 8");
    game.ui.Bags().ChangeInventoryRange(-1);
    EXPECT_EQ(pages(), "1 / 8");
    // Steps beyond either end stop at the first or last page instead of going round.
    game.ui.Bags().ChangeInventoryRange(20);
    EXPECT_EQ(pages(), "8 / 8");
    game.ui.Bags().ChangeInventoryRangeMax(1);
    EXPECT_EQ(pages(), "4 / 8") << "the last thing lies there";

    // Place 30 lies within the first 40, so the larger grid starts at 0, and 120 places now make 3
    // pages.
    game.party.itemStartNum = 30;
    game.ui.Bags().ToggleSlotSizes();
    EXPECT_EQ(game.ui.Bags().ItemInvSlot.Count(), 40);
    EXPECT_EQ(game.party.itemStartNum, 0);
    EXPECT_EQ(pages(), "1 / 3");
    EXPECT_EQ(game.variables.myVariables->_inventoryExpandSize, 40);
    // The chosen place 20 must stay in sight when the grid shrinks. It lies on the second page of
    // 15, at 20 - 15 = 5, and slot names count from 1, so the selection moves to ItemInvSlot-6.
    game.ui.Bags().currentlySelectedItem = game.ui.Bags().ItemInvSlot[20];
    game.ui.Bags().currentItem = game.party.inventoryHolder->Child(20);
    game.ui.Bags().ToggleSlotSizes();
    EXPECT_EQ(game.ui.Bags().currentlySelectedItem->name, "ItemInvSlot-6");
    EXPECT_EQ(pages(), "2 / 8");

    // What was taken off last may lie on another page than the one on show.
    game.ui.Bags().ChangeInventoryRangeMax(1);
    game.ui.Bags().currentlySelectedItem = Object::Make("ItemInv_Slot-17");
    game.ui.Bags().currentItem = game.party.inventoryHolder->Child(16);
    game.ui.Bags().ToggleSlotSizes();
    EXPECT_EQ(pages(), "1 / 3");
}

TEST(InventoryGrid, MarksWhatMatters) {
    // make is a plain function pointer, which a lambda can become only if it captures nothing. All
    // that a case changes must therefore be reached through the item it is given.
    struct Case { const char* when; void (*make)(ItemBase&); const char* marks; };
    for (const Case& c : {
        // The base state of the table: a thing not yet seen shows mark 6, which is why the digit
        // turns up in the other rows too, apart from the one that sets seenInInv.
        Case{"new",                 [](ItemBase&) {}, "6"},
        Case{"seen",                [](ItemBase& i) { i.seenInInv = true; }, ""},
        Case{"unknown",             [](ItemBase& i) { i.needsIdentification = true; }, "68"},
        Case{"a honed weapon",      [](ItemBase& i) { i.m_ItemType = Type::Weapon; i.itemAttributeModifiers[0]->modHoned = 1; }, "67"},
        Case{"a honed ring",        [](ItemBase& i) { i.m_ItemType = Type::Ring; i.itemAttributeModifiers[0]->modHoned = 1; }, "6"},
        Case{"superior",            [](ItemBase& i) { i.itemAttributeModifiers[0]->superior = true; }, "67"},
        Case{"a full chest",        [](ItemBase& i) { i.m_ItemType = Type::Chest; }, "46"},
        Case{"wanted by the shop",  [](ItemBase& i) { i.m_ItemType = Type::Gem; }, "16"},
        Case{"not of that metal",   [](ItemBase& i) { i.m_ItemType = Type::Gem; i.m_MaterialType = ItemBase::MaterialType::Gold; }, "6"},
    }) {
        SCOPED_TRACE(c.when);
        Panel game({"thing", ""});
        // Added before the case is applied, as some of the cases write to
        // itemAttributeModifiers[0].
        game.At(0).itemAttributeModifiers.Add(New<ItemAttributeModifier>());
        // Something lies inside the thing in every case, but mark 4 is expected for the chest
        // alone. Being filled also makes the chest unfit for sale, which is checked at the end.
        game.party.inventoryItemsSB[0]->myItems.Add(game.Item("apple"));
        c.make(game.At(0));
        game.ui.shopping = true;
        game.ui.Bags().shopKeeperStats = game.kara;
        game.kara.entityController->shopController = game.Add<ShopController>();
        ShopBase& shop = *(game.kara.entityController->shopController->shopBase = New<ShopBase>());
        // The shop takes gems but refuses gold. A gem gets mark 1, and the same gem made of gold
        // loses it, so a refusal wins over an accepted type.
        shop.typeLimitationAcception = {"Gem"};
        shop.itemsThatWillNotBeBought = {"Gold"};
        game.ui.Bags().PopulateSharedInventory();
        EXPECT_EQ(game.Marks(0), c.marks);
        EXPECT_EQ(game.Marks(1), "");
        if (game.At(0).m_ItemType == Type::Chest) EXPECT_FALSE(game.At(0).canBeSold);
    }
}

TEST(InventoryGrid, TintsWhatTheHeroCannotUse) {
    struct Case { const char* when; void (*make)(ItemBase&); bool isRed; };
    for (const Case& c : {
        // The limit is inclusive: with a strength of 10, a need of 10 is fine and 11 is not. A
        // need of 11 is still fine if 9 is enough with both hands.
        Case{"light",              [](ItemBase& i) { i.strReq = 10; }, false},
        Case{"heavy",              [](ItemBase& i) { i.strReq = 11; }, true},
        Case{"with both hands",    [](ItemBase& i) { i.strReq = 11; i.strReqTwoHanded = 9; }, false},
        Case{"for beasts",         [](ItemBase& i) { i.usableOnlyByAnimals = true; }, true},
        Case{"for fairies",        [](ItemBase& i) { i.usableOnlyByFae = true; }, true},
    }) {
        SCOPED_TRACE(c.when);
        Panel game({"thing"});
        game.kara.totalSTR = 10;
        // Clears the adjustment so that the needs in the table are compared as they are written.
        game.At(0).strReqMod = 0;
        c.make(game.At(0));
        game.ui.Bags().PopulateSharedInventory();
        EXPECT_EQ(game.Frame(0)->Get<Image>()->color, (c.isRed ? Color{1, 0, 0, 1} : Color{}));
    }
}

TEST(InventoryGrid, CountsStacksAndBlinksOnlyOnce) {
    Panel game({"apples", "ring"});
    game.At(0).numberInStack = 7;
    game.At(1).blinkUntilEquipped = true;
    // The second round shows that drawing again does not pile up numbers or blinkers. The ring is
    // a single thing and gets no number, so one number box for the seven apples is all there
    // should be.
    for (int time = 0; time < 2; ++time) {
        game.ui.Bags().PopulateSharedInventory();
        game.Frames();
        ASSERT_EQ(game.ui.Bags().itemNumberHolder->ChildCount(), 1);
        EXPECT_EQ(game.ui.Bags().itemNumberHolder->Child(0)->Child(0)->Get<Label>()->text, "7");
        EXPECT_EQ(game.ui.Bags().ItemInvSlot[1]->GetAll<ButtonBlinker>().Count(), 1);
    }
    // Opening the second grid moves the blinking there: the same ring lies at index 1 in both, but
    // just one of the two slots may blink. It goes on although the ring now counts as seen,
    // because it waits to be equipped.
    game.ui.Bags().DuplicateSlots();
    game.Frames();
    EXPECT_EQ(game.ui.Bags().ItemInvSlot[1]->GetAll<ButtonBlinker>().Count(), 0) << "only in the second grid";
    EXPECT_EQ(game.ui.Bags().DupItemInvSlot[1]->GetAll<ButtonBlinker>().Count(), 1);
    EXPECT_TRUE(game.At(1).seenInInv);
    // With the canvas off, drawing must leave no numbers behind, even those that were there
    // before.
    game.canvas->SetActive(false);
    game.ui.Bags().DuplicateSlots();
    game.Frames();
    EXPECT_EQ(game.ui.Bags().itemNumberHolder->ChildCount(), 0) << "nobody looks";
}

TEST(InventoryGrid, OffersItsSlotsToKeysAndPads) {
    Panel game({"sword"});
    ButtonLists& lists = game.Serve(game.tracker.buttonLists);
    UIJoystickController& pad = game.Serve(game.tracker.uiJoystickController);
    ButtonHighlighter& frame = game.Serve(game.tracker.buttonHighlighter);
    lists.inventoryButtons.Add(Object::Make("sort"));
    lists.playerButtons.Add(Object::Make("portrait"));
    game.ui.Bags().SetUpInventoryButtons();
    EXPECT_EQ(pad.objectsList.Count(), 0) << "it is closed";
    // The toggle is what makes the bag count as open here. The 15 slots are then joined by the two
    // buttons put in the lists above, and the frame starts on the first slot.
    game.ui.inventoryToggle = true;
    game.ui.displayInventory = false;
    game.ui.Bags().SetUpInventoryButtons();
    EXPECT_EQ(pad.objectsList.Count(), 15 + 2);
    EXPECT_EQ(frame.myTarget, game.ui.Bags().ItemInvSlot[0]);
}

TEST(InventoryGrid, FramesTheChosenOne) {
    Panel game({"sword"});
    game.ui.Bags().currentItem = game.party.inventoryHolder->Child(0);
    game.ui.Bags().currentItemBase = game.party.inventoryItems[0];
    game.At(0).imageScale = 0.5f;
    for (int time = 0; time < 2; ++time) game.ui.Bags().PopulateSharedInventory();
    game.Frames();
    EXPECT_EQ(game.ui.Bags().ItemInvSlot[0]->ChildCount(), 1);
    // The frame's scale is the inverse of the picture's: 1 / 0.5 gives 2 across and up, so the
    // frame keeps its size around a shrunken picture. Depth stays 1.
    EXPECT_EQ(game.ui.Bags().itemHighlighter->LocalScale(), Vec3(2, 2, 1));
}

// ---- Sorting

struct Heap : Panel {
    // The types are given by position, so the array needs an entry for each name, blanks included.
    // Some things are odd on purpose: the iron ore is an ingredient that is also ore, and the
    // codex is of type Special.
    Heap() : Panel({"sword", "", "herb", "ironore", "axe", "codex", "arrows", "ruby", ""}) {
        const Type types[] = {Type::Weapon, Type::Blank, Type::Ingredient, Type::Ingredient, Type::Weapon, Type::Special, Type::Arrow, Type::Gem, Type::Blank};
        for (int i = 0; i < party.inventoryItems.Count(); ++i) {
            At(i).m_ItemType = types[i];
            At(i).m_MaterialType = ItemBase::MaterialType::Coins;
            // Each entry of the parallel list is labelled with the name of its thing. A sort that
            // moved one list without the other would leave labels and names at odds, which
            // ExpectOrder finds.
            party.inventoryItemsSB[i]->stashName = At(i).prefabName;
        }
        At(3).identifiedName = "Iron Ore";
        At(3).isOre = true;
        At(5).unidentifiedName = "Codex";
    }
    Handle<Object> Button(const char* name) { return Object::Make(name); }
    void ExpectOrder(const char* order) {
        EXPECT_EQ(Order(), order);
        for (int i = 0; i < party.inventoryItems.Count(); ++i) EXPECT_EQ(party.inventoryItemsSB[i]->stashName, At(i).prefabName);
    }
};

TEST(InventorySorting, BringsKindsForward) {
    for (const auto& [button, order] : {
        // The chosen kind moves to the front and both groups keep their former order, with blanks
        // at the end. For weapons, sword and axe come first, then herb, iron ore, codex, arrows
        // and ruby as they lay. Ore goes with the gems and not with the ingredients, and the codex
        // goes with the books.
        std::pair{"Sort/Weapon",            "sword axe herb ironore codex arrows ruby - -"},
        std::pair{"Sort/Ingredient",        "herb sword ironore axe codex arrows ruby - -"},
        std::pair{"Sort/Gem",               "ironore ruby sword herb axe codex arrows - -"},
        std::pair{"Sort/LoreBook/Book",     "codex sword herb ironore axe arrows ruby - -"},
    }) {
        SCOPED_TRACE(button);
        Heap game;
        // Starts on a later page to show that sorting goes back to the first, where the things
        // brought forward can be seen.
        game.party.itemStartNum = 15;
        game.ui.Bags().sortingMenu = Object::Make("menu");
        game.ui.Bags().SortByItemType(game.Button(button));
        game.ExpectOrder(order);
        EXPECT_EQ(game.party.itemStartNum, 0);
        EXPECT_FALSE(game.ui.Bags().sortingMenu->IsActive());
    }
}

TEST(InventorySorting, PutsAllInOrder) {
    Heap game;
    game.ui.Bags().SortByAll();
    game.ExpectOrder("sword axe herb ironore codex arrows ruby - -");
    // At() goes by the present order, so after the sort above 3 is the iron ore and 6 is the ruby.
    // With times 3 and 2 the ruby comes first, and things without a time keep their order. By then
    // place 4 holds the herb, which is made unknown next.
    game.At(3).gatherGlobalTime = 2;
    game.At(6).gatherGlobalTime = 3;
    game.ui.Bags().SortByNewest();
    game.ExpectOrder("ruby ironore sword axe herb codex arrows - -");
    game.At(4).needsIdentification = true;
    game.ui.Bags().SortByUnidentified({});
    game.ExpectOrder("herb ruby ironore sword axe codex arrows - -");
}

TEST(InventorySorting, PutsTreasuresFirst) {
    Heap game;
    game.At(0).uniqueValue = 100;
    game.At(7).uniqueValue = 60;
    game.At(2).uniqueValue = 20;
    // The sword is worth 100 but last changed hands for 40. It is still sorted by its worth, ahead
    // of the ruby with 60, while its price is the 40.
    game.At(0).lastExchangedFor = 40;
    game.ui.Bags().SortByValue();
    game.ExpectOrder("sword ruby herb ironore axe codex arrows - -");
    EXPECT_EQ(game.At(0).currentBarterPrice, 40);
    EXPECT_EQ(game.At(1).currentBarterPrice, 60);

    game.ui.shopping = true;
    game.ui.Bags().shopKeeperStats = game.kara;
    game.kara.entityController->shopController = game.Add<ShopController>();
    game.kara.entityController->shopController->shopBase = New<ShopBase>();
    game.kara.entityController->shopController->shopBase->typeLimitationAcception = {"Gem"};
    game.ui.Bags().SortByValue();
    // In a shop what the keeper will buy comes before what is worth more, so the ruby passes the
    // sword.
    game.ExpectOrder("ruby sword herb ironore axe codex arrows - -");
    // A division of whole numbers: the expected price is 32, not 32.5.
    EXPECT_EQ(game.At(0).currentBarterPrice, 65 / 2);
    // Moves the ruby back behind sword and axe, so that sorting by what can be sold has something
    // to bring forward. Sword and axe then stay together behind it.
    game.ui.Bags().SortByItemType(game.Button("Sort/Weapon"));
    game.ui.Bags().SortBySellable({});
    game.ExpectOrder("ruby sword axe herb ironore codex arrows - -");
}

} // namespace
