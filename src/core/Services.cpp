#include "core/Services.h"
#include "combat/CombatCycler.h"
#include "combat/WardMasterController.h"
#include "core/GameVariables.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/KeyMapperController.h"
#include "lifecycle/Database.h"
#include "presentation/ToggleLight.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

GameVariables& Variables() { return *Tracker::ST->gameVariables; }
VariableBase& Progress() { return *Variables().myVariables; }
PartyController& Party() { return *Tracker::ST->partyController; }
PlayerController& Leader() { return *Tracker::ST->playerController; }
SceneController& Scene() { return **SceneController::sceneController; }
UIState& Shown() { return UI(); }
UIController& UI() { return *Tracker::ST->uiController; }
CombatCycler& Battle() { return *Scene().combatCycler; }
WardMasterController& Wards() { return *Tracker::ST->wardMasterController; }
KeyMapperController& Keys() { return *Tracker::ST->keyMapperController; }
SoundController& Sounds() { return *Tracker::ST->soundController; }
DayNightController& Clock() { return *Tracker::ST->dayNightController; }
Database& Saved() { return *Tracker::ST->database; }
const SkillsHolder& Catalogue() { return *Saved().defaultSkillsHolder; }
bool Camps() {
    const Handle<ToggleLight> camp = Tracker::ST->toggleLight;
    return camp && camp->camping;
}
