/*
 * Translates what SDL reports about keyboard, mouse, fingers and pads into calls on InputEvents.
 * Begin sets SDL up and tells whether a keyboard is there; Poll then drains the SDL queue through
 * Tell, which hands an event to the helper for its kind. Pads live in openPads from the moment
 * they are plugged in until Close, and button and axis events find their pad there. End closes
 * what is still open before the SDL subsystem goes, so it has to come after the last Poll.
 */
#include "platform/InputDevices.h"
#include "platform/Device.h"
#include "platform/InputEvents.h"
#include "platform/Unicode.h"
#include <SDL2/SDL.h>
#include <map>

namespace {

struct OpenPad {
    SDL_GameController* device;
    std::shared_ptr<Pad> pad;
    Vec2 left, right;               // sticks report across and along one by one
};

// The key is SDL's instance id, which button, axis and removal events carry. The event for a new
// pad carries a device index instead, which Open turns into this id.
std::map<SDL_JoystickID, OpenPad> openPads;

struct SdlButton { SDL_GameControllerButton sdl; PadButton ours; };
// The triggers are missing here because SDL reports them as axes; TellPadAxis handles them. A
// button that is not listed is ignored.
constexpr SdlButton buttons[] = {
    {SDL_CONTROLLER_BUTTON_A, PadButton::South},
    {SDL_CONTROLLER_BUTTON_B, PadButton::East},
    {SDL_CONTROLLER_BUTTON_X, PadButton::West},
    {SDL_CONTROLLER_BUTTON_Y, PadButton::North},
    {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, PadButton::LeftShoulder},
    {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, PadButton::RightShoulder},
    {SDL_CONTROLLER_BUTTON_LEFTSTICK, PadButton::LeftStick},
    {SDL_CONTROLLER_BUTTON_RIGHTSTICK, PadButton::RightStick},
    {SDL_CONTROLLER_BUTTON_START, PadButton::Start},
    {SDL_CONTROLLER_BUTTON_BACK, PadButton::Select},
    {SDL_CONTROLLER_BUTTON_DPAD_UP, PadButton::Up},
    {SDL_CONTROLLER_BUTTON_DPAD_DOWN, PadButton::Down},
    {SDL_CONTROLLER_BUTTON_DPAD_LEFT, PadButton::Left},
    {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, PadButton::Right},
    {SDL_CONTROLLER_BUTTON_TOUCHPAD, PadButton::Touchpad},
};

struct Layout { SDL_GameControllerType type; const char* name; };
// A type that is not listed keeps the default "Gamepad" of Pad::Description.
constexpr Layout layouts[] = {
    {SDL_CONTROLLER_TYPE_XBOX360, "XInputController"},
    {SDL_CONTROLLER_TYPE_XBOXONE, "XInputController"},
    {SDL_CONTROLLER_TYPE_PS3, "DualShockGamepad"},
    {SDL_CONTROLLER_TYPE_PS4, "DualShockGamepad"},
    {SDL_CONTROLLER_TYPE_PS5, "DualSenseGamepadHID"},
    {SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_PRO, "SwitchProControllerHID"},
};

struct Platform { std::string_view sdl; System ours; };
constexpr Platform platforms[] = {
    {"Linux", System::Linux}, {"Windows", System::Windows}, {"Mac OS X", System::Mac}, {"Android", System::Android}, {"iOS", System::iPhone},
};

}

// ---- Keyboard and pointer

// Letters are printed as capitals; SDL gives them so only for English.
static std::string Label(int key) {
    // The way from scancode to keycode goes through the player's current layout, so the labels
    // have to be read again when the layout changes. A key without a name gives an empty label.
    std::u32string label = Unicode::Characters(SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_Scancode(key))));
    // Longer names such as "Left Shift" stay as SDL writes them.
    if (label.size() == 1) label[0] = Unicode::ToUpper(label[0]);
    return Unicode::Text(label);
}

static void TellKeyboard(bool isThere) {
    std::vector<std::pair<Key, std::string>> labels;
    for (auto& [name, key] : ChoicesOf<Key>().names) labels.push_back({Key(key), Label(key)});
    InputEvents::ChangeKeyboard(isThere, std::move(labels));
}

// Phones have no keyboard until one is heard. Their back button is Escape.
static void TellKey(const SDL_KeyboardEvent& event) {
    // The numbers of Key and of SDL's scancodes are used as one and the same, here and in Label. A
    // change to the values of Key would break both.
    const int place = event.keysym.scancode == SDL_SCANCODE_AC_BACK ? int(Key::Escape) : event.keysym.scancode;
    // Scancodes beyond the last Key, such as media keys, are dropped.
    if (place > int(Key::RightMeta)) return;
    // Escape does not count as a sign of a keyboard, since it may be the phone's back button.
    if (!Input::HasKeyboard() && place != int(Key::Escape)) TellKeyboard(true);
    event.state == SDL_PRESSED ? InputEvents::Press(Key(place)) : InputEvents::Release(Key(place));
}

