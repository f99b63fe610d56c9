/*
 * Gives a plain or rich label the text, font and sizes of the selected language. Created records
 * the label's authored settings and starts listening; each language change then runs RefreshText,
 * which sets font and sizes, then the text, and last the size for Chinese and Japanese, which
 * depends on both. Fonts and sizes are worked out from the recorded settings, not from what the
 * label has now, so changing languages back and forth doesn't add up. The font manager is loaded
 * at first need and shared by all of these components.
 */
#include "text/LocalizedUIText.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "platform/Unicode.h"
#include "text/CJKLegacyTextWrapper.h"
#include "text/LocalizationHelper.h"

DESCRIBE(LocaleFontSize);
DESCRIBE(LocalizedUIText, RefreshText, RefreshFont, ApplyCJKBestFit);

ClassWide<Ref<LocalizationFontManager>> LocalizedUIText::fontManager;

// Their lettering is part of the picture, or they can write everything: no language gets another font in their place.
static constexpr std::string_view keptFonts[] = {"Title", "Adobe Dia", "Montserrat-Regular", "Unifont"};

static bool IsKept(const Ref<Font>& font) {
    // Part of the name is enough: "Title" keeps every font that has it somewhere in its name.
    return font && std::any_of(std::begin(keptFonts), std::end(keptFonts), [&](std::string_view kept) { return Unicode::Find(font->name, kept).has_value(); });
}

void LocalizedUIText::Created() {
    CaptureOriginalFontSettings();
    listener_ = Locales::OnSelected([this](const Locales::Locale&) { RefreshText(); });
    if (!IsEnabled()) RefreshText();                // otherwise the next step does it
}

void LocalizedUIText::Destroyed() { Locales::RemoveListener(listener_); }

void LocalizedUIText::CaptureOriginalFontSettings() {
    if (!uiText) uiText = object.Get<Label>();
    if (!tmpText) tmpText = object.Get<RichLabel>();
    // Taken once only. Later the label holds the font and sizes of some language, and reading them
    // again would make those the originals.
    if (originalValuesCaptured) return;
    if (uiText) {
        originalFontSize = uiText->fontSize;
        originalMinFontSize = uiText->minSize;
        originalMaxFontSize = uiText->maxSize;
        originalLineSpacing = uiText->lineSpacing;
        originalUIFont = uiText->font;
        originalResizeTextForBestFit = uiText->bestFit;
    }
    if (tmpText) {
        originalTMPFontSize = tmpText->fontSize;
        originalTMPMinFontSize = tmpText->minSize;
        originalTMPMaxFontSize = tmpText->maxSize;
        originalTMPLineSpacing = tmpText->lineSpacing;
        originalTMPFont = tmpText->font;
    }
    // Stays false while there is no label, so a later call tries again.
    originalValuesCaptured = uiText || tmpText;
}

void LocalizedUIText::Write(const Handle<Object>& label, const std::string& english) {
    const Handle<LocalizedUIText> own = label->Get<LocalizedUIText>();
    LocalizedUIText& text = own ? *own : *label->Add<LocalizedUIText>();
    // The English is both key and fallback, so the label is translated again at each later
    // language change. A key set before is lost.
    text.localizationKey = text.fallbackText = english;
    text.RefreshText();
}

void LocalizedUIText::RefreshText() {
    CaptureOriginalFontSettings();
    RefreshFont();
    if (!localizationKey.empty()) {
        const std::string text = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", localizationKey, fallbackText.empty() ? localizationKey : fallbackText);
        if (uiText) uiText->text = text;
        if (tmpText) tmpText->text = text;
    }
    ApplyCJKBestFit();
}

// ---- Fonts

Ref<LocaleFontSize> LocalizedUIText::GetLocaleSettings(std::string_view localeCode) const {
    Ref<LocaleFontSize> general;
    for (const Ref<LocaleFontSize>& own : localeFontSizes) {
        if (Unicode::AreSame(own->localeCode, localeCode)) return own;
        // Unlike in GetFontEntry, the first fitting part in the list wins, not the longest: for
        // "zh-Hant-TW", a "zh" listed before "zh-Hant" is taken. The loop still runs on, because
        // an exact match further down beats both.
        if (!general && !own->localeCode.empty() && Unicode::StartsWith(localeCode, own->localeCode + "-")) general = own;
    }
    return general;
}

LocalizedUIText::FontType LocalizedUIText::GetOriginalFontType() const {
    const Ref<LocaleFont> fallback = (*fontManager)->GetFontEntry("fallback");
    // The authored font tells the type: if it is the regular font of the "fallback" entry, the
    // label counts as Regular, and in every other case as UI.
    return originalUIFont && fallback && fallback->regularFont == originalUIFont ? FontType::Regular : FontType::UI;
}

Ref<Font> LocalizedUIText::GetLocalizedLegacyFont(std::string_view localeCode) const {
    const FontType type = fontType == FontType::Automatic ? GetOriginalFontType() : fontType;
    return type == FontType::Regular ? (*fontManager)->GetLegacyFont(localeCode) : (*fontManager)->GetUIFont(localeCode);
}

