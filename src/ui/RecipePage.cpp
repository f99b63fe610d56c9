/*
 * Lists the potion recipes the party knows and shows the ingredients of the chosen one, greyed
 * where they are missing. Gather builds the rows; Chosen fills the card and leaves the recipe's
 * place in Shown().recipeNum. While the party brews, the card also has a button that lays the
 * ingredients out, and the page is closed through the brew window.
 */
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "economy/BrewWindow.h"
#include "economy/RecipeList.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "rules/Belongings.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/Journal.h"
#include "ui/UIController.h"

using LocalizationHelper::Say;

DESCRIBE(RecipePage, PutIntoKettle, Close);

static Handle<Object> ItemAt(const std::string& path) { return Content::Template("Prefabs/Items/" + path); }
static std::string NameOfItem(const ItemBase& item) { return LocalizationHelper::GetItemInfo(item.identifiedName, "ItemInfo_Main"); }

void RecipePage::Gather() {
    for (const Ref<RecipeList>& recipe : Variables().myRecipes) {
        if (!recipe->potion) continue;
        // Written into the stored recipe itself. The path below needs it: without a category it
        // would have an empty folder in it.
        if (recipe->category.empty()) recipe->category = "Potion";
        const Handle<Object> product = ItemAt(recipe->category + "/" + recipe->craftResult);
        const int held = product ? Parser::GetItemNumberInGroupInvAndChests(Things::RecordOf(product)->identifiedName) : 0;
        Add({.name = recipe->recipeName, .title = LocalizationHelper::GetRecipeName(recipe), .level = held > 0 ? NumberText(held) : "",
             .icon = product ? Things::PictureOf(*product) : nullptr, .isBright = true, .note = recipe->seen ? "" : Say("New")});
    }
}

void RecipePage::Chosen(const Entry& card) {
    const List<Ref<RecipeList>>& recipes = Variables().myRecipes;
    const int place = Parser::GetRecipeNum(recipes, card.name);
    count->text = place < 0 ? "" : NumberText(place + 1) + " / " + NumberText(recipes.Count());
    fillButton->object.SetActive(place >= 0 && Shown().brewing);
    if (place < 0) return;
    Shown().recipeNum = place;
    const Ref<RecipeList> recipe = recipes[place];
    recipe->seen = true;
    // Takes away the "New" that Gather wrote while the recipe was unseen.
    ShowNote(*card.row, "");
    const std::array<std::string, 3> ingredients = recipe->Ingredients();
    int held = 0;
    // The count tells how many equal ingredients came before this one. For herb, herb, root it is
    // 0, 1, 0, so the second herb asks for more than one in store, and a single herb can't serve
    // twice.
    for (auto it = ingredients.begin(); it != ingredients.end(); ++it) held += ShowIngredient(*it, int(std::count(ingredients.begin(), it, *it)));
    // Each ingredient held adds one, so 3 means that none is missing.
    fillButton->interactable = held == 3;
}

// "Ingredient/herb_1-1", or "Food/*" for anything of that kind, which a loaf of bread stands for
bool RecipePage::ShowIngredient(const std::string& ingredient, int before) {
    const bool isAny = ingredient.find('*') != ingredient.npos;
    const Handle<Object> item = ItemAt(isAny ? "Food/bread_loaf_1-1" : ingredient);
    if (!item) return false;
    std::string name = NameOfItem(*Things::RecordOf(item));
    bool isHeld = Parser::GetItemNumberInGroupInvAndChests(Things::RecordOf(item)->identifiedName) > before;
    if (isAny) {
        const std::string kind = ingredient.substr(0, ingredient.find_first_of("/*")), word = LocalizationHelper::GetItemInfo(kind, "ItemInfo_Main");
        name = LocalizationHelper::GetLocalizedStringOrFallback("ItemInfo_Main", "ItemInfo_AnyItemTypeFormat", "Any {0}", {word});
        // Anything of the kind will do, except what somebody is wearing.
        isHeld = std::ranges::any_of(Belongings::All(), [&](const Belongings::Belonging& held) { return !held.isWorn && NameOf(held.item->m_ItemType) == kind; });
    }
    AddLine(isHeld ? name : "<color=#9a9080>" + name + "  (" + Say("missing") + ")</color>", Things::PictureOf(*item));
    return isHeld;
}

void RecipePage::PutIntoKettle() {
    Variables().AddPotionIngredientsToCraftTable();
    Close();
}

void RecipePage::Close() {
    if (Shown().brewing) Shown().brewWindow->ToggleRecipesWithinBrew();
    else UI().ToggleRecipes();
}
