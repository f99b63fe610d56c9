/*
 * Runs the life of objects and components, frame by frame, on one shared Store. A component that
 * is switched on waits among the newcomers, is started in the next StartNewcomers and then joins
 * the sorted lists that Frame walks for its later steps. What ends is doomed first, removed at
 * fixed points of the frame, and freed by Bury once no pin or routine needs it. Scene changes are
 * likewise only noted, and carried out near the end of Frame. Callbacks may therefore make, switch
 * off or end nearly anything while a list is being walked.
 */
#include "platform/World.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Collider.h"
#include "platform/DebugPanel.h"
#include "platform/Display.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/Renderer.h"
#include "platform/Scenes.h"
#include "platform/WorldStore.h"
#include <ctime>

static int sceneNumber = 0;                         // goes on in a new world

World::Store& World::It() {
    // Never deleted, so it can still be used while other statics are destroyed at exit.
    static Store& store = *new Store;
    return store;
}

// ---- One frame

void World::Frame(float realSeconds) {
    ++Time::frameNumber;
    Time::realFrame = realSeconds;
    Time::frame = realSeconds * Time::scale;
    // Moves a fifth of the way to the new value: from 0.016, a frame of 0.036 gives 0.020. It
    // follows scaled time, so it sinks towards 0 while the scale is 0.
    Time::smoothFrame += (Time::frame - Time::smoothFrame) * 0.2f;
    Time::real += double(realSeconds);
    Time::game += double(Time::frame);

    Input::BeginFrame();
    Canvas::FitAll();
    Interface::SendEvents();
    ScenePointer::SendEvents();
    StartNewcomers();
    UpdateAll();
    RunRoutines(false);
    RunDelayedCalls();
    Animator::AdvanceAll();
    AfterUpdateAll();
    RemoveDoomed();
    Visibility::TellAll();
    TellDebugPanels();
    Display::DrawFrame();
    AudioSource::AdvanceAll();
    RunRoutines(true);
    // A second time, for what the routines at the end of the frame have doomed.
    RemoveDoomed();
    Scenes::Advance();
    // Comes before Bury, so that the memory of the old scene can go in this same frame.
    ChangeScene();
    Bury();
    FreeRetired();
}

// The first list must be in order already; only the new ones are sorted, then both are merged. The
// border is kept as an index because the insertion may move the vector's memory.
template <class Less> static void Merge(std::vector<Component*>& sorted, std::vector<Component*>& added, Less less) {
    if (added.empty()) return;
    std::sort(added.begin(), added.end(), less);
    const auto middle = std::ptrdiff_t(sorted.size());
    sorted.insert(sorted.end(), added.begin(), added.end());
    std::inplace_merge(sorted.begin(), sorted.begin() + middle, sorted.end(), less);
}

// In call order; components that others make on their start still start before this frame's Updates.
void World::StartNewcomers() {
    Store& world = It();
    const auto inCallOrder = [](const Component* a, const Component* b) {
        // Components of equal call order go by their number, so the order is the same each time.
        return a->info_->callOrder != b->info_->callOrder ? a->info_->callOrder < b->info_->callOrder : a->number_ < b->number_;
    };
    std::vector<Component*> updated, afterUpdated, debugged;
    while (!world.newcomers.empty()) {
        // The batch is taken out first: a Start may add to the newcomers, and those form the next
        // round of the loop.
        std::vector<Component*> newcomers = std::exchange(world.newcomers, {});
        std::sort(newcomers.begin(), newcomers.end(), inCallOrder);
        for (Component* c : newcomers) {
            // Cleared even for those passed over, as SwitchOn queues a component again only when
            // this is false.
            c->awaitsStart_ = false;
            if (!c->isOn_ || c->IsGone()) continue;     // it comes back when it is enabled again
            // Set before the call, so that a component switched off and on within its own Start is
            // not queued a second time.
            c->hasStarted_ = true;
            Guard(*c, "Start", [&] { c->Start(); });
            if (c->info_->steps.update) updated.push_back(c);
            if (c->info_->steps.afterUpdate) afterUpdated.push_back(c);
            if (c->info_->steps.debugPanel) debugged.push_back(c);
        }
    }
    // Merged once all have started, so a component from a later round still gets its proper place
    // in the call order.
    Merge(world.updated, updated, inCallOrder);
    Merge(world.afterUpdated, afterUpdated, inCallOrder);
    Merge(world.debugged, debugged, inCallOrder);
}

