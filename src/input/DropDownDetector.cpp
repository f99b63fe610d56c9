#include "input/DropDownDetector.h"
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "magic/SpellDetails.h"
#include "platform/Element.h"
#include "platform/Widgets.h"
#include "presentation/ToggleLight.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(DropDownDetector);

static bool Camps() { return Tracker::ST->toggleLight->camping; }
static bool HasShovel() { return Parser::FindItemInGroupInv("Shovel", 1) || Parser::FindItemInAllCharInv("Shovel"); }

struct Condition { Handle<Dropdown> UIController::*list; int option; bool (*isMet)(); };
static constexpr Condition conditions[] = {
    {&UIController::loreDropdown,   2, [] { return Progress().bookTeleportOption && !Camps() && !Scene().inCombat; }},      // travel
    {&UIController::loreDropdown,   3, [] { return !Variables().myRecipes.IsEmpty(); }},
    {&UIController::actionDropdown, 2, [] { return HasShovel() && !Camps(); }},
    {&UIController::actionDropdown, 3, [] { return Progress().whisperEnabled && !Camps(); }},
    {&UIController::actionDropdown, 4, [] { return Tracker::ST->spellDetails->thisSpell && Tracker::ST->spellDetails->casterStats; }},
};

// The list is as long as what it offers.
void DropDownDetector::Enabled() {
    const Handle<Dropdown> menu = object.Parent() ? object.Parent()->Get<Dropdown>() : nullptr;
    if (!menu || !Tracker::ST || !Tracker::ST->uiController) return;
    const Handle<Object> rows = object.Child(0)->Child(0);
    for (const Condition& one : conditions) {
        if (Shown().*one.list != menu || one.option + 1 >= rows->ChildCount() || one.isMet()) continue;
        const Handle<Object> row = rows->Child(one.option + 1);
        row->SetActive(false);
        Get<Element>()->sizeDelta.y -= row->Get<Element>()->sizeDelta.y + 2;
    }
}
