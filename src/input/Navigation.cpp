#include "input/Navigation.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/UIJoystickController.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Camera.h"
#include "platform/Graphic.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include <array>

using Navigation::Spot, Navigation::Spots;

static constexpr float elsewhere = 1e9f;

static bool AreButtonsChosen() { const Handle<ButtonLists> lists = Tracker::ST->buttonLists; return lists && lists->combatState == 1; }
static UIJoystickController& Driver() { return *Tracker::ST->uiJoystickController; }

// ---- What is open

bool Navigation::IsUsable(const Object& thing) {
    const Handle<Selectable> widget = thing.Get<Selectable>();
    return widget && thing.IsActiveInScene() && widget->IsInteractable() && !thing.Get<Scrollbar>();
}

static bool HasButton(const Object& thing) {
    if (!thing.IsActive()) return false;
    if (Navigation::IsUsable(thing)) return true;
    for (int i = 0; i < thing.ChildCount(); ++i) if (HasButton(*thing.Child(i))) return true;
    return false;
}

// Notes that only explain something open and close by themselves.
static bool IsNote(const Handle<Object>& window) { return window == Shown().alertScroll && Variables().autoTooltip; }

// The topmost first.
static std::vector<Handle<Object>> Windows() {
    std::vector<Handle<Object>> open;
    const Handle<Object> interface = Tracker::ST->uiController ? Shown().mainCanvas : nullptr;
    const auto add = [&](const Handle<Object>& window) { if (!IsNote(window) && HasButton(*window)) open.push_back(window); };
    for (int i = interface ? interface->ChildCount() - 1 : -1; i >= 0; --i) {
        const Handle<Object> thing = interface->Child(i);
        if (!thing->IsActive() || Driver().aroundField.Contains(thing)) continue;
        if (!Driver().windowHolders.Contains(thing)) add(thing);
        else for (int k = thing->ChildCount() - 1; k >= 0; --k) add(thing->Child(k));
    }
    return open;
}

// Of a drop-down menu.
static Handle<Object> OpenList() {
    for (const Handle<Canvas>& layer : Canvas::All()) if (layer->object.name == "Dropdown List") return layer->object;
    return {};
}

static Handle<Object> SkillList() {
    const Handle<Object> list = Shown().skillAbilitySpellButtonHolder;
    return list && list->ChildCount() > 0 && list->IsActiveInScene() ? list : nullptr;
}

bool Navigation::HasWindow() { return !Windows().empty(); }

bool Navigation::IsFieldCovered() {
    const auto windows = Windows();
    return !windows.empty() && !Shown().campingUIElements.Contains(windows.front());
}

Handle<Object> Navigation::Place() {
    if (const Handle<Object> list = OpenList()) return list;
    if (const auto windows = Windows(); !windows.empty()) return windows.front();
    if (const Handle<Object> list = SkillList()) return list;
    if (AreButtonsChosen()) return Shown().mainCanvas;
    if (Driver().choosesFromList) for (const Handle<Object>& button : Driver().objectsList) if (button && IsUsable(*button)) return Shown().mainCanvas;
    return {};
}

// ---- What can be pressed there

static Box BoxOf(const Element& element) {
    const auto corners = element.WorldCorners();
    return {corners[0], corners[2]};
}

using Areas = std::vector<Interface::Area>;

// A finger on it would not meet something else.
static bool IsTouchable(const Object& button, const Box& box, const Areas& areas) {
    constexpr std::array<Vec2, 5> parts{{{0.5f, 0.5f}, {0.2f, 0.5f}, {0.8f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}}};
    for (const Vec2 part : parts) {
        const Vec2 point{box.low.x + box.Size().x * part.x, box.low.y + box.Size().y * part.y};
        const auto front = std::ranges::find_if(areas, [&](const Interface::Area& area) { return area.box.Contains(point); });
        if (front != areas.end() && front->object->IsChildOf(button)) return true;
    }
    return false;
}

static const Element& WindowOf(const ScrollView& list) { return list.viewport ? *list.viewport : *Element::Of(list.object); }

static void Gather(const Object& thing, const Areas& areas, Spots& spots, bool isBeside = false) {
    if (!thing.IsActive()) return;
    if (const Element* element = Element::Of(thing); element && Navigation::IsUsable(thing)) {
        const Box box = BoxOf(*element);
        Spot spot{const_cast<Object&>(thing), box.Centre(), thing.GetInParents<ScrollView>(), true, isBeside};
        if (spot.list) spot.isInSight = BoxOf(WindowOf(*spot.list)).Contains(spot.place);
        if (!spot.isInSight || IsTouchable(thing, box, areas)) spots.push_back(spot);
    }
    for (int i = 0; i < thing.ChildCount(); ++i) Gather(*thing.Child(i), areas, spots, isBeside);
}

