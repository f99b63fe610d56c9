/*
 * Checks chests, plants and carried satchels: how they are filled from texts, found again, opened,
 * drawn and grown back. Put builds a container, wakes it and lets frames pass, after which its
 * things exist twice, as objects in itemsInContainer and as records in stashBase. The objects go
 * when the container is destroyed, while the record stays and is found by the next one built.
 * Chance is steered by Random::Next or seeded, so the draws can be repeated.
 */
#include "core/SceneBase.h"
#include "platform/Random.h"
#include "rules/NecklaceSprites.h"
#include "rules/RingSprites.h"
#include "rules/StashSprites.h"
#include "tests/Game.h"
#include "ui/MapController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

namespace {

// A scene in which the leader stands at (0, 0), and the game's own things to fill its containers.
struct Containers : testing::Test {
    Game game;
    // The hero must be there before the leader is made. The comma gets both done in this order
    // within one initializer, and game is declared above because it has to exist first.
    PlayerController& leader = (game.AddHero("Kara"), game.AddLeader());

    Containers() {
        // The template carries the tables from which items, metals and attributes are drawn.
        // Without them the texts could not be turned into things.
        const Handle<Object> tables = Content::Template("Prefabs/Game/items");
        const GameVariables& items = *tables->Get<GameVariables>();
        game.variables.listOfDirectories = items.listOfDirectories;
        game.variables.itemAttributes = items.itemAttributes;
        game.variables.attributeNames = items.attributeNames;
        game.variables.randomMetals = items.randomMetals;
        game.tracker.ringSprites = tables->Get<RingSprites>();
        game.tracker.necklaceSprites = tables->Get<NecklaceSprites>();
        game.tracker.stashSprites = tables->Get<StashSprites>();
        game.scene.thisScene = New<SceneBase>();
        // Chests do not open while this is set, so it is cleared for the tests that click.
        game.scene.withinFirstHalfSecond = false;
        Random::Seed(1);
    }
    // The object is switched off while it is put together, so that the chest wakes with its texts
    // and fields in place. What `fill` changes is therefore seen at waking, and changing it
    // afterwards may be too late.
    StashController& Put(const List<std::string>& texts, const std::function<void(StashController&)>& fill = {}) {
        const Handle<Object> thing = Object::Make("chest");
        thing->SetActive(false);
        thing->Add<SpriteRenderer>();
        thing->Add<BoxCollider>();
        StashController& chest = *thing->Add<StashController>();
        chest.itemContainer = Object::Make("things", thing);
        // A List shares its contents when it is passed on, so the chest gets a copy and cannot
        // change the list of the test.
        chest.genericItems = texts.Copy();
        if (fill) fill(chest);
        thing->SetActive(true);
        game.Frames();
        return chest;
    }
    // Gives the names of the things in order, separated by blanks. On the way it checks that
    // objects and records match one to one, which must hold after each change.
    static std::string Inside(const StashController& chest) {
        std::string names;
        EXPECT_EQ(chest.itemsInContainer.Count(), chest.stashBase->myItems.Count());
        for (int i = 0; i < chest.itemsInContainer.Count(); ++i) {
            EXPECT_EQ(chest.itemsInContainer[i]->Get<ItemHolder>()->itemBase, chest.stashBase->myItems[i]);
            names += (i ? " " : "") + chest.stashBase->myItems[i]->prefabName;
        }
        return names;
    }
};

TEST_F(Containers, AreFoundAsTheyWereLeft) {
    // As the checks below show, the number after the bar is the size of the stack, RandomMetal has
    // the metal drawn, the star forces an enchantment, and Random has the food itself drawn.
    const List<std::string> texts{"Food/apple_1-1/Default/|/5", "Weapon/dagger_1-1/RandomMetal", "Weapon/dagger_1-1/Default/*", "Food/Random/Default/9"};
    // It must be set before Put, since the chest draws while it wakes.
    Random::Next({1});                                              // silver
    StashController* chest = &Put(texts);
    const Ref<StashBase> record = chest->stashBase;
    const std::string drawn = record->myItems[3]->prefabName;
    EXPECT_EQ(Inside(*chest), "apple_1-1 dagger_1-1 dagger_1-1 " + drawn);
    EXPECT_EQ(record->myItems[0]->numberInStack, 5);
    EXPECT_EQ(record->myItems[1]->m_MaterialType, ItemBase::MaterialType::Silver);
    EXPECT_TRUE(record->myItems[2]->forcedEnchant);
    // Kept for comparison: if the metal were applied again to a record that already has it, this
    // number would change from visit to visit.
    const float strengthOfSilver = record->myItems[1]->strReqMod;

    chest->object.DestroyNow();
    // The same texts lead to the same record. Nothing is drawn again, so the random food and the
    // silver are as before.
    EXPECT_EQ(Inside(*(chest = &Put(texts))), "apple_1-1 dagger_1-1 dagger_1-1 " + drawn);
    EXPECT_EQ(chest->stashBase, record);
    EXPECT_EQ(record->myItems[0]->numberInStack, 5);
    EXPECT_EQ(record->myItems[1]->m_MaterialType, ItemBase::MaterialType::Silver);

    record->myItems.RemoveAt(0);                                    // the party took the apples
    chest->object.DestroyNow();
    // Although texts is const, its shared contents can grow. The text of the apples is still there
    // as well, and yet they must not come back, while the ruby must come exactly once.
    texts.Add("Gem/ruby_1-1/Default");
    for (int visit = 0; visit < 2; ++visit) {
        chest = &Put(texts);
        EXPECT_EQ(Inside(*chest), "dagger_1-1 dagger_1-1 " + drawn + " ruby_1-1") << "what was added later is there once";
        EXPECT_EQ(record->myItems[0]->strReqMod, strengthOfSilver) << "silver weighs the same at each visit";
        chest->object.DestroyNow();
    }
}

TEST_F(Containers, OpenWithinReach) {
    StashController& chest = Put({"Food/apple_1-1/Default"});
    StashBase& record = *chest.stashBase;
    bool nothing = false;
    // Each case holds a reference to the very flag that the game reads. The loop raises it, clicks
    // and lowers it again, so that just one obstacle is there at a time. The cases of distance
    // alone use a flag that nobody reads.
    struct Case { const char* when; float distance; bool& flag; bool opens; float telekinesis = 0; };
    for (const Case& c : {
        Case{"near",                      1.6f,  nothing,                          true},
        Case{"too far away",              1.7f,  nothing,                          false},
        Case{"by magic",                  21.6f, nothing,                          true, 25},
        Case{"magic reaches only so far", 21.7f, nothing,                          false, 25},
        Case{"buried",                    1,     record.buried,                    false},
        Case{"hidden",                    1,     record.hidden,                    false},
        Case{"locked",                    1,     record.locked,                    false},
        Case{"a cutscene",                1,     game.scene.disableAllClicking.isRaised,    false},
        Case{"the party just came",       1,     game.scene.withinFirstHalfSecond, false},
        Case{"another one is open",       1,     game.ui.stashIsOpen,              false},
        Case{"the map",                   1,     game.tracker.mapController->inMap, false},
    }) {
        SCOPED_TRACE(c.when);
        // The click is judged by this mark, so it must be cleared before each case.
        record.found = false;
        c.flag = true;
        game.spells.telekinesisRange = c.telekinesis;
        leader.object.SetPosition(Vec2(chest.roundedPos) + Vec2{c.distance, 0});
        chest.OnMouseDown();
        EXPECT_EQ(record.found, c.opens);
        c.flag = false;
    }
}

TEST_F(Containers, ShowWhatIsLeft) {
    const Ref<Sprite> closed = New<Sprite>(), filled = New<Sprite>(), bare = New<Sprite>();
    StashController& chest = Put({"Food/apple_1-1/Default"}, [&](StashController& it) {
        it.closedSprite = closed;
        it.openNotEmptySprite = filled;
        it.emptySprite = bare;
        it.changeOnEmpty = true;
    });
    StashBase& record = *chest.stashBase;
    const auto shown = [&] { chest.CheckChestInventory(); return chest.mySpriteRenderer->sprite; };
    EXPECT_EQ(shown(), closed);
    record.open = true;
    EXPECT_EQ(shown(), filled);
    record.open = false;
    // Shut again, but one that stays open once it has been opened goes on showing what is in it.
    record.stayOpen = record.hasBeenOpened = true;
    EXPECT_EQ(shown(), filled);
    record.goldCoins = 1;
    // The list keeps its entry for the destroyed thing, and such an entry must not count as
    // contents.
    chest.itemsInContainer[0]->DestroyNow();
    shown();
    EXPECT_FALSE(record.empty) << "there is gold in it";
    record.goldCoins = 0;
    EXPECT_EQ(shown(), bare);
    EXPECT_TRUE(record.empty);
    // With changeOnEmpty, an empty container can no longer be clicked.
    EXPECT_FALSE(chest.boxCollider->IsEnabled());
}

TEST_F(Containers, GrowBack) {
    const Ref<Sprite> bare = New<Sprite>(), half = New<Sprite>(), full = New<Sprite>();
    StashController& bush = Put({"Food/apple_1-1/Default"}, [&](StashController& it) {
        it.emptySprite = bare;
        it.halfFullSprite = half;
        it.fullSprite = full;
        // The record exists before the bush wakes. It must be told here that it regenerates,
        // because the scene lists the growing plants as they wake.
        it.changeOnEmpty = it.stashBase->regenerate = true;
        it.maxItems = 1;
        it.m_StashType = StashController::StashType::Ingredient;
    });
    StashBase& record = *bush.stashBase;
    EXPECT_TRUE(game.scene.thisScene->plantStashes.Contains(bush.stashBase));
    EXPECT_EQ(bush.mySpriteRenderer->sprite, full);
    // Object, list and record are emptied together. If one were left out, the bush would be
    // neither full nor bare.
    bush.itemsInContainer[0]->DestroyNow();
    bush.itemsInContainer.Clear();
    record.myItems.Clear();
    // At 0 it is bare, at 0.6 half grown but still without fruit, and at 1 it is full and bears
    // one apple. The second 1 adds nothing, since maxItems is 1.
    for (const auto& [grown, look, things] : {std::tuple{0.f, bare, 0}, {0.6f, half, 0}, {1.f, full, 1}, {1.f, full, 1}}) {
        record.growthTimer = record.growthTimerRealtime = grown;
        bush.CheckChestInventory();
        EXPECT_EQ(bush.mySpriteRenderer->sprite, look) << grown;
        EXPECT_EQ(record.myItems.Count(), things) << grown;
        EXPECT_EQ(bush.boxCollider->IsEnabled(), things > 0) << grown;
    }
}

TEST_F(Containers, CarriedChestsHaveAllTheirPlaces) {
    const auto make = [] { const Handle<Object> made = Content::Template("Prefabs/Items/Chest/satchel_1-1")->Copy(); made->SetActive(false); return made->Get<StashController>(); };
    const Handle<StashController> satchel = make();
    // Two things are drawn. The satchel still has six places, and the other four are filled with
    // blank items, so that a place in the list is a place in the satchel.
    Random::Next({2});
    satchel->CreateDropStash(true);
    int things = 0;
    for (const Ref<ItemBase>& item : satchel->stashBase->myItems) things += item->prefabName != "blank_item";
    EXPECT_EQ(satchel->stashBase->myItems.Count(), 6);
    EXPECT_EQ(things, 2);
    EXPECT_TRUE(game.scene.thisScene->sceneStashes.IsEmpty()) << "it belongs to the party";

    const Handle<StashController> again = make();
    // The record must be handed over before the call, which makes the objects anew from it.
    again->stashBase = satchel->stashBase;
    again->ReawakenDropStash();
    EXPECT_EQ(Inside(*again), Inside(*satchel));
    // Without the drawing of things, the six places hold nothing but blanks.
    satchel->CreateDropStash(false);
    for (const Ref<ItemBase>& item : satchel->stashBase->myItems) EXPECT_EQ(item->prefabName, "blank_item");
}

}
