/*
 * Finds where a pad or keys can go on the screen. Place tells what is open, Reach collects its
 * usable buttons as spots, and most of the rest choose among those spots without pressing
 * anything: the first button, the next in a direction, a page, a tab, the way out. Place and Reach
 * ask in the same order of precedence and must keep doing so, or the spots would belong to
 * something else than the place. Offer, Forget and ReturnToField change the state that the driver
 * shares with them: the offered buttons, whether one is being chosen from them, and the frame's
 * target.
 */
#include "input/Navigation.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/DragObject.h"
#include "input/UIJoystickController.h"
#include "magic/SpellDetails.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "tutorial/TutorialManager.h"
#include "ui/ListPage.h"
#include "ui/QuickSlotButton.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include <array>

using Navigation::Spot, Navigation::Spots;

// Searches start from it as "nothing yet". Added to a rank it means last of all, returned as one
// it means out of the question.
static constexpr float elsewhere = 1e9f;
static constexpr float aslant = 10000;               // more than any screen is wide: what lies straight ahead comes first

static bool AreButtonsChosen() { const Handle<ButtonLists> lists = Tracker::ST->buttonLists; return lists && lists->combatState == 1; }
// Needs the driver to be there. Offer, GoOnAt and Forget test the handle themselves instead.
static UIJoystickController& Driver() { return *Tracker::ST->uiJoystickController; }

// ---- What is open

bool Navigation::IsUsable(const Object& thing) {
    const Handle<Selectable> widget = thing.Get<Selectable>();
    // A scrollbar is no stop for the frame: UpdateScrollToSelected moves a list after its row.
    return widget && thing.IsActiveInScene() && widget->IsInteractable() && !thing.Get<Scrollbar>();
}

// Depth first, and an inactive object rules out its whole branch. What has no usable button does
// not count as a window, so a mere picture cannot take the frame.
static bool HasButton(const Object& thing) {
    if (!thing.IsActive()) return false;
    if (Navigation::IsUsable(thing)) return true;
    for (int i = 0; i < thing.ChildCount(); ++i) if (HasButton(*thing.Child(i))) return true;
    return false;
}

// Notes that only explain something open and close by themselves.
static bool IsNote(const Handle<Object>& window) { return window == Shown().alertScroll && Variables().autoTooltip; }

// The part of it that lies over the rest.
static Handle<Object> Innermost(Handle<Object> window) {
    // The window is replaced while the loop runs, so a later part must lie within the one found
    // before: nested parts have to be listed from the outside in.
    for (const Handle<Object>& part : Driver().innerWindows) if (part && part->IsActiveInScene() && part->IsChildOf(*window) && HasButton(*part)) window = part;
    return window;
}

