/*
 * Runs one kettle: things are laid on its table, boiled against the recipes, and the potion waits
 * inside until it is taken. The table only notes handles and counts of stacks in the party's bag;
 * ReduceItemCounts is the one step that uses them up. MayBrew has to hold before Boil, because
 * Fits reads the record of every place and expects none to be empty. A potion already waiting
 * decides whether a new brew is added to it, replaces it or has to wait.
 */
#include "economy/BrewController.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/ParserInventory.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "economy/BrewWindow.h"
#include "economy/Crafting.h"
#include "economy/Goods.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "exploration/PlayerController.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(BrewController, OpenBrewing, EmptyBrewery, AddPotionIngredientsToCraftTable, CheckBrewMenu, TakePotion);


// "Herb/Sage" gives "Herb"; a text without a slash comes back whole.
static std::string FolderOf(const std::string& ingredient) { return ingredient.substr(0, ingredient.find('/')); }
static bool IsAnyOfAKind(const std::string& ingredient) { return ingredient.find('*') != ingredient.npos; }

void BrewController::Start() {
    Scene().brewController = *this;
    if (const Handle<RecipeHolder> catalogue = Saved().defaultRecipeHolder) availableRecipes = catalogue->potionRecipes;
}

void BrewController::OnMouseDown() {
    const UIState& shown = Shown();
    if (shown.stashIsOpen || shown.aMenuIsOpen() || !Scene().TakesClicks()) return;
    OpenBrewing();
}

void BrewController::OpenBrewing() {
    Leader().CheckFlip(object.Position().x, Leader().object.Position().x, false);
    Shown().brewWindow->BrewToggle(*this);
}

// ---- The table

int BrewController::FreeOf(const Handle<Object>& thing) const {
    // A stack of 5 that lies in two places with counts 2 and 1 has 2 left.
    int free = Things::RecordOf(thing)->numberInStack;
    for (const Place& place : table) if (place.thing == thing) free -= place.count;
    return free;
}

bool BrewController::Lay(const Handle<Object>& thing) {
    if (FreeOf(thing) < 1) return false;
    // Only an empty place is filled and no count is raised here, so one stack may take several
    // places, each with a count of 1.
    for (Place& place : table) {
        if (place.thing) continue;
        place = {thing, 1};
        return true;
    }
    return false;
}

void BrewController::EmptyBrewery() { table = {}; }

// A stack serves as many places as it has things.
Handle<Object> BrewController::FindIngredient(const std::string& text, const std::vector<Handle<Object>>& taken) const {
    // The list names a stack once for each use already planned, so a stack of 2 is refused when it
    // stands there twice.
    const auto isFree = [&](const Handle<Object>& thing) { return Things::RecordOf(thing)->numberInStack > std::ranges::count(taken, thing); };
    if (IsAnyOfAKind(text)) {
        // A starred ingredient takes the first thing of its kind in the bag, but passes over what
        // is worn, unique or may not be discarded, as MayBrew would refuse the last two.
        for (const auto& [thing, item, satchel, isWorn] : Belongings::All())
            if (!isWorn && NameOf(item->m_ItemType) == FolderOf(text) && item->canBeDiscarded && !item->unique && isFree(thing)) return thing;
        return {};
    }
    // The template only supplies the identified name by which the bag is then searched.
    const Handle<Object> model = Content::Template("Prefabs/Items/" + text);
    if (!model) return {};
    for (const Handle<Object>& thing : Parser::FindItemObjInGroupInv(Things::RecordOf(model)->identifiedName)) if (isFree(thing)) return thing;
    return {};
}

void BrewController::AddPotionIngredientsToCraftTable() {
    const List<Ref<RecipeList>>& known = Variables().myRecipes;
    const int recipe = Shown().recipeNum;
    if (recipe < 0 || recipe >= known.Count()) return;
    const auto lies = [&](const std::array<Handle<Object>, 3>& things) {
        for (std::size_t i = 0; i < table.size(); ++i) if (table.at(i).thing != things.at(i)) return false;
        return true;
    };
    // Finds all three ingredients or none. With the table counted in, everything lying there is
    // marked as taken first, so only a further set is found; an empty place has count 0 and adds
    // nothing.
    const auto find = [&](bool withTable) {
        std::vector<Handle<Object>> taken;
        if (withTable) for (const Place& place : table) taken.insert(taken.end(), std::size_t(place.count), place.thing);
        std::array<Handle<Object>, 3> found;
        for (std::size_t i = 0; i < found.size(); ++i) {
            found.at(i) = FindIngredient(known[recipe]->Ingredients().at(i), taken);
            // Three empty handles, so callers need to test only the first.
            if (!found.at(i)) return std::array<Handle<Object>, 3>();
            taken.push_back(found.at(i));
        }
        return found;
    };
    // Counts go up only if the same stacks can supply another full set. With A, B, B on the table,
    // one of each, A must hold at least 2 and B at least 4.
    if (const auto more = find(true); more[0] && lies(more)) {
        for (Place& place : table) ++place.count;
        return;
    }
    const auto found = find(false);
    // If the same stacks lie there already but cannot give another set, the table stays as it is;
    // otherwise counts raised to 3 would fall back to 1.
    if (!found[0] || lies(found)) return;
    for (std::size_t i = 0; i < table.size(); ++i) table.at(i) = {found.at(i), 1};
}

