/*
 * Lays texts out with the game's fonts and measures the result: where lines end, where letters
 * stand, which tags and signs are replaced. A test goes from TextSettings through LayOut to
 * questions about lines, letter boxes, colours and glyphs, which all speak of the last text laid
 * out. Letters are counted without the tags, while a line also knows its character and byte in the
 * text as given. Heights run upward from the top of the box, so what lies lower has a negative y.
 * The last test feeds it random scraps.
 */
#include "platform/TextLayout.h"
#include "platform/Log.h"
#include "platform/Unicode.h"
#include <fstream>
#include <gtest/gtest.h>
#include <numeric>
#include <random>
#include <unistd.h>

namespace {

struct TextLayoutTest : testing::Test {
    // Opened anew for each test, because Content is shared and the test with the missing fonts
    // leaves it at a folder of its own.
    TextLayoutTest() { Content::Open(contentFolder); }

    static TextSettings In(const char* font, const char* language, float width, float size = 16) {
        TextSettings settings;
        settings.font = Content::Load<Font>(font);
        settings.language = language;
        // The height of 100 is relied on where tests work out free space or the best size.
        settings.box = {width, 100};
        settings.size = size;
        return settings;
    }
    // The lines as texts, parted by "|".
    static std::string Lines(const std::string& text, const TextSettings& settings) {
        TextLayout layout;
        EXPECT_TRUE(layout.LayOut(text, settings));
        std::string lines;
        for (std::size_t i = 0; i < layout.Lines().size(); ++i) {
            // A line reaches to the first byte of the next one, so the spaces and the line break
            // at its end belong to it. The last line reaches to the end of the text.
            const std::size_t start = std::size_t(layout.Lines()[i].byte), end = i + 1 < layout.Lines().size() ? std::size_t(layout.Lines()[i + 1].byte) : text.size();
            lines += (i ? "|" : "") + text.substr(start, end - start);
        }
        return lines;
    }
};

// Plain letters stand as they are, coloured ones in brackets, the text's tail after the last tag included.
std::string Seen(const std::string& text) {
    TextLayout layout;
    layout.LayOut(text, {});
    std::vector<TextLayout::Glyph> glyphs;
    std::string seen;
    const Color ink{0, 0, 0, 1};
    bool isColored = false;
    // Goes one step past the last letter. That step counts as uncoloured and closes a bracket
    // still open, as in "<color=#ff0000>ab", which gives "[xx]".
    for (int i = 0; i <= layout.LetterCount(); ++i) {
        // The end is not a letter and has no colour to ask for, so the count is checked first.
        const bool colored = i < layout.LetterCount() && layout.LetterColor(i, ink) != ink;
        if (colored != isColored) seen += colored ? '[' : ']';
        isColored = colored;
        if (i < layout.LetterCount()) seen += layout.LetterBox(i).Size().x > 0 ? 'x' : '.';
    }
    return seen;
}

} // namespace

TEST_F(TextLayoutTest, FiguresLookLikeTheirWord) {
    const auto width = [](const char* font, const char* text, int letter) {
        TextLayout layout;
        layout.LayOut(text, In(font, "ja", 1000));
        return layout.LetterBox(letter).Size().x;
    };
    // Letter 3 is the 8. Beside the ideograph it is as wide as in the Chinese font, although Title
    // has an 8 of another width, as the next line shows.
    EXPECT_EQ(width("Title", "剣 (8)", 3), width("Chinese", "剣 (8)", 3));
    EXPECT_NE(width("Title", "8", 0), width("Chinese", "8", 0));
}

