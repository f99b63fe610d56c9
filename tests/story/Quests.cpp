/*
 * Plays talks and quests mostly through the controls that a player has: topic buttons, page
 * buttons, tabs, alerts and the scroll. The usual path is to go to somebody, open the book with
 * TalkTo, ask about words, shut the alerts that come up, close the book and look at what the
 * journal, the bags and the counters hold by then. Steps that a test leaves out are set by hand in
 * the journal or in Progress(). Two tests build a small talk in code to try a pause and a message
 * in its middle, and one checks the quest data itself.
 */
#include "tests/Chance.h"
#include "tests/Play.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/ParserInventory.h"
#include "core/ParserQuests.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/Gifts.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/AlertController.h"
#include "story/BookController.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "story/QuestListener.h"
#include "story/Quests.h"
#include "story/ScrollController.h"
#include "story/Topics.h"
#include "tests/story/Talk.h"
#include "tests/story/Talks.h"
#include "ui/Bag.h"
#include "world/EntityController.h"
#include <filesystem>
#include <functional>
#include <set>

namespace {

// Follows the first quest step by step. Greeting the farmer finalizes step 0 and uncovers step 1,
// the second page about the fog completes step 1, and asking the farm girl about the jars
// completes step 2. The checks in between make sure that nothing counts too early.
TEST_F(Talks, TheFirstStepsTowardTheLight) {
    ASSERT_TRUE(Quests::Held("Seeking The Light"));
    TalkTo("farmer_1-1");
    EXPECT_TRUE(Step(0).finalized) << "there is daylight to talk in";
    EXPECT_FALSE(Step(1).hidden) << "one step leads to the next";
    EXPECT_EQ(Alert(), "Quest Updated!");
    Look("book_news");
    CloseAlert();
    Look("book");
    for (const char* word : {"jars", "bed"}) EXPECT_FALSE(Book().buttonHolder->Child(word)) << "nobody has spoken of it";

    AskAbout("fog");
    EXPECT_FALSE(Step(1).completed) << "he has yet to tell of it";
    ASSERT_TRUE(IsOn(Book().pageButtonForward));
    const std::string first = Book().displayText->text;
    Press(*Book().pageButtonForward);
    EXPECT_NE(Book().displayText->text, first);
    // The word that leads on stands on this page, coloured in the text, and is a topic button by
    // now. That is why step 1 had to stay open while the first page was shown.
    EXPECT_NE(Book().displayText->text.find("<color=#934141>jars</color>"), std::string::npos);
    EXPECT_TRUE(Book().buttonHolder->Child("jars"));
    EXPECT_TRUE(Step(1).completed);
    EXPECT_TRUE(Parser::FindItemInGroupInvAndChests("Torch"));
    CloseAlert();
    Look("book_topic");
    CloseBook();
    EXPECT_FALSE(Shown().talking);
    EXPECT_EQ(Time::scale, 1);
    stage.Frames(3);
    EXPECT_TRUE(IsOn(Tracker::ST->overTopText->object)) << "the next task";

    TalkTo("farm_girl_1-1");
    EXPECT_FALSE(IsOn(Tracker::ST->overTopText->object)) << "it would run through the page";
    AskAbout("job");
    AskAbout("sheep");
    ASSERT_TRUE(IsOn(Book().takeItemButton));
    Look("book_gift");
    // Goes to the quest page and back while the apple is still on offer: the accept button must
    // not stay behind on the talk page, and the gift must still be there when she is asked again.
    Press(Book().questButton->object);
    AskAbout("Counting Sheep");
    Press(Book().talkButton->object);
    EXPECT_FALSE(IsOn(Book().acceptQuestButton)) << "quests are on the other page";
    AskAbout("sheep");
    Press(*Book().takeItemButton);
    EXPECT_FALSE(IsOn(Book().takeItemButton));
    EXPECT_TRUE(Parser::FindItemInGroupInvAndChests("Apple"));
    AskAbout("sheep");
    EXPECT_FALSE(IsOn(Book().takeItemButton)) << "she had two, and one is hers";
    EXPECT_NE(Book().displayText->text.find("that one is mine"), std::string::npos) << Book().displayText->text;
    AskAbout("jars");
    CloseBook();
    EXPECT_TRUE(Step(2).completed) << "whoever does not hear her out has been told all the same";
    EXPECT_FALSE(Quests::Held("Seeking The Light")->completed) << "the road is long";
    CloseAlert();
    EXPECT_EQ(Time::scale, 1);
}

// Comes to the bed before the steps that lead there. Step 3 is completed by pressing the bed alone
// and uncovers step 4, while the quest stays open until the farmer has been heard to the end about
// the lamp.
TEST_F(Talks, TheBedBehindTheJars) {
    GoTo({21, 29}, "underground_RenaultsShelter");
    ClickOn(Object::FindActive("Bed")->Position());
    EXPECT_TRUE(Step(3).completed);
    EXPECT_FALSE(Step(4).hidden) << "it leads on";
    EXPECT_FALSE(Quests::Held("Seeking The Light")->completed);
    CloseAlert();
    for (int i = 0; i < 3; ++i) Step(i).completed = Step(i).finalized = true;       // on the way here
    GoTo({28, 9});
    TalkTo("farmer_1-1");
    for (const char* word : {"fog", "lamp"}) AskAbout(word);
    EXPECT_TRUE(Quests::Held("Nine Lamps")) << "the journal goes on";
    CloseAlert();
    // Two ways back to the first page, the word itself and the tab of another asker. Both have to
    // begin anew, because the second page has not been read yet; once it has, the same question
    // gets another answer.
    for (const Handle<Object>& again : {Book().buttonHolder->Child("lamp"), Handle<Object>(Book().askerTabs[2]->object)}) {
        Press(*again);
        EXPECT_NE(Book().displayText->text.find("Whom the lamp is for?"), std::string::npos) << "he begins anew: " << Book().displayText->text;
    }
    EXPECT_FALSE(Quests::Held("Seeking The Light")->completed) << "there is more to hear";
    Press(*Book().pageButtonForward);
    EXPECT_TRUE(Quests::Held("Seeking The Light")->completed);
    EXPECT_NE(Book().displayText->text.find("nine lamps"), std::string::npos) << "he is heard out";
    CloseAlert();
    AskAbout("lamp");
    EXPECT_EQ(Book().displayText->text.find("Whom the lamp is for?"), std::string::npos) << "he remembers that he has told it";
    CloseBook();
}

// Questions count whenever they are asked: what a quest waits for is said before whatever is true by now.
TEST_F(Talks, LateQuestionsCount) {
    // Nine burning lamps are there before the first question, the wrong way round for the story.
    // The first answer about the fog still has to be the one that step 1 waits for; asked again,
    // he says what is true by now.
    Progress().keyStones = newList;
    for (int i = 0; i < 9; ++i) Progress().keyStones.Add(true);
    TalkTo("farmer_1-1");
    if (IsOn(Shown().alertScroll)) CloseAlert();
    AskAbout("fog");
    Press(*Book().pageButtonForward);
    EXPECT_TRUE(Step(1).completed);
    CloseAlert();
    EXPECT_TRUE(Saved()._knownTopicWords.Contains("jars")) << "and they lead on";
    AskAbout("fog");
    EXPECT_NE(Book().displayText->text.find("made room"), std::string::npos) << Book().displayText->text;
    for (int i = 2; i < 4; ++i) Step(i).completed = Step(i).finalized = true;
    AskAbout("lamp");
    CloseAlert();
    Press(*Book().pageButtonForward);
    EXPECT_TRUE(Quests::Held("Seeking The Light")->completed && Quests::Held("Nine Lamps"));
    EXPECT_NE(Book().displayText->text.find("notch is open"), std::string::npos) << Book().displayText->text;
    CloseAlert();
    CloseBook();
    // The new quest finds its lamps lit, which shows as an alert some time after the book is shut,
    // so the test waits for it up to 600 times.
    for (int i = 0; i < 600 && !IsOn(Shown().alertScroll); ++i) stage.Frames();
    EXPECT_TRUE(Quests::Held("Nine Lamps")->phases[0]->completed) << "they burn already";
}

// Nobody contradicts what has happened before his eyes.
TEST_F(Talks, PeopleRemember) {
    const auto solve = [](const char* quest) { Quests::Give(Quests::Authored(quest), false, false)->phases[0]->completed = true; };
    // One row for each case: whom to meet and where, what to ask, with an empty word for the
    // greeting, a piece of the answer before and after, and the deed that lies between.
    struct Case { const char* place; Vec2 from; const char *who, *about, *before, *after; std::function<void()> happens; };
    for (const Case& c : {
        Case{"outdoor_Zezivarod_Vale", {23, 9}, "farm_girl_1-1", "", "no sheep", "five sheep", [&] { solve("Counting Sheep"); }},
        Case{"town_Dizaruz_indoors", {-8, 18}, "enchanter_1-1", "", "Half ... me", "All of me", [&] { solve("Every Other Word"); }},
        Case{"indoor_Tethrys_door1", {14, 12}, "filer_1-1", "", "unclaimed", "fetched", [&] { for (const char* word : {"job", "ledger", "claim"}) AskAbout(word); }},
        Case{"indoor_Tethrys_door1", {14, 12}, "filer_1-1", "lamp", "Kindly go up to it", "It is lit. Reason", [] { Progress().keyStones[4] = true; }},
        Case{"outdoor_Gammon_door1", {9, 12}, "aunt_suet_1-1", "", "thin as a spoon", "no longer thin", [] { Progress().numberCounters.Add("supper eaten/1"); }},
        Case{"outdoor_Zezivarod_Vale", {28, 9}, "farmer_1-1", "", "Mist by evening", "you still owe me a marble", [] { Progress().completedChapter1 = true; }},
    }) {
        SCOPED_TRACE(std::string(c.who) + " " + c.about);
        GoTo(c.from, c.place);
        Leader().combatSafety = 60;
        // Two talks for each row. The deed is done near the end of the first one while the book is
        // still open, since the filer's deed is three questions that need it; the second talk must
        // then hold the other text.
        for (const bool isLater : {false, true}) {
            TalkTo(c.who);
            if (IsOn(Shown().alertScroll)) CloseAlert();
            if (*c.about) {
                // The party may not have heard this word yet, so it is taught first and the topic
                // buttons are built again to include it.
                Topics::Learn(c.about);
                Book().PopulateTopics("");
                AskAbout(c.about);
            }
            const std::string said = Book().displayText->text;
            EXPECT_NE(said.find(isLater ? c.after : c.before), said.npos) << said;
            if (!isLater) c.happens();
            if (IsOn(Shown().alertScroll)) CloseAlert();
            CloseBook();
            stage.Frames(10);
        }
    }
}

// Whoever waits on the road can be asked to come along, and goes where the party goes.
TEST_F(Talks, CompanionsJoin) {
    struct Case { const char* who; const char* place; Vec2 where; };
    for (const Case& c : {Case{"Vevura", "outdoor_Zezivarod_Vale", {40, 17}}, Case{"Varur", "underground_RenaultsShelter", {10, 9}},
                          Case{"Zudero", "underground_Bleak_Halls_lvl1", {25, 5}}}) {
        SCOPED_TRACE(c.who);
        GoTo(c.where, c.place);
        // Read anew for each companion, so that a join counts as one more. Three join and the
        // party must end at 6, so it sets out with 3.
        const int before = Party().partyMembers.Count();
        TalkTo(c.who);
        ASSERT_TRUE(IsOn(Book().inviteButton));
        Press(*Book().inviteButton);
        stage.Frames(60);
        EXPECT_EQ(Party().partyMembers.Count(), before + 1);
        EXPECT_EQ(Party().partyMembers.Last()->name, c.who);
        if (IsOn(Shown().inputScroll)) Press(*Shown().inputScroll->Child("OK"));
        if (IsOn(Shown().alertScroll)) CloseAlert();
        if (Book().object.IsActive()) CloseBook();
        EXPECT_NE(Time::scale, 0);
    }
    GoTo({20, 14});
    EXPECT_EQ(Party().partyMembers.Count(), 6);
    Look("six");
}

// It knows everything, whether the party has heard of it or not, and teaches nobody else's words.
TEST_F(Talks, TheCatExplainsTheRules) {
    GoTo({21, 16});
    TalkTo("cat_3-2");
    const int known = Saved()._knownTopicWords.Count();
    AskAbout("moons");
    // With moons open there is no button for turns; fighting brings turns and hides moons; the
    // return button brings moons back and then goes away itself.
    EXPECT_FALSE(Book().buttonHolder->Child("turns")) << "one subject at a time";
    AskAbout("fighting");
    Look("the_cat");
    AskAbout("turns");
    EXPECT_FALSE(Book().buttonHolder->Child("moons"));
    Press(*Book().returnButton);
    EXPECT_TRUE(Book().buttonHolder->Child("moons"));
    EXPECT_FALSE(Book().returnButton->IsActive());
    CloseBook();
    EXPECT_EQ(Saved()._knownTopicWords.Count(), known);
}

// Takes the quest from the farmer, makes up the kills and counts the pay. Five horn beetles are
// wanted: with 4 kills 1 remains, with 5 the quest is completed and pays 15 experience points and
// a shovel.
TEST_F(Talks, BeetlesArePaidFor) {
    TalkTo("farmer_1-1");
    CloseAlert();
    Press(Book().questButton->object);
    AskAbout("Beetles In The Beans");
    ASSERT_TRUE(IsOn(Book().acceptQuestButton));
    Look("book_quest");
    Press(*Book().acceptQuestButton);
    EXPECT_EQ(Shown().alertController->displayText->text, "A new quest has been added!");
    CloseAlert();
    EXPECT_FALSE(IsOn(Book().acceptQuestButton));
    const Ref<QuestBase> quest = Quests::Held("Beetles In The Beans");
    ASSERT_TRUE(quest);
    CloseBook();

    // Stands in for the fights: the goals are tested against the kills on the monster's page. The
    // page is shared with the list, so changing its kills further down is enough.
    const Ref<MonsterBase> page = New<MonsterBase>();
    page->monsterName = "horn_beetle_1-1";
    page->kills = 4;
    Saved()._knownMonsters.Add(page);
    Quests::TestGoals();
    EXPECT_EQ(quest->phases[0]->remainingNumber, 1);
    EXPECT_FALSE(quest->completed);
    page->kills = 5;
    const float before = Party().allCharacterStats[1]->experiencePoints;
    Quests::TestGoals();
    EXPECT_TRUE(quest->completed);
    EXPECT_EQ(Alert(), "Quest Completed!");
    EXPECT_EQ(Party().allCharacterStats[1]->experiencePoints, before + 15);
    EXPECT_TRUE(Parser::FindItemInGroupInvAndChests("Shovel"));
    Quests::TestGoals();
    EXPECT_EQ(Party().allCharacterStats[1]->experiencePoints, before + 15) << "once";
    CloseAlert();

    TalkTo("farmer_1-1");
    Press(Book().questButton->object);
    AskAbout("Beetles In The Beans");
    EXPECT_NE(Book().displayText->text.find("shovel"), std::string::npos) << Book().displayText->text;
    CloseBook();
}

// The second news wait until the first are read and no menu is open, and bring their own pictures.
TEST_F(Talks, NewsComeOneAfterTheOther) {
    // Compares the number of pictures as well as the name. The first quest brings 1 and the second
    // 2, so a picture left over from the first would make 3 and be noticed.
    const auto isTold = [](const char* quest, int rewards) {
        const AlertController& alert = *Shown().alertController;
        return IsOn(Shown().alertScroll) && alert.displayText->text == quest && alert.itemInstanceHolder->ChildCount() == rewards;
    };
    for (const char* name : {"Beetles In The Beans", "Every Other Word"}) {
        const Ref<QuestBase> quest = Quests::Give(Quests::Authored(name), false, false);
        quest->phases[0]->completed = true;
        Parser::CheckQuestCompletion(*quest);
    }
    stage.Frames(5);
    EXPECT_TRUE(isTold("Beetles In The Beans", 1));
    Press(*Shown().upperLeftButtons[0]);
    stage.Frames(5);
    EXPECT_TRUE(Shown().screenIsCoveredByMenu);
    EXPECT_FALSE(IsOn(Shown().alertScroll));
    InputEvents::Press(KeyCode::Escape);
    stage.Frames(5);
    InputEvents::Release(KeyCode::Escape);
    EXPECT_TRUE(isTold("Every Other Word", 2));
    CloseAlert();
}

// Each speaker counts each word once, and a greeting from everybody.
TEST_F(Talks, WhoAskedWhat) {
    int& count = Progress().statTracker->uniqueConversations;
    const int before = count;
    TalkTo("farm_girl_1-1");
    const std::string toTheFirst = Book().displayText->text;
    Press(Book().askerTabs[1]->object);
    EXPECT_NE(Book().displayText->text, toTheFirst) << "she greets a dog in other words";
    AskAbout("fog");
    Press(Book().askerTabs[0]->object);
    // Four pages were seen, her greeting and the fog by two askers, but the count goes up by just
    // 3. The word fog stays chosen when the tab changes.
    EXPECT_EQ(count, before + 3);
    EXPECT_EQ(Book().currentWord, "fog");
    CloseBook();
    TalkTo("farm_girl_1-1");
    EXPECT_EQ(count, before + 3);
    // With no hit points left, the second in the party cannot become the asker, so pressing that
    // tab leaves number 0 asking.
    Party().allCharacterStats[1]->hitPoints = 0;
    Press(Book().askerTabs[1]->object);
    EXPECT_EQ(Book().currentAskerNum, 0) << "the fallen ask nothing";
    CloseBook();
}

// What somebody has called for belongs to the game in which it was asked for.
TEST_F(Talks, NoSceneOutlivesItsGame) {
    const auto load = [this] {
        InputEvents::Press(KeyCode::F9);
        stage.Frames(2);
        InputEvents::Release(KeyCode::F9);
        stage.Frames(120);
    };
    GoTo({9, 12}, "outdoor_Gammon_door1");
    // Both halves load this one save, made before either talk, so whatever the talks have begun
    // must be gone afterwards.
    Saved().SaveSlot(Database::quickSave);
    TalkTo("aunt_suet_1-1");
    const std::string greeting = Book().displayText->text;
    for (const char* word : {"job", "supper"}) AskAbout(word);
    stage.Frames(60);
    load();
    EXPECT_FALSE(Scene().dialogueOpen);
    TalkTo("aunt_suet_1-1");
    EXPECT_EQ(Book().displayText->text, greeting);
    CloseBook();

    GoTo({23, 9});
    TalkTo("farm_girl_1-1");
    for (const char* word : {"job", "sheep"}) AskAbout(word);
    Press(*Book().takeItemButton);
    EXPECT_EQ(Party().imagesToDisplay.Count(), 1) << "an apple";
    load();
    EXPECT_TRUE(Party().imagesToDisplay.IsEmpty()) << "the next sign would show it";
}

// Steps through a talk that is loaded from the content. One click finishes a line that is still
// being written and the next one moves on; the clicking stops at the answers until one is pressed,
// here the one named 1, which leads to noon.
TEST_F(Talks, TheScrollIsPressedThrough) {
    const Ref<DialogueGraph> talk = Content::Load<DialogueGraph>("out_of_the_hill");
    ASSERT_TRUE(talk);
    Scroll().OpenScroll(talk, {});
    WaitForSpeech();
    stage.Frames(8);                                    // it begins with a fork, which takes no clicks for a moment
    EXPECT_EQ(talk->current->id, "morning");
    EXPECT_FALSE(IsOn(Scroll().speakerBackground)) << "the narrator has no face";
    InputEvents::Click({640, 400});
    stage.Frames(3);
    EXPECT_FALSE(Scroll().animatingText) << "the first click only finishes the line";
    InputEvents::Click({640, 400});
    stage.Frames(30);
    EXPECT_EQ(talk->current->trueSpeaker, "farmer_1-1");
    EXPECT_TRUE(IsOn(Scroll().speakerBackground));
    Look("scroll");
    for (int clicks = 0; clicks < 8 && !Scroll().selectingOptions; ++clicks) {
        InputEvents::Click({640, 400});
        stage.Frames(5);
    }
    ASSERT_EQ(Scroll().tempButtonHolder->ChildCount(), 3);
    Look("scroll_answers");
    Press(*Scroll().tempButtonHolder->Child("1"));
    EXPECT_EQ(talk->current->id, "noon");
    for (int clicks = 0; clicks < 12 && Scroll().object.IsActive(); ++clicks) {
        InputEvents::Click({640, 400});
        stage.Frames(40);
    }
    EXPECT_FALSE(Scroll().object.IsActive());
    EXPECT_FALSE(Scene().dialogueOpen);
    CloseAlert();
    EXPECT_FALSE(Scene().clickingDeactivated);
}

// A pause rolls it up; who speaks next unrolls it.
TEST_F(Talks, TheScrollComesBackAfterAPause) {
    // Builds a talk of three nodes, before, pause and after, joined in that order. The pause node
    // has an empty list of lines, so there is nothing to read and the delay is what holds the talk
    // up.
    Talk talk;
    talk.Say("before", {"One."}).Say("after", {"Two."});
    const Ref<InvokerNode> pause = New<InvokerNode>();
    pause->id = "pause";
    pause->characterInt = 9999;
    pause->whatIHaveToSay = newList;
    pause->invokeFunction = "Blank";
    pause->pauseDelay = 1;
    talk.graph->nodes.Add(pause);
    talk.Join("before.exit", "pause").Join("pause.exit", "after");
    talk.Open("before");
    Scroll().OpenScroll(talk.graph, {});
    WaitForSpeech();
    stage.Frames(60);
    InputEvents::Click({640, 400});
    stage.Frames(45);
    EXPECT_EQ(Scroll().leftParchment->fillAmount, 0);
    EXPECT_TRUE(Scene().dialogueOpen);
    stage.Frames(120);
    EXPECT_EQ(Scroll().leftParchment->fillAmount, 1);
    EXPECT_NE(Scroll().displayText->text.find("Two."), std::string::npos);
    Scroll().InstantClose();
}

// A message in the midst of a talk lets nobody walk off.
TEST_F(Talks, TheScrollGoesOnBehindAMessage) {
    Talk talk;
    talk.Say("before", {"One."}).Say("after", {"Two.", "Three."});
    // Here the node in the middle opens an alert instead of waiting. Shutting the alert must not
    // give the world back to the player, since two lines are still to come.
    const Ref<InvokerNode> task = New<InvokerNode>();
    task->id = "task";
    task->characterInt = 9999;
    task->whatIHaveToSay = newList;
    task->invokeFunction = "OpenAlert";
    task->invokeString = "A bell rings.";
    talk.graph->nodes.Add(task);
    talk.Join("before.exit", "task").Join("task.exit", "after");
    talk.Open("before");
    Scroll().OpenScroll(talk.graph, {});
    WaitForSpeech();
    stage.Frames(60);
    InputEvents::Click({640, 400});
    stage.Frames(20);
    const Vec2 before = Leader().object.Position();
    CloseAlert();
    EXPECT_FALSE(Shown().buttonLineUp[0]->IsActive());
    // The clicks aim at the ground two steps off and would move the leader if the talk let them
    // through. The loop stops as soon as closeScroll is set, so that no click lands after the talk
    // and sends him walking.
    for (int clicks = 0; clicks < 6 && !Scroll().closeScroll && Scroll().object.IsActive(); ++clicks) {
        ClickOn(before + Vec2{-2, -2});
        stage.Frames(30);
    }
    stage.Frames(60);
    EXPECT_EQ(Vec2(Leader().object.Position()), before);
    EXPECT_FALSE(Scroll().object.IsActive());
    EXPECT_FALSE(Shown().aMenuIsOpen() || Scene().clickingDeactivated);
}

// What they name is there: things, creatures, people and steps.
TEST_F(Talks, QuestsAskForWhatThereIs) {
    // First gathers the identified names of the items in each template folder, then holds the
    // quest steps against them. The file name without its ending is what Templates is asked for.
    std::set<std::string> things;
    for (const auto& kind : std::filesystem::directory_iterator(std::string(contentFolder) + "/templates/Prefabs/Items"))
        for (const Handle<Object>& thing : Content::Templates("Prefabs/Items/" + kind.path().stem().string()))
            if (const Handle<ItemHolder> holder = thing->Get<ItemHolder>()) things.insert(holder->itemBase->identifiedName);
    for (const Ref<QuestBase>& quest : Saved().defaultQuestHolder->myQuests)
        for (const Ref<QuestPhaseBase>& phase : quest->phases) {
            SCOPED_TRACE(phase->phaseName);
            EXPECT_EQ(phase->parentQuestName, quest->questName);
            const std::string& method = phase->solveMethod;
            // The wanted things are split twice, the second time at '|', and a name that no item
            // bears fails with that name in the message.
            if (method == "Give" || method == "Acquire") for (const std::string_view items : Parts(phase->itemToAcquire)) for (const std::string_view item : Parts(items, '|')) EXPECT_TRUE(things.contains(std::string(item))) << item;
            EXPECT_EQ(phase->needsListener, method != "Talk" && !method.empty()) << "nobody would notice";
        }
}

// Whoever asks for two things takes none before both are there.
TEST_F(Talks, ThingsAreGivenTogether) {
    // The satchel is emptied because the first try must find no apple, while a loaf still has to
    // be there.
    EmptySatchel();
    const Ref<QuestPhaseBase> step = New<QuestPhaseBase>();
    step->solveMethod = "Give";
    step->entitiesToTarget = {"farm_girl"};
    step->itemToAcquire = "Bread Loaf/Apple";
    step->numberNeeded = 9999;
    QuestListener& watcher = *Tracker::ST->gameManager->Add<QuestListener>();
    watcher.thisPhase = step;
    const Handle<Object> girl = Object::FindActive("farm_girl_1-1");
    Shown().currentTalker = girl;
    EXPECT_FALSE(watcher.TestOnCommand(*girl->Get<EntityController>()));
    const int loaves = Parser::GetItemNumberInGroupInvAndChests("Bread Loaf");
    EXPECT_GT(loaves, 0);

    const Handle<Object> apple = Party().GenerateItem("apple_1-1", "Items/Food");
    Gifts::Keep(apple, apple->Get<ItemHolder>()->itemBase);
    EXPECT_TRUE(watcher.TestOnCommand(*girl->Get<EntityController>()));
    EXPECT_TRUE(step->completed);
    EXPECT_EQ(Parser::GetItemNumberInGroupInvAndChests("Bread Loaf"), loaves - 1);
    EXPECT_FALSE(Parser::FindItemInGroupInvAndChests("Apple"));
}

TEST_F(Talks, SignsNotesAndBooksAreRead) {
    ClickOn(Object::FindActive("Signpost")->Position());
    EXPECT_FALSE(Shown().alertController->plaqueOpen) << "too far away";
    GoTo({14, 15});
    ClickOn(Object::FindActive("Signpost")->Position());
    EXPECT_TRUE(Shown().alertController->plaqueOpen);
    EXPECT_TRUE(Shown().alertController->displayText->text.starts_with("North: the hill.")) << Shown().alertController->displayText->text;
    Look("sign");
    CloseAlert();

    const Handle<Object> book = Party().GenerateItem("book_1-1", "Items/Book");
    Shown().Bags().currentItem = book;
    // A book from the bags opens in the same view as a talk, two pages at a time, hence the second
    // text.
    Shown().Bags().ReadNote();
    ASSERT_TRUE(IsOn(Shown().dialogueBook));
    stage.Frames(2);
    Look("book_pages");
    EXPECT_FALSE(Book().displayText2->text.empty());
    EXPECT_FALSE(IsOn(Book().chapterButtonForward));
    // One turn shows the end of this chapter, where the button for the next chapter can be
    // pressed. Going back from the next chapter lands on these pages, number 2, and not on the
    // title.
    Press(*Book().pageButtonForward);
    EXPECT_EQ(Book().pageNumber, 2);
    EXPECT_FALSE(IsOn(Book().portraitFrame)) << "the title is behind";
    Press(*Book().chapterButtonForward);
    EXPECT_EQ(Book().currentDialogue->current->id, "the moons");
    Press(*Book().chapterButtonBack);
    EXPECT_EQ(Book().pageNumber, 2) << "the last two pages of the chapter before";
    CloseBook();
    EXPECT_EQ(Time::scale, 1);
}

} // namespace
