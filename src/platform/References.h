#pragma once
#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

class ClassInfo;
class Object;

// Thrown when code reaches for something that is gone, was never there, or lies outside a list.
// It ends the one step, call or routine that did so, with a line in the log; the game goes on.
struct Missing : std::runtime_error { using runtime_error::runtime_error; };

[[noreturn, gnu::cold, gnu::noinline]] void ThrowMissing(const char* what);
[[noreturn, gnu::cold, gnu::noinline]] void ThrowNoSuchIndex(long index, std::size_t count);

template <class T> constexpr const char* PlainName() { return __PRETTY_FUNCTION__; }

// Everything whose fields and operations are known by name (platform/Describe.h).
class Described {
public:
    virtual const ClassInfo& Info() const = 0;
    // What content got wrong in it, beyond fields that do not fit: asked as its file is read, once all links are connected.
    // `bearer` is the object that has it, if any. Empty: nothing is wrong.
    virtual std::string Problem(const Object* bearer) const { (void)bearer; return {}; }
    virtual ~Described() = default;
};

// ---- Handles: to objects and components, which end when the game says so

// Slots never move and are never given back, so that an old handle can always look.
struct Slot { std::uint32_t life = 1; };

class Mortal {
public:
    Mortal();
    Mortal(const Mortal&) = delete;
    Mortal& operator=(const Mortal&) = delete;
    virtual ~Mortal();
    bool IsGone() const { return !slot_; }
    void EndLife();                     // every handle reads as missing from here on

private:
    template <class> friend class Handle;
    friend class Routine;
    friend class World;
    friend struct Copying;
    Slot* slot_;
    std::uint32_t pins_ = 0;            // running code that still needs this memory
    Mortal* twin_ = nullptr;            // while it is being copied: its copy
};

// Reads as missing once its target is gone, wherever it is kept.
template <class T> class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T& target) : target_(&target), slot_(static_cast<Mortal&>(target).slot_), life_(slot_ ? slot_->life : 0) {}
    template <class U> requires (!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Handle(const Handle<U>& other) : target_(other.OrNull()), slot_(other.slot_), life_(other.life_) {}

    explicit operator bool() const { return slot_ && slot_->life == life_; }
    T& operator*() const {
        if (!*this) [[unlikely]] ThrowMissing(PlainName<T>());
        return *target_;
    }
    T* operator->() const { return &**this; }
    T* OrNull() const { return *this ? target_ : nullptr; }
    bool operator==(const Handle& other) const { return OrNull() == other.OrNull(); }
    bool operator==(std::nullptr_t) const { return !*this; }

private:
    template <class> friend class Handle;
    T* target_ = nullptr;
    Slot* slot_ = nullptr;
    std::uint32_t life_ = 0;
};

// ---- Records: plain data shared by whoever holds it

class Record : public Described {
public:
    Record() = default;
    Record(const Record&) {}
    Record& operator=(const Record&) { return *this; }
    virtual bool IsAsset() const { return false; }      // assets stay shared where records are copied

private:
    template <class> friend class Ref;
    friend struct Copying;
    void Drop();
    std::uint32_t holders_ = 0;
    bool retired_ = false;
    Record* twin_ = nullptr;
};

template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(T* record) : Ref(static_cast<Record*>(record), 0) {}
    Ref(const Ref& other) : Ref(other.record_, 0) {}
    Ref(Ref&& other) noexcept : record_(std::exchange(other.record_, nullptr)) {}
    template <class U> requires (!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other) : Ref(other.record_, 0) {}
    ~Ref() { if (record_) record_->Drop(); }
    Ref& operator=(Ref other) noexcept { std::swap(record_, other.record_); return *this; }

    explicit operator bool() const { return record_; }
    T& operator*() const {
        if (!record_) [[unlikely]] ThrowMissing(PlainName<T>());
        return static_cast<T&>(*record_);
    }
    T* operator->() const { return &**this; }
    T* OrNull() const { return static_cast<T*>(record_); }
    template <class U> bool operator==(const Ref<U>& other) const { return record_ == other.record_; }
    bool operator==(std::nullptr_t) const { return !record_; }

private:
    template <class> friend class Ref;
    Ref(Record* record, int) : record_(record) { if (record_) ++record_->holders_; }
    Record* record_ = nullptr;          // the base: a field may refer to a class that is only named so far
};

template <class T, class... Arguments> Ref<T> New(Arguments&&... arguments) { return Ref<T>(new T{std::forward<Arguments>(arguments)...}); }

// The record as another class, or none if it is not of that class.
template <class T, class U> Ref<T> As(const Ref<U>& record) { return Ref<T>(dynamic_cast<T*>(record.OrNull())); }

// A record of its own with all that hangs on it: records and lists are copied once each, however often they are held.
// Assets, objects and components stay the same ones.
Ref<Record> DeepCopy(Record& record);
template <class T> Ref<T> DeepCopy(const Ref<T>& record) { return record ? Ref<T>(static_cast<T*>(DeepCopy(static_cast<Record&>(*record)).OrNull())) : nullptr; }

// ---- What nobody holds any more stays in memory until the frame ends: an operation may drop the last reference to
// its own record, or a reference into a list may outlive the list's growth, and the code goes on safely.

