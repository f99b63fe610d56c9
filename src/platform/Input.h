#pragma once
#include "platform/Keys.h"
#include "platform/World.h"
#include <array>
#include <bitset>
#include <memory>

// What the player's hands do. It is taken over once at the beginning of each frame and then stays the same until the next.
// "Was pressed" and "was released" hold for one frame. A key or pad button pressed and let go between two frames was both,
// and is not held.

struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Canceled };
    int finger;
    Vec2 position;
    Phase phase = Phase::Began;
    int taps = 1;                                   // 2 for the second of two quick taps on one spot
};

// For text fields, in the order typed: a key that went down, again and again while it is held, or the text that came of it.
struct Keystroke {
    Key key = Key::None;
    std::string text;
};

// The first twelve are those that commands can be moved to, in the order in which they are tried.
enum class PadButton {
    South, East, West, North, LeftShoulder, RightShoulder, LeftTrigger, RightTrigger, LeftStick, RightStick, Start, Select,
    Up, Down, Left, Right, Touchpad
};

// One gamepad. It keeps its name and number after it was unplugged; plugged in again it is a new one.
class Pad {
public:
    struct Description { std::string name, layout = "Gamepad", interfaceName, maker, product, capabilities; };

    int Id() const { return id_; }
    int Number() const { return number_; }          // Joystick1Button… means number 1; the lowest free one is taken
    const Description& About() const { return about_; }
    bool IsAttached() const { return isAttached_; }
    bool IsEnabled() const { return isEnabled_; }
    void Enable(bool on);                           // one that is switched off reports nothing

    bool IsHeld(PadButton button) const { return held_[int(button)]; }
    bool WasPressed(PadButton button) const { return pressed_[int(button)]; }
    bool WasReleased(PadButton button) const { return released_[int(button)]; }
    float Pressure(PadButton button) const { return pressure_[int(button)]; }       // 0 to 1; only triggers know values between
    Vec2 Tilt(PadButton stick) const;               // up is positive; exactly 0 at rest, length 1 when pushed all the way

    void Rumble(float low, float high);             // both motors, 0 to 1, until told otherwise
    void StopRumble() { Rumble(0, 0); }

private:
    friend class Input;
    friend class InputEvents;
    void Set(PadButton button, float pressure);
    void LetGo();

    Description about_;
    int id_ = 0, number_ = 0;
    bool isAttached_ = false, isEnabled_ = true;
    static constexpr int buttons = int(PadButton::Touchpad) + 1;
    std::bitset<buttons> held_, pressed_, released_;
    std::array<float, buttons> pressure_{};
    Vec2 leftStick_, rightStick_;
    std::function<void(float low, float high)> motors_;
};

class Input {
public:
    // Keys, mouse buttons and pad buttons alike. A finger on the screen holds the left mouse button.
    static bool IsHeld(KeyCode code);
    static bool WasPressed(KeyCode code);
    static bool WasReleased(KeyCode code);
    static bool IsHeld(std::string_view name) { return IsHeld(CodeNamed(name)); }
    static bool WasPressed(std::string_view name) { return WasPressed(CodeNamed(name)); }
    static bool WasReleased(std::string_view name) { return WasReleased(CodeNamed(name)); }

    // The keyboard itself.
    static bool HasKeyboard();
    static bool HasKeyboardChanged();               // plugged in, or another country's layout
    static bool IsHeld(Key key);
    static bool WasPressed(Key key);
    static std::string LabelOf(Key key);            // what is printed on it in the player's layout
    static const std::vector<Keystroke>& Keystrokes();

    // In pixels, from the lower left corner of the window.
    static Vec2 Pointer();
    // "Mouse X", "Mouse Y": pixels moved in this frame. "Mouse ScrollWheel": 0.1 for each notch, up is positive.
    static float Axis(std::string_view name);
    // For the rest of this frame all codes and axes read as untouched.
    static void ResetAxes();
    static inline ClassWide<bool> isCursorVisible{true};

    static const std::vector<Touch>& Touches();     // in the order in which the fingers came down
    static inline ClassWide<bool> isMultiTouch{true};       // without it only the first finger counts

    static const std::vector<std::shared_ptr<Pad>>& Pads();
    static std::shared_ptr<Pad> CurrentPad();       // the one used or plugged in last; none without pads

    static bool HasFocus();
    static bool HasLostFocus();

    static void BeginFrame();                       // the engine's; takes over what InputEvents were told since the last one

private:
    friend class InputEvents;
    struct State;
    static State& It();
};
