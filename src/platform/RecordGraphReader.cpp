/*
 * Turns the bytes of a saved game back into linked records, in two passes. GraphReader first walks
 * the bytes through a Cursor, makes a record for each object of a class it knows, copies numbers
 * and texts, and notes under each object's number what that object is. Then it starts at the root
 * and follows the kept references, filling fields and lists as records are reached. Bytes that do
 * not fit throw Refused; the two functions at the end catch it and call GiveUp on the same reader.
 * The bytes must outlive the reader, which keeps pointers into them.
 */
#include "platform/RecordGraph.h"
#include "platform/RecordGraphFormat.h"
#include "platform/Unicode.h"
#include <algorithm>
#include <cstring>
#include <deque>
#include <unordered_map>

using namespace RecordGraphFormat;

namespace {

// ReadGraph hands the reason on as its fault, while CanReadGraph drops it.
struct Refused { std::string reason; };

// Objects may be written inside each other. Ours nest by references, which may go as deep as they like.
constexpr int deepestNesting = 100;

// A damaged or spiteful file may ask for more than it holds. Whole records take up to eight times their bytes in the file.
constexpr std::size_t memoryPerByte = 32, memoryToStart = 1 << 20;

// How many bytes a number takes; 0 where that depends.
constexpr std::uint8_t sizes[] = {0, 1, 1, 0, 0, 0, 8, 2, 4, 8, 1, 4, 8, 8, 2, 4, 8};

// Take is the only method that moves at_, so its check against the end holds for the other methods
// too.
class Cursor {
public:
    explicit Cursor(std::string_view file) : at_(file.data()), end_(at_ + file.size()) {}

