/*
 * Holds the texts of one language in a map and answers lookups from it. LoadLanguage empties the
 * map and starts Load, which a frame later reads and parses the file, stores the choice, marks the
 * manager ready and then tells the listeners. Until that is done, Get returns the fallbacks of its
 * callers. The static functions work through Instance and cope with there being none; listeners
 * are held apart from it, so they can sign up before a manager exists.
 */
#include "text/LocalizationManager.h"
#include "platform/Content.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "platform/Unicode.h"
#include <fstream>
#include <sstream>

DESCRIBE(LocalizationManager, LoadLanguage);

ClassWide<Handle<LocalizationManager>> LocalizationManager::Instance;

static ClassWide<std::map<int, std::function<void()>>> listeners;
static ClassWide<int> lastListener{0};

void LocalizationManager::Created() {
    // A second manager removes itself before it loads anything, and the first stays in charge.
    if (Instance) return object.Destroy();
    Instance = Handle<LocalizationManager>(*this);
    if (dontDestroyOnLoad) object.KeepAcrossScenes();
    LoadLanguage(Preferences::GetText("Language", defaultLanguage));
}

// ---- Loading

void LocalizationManager::LoadLanguage(std::string language) {
    if (language.empty()) language = defaultLanguage;
    // While a load is under way isReady_ is false, so a new request gets past this line and
    // replaces it.
    if (isReady_ && language == currentLanguage_) return;
    isReady_ = false;
    localizedStrings_.clear();
    // Stopped first, so that an earlier load can't finish later and put its own language in place.
    load_.Stop();
    load_ = Run(Load(std::move(language)));
}

Routine LocalizationManager::Load(std::string language) {
    co_await NextFrame;
    const auto path = Content::FileOf("text", addressPrefix + language, ".txt");
    std::ifstream file;
    if (path) file.open(*path, std::ios::binary);
    // After a failure the map stays empty, IsReady stays false and no listener is told. Asking for
    // the same language again makes another try.
    if (!file.is_open()) {
        Log::Error("Failed to load localization file.");
        co_return;
    }
    std::ostringstream text;
    text << file.rdbuf();
    ParseLocalizationFile(text.str());
    currentLanguage_ = language;
    // The preference holds codes of the game's languages and nothing else.
    if (Locales::Find(language)) {
        Preferences::SetText("Language", language);
        Preferences::Flush();
    }
    isReady_ = true;
    const auto toTell = *listeners;                 // one of them may take itself back
    // The copy still holds listeners that an earlier one has just removed, hence the second look.
    for (const auto& [number, listener] : toTell) if (listeners->contains(number)) listener();
}

static std::string Unescape(std::string_view value) {
    std::string text;
    for (std::size_t i = 0; i < value.size(); ++i) {
        // A backslash before any other character, or at the end, stays as it is. A backslash can't
        // itself be escaped: two of them and an "n" give one backslash and a line end.
        const char next = value[i] == '\\' && i + 1 < value.size() ? value[i + 1] : ' ';
        const char meant = next == 'n' ? '\n' : next == 'r' ? '\r' : next == 't' ? '\t' : '\0';
        if (meant) ++i;
        text += meant ? meant : value[i];
    }
    return text;
}

void LocalizationManager::ParseLocalizationFile(std::string_view text) {
    localizedStrings_.clear();
    while (!text.empty()) {
        const std::size_t end = text.find('\n');
        std::string_view line = text.substr(0, end);
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
        if (end != text.npos && line.ends_with('\r')) line.remove_suffix(1);
        const std::size_t equals = line.find('=');
        // "#" counts only as the very first character of the line. Lines without "=" are skipped.
        if (line.starts_with('#') || equals == line.npos) continue;
        const std::string_view key = Unicode::Trimmed(line.substr(0, equals));
        // Only the first "=" divides, so a text may contain more of them. If a key occurs twice,
        // the later line wins.
        if (!key.empty()) localizedStrings_[std::string(key)] = Unescape(line.substr(equals + 1));
    }
}

// ---- For everyone

bool LocalizationManager::IsReady() { return Instance && Instance->isReady_; }

std::string LocalizationManager::CurrentLanguage() { return Instance ? Instance->currentLanguage_ : ""; }

void LocalizationManager::SetLanguage(const std::string& language) {
    if (Instance) Instance->LoadLanguage(language);
    else Log::Error("LocalizationManager does not exist in the scene.");
}

std::string LocalizationManager::Get(const std::string& key, const std::string& fallback) {
    if (!Instance) return fallback;
    const auto entry = Instance->localizedStrings_.find(key);
    return entry == Instance->localizedStrings_.end() ? fallback : entry->second;
}

int LocalizationManager::OnLanguageChanged(std::function<void()> listener) {
    // Numbers start at 1, so a listener number of 0 stands for none.
    listeners->emplace(++*lastListener, std::move(listener));
    return lastListener;
}

void LocalizationManager::RemoveListener(int number) { listeners->erase(number); }
