/*
 * Checks the records that the game keeps of people, from their first things and their life to the
 * names that the player gives them. AddHeroToDatabase turns a body in the scene into a record or
 * finds the one it already has, and GenerateTownsfolkItems makes objects out of the items listed
 * there. The naming tests open the input dialog, type into it as a player would and look at what
 * has reached the record and the hero. An answer is confirmed after a frame has passed, so that
 * the dialog has taken in the text.
 */
#include "platform/Label.h"
#include "platform/InputEvents.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "story/AlertController.h"
#include "story/InputController.h"
#include "tests/Game.h"

namespace {

struct Town : Game {
    // The tests count records from zero, so whatever the game starts with has to go.
    Town() { database._heroBaseCollection.Clear(); }

    // Stands in the scene; the party has never heard of it.
    EntityStats& Meet(const std::string& name, List<std::string> items) {
        const Handle<Object> body = Content::Template("Prefabs/Game/hero")->Copy(Vec3());
        body->name = name;
        EntityStats& stats = *body->Get<EntityStats>();
        stats.initialItems = items;
        return stats;
    }
    // Returns the template's own item and not a copy, which lets a test see whether handing out
    // items has altered it.
    static Ref<ItemBase> Dagger() { return Content::Template("Prefabs/Items/Weapon/dagger_1-1")->Get<ItemHolder>()->itemBase; }
};

} // namespace

TEST(PartyRecords, EverybodyBeginsWithThingsOfTheirOwn) {
    Town game;
    const auto material = Town::Dagger()->m_MaterialType;
    // The parts after the path name the material, the list and, if given, the number. The last
    // entry has no template and is dropped, so each list ends up with one item.
    EntityStats& smith = game.Meet("smith_1-1", {"Weapon/dagger_1-1/Silver/Standard", "Weapon/dagger_1-1/Default/Carried/3", "Weapon/no_such_thing/Default/Carried"});
    smith.LVL = 3.7f;
    smith.iconSize = 1.5f;
    smith.displayName = "Smith";
    game.party.AddHeroToDatabase(smith.object);
    const Ref<HeroBase> record = smith.heroBase;
    ASSERT_EQ(game.database._heroBaseCollection.Count(), 1);
    EXPECT_EQ(game.database._heroBaseCollection[0], record);
    EXPECT_EQ(record->originalName, "smith_1-1");
    EXPECT_EQ(record->renamedName, "Smith");
    // Fractions are cut off and not rounded: 3.7 becomes 3, and a size of 1.5 becomes 1.
    EXPECT_EQ(record->LVL, 3);
    EXPECT_EQ(record->iconSize, 1);
    ASSERT_EQ(record->myStandardItems.Count(), 1);
    ASSERT_EQ(record->myCarriedItems.Count(), 1);
    EXPECT_EQ(record->myStandardItems[0]->m_MaterialType, ItemBase::MaterialType::Silver);
    // "Default" keeps the material of the template, which was read before anything was made from
    // it.
    EXPECT_EQ(record->myCarriedItems[0]->m_MaterialType, material);
    EXPECT_EQ(record->myCarriedItems[0]->numberInStack, 3);
    EXPECT_EQ(Town::Dagger()->m_MaterialType, material) << "templates stay as they were made";
    EXPECT_EQ(Town::Dagger()->numberInStack, 1);
}

TEST(PartyRecords, ANewStartingItemIsGivenOnce) {
    Town game;
    // At the first meeting Mira owns just the dagger. The longer list below plays the part of
    // items added to her later.
    game.party.AddHeroToDatabase(game.Meet("Mira", {"Weapon/dagger_1-1/Default/Carried"}).object);
    for (int visit = 0; visit < 3; ++visit) {
        // A new body with the same name has to find the old record. The dagger is already known,
        // the two apple entries are new, and the total must stay at 3 on later visits.
        EntityStats& mira = game.Meet("Mira", {"Weapon/dagger_1-1/Default/Carried", "Food/apple_1-1/Default/Standard/2", "Food/apple_1-1/Default/Standard"});
        game.party.AddHeroToDatabase(mira.object);
        game.party.GenerateTownsfolkItems(mira, mira.heroBase->myCarriedItems);
        // The second call must not fill the holder again: it still has three children afterwards.
        game.party.GenerateTownsfolkItems(mira, mira.heroBase->myCarriedItems);
        // The apples were meant for the standard list, yet the additions to a known record are
        // expected among the carried items.
        ASSERT_EQ(mira.heroBase->myCarriedItems.Count(), 3);
        ASSERT_EQ(mira.myCarriedHolder->ChildCount(), 3);
        EXPECT_EQ(mira.myCarriedHolder->Child(1)->Get<ItemHolder>()->itemBase, mira.heroBase->myCarriedItems[1]);
        EXPECT_EQ(mira.myCarriedHolder->Child(1)->name, "apple_1-1");
    }
}