    // Compares the size with what is left instead of adding it to at_ first, so that a huge size
    // cannot carry the pointer past the end. The result points into the file itself; nothing is
    // copied.
    const char* Take(std::size_t size) {
        if (std::size_t(end_ - at_) < size) [[unlikely]] throw Refused{"it ends too early"};
        return std::exchange(at_, at_ + size);
    }
    // Copied byte by byte because a value may stand at any address in the file, not only at one
    // that suits its type.
    template <class T> T Read() { T value; std::memcpy(&value, Take(sizeof value), sizeof value); return value; }
    std::uint32_t Count() {
        const auto count = Read<std::int32_t>();
        if (count < 0) throw Refused{"it counts below zero"};
        return std::uint32_t(count);
    }
    // The length comes in groups of seven bits, the lowest first, and a set top bit says that
    // another byte follows. The bytes 0xAC 0x02 give 44 + (2 << 7) = 300. A fifth byte that still
    // asks for more is refused. The view points into the file.
    std::string_view Name() {
        std::size_t length = 0;
        for (int shift = 0;; shift += 7) {
            const auto part = Read<std::uint8_t>();
            length |= std::size_t(part & 127) << shift;
            if (part < 128) break;
            if (shift == 28) throw Refused{"a text in it is too long"};
        }
        return {Take(length), length};
    }
    void PassNumber(PrimitiveType type) {
        if (type == PrimitiveType::Decimal) Name();                             // written as text
        else if (type == PrimitiveType::Char) {
            // The first byte of a UTF-8 letter tells how many follow: after 0x41 none, after 0xC3
            // one, after 0xE2 two.
            const auto first = Read<std::uint8_t>();
            Take(first < 0xC0 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3);
        } else Take(sizes[std::size_t(type)]);
    }

private:
    const char *at_, *end_;
};

PrimitiveType ReadPrimitiveType(Cursor& from) {
    const auto type = from.Read<PrimitiveType>();
    // The value 4 is a gap in PrimitiveType. Whatever passes here is a valid index into sizes,
    // which PassNumber and ReadArray rely on without asking again.
    if (type == PrimitiveType::None || std::size_t(type) == 4 || std::size_t(type) >= std::size(sizes)) throw Refused{"it holds numbers of an unknown kind"};
    return type;
}

// What stands after the kind of a member or array: the kind of its numbers, or the class of its objects.
PrimitiveType ReadDetail(Cursor& from, BinaryType type) {
    // The details must be consumed even where nobody needs them, or all that follows would be read
    // from the wrong place. A result of None means that the value comes as a record of its own, to
    // be read by ReadValue; this is so for an array of numbers too, whose number kind is therefore
    // dropped here.
    switch (type) {
        case BinaryType::Primitive: return ReadPrimitiveType(from);
        case BinaryType::PrimitiveArray: ReadPrimitiveType(from); break;
        case BinaryType::SystemClass: from.Name(); break;
        case BinaryType::Class: from.Name(); from.Read<std::int32_t>(); break;
        case BinaryType::String: case BinaryType::Object: case BinaryType::ObjectArray: case BinaryType::StringArray: break;
        default: throw Refused{"it has a member of an unknown kind"};
    }
    return PrimitiveType::None;
}

// Broken letters are replaced: the rest of the game relies on sound text.
std::string SoundText(std::string_view bytes) {
    // Pure ASCII is sound as it stands, so it is spared the way through characters and back.
    const bool isPlain = std::all_of(bytes.begin(), bytes.end(), [](char c) { return (c & 0x80) == 0; });
    return isPlain ? std::string(bytes) : Unicode::Text(Unicode::Characters(bytes));
}

// Zero, false or none.
void Clear(const FieldType& type, void* field) {
    // Text, lists and references own something and must be let go by their own means; numbers and
    // choices are plain bytes. For a list, -1 leaves the field with no list at all, which differs
    // from the empty one that a count of 0 makes in PutList.
    switch (type.kind) {
        case Kind::Text: static_cast<std::string*>(field)->clear(); break;
        case Kind::MaybeText: static_cast<std::optional<std::string>*>(field)->reset(); break;
        case Kind::List: type.renew(field, -1); break;
        case Kind::Record: type.refer(field, nullptr); break;
        case Kind::Link: type.link(field, nullptr); break;
        default: std::memset(field, 0, type.size);
    }
}

// A cast to void* gives the start of the most derived object, and the offsets of the fields are
// added to that. The address of the Record part may be another one.
char* WholeOf(Record& record) { return static_cast<char*>(dynamic_cast<void*>(&record)); }

// The file is read once from front to back: records are made, their numbers and texts filled in. What they refer to is put
// in place afterwards, from the root on, so that nothing hangs together that the root does not reach.
class GraphReader {
public:
    // The allowance grows with the file: 1000 bytes may claim 32000 + 1048576 = 1080576 bytes.
    // Charge takes from it before the larger allocations.
    GraphReader(std::string_view file, std::string_view library) : from_(file), library_(library), memoryLeft_(file.size() * memoryPerByte + memoryToStart) {}

    // Consumes the header, then every value up to the end mark, and only then looks for the root,
    // since its number may belong to an object anywhere in the file. The second number of the
    // header is passed over.
    Ref<Record> Read(const ClassInfo& rootClass) {
        if (from_.Read<RecordType>() != RecordType::SerializedStreamHeader) throw Refused{"it is no file of records"};
        const auto root = from_.Read<std::int32_t>();
        from_.Read<std::int32_t>();
        if (from_.Read<std::int32_t>() != 1 || from_.Read<std::int32_t>() != 0) throw Refused{"it has an unknown version of the format"};
        std::uint32_t places = 0;
        while (ReadValue(0, places) != ended) {}

        // The pointer stays valid to the end of this method, because nothing is added to things_
        // once the end mark has been read.
        const Thing* top = Find(root);
        if (!top || top->kind != Thing::Made || !made_[top->a].record->Info().Is(rootClass)) throw Refused{"it does not begin with a " + std::string(rootClass.name)};
        Reach(top->a);
        // A list of waiting records takes the place of recursion, so a chain of a million records
        // needs no deep stack. PutInPlace adds to reached_ during the loop, which is why the entry
        // is taken off first; made_ no longer grows, so next stays valid.
        while (!reached_.empty()) {
            const Made& next = made_[reached_.back()];
            reached_.pop_back();
            for (std::uint32_t i = next.firstReference; i < next.endReference; ++i) PutInPlace(*references_[i].type, references_[i].place, references_[i].number);
        }
        return made_[top->a].record;
    }

