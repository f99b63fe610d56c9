/*
 * Keeps the tree of objects with their activity, places and components. An object hangs below a
 * parent, among the world's roots or in its list of those apart, and Attach moves it between
 * these. After such a move Refresh compares isOn_ with what the object and its parent now ask for,
 * and has World activate or deactivate it on a difference. Changes of place go down the tree
 * through TellMoved, which skips branches whose watchers_ count is 0.
 */
#include "platform/Object.h"
#include "platform/Copying.h"
#include "platform/WorldStore.h"

Object::Object(std::string name) : name(std::move(name)) {}

Object::~Object() {}

// ---- Making, copying, ending

Handle<Object> Object::Make(std::string name, Handle<Object> parent) {
    auto* made = new Object(std::move(name));
    made->Attach(parent.OrNull());
    // Has to follow Attach, since being on depends on the parent.
    made->Refresh();
    return *made;
}

Handle<Object> Object::Copy() const { return CopyTo(nullptr, nullptr); }

Handle<Object> Object::Copy(Handle<Object> parent) const { return CopyTo(parent, nullptr); }

Handle<Object> Object::Copy(Vec3 position, Handle<Object> parent) const { return CopyTo(parent, &position); }

Handle<Object> Object::CopyTo(Handle<Object> parent, const Vec3* position) const {
    Object* copy;
    {
        Copying copying;
        copy = copying.Tree(*this);
        copying.FillComponents();
    }
    if (!position && parent_ && !parent) {          // a child's copy that stands alone keeps its place in the world
        // Without a parent, local values are world values, so the original's world values can be
        // written straight in.
        copy->SetLocalPosition(Position());
        copy->turn_ = Rotation();
        copy->scale_ = Scale();
    }
    copy->Attach(parent.OrNull());
    // The position is meant in the world, so it is set after Attach, when the new parent can be
    // reckoned in. The copy also loses any turn.
    if (position) {
        copy->SetPosition(*position);
        copy->SetRotation({});
    }
    // Comes last, so that activation finds the copy already in its place.
    copy->Refresh();
    return *copy;
}

void Object::Destroy() {
    // The mark is set first, so a second call does not queue the object again.
    if (std::exchange(isDoomed_, true) || IsGone()) return;
    World::It().doomed.push_back(*this);
}

// Only notes the time, counted on the game's clock; the object is not marked as doomed yet.
void Object::Destroy(float seconds) { World::It().endings.push_back({*this, Time::game + double(seconds)}); }

// Children gives a list of its own, so the walk does not depend on children_ staying unchanged.
void Object::DestroyChildren() { for (const Handle<Object>& child : Children()) child->Destroy(); }
void Object::DestroyNow() { if (!IsGone()) World::Remove(*this); }

void Object::KeepAcrossScenes() {
    // The mark counts only at the top of a tree, where IsKept looks for it, so the object leaves
    // its parent first. Attach clears it when a parent is given again.
    SetParent(nullptr);
    isKept_ = true;
}

bool Object::IsKept() const {
    const Object* top = this;
    while (top->parent_) top = top->parent_;
    return top->isKept_;
}

std::string Object::SceneName() const { return IsKept() ? "DontDestroyOnLoad" : World::SceneName(); }

// ---- Activity

void Object::SetActive(bool active) {
    if (isActive_ == active || IsGone()) return;
    isActive_ = active;
    Refresh();
}

// Without a parent only a root can be on; objects kept apart stay off.
bool Object::ParentIsOn() const { return parent_ ? parent_->isOn_ : isRoot_; }

void Object::Refresh() {
    // Switching an object below a parent that is off changes isActive_ alone, and the work ends at
    // the next line.
    const bool on = isActive_ && ParentIsOn();
    if (on == isOn_) return;
    if (on) World::Activate({this});
    else World::Deactivate(*this);
    TellMoved();
}

// ---- The tree

Handle<Object> Object::Parent() const { return parent_ ? Handle<Object>(*parent_) : Handle<Object>(); }

void Object::SetParent(Handle<Object> parent, bool keepPlace) {
    if (IsGone()) return;
    // IsChildOf counts the object itself, so that is refused as well. A ring of parents would keep
    // every climb up the tree from ending.
    if (parent && parent->IsChildOf(*this)) throw Missing("a place for " + name + " below itself is missing");
    // Measured before Attach, because these depend on the old parent.
    const Vec3 position = Position(), scale = Scale();
    const Turn turn = Rotation();
    Attach(parent.OrNull());
    if (keepPlace) {
        const Vec3 around = parent_ ? parent_->Scale() : Vec3{1, 1, 1};
        const auto share = [](float whole, float part) { return part == 0 ? whole : whole / part; };
        // A world scale of 2 below a parent of scale 4 becomes 0.5. Where the parent's scale is 0
        // the whole is kept, as nothing could be divided.
        scale_ = {share(scale.x, around.x), share(scale.y, around.y), share(scale.z, around.z)};
        SetRotation(turn);
        SetPosition(position);
    }
    Refresh();
    TellMoved();
}

