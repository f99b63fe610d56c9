/*
 * Carries out what is chosen in the search dropdown: the first six choices turn the party's
 * attention to one kind of thing, and any choice but the resting one also searches the
 * surroundings. FocusOn raises one weight of the party and leaves the others at zero. Search
 * repeats the leader's spot checks and says so if they brought nothing. SearchOption decides
 * whether either may happen now.
 */
#include "ui/SearchMenu.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "presentation/SoundNames.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(SearchMenu, SearchOption);

namespace {
// Points to a weight of the party, so that one table serves both setting and clearing. Its rows
// stand in the order of the dropdown: choice 1 is spotIngredients.
struct Focus { float PartyController::*weight; const char* english; };
constexpr Focus allFocuses[] = {
    {&PartyController::spotOre,      "Focusing on Ore"},     {&PartyController::spotIngredients, "Focusing on Ingredients"}, {&PartyController::spotMonsters, "Focusing on Monsters"},
    {&PartyController::spotSecrets,  "Focusing on Secrets"}, {&PartyController::spotItems,       "Focusing on Items"},       {&PartyController::spotTraps,    "Focusing on Traps"},
};
// The value after the six focuses, 0 to 5. A row added to the table would need this moved on, or
// it could never be chosen.
constexpr int searchAtRest = 6;
}

void SearchMenu::Forget() { for (const Focus& focus : allFocuses) Party().*focus.weight = 0; }

static void FocusOn(const Focus& chosen) {
    const Tracker& all = **Tracker::ST;
    // Clears the other weights first, so that a new focus replaces the old one.
    SearchMenu::Forget();
    Party().*chosen.weight = 10;
    const float below = -Shown().canvasScale * all.settingsController->dpiValue;
    Shown().Run(PopUp{.text = LocalizationHelper::GetPopUp(chosen.english, "PopUps_Main"), .over = all.player,
        .offset = {0, below}, .size = 2, .scale = 0.75f, .color = {1, 235 / 255.f, 4 / 255.f, 1}, .isAboveMenus = false,
        .kind = PopUp::News}.Rise());
    all.soundController->Play(Cues::searchBegins, 0.5f);
}

// Secrets, containers and creatures in view that the party knows of.
static int CountKnown() {
    int known = 0;
    for (const Handle<SecretController>& it : Scene().nearbySecretController) known += it && it->thisSecret->found;
    for (const Handle<StashController>& it : Scene().nearbyStashController) known += it && it->stashBase->found;
    for (const Handle<EntityController>& it : Scene().nearbyEntityController) known += it && !it->entityState->unnoticed && !it->entityState->hidden;
    return known;
}

// What was overlooked may be found now.
static void Search() {
    PlayerController& leader = Leader();
    // Holds back the search alone: FocusOn has run by now, so the focus changes even during the
    // wait.
    if (leader.manualSearchTicker > 0) return Log::Line("Too soon to search again");
    for (const Handle<SecretController>& secret : Scene().nearbySecretController) if (secret) secret->thisSecret->attempted = false;
    Log::Line("Searching");
    // Taken before the checks, to compare with afterwards: 4 and then 5 means something was found,
    // 4 and again 4 brings the message.
    const int known = CountKnown();
    leader.SecretsSpotCheck();
    leader.EnemySpotCheck();
    leader.StashSpotCheck();
    leader.manualSearchTicker = 15;
    if (CountKnown() > known) return;
    leader.Run(PopUp{.text = LocalizationHelper::GetPopUp("Nothing new here", "PopUps_Main"), .over = leader.object, .size = 2, .scale = 0.75f,
        .delay = 1, .isAboveMenus = false, .kind = PopUp::News}.Rise());
}

void SearchMenu::SearchOption() {
    const Handle<ScrollController> speech = Shown().scrollController;
    if (Scene().cutsceneWithCombat || (speech && speech->object.IsActiveInScene())) return;
    Dropdown& menu = *Shown().searchDropdown;
    const int choice = menu.value;
    // This also ends a further call, should setting the menu back below bring one about.
    if (choice == searchAtRest) return;                         // only back where it rests
    // In a dialogue or at an open stash the choice is dropped, but the menu still goes back to
    // rest.
    if (!Scene().dialogueOpen && !Shown().stashIsOpen) {
        if (choice < int(std::size(allFocuses))) FocusOn(allFocuses[choice]);
        Search();
    }
    menu.SetValue(searchAtRest);
}