    // Takes apart what was made of a file that is refused: records that hold each other would stay for ever.
    void GiveUp() {
        // made_ still holds every record here, so clearing the fields of one cannot destroy
        // another whose turn is yet to come. The records go when the reader does.
        for (const Made& made : made_)
            for (std::uint32_t i : made.record->Info().others) Clear(*made.record->Info().fields[i].type, WholeOf(*made.record) + made.record->Info().fields[i].offset);
    }

private:
    // Both share the range of object numbers, so Note refuses them as the number of an object.
    static constexpr std::int32_t none = 0, ended = INT32_MIN;

    // What a number in the file stands for.
    struct Thing {
        // Absent marks a free number. Unknown is an object that is still being read, or one of a
        // class that we do not use; referring to it from one of our fields is refused. For a
        // Choice, a is its value.
        enum Kind : std::uint8_t { Absent, Unknown, Text, Made, Choice, List, Row, Numbers } kind = Absent;
        PrimitiveType numbers = PrimitiveType::None;
        // An index into classes_, or -1 for texts and arrays. A later ClassWithId names this
        // object to share its class.
        std::int32_t ofClass = -1;
        std::uint32_t a = 0, b = 0;             // Text, Row, Numbers: where and how many; Made: which; List: its row's number and its count
        const char* bytes = nullptr;            // Text, Numbers
    };
    // The place lies inside a record that made_ keeps alive, so it stays valid while the vectors
    // of the reader grow.
    struct Reference { const FieldType* type; void* place; std::int32_t number; };
    // The references of the record are those in references_ from firstReference up to, not
    // including, endReference.
    struct Made { Ref<Record> record; std::uint32_t firstReference = 0, endReference = 0; bool isReached = false; };

    // One piece of work for the members of an object, planned once per class by AddStep and run
    // for each object by ReadObject. The Pass steps only move through the file; the others write
    // at the offset.
    struct Step {
        enum Do { PassNumber, PassObject, CopyFlags, CopyBytes, ReadField } what;
        std::uint32_t offset = 0, size = 0;
        const FieldType* type = nullptr;
        PrimitiveType number = PrimitiveType::None;
    };
    // A class as the file has it.
    struct Class {
        enum { Foreign, Ours, List, Choice } what = Foreign;
        const ClassInfo* info = nullptr;
        // Where the last described field ends, as the measure of what one record costs in Charge.
        std::size_t width = 0;
        std::vector<Step> steps;
        // Fields of ours that the file cannot fill, because it lacks them or has them in another
        // form. They are cleared in each new record, as the constructor may have set them.
        std::vector<const Field*> missing;
        int items = -1, count = -1;             // of a list: which members
    };

    void Charge(std::size_t bytes) {
        // Checked before subtracting, since an unsigned number would wrap round to a huge
        // allowance.
        if (bytes > memoryLeft_) throw Refused{"it asks for more than it holds"};
        memoryLeft_ -= bytes;
    }

    // Files count their objects from 1 on; the few that do otherwise are looked up.
    Thing* Find(std::int32_t number) {
        if (number > 0 && std::size_t(number) < things_.size()) return things_[std::size_t(number)].kind == Thing::Absent ? nullptr : &things_[std::size_t(number)];
        const auto found = oddThings_.find(number);
        return found == oddThings_.end() ? nullptr : &found->second;
    }

