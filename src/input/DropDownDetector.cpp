/*
 * Prepares the list of a dropdown each time it is enabled: writes the options in the player's
 * language, hides those whose condition is not met, shortens the list to match and dresses the row
 * for the last spell. Options count from 0, but their rows begin at child 1, so option n is child
 * n + 1 throughout. Conditions are judged only at that moment.
 */
#include "input/DropDownDetector.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "magic/SpellDetails.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "text/LocalizedUIText.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(DropDownDetector);

constexpr int castAgain = 4;
// Points to a member of UIState, so the table can be constant while the dropdown itself is read
// from Shown() when needed.
struct Condition { Handle<Dropdown> UIState::*list; int option; bool (*isMet)(); };
static constexpr Condition conditions[] = {
    {&UIState::loreDropdown,   2, [] { return Progress().bookTeleportOption && !Camps() && !Scene().inCombat; }},      // travel
    {&UIState::loreDropdown,   3, [] { return !Variables().myRecipes.IsEmpty(); }},
    {&UIState::actionDropdown, 2, [] { return !Camps(); }},
    {&UIState::actionDropdown, 3, [] { return Progress().whisperEnabled && !Camps(); }},
    {&UIState::actionDropdown, castAgain, [] { return Tracker::ST->spellDetails->KnowsLastSpell(); }},
};

// The spell cast last shows its picture, pale while the caster lacks the mana.
static void ShowLastSpell(const Object& row) {
    const SpellDetails& last = *Tracker::ST->spellDetails;
    // Without a last spell there may be no caster to ask, and the condition for castAgain has
    // already hidden the row.
    if (!last.KnowsLastSpell()) return;
    const EntityStats& caster = *last.casterStats;
    // Mana equal to the cost is enough: 5 points pay for a spell of 5. The caster must also be
    // standing.
    const bool canCast = caster.Stands() && caster.manaPoints >= Parser::GetSpellCost(caster, caster.skillsHolder->mySpells, last.thisSpell->skillName, false);
    row.Get<Toggle>()->interactable = canCast;
    Image& picture = *row.Child("Item Image")->Get<Image>();
    picture.sprite = Shown().lastSpellImage;
    picture.color.a = canCast ? 1 : 0.25f;
    // Without a sprite the picture is switched off.
    picture.SetEnabled(bool(picture.sprite));
}

// Its commands are in the language of the player. The list is as long as what it offers.
void DropDownDetector::Enabled() {
    const Handle<Dropdown> menu = object.Parent() ? object.Parent()->Get<Dropdown>() : nullptr;
    // Leaves quietly when there is no dropdown above it, or the game's interface does not exist
    // yet.
    if (!menu || !Tracker::ST || !Tracker::ST->uiController) return;
    const Handle<Object> rows = object.Child(0)->Child(0);
    for (int i = 0; i < menu->options.Count(); ++i) LocalizedUIText::Write(rows->Child(i + 1)->GetInChildren<Label>()->object, menu->options[i]->text);
    for (const Condition& one : conditions) {
        // Skips conditions of other dropdowns and rows that the list does not have: option 3 is
        // child 4 and needs at least five children.
        if (Shown().*one.list != menu || one.option + 1 >= rows->ChildCount() || one.isMet()) continue;
        const Handle<Object> row = rows->Child(one.option + 1);
        row->SetActive(false);
        // The list loses the height of the row and 2 more, so a row of 20 takes off 22.
        Get<Element>()->sizeDelta.y -= row->Get<Element>()->sizeDelta.y + 2;
    }
    if (Shown().actionDropdown == menu && castAgain + 1 < rows->ChildCount()) ShowLastSpell(*rows->Child(castAgain + 1));
}
