#pragma once
#include "platform/Component.h"

class DialogueGraph;
class TimelinePlayer;

// Carries one scripted action and runs it each time its object is enabled. Talks and items make a copy for each of theirs.
// Its sources are named below, each with what it does.
class Invoker : public Component {
    DESCRIBED(Invoker)

    // ---- InvokerCore.cpp
    // How an Invoker comes to act, and what its action may ask for. Lists with one entry for each time it acts are read at
    // activationCount.
    FIELD(std::string, functionToInvoke);               // the action: one of its own operations
    FIELD(std::string, otherName);                      // the hero, word, flag, quest, shop or stone that it is about
    FIELD(std::string, substituteName);
    FIELD(std::string, entityName);                     // whom it moves; "Player" is the leader
    FIELD(Handle<Object>, entity);                      // the same
    FIELD(List<Handle<Object>>, entities, newList);
    FIELD(List<std::string>, listOfThings, newList);    // names, or numbers joined by "/"
    FIELD(List<int>, listOfInts, newList);
    FIELD(List<float>, listOfFloats, newList);
    FIELD(List<bool>, listOfBools, newList);
    FIELD(List<Vec2>, moveLocation, newList);
    FIELD(float, animationSpeed);
    FIELD(std::string, boolName);                       // of an animation
    FIELD(std::string, boolName2);
    FIELD(std::string, inputText);
    FIELD(float, speed);
    FIELD(float, amount);
    FIELD(int, indexNum);
    FIELD(int, indexNum2);
    FIELD(bool, genericBool);
    FIELD(bool, genericBool2);
    FIELD(bool, genericBool3);
    FIELD(float, invokeDelay);                          // seconds until it acts
    FIELD(List<Ref<DialogueGraph>>, dialogue, newList);
    FIELD(int, activationCount);
    FIELD(Handle<TimelinePlayer>, director);
    FIELD(Color, invokeColor);
    FIELD(bool, activated, true);                       // it has acted: copies stay until then

    std::string Problem(const Object* bearer) const override;

    void Enabled() override;                            // acts, every time

    // Finds somebody in the scene. Whom it does not find leaves `entity` as it was.
    Handle<Object> GetEntity(int indexToUse);           // named in listOfThings
    Handle<Object> GetEntityByString(const std::string& nameToUse);

    // Run by whoever made a copy: removes it once it has acted, after so many real seconds.
    Routine DestroyMe(float timeToWait);
    void DestroyMeNow();

    void Act();                                         // what it was told to do, now

    // ---- Actions
    void ResetValues();                                 // the leader walks and the camera follows as always
    void ActiavteFunctionOnEntity();
    void ActivateTriggers();
    void InitiateTriggerIfActive();
    void TriggerToggle();
    void Blank() { activated = true; }

    // ---- Invoker.cpp
    // A light on things of the inventory
    Routine InitializeItemSignal(Ref<class ItemBase> itemBase, Handle<Object> slotObject);      // first the codex glows, then the new book
    Routine InitializeSingleItemSignal(Ref<class ItemBase> itemBase, Handle<Object> slotObject);                    // it is known now
    Routine InitializeSingleItemSignal2(Ref<class ItemBase> itemBase, Handle<Object> slotObject, Color newColor);   // it went wrong

    // Nobody asks for these.
    FIELD(float, originalSpeed);
};