    // Claims a number for one object. The reference is good only until the next Note, which may
    // move things_ or leave the number elsewhere; for that reason callers look the number up again
    // after reading nested values.
    Thing& Note(std::int32_t number, Thing::Kind kind) {
        if (number == none || number == ended) throw Refused{"an object in it has no number"};
        if (Find(number)) throw Refused{"two objects in it have one number"};
        // The table doubles only when the number would then fit: with 1024 places, number 1024
        // grows it to 2048, while number 5000 goes to oddThings_ and costs no huge table.
        if (number > 0 && std::size_t(number) < things_.size() * 2 && std::size_t(number) >= things_.size()) {
            Charge(things_.size() * sizeof(Thing));
            things_.resize(things_.size() * 2);
            // Find looks for numbers within the table only there, so odd ones that the larger
            // table now covers must move over, or they would seem to be missing.
            for (auto odd = oddThings_.begin(); odd != oddThings_.end();)
                if (odd->first > 0 && std::size_t(odd->first) < things_.size()) { things_[std::size_t(odd->first)] = odd->second; odd = oddThings_.erase(odd); }
                else ++odd;
        }
        Thing& thing = number > 0 && std::size_t(number) < things_.size() ? things_[std::size_t(number)] : oddThings_[number];
        thing.kind = kind;
        return thing;
    }

    // ---- From front to back

    // The number of what stands here, or none. `places`: how many places of an array it fills.
    std::int32_t ReadValue(int depth, std::uint32_t& places) {
        if (depth > deepestNesting) throw Refused{"its objects are nested too deeply"};
        places = 1;
        RecordType type = from_.Read<RecordType>();
        // Libraries are announced in front of any value, several in a row if need be, and are no
        // value themselves.
        while (type == RecordType::BinaryLibrary) {
            const auto number = from_.Read<std::int32_t>();
            const std::string_view name = from_.Name();
            // Only the part before the first comma counts: "Game, Version=1" matches a library of
            // "Game". Without a comma the whole name is compared.
            if (name.substr(0, name.find(',')) == library_) ourLibraries_.push_back(number);
            type = from_.Read<RecordType>();
        }
        switch (type) {
            case RecordType::MessageEnd:
                if (depth > 0) throw Refused{"it ends too early"};
                return ended;
            // Only the place in the file is noted. The text is copied when a field takes it.
            case RecordType::BinaryObjectString: {
                const auto number = from_.Read<std::int32_t>();
                const std::string_view text = from_.Name();
                Thing& thing = Note(number, Thing::Text);
                thing.bytes = text.data();
                thing.b = std::uint32_t(text.size());
                return number;
            }
            case RecordType::MemberReference: return from_.Read<std::int32_t>();
            case RecordType::ObjectNull: return none;
            // A run of empty places is written as one record: a count of 3 returns none with
            // places set to 3. ReadArray spreads it out, and ReadObject refuses it for a member.
            case RecordType::ObjectNullMultiple256: places = from_.Read<std::uint8_t>(); return none;
            case RecordType::ObjectNullMultiple: places = from_.Count(); return none;
            case RecordType::MemberPrimitiveTyped: from_.PassNumber(ReadPrimitiveType(from_)); return none;
            case RecordType::ClassWithId: {
                const auto number = from_.Read<std::int32_t>();
                const Thing* like = Find(from_.Read<std::int32_t>());
                if (!like || like->ofClass < 0) throw Refused{"it has an object of no class"};
                return ReadObject(number, like->ofClass, depth);
            }
            case RecordType::ClassWithMembersAndTypes: case RecordType::SystemClassWithMembersAndTypes: {
                // Read in a statement of its own because it stands before the class in the file,
                // and C++ does not fix the order in which arguments are worked out.
                const auto number = from_.Read<std::int32_t>();
                return ReadObject(number, ReadClass(type == RecordType::ClassWithMembersAndTypes), depth);
            }
            case RecordType::BinaryArray: case RecordType::ArraySinglePrimitive: case RecordType::ArraySingleObject: case RecordType::ArraySingleString:
                return ReadArray(type, depth);
            default: throw Refused{"it holds something unknown"};
        }
    }

