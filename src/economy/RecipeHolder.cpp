#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"

DESCRIBE(RecipeHolder);
