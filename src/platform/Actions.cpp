/*
 * Turns JSON into actions and the state of keyboard and pads into notices for listeners. Reading a
 * map ties each binding to a key or a row of the control table. HearAll then takes one device at a
 * time to the registered maps, where Hear compares a fresh reading with the course remembered for
 * that device and tells listeners what changed. A null pad stands for the keyboard throughout.
 * FindControl has to run after a path changes, because reading and labelling use only what it has
 * stored.
 */
#include "platform/Actions.h"
#include "platform/Log.h"
#include <nlohmann/json.hpp>

using nlohmann::json;

// ---- What there is on a pad

struct PadControl {
    std::string_view name;
    PadButton part;
    // An empty shapes or mirrored makes Label fall back on label.
    std::string_view label, shapes, mirrored;           // as most pads have it, and two families where they differ
    bool isStick = false;
};

// Order matters: a stick and its press share one PadButton, and ControlName takes the first row,
// so LeftStick is named "leftStickPress".
static constexpr PadControl controls[] = {
    {"buttonSouth",      PadButton::South,         "A",  "Cross",    "B"},
    {"buttonEast",       PadButton::East,          "B",  "Circle",   "A"},
    {"buttonWest",       PadButton::West,          "X",  "Square",   "Y"},
    {"buttonNorth",      PadButton::North,         "Y",  "Triangle", "X"},
    {"leftShoulder",     PadButton::LeftShoulder,  "LB", "L1",       "L"},
    {"rightShoulder",    PadButton::RightShoulder, "RB", "R1",       "R"},
    {"leftTrigger",      PadButton::LeftTrigger,   "LT", "L2",       "ZL"},
    {"rightTrigger",     PadButton::RightTrigger,  "RT", "R2",       "ZR"},
    {"leftStickPress",   PadButton::LeftStick,     "Left Stick Press",  "L3", ""},
    {"rightStickPress",  PadButton::RightStick,    "Right Stick Press", "R3", ""},
    {"start",            PadButton::Start,         "Start",  "Options", "+"},
    {"select",           PadButton::Select,        "Select", "Share",   "-"},
    {"dpad/up",          PadButton::Up,            "D-Pad Up"},
    {"dpad/down",        PadButton::Down,          "D-Pad Down"},
    {"dpad/left",        PadButton::Left,          "D-Pad Left"},
    {"dpad/right",       PadButton::Right,         "D-Pad Right"},
    {"touchpadButton",   PadButton::Touchpad,      "Touchpad"},
    {"leftStick",        PadButton::LeftStick,     "Left Stick",  "", "", true},
    {"rightStick",       PadButton::RightStick,    "Right Stick", "", "", true},
};

namespace {
// The way has y pointing up, as stick tilts are measured against it.
struct Side { std::string_view name, ofStick, label; Vec2 way; };
}
static constexpr Side sides[] = {
    {"up",    "/up",    " Up",    {0, 1}},
    {"down",  "/down",  " Down",  {0, -1}},
    {"left",  "/left",  " Left",  {-1, 0}},
    {"right", "/right", " Right", {1, 0}},
};

// The button must have a row in the table, since the result is used without a check.
std::string_view ControlName(PadButton button) {
    return std::find_if(std::begin(controls), std::end(controls), [&](auto& c) { return c.part == button; })->name;
}

// ---- Bindings