static Handle<Object> WindowOnTop() {
    const Handle<Object> interface = Tracker::ST->uiController ? Shown().mainCanvas : nullptr;
    const auto isWindow = [](const Handle<Object>& thing) { return !IsNote(thing) && HasButton(*thing); };
    // From the last child to the first, and the first hit counts as the one on top. Without an
    // interface the index starts at -1 and nothing is searched.
    for (int i = interface ? interface->ChildCount() - 1 : -1; i >= 0; --i) {
        const Handle<Object> thing = interface->Child(i);
        if (!thing->IsActive() || Driver().aroundField.Contains(thing)) continue;
        // A holder is not a window itself; its children are looked at one by one, again from the
        // last.
        if (!Driver().windowHolders.Contains(thing)) {
            if (isWindow(thing)) return Innermost(thing);
        } else for (int k = thing->ChildCount() - 1; k >= 0; --k) if (isWindow(thing->Child(k))) return Innermost(thing->Child(k));
    }
    return {};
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

bool Navigation::HasWindow() { return bool(WindowOnTop()); }

// They stand side by side around the fire.
static bool IsOfCamp(const Handle<Object>& window) { return Shown().campingUIElements.Contains(window); }

// The panels of the camp count for HasWindow but not here, as the field beside them can still be
// reached.
bool Navigation::IsFieldCovered() {
    const Handle<Object> window = WindowOnTop();
    return window && !IsOfCamp(window);
}

// The order is the precedence: an open drop-down goes before the window, the window before the
// skills, and those before loose buttons. For loose buttons the main canvas stands as the place;
// an empty handle means there is nothing to choose.
Handle<Object> Navigation::Place() {
    if (const Handle<Object> list = OpenList()) return list;
    if (const Handle<Object> window = WindowOnTop()) return window;
    if (const Handle<Object> list = SkillList()) return list;
    if (AreButtonsChosen()) return Shown().mainCanvas;
    // One usable button is enough. A list whose buttons have all gone or been disabled no longer
    // counts as a place.
    if (Driver().choosesFromList) for (const Handle<Object>& button : Driver().objectsList) if (button && IsUsable(*button)) return Shown().mainCanvas;
    return {};
}

// ---- What can be pressed there

static Box BoxOf(const Element& element) {
    const auto corners = element.WorldCorners();
    return {corners[0], corners[2]};
}

static bool IsThing(const Object& button) {
    const Handle<DragObject> thing = button.Get<DragObject>();
    return thing && thing->kind == DragObject::Kind::Thing;
}

// Things in a bag count as rows even when no scrolling list holds them.
bool Navigation::IsRow(const Object& button) { return IsThing(button) || button.GetInParents<ScrollView>(); }

using Areas = std::vector<Interface::Area>;

// A finger on it would not meet something else.
static bool IsTouchable(const Object& button, const Box& box, const Areas& areas) {
    // The centre and four points at a fifth and four fifths of the box: from x 100 to 200 these
    // are 120, 150 and 180. At each point the first area that contains it is taken as the front
    // one, so the areas must come from front to back. One free point suffices, so a partly covered
    // button still counts.
    constexpr std::array<Vec2, 5> parts{{{0.5f, 0.5f}, {0.2f, 0.5f}, {0.8f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}}};
    for (const Vec2 part : parts) {
        const Vec2 point{box.low.x + box.Size().x * part.x, box.low.y + box.Size().y * part.y};
        const auto front = std::ranges::find_if(areas, [&](const Interface::Area& area) { return area.box.Contains(point); });
        if (front != areas.end() && front->object->IsChildOf(button)) return true;
    }
    return false;
}

static const Element& WindowOf(const ScrollView& list) { return list.viewport ? *list.viewport : *Element::Of(list.object); }

// On the quick bar there is nothing to stop at.
static bool IsEmptyPlace(const Object& thing) {
    const Ref<Sprite> picture = thing.Get<QuickSlotButton>() ? thing.Get<Image>()->sprite : nullptr;
    return picture && picture->name == "Blank";
}

// The walk goes on below a usable button, since buttons may lie on buttons, like the cross on a
// portrait. An inactive object or an empty place on the quick bar drops its whole branch.
static void Gather(const Object& thing, const Areas& areas, Spots& spots, bool isBeside = false) {
    if (!thing.IsActive() || IsEmptyPlace(thing)) return;
    if (Element::Of(thing) && Navigation::IsUsable(thing)) {
        const Box box = ButtonHighlighter::Around(thing);
        Spot spot{const_cast<Object&>(thing), box, thing.GetInParents<ScrollView>(), true, isBeside};
        // Judged by the centre, so a row that is half scrolled out may be either. Rows out of
        // sight are kept without the touch test, which they would fail; that way the frame can go
        // to them and the list can follow.
        if (spot.list) spot.isInSight = BoxOf(WindowOf(*spot.list)).Contains(box.Centre());
        if (!spot.isInSight || IsTouchable(thing, box, areas)) spots.push_back(spot);
    }
    for (int i = 0; i < thing.ChildCount(); ++i) Gather(*thing.Child(i), areas, spots, isBeside);
}

static void GatherField(const Areas& areas, Spots& spots, bool isBeside) {
    for (const Handle<Object>& part : Driver().aroundField) if (part) Gather(*part, areas, spots, isBeside);
}

static Spots ReachOfWindow(const Handle<Object>& window, const Areas& areas) {
    Spots spots;
    if (IsOfCamp(window)) {
        // All open panels of the camp are one reach, not just the topmost. The field comes in as
        // what stands beside them.
        for (const Handle<Object>& panel : Shown().campingUIElements) if (panel->IsActiveInScene()) Gather(*panel, areas, spots);
        GatherField(areas, spots, true);
        return spots;
    }
    Gather(*window, areas, spots);
    if (IsOn(Shown().combatSkillsDisplay)) std::erase_if(spots, [](const Spot& spot) { return IsThing(*spot.button); });     // who learns does not undress
    // Returned before the portraits are added; otherwise a window that has no buttons yet would
    // send the frame to a hero.
    if (spots.empty()) return spots;                    // it is about to appear
    if (Driver().choosesHero.Contains(window)) for (const Handle<Object>& portrait : Shown().ui_playerSlots) Gather(*portrait, areas, spots, true);
    if (const Handle<TutorialManager> lesson = Tracker::ST->tutorialManager) Gather(lesson->object, areas, spots, true);
    return spots;
}

// Taken as they were offered, without asking what lies over them.
static void GatherOffered(Spots& spots) {
    for (const Handle<Object>& button : Driver().objectsList)
        if (button && Navigation::IsUsable(*button)) spots.push_back({button, ButtonHighlighter::Around(*button)});
}

Spots Navigation::Reach() {
    // Taken once and handed down, so all buttons are measured against the same picture of the
    // screen. The note's areas are removed so that what lies beneath it still counts as touchable.
    Areas areas = Interface::Areas();
    if (const Handle<Object> note = Shown().alertScroll; IsNote(note))                  // it closes as soon as the frame moves on
        std::erase_if(areas, [&](const Interface::Area& area) { return area.object->IsChildOf(*note); });
    Spots spots;
    if (const Handle<Object> list = OpenList()) Gather(*list, areas, spots);
    else if (const Handle<Object> window = WindowOnTop()) return ReachOfWindow(window, areas);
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
    // Who is to be healed, or what is to be bound, is still to be chosen when the window is closed.
    const bool isChoiceWaiting = driver->choosesFromList && HasWindow() && Party().usingOptionOnCharacter;
    // While a choice waits, the new buttons are dropped and the old ones stay, to be chosen from
    // once the window is closed.
    if (!isChoiceWaiting) {
        driver->objectsList = buttons;
        // Where a window is open it is searched anyway. What outlives it must not hold the leader's feet.
        driver->choosesFromList = !HasWindow() && !AreButtonsChosen();
    }
    driver->dragObjectCheck = false;
    // With a fresh list to choose from, the frame moves unless it stands on one of its buttons
    // already. In all other cases it moves unless the driver is at home. A repeated offer
    // therefore does not pull the frame back to the target.
    if (driver->choosesFromList && !isChoiceWaiting ? !buttons.Contains(frame->myTarget) : !driver->IsAtHome()) driver->SetNewHighlightTarget(target);
}

void Navigation::GoOnAt(Handle<Object> target) {
    const Handle<UIJoystickController> driver = Tracker::ST->uiJoystickController;
    if (driver && driver->IsPlayedByButtons()) driver->StayAt(target);
}

void Navigation::Forget() {
    const Handle<UIJoystickController> driver = Tracker::ST->uiJoystickController;
    if (!driver || !Tracker::ST->buttonHighlighter) return;
    driver->objectsList = newList;
    driver->choosesFromList = false;
    driver->SetNewHighlightTarget({});
}

void Navigation::ReturnToField() {
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    Tracker::ST->buttonLists->combatState = 0;
    Shown().ResetTurnOutliners();
    Driver().SetNewHighlightTarget({});
    Driver().objectsList = newList;
    Driver().choosesFromList = false;
    // The remembered place is in the world, so it is projected anew: the camera may have moved
    // while the buttons were being chosen.
    frame.object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen(Driver().oldComabtPos));
    Driver().SetHighlighterCombatSize();
    const Handle<CombatCycler> battle = Scene().combatCycler;
    frame.object.SetActive(Driver().IsPlayedByButtons() && battle && battle->roundBegun);       // before, there is nothing to choose
}

