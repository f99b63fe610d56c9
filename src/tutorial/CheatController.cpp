#include "tutorial/CheatController.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "exploration/LoadNewArea.h"
#include "platform/Content.h"
#include "platform/DebugPanel.h"
#include "world/SceneController.h"

DESCRIBE(CheatController, TeleporToTown, KillAllEnemies);

static constexpr const char* town = "town_Dizaruz_indoors";

void CheatController::TeleporToTown() { Scene().loadNewArea->TeleporTo(-25, 0, town); }
void CheatController::KillAllEnemies() { if (Scene().inCombat) Battle().KillAll(); }

void CheatController::OnDebugPanel() {
    DebugPanel::Begin({240, 10}, 220);
    if (Scene().inCombat && DebugPanel::Press("Win this battle")) KillAllEnemies();
    if (!Scene().inCombat && Content::HasScene(town) && DebugPanel::Press("Go to town")) TeleporToTown();
    DebugPanel::End();
}