// Of a window without a ground of its own, only the buttons take room.
static Box RoomOf(const Object& window, const Spots& spots) {
    if (window.Get<Graphic>()) return BoxOf(*Element::Of(window));
    Box room{spots.front().place, spots.front().place};
    for (const Spot& spot : spots) {
        room.low = {std::min(room.low.x, spot.place.x), std::min(room.low.y, spot.place.y)};
        room.high = {std::max(room.high.x, spot.place.x), std::max(room.high.y, spot.place.y)};
    }
    return room;
}

static void GatherField(const Areas& areas, Spots& spots, bool isBeside) {
    for (const Handle<Object>& part : Driver().aroundField) if (part) Gather(*part, areas, spots, isBeside);
}

// Panels fill the screen together: portraits and the row of buttons belong to them.
static Spots ReachOfWindows(const std::vector<Handle<Object>>& windows, const Areas& areas) {
    Spots spots;
    const Handle<Object> top = windows.front(), panels = Driver().windowHolders.IsEmpty() ? nullptr : Driver().windowHolders[0];
    Gather(*top, areas, spots);
    if (spots.empty()) return spots;                    // it is about to appear
    const Box room = RoomOf(*top, spots);
    const auto isPanel = [&](const Handle<Object>& window) { return window->Parent() == panels; };
    for (std::size_t i = 1; i < windows.size(); ++i) {
        Spots more;
        Gather(*windows[i], areas, more, true);
        if (more.empty() || !((isPanel(top) && isPanel(windows[i])) || !RoomOf(*windows[i], more).Touches(room))) continue;
        spots.insert(spots.end(), more.begin(), more.end());
    }
    if (isPanel(top)) GatherField(areas, spots, true);
    return spots;
}

static void GatherOffered(Spots& spots) {
    for (const Handle<Object>& button : Driver().objectsList)
        if (button && Navigation::IsUsable(*button)) spots.push_back({button, BoxOf(*Element::Of(*button)).Centre()});
}

Spots Navigation::Reach() {
    const Areas areas = Interface::Areas();
    Spots spots;
    if (const Handle<Object> list = OpenList()) Gather(*list, areas, spots);
    else if (const auto windows = Windows(); !windows.empty()) return ReachOfWindows(windows, areas);
    else if (const Handle<Object> skills = SkillList()) {
        if (Party().usingOptionOnCharacter) GatherOffered(spots);       // something was taken from the list, and is for one of the heroes
        else Gather(*skills, areas, spots);
        if (const Handle<Object> cancel = Tracker::ST->spellDetails->cancelCastingButton) Gather(*cancel, areas, spots);
    } else if (AreButtonsChosen()) GatherField(areas, spots, false);
    else GatherOffered(spots);
    return spots;
}

// ---- Wishes

void Navigation::Offer(const List<Handle<Object>>& buttons, Handle<Object> target) {
    const Handle<UIJoystickController> driver = Tracker::ST->uiJoystickController;
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    if (!driver || !frame) return;
    driver->objectsList = buttons;
    // Where a window is open it is searched anyway. What outlives it must not hold the leader's feet.
    driver->choosesFromList = !HasWindow() && !AreButtonsChosen();
    driver->dragObjectCheck = false;
    driver->Focus(target);
}

void Navigation::Forget() {
    const Handle<UIJoystickController> driver = Tracker::ST->uiJoystickController;
    if (!driver || !Tracker::ST->buttonHighlighter) return;
    driver->objectsList = newList;
    driver->choosesFromList = false;
    driver->Focus({});
}

void Navigation::ReturnToField() {
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    Tracker::ST->buttonLists->combatState = 0;
    Shown().ResetTurnOutliners();
    frame.HideBarOutlines();
    Driver().Focus({});
    Driver().objectsList = newList;
    Driver().choosesFromList = false;
    frame.object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(Battle().controllerPosXY));
    Driver().SetHighlighterCombatSize();
    frame.object.SetActive(Driver().IsPlayedByButtons());
}

// ---- From one to the next

static constexpr const char* exits[] = {"No", "Cancel", "Close", "Close Large", "Back", "Leave", "Continue", "Continue Large"};
struct Pair { const char* back; const char* on; };
static constexpr Pair pages[] = {{"Back", "On"}, {"Up", "Down"}, {"Previous", "Next"}};

static bool IsExit(const Object& button) {
    const bool turnsPage = button.name == "Back" && button.Parent() && button.Parent()->Child("On");
    return !turnsPage && std::ranges::find(exits, button.name) != std::end(exits);
}

Handle<Object> Navigation::WayOut(const Spots& spots) {
    for (const char* name : exits) for (const Spot& spot : spots) if (!spot.isBeside && spot.button->name == name && IsExit(*spot.button)) return spot.button;
    return {};
}