    // Reads the names of all members, then all kinds, then all details, and last the library if
    // there is one. From these it plans the steps for ReadObject and returns the index of the
    // class.
    std::int32_t ReadClass(bool hasLibrary) {
        const std::string_view name = from_.Name();
        const std::uint32_t count = from_.Count();
        // Charged before the vectors are made, as a few bytes could otherwise ask for room for two
        // thousand million members.
        Charge(count * std::size_t(32));
        std::vector<std::string_view> names(count);
        std::vector<BinaryType> kinds(count);
        for (std::string_view& member : names) member = from_.Name();
        for (BinaryType& kind : kinds) kind = from_.Read<BinaryType>();
        std::vector<PrimitiveType> numbers(count);
        for (std::uint32_t i = 0; i < count; ++i) numbers[i] = ReadDetail(from_, kinds[i]);
        // The library's number is in the file only when hasLibrary is set, and then it is read
        // whether or not any library is ours.
        const bool isOurs = hasLibrary && std::find(ourLibraries_.begin(), ourLibraries_.end(), from_.Read<std::int32_t>()) != ourLibraries_.end();

        Class& made = classes_.emplace_back();
        const ClassInfo* known = isOurs ? ClassInfo::Named(name) : nullptr;
        // A class that has no makeRecord is not treated as a record, even when its name is known.
        if (known && known->makeRecord) {
            made.what = Class::Ours;
            made.info = known;
            for (const Field& field : known->fields) {
                made.width = std::max<std::size_t>(made.width, field.offset + field.type->size);
                if (std::find(names.begin(), names.end(), field.name) == names.end()) made.missing.push_back(&field);
            }
        }
        else if (isOurs && count == 1 && names[0] == "value__" && numbers[0] == PrimitiveType::Int32) made.what = Class::Choice;
        else if (!hasLibrary && name.starts_with(listClass)) made.what = Class::List;

        // For a list no info is set, so AddStep adds exactly one step per member. That keeps the
        // step index equal to the member index, which ReadObject compares with items and count.
        for (std::uint32_t i = 0; i < count; ++i) {
            if (made.what == Class::List && names[i] == listItems && numbers[i] == PrimitiveType::None) made.items = int(i);
            if (made.what == Class::List && names[i] == listCount && numbers[i] == PrimitiveType::Int32) made.count = int(i);
            AddStep(made, made.info ? made.info->Find(names[i]) : nullptr, numbers[i]);
        }
        if (made.what == Class::List && (made.items < 0 || made.count < 0)) throw Refused{"a list in it has no items"};
        return std::int32_t(classes_.size() - 1);
    }

    // Neighbours in the file that are neighbours in memory are copied in one go.
    static void AddStep(Class& made, const Field* field, PrimitiveType number) {
        if (number == PrimitiveType::None) {
            // Texts, choices, lists and records can be filled from such a value. A number field
            // cannot, and a link is never taken from the file; both are passed over and cleared
            // instead.
            const bool fits = field && !NumberOf(field->type->kind) && field->type->kind != Kind::Link;
            made.steps.push_back({fits ? Step::ReadField : Step::PassObject, field ? field->offset : 0, 0, fits ? field->type : nullptr, number});
            if (field && !fits) made.missing.push_back(field);
            return;
        }
        // Numbers are not converted: if the file has an Int32 where our field is a float, the
        // bytes are passed over and the field becomes zero.
        if (!field || PrimitiveOf(field->type->kind) != number) {
            made.steps.push_back({Step::PassNumber, 0, 0, nullptr, number});
            if (field) made.missing.push_back(field);
            return;
        }
        const auto what = field->type->kind == Kind::Flag ? Step::CopyFlags : Step::CopyBytes;
        // Two Int32 members at offsets 16 and 20 become one step of 8 bytes from 16. A gap, or
        // another order in the file, begins a new step. Flags never join other numbers, since they
        // are copied in a different way.
        if (!made.steps.empty() && made.steps.back().what == what && made.steps.back().offset + made.steps.back().size == field->offset) made.steps.back().size += field->type->size;
        else made.steps.push_back({what, field->offset, field->type->size, nullptr, number});
    }

