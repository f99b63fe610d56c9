#pragma once
#include "platform/World.h"
#include <map>

// Texts of a scene's own, beside the tables: one file for each language, content/text/Localization_<code>.txt, with lines such as
//
//     Title = Welcome\nhome
//
// Lines that begin with "#" are comments. \n, \r and \t stand for a line end, a return and a tab. There is one manager at a time.
class LocalizationManager : public Component {
    DESCRIBED(LocalizationManager)
    static ClassWide<Handle<LocalizationManager>> Instance;
    FIELD(std::string, defaultLanguage, "en");
    FIELD(std::string, addressPrefix, "Localization_");
    FIELD(bool, dontDestroyOnLoad, true);

    static bool IsReady();                          // a language is loaded
    static std::string CurrentLanguage();           // its code
    static void SetLanguage(const std::string& language);
    static std::string Get(const std::string& key, const std::string& fallback);

    // Tells when another language has been loaded; gives a number to take it back with.
    static int OnLanguageChanged(std::function<void()> listener);
    static void RemoveListener(int number);

    void LoadLanguage(std::string language);        // the texts are there a frame later; none until then
    void ParseLocalizationFile(std::string_view text);

    void Created() override;

private:
    Routine Load(std::string language);
    std::map<std::string, std::string, std::less<>> localizedStrings_;
    std::string currentLanguage_;
    bool isReady_ = false;
    Routine load_;
};
