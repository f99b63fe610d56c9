/*
 * Writes a record and all it refers to as one block of bytes in the .NET binary serialization
 * format. Write puts down the header and the library, then empties a stack of waiting records and
 * lists. Numbers and texts go straight into the record that has them; for another record or a
 * list, Refer leaves only a number there and puts the thing on the stack at its first meeting, so
 * shared things are written once and circles end. Class descriptions go out with the first object
 * of a class. The counters and tables are not reset, so a GraphWriter serves for one graph.
 */
#include "platform/RecordGraph.h"
#include "platform/RecordGraphFormat.h"
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <unordered_map>

using namespace RecordGraphFormat;

namespace {

constexpr std::string_view systemLibrary = "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
constexpr std::int32_t rootNumber = 1, libraryNumber = 2;

// The file as far as it is written. It grows in place: for large blocks the system only moves pages about.
class Bytes {
public:
    Bytes() = default;
    Bytes(const Bytes&) = delete;
    ~Bytes() { std::free(bytes_); }

    // Room for so many bytes; Used takes the end of what was written there.
    char* Room(std::size_t size) {
        // Growing may move the block, so a pointer from an earlier call is void after this one.
        if (room_ - used_ < size) Grow(size);
        return bytes_ + used_;
    }
    void Used(const char* end) { used_ = std::size_t(end - bytes_); }
    // The exchange leaves null behind, so the destructor frees nothing and the block belongs to
    // the shared pointer alone.
    GraphBytes Take() { return {std::shared_ptr<const char>(std::exchange(bytes_, nullptr), [](const char* bytes) { std::free(const_cast<char*>(bytes)); }), used_}; }

    template <class... Values> void Add(Values... values) {
        // Room for all values is taken at once, so Put needs no checks. Each value goes out at the
        // width of its own type, which is why callers spell out std::int32_t.
        char* to = Room((sizeof values + ...));
        ((to = Put(to, values)), ...);
        Used(to);
    }
    void AddName(std::string_view name) { Used(PutName(Room(name.size() + 5), name)); }
    // An empty list comes here with a null address and size 0, which memcpy must not get.
    void AddRaw(const void* from, std::size_t size) { char* to = Room(size); if (size > 0) std::memcpy(to, from, size); Used(to + size); }

    template <class T> static char* Put(char* to, T value) { std::memcpy(to, &value, sizeof value); return to + sizeof value; }
    static char* PutName(char* to, std::string_view name) {         // its length comes first, seven bits to a byte
        std::size_t length = name.size();
        // A set top bit says that more follows, lowest bits first: 300 becomes the bytes 172 and
        // 2.
        for (; length > 127; length >>= 7) *to++ = char(length | 128);
        *to++ = char(length);
        std::memcpy(to, name.data(), name.size());
        return to + name.size();
    }

private:
    void Grow(std::size_t size) {
        room_ = std::max(room_ * 2, used_ + size + (1 << 20));
        char* grown = static_cast<char*>(std::realloc(bytes_, room_));
        // After a failure bytes_ still holds the old block, and the destructor frees it.
        if (!grown) throw std::bad_alloc();
        bytes_ = grown;
    }
    char* bytes_ = nullptr;
    std::size_t used_ = 0, room_ = 0;
};

// The numbers of the records and lists met so far.
class Numbers {
public:
    // The caller fills in the number through the reference, before the next call, which may move
    // the slots. Null marks a free slot and must not be passed.
    std::int32_t& Of(const void* met) {         // 0 at the first meeting
        // At least half the slots stay free, so the search in Find comes to an end. This also
        // makes the first table, as 0 >= 0 holds.
        if (count_ * 2 >= slots_.size()) Grow();
        Slot& slot = Find(met);
        if (!slot.met) { slot.met = met; ++count_; }
        return slot.number;
    }

private:
    struct Slot { const void* met; std::int32_t number; };
    Slot& Find(const void* met) {
        const std::size_t last = slots_.size() - 1;
        // The mask works only for powers of two: sizes start at 1024 and double.
        std::size_t i = std::size_t((reinterpret_cast<std::uintptr_t>(met) * 0x9E3779B97F4A7C15u) >> 32) & last;
        while (slots_[i].met && slots_[i].met != met) i = (i + 1) & last;
        return slots_[i];
    }
    // The next game to be saved has about as many as the last one.
    void Grow() {
        static std::atomic<std::size_t> usual = 1024;
        std::vector<Slot> old(std::max(slots_.size() * 2, slots_.empty() ? usual.load() : 0));
        usual = old.size();
        old.swap(slots_);
        // The place of an entry depends on the size of the table, so each is looked up afresh.
        for (const Slot& slot : old) if (slot.met) Find(slot.met) = slot;
    }
    std::vector<Slot> slots_;
    std::size_t count_ = 0;
};

class GraphWriter {
public:
    explicit GraphWriter(std::string_view library) : library_(std::string(library) + ", Version=0.0.0.0, Culture=neutral, PublicKeyToken=null") {}

