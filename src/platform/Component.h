#pragma once
#include "platform/Describe.h"
#include "platform/Object.h"

struct PointerEvent;

// A part of an object: what the object can do. Game classes derive from it and describe their fields:
//
//     class Campfire : public Component {
//         DESCRIBED(Campfire)
//         FIELD(int, logs, 3);
//         void Update() override;
//     };
//
// A big class is joined from several parts with a header and a source each: each part derives from `public virtual
// Component`, the whole from all parts: class Weather : public WeatherRain, public WeatherWind { DESCRIBED(Weather, WeatherRain, WeatherWind) };
//
// `static constexpr int callOrder = -10;` in a class puts its steps before those of classes with a higher number.
class Component : public Mortal, public Described {
public:
    Object& object;                     // stays valid memory as long as this component's code runs

    // ---- The steps of its life. The engine calls them; the game may do so too, also more than once.
    virtual void Created() {}           // once, when first active, inside the call that made or activated it; disabled or not
    virtual void Enabled() {}           // each time it becomes enabled on an active object
    virtual void Start() {}             // once, before its first Update: whoever made it has filled its fields by now
    virtual void Update() {}            // every frame
    virtual void AfterUpdate() {}       // every frame, after all Updates, routines and animation
    virtual void Disabled() {}
    virtual void Destroyed() {}

    virtual void CopyMore(const Component& source) { (void)source; }     // a copy of `source` has its fields: what else it needs

    // ---- Events, also while disabled
    virtual void BecameVisible() {}     // a renderer of this object came into the view of a camera
    virtual void BecameInvisible() {}
    virtual void BeforeDrawing() {}     // every frame in which it is in view
    virtual void OnDebugPanel() {}      // every frame while enabled: tells its panels for developers (DebugPanel.h)
    virtual void OnMouseDown() {}       // on the object's collider
    virtual void OnMouseUp() {}
    virtual void OnMouseEnter() {}
    virtual void OnMouseExit() {}

    // ---- Events of interface elements. A press goes to the nearest of the element and its parents that handles presses, and
    // so on; Interface.h tells in which order they come.
    virtual void OnPointerDown(PointerEvent&) {}
    virtual void OnPointerUp(PointerEvent&) {}
    virtual void OnPointerClick(PointerEvent&) {}       // pressed and let go on the same element, without a drag
    virtual void OnPointerEnter(PointerEvent&) {}
    virtual void OnPointerExit(PointerEvent&) {}
    virtual void OnBeginDrag(PointerEvent&) {}
    virtual void OnDrag(PointerEvent&) {}
    virtual void OnEndDrag(PointerEvent&) {}
    virtual void OnDrop(PointerEvent&) {}               // something was dragged here and let go
    virtual void OnScroll(PointerEvent&) {}
    virtual void OnSubmit() {}                          // the confirming key or pad button while it is selected, or code

    virtual void Moved() {}             // the object's place, size, layer or activity changed, by itself or by a parent

    bool IsEnabled() const { return enabled_; }
    bool IsActiveAndEnabled() const { return enabled_ && object.IsActiveInScene(); }
    void SetEnabled(bool enabled);      // a disabled component has no Update and AfterUpdate; all else goes on

    template <class T> Handle<T> Get() const { return object.Get<T>(); }

    // Starts a routine, or lets a stopped one go on. On an inactive object nothing happens. Gives the routine back.
    Routine Run(Routine routine);
    void StopAll();                     // stops all routines that run on this component

    // Runs a described operation by its name, now or after so many game seconds (never inside this call; with 0 also
    // while the world is paused). False: there is no such operation.
    bool Call(std::string_view operation, const Argument& argument = {});
    void CallLater(std::string operation, float seconds);

    void Destroy();                     // at the end of the frame; the object and its other components stay

protected:
    Component();

private:
    friend class Object;
    friend class Routine;
    friend class World;
    friend struct Copying;
    const ClassInfo* info_ = nullptr;   // of the whole
    std::uint32_t number_ = 0;          // order of creation
    int routines_ = 0;
    bool enabled_ = true, wasCreated_ = false, isOn_ = false, hasStarted_ = false, awaitsStart_ = false, isListed_ = false, isDoomed_ = false;
};

template <class T> Handle<T> Object::Get() const {
    std::ptrdiff_t offset = 0;
    Component* found = Find(T::StaticInfo(), offset);
    return found ? Handle<T>(*reinterpret_cast<T*>(static_cast<char*>(dynamic_cast<void*>(found)) + offset)) : Handle<T>();
}

template <class T> List<Handle<T>> Object::GetAll(bool inChildren) const {
    List<Handle<T>> all(newList);
    Each(T::StaticInfo(), inChildren, [&](Component& c) { all.Add(*dynamic_cast<T*>(&c)); });
    return all;
}

template <class T> Handle<T> Object::GetInParents() const {
    for (const Object* o = this; o; o = o->parent_) if (Handle<T> found = o->Get<T>()) return found;
    return {};
}

template <class T> Handle<T> Object::GetInChildren() const {
    if (Handle<T> found = Get<T>()) return found;
    for (Object* child : children_) if (Handle<T> found = child->GetInChildren<T>()) return found;
    return {};
}

template <class T> Handle<T> Object::Add() { return *dynamic_cast<T*>(&Add(T::StaticInfo())); }
