/*
 * Plays through the town's trades, inn, mirror and kettle by clicks and key presses, then reads
 * labels, gold, bags and records to see what came of them. The fixture's helpers form a chain:
 * walk to a person until the dialogue opens, go on to the trade window, pick a service, and pick a
 * row in its panel. Goods are put into the bags beforehand by Give. Since windows stop game time,
 * several tests end by checking that the time scale is 1 again. Two plain tests at the end check
 * the forge's sums without a scene.
 */
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/VariableBase.h"
#include "core/GameVariables.h"
#include "economy/Crafting.h"
#include "economy/ForgeController.h"
#include "economy/Goods.h"
#include "economy/RecipeList.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "exploration/LoadNewArea.h"
#include "input/DismissController.h"
#include "input/Navigation.h"
#include "platform/Label.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemHolder.h"
#include "rules/Things.h"
#include "story/AlertController.h"
#include "tests/Chance.h"
#include "tests/Play.h"
#include "ui/Bag.h"
#include "ui/ScreenFade.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"

// The trades of Dizaruz, and Odvar's kettle: everything is brought about by presses.
namespace {

struct Town : Play {
    // The windows are siblings of the dialogue book and are found whether open or not, so callers
    // check IsActive themselves.
    static Object& Window(const char* name) { return *Shown().dialogueBook->Parent()->Child(name); }
    // Walks down the children one name at a time: "Card/Work" goes to Card and then to Work. The
    // const is cast away so that a thing found by way of a read-only panel can still be pressed.
    static Object& Find(const Object& from, std::string_view way) {
        Handle<Object> at = const_cast<Object&>(from);
        while (!way.empty()) {
            const std::string_view step = way.substr(0, way.find('/'));
            // The step and its slash are dropped together. The last step has no slash, and min
            // keeps the cut within the string, as remove_prefix requires.
            way.remove_prefix(std::min(way.size(), step.size() + 1));
            at = at->Child(step);
        }
        return *at;
    }
    static std::string Text(const Object& from, std::string_view way) { return Find(from, way).Get<TextGraphic>()->text; }
    static bool CanPress(const Object& from, std::string_view way) { return Find(from, way).Get<Button>()->interactable; }

