#include "lifecycle/GameMenu.h"
#include "core/Tracker.h"
#include "platform/Device.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "presentation/SoundController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"

DESCRIBE(GameMenu, ShowPreferences, Quit);

void GameMenu::Enabled() {
    isAsking_ = false;
    Say("Quit");
}

void GameMenu::Disabled() { Preferences::FlushLater(); }

void GameMenu::Say(const char* english) const { if (quitText) quitText->text = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", english, english); }

void GameMenu::ShowPreferences() {
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.menuSounds, 25);
    const List<Handle<Object>>& page = Tracker::ST->uiController->settingsPreferencesElements;
    if (!page.IsEmpty()) Show(page[0], true);
}

// What was not saved would be lost with one slip of the hand.
void GameMenu::Quit() {
    if (isAsking_) Device::isQuitting = true;
    isAsking_ = true;
    Say("Really quit?");
}
