#pragma once
#include "platform/Component.h"

class RecipeList;

// All recipes that can be learned.
class RecipeHolder : public Component {
    DESCRIBED(RecipeHolder)
    FIELD(List<Ref<RecipeList>>, potionRecipes, newList);       // the first that fits what lies in the kettle counts

    std::string Problem(const Object* bearer) const override;
};
