/*
 * Gives a test a small content folder in the temporary directory and opens it in place of the
 * game's. A test writes its files with Write and Table and then calls Open to read them; the
 * destructor deletes the folder and goes back to the usual content.
 */
#pragma once
#include "platform/Content.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "tests/Stage.h"
#include <fstream>
#include <unistd.h>

// A content folder of the test's own, with the languages "en", "fr" and "ja" and what the test writes for them.
struct Translations : testing::Test {
    Stage stage;
    Log::Collector log;

    Translations() {
        Write("text/locales.json", R"([{"code": "en", "name": "English"}, {"code": "fr", "name": "French"}, {"code": "ja", "name": "Japanese"}])");
        Open("en");
    }
    ~Translations() override {
        std::filesystem::remove_all(folder);
        Content::Open(contentFolder);
        Content::Complaints();
    }

    void Write(const std::string& file, const std::string& text) {
        std::filesystem::create_directories((folder / file).parent_path());
        std::ofstream(folder / file) << text;
    }
    // Key and text are put between quotes as they are. Commas may stand in them, but a quote has
    // to come doubled already.
    void Table(const std::string& language, const std::string& table, const std::vector<std::pair<std::string, std::string>>& entries) {
        std::string csv = "key,text\n";
        for (const auto& [key, text] : entries) csv += '"' + key + "\",\"" + text + "\"\n";
        Write("text/" + language + "/" + table + ".csv", csv);
    }
    // Once everything is written.
    void Open(const std::string& language) {
        Content::Open(folder);
        // The language must be one of the three in locales.json, since what Find returns is
        // dereferenced unchecked.
        Locales::Select(*Locales::Find(language));
    }

private:
    static inline int tests = 0;
    // The process number keeps test programs that run side by side apart, the counter the tests
    // within one of them.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("tessarine-texts-" + std::to_string(getpid()) + "-" + std::to_string(++tests));
};
