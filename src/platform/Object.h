#pragma once
#include "platform/References.h"
#include "platform/Values.h"
#include <functional>
#include <string_view>

class Component;

// Works out an object's place from something else whenever it is asked for, as interface elements do.
class Placer {
public:
    virtual Vec3 PlaceInParent() const = 0;
    virtual void SetPlaceInParent(Vec3 position) = 0;
protected:
    ~Placer() = default;
};

// A thing in a scene: a named place in a tree, with components that make it what it is.
//
// Names are plain data: several objects may share one, and the game reads, splits and rewrites them.
// Children keep their order, which is the drawing order of interface elements; inactive ones count.
// A template is an object that was loaded but lives in no scene: it can be read, written and copied, and never starts.
class Object final : public Mortal {
public:
    std::string name;
    std::string tag;

    // ---- Making, copying, ending

    static Handle<Object> Make(std::string name, Handle<Object> parent = {});

    // The whole tree with its present values; references inside it point into the copy, records and lists are its own.
    // Active copies have run their Created steps when the call returns. Without a parent it stands in the present scene.
    Handle<Object> Copy() const;                                                // where the source stands
    Handle<Object> Copy(Handle<Object> parent) const;                           // placed in the parent as the source is in its own
    Handle<Object> Copy(Vec3 position, Handle<Object> parent = {}) const;       // there in the world, unturned

    void Destroy();                     // at the end of the frame; until then it exists and counts as a child
    void Destroy(float seconds);        // after so many game seconds
    void DestroyNow();                  // missing and out of the tree when the call returns
    void DestroyChildren();             // each as Destroy does
    void KeepAcrossScenes();            // with its children; it becomes a root
    bool IsKept() const;
    std::string SceneName() const;      // "DontDestroyOnLoad" for kept objects

    // ---- Activity

    void SetActive(bool active);        // the Created, Enabled and Disabled steps run inside the call
    bool IsActive() const { return isActive_; }                 // its own flag
    bool IsActiveInScene() const { return isOn_; }              // and those of all its parents

    // ---- The tree

    Handle<Object> Parent() const;
    void SetParent(Handle<Object> parent, bool keepPlace = true);              // becomes the last child; none: detached
    int ChildCount() const { return int(children_.size()); }
    Handle<Object> Child(int index) const;
    Handle<Object> Child(std::string_view name) const;                         // direct children only; none if there is none
    List<Handle<Object>> Children() const;                                      // as they are now
    int SiblingIndex() const;
    void SetSiblingIndex(int index);                                            // an index past the end means last
    bool IsChildOf(const Object& ancestor) const;                               // at any depth, or itself

    static Handle<Object> FindActive(std::string_view name);                    // exact, first match, kept objects too

    // ---- Place. Interface elements have theirs in pixels from the lower left corner of the screen.

    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 position);
    Turn Rotation() const;
    void SetRotation(Turn turn);
    Turn LocalRotation() const { return turn_; }
    void SetLocalRotation(Turn turn);
    Vec3 Scale() const;                                                         // with those of its parents
    Vec3 LocalScale() const { return scale_; }
    void SetLocalScale(Vec3 scale);                                             // negative x mirrors
    Vec3 ToWorld(Vec3 local) const;
    Vec3 ToLocal(Vec3 world) const;

    int Layer() const { return layer_; }
    void SetLayer(int layer);
    void SetLayer(std::string_view name);

    // ---- Components

    template <class T> Handle<T> Get() const;                                   // the first of that class, or none
    template <class T> Handle<T> GetInParents() const;                          // of this object or the nearest ancestor
    template <class T> Handle<T> GetInChildren() const;                         // of this object or the first below it
    template <class T> List<Handle<T>> GetAll(bool inChildren = false) const;
    template <class T> Handle<T> Add();
    Component& Add(const ClassInfo& componentClass);
    int ComponentCount() const { return int(components_.size()); }
    Component& ComponentAt(int index) const { return *components_[std::size_t(index)]; }

    void SetPlacer(Placer* placer) { placer_ = placer; }
    Placer* GetPlacer() const { return placer_; }

    // Runs the named operation on every component that has it.
    bool Call(std::string_view operation);

    ~Object() override;

private:
    friend class Component;
    friend class World;
    friend struct Copying;
    explicit Object(std::string name);
    Handle<Object> CopyTo(Handle<Object> parent, const Vec3* position) const;
    Component& Make(const ClassInfo& componentClass);
    Component* Find(const ClassInfo& wanted, std::ptrdiff_t& offset) const;
    void Each(const ClassInfo& wanted, bool inChildren, const std::function<void(Component&)>& visit) const;
    void Attach(Object* parent);
    void Refresh();                     // works out whether it is on, and tells its components
    void TellMoved();
    void CountWatchers(int more);
    bool ParentIsOn() const;

    Object* parent_ = nullptr;
    std::vector<Object*> children_;
    std::vector<Component*> components_;
    Placer* placer_ = nullptr;
    Vec3 position_, scale_{1, 1, 1};
    Turn turn_;
    int layer_ = 0;
    int watchers_ = 0;                  // components here and below that want to know of every move
    bool isActive_ = true, isOn_ = false, isDoomed_ = false, isRoot_ = false, isKept_ = false;
};

// There is such a thing, and it is on: panels and buttons that a scene need not have.
inline bool IsOn(const Handle<Object>& thing) { return thing && thing->IsActiveInScene(); }
inline void Show(const Handle<Object>& thing, bool isShown) { if (thing) thing->SetActive(isShown); }
