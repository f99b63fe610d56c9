/*
 * Looks for recipes that can never be reached: each is held against those before it, and the first
 * hidden one is reported; empty text means none is.
 */
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"

DESCRIBE(RecipeHolder);

// The kettle takes the first that fits.
std::string RecipeHolder::Problem(const Object*) const {
    for (int i = 0; i < potionRecipes.Count(); ++i) for (int before = 0; before < i; ++before)
        if (potionRecipes[before]->FitsAllOf(*potionRecipes[i])) return potionRecipes[i]->recipeName + " is never brewed: all that fits it makes " + potionRecipes[before]->recipeName + ", which stands before it";
    return {};
}
