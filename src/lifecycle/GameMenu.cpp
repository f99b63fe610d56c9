/*
 * Runs the menu that shows the last save, opens the preferences, follows links and ends the game.
 * Enabled puts the quit question back to its start and draws the save card anew, so a question
 * left open does not outlive the menu's next showing. Quit reads and sets that one flag, and
 * Disabled asks for the preferences to be flushed.
 */
#include "lifecycle/GameMenu.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "lifecycle/SavedRecords.h"
#include "platform/Device.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

DESCRIBE(GameMenu, ShowPreferences, OpenURL, Quit);

void GameMenu::Enabled() {
    isAsking_ = false;
    Say("Quit");
    ShowSavedGame();
}

void GameMenu::ShowSavedGame() const {
    Database& saved = Saved();
    // Comes first, so that the index and the file are looked at after a save under way, not in the
    // middle of it.
    saved.FinishSaving();
    const int last = Progress().lastSaveIndex;
    // An index alone is not enough: its file must still exist, or the card stays hidden.
    const bool isAny = last != Database::beginning && Files::Exists(saved.GetLoadPath(last));
    Show(savedGame, isAny);
    if (savedGame && isAny) ShowOnCard(saved, last, *savedGame);
}

void GameMenu::Disabled() { Preferences::FlushLater(); }

void GameMenu::Say(const char* english) const { if (quitText) quitText->text = LocalizationHelper::Say(english); }

void GameMenu::ShowPreferences() {
    Sounds().Play(Cues::windowOpens);
    const List<Handle<Object>>& page = Shown().settingsPreferencesElements;
    if (!page.IsEmpty()) Show(page[0], true);
}

static std::string Report() {
    const GameVariables& game = Variables();
    std::string report = "ENTER YOUR MESSAGE HERE     ";
    for (const std::string& error : game.errorsLogged) report += "\n\n" + error;
    return report + "\n" + game.recentErrors + "\n\n    Version: v " + Saved().currentVersion + " " + NameOf(*Device::system);
}

void GameMenu::OpenURL(const std::string& thisURL) {
    const bool isReport = thisURL.starts_with("mailto:") && !Variables().errorsLogged.IsEmpty();
    // A link that already has a question mark, say for a subject, goes on with an ampersand.
    const char* joint = thisURL.find('?') == std::string::npos ? "?body=" : "&body=";
    const std::string link = isReport ? thisURL + joint + Device::InLink(Report()) : thisURL;
    Log::Line("Opening URL: ", link);
    Device::OpenLink(link);
}

// What was not saved would be lost with one slip of the hand.
void GameMenu::Quit() {
    // Tested before it is set: the other way round the first press would already quit.
    if (isAsking_) Device::isQuitting = true;
    isAsking_ = true;
    Say("Really quit?");
}
