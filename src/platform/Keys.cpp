/*
 * Translates between places on the keyboard and bindable codes by a plain cast, as the two enums
 * share their numbers, and finds either by a loosely written name.
 */
#include "platform/Keys.h"
#include "platform/Unicode.h"
#include <unordered_map>

Key KeyOf(KeyCode code) {
    // The Windows codes are 232 and 233, beyond the last Key, so they are folded onto 227 and 231
    // before the cast.
    if (code == KeyCode::LeftWindows) return Key::LeftMeta;
    if (code == KeyCode::RightWindows) return Key::RightMeta;
    return code < KeyCode::LeftWindows ? Key(int(code)) : Key::None;
}

KeyCode CodeOf(Key key) {
    return key == Key::BesideLeftShift || key == Key::ContextMenu ? KeyCode::None : KeyCode(int(key));
}

// "Left Arrow", "leftarrow" and "left" all become "left"; known and wanted names must both pass
// through here to meet.
static std::string Plainly(std::string_view name) {
    std::string plain = Unicode::ToLower(name);
    std::erase(plain, ' ');
    if (plain.ends_with("arrow")) plain.resize(plain.size() - 5);
    return plain;
}

template <class E> static E Named(std::string_view name) {
    static const auto& all = *[] {
        auto* values = new std::unordered_map<std::string, E>;
        for (auto& [known, value] : ChoicesOf<E>().names) values->emplace(Plainly(known), E(value));
        return values;
    }();
    const auto found = all.find(Plainly(name));
    return found == all.end() ? E::None : found->second;
}

Key KeyNamed(std::string_view name) { return Named<Key>(name); }
KeyCode CodeNamed(std::string_view name) { return Named<KeyCode>(name); }