// Nothing begins any more in a place that is being left: the party may stand elsewhere by now, in another game.
void World::UpdateAll() {
    const Store& world = It();
    // Both conditions are read anew for each component. An Update may switch off a later one, and
    // as soon as one asks for a new scene, the rest of this pass is left to kept objects.
    for (std::size_t i = 0; i < world.updated.size(); ++i)
        if (Component* c = world.updated[i]; c->isOn_ && (!world.nextScene || c->object.IsKept())) Guard(*c, "Update", [c] { c->Update(); });
}

// Unlike Update, this goes on for all that are on while a new scene is pending. Removed components
// stay in the list until Bury, but are passed over because they are off.
void World::AfterUpdateAll() {
    const std::vector<Component*>& all = It().afterUpdated;
    for (std::size_t i = 0; i < all.size(); ++i)
        if (Component* c = all[i]; c->isOn_) Guard(*c, "AfterUpdate", [c] { c->AfterUpdate(); });
}

void World::TellDebugPanels() {
    DebugPanel::Clear();
    const std::vector<Component*>& all = It().debugged;
    for (std::size_t i = 0; i < all.size(); ++i)
        if (Component* c = all[i]; c->isOn_) Guard(*c, "OnDebugPanel", [c] { c->OnDebugPanel(); });
}

// ---- Routines

// One step, up to the next wait. On the way the routine may stop itself, end its owner or start others.
void World::Step(Routine::State& state) {
    const Routine held(&state);                     // its last handle may go away during the step
    state.stepping = true;
    // Keeps RunRoutines from stepping it again in its main pass of this frame. The pass at the end
    // of the frame does not look at this, so a routine can go on after an ordinary step and again
    // after drawing.
    state.steppedIn = Time::frameNumber;
    state.body.resume();
    state.stepping = false;
    if (!state.over) return;
    if (state.error) Report(*state.owner, "a routine", std::exchange(state.error, nullptr));
    state.End();
}

bool World::IsDue(Routine::State& state) {
    constexpr double margin = 1e-6;                 // summed frame times fall short of a whole second by less
    switch (state.wait) {
        case Wait::Frame: return true;
        // With a due time of 1, a clock at 0.9999995 is enough. The scale is asked too, because
        // otherwise a wait that is due already would end while the game stands still; real time
        // runs on regardless.
        case Wait::GameTime: return Time::game >= state.due - margin && Time::scale > 0;
        case Wait::RealTime: return Time::real >= state.due - margin;
        case Wait::Condition: return state.ask(state.question);
        case Wait::Other: return state.other.HasEnded();
        // Left to the second pass, which looks for this wait itself.
        case Wait::EndOfFrame: return false;
    }
    return false;
}

void World::RunRoutines(bool atEndOfFrame) {
    Store& world = It();
    const std::size_t count = world.routines.size();        // those started meanwhile wait for the next frame
    for (std::size_t i = 0; i < count; ++i) {
        // The reference is to the state, not to the list's entry, so it holds when a step starts
        // routines and the list grows.
        Routine::State& state = *world.routines[i].state_;
        if (!state.scheduled) { world.someRoutinesEnded = true; continue; }
        if (atEndOfFrame) {
            if (state.wait == Wait::EndOfFrame) Step(state);
            continue;
        }
        if (state.steppedIn == Time::frameNumber) continue;
        try {
            if (IsDue(state)) Step(state);
        } catch (...) {                             // the condition that it waits for
            Report(*state.owner, "a routine", std::current_exception());
            state.End();
        }
    }
    // Entries are taken out only after the loop, which keeps its indices valid, and only if some
    // have ended, which spares most frames the search.
    if (!std::exchange(world.someRoutinesEnded, false)) return;
    std::erase_if(world.routines, [](const Routine& r) {
        if (r.state_->scheduled) return false;
        r.state_->listed = false;
        return true;
    });
}