// As the last child, or among the scene's objects; one made apart from every scene stays apart.
void Object::Attach(Object* parent) {
    World::Store& world = World::It();
    if (parent_) {
        std::erase(parent_->children_, this);
        // Each count covers the whole branch, so a branch with 2 watchers takes 2 from every old
        // ancestor here and brings 2 to every new one below.
        parent_->CountWatchers(-watchers_);
    } else if (isRoot_) std::erase(world.roots, this);
    else std::erase(world.apart, this);
    parent_ = parent;
    isRoot_ = !parent && !world.isApart;
    if (parent) {
        isKept_ = false;
        parent->children_.push_back(this);
        parent->CountWatchers(watchers_);
    } else (isRoot_ ? world.roots : world.apart).push_back(this);
}

Handle<Object> Object::Child(int index) const {
    // A negative index turns into a huge one through the cast, so one comparison refuses both
    // ends.
    if (std::size_t(index) >= children_.size()) throw Missing("child " + std::to_string(index) + " of " + name + " is missing");
    return *children_[std::size_t(index)];
}

Handle<Object> Object::Child(std::string_view wanted) const {
    for (Object* child : children_) if (child->name == wanted) return *child;
    return {};
}

List<Handle<Object>> Object::Children() const {
    List<Handle<Object>> all(newList);
    for (Object* child : children_) all.Add(*child);
    return all;
}

int Object::SiblingIndex() const {
    const auto& siblings = parent_ ? parent_->children_ : World::It().roots;
    return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
    auto& siblings = parent_ ? parent_->children_ : World::It().roots;
    const auto from = std::find(siblings.begin(), siblings.end(), this);
    // An object kept apart is not among the roots, and nothing happens to it.
    if (from == siblings.end()) return;
    siblings.erase(from);
    // The object is already taken out, so the index is its final place: among 4 siblings, 9 is
    // clamped to 3, the last.
    siblings.insert(siblings.begin() + Clamp(index, 0, int(siblings.size())), this);
    TellMoved();
}

bool Object::IsChildOf(const Object& ancestor) const {
    for (const Object* o = this; o; o = o->parent_) if (o == &ancestor) return true;
    return false;
}

// Goes depth first in sibling order, an object before its children. A branch that is off is
// skipped whole.
Handle<Object> Object::FindActive(std::string_view wanted) {
    const auto search = [&](auto& self, const std::vector<Object*>& among) -> Object* {
        for (Object* o : among) {
            if (!o->isOn_) continue;
            if (o->name == wanted) return o;
            if (Object* found = self(self, o->children_)) return found;
        }
        return nullptr;
    };
    Object* found = search(search, World::It().roots);
    return found ? Handle<Object>(*found) : Handle<Object>();
}

// ---- Place

Vec3 Object::LocalPosition() const { return placer_ ? placer_->PlaceInParent() : position_; }

void Object::SetLocalPosition(Vec3 position) {
    // While there is a placer, LocalPosition asks it and not position_, so both are told.
    if (placer_) placer_->SetPlaceInParent(position);
    position_ = position;
    TellMoved();
}

Vec3 Object::ToWorld(Vec3 p) const {
    // Each level scales, then turns, then shifts: 1 on an axis of scale 2, in an object at 5,
    // becomes 7.
    for (const Object* o = this; o; o = o->parent_) {
        p = {p.x * o->scale_.x, p.y * o->scale_.y, p.z * o->scale_.z};
        if (o->turn_ != Turn{}) p = o->turn_ * p;
        p += o->LocalPosition();
    }
    return p;
}

Vec3 Object::ToLocal(Vec3 p) const {
    // Undoes ToWorld from the outermost parent inwards, with each level's steps reversed: 7
    // becomes (7 - 5) / 2 = 1. A scale of 0 gives 0, since the original length is lost.
    if (parent_) p = parent_->ToLocal(p);
    p = turn_.Back() * (p - LocalPosition());
    const auto undo = [](float length, float scale) { return scale == 0 ? 0 : length / scale; };
    return {undo(p.x, scale_.x), undo(p.y, scale_.y), undo(p.z, scale_.z)};
}

