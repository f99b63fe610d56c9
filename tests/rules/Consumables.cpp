/*
 * Checks what a consumed item does, from healing and cures to permanent gains, timed tonics and
 * the thing left in its place. A test fills the item's bonus blocks through Bonuses, and Consume
 * then writes the action's name into onConsume and has an ItemUseController carry it out for Kara.
 * Results are read from the heroes, from the effects hanging on them and from the inventory.
 * Suffer gives a hero an effect beforehand, for the actions that take effects away.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "core/SkillsHolder.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemUseController.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Game.h"
#include "ui/Bag.h"

// Two heroes and something to drink.
struct Tavern : Game {
    // Members are built in the order they stand here, so the three services exist before AddHero
    // makes the heroes.
    BuffController& buffs = Serve(tracker.buffController);
    ToggleLight& torch = Serve(tracker.toggleLight);
    DayNightController& clock = Serve(tracker.dayNightController);
    EntityStats &kara = AddHero("Kara"), &brom = AddHero("Brom");
    Ref<ItemBase> item = New<ItemBase>();

    Tavern() {
        Need(tracker.playerController).myEntityController = kara.entityController;
        for (EntityStats* hero : {&kara, &brom}) {
            SkillsHolder& mind = *hero->object.Add<SkillsHolder>();
            hero->skillsHolder = mind;
            mind.mySkills = hero->heroBase->mySkills;
            hero->modItemMultiplier = 1;
            hero->hitPoints = hero->totalHitPoints = 10;
            hero->totalMaxHP = hero->totalMaxMP = 100;
            ui.ui_playerSlots.Add(Object::Make("slot"));
            CombatController& body = *hero->entityController->combatController;
            body.mySpriteRenderer = hero->object.Add<SpriteRenderer>();
            body.buffHolder = Object::Make("buffs", hero->object);
            body.buffLocations = {{0, 1}, {0.25f, 1}, {0.5f, 1}};
        }
    }

    // Adds a new block on each call, so calling it twice gives the item two blocks and not two
    // numbers in one.
    ItemAttributeModifier& Bonuses() {
        item->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
        return *item->itemAttributeModifiers.Last();
    }
    ItemUseController& Consume(const std::string& action) {
        item->onConsume = action;
        ItemUseController& use = Add<ItemUseController>("invoker");
        use.InvokeItemUse(item, kara);
        return use;
    }
    // The title has to be set before Initiate, since of two effects with one title only one stays.
    StatChange& Suffer(EntityStats& hero, const std::string& title, float rooted = 0) {
        StatChange& change = *hero.object.Add<StatChange>();
        change.SB->statChangeTitle = title;
        change.SB->rooted = rooted;
        change.SB->permanent = true;
        change.Initiate();
        return change;
    }
};

TEST(Consumables, Heal) {
    struct Case { const char* when; float life, mana, multiplier; float healed, energized; };
    // Kara starts with 10 life. 25 times 1.5 is 37.5 and 37 is expected, so the product is not
    // simply rounded to the even number, which would give 38. In the second case 2.5 becomes 2 and
    // 3.5 becomes 4.
    for (const Case& c : {
        Case{"for one who knows how to drink", 25,   0,    1.5f, 37, 0},
        Case{"halves go to the even",          2.5f, 3.5f, 1,    2,  4},
    }) {
        SCOPED_TRACE(c.when);
        Tavern game;
        game.kara.modItemMultiplier = c.multiplier;
        ItemAttributeModifier& bonuses = game.Bonuses();
        bonuses.modHitPoints = c.life;
        bonuses.modManaPoints = c.mana;
        const Handle<Object> invoker = game.Consume("HealCharacters").object;
        EXPECT_EQ(game.kara.hitPoints, 10 + c.healed);
        EXPECT_EQ(game.kara.manaPoints, c.energized);
        EXPECT_EQ(game.brom.hitPoints, 10);
        // The invoker outlives the use itself: it is still there after one short frame and gone
        // after two longer ones.
        game.Frames(1, 0.05f);
        EXPECT_TRUE(invoker);
        game.Frames(2, 0.1f);
        EXPECT_FALSE(invoker);
    }
}

TEST(Consumables, HealEveryoneAlikeAndEndAllPoison) {
    Tavern game;
    game.item->allCharacters = true;
    game.Bonuses().modHitPoints = 10;
    game.Suffer(game.brom, "Poisoned");
    game.Suffer(game.brom, "Slow");
    game.brom.statChange[0]->SB->statChangeTitle = "Held";          // so that two poisons may stand side by side
    game.Suffer(game.brom, "Poisoned");
    game.brom.statChange[0]->SB->statChangeTitle = "Poisoned";
    // Brom now has two poisons and Slow. One use must remove both poisons, so stopping at the
    // first match would fail here.
    game.Consume("HealAndCureCharacters");
    EXPECT_EQ(game.kara.hitPoints, 20);
    EXPECT_EQ(game.brom.hitPoints, 20);
    ASSERT_EQ(game.brom.statChange.Count(), 1);
    EXPECT_EQ(game.brom.statChange[0]->SB->statChangeTitle, "Slow");
}

TEST(Consumables, FreeTheBound) {
    Tavern game;
    for (const char* title : {"Silence", "Constricted", "Slow"}) game.Suffer(game.kara, title);
    // The only effect here with a rooted value; it must go just like Silence and Constricted.
    game.Suffer(game.kara, "Grasp", 1);
    CombatController& body = *game.kara.entityController->combatController;
    game.kara.movementRate = 3.5f;
    body.moveLimit = 0;
    game.Consume("UnrootAndUnsilence");
    ASSERT_EQ(game.kara.statChange.Count(), 1);
    EXPECT_EQ(game.kara.statChange[0]->SB->statChangeTitle, "Slow");
    EXPECT_EQ(body.moveLimit, 0);

    CombatCycler& battle = game.Add<CombatCycler>("battle");
    battle.combatAbilities = game.Add<CombatAbilities>();
    battle.availableMoves.Add({1, 1});
    game.scene.combatCycler = battle;
    game.Consume("UnrootAndUnsilence");
    // The movement rate of 3.5 gives 3 whole steps, and the list of moves from before is emptied.
    // Without a battle, as above, the limit is left alone.
    EXPECT_EQ(body.moveLimit, 3);
    EXPECT_TRUE(battle.availableMoves.IsEmpty());
}

TEST(Consumables, ElixirsChangeOneHeroForGood) {
    Tavern game;
    // Even with allCharacters set, Brom must gain nothing.
    game.item->allCharacters = true;
    game.Bonuses().modSTR = 1;
    game.Bonuses().modSPD = 2;
    game.Consume("PermanentStatGain");
    EXPECT_EQ(game.kara.enhancedSTR, 1);
    EXPECT_EQ(game.kara.enhancedSPD, 2);
    EXPECT_EQ(game.brom.enhancedSTR, 0);
}

TEST(Consumables, TonicsLastAsLongAsOneKnowsHowToBrew) {
    struct Case { const char* when; float brew, amount, multiplier, timer, strength; const char* look; };
    // Strength 3 times 1.5 is 4.5 and goes to the even 4. A negative amount gets the debuff look,
    // and the huge skill level shows the timer held at 9999.
    for (const Case& c : {
        Case{"a bad brewer", 1,    -2, 1,    10,   -2, "debuff_effect_1-1"},
        Case{"a good one",   3,    3,  1.5f, 15,   4,  "buff_effect_1-1"},
        Case{"the best",     5000, 3,  1,    9999, 3,  "buff_effect_1-1"},
    }) {
        SCOPED_TRACE(c.when);
        Tavern game;
        SkillBase& brew = *game.kara.skillsHolder->mySkills[14];
        brew.skill_Lvl = c.brew;
        brew.helperStats = {"totalMND"};
        game.kara.totalMND = 10;
        game.kara.modItemMultiplier = c.multiplier;
        ItemAttributeModifier& bonuses = game.Bonuses();
        // The two lists run side by side: a name at one index, its amount at the same index in the
        // other. The effect's title is the name without its first three letters, so modSTR gives
        // STR.
        bonuses.attributesModifiedSoFar.Add("modSTR");
        bonuses.attributeValuesModifiedSoFar.Add(c.amount);
        game.Consume("ApplyStatChangeToCurrentCharacter");
        ASSERT_EQ(game.kara.statChangeBase.Count(), 1);
        const StatChangeBase& change = *game.kara.statChangeBase[0];
        EXPECT_EQ(change.statChangeTitle, "STR");
        EXPECT_EQ(change.modSTR, c.strength);
        EXPECT_EQ(change.statTimer, c.timer);
        EXPECT_EQ(change.statModType, c.look);
        EXPECT_EQ(game.variables.globalStatChangesList.Count(), 1);
        const Handle<SpriteRenderer> sign = game.kara.statChange[0]->icons[0];
        EXPECT_EQ(sign->object.LocalPosition(), Vec3(0, 1));
        EXPECT_TRUE(sign->sprite);
        if (c.timer > 100) continue;
        // Counts to one tick short of the end: with a timer of 10, nine ticks leave the effect in
        // place and the tenth removes it.
        for (int tick = 1; tick < int(c.timer); ++tick) game.kara.statChange[0]->CycleDown();
        EXPECT_EQ(game.kara.statChange.Count(), 1);
        game.kara.statChange[0]->CycleDown();
        EXPECT_TRUE(game.kara.statChange.IsEmpty());
        game.Frames();
        EXPECT_FALSE(sign);
    }
}

TEST(Consumables, TheStrongerTonicStays) {
    Tavern game;
    for (const float amount : {3.f, 1.f}) {
        // A new item for each round, because Bonuses appends a block and the amount of 3 would
        // still be on the old item in the second round.
        game.item = New<ItemBase>();
        ItemAttributeModifier& bonuses = game.Bonuses();
        bonuses.attributesModifiedSoFar.Add("modSTR");
        bonuses.attributeValuesModifiedSoFar.Add(amount);
        game.Consume("ApplyStatChangeToCurrentCharacter");
    }
    game.Frames();
    ASSERT_EQ(game.kara.statChange.Count(), 1);
    EXPECT_EQ(game.kara.statChange[0]->SB->modSTR, 3);
    EXPECT_EQ(game.variables.globalStatChangesList.Count(), 1);
}

TEST(Consumables, AnEmptyBucketRemains) {
    Tavern game;
    game.party.inventoryHolder = Object::Make("inventory");
    game.ui.Bags().combatItemsHolder = Object::Make("on the way");
    // Slot 0 holds a sword and slots 1 to 5 are blank, so the bucket belongs in slot 1. The
    // holder's children, inventoryItems and inventoryItemsSB share one index and are filled
    // together.
    for (int i = 0; i < 6; ++i) {
        Object::Make(i == 0 ? "sword_1-1" : "blank_item", game.party.inventoryHolder)->Add<ItemHolder>()->itemBase = New<ItemBase>();
        game.party.inventoryItems.Add(game.party.inventoryHolder->Child(i)->Get<ItemHolder>()->itemBase);
        game.party.inventoryItems[i]->prefabName = game.party.inventoryHolder->Child(i)->name;
        game.party.inventoryItemsSB.Add(nullptr);
    }
    game.item->itemToReplace = "Special/bucket_1-1";
    game.Consume("HealCharacters");
    EXPECT_EQ(game.party.inventoryHolder->Child(1)->name, "bucket_1-1");
    EXPECT_EQ(game.party.inventoryItems[1]->prefabName, "bucket_1-1");
    game.Frames(10, 0.1f);
    // Still six: the bucket took the place of a blank and was not added behind it.
    EXPECT_EQ(game.party.inventoryHolder->ChildCount(), 6);
}
