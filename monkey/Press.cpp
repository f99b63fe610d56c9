#include "monkey/Press.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "input/ControllerRebindManager.h"
#include "input/KeyMapperController.h"
#include "monkey/Promises.h"
#include "monkey/Road.h"
#include "platform/Actions.h"
#include "platform/Camera.h"
#include "platform/Collider.h"
#include "platform/InputEvents.h"
#include "platform/Screen.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "story/ScrollController.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include <map>
#include <ranges>

namespace {

using Dice = std::mt19937;
int Roll(Dice& dice, int below) { return int(dice() % unsigned(below)); }
template <class T> const T& OneOf(Dice& dice, const std::vector<T>& all) { return all[std::size_t(Roll(dice, int(all.size())))]; }

// ---- What takes presses: parts of the interface, and things of the scene

struct Part { std::string name; Handle<Object> object; };

bool TakesPresses(const Object& object, bool isInterface) {
    if (!isInterface && !object.Get<Collider>()) return false;          // the pointer never meets it
    for (int i = 0; i < object.ComponentCount(); ++i) {
        const Component& it = object.ComponentAt(i);
        const Steps& steps = it.Info().steps;
        if (it.IsEnabled() && (isInterface ? steps.pointerClick || steps.pointerDown || steps.drag : steps.mouse)) return true;
    }
    return false;
}

void Gather(Object& object, bool isInterface, std::string way, std::vector<Part>& found) {
    if (!object.IsActiveInScene()) return;
    const bool isElement = object.GetPlacer();
    way = way.empty() || !isElement ? object.name : way + " > " + object.name;
    if (isElement == isInterface && TakesPresses(object, isInterface)) found.push_back({way, object});
    if (object.Get<Canvas>()) way.clear();
    for (int i = 0; i < object.ChildCount(); ++i) Gather(*object.Child(i), isInterface, way, found);
}

// Of several with one name, the second is called "… #2".
std::vector<Part> PartsOf(bool isInterface) {
    std::vector<Part> found;
    for (const Handle<Object>& root : World::Roots()) Gather(*root, isInterface, "", found);
    std::map<std::string, int> count;
    for (Part& part : found) if (const int n = ++count[part.name]; n > 1) part.name += " #" + std::to_string(n);
    return found;
}

Handle<Object> Find(const std::string& name, bool isInterface) {
    for (const Part& part : PartsOf(isInterface)) if (part.name == name) return part.object;
    return {};
}

Vec2 MiddleOf(const Object& part) {
    const auto corners = Element::Of(part)->WorldCorners();
    return (corners[0] + corners[2]) * 0.5f;
}

bool CanBePressed(const Object& part) {
    const std::vector<Handle<Object>> under = Interface::ElementsUnder(MiddleOf(part));
    return !under.empty() && under[0]->IsChildOf(part);
}

// In battle every other one is an ability.
std::string AnyButton(Dice& dice) {
    std::vector<Part> parts = PartsOf(true);
    if (Scene().inCombat && Roll(dice, 2) == 0) std::erase_if(parts, [](const Part& part) { return part.name.find("Quick slots") == std::string::npos; });
    for (int tries = 0; tries < 20 && !parts.empty(); ++tries)
        if (const Part& part = OneOf(dice, parts); CanBePressed(*part.object)) return part.name;
    return "";
}

void Click(Vec2 place) {
    InputEvents::Click(place);
    Pass(2);
}

// ---- On the way to monsters, chests and exits

bool IsWellInView(Vec2 place) {
    const Vec2 margin = Screen::Size() * 0.15f;
    return place.x > margin.x && place.y > margin.y && place.x < float(Screen::width) - margin.x && place.y < float(Screen::height) - margin.y;
}

// Where to press: on the thing, or on the farthest step towards it that can be seen.
Vec2 Towards(const Object& thing) {
    const Camera& eye = *Tracker::ST->cameraController->thisCamera;
    const Vec2 there = eye.WorldToScreen(thing.Position());
    const PlayerController& leader = *Tracker::ST->playerController;
    if (IsWellInView(there) || !leader.object.IsActiveInScene()) return there;
    FindPathing& paths = *Tracker::ST->testPather;
    paths.FindPath(false, leader.myEntityController->entityStats, leader.object.Position(), thing.Position(), {}, {}, true);
    Vec2 farthest = Screen::Size() * 0.5f;
    for (const Vec2 tile : paths.closedList) if (const Vec2 seen = eye.WorldToScreen(tile); IsWellInView(seen)) farthest = seen;
    return farthest;
}

// It takes several presses to get anywhere: the goal mostly stays the same.
std::string AnyGoal(Dice& dice) {
    static std::string goal;
    if (Time::scale == 0) return "";
    const std::vector<Part> things = PartsOf(false);
    if (things.empty()) return "";
    if (Roll(dice, 8) == 0 || !Find(goal, false)) goal = OneOf(dice, things).name;
    return goal;
}

// ---- Closing whatever is open, as players who want to go on do

constexpr const char* closers[] = {"Menu > New Game", "Creation > Accept", "Creation > Roll", "Choice > Yes", "No", "Close", "Close Large", "Continue", "Continue Large", "Leave", "Blocker", "Cancel"};

bool IsOffered(const Object& part) {
    const Handle<Button> button = part.Get<Button>();
    return !button || button->interactable;
}

Handle<Object> FindCloser() {
    const std::vector<Part> parts = PartsOf(true);
    for (const std::string name : closers)
        for (const Part& part : parts)
            if ((part.name == name || part.name.ends_with(" > " + name)) && CanBePressed(*part.object) && IsOffered(*part.object)) return part.object;
    return {};
}

void GoOnAfterDeath() {
    if (const Handle<Object> load = Find("death_screen > Panel > Load", true)) Click(MiddleOf(*load));
    for (const Part& part : PartsOf(true)) if (part.name.starts_with("saved_games > Slot")) return Click(MiddleOf(*part.object));
}

void ReadOn() {
    const ScrollController& talk = *Shown().scrollController;
    const int answers = talk.selectingOptions ? talk.tempButtonHolder->ChildCount() : 0;
    Click(answers > 0 ? MiddleOf(*talk.tempButtonHolder->Child(answers - 1)) : Screen::Size() * 0.5f);         // the last ends most talks
}

void CloseEverything() {
    std::string last = "the party is dead";
    for (int tries = 0, quiet = 0; tries < 60; ++tries) {
        const Handle<Object> closer = FindCloser();
        if (IsOn(Tracker::ST->deathScreen)) GoOnAfterDeath();
        else if (!closer && IsOn(Shown().dialogueScroll)) ReadOn();
        else if (Variables().autoTooltip || Keys().assigningKeyboardKey || ControllerRebindManager::isRebinding) {       // a pad points at a button, or a key is asked for
            InputEvents::Press(KeyCode::Escape);
            Pass(2);
            InputEvents::Release(KeyCode::Escape);
        }
        else if (closer) {
            last = closer->Parent()->name + " > " + closer->name;
            Click(MiddleOf(*closer));
        }
        else if (Scene().disableAllClicking) quiet = 0;         // something is shown
        else if (++quiet == 4) return Rest();           // nothing comes after it, either
        Pass(30);
    }
    throw Broken{"every window can be closed", last};
}

// ---- All that hands do. A new kind of press is one more row.

Vec2 ScreenPlace(const std::string& parts) {            // "0.25 0.5": so it stays where it is in a window of another size
    Vec2 place;
    std::sscanf(parts.c_str(), "%f %f", &place.x, &place.y);
    return {place.x * float(Screen::width), place.y * float(Screen::height)};
}
std::string AnyPlace(Dice& dice) { return std::to_string(float(Roll(dice, 100)) / 100) + " " + std::to_string(float(Roll(dice, 100)) / 100); }

template <const auto& choices> std::string AnyOf(Dice& dice) { return choices[std::size_t(Roll(dice, int(std::size(choices))))]; }
constexpr const char* directions[] = {"W", "A", "S", "D", "UpArrow", "DownArrow", "LeftArrow", "RightArrow"};
constexpr const char* keys[] = {"F5", "F9", "Escape", "Escape", "Escape", "I", "J", "M", "C", "T", "R", "X", "E", "Q", "Z", "V", "F", "Space", "Space", "Slash", "Return", "Return",
                                "Return", "Tab", "Alpha1", "Alpha2", "Alpha3", "Alpha4", "Alpha5", "Alpha6", "Alpha7", "Alpha8", "Mouse1", "Mouse1", "Mouse2"};
constexpr const char* sizes[] = {"1280x720", "1280x720", "1920x1080", "800x600", "1024x768", "2560x1080", "640x360"};
constexpr const char* turns[] = {"1", "-1"};
constexpr const char* tilts[] = {"0 1", "0 -1", "1 0", "-1 0", "0.7 0.7", "-0.7 0.7"};

// A player has one of them in hand for a while, and seldom reaches for another.
enum class By { Anything, Mouse, Keys, Pad };

struct Way {
    const char* name;
    By by;
    int atTitle, onTheWay, inBattle;                    // how often
    std::string (*choose)(Dice&);                       // nothing: there is none of it now
    void (*make)(const std::string& what, int frames);
    int Weight() const { return Scene().inMenu ? atTitle : Scene().inCombat ? inBattle : onTheWay; }
};

void Hold(const std::string& key, int frames) {
    InputEvents::Press(CodeNamed(key));
    Pass(frames);
    InputEvents::Release(CodeNamed(key));
}

constexpr int padButtons = int(PadButton::Touchpad) + 1;
std::string AnyPadButton(Dice& dice) { return std::string(ControlName(PadButton(Roll(dice, padButtons)))); }

const std::shared_ptr<Pad>& ThePad() {
    static ClassWide<std::shared_ptr<Pad>> pad;         // whoever quits and begins anew has to plug it in again
    if (!pad) pad = InputEvents::Attach();
    return pad;
}

void HoldOnPad(const std::string& name, int frames) {
    for (int i = 0; i < padButtons; ++i) {
        if (ControlName(PadButton(i)) != name) continue;
        InputEvents::Press(ThePad(), PadButton(i));
        Pass(frames);
        InputEvents::Release(ThePad(), PadButton(i));
        Pass(2);
    }
}

// Fingers of both hands come down in the same frame: on keys, buttons of the pad, and one part of the interface or thing of the scene.
std::string AnyThings(Dice& dice) {
    std::string all = Roll(dice, 3) == 0 ? AnyGoal(dice) : AnyButton(dice);
    for (int i = 1 + Roll(dice, 2); i > 0; --i) all += " with " + (Roll(dice, 3) == 0 ? AnyPadButton(dice) : AnyOf<keys>(dice));
    return all;
}

void MakeTogether(const std::string& what, int frames) {
    std::vector<KeyCode> held;
    std::vector<PadButton> heldOnPad;
    for (std::size_t from = 0, end = 0; end != what.npos; from = end + 6) {
        end = what.find(" with ", from);
        const std::string one = what.substr(from, end == what.npos ? end : end - from);
        const auto isNamed = [&](int button) { return ControlName(PadButton(button)) == one; };
        const auto onPad = std::ranges::find_if(std::views::iota(0, padButtons), isNamed);
        if (const Handle<Object> part = Find(one, true)) InputEvents::Click(MiddleOf(*part));
        else if (const Handle<Object> thing = Find(one, false)) InputEvents::Click(Towards(*thing));
        else if (onPad != std::ranges::end(std::views::iota(0, padButtons))) heldOnPad.push_back(PadButton(*onPad));
        else if (CodeNamed(one) != KeyCode::None) held.push_back(CodeNamed(one));
    }
    for (const KeyCode key : held) InputEvents::Press(key);
    for (const PadButton button : heldOnPad) InputEvents::Press(ThePad(), button);
    Pass(frames % 4 + 1);
    for (const KeyCode key : held) InputEvents::Release(key);
    for (const PadButton button : heldOnPad) InputEvents::Release(ThePad(), button);
    Pass(frames + 2);
}

// Something begins, and in its middle comes something else: the saved game, the fire, another place, or the end of the hill road.
std::string AnyBreak(Dice& dice) {
    if (Find("Skip", true) && Roll(dice, 2) == 0) return "a word until Skip";
    const std::string wayOut = AnyWayOut(dice);
    return OneOf<std::string>(dice, {"a word", "C", "E", "Q"}) + " until " + OneOf<std::string>(dice, {"F9", "C", wayOut.empty() ? "F9" : wayOut});
}

void Begin(const std::string& what) {
    if (const Handle<Object> skip = Find(what, true)) Click(MiddleOf(*skip));
    else if (what == "a word") ReadStone();
    else if (CodeNamed(what) != KeyCode::None) Hold(what, 2);
    else LeaveBy(what);
}

const Way allWays[] = {
    // name    in hand        title, way, battle
    {"go",      By::Mouse,     0, 30, 40, AnyGoal, [](const std::string& what, int frames) {
        if (const Handle<Object> thing = Find(what, false)) Click(Towards(*thing));
        Pass(frames);
    }},
    {"button",  By::Mouse,    60, 30, 60, AnyButton, [](const std::string& what, int frames) {
        if (const Handle<Object> part = Find(what, true)) Click(MiddleOf(*part));
        Pass(frames);
    }},
    {"hold",    By::Mouse,     2,  2,  2, AnyButton, [](const std::string& what, int frames) {
        if (const Handle<Object> part = Find(what, true)) InputEvents::MovePointer(MiddleOf(*part));
        Hold("Mouse0", frames + 30);
    }},
    {"drag",    By::Mouse,     2,  6,  4, [](Dice& dice) {
        const std::string from = AnyButton(dice), to = AnyButton(dice);
        return from.empty() ? "" : from + " onto " + to;
    }, [](const std::string& what, int frames) {
        const std::size_t middle = what.find(" onto ");
        const Handle<Object> from = Find(what.substr(0, middle), true), to = Find(what.substr(middle + 6), true);
        if (!from || !to) return Pass(frames);
        const Vec2 there = MiddleOf(*to);               // it may be gone by then
        InputEvents::MovePointer(MiddleOf(*from));
        InputEvents::Press(KeyCode::Mouse0);
        Pass(2);
        InputEvents::MovePointer(there);
        Pass(frames);
        InputEvents::Release(KeyCode::Mouse0);
    }},
    {"point",   By::Mouse,     2,  8, 30, AnyPlace, [](const std::string& what, int frames) {
        Click(ScreenPlace(what));
        Pass(frames);
    }},
    {"wheel",   By::Mouse,     2,  2,  2, AnyOf<turns>, [](const std::string& what, int frames) {
        InputEvents::TurnWheel(std::stof(what));
        Pass(frames);
    }},
    {"key",     By::Keys,     30, 50, 70, AnyOf<keys>, Hold},
    {"walk",    By::Keys,     20, 30, 50, AnyOf<directions>, [](const std::string& what, int frames) { Hold(what, frames + 20); }},
    {"pad",     By::Pad,      60, 60, 90, AnyPadButton, HoldOnPad},
    {"stick",   By::Pad,      20, 30, 30, AnyOf<tilts>, [](const std::string& what, int frames) {
        Vec2 way;
        std::sscanf(what.c_str(), "%f %f", &way.x, &way.y);
        InputEvents::Tilt(ThePad(), PadButton::LeftStick, way);
        Pass(frames + 10);
        InputEvents::Tilt(ThePad(), PadButton::LeftStick, {});
    }},
    {"together", By::Anything, 4,  6,  8, AnyThings, MakeTogether},
    {"size",    By::Anything,  1,  1,  1, AnyOf<sizes>, [](const std::string& what, int frames) {
        std::sscanf(what.c_str(), "%dx%d", &Screen::width, &Screen::height);
        Pass(frames);
    }},
    {"away",    By::Anything,  1,  1,  1, [](Dice&) { return std::string("and back"); }, [](const std::string&, int frames) {
        InputEvents::Focus(false);
        Pass(frames);
        InputEvents::Focus(true);
    }},
    {"break",   By::Anything,  0,  6,  2, AnyBreak, [](const std::string& what, int frames) {
        const std::size_t middle = what.find(" until ");
        Begin(what.substr(0, middle));
        Pass(frames);
        Begin(what.substr(middle + 7));
        Pass(frames);
    }},
    {"close",   By::Anything,  3,  4,  1, [](Dice&) { return std::string("everything"); }, [](const std::string&, int) { CloseEverything(); }},
    {"meet",    By::Anything,  0,  8,  0, AnyMonster, [](const std::string& what, int frames) {
        Meet(what);
        Pass(frames);
    }},
    {"travel",  By::Anything,  3,  2,  0, AnyPlaceOfTheRoad, [](const std::string& what, int) { TravelTo(what); }},
};

} // namespace

Press ChoosePress(Dice& dice) {
    static By inHand = By::Mouse;
    if (Roll(dice, 60) == 0) inHand = OneOf<By>(dice, {By::Mouse, By::Keys, By::Pad});
    const auto weightOf = [](const Way& way) { return way.Weight() * (way.by == By::Anything || way.by == inHand ? 10 : 1); };
    int all = 0;
    for (const Way& way : allWays) all += weightOf(way);
    for (;;) {
        int left = Roll(dice, all);
        const Way* way = allWays;
        while (left >= weightOf(*way)) left -= weightOf(*way++);
        if (const std::string what = way->choose(dice); !what.empty()) return {0, 1 << Roll(dice, 8), way->name, what};
    }
}

void Make(const Press& press) {
    static std::string present;
    const std::string before = std::exchange(present, press.kind + " " + press.what);
    lastPresses = before + "\n" + present;
    for (const Way& way : allWays) if (press.kind == way.name) way.make(press.what, press.frames);
}
