/*
 * Finds which class of a kind has a named operation, and fetches or adds that component on an
 * object. Has and Find share FamilyOf, so they agree on the first match.
 */
#include "core/Families.h"
#include "platform/Classes.h"
#include "platform/Object.h"
#include <unordered_map>

static const ClassInfo* FamilyOf(const ClassInfo& kind, const std::string& operation) {
    static auto& known = *new std::unordered_map<const ClassInfo*, std::vector<const ClassInfo*>>;
    const auto [families, isNew] = known.try_emplace(&kind);
    // Gathered once per kind and then kept, so later calls only search the list.
    if (isNew) families->second = ClassesOf(kind);
    for (const ClassInfo* family : families->second) if (family->FindOperation(operation)) return family;
    return nullptr;
}

bool Families::Has(const ClassInfo& kind, const std::string& operation) { return FamilyOf(kind, operation) != nullptr; }

Component* Families::Find(const ClassInfo& kind, Object& host, const std::string& operation) {
    const ClassInfo* family = FamilyOf(kind, operation);
    if (!family) return nullptr;
    // Compares the exact class, so a derived component does not count.
    for (int i = 0; i < host.ComponentCount(); ++i) if (&host.ComponentAt(i).Info() == family) return &host.ComponentAt(i);
    return &host.Add(*family);
}