// Only ends them and leaves the entries for RunRoutines to clear, since this may be called from
// within its loop. The handle is copied because ending a routine may run code that changes the
// list.
void World::EndRoutines(Component& component) {
    if (component.routines_ == 0) return;
    Store& world = It();
    for (std::size_t i = 0; i < world.routines.size(); ++i) {
        const Routine r = world.routines[i];
        if (r.state_->owner == &component) r.state_->End();
    }
    world.someRoutinesEnded = true;
}

// ---- Delayed calls and endings

// Those that these calls ask for wait for the next frame.
void World::RunDelayedCalls() {
    Store& world = It();
    // Due calls are moved out before any is run, so what they ask for goes into a list that nobody
    // is walking.
    std::vector<Store::DelayedCall> due;
    std::erase_if(world.delayedCalls, [&](Store::DelayedCall& call) {
        if (Time::game < call.due) return false;
        due.push_back(std::move(call));
        return true;
    });
    // After a long frame several may be due: one for 1.2 runs before one for 1.4, whichever was
    // asked for first. Equal times keep the order of the list.
    std::stable_sort(due.begin(), due.end(), [](auto& a, auto& b) { return a.due < b.due; });
    // The component may have ended since, perhaps through an earlier call of this very round.
    for (const Store::DelayedCall& call : due) if (call.component) call.component->Call(call.operation);

    std::erase_if(world.endings, [](const Store::Ending& ending) {
        if (Time::game < ending.due) return false;
        if (ending.object) ending.object->Destroy();
        return true;
    });
}

// ---- Coming to life and ending

void World::Activate(const std::vector<Object*>& tops) {
    std::vector<Component*> awake;
    const auto collect = [&](auto& self, Object& object) -> void {
        if (!object.isActive_ || object.isOn_) return;
        object.isOn_ = true;
        awake.insert(awake.end(), object.components_.begin(), object.components_.end());
        for (Object* child : object.children_) self(self, *child);
    };
    for (Object* top : tops) collect(collect, *top);
    Awaken(std::move(awake));
}

// All are created before any is enabled. One of them may end or switch off the others' objects: those stay asleep.
void World::Awaken(std::vector<Component*> components) {
    const auto isAwake = [](const Component* c) { return c->object.isOn_ && !c->object.isDoomed_ && !c->IsGone(); };
    // Stable, so that within one call order parents still come before their children, as Activate
    // gathered them.
    std::stable_sort(components.begin(), components.end(), [](auto* a, auto* b) { return a->info_->callOrder < b->info_->callOrder; });
    for (Component* c : components) {
        // The flag is raised only for those awake; one that sleeps now gets its Created when it is
        // next awakened, and no component gets it twice.
        if (!isAwake(c) || std::exchange(c->wasCreated_, true)) continue;
        Guard(*c, "Created", [&] { c->Created(); });
    }
    // A component that is not enabled has had its Created all the same, but neither Enabled nor
    // Start yet.
    for (Component* c : components) if (isAwake(c) && c->enabled_) SwitchOn(*c);
}

// Enabled comes each time, Start once in a life. If Enabled switches the component off again, it
// is queued nevertheless, and StartNewcomers passes it over.
void World::SwitchOn(Component& component) {
    if (std::exchange(component.isOn_, true)) return;
    Guard(component, "Enabled", [&] { component.Enabled(); });
    if (!component.hasStarted_ && !std::exchange(component.awaitsStart_, true)) It().newcomers.push_back(&component);
}

void World::SwitchOff(Component& component) {
    if (!std::exchange(component.isOn_, false)) return;
    Guard(component, "Disabled", [&] { component.Disabled(); });
}

// Marks the tree first and calls afterwards, as Activate does. Routines end here as well;
// SwitchOff alone lets them run on.
void World::Deactivate(Object& top) {
    std::vector<Component*> asleep;
    const auto collect = [&](auto& self, Object& object) -> void {
        if (!object.isOn_) return;
        object.isOn_ = false;
        asleep.insert(asleep.end(), object.components_.begin(), object.components_.end());
        for (Object* child : object.children_) self(self, *child);
    };
    collect(collect, top);
    for (Component* c : asleep) {
        if (c->IsGone()) continue;
        SwitchOff(*c);
        EndRoutines(*c);
    }
}

