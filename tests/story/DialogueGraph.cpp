/*
 * Builds small talks out of named nodes and checks where the graph stands after a step. One test
 * steps by path numbers with the scroll shown and hidden; the other sends the graph through forks
 * that put their question to the party by a method's name. The position is kept in graph.current,
 * and runningDialogueChain tells whether the talk still goes on.
 */
#include "story/DialogueGraph.h"
#include "platform/Log.h"
#include "story/ScrollController.h"
#include "tests/Game.h"
#include "tests/story/Talk.h"

namespace {

// Answers for the party: yes after no.
struct Fickle : Component {
    DESCRIBED(Fickle)
    void AreYouSure() { bool& answer = Get<PartyController>()->conversationBool; answer = !answer; }
};
// Registers the method under its name, since the forks below name their question in a string.
DESCRIBE(Fickle, AreYouSure);

TEST(DialogueGraph, LeadsOnFromWhereItStands) {
    Game game;
    Talk talk;
    talk.Say("greeting", {}, {"news", "work"}).Say("news").Say("work", {}, {"yes"}).Say("farewell");
    // The order of the joins counts. Two ways lead to farewell, and going back takes the one
    // joined first, to greeting and not to news.
    talk.Join("greeting.options 0", "news").Join("greeting.options 1", "work").Join("greeting.exit", "farewell").Join("news.exit", "farewell");
    DialogueGraph& graph = talk.Open("greeting");

    struct Case { const char* when; const char* from; int path; const char* to; bool isOver; };
    // Small numbers pick an option, 99 and 9991 follow the exit, and 9990 goes back. Greeting has
    // options 0 and 1, so 2 changes nothing, while option 0 of work exists but leads nowhere and
    // ends the talk.
    for (const Case& c : {
        Case{"an option",                      "greeting", 1,    "work",     false},
        Case{"straight on",                    "greeting", 99,   "farewell", false},
        Case{"the next chapter",               "news",     9991, "farewell", false},
        Case{"back, the way joined first",     "farewell", 9990, "greeting", false},
        Case{"back from the beginning",        "greeting", 9990, "greeting", true},
        Case{"an option that leads nowhere",   "work",     0,    "work",     true},
        Case{"an option that is not there",    "greeting", 2,    "greeting", false},
        Case{"nothing follows",                "farewell", 99,   "farewell", true},
    }) {
        SCOPED_TRACE(c.when);
        for (const bool isShown : {true, false}) {
            ScrollController& scroll = game.Serve(game.ui.scrollController);
            scroll.object.SetActive(isShown);
            // Set anew for each run, because a step that ends the talk clears it while the scroll
            // is shown.
            game.scene.runningDialogueChain = true;
            graph.current = talk[c.from];
            graph.current->Step(c.path);
            EXPECT_EQ(graph.current->id, c.to);
            EXPECT_EQ(game.scene.runningDialogueChain, !(c.isOver && isShown)) << "only the scroll closes by itself";
        }
    }

    graph.current = talk["greeting"];
    // If this step were obeyed, the graph would stand at farewell.
    talk["news"]->Step(99);
    EXPECT_EQ(graph.current->id, "greeting") << "nobody steps from where the talk is not";
}

TEST(DialogueGraph, ForksAreNeverShown) {
    Game game;
    game.party.object.Add<Fickle>();
    Talk talk;
    talk.Ask("sure", "AreYouSure").Ask("really", "AreYouSure").Ask("open", "Unknown").Say("farewell");
    // AreYouSure flips its answer at every call, so the two forks get opposite ones. They are
    // joined at different options to match: 1 on the first and 0 on the second.
    talk.Join("sure.options 1", "really").Join("really.options 0", "farewell").Join("farewell.exit", "open");
    DialogueGraph& graph = talk.Open("sure");
    graph.current = graph.startingNode;
    graph.PassForks();
    EXPECT_EQ(graph.current->id, "farewell");

    // Starts to listen only now, so the one warning belongs to the fork whose method nobody has.
    Log::Collector log;
    graph.Continue();
    graph.PassForks();
    EXPECT_EQ(graph.current->id, "open") << "a fork that leads nowhere does not hold the game up";
    EXPECT_EQ(log.warnings.size(), 1u);
}

} // namespace