// SDL counts window units from the upper left corner; on fine displays one of them is several pixels.
static Vec2 Place(std::uint32_t window, float x, float y) {
    // If the window is not found, these values keep the division below away from zero and leave
    // the scale at 1.
    int width = 1, height = 1, pixels = 1;
    if (SDL_Window* w = SDL_GetWindowFromID(window)) {
        SDL_GetWindowSize(w, &width, &height);
        SDL_GetWindowSizeInPixels(w, &pixels, nullptr);
    }
    // In a window of 800 by 600 units that is 1600 pixels wide, (10, 0) becomes (10, 599) and then
    // (20, 1198). The scale of the width serves for both directions.
    return Vec2{x, float(height) - 1 - y} * (float(pixels) / float(width));
}

static void TellFinger(const SDL_TouchFingerEvent& event) {
    // SDL's finger ids have 64 bits. Keeping the lowest 31 makes the number non-negative, so it
    // cannot meet the -1 by which Interface knows the mouse.
    const int finger = int(event.fingerId & 0x7fffffff);
    // SDL gives fractions of the window from the top: y = 0.25 on a height of 1000 pixels becomes
    // 750.
    const Vec2 place{event.x * float(Screen::width), (1 - event.y) * float(Screen::height)};
    if (event.type == SDL_FINGERDOWN) InputEvents::Touch(finger, place);
    else if (event.type == SDL_FINGERMOTION) InputEvents::Drag(finger, place);
    else InputEvents::Lift(finger);
}

static void TellMouseButton(const SDL_MouseButtonEvent& event) {
    // The index is SDL's button number. SDL counts left, middle, right, while Mouse1 is the right
    // button and Mouse2 the middle one, hence the swapped order.
    constexpr KeyCode codes[] = {KeyCode::None, KeyCode::Mouse0, KeyCode::Mouse2, KeyCode::Mouse1, KeyCode::Mouse3, KeyCode::Mouse4};
    if (event.button >= std::size(codes)) return;
    // The pointer has to move first, so that the press or release happens where the event says.
    InputEvents::MovePointer(Place(event.windowID, float(event.x), float(event.y)));
    event.state == SDL_PRESSED ? InputEvents::Press(codes[event.button]) : InputEvents::Release(codes[event.button]);
}

// ---- Pads

static std::string Hex(int number) {
    char text[8];
    std::snprintf(text, sizeof text, "%04x", number);
    return text;
}

static Pad::Description Describe(SDL_GameController* device) {
    Pad::Description about;
    const char* name = SDL_GameControllerName(device);
    // SDL may know no name and return null, from which a std::string must not be made.
    about.name = name ? name : "Pad";
    for (const Layout& layout : layouts) if (layout.type == SDL_GameControllerGetType(device)) about.layout = layout.name;
    about.interfaceName = "SDL";
    about.maker = Hex(SDL_GameControllerGetVendor(device));
    about.product = Hex(SDL_GameControllerGetProduct(device));
    about.capabilities = SDL_GameControllerHasRumble(device) ? "rumble" : "";
    return about;
}

static void Open(int index) {
    SDL_GameController* device = SDL_GameControllerOpen(index);
    if (!device) return;
    const SDL_JoystickID id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(device));
    // SDL counts how often a device is opened. For a pad that is open already, this close gives
    // back the extra count and leaves the device usable.
    if (openPads.contains(id)) return SDL_GameControllerClose(device);
    // Maps 0 to 1 onto SDL's 16 bits: 0.5 becomes 32767, and 1.5 is cut to 1 and becomes 65535.
    const auto strength = [](float part) { return std::uint16_t(Clamp(part, 0.f, 1.f) * 65535); };
    const auto rumble = [=](float low, float high) {
        // The game may hold on to a Pad after it was unplugged. The lookup by id keeps a late call
        // from reaching a closed device. The longest duration lets the motors run until the next
        // call.
        if (openPads.contains(id)) SDL_GameControllerRumble(device, strength(low), strength(high), UINT32_MAX);
    };
    openPads[id] = {device, InputEvents::Attach(Describe(device), rumble), {}, {}};
}

// The id is taken by value because End passes the key of the very entry that is erased here. An
// unknown id is ignored.
static void Close(SDL_JoystickID id) {
    const auto found = openPads.find(id);
    if (found == openPads.end()) return;
    InputEvents::Detach(found->second.pad);
    SDL_GameControllerClose(found->second.device);
    openPads.erase(found);
}

static void TellPadButton(const SDL_ControllerButtonEvent& event) {
    const auto pad = openPads.find(event.which);
    if (pad == openPads.end()) return;
    // Pressure 0 is how InputEvents is told of a release.
    for (const SdlButton& button : buttons)
        if (button.sdl == event.button) InputEvents::Press(pad->second.pad, button.ours, event.state == SDL_PRESSED ? 1 : 0);
}