    std::int32_t ReadObject(std::int32_t number, std::int32_t ofClass, int depth) {
        const Class& c = classes_[std::size_t(ofClass)];        // a deque: more may come while this one is read
        // Kept as a local copy until the members are read, because nested objects may make things_
        // grow and move.
        Thing noted{.kind = Thing::Unknown};
        noted.ofClass = ofClass;
        std::uint32_t which = 0;
        // Stays null for classes that are not ours. Their steps are all Pass steps, which do not
        // touch it.
        char* whole = nullptr;
        std::vector<Reference> own;
        if (c.what == Class::Ours) {
            Charge(c.width + sizeof(Made));
            which = std::uint32_t(made_.size());
            // The index is kept rather than a reference, because nested objects add to made_. The
            // address of the record itself does not change.
            made_.push_back({Ref<Record>(c.info->makeRecord())});
            whole = WholeOf(*made_.back().record);
            for (const Field* field : c.missing) Clear(*field->type, whole + field->offset);
            noted.kind = Thing::Made;
            noted.a = which;
        }
        Note(number, noted.kind) = noted;                       // before its members, which may refer to it
        for (std::size_t i = 0; i < c.steps.size(); ++i) {
            const Step& step = c.steps[i];
            std::uint32_t places = 1;
            switch (step.what) {
                case Step::CopyBytes: std::memcpy(whole + step.offset, from_.Take(step.size), step.size); break;
                case Step::CopyFlags: {
                    const char* flags = from_.Take(step.size);
                    // A flag in the file may be any byte, but a bool in memory must be 0 or 1, so
                    // 2 becomes 1.
                    for (std::uint32_t f = 0; f < step.size; ++f) whole[step.offset + f] = flags[f] != 0;
                    break;
                }
                case Step::PassNumber:
                    if (c.what == Class::Choice) noted.a = from_.Read<std::uint32_t>();
                    else if (int(i) == c.count) noted.b = from_.Count();
                    else from_.PassNumber(step.number);
                    break;
                case Step::PassObject: {
                    const std::int32_t value = ReadValue(depth + 1, places);
                    // Only the number of the array is kept here. PutList looks it up later, so the
                    // array may stand further on in the file.
                    if (int(i) == c.items) noted.a = std::uint32_t(value);
                    break;
                }
                case Step::ReadField: {
                    const std::int32_t value = ReadValue(depth + 1, places);
                    Clear(*step.type, whole + step.offset);
                    if (value == none) break;
                    // A text that is already known goes in at once. Everything else, including a
                    // text that comes later, waits in own until the record is reached.
                    if (const Thing* text = Find(value); text && text->kind == Thing::Text) PutInPlace(*step.type, whole + step.offset, value);
                    else own.push_back({step.type, whole + step.offset, value});
                    break;
                }
            }
            if (places != 1) throw Refused{"a member holds more than one value"};
        }
        // The kind is given only now that value, items and count are known; until then the object
        // counts as Unknown.
        if (c.what == Class::Choice) noted.kind = Thing::Choice;
        if (c.what == Class::List) noted.kind = Thing::List;
        *Find(number) = noted;
        // The references are added after all members, since nested records add theirs meanwhile.
        // If a record with 3 holds one with 2, the inner takes 0 to 2 and the outer 2 to 5, so
        // each has one unbroken range.
        if (whole) {
            Charge(own.size() * sizeof(Reference));
            made_[which].firstReference = std::uint32_t(references_.size());
            references_.insert(references_.end(), own.begin(), own.end());
            made_[which].endReference = std::uint32_t(references_.size());
        }
        return number;
    }

