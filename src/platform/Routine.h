#pragma once
#include "platform/References.h"
#include "platform/Time.h"
#include <array>
#include <coroutine>
#include <exception>

class Component;

// What takes time is a routine: a function that waits.
//
//     Routine Lid::Creak() {
//         animator->SetBool("Opening", true);
//         co_await Seconds(0.4f);
//         soundController->PlayOnce(creak);
//     }
//
// Calling the function makes a routine and runs nothing; a component's Run starts it, up to its first wait at once.
// It belongs to the component that runs it, whichever class wrote it, and ends for good when that component's object is
// deactivated or destroyed. The handle may be kept, copied and thrown away like a number.
class Routine {
public:
    struct Promise;
    struct State;

    Routine() = default;
    explicit Routine(State* state);
    Routine(const Routine& other) : Routine(other.state_) {}
    Routine(Routine&& other) noexcept : state_(std::exchange(other.state_, nullptr)) {}
    Routine& operator=(Routine other) noexcept { std::swap(state_, other.state_); return *this; }
    ~Routine();

    void Stop() const;                  // from anywhere, also itself, twice or never started; run again, it goes on where it stood
    bool HasEnded() const;              // an empty one has
    bool IsRunning() const;             // started, and neither stopped nor ended
    explicit operator bool() const { return state_; }
    bool operator==(const Routine& other) const { return state_ == other.state_; }

private:
    friend class World;
    friend class Component;
    State* state_ = nullptr;
};

// ---- What a routine can wait for. Each wait, also one of 0 seconds, lasts at least until the next frame.

struct Wait {
    enum For : std::uint8_t { Frame, EndOfFrame, GameTime, RealTime, Condition, Other } what;
    float seconds = 0;
};
inline Wait Seconds(float seconds) { return {Wait::GameTime, seconds}; }
inline Wait RealSeconds(float seconds) { return {Wait::RealTime, seconds}; }       // goes on while the world is paused
inline constexpr Wait NextFrame{Wait::Frame};
inline constexpr Wait EndOfFrame{Wait::EndOfFrame};                                 // after drawing, in the same frame

template <class Ask> struct UntilTrue { Ask ask; };
template <class Ask> UntilTrue<Ask> Until(Ask&& ask) { return {static_cast<Ask&&>(ask)}; }     // asked once a frame

// ---- How it works

// Lives as long as anyone holds the routine; the coroutine itself only until it ends.
struct Routine::State {
    std::coroutine_handle<> body;
    double due = 0;
    std::uint32_t steppedIn = 0;        // number of the frame of its last step
    std::uint32_t holders = 0;
    Wait::For wait = Wait::Frame;
    bool stepping = false, scheduled = false, listed = false, over = false;
    Component* owner = nullptr;
    bool (*ask)(void*) = nullptr;
    void* question = nullptr;
    Routine other;
    std::exception_ptr error;
    std::array<Mortal*, 4> pinned{};
    int pins = 0;
    void End();                         // frees the coroutine, now or when its present step is done
    ~State() { End(); }
};

struct Routine::Promise {
    State* state = new State;

    // Components whose code the routine runs, or that it was given, stay in memory as long as it does.
    template <class... Arguments> explicit Promise(Arguments&... arguments) { (Pin(arguments), ...); }
    template <class T> void Pin(T& argument) {
        if constexpr (std::is_convertible_v<T*, Mortal*>)
            if (state->pins < int(state->pinned.size())) {
                Mortal& m = argument;
                ++m.pins_;
                state->pinned[std::size_t(state->pins++)] = &m;
            }
    }

    Routine get_return_object() {
        state->body = std::coroutine_handle<Promise>::from_promise(*this);
        return Routine(state);
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { state->over = true; return {}; }
    void return_void() {}
    void unhandled_exception() { state->error = std::current_exception(); }

    // Waits give nothing back, so that none can stand inside a condition.
    struct Pause {
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const noexcept {}
    };
    Pause await_transform(Wait wait);
    template <class R> requires std::is_same_v<std::remove_cvref_t<R>, Routine> Pause await_transform(R&& other) {
        static_assert(std::is_lvalue_reference_v<R>, "name the routine first: Routine walk = ...; co_await walk;");
        return WaitFor(other);
    }
    Pause WaitFor(const Routine& other);        // starts it on the same component if nobody has

    template <class Ask> struct Asking : Pause {
        Ask ask;
        State* state;
        Asking(Ask&& a, State* s) : ask(static_cast<Ask&&>(a)), state(s) {}
        void await_suspend(std::coroutine_handle<>) noexcept {
            state->wait = Wait::Condition;
            state->question = const_cast<void*>(static_cast<const void*>(&ask));
            state->ask = [](void* a) -> bool { return (*static_cast<std::remove_reference_t<Ask>*>(a))(); };
        }
    };
    template <class Ask> Asking<Ask> await_transform(UntilTrue<Ask> until) { return {static_cast<Ask&&>(until.ask), state}; }
};

namespace describing {
template <class A> constexpr bool outlivesTheCall = !std::is_reference_v<A> || std::is_convertible_v<std::remove_reference_t<A>*, const Mortal*>;
}

template <class... Arguments> struct std::coroutine_traits<Routine, Arguments...> {
    static_assert((describing::outlivesTheCall<Arguments> && ...),
                  "a routine outlives its call: take arguments by value, components by reference; a lambda cannot be a routine");
    using promise_type = Routine::Promise;
};
