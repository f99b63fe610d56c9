#pragma once
#include "platform/Component.h"

// What keys and pads can reach on every screen, in order.
class ButtonLists : public Component {
    DESCRIBED(ButtonLists)
    FIELD(List<Handle<Object>>, preferencesButtons, newList);
    FIELD(List<Handle<Object>>, binaryChoiceButtons, newList);
    FIELD(List<Handle<Object>>, alertButtons, newList);
    FIELD(List<Handle<Object>>, inventoryButtons, newList);
    FIELD(List<Handle<Object>>, inventoryWChestButtons, newList);
    FIELD(List<Handle<Object>>, shopInventoryButtons, newList);
    FIELD(List<Handle<Object>>, shopSellButtons, newList);
    FIELD(List<Handle<Object>>, sortButtons, newList);
    FIELD(List<Handle<Object>>, exchangeButtons, newList);
    FIELD(List<Handle<Object>>, combatEndButtons, newList);             // of the results
    FIELD(List<Handle<Object>>, stashButtons, newList);                 // of the window of a container
    FIELD(List<Handle<Object>>, disarmButtons, newList);                // of the panel for locks and traps
    FIELD(List<Handle<Object>>, playerButtons, newList);                // one for each possible member of the party
    FIELD(List<Handle<Object>>, availablePlayerButtons, newList);       // and for those who are there
    FIELD(List<Handle<Object>>, combatButtons, newList);                // the first two to begin at; place 14 is for fleeing
    FIELD(List<Handle<Object>>, dismissButtons, newList);
    FIELD(int, combatState);                                            // 1: among the buttons of the battle, 0: on its field

    // What stands in a holder that is filled while the game runs: its children from `startIndex` on, or in each of them the child of
    // that number. Left out is what is inactive or has a name that begins with "_".
    List<Handle<Object>> GetListFromGeneratedList(Handle<Object> toCheck, bool levelsDown, int howManyLevels, int startIndex) const;
};
