#pragma once
#include "platform/Component.h"
#include <array>

class ItemBase;
class RecipeList;
class Sprite;

// A kettle. Three ingredients lie on its table, in the order in which recipes name them; a potion waits in it until it is taken. What
// lies there still belongs to the party's bag and is only used up by brewing: whoever walks away loses nothing.
class BrewController : public Component {
    DESCRIBED(BrewController)
    FIELD(List<Ref<RecipeList>>, availableRecipes, newList);        // also those that the party has yet to find out
    FIELD(float, rangeToReach, 5);

    struct Place {
        Handle<Object> thing;
        int count = 0;
        bool operator==(const Place&) const = default;
    };
    std::array<Place, 3> table;

    void Start() override;
    void OnMouseDown() override;
    void OpenBrewing();

    int FreeOf(const Handle<Object>& thing) const;                  // of a stack, how many do not lie on the table
    bool Lay(const Handle<Object>& thing);                          // one of it onto the next free place; false: there is none
    void EmptyBrewery();
    void AddPotionIngredientsToCraftTable();                        // of the recipe that is being read; one more of each if they lie there already

    bool MayBrew() const;
    enum class Outcome { Potion, Nothing, Full };                   // the last: another potion has to be taken first
    Outcome Boil();                                                 // what lies on the table; what fits no recipe is lost
    void CheckBrewMenu() { if (MayBrew()) Boil(); }
    Handle<Object> Potion() const { return potion_; }
    void TakePotion();

    // Nobody asks for these.
    FIELD(Ref<Sprite>, mySprite);

private:
    bool Fits(const RecipeList& recipe) const;
    void ReduceItemCounts();
    Outcome BrewPotion(const Ref<RecipeList>& recipe);
    Handle<Object> FindIngredient(const std::string& text, const std::vector<Handle<Object>>& taken) const;
    Handle<Object> potion_;
};
