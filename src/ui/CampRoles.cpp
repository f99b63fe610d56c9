#include "ui/UIController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "presentation/TimeController.h"

void UIController::RemoveCampActor(std::string_view whichRoleToRemove) {
    const Handle<TimeController> clock = Tracker::ST->timeController;
    if (clock && clock->timeAdvancing) return;
    UIController& shown = *Tracker::ST->uiController;
    VariableBase& progress = *Tracker::ST->gameVariables->myVariables;
    struct Role { std::string_view name; Handle<Object>& holder; const Handle<Object>& icons; int& index; };
    for (const Role& role : {Role{"Tender", shown.firstAider, shown.fAHeroHolder, progress.firstAidIndex}, Role{"Watcher", shown.keepWatcher, shown.kWHeroHolder, progress.watchIndex},
                             Role{"MusicPlayer", shown.musicPlayer, shown.pMHeroHolder, progress.musicIndex}}) {
        if (role.name != whichRoleToRemove) continue;
        if (role.holder && role.holder == shown.musicPlayer && clock) clock->PlayMusicCharacter(role.holder, false);
        if (role.icons && role.icons->ChildCount() > 1) role.icons->Child(1)->Destroy();
        role.holder = {};
        role.index = 9999;
    }
}
