#pragma once
#include "platform/References.h"
#include "platform/Values.h"
#include <optional>
#include <vector>

class Object;
class ScrollView;

// What keys and pads can reach. Nobody has to list it: whatever a finger could press in the window on top, they can press too, and in
// its lists also what is scrolled out of sight.
//
// Windows are the things in the interface's "Panels" and "Windows", and whatever else in it has buttons, but for what lies around the
// field. What cannot be seen from that, UIJoystickController is told: which parts of a window are windows of their own, beside which
// the portraits choose a hero, where one begins. Some buttons are known by their names: WayOut and Page tell which.
namespace Navigation {

struct Spot {
    Handle<Object> button;
    Box box;                            // on the screen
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
bool IsRow(const Object& button);       // of a list, or a thing in a bag: other buttons do something with it
Spots Reach();                          // from there

// For those who have a wish where to begin; whoever is in that window already stays where they are. Beside windows, the buttons are all
// that can be chosen from.
void Offer(const List<Handle<Object>>& buttons, Handle<Object> target);
void GoOnAt(Handle<Object> target);     // a choice has opened beside what was pressed
void Forget();                          // nothing is to be chosen any more

Handle<Object> FindNearestButton(const Spots& spots);
Handle<Object> OnCardBeside(const Spots& spots, const Spot& row, Vec2 way);     // the main button for that row
Handle<Object> Nearest(const Spots& spots, const Box& place);          // to where something was that is gone
// What the eye would call the next thing that way: the nearest one straight ahead, however wide or shifted it is, else the nearest
// aside. Within a list its own rows come first, within a window its own buttons.
Handle<Object> Next(const Spots& spots, const Handle<Object>& from, Vec2 way);
// How far it is from edge to edge. Less is better; none: it does not lie that way.
std::optional<float> HowFar(const Box& from, const Box& to, Vec2 way);
// The same for points, such as those who fight: an angle counts as a way.
float Rank(Vec2 offset, Vec2 way);                                      // farther than any screen: it lies elsewhere

// "No", "Cancel", "Close", "Back", "Leave" or "Continue", whichever comes first.
Handle<Object> WayOut(const Spots& spots);
// "Back" and "On", "Up" and "Down", or "Previous" and "Next" side by side turn a page; the pair nearest to `from` counts.
Handle<Object> Page(const Spots& spots, const Handle<Object>& from, bool isNext);
// In a list without pages: the row that stands as far away as the list is high, or else its last.
Handle<Object> PageOfList(const Spots& spots, const Handle<Object>& from, bool isNext);
// They stand in one row, for a push up or down, or else in one column.
bool AreLevel(const Box& one, const Box& other, Vec2 way);
// The neighbour of the tab that shines.
Handle<Object> Tab(const Spots& spots, int by);
// Held, it works on and on: what says "+" or "-", or turns pages.
bool Repeats(const Object& button);
bool Destroys(const Object& button);

void UpdateScrollToSelected(const Object& button);  // scrolls to it

// In a battle, with no panel open: the frame rests on the tile where it last stood.
void ReturnToField();

} // namespace Navigation