static bool Has(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// Inverts first, then normalizes. A zero vector returns early, so the division by its length
// cannot be by 0. With "InvertVector2(invertX=false)" the vector (1, 0.5) becomes (1, -0.5).
static Vec2 Process(Vec2 v, std::string_view processors) {
    if (processors.empty() || v == Vec2()) return v;
    if (Has(processors, "InvertVector2")) {
        if (!Has(processors, "invertX=false")) v.x = -v.x;
        if (!Has(processors, "invertY=false")) v.y = -v.y;
    }
    return Has(processors, "NormalizeVector2") ? v / Length(v) : v;
}

void ActionBinding::Override(std::string newPath) {
    override_ = std::move(newPath);
    FindControl();
}

// Splits the effective path into layout and control. "<Gamepad>/leftStick/up" gives the layout
// "Gamepad", the row "leftStick" and the side (0, 1). All is reset first, so nothing of an earlier
// path survives one that leads nowhere.
void ActionBinding::FindControl() {
    layout_.clear();
    key_ = Key::None;
    control_ = nullptr;
    side_ = {};
    const std::string_view whole = EffectivePath();
    const std::size_t end = whole.find(">/");
    // The path of a composite, such as "2DVector(mode=1)", ends here; its parts carry the
    // controls.
    if (!whole.starts_with('<') || end == whole.npos) return;
    layout_ = whole.substr(1, end - 1);
    const std::string_view name = whole.substr(end + 2);
    if (layout_ == "Keyboard") {
        key_ = KeyNamed(name);
        return;
    }
    for (const PadControl& control : controls) {
        if (name == control.name) control_ = &control;
        // "leftStickPress" begins with "leftStick" too, but its rest "Press" is no side, so the
        // exact match above stands.
        if (!control.isStick || !name.starts_with(control.name)) continue;
        for (const Side& side : sides) {
            if (name.substr(control.name.size()) != side.ofStick) continue;
            control_ = &control;
            side_ = side.way;
        }
    }
}

// Follows the pad in use, not the layout in the path: buttonSouth reads "Cross" on a layout that
// starts with "Dual", "B" on one that starts with "Switch", else "A". A whole stick has side (0,
// 0), which matches no row, so nothing is appended.
std::string ActionBinding::Label() const {
    if (key_ != Key::None) return Input::LabelOf(key_);
    if (!control_) return EffectivePath();
    const std::shared_ptr<Pad> pad = Input::CurrentPad();
    const std::string layout = pad ? pad->About().layout : "";
    const std::string_view special = layout.starts_with("Dual") ? control_->shapes : layout.starts_with("Switch") ? control_->mirrored : "";
    std::string label(special.empty() ? control_->label : special);
    for (const Side& side : sides) if (side.way == side_) label += side.label;
    return label;
}

// Without a pad: the keyboard.
bool ActionBinding::IsOn(const Pad* pad) const {
    // With a pad this is true only if control_ is set. IsHeld and Amount rely on that and use
    // control_ unchecked, so ask this first.
    return pad ? control_ && (layout_ == "Gamepad" || layout_ == pad->About().layout) : key_ != Key::None;
}

bool ActionBinding::CountsIn(const std::string& group) const {
    // The added semicolons make only whole names match: "Pad" is not found in ";Gamepad;".
    return group.empty() || groups.empty() || Has(";" + groups + ";", ";" + group + ";");
}

bool ActionBinding::IsHeld(const Pad* pad) const {
    if (!pad) return Input::IsHeld(key_);
    // A stick counts as a pressed button from half its tilt on; for half a stick, Amount has
    // already dropped the tilt the other way.
    return control_->isStick ? Length(Amount(pad)) >= 0.5f : pad->IsHeld(control_->part);
}

// Of half a stick only what goes its way.
Vec2 ActionBinding::Amount(const Pad* pad) const {
    if (!pad) return {Input::IsHeld(key_) ? 1.f : 0.f, 0};
    if (!control_->isStick) return {pad->Pressure(control_->part), 0};
    const Vec2 tilt = pad->Tilt(control_->part);
    // The tilt is projected on the side: (-0.6, 0.3) gives 0.6 for left, and for right -0.6, which
    // is raised to 0.
    return side_ == Vec2() ? tilt : Vec2{std::max(tilt.x * side_.x + tilt.y * side_.y, 0.f), 0};
}

// ---- Actions

void Action::Subscribe(Listener listener) { listeners_.push_back(std::move(listener)); }

// A button that is already down gets a silent course. Hear takes it for one that is known and says
// nothing until release, which removes the course without a notice. Values get none, so their next
// reading starts as new.
void Action::Enable() {
    if (std::exchange(isEnabled_, true) || type == Type::Value) return;
    std::vector<std::shared_ptr<Pad>> devices = Input::Pads();
    // The null entry is the keyboard.
    devices.push_back(nullptr);
    for (const std::shared_ptr<Pad>& pad : devices)
        if (Read(pad.get(), "").value != Vec2()) courses_.push_back({{.pad = pad}, true});
}

void Action::Disable() {
    isEnabled_ = false;
    // The courses are emptied before anyone is told, so a listener that calls back in finds the
    // action already disabled and at rest.
    for (const Course& course : std::exchange(courses_, {})) if (!course.isSilent) Tell(course.last, ActionNotice::Phase::Canceled);
}

// Of all that one device does for this action the strongest counts.
Action::Reading Action::Read(const Pad* pad, const std::string& group) const {
    Reading strongest;
    for (std::size_t i = 0; i < bindings.size(); ++i) {
        const ActionBinding& b = bindings[i];
        // Parts are read through their composite; alone, each would count as a binding of its own.
        if (b.isPart || !b.CountsIn(group)) continue;
        Reading one;
        if (b.isComposite) one = ReadParts(i, pad, group);
        else if (b.IsOn(pad)) one = {type == Type::Value ? b.Amount(pad) : Vec2{b.IsHeld(pad) ? 1.f : 0.f, 0}, &b};
        // Strictly greater: of equals the earlier binding wins, and a reading at rest keeps a null
        // from. Hear uses from only when the value isn't zero.
        if (Length(one.value) > Length(strongest.value)) strongest = {control == "Vector2" ? Process(one.value, b.processors) : one.value, one.from};
    }
    if (control == "Vector2") strongest.value = Process(strongest.value, processors);
    return strongest;
}

Action::Reading Action::ReadParts(std::size_t composite, const Pad* pad, const std::string& group) const {
    Reading sum;
    for (const Side& side : sides) {
        // Looks for a pushed part of this side and stops at the first binding that is no part,
        // where the composite ends. The check of isPart below tells the two outcomes apart.
        const auto pushed = std::find_if(bindings.begin() + std::ptrdiff_t(composite) + 1, bindings.end(), [&](const ActionBinding& b) {
            return !b.isPart || (b.name == side.name && b.CountsIn(group) && b.IsOn(pad) && b.IsHeld(pad));
        });
        if (pushed == bindings.end() || !pushed->isPart) continue;
        // Two keys for one side count once, and opposite sides cancel each other out.
        sum.value += side.way;
        sum.from = &*pushed;
    }
    const bool isWhole = Has(bindings[composite].path, "mode=1");
    // Up and right sum to (1, 1) and become about (0.71, 0.71); with mode=1 they stay (1, 1).
    if (!isWhole && sum.value != Vec2()) sum.value = sum.value / Length(sum.value);
    return sum;
}

// Runs one device's course from start to end. A button pressed and released gives Started,
// Performed and Canceled, with nothing in between while it is held.
void Action::Hear(const std::shared_ptr<Pad>& pad, const std::string& group) {
    using enum ActionNotice::Phase;
    if (!isEnabled_) return;
    const Reading now = Read(pad.get(), group);
    const auto course = std::find_if(courses_.begin(), courses_.end(), [&](const Course& c) { return c.last.pad == pad; });
    const bool isNew = course == courses_.end();
    if (now.value == Vec2()) {
        if (isNew) return;
        // Copied and erased before listeners hear of it, because they may enable or disable this
        // action and so change the list.
        const Course over = *course;
        courses_.erase(course);
        if (!over.isSilent) Tell(over.last, Canceled);
        // What another device still holds is the value again.
        if (type == Type::Value) for (const Course& other : std::vector(courses_)) Tell(other.last, Performed);
        return;
    }
    // A silent course of a button ends up here as well, for as long as the button is held.
    if (!isNew && (type == Type::Button || course->last.value == now.value)) return;
    ActionNotice notice{Performed, now.value, pad};
    // Only a binding with a key can be on without a pad, so the path starts with "<Keyboard>/":
    // "<Keyboard>/w" becomes "w".
    if (!pad) notice.control = now.from->EffectivePath().substr(std::string_view("<Keyboard>/").size());
    else notice.control = now.from->control_->name;
    if (pad && !now.from->control_->isStick) notice.button = now.from->control_->part;
    if (!isNew) course->last = notice;
    else {
        // Stored before Started is told, so that a listener which disables the action then also
        // gets its Canceled.
        courses_.push_back({notice});
        Tell(notice, Started);
        if (courses_.empty()) return;               // a listener has disabled it
    }
    Tell(notice, Performed);
}

// Takes the notice by value, so the phase and the zeroed value don't touch the stored course. A
// listener that throws is logged and the rest are still told.
void Action::Tell(ActionNotice notice, ActionNotice::Phase phase) const {
    notice.phase = phase;
    if (phase == ActionNotice::Phase::Canceled) notice.value = {};
    for (const Listener& listener : std::vector(listeners_)) {          // one of them may add another
        try { listener(notice); } catch (const std::exception& error) { Log::Error("Action ", name, ": ", error.what()); }
    }
}

// ---- The map

static std::vector<ActionMap*>& Maps() {
    // Never destroyed, so a map with static lifetime can still take itself off the list at exit.
    static auto& all = *new std::vector<ActionMap*>;
    return all;
}

void ActionMap::HearAll(const std::shared_ptr<Pad>& pad) {
    // Goes over a copy, because a listener may create a map. The list of devices restricts pads
    // only; the keyboard reaches every map.
    for (ActionMap* map : std::vector(Maps())) {
        if (pad && !map->devices.empty() && std::find(map->devices.begin(), map->devices.end(), pad) == map->devices.end()) continue;
        for (Action& action : map->actions) action.Hear(pad, map->group);
    }
}

// Appends a composite and right after it its parts, the order ReadParts depends on. A plain string
// is short for a binding with only a path.
static void ReadBinding(const json& from, std::vector<ActionBinding>& bindings) {
    ActionBinding binding;
    if (from.is_string()) binding.path = from;
    else {
        binding.path = from.at("path");
        binding.name = from.value("name", "");
        binding.groups = from.value("groups", "");
        binding.processors = from.value("processors", "");
        binding.isComposite = from.contains("parts");
    }
    bindings.push_back(binding);
    if (!binding.isComposite) return;
    for (const Side& side : sides) {
        for (const json& part : from["parts"].value(std::string(side.name), json::array())) {
            ReadBinding(part, bindings);
            // The side replaces any name the part was given. back() is the part just read as long
            // as parts have no parts of their own.
            bindings.back().name = side.name;
            bindings.back().isPart = true;
        }
    }
}

// A missing name or list of bindings throws; the other entries have defaults.
static Action ReadAction(const json& from) {
    Action action;
    action.name = from.at("name");
    const std::string type = from.value("type", "Button");
    const auto known = ValueOf<Action::Type>(type);
    if (!known) throw std::runtime_error("there is no type \"" + type + "\"");
    action.type = *known;
    action.control = from.value("control", "Button");
    action.processors = from.value("processors", "");
    for (const json& binding : from.at("bindings")) ReadBinding(binding, action.bindings);
    return action;
}

ActionMap::ActionMap(std::string_view text) {
    std::string place = "the map";
    try {
        const json from = json::parse(text);
        name = from.at("name");
        for (const json& scheme : from.value("schemes", json::array())) schemes.push_back({scheme.at("name"), scheme.at("group"), scheme.at("device")});
        for (const json& action : from.at("actions")) {
            // Set before the action is read, so a fault in the third one is reported as "action 3:
            // ...".
            place = "action " + std::to_string(actions.size() + 1);
            actions.push_back(ReadAction(action));
            for (ActionBinding& binding : actions.back().bindings) binding.FindControl();
        }
    } catch (const std::exception& error) {
        throw std::runtime_error(place + ": " + error.what());
    }
    // Comes last: a constructor that throws gets no destructor call, and its pointer would stay in
    // the list.
    Maps().push_back(this);
}

ActionMap::~ActionMap() { std::erase(Maps(), this); }

// Takes off only this map's own name, so "Other/Walk" finds nothing here. The pointer leads into
// actions and is good only until that list changes.
Action* ActionMap::Find(std::string_view wanted) {
    if (wanted.starts_with(name + "/")) wanted.remove_prefix(name.size() + 1);
    const auto found = std::find_if(actions.begin(), actions.end(), [&](const Action& a) { return a.name == wanted; });
    return found == actions.end() ? nullptr : &*found;
}

void ActionMap::Enable() { for (Action& action : actions) action.Enable(); }
void ActionMap::Disable() { for (Action& action : actions) action.Disable(); }

// ---- Overrides: {"Confirm": {"<Gamepad>/buttonSouth": "<Gamepad>/buttonNorth"}}

std::string ActionMap::Overrides() const {
    json all = json::object();
    // Keyed by the original path, so bindings of one action with the same path share an entry.
    for (const Action& action : actions)
        for (const ActionBinding& binding : action.bindings)
            if (!binding.OverridePath().empty()) all[action.name][binding.path] = binding.OverridePath();
    return all.dump();
}

std::optional<std::string> ActionMap::LoadOverrides(std::string_view text) {
    std::map<std::string, std::map<std::string, std::string>> all;
    // Read completely into a local map before a binding is touched, so a bad text leaves the old
    // overrides in place.
    try { json::parse(text).get_to(all); } catch (const std::exception& error) { return error.what(); }
    // A binding that the text doesn't mention gets an empty string here, which removes its
    // override.
    for (Action& action : actions) for (ActionBinding& binding : action.bindings) binding.Override(all[action.name][binding.path]);
    return {};
}

void ActionMap::RemoveOverrides() {
    for (Action& action : actions) for (ActionBinding& binding : action.bindings) binding.Override("");
}
