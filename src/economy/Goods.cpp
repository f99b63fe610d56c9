/*
 * Describes, moves, splits, counts and uses up the party's things. A stack is a single object with
 * a numberInStack, so a split makes a copy and shares the number out, and a thing that went onto
 * another stack is removed. Free places are objects too, and are removed once something is put
 * there. Count and Take use the same lookup by name, so Take draws on what Count finds.
 */
#include "economy/Goods.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "presentation/SoundNames.h"
#include "rules/Belongings.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/ItemCardText.h"
#include "ui/UIState.h"

static std::string RecipeOn(const ItemBase& sheet) { return sheet.attributeList.IsEmpty() ? "" : sheet.attributeList[0]; }

bool Goods::IsKnownRecipe(const ItemBase& item) {
    return item.m_ItemType == ItemBase::ItemType::Recipe && Named::Has(Variables().myRecipes, &RecipeList::recipeName, RecipeOn(item));
}

Goods::Words Goods::Describe(const Handle<Object>& thing) {
    const Ref<ItemBase> item = Things::RecordOf(thing);
    const ItemCardText words = ItemCardText::Of(*thing, *Shown().characterStats, true);
    std::string text = words.Write();
    if (item->m_ItemType == ItemBase::ItemType::Recipe)
        text = LocalizationHelper::GetRecipeName(Named::Last(Saved().defaultRecipeHolder->potionRecipes, &RecipeList::recipeName, RecipeOn(*item)));
    text.erase(0, std::min(text.find_first_not_of('\n'), text.size()));
    // Searching again from the same spot shrinks a run of three or more line breaks to two. The
    // line above turns a text of nothing but line breaks into an empty one.
    for (std::size_t gap = 0; (gap = text.find("\n\n\n")) != text.npos;) text.erase(gap, 1);
    return {words.Name() + (item->numberInStack > 1 ? " (" + NumberText(item->numberInStack) + ")" : ""), text};
}

void Goods::Mark(ItemBase& item) {
    if (!item.canBeSold) return Sounds().Play(Cues::placesShrink, 0.5f);
    item.markedForSale = !item.markedForSale;
    Sounds().Play(Cues::isMarked);
}

void Goods::Remove(const Handle<Object>& thing) {
    thing->SetParent({});
    thing->Destroy();
}

// ---- Stacks

Handle<Object> Goods::Split(const Handle<Object>& thing, const Handle<Object>& holder, int count) {
    const Handle<Object> part = thing->Copy(holder);
    part->name = thing->name;
    part->SetActive(false);
    // The caller sees to it that count is below the number in the stack. Splitting 4 off 5, as
    // KeepOne does, leaves 1 in the caller's thing and 4 in the copy.
    Things::RecordOf(part)->numberInStack = count;
    Things::RecordOf(thing)->numberInStack -= count;
    return part;
}

static void PutIntoFreePlace(const Handle<Object>& thing) {
    UIState& shown = Shown();
    const Handle<Object> place = shown.Bags().FindBlankSlotInSharedInv(Party().inventoryHolder);
    shown.Bags().SendItemToSharedInventory(place, thing, Things::RecordOf(thing));
    Goods::Remove(place);
}

void Goods::KeepOne(const Handle<Object>& thing) {
    const int others = Things::RecordOf(thing)->numberInStack - 1;
    if (others > 0) PutIntoFreePlace(Split(thing, Shown().Bags().combatItemsHolder, others));
}

// ---- The party's bag

void Goods::Receive(const Handle<Object>& thing) {
    Party().BringBackEffects(thing);                    // it may have lain in a shop since somebody blessed it
    if (Shown().Bags().CheckForFreeStackMatch(*Things::RecordOf(thing), thing)) Remove(thing);
    else PutIntoFreePlace(thing);
}

int Goods::Count(const std::string& name) {
    int count = 0;
    for (const Handle<Object>& thing : Parser::FindItemObjInGroupInv(name)) count += Things::RecordOf(thing)->numberInStack;
    return count;
}

void Goods::Take(const std::string& name, int count) {
    for (const Handle<Object>& thing : Parser::FindItemObjInGroupInv(name)) {
        if (count < 1) return;
        // Read before Belongings::Take, which may change it. Taking 5 from stacks of 3 and 4
        // brings count to 2 and then to -2. If there is too little nothing reports it, so the
        // price has to be compared beforehand.
        const int stack = Things::RecordOf(thing)->numberInStack;
        Belongings::Take(thing, count);
        count -= stack;
    }
}