    std::int32_t ReadArray(RecordType type, int depth) {
        const auto number = from_.Read<std::int32_t>();
        std::uint64_t count = 1;
        PrimitiveType numbers = PrimitiveType::None;
        if (type == RecordType::BinaryArray) {
            const auto form = from_.Read<std::uint8_t>();                       // the upper three tell where each row begins
            const std::uint32_t rows = from_.Count();
            if (form > 5 || rows < 1 || rows > 32) throw Refused{"it has an array of an unknown form"};
            // Tested after every factor: both count and the next factor are below 2^31, so the
            // product fits into 64 bits. 65536 by 32768 gives exactly 2^31 and is refused.
            for (std::uint32_t i = 0; i < rows; ++i) if (count *= from_.Count(); count >> 31) throw Refused{"it has an array that is too large"};
            if (form > 2) from_.Take(std::size_t(rows) * 4);
            numbers = ReadDetail(from_, from_.Read<BinaryType>());
        } else {
            count = from_.Count();
            if (type == RecordType::ArraySinglePrimitive) numbers = ReadPrimitiveType(from_);
        }
        Thing noted{.kind = Thing::Unknown};
        noted.b = std::uint32_t(count);
        if (numbers != PrimitiveType::None) {
            noted.kind = Thing::Numbers;
            noted.numbers = numbers;
            // Numbers of fixed size stay in the file, and only their place is noted. The others
            // are passed one by one and leave bytes null; no list of ours takes those kinds.
            if (const std::size_t size = sizes[std::size_t(numbers)]) noted.bytes = from_.Take(size * std::size_t(count));
            else for (std::uint64_t i = 0; i < count; ++i) from_.PassNumber(numbers);
            Note(number, noted.kind) = noted;
            return number;
        }
        // Noted before its items, which may refer back to the array.
        Note(number, noted.kind) = noted;
        // Gathered here first, so that arrays nested among the items do not land in the middle of
        // this one's stretch of items_.
        std::vector<std::int32_t> items;
        while (items.size() < count) {
            std::uint32_t places = 1;
            const std::int32_t item = ReadValue(depth + 1, places);
            if (places > count - items.size()) throw Refused{"an array holds more than it has room for"};
            // A run of empty places takes a few bytes in the file but four bytes for each place
            // here.
            Charge(places * sizeof item);
            items.insert(items.end(), places, item);
        }
        noted.kind = Thing::Row;
        noted.a = std::uint32_t(items_.size());
        items_.insert(items_.end(), items.begin(), items.end());
        *Find(number) = noted;
        return number;
    }

    // ---- What refers to what

    void Reach(std::uint32_t which) {
        // The mark lets each record into the queue once, so records that refer to each other in a
        // ring come to an end.
        if (!std::exchange(made_[which].isReached, true)) reached_.push_back(which);
    }

    void PutInPlace(const FieldType& type, void* place, std::int32_t number) {
        // Only an item of a list can arrive with none, as ReadObject keeps no reference for an
        // empty field.
        if (number == none) return;
        const Thing* thing = Find(number);
        if (!thing) throw Refused{"it refers to an object that is not there"};
        switch (type.kind) {
            case Kind::Text: if (thing->kind == Thing::Text) { *static_cast<std::string*>(place) = TextOf(*thing); return; } break;
            case Kind::MaybeText: if (thing->kind == Thing::Text) { *static_cast<std::optional<std::string>*>(place) = TextOf(*thing); return; } break;
            case Kind::Choice: if (thing->kind == Thing::Choice) { std::memcpy(place, &thing->a, sizeof thing->a); return; } break;
            case Kind::Record:
                if (thing->kind != Thing::Made) break;
                Reach(thing->a);
                // A false result means that the field does not take this record, and leads to the
                // refusal below.
                if (type.refer(place, made_[thing->a].record.OrNull())) return;
                break;
            case Kind::List: if (thing->kind == Thing::List) return PutList(type, place, number, *thing); break;
            default: break;
        }
        throw Refused{"a member is of another class than ours"};
    }

    // A text that stands in the file once is copied for each who refers to it.
    std::string TextOf(const Thing& text) {
        // Charged for every copy, because many short references to one long text would otherwise
        // multiply its size unchecked.
        Charge(text.b);
        return SoundText({text.bytes, text.b});
    }

