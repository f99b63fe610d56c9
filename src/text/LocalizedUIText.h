#pragma once
#include "platform/World.h"
#include "text/LocalizationFontManager.h"

class Label;
class RichLabel;

// How a text is set in one language.
class LocaleFontSize : public Record {
    DESCRIBED(LocaleFontSize)
    FIELD(std::string, localeCode);                 // "zh" also serves "zh-TW"; the first that fits counts
    FIELD(bool, overrideFontSize);                  // otherwise the next three do not count
    FIELD(int, fontSize);
    FIELD(int, minxFontSize, -1);                   // -1: the label's own
    FIELD(int, maxFontSize);
    FIELD(float, lineSpacing);                      // 0: the label's own
    FIELD(bool, bold);                              // plain labels only
};

// Gives a label its text, a font that can write the player's language, and a size that suits it.
class LocalizedUIText : public Component {
    DESCRIBED(LocalizedUIText)
    enum class FontType { Automatic, UI, Regular };
    static ClassWide<Ref<LocalizationFontManager>> fontManager;

    FIELD(bool, preventFontChanges);
    FIELD(bool, useCJKBestFit);                     // looks for a Chinese or Japanese size that fits, if there is an override
    FIELD(int, cjkCharactersPerLine, 18);           // fewer lines than these make are never asked for
    FIELD(std::string, localizationKey);            // in the table UI_Main; empty: others write the text
    FIELD(std::string, fallbackText);               // English, where the key is not
    FIELD(Handle<Label>, uiText);                   // none: those of this object
    FIELD(Handle<RichLabel>, tmpText);
    FIELD(FontType, fontType, FontType::Automatic);
    FIELD(List<Ref<LocaleFontSize>>, localeFontSizes, newList);

    // The labels as they were authored
    FIELD(float, originalFontSize);
    FIELD(float, originalMinFontSize);
    FIELD(float, originalMaxFontSize);
    FIELD(float, originalLineSpacing);
    FIELD(float, originalTMPFontSize);
    FIELD(float, originalTMPMinFontSize);
    FIELD(float, originalTMPMaxFontSize);
    FIELD(float, originalTMPLineSpacing);
    FIELD(Ref<Font>, originalUIFont);
    FIELD(Ref<Font>, originalTMPFont);
    FIELD(bool, originalValuesCaptured);
    FIELD(bool, originalResizeTextForBestFit);

    // The label of this object says this from now on, in whatever language the player has.
    static void Write(const Handle<Object>& label, const std::string& english);

    void RefreshText();                             // text, font and size
    void RefreshFont();                             // not of labels whose font is their look
    void ApplyCJKBestFit();                         // after others have written a text
    void CaptureOriginalFontSettings();             // once
    Ref<LocaleFontSize> GetLocaleSettings(std::string_view localeCode) const;
    Ref<Font> GetLocalizedLegacyFont(std::string_view localeCode) const;
    FontType GetOriginalFontType() const;
    static int CalculateDesiredCJKLines(std::string_view text, int charactersPerLine);

    void Created() override;
    void Enabled() override { RefreshText(); }
    void Destroyed() override;

private:
    int listener_ = 0;
};
