/*
 * Checks numbers on their way to text and back, mostly with tables of cases. Writing avoids
 * exponents and needless zeros, reading takes the whole text or gives nullopt, and Compose fills
 * numbered placeholders or reports the mistake instead of a text.
 */
#include "platform/NumberText.h"
#include <gmock/gmock.h>

TEST(NumberText, FloatsAreWrittenAsPlayersReadThem) {
    struct Case { float value; const char* text; };
    // Fractions end after seven digits: a third becomes 0.3333333, and 8388607.5 is rounded to
    // 8388608.
    for (const Case& c : {
        Case{5, "5"}, Case{-0.f, "0"}, Case{2.5f, "2.5"}, Case{-1.f / 3, "-0.3333333"}, Case{0.1f, "0.1"},
        Case{16777216, "16777216"}, Case{0.00001f, "0.00001"}, Case{0.0000123f, "0.0000123"}, Case{8388607.5f, "8388608"},
    }) EXPECT_EQ(NumberText(c.value), c.text);
    EXPECT_EQ(NumberText(7.940001f, 6), "7.94");
    // The limit of 6 digits shortens the fraction alone; the seven digits before the point all
    // stay.
    EXPECT_EQ(NumberText(1234567.5f, 6), "1234568");
    EXPECT_EQ(NumberText(0.1), "0.1");
    EXPECT_EQ(NumberText(-12), "-12");
}

TEST(NumberText, ReadsWholeTextsOnly) {
    EXPECT_EQ(ReadWhole(" -12 "), -12);
    // A single comma counts as the decimal point; with a second one, or a point besides, the text
    // is refused.
    EXPECT_EQ(ReadFloat("12,5"), 12.5f);
    EXPECT_EQ(ReadFloat("-.75"), -0.75f);
    EXPECT_EQ(ReadFloat("+3"), 3.f);
    EXPECT_EQ(ReadDouble("1E-05"), 1e-5);
    // 4294967296 is 2 to the 32nd, one more than 32 bits can hold.
    for (const char* text : {"", " ", "-", "12a", "4294967296", "1.0"}) EXPECT_EQ(ReadWhole(text), std::nullopt) << text;
    for (const char* text : {"", ".", "1,250.5", "1,2,3", "nan", "inf", "1e99", "+-1", "0x10"}) EXPECT_EQ(ReadFloat(text), std::nullopt) << text;
}

TEST(NumberText, ComposesPatterns) {
    struct Case { const char* pattern; const char* text; };
    // Halves go to the even neighbour: 2.5 with {2:0} gives 2, and -1234567.5 with N0 ends in 8. A
    // width of 2 doesn't cut the four letters of {0}.
    for (const Case& c : {
        Case{"{0} found {1} in {0}", "Brak found 7 in Brak"},
        Case{"{{{1}}}", "{7}"},
        Case{"[{0,6}|{0,-6}|{0,2}]", "[  Brak|Brak  |Brak]"},
        Case{"{1:00}:{2:00}", "07:02"},
        Case{"{2:0.00} {2:F1} {2:0} {2,7:0.0}", "2.50 2.5 2     2.5"},
        Case{"{3:N0} {3:N2} {1:N0}", "-1,234,568 -1,234,567.50 7"},
        Case{"{0:0.00}", "Brak"},
        Case{"", ""},
    }) EXPECT_EQ(Compose(c.pattern, {"Brak", 7, 2.5f, -1234567.5}).text, c.text);
}

TEST(NumberText, NamesTheMistakeInAPattern) {
    struct Case { const char* pattern; const char* mistake; };
    for (const Case& c : {
        Case{"{1} found", "{1} has no argument"},
        Case{"lost } here", "alone"},
        Case{"open {0", "alone"},
        Case{"{x}", "{x} is no placeholder"},
        Case{"{}", "{} is no placeholder"},
        Case{"{-1}", "{-1} is no placeholder"},
        Case{"{0,99999999}", "no placeholder"},
        Case{"{0:yy}", "unknown number format"},
    }) {
        // There is one argument, number 0, so {1} is well formed but has nothing to show.
        const Composed composed = Compose(c.pattern, {1});
        EXPECT_FALSE(composed) << c.pattern;
        EXPECT_THAT(composed.mistake, testing::HasSubstr(c.mistake));
    }
}
