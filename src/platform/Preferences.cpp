/*
 * Keeps the preferences in memory and writes only what has changed back to a JSON file that other
 * games may write as well. The first use through It reads the file; Set and Delete then change
 * values and note the same in changes. Write hands these notes to a deferred task that merges them
 * into the file as it stands by then, and TakeBackFailed returns the notes of tasks that failed.
 * Nothing here locks store, so the task works on copies alone.
 */
#include "platform/Preferences.h"
#include "platform/Files.h"
#include "platform/Log.h"
#include <cmath>
#include <cstdlib>
#include <limits>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <variant>
#include <vector>

namespace {

// Numbers with a point are floats here, so that 0.1 is written as 0.1.
using Json = nlohmann::basic_json<std::map, std::vector, std::string, bool, std::int64_t, std::uint64_t, float>;
using Value = std::variant<int, float, std::string>;
using Values = std::map<std::string, Value, std::less<>>;
using Changes = std::map<std::string, std::optional<Value>, std::less<>>;       // nothing: it was deleted

struct Store {
    Values values;
    Changes changes;                                        // not written yet
    struct Writing { Files::Work work; Changes changes; };
    std::vector<Writing> writings;                          // which nobody has waited for
    bool isRead = false;
};

Store store;

Files::Path File() { return Files::DataFolder() / "preferences.json"; }

// Throws on text that is not JSON or holds no object. true becomes 1, 3000000000 does not fit an
// int and becomes a float, and null, lists and nested objects are passed over.
Values ReadValues(const std::string& text) {
    const Json json = Json::parse(text);
    if (!json.is_object()) throw std::runtime_error("it should hold keys and values");
    Values values;
    for (const auto& [key, value] : json.items()) {
        if (value.is_string()) values[key] = value.get<std::string>();
        else if (value.is_boolean()) values[key] = int(value.get<bool>());
        else if (value.is_number_integer() && std::abs(value.get<double>()) <= std::numeric_limits<int>::max()) values[key] = value.get<int>();
        else if (value.is_number()) values[key] = value.get<float>();
    }
    return values;
}

void ReadFile() {
    // Set before anything can fail, so that a broken file is reported once and not at each use.
    store.isRead = true;
    Files::FinishWork();
    if (!Files::Exists(File())) return;
    const Files::Contents contents = Files::Read(File());
    std::string mistake = contents.whyNot;
    if (contents) try { store.values = ReadValues(contents.bytes); return; } catch (const std::exception& e) { mistake = e.what(); }
    Log::Warning("The preferences could not be read and start anew: ", mistake);
    // Moved away because the next writing would replace it.
    if (const Files::Result aside = Files::Move(File(), Files::DataFolder() / "preferences.broken.json"); !aside) Log::Warning(aside.whyNot);
}

Store& It() {
    // Registered once, at the first use. Such handlers run in reverse order, so one registered
    // after store was constructed runs before store is destroyed.
    static const int atTheEnd = std::atexit([] { Preferences::Flush(); });
    static_cast<void>(atTheEnd);
    if (!store.isRead) ReadFile();
    return store;
}

const Value* Find(std::string_view key) {
    const auto found = It().values.find(key);
    return found == It().values.end() ? nullptr : &found->second;
}

void Set(std::string_view key, Value value) {
    // A value that stays the same causes no writing. The type counts too: 1 and 1.0 differ.
    if (const Value* old = Find(key); old && *old == value) return;
    It().changes.insert_or_assign(std::string(key), value);
    It().values.insert_or_assign(std::string(key), std::move(value));
}

} // namespace

bool Preferences::Has(std::string_view key) { return Find(key); }

int Preferences::GetInt(std::string_view key, int otherwise) {
    const Value* value = Find(key);
    // get_if gives null for a null pointer, so a missing key falls through to the default.
    if (const int* whole = std::get_if<int>(value)) return *whole;
    const float* real = std::get_if<float>(value);
    // Below 2e9 the cast fits an int; NaN fails the comparison. 2.9 becomes 2.
    return real && std::abs(*real) < 2e9f ? int(*real) : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
    const Value* value = Find(key);
    if (const int* whole = std::get_if<int>(value)) return float(*whole);
    const float* real = std::get_if<float>(value);
    return real ? *real : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
    const std::string* text = std::get_if<std::string>(Find(key));
    return text ? *text : std::string(otherwise);
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
// JSON knows neither infinity nor NaN.
void Preferences::SetFloat(std::string_view key, float value) { Set(key, std::isfinite(value) ? value : 0.f); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

void Preferences::Delete(std::string_view key) {
    const auto found = It().values.find(key);
    if (found == It().values.end()) return;
    It().values.erase(found);
    // The empty note makes Merged erase the key from the file; without it the old value would come
    // back at the next reading.
    It().changes.insert_or_assign(std::string(key), std::nullopt);
}

// Another game may have written meanwhile: what it has changed stays, unless this one has changed the same. Without a file that can be
// read, all is written that this game knows.
static std::string Merged(const Files::Path& file, Values known, const Changes& changes) {
    if (const Files::Contents present = Files::Read(file)) try { known = ReadValues(present.bytes); } catch (const std::exception&) {}
    for (const auto& [key, value] : changes) {
        if (value) known[key] = *value;
        else known.erase(key);
    }
    Json json = Json::object();
    for (const auto& [key, value] : known) std::visit([&](const auto& plain) { json[key] = plain; }, value);
    return json.dump(4, ' ', false, Json::error_handler_t::replace) + "\n";         // text that is not UTF-8 must not keep the rest from being saved
}

static Files::Work Write() {
    const Changes changes = std::exchange(store.changes, {});
    const Files::Work work = Files::Later([file = File(), known = store.values, changes] {
        const Files::Turn turn(file.parent_path());
        return Files::Write(file, Merged(file, known, changes));
    });
    store.writings.push_back({work, changes});
    return work;
}

// What could not be written waits for the next time, the latest change of each.
static void TakeBackFailed() {
    Changes failed;
    for (std::vector<Store::Writing>& all = store.writings; !all.empty() && Files::IsDone(all.front().work); all.erase(all.begin()))
        if (!all.front().work.get()) for (const auto& [key, value] : all.front().changes) failed.insert_or_assign(key, value);
    // insert leaves keys alone that are there already: a change made since then is newer.
    store.changes.insert(failed.begin(), failed.end());
}

bool Preferences::Flush() {
    Files::FinishWork();
    TakeBackFailed();
    if (store.changes.empty()) return true;
    // get waits for the result. The task also stays in writings, from which the next call takes
    // its changes back if it failed.
    const Files::Result written = Write().get();
    if (!written) Log::Warning("The preferences could not be saved: ", written.whyNot);
    return bool(written);
}

void Preferences::FlushLater() {
    TakeBackFailed();
    // Does not wait: a failure shows when a later flush calls TakeBackFailed.
    if (!store.changes.empty()) Write();
}

void Preferences::Forget() {
    Files::FinishWork();
    store = {};
}