// ---- From one to the next

static constexpr const char* exits[] = {"No", "Cancel", "Close", "Close Large", "Back", "Leave", "Continue", "Continue Large"};
// Two buttons under the same parent. Where these tables are used, a name counts only if its
// partner is there too.
struct Pair { const char* back; const char* on; };
static constexpr Pair pages[] = {{"Back", "On"}, {"Up", "Down"}, {"Previous", "Next"}};
static constexpr Pair numbers[] = {{"Fewer", "More"}, {"Less", "More"}, {"Lower", "Higher"}};

static bool IsExit(const Object& button) {
    // "Back" stands in both tables: beside an "On" it turns a page, alone it is an exit.
    const bool turnsPage = button.name == "Back" && button.Parent() && button.Parent()->Child("On");
    return !turnsPage && std::ranges::find(exits, button.name) != std::end(exits);
}

// Out of an open bag before the window in which it lies.
Handle<Object> Navigation::WayOut(const Spots& spots) {
    Handle<Object> way;
    for (const char* name : exits)
        for (const Spot& spot : spots) {
            const bool isWay = !spot.isBeside && spot.button->name == name && IsExit(*spot.button);
            // The outer loop makes the names a precedence: a "No" wins over a "Close" wherever
            // they lie. Among equal names a later one wins if it lies under the parent of the one
            // found. With the window's "Close" found first, that of a bag inside the window
            // replaces it; the other way round the bag's stays.
            if (isWay && (!way || (way->name == name && spot.button->IsChildOf(*way->Parent())))) way = spot.button;
        }
    return way;
}

