#include "ui/BattleResults.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "platform/Label.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

using LocalizationHelper::Say;

DESCRIBE(BattleResults);

void BattleResults::Enabled() {
    const Handle<GameVariables> game = Tracker::ST ? Tracker::ST->gameVariables : nullptr;
    if (!game || !title || !outlook) return;
    const bool hasWon = !game->allDied && !game->justFled;
    title->text = Say(game->allDied ? "Defeat" : game->justFled ? "Escaped" : "Victory");
    outlook->text = hasWon ? "" : Say(game->allDied ? game->myVariables->firstIntro ? "The ground gives way" : "The last saved game follows" : "The party got away without spoils");
    for (const Handle<Object>& part : loot) Show(part, hasWon);
    if (!game->allDied || game->myVariables->firstIntro) return;
    // The last saved game may begin beside the same monster: the menu leads to the others. Nobody saves a lost battle over them.
    Show(Shown().upperLeftButtons[CornerRow::Menu], true);
    game->savingDisabled = true;
}