static void TellPadAxis(const SDL_ControllerAxisEvent& event) {
    const auto found = openPads.find(event.which);
    if (found == openPads.end()) return;
    OpenPad& open = found->second;
    // SDL's axes reach from -32768 to 32767, so 16384 becomes about 0.5. Triggers start at 0.
    const float value = float(event.value) / 32767;
    switch (event.axis) {
        case SDL_CONTROLLER_AXIS_LEFTX: open.left.x = value; break;
        // SDL counts downwards as positive, Pad::Tilt upwards.
        case SDL_CONTROLLER_AXIS_LEFTY: open.left.y = -value; break;
        case SDL_CONTROLLER_AXIS_RIGHTX: open.right.x = value; break;
        case SDL_CONTROLLER_AXIS_RIGHTY: open.right.y = -value; break;
        case SDL_CONTROLLER_AXIS_TRIGGERLEFT: return InputEvents::Press(open.pad, PadButton::LeftTrigger, value);
        case SDL_CONTROLLER_AXIS_TRIGGERRIGHT: return InputEvents::Press(open.pad, PadButton::RightTrigger, value);
    }
    // An event brings one axis, but a tilt needs both, so the other comes from what was
    // remembered. With x at 0.6, an event that sets y to 0.8 tells (0.6, 0.8).
    const bool isLeft = event.axis == SDL_CONTROLLER_AXIS_LEFTX || event.axis == SDL_CONTROLLER_AXIS_LEFTY;
    InputEvents::Tilt(open.pad, isLeft ? PadButton::LeftStick : PadButton::RightStick, isLeft ? open.left : open.right);
}

// ---- All together

void InputDevices::Begin() {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");                  // fingers move the pointer anyway
    SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");    // South is the lower one, whatever stands on it
    // SDL now queues an added event for pads that are plugged in already, so the first Poll opens
    // them through the same path as later ones. The hints above are set before that.
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    for (const Platform& platform : platforms) if (platform.sdl == SDL_GetPlatform()) Device::system = platform.ours;
    float dots;
    // If SDL does not know the density, the value in Device stays as it was.
    if (SDL_GetDisplayDPI(0, &dots, nullptr, nullptr) == 0 && dots > 0) Device::dotsPerInch = dots;
    TellKeyboard(!Device::IsPhone());

    Device::services = {
        .openLink = [](const std::string& link) { SDL_OpenURL(link.c_str()); },
        .copy = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); },
    };
}

static void Tell(const SDL_Event& event) {
    switch (event.type) {
        case SDL_KEYDOWN: case SDL_KEYUP: return TellKey(event.key);
        case SDL_TEXTINPUT: return InputEvents::Type(event.text.text);
        // A new layout changes the labels, not whether a keyboard is there.
        case SDL_KEYMAPCHANGED: return TellKeyboard(Input::HasKeyboard());

        case SDL_MOUSEMOTION: return InputEvents::MovePointer(Place(event.motion.windowID, float(event.motion.x), float(event.motion.y)));
        case SDL_MOUSEBUTTONDOWN: case SDL_MOUSEBUTTONUP: return TellMouseButton(event.button);
        case SDL_MOUSEWHEEL: return InputEvents::TurnWheel(event.wheel.preciseY);
        case SDL_FINGERDOWN: case SDL_FINGERMOTION: case SDL_FINGERUP: return TellFinger(event.tfinger);

        case SDL_CONTROLLERDEVICEADDED: return Open(event.cdevice.which);
        case SDL_CONTROLLERDEVICEREMOVED: return Close(event.cdevice.which);
        case SDL_CONTROLLERBUTTONDOWN: case SDL_CONTROLLERBUTTONUP: return TellPadButton(event.cbutton);
        case SDL_CONTROLLERAXISMOTION: return TellPadAxis(event.caxis);

        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) InputEvents::Focus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) InputEvents::Focus(false);
            return;
        case SDL_QUIT: Device::isQuitting = true; return;
    }
}

void InputDevices::Poll() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) Tell(event);
    // SDL is asked for its present state and called just when that differs from what the game
    // wants.
    if (Input::isCursorVisible != (SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE)) SDL_ShowCursor(Input::isCursorVisible ? SDL_ENABLE : SDL_DISABLE);
    // The two contradict each other when they are equal: awake with the screen saver on, or not
    // awake with it off.
    if (Device::staysAwake == (SDL_IsScreenSaverEnabled() == SDL_TRUE)) Device::staysAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void InputDevices::End() {
    while (!openPads.empty()) Close(openPads.begin()->first);
    // The links and clipboard functions call SDL, so they are taken back before the window goes.
    Device::services = Device::Services();
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}
