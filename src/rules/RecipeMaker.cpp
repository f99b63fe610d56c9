#include "rules/RecipeMaker.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/Services.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"

DESCRIBE(RecipeMaker, WriteRecipe);

// One that the party does not know yet, as long as there is one.
static Ref<RecipeList> Draw(const List<Ref<RecipeList>>& all, const List<Ref<RecipeList>>& known) {
    List<Ref<RecipeList>> choice = all.Copy();
    choice.RemoveIf([&](const Ref<RecipeList>& recipe) { return Named::Has(known, &RecipeList::recipeName, recipe->recipeName); });
    if (choice.IsEmpty()) choice = all;
    return choice[Random::Whole(0, choice.Count())];
}

// Whoever makes the sheet again from a saved game has yet to tell which one it was.
void RecipeMaker::Created() { CallLater("WriteRecipe", 0); }

void RecipeMaker::WriteRecipe() {
    Database& database = Saved();
    const List<Ref<RecipeList>>& known = Variables().myRecipes;
    ItemBase& item = *Get<ItemHolder>()->itemBase;
    if (!potion || !item.attributeList[0].empty()) return;
    if (!database.defaultRecipeHolder || database.defaultRecipeHolder->potionRecipes.IsEmpty()) { Log::Warning(item.prefabName, " tells of no recipe: there are none."); return; }

    thisRecipe = Draw(database.defaultRecipeHolder->potionRecipes, known);
    Log::Line(thisRecipe->recipeName);
    item.unidentifiedName = item.identifiedName = "Potion Recipe";
    item.attributeList[0] = thisRecipe->recipeName;
}
