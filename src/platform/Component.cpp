/*
 * Switches components on and off, runs their routines and calls their operations by name.
 * Routines, delayed calls and components to be destroyed are listed in the world's store, while
 * each component keeps only flags and a count.
 */
#include "platform/Component.h"
#include "platform/WorldStore.h"

void Component::SetEnabled(bool enabled) {
    // The flag is stored in any case; the switch happens only on a real change of a created
    // component whose object is on.
    if (std::exchange(enabled_, enabled) == enabled || !wasCreated_ || !object.isOn_) return;
    if (enabled) World::SwitchOn(*this);
    else World::SwitchOff(*this);
}

Routine Component::Run(Routine routine) {
    Routine::State* state = routine.state_;
    if (!state || state->over || state->stepping || !object.isOn_) return routine;
    World::Store& world = World::It();
    // A routine may change hands; both counts must follow, since StopAll trusts a count of 0 and
    // skips the search.
    if (state->owner != this) {
        if (state->owner) --state->owner->routines_;
        state->owner = this;
        ++routines_;
    }
    state->scheduled = true;
    // A stopped routine may still be in the list and must not enter it twice.
    if (!std::exchange(state->listed, true)) world.routines.push_back(routine);
    // The first step runs inside this call, so the routine may be over on return.
    World::Step(*state);
    return routine;
}

void Component::StopAll() {
    if (routines_ == 0) return;
    for (const Routine& r : World::It().routines) if (r.state_->owner == this) r.Stop();
}

bool Component::Call(std::string_view name, const Argument& argument) {
    const Operation* operation = info_->FindOperation(name);
    if (!operation) return false;
    // Offsets count from the start of the whole object, and with virtual bases `this` may lie
    // elsewhere in it.
    void* part = static_cast<char*>(dynamic_cast<void*>(this)) + operation->offset;
    World::Guard(*this, operation->name.data(), [&] { Run(operation->run(part, argument)); });
    return true;
}

void Component::CallLater(std::string operation, float seconds) {
    World::It().delayedCalls.push_back({*this, std::move(operation), Time::game + double(seconds), Time::frameNumber});
}

void Component::Destroy() {
    // Marked before listing, so that repeated calls list it once.
    if (std::exchange(isDoomed_, true) || IsGone()) return;
    World::It().doomedComponents.push_back(*this);
}
