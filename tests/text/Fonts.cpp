/*
 * Checks what a label or picture shows once a language is chosen: text, font, size, line breaks
 * and sprite. The fixture hands one font manager to the static LocalizedUIText::fontManager, so
 * entries that a test adds later reach its texts too. Tests that measure letters open the content
 * folder first and load their fonts from it, so the sizes and breaks they expect depend on the
 * widths in those fonts.
 */
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Unicode.h"
#include "tests/text/Translations.h"
#include "text/LocalizedUIImage.h"
#include "text/LocalizedUIText.h"
#include <set>

namespace {

Ref<Font> Named(const char* name) {
    Ref<Font> font = New<Font>();
    font->name = name;
    return font;
}

// A size of 0 still counts as an override; a negative one leaves overrideFontSize off. The bounds
// are passed on as given, even with the smallest above the largest.
Ref<LocaleFontSize> Sized(const char* code, int size, int smallest = -1, int largest = 0) {
    Ref<LocaleFontSize> own = New<LocaleFontSize>();
    own->localeCode = code;
    own->overrideFontSize = size >= 0;
    own->fontSize = size;
    own->minxFontSize = smallest;
    own->maxFontSize = largest;
    return own;
}

struct FontsTest : Translations {
    // Five separate fonts show which entry, and which of its three fonts, was chosen. The ja entry
    // has no tmpFont, so a RichLabel in Japanese has to take rich from the fallback.
    const Ref<Font> latin = Named("Latin"), body = Named("Body"), rich = Named("Rich"), kanji = Named("Kanji"), kana = Named("Kana");
    Ref<LocalizationFontManager> fonts = New<LocalizationFontManager>();

