#pragma once
#include "platform/Describe.h"

// What the party may learn about one kind of bonus, and the names that it lends to items.
class AttributeNames : public Record {
    DESCRIBED(AttributeNames)
    FIELD(std::string, attributeName);                      // the bonus without its "mod": "ResistFire"
    FIELD(List<std::string>, progressiveNames, newList);    // endings of item names, weakest first
    FIELD(bool, attributeKnown);
    FIELD(int, attributeDifficult);                         // level of Survival at which it becomes known

    void EvaluateKnowledge();       // of the hero whose items are on show
};
