#pragma once
#include "platform/Component.h"

class Clip;
class DragSimulator;
class Sprite;
class TriggerController;

// One step of a lesson: what is said, what it points at, and what the player does to get on.
//
// Scenes cannot link to the interface: the fields "...UI" name a field of it, and the index a place if that is a list. "Character" is a
// hero, in battles the one whose turn it is; "ItemInvSlot" is where a thing lies, by its place in the bags or by what it is:
// "Equippable", "Consumable", or its name.
class TutorialObject : public Component {
    DESCRIBED(TutorialObject)

    // What is said, in English. Phones may need other words, and so do those who play by keys or a pad: "{use}" stands there for what
    // they press (input/ButtonNames.cpp).
    FIELD(std::string, dialogue);
    FIELD(std::string, androidDialogue);
    FIELD(std::string, controllerDialogue);
    FIELD(List<int>, helpersByIndex, newList);      // pictures beside the words for pads
    FIELD(std::string, characterReference);         // the hero whose present name stands for "@"
    FIELD(Ref<Sprite>, characterImage);             // who says it; none: the leader
    FIELD(int, dialogueSound);
    FIELD(Ref<Clip>, playSound);
    FIELD(float, initialStartTime);                 // seconds until it is said,
    FIELD(float, repeatTime, 60);                   // and until it is said again
    FIELD(bool, inUITutorial);                      // it is about a panel: seen while one is open, all others while none is

    // What it points at. An arrow begins at the leader unless it is told otherwise.
    FIELD(Handle<Object>, pointToThis);
    FIELD(std::string, pointToThisUI);
    FIELD(bool, invokeToGetPointer);                // that is an action of triggers, which finds it
    FIELD(int, uiThingIndex);
    FIELD(std::string, itemToFillPointerUIIndex);
    FIELD(Handle<Object>, startFromThis);
    FIELD(std::string, startFromThisUI);
    FIELD(int, uiThingIndex2);
    FIELD(std::string, itemToFillStarterUIIndex);
    FIELD(bool, circleUIPointer);
    FIELD(bool, longUIPointer);                     // an arrow
    FIELD(Handle<DragSimulator>, dragSimulator);    // shows how to drag the one to the other
    FIELD(bool, keepUpdated);                       // they may change meanwhile

    // When it is over
    FIELD(bool, showAcceptButton, true);            // the player has read it
    FIELD(bool, cycleOnRepeat);                     // it has been said once
    FIELD(bool, completesOnPointer);                // the player has used what it points at, or one of these
    FIELD(List<Handle<Object>>, extraPointTos, newList);
    FIELD(std::string, uiBoolToCheck);              // a flag of the interface, of the progress, or of the game's state
    FIELD(std::string, vbBoolToCheck);
    FIELD(std::string, gvBoolToCheck);
    FIELD(bool, checkBoolReq, true);                // and how it must be
    FIELD(std::string, requiredToKeepActive);       // of the interface: without it the whole lesson is over
    FIELD(bool, controllerOnly);                    // only pads need it

    // In battles the field is closed until the line is gone.
    FIELD(bool, waitForCombatAction);               // open: the player is to do something
    FIELD(bool, dontAllowClickThrough);             // a press on the field does not take the line away
    FIELD(bool, allowSkipOnly);                     // nothing but this, as the next
    FIELD(bool, allowDelayOnly);
    FIELD(bool, enterTutorial);                     // from here on enemies wait, and nobody falls,
    FIELD(bool, exitTutorial);                      // up to here

    // What happens as it begins
    FIELD(std::string, secondarySendMessage);       // an action of triggers
    FIELD(std::string, sendUIMessage);              // an operation of the interface
    FIELD(Handle<TriggerController>, myTrigger);

    std::string Problem(const Object* bearer) const override;
    void ReWake();                                  // it becomes the present one
    void KeepUpdated();                             // looks up what it points at
    bool IsFulfilled() const;                       // by what the player has done
    bool IsOnlyRead() const;                        // there is nothing to be done
    bool HasItsPlace() const;                       // what the lesson needs is still there

private:
    Handle<Object> Find(const std::string& name, int index, const std::string& thing) const;
    Handle<Object> DoFunction(const std::string& messageToSend) const;
    void FixInventoryIndex() const;
};
