/*
 * Keeps the party's shared inventory, formation and recipes in order, and answers what its
 * pickaxes can do. The inventory is held in parallel: inventoryItems, inventoryItemsSB and the
 * children of inventoryHolder share their indices, and inventoryItemCount in the progress follows
 * their number, so growing and shrinking must change all of them together. The formation links a
 * list of names by place with the formationIndex of the hero. Recipes are looked up in a catalogue
 * and added to the saved list, and the brewing buttons are handed on to the scene's
 * brewController.
 */
#include "core/GameVariables.h"
#include "combat/CombatController.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "economy/BrewController.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "presentation/SoundNames.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Things.h"
#include "story/AlertController.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"

static constexpr int block = 120;       // places that come and go together
static bool IsFree(const Ref<ItemBase>& item) { return Things::IsBlank(*item); }

// ---- Room in the inventory

void GameVariables::CheckInventoryMax() {
    // Counts free places from the end and stops at the fourth. With three or fewer, a whole block
    // of blank items is added, so that a place without a thing still holds an item and never a
    // null.
    PartyController& party = Party();
    int free = 0;
    for (int i = party.inventoryItems.Count() - 1; i >= 0; --i)
        if (IsFree(party.inventoryItems[i]) && ++free == 4) {
            Log::Line("More than 3");
            return;
        }
    Progress().inventoryItemCount += block;
    for (int i = 0; i < block; ++i) {
        const Handle<Object> empty = party.GenerateItem("blank_item", "Items/Blank");
        empty->SetParent(party.inventoryHolder);
        empty->SetActive(false);
        party.inventoryItems.Add(empty->Get<ItemHolder>()->itemBase);
        party.inventoryItemsSB.Add(New<StashBase>());
    }
}

void GameVariables::CheckReduceInventorySize() {
    Log::Line("CHECK FOR REDUCE SIZE");
    PartyController& party = Party();
    const int places = party.inventoryItems.Count();
    // Nothing shrinks below 241 places, so at least one block stays above the first. More than a
    // block must also be free at the end: 360 places with 130 free there become 240 with 10 free,
    // whereas 120 free would change nothing.
    if (places < 2 * block + 1) return;
    int freeAtEnd = 0;
    while (freeAtEnd < places && IsFree(party.inventoryItems[places - 1 - freeAtEnd])) ++freeAtEnd;
    if (freeAtEnd < places && freeAtEnd <= block) return;
    Log::Line("BLANK SLOTS: ", freeAtEnd);
    Progress().inventoryItemCount -= block;
    // Runs from the last place down, so that the indices still to come keep pointing at the same
    // places.
    for (int last = places - 1; last >= places - block; --last) {
        party.inventoryItemsSB.RemoveAt(last);
        party.inventoryItems.RemoveAt(last);
        party.inventoryHolder->Child(last)->Destroy();
    }
    // The last start that still fills a page. With 240 places left and an advanceBy of 40 that is
    // 200, and a view that started at 280 is moved back to it.
    const int lastPage = party.inventoryItems.Count() - Shown().Bags().advanceBy;
    party.itemStartNum = Clamp(party.itemStartNum, 0, lastPage);
    if (party.dupItemStartNum > lastPage) party.dupItemStartNum = Clamp(party.dupItemStartNum, 0, lastPage);
}

// ---- Formation

// Where it stood in the last battle, if that is free. Every fourth place, at the edge, is for those who find no other.
static int FreePlaceFor(const EntityController& hero, const List<std::string>& names) {
    // Three passes, from the best place to the worst, and -1 if all are taken. The caller must
    // have filled names to at least the number of formationPositions, since both are read by the
    // same index. The second pass leaves out indices 3, 7 and 11.
    const GameVariables& game = Variables();
    const Vec3 start = hero.combatController->combatStartPosition;
    const int places = game.formationPositions.Count();
    for (int i = 0; i < places; ++i)
        if (const Cell tile = game.formationPositions[i]; names[i].empty() && tile.x == int(start.x) && tile.y == int(start.y)) return i;
    for (int i = 0; i < places; ++i) if (names[i].empty() && (i + 1) % 4 != 0) return i;
    for (int i = 0; i < places; ++i) if (names[i].empty()) return i;
    return -1;
}

void GameVariables::PlaceCharacterInFormation(EntityController& characterToPlace) {
    List<std::string>& names = Progress().formationNames;
    if (!names) names = newList;
    while (names.Count() < 12) names.Add("");
    const std::string& hero = characterToPlace.object.name;
    int& place = characterToPlace.entityStats->heroBase->formationIndex;
    // A place that is empty or already bears the hero's name is kept, so placing someone twice
    // does no harm. Otherwise formationIndex moves along with the name, and if no place is free
    // both stay unchanged.
    if (!names[place].empty() && names[place] != hero) {
        const int other = FreePlaceFor(characterToPlace, names);
        if (other < 0) return;
        place = other;
    }
    names[place] = hero;
}

void GameVariables::RemoveCharacterFromFormation(const std::string& characterToRemove) {
    const List<std::string>& names = Progress().formationNames;
    // The hero's formationIndex is not touched, which is why someone who comes back gets the old
    // place if it is still empty.
    for (int i = 0; i < Variables().formationPositions.Count(); ++i) if (names[i] == characterToRemove) names[i].clear();
}

