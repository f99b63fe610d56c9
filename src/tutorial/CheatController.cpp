/*
 * Offers a panel of shortcuts for trying the game out, and carries them out through the scene, the
 * battle and the tracker. The choice of buttons follows the state of the scene: winning is offered
 * only in combat, travel and speed only outside it. While a picture is being taken, isPosing_
 * keeps the panel empty.
 */
#include "tutorial/CheatController.h"
#include "combat/CombatCycler.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "platform/Content.h"
#include "platform/DebugPanel.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "presentation/CaptureScreenshot.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(CheatController, TeleporToTown, KillAllEnemies, IncreaseTimeSpeed, TakeScreenshot);

static constexpr const char* town = "town_Dizaruz_indoors";

void CheatController::TeleporToTown() { Scene().loadNewArea->TeleporTo(-25, 0, town); }
void CheatController::KillAllEnemies() { if (Scene().inCombat) Battle().KillAll(); }

void CheatController::IncreaseTimeSpeed() {
    // Fractions are dropped before the step: 1 becomes 2, 2.5 becomes 3, 7.5 becomes 8, and from 8
    // it returns to 1.
    Scene().scriptedSpeed = Scene().scriptedSpeed < 8 ? std::floor(Scene().scriptedSpeed) + 1 : 1;
    Shown().SetWorldSpeed();
}

Routine CheatController::TakeScreenshot() {
    Meanwhile poses(*this, &CheatController::isPosing_);
    // The flag must hold through one whole drawn frame. The wait for the next frame lets the panel
    // clear itself, and the wait for its end lets the picture be complete without it.
    co_await NextFrame;
    co_await EndOfFrame;
    poses.End();
    if (const Files::Result done = CaptureScreenshot::Write(Files::DataFolder() / "MapScreenshot.png", pictureSize); done) Log::Line("Saved Map Screenshot");
    else Log::Error(done.whyNot);
}

void CheatController::OnDebugPanel() {
    if (isPosing_) return DebugPanel::Clear();
    DebugPanel::Begin({240, 10}, 220);
    if (Scene().inCombat && DebugPanel::Press("Win this battle")) KillAllEnemies();
    // The button is left out where the content has no such scene.
    if (!Scene().inCombat && Content::HasScene(town) && DebugPanel::Press("Go to town")) TeleporToTown();
    if (!Scene().inCombat && DebugPanel::Press(Log::Joined("Faster: now x", Scene().scriptedSpeed))) IncreaseTimeSpeed();
    if (DebugPanel::Press("Study all monsters")) Tracker::ST->generateMonsterRoster->GenerAllMonsters();
    if (DebugPanel::Press("Take a picture")) Run(TakeScreenshot());
    DebugPanel::End();
}
