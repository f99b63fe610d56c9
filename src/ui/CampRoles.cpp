/*
 * Gives the three duties of the camp to heroes and takes them back. A duty is recorded in three
 * places, the hero in UIState, his place in the progress and a flag in his EntityState, and Leave
 * and SetPlayerRole change them together. GeneratePlayerButtons sets portraits beside the pressed
 * duty and remembers it in open_; SetPlayerRole then reads from the pressed portrait who is meant.
 * Nothing is handed out or given up here while time advances.
 */
#include "ui/CampRoles.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/Navigation.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/NumberText.h"
#include "presentation/SoundNames.h"
#include "presentation/TimeController.h"
#include "rules/EntityStats.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

DESCRIBE(CampRoles, GeneratePlayerButtons, SetPlayerRole);

namespace {

struct Duty {
    std::string_view name, bearer;
    Handle<Object> UIState::*hero;
    int VariableBase::*place;                       // of the hero in the party
    bool EntityState::*flag;
};
// Also the order of buttons and faces, which are read with the index of the row.
constexpr Duty duties[] = {
    {"Aid",   "Tender",      &UIState::firstAider,  &VariableBase::firstAidIndex, &EntityState::tending},
    {"Watch", "Watcher",     &UIState::keepWatcher, &VariableBase::watchIndex,    &EntityState::watching},
    {"Music", "MusicPlayer", &UIState::musicPlayer, &VariableBase::musicIndex,    &EntityState::playingMusic},
};
constexpr int nobody = 9999;

bool IsTimeFlying() {
    const Handle<TimeController> clock = Tracker::ST->timeController;
    return clock && clock->timeAdvancing;
}

void Leave(const Duty& duty) {
    // A reference to the slot itself. Music and flag need the hero, so the slot is emptied only
    // after them; for a vacant duty just nobody is written again.
    Handle<Object>& hero = Shown().*duty.hero;
    if (hero && hero == Shown().musicPlayer && Tracker::ST->timeController) Tracker::ST->timeController->PlayMusicCharacter(hero, false);
    if (const Handle<EntityController> body = hero ? hero->Get<EntityController>() : nullptr) (*body->entityState).*duty.flag = false;
    hero = {};
    Progress().*duty.place = nobody;
}

} // namespace

void CampRoles::RemoveCampActor(std::string_view whichRoleToRemove) {
    if (IsTimeFlying()) return;
    for (const Duty& duty : duties) if (duty.bearer == whichRoleToRemove) Leave(duty);
}

// ---- The heroes beside a duty

void CampRoles::GeneratePlayerButtons(const std::string& duty) {
    UIState& shown = Shown();
    if (IsTimeFlying() || shown.talking) return;    // they would stand under the book
    // open_ takes the new duty while the old one is compared. "Watch" after "Watch" closes the
    // row, "Aid" after "Watch" replaces it. The children are counted before they are cleared: if
    // the portraits have already gone, the same duty opens again.
    const bool closes = std::exchange(open_, duty) == duty && shown.playerButtonHolder->ChildCount() > 0;
    shown.ClearPlayerButtons();
    if (closes) return open_.clear();
    const auto row = std::ranges::find(duties, std::string_view(duty), &Duty::name);
    if (row == std::end(duties)) return;
    const PartyController& party = Party();
    Vec3 place = buttons[int(row - std::begin(duties))]->Position();
    const float step = Element::Of(*playerButton)->Width() * 1.08f * shown.canvasScale;
    // With a step of 108 the first portrait stands 54 + 108 = 162 left of the duty's button, the
    // next one 270.
    place.x -= step / 2;                            // beside the panel
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        const EntityController& body = *party.allCharacterControllers[i];
        // Skipped before the step, so whoever cannot stand leaves no gap. The name of a portrait
        // therefore holds the place in the party, not that in the row.
        if (!party.allCharacterStats[i]->Stands()) continue;
        place.x -= step;
        const Handle<Object> button = playerButton->Copy(place, shown.playerButtonHolder), face = button->Child(0);
        const float size = party.allCharacterStats[i]->iconSize;
        button->SetLocalScale({1, 1, 1});
        face->name = NumberText(i) + "/" + duty;
        face->SetLocalScale({size, size, 1});
        if (!body.mySprites.IsEmpty()) face->Get<Image>()->sprite = body.mySprites[0];
        button->SetActive(true);
    }
    if (shown.playerButtonHolder->ChildCount() > 0) Navigation::GoOnAt(shown.playerButtonHolder->Child(0));
}

void CampRoles::SetPlayerRole() {
    const Handle<Object> button = Interface::Selected();
    // The number before the slash, so "2/Watch" gives 2. If something else is selected that has no
    // such number, nothing happens.
    const std::optional<int> place = button && button->ChildCount() > 0 ? ReadWhole(button->Child(0)->name.substr(0, button->Child(0)->name.find('/'))) : std::nullopt;
    if (!place || *place >= Party().partyMembers.Count() || IsTimeFlying()) return;
    const Handle<Object> hero = Party().partyMembers[*place];
    for (const Duty& duty : duties) {
        // Must be read before Leave, which empties the slot. The wanted duty loses its bearer, and
        // the hero loses whichever other duty he had: a watcher who takes the music leaves the
        // watch vacant. If he already bears the wanted duty, he only lets it go.
        const bool isWanted = duty.name == open_, isBearer = Shown().*duty.hero == hero;
        if (isWanted || isBearer) Leave(duty);
        if (!isWanted || isBearer) continue;
        Shown().*duty.hero = hero;
        Progress().*duty.place = *place;
        (*hero->Get<EntityController>()->entityState).*duty.flag = true;
        if (Tracker::ST->timeController) Tracker::ST->timeController->PlayMusicCharacter(hero, duty.hero == &UIState::musicPlayer);
    }
    Shown().ClearPlayerButtons();
    open_.clear();
    Sounds().Play(Cues::pageIsTurned, 0.25f);
}

// ---- Who has them

void CampRoles::Update() {
    for (int i = 0; i < std::min(faces.Count(), int(std::size(duties))); ++i) {
        const Handle<Object>& hero = Shown().*duties[i].hero;
        const Handle<EntityController> body = hero ? hero->Get<EntityController>() : nullptr;
        // Without a body or a sprite the face is hidden, so no former bearer is left to be seen.
        const bool isKnown = body && !body->mySprites.IsEmpty();
        faces[i]->object.SetActive(isKnown);
        if (isKnown) faces[i]->sprite = body->mySprites[0];
    }
}

void CampRoles::Disabled() {
    // Otherwise the first press after coming back could be compared with a duty from before. The
    // tracker may already be gone at this point, hence the tests below.
    open_.clear();
    if (Tracker::ST && Tracker::ST->uiController) Shown().ClearPlayerButtons();
}
