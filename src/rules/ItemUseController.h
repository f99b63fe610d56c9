#pragma once
#include "platform/Component.h"

class EntityStats;
class ItemBase;

// What happens when an item is eaten, drunk or used up. Every use has an object of its own, which is gone a moment later.
class ItemUseController : public Component {
    DESCRIBED(ItemUseController)
    FIELD(float, invokeDelay);                                      // until it acts; 0: at once
    FIELD(Ref<ItemBase>, itemToUse);
    FIELD(List<Handle<class EntityStats>>, entitiesToEffect, newList);

    void InvokeItemUse(const Ref<ItemBase>& itemBase, EntityStats& whoUsesIt);      // on this hero, or on the whole party
    void GenerateReplacement(const std::string& itemName);          // "folder/template": an empty bottle into the shared inventory
    Routine DestroyInvoker(float waitTime);

    // What items name in onConsume
    void HealCharacters();
    void HealAndCureCharacters();
    void UnrootAndUnsilence();
    void PermanentStatGain();
    void ApplyStatChangeToCurrentCharacter();

    // Nobody asks for these.
    FIELD(bool, allheroes);

private:
    void Heal(EntityStats& target, bool tell);
    void Taste() const;
    void Begin(const std::string& bonus, float amount);
    void PlaySound() const;
    void LeaveReplacement();

    Handle<EntityStats> user;
};