// At the first row of a list, or else as one reads. Nobody means to leave at once, or to ask for help.
Handle<Object> Navigation::FindNearestButton(const Spots& spots) {
    const auto find = [&](const auto& counts) {
        const Spot* best = nullptr;
        // The smallest rank wins. Height counts fully and the distance from the left by 0.3: a
        // button at x 400 with its top at 900 ranks -780, one at x 100 with its top at 880 ranks
        // -850 and comes first.
        const auto rank = [](const Spot& spot) { return (IsExit(*spot.button) || spot.button->name == "Help" ? elsewhere : 0) + spot.box.low.x * 0.3f - spot.box.high.y; };
        for (const Spot& spot : spots) if (spot.isInSight && counts(spot) && (!best || rank(spot) < rank(*best))) best = &spot;
        return best ? best->button : Handle<Object>();
    };
    for (const Spot& spot : spots)                      // what an open list holds already
        if (const Handle<Toggle> row = spot.button->Get<Toggle>(); row && row->isOn && spot.button->GetInParents<Dropdown>()) return spot.button;
    // From here on the demands become weaker: the beginnings in their order, then a row of some
    // list, then whatever the window has, and last what stands beside it.
    for (const Handle<Object>& beginning : Driver().beginnings)
        if (beginning && beginning->IsActiveInScene())
            if (const Handle<Object> first = find([&](const Spot& spot) { return !spot.isBeside && spot.button->IsChildOf(*beginning); })) return first;
    if (const Handle<Object> row = find([](const Spot& spot) { return !spot.isBeside && spot.list; })) return row;
    if (const Handle<Object> first = find([](const Spot& spot) { return !spot.isBeside; })) return first;
    return find([](const Spot&) { return true; });
}

// From centre to centre, whatever the direction. Since exits are passed over, the result can be
// empty although the window has buttons.
Handle<Object> Navigation::Nearest(const Spots& spots, const Box& place) {
    Handle<Object> best;
    float least = elsewhere;
    for (const Spot& spot : spots) {
        if (!spot.isInSight || spot.isBeside || IsExit(*spot.button)) continue;
        if (const float far = Distance(spot.box.Centre(), place.Centre()); far < least) { least = far; best = spot.button; }
    }
    return best;
}

// A stretch of the screen along the way, or across it.
struct Stretch {
    float low, high;
    float Middle() const { return (low + high) / 2; }
    float Length() const { return high - low; }
};

// Mirrors the axis when the way is left or down, so that ahead is where the numbers grow: a box
// from x 100 to 200, seen leftward, becomes -200 to -100. Callers then need one comparison for all
// four ways. If both parts of the way are equally large, it counts as up or down.
static Stretch Along(const Box& box, Vec2 way) {
    if (std::abs(way.x) > std::abs(way.y)) return way.x > 0 ? Stretch{box.low.x, box.high.x} : Stretch{-box.high.x, -box.low.x};
    return way.y > 0 ? Stretch{box.low.y, box.high.y} : Stretch{-box.high.y, -box.low.y};
}

// Empty if the box does not lie that way, below aslant if it is straight ahead, above it if it is
// off to the side. Callers use aslant as the border between the two. A box of the same height 50
// ahead gives 50; moved aside by half of a height of 40 it gives 52.
std::optional<float> Navigation::HowFar(const Box& from, const Box& to, Vec2 way) {
    // Swapped parts give the other axis. It may come out mirrored, but then for both boxes, which
    // leaves their overlap as it is.
    const Vec2 across{way.y, way.x};
    const Stretch here = Along(from, way), there = Along(to, way), side = Along(from, across), itsSide = Along(to, across);
    const float shared = std::min(side.high, itsSide.high) - std::max(side.low, itsSide.low), smaller = std::min(side.Length(), itsSide.Length());
    // A negative shared stretch is the gap between the two, which is how aside is found.
    const float ahead = std::max(0.f, there.low - here.high), aside = std::max(0.f, -shared);
    // What lies upon it, such as the cross on a portrait, is to its side. What begins beside it is not ahead.
    if (here.high - there.low > 0.25f * std::min(here.Length(), there.Length())) {
        // For left and right only. On a portrait from 0 to 100 a cross from 80 to 100 begins past
        // the middle, so it can be reached to the right, with nothing ahead.
        const bool isUpon = way.x != 0 && shared > 0 && (there.low >= here.Middle() || there.Middle() >= here.high);
        if (!isUpon) return {};
    }
    // If nothing lies between them along the way, the smallest gap to the side already rules the
    // box out.
    if (aside > ahead * 8) return {};
    // With 200 ahead and a smaller side of 40 the limit is 20. A gap of 15 still counts as
    // straight, 200 + 45 + 4 = 249; a gap of 30 gives 10000 + 200 + 60 = 10260 and loses to
    // whatever is straight.
    if (aside > std::min(ahead * 0.2f, smaller * 0.5f)) return aslant + ahead + aside * 2;
    // Of two in the same distance, the one that lies more squarely ahead.
    return ahead + aside * 3 + (smaller - std::max(0.f, shared)) * 0.1f;
}

