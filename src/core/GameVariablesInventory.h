#pragma once
#include "platform/Component.h"

class EntityController;
class ItemBase;

// What the party carries and knows: room in its inventory, places in its formation, recipes, and what pickaxes bring to light.
class GameVariablesInventory : public virtual Component {
    DESCRIBED(GameVariablesInventory)

    // The shared inventory always has a few free places: it grows and shrinks by 120 at a time.
    void CheckInventoryMax();
    void CheckReduceInventorySize();

    void PlaceCharacterInFormation(EntityController& characterToPlace);         // where it stood before, or else where there is room
    void RemoveCharacterFromFormation(const std::string& characterToRemove);

    void AddRecipe(const ItemBase& thisItem);                                   // learns what is written on a recipe

    // Buttons of the brewing table
    void ActivateBrewController();
    void EmptyBrewery();
    void TakePotion();
    void AddPotionIngredientsToCraftTable();

    bool CheckForPickAxe();
    // A pickaxe of this metal or a harder one. Without a metal: the one that finds most gems, if that is what it is for.
    Ref<ItemBase> CheckForPickAxeMaterial(const std::string& materialReq, bool forGems);
    std::string RollForGem(float findGemValue);                                 // a template's name; empty: none was found

    void CheckForShovel() {}
    void CheckForBookTeleport();
};