void World::RemoveDoomed() {
    Store& world = It();
    // A Destroyed may doom more, so this goes on until both lists stay empty. The lists hold
    // handles because one removal can take along others of the same batch.
    while (!world.doomed.empty() || !world.doomedComponents.empty()) {
        for (Handle<Component> c : std::exchange(world.doomedComponents, {})) if (c) Remove(*c);
        for (Handle<Object> o : std::exchange(world.doomed, {})) if (o) Remove(*o);
    }
}

// Destroyed is called while the component is still whole, and only if Created was. It may itself
// lead to the removal of this component, hence the question after it.
void World::Remove(Component& component) {
    Object& object = component.object;
    SwitchOff(component);
    EndRoutines(component);
    if (component.wasCreated_) Guard(component, "Destroyed", [&] { component.Destroyed(); });
    if (component.IsGone()) return;
    component.EndLife();
    std::erase(object.components_, &component);
    if (component.info_->steps.moved) object.CountWatchers(-1);
    // The component leaves its object's list but refers to the object until it is freed, so it
    // pins the object. Bury takes the pin back.
    ++object.pins_;
    It().deadComponents.push_back(&component);
}

// Callbacks for the whole tree come first, and only then does anything lose its life, so each
// Destroyed still finds its relatives. The tree is gathered after Deactivate, to include what a
// Disabled has added.
void World::Remove(Object& top) {
    top.isDoomed_ = true;
    Deactivate(top);
    std::vector<Object*> objects;
    const auto collect = [&](auto& self, Object& object) -> void {
        objects.push_back(&object);
        for (Object* child : object.children_) self(self, *child);
    };
    collect(collect, top);
    for (Object* o : objects)
        for (std::size_t i = 0; i < o->components_.size(); ++i)
            if (Component* c = o->components_[i]; c->wasCreated_ && !c->IsGone()) Guard(*c, "Destroyed", [&] { c->Destroyed(); });
    if (top.IsGone()) return;
    top.Attach(nullptr);                            // out of the old parent's children
    Store& world = It();
    std::erase(top.isRoot_ ? world.roots : world.apart, &top);
    for (Object* o : objects) {
        if (o->IsGone()) continue;
        // These stay in their object's list and are freed together with it, unlike components
        // removed singly.
        for (Component* c : o->components_) c->EndLife();
        o->EndLife();
        world.deadObjects.push_back(o);
    }
}

// Routines of others may still run code of dead components: their memory goes when the last of them has ended.
void World::Bury() {
    Store& world = It();
    if (world.deadObjects.empty() && world.deadComponents.empty()) return;
    const auto isDead = [](const Component* c) { return c->IsGone(); };
    // These lists hold bare pointers, so the dead must be out of them before any memory goes.
    std::erase_if(world.updated, isDead);
    std::erase_if(world.afterUpdated, isDead);
    std::erase_if(world.debugged, isDead);
    std::erase_if(world.newcomers, isDead);
    std::erase_if(world.deadComponents, [](Component* c) {
        if (c->pins_ > 0 || c->routines_ > 0) return false;
        // Before the delete, since the way to the object leads through the component. As
        // components go first, an object that only they pinned can be freed below in the same
        // call.
        --c->object.pins_;
        delete c;
        return true;
    });
    std::erase_if(world.deadObjects, [](Object* o) {
        const auto isNeeded = [](const Component* c) { return c->pins_ > 0 || c->routines_ > 0; };
        // One component in use keeps the object and all its components; the next Bury asks again.
        if (o->pins_ > 0 || std::any_of(o->components_.begin(), o->components_.end(), isNeeded)) return false;
        for (Component* c : o->components_) delete c;
        delete o;
        return true;
    });
}

// ---- Scenes

void World::ReplaceScene(std::string name, SceneBuilder build, std::function<void()> whenItStands) {
    // A second call before the change takes the place of the first, whose whenItStands is then not
    // called.
    It().nextSceneName = std::move(name);
    It().nextScene = std::move(build);
    It().whenNextStands = std::move(whenItStands);
}