static float AngleBetween(Vec2 a, Vec2 b) {
    const float both = Length(a) * Length(b);
    // In degrees, and 0 if one of the two has no length. Rounding can push the quotient just past
    // 1, where acos has no result, hence the clamp.
    return both < 1e-15f ? 0 : std::acos(Clamp((a.x * b.x + a.y * b.y) / both, -1.f, 1.f)) * 57.29578f;
}

// Lower is better, and a degree off the way costs as much as five units of distance: 300 straight
// ahead beats 200 at 30 degrees, which ranks 350. Beyond 60 degrees it is not that way at all.
float Navigation::Rank(Vec2 offset, Vec2 way) {
    const float angle = AngleBetween(offset, way);
    return angle > 60 ? elsewhere : Length(offset) + angle * 5;
}

// What the content links, wins.
static Handle<Object> Linked(const Handle<Object>& from, Vec2 way) {
    const Handle<Selectable> widget = from ? from->Get<Selectable>() : nullptr;
    if (!widget) return {};
    const Handle<Object> next = std::abs(way.x) > std::abs(way.y) ? (way.x > 0 ? widget->right : widget->left) : way.y > 0 ? widget->up : widget->down;
    // A link to something that cannot be used now is ignored, and the search by position takes
    // over.
    return next && Navigation::IsUsable(*next) ? next : nullptr;
}

// What can be done with a row of a list, or a thing in a bag, stands on the card beside it, however far down: the largest button, and of
// several the nearest. Nobody means to destroy it.
Handle<Object> Navigation::OnCardBeside(const Spots& spots, const Spot& row, Vec2 way) {
    // Climbs from the list, or from what holds the thing, one level at a time. Part is the branch
    // it came from, whole the parent that may also hold a card. The first level with a result ends
    // the climb, so the closest surroundings win.
    Handle<Object> part = row.list ? row.list->object : row.button->Parent();
    for (Handle<Object> whole = part->Parent(); whole; part = whole, whole = whole->Parent()) {
        Handle<Object> best;
        float size = 0, least = elsewhere;
        for (const Spot& spot : spots) {
            // A button that hangs directly in the whole is on no card.
            if (spot.isBeside || IsRow(*spot.button) || !spot.button->IsChildOf(*whole) || spot.button->Parent() == whole) continue;
            Handle<Object> card = spot.button->Parent();
            while (card != whole && card->Parent() != whole) card = card->Parent();
            // The card is now the child of the whole that contains the button. If that is the
            // branch of the row itself, it is not beside it.
            if (card == part || card == whole || !Element::Of(*card)) continue;
            // Card and list are measured, not button and row; a button far below the row's height
            // is thereby still found.
            const auto far = Navigation::HowFar(BoxOf(*Element::Of(*part)), BoxOf(*Element::Of(*card)), way);
            if (!far || *far >= aslant) continue;
            // A button that destroys counts as size 1, so it is taken only if the card has nothing
            // else to offer.
            const float its = Navigation::Destroys(*spot.button) ? 1 : spot.box.Size().x * spot.box.Size().y, distance = Distance(spot.box.Centre(), row.box.Centre());
            // Sizes within five percent count as equal, and then the nearer wins. Against a best
            // of 10000, one of 9800 is taken if it is no farther, one of 9000 is refused, and one
            // of 11000 wins at any distance.
            if (its < size * 0.95f || (its < size * 1.05f && distance > least)) continue;
            size = its;
            least = distance;
            best = spot.button;
        }
        if (best) return best;
    }
    return {};
}

