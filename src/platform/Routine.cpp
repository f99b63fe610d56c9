/*
 * Counts the holders of a routine's state and deletes it with the last one, frees the coroutine
 * when the routine ends, and turns each co_await into fields of the state that say what it waits
 * for. Ending is final; a stopped routine keeps its coroutine.
 */
#include "platform/Routine.h"
#include "platform/Component.h"

Routine::Routine(State* state) : state_(state) { if (state_) ++state_->holders; }

Routine::~Routine() { if (state_ && --state_->holders == 0) delete state_; }

void Routine::Stop() const { if (state_) state_->scheduled = false; }

bool Routine::HasEnded() const { return !state_ || state_->over; }

bool Routine::IsRunning() const { return state_ && state_->scheduled && !state_->over; }

void Routine::State::End() {
    over = true;
    scheduled = false;
    if (stepping || !body) return;
    // Emptying `body` first makes an End() called from within destroy() return early, so the
    // coroutine is destroyed only once.
    const auto ended = std::exchange(body, {});
    const int pinnedCount = std::exchange(pins, 0);
    const auto unpinned = pinned;
    other = {};
    ended.destroy();                    // may run code that looks at this routine again
    for (int i = 0; i < pinnedCount; ++i) --unpinned[std::size_t(i)]->pins_;
    if (Component* former = std::exchange(owner, nullptr)) --former->routines_;
}

Routine::Promise::Pause Routine::Promise::await_transform(Wait wait) {
    state->wait = wait.what;
    if (wait.what == Wait::GameTime) state->due = Time::game + double(wait.seconds);
    if (wait.what == Wait::RealTime) state->due = Time::real + double(wait.seconds);
    return {};
}

Routine::Promise::Pause Routine::Promise::WaitFor(const Routine& other) {
    // Neither ended nor running means never started or stopped: waiting for such a routine sets it
    // going on the waiting one's component.
    if (!other.HasEnded() && !other.IsRunning()) state->owner->Run(other);
    state->other = other;
    state->wait = Wait::Other;
    return {};
}