TEST(PartyRecords, NobodyBeginsHalfDeadOrImmortal) {
    // The starting life is kept between 5 and 9999, so 2 is raised, 20 stays and 20000 is cut. The
    // maximum follows the same value.
    for (const auto& [base, life] : {std::pair(2.f, 5.f), std::pair(20.f, 20.f), std::pair(20000.f, 9999.f)}) {
        Town game;
        EntityStats& stats = game.Meet("Mira", {});
        stats.hitPointBase = base;
        game.party.SetInitialHealthAndMana(stats);
        EXPECT_EQ(stats.hitPoints, life);
        EXPECT_EQ(stats.maxHP, life);
    }
}

// ---- Names

struct Naming : Game {
    EntityStats &kara = AddHero("Kara"), &brom = AddHero("Brom");
    PlayerController& leader = AddLeader();
    InputController& dialog = Add<InputController>("dialog");

    // The dialog is put together by hand and starts hidden, so a test can tell that opening it was
    // the party's work.
    Naming() {
        dialog.object.SetActive(false);
        dialog.displayText = Add<Label>("question", dialog.object);
        dialog.inputField = Add<InputField>("field", dialog.object);
        dialog.inputField->placeholder = Add<Label>("suggestion", dialog.object);
        dialog.typedText = Add<Label>("typed", dialog.object);
        dialog.itemImage = Add<Image>("picture", dialog.object);
        dialog.itemBackground = Object::Make("frame", dialog.object);
        dialog.okButton = Add<Button>("ok", dialog.object);
        ui.inputScroll = dialog.object;
        AddAlert();
        Frames();
    }
};

TEST(PartyRecords, ThePlayerNamesHeroes) {
    struct Case { const char* when; const char* before; const char* typed; const char* name; };
    // Signs are removed before the answer is judged: "a@b#c" leaves "abc" and becomes "Abc", while
    // "#" leaves nothing and counts as no answer. In that case the name from before stays, even if
    // it is a given one such as Rex. The first letter is raised beyond plain ASCII too, as with
    // "ä".
    for (const Case& c : {
        Case{"names begin with a capital",      "Brom", "ärwin", "Ärwin"},
        Case{"some signs have other meanings",  "Brom", "a@b#c", "Abc"},
        Case{"without an answer it keeps its name", "Brom", "#",  "Brom"},
        Case{"or the one that it was given",    "Rex",  "",      "Rex"},
        Case{"blanks are no answer",            "Rex",  "   ",   "Rex"},
    }) {
        SCOPED_TRACE(c.when);
        Naming game;
        game.database._heroBase[1]->renamedName = c.before;
        game.party.SetHeroName(1);
        EXPECT_TRUE(game.dialog.inputOpen && game.scene.disableUIClicking);
        // Time stands still while the player thinks, but frames still pass and the dialog goes on
        // reading keys.
        EXPECT_EQ(Time::scale, 0);
        InputEvents::Type(c.typed);
        game.Frames();
        InputEvents::Press(KeyCode::Return);
        InputEvents::Release(KeyCode::Return);
        game.Frames(2);
        EXPECT_FALSE(game.dialog.inputOpen || game.scene.disableUIClicking || game.dialog.object.IsActive());
        EXPECT_EQ(game.ui.alertController->displayTitleText->text, c.name);
        // The name has to arrive in the record and on the hero as well as in the alert, and the
        // other hero must keep hers.
        EXPECT_EQ(game.database._heroBase[1]->renamedName, c.name);
        EXPECT_EQ(game.brom.displayName, c.name);
        EXPECT_EQ(game.kara.displayName, "Kara");
    }
}

TEST(PartyRecords, NumbersAreAsLargeAsThePurse) {
    Naming game;
    game.party.goldCoins = 50;
    // The purse holds 50, and a number equal to it is still allowed. The payable one comes last
    // because the call after the loop applies what is in the field.
    for (const auto& [typed, isPayable] : {std::pair("51", false), std::pair("50", true)}) {
        game.dialog.OpenInput("How many?", false, {}, "makeInt", 0, false);
        game.dialog.inputField->SetText(typed);
        // The button is checked after a frame, when the dialog has had its chance to compare the
        // new text with the purse.
        game.Frames();
        EXPECT_EQ(game.dialog.okButton->interactable, isPayable);
    }
    game.dialog.ApplyInputField();
    EXPECT_EQ(game.dialog.inputNum, 50);
}
