/*
 * Plays buying and selling through the game's own windows and checks the results in the party's
 * purse, its inventory and the shop's stock. A click on a keeper opens the talk, the talk's button
 * opens the trade window, and a row chosen there fills the card whose button does the trade.
 * OpenShop therefore has to come before Pick, Price and PressTrade. Amounts are mostly compared
 * with counts taken just before the trade, so the tests don't depend on what a shop happens to
 * stock.
 */
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "exploration/LoadNewArea.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/ItemBase.h"
#include "story/BookController.h"
#include "tests/Play.h"

namespace {

struct Trading : Play {
    Trading() { GoTo("outdoor_Zezivarod_Vale", {24, 6}); }

    static Object& Book() { return *Shown().dialogueBook; }
    // The window is a sibling of the talk, while Book().Child("Trade") is the button inside the
    // talk that opens it.
    static Object& Window() { return *Book().Parent()->Child("Trade"); }
    static List<Ref<ItemBase>> Goods() { return Object::FindActive("farm_girl_1-1")->Get<ShopController>()->shopBase->myShopItems; }
    // Adds up stack sizes and not entries: a stack of 3 and one of 2 give 5. An item that isn't
    // there gives 0.
    static int Count(const List<Ref<ItemBase>>& items, std::string_view name) {
        int count = 0;
        for (const Ref<ItemBase>& item : items) if (item->prefabName == name) count += item->numberInStack;
        return count;
    }
    static int Carried(std::string_view name) { return Count(Party().inventoryItems, name); }