    GraphBytes Write(const Record& root) {
        file_.Add(RecordType::SerializedStreamHeader, rootNumber, std::int32_t(-1), std::int32_t(1), std::int32_t(0));
        file_.Add(RecordType::BinaryLibrary, libraryNumber);
        file_.AddName(library_);
        // Entered by hand, so that a reference back to the root finds number 1 and does not write
        // it again.
        numbers_.Of(&root) = rootNumber;
        waiting_.push_back({&root, nullptr, rootNumber});
        while (!waiting_.empty()) {
            // Taken as a copy and removed first, since writing it pushes more onto the same stack.
            const Waiting next = waiting_.back();
            waiting_.pop_back();
            if (next.list) WriteList(*next.list, next.what, next.number);
            else WriteRecord(*static_cast<const Record*>(next.what), next.number);
        }
        file_.Add(RecordType::MessageEnd);
        return file_.Take();
    }

private:
    // What is referred to waits until the record that does so is written: a long chain needs no deep stack.
    struct Waiting { const void* what; const FieldType* list; std::int32_t number; };
    struct Member { std::string_view name; const FieldType* type; bool isArray = false; };
    // The first object of a class tells its members, the later ones only its number.
    using First = std::int32_t;
    // The offset counts from the start of the whole object. Size matters for plain bytes only, and
    // first is set for enumerations only.
    struct Step { std::uint32_t offset, size; const FieldType* type; First* first; };       // no type: plain bytes
    struct Plan { std::vector<Step> steps; First first = 0; };

    void WriteRecord(const Record& record, std::int32_t number) {
        const ClassInfo& info = record.Info();
        Plan& plan = PlanOf(info);
        // If the first object of a class has number 5, object 9 gives just 9 and 5 in place of the
        // description.
        if (!plan.first) { Define(info, number); plan.first = number; }
        else file_.Add(RecordType::ClassWithId, number, plan.first);
        // Gives the start of the most derived object, wherever its Record part lies.
        const auto* whole = static_cast<const char*>(dynamic_cast<const void*>(&record));
        // The values carry no names: they must come in the order in which Define listed the
        // members.
        for (const Step& step : plan.steps)
            if (!step.type) file_.AddRaw(whole + step.offset, step.size);
            else WriteValue(*step.type, whole + step.offset, step.first);
    }

    void WriteValue(const FieldType& type, const void* value, First* first) {
        switch (type.kind) {
            case Kind::Text: return WriteText(*static_cast<const std::string*>(value));
            case Kind::MaybeText: {
                const auto& text = *static_cast<const std::optional<std::string>*>(value);
                return text ? WriteText(*text) : file_.Add(RecordType::ObjectNull);
            }
            case Kind::Choice: return WriteChoice(type, *static_cast<const std::int32_t*>(value), *first);
            // The identity decides whether the list was met before, but what waits is the address
            // of the field. The records must therefore stay unchanged until Write is done.
            case Kind::List: return Refer(type.identity(value), value, &type);
            default: return Refer(type.record(value), type.record(value), nullptr);
        }
    }

