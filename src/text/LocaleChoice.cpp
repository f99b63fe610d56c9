/*
 * Decides which language is selected and checks that its tables can be loaded.
 * GetLocaleCodeFromSteam only translates a name into a code and selects nothing, while
 * CheckLocalization selects the language stored in the preferences. TestAllLocalizationTables
 * works on whatever is selected at the time, so it belongs after that choice.
 */
#include "platform/Locales.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "text/LocalizationHelper.h"

namespace {

// Several names may share a code, as "spanish" and "latam" do with "es". Names are compared
// exactly, in lower case as written here.
struct ShopLanguage { std::string_view name, code; };
constexpr ShopLanguage shopLanguages[] = {
    {"english", "en"}, {"french", "fr"}, {"german", "de"}, {"spanish", "es"}, {"latam", "es"}, {"italian", "it"}, {"schinese", "zh"}, {"tchinese", "zh-TW"},
    {"japanese", "ja"}, {"koreana", "ko"}, {"polish", "pl"}, {"brazilian", "pt-BR"}, {"portuguese", "pt-PT"}, {"russian", "ru"}, {"ukrainian", "uk"},
};

// Without those that a language may lack: books, aliases of topics, tooltips.
constexpr std::string_view testedTables[] = {
    "Dialogue_Main", "Cutscenes_Main", "UI_Main", "Tutorial_Main", "ItemInfo_Main", "ItemNotes_Main", "Skills_Main", "Plaque_Main",
    "LoreNotes_Main", "PopUps_Main", "MessageQueue_Main", "EntityNames_Main", "Achievements_Main", "Quests_Main", "Keyword_Main", "Chatter_Main",
};

} // namespace

std::string LocalizationHelper::GetLocaleCodeFromSteam(const std::string& steamLanguage) {
    for (const ShopLanguage& known : shopLanguages) if (known.name == steamLanguage) return std::string(known.code);
    // A name that is not in the list, or an empty one, gives English.
    return "en";
}

void LocalizationHelper::CheckLocalization() {
    // The stored code is used only if Find knows it. Otherwise the present selection stays, and
    // the log shows which one that is.
    if (Preferences::Has("Language"))
        if (const Locales::Locale* stored = Locales::Find(Preferences::GetText("Language"))) Locales::Select(*stored);
    Log::Line("Locale: ", Locales::Selected().code);
}

void LocalizationHelper::TestAllLocalizationTables() {
    Log::Line("========== LOCALIZATION TABLE TEST START ==========");
    Log::Line("Locale: ", Locales::Selected().code);
    // A table that fails is logged as an error and the loop goes on, so one run reports every
    // failure among the tables listed.
    for (std::string_view table : testedTables) {
        if (Locales::LoadTable(table, Locales::Selected())) Log::Line("LOCALIZATION TABLE SUCCESS: ", table);
        else Log::Error("LOCALIZATION TABLE FAILED: ", table, " returned NULL");
    }
    Log::Line("========== LOCALIZATION TABLE TEST END ==========");
}