TEST_F(TextLayoutTest, KnownTagsTakeNoRoomAndOthersAreText) {
    struct Case { const char* text; const char* seen; };
    // An inner colour gives way to the outer one when it ends, so the c of the third case is still
    // coloured. Closing another tag does not end a colour. A tag with a missing, needless or
    // malformed value stays text and counts letter by letter: "<size=>" is seven.
    for (const Case& c : {
        Case{"<color=#ff0000>ab</color>c", "[xx]x"},
        Case{"<color=#ffffffx>ab</color>c", "[xx]x"},
        Case{"<color=#FF000080>a<color=#00ff00>b</color>c</color>d", "[xxx]x"},
        Case{"<color=#ff0000>ab", "[xx]"},
        Case{"<i><color=#ff0000>a</i>b</color>c", "[xx]x"},
        Case{"</b>a<b>b<size=30>c</size></b>", "xxx"},
        Case{"<x>", "xxx"},
        Case{"a<b", "xxx"},
        Case{"<size=>", "xxxxxxx"},
        Case{"<b=1>", "xxxxx"},
        Case{"<color=#12>", "xxxxxxxxxxx"},
        Case{"", ""},
    }) EXPECT_EQ(Seen(c.text), c.seen) << c.text;
}

TEST_F(TextLayoutTest, FadingATextFadesItsColouredLetters) {
    TextLayout layout;
    layout.LayOut("<color=#ff000080>a</color>b", {});
    // The tag's opacity of 0x80 is 128 of 255 and is multiplied by that of the ink. A letter
    // without a tag takes the ink as it is.
    EXPECT_EQ(layout.LetterColor(0, {0, 0, 0, 0.5f}), (Color{1, 0, 0, 128 / 255.f * 0.5f}));
    EXPECT_EQ(layout.LetterColor(1, {0, 0, 0, 0.5f}), (Color{0, 0, 0, 0.5f}));
}

TEST_F(TextLayoutTest, LinesEndWhereTheLanguageLetsThem) {
    struct Case { const char* font; const char* language; float width; bool breaksInsideCJK; const char* lines; };
    // At size 16 a width of 50 holds three full-width signs (48) but not four (64). A full stop
    // may not begin a line unless breaksInsideCJK is set, so without it the sign before goes down
    // too. A text that ends in a line break has one more, empty line.
    for (const Case& c : {
        Case{"Book", "en", 100, false, "The old |ferryman  |counts."},
        Case{"Book", "en", 40, false, "Willo|w "},                                      // a word too long for any line is cut
        Case{"Book", "en", 200, false, "one\n|\n|two\n|"},
        Case{"Chinese", "zh", 50, false, "有钥|匙。"},
        Case{"Chinese", "zh", 50, true, "有钥匙|。"},
        Case{"Japanese", "ja", 50, false, "これ|だって"},                               // "これだ" would fit
        Case{"Japanese", "ja", 100, false, "ガモンと|ミアラが巡る"},
        Case{"Japanese", "ja", 130, false, "扉を|押してみましょう"},
        Case{"Japanese", "ja", 130, false, "パンまで|思い描いてしまう"},
        Case{"Japanese", "ja", 130, false, "名前が|気に入らなければ"},
        Case{"Book", "fr", 60, false, "Il dit |« oui » : |non !"},
        Case{"Korean", "ko", 70, false, "늙은 |뱃사공은 |배를"},
    }) {
        // The text is the expected answer without its bars, so no case may contain a bar of its
        // own.
        std::string text = c.lines;
        std::erase(text, '|');
        TextSettings settings = In(c.font, c.language, c.width);
        settings.breaksInsideCJK = c.breaksInsideCJK;
        EXPECT_EQ(Lines(text, settings), c.lines);
    }
}

// Where punctuation begins a line, the game puts a space before the last word to take it along.
TEST_F(TextLayoutTest, ASpaceTakesAWordToTheNextLine) {
    TextSettings settings = In("Chinese", "zh", 50);
    settings.breaksInsideCJK = true;
    EXPECT_EQ(Lines("有钥匙。", settings), "有钥匙|。");
    // The space offers an earlier place to break, and the last two signs go down together,
    // although the full stop could stand alone here.
    EXPECT_EQ(Lines("有钥 匙。", settings), "有钥 |匙。");
}