Vec3 Object::Position() const { return parent_ ? parent_->ToWorld(LocalPosition()) : LocalPosition(); }

void Object::SetPosition(Vec3 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }

Turn Object::Rotation() const {
    Turn turn = turn_;
    // A parent's turn goes on the left, so it acts after those below it.
    for (const Object* o = parent_; o; o = o->parent_) if (o->turn_ != Turn{}) turn = o->turn_ * turn;
    return turn;
}

// The parent's turn is undone on the left, where Rotation will put it back.
void Object::SetRotation(Turn turn) { SetLocalRotation(parent_ ? parent_->Rotation().Back() * turn : turn); }

void Object::SetLocalRotation(Turn turn) { turn_ = turn; TellMoved(); }

Vec3 Object::Scale() const {
    Vec3 scale = scale_;
    for (const Object* o = parent_; o; o = o->parent_) scale = {scale.x * o->scale_.x, scale.y * o->scale_.y, scale.z * o->scale_.z};
    return scale;
}

void Object::SetLocalScale(Vec3 scale) { scale_ = scale; TellMoved(); }

void Object::SetLayer(int layer) { layer_ = Clamp(layer, 0, 31); TellMoved(); }

void Object::SetLayer(std::string_view layerName) {
    // A negative number leaves the layer as it was.
    if (const int number = Layers::Number(layerName); number >= 0) SetLayer(number);
}

void Object::TellMoved() {
    if (watchers_ == 0) return;
    // Counting by index stays valid if Moved makes one of these lists grow.
    for (std::size_t i = 0; i < components_.size(); ++i) if (components_[i]->info_->steps.moved) components_[i]->Moved();
    for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->TellMoved();
}

void Object::CountWatchers(int more) {
    if (more != 0) for (Object* o = this; o; o = o->parent_) o->watchers_ += more;
}

// ---- Components

static thread_local Object* adopting;      // whose component is being constructed

// makeComponent is given no object, so the constructor takes it from `adopting`; Make has to set
// that first.
Component::Component() : object(*adopting) {}

// Only makes it: its values and its life are still to come.
Component& Object::Make(const ClassInfo& componentClass) {
    if (!componentClass.makeComponent) throw Missing("a way to make a " + std::string(componentClass.name) + " is missing");
    // The outer object is put back afterwards, because a component's constructor may itself add a
    // component elsewhere.
    Object* const outer = std::exchange(adopting, this);
    Component* made = componentClass.makeComponent();
    adopting = outer;
    made->info_ = &componentClass;
    made->number_ = ++World::It().componentsMade;
    components_.push_back(made);
    // Counted here and in all ancestors, so that TellMoved finds its way down to this component.
    if (componentClass.steps.moved) CountWatchers(1);
    return *made;
}

Component& Object::Add(const ClassInfo& componentClass) {
    Component& made = Make(componentClass);
    // A component's lists exist from the beginning; only records may have none.
    for (std::uint32_t i : componentClass.others) {
        const Field& field = componentClass.fields[i];
        // The cast to void* gives the start of the complete object, from which the offset is
        // applied; the Component part may lie elsewhere in it.
        void* place = static_cast<char*>(dynamic_cast<void*>(&made)) + field.offset;
        if (field.type->kind == Kind::List && !field.type->identity(place)) field.type->renew(place, 0);
    }
    // On an object that is off, the component is made but not awakened here.
    if (isOn_) World::Awaken({&made});
    return made;
}

Component* Object::Find(const ClassInfo& wanted, std::ptrdiff_t& offset) const {
    // The first component with the wanted class in its lineage is taken. The offset tells where
    // that class lies within it, and is written only on a hit.
    for (Component* c : components_)
        for (auto [ancestor, place] : c->info_->lineage)
            if (ancestor == &wanted) { offset = place; return c; }
    return nullptr;
}

void Object::Each(const ClassInfo& wanted, bool inChildren, const std::function<void(Component&)>& visit) const {
    for (Component* c : components_) if (c->info_->Is(wanted)) visit(*c);
    // Children that are off are visited too.
    if (inChildren) for (Object* child : children_) child->Each(wanted, true, visit);
}

bool Object::Call(std::string_view operation) {
    bool found = false;
    // A copy, since an operation may add or remove components while the loop runs. Every one
    // present is called, even after one has answered.
    const std::vector<Component*> present = components_;
    for (Component* c : present) if (!c->IsGone()) found |= c->Call(operation);
    return found;
}
