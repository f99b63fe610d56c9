#include "economy/RecipeList.h"

DESCRIBE(RecipeList);
