/*
 * Turns the macros of a described class into its table. TypeOf supplies, for each C++ type a field
 * may have, a FieldType of functions that work on untyped pointers; CountFields and Members find
 * the fields through the overloads of field_ that FIELD declares. Make gathers fields, bases,
 * steps and operations in a Draft and hands it to MakeClass. DESCRIBE starts all this from
 * StaticInfo at the first call and registers the class by name, while PLATFORM_OPERATION wraps
 * each method so that data can call it.
 */
#pragma once
#pragma GCC system_header
#include <array>

// How the tables of platform/Describe.h are made. Nothing here is for the game's code.

struct PointerEvent;

namespace describing {

// The compiler spells out E and all of V in this text, and that is where the names of enumerators
// come from.
template <class E, E... V> constexpr std::string_view Printed() { return __PRETTY_FUNCTION__; }
// Shifts the sequence by one: 0, 1, 2 become the values -1, 0, 1.
template <class E, int... I> constexpr std::string_view PrintedAll(std::integer_sequence<int, I...>) { return Printed<E, E(I - 1)...>(); }
Choices ParseChoices(std::string_view printed);

template <class T> struct IsList : std::false_type {};
template <class T> struct IsList<List<T>> : std::true_type {};

// Assigns, so the target must already be a living T; raw memory will not do.
template <class T> void CopyValue(const void* from, void* to) { *static_cast<T*>(to) = *static_cast<const T*>(from); }
template <class T> constexpr FieldType Plain(Kind kind) { return {.kind = kind, .size = sizeof(T), .copy = &CopyValue<T>}; }

} // namespace describing

template <class E> const Choices& ChoicesOf() {
    static_assert(std::is_enum_v<E> && !std::is_convertible_v<E, int>, "write it as an enum class");
    // Two more than lastChoice, for -1 and 0: a last choice of 127 takes 129 values, from -1 to
    // 127. The text is parsed once, at the first call.
    static const Choices& choices = *new Choices(describing::ParseChoices(describing::PrintedAll<E>(std::make_integer_sequence<int, lastChoice<E> + 2>{})));
    return choices;
}

