/*
 * Fills the board of the party's deeds, and opens and closes it. A table pairs each line's name
 * with a function that fetches its number, and UpdateStats writes them all, with the two
 * durations, before the board is shown. Opening takes clicks, buttons and joystick away from the
 * world; closing gives them back, so the two must stay mirror images.
 */
#include "lifecycle/StatTrackerController.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "platform/Label.h"
#include "platform/Object.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(StatTrackerController, CloseMessageBoard);

// Fetched anew on each call, so the lines follow whatever tracker Progress holds at that moment.
// There must be one.
static const StatTracker& Counted() { return *Progress().statTracker; }

struct Line { const char* name; int (*count)(); };
static constexpr Line lines[] = {
    {"battlesFought",         [] { return Counted().battlesFought; }},
    {"totalMonstersDefeated", [] { return Counted().totalMonstersDefeated; }},
    {"damageDealt",           [] { return Counted().damageDealt; }},
    {"damageTaken",           [] { return Counted().damageTaken; }},
    {"resuscitations",        [] { return Counted().resuscitations; }},
    {"creaturesSummoned",     [] { return Counted().creaturesSummoned; }},
    {"tilesTraversed",        [] { return int(Counted().tilesTraversed); }},
    {"secretsFound",          [] { return Saved().CountSecretsFound(); }},
    {"peopleTalkedTo",        [] { return Counted().peopleTalkedTo.Count(); }},
    {"uniqueConversations",   [] { return Counted().uniqueConversations; }},
    {"wordsknown",            [] { return Saved().CountKnownWords(); }},
    {"ingredientsPicked",     [] { return Counted().ingredientsPicked; }},
    {"oreMined",              [] { return Counted().oreMined; }},
    {"gemsMined",             [] { return Counted().gemsMined; }},
};

static std::string Duration(double seconds) {
    const auto whole = (long long)(seconds);
    // 90061 seconds become 1 day, 1 hour, 1 minute and 1 second; fractions are cut off.
    return LocalizationHelper::GetLocalizedTime("Stats_TimePlayed", int(whole / 86400), int(whole / 3600 % 24), int(whole / 60 % 60), int(whole % 60));
}

void StatTrackerController::UpdateStats() const {
    // Each name must be that of a child of theBoard, which in turn has a child called Value with a
    // Label: nothing on this path is checked.
    const auto write = [this](const char* line, const std::string& text) { theBoard->Child(line)->Child("Value")->Get<Label>()->text = text; };
    for (const Line& line : lines) write(line.name, std::to_string(line.count()));
    const DayNightController& clock = Clock();
    write("timePlayed", Duration(clock.playTime));
    // The clock counts days, and the accelerated part is taken off before they become seconds: 1.5
    // days left over are 129600 seconds, shown as 1 day and 12 hours.
    write("gameTimePlayed", Duration((clock.globalTime - double(Progress()._acceleratedTime)) * 86400));
}

void StatTrackerController::OpenMessageBoard() {
    UpdateStats();
    theBoard->SetActive(true);
    Scene().disableUIClicking = true;
    // The hold lasts until CloseMessageBoard resets hands_.
    hands_ = Scene().disableAllClicking.Hold();
    Shown().DisableButtons();
    Shown().ToggleJoystick(false);
    Shown().SetWorldSpeed();
    Sounds().Play(Cues::windowOpens);
}

void StatTrackerController::CloseMessageBoard() {
    theBoard->SetActive(false);
    Scene().disableUIClicking = false;
    hands_.reset();
    Leader().upClickDamper = 2;
    const List<Handle<Object>>& corner = Shown().upperLeftButtons;
    // The second button comes back only if lore is enabled, the others in any case.
    for (int i = 0; i < corner.Count(); ++i) Show(corner[i], i != 1 || Progress().loreEnabled);
    Shown().SetButtonLineup(true);
    Shown().ToggleJoystick(Progress().joystickUse);
    Shown().SetWorldSpeed();
    Sounds().Play(Cues::windowCloses);
}
