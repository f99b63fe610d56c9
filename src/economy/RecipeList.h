#pragma once
#include "platform/Describe.h"
#include <array>

// One recipe. Ingredients are "folder/template", or "kind/*" for anything of that kind.
class RecipeList : public Record {
    DESCRIBED(RecipeList)
    FIELD(std::string, recipeName);             // everything finds it by this name
    FIELD(bool, known);
    FIELD(bool, seen);                          // the recipe book has shown it
    FIELD(bool, potion);                        // the recipe book lists it, whatever it makes
    FIELD(std::string, firstIngredient);
    FIELD(std::string, secondIngredient);
    FIELD(std::string, thirdIngredient);
    FIELD(std::string, craftResult);            // template
    FIELD(std::string, category, "Potion");     // and its folder
    FIELD(bool, hasMade);                       // the party has brewed it before

    std::array<std::string, 3> Ingredients() const { return {firstIngredient, secondIngredient, thirdIngredient}; }
    bool FitsAllOf(const RecipeList& other) const;      // whatever fits the other one fits this one, too
    std::string Problem(const Object* bearer) const override;
};
