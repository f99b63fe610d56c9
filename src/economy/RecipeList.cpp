/*
 * Checks one recipe's own texts, and compares two recipes slot by slot in order, so that one
 * hidden behind another can be found.
 */
#include "economy/RecipeList.h"
#include "rules/ItemText.h"
#include <algorithm>

DESCRIBE(RecipeList);

std::string RecipeList::Problem(const Object*) const {
    if (!potion) return recipeName + ": the recipe book leaves it out without \"potion\": true";
    const std::string problem = ItemText::ProblemIn({firstIngredient, secondIngredient, thirdIngredient, category + "/" + craftResult});
    return problem.empty() ? "" : recipeName + ": " + problem;
}

bool RecipeList::FitsAllOf(const RecipeList& other) const {
    const auto holds = [](const std::string& wide, const std::string& narrow) {
        return wide == narrow || (wide.ends_with("/*") && narrow.starts_with(wide.substr(0, wide.size() - 1)));
    };
    return std::ranges::equal(Ingredients(), other.Ingredients(), holds);
}