static void SetSizes(TextGraphic& label, const Ref<LocaleFontSize>& own, float size, float minSize, float maxSize, float lineSpacing) {
    const bool isOverridden = own && own->overrideFontSize;
    // With the override on, a minimum of -1 stands for the authored one, and the maximum is never
    // below the size. Own values of size 20, minimum -1 and maximum 16 on a label with an authored
    // minimum of 10 give 20, 10 and 20.
    label.fontSize = isOverridden ? std::max(float(own->fontSize), 1.f) : size;
    label.minSize = isOverridden ? std::max(own->minxFontSize == -1 ? minSize : float(own->minxFontSize), 1.f) : minSize;
    label.maxSize = isOverridden ? std::max(float(own->maxFontSize), label.fontSize) : maxSize;
    // Doesn't depend on overrideFontSize; 0 keeps the authored spacing.
    label.lineSpacing = own && own->lineSpacing != 0 ? own->lineSpacing : lineSpacing;
}

void LocalizedUIText::RefreshFont() {
    if (preventFontChanges) return;
    CaptureOriginalFontSettings();
    if (!*fontManager) fontManager = Content::Load<LocalizationFontManager>("LocalizationFontManager");
    // Without the manager the sizes are left alone too, not just the fonts.
    if (!*fontManager) return;

    const std::string& code = Locales::Selected().code;
    const Ref<LocaleFontSize> own = GetLocaleSettings(code);
    if (uiText && !IsKept(originalUIFont)) {
        const Ref<Font> font = GetLocalizedLegacyFont(code);
        // Going back to the authored font also undoes the one that the previous language put in.
        uiText->font = font ? font : originalUIFont;
        uiText->isBold = own && own->bold;
        uiText->isItalic = false;
        SetSizes(*uiText, own, originalFontSize, originalMinFontSize, originalMaxFontSize, originalLineSpacing);
    }
    if (tmpText && !IsKept(originalTMPFont)) {
        const Ref<Font> font = (*fontManager)->GetTMPFont(code);
        tmpText->font = font ? font : originalTMPFont;
        SetSizes(*tmpText, own, originalTMPFontSize, originalTMPMinFontSize, originalTMPMaxFontSize, originalTMPLineSpacing);
    }
}

// ---- Sizes of Chinese and Japanese texts

int LocalizedUIText::CalculateDesiredCJKLines(std::string_view text, int charactersPerLine) {
    // At least 1, as it is divided by below.
    const int perLine = std::max(charactersPerLine, 1);
    int lines = 0, characters = 0;
    // Rounds up, and an empty paragraph still takes a line. At 10 per line, paragraphs of 25, 0
    // and 3 characters give 3 + 1 + 1 = 5 lines.
    const auto endParagraph = [&] { lines += std::max((characters + perLine - 1) / perLine, 1); characters = 0; };
    bool isTag = false;
    for (char32_t c : Unicode::Characters(text)) {
        if (isTag) isTag = c != '>';
        else if (c == '<') isTag = true;
        else if (c == '\n') endParagraph();
        else if (c != '\r') ++characters;
    }
    // The last paragraph has no line end to close it; for an empty text this gives 1.
    endParagraph();
    return lines;
}

void LocalizedUIText::ApplyCJKBestFit() {
    CaptureOriginalFontSettings();
    if (!uiText) return;
    const std::string& code = Locales::Selected().code;
    if (!useCJKBestFit || !CJKLegacyTextWrapper::IsNeededFor(code)) {
        // Puts back the authored setting, which an earlier language may have switched off below.
        uiText->bestFit = originalResizeTextForBestFit;
        return;
    }
    const Ref<LocaleFontSize> own = GetLocaleSettings(code);
    if (!own || !own->overrideFontSize) return;

    // The size is chosen here, so the label's own fitting has to stay out of it.
    uiText->bestFit = false;
    const int smallest = std::max(own->minxFontSize == -1 ? int(originalMinFontSize) : own->minxFontSize, 1);
    const int lines = CalculateDesiredCJKLines(uiText->text, cjkCharactersPerLine);
    const Element* element = Element::Of(uiText->object);
    TextSettings settings = uiText->SettingsFor(element ? element->Size() : Vec2{});
    settings.wraps = settings.overflows = true;
    TextLayout layout;
    // A size fits if the text takes no more than the wanted lines and is no higher than the box;
    // the 0.01 leaves room for rounding. Each call changes settings.size.
    const auto fits = [&](int size) {
        settings.size = float(size);
        return layout.LayOut(uiText->text, settings) && int(layout.Lines().size()) <= lines && layout.PreferredHeight() <= settings.box.y + 0.01f;
    };
    // Starts from the largest of the three and goes down by one, so the first size that fits is
    // the largest that does. With 12 as smallest, 20 as size and 24 as maximum, it tries 24 down
    // to 13 and stops at 12 at the latest.
    int size = std::max({smallest, own->fontSize, own->maxFontSize});
    while (size > smallest && !fits(size)) --size;
    if (size == smallest && !fits(size))
        Log::Warning("CJK Best Fit reached its minimum font size but the text still does not completely fit. Key: ", localizationKey, ", Locale: ", code);
    // The smallest size is used even if the text doesn't fit. The next RefreshFont that sets sizes
    // replaces this value.
    uiText->fontSize = float(size);
}