TEST_F(TextLayoutTest, LinesKnowTheirPlaceInTheTextAsGiven) {
    TextLayout layout;
    ASSERT_TRUE(layout.LayOut("<b>é剣</b>\n<color=#ff0000>ok</color>\n", In("Book", "en", 100)));
    ASSERT_EQ(layout.Lines().size(), 3u);
    const TextLayout::Line& second = layout.Lines()[1];
    const TextLayout::Line& last = layout.Lines()[2];
    // Letters are é, 剣 and the line break, so the next is number 3. With tags the characters are 3
    // + 2 + 4 + 1 + 15 = 25. In UTF-8 é takes two bytes and 剣 three, which adds 3 and gives 28.
    // The line begins behind the colour tag, not before it.
    EXPECT_EQ(std::tuple(second.letter, second.character, second.byte), std::tuple(3, 25, 28));
    EXPECT_EQ(std::tuple(last.letter, last.character, last.byte), std::tuple(6, 36, 39));
    // Letter 6 is the end of the text. It has a place as well, at the start of the empty last
    // line.
    EXPECT_EQ(layout.LetterBox(6).low.x, 0);
}

TEST_F(TextLayoutTest, FrenchSignsStandApart) {
    const auto width = [](const char* text, const char* language) {
        TextLayout layout;
        layout.LayOut(text, In("Book", language, 1000));
        return layout.PreferredWidth();
    };
    // The margin of 2 asks for a real gap, not a difference from rounding. Tags between a word and
    // its sign must not hide the word.
    for (const char* text : {"Vie: 5", "<b>Vie</b>: 5", "Vraiment?", "50%"}) EXPECT_GT(width(text, "fr"), width(text, "en") + 2) << text;
    // None of those signs stands here, yet it grows wider. Four figures as in 2026 and those
    // behind a decimal point keep their width, as the next line checks.
    EXPECT_GT(width("560 / 10000", "fr"), width("560 / 10000", "en") + 2);
    // A sign that already has its space gets no second one, and a colon between figures or a sign
    // without a word before it gets none.
    for (const char* text : {"Vie : 5", "12:30", "Non ?!", "!", "2026", "0.33333"}) EXPECT_EQ(width(text, "fr"), width(text, "en")) << text;
}

// The game puts texts together with the signs of its code. Each language shows its own.
TEST_F(TextLayoutTest, SignsAreThoseOfTheLanguage) {
    const auto pictures = [](const char* text, const char* language) {
        TextLayout layout;
        // Compared as a string, since two char pointers would compare addresses.
        layout.LayOut(text, In(language == std::string("ja") ? "Japanese" : "Book", language, 1000));
        std::vector<TextLayout::Glyph> glyphs;
        layout.AddGlyphs(glyphs, {});
        std::vector<GlyphKey> all;
        for (const TextLayout::Glyph& glyph : glyphs) all.push_back(glyph.picture);
        return all;
    };
    // The second text is laid out in English with the same font, so equal pictures show that the
    // French side exchanged the signs. A version number with two points is left alone, and an x
    // becomes a times sign only right beside a figure. Places are not compared, only pictures.
    for (const auto& [typed, read] : {std::pair{"2.5x et 0.25.", "2,5× et 0,25."}, {"v 1.9.0", "v 1.9.0"}, {"10. 3 .5 A.5", "10. 3 .5 A.5"}, {"5 X2, X 3", "5 ×2, X 3"}})
        EXPECT_TRUE(pictures(typed, "fr") == pictures(read, "en")) << typed;
    // Both sides are Japanese here, and the second already has the signs expected. Between figures
    // the colon and the hyphen stay.
    for (const auto& [typed, read] : {std::pair{"値段: 40", "値段：40"}, {"犬:ワン！", "犬：ワン！"}, {"筋力, 敏捷", "筋力、敏捷"}, {"構え。 使う", "構え。使う"}, {"ソ-ドニス", "ソ・ドニス"}, {"12:30 2-3", "12:30 2-3"}})
        EXPECT_TRUE(pictures(typed, "ja") == pictures(read, "ja")) << typed;
}

