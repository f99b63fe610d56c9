/*
 * Searches lists from end to end by comparing one string member exactly, upper and lower case
 * included. Last and Has build on LastIndex, which starts at the back, while First starts at the
 * front. Entries are dereferenced unchecked, so none may be null.
 */
#pragma once
#include "platform/References.h"

// Looking through lists for an entry with a given name: Named::Last(skills, &SkillBase::skillName, "Stealth").
namespace Named {

template <class T, class Class> int LastIndex(const List<Ref<T>>& list, std::string Class::*key, std::string_view name, int missing = -1) {
    for (int i = list.Count() - 1; i >= 0; --i) if ((*list[i]).*key == name) return i;
    return missing;
}

template <class T, class Class> Ref<T> Last(const List<Ref<T>>& list, std::string Class::*key, std::string_view name) {
    const int i = LastIndex(list, key, name);
    return i < 0 ? nullptr : list[i];
}

// Differs from Last only for duplicates: among A, B, A it returns entry 0 for A, Last entry 2.
template <class T, class Class> Ref<T> First(const List<Ref<T>>& list, std::string Class::*key, std::string_view name) {
    for (int i = 0, n = list.Count(); i < n; ++i) if ((*list[i]).*key == name) return list[i];
    return nullptr;
}

template <class T, class Class> bool Has(const List<Ref<T>>& list, std::string Class::*key, std::string_view name) { return LastIndex(list, key, name) >= 0; }

} // namespace Named
