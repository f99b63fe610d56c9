#pragma once
#include "platform/Component.h"

// Shows a note beside an element or icon.
class TooltipController : public Component {
    DESCRIBED(TooltipController)
    FIELD(std::string, tooltipNote);        // English
    FIELD(bool, alwaysOnBot);               // opens below
    FIELD(List<Handle<Object>>, highlighterReference, newList);     // shine while the note is open
};