TEST_F(TextLayoutTest, WidthCountsSpacesOnlyWhereTheyAreSeen) {
    TextSettings settings = In("Book", "en", 1000);
    TextLayout layout;
    layout.LayOut(" ", settings);
    const float space = layout.PreferredWidth();
    EXPECT_GT(space, 2);
    layout.LayOut("old ferry", settings);
    const float whole = layout.PreferredWidth();
    layout.LayOut("old ferry ", settings);
    // At the end of the text a space counts in full, unlike one where a line was wrapped.
    EXPECT_NEAR(layout.PreferredWidth(), whole + space, 0.01f);

    settings.box.x = whole;                     // a box made to measure holds the text in one line
    layout.LayOut("old ferry", settings);
    EXPECT_EQ(layout.Lines().size(), 1u);
    settings.box.x = whole - 1;
    settings.alignment = {1, 1};
    layout.LayOut("old ferry", settings);
    ASSERT_EQ(layout.Lines().size(), 2u);
    // Letter 2 is the d of "old". Aligned to the right, it must touch the edge of the box.
    EXPECT_NEAR(layout.LetterBox(2).high.x, whole - 1, 0.01f) << "the space at the end of a wrapped line moves nothing";
}

TEST_F(TextLayoutTest, BestFitIsTheLargestSizeThatFitsWithWholeWords) {
    TextSettings settings = In("Book", "en", 120);
    settings.bestFit = true;
    TextLayout layout, larger;
    for (const char* text : {"The old ferryman ties his boat to the willow", "Incantations", "老船夫把船系在柳树上，数了两遍硬币。"}) {
        SCOPED_TRACE(text);
        layout.LayOut(text, settings);
        const auto fits = [&](const TextLayout& it) {
            for (const auto& line : it.Lines()) if (line.width > 120.01f || (line.byte && text[0] == 'I')) return false;
            return it.PreferredHeight() <= 100.01f;
        };
        EXPECT_TRUE(fits(layout));
        TextSettings next = settings;
        next.bestFit = false;
        // One size more, laid out without the search, must fail. That makes the size found the
        // largest and not just one that fits.
        next.size = layout.Size() + 1;
        larger.LayOut(text, next);
        EXPECT_FALSE(fits(larger));
    }
    layout.LayOut("I", settings);
    // There is room for more, so it is the upper limit of the settings that stops the search.
    // Below, a height of 5 is too small for any size allowed, and the lower limit wins.
    EXPECT_EQ(layout.Size(), 40);
    settings.box.y = 5;
    layout.LayOut("I", settings);
    EXPECT_EQ(layout.Size(), 10) << "never smaller than allowed";
}

TEST_F(TextLayoutTest, StandsWhereItIsAligned) {
    TextSettings settings = In("Book", "en", 300);
    settings.lineSpacing = 1.5f;
    TextLayout layout;
    for (const Vec2 alignment : {Vec2{0, 1}, Vec2{0.5f, 0.5f}, Vec2{1, 0}}) {
        settings.alignment = alignment;
        layout.LayOut("Will\nowing", settings);
        const Box first = layout.LetterBox(0), last = layout.LetterBox(layout.LetterCount() - 1);
        const float free = 100 - layout.PreferredHeight();
        // An alignment of 1 puts the text at the top with no free space above it, 0 puts it at the
        // bottom, and 0.5 leaves half of the space on either side.
        EXPECT_NEAR(first.high.y, -free * (1 - alignment.y), 0.01f);
        EXPECT_NEAR(last.low.y, -100 + free * alignment.y, 0.01f);
        EXPECT_NEAR(last.high.x, 300 - (300 - layout.Lines()[1].width) * (1 - alignment.x), 0.01f);
        // Both boxes have the full height of a line, so their distance is that height times the
        // line spacing.
        EXPECT_NEAR(first.high.y - last.high.y, first.Size().y * 1.5f, 0.01f);
    }
    settings.overflows = false;
    // One less than both lines need, so the second no longer fits.
    settings.box.y = layout.PreferredHeight() - 1;
    layout.LayOut("Will\nowing", settings);
    EXPECT_EQ(layout.Lines().size(), 1u) << "a line that does not fit whole is left out";
    // The height asked for is still that of the whole text; otherwise a box could not learn how
    // far to grow.
    EXPECT_GT(layout.PreferredHeight(), settings.box.y);
}

