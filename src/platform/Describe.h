#pragma once
#pragma GCC system_header       // errors in a described class point at the class, not in here
#include "platform/References.h"
#include "platform/Layers.h"
#include "platform/Routine.h"
#include "platform/Values.h"
#include <bit>
#include <optional>
#include <string_view>
#include <variant>

// Classes that data can fill, that are saved, or whose fields and operations are addressed by name describe themselves
// once, field by field:
//
//     class Lid : public Component {
//         DESCRIBED(Lid)
//         FIELD(int, lockDifficulty, 0);
//         void Open();
//     };
//     DESCRIBE(Lid, Open);         // in the source file: Open may be called by name
//
// Names in content and saves reach only what is written so.

// ---- In the header

template <class...> struct Types {};
template <auto> struct Member {};
template <std::size_t> struct At {};

// First in the class, then its described bases. What follows is public, as fields and operations are.
#define DESCRIBED(Class, ...)                                           \
public:                                                                 \
    using Self = Class;                                                 \
    using DescribedBases = Types<__VA_ARGS__>;                          \
    [[maybe_unused]] static constexpr std::size_t firstField_ = __COUNTER__ + 1; \
    static void field_(Self*);              /* hides the bases' */      \
    static const ClassInfo& StaticInfo();                               \
    const ClassInfo& Info() const override { return StaticInfo(); }

// Without a first value it is zero, false, empty or none. A type with a comma needs a name first: using Odds = ...;
#define FIELD(type, name, ...)                                          \
    type name PLATFORM_FIRST ## __VA_OPT__(_VALUE) (__VA_ARGS__);       \
    static Member<&Self::name> field_(At<__COUNTER__ - firstField_>)

// A field that operations take for granted: content that leaves it empty is complained about as it is read. Of a list, all
// items count. Whoever writes `link->` without asking first marks the link, unless code fills it; all others are asked.
#define NEEDED(type, name, ...)                                         \
    FIELD(type, name __VA_OPT__(,) __VA_ARGS__);                        \
    static void needed_(Member<&Self::name>)

// ---- What a field holds

enum class Kind : std::uint8_t { Flag, Whole, Long, Real, Double, Text, MaybeText, Choice, Vec2, Vec3, Color, Cell, List, Record, Link, Layers };

struct Choices {
    std::string_view type;                                              // "ItemBase::MaterialType"
    std::vector<std::pair<std::string_view, int>> names;                // in the order of their values
    std::optional<int> Find(std::string_view name) const;
    std::string_view NameOf(int value) const;                           // empty for a value without a name
};

struct FieldType {
    Kind kind;
    std::uint32_t size;
    void (*copy)(const void* from, void* to) = nullptr;                 // as C++ copies it: lists and records stay shared
    const Choices& (*choices)() = nullptr;                              // Choice
    const FieldType& (*item)() = nullptr;                               // List
    int (*count)(const void* list) = nullptr;
    void* (*at)(const void* list, int index) = nullptr;
    ListBody* (*identity)(const void* list) = nullptr;                  // null where there is no list
    void (*renew)(void* list, int count) = nullptr;                     // a new list of so many items; fewer than 0: none
    void (*own)(void* list) = nullptr;                                  // a new list with the same items
    void (*share)(void* list, ListBody*) = nullptr;
    Record* (*record)(const void* ref) = nullptr;                       // Record
    bool (*refer)(void* ref, Record*) = nullptr;                        // false if it is of another class
    const ClassInfo& (*recordClass)() = nullptr;
    Mortal* (*mortal)(const void* handle) = nullptr;                    // Link: the living object or component, or null
    bool (*link)(void* handle, Mortal*) = nullptr;                      // false if it is of another class
    const char* (*linkClass)() = nullptr;
};

struct Field { std::string_view name; const FieldType* type; std::uint32_t offset; bool isNeeded = false; };

// ---- Operations that data may call, with nothing or one constant argument

class Object;
class Component;
using Argument = std::variant<std::monostate, bool, double, std::string, Handle<Object>, Handle<Component>>;

struct Operation {
    std::string_view name;
    Routine (*run)(void* part, const Argument&);                        // a timed operation gives its routine, to be started
    std::ptrdiff_t offset;
};

// ---- The table of one class

// Which steps and events a component class has code for; the others are never called.
struct Steps {
    bool update = false, afterUpdate = false, moved = false, beforeDrawing = false, debugPanel = false, mouse = false;
    bool pointerDown = false, pointerUp = false, pointerClick = false, pointerEnter = false, pointerExit = false;
    bool beginDrag = false, drag = false, endDrag = false, drop = false, scroll = false, submit = false;
};

class ClassInfo {
public:
    std::string_view name;
    std::vector<Field> fields;                                          // bases first, then in the order written
    std::vector<Operation> operations;                                  // sorted by name, bases included
    std::vector<std::pair<const ClassInfo*, std::ptrdiff_t>> lineage;   // itself and all described bases, with their places
    int callOrder = 0;
    Steps steps;
    Record* (*makeRecord)() = nullptr;
    Component* (*makeComponent)() = nullptr;

    const Field* Find(std::string_view field) const;
    const Operation* FindOperation(std::string_view name) const;        // the most derived one
    bool Is(const ClassInfo& other) const;
    static const ClassInfo* Named(std::string_view name);               // of all described classes; null if there is none

    std::vector<std::pair<std::string_view, std::uint32_t>> byName;     // sorted
    struct Run { std::uint32_t offset, size; };
    std::vector<Run> plain;                                             // plain bytes, joined: what copying may take at once
    std::vector<std::uint32_t> others;                                  // fields that copying looks at one by one
};

// ---- Fields by name

// The field if it is there and of exactly this type, else null.
template <class T> T* FieldOf(const Described& owner, std::string_view field);
// Whole numbers, floats and flags alike.
std::optional<float> GetNumber(const Described& owner, std::string_view field);
bool SetNumber(Described& owner, std::string_view field, float value);  // false: no such number, nothing written

// ---- Enumerations: the compiler knows the names; values from -1 to lastChoice

template <class E> inline constexpr int lastChoice = 127;               // specialise for larger ones
template <class E> const Choices& ChoicesOf();
template <class E> std::string NameOf(E value) { return std::string(ChoicesOf<E>().NameOf(int(value))); }
template <class E> std::optional<E> ValueOf(std::string_view name) {
    const auto value = ChoicesOf<E>().Find(name);
    return value ? std::optional(E(*value)) : std::nullopt;
}

#include "platform/DescribeDetails.h"