// Nobody means to pass over a list on the way down: from a tab to what lies below the page, say.
static Handle<Object> ListAbove(const Spots& spots, const Object& part, const Box& place, const Handle<Object>& next) {
    // Next is what the search would go to. If it is a row already, there is nothing to correct.
    const auto target = std::ranges::find(spots, next, &Spot::button);
    if (target != spots.end() && target->list) return {};
    Handle<Object> best;
    // A row must begin above the top of next and lie wholly below the place: under a tab that ends
    // at 800, with next at 100, a row whose top is at 700 is taken. Without a next, any row below
    // will do, and the highest wins.
    float highest = target != spots.end() ? target->box.high.y : -elsewhere;
    for (const Spot& spot : spots)
        if (spot.list && spot.isInSight && !spot.isBeside && spot.button->IsChildOf(part) && spot.box.high.y <= place.low.y && spot.box.high.y > highest) { highest = spot.box.high.y; best = spot.button; }
    return best;
}

static bool IsOfWindow(const Spot& spot) { return spot.isInSight && !spot.isBeside; }

// From a row of a list, or past the last thing in a bag, to the card beside it.
static Handle<Object> Sideways(const Spots& spots, const Spot& here, Vec2 way, const auto& search) {
    const auto isStraight = [&](const Spot& spot) { const auto far = Navigation::HowFar(here.box, spot.box, way); return far && *far < aslant; };
    // No list here means a thing in a bag, as NextOfAll sends nothing else. The neighbour in the
    // bag goes before the card; search is NextOfAll's own and returns the best ranked spot that
    // the condition lets through.
    if (!here.list) if (const Handle<Object> thing = search([&](const Spot& spot) { return IsOfWindow(spot) && IsThing(*spot.button) && isStraight(spot); })) return thing;
    const Handle<Object> button = Navigation::OnCardBeside(spots, here, way);
    // Another list may stand before the card.
    const auto beside = std::ranges::find(spots, button, &Spot::button);
    // Such a row has to end, along the way, before the card's button begins, so a list behind the
    // card does not count. Without a card any row straight ahead will do.
    const Handle<Object> row = !here.list ? nullptr : search([&](const Spot& spot) {
        return IsOfWindow(spot) && spot.list && isStraight(spot) && (beside == spots.end() || Along(spot.box, way).high <= Along(beside->box, way).low);
    });
    if (row || button) return row ? row : button;
    // Neither card nor list was found: anything of the window straight ahead, then for a bag a
    // thing off to the side, and finally what stands beside the window.
    if (const Handle<Object> next = search([&](const Spot& spot) { return IsOfWindow(spot) && isStraight(spot); })) return next;
    if (!here.list) if (const Handle<Object> thing = search([&](const Spot& spot) { return IsOfWindow(spot) && IsThing(*spot.button); })) return thing;
    return search([](const Spot& spot) { return spot.isInSight && spot.isBeside; });
}

// A card's own buttons come before what lies below it.
static Handle<Object> DownOutOfCard(const Spots& spots, const Spot& here, const auto& search) {
    // From the innermost holder outwards. A button in the same card is thus found before a nearer
    // one of another card, and a list is looked for at each level before leaving it.
    for (Handle<Object> part = here.button->Parent(); part; part = part->Parent()) {
        const Handle<Object> next = search([&](const Spot& spot) { return IsOfWindow(spot) && spot.button->IsChildOf(*part); });
        if (const Handle<Object> row = ListAbove(spots, *part, here.box, next)) return row;
        if (next) return next;
    }
    return {};
}

// The way up leaves a card that stands beside a list only when its own buttons are passed.
static Handle<Object> UpOutOfCard(const Spots& spots, const Spot& here, const auto& search) {
    for (Handle<Object> part = here.button->Parent(); part; part = part->Parent()) {
        // As soon as the holder also contains rows of a list, the climb ends and NextOfAll
        // searches the whole window instead. Exits are left to that search too.
        if (std::ranges::any_of(spots, [&](const Spot& spot) { return spot.list && !spot.isBeside && spot.button->IsChildOf(*part); })) break;
        if (const Handle<Object> next = search([&](const Spot& spot) { return IsOfWindow(spot) && spot.button->IsChildOf(*part) && !IsExit(*spot.button); })) return next;
    }
    return {};
}