    // Whoever holds the same list in the file holds the same one here.
    void PutList(const FieldType& type, void* place, std::int32_t number, const Thing& list) {
        // The list was made for the first field that was reached; later ones share its body. They
        // must have the very same type, as the items were laid out for it.
        if (const auto known = lists_.find(number); known != lists_.end()) {
            if (known->second.type != &type) throw Refused{"a list is of two kinds"};
            return type.share(place, known->second.body);
        }
        const FieldType& item = type.item();
        const std::uint32_t count = list.b;
        const Thing* row = Find(std::int32_t(list.a));
        // An empty list may do without an array. Otherwise the array may have spare room: 3 items
        // in an array of 4 are fine, 5 are refused.
        if (!row && count > 0) throw Refused{"a list in it has no items"};
        if (row && row->b < count) throw Refused{"a list holds more than it has room for"};
        Charge(std::size_t(count) * item.size);
        type.renew(place, int(count));
        // Entered before the items are filled, so that an item that refers to this list finds it
        // instead of making it anew.
        lists_[number] = {&type, type.identity(place)};
        // From here on there is a row and at least one item, which the lines below take for
        // granted.
        if (count == 0) return;
        if (NumberOf(item.kind)) {
            if (row->kind != Thing::Numbers || row->numbers != PrimitiveOf(item.kind)) throw Refused{"a list holds other numbers than ours"};
            // The items are filled with one copy from the file, and flags are then brought to 0 or
            // 1 as in ReadObject.
            auto* to = static_cast<char*>(type.at(place, 0));
            std::memcpy(to, row->bytes, std::size_t(count) * item.size);
            if (item.kind == Kind::Flag) for (std::uint32_t i = 0; i < count; ++i) to[i] = row->bytes[i] != 0;
            return;
        }
        if (row->kind != Thing::Row) throw Refused{"a list holds something else than ours"};
        // Records among the items are only queued by Reach, so this does not go deeper through
        // them.
        for (std::uint32_t i = 0; i < count; ++i) PutInPlace(item, type.at(place, int(i)), items_[row->a + i]);
    }

    struct MadeList { const FieldType* type; ListBody* body; };

    Cursor from_;
    std::string_view library_;
    std::size_t memoryLeft_;
    std::vector<std::int32_t> ourLibraries_;
    std::deque<Class> classes_;
    std::vector<Thing> things_ = std::vector<Thing>(1024);
    std::unordered_map<std::int32_t, Thing> oddThings_;
    std::vector<Made> made_;
    std::vector<Reference> references_;
    // The object numbers of all arrays of objects, one array after another; a Row tells its start
    // and length.
    std::vector<std::int32_t> items_;
    std::vector<std::uint32_t> reached_;
    std::unordered_map<std::int32_t, MadeList> lists_;
};

} // namespace

Ref<Record> ReadGraph(std::string_view file, std::string_view library, const ClassInfo& rootClass, std::string& fault) {
    GraphReader reader(file, library);
    fault.clear();
    try {
        // The reader lets go of its records on return, so what the root does not reach disappears
        // and the rest lives on through the root.
        return reader.Read(rootClass);
    } catch (const Refused& refused) {
        fault = refused.reason;
    } catch (const std::bad_alloc&) {
        fault = "there is not enough memory for it";
    }
    // Reached only after a refusal or a lack of memory. Other exceptions are not caught here.
    reader.GiveUp();
    return {};
}

bool CanReadGraph(std::string_view file, std::string_view library, const ClassInfo& rootClass, bool (*isGood)(const Record& root)) {
    // Declared before the reader, so it is destroyed after it and after the records that the
    // reader still holds.
    const ApartFromFrames mine;
    GraphReader reader(file, library);
    bool isSound = false;
    // The test sees the fully linked graph. Its root must not be used afterwards, because GiveUp
    // clears the records after a success too.
    try { isSound = isGood(*reader.Read(rootClass)); } catch (const Refused&) {} catch (const std::bad_alloc&) {}
    reader.GiveUp();
    return isSound;
}