void World::ChangeScene() {
    Store& world = It();
    if (!world.nextScene) return;
    // Taken out at once, so a scene asked for while this one is being built stays noted for the
    // next frame.
    const auto build = std::exchange(world.nextScene, nullptr);
    const auto whenItStands = std::exchange(world.whenNextStands, nullptr);
    // Walks a copy, because Remove strikes objects from the roots. Whether an object is kept is
    // asked of the root alone, and its children share its fate.
    for (Object* root : std::vector(world.roots)) if (!root->isKept_ && !root->IsGone()) Remove(*root);
    RemoveDoomed();
    // Changed between the two scenes: each Destroyed of the old one still sees the old name and
    // number, each Created of the new one sees the new.
    world.sceneName = world.nextSceneName;
    ++sceneNumber;

    std::vector<Handle<Object>> made;
    Apart([&] { made = build(); });
    std::vector<Object*> scene;
    for (Handle<Object> o : made) if (o) scene.push_back(o.OrNull());
    for (Object* o : scene) o->Attach(nullptr);
    // All are attached and then awakened in one go, so the call order holds across the whole
    // scene. Their Start comes in the next frame, after whenItStands.
    Activate(scene);
    if (whenItStands) whenItStands();
}

void World::Apart(const std::function<void()>& build) {
    Store& world = It();
    const bool outer = std::exchange(world.isApart, true);
    // Calls may be nested: the value from before is put back, also when build throws.
    try { build(); } catch (...) { world.isApart = outer; throw; }
    world.isApart = outer;
}

List<Handle<Object>> World::Roots() {
    List<Handle<Object>> all(newList);
    for (Object* o : It().roots) all.Add(*o);
    return all;
}

const std::string& World::SceneName() { return It().sceneName; }
int World::SceneNumber() { return sceneNumber; }

// ---- The rest

void World::Report(const Component& who, const char* what, std::exception_ptr error) {
    // Gives a line such as "Door, Lock, Start: " followed by the message of the exception.
    std::string line = who.object.name + ", " + std::string(who.Info().name) + ", " + what + ": ";
    try { std::rethrow_exception(error); } catch (const std::exception& e) { line += e.what(); } catch (...) { line += "an unknown error"; }
    Log::Error(line);
}

static std::vector<ClassWideBase*>& ClassWides() {
    // Made on first use, because constructors of statics in other files may register before this
    // file's own statics are set up.
    static auto& all = *new std::vector<ClassWideBase*>;
    return all;
}

// No entry is taken out again, so such a value has to outlive each later call of Begin.
ClassWideBase::ClassWideBase() { ClassWides().push_back(this); }

// Ends everything, kept objects too, and puts an empty store in place of the old one, which also
// drops waiting calls and endings. Class-wide values are reset only after the removals, as a
// Destroyed may still use them. The routines are ended after that, including those started
// meanwhile, so that Bury can free as much as possible.
void World::Begin() {
    Store& world = It();
    for (const Routine& r : world.routines) r.Stop();
    // Copies again, since Remove changes both lists.
    for (Object* o : std::vector(world.roots)) if (!o->IsGone()) Remove(*o);
    for (Object* o : std::vector(world.apart)) if (!o->IsGone()) Remove(*o);
    for (ClassWideBase* value : ClassWides()) value->Reset();
    for (const Routine& r : std::exchange(world.routines, {})) r.state_->End();
    Bury();
    Store fresh;                                    // what a kept routine still needs stays in memory
    fresh.deadObjects = std::move(world.deadObjects);
    fresh.deadComponents = std::move(world.deadComponents);
    world = std::move(fresh);
    FreeRetired();
    Time::scale = 1;
    Time::frame = Time::realFrame = Time::smoothFrame = 0;
    Time::game = Time::real = 0;
    Time::frameNumber = 0;
}

static std::int64_t (*millisecondSource)() = nullptr;

std::int64_t Time::Milliseconds() {
    if (millisecondSource) return millisecondSource();
    timespec now{};
    // Goes on every few milliseconds only, and costs nothing: searches for a way look at it with each tile.
    clock_gettime(CLOCK_REALTIME_COARSE, &now);
    // 5 seconds and 250000000 nanoseconds give 5250. This is the time of day, so it can jump when
    // the system's clock is set.
    return std::int64_t(now.tv_sec) * 1000 + now.tv_nsec / 1000000;
}

// Null brings back the system's clock.
void Time::SetMilliseconds(std::int64_t (*source)()) { millisecondSource = source; }