// ---- The fire

bool BrewController::MayBrew() const {
    return std::ranges::all_of(table, [](const Place& place) {
        // The handle is tested first, so that an empty place ends the check before its record is
        // read.
        return place.thing && Things::RecordOf(place.thing)->canBeDiscarded && !Things::RecordOf(place.thing)->unique; });
}

bool BrewController::Fits(const RecipeList& recipe) const {
    const std::array<std::string, 3> ingredients = recipe.Ingredients();
    for (std::size_t i = 0; i < table.size(); ++i) {
        const std::string& wanted = ingredients.at(i);
        const ItemBase& item = *Things::RecordOf(table.at(i).thing);
        // Compares "Sage" of "Herb/Sage" with the prefab name; without a slash, npos + 1 wraps to
        // 0 and the whole text is compared. Place 0 is held against ingredient 0 and so on, so the
        // order matters.
        const bool isIt = wanted.substr(wanted.find('/') + 1) == item.prefabName;
        if (!isIt && !(IsAnyOfAKind(wanted) && NameOf(item.m_ItemType) == FolderOf(wanted))) return false;
    }
    return true;
}

void BrewController::ReduceItemCounts() {
    for (Place& place : table) {
        // Copied first, because clearing the place would lose the handle that Take still needs.
        const Handle<Object> thing = place.thing;
        if (--place.count < 1) place = {};
        Belongings::Take(thing, 1);
    }
}

BrewController::Outcome BrewController::Boil() {
    Outcome outcome = Outcome::Nothing;
    for (const Ref<RecipeList>& recipe : availableRecipes) {
        if (!Fits(*recipe)) continue;
        // The first fitting recipe decides. The same potion may be added to the one waiting; a
        // different one ends the search as Full, and the ingredients stay on the table.
        if (!potion_ || potion_->name == recipe->craftResult) return BrewPotion(recipe);
        outcome = Outcome::Full;
        break;
    }
    if (outcome == Outcome::Nothing) ReduceItemCounts();
    Sounds().Play(Cues::windowCloses);
    return outcome;
}

BrewController::Outcome BrewController::BrewPotion(const Ref<RecipeList>& recipe) {
    const Handle<Object> model = Content::Template("Prefabs/Items/" + recipe->category + "/" + recipe->craftResult);
    if (!model) {
        Log::Warning("The recipe \"", recipe->recipeName, "\" makes nothing that there is.");
        return Outcome::Nothing;
    }
    const EntityStats& brewer = *Shown().characterStats;
    const int skill = Clamp(int(HalfEven(Parser::GetSkillLvl(brewer, brewer.skillsHolder->mySkills, "Brew"))), 1, 99);
    // Comes after the template check, so a recipe whose result does not exist costs no
    // ingredients.
    ReduceItemCounts();
    // Whole-number division: at skill 42 a waiting potion gains 8, while a fresh one starts with
    // 10. Below 5 it is still 1.
    int made = std::max(skill / 5, 1);
    // A stack that would grow past stackMax is handed over first. That empties potion_, so the
    // next step starts a fresh one with the larger amount.
    if (potion_ && Things::RecordOf(potion_)->numberInStack + made > Things::RecordOf(potion_)->stackMax) TakePotion();
    if (!potion_) {
        potion_ = model->Copy(object);
        potion_->name = recipe->craftResult;
        potion_->SetActive(false);
        // The copy starts at zero because the amount is added below for fresh and waiting potions
        // alike.
        Things::RecordOf(potion_)->numberInStack = 0;
        made = std::max(skill / 4, 1);
    }
    Things::RecordOf(potion_)->numberInStack += made;
    SoundController& sounds = Sounds();
    sounds.Play(Cues::drinks);

    Variables().CheckForRecipe(recipe);
    Crafting::Practise(Things::RecordOf(potion_)->itemTier);
    Named::Last(Variables().myRecipes, &RecipeList::recipeName, recipe->recipeName)->hasMade = true;
    Tracker::ST->achievementController->TestAchivement("ACH_BREW_EVERY_POTION");
    return Outcome::Potion;
}

void BrewController::TakePotion() {
    if (!potion_) return;
    // The kettle is emptied before the potion is handed on, so anything that looks at it during
    // Receive finds it free.
    const Handle<Object> potion = std::exchange(potion_, {});
    const ItemBase& item = *Things::RecordOf(potion);
    SoundController& sounds = Sounds();
    sounds.Play(sounds.treasureSounds, int(item.m_MaterialType));
    Goods::Receive(potion);
}