// As one reads. Nobody means to leave at once.
Handle<Object> Navigation::First(const Spots& spots) {
    const Spot* best = nullptr;
    const auto rank = [](const Spot& spot) { return (IsExit(*spot.button) ? elsewhere : 0) + (spot.isBeside ? elsewhere : 0) + spot.place.x * 0.3f - spot.place.y; };
    for (const Spot& spot : spots) if (spot.isInSight && (!best || rank(spot) < rank(*best))) best = &spot;
    return best ? best->button : nullptr;
}

static float AngleBetween(Vec2 a, Vec2 b) {
    const float both = Length(a) * Length(b);
    return both < 1e-15f ? 0 : std::acos(Clamp((a.x * b.x + a.y * b.y) / both, -1.f, 1.f)) * 57.29578f;
}

float Navigation::Rank(Vec2 offset, Vec2 way, float scale) {
    const float angle = AngleBetween(offset, way);
    return angle > 60 ? elsewhere : Length(offset) + angle * 5 * scale;
}

static float Scale() {
    const UIController& shown = Shown();
    return shown.canvasScale * Tracker::ST->settingsController->dpiValue * shown.windowAdjustment;
}

// What the content links, wins.
static Handle<Object> Linked(const Handle<Object>& from, Vec2 way) {
    const Handle<Selectable> widget = from ? from->Get<Selectable>() : nullptr;
    if (!widget) return {};
    const Handle<Object> next = std::abs(way.x) > std::abs(way.y) ? (way.x > 0 ? widget->right : widget->left) : way.y > 0 ? widget->up : widget->down;
    return next && Navigation::IsUsable(*next) ? next : nullptr;
}

Handle<Object> Navigation::Next(const Spots& spots, const Handle<Object>& from, Vec2 way) {
    if (const Handle<Object> linked = Linked(from, way)) return linked;
    const auto here = std::ranges::find(spots, from, &Spot::button);
    const Vec2 place = here != spots.end() ? here->place : Vec2(Tracker::ST->buttonHighlighter->object.Position());
    const Handle<ScrollView> list = here != spots.end() ? here->list : nullptr;
    const auto search = [&](const auto& counts, const auto& rank) {
        Handle<Object> best;
        float least = elsewhere;
        for (const Spot& spot : spots) {
            if (spot.button == from || !counts(spot)) continue;
            if (const float one = rank(spot.place - place); one < least) { least = one; best = spot.button; }
        }
        return best;
    };
    const auto ahead = [&](Vec2 offset) { return Rank(offset, way, Scale()); };
    if (list) if (const Handle<Object> row = search([&](const Spot& spot) { return spot.list == list; }, ahead)) return row;
    const auto isSeen = [](const Spot& spot) { return spot.isInSight; };
    if (const Handle<Object> next = search(isSeen, ahead)) return next;
    // Far aside, but nothing else is there: so nothing is out of reach.
    return search(isSeen, [&](Vec2 offset) { const float angle = AngleBetween(offset, way); return angle < 85 ? Length(offset) + angle * 5 * Scale() : elsewhere; });
}

// ---- Pages, tabs and lists

Handle<Object> Navigation::Page(const Spots& spots, const Handle<Object>& from, bool isNext) {
    const Vec2 place = from ? Vec2(from->Position()) : Vec2();
    Handle<Object> best;
    float least = elsewhere;
    for (const Spot& spot : spots)
        for (const Pair& pair : pages) {
            const bool isPair = spot.button->name == (isNext ? pair.on : pair.back) && spot.button->Parent()->Child(isNext ? pair.back : pair.on);
            if (const float far = Distance(spot.place, place); isPair && far < least) { least = far; best = spot.button; }
        }
    return best;
}

Handle<Object> Navigation::Tab(const Spots& spots, const Handle<Object>& from, int by) {
    std::vector<Handle<Object>> tabs;
    for (const Spot& spot : spots) if (spot.button->Parent()->name == "Tabs") tabs.push_back(spot.button);
    if (tabs.empty()) return {};
    const auto present = std::ranges::find(tabs, from);
    const int count = int(tabs.size()), place = present == tabs.end() ? 0 : int(present - tabs.begin());
    return tabs[std::size_t((place + by + count) % count)];
}

void Navigation::ShowInList(const Object& button) {
    const Handle<ScrollView> list = button.GetInParents<ScrollView>();
    const Element* row = Element::Of(button);
    if (!list || !list->content || !row) return;
    const Box window = BoxOf(WindowOf(*list)), box = BoxOf(*row);
    const float hidden = box.high.y > window.high.y ? window.high.y - box.high.y : std::max(0.f, window.low.y - box.low.y);
    if (hidden == 0) return;
    list->content->anchoredPosition.y += hidden / list->object.Scale().y;
    list->SetVerticalPosition(list->VerticalPosition());        // not beyond its ends
}