// The condition depends on T, so it fails only when a type without a specialisation is really
// used.
template <class T> struct TypeOf { static_assert(sizeof(T) == 0, "a FIELD cannot have this type"); static constexpr FieldType type{}; };
template <> struct TypeOf<bool> { static constexpr FieldType type = describing::Plain<bool>(Kind::Flag); };
template <> struct TypeOf<int> { static constexpr FieldType type = describing::Plain<int>(Kind::Whole); };
template <> struct TypeOf<std::int64_t> { static constexpr FieldType type = describing::Plain<std::int64_t>(Kind::Long); };
template <> struct TypeOf<float> { static constexpr FieldType type = describing::Plain<float>(Kind::Real); };
template <> struct TypeOf<double> { static constexpr FieldType type = describing::Plain<double>(Kind::Double); };
template <> struct TypeOf<std::string> { static constexpr FieldType type = describing::Plain<std::string>(Kind::Text); };
template <> struct TypeOf<std::optional<std::string>> { static constexpr FieldType type = describing::Plain<std::optional<std::string>>(Kind::MaybeText); };
template <> struct TypeOf<Vec2> { static constexpr FieldType type = describing::Plain<Vec2>(Kind::Vec2); };
template <> struct TypeOf<Vec3> { static constexpr FieldType type = describing::Plain<Vec3>(Kind::Vec3); };
template <> struct TypeOf<Color> { static constexpr FieldType type = describing::Plain<Color>(Kind::Color); };
template <> struct TypeOf<Cell> { static constexpr FieldType type = describing::Plain<Cell>(Kind::Cell); };
template <> struct TypeOf<Layers> { static constexpr FieldType type = describing::Plain<Layers>(Kind::Layers); };
template <class E> requires std::is_enum_v<E> struct TypeOf<E> {
    static_assert(sizeof(E) == 4);
    static constexpr FieldType type{.kind = Kind::Choice, .size = sizeof(E), .copy = &describing::CopyValue<E>, .choices = &ChoicesOf<E>};
};
template <class T> struct TypeOf<List<T>> {
    // For a list of lists this is the inner list's type, so code that walks a field can go down
    // level by level.
    static const FieldType& Item() { return TypeOf<T>::type; }
    static int Count(const void* list) { return static_cast<const List<T>*>(list)->Count(); }
    static void* ItemAt(const void* list, int index) { return &(*static_cast<const List<T>*>(list))[index]; }
    static ListBody* Identity(const void* list) { return static_cast<const List<T>*>(list)->Identity(); }
    // Puts a fresh list in place instead of resizing the old one, which other fields may share. A
    // count of 0 gives a list without items, which is not the same as none.
    static void Renew(void* list, int count) {
        List<T> fresh;
        if (count >= 0) { fresh = List<T>(newList); fresh.Resize(count); }
        *static_cast<List<T>*>(list) = fresh;
    }
    static void Own(void* list) { *static_cast<List<T>*>(list) = static_cast<List<T>*>(list)->Copy(); }
    static void Share(void* list, ListBody* body) { *static_cast<List<T>*>(list) = List<T>::Of(body); }
    static constexpr FieldType type{.kind = Kind::List, .size = sizeof(List<T>), .copy = &describing::CopyValue<List<T>>,
        .item = &Item, .count = &Count, .at = &ItemAt, .identity = &Identity, .renew = &Renew, .own = &Own, .share = &Share};
};
template <class T> struct TypeOf<Ref<T>> {
    static Record* Get(const void* ref) { return static_cast<const Ref<T>*>(ref)->OrNull(); }
    static bool Refer(void* ref, Record* record) {
        T* fitting = dynamic_cast<T*>(record);
        *static_cast<Ref<T>*>(ref) = Ref<T>(fitting);
        // Null empties the field and counts as success. A record of another class empties it too,
        // but gives false, so the caller can complain.
        return fitting || !record;
    }
    static constexpr FieldType type{.kind = Kind::Record, .size = sizeof(Ref<T>), .copy = &describing::CopyValue<Ref<T>>,
        .record = &Get, .refer = &Refer, .recordClass = &T::StaticInfo};
};
template <class T> struct TypeOf<Handle<T>> {
    static Mortal* Get(const void* handle) { return static_cast<const Handle<T>*>(handle)->OrNull(); }
    static bool Link(void* handle, Mortal* target) {
        // A target of another class gives null here, and the handle is then emptied rather than
        // left at its old target.
        T* fitting = dynamic_cast<T*>(target);
        *static_cast<Handle<T>*>(handle) = fitting ? Handle<T>(*fitting) : Handle<T>();
        return fitting || !target;
    }
    static constexpr FieldType type{.kind = Kind::Link, .size = sizeof(Handle<T>), .copy = &describing::CopyValue<Handle<T>>,
        .mortal = &Get, .link = &Link, .linkClass = &PlainName<T>};
};

