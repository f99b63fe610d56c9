/*
 * Checks two rewriters of text against the exact string they produce. The highlighter puts colour
 * tags around topics and reports through a set which topics it met. The wrapper lays a text out in
 * a box and adds spaces so that closing signs do not begin a line; its fixture opens the content
 * folder first, because the widths come from a loaded font.
 */
#include "tests/text/Translations.h"
#include "platform/Label.h"
#include "text/CJKLegacyTextWrapper.h"
#include "text/KeywordAliasHighlighter.h"

namespace {

// "[" and "]" stand for the tags around what is coloured.
TEST(KeywordAliasHighlighter, ColoursWhatThePartyCanAskAbout) {
    struct Case { const char* code; std::vector<std::string> topics; const char *line, *shown; std::set<std::string> found; };
    // What already stands inside a colour tag, closed or not, is not tagged again but still counts
    // as found. A tag in the middle of a word keeps it from matching. An underscore belongs to the
    // word, an apostrophe does not. Greet and blank topics are passed over.
    for (const Case& c : {
        Case{"en", {"Red Wolf", "Wolf"}, "Ask <color=#FF0000>Red Wolf</color> about the red wolf and the wolf.",
                                         "Ask <color=#FF0000>Red Wolf</color> about the [red wolf] and the [wolf].", {"Red Wolf", "Wolf"}},
        Case{"en", {"Red Wolf", "Wolf"}, "the red wolf", "the [red wolf]", {"Red Wolf", "Wolf"}},       // longer first; both are found
        Case{"en", {"Wolf"}, "the wolfhound", "the wolfhound", {}},
        Case{"ja", {"Wolf"}, "the wolfhound", "the [wolf]hound", {"Wolf"}},                             // words need no gaps there
        Case{"en", {"Wolf"}, "a w<b>olf</b>, <i", "a w<b>olf</b>, <i", {}},
        Case{"en", {"Wolf"}, "<color=#FF0000>a wolf", "<color=#FF0000>a wolf", {"Wolf"}},
        Case{"en", {"Mine"}, "The MINES are deep, the diggings deeper.", "The [MINES] are deep, the [diggings] deeper.", {"Mine"}},
        Case{"en", {"Greet", " ", "Mine"}, "greet", "greet", {}},
        Case{"en", {"Épée"}, "l'ÉPÉE, épée_2", "l'[ÉPÉE], épée_2", {"Épée"}},
    }) {
        SCOPED_TRACE(c.line);
        const auto keyword = [](const std::string& topic) { return topic; };
        // Aliases are parted by bars, and the blank one between them must be ignored. The set gets
        // the topic Mine, not the alias that matched.
        const auto aliases = [](const std::string& topic) { return topic == "Mine" ? "mines | |diggings" : ""; };
        std::set<std::string> found;
        std::string expected;
        for (char letter : std::string(c.shown)) expected += letter == '[' ? "<color=#934141>" : letter == ']' ? "</color>" : std::string(1, letter);
        EXPECT_EQ(KeywordAliasHighlighter::Highlight(c.line, c.topics, keyword, aliases, c.code, found), expected);
        EXPECT_EQ(found, c.found);
    }
}

struct CJKLegacyTextWrapperTest : testing::Test {
    Stage stage;
    CJKLegacyTextWrapperTest() { Content::Open(contentFolder); }
    TextSettings Box(float width) { return {.font = Content::Load<Font>("Chinese"), .size = 16, .box = {width, 500}, .language = "zh", .breaksInsideCJK = true}; }
};

TEST_F(CJKLegacyTextWrapperTest, ClosingSignsTakeTheWordBeforeThemAlong) {
    struct Case { const char* text; int passes; const char* fixed; };
    // Three letters of 16 fit in 50, so the full stop would begin the second line; the space
    // before 匙 sends both down together. One pass mends one place, which is why the third row
    // leaves its second sentence as it was.
    for (const Case& c : {
        Case{"有钥匙。", 12, "有钥 匙。"},
        Case{"有<b>钥匙</b>。", 12, "有<b>钥 匙</b>。"},
        Case{"有钥匙。有钥匙。", 1, "有钥 匙。有钥匙。"},
        Case{"有钥）。", 12, "有     钥）。"},                        // two stay together; spaces at a line end are not seen
        Case{"有钥匙", 12, "有钥匙"},
        Case{"有钥匙\n。有", 12, "有钥匙\n。有"},                   // the text itself begins a line so
    }) {
        std::string text = c.text;
        // The result must be true exactly when the text was changed. Making one side a std::string
        // compares the characters instead of two pointers.
        EXPECT_EQ(CJKLegacyTextWrapper::FixLineStartPunctuation(text, Box(50), c.passes), c.text != std::string(c.fixed));
        EXPECT_EQ(text, c.fixed);
    }
    // Seven letters take 112 of the 115, so the percent sign would fall to the next line. The
    // space goes before the whole number, not between its digits.
    std::string number = "力量增加了５０％";
    EXPECT_TRUE(CJKLegacyTextWrapper::FixLineStartPunctuation(number, Box(115), 12));
    EXPECT_EQ(number, "力量增加了 ５０％") << "a number stays with its percent sign";
}

TEST_F(CJKLegacyTextWrapperTest, NoLineOfALabelBeginsWithAClosingSign) {
    Label& label = stage.Add<Label>();
    label.object.Add<Element>()->sizeDelta = {80, 500};
    label.font = Content::Load<Font>("Chinese");
    label.fontSize = 16;
    label.text = "他说：“有钥匙！”（大概），力量增加了50%。钥匙 ：没有。";
    EXPECT_TRUE(CJKLegacyTextWrapper::FixLineStartPunctuation(label, 12)) << "the space before the colon would let it begin a line";
    for (const TextLayout::Line& line : label.Layout().Lines()) EXPECT_FALSE(std::string_view("。，！”）%：").find(label.text.substr(std::size_t(line.byte), 3)) != std::string::npos) << label.text.substr(std::size_t(line.byte));
}

} // namespace
