#pragma once
#include "platform/Describe.h"

// What a file of records is made of. The names are those of the published format.
namespace RecordGraphFormat {

static_assert(std::endian::native == std::endian::little, "numbers stand in the file as they stand in memory");

enum class RecordType : std::uint8_t {
    SerializedStreamHeader = 0, ClassWithId = 1, SystemClassWithMembersAndTypes = 4, ClassWithMembersAndTypes = 5, BinaryObjectString = 6,
    BinaryArray = 7, MemberPrimitiveTyped = 8, MemberReference = 9, ObjectNull = 10, MessageEnd = 11, BinaryLibrary = 12,
    ObjectNullMultiple256 = 13, ObjectNullMultiple = 14, ArraySinglePrimitive = 15, ArraySingleObject = 16, ArraySingleString = 17,
};

// What a member or an array holds.
enum class BinaryType : std::uint8_t { Primitive, String, Object, SystemClass, Class, ObjectArray, StringArray, PrimitiveArray };

enum class PrimitiveType : std::uint8_t {
    None = 0, Boolean = 1, Byte, Char, Decimal = 5, Double, Int16, Int32, Int64, SByte, Single, TimeSpan, DateTime, UInt16, UInt32, UInt64,
};

struct Number { Kind kind; PrimitiveType type; std::string_view name; };
inline constexpr Number numbers[] = {
    {Kind::Flag,   PrimitiveType::Boolean, "System.Boolean"},
    {Kind::Whole,  PrimitiveType::Int32,   "System.Int32"},
    {Kind::Long,   PrimitiveType::Int64,   "System.Int64"},
    {Kind::Real,   PrimitiveType::Single,  "System.Single"},
    {Kind::Double, PrimitiveType::Double,  "System.Double"},
};
constexpr const Number* NumberOf(Kind kind) {
    for (const Number& number : numbers) if (number.kind == kind) return &number;
    return nullptr;
}
constexpr PrimitiveType PrimitiveOf(Kind kind) { const Number* number = NumberOf(kind); return number ? number->type : PrimitiveType::None; }

// A list is an object of this class: an array with room for its items, how many there are, and a counter of changes that
// only serves whoever walks the list.
inline constexpr std::string_view listClass = "System.Collections.Generic.List`1";
inline constexpr std::string_view listItems = "_items", listCount = "_size", listChanges = "_version";

} // namespace RecordGraphFormat
