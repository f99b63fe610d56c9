/*
 * Builds the tables of described classes and answers questions about them by name. MakeClass joins
 * the tables of the bases with the class's own draft, NameFields cuts the field names out of text
 * printed by the compiler, and SortOut prepares the sorted index and the runs of plain bytes.
 * Known objects register only a name and a function at start-up; a table is built when its
 * function is first called, and its bases' tables with it.
 */
#include "platform/Describe.h"
#include "platform/Classes.h"
#include "platform/Component.h"
#include <algorithm>
#include <charconv>

namespace {

using InfoOf = const ClassInfo& (*)();
// Static objects in many source files register here, in no fixed order between the files, so the
// list has to come into being at the first call. It is never destroyed.
std::vector<std::pair<std::string_view, InfoOf>>& Known() {
    static auto& known = *new std::vector<std::pair<std::string_view, InfoOf>>;
    return known;
}

// The entries must be sorted by the same name. Of several equal names the first is found, which
// FindOperation relies on to get the most derived one.
template <class Entries> auto FindSorted(const Entries& entries, std::string_view name, auto nameOf) {
    const auto it = std::lower_bound(entries.begin(), entries.end(), name, [&](const auto& entry, std::string_view n) { return nameOf(entry) < n; });
    return it != entries.end() && nameOf(*it) == name ? &*it : nullptr;
}

// The kinds ruled out here manage memory or count references, so their bytes must not simply be
// copied over.
bool IsPlain(Kind kind) { return kind != Kind::Text && kind != Kind::MaybeText && kind != Kind::List && kind != Kind::Record && kind != Kind::Link; }

// "<&Lid::lockDifficulty, &Lid::keyName>"
void NameFields(std::string_view printed, std::vector<Field>& fields, std::size_t first) {
    // Fields before first came from bases and have their names. For the rest, the text after the
    // next '&', such as "Lid::keyName", is cut behind its last colon to "keyName". The names are
    // views into the printed text, which must outlive the table.
    for (std::size_t i = first; i < fields.size(); ++i) {
        printed.remove_prefix(printed.find('&') + 1);
        const std::string_view one = printed.substr(0, printed.find_first_of(",>]"));
        fields[i].name = one.substr(one.rfind(':') + 1);
    }
}

void SortOut(ClassInfo& info) {
    for (std::uint32_t i = 0; i < info.fields.size(); ++i) {
        const Field& field = info.fields[i];
        info.byName.push_back({field.name, i});
        // Neighbours without a gap grow together: an int at 8 and a float at 12 become one run of
        // 8 bytes at 8. Padding between two fields starts a new run.
        if (!IsPlain(field.type->kind)) info.others.push_back(i);
        else if (!info.plain.empty() && info.plain.back().offset + info.plain.back().size == field.offset) info.plain.back().size += field.type->size;
        else info.plain.push_back({field.offset, field.type->size});
    }
    std::sort(info.byName.begin(), info.byName.end());
    // After sorting, equal names lie side by side. Fields of the bases count too, since a lookup
    // by name could not tell them apart.
    const auto twin = std::adjacent_find(info.byName.begin(), info.byName.end(), [](auto& a, auto& b) { return a.first == b.first; });
    if (twin != info.byName.end()) throw std::logic_error(std::string(info.name) + " has two fields " + std::string(twin->first));
}

} // namespace

