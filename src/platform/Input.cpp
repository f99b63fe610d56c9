/*
 * Input events are queued as closures and played when a frame begins, so that what the game asks
 * about keys, mouse, fingers, pads and focus changes at one known point. InputEvents fills the
 * queue. Input::BeginFrame first drops what held for the last frame alone, then runs the queue,
 * and the closures change the one shared State or a Pad. Those for keys, mouse buttons and pads
 * then let ActionMap hear the change. The first finger down also moves the pointer and holds
 * Mouse0, so code written for the mouse works with touch. Pad::Enable and Input::ResetAxes act at
 * once, outside the queue.
 */
#include "platform/Actions.h"
#include "platform/Device.h"
#include "platform/InputEvents.h"
#include "platform/Time.h"

struct Input::State {
    struct Event { std::function<void()> happen; InputEvents::About about; };

    std::vector<Event> events;                      // for the next frame
    std::bitset<256> held, pressed, released;       // keys and mouse buttons by the number of their code
    std::vector<Keystroke> keystrokes;
    std::array<std::string, 256> labels;            // where they differ from the name
    bool hasKeyboard = true, hasKeyboardChanged = false;

    Vec2 pointer, moved;
    float notches = 0;
    // Set by ResetAxes and cleared by the next BeginFrame. Until then the queries by KeyCode and
    // the axes answer false or 0, while those by Key still tell the truth.
    bool isMuted = false;

    std::vector<Touch> touches;
    // -1 when no finger does. It is given out only when a finger lands on an empty screen, so a
    // second finger does not take over when the first one lifts.
    int pointingFinger = -1;                        // moves the pointer too
    struct { double time = -1; Vec2 place; int count = 0; } lastTap;

    std::vector<std::shared_ptr<Pad>> pads;
    std::shared_ptr<Pad> currentPad;
    int padsSeen = 0;

    bool hasFocus = true, hasLostFocus = false;

    void Press(KeyCode code);
    void Release(KeyCode code);
    void MovePointer(Vec2 place);
    void Land(int finger, Vec2 place);
    void Drag(int finger, Vec2 place);
    Touch* Find(int finger);
    void End(int finger, Touch::Phase how);
    void LetGo();
    void Forget();
};

Input::State& Input::It() {
    // Created at the first use and never freed, so it can still be asked while other statics are
    // destroyed at exit.
    static auto& state = *new ClassWide<State>;
    return *state;
}

// ---- A frame

// What holds only for the last frame.
void Input::State::Forget() {
    pressed.reset();
    released.reset();
    keystrokes.clear();
    moved = {};
    notches = 0;
    isMuted = hasKeyboardChanged = hasLostFocus = false;
    // Ended touches stay in the list for the frame in which they ended, so that the game can see
    // it. They must go before the next line, which would turn them into resting fingers that never
    // leave.
    std::erase_if(touches, [](const Touch& t) { return t.phase == Touch::Phase::Ended || t.phase == Touch::Phase::Canceled; });
    for (Touch& t : touches) t.phase = Touch::Phase::Stationary;
}

void Input::BeginFrame() {
    State& now = It();
    now.Forget();
    for (const std::shared_ptr<Pad>& pad : now.pads) {
        pad->pressed_.reset();
        pad->released_.reset();
    }

    // Actions enabled since the last frame learn what is held already.
    ActionMap::HearAll(nullptr);
    // Goes through a copy, which stays valid should a listener change the list of pads.
    for (const std::shared_ptr<Pad>& pad : std::vector(now.pads)) ActionMap::HearAll(pad);

    std::vector<State::Event> later;
    // At most one pointer button event runs in a frame; the pointer events after it wait, in their
    // order. Of a queued move, press and release, the move and the press run now and the release
    // in the next frame, so a quick click is seen as held for a frame. Other events do not wait.
    bool pointerWaits = false;
    // The queue is emptied before it runs: an event added by a running one lands in the new queue
    // and waits for the next frame.
    for (State::Event& event : std::exchange(now.events, {})) {
        if (pointerWaits && event.about != InputEvents::About::Other) {
            later.push_back(std::move(event));
            continue;
        }
        event.happen();
        pointerWaits |= event.about == InputEvents::About::PointerButton;
    }
    // What waited is older than what was added meanwhile, so it goes to the front.
    now.events.insert(now.events.begin(), std::make_move_iterator(later.begin()), std::make_move_iterator(later.end()));
}

// ---- Keys and mouse

static bool IsKeyOrMouse(KeyCode code) { return code < KeyCode::JoystickButton0; }