    // Up to eight clicks, each followed by at most 240 frames of waiting for the talk. The
    // keeper's position is read anew for each click, so one that has moved is still hit. A failed
    // ASSERT leaves only this helper; the calling test goes on.
    void OpenShop(const char* keeper = "farm_girl_1-1") {
        for (int tries = 0; tries < 8 && !Book().IsActive(); ++tries) {
            ClickOn(Object::FindActive(keeper)->Position());
            for (int i = 0; i < 240 && !Book().IsActive(); ++i) stage.Frames();
        }
        ASSERT_TRUE(IsOn(Book().Child("Trade")));
        Press(*Book().Child("Trade"));
        ASSERT_TRUE(Window().IsActiveInScene());
    }
    // Compares only the beginning of the row's text, so anything may follow the title; the first
    // match in list order is pressed.
    void Pick(const std::string& title) {
        for (const Handle<Object>& row : Window().Child("List")->Child("Viewport")->Child("Content")->Children())
            if (row->Child("Name")->Get<TextGraphic>()->text.starts_with(title)) return Press(*row);
        FAIL() << "no " << title;
    }
    void PressTrade() { Press(*Window().Child("Card")->Child("Trade")); }
    // Reads the number behind the colon of the button's label; atoi skips the space and stops
    // after the digits, so "Buy: 12" gives 12. The label must be read before the trade it belongs
    // to.
    int Price() const {
        const std::string text = Window().Child("Card")->Child("Trade")->Child("Text")->Get<TextGraphic>()->text;
        return std::atoi(text.c_str() + text.find(':') + 1);
    }
    void Tap(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(30);
        InputEvents::Release(key);
        stage.Frames(120);
    }
};

TEST_F(Trading, ThePointerOnARowTellsWhatItIs) {
    OpenShop();
    const Object& rows = *Window().Child("List")->Child("Viewport")->Child("Content");
    // Rests the pointer on a row for 180 frames, then accepts either of the two tooltips, provided
    // that it is on and contains the row's title.
    const auto told = [&](int row) {
        InputEvents::MovePointer(rows.Child(row)->Position());
        stage.Frames(180);
        const std::string title = rows.Child(row)->Child("Name")->Get<TextGraphic>()->text;
        for (const auto& [box, text] : {std::pair(Tracker::ST->floatingToolTip, Tracker::ST->floatingText), {Tracker::ST->floatingToolTip2, Tracker::ST->floatingText2}})
            if (IsOn(box) && text->text.find(title) != std::string::npos) return true;
        return false;
    };
    EXPECT_TRUE(told(1));
    EXPECT_FALSE(told(0)) << "its card is open";
}

// Fills the shop with apples alone, then shows that opening the window gathers them in one entry
// without changing their total.
TEST_F(Trading, LikeLiesWithLike) {
    ShopController& shop = *Object::FindActive("farm_girl_1-1")->Get<ShopController>();
    shop.itemsICanGenerate = {"Food/apple_1-1/Default"};
    shop.shopBase->generateInterval = 10;
    shop.GenerateItemList(3, false);
    stage.Frames(10);
    const int apples = Count(Goods(), "apple_1-1");
    // With a single apple, one entry afterwards would prove nothing.
    ASSERT_GT(apples, 2);
    OpenShop();
    int rows = 0;
    for (const Ref<ItemBase>& item : Goods()) rows += item->prefabName == "apple_1-1";
    EXPECT_EQ(rows, 1);
    EXPECT_EQ(Count(Goods(), "apple_1-1"), apples);
}

TEST_F(Trading, ThingsForGoldAndBack) {
    Party().goldCoins = 100;
    OpenShop();
    EXPECT_EQ(Time::scale, 0);
    EXPECT_FALSE(Book().IsActive());
    const int apples = Count(Goods(), "apple_1-1"), carried = Carried("apple_1-1");
    Pick("Apple");
    // Raises the amount from 1 to 2, hence the differences of 2 below. The price is read after
    // this press, so it covers both apples.
    Press(*Window().Child("Card")->Child("Amount")->Child("More"));
    const int cost = Price();
    Look("trade_buy");
    PressTrade();
    EXPECT_EQ(Party().goldCoins, 100 - cost);
    EXPECT_EQ(Carried("apple_1-1"), carried + 2);
    EXPECT_EQ(Count(Goods(), "apple_1-1"), apples - 2);

    // On this page the rows are the party's own goods. No press on "More" follows, so gain is the
    // price of one loaf: with a cost of 6 and a gain of 2, the purse ends at 96.
    Press(*Window().Child("Sell"));
    const int loaves = Carried("bread_loaf_1-1"), loavesThere = Count(Goods(), "bread_loaf_1-1");
    ASSERT_GT(loaves, 0);
    Pick("Bread Loaf");
    const int gain = Price();
    Look("trade_sell");
    PressTrade();
    EXPECT_EQ(Party().goldCoins, 100 - cost + gain);
    EXPECT_EQ(Carried("bread_loaf_1-1"), loaves - 1);
    EXPECT_EQ(Count(Goods(), "bread_loaf_1-1"), loavesThere + 1);

    // The party's slots still answer while the trade window is open.
    Press(*Shown().ui_playerSlots[2]);
    EXPECT_EQ(Shown().currentCharacter, Party().partyMembers[2]) << "now she haggles";
    Press(*Window().Child("Close"));
    EXPECT_FALSE(Window().IsActive());
    ASSERT_TRUE(Book().IsActiveInScene()) << "the talk goes on";
    Look("trade_talk");
    Press(*Book().Child("Close"));
    EXPECT_EQ(Time::scale, 1);

    Tap(KeyCode::F5);
    // The purse is emptied between saving and loading; if F9 did nothing, it would stay at 0 and
    // the next check would fail.
    Party().goldCoins = 0;
    Tap(KeyCode::F9);
    EXPECT_EQ(Party().goldCoins, 100 - cost + gain);
    EXPECT_EQ(Carried("apple_1-1"), carried + 2);
    EXPECT_EQ(Carried("bread_loaf_1-1"), loaves - 1);
    EXPECT_EQ(Count(Goods(), "apple_1-1"), apples - 2);
    EXPECT_EQ(Count(Goods(), "bread_loaf_1-1"), loavesThere + 1);
    // Trades once more after the load, when stock and inventory have been restored: one loaf
    // bought brings the count from loaves - 1 back to loaves.
    OpenShop();
    Pick("Bread Loaf");
    PressTrade();
    EXPECT_EQ(Carried("bread_loaf_1-1"), loaves) << "what it shows is what it has";
    // Loads with the window still open. The window must close, and the loaf just bought is gone
    // again.
    Tap(KeyCode::F9);
    EXPECT_FALSE(Window().IsActive()) << "it ends with the game that is left";
    EXPECT_EQ(Carried("bread_loaf_1-1"), loaves - 1);
}

TEST_F(Trading, PressingOnTradesNothingElse) {
    Party().goldCoins = 1000;
    OpenShop();
    // Leaves out the loaves that are traded, and blank_item, so a changed count means that a press
    // went through to some other item.
    const auto others = [] {
        int count = 0;
        for (const Ref<ItemBase>& item : Party().inventoryItems) if (item->prefabName != "blank_item" && item->prefabName != "bread_loaf_1-1") count += item->numberInStack;
        return count;
    };
    const int before = others();
    for (const char* page : {"Buy", "Sell"}) {
        SCOPED_TRACE(page);
        Press(*Window().Child(page));
        Pick("Bread Loaf");
        // Goes on pressing after the loaves have run out, which is when a wrong item might be
        // taken. The 1000 coins keep the purse from ending the buying early.
        for (int presses = 0; presses < 30; ++presses) PressBlindly(*Window().Child("Card")->Child("Trade"));
        EXPECT_EQ(others(), before);
    }
    EXPECT_EQ(Carried("bread_loaf_1-1"), 0);
    Press(*Window().Child("List")->Child("Viewport")->Child("Content")->Child(0));
    EXPECT_TRUE(IsOn(Window().Child("Card")->Child("Trade"))) << "another thing is chosen";
}

TEST_F(Trading, MoonstonesWorkAtOnce) {
    GoTo("indoor_Tethrys_door1", {14, 14});
    Party().goldCoins = 10'000;
    ShopController& shop = *Object::FindActive("filer_1-1")->Get<ShopController>();
    // Moonstones are the only thing this keeper can generate, so the row to pick is sure to be
    // there.
    shop.itemsICanGenerate = {"Special/moonstones_1-1/Default"};
    shop.GenerateItemList(3, false);
    stage.Frames(10);
    OpenShop("filer_1-1");
    Press(*Window().Child("Buy"));
    Pick("Moonstones");
    PressTrade();
    // The count rises with the purchase itself; nothing is used or equipped in between.
    EXPECT_EQ(Progress().moonstoneCount, 1);
}

TEST_F(Trading, KeepersOfOlderGamesHaveWhatIsNew) {
    // Goes to the smith's place at each call, so the last call below is a new visit to a shop
    // whose stock was emptied on the one before.
    const auto smith = [&]() -> ShopBase& {
        GoTo("town_Dizaruz_indoors", {2, 16});
        return *Object::FindActive("smith_1-1")->Get<ShopController>()->shopBase;
    };
    smith().alwaysMakeOne = {"Weapon/pickaxe_1-1"};
    smith().myShopItems.Clear();
    // The shop's own list names only the plain pickaxe, yet the silver one is there after the
    // visit, and only once.
    EXPECT_EQ(Count(smith().myShopItems, "pickaxe_silver_1-1"), 1);
}

} // namespace