// Colours, other screens and typing letter by letter must not move what already stands.
TEST_F(TextLayoutTest, LettersKeepTheirPlaces) {
    const std::string text = "AVATAR: Two crossed the “old” ferry, 剣と盾 (fifty)";
    const TextSettings settings = In("Book", "en", 130);
    TextLayout plain, colored, large;
    plain.LayOut(text, settings);
    std::string tagged;
    // Gives each letter a tag of its own. Pairs that a font moves closer, like AV, must not be
    // parted by that.
    for (char32_t c : Unicode::Characters(text)) tagged += "<color=#ff0000>" + Unicode::Text({&c, 1}) + "</color>";
    colored.LayOut(tagged, settings);
    TextSettings threefold = settings;
    threefold.size *= 3;
    // Size and box grow alike, so the lines break at the same words and each place is simply three
    // times as far out.
    threefold.box = threefold.box * 3;
    large.LayOut(text, threefold);
    ASSERT_EQ(plain.LetterCount(), Unicode::Count(text));
    ASSERT_EQ(colored.LetterCount(), plain.LetterCount());
    for (int i = 0; i < plain.LetterCount(); ++i) {
        EXPECT_EQ(plain.LetterBox(i), colored.LetterBox(i)) << i;
        EXPECT_NEAR(Length(plain.LetterBox(i).low * 3 - large.LetterBox(i).low), 0, 0.01f) << i;
    }

    std::vector<TextLayout::Glyph> whole, typed;
    plain.AddGlyphs(whole, {.corner = {10, 500}});
    // The limit applies to the drawing and not to the text, so lines are broken as for the whole
    // and no word jumps while it is typed.
    plain.AddGlyphs(typed, {.corner = {10, 500}, .letters = 20});
    ASSERT_EQ(typed.size(), 17u) << "three of the letters are spaces";
    for (std::size_t i = 0; i < typed.size(); ++i) EXPECT_EQ(typed[i].place, whole[i].place);
}

TEST_F(TextLayoutTest, ReusingALayoutChangesNothing) {
    TextLayout reused;
    const std::string text = "The <b>old</b> ferryman counts the <size=30>coins</size> twice.";
    // The 60 returns at the end, after wider, bold and best-fit layouts have passed through the
    // same object and could have left something behind.
    for (float width : {60.f, 200.f, 90.f, 1000.f, 60.f}) {
        for (bool isBold : {false, true}) {
            TextSettings settings = In("Book", "en", width);
            settings.isBold = isBold;
            settings.bestFit = width == 90;
            TextLayout fresh;
            fresh.LayOut(text, settings);
            reused.LayOut(text, settings);
            ASSERT_EQ(reused.Lines().size(), fresh.Lines().size());
            // The end of the text is compared as well, hence the <=.
            for (int i = 0; i <= fresh.LetterCount(); ++i) EXPECT_EQ(reused.LetterBox(i), fresh.LetterBox(i));
        }
    }
}

TEST_F(TextLayoutTest, PicturesShowTheLetters) {
    const auto ink = [](const TextSettings& settings, float outline = 0) {
        TextLayout layout;
        layout.LayOut("剣", settings);
        std::vector<TextLayout::Glyph> glyphs;
        layout.AddGlyphs(glyphs, {.outline = outline});
        const GlyphPicture picture = DrawGlyph(glyphs.front().picture);
        EXPECT_EQ(picture.coverage.size(), std::size_t(picture.width * picture.height));
        // With an outline the sign gives two glyphs, and the one measured is the first.
        EXPECT_EQ(glyphs.size(), outline > 0 ? 2u : 1u);
        return std::accumulate(picture.coverage.begin(), picture.coverage.end(), 0);
    };
    TextSettings settings = In("Book", "ja", 100, 32);
    const int regular = ink(settings);
    // At least a tenth of a square of 32 by 32 must be covered, where 255 is full cover: 26112. An
    // empty picture would fail.
    EXPECT_GT(regular, 32 * 32 * 255 / 10);
    EXPECT_GT(ink(settings, 2), regular * 1.5f) << "an outline surrounds the letter";
    settings.isBold = true;
    EXPECT_GT(ink(settings), regular * 1.1f) << "bold is made where no file has it";
}