namespace describing {

const void* FindField(const Described& owner, std::string_view field, const FieldType& type);

struct Base { const ClassInfo& (*info)(); std::ptrdiff_t offset; };
// The fields and bases lie in arrays that end with Make, so MakeClass has to copy what it keeps.
struct Draft {
    std::string_view name, printedFields;           // the compiler's "<&Lid::lockDifficulty, &Lid::keyName>"
    const Field* fields; std::size_t fieldCount;
    const Base* bases; std::size_t baseCount;
    const Operation* operations; std::size_t operationCount;
    int callOrder;
    Steps steps;
    Record* (*makeRecord)();
    Component* (*makeComponent)();
};
const ClassInfo& MakeClass(const Draft&);

// Lets content and saves name the class.
struct Known { Known(const char* name, const ClassInfo& (*info)()); };

// True if T itself declares field N: the field_(Self*) from DESCRIBED hides the overloads of the
// bases, whose fields come in through their own tables.
template <class T, std::size_t N> constexpr bool has = requires { T::field_(At<N>{}); };
// Counts in blocks of 32 and goes on only after a full one: 40 fields give 32 + 8. This needs
// numbers without gaps. If DESCRIBED draws 10 from __COUNTER__, firstField_ is 11 and the first
// FIELD, drawing 11, is number 0; anything else that draws from __COUNTER__ between two fields
// would break the row.
template <class T, std::size_t From = 0> constexpr std::size_t CountFields() {
    constexpr std::size_t block = []<std::size_t... I>(std::index_sequence<I...>) { return (std::size_t(has<T, From + I>) + ...); }(std::make_index_sequence<32>{});
    if constexpr (block == 32) return 32 + CountFields<T, From + 32>();
    else return block;
}
template <auto... M> std::string_view PrintedMembers() { return __PRETTY_FUNCTION__; }
// NEEDED declares a needed_ for exactly this member, so only marked fields match.
template <class T, auto M> constexpr bool isNeeded = requires { T::needed_(Member<M>{}); };
// The name stays empty until NameFields fills it. The offset is read straight out of the member
// pointer, which relies on the compiler storing it as a plain ptrdiff_t, as the Itanium C++ ABI
// does.
template <class C, class F> Field Row(F C::*member, bool isNeeded) {
    return {{}, &TypeOf<F>::type, std::uint32_t(std::bit_cast<std::ptrdiff_t>(member)), isNeeded};
}

// Casts an address inside unused storage and measures how far it moves; no T is ever built there.
// A null pointer would not do, as the cast leaves it null. A virtual base would need a living
// object.
template <class T, class B> std::ptrdiff_t OffsetOfBase() {
    alignas(T) static char room[sizeof(T)];
    return reinterpret_cast<char*>(static_cast<B*>(reinterpret_cast<T*>(room))) - room;
}

// A class has a step if it, or a base of it, wrote its own: then the name has another class's type.
#define PLATFORM_HAS_STEP(Step) (!requires { requires std::is_same_v<decltype(&T::Step), void (C::*)()>; })
#define PLATFORM_HAS_EVENT(Event) (!requires { requires std::is_same_v<decltype(&T::Event), void (C::*)(PointerEvent&)>; })
// If Lid writes Update, &Lid::Update is a void (Lid::*)(); if it only inherits it, the type names
// C, and the step is off. An overloaded name cannot be resolved by the test and so counts as
// written.
template <class T, class C> constexpr Steps StepsOf() {
    // The values are matched by position, so they must keep the order of the members of Steps.
    return {PLATFORM_HAS_STEP(Update), PLATFORM_HAS_STEP(AfterUpdate), PLATFORM_HAS_STEP(Moved), PLATFORM_HAS_STEP(BeforeDrawing), PLATFORM_HAS_STEP(OnDebugPanel),
            PLATFORM_HAS_STEP(OnMouseDown) || PLATFORM_HAS_STEP(OnMouseUp) || PLATFORM_HAS_STEP(OnMouseEnter) || PLATFORM_HAS_STEP(OnMouseExit),
            PLATFORM_HAS_EVENT(OnPointerDown), PLATFORM_HAS_EVENT(OnPointerUp), PLATFORM_HAS_EVENT(OnPointerClick),
            PLATFORM_HAS_EVENT(OnPointerEnter), PLATFORM_HAS_EVENT(OnPointerExit),
            PLATFORM_HAS_EVENT(OnBeginDrag), PLATFORM_HAS_EVENT(OnDrag), PLATFORM_HAS_EVENT(OnEndDrag), PLATFORM_HAS_EVENT(OnDrop),
            PLATFORM_HAS_EVENT(OnScroll), PLATFORM_HAS_STEP(OnSubmit)};
}

// The name is looked up in the bases too, so a class without a callOrder of its own takes over
// that of its base.
template <class T> constexpr int CallOrder() {
    if constexpr (requires { T::callOrder; }) return T::callOrder;
    else return 0;
}

template <class T, auto... M, class... B>
const ClassInfo& Make(std::string_view name, const Operation* operations, std::size_t operationCount, Types<Member<M>...>, Types<B...>) {
    // A class that forgot DESCRIBED would inherit Self from its base, and its table would describe
    // the wrong class.
    static_assert(std::is_same_v<typename T::Self, T>, "write DESCRIBED(TheClass, ItsBases...) first in the class");
    // The empty entry at the end keeps the array from having no elements; the count passed on
    // leaves it out. The bases below do the same.
    const Field fields[] = {Row(M, isNeeded<T, M>)..., Field{}};
    const Base bases[] = {{&B::StaticInfo, OffsetOfBase<T, B>()}..., Base{}};
    Draft draft{name, PrintedMembers<M...>(), fields, sizeof...(M), bases, sizeof...(B), operations, operationCount, CallOrder<T>(), {}, nullptr, nullptr};
    if constexpr (std::is_convertible_v<T*, Record*>) {
        // For an abstract class, or one without a default constructor, makeRecord stays null, and
        // Copying::Twin then throws.
        if constexpr (std::is_default_constructible_v<T>) draft.makeRecord = []() -> Record* { return new T(); };
    } else {
        // The condition holds for every T; it only makes the type depend on T, so that Component
        // must be complete just where Make is instantiated.
        draft.steps = StepsOf<T, std::conditional_t<sizeof(T) != 0, Component, void>>();
        if constexpr (std::is_default_constructible_v<T>) draft.makeComponent = []() -> Component* { return new T(); };
    }
    return MakeClass(draft);
}
// Has no body, as only its return type is used: the Member types of all fields, in the order of
// their numbers.
template <class T, std::size_t... I> auto Members(std::index_sequence<I...>) -> Types<decltype(T::field_(At<I>{}))...>;
template <class T> const ClassInfo& Make(std::string_view name, const Operation* operations, std::size_t operationCount) {
    return Make<T>(name, operations, operationCount, decltype(Members<T>(std::make_index_sequence<CountFields<T>()>{})){}, typename T::DescribedBases{});
}

// Stands for an argument of whatever type the operation takes.
struct Given {
    // Only a reference, so a Given must not outlive the call it is made for.
    const Argument& argument;
    // The parameter's type picks A: for an operation that takes a float, the compiler asks for a
    // float here.
    template <class A> operator A() const;
};
[[noreturn]] void ThrowWrongArgument();
std::optional<double> NumberIn(const Argument& argument);           // texts from content hold numbers and flags too
std::optional<bool> FlagIn(const Argument& argument);
Component* ComponentIn(const Argument& argument, const ClassInfo& wanted);
Handle<Object> ObjectIn(const Argument& argument);

template <class T> struct IsHandle : std::false_type {};
template <class T> struct IsHandle<Handle<T>> : std::true_type { using Target = T; };

template <class A> Given::operator A() const {
    // The order of these branches matters: bool is arithmetic as well, and Handle<Object> is a
    // handle too, so the special cases stand before the general ones. For a whole number, the text
    // "3.7" is read as 3.7 and cut to 3. An argument that does not fit leaves its branch without a
    // return and reaches the throw at the end.
    if constexpr (std::is_same_v<A, std::string>) { if (auto* text = std::get_if<std::string>(&argument)) return *text; }
    else if constexpr (std::is_same_v<A, bool>) { if (auto flag = FlagIn(argument)) return *flag; }
    else if constexpr (std::is_arithmetic_v<A>) { if (auto number = NumberIn(argument)) return A(*number); }
    else if constexpr (std::is_enum_v<A>) { if (auto* text = std::get_if<std::string>(&argument)) if (auto value = ValueOf<A>(*text)) return *value; }
    else if constexpr (std::is_same_v<A, Handle<Object>>) { if (auto object = ObjectIn(argument)) return object; }
    else if constexpr (IsHandle<A>::value) { if (auto* component = ComponentIn(argument, IsHandle<A>::Target::StaticInfo())) return A(*dynamic_cast<typename IsHandle<A>::Target*>(component)); }
    else static_assert(sizeof(A) == 0, "an operation that data may call takes nothing, or one number, flag, text, name, object or component");
    ThrowWrongArgument();
}

// F is a lambda without captures, so its type alone is enough to make one here, and this stays a
// plain function pointer. The part must point at the T itself: whoever holds a derived object
// first adds Operation::offset, as a cast from void* adjusts nothing.
template <class F, class T> Routine RunPlain(void* part, const Argument&) {
    if constexpr (std::is_same_v<std::invoke_result_t<F, T&>, Routine>) return F{}(*static_cast<T*>(part));
    else { F{}(*static_cast<T*>(part)); return {}; }
}
template <class F, class T> Routine RunWith(void* part, const Argument& argument) {
    // An operation that returns no Routine gives an empty one, so both sorts can be called alike.
    if constexpr (std::is_same_v<std::invoke_result_t<F, T&, Given>, Routine>) return F{}(*static_cast<T*>(part), Given{argument});
    else { F{}(*static_cast<T*>(part), Given{argument}); return {}; }
}
// Of an overloaded name, data calls the form without parameters.
template <class T, class F> constexpr Operation MakeOperation(const char* name, F) {
    // The offset is 0 for the class that declares the operation; MakeClass adds the place of the
    // base when a derived class takes it over.
    if constexpr (std::is_invocable_v<F, T&>) return {name, &RunPlain<F, T>, 0};
    else return {name, &RunWith<F, T>, 0};
}

} // namespace describing

