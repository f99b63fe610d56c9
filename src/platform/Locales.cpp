/*
 * Reads the list of languages and, when first asked for, their string tables, and keeps both until
 * the content folder changes. Everything goes through It, which reads the list anew if the folder
 * is another one, and through Load, which reads each table once per language. Pointers and
 * references handed out therefore hold only until that next reading. Selecting another language
 * changes an index and tells the listeners; tables already read stay.
 */
#include "platform/Locales.h"
#include "platform/Content.h"
#include "platform/World.h"
#include <fstream>
#include <nlohmann/json.hpp>
#include <sstream>
#include <unordered_map>

namespace {

struct Loaded {
    Locales::Table entries;
    // Views into the strings of entries, so entries must not change once this is filled, and a
    // copy of the whole would still point into the original.
    std::unordered_map<std::string_view, std::string_view> byKey;
};

struct Languages final : ClassWideBase {
    std::filesystem::path folder;                       // of the content that was read
    std::vector<Locales::Locale> all;
    std::size_t selected = 0;
    std::map<std::string, std::optional<Loaded>, std::less<>> tables;       // "fr/UI_Main"
    std::map<int, std::function<void(const Locales::Locale&)>> listeners;
    // Not set back by Reset, so a number given out before it cannot take back a listener added
    // later.
    int lastListener = 0;
    void Reset() override { selected = 0; listeners.clear(); }
};

// Languages listed before a faulty entry are kept. Listeners stay too, but they are not told that
// the selection has gone back to the first.
void ReadLocales(Languages& it) {
    it.folder = Content::Folder();
    it.all.clear();
    it.tables.clear();
    it.selected = 0;
    if (const auto file = Content::FileOf("text", "locales")) {
        try {
            for (const auto& one : nlohmann::json::parse(std::ifstream(*file))) it.all.push_back({one.at("code").get<std::string>(), one.at("name").get<std::string>()});
        } catch (const std::exception& error) {
            Content::Complain("text/locales.json", error.what());
        }
    }
    // The list must never stay empty: Selected and Load index it without asking.
    if (it.all.empty()) it.all.push_back({"en", "English"});
}

Languages& It() {
    static auto& languages = *new Languages;
    if (languages.all.empty() || languages.folder != Content::Folder()) ReadLocales(languages);
    return languages;
}

const Loaded* Load(std::string_view table, const std::string& code) {
    Languages& it = It();
    const std::string path = code + "/" + std::string(table);
    auto known = it.tables.find(path);
    if (known == it.tables.end()) {
        // The empty entry goes in before the file is looked for, so a missing table is remembered
        // and neither searched for nor complained of again.
        known = it.tables.emplace(path, std::nullopt).first;
        if (const auto file = Content::FileOf("text", path, ".csv")) {
            std::ostringstream text;
            text << std::ifstream(*file, std::ios::binary).rdbuf();
            known->second.emplace().entries = Locales::ReadTable(text.str(), "text/" + path + ".csv");
            for (auto& [key, value] : known->second->entries)
                if (!known->second->byKey.emplace(key, value).second)
                    Content::Complain("text/" + path + ".csv", "the key " + key + " is there twice: the first counts");
        }
        else if (code == it.all[0].code) Content::Complain("text/" + path + ".csv", "this table of texts is missing");
    }
    return known->second ? &*known->second : nullptr;
}

} // namespace

bool Locales::IsReady() { return !Content::Folder().empty(); }

const std::vector<Locales::Locale>& Locales::All() { return It().all; }

const Locales::Locale* Locales::Find(std::string_view code) {
    for (const Locale& locale : All()) if (locale.code == code) return &locale;
    return nullptr;
}

const Locales::Locale& Locales::Selected() { return It().all[It().selected]; }

void Locales::Select(const Locale& locale) {
    Languages& it = It();
    for (std::size_t i = 0; i < it.all.size(); ++i) {
        // An unknown code, or the one already selected, runs through the loop without effect.
        if (it.all[i].code != locale.code || i == it.selected) continue;
        it.selected = i;
        const auto listeners = it.listeners;            // one of them may take itself back
        // The copy keeps a listener's function alive even if it removes itself while running. The
        // lookup skips those that an earlier one removed, and those added meanwhile wait for the
        // next change.
        for (auto& [number, listener] : listeners) if (it.listeners.contains(number)) listener(it.all[i]);
        return;
    }
}

int Locales::OnSelected(std::function<void(const Locale&)> listener) {
    It().listeners[++It().lastListener] = std::move(listener);
    return It().lastListener;
}

void Locales::RemoveListener(int number) { It().listeners.erase(number); }

// There is no falling back to the first language: a key missing in the selected one gives none.
// The text is copied, so it outlives the tables.
std::optional<std::string> Locales::Entry(std::string_view table, std::string_view key) {
    const Loaded* loaded = Load(table, Selected().code);
    if (!loaded) return {};
    const auto found = loaded->byKey.find(key);
    return found == loaded->byKey.end() ? std::nullopt : std::optional(std::string(found->second));
}

const Locales::Table* Locales::LoadTable(std::string_view table, const Locale& locale) {
    const Loaded* loaded = Load(table, locale.code);
    return loaded ? &loaded->entries : nullptr;
}

// Comma-separated; a cell with commas, quotes or line ends stands in quotes, with its own quotes doubled.
Locales::Table Locales::ReadTable(std::string_view csv, const std::string& name) {
    Table table;
    // A byte order mark would otherwise become part of the first cell, and the head "key" would
    // not be recognised.
    if (csv.starts_with("\xEF\xBB\xBF")) csv.remove_prefix(3);
    int line = 1;
    // Each round reads one record, which may span several lines when a quoted cell holds line
    // ends; complaints name the line on which it began.
    while (!csv.empty()) {
        const int firstLine = line;
        std::vector<std::string> cells(1);
        bool quoted = false, wasQuoted = false, goesOn = false;
        for (; !csv.empty(); csv.remove_prefix(1)) {
            const char c = csv[0];
            line += c == '\n';
            if (quoted) {
                // Within quotes commas and line ends are plain text. For "a ""b""" the doubled
                // quotes each give one, and the last single quote closes the cell, leaving a "b".
                if (c != '"') cells.back() += c;
                else if (csv.size() > 1 && csv[1] == '"') { cells.back() += c; csv.remove_prefix(1); }
                else { quoted = false; wasQuoted = true; }
            }
            else if (c == '"' && cells.back().empty()) quoted = true;
            else if (c == ',') { cells.emplace_back(); wasQuoted = false; }
            else if (c == '\n') { csv.remove_prefix(1); break; }
            else if (c != '\r') { cells.back() += c; goesOn |= wasQuoted; }
        }
        if (quoted) Content::Complain(name + ", line " + std::to_string(firstLine), "a quote is never closed");
        // The quote that should have begun a later text closed this one.
        if (goesOn)
            Content::Complain(name + ", line " + std::to_string(firstLine), "a text goes on after its closing quote: is one missing?");
        const bool isHead = firstLine == 1 && cells[0] == "key";
        const bool isEmpty = cells.size() == 1 && cells[0].empty();
        if (isHead || isEmpty) continue;
        // A faulty record is left out and reading goes on with the next. An empty text is allowed,
        // an empty key is not.
        if (cells.size() != 2 || cells[0].empty()) Content::Complain(name + ", line " + std::to_string(firstLine), cells.size() > 2 ? "a line has a key and a text: one with a comma stands in quotes" : "a line has a key and a text");
        else table.emplace_back(cells[0], cells[1]);
    }
    return table;
}
