/*
 * Keeps in Progress which keystones are awake and shows it in the scene. Wake sets a flag, Tell
 * announces the count once the talk is over and tests the quests, and KeystoneController's objects
 * follow the flags.
 */
#include "world/KeystoneController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "story/Quests.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

DESCRIBE(KeystoneController);

// ---- The nine

static const List<bool>& Awake() {
    // A missing list is made and a short one lengthened, so callers can index up to
    // Keystones::count even in a new game.
    List<bool>& awake = Progress().keyStones;
    if (!awake) awake = newList;
    if (awake.Count() < Keystones::count) awake.Resize(Keystones::count);
    return awake;
}

void Keystones::Wake(int number) {
    const List<bool>& awake = Awake();
    if (number >= 0 && number < awake.Count()) awake[number] = true;
}

bool Keystones::IsAwake(int number) { return number >= 0 && number < count && Awake()[number]; }

int Keystones::AwakeNow() {
    int sum = 0;
    for (const bool isAwake : Awake()) sum += isAwake;
    return sum;
}

static Routine TellAfterTalk() {
    const Ref<VariableBase> game = Variables().myVariables;
    while (Shown().IsTelling()) co_await NextFrame;
    if (Variables().myVariables != game) co_return;         // another game has been loaded
    const std::string news = LocalizationHelper::GetPopUpMessage("LampsBurning", "{0} of 9 lamps {0:burns|burn}", {std::to_string(Keystones::AwakeNow())});
    Variables().ShowOverTopText(news, {1, 0.8f, 0.35f, 1}, 3);
}

void Keystones::Tell() {
    Variables().Run(TellAfterTalk());
    Quests::TestGoals();
}

// ---- What shows them

void KeystoneController::Start() {
    for (int i = 0; i < keyStones.Count(); ++i) {
        // Things in either toggle list are left to Update.
        if (onToggle.Contains(keyStones[i]) || offToggle.Contains(keyStones[i])) continue;
        Show(keyStones[i], i < Awake().Count() && Awake()[i]);
    }
}

void KeystoneController::Update() {
    // Both lists switch only when no flag is false. Awake returns at least count entries, so an
    // empty list cannot pass for complete.
    if (Awake().Contains(false)) return;
    for (const Handle<Object>& thing : onToggle) Show(thing, true);
    for (const Handle<Object>& thing : offToggle) Show(thing, false);
}
