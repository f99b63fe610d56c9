#pragma once
#include "platform/References.h"
#include "platform/Values.h"

class Object;
class ScrollView;

// What keys and pads can reach. Nobody has to list it: whatever a finger could press in the window on top, they can press too, and in
// its lists also what is scrolled out of sight.
//
// Windows are the things in the interface's "Panels" and "Windows", and whatever else in it has buttons, but for what lies around the
// field (UIJoystickController::aroundField). What stands beside the window on top, and does not touch it, is in reach with it. Some
// buttons are known by their names: WayOut and Page tell which.
namespace Navigation {

struct Spot {
    Handle<Object> button;
    Vec2 place;                         // its middle on the screen
    Handle<ScrollView> list;            // that it lies in
    bool isInSight = true;              // of that list
    bool isBeside = false;              // the window on top
};
using Spots = std::vector<Spot>;

// Where keys and pads are: in an open list, a window, a choice between portraits, or among the buttons around the field. None: on the field.
Handle<Object> Place();
bool HasWindow();                       // the field waits behind it
bool IsFieldCovered();                  // the same, but for the panels of a camp: they stand beside the field
bool IsUsable(const Object& thing);     // a button or the like that answers
Spots Reach();                          // from there

// For those who have a wish where to begin. Beside windows, the buttons are all that can be chosen from.
void Offer(const List<Handle<Object>>& buttons, Handle<Object> target);
void Forget();                          // nothing is to be chosen any more

Handle<Object> First(const Spots& spots);
// The nearest that lies that way; what lies aside counts as farther. Within a list its own rows come first.
Handle<Object> Next(const Spots& spots, const Handle<Object>& from, Vec2 way);
float Rank(Vec2 offset, Vec2 way, float scale);         // less is better; farther than any screen: it lies elsewhere

// "No", "Cancel", "Close", "Back", "Leave" or "Continue", whichever comes first.
Handle<Object> WayOut(const Spots& spots);
// "Back" and "On", "Up" and "Down", or "Previous" and "Next" side by side turn a page; the pair nearest to `from` counts.
Handle<Object> Page(const Spots& spots, const Handle<Object>& from, bool isNext);
// The neighbour of a button among those in "Tabs".
Handle<Object> Tab(const Spots& spots, const Handle<Object>& from, int by);

void ShowInList(const Object& button);  // scrolls to it

// In a battle, with no panel open: the frame rests on the tile where it last stood.
void ReturnToField();

} // namespace Navigation