static Handle<Object> NextOfAll(const Spots& spots, const Handle<Object>& from, Vec2 way) {
    if (const Handle<Object> linked = Linked(from, way)) return linked;
    const auto here = std::ranges::find(spots, from, &Spot::button);
    // A button that is gone or not within reach has no box, so the search starts where the frame
    // stands, from a box without size.
    const Vec2 frame = Tracker::ST->buttonHighlighter->object.Position();
    const Box place = here != spots.end() ? here->box : Box{frame, frame};
    const bool isOnPortrait = Shown().ui_playerSlots.Contains(from);
    // An exit straight ahead keeps its distance as its rank. Aslant, the part beyond 10000 is
    // raised by 30 percent: 10260 becomes 10338. From a portrait any exit is put 20000 further
    // away, behind what else lies in that direction.
    const auto search = [&](const auto& counts) {
        Handle<Object> best;
        float least = elsewhere;
        for (const Spot& spot : spots) {
            if (spot.button == from || !counts(spot)) continue;
            const auto far = Navigation::HowFar(place, spot.box, way);
            if (!far) continue;
            // Nobody means to leave, least of all whoever has just chosen a hero for something.
            const float rank = !IsExit(*spot.button) ? *far : isOnPortrait ? *far + 2 * aslant : *far > aslant ? *far * 1.3f - aslant * 0.3f : *far;
            if (rank < least) { least = rank; best = spot.button; }
        }
        return best;
    };
    const bool isWithin = here != spots.end() && !here->isBeside;
    // Other rows of the same list come first, and they need not be in sight: that is how the frame
    // gets beyond the visible part.
    if (isWithin && here->list) if (const Handle<Object> row = search([&](const Spot& spot) { return spot.list == here->list; })) return row;
    if (isWithin && way.x != 0 && (here->list || IsThing(*from))) return Sideways(spots, *here, way, search);
    if (isWithin && !here->list && way.y != 0)
        if (const Handle<Object> next = way.y < 0 ? DownOutOfCard(spots, *here, search) : UpOutOfCard(spots, *here, search)) return next;
    // What the window itself holds goes before what stands beside it. The last search drops that
    // difference, and serves a start from beside or from nowhere as well.
    if (isWithin) if (const Handle<Object> next = search(IsOfWindow)) return next;
    return search([](const Spot& spot) { return spot.isInSight; });
}

// Those beside a window are a column of their own. It is entered at the hero on show.
static Handle<Object> PortraitOnShow(const Spots& spots) {
    // Relies on the portraits having the same order as the party. A portrait that is not among the
    // spots counts as none, so the caller keeps its own result.
    const int place = Party().partyMembers.IndexOf(Shown().currentCharacter);
    const Handle<Object> portrait = place >= 0 && place < Shown().ui_playerSlots.Count() ? Shown().ui_playerSlots[place] : nullptr;
    return std::ranges::find(spots, portrait, &Spot::button) != spots.end() ? portrait : nullptr;
}

// From its card a list is entered at the row that the card tells of, and a row of tabs at the one that shines.
static Handle<Object> PresentOne(const Spots& spots, const Object& from, const Handle<Object>& next, Vec2 way) {
    const auto find = [&](const Handle<Object>& button) { return std::ranges::find(spots, button, &Spot::button); };
    if (way.x != 0) {
        const Handle<ListPage> list = next->GetInParents<ListPage>();
        // Holds when a card and a list belong to the same page and the frame comes from outside
        // the rows; from row to row it keeps its own step.
        const bool isFromCard = list && Navigation::IsRow(*next) && !Navigation::IsRow(from) && from.IsChildOf(list->object);
        return isFromCard && find(list->ChosenRow()) != spots.end() ? list->ChosenRow() : next;
    }
    const auto isOf = [](const Object& button, bool isChosen) { const Handle<Image> look = button.Get<Image>(); return look && look->color == GF::ChoiceColor(isChosen); };
    const auto target = find(next);
    // Applies to a tab that does not shine, entered from elsewhere. Among tabs with the same
    // parent the frame walks freely, or it could never leave the one that shines.
    if (target == spots.end() || !isOf(*next, false) || from.Parent() == next->Parent()) return next;
    for (const Spot& spot : spots)
        if (spot.button->Parent() == next->Parent() && isOf(*spot.button, true) && Navigation::AreLevel(spot.box, target->box, way)) return spot.button;
    return next;
}

Handle<Object> Navigation::Next(const Spots& spots, const Handle<Object>& from, Vec2 way) {
    Handle<Object> next = NextOfAll(spots, from, way);
    if (next && from) next = PresentOne(spots, *from, next, way);
    const auto isPortrait = [](const Handle<Object>& button) { return button && Shown().ui_playerSlots.Contains(button); };
    const auto there = std::ranges::find(spots, next, &Spot::button);
    if (there == spots.end() || (!there->isBeside && !isPortrait(from))) return next;
    // Up or down does not lead out of the column of portraits; an empty result means that there is
    // no step. Sideways leads out.
    if (isPortrait(from)) return way.y != 0 && !isPortrait(next) ? nullptr : next;
    const Handle<Object> onShow = isPortrait(next) ? PortraitOnShow(spots) : nullptr;
    return onShow ? onShow : next;
}

// ---- Pages, tabs and lists