    // The key is held for 30 frames and its effect is given another 120 before the test goes on.
    void Tap(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(30);
        InputEvents::Release(key);
        stage.Frames(120);
    }
    void TalkTo(const Object& person) {
        // The position is read anew for each click, so a person who has wandered off is followed.
        // Each of the up to 8 clicks has 240 frames to bring the dialogue up.
        for (int tries = 0; tries < 8 && !Shown().dialogueBook->IsActive(); ++tries) {
            ClickOn(person.Position());
            for (int i = 0; i < 240 && !Shown().dialogueBook->IsActive(); ++i) stage.Frames();
        }
        // A failed ASSERT returns from this helper alone, and gtest allows it only in functions
        // that return void. Service returns a reference and throws instead.
        ASSERT_TRUE(Shown().dialogueBook->IsActive()) << person.name;
    }
    void Deal(const char* keeper) {
        TalkTo(*Object::FindActive(keeper));
        Press(*Shown().dialogueBook->Child("Trade"));
        ASSERT_TRUE(Window("Trade").IsActive());
    }
    void PickRow(const Object& panel, const std::string& title) {
        // Names are matched by part, and the first row that fits is pressed. Titles must therefore
        // be distinct enough among the rows on show.
        for (const Handle<Object>& row : Find(panel, "List/Viewport/Content").Children())
            if (row->Child("Name")->Get<TextGraphic>()->text.find(title) != std::string::npos) return Press(*row);          // it may be "Fine" by luck
        FAIL() << "no " << title;
    }
    Object& Service(const std::string& text) {
        const Object& services = Find(Window("Trade"), "Services");
        for (const Handle<Object>& row : Find(services, "Column/Viewport/Content").Children())
            if (Text(*row, "Text") == text) { Press(*row); break; }
        // Besides the column of services, the open panel is the one that belongs to the pressed
        // row. Its reference stays useful for later presses in the same window.
        for (const Handle<Object>& panel : services.Children()) if (panel->IsActive() && panel->name != "Column") return *panel;
        throw Missing(text);
    }
    // Makes a hidden copy of the template, named without its folder, and hands back its record so
    // that a test can alter the item later. The count is set before Receive, so the thing enters
    // the bags as a full stack.
    static Ref<ItemBase> Give(const std::string& path, int count = 1) {
        const Handle<Object> thing = Content::Template("Prefabs/Items/" + path)->Copy(Shown().Bags().combatItemsHolder);
        thing->name = path.substr(path.find('/') + 1);
        thing->SetActive(false);
        const Ref<ItemBase> item = Things::RecordOf(thing);
        item->numberInStack = count;
        Goods::Receive(thing);
        return item;
    }
};

TEST_F(Town, IsReachedOverTheEastRoad) {
    GoTo("outdoor_Zezivarod_Vale", {45, 9});
    ClickOn(Object::FindActive("To Dizaruz")->Position());
    stage.Frames(240);
    ASSERT_EQ(World::SceneName(), "town_Dizaruz_indoors");
    Look("town_gate");
    ClickOn(Object::FindActive("To the vale")->Position());
    stage.Frames(240);
    EXPECT_EQ(World::SceneName(), "outdoor_Zezivarod_Vale");
}

// Works one sword at the smith's, first into silver and then sharper. The dagger in between shows
// that a thing somebody wears is listed but cannot be worked.
TEST_F(Town, ForgesAndSharpens) {
    GoTo("town_Dizaruz_indoors", {2, 17});
    Party().goldCoins = 2000;
    const Ref<ItemBase> sword = Give("Weapon/long_sword_1-1");
    Give("Ingredient/silver_ore_1-1", 5);
    Give("Ingredient/elder_stone_1-1", 1);
    Deal("smith_1-1");
    Object& forge = Service("Forge Item");
    PickRow(forge, "Long Sword");
    Press(Find(forge, "Card/Silver"));
    Look("forge");
    EXPECT_NE(Text(forge, "Card/Offer").find("Afterwards"), std::string::npos) << Text(forge, "Card/Offer");
    EXPECT_EQ(sword->m_MaterialType, ItemBase::MaterialType::Iron) << "it only tells";
    ASSERT_TRUE(CanPress(forge, "Card/Work"));
    Press(Find(forge, "Card/Work"));
    EXPECT_EQ(sword->m_MaterialType, ItemBase::MaterialType::Silver);
    // Silver costs this sword 120 gold and 4 of the 5 ore, the same figures as the sword in the
    // table of ChargesForDifficulty.
    EXPECT_EQ(Party().goldCoins, 2000 - 120);
    EXPECT_EQ(Goods::Count("Silver Ore"), 1);
    EXPECT_FALSE(CanPress(forge, "Card/Work")) << "there is too little ore left";
    // The button is pressed although it is disabled, to make sure that no gold is taken.
    Press(Find(forge, "Card/Work"));
    EXPECT_EQ(Party().goldCoins, 2000 - 120);

    PickRow(forge, "Dagger");
    EXPECT_FALSE(CanPress(forge, "Card/Work"));
    EXPECT_NE(Text(forge, "Card/Offer").find("Take it off"), std::string::npos) << "somebody wears it: " << Text(forge, "Card/Offer");

    Object& stone = Service("Sharpen Weapon");
    PickRow(stone, "Long Sword");
    Look("sharpen");
    Press(Find(stone, "Card/Work"));
    // Sharpening adds its bonus as the last modifier. It takes 500 gold and the one elder stone.
    EXPECT_EQ(sword->itemAttributeModifiers.Last()->modMaxDamage, 1);
    EXPECT_EQ(Party().goldCoins, 2000 - 120 - 500);
    EXPECT_EQ(Goods::Count("Elder Stone"), 0);
    // Trade was opened from the dialogue, so both have to be closed before time runs again.
    Press(*Window("Trade").Child("Close"));
    Press(*Shown().dialogueBook->Child("Close"));
    EXPECT_EQ(Time::scale, 1);
}

TEST_F(Town, MovesEnchantments) {
    GoTo("town_Dizaruz_indoors", {-8, 18});
    // Builds an enchantment that gives strength; a fixed one cannot be stripped.
    const auto block = [](float strength, bool isFixed) {
        const Ref<ItemAttributeModifier> bonus = New<ItemAttributeModifier>();
        bonus->enchantment = true;
        bonus->cannotStrip = isFixed;
        bonus->modSTR = strength;
        return bonus;
    };
    const Ref<ItemBase> ring = Give("Ring/ring_1-1");
    // The plain modifier in front is no enchantment. Stripping takes the 10 and the 2 into the
    // pool, in that order, and leaves the plain one and the fixed 3, so two remain.
    ring->itemAttributeModifiers = {New<ItemAttributeModifier>(), block(2, false), block(3, true), block(10, false)};
    // The two stacks make 30 together, more than a single stack of 22 may hold, so the counts
    // below have to run across stacks.
    for (const int stack : {22, 8}) Give("Ingredient/manatite_1-1", stack)->stackMax = 22;
    Deal("enchanter_1-1");
    Object& desk = Service("Enchant Item");
    PickRow(desk, "Shepherd's Crook");
    Look("enchant_nothing");
    EXPECT_NE(Text(desk, "Card/Offer").find("strip an enchantment"), std::string::npos) << "it tells what is missing";
    PickRow(desk, "Ring");
    Press(Find(desk, "Card/Strip"));
    const List<Ref<ItemAttributeModifier>>& pool = Progress().strippedEnchants;
    ASSERT_EQ(pool.Count(), 2);
    EXPECT_EQ(pool[0]->modSTR, 10) << "the last comes first";
    EXPECT_EQ(ring->itemAttributeModifiers.Count(), 2);
    EXPECT_FALSE(CanPress(desk, "Card/Work")) << "none is chosen";
    // The first in the pool is the bonus of 10, which goes back onto the ring. The bonus of 2 is
    // left over and is thrown away below.
    Press(*Find(desk, "Card/Pool/List/Viewport/Content").Child(0));
    Look("enchant");
    ASSERT_TRUE(CanPress(desk, "Card/Work"));
    Press(Find(desk, "Card/Work"));
    EXPECT_EQ(Goods::Count("Manatite"), 30 - 10);
    EXPECT_EQ(ring->itemAttributeModifiers.Count(), 3);
    EXPECT_EQ(pool.Count(), 1);
    EXPECT_FALSE(CanPress(desk, "Card/Throw Away"));
    // "No" comes first: the second round still finds one enchantment in the pool, which shows that
    // the refusal kept it.
    for (const char* answer : {"No", "Yes"}) {
        Press(*Find(desk, "Card/Pool/List/Viewport/Content").Child(0));
        Press(Find(desk, "Card/Throw Away"));
        Look("enchantment_away");
        EXPECT_EQ(pool.Count(), 1) << "it asks first";
        Press(Find(desk, std::string("Question/") + answer));
    }
    EXPECT_EQ(pool.Count(), 0);
    const int worth = ring->value;
    Press(Find(desk, "Card/Amplify"));
    // Place 1 now holds the fixed bonus, which grows from 3 to 4; being fixed keeps it from being
    // stripped but not from being amplified. The 13 manatite match the 3 and the 10 that were on
    // the ring.
    EXPECT_EQ(ring->itemAttributeModifiers[1]->modSTR, 4);
    EXPECT_EQ(Goods::Count("Manatite"), 30 - 10 - 13);
    EXPECT_EQ(ring->value, worth) << "it would make gold out of nothing";
}

TEST_F(Town, TellsWhatThingsAre) {
    GoTo("town_Dizaruz_indoors", {-18, 18});
    const Ref<ItemBase> ring = Give("Ring/ring_1-1");
    ring->needsIdentification = true;
    // Far too hard for the party, so that the first try is sure to fail. The -600 further down
    // makes the second one sure to succeed.
    ring->identifyDifficulty = 500;
    Deal("Irikag_1-1");
    Object& table = Service("Identify Item");
    Press(Find(table, "Card/Work"));
    EXPECT_FALSE(ring->identified);
    // The first 15 characters are just "Difficulty: 530". More text follows while the penalty of
    // 30 lasts, whereas afterwards the whole label is compared.
    EXPECT_EQ(Text(table, "Card/Offer").substr(0, 15), "Difficulty: 530") << "it has become harder for a while";
    Look("identify");
    // Moving the play time on by 30 ends the penalty, and a few frames let the label follow.
    Clock().playTime += 30;
    stage.Frames(3);
    EXPECT_EQ(Text(table, "Card/Offer"), "Difficulty: 500") << "and no longer keeps its secret";
    ring->identifyDifficulty = -600;
    Press(Find(table, "Card/Work"));
    EXPECT_TRUE(ring->identified);
    EXPECT_EQ(Text(table, "Card/Name"), "Ring") << "the player sees what it is";

    Object& chisel = Service("Engrave Item");
    PickRow(chisel, "Ring");
    Press(Find(chisel, "Card/Work"));
    // Engraving asks for the text on a scroll of its own, and the name is taken over when OK is
    // pressed.
    ASSERT_TRUE(IsOn(Shown().inputScroll));
    Shown().inputScroll->Child("Field")->Get<InputField>()->SetText("Odvar's marble");
    Look("engrave");
    Press(*Shown().inputScroll->Child("OK"));
    EXPECT_EQ(ring->engravedName, "Odvar's marble");
    EXPECT_EQ(Text(chisel, "Card/Name"), "Odvar's marble");
}

TEST_F(Town, Trains) {
    GoTo("town_Dizaruz_indoors", {-28, 18});
    // The skill is looked up as "Brew", while the potter's list calls the service "Craft".
    SkillBase& skill = *Parser::GetSkillBase(Party().allCharacterStats[0]->skillsHolder->mySkills, "Brew");
    skill.doIHaveThisSkill = true;
    skill.skill_Lvl = 3;
    skill.skill_Progress = 30;
    Party().goldCoins = 20;
    Deal("potter_1-1");
    Object& lesson = Service("Craft");
    Look("training");
    // The "<" of the closing tag is part of the match, so that 6 is not mistaken for the start of
    // a longer number.
    EXPECT_NE(Text(lesson, "Facts").find("Points to Next Level: <color=#FFA000>6<"), std::string::npos) << Text(lesson, "Facts");
    Press(*lesson.Child("Train"));
    // The lesson cost 15 at level 3 and raised the progress by 10. At level 4 the price is 20,
    // more than the 5 coins left, so it turns red and the button is disabled.
    EXPECT_EQ(Party().goldCoins, 5);
    EXPECT_EQ(skill.skill_Progress, 40);
    EXPECT_EQ(skill.skill_Lvl, 4);
    EXPECT_EQ(Text(lesson, "Price"), "<color=#FF0000>Cost: 20 </color>");
    EXPECT_FALSE(CanPress(lesson, "Train"));

    // Another hero is chosen and the window closed and opened again. The frame must then sit on
    // the slot of whoever the window now shows.
    Press(*Shown().ui_playerSlots[1]);
    Press(*Window("Trade").Child("Close"));
    Press(*Shown().dialogueBook->Child("Trade"));
    Service("Craft");
    Look("training_again");
    ASSERT_TRUE(Shown().characterHighlighter);
    EXPECT_EQ(Shown().characterHighlighter->Position(), Shown().ui_playerSlots[Party().allCharacterStats.IndexOf(Shown().characterStats)]->Position()) << "the frame is around the pupil";
}

TEST_F(Town, TellsWhatABedCosts) {
    GoTo("town_Dizaruz_indoors", {3, 2});
    Progress().campEnabled = true;
    Shown().ToggleButtonLineup();
    stage.Frames(3);
    // One coin short of the 40 the room costs, so the press brings up the price and not the bed.
    Party().goldCoins = 39;
    // The third button of the line-up is the bed; the line-up is toggled after camping is enabled,
    // and it needs a few frames.
    const Object& bed = *Shown().buttonLineUp[2];
    InputEvents::MovePointer(bed.Position());
    stage.Frames(100);
    EXPECT_EQ(Tracker::ST->floatingText->text, "A room for 40 gold, however long you stay");
    Press(bed);
    Look("no_gold_for_a_bed");
    EXPECT_TRUE(IsSaid("Price: 40"));
}

TEST_F(Town, MovesPointsBeforeTheMirror) {
    GoTo("town_Dizaruz_indoors", {3, 2});
    EntityStats& hero = *Party().allCharacterStats[0];
    hero.STR = 14;
    hero.AGI = 10;
    // One coin short of the 1500 that a change costs. Accept can be pressed at first all the same,
    // because nothing has been changed yet.
    Party().goldCoins = 1499;
    ClickOn(Vec2(Object::FindActive("Mirror")->Position()) + Vec2(0, 0.5f));
    Object& mirror = Window("Mirror");
    ASSERT_TRUE(mirror.IsActive());
    EXPECT_EQ(Time::scale, 0);
    EXPECT_TRUE(CanPress(mirror, "Accept"));
    Press(Find(mirror, "STR/Less"));
    EXPECT_FALSE(CanPress(mirror, "Accept")) << "points are left";
    Press(Find(mirror, "AGI/More"));
    Press(Find(mirror, "AGI/More"));
    // One point of STR taken from 14 pays for two steps of AGI from 10. The third press finds no
    // points left and does nothing, so the value stays at 12.
    Press(Find(mirror, "AGI/More"));
    Look("mirror");
    EXPECT_EQ(Text(mirror, "AGI/Value"), "12");
    EXPECT_FALSE(CanPress(mirror, "Accept")) << "a coin is missing";
    // Choosing a hero drops the unsaved changes, so the steps are made again before accepting.
    Press(*Shown().ui_playerSlots[0]);
    EXPECT_EQ(Text(mirror, "STR/Value"), "14") << "begun anew";
    Party().goldCoins = 1500;
    Press(Find(mirror, "STR/Less"));
    Press(Find(mirror, "AGI/More"));
    Press(Find(mirror, "AGI/More"));
    Press(*mirror.Child("Accept"));
    EXPECT_EQ(hero.STR, 13);
    EXPECT_EQ(hero.AGI, 12);
    EXPECT_EQ(Party().goldCoins, 0);
    EXPECT_TRUE(Progress().usedRespecc);
    EXPECT_EQ(Time::scale, 1);
    ClickOn(Vec2(Object::FindActive("Mirror")->Position()) + Vec2(0, 0.5f));
    Press(*Shown().ui_playerSlots[1]);
    // Accepting without a change closes the mirror for the second hero too. He must still be there
    // 200 frames later.
    Press(*mirror.Child("Accept"));
    stage.Frames(200);
    EXPECT_TRUE(Party().partyMembers[1]->IsActive()) << "only its glow goes";
}

TEST_F(Town, AsksBeforeItSellsMany) {
    GoTo("town_Dizaruz_indoors", {2, 17});
    Deal("smith_1-1");
    ShopBase& shop = *Object::FindActive("smith_1-1")->Get<ShopController>()->shopBase;
    // This shop takes weapons and refuses iron. Together the two limits decide which of the marked
    // things a sale in bulk may include.
    shop.typeLimitationAcception = {"Weapon"};
    shop.itemsThatWillNotBeBought = {"Iron"};
    // What the party carries from the start is locked, so the bulk sales below can touch nothing
    // but the things given here.
    for (int i = 0; i < Party().inventoryItems.Count(); ++i) Party().inventoryItems[i]->sellLock = true;
    const Ref<ItemBase> sword = Give("Weapon/long_sword_1-1"), staff = Give("Weapon/staff_1-1"), bread = Give("Food/cheese_1-1", 2);
    const Ref<ItemBase> torch = Give("Weapon/torch_1-1"), heirloom = Give("Weapon/spear_1-1");
    heirloom->unique = true;
    for (const Ref<ItemBase>& item : {sword, staff, bread}) item->markedForSale = true;
    Press(*Window("Trade").Child("Sell"));
    Look("sell_list");
    Press(Find(Window("Trade"), "Card/Own/Many"));
    Object& many = Find(Window("Trade"), "Many");
    Look("sell_many");
    const int gold = Party().goldCoins;
    Press(*many.Child("Marked"));
    Look("sell_question");
    EXPECT_EQ(Party().goldCoins, gold) << "it only asks";
    EXPECT_NE(Text(many, "Question/Text").find("Staff"), std::string::npos) << "and names the things";
    Press(Find(many, "Question/Yes"));
    EXPECT_GT(Party().goldCoins, gold);
    // Of the three marked things the staff goes. The food is not of a type the shop takes, and the
    // sword is iron.
    EXPECT_TRUE(shop.myShopItems.Contains(staff));
    EXPECT_TRUE(Party().inventoryItems.Contains(bread));
    // With this switched on, types the shop does not want are included as well, so the food goes
    // now. The refusal of iron still holds.
    Press(*many.Child("Unwanted"));
    Press(*many.Child("Marked"));
    Look("sell_half");
    Press(Find(many, "Question/Yes"));
    EXPECT_TRUE(shop.myShopItems.Contains(bread));
    EXPECT_TRUE(Party().inventoryItems.Contains(sword)) << "iron is refused in bulk";
    // Neither the torch nor the unique spear was marked, and selling everything wearable passes
    // them over too.
    Press(*many.Child("Wearable"));
    Press(Find(many, "Question/Yes"));
    for (const Ref<ItemBase>& item : {torch, heirloom}) EXPECT_TRUE(Party().inventoryItems.Contains(item)) << item->identifiedName << " is sold on its own";
}

TEST_F(Town, BrewsAtOdvarsKettle) {
    // The satchel is emptied so that the counts rest on what is given here: four herbs and two
    // apples, enough for exactly two brews.
    EmptySatchel();
    GoTo("outdoor_Zezivarod_Vale", {33, 3});
    // The potion's name is read from its template, so the test does not depend on how the potion
    // is called.
    const std::string potion = Things::RecordOf(Content::Template("Prefabs/Items/Potion/healing_1-1"))->identifiedName;
    const auto count = [&] { return std::array{Goods::Count("Healing Herb"), Goods::Count("Apple"), Goods::Count(potion)}; };
    Give("Ingredient/herb_1-1", 4);
    Give("Food/apple_1-1", 2);
    const auto before = count();
    // Saves the game while the ingredients are still whole; F9 at the end comes back to this
    // moment.
    Tap(KeyCode::F5);
    ClickOn(Object::FindActive("Kettle")->Position());
    Object& kettle = Window("Kettle");
    ASSERT_TRUE(kettle.IsActive());
    EXPECT_EQ(Time::scale, 0);
    for (const char* name : {"Healing Herb", "Healing Herb", "Apple"}) PickRow(kettle, name);
    Look("kettle");
    // Closing without brewing gives back what was put into the kettle, so all three counts are as
    // before.
    Press(*kettle.Child("Close"));
    EXPECT_EQ(count(), before) << "who walks away has lost nothing";

    ClickOn(Object::FindActive("Kettle")->Position());
    for (const char* name : {"Healing Herb", "Healing Herb", "Apple"}) PickRow(kettle, name);
    Press(Find(kettle, "Card/Brew"));
    Look("kettle_learned");
    ASSERT_TRUE(Shown().alertController->alertOpen) << "a recipe was learned";
    // The notice of the learned recipe has to be clicked away before the kettle can be used again.
    Shown().alertController->ClickCycle();
    const Object& recipes = *Shown().recipeUIElements[0];
    Press(Find(kettle, "Card/Recipes"));
    Look("kettle_recipe");
    // Fill puts the recipe's two herbs and one apple into the kettle and closes the book of
    // recipes by itself.
    Press(Find(recipes, "Page/Card/Fill"));
    EXPECT_FALSE(recipes.IsActive());
    Look("kettle_filled");
    Press(Find(kettle, "Card/Brew"));
    Press(Find(kettle, "Card/Recipes"));
    // The second brew used up the last herbs and apples, so there is nothing left to fill the
    // kettle with.
    EXPECT_FALSE(CanPress(recipes, "Page/Card/Fill")) << "a thing serves only once";
    Press(*recipes.Child("Close"));
    Press(*kettle.Child("Close"));
    EXPECT_EQ(Goods::Count("Healing Herb"), before[0] - 4);
    EXPECT_EQ(Goods::Count("Apple"), before[1] - 2);
    EXPECT_EQ(Goods::Count(potion), before[2] + 2);
    EXPECT_EQ(Time::scale, 1);
    EXPECT_TRUE(Variables().myRecipes[0]->hasMade);

    Give("Food/apple_1-1", 3);
    ClickOn(Object::FindActive("Kettle")->Position());
    ASSERT_TRUE(kettle.IsActive());
    for (int i = 0; i < 3; ++i) PickRow(kettle, "Apple");
    Press(Find(kettle, "Card/Brew"));
    Look("kettle_nothing");
    EXPECT_EQ(Text(kettle, "Card/Name"), "Nothing came of it");
    // Loads the save of F5 while the kettle is open. The window must close, and both the brewed
    // potions and the three later apples are gone again.
    Tap(KeyCode::F9);
    EXPECT_FALSE(kettle.IsActive()) << "it ends with the game that is left";
    EXPECT_EQ(count(), before);
}

TEST_F(Town, TurnsNoPagesOfTheBagsWhileTrading) {
    GoTo("town_Dizaruz_indoors", {2, 17});
    Press(*Shown().ui_playerSlots[0]);
    // The pointer is left over a bag slot when the wheel turns, so that the bags are the last
    // thing the wheel was used on before they are put away.
    InputEvents::MovePointer(Shown().Bags().ItemInvSlot[4]->Position());
    InputEvents::TurnWheel(1);                          // the wheel was last used over the bags
    stage.Frames(3);
    Press(*Shown().ui_playerSlots[0]);
    Deal("smith_1-1");
    InputEvents::TurnWheel(-1);
    stage.Frames(3);
    // A turned page would have moved the first item shown away from 0.
    EXPECT_EQ(Party().itemStartNum, 0);
}

TEST_F(Town, CallsKeepersByTheirSigns) {
    GoTo("town_Dizaruz_indoors", {-25, 12});
    const Object& sign = *Shown().shopTab;
    EXPECT_FALSE(sign.IsActive());
    ClickOn({-28, 13});
    stage.Frames(120);
    ASSERT_TRUE(sign.IsActive());
    // Although the sign can be clicked, it is not a place for the keyboard or pad to settle on,
    // since that would keep the party from walking.
    EXPECT_FALSE(Navigation::Place()) << "keys and pads walk on";
    Press(sign);
    EXPECT_TRUE(Window("Trade").IsActive());
    // Pressing the sign stands in for walking up and talking, so the keeper must have been made
    // the current talker as well.
    EXPECT_EQ(Shown().currentTalker->name, "potter_1-1");
    Press(*Window("Trade").Child("Close"));
    Press(*Shown().dialogueBook->Child("Close"));
    ClickOn({-21, 12});
    stage.Frames(240);
    EXPECT_FALSE(sign.IsActive()) << "it goes up again";
}

TEST_F(Town, SellsWhatCanBeLearned) {
    GoTo("town_Dizaruz_indoors", {-28, 18});
    Party().goldCoins = 100;
    // With talking switched off there is no dialogue to go through, so a single click has to open
    // the trade window.
    Object::FindActive("potter_1-1")->Get<EntityController>()->noTalking = true;
    ClickOn(Object::FindActive("potter_1-1")->Position());
    stage.Frames(240);
    Object& trade = Window("Trade");
    ASSERT_TRUE(trade.IsActive()) << "who does not talk trades at once";
    Press(*trade.Child("Buy"));
    PickRow(trade, "Potion Recipe");
    Look("recipe");
    EXPECT_FALSE(Text(trade, "Card/Story/Viewport/Content/Text").empty()) << "it says of what";
    Press(Find(trade, "Card/Trade"));
    EXPECT_LT(Party().goldCoins, 100);
    // A bought recipe is learned on the spot. It joins the known recipes and never lies in the
    // bags.
    ASSERT_EQ(Variables().myRecipes.Count(), 1);
    EXPECT_EQ(Goods::Count("Potion Recipe"), 0);
    Shown().alertController->ClickCycle();
    Press(*trade.Child("Close"));
    // No dialogue waits behind this window, so closing it ends the talk and lets time run again.
    EXPECT_FALSE(Shown().talking);
    EXPECT_EQ(Time::scale, 1);
}

TEST_F(Town, SuggestsAStayAtTheInn) {
    GoTo("town_Dizaruz_indoors", {-12, 1});
    Party().goldCoins = 50;
    TalkTo(*Object::FindActive("butcher_1-1"));
    // The word is found by its label here and by its object name further down; both are "bed".
    for (const Handle<Object>& word : Find(*Shown().dialogueBook, "Talk/Words").Children())
        if (Text(*word, "Text") == "bed") { Press(*word); break; }
    stage.Frames(10);
    Look("inn");
    ASSERT_TRUE(Shown().alertController->alertOpen);
    EXPECT_FALSE(Shown().talking);
    EXPECT_EQ(Shown().alertController->displayTitleText->text, "Price: 40");
    // Declining costs nothing and lets time run on.
    Press(Shown().alertController->noButton->object);
    EXPECT_EQ(Party().goldCoins, 50);
    EXPECT_EQ(Time::scale, 1);

    // The first button lights the torch. The stay must bring it back to this state, so it is
    // switched on beforehand.
    Press(*Shown().buttonLineUp[0]);
    const ToggleLight& camp = *Tracker::ST->toggleLight;
    ASSERT_TRUE(camp.torchStatus);
    TalkTo(*Object::FindActive("butcher_1-1"));
    Press(Find(*Shown().dialogueBook, "Talk/Words/bed"));
    stage.Frames(10);
    Press(Shown().alertController->yesButton->object);
    stage.Frames(400);
    const Object& resting = *Shown().campingUIElements[0]->Child(0);
    // At an inn the usual choice of hours is hidden, and days are chosen instead.
    EXPECT_FALSE(resting.Child("Hours")->IsActive());
    Press(Find(resting, "Inn/More Days"));
    Press(Find(resting, "Inn/Stay"));
    stage.Frames(400);
    Look("inn_town");
    // One more day was added, yet the stay costs 40 as the hint promises: 50 - 40 = 10.
    EXPECT_EQ(Party().goldCoins, 10);
    Press(Find(resting, "Inn/Leave"));
    stage.Frames(200);
    EXPECT_FALSE(camp.camping);
    EXPECT_TRUE(camp.torchStatus) << "as it was";
    // The heroes must be back on the layer they are drawn on when walking about.
    EXPECT_EQ(Party().allCharacterControllers[1]->mySpriteRenderer->sortingLayer, "Characters");
}

// From anywhere in town: the bed is a button.
TEST_F(Town, LeavesItsSignsBehindWhenThePartyGoesToBed) {
    GoTo("town_Dizaruz_indoors", {2, 13});
    Party().goldCoins = 50;
    // The party has to start beside a keeper whose sign is up, otherwise the check at the end
    // would prove nothing.
    ASSERT_TRUE(Shown().shopTabActive);
    Press(*Shown().buttonLineUp[2]);
    // Waits for the fade to begin, for 60 frames at most. The next loop then runs as long as the
    // fade is on the screen.
    for (int i = 0; i < 60 && !Tracker::ST->screenFade->object.IsActiveInScene(); ++i) stage.Frames();
    for (int i = 0; i < 60 && Tracker::ST->screenFade->object.IsActiveInScene(); ++i) {
        stage.Frames(10);
        // Clicks a companion again and again during the fade. No talk may begin while the screen
        // is still partly dark.
        ClickOn(Party().partyMembers[2]->Position());
        ASSERT_FALSE(Shown().talking && Tracker::ST->screenFade->currentAlpha > 0) << "before a dark room";
    }
    ClickOn(Party().partyMembers[2]->Position());
    EXPECT_TRUE(Shown().talking);
    EXPECT_FALSE(Shown().shopTabActive);
}

TEST_F(Town, KeepsFriendsInItsHall) {
    // Gathers where every body of that name stands among the scene's heroes. The list is empty
    // when he is not there, and longer than one if he were doubled.
    const auto bodies = [] {
        std::vector<Vec2> places;
        for (const Handle<Object>& hero : Scene().containerDataHandler->heroContainerTransform->Children()) if (hero->name == "Rezuzov") places.push_back(hero->Position());
        return places;
    };
    GoTo("outdoor_Zezivarod_Vale", {17, 18});
    ClickOn({13, 18});
    stage.Frames(240);
    GoTo("town_Dizaruz_indoors", {-28, 9});
    TalkTo(*Scene().containerDataHandler->heroContainerTransform->Child("Rezuzov"));
    Press(*Shown().dialogueBook->Child("Invite"));
    stage.Frames(30);
    ASSERT_TRUE(IsOn(Shown().inputScroll));
    // The invitation brings up a scroll, which is confirmed as it stands before he joins.
    Press(*Shown().inputScroll->Child("OK"));
    stage.Frames(30);
    if (Shown().alertController->alertOpen) Shown().alertController->ClickCycle();
    ASSERT_EQ(Party().partyMembers.Count(), 4);
    EXPECT_TRUE(bodies().empty());

    // Entering the hall again must not place a second Rezuzov there while he is travelling with
    // the party.
    GoTo("town_Dizaruz_indoors", {-26, 3});
    EXPECT_TRUE(bodies().empty());
    // The portrait is pressed, then the button on it, and then the question is confirmed. Only
    // then does he leave the party, and his body appears in the hall.
    Press(*Shown().ui_playerSlots[3]);
    Press(*Shown().ui_playerSlots[3]->Child(0));
    Press(*Shown().dismissController->object.Child("Yes"));
    ASSERT_EQ(Party().partyMembers.Count(), 3);
    EXPECT_EQ(bodies().size(), 1u);
    GoTo("outdoor_Zezivarod_Vale", {37, 11});
    EXPECT_TRUE(bodies().empty()) << "nobody waits in two places";
    GoTo("town_Dizaruz_indoors", {-26, 2});
    // After coming back he stands at a place of his own, and just once, not where the party let
    // him go.
    EXPECT_EQ(bodies(), std::vector{Vec2(-27, 0)});
}

TEST(Forge, ChargesForDifficulty) {
    // The fields up to metal describe the item, the smith's skill and the chosen metal; ore and
    // gold are the expected price.
    struct Case { const char* what; ItemBase::ItemType type; int rating, boost, tier; float strength, craft; int metal, ore, gold; };
    // The first two cases differ in craft alone: 5 points bring the gold from 810 down to 270,
    // while the ore stays at 5. In the last one even a craft of 30 leaves a price of 120.
    for (const Case& c : {
        Case{"armour with corundum",           ItemBase::ItemType::Armor,  7, 2, 3, 2, 0,  2, 5, 810},
        Case{"a good hand makes it cheaper",   ItemBase::ItemType::Armor,  7, 2, 3, 2, 5,  2, 5, 270},
        Case{"silver heeds no earlier boosts", ItemBase::ItemType::Armor,  7, 2, 1, 0, 0,  1, 4, 60},
        Case{"a sword, and never for nothing", ItemBase::ItemType::Weapon, 0, 0, 2, 0, 30, 1, 4, 120},
    }) {
        // Names the case in the message of any failure inside this round.
        SCOPED_TRACE(c.what);
        ItemBase item;
        item.m_ItemType = c.type;
        item.armorRating = c.rating;
        item.armorBoost = c.boost;
        item.itemTier = c.tier;
        item.strReqMod = c.strength;
        const ForgeController::Cost cost = ForgeController::CostOf(item, c.metal, c.craft);
        EXPECT_EQ(cost.ore, c.ore);
        EXPECT_EQ(cost.gold, c.gold);
    }
}

TEST(Forge, PraisesOnlyWhatHasGrown) {
    ItemBase item;
    // Base hands back a reference into the item, so the changes below are seen by MayImprove.
    ItemAttributeModifier& base = Crafting::Base(item);
    // The draws are used up by a call and are queued afresh each time. Both calls have the same
    // luck, so the difference lies in the item alone.
    const auto beLucky = [&] { Random::Next({0, 10}); Crafting::MayImprove(item, 0); };
    beLucky();
    EXPECT_FALSE(base.superior) << "there is nothing to it";
    // Now there is a value that can grow. With the same draws it rises above 1, and the item earns
    // its praise.
    base.modDefense = 1;
    beLucky();
    EXPECT_TRUE(base.superior);
    EXPECT_GT(base.modDefense, 1);
}

}