// A code that has a Key uses the number of that Key, so queries by KeyCode and by Key read the
// same bit. Mouse buttons keep the number of their code. Either must stay below 256, as the bitset
// does not check it.
static std::size_t NumberOf(KeyCode code) {
    return std::size_t(KeyOf(code) == Key::None ? int(code) : int(KeyOf(code)));
}

// Pads number their buttons in this order; the rest have no code.
static constexpr PadButton numbered[] = {
    PadButton::South, PadButton::East, PadButton::West, PadButton::North, PadButton::LeftShoulder, PadButton::RightShoulder,
    PadButton::Select, PadButton::Start, PadButton::LeftStick, PadButton::RightStick,
};

static bool AskPads(KeyCode code, bool (Pad::*ask)(PadButton) const) {
    // Codes come in blocks of 20, the first for any pad and the next for pad 1. 23 places after
    // JoystickButton0 is pad 1, button 3, which is North. Buttons from 10 on are never held.
    const int place = int(code) - int(KeyCode::JoystickButton0);
    const int pad = place / 20, button = place % 20;        // pad 0: any
    if (button >= int(std::size(numbered))) return false;
    return std::any_of(Input::Pads().begin(), Input::Pads().end(), [&](const std::shared_ptr<Pad>& p) {
        return (pad == 0 || pad == p->Number()) && (p.get()->*ask)(numbered[button]);
    });
}

bool Input::IsHeld(KeyCode code) {
    return !It().isMuted && (IsKeyOrMouse(code) ? It().held[NumberOf(code)] : AskPads(code, &Pad::IsHeld));
}

bool Input::WasPressed(KeyCode code) {
    return !It().isMuted && (IsKeyOrMouse(code) ? It().pressed[NumberOf(code)] : AskPads(code, &Pad::WasPressed));
}

bool Input::WasReleased(KeyCode code) {
    return !It().isMuted && (IsKeyOrMouse(code) ? It().released[NumberOf(code)] : AskPads(code, &Pad::WasReleased));
}

bool Input::HasKeyboard() { return It().hasKeyboard; }
bool Input::HasKeyboardChanged() { return It().hasKeyboardChanged; }
bool Input::IsHeld(Key key) { return It().held[std::size_t(key)]; }
bool Input::WasPressed(Key key) { return It().pressed[std::size_t(key)]; }

// On most keyboards, for those that do not tell.
static std::string UsualLabel(Key key) {
    constexpr std::pair<Key, const char*> signs[] = {
        {Key::Minus, "-"}, {Key::Equals, "="}, {Key::LeftBracket, "["}, {Key::RightBracket, "]"}, {Key::Backslash, "\\"}, {Key::Semicolon, ";"},
        {Key::Quote, "'"}, {Key::Backquote, "`"}, {Key::Comma, ","}, {Key::Period, "."}, {Key::Slash, "/"},
    };
    for (const auto& [sign, label] : signs) if (sign == key) return label;
    const std::string name = NameOf(key);
    // "Digit7" becomes "7"; other names are shown as they are.
    return name.starts_with("Digit") ? name.substr(5) : name;
}

std::string Input::LabelOf(Key key) {
    const std::string& label = It().labels[std::size_t(key)];
    return label.empty() ? UsualLabel(key) : label;
}

const std::vector<Keystroke>& Input::Keystrokes() { return It().keystrokes; }
Vec2 Input::Pointer() { return It().pointer; }

float Input::Axis(std::string_view name) {
    const State& now = It();
    if (now.isMuted) return 0;
    // Three notches give 0.3. An unknown name gives 0.
    return name == "Mouse X" ? now.moved.x : name == "Mouse Y" ? now.moved.y : name == "Mouse ScrollWheel" ? now.notches * 0.1f : 0;
}

void Input::ResetAxes() { It().isMuted = true; }

void Input::State::Press(KeyCode code) {
    const std::size_t number = NumberOf(code);
    // Noted before the check for held, so a key that repeats while it is down gives further
    // keystrokes but no further press.
    if (KeyOf(code) != Key::None) keystrokes.push_back({KeyOf(code), {}});
    if (held[number]) return;
    held[number] = pressed[number] = true;
}

void Input::State::Release(KeyCode code) {
    const std::size_t number = NumberOf(code);
    // A key let go by LetGo may still report its own release later; that one is ignored, so no
    // release is told twice.
    if (!held[number]) return;
    held[number] = false;
    released[number] = true;
}

void Input::State::MovePointer(Vec2 place) {
    // Adds up over the frame: from 10 to 15 and back to 12 gives 2.
    moved += place - pointer;
    pointer = place;
}