Handle<Object> Navigation::Page(const Spots& spots, const Handle<Object>& from, bool isNext) {
    // Without a start the distance is measured from the origin.
    const Vec2 place = from ? Vec2(from->Position()) : Vec2();
    Handle<Object> best;
    float least = elsewhere;
    for (const Spot& spot : spots)
        for (const Pair& pair : pages) {
            // The partner has to hang under the same parent; a lone "Next" turns no page.
            const bool isPair = spot.button->name == (isNext ? pair.on : pair.back) && spot.button->Parent()->Child(isNext ? pair.back : pair.on);
            if (const float far = Distance(spot.box.Centre(), place); isPair && far < least) { least = far; best = spot.button; }
        }
    return best;
}

Handle<Object> Navigation::PageOfList(const Spots& spots, const Handle<Object>& from, bool isNext) {
    const auto here = std::ranges::find(spots, from, &Spot::button);
    if (here == spots.end() || !here->list) return {};
    // Heights grow upwards, so the next page lies in the negative direction; the factor makes the
    // wanted direction positive for both.
    const float height = BoxOf(WindowOf(*here->list)).Size().y, way = isNext ? -1 : 1;
    Handle<Object> best;
    float farthest = 0;
    for (const Spot& spot : spots) {
        const float far = (spot.box.Centre().y - here->box.Centre().y) * way;
        // The farthest row that is less than one window away: at a height of 400 and rows 50 apart
        // it goes on by 350, seven rows. At the end of the list the result is empty.
        if (spot.list == here->list && far > farthest && far < height) { farthest = far; best = spot.button; }
    }
    return best;
}

bool Navigation::AreLevel(const Box& one, const Box& other, Vec2 way) {
    const Stretch a = Along(one, way), b = Along(other, way);
    // More than half of the shorter one must be shared: 0 to 40 and 10 to 50 share 30, which is
    // enough.
    return std::min(a.high, b.high) - std::max(a.low, b.low) > 0.5f * std::min(a.Length(), b.Length());
}

Handle<Object> Navigation::Tab(const Spots& spots, int by) {
    std::vector<Handle<Object>> tabs;
    for (const Handle<Object>& tab : Driver().tabs) if (std::ranges::find(spots, tab, &Spot::button) != spots.end()) tabs.push_back(tab);
    if (tabs.empty()) return {};
    const auto present = std::ranges::find_if(tabs, [](const Handle<Object>& tab) { return tab->Get<Image>()->color == GF::ChoiceColor(true); });
    // If none shines, it counts from the first tab within reach.
    const int count = int(tabs.size()), place = present == tabs.end() ? 0 : int(present - tabs.begin());
    // Goes round at both ends: of four tabs, one back from place 0 is (0 - 1 + 4) % 4 = 3. The
    // count is added once, so a step back may not be larger than the count.
    return tabs[std::size_t((place + by + count) % count)];
}

bool Navigation::Destroys(const Object& button) { return button.name == "Trash" || button.name == "Throw Away"; }

bool Navigation::Repeats(const Object& button) {
    const Handle<Object> holder = button.Parent();
    // Asks for both names under one holder, so a lone "Back", which is an exit, does not repeat.
    // Buttons with other names are known by a plus or minus as their label.
    const auto isOne = [&](const Pair& pair) { return holder && holder->Child(pair.back) && holder->Child(pair.on) && (button.name == pair.back || button.name == pair.on); };
    if (std::ranges::any_of(pages, isOne) || std::ranges::any_of(numbers, isOne)) return true;
    const Handle<TextGraphic> label = button.GetInChildren<TextGraphic>();
    return label && (label->text == "+" || label->text == "-");
}

void Navigation::UpdateScrollToSelected(const Object& button) {
    const Handle<ScrollView> list = button.GetInParents<ScrollView>();
    const Element* row = Element::Of(button);
    if (!list || !list->content || !row) return;
    const Box window = BoxOf(WindowOf(*list)), box = BoxOf(*row);
    // How far the content must move up: negative if the row sticks out above, positive if below. A
    // row that ends at 80 in a window that ends at 100 gives 20. The upper edge is asked first, so
    // a row taller than the window shows its top.
    const float hidden = box.high.y > window.high.y ? window.high.y - box.high.y : std::max(0.f, window.low.y - box.low.y);
    if (hidden == 0) return;
    // The boxes are in screen measure, the content's place in the list's own: at a scale of 2 a
    // shift of 20 becomes 10.
    list->content->anchoredPosition.y += hidden / list->object.Scale().y;
    list->SetVerticalPosition(list->VerticalPosition());        // not beyond its ends
}
