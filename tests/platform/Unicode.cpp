/*
 * Feeds the text functions with broken bytes, many scripts and a Turkish locale, and holds their
 * answers to byte places and whole characters.
 */
#include "platform/Unicode.h"
#include <gtest/gtest.h>
#include <unicode/uloc.h>

TEST(Unicode, BrokenTextIsWalkedToItsEnd) {
    const std::string broken = "a\xff剣\xc3";
    EXPECT_EQ(Unicode::Characters(broken), U"a\xfffd剣\xfffd");
    EXPECT_EQ(Unicode::Count(broken), 4);
    // The bytes are a at 0, the stray one at 1, 剣 from 2 to 4 and the cut-off one at 5. A broken
    // byte counts as one character, and an index past the end gives the size, 6.
    EXPECT_EQ(Unicode::ByteOf(broken, 3), 5u);
    EXPECT_EQ(Unicode::ByteOf(broken, 9), broken.size());
    // A lone surrogate has no UTF-8 form, so it becomes the three bytes of U+FFFD.
    EXPECT_EQ(Unicode::Text(U"é剣\xd800"), "é剣\xef\xbf\xbd");
    EXPECT_EQ(Unicode::Find(broken, "剣"), (Unicode::Place{2, 5}));
    EXPECT_EQ(Unicode::Trimmed("\xff "), "\xff");
}

TEST(Unicode, CharactersOfEveryScriptHaveTheirKind) {
    // The loop also meets the null that ends the literal; the if skips it.
    for (char32_t c : U"aÉя剣か한5５") if (c) EXPECT_TRUE(Unicode::IsLetterOrDigit(c)) << std::hex << unsigned(c);
    for (char32_t c : U"²_-・\u0301") if (c) EXPECT_FALSE(Unicode::IsLetterOrDigit(c)) << std::hex << unsigned(c);
    for (char32_t c : U"\u0301\u0903\u20DD") if (c) EXPECT_TRUE(Unicode::IsMark(c)) << std::hex << unsigned(c);
    EXPECT_EQ(Unicode::Trimmed("\u3000\t ok go\u00a0\n"), "ok go");
    EXPECT_EQ(Unicode::Trimmed(" \u3000"), "");
    EXPECT_TRUE(Unicode::IsUpper(U'É'));
    EXPECT_EQ(Unicode::ToUpper(U'я'), U'Я');
}

TEST(Unicode, TextsChangeCaseAndFormOnATurkishDeviceToo) {
    const std::string device = uloc_getDefault();
    UErrorCode error = U_ZERO_ERROR;
    uloc_setDefault("tr_TR", &error);
    EXPECT_EQ(Unicode::ToLower("TITLE ΟΔΟΣ"), "title οδος");
    EXPECT_EQ(Unicode::ToUpper("title straße"), "TITLE STRASSE");
    EXPECT_EQ(Unicode::Compatible("Ｗｏｒｄ５…"), "Word5...");
    uloc_setDefault(device.c_str(), &error);
}

TEST(Unicode, FindsWithoutRegardToCaseInTheTextAsItStands) {
    struct Case { const char* text; const char* wanted; std::size_t from; std::optional<Unicode::Place> found; };
    // Places are byte offsets with the end excluded. In the second case É takes two bytes, so a
    // search from 1 starts inside it and finds the word at 8.
    for (const Case& c : {
        Case{"the RED Wolf",  "red wolf", 0, {{4, 12}}},
        Case{"Éclair éCLAIR", "éclair",   1, {{8, 15}}},
        Case{"ſun", "SUN", 0, {{0, 4}}},                // a long s: two bytes where the wanted one has one
        Case{"wolf", "wolfs", 0, {}},
        Case{"wolf", "", 4, {{4, 4}}},
        Case{"wolf", "w", 5, {}},
    }) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(Unicode::Find(c.text, c.wanted, c.from), c.found);
    }
    EXPECT_TRUE(Unicode::AreSame("ZH-hant", "zh-Hant"));
    EXPECT_LT(Unicode::Compare("wolf", "Wolfs"), 0);
    EXPECT_GT(Unicode::Compare("b", "A"), 0);
    EXPECT_TRUE(Unicode::StartsWith("ZH-tw", "zh"));
}
