#include "world/KeystoneController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"

DESCRIBE(KeystoneController);

static const List<bool>& Awake() { return Tracker::ST->gameVariables->myVariables->keyStones; }

void KeystoneController::Start() {
    for (int i = 0; i < keyStones.Count(); ++i) {
        if (onToggle.Contains(keyStones[i]) || offToggle.Contains(keyStones[i])) continue;
        Show(keyStones[i], Awake() && i < Awake().Count() && Awake()[i]);
    }
}

void KeystoneController::Update() {
    if (!Awake() || Awake().Count() < 9 || Awake().Contains(false)) return;
    for (const Handle<Object>& thing : onToggle) Show(thing, true);
    for (const Handle<Object>& thing : offToggle) Show(thing, false);
}