// ---- Recipes

void GameVariables::AddRecipe(const ItemBase& thisItem) {
    // The first entry of attributeList is the name of the recipe, so the item must have one. A
    // missing catalogue ends in the same warning as an unknown name.
    const std::string& name = thisItem.attributeList[0];
    const Handle<RecipeHolder> catalogue = Saved().defaultRecipeHolder;
    const Ref<RecipeList> recipe = catalogue ? Named::Last(catalogue->potionRecipes, &RecipeList::recipeName, name) : nullptr;
    if (recipe) CheckForRecipe(recipe);
    else Log::Warning("There is no recipe \"", name, "\" to learn from ", thisItem.prefabName, ".");
}

void GameVariables::CheckForRecipe(const Ref<RecipeList>& recipe) {
    Database& database = Saved();
    if (!database._myRecipes) database._myRecipes = newList;
    // A recipe already known ends here, before the alert and the sound, so that neither is
    // repeated.
    if (Named::Has(database._myRecipes, &RecipeList::recipeName, recipe->recipeName)) return;
    database._myRecipes.Add(recipe);
    const std::string title = LocalizationHelper::GetRecipeName(recipe);
    Log::Line(recipe->recipeName, " ", title);
    Variables().myRecipes = database._myRecipes;
    Shown().alertScroll->Get<AlertController>()->OpenAlert(
        title, 0, false, LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Recipe_Learned", "Recipe Learned!"), true, true, false, {}, true);
    Sounds().Play(Cues::somethingIsFound);
}

void GameVariables::ActivateBrewController() { SceneController::sceneController->brewController->CheckBrewMenu(); }
void GameVariables::EmptyBrewery() { SceneController::sceneController->brewController->EmptyBrewery(); }
void GameVariables::TakePotion() { SceneController::sceneController->brewController->TakePotion(); }
void GameVariables::AddPotionIngredientsToCraftTable() { SceneController::sceneController->brewController->AddPotionIngredientsToCraftTable(); }

// ---- Pickaxes and gems

// Good ones have names of their own: the template tells what they are.
static List<Ref<ItemBase>> Pickaxes() {
    const List<Ref<ItemBase>> pickaxes(newList);
    for (const Belongings::Belonging& held : Belongings::All()) if (held.item->prefabName.starts_with("pickaxe_")) pickaxes.Add(held.item);
    return pickaxes;
}

bool GameVariables::CheckForPickAxe() { return !Pickaxes().IsEmpty(); }

Ref<ItemBase> GameVariables::CheckForPickAxeMaterial(const std::string& materialReq, bool forGems) {
    static constexpr std::string_view metals[] = {"None", "Iron", "Silver", "Corundum"};       // each cuts what the ones before it cut
    Log::Line("Required: ", materialReq);
    const List<Ref<ItemBase>> pickaxes = Pickaxes();

    if (!materialReq.empty()) {
        // The place in the list is the hardness. For "Silver" the search covers Silver and
        // Corundum, so an iron pickaxe is refused. A name that is not in the list starts the
        // search at "None", and then a pickaxe of any listed metal will do. The first that fits is
        // returned, not the hardest.
        const auto* const required = std::ranges::find(metals, materialReq);
        const auto* const weakest = required == std::end(metals) ? std::begin(metals) : required;
        for (const Ref<ItemBase>& pickaxe : pickaxes) if (std::find(weakest, std::end(metals), NameOf(pickaxe->m_MaterialType)) != std::end(metals)) return pickaxe;
        return nullptr;
    }

    // Stays null unless forGems is set and some pickaxe has a first modifier with modFindGems
    // above 0. Later modifiers are not looked at, and of equal pickaxes the earlier one wins.
    Ref<ItemBase> best;
    float most = 0;
    if (forGems)
        for (const Ref<ItemBase>& pickaxe : pickaxes)
            if (!pickaxe->itemAttributeModifiers.IsEmpty() && pickaxe->itemAttributeModifiers[0]->modFindGems > most) {
                most = pickaxe->itemAttributeModifiers[0]->modFindGems;
                best = pickaxe;
            }
    return best;
}

std::string GameVariables::RollForGem(float findGemValue) {
    int roll = Random::Whole(0, 500);
    Log::Line("gemRoll: ", roll);
    Log::Line("findGemValue: ", findGemValue);
    // The bonus is rounded, with halves going to the even number, but what members add is cut off:
    // a roll of 470 with a bonus of 2.5 and one member at 8.9 makes 470 + 2 + 8 = 480, which is
    // just enough.
    roll += int(HalfEven(findGemValue));
    for (const Handle<EntityStats>& member : Party().allCharacterStats) roll += int(member->findGems);
    if (roll < 480) return "";

    // Each row reaches from the limit before it up to its own, so 14 is an emerald and 0 to 8 are
    // amethysts. From 24 to 28 there is no gem even after a good roll. The limits must rise, and
    // the draw must stay below the last one.
    static constexpr struct { int below; const char* gem; } gems[] = {{9, "amethyst_1-1"}, {15, "emerald_1-1"}, {20, "sapphire_1-1"}, {24, "ruby_1-1"}, {29, ""}, {30, "diamond_1-1"}};
    const int kind = Random::Whole(0, 30);
    return std::ranges::find_if(gems, [&](const auto& gem) { return kind < gem.below; })->gem;
}

