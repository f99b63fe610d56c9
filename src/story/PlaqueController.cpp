/*
 * Lets the player read signs and boards in the scene and records what the party gains from them. A
 * plaque adds itself to the scene's nearby list while it is in view. A press goes to OnMouseDown,
 * which opens the text only if IsReadable agrees; the release asks the leader to walk up, with the
 * same Reach() as the limit. Once the text is open, the topic, the talk and any mark or rune are
 * noted.
 */
#include "story/PlaqueController.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/StatTracker.h"
#include "lifecycle/StatTrackerController.h"
#include "magic/SpellDetails.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/World.h"
#include "story/AlertController.h"
#include "story/Topics.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(PlaqueController);

// What is drawn on the ground has no picture that could come into view.
void PlaqueController::Start() { if (!object.GetInChildren<SpriteRenderer>()) BecameVisible(); }
void PlaqueController::BecameVisible() { if (!Scene().nearbyPlaqueController.Contains(*this)) Scene().nearbyPlaqueController.Add(*this); }
// The scene controller may be gone already when the picture vanishes along with its scene.
void PlaqueController::BecameInvisible() { if (SceneController::sceneController) Scene().nearbyPlaqueController.Remove(*this); }

float PlaqueController::Reach() const { return viewRange + Tracker::ST->spellDetails->telekinesisRange; }
void PlaqueController::OnMouseUp() { Leader().WalkUpTo(*this, Reach()); }

// While one is read, the next may be pressed.
bool PlaqueController::IsReadable() const {
    const SceneController& scene = Scene();
    const UIState& shown = Shown();
    const bool takesNoClicks = !scene.TakesClicks() || scene.disableUIClicking;
    // An open plaque may itself be why clicks are off, so plaqueOpen lifts that one bar; the book
    // and the menus still forbid reading.
    if ((takesNoClicks && !shown.alertController->plaqueOpen) || IsOn(shown.dialogueBook)) return false;
    if (shown.screenIsCoveredByMenu || shown.aFloatingMenuIsOpen) return false;
    return Distance(Vec2(Tracker::ST->player->Position()), Vec2(object.Position())) <= Reach();
}

std::string PlaqueController::NextKey() {
    const std::string key = World::SceneName() + "_" + object.name;
    if (!multipleMessages) return key;
    // Each call moves readIndex on, so call it once for each opening: with three messages the keys
    // end in _0, _1, _2 and then _0 again.
    const int message = readIndex;
    readIndex = message + 1 < plaqueMessages.Count() ? message + 1 : 0;
    return Log::Joined(key, "_", message);
}

void PlaqueController::OnMouseDown() {
    if (!IsReadable()) return;
    // A message board that opens ends the press here, so nothing below is learned or counted for
    // it.
    if (isMessageBoard && Tracker::ST->messageBoard) return Tracker::ST->messageBoard->OpenMessageBoard();
    Tracker::ST->spellDetails->ClearSpell("Etherwalk");
    Log::Line("Opening Alert from PlaqueController");
    Variables().tutorialObject = object;
    AlertController& alert = *Shown().alertController;
    alert.OpenAlert(LocalizationHelper::GetPlaques(NextKey(), "Plaque_Main"), 0, false, "", false, true, false, nullptr, true);
    alert.plaqueOpen = true;
    alert.currentPlaque = *this;
    if (!giveKeyword.empty()) Topics::Learn(giveKeyword);
    CheckAchievements();
    // The default index 999999 lies beyond a list of ordinary length and teaches nothing, and
    // neither does a list that does not exist.
    const auto learn = [](const List<bool>& knowledge, int place) { if (knowledge && place < knowledge.Count()) knowledge[place] = true; };
    learn(Progress().markKnowledge, markIndex);
    learn(Progress().runeKnowledge, runeIndex);
}

void PlaqueController::CheckAchievements() const {
    StatTracker& counted = *Progress().statTracker;
    if (!counted.peopleTalkedTo.Contains(townsfolkName)) {
        counted.peopleTalkedTo.Add(townsfolkName);
        ++counted.uniqueConversations;
    }
    // Tested after the count has gone up, so that this talk is included.
    Tracker::ST->achievementController->TestAchivement("ACH_HEAR_ALL_CONVERSATIONS");
    if (townsfolkName.empty()) return;
    if (!counted.guardsTalkedTo.Contains(object.name)) counted.guardsTalkedTo.Add(object.name);
    // The tally is the length of a list without repeats, so reading the same guard's sign twice
    // leaves it unchanged.
    if (const Ref<AchievementBase> guards = Parser::GetAchievementBase(Progress().allAchievements, "ACH_TALK_TO_ALL_GUARDS"))
        guards->tallyRecieved = float(counted.guardsTalkedTo.Count());
}