TEST_F(TextLayoutTest, AnotherFontTakesTheMissingOnesPlace) {
    const auto folder = std::filesystem::temp_directory_path() / ("tessarine-fonts-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder / "fonts");
    // Runes and Lost name the same file, which does not exist. Only Runes has another font to turn
    // to.
    std::ofstream(folder / "fonts/fonts.json") << R"([
        {"name": "Runes", "package": "fonts-runes", "regular": "/nowhere/Runes.ttf", "fallbacks": ["Plain"]},
        {"name": "Lost", "package": "fonts-runes", "regular": "/nowhere/Runes.ttf"},
        {"name": "Plain", "regular": "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"}])";
    Content::Open(folder);
    Log::Collector log;
    TextSettings settings;
    settings.font = Content::Load<Font>("Runes");
    TextLayout layout;
    EXPECT_TRUE(layout.LayOut("ok", settings));
    EXPECT_GT(layout.PreferredWidth(), 10);
    settings.font = Content::Load<Font>("Lost");
    EXPECT_FALSE(layout.LayOut("ok", settings));
    // Even without a usable font there is a line and a box of no size for each letter, so callers
    // need no special case.
    EXPECT_EQ(layout.Lines().size(), 1u);
    EXPECT_EQ(layout.LetterBox(1).Size(), Vec2());
    EXPECT_EQ(log.warnings.size(), 1u) << "one line for one file";
    std::filesystem::remove_all(folder);
}

// Texts come from translations and from what players type.
TEST_F(TextLayoutTest, NoTextBreaksIt) {
    // Among the scraps are a byte that is no UTF-8, a sign cut off after two of its three bytes,
    // an accent without a letter, a joiner and a word too long for any of the boxes.
    const std::string pieces[] = {"<color=#", "ff0000", "80", ">", "</color>", "<i>", "</i>", "<size=", "26", "<b>", "</b>", "<", "/", "x", "\n", " ", "船", "。",
        "\xff", "\xe2\x80", "é", "😀", "\xCC\x81", "\r", "</size>", "0", "color=", "\t", "\xe2\x80\x8d", "한국", std::string(60, 'W')};
    // A fixed seed, so a text that fails once fails again.
    std::mt19937 random(7);
    const auto below = [&](std::size_t end) { return std::size_t(random() % end); };
    TextLayout layout;
    std::vector<TextLayout::Glyph> glyphs;
    for (int round = 0; round < 3000; ++round) {
        std::string text;
        for (std::size_t count = below(14); count > 0; --count) text += pieces[below(std::size(pieces))];
        TextSettings settings;
        // Width and height may be 0, and there too the layout must come to an end.
        settings.box = {float(below(120)), float(below(60))};
        settings.language = round % 2 ? "zh" : "en";
        settings.bestFit = round % 3 == 0;
        settings.overflows = round % 5 != 0;
        SCOPED_TRACE(text);
        ASSERT_TRUE(layout.LayOut(text, settings));
        // Starts at -1 so that the first line may begin at letter 0. Each further line must begin
        // later than the one before, which rules out lines that take nothing.
        int letter = -1;
        for (const TextLayout::Line& line : layout.Lines()) {
            ASSERT_GT(line.letter, letter);
            ASSERT_LE(line.letter, layout.LetterCount());
            ASSERT_LE(line.byte, int(text.size()));
            ASSERT_GE(line.width, 0);
            letter = line.letter;
        }
        for (int i = 0; i <= layout.LetterCount(); ++i) ASSERT_GE(layout.LetterBox(i).Size().x, 0);
        glyphs.clear();
        layout.AddGlyphs(glyphs, {.letters = int(below(20))});
    }
}