struct Retired { void* what; void (*free)(void*); };
void Retire(Retired);
void FreeRetired();

// While it lives, another thread may make records of its own and let them go: they end with this, not with the frame.
class ApartFromFrames {
public:
    ApartFromFrames();
    ~ApartFromFrames();
private:
    std::vector<Retired> retired_;
};

// ---- Lists: copying a List shares it, Copy makes a new one, and a List may hold none at all

inline constexpr struct NewList {} newList;     // List<int>() holds no list, List<int>(newList) an empty one

struct ListBody { std::uint32_t holders = 0, changes = 0; ListBody* twin = nullptr; };

template <class T> class List {
    struct Element { T value; };                // keeps List<bool> an ordinary list
    struct Body : ListBody { std::vector<Element> items; };
public:
    List() = default;
    List(std::nullptr_t) {}
    List(NewList) : List(new Body) {}
    List(std::initializer_list<T> items) : List(new Body) { for (const T& item : items) body_->items.push_back({item}); }
    List(const List& other) : List(other.body_) {}
    List(List&& other) noexcept : body_(std::exchange(other.body_, nullptr)) {}
    ~List() { if (body_ && --body_->holders == 0) Retire({body_, [](void* b) { delete static_cast<Body*>(b); }}); }
    List& operator=(List other) noexcept { std::swap(body_, other.body_); return *this; }

    explicit operator bool() const { return body_; }
    bool operator==(const List& other) const { return body_ == other.body_; }       // the same list, not equal items
    bool operator==(std::nullptr_t) const { return !body_; }

    int Count() const { return int(There().items.size()); }
    bool IsEmpty() const { return There().items.empty(); }
    T& operator[](int index) const {
        Body& b = There();
        if (std::size_t(index) >= b.items.size()) [[unlikely]] ThrowNoSuchIndex(index, b.items.size());
        return b.items[std::size_t(index)].value;
    }
    T& Last() const { return (*this)[Count() - 1]; }

    void Add(T item) const { Body& b = Changing(); MakeRoom(b, 1); b.items.push_back({std::move(item)}); }
    void AddAll(const List& other) const { for (int i = 0, n = other.Count(); i < n; ++i) Add(other[i]); }
    void Insert(int index, T item) const {
        if (index != Count()) (*this)[index];
        Body& b = Changing(); MakeRoom(b, 1); b.items.insert(b.items.begin() + index, Element{std::move(item)});
    }
    void RemoveAt(int index) const { (*this)[index]; Body& b = Changing(); b.items.erase(b.items.begin() + index); }
    bool Remove(const T& item) const { const int i = IndexOf(item); if (i < 0) return false; RemoveAt(i); return true; }
    template <class Test> void RemoveIf(Test&& test) const {
        Body& b = Changing();
        std::erase_if(b.items, [&](const Element& e) { return test(e.value); });
    }
    void Clear() const { Changing().items.clear(); }
    void Resize(int count) const { Body& b = Changing(); MakeRoom(b, std::size_t(count)); b.items.resize(std::size_t(count)); }

    int IndexOf(const T& item) const {          // the first, or -1
        const Body& b = There();
        for (std::size_t i = 0; i < b.items.size(); ++i) if (b.items[i].value == item) return int(i);
        return -1;
    }
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    template <class Less> void Sort(Less&& less) const {        // equal items keep their order
        Body& b = Changing();
        std::stable_sort(b.items.begin(), b.items.end(), [&](const Element& x, const Element& y) { return less(x.value, y.value); });
    }
    List Copy() const { List fresh; if (body_) { fresh = List(newList); fresh.body_->items = body_->items; } return fresh; }

    // Walking gives copies of the items. A list that changes under the walk ends it with an error: walk Copy() where
    // the loop adds or removes, or waits.
    struct End {};
    class Walk {
    public:
        explicit Walk(const List& list) : list_(list), changes_(list_.There().changes) {}
        T operator*() const { return list_[index_]; }
        Walk& operator++() { ++index_; return *this; }
        bool operator==(End) const {
            if (list_.body_->changes != changes_) [[unlikely]] ThrowMissing("the next item of a list that changed while it was walked");
            return index_ >= list_.Count();
        }
    private:
        List list_;
        int index_ = 0;
        std::uint32_t changes_;
    };
    Walk begin() const { return Walk(*this); }
    End end() const { return {}; }

    ListBody* Identity() const { return body_; }
    static List Of(ListBody* identity) { return List(static_cast<Body*>(identity)); }

private:
    static void MakeRoom(Body& b, std::size_t more) {
        if (b.items.size() + more <= b.items.capacity()) return;
        auto* outgrown = new std::vector<Element>;
        outgrown->swap(b.items);
        b.items.reserve(std::max(outgrown->size() + more, outgrown->size() * 2));
        for (const Element& e : *outgrown) b.items.push_back(e);
        Retire({outgrown, [](void* o) { delete static_cast<std::vector<Element>*>(o); }});
    }
    explicit List(Body* body) : body_(body) { if (body_) ++body_->holders; }
    Body& There() const { if (!body_) [[unlikely]] ThrowMissing(PlainName<List>()); return *body_; }
    Body& Changing() const { Body& b = There(); ++b.changes; return b; }
    Body* body_ = nullptr;
};
