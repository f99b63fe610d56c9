/*
 * Gathers the usable entries of a holder, in the order of its children, into a new list at each
 * call.
 */
#include "input/ButtonLists.h"
#include "platform/Log.h"

DESCRIBE(ButtonLists);

List<Handle<Object>> ButtonLists::GetListFromGeneratedList(Handle<Object> toCheck, bool levelsDown, int howManyLevels, int startIndex) const {
    const List<Handle<Object>> found(newList);
    Log::Line(toCheck->ChildCount());
    for (int i = startIndex; i < toCheck->ChildCount(); ++i) {
        Handle<Object> entry = toCheck->Child(i);
        // The number is a place, not a depth: 2 takes the third child, and an entry with fewer
        // children is left out.
        if (levelsDown) entry = howManyLevels < entry->ChildCount() ? entry->Child(howManyLevels) : nullptr;
        if (entry && entry->IsActive() && !entry->name.starts_with('_')) found.Add(entry);
    }
    Log::Line(found.Count());
    return found;
}
