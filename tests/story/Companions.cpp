/*
 * Plays through the party's dealings with townsfolk and companions: inviting, sending away,
 * reading, whispering a word and doing quests. The tests act mostly through clicks and button
 * presses and then check the party, the saved records and the progress, which these steps share.
 * Order matters, because talks open a book, and alerts and scrolls come on top of it: an alert is
 * closed before the next button is pressed, and the book before the party walks on. Where the game
 * needs time, the tests run a fixed number of frames or wait in a loop with a limit.
 */
#include "tests/story/Talks.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/ParserInventory.h"
#include "core/TraitBase.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/Gifts.h"
#include "input/DismissController.h"
#include "platform/Time.h"
#include "presentation/Flicker.h"
#include "presentation/ToggleLight.h"
#include "rules/ItemBase.h"
#include "rules/Things.h"
#include "story/DialogueGraph.h"
#include "story/InputController.h"
#include "story/NoteController.h"
#include "ui/Bag.h"

namespace {

struct Companions : Talks {
    // Goes by the objects that walk in the party now, not by the saved hero records, which also
    // hold those who stay behind.
    static bool Travels(std::string_view hero) {
        for (const Handle<Object>& member : Party().partyMembers) if (member->name == hero) return true;
        return false;
    }
    void Invite(const char* hero) {
        TalkTo(hero);
        Press(*Book().inviteButton);
        stage.Frames(30);
        // An invitation may bring up a scroll with an OK, an alert, both or neither. Each is
        // answered only if it is on, so one helper serves heroes who join in different ways.
        if (IsOn(Shown().inputScroll)) Press(*Shown().inputScroll->Child("OK"));
        if (IsOn(Shown().alertScroll)) CloseAlert();
    }
    void WalkTo(Vec2 place) {
        ClickOn(place);
        // Gives up after 1200 frames, so a walk without an end fails at a later check instead of
        // hanging the test. The sixty frames after it leave time for what the arrival sets off.
        for (int i = 0; i < 1200 && Leader().currentlyMoving; ++i) stage.Frames();
        stage.Frames(60);
    }
    void PressThing(std::string_view name) {
        for (int i = 0; i < Party().inventoryItems.Count(); ++i)
            if (Party().inventoryItems[i]->prefabName == name) return Press(*Shown().Bags().ItemInvSlot[i - Party().itemStartNum]);
        FAIL() << name << " is not in the bag";
    }
};

// Round the fire they say what they think. Whoever is sent away stays, until somebody asks again. That needs a home to go to.
TEST_F(Companions, GoAndComeBack) {
    EXPECT_FALSE(Saved()._heroBase[2]->canBeDismissed);
    GoTo({14, 14});
    GoTo({28, 9});
    TalkTo("farmer_1-1");
    CloseAlert();
    AskAbout("fog");
    CloseAlert();
    CloseBook();
    // A keyword heard in one talk is noted for a companion who was not asked. It stays in her
    // unmetKeywords until she is asked about it, as happens at the fire below.
    EXPECT_TRUE(Saved()._heroBase[2]->unmetKeywords.Contains("jars")) << "she has heard of them too";
    Press(*Shown().buttonLineUp[2]);
    stage.Frames(240);
    // Making camp takes a while, hence the 240 frames. The ASSERT stops the test here because the
    // talk at the fire makes no sense without the camp.
    ASSERT_TRUE(Tracker::ST->toggleLight->camping);
    ClickOn(Party().partyMembers[2]->Position());
    stage.Frames(10);
    ASSERT_TRUE(Book().object.IsActive());
    AskAbout("jars");
    EXPECT_FALSE(Saved()._heroBase[2]->unmetKeywords.Contains("jars"));
    // The first press only raises the question, and closing the book leaves it unanswered. She is
    // therefore still member 2 and can be clicked again, and this time Yes sends her off.
    Press(*Book().dismissButton);
    CloseBook();
    EXPECT_FALSE(Shown().dismissController->object.IsActive()) << "the question goes with the book";
    EXPECT_FALSE(Shown().buttonLineUp[0]->IsActive()) << "in camp there is fire enough";
    ClickOn(Party().partyMembers[2]->Position());
    stage.Frames(10);
    Press(*Book().dismissButton);
    Press(*Shown().dismissController->object.Child("Yes"));
    stage.Frames(30);
    EXPECT_FALSE(Travels("Veriviv"));
    Press(*Shown().buttonLineUp[2]);
    stage.Frames(240);
    ASSERT_FALSE(Tracker::ST->toggleLight->camping);

    GoTo({46, 9});
    ClickOn({46, 11.6f});
    // The party enters by the door and not by GoTo, so the change of scene has to be waited for,
    // 600 frames at most.
    for (int i = 0; i < 600 && Scene().sceneName != "indoor_Zezivarod_Cottage"; ++i) stage.Frames();
    ASSERT_EQ(Scene().sceneName, "indoor_Zezivarod_Cottage");
    // Checked again after the change of scene, since the party must not be filled up with her on
    // arrival.
    EXPECT_FALSE(Travels("Veriviv")) << "she was sent away";
    GoTo({36, 6});
    Invite("Veriviv");
    EXPECT_TRUE(Travels("Veriviv"));
}

// A seventh takes the place of another, who rests at home and not in the leader's boots.
TEST_F(Companions, SixTravel) {
    GoTo({14, 14});
    GoTo({40, 17});
    Invite("Vevura");
    GoTo({-4, -1}, "town_Dizaruz_indoors");
    Invite("Duvivizir");
    Invite("OldDuvivizir");
    // The three invitations have to make six exactly. With a full party, the next one leads to the
    // menu that asks who is to be replaced.
    ASSERT_EQ(Party().partyMembers.Count(), 6);
    GoTo({-28, 9}, "town_Dizaruz_indoors");
    TalkTo("Rezuzov");
    Press(*Book().inviteButton);
    stage.Frames(10);
    Look("replace");
    // A choice is recognised by a child that bears the hero's name. The loop ends with the press,
    // so no second choice is touched.
    for (const Handle<Object>& choice : Shown().charSelectMenu->Children()) if (choice->Child("Vevura")) { Press(*choice); break; }
    stage.Frames(30);
    if (IsOn(Shown().alertScroll)) CloseAlert();
    EXPECT_TRUE(Travels("Rezuzov"));
    GoTo({46, 9});
    ClickOn({46, 11.6f});
    for (int i = 0; i < 600 && Scene().sceneName != "indoor_Zezivarod_Cottage"; ++i) stage.Frames();
    // The exchange has to outlast the change of scene: the same leader in place 0, Vevura not
    // back, and still six members.
    EXPECT_EQ(Party().partyMembers[0]->name, "Reziri");
    EXPECT_FALSE(Travels("Vevura"));
    EXPECT_EQ(Party().partyMembers.Count(), 6);
}

// The note names a word that only this game has, and the word opens what no key does.
TEST_F(Companions, ReadANoteAndSayItsWord) {
    GoTo({6, 6}, "indoor_Zezivarod_Cottage");
    WalkTo({6, 8});
    // No button opens the chest. WalkTo clicks on it, and the stash has to be open once the leader
    // has arrived.
    WalkTo(Object::FindActive("Chest for guests")->Position());
    ASSERT_TRUE(Shown().stashIsOpen);
    Press(*Shown().object.Child("Container")->Child("Take All"));
    Press(*Shown().ui_playerSlots[0]);
    PressThing("note_house_1-1");
    Press(*Shown().readButton);
    const NoteController& note = *Shown().noteController;
    ASSERT_TRUE(note.object.IsActiveInScene());
    Look("note");
    const std::string word = Progress().magicWords[0];
    EXPECT_NE(word, "unlearned");
    // The word is taken from the progress because it cannot be written down here. The full stop
    // after it makes sure that the note has the whole word and not a longer one that begins the
    // same way.
    EXPECT_NE(note.displayText->text.find("say " + word + "."), std::string::npos) << note.displayText->text;
    Press(*note.object.Child("Close"));
    EXPECT_FALSE(note.object.IsActive());

    const auto isKnown = [] { for (const auto& kind : Saved()._knownMonsterTypes) if (kind->assignmentIdentifier == "Vermin") return true; return false; };
    PressThing("lore_vermin_1-1");
    Press(*Shown().readButton);
    ASSERT_TRUE(Book().object.IsActiveInScene());
    Look("lore");
    EXPECT_TRUE(isKnown());
    CloseBook();
    EXPECT_EQ(Time::scale, 0) << "the bag is still open";
    // The same slot that opened the bag closes it, and only then does time run again.
    Press(*Shown().ui_playerSlots[0]);
    EXPECT_EQ(Time::scale, 1);

    WalkTo({10, 7});
    const auto whisper = [&](const std::string& text) {
        Dropdown& hands = *Shown().buttonLineUp[3]->Get<Dropdown>();
        Press(hands.object);
        // Child 0 is the pattern, so child 4 is the fourth choice in the list.
        Press(*hands.object.Child("Dropdown List")->Child(0)->Child(0)->Child(4));          // behind the pattern of a row
        // Inside a lambda this leaves only the lambda; the test itself goes on to its next check.
        ASSERT_TRUE(IsOn(Shown().inputScroll));
        // A word that is already known has a button of its own, and any other text is typed into
        // the field. Both ways end with the same OK.
        if (const Handle<Object> known = Shown().inputScroll->Child("Words")->Child(text)) Press(*known);
        else Shown().inputScroll->Get<InputController>()->inputField->SetText(text);
        Press(*Shown().inputScroll->Child("OK"));
        stage.Frames(60);
    };
    // Tried first to show that the chest does not come for just any words.
    whisper("open, please");
    EXPECT_FALSE(Object::FindActive("Chest under the floor"));
    whisper(word);
    EXPECT_TRUE(Object::FindActive("Chest under the floor"));
    Look("floor");
    Database& game = Saved();
    // Saving and loading shows that the effect of the word is part of the saved game and not just
    // of the open scene.
    game.SaveSlot(3);
    ASSERT_TRUE(game.LoadSlot(3));
    stage.Frames(90);
    EXPECT_TRUE(Object::FindActive("Chest under the floor")) << "a word is said once";
}

// Whoever asks for something has it afterwards, and something to say about it.
TEST_F(Companions, TheTownHasWork) {
    struct Case { const char *scene; Vec2 where; const char *who, *quest; std::vector<std::pair<const char*, const char*>> things; const char* thanks; };
    const char* const town = "town_Dizaruz_indoors";
    // The quest about spiders asks for no things. Its count is written into the records before the
    // quest is accepted, so earlier kills have to be good enough.
    const Ref<MonsterBase> page = New<MonsterBase>();
    page->monsterName = "tunnel_spider_1-1";
    page->kills = 6;
    Saved()._knownMonsters.Add(page);
    for (const Case& c : {
        Case{"outdoor_Gammon_door1", {9, 12}, "aunt_suet_1-1", "Supper For Five",
             {{"herb_1-1", "Ingredient"}, {"apple_1-1", "Food"}, {"cheese_1-1", "Food"}, {"nutritious_gel_1-1", "Food"}}, "Five plates"},
        Case{town, {-28, 10}, "soldier_1-1", "Proof Of Spiders", {}, "minus six"},
        Case{town, {-8, 18}, "enchanter_1-1", "Every Other Word", {{"manatite_1-1", "Ingredient"}, {"manatite_1-1", "Ingredient"}, {"manatite_1-1", "Ingredient"}}, "All of me"},
        Case{town, {-28, 18}, "potter_1-1", "One Whole Jar", {{"jar_of_daylight_1-1", "Special"}}, "make cups"},
        Case{town, {-1, 0}, "director_1-1", "The Role Of The Shepherd", {{"fleece_1-1", "Clothing"}}, "that is wool"}}) {
        SCOPED_TRACE(c.quest);
        GoTo(c.where, c.scene);
        TalkTo(c.who);
        Press(Book().questButton->object);
        AskAbout(c.quest);
        ASSERT_TRUE(IsOn(Book().acceptQuestButton));
        Press(*Book().acceptQuestButton);
        CloseAlert();
        // Left out for the spiders, whose goal may be met as soon as the quest is accepted. For
        // the others the button must stay off until the things are in the bag.
        if (!c.things.empty()) EXPECT_FALSE(IsOn(Book().giveItemButton));
        CloseBook();
        for (const auto& [name, kind] : c.things) {
            // The kind is the folder: apple_1-1 comes from Items/Food. A thing that is needed
            // three times is listed three times.
            const Handle<Object> thing = Party().GenerateItem(name, std::string("Items/") + kind);
            Gifts::Keep(thing, Things::RecordOf(thing));
        }
        // Has the goals looked at now, before the talk. This may bring up an alert, which would be
        // in the way of it.
        Quests::TestGoals();
        if (IsOn(Shown().alertScroll)) CloseAlert();
        TalkTo(c.who);
        Press(Book().questButton->object);
        AskAbout(c.quest);
        ASSERT_TRUE(IsOn(Book().giveItemButton));
        Look(std::string("give_") + c.who);
        Press(*Book().giveItemButton);
        EXPECT_EQ(Alert(), "Quest Completed!");
        CloseAlert();
        EXPECT_TRUE(Quests::Held(c.quest)->completed);
        EXPECT_NE(Book().displayText->text.find(c.thanks), std::string::npos) << Book().displayText->text;
        // Whatever was handed over must be gone from the bag, not merely shown.
        for (const Ref<ItemBase>& item : Party().inventoryItems) for (const auto& [name, kind] : c.things) EXPECT_NE(item->prefabName, name);
        CloseBook();
        stage.Frames(30);
        // The string_view makes this a comparison of letters; two plain char pointers would be
        // compared by address.
        if (c.who == std::string_view("enchanter_1-1")) EXPECT_FALSE(Object::FindActive(c.who)->Get<Flicker>());
    }
    // Looks again once all five quests are done, so the changes must last beyond the talks that
    // caused them.
    GoTo({-28, 9}, town);
    for (const char* post : {"Shooting post", "Lectern"}) EXPECT_TRUE(Object::FindActive(post)) << "they show their thanks";
    EXPECT_TRUE(Progress().canTrainBrew);
    GoTo({-8, 17}, town);
    EXPECT_FALSE(Object::FindActive("enchanter_1-1")->Get<Flicker>()) << "all of him stays";
}

TEST_F(Companions, AnyWoolWillDo) {
    Quests::Give(Quests::Authored("The Role Of The Shepherd"), false, false);
    GoTo({-1, 0}, "town_Dizaruz_indoors");
    struct Case { const char *name, *kind, *as; };
    for (const Case& c : {Case{"fleece_1-1", "Clothing", "Superior Fleece"}, Case{"lamb_follow_1-1", "FollowIcon", "Tuft of Wool"}}) {
        SCOPED_TRACE(c.as);
        const Handle<Object> wool = Party().GenerateItem(c.name, std::string("Items/") + c.kind);
        // The quest has to accept the thing under this name too, although the name it shows
        // differs from that of its prefab.
        Things::RecordOf(wool)->identifiedName = c.as;
        Gifts::Keep(wool, Things::RecordOf(wool));
        TalkTo("director_1-1");
        Press(Book().questButton->object);
        AskAbout("The Role Of The Shepherd");
        ASSERT_TRUE(IsOn(Book().giveItemButton));
        // The fleece is only offered and then destroyed, which leaves the quest open. In the
        // second round the button can then be on only because of the tuft, and that one is really
        // given.
        if (c.name == std::string("fleece_1-1")) Parser::DestroyAllSharedItemsWithName("fleece");
        else Press(*Book().giveItemButton);
        if (IsOn(Shown().alertScroll)) CloseAlert();
        CloseBook();
    }
    EXPECT_TRUE(Quests::Held("The Role Of The Shepherd")->completed);
    EXPECT_FALSE(Parser::FindItemInGroupInvAndChests("Tuft of Wool"));
}

// The last bat takes the quest with it, as soon as somebody looks.
TEST_F(Companions, AnEmptyBalcony) {
    GoTo({25, 5}, "underground_Bleak_Halls_lvl1");
    TalkTo("Zudero");
    Press(Book().questButton->object);
    AskAbout("Nobody In The Balcony");
    Press(*Book().acceptQuestButton);
    CloseAlert();
    CloseBook();
    stage.Frames(5);
    const Ref<QuestBase> quest = Quests::Held("Nobody In The Balcony");
    EXPECT_FALSE(quest->completed);
    EXPECT_EQ(quest->phases[0]->numberNeeded, 1);
    // The bat has to be gone before TestGoals looks for it on the next line. Nobody fights it, so
    // the quest must be completed by its absence and not by a counted kill.
    Object::FindActive("giant_bat_1-1/a")->DestroyNow();
    Quests::TestGoals();
    stage.Frames(5);
    EXPECT_TRUE(quest->completed);
    CloseAlert();
}

} // namespace