    void WriteText(std::string_view text) {
        // Ten bytes hold the record type, a number of four bytes and a length of up to five. Each
        // text gets a new number, even if an equal one was written before.
        char* to = file_.Room(text.size() + 10);
        to = Bytes::Put(to, RecordType::BinaryObjectString);
        to = Bytes::Put(to, ++last_);
        file_.Used(Bytes::PutName(to, text));
    }

    void WriteChoice(const FieldType& type, std::int32_t value, First& first) {
        const std::int32_t number = ++last_;
        // An enumeration value is written as a small object with one member. With the first at 7,
        // the next is 8, 7 and its value.
        if (first) return file_.Add(RecordType::ClassWithId, number, first, value);
        first = number;
        Define(RecordType::ClassWithMembersAndTypes, number, ClassName(type), {{"value__", &TypeOf<int>::type}});
        file_.Add(value);
    }

    void Refer(const void* identity, const void* what, const FieldType* list) {
        if (!identity) return file_.Add(RecordType::ObjectNull);
        // Zero means not met yet. The number is set before the thing itself is written, so
        // anything that points back to it finds it.
        std::int32_t& number = numbers_.Of(identity);
        if (!number) {
            number = ++last_;
            waiting_.push_back({what, list, number});
        }
        file_.Add(RecordType::MemberReference, number);
    }

    void WriteList(const FieldType& type, const void* list, std::int32_t number) {
        const FieldType& item = type.item();
        // The list and its array are two objects. The array takes its number now, because the list
        // refers to it before it is written.
        const std::int32_t count = type.count(list), array = ++last_;
        First& first = firsts_[&type];
        if (first) file_.Add(RecordType::ClassWithId, number, first);
        else {
            first = number;
            Define(RecordType::SystemClassWithMembersAndTypes, number, ClassName(type),
                   {{listItems, &item, true}, {listCount, &TypeOf<int>::type}, {listChanges, &TypeOf<int>::type}});
        }
        // The three members in the order defined above: the items, the count, and a change counter
        // that starts again at 0.
        file_.Add(RecordType::MemberReference, array, count, std::int32_t(0));

        const auto* items = count ? static_cast<const char*>(type.at(list, 0)) : nullptr;
        if (const Number* plain = NumberOf(item.kind)) {
            // Numbers lie side by side in the list, so all of them are copied in one go.
            file_.Add(RecordType::ArraySinglePrimitive, array, count, plain->type);
            return file_.AddRaw(items, std::size_t(count) * item.size);
        }
        if (item.kind == Kind::Text || item.kind == Kind::MaybeText) file_.Add(RecordType::ArraySingleString, array, count);
        else {
            file_.Add(RecordType::BinaryArray, array, std::uint8_t(0), std::int32_t(1), count);     // in one row
            AddKind({{}, &item});
            AddDetail({{}, &item});
        }
        // Looked up once for the whole list. The pointer holds even when the map grows, since an
        // unordered_map does not move its entries.
        First* itemFirst = item.kind == Kind::Choice ? &firsts_[&item] : nullptr;
        for (std::int32_t i = 0; i < count; ++i) WriteValue(item, items + std::size_t(i) * item.size, itemFirst);
    }

    // ---- The members of a class, once for each

    Plan& PlanOf(const ClassInfo& info) {
        auto [entry, isNew] = plans_.try_emplace(&info);
        Plan& plan = entry->second;
        if (!isNew) return plan;
        for (const Field& field : info.fields) {
            const Kind kind = field.type->kind;
            if (NumberOf(kind)) {
                // Neighbouring numbers become one copy: four bytes each at offsets 16 and 20 make
                // one step of eight bytes at 16. A gap between fields starts a new step, so
                // padding is not written.
                if (!plan.steps.empty() && !plan.steps.back().type && plan.steps.back().offset + plan.steps.back().size == field.offset) plan.steps.back().size += field.type->size;
                else plan.steps.push_back({field.offset, field.type->size, nullptr, nullptr});
            } else if (kind != Kind::Link) {
                plan.steps.push_back({field.offset, 0, field.type, kind == Kind::Choice ? &firsts_[field.type] : nullptr});
            }
        }
        return plan;
    }