template <class T> T* FieldOf(const Described& owner, std::string_view field) {
    return const_cast<T*>(static_cast<const T*>(describing::FindField(owner, field, TypeOf<T>::type)));
}

// FIELD(int, a) ends up as int a {}; and FIELD(int, a, 3) as int a = 3; since FIELD appends _VALUE
// to the macro's name only if a value is given.
#define PLATFORM_FIRST() {}
#define PLATFORM_FIRST_VALUE(...) = __VA_ARGS__

// The return type repeats the call, so a wrong number of arguments makes the lambda not invocable
// instead of stopping the build; MakeOperation chooses by that. The comma at the end separates the
// entries of the array.
#define PLATFORM_OPERATION(name) describing::MakeOperation<Self>(#name, [](Self& it, auto... a) -> decltype(it.name(a...)) { return it.name(a...); }),
#define PLATFORM_EACH(...) __VA_OPT__(PLATFORM_E1(PLATFORM_NEXT(__VA_ARGS__)))
// A macro is not expanded again inside its own expansion. So this handles one name and leaves
// PLATFORM_AGAIN with its parentheses still apart, which the next pass over the text turns into
// another PLATFORM_NEXT.
#define PLATFORM_NEXT(name, ...) PLATFORM_OPERATION(name) __VA_OPT__(PLATFORM_AGAIN PLATFORM_PARENS (__VA_ARGS__))
#define PLATFORM_AGAIN() PLATFORM_NEXT
#define PLATFORM_PARENS ()
// Every level goes over the text four times, which makes 4 * 4 * 4 * 4 = 256 passes at PLATFORM_E5
// alone. Each pass can unfold one more name, which bounds how many operations a class may list.
#define PLATFORM_E1(...) PLATFORM_E2(PLATFORM_E2(PLATFORM_E2(PLATFORM_E2(__VA_ARGS__))))
#define PLATFORM_E2(...) PLATFORM_E3(PLATFORM_E3(PLATFORM_E3(PLATFORM_E3(__VA_ARGS__))))
#define PLATFORM_E3(...) PLATFORM_E4(PLATFORM_E4(PLATFORM_E4(PLATFORM_E4(__VA_ARGS__))))
#define PLATFORM_E4(...) PLATFORM_E5(PLATFORM_E5(PLATFORM_E5(PLATFORM_E5(__VA_ARGS__))))
#define PLATFORM_E5(...) __VA_ARGS__

// Belongs in a source file, as it defines StaticInfo. The {} after the operations keeps the array
// from being empty, and the size less one leaves it out again. The Known object only stores the
// function's address, so no table is built while static objects are still being set up, unless one
// of them asks for it.
#define DESCRIBE(Class, ...)                                                                            \
    const ClassInfo& Class::StaticInfo() {                                                              \
        static const ClassInfo& info = []() -> const ClassInfo& {                                       \
            static constexpr Operation operations[] = {PLATFORM_EACH(__VA_ARGS__) {}};                  \
            return describing::Make<Class>(#Class, operations, std::size(operations) - 1);              \
        }();                                                                                            \
        return info;                                                                                    \
    }                                                                                                   \
    [[maybe_unused]] static const describing::Known PLATFORM_JOIN(known_, __COUNTER__){#Class, &Class::StaticInfo}
// Two steps, because arguments next to ## are not expanded: joined directly, __COUNTER__ would go
// into the name as a word instead of a number, and two DESCRIBEs in one source file would clash.
#define PLATFORM_JOIN(a, b) PLATFORM_JOIN2(a, b)
#define PLATFORM_JOIN2(a, b) a##b
