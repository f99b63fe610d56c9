#include "economy/RecipeList.h"
#include "rules/ItemText.h"

DESCRIBE(RecipeList);

std::string RecipeList::Problem(const Object*) const {
    const std::string problem = ItemText::ProblemIn({firstIngredient, secondIngredient, thirdIngredient, category + "/" + craftResult});
    return problem.empty() ? "" : recipeName + ": " + problem;
}
