#pragma once
#include "platform/Font.h"

class LocaleFont : public Record {
    DESCRIBED(LocaleFont)
    FIELD(std::string, localeCode);                 // "zh" also serves "zh-TW"; "fallback" serves where an entry or its font is missing
    FIELD(Ref<Font>, UIFont);                       // labels and buttons
    FIELD(Ref<Font>, regularFont);                  // longer texts
    FIELD(Ref<Font>, tmpFont);                      // rich labels
};

// Which fonts can write each language.
class LocalizationFontManager : public Asset {
    DESCRIBED(LocalizationFontManager, Asset)
    FIELD(List<Ref<LocaleFont>>, localeFonts, newList);

    // Of the code itself, else of the longest part before a "-" that has an entry.
    Ref<LocaleFont> GetFontEntry(std::string_view localeCode) const;
    Ref<Font> GetUIFont(std::string_view localeCode) const;
    Ref<Font> GetLegacyFont(std::string_view localeCode) const;
    Ref<Font> GetTMPFont(std::string_view localeCode) const;
};
