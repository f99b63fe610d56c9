/*
 * Finds fonts by language code: GetFontEntry picks the entry that fits best, and FontOf takes the
 * wanted kind of font from it, else from the "fallback" entry, else gives none.
 */
#include "text/LocalizationFontManager.h"
#include "platform/Unicode.h"

DESCRIBE(LocaleFont);
DESCRIBE(LocalizationFontManager);

Ref<LocaleFont> LocalizationFontManager::GetFontEntry(std::string_view localeCode) const {
    Ref<LocaleFont> best;
    for (const Ref<LocaleFont>& entry : localeFonts) {
        if (entry->localeCode.empty()) continue;
        if (Unicode::AreSame(entry->localeCode, localeCode)) return entry;
        // The added "-" keeps "zh" from serving an unrelated code such as "zha".
        const bool isPart = Unicode::StartsWith(localeCode, entry->localeCode + "-");
        // The longest part wins whatever the order of the list: "zh-Hant-TW" gets "zh-Hant" even
        // if "zh" comes first.
        if (isPart && (!best || entry->localeCode.size() > best->localeCode.size())) best = entry;
    }
    return best;
}

static Ref<Font> FontOf(const LocalizationFontManager& fonts, std::string_view localeCode, Ref<Font> LocaleFont::* kind) {
    for (const Ref<LocaleFont>& entry : {fonts.GetFontEntry(localeCode), fonts.GetFontEntry("fallback")})
        if (entry && (*entry).*kind) return (*entry).*kind;
    return {};
}

Ref<Font> LocalizationFontManager::GetUIFont(std::string_view localeCode) const { return FontOf(*this, localeCode, &LocaleFont::UIFont); }
Ref<Font> LocalizationFontManager::GetLegacyFont(std::string_view localeCode) const { return FontOf(*this, localeCode, &LocaleFont::regularFont); }
Ref<Font> LocalizationFontManager::GetTMPFont(std::string_view localeCode) const { return FontOf(*this, localeCode, &LocaleFont::tmpFont); }
