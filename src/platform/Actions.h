#pragma once
#include "platform/Input.h"

// Actions stand between the game and the buttons: "Confirm" is whatever the player's binding says. A map holds them all and
// is read from JSON:
//
//     {"name": "ActionMap",
//      "schemes": [{"name": "Gamepad", "group": "Gamepad", "device": "<Gamepad>"}],
//      "actions": [
//        {"name": "Confirm", "type": "Button", "bindings": ["<Gamepad>/buttonSouth"]},
//        {"name": "Walk", "type": "Value", "control": "Vector2", "processors": "NormalizeVector2", "bindings": [
//          {"path": "<Gamepad>/leftStick", "groups": "Gamepad"},
//          {"name": "2D Vector", "path": "2DVector(mode=1)", "parts": {"up": ["<Keyboard>/w"], "down": ["<Keyboard>/s"], ...}}]}]}
//
// "<Gamepad>" means every pad, another name only pads of that layout. A 2D vector counts each side as pushed or not; its
// diagonals have length 1, or with mode 1 two whole sides. Vectors know the processors "NormalizeVector2" and "InvertVector2",
// which may spare a side: "InvertVector2(invertX=false)". Other processors and unknown paths do nothing.

struct PadControl;

class ActionBinding {
public:
    std::string name;                   // of a composite; its parts are "up", "down", "left" and "right"
    std::string path;
    std::string groups;                 // divided by ";"
    std::string processors;
    bool isComposite = false, isPart = false;           // parts follow their composite in the list

    void Override(std::string newPath);                 // an empty one takes the override away
    const std::string& OverridePath() const { return override_; }
    const std::string& EffectivePath() const { return override_.empty() ? path : override_; }
    std::string Label() const;          // as it is written on the pad in use or on the keyboard

private:
    friend class Action;
    friend class ActionMap;
    void FindControl();
    bool IsOn(const Pad* pad) const;
    bool CountsIn(const std::string& group) const;
    bool IsHeld(const Pad* pad) const;
    Vec2 Amount(const Pad* pad) const;

    std::string override_, layout_;
    Key key_ = Key::None;
    const PadControl* control_ = nullptr;
    Vec2 side_;                         // of half a stick
};

// What listeners are told. A button starts and is performed when it goes down, and is cancelled when it comes up. A value
// is performed with every change, and cancelled, with 0, when it is back at rest.
struct ActionNotice {
    enum class Phase { Started, Performed, Canceled } phase;
    Vec2 value;                         // buttons and triggers use x alone
    std::shared_ptr<Pad> pad;           // none: the keyboard
    std::string control;                // "buttonSouth", "leftStick", "w"
    std::optional<PadButton> button;    // none for a stick and for the keyboard
};

class Action {
public:
    enum class Type { Button, Value };
    std::string name;
    Type type = Type::Button;
    std::string control;                // what it expects: "Button", "Axis", "Vector2"
    std::string processors;
    std::vector<ActionBinding> bindings;

    using Listener = std::function<void(const ActionNotice&)>;
    void Subscribe(Listener listener);

    // A button held at this moment counts only when it is pressed anew; a value counts from the next frame on.
    void Enable();
    void Disable();                     // cancels what is going on, at once
    bool IsEnabled() const { return isEnabled_; }

private:
    friend class ActionMap;
    struct Reading { Vec2 value; const ActionBinding* from = nullptr; };
    struct Course { ActionNotice last; bool isSilent = false; };
    void Hear(const std::shared_ptr<Pad>& pad, const std::string& group);
    Reading Read(const Pad* pad, const std::string& group) const;
    Reading ReadParts(std::size_t composite, const Pad* pad, const std::string& group) const;
    void Tell(ActionNotice notice, ActionNotice::Phase phase) const;

    bool isEnabled_ = false;
    std::vector<Course> courses_;       // one for each device that is at it: what one lets go another may still hold
    std::vector<Listener> listeners_;
};

class ActionMap {
public:
    explicit ActionMap(std::string_view json);          // throws a std::runtime_error that says what is wrong and where
    ~ActionMap();
    ActionMap(const ActionMap&) = delete;

    struct Scheme { std::string name, group, device; };
    std::string name;
    std::vector<Scheme> schemes;
    std::vector<Action> actions;
    std::string group;                                  // not empty: only its bindings and those without groups count
    std::vector<std::shared_ptr<Pad>> devices;          // not empty: only these pads count

    Action* Find(std::string_view name);                // "Walk" or "ActionMap/Walk"; null if there is none
    void Enable();
    void Disable();

    // All overrides as one text. Loading replaces all; a text that cannot be read changes nothing and its fault comes back.
    std::string Overrides() const;
    std::optional<std::string> LoadOverrides(std::string_view text);
    void RemoveOverrides();

private:
    friend class Input;
    friend class InputEvents;
    static void HearAll(const std::shared_ptr<Pad>& pad);
};

std::string_view ControlName(PadButton button);         // as paths write it: "buttonSouth"
