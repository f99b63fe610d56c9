/*
 * Shows the line-up as a grid of pictures and lets two places be exchanged. Progress holds one
 * name per place, empty where nobody stands, and is the source for the grid; the formationIndex of
 * each saved hero is derived from it. Presses and carried pictures both end in Exchange, which
 * changes the names, updates the heroes and draws the grid again.
 */
#include "ui/Formation.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

DESCRIBE(Formation, Choose, FormationBackButton);

void Formation::Enabled() {
    first_ = -1;
    Show(highlight, false);
    // The page can be enabled before the game's variables exist; the grid is then left unfilled.
    if (Tracker::ST && Tracker::ST->gameVariables && Variables().myVariables) FillFormationSlots();
}

void Formation::FillFormationSlots() const {
    const List<std::string>& names = Progress().formationNames;
    const PartyController& party = Party();
    for (int i = 0; i < pictures.Count(); ++i) {
        Image& cell = *pictures[i];
        const int hero = i < names.Count() && !names[i].empty() ? Parser::GetHeroIndex(names[i]) : -1;
        // Each cell is reset first, or a place that has become empty would keep the picture, tint
        // and size of the hero who left it.
        cell.color = {1, 1, 1, 1};
        cell.object.SetLocalScale({1, 1, 1});
        cell.sprite = Shown().Bags().blankSlot;
        if (hero < 0 || hero >= party.partyMembers.Count()) continue;
        const EntityController& body = *party.allCharacterControllers[hero];
        const bool isStone = body.entityState->petrified;
        if (const int face = isStone ? 239 : 0; face < body.mySprites.Count()) cell.sprite = body.mySprites[face];
        // Red for the fallen goes before green for the poisoned, and a petrified hero is not
        // tinted green.
        if (party.allCharacterStats[hero]->totalHitPoints <= 0) cell.color = {1, 0, 0, 1};
        else if (!isStone && party.allCharacterCC[hero]->poisoned) cell.color = {0, 1, 0, 1};
        const float size = party.allCharacterStats[hero]->iconSize;
        cell.object.SetLocalScale({size, size, 1});
    }
}

bool Formation::MayDrag(int place) const { return place < Progress().formationNames.Count() && !Progress().formationNames[place].empty(); }

void Formation::Exchange(int from, int to) {
    // A reference and not a copy: the swap below has to reach the progress itself.
    const List<std::string>& names = Progress().formationNames;
    std::swap(names[from], names[to]);
    for (const Ref<HeroBase>& hero : Saved()._heroBase)
        if (const int place = names.IndexOf(hero->originalName); place >= 0) hero->formationIndex = place;
    Sounds().Play(Cues::bagOpens, 0.35f);
    FillFormationSlots();
}

void Formation::Choose() {
    const Handle<Object> frame = Interface::Selected();
    const int place = frame && frame->ChildCount() > 0 ? PlaceOf(frame->Child(0)) : -1;
    if (place < 0) return;
    // Press 3, where a hero stands: first_ becomes 3. Press 5: first_ returns to -1 and first is
    // 3, so 3 and 5 are exchanged. Pressing 3 again merely drops the choice. MayDrag is asked only
    // for the first press, so a hero can move to an empty place.
    const int first = std::exchange(first_, first_ < 0 && MayDrag(place) ? place : -1);
    Show(highlight, first_ >= 0);
    if (first_ >= 0) highlight->SetPosition(frame->Position());
    else if (first >= 0 && first != place) Exchange(first, place);
}

void Formation::PutDown(Handle<Object> place) {
    if (first_ < 0 || place->ChildCount() == 0 || PlaceOf(place->Child(0)) < 0) return;
    // Choose reads the place from the selection, so this makes the drop count as the second press.
    Interface::Select(place);
    Choose();
}

void Formation::FormationBackButton() {
    UIState& shown = Shown();
    shown.formationToggle = false;
    shown.inventoryToggle = true;
    shown.ToggleAllTabs();
    shown.Bags().ToggleShowStats();
    Leader().upClickDamper = 2;
}
