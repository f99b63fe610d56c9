#pragma once
#include "platform/Component.h"

// The list at the search button. It rests at a value behind its last choice, so that each can be chosen again.
class SearchMenu : public Component {
    DESCRIBED(SearchMenu)
    void SearchOption();        // what the party looks for above all; then it searches, once in fifteen seconds
    static void Forget();       // it looks for everything alike
};