namespace describing {

// "... [E = ItemBase::Material, V = <(ItemBase::Material)-1, ItemBase::Material::Iron, ...>]": the first is -1
Choices ParseChoices(std::string_view printed) {
    Choices choices;
    choices.type = printed.substr(printed.find("E = ") + 4);
    choices.type = choices.type.substr(0, choices.type.find_first_of(",;"));
    printed.remove_prefix(printed.find("V = <") + 5);
    printed = printed.substr(0, printed.find_first_of(">]"));
    // Counting starts at -1 because PrintedAll passes that value first. "(ItemBase::Material)-1"
    // is left with "-1", which has no colon and so no name; "ItemBase::Material::Iron" is then
    // Iron with 0. Values without a name still count.
    for (int value = -1; !printed.empty(); ++value) {
        const std::string_view one = printed.substr(0, printed.find(','));
        // Takes off the value and the ", " behind it; the last value has none, hence the minimum.
        printed.remove_prefix(std::min(printed.size(), one.size() + 2));
        const std::string_view last = one.substr(one.rfind(')') + 1);      // a value without a name is printed as "(School)7"
        if (last.find(':') != last.npos) choices.names.push_back({last.substr(last.rfind(':') + 1), value});
    }
    return choices;
}

Known::Known(const char* name, const ClassInfo& (*info)()) { ::Known().push_back({name, info}); }

const ClassInfo& MakeClass(const Draft& draft) {
    ClassInfo& info = *new ClassInfo;           // lives as long as the program
    info.name = draft.name;
    info.callOrder = draft.callOrder;
    info.steps = draft.steps;
    info.makeRecord = draft.makeRecord;
    info.makeComponent = draft.makeComponent;
    info.lineage.push_back({&info, 0});
    info.operations.assign(draft.operations, draft.operations + draft.operationCount);      // first: an equal name of a base comes later
    for (std::size_t b = 0; b < draft.baseCount; ++b) {
        const ClassInfo& base = draft.bases[b].info();
        const std::ptrdiff_t offset = draft.bases[b].offset;
        // A base's lineage holds its own ancestors already, so this reaches all the way up. Places
        // add up: a base at 16 with an ancestor at 8 puts that ancestor at 24.
        for (auto [ancestor, place] : base.lineage) info.lineage.push_back({ancestor, place + offset});
        for (Field f : base.fields) { f.offset += std::uint32_t(offset); info.fields.push_back(f); }
        for (Operation o : base.operations) { o.offset += offset; info.operations.push_back(o); }
    }
    const std::size_t own = info.fields.size();
    info.fields.insert(info.fields.end(), draft.fields, draft.fields + draft.fieldCount);
    NameFields(draft.printedFields, info.fields, own);
    // Stable, so that of equal names the class's own operation stays ahead of its bases'.
    std::stable_sort(info.operations.begin(), info.operations.end(), [](auto& a, auto& b) { return a.name < b.name; });
    // Has to come last, as the index is made from names that NameFields has only now filled in.
    SortOut(info);
    return info;
}

// Comparing addresses is enough, as there is one FieldType for each C++ type.
const void* FindField(const Described& owner, std::string_view name, const FieldType& type) {
    const Field* field = owner.Info().Find(name);
    return field && field->type == &type ? static_cast<const char*>(dynamic_cast<const void*>(&owner)) + field->offset : nullptr;
}

std::optional<double> NumberIn(const Argument& argument) {
    if (const double* number = std::get_if<double>(&argument)) return *number;
    const std::string* text = std::get_if<std::string>(&argument);
    double number = 0;
    // The text must begin with the number itself, as from_chars skips no spaces: "2.5" gives 2.5,
    // " 2.5" nothing.
    if (!text || std::from_chars(text->data(), text->data() + text->size(), number).ec != std::errc()) return {};
    return number;
}

std::optional<bool> FlagIn(const Argument& argument) {
    if (const bool* flag = std::get_if<bool>(&argument)) return *flag;
    const std::string* text = std::get_if<std::string>(&argument);
    if (!text || (*text != "true" && *text != "false")) return {};
    return *text == "true";
}

Handle<Object> ObjectIn(const Argument& argument) {
    const Handle<Object>* object = std::get_if<Handle<Object>>(&argument);
    return object ? *object : nullptr;
}

// A component must itself be of the wanted class; for an object, its first component that fits is
// taken.
Component* ComponentIn(const Argument& argument, const ClassInfo& wanted) {
    if (const Handle<Component>* component = std::get_if<Handle<Component>>(&argument)) return *component && (*component)->Info().Is(wanted) ? component->OrNull() : nullptr;
    if (const Handle<Object> object = ObjectIn(argument))
        for (int i = 0; i < object->ComponentCount(); ++i) if (object->ComponentAt(i).Info().Is(wanted)) return &object->ComponentAt(i);
    return nullptr;
}

void ThrowWrongArgument() { throw Missing("the argument that this operation needs is missing"); }

} // namespace describing

std::optional<int> Choices::Find(std::string_view name) const {
    for (auto& [known, value] : names) if (known == name) return value;
    return {};
}

std::string_view Choices::NameOf(int value) const {
    for (auto& [name, known] : names) if (known == value) return name;
    return {};
}

const Field* ClassInfo::Find(std::string_view field) const {
    const auto* entry = FindSorted(byName, field, [](auto& e) { return e.first; });
    return entry ? &fields[entry->second] : nullptr;
}

const Operation* ClassInfo::FindOperation(std::string_view wanted) const {
    return FindSorted(operations, wanted, [](auto& o) { return o.name; });
}

// The lineage begins with the class itself, so a class is also its own kind.
bool ClassInfo::Is(const ClassInfo& other) const {
    for (auto& [ancestor, place] : lineage) if (ancestor == &other) return true;
    return false;
}

const ClassInfo* ClassInfo::Named(std::string_view name) {
    for (auto& [known, info] : Known()) if (known == name) return &info();
    return nullptr;
}

std::optional<float> GetNumber(const Described& owner, std::string_view field) {
    if (const float* real = FieldOf<float>(owner, field)) return *real;
    if (const int* whole = FieldOf<int>(owner, field)) return float(*whole);
    if (const bool* flag = FieldOf<bool>(owner, field)) return *flag ? 1.f : 0.f;
    return {};
}

// A whole number loses its fraction, so 2.9 is stored as 2; a flag becomes true for anything but
// zero.
bool SetNumber(Described& owner, std::string_view field, float value) {
    if (float* real = FieldOf<float>(owner, field)) *real = value;
    else if (int* whole = FieldOf<int>(owner, field)) *whole = int(value);
    else if (bool* flag = FieldOf<bool>(owner, field)) *flag = value != 0;
    else return false;
    return true;
}

// Asks every registered class for its table, and so builds those not used before. The kind itself
// is left out.
std::vector<const ClassInfo*> ClassesOf(const ClassInfo& kind) {
    std::vector<const ClassInfo*> classes;
    for (auto& [name, info] : Known()) if (&info() != &kind && info().Is(kind)) classes.push_back(&info());
    return classes;
}
