#include "lifecycle/TitleMenu.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "lifecycle/Database.h"
#include "platform/Device.h"
#include "platform/Interface.h"
#include "presentation/SoundController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(TitleMenu, ShowCredits, QuitGame);

void TitleMenu::Start() {
    const Database& saved = *Tracker::ST->database;
    bool isAnySaved = false;
    for (int slot = 0; slot <= Database::autosave; ++slot) isAnySaved = isAnySaved || Files::Exists(saved.GetLoadPath(slot));
    loadButton->SetActive(isAnySaved);
}

// Nobody walks about or opens bags before there is a game. Keys and pads always have a button to go on from.
void TitleMenu::Update() {
    if (!Scene().inMenu) return object.SetActive(false);
    Scene().disableAllClicking = true;
    const Handle<Object> selected = Interface::Selected();
    const bool isAnySelected = selected && selected->IsActiveInScene();
    if (!isAnySelected && !IsOn(Shown().characterCreationUI)) Interface::Select(newGameButton);
}

void TitleMenu::ShowCredits() {
    SoundController& sounds = *Tracker::ST->soundController;
    sounds.Play(sounds.menuSounds, 25);
    Show(Shown().creditsUIElements[0], true);
}

void TitleMenu::QuitGame() { Device::isQuitting = true; }
