#include "platform/Preferences.h"
#include "platform/Files.h"
#include "platform/Log.h"
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <map>
#include <nlohmann/json.hpp>
#include <variant>

namespace {

// Numbers with a point are floats here, so that 0.1 is written as 0.1.
using Json = nlohmann::basic_json<std::map, std::vector, std::string, bool, std::int64_t, std::uint64_t, float>;
using Value = std::variant<int, float, std::string>;

struct Store {
    std::map<std::string, Value, std::less<>> values;
    bool isRead = false, hasChanged = false;
};

Store store;
std::atomic<bool> hasFailed = false;        // a write that nobody waited for

Files::Path File() { return Files::DataFolder() / "preferences.json"; }

void ReadValues(const std::string& text) {
    const Json json = Json::parse(text);
    if (!json.is_object()) throw std::runtime_error("it should hold keys and values");
    for (const auto& [key, value] : json.items()) {
        if (value.is_string()) store.values[key] = value.get<std::string>();
        else if (value.is_boolean()) store.values[key] = int(value.get<bool>());
        else if (value.is_number_integer() && std::abs(value.get<double>()) <= std::numeric_limits<int>::max()) store.values[key] = value.get<int>();
        else if (value.is_number()) store.values[key] = value.get<float>();
    }
}

void ReadFile() {
    store.isRead = true;
    Files::FinishWork();
    if (!Files::Exists(File())) return;
    const Files::Contents contents = Files::Read(File());
    std::string mistake = contents.whyNot;
    if (contents) try { return ReadValues(contents.bytes); } catch (const std::exception& e) { mistake = e.what(); }
    store.values.clear();
    Log::Warning("The preferences could not be read and start anew: ", mistake);
    if (const Files::Result aside = Files::Move(File(), Files::DataFolder() / "preferences.broken.json"); !aside) Log::Warning(aside.whyNot);
}

Store& It() {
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
    if (const Value* old = Find(key); old && *old == value) return;
    It().values.insert_or_assign(std::string(key), std::move(value));
    It().hasChanged = true;
}

} // namespace

bool Preferences::Has(std::string_view key) { return Find(key); }

int Preferences::GetInt(std::string_view key, int otherwise) {
    const Value* value = Find(key);
    if (const int* whole = std::get_if<int>(value)) return *whole;
    const float* real = std::get_if<float>(value);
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
void Preferences::SetFloat(std::string_view key, float value) { Set(key, std::isfinite(value) ? value : 0.f); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

void Preferences::Delete(std::string_view key) {
    const auto found = It().values.find(key);
    if (found == It().values.end()) return;
    It().values.erase(found);
    It().hasChanged = true;
}

static Files::Work Write() {
    Json json = Json::object();
    for (const auto& [key, value] : store.values) std::visit([&](const auto& plain) { json[key] = plain; }, value);
    store.hasChanged = false;
    // Text that is not UTF-8 must not keep the rest from being saved.
    return Files::Later([file = File(), text = json.dump(4, ' ', false, Json::error_handler_t::replace) + "\n"] {
        const Files::Result written = Files::Write(file, text);
        if (!written) hasFailed = true;
        return written;
    });
}

bool Preferences::Flush() {
    Files::FinishWork();
    if (hasFailed.exchange(false)) store.hasChanged = true;
    if (!store.hasChanged) return true;
    const Files::Result written = Write().get();
    if (!written) Log::Warning("The preferences could not be saved: ", written.whyNot);
    return bool(written);
}

void Preferences::FlushLater() {
    if (hasFailed.exchange(false)) store.hasChanged = true;
    if (store.hasChanged) Write();
}

void Preferences::Forget() {
    Files::FinishWork();
    store = {};
    hasFailed = false;
}
