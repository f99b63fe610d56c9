/*
 * Runs a shop through visits and passing days and checks its stock and the goods on show. The
 * fixture adds a keeper when the market is built, and the author hook lets a test set up the shop
 * before its first visit. Missing goods are first queued on the scene and then made over several
 * frames, so the tests run frames before they count.
 */
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "platform/Random.h"
#include "presentation/DayNightController.h"
#include "rules/ItemHolder.h"
#include "tests/world/Visit.h"

namespace {

// A keeper in a small market. Nobody has been there before.
struct ShopStockTest : VisitTest {
    DayNightController& clock = *game.tracker.dayNightController;
    // A test must replace this before Open, because fill calls it while the scene is being built.
    std::function<void(ShopController&)> author = [](ShopController&) {};
    ShopStockTest() {
        clock.globalTime = 10;
        fill = [this](SceneController& scene) {
            const Handle<Object> keeper = Content::Template("Prefabs/Townsfolk/farmer_1-1")->Copy(Vec3(2, 2, -1), scene.containerDataHandler->townsfolkContainerTransform);
            keeper->name = "Keeper";
            ShopController& shop = *keeper->Add<ShopController>();
            shop.offersGoods = true;
            // This equals the clock, so the shop owes no goods for past days on the first visit.
            shop.shopBase->lastRecordedSpawnTime = 10;
            author(shop);
        };
    }
    void Open() { Enter("market"); game.Frames(60); }
    ShopController& Shop() { return *Find("Keeper")->Get<ShopController>(); }
    // The returned List shares its contents with the shop, so adding to it or clearing it changes
    // the real stock.
    List<Ref<ItemBase>> Items() { return Shop().shopBase->myShopItems; }
    int Shown() { return Shop().entityStats->myItemsForSaleHolder->ChildCount(); }
};

TEST_F(ShopStockTest, KeepsWhatItHasBetweenVisits) {
    // The last part of the first path is the stack size, 7. The name that does not exist is passed
    // over, which leaves two items.
    author = [](ShopController& shop) { shop.shopBase->alwaysMakeOne = {"Food/apple_1-1/Default/0/7", "Weapon/long_sword_1-1/Silver", "Weapon/there_is_none"}; };
    Open();
    ASSERT_EQ(Items().Count(), 2);
    EXPECT_EQ(Items()[0]->numberInStack, 7);
    EXPECT_EQ(Items()[1]->m_MaterialType, ItemBase::MaterialType::Silver);
    EXPECT_EQ(Shown(), 2);
    // A changed count tells remembered goods from newly made ones, which would be 7 again.
    Items()[0]->numberInStack = 3;
    Open();
    ASSERT_EQ(Items().Count(), 2);
    EXPECT_EQ(Items()[0]->numberInStack, 3);
    EXPECT_EQ(Shown(), 2);
    EXPECT_EQ(Shop().entityStats->myItemsForSaleHolder->Child(0)->Get<ItemHolder>()->itemBase, Items()[0]);
    EXPECT_FALSE(Scene().generatingItems);
}

TEST_F(ShopStockTest, FillsItsShelvesForTheDaysThatPassed) {
    author = [](ShopController& shop) { shop.itemsICanGenerate = {"Food/apple_1-1", "Food/cheese_1-1"}; shop.maxItemsToHold = 4; };
    Open();
    EXPECT_EQ(Items().Count(), 0);
    // Ten days have passed and there is room for four, yet three are queued.
    clock.globalTime = 20;
    Scene().ForgetShopBatch();
    Shop().GenerateMissing(true);
    EXPECT_EQ(Scene().itemsToGenerate.Count(), 3) << "older goods would be gone again";
    Scene().StartBatchShopGeneration();
    EXPECT_TRUE(Scene().generatingItems);
    EXPECT_EQ(Items().Count(), 1) << "one each frame";
    game.Frames(5);
    EXPECT_FALSE(Scene().generatingItems);
    ASSERT_EQ(Items().Count(), 3);
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(Items()[i]->timeCreated, 18 + i, 0.1f) << "one for each of the last days";

    // By now the goods are 20 days old or more. The one marked as lasting stays, and a frame is
    // run before the shelves are counted.
    clock.globalTime = 40;
    Items()[1]->lastsForever = true;
    Shop().CheckToRemoveOldItems();
    game.Frames();
    EXPECT_EQ(Items().Count(), 1);
    EXPECT_EQ(Shown(), 1);
}

TEST_F(ShopStockTest, HasEachUniqueThingOnce) {
    Open();
    // The earlier crown is the one dropped, so the ring moves up to 0 and the later crown to 1.
    for (const char* name : {"crown", "ring", "crown"}) {
        Items().Add(game.Item(name));
        Items().Last()->unique = true;
    }
    Shop().CheckForExtraUniques();
    ASSERT_EQ(Items().Count(), 2);
    EXPECT_EQ(Items()[1]->prefabName, "crown");
}

} // namespace
