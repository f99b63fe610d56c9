/*
 * Checks how a talk written as plain text becomes a DialogueGraph. Read writes the text to a file,
 * opens the language and loads the graph. One test then follows the exits from the starting node,
 * and the other expects a single complaint for each broken text.
 */
#include "story/DialogueGraph.h"
#include "tests/text/Translations.h"

namespace {

struct TalkFile : Translations {
    Ref<DialogueGraph> Read(const std::string& text) {
        Write("talks/talk.txt", text);
        Open("en");
        // Drops what was complained of before, so that what a test reads afterwards comes from
        // this text alone.
        Content::Complaints();
        return Content::Load<DialogueGraph>("talk");
    }
};

TEST_F(TalkFile, IsReadInTheOrderOfSpeaking) {
    const Ref<DialogueGraph> talk = Read("Kara: smith_1-1\n= dawn\nIt rains.\nKara: Good.\nBetter than snow.\n! Blank\n* invokeDelay: 2\n-> noon\n= noon\n"
                                         "Zezu: Careful: wet!\n> Stay / Wait -> dawn\n* negative\n> Go\n");
    ASSERT_TRUE(talk);
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>());
    Ref<DialogueNode> at = talk->startingNode;
    EXPECT_EQ(at->characterInt, 100);
    // A part can span several nodes: "Kara:" ends the unnamed speech, so this exit leads to the
    // second node of dawn.
    at = As<DialogueNode>(at->First("exit"));
    EXPECT_EQ(at->trueSpeaker, "smith_1-1");
    EXPECT_EQ(at->displaySpeaker, "Kara");
    EXPECT_EQ(at->whatIHaveToSay.Count(), 2);
    at = As<DialogueNode>(at->First("exit"));
    ASSERT_TRUE(As<InvokerNode>(at));
    EXPECT_EQ(As<InvokerNode>(at)->invokeDelay, 2);
    at = As<DialogueNode>(at->First("exit"));
    EXPECT_EQ(at->whatIHaveToSay[0], "Careful: wet!") << "only names begin a speech";
    // "Stay / Wait" makes two options and "Go" the third. The arrow to dawn and the negative mark
    // hold for Wait, number 1.
    ASSERT_EQ(at->options.Count(), 3);
    EXPECT_TRUE(at->options[1]->negative);
    EXPECT_EQ(at->First("options 1"), talk->startingNode);
    EXPECT_FALSE(at->IsConnected("options 2"));
}

TEST_F(TalkFile, MistakesAreNamedWithTheirLines) {
    struct Case { const char* text; const char* complaint; };
    for (const Case& c : {
        Case{"= a\nHello.\n-> b\n",               "line 3: there is no part b"},
        Case{"= a\nHello.\n! Vanish\n",           "line 3: a 2: there is no scripted action Vanish"},
        Case{"= a\nHello.\n* colour: red\n",      "line 3: nothing here is called colour"},
        Case{"= a\nHello.\n= a\nHello again.\n",  "line 4: there are two parts a"},
        Case{"Hello.\n= a\nHello.\n",             "line 1: before the first part"},
        Case{"// Nothing yet\n",                  "nobody says anything"},
    }) {
        SCOPED_TRACE(c.text);
        Read(c.text);
        const std::vector<std::string> complaints = Content::Complaints();
        ASSERT_EQ(complaints.size(), 1u);
        EXPECT_NE(complaints[0].find(c.complaint), std::string::npos) << complaints[0];
    }
}

} // namespace
