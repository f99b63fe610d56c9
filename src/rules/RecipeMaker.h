#pragma once
#include "platform/Component.h"

class RecipeList;

// A sheet with a recipe on it. Which one it is turns out in the frame in which it appears, and from then on the party knows it.
class RecipeMaker : public Component {
    DESCRIBED(RecipeMaker)
    FIELD(Ref<RecipeList>, thisRecipe);
    FIELD(bool, potion);            // draws one of the potions

    void Created() override;
    void WriteRecipe();             // on an empty sheet
};
