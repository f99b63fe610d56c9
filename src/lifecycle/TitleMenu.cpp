#include "lifecycle/TitleMenu.h"
#include "core/Services.h"
#include "input/KeyMapperController.h"
#include "lifecycle/Database.h"
#include "platform/Device.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "presentation/SoundNames.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(TitleMenu, ShowCredits, ToggleChangeLog, ToggleNGPlusOptions, QuitGame);

void TitleMenu::Start() {
    versionNumber->text = "v " + Saved().currentVersion;
    for (const Handle<Object>& group : introButtons) group->SetActive(false);
    introLogo->object.SetActive(false);
    scrollIntro_ = Run(BeginIntroScrolling());
}

// ---- The stars sink

// It fills the screen whatever shape that has, and the hills are always seen.
void TitleMenu::FitPicture() const {
    static constexpr float hills = 270;             // rows of the picture that belong together
    const Vec2 screen = object.Get<Element>()->Size(), picture = introImage->sprite->size;
    const float scale = std::max(screen.x / picture.x, screen.y / hills);
    Element& place = *introImage->object.Get<Element>();
    place.sizeDelta = picture * scale;
    place.anchoredPosition.y = -(place.sizeDelta.y - screen.y) * risen_;
}

// Slowly at first, and faster all the time. The world stands still, so it goes by the player's own clock.
Routine TitleMenu::BeginIntroScrolling() {
    static constexpr float part = 1 / 285.f;        // of the way
    risen_ = 1;
    co_await RealSeconds(0.3f);
    readyToSkipAnimation_ = true;
    for (float speed = 0; risen_ > 0; speed = std::min(speed + part * 1.5f * Time::realFrame, part * 50)) {
        risen_ = std::max(risen_ - speed * Time::realFrame, 0.f);
        co_await NextFrame;
    }
    ShowMenu();
}

void TitleMenu::SkipIntroAnimation() {
    Sounds().Play(Cues::titleOpens, 0.5f);
    if (!readyToSkipAnimation_) return;
    scrollIntro_.Stop();
    risen_ = 0;
    ShowMenu();
}

void TitleMenu::ShowMenu() {
    readyToSkipAnimation_ = false;
    for (const Handle<Object>& group : introButtons) group->SetActive(true);
    introLogo->object.SetActive(true);
    ShowButtons();
    Run(DropLogo());
}

Routine TitleMenu::DropLogo() {
    static constexpr float height = 50, speed = 1.5f;
    const float rest = introLogo->anchoredPosition.y;
    for (float above = height; above > 0.5f; above -= above * std::min(speed * Time::realFrame, 1.f)) {
        introLogo->anchoredPosition.y = rest + above;
        co_await NextFrame;
    }
    introLogo->anchoredPosition.y = rest;
}

// ---- The menu

void TitleMenu::ShowButtons() const {
    const Database& saved = Saved();
    bool isAnySaved = saved.IsAnyToImport();
    for (int slot = 0; slot <= Database::autosave; ++slot) isAnySaved = isAnySaved || Files::Exists(saved.GetLoadPath(slot));
    loadButton->SetActive(isAnySaved);
    continueButton->SetActive(saved.LatestSlot() >= 0);
    newGamePlusButton->SetActive(saved.IsAnyChapterSaved());
}

// What stands earlier in the interface lies behind the title, seen by nobody.
bool TitleMenu::IsBehind(const Handle<Object>& thing) const {
    Handle<Object> branch = thing;
    while (branch->Parent() && branch->Parent() != object.Parent()) branch = branch->Parent();
    return branch->SiblingIndex() < object.SiblingIndex();
}

// Nobody walks about or opens bags before there is a game. Keys and pads always have a button to go on from.
void TitleMenu::Update() {
    if (!Scene().inMenu) return object.SetActive(false);
    Scene().disableAllClicking = true;
    FitPicture();
    if (risen_ > 0) {
        const bool isPressed = Input::WasPressed(KeyCode::Mouse0) || Input::WasPressed(KeyCode::Return) || Input::WasPressed(KeyCode::Space) ||
                               Input::WasPressed(KeyCode::Escape) || Keys().gpadSouth[0];
        if (isPressed) SkipIntroAnimation();
        return;
    }
    const UIState& shown = Shown();
    const bool isListOpen = IsOn(shown.saveLoadTab);
    if (std::exchange(wasListOpen_, isListOpen) && !isListOpen) ShowButtons();
    introLogo->object.SetActive(!isListOpen);                   // it is higher than the list
    changesButton->SetActive(!isListOpen && !UIState::IsShown(shown.settingsPreferencesElements) && !UIState::IsShown(shown.creditsUIElements));
    const bool isSheetOpen = IsOn(shown.characterCreationUI);
    for (const Handle<Object>& group : introButtons) group->SetActive(!isSheetOpen);       // lessons about the sheet are said there
    const Handle<Object> selected = Interface::Selected();
    const bool isAnySelected = selected && selected->IsActiveInScene() && !IsBehind(selected);
    if (!isAnySelected && !isSheetOpen) Interface::Select(continueButton->IsActive() ? continueButton : newGameButton);
    if (selected && !selected->IsChildOf(*newGamePlusButton)) newGamePlusButton->Child("Options")->SetActive(false);       // something else was chosen
}

void TitleMenu::ShowCredits() {
    Sounds().Play(Cues::windowOpens);
    Show(Shown().creditsUIElements[0], true);
}

void TitleMenu::ToggleChangeLog() {
    changeLogDsisplay->SetActive(!changeLogDsisplay->IsActive());
    Sounds().Play(changeLogDsisplay->IsActive() ? Cues::settingsOpen : Cues::settingsClose, 0.35f);
}

void TitleMenu::ToggleNGPlusOptions() {
    const Handle<Object> options = newGamePlusButton->Child("Options");
    options->SetActive(!options->IsActive());
    Sounds().Play(options->IsActive() ? Cues::windowOpens : Cues::windowCloses);
}

void TitleMenu::QuitGame() { Device::isQuitting = true; }