    void Define(const ClassInfo& info, std::int32_t number) {
        std::vector<Member> members;
        // Leaves out the same fields as PlanOf. If the two differed, values would be read into the
        // wrong members.
        for (const Field& field : info.fields) if (field.type->kind != Kind::Link) members.push_back({field.name, field.type});
        Define(RecordType::ClassWithMembersAndTypes, number, info.name, members);
    }

    void Define(RecordType type, std::int32_t number, std::string_view name, const std::vector<Member>& members) {
        file_.Add(type, number);
        file_.AddName(name);
        file_.Add(std::int32_t(members.size()));
        // The format wants all names first, then all kinds, then all details, hence three loops.
        for (const Member& member : members) file_.AddName(member.name);
        for (const Member& member : members) AddKind(member);
        for (const Member& member : members) AddDetail(member);
        // System classes belong to no library of the file, so they carry no library number.
        if (type == RecordType::ClassWithMembersAndTypes) file_.Add(libraryNumber);
    }

    void AddKind(const Member& member) {
        switch (member.type->kind) {
            case Kind::Text: case Kind::MaybeText: return file_.Add(member.isArray ? BinaryType::StringArray : BinaryType::String);
            case Kind::List: return file_.Add(BinaryType::SystemClass);
            case Kind::Record: case Kind::Choice: return file_.Add(BinaryType::Class);
            default: return file_.Add(member.isArray ? BinaryType::PrimitiveArray : BinaryType::Primitive);
        }
    }

    void AddDetail(const Member& member) {
        const Kind kind = member.type->kind;
        if (const Number* number = NumberOf(kind)) return file_.Add(number->type);
        // For texts the kind already says everything; a detail here would shift all that follows.
        if (kind == Kind::Text || kind == Kind::MaybeText) return;
        file_.AddName(ClassName(*member.type) + (member.isArray ? "[]" : ""));
        if (kind != Kind::List) file_.Add(libraryNumber);
    }

    std::string ClassName(const FieldType& type) const {
        if (const Number* number = NumberOf(type.kind)) return std::string(number->name);
        switch (type.kind) {
            case Kind::Text: case Kind::MaybeText: return "System.String";
            case Kind::Record: return std::string(type.recordClass().name);
            case Kind::Choice: {                                    // "ItemBase::Material" stands as "ItemBase+Material"
                std::string name(type.choices().type);
                // Drops an unnamed namespace: "(anonymous namespace)::Mood" becomes "Mood".
                if (const auto hidden = name.rfind(")::"); hidden != name.npos) name.erase(0, hidden + 3);
                for (auto at = name.find("::"); at != name.npos; at = name.find("::", at)) name.replace(at, 2, "+");
                return name;
            }
            case Kind::List: {
                const FieldType& item = type.item();
                const bool isOurs = item.kind == Kind::Record || item.kind == Kind::Choice;
                // A list of lists nests: the inner name, with its own brackets, stands within the
                // outer ones. Each item names the library its class comes from.
                return std::string(listClass) + "[[" + ClassName(item) + ", " + (isOurs ? library_ : std::string(systemLibrary)) + "]]";
            }
            // Links end up here only as items of a list, before any item is written; as fields
            // they were left out earlier.
            default: throw std::logic_error("a field of this type cannot be saved");
        }
    }

    const std::string library_;
    Bytes file_;
    Numbers numbers_;
    // The root and the library have 1 and 2, so the first number handed out is 3.
    std::int32_t last_ = libraryNumber;
    std::vector<Waiting> waiting_;
    std::unordered_map<const ClassInfo*, Plan> plans_;
    std::unordered_map<const FieldType*, First> firsts_;            // of lists and enumerations
};

} // namespace

GraphBytes TakeDownGraph(const Record& root, std::string_view library) { return GraphWriter(library).Write(root); }
// Copies the bytes into a string; TakeDownGraph hands over the block itself.
std::string WriteGraph(const Record& root, std::string_view library) { return std::string(TakeDownGraph(root, library).View()); }