void Input::State::LetGo() {
    // Must come before the reset, which forgets what was held. The Release of Mouse0 in End then
    // finds nothing held, but its bit is set here already.
    released |= held;
    held.reset();
    for (const Touch& touch : std::vector(touches)) End(touch.finger, Touch::Phase::Canceled);
}

// ---- Fingers

const std::vector<Touch>& Input::Touches() { return It().touches; }

void Input::State::Land(int finger, Vec2 place) {
    // A finger turned away here is not in the list, so its later Drag and End do nothing.
    if (!isMultiTouch && !touches.empty()) return;
    // Counted from landing to landing, within a quarter of an inch. A third quick tap counts 3, as
    // each is compared with the one before it.
    const bool isSecondTap = Time::real - lastTap.time < 0.3 && Distance(place, lastTap.place) < Device::dotsPerInch * 0.25f;
    lastTap = {Time::real, place, isSecondTap ? lastTap.count + 1 : 1};
    if (touches.empty()) {
        pointingFinger = finger;
        pointer = place;                            // it did not travel there: the axes stay 0
        Press(KeyCode::Mouse0);
    }
    touches.push_back({finger, place, Touch::Phase::Began, lastTap.count});
}

Touch* Input::State::Find(int finger) {
    const auto found = std::find_if(touches.begin(), touches.end(), [&](const Touch& t) { return t.finger == finger; });
    return found == touches.end() ? nullptr : &*found;
}

void Input::State::Drag(int finger, Vec2 place) {
    Touch* touch = Find(finger);
    if (!touch || place == touch->position) return;
    touch->position = place;
    touch->phase = Touch::Phase::Moved;
    if (finger == pointingFinger) MovePointer(place);
}

void Input::State::End(int finger, Touch::Phase how) {
    Touch* touch = Find(finger);
    if (!touch) return;
    // Only marked here; Forget removes it in the next frame.
    touch->phase = how;
    if (finger != pointingFinger) return;
    pointingFinger = -1;
    Release(KeyCode::Mouse0);
}

// ---- Pads

const std::vector<std::shared_ptr<Pad>>& Input::Pads() { return It().pads; }
std::shared_ptr<Pad> Input::CurrentPad() { return It().currentPad; }

void Pad::Enable(bool on) {
    // A disabled pad also drops the events still queued for it, since they look at this flag when
    // they run.
    isEnabled_ = on;
    if (!on) LetGo();
}

// Half way down counts as pressed; on the way back a little less, so that a trembling finger does not press twice.
void Pad::Set(PadButton button, float pressure) {
    const int i = int(button);
    pressure_[i] = pressure;
    // A pressure of 0.45 keeps a held button held, but does not press one that is up.
    const bool isHeld = pressure >= (held_[i] ? 0.4f : 0.5f);
    if (isHeld && !held_[i]) pressed_[i] = true;
    if (!isHeld && held_[i]) released_[i] = true;
    held_[i] = isHeld;
}

void Pad::LetGo() {
    // Goes through Set, so that held buttons count as released in this frame.
    for (int i = 0; i < int(pressure_.size()); ++i) Set(PadButton(i), 0);
    leftStick_ = rightStick_ = {};
}

// Sticks never come to rest quite in the middle, and worn ones do not reach the edge.
Vec2 Pad::Tilt(PadButton stick) const {
    constexpr float rest = 0.125f, edge = 0.925f;
    const Vec2 tilt = stick == PadButton::LeftStick ? leftStick_ : rightStick_;
    const float length = Length(tilt);
    // The way from rest to edge is stretched to 0 to 1 and the direction kept: a length of 0.525
    // gives 0.5, and 1 is cut to 1. The first case also keeps a length of 0 from being divided by.
    return length <= rest ? Vec2() : tilt / length * std::min((length - rest) / (edge - rest), 1.f);
}

void Pad::Rumble(float low, float high) {
    if (motors_ && isAttached_) motors_(low, high);
}

// ---- The window

bool Input::HasFocus() { return It().hasFocus; }
bool Input::HasLostFocus() { return It().hasLostFocus; }

// ---- Events

void InputEvents::Add(std::function<void()> happen, About about) { Input::It().events.push_back({std::move(happen), about}); }

void InputEvents::Press(KeyCode code) {
    // Actions hear after each event and not once a frame, so a key pressed and released within one
    // frame is heard both down and up.
    Add([code] { Input::It().Press(code); ActionMap::HearAll(nullptr); }, KeyOf(code) == Key::None ? About::PointerButton : About::Other);
}

