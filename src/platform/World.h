#pragma once
#include "platform/Component.h"

// Everything that lives: the objects of the present scene, those kept across scenes, and what runs on them.
// There is one world at a time; tests begin a new one for each case.
class World {
public:
    static void Begin();                            // forgets every object, routine, clock and class-wide value
    static void Frame(float realSeconds);           // one frame; its steps stand in World.cpp

    static List<Handle<Object>> Roots();            // of the present scene and the kept ones, in order
    static const std::string& SceneName();
    static int SceneNumber();                       // another with each change of scene, and growing: tells what was needed lately

    // At the end of the frame everything that is not kept is destroyed. Then `build` makes the new scene's objects; their
    // Created steps run together when all of them stand.
    using SceneBuilder = std::function<std::vector<Handle<Object>>()>;      // gives the objects without a parent
    static void ReplaceScene(std::string name, SceneBuilder build, std::function<void()> whenItStands = {});
    // Makes objects that live in no scene, such as templates: what `build` makes without a parent never starts.
    static void Apart(const std::function<void()>& build);

    // Runs game code. An error in it ends here, with a line in the log naming the object, the class and the step.
    template <class Code> static void Guard(const Component& who, const char* what, Code&& code) {
        try { code(); } catch (...) { Report(who, what, std::current_exception()); }
    }
    static void Report(const Component& who, const char* what, std::exception_ptr error);

private:
    friend class Object;
    friend class Component;
    friend class Routine;
    friend struct Copying;
    struct Store;
    static Store& It();
    static void Activate(const std::vector<Object*>& tops);
    static void Deactivate(Object& top);
    static void Awaken(std::vector<Component*> components);
    static void SwitchOn(Component&);
    static void SwitchOff(Component&);
    static void EndRoutines(Component&);
    static void Remove(Object&);
    static void Remove(Component&);
    static void Step(Routine::State&);
    static bool IsDue(Routine::State&);
    static void StartNewcomers();
    static void UpdateAll();
    static void AfterUpdateAll();
    static void RunRoutines(bool atEndOfFrame);
    static void RunDelayedCalls();
    static void TellDebugPanels();
    static void RemoveDoomed();
    static void ChangeScene();
    static void Bury();
};

// A class-wide value that a new world finds at its beginning again: static inline ClassWide<bool> clockExists;
struct ClassWideBase {
    ClassWideBase();
    virtual void Reset() = 0;
protected:
    ~ClassWideBase() = default;
};
template <class T> class ClassWide final : ClassWideBase {
public:
    ClassWide(T first = {}) : first_(first), value_(std::move(first)) {}
    ClassWide& operator=(T value) { value_ = std::move(value); return *this; }
    operator const T&() const { return value_; }
    T& operator*() { return value_; }
    decltype(auto) operator->() { if constexpr (requires(T& t) { t.operator->(); }) return value_.operator->(); else return &value_; }
    explicit operator bool() const requires (!std::is_same_v<T, bool>) { return bool(value_); }
private:
    void Reset() override { value_ = first_; }
    T first_, value_;
};
