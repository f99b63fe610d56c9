#pragma once
#include "platform/Component.h"

class ItemBase;

// What the interface shows and what is chosen in it. Panels bring their own parts of this along.
class UIControllerState : public virtual Component {
    DESCRIBED(UIControllerState)
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only
    FIELD(Handle<class PartyController>, partyController);
    FIELD(Handle<class EntityStats>, characterStats);               // whose things and numbers are shown
    FIELD(Handle<Object>, currentCharacter);                        // the same hero's object
    FIELD(List<Handle<Object>>, ui_playerSlots, newList);           // the portraits, in the order of the party
    FIELD(Handle<class Dropdown>, loreDropdown);
    FIELD(Handle<Object>, currentTalker);

    FIELD(Handle<Object>, mainCanvas);
    FIELD(Handle<class Image>, screenFlash);                        // covers the whole screen; off when nothing flashes
    FIELD(Handle<class Camera>, mapCamera);

    // Windows
    FIELD(Handle<Object>, alertScroll);
    FIELD(Handle<class AlertController>, alertController);
    FIELD(Handle<Object>, inputScroll);                             // for typing a text
    FIELD(Handle<class ScrollController>, scrollController);
    FIELD(bool, aMenuIsOpen, true);                                 // until the first look at all panels
    FIELD(bool, screenIsCoveredByMenu, true);
    FIELD(bool, talking);
    FIELD(bool, shopping);

    // The shared inventory
    FIELD(Handle<Object>, blankItem);                               // to be copied wherever a place is free
    FIELD(Handle<Object>, emptySlot);                               // never taken for a free place
    FIELD(Handle<Object>, combatItemsHolder);                       // things on their way from one place to another
    FIELD(List<Handle<Object>>, ItemInvSlot, newList);
    FIELD(int, advanceBy, 15);                                      // places on a page
    FIELD(Handle<class StashController>, currentStashC);            // the open container
    FIELD(Handle<Object>, popUpGem);                                // to be copied: shows what was found
};