    void AddFonts(const char* code, Ref<Font> ui, Ref<Font> regular = {}, Ref<Font> tmp = {}) {
        Ref<LocaleFont> entry = New<LocaleFont>();
        entry->localeCode = code;
        entry->UIFont = ui;
        entry->regularFont = regular;
        entry->tmpFont = tmp;
        fonts->localeFonts.Add(entry);
    }
    FontsTest() {
        AddFonts("fallback", latin, body, rich);
        AddFonts("ja", kanji, kana);
        LocalizedUIText::fontManager = fonts;
    }
    LocalizedUIText& Text(Ref<Font> font) {
        Label& label = stage.Add<Label>();
        label.font = font;
        LocalizedUIText& text = *label.object.Add<LocalizedUIText>();
        text.localizationKey = "Start";
        text.fallbackText = "Start!";
        return text;
    }
};

TEST_F(FontsTest, TheNearestEntryServesALanguage) {
    AddFonts("zh", latin);
    AddFonts("zh-Hant", {}, kana);
    AddFonts("zh-Hant-HK", kanji);
    struct Case { const char* code; const char* entry; };
    // Case is ignored and a code is cut back at its hyphens until an entry matches: ZH-hant-tw
    // ends at zh-Hant. zha does not match zh, since a match has to stop at a hyphen. An unknown or
    // empty code gives no entry, not even the fallback one.
    for (const Case& c : {Case{"ZH-hant-tw", "zh-Hant"}, Case{"zh-Hant-HK", "zh-Hant-HK"}, Case{"zh-TW", "zh"}, Case{"zha", ""}, Case{"", ""}}) {
        const Ref<LocaleFont> entry = fonts->GetFontEntry(c.code);
        EXPECT_EQ(entry ? entry->localeCode : "", c.entry) << c.code;
    }
    EXPECT_EQ(fonts->GetUIFont("zh-Hant"), latin) << "the fallback's font of the same kind";
    EXPECT_EQ(fonts->GetLegacyFont("zh-Hant"), kana);

    // Sizes go by the first that fits.
    LocalizedUIText& text = Text({});
    // An exact code wins wherever it stands, here 3 for zh-Hant-HK. Otherwise list order decides:
    // zh-Hant-TW takes 1 from zh, although zh-Hant behind it is nearer.
    text.localeFontSizes = {Sized("zh", 1), Sized("zh-Hant", 2), Sized("zh-Hant-HK", 3)};
    EXPECT_EQ(text.GetLocaleSettings("zh-Hant-TW")->fontSize, 1);
    EXPECT_EQ(text.GetLocaleSettings("zh-Hant-HK")->fontSize, 3);
    EXPECT_FALSE(text.GetLocaleSettings("ja"));
}

TEST_F(FontsTest, LabelsTakeTextFontAndSizeOfTheLanguage) {
    Table("ja", "UI_Main", {{"Start", "開始"}});
    Open("en");
    // The font a label starts with settles its replacement: latin is the fallback's UIFont and
    // becomes kanji, body is its regularFont and becomes kana. The third label's font is in
    // neither entry and is left alone; preventFontChanges does the same for the fourth.
    LocalizedUIText &plain = Text(latin), &longer = Text(body), &kept = Text(Named("montserrat-regular SDF")), &fixed = Text(latin);
    fixed.preventFontChanges = true;
    RichLabel& richLabel = stage.Add<RichLabel>();
    richLabel.object.Add<LocalizedUIText>();
    for (LocalizedUIText* text : {&plain, &kept, &fixed}) text->localeFontSizes = {Sized("ja", 0, 3, 0)};

    Locales::Select(*Locales::Find("ja"));
    EXPECT_EQ(plain.uiText->text, "開始");
    EXPECT_EQ(plain.uiText->font, kanji);
    EXPECT_EQ(longer.uiText->font, kana);
    EXPECT_EQ(richLabel.font, rich);
    // The size and the maximum were given as 0 and are raised to 1. The minimum of 3 is kept,
    // though it now lies above the maximum.
    EXPECT_EQ(std::tuple(plain.uiText->fontSize, plain.uiText->minSize, plain.uiText->maxSize), std::tuple(1, 3, 1));
    for (LocalizedUIText* text : {&kept, &fixed}) EXPECT_EQ(text->uiText->fontSize, 24) << "fonts that are a label's look stay, sizes too";

    plain.uiText->fontSize = 99;                    // what others write there later is not remembered
    // English has neither a size entry nor a table here, so the sizes from before Japanese return
    // and the text is the fallbackText.
    Locales::Select(*Locales::Find("en"));
    EXPECT_EQ(plain.uiText->text, "Start!");
    EXPECT_EQ(plain.uiText->font, latin);
    EXPECT_EQ(std::tuple(plain.uiText->fontSize, plain.uiText->minSize, plain.uiText->maxSize), std::tuple(24, 10, 40));
}

// A line in each, as it would stand in a narrow label. A letter that a font lacks would look like any other it lacks.
TEST_F(FontsTest, EveryLanguageHasItsLettersAndEndsItsLinesByItsRules) {
    Content::Open(contentFolder);
    const Ref<LocalizationFontManager> ours = Content::Load<LocalizationFontManager>("LocalizationFontManager");
    struct Case { const char *code, *text; };
    for (const Case& c : {
        Case{"en", "“The key!” he said (twice), 50% sure."},
        Case{"fr", "« La clé ! » dit-il (deux fois), sûr à 50 %."},
        Case{"zh-TW", "他说：“有钥匙！”（大概），力量增加了50%。"},
        Case{"ja", "「鍵がある！」と彼は言った（たぶん）、力が５０％増した。"},
        Case{"ko", "“열쇠가 있다!” 그가 말했다(아마도), 힘이 50% 늘었다."},
    }) {
        SCOPED_TRACE(c.text);
        TextSettings settings{.font = ours->GetUIFont(c.code), .size = 16, .language = c.code};
        std::set<char32_t> letters;
        std::set<std::vector<std::uint8_t>> pictures;
        TextLayout layout;
        for (char32_t letter : Unicode::Characters(c.text)) {
            // White space is left out of both sets, as it has no picture to tell it by. A repeated
            // letter would add to neither.
            if (Unicode::IsWhiteSpace(letter) || !letters.insert(letter).second) continue;
            ASSERT_TRUE(layout.LayOut(Unicode::Text({&letter, 1}), settings));
            std::vector<TextLayout::Glyph> glyphs;
            layout.AddGlyphs(glyphs, {});
            ASSERT_EQ(glyphs.size(), 1u);
            pictures.insert(DrawGlyph(glyphs[0].picture).coverage);
        }
        EXPECT_EQ(pictures.size(), letters.size());

        for (int width = 110; width < 200; width += 10) {
            settings.box.x = float(width);
            layout.LayOut(c.text, settings);
            for (const TextLayout::Line& line : layout.Lines()) {
                std::size_t at = std::size_t(line.byte);
                // A line start is a byte offset, so the code point there is decoded before it is
                // looked up. In French a space stands before !, » and %, and the line must not
                // break at it.
                EXPECT_EQ(std::u32string_view(U"。，、！”」）％.,!)»%").find(Unicode::Next(c.text, at)), std::u32string_view::npos) << width << ": " << c.text + line.byte;
            }
        }
    }
}

// A line may begin behind each "|".
TEST_F(FontsTest, JapaneseLinesEndBetweenPhrases) {
    Content::Open(contentFolder);
    const std::string marked = "15秒ごとに、|改めて|見回せます。|気づきやすく|なります。|水に|落ちた|生き物を|引き取り、|持ち物の|「陣形」で|二つ目の|場所へ|動かす|ことが|できます。|お守りは、|"
                               "のどの|奥で|唱えると|先制+3、|会心率+2%。";
    std::string text;
    std::set<int> beginnings{0};
    // A mark is dropped, and the length so far is kept as a permitted start. Offsets are in bytes:
    // the first phrase has 2 digits and 5 characters of 3 bytes each, which makes 17.
    for (const char c : marked) c == '|' ? void(beginnings.insert(int(text.size()))) : void(text += c);
    TextSettings settings{.font = Content::Load<LocalizationFontManager>("LocalizationFontManager")->GetUIFont("ja"), .size = 16, .language = "ja"};
    TextLayout layout;
    // 112 is room for seven letters of 16, so a phrase of six such as 気づきやすく fits whole. In a box
    // narrower than a phrase, a break inside it could not be avoided.
    for (settings.box.x = 112; settings.box.x < 400; settings.box.x += 8) {
        layout.LayOut(text, settings);
        for (const TextLayout::Line& line : layout.Lines()) EXPECT_TRUE(beginnings.contains(line.byte)) << settings.box.x << ": " << text.substr(std::size_t(line.byte));
    }
}

TEST_F(FontsTest, LinesToExpectAreCountedByVisibleCharacters) {
    struct Case { std::string text; int lines; };
    const auto letters = [](int count) { std::string text; while (count-- > 0) text += "字"; return text; };
    // Each paragraph is divided by 18 and rounded up: 19 letters make 2 lines, the empty one 1 and
    // 37 make 3, so 6 in all. Tags are not counted, a carriage return with a line feed is one line
    // end, and an empty text still takes a line.
    for (const Case& c : {
        Case{"<color=#FF0000>" + letters(19) + "</color>\n\n" + letters(37), 6},
        Case{letters(40) + "\r\n" + letters(10), 4},
        Case{letters(18), 1},
        Case{"", 1},
    }) EXPECT_EQ(LocalizedUIText::CalculateDesiredCJKLines(c.text, 18), c.lines);
}

TEST_F(FontsTest, JapaneseTakesTheLargestSizeThatFits) {
    Content::Open(contentFolder);
    Locales::Select(*Locales::Find("ja"));
    const Ref<Font> japanese = Content::Load<Font>("Japanese");
    struct Case { int smallest, largest; const char* text; float height; int size; int warnings; };
    // Six letters at 33 take 198 of the 200; at 34 they would take 204. The second row stops at
    // its largest size. In the last one even the smallest size, 36, needs 216: it is used all the
    // same, and a warning is logged.
    for (const Case& c : {
        Case{10, 40, "月が三つ昇る", 100, 33, 0},                           // six letters in one line of 200
        Case{10, 20, "月が三つ昇る", 100, 20, 0},
        Case{10, 40, "月が三つ昇る", 24, 20, 0},                            // the height decides
        Case{36, 36, "月が三つ昇る", 100, 36, 1},
    }) {
        LocalizedUIText& text = Text(Named("Unifont"));
        text.uiText->object.Add<Element>()->sizeDelta = {200, c.height};
        text.uiText->font = japanese;
        text.uiText->text = c.text;
        text.useCJKBestFit = true;
        text.localeFontSizes = {Sized("ja", 10, c.smallest, c.largest)};
        log.warnings.clear();
        text.ApplyCJKBestFit();
        EXPECT_EQ(text.uiText->fontSize, c.size);
        EXPECT_EQ(int(log.warnings.size()), c.warnings);
    }
}

TEST_F(FontsTest, PicturesWithLetteringFollowTheLanguage) {
    Open("en");
    const Ref<Sprite> english = New<Sprite>(), french = New<Sprite>();
    Image& image = stage.Add<Image>();
    image.sprite = english;
    LocalizedUIImage& sign = *image.object.Add<LocalizedUIImage>();
    // An entry without a sprite is passed over for the next one of the same language, and case
    // does not matter. The entry j must not serve ja: the first letter of a code is no match.
    for (const auto& [code, sprite] : {std::pair("FR", Ref<Sprite>()), std::pair("FR", french), std::pair("j", french)}) {
        Ref<LocaleImage> own = New<LocaleImage>();
        own->localeCode = code;
        own->sprite = sprite;
        sign.localeImages.Add(own);
    }
    struct Case { const char* code; Ref<Sprite> shown; };
    for (const Case& c : {Case{"fr", french}, Case{"ja", english}, Case{"fr", french}, Case{"en", english}}) {
        Locales::Select(*Locales::Find(c.code));
        EXPECT_EQ(image.sprite, c.shown) << c.code;
    }
}

} // namespace