void InputEvents::Release(KeyCode code) {
    Add([code] { Input::It().Release(code); ActionMap::HearAll(nullptr); }, KeyOf(code) == Key::None ? About::PointerButton : About::Other);
}

void InputEvents::Type(std::string text) {
    // Typed text has no key, and keystrokes from Press have no text; both share one list in the
    // order they came.
    Add([text = std::move(text)] { Input::It().keystrokes.push_back({Key::None, text}); });
}

void InputEvents::ChangeKeyboard(bool isThere, std::vector<std::pair<Key, std::string>> labels) {
    Add([isThere, labels = std::move(labels)] {
        Input::State& now = Input::It();
        now.hasKeyboard = isThere;
        now.hasKeyboardChanged = true;
        // Keys missing from the new list fall back to their usual label.
        now.labels = {};
        for (auto& [key, label] : labels) now.labels[std::size_t(key)] = label;
    });
}

void InputEvents::MovePointer(Vec2 place) {
    Add([place] { Input::It().MovePointer(place); }, About::Pointer);
}

void InputEvents::Click(Vec2 place) {
    MovePointer(place);
    Press(KeyCode::Mouse0);
    Release(KeyCode::Mouse0);
}

void InputEvents::TurnWheel(float notches) {
    Add([notches] { Input::It().notches += notches; });
}

void InputEvents::Touch(int finger, Vec2 place) {
    Add([=] { Input::It().Land(finger, place); }, About::PointerButton);
}

void InputEvents::Drag(int finger, Vec2 place) {
    Add([=] { Input::It().Drag(finger, place); }, About::Pointer);
}

void InputEvents::Lift(int finger) {
    Add([=] { Input::It().End(finger, ::Touch::Phase::Ended); }, About::PointerButton);
}

std::shared_ptr<Pad> InputEvents::Attach(Pad::Description about, std::function<void(float low, float high)> motors) {
    // The caller gets the pad at once, but it has no number and does not count as attached until
    // the event runs. Events queued for it after this one run later, and so find it attached.
    const auto pad = std::make_shared<Pad>();
    pad->about_ = std::move(about);
    pad->motors_ = std::move(motors);
    Add([pad] {
        Input::State& now = Input::It();
        const auto isTaken = [&](int number) { return std::any_of(now.pads.begin(), now.pads.end(), [&](auto& p) { return p->number_ == number; }); };
        // The lowest free number: with pads 1 and 3 there, the new one becomes 2. The id counts on
        // and is not used again.
        pad->number_ = 1;
        while (isTaken(pad->number_)) ++pad->number_;
        pad->id_ = ++now.padsSeen;
        pad->isAttached_ = true;
        now.pads.push_back(pad);
        now.currentPad = pad;
    });
    return pad;
}

// Lets go first: whoever listens to this pad alone must still hear that its buttons came up.
void InputEvents::Detach(const std::shared_ptr<Pad>& pad) {
    Add([pad] {
        pad->LetGo();
        ActionMap::HearAll(pad);
        pad->isAttached_ = false;
        Input::State& now = Input::It();
        std::erase(now.pads, pad);
        // The pad attached last among those left takes over, or none.
        if (now.currentPad == pad) now.currentPad = now.pads.empty() ? nullptr : now.pads.back();
    });
}

void InputEvents::Press(const std::shared_ptr<Pad>& pad, PadButton button, float pressure) {
    Add([=] {
        if (!pad->isEnabled_ || !pad->isAttached_) return;
        pad->Set(button, pressure);
        // A release or a light touch does not make a pad the current one.
        if (pad->IsHeld(button)) Input::It().currentPad = pad;
        ActionMap::HearAll(pad);
    });
}

void InputEvents::Tilt(const std::shared_ptr<Pad>& pad, PadButton stick, Vec2 tilt) {
    Add([=] {
        if (!pad->isEnabled_ || !pad->isAttached_) return;
        (stick == PadButton::LeftStick ? pad->leftStick_ : pad->rightStick_) = tilt;
        // Asks for the corrected tilt, so a stick that rests slightly off the middle does not take
        // over from the pad in use.
        if (pad->Tilt(stick) != Vec2()) Input::It().currentPad = pad;
        ActionMap::HearAll(pad);
    });
}

void InputEvents::Focus(bool gained) {
    Add([gained] {
        Input::State& now = Input::It();
        now.hasFocus = gained;
        if (gained) return;
        now.hasLostFocus = true;
        // Keys may come up while another window has the focus, so they are let go here and do not
        // stay held. Pads are left as they are.
        now.LetGo();
        ActionMap::HearAll(nullptr);
    });
}
