#include "lifecycle/Database.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "input/UIJoystickController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "platform/Sprite.h"
#include "presentation/SoundController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

static constexpr int slots = 12, quickSave = 10, autosave = 11;
static constexpr Color white{1, 1, 1, 1}, red{1, 0, 0, 1}, cyan{0, 1, 1, 1};

static Database& Whole(Database& it) { return static_cast<Database&>(it); }
static const Database& Whole(const Database& it) { return static_cast<const Database&>(it); }
static void PlayMenuSound(int sound) { SoundController& sounds = *Tracker::ST->soundController; sounds.Play(sounds.menuSounds, sound); }
static std::string Words(const std::string& english) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", english, english); }

// ---- The window

struct Mode { const char* name; const char* title; bool isSecondGame; };
static constexpr Mode modes[] = {
    {"Save", "Save Game", false},        {"Save Game NG+", "Save Game", true},                  {"Load", "Load Game", false},
    {"Continue", "Continue Game", true}, {"Restart", "Choose a Save for NG+", true},            {"Restore", "Restore Game", false},
};
static const Mode* Find(std::string_view name) {
    for (const Mode& mode : modes) if (mode.name == name) return &mode;
    return nullptr;
}

int Database::SlotOf(int button) const {
    const Mode* mode = Find(Whole(*this)._savingOrLoading);
    return mode && mode->isSecondGame ? button + slots : button;
}

void Database::EnablePopUp(const std::string& saveOrLoad) {
    if (Shown().saveLoadTab->IsActiveInScene()) return Close();
    const bool isSecondGame = Tracker::ST->gameVariables->myVariables->newGamePlus;
    Open(isSecondGame && saveOrLoad == "Load" ? "Continue" : isSecondGame && saveOrLoad == "Save" ? "Save Game NG+" : saveOrLoad);
}

void Database::Open(std::string mode) {
    Database& game = Whole(*this);
    game._savingOrLoading = mode;
    if (Preferences::Has("LastSaveIndex") && mode != "Save") game._savedIndex = Preferences::GetInt("LastSaveIndex");
    Shown().saveLoadText->text = Words(Find(mode)->title);
    for (int button = 0; button < slots; ++button) ShowSlot(button);
    Shown().saveLoadTab->SetActive(true);
    Tracker::ST->uiJoystickController->SetWindowState("SaveLoad");
    game.SetMenuButtons();
    PlayMenuSound(25);
}

void Database::Close() {
    deleting = restoring = false;
    Tint(white);
    Shown().saveLoadTab->SetActive(false);
    Tracker::ST->uiJoystickController->SetWindowState(SceneController::sceneController->inMenu ? "MainMenu" : "Settings");
    PlayMenuSound(9);
}

void Database::Tint(Color color) const { if (const Handle<Image> frame = Shown().saveLoadTab->Get<Image>()) frame->color = color; }

// A button has its caption, its picture and its date as children.
void Database::ShowSlot(int button) {
    const Database& game = Whole(*this);
    const int slot = SlotOf(button);
    const std::string& mode = game._savingOrLoading;
    const bool saves = mode.starts_with("Save"), restores = mode == "Restore";
    Object& it = *Shown().saveLoadButtons[button];
    it.SetActive(saves || Files::Exists(restores ? game.BackupPath(slot) : game.GetLoadPath(slot)));
    const std::string name = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Slot Name", "Save") + " " + std::to_string(slot);
    it.Child(0)->Get<Label>()->text = button == quickSave ? Words("Quick Save") : button == autosave ? Words("Autosave") : name;
    const Ref<Sprite> picture = SpriteOfFile(game.PicturePath(slot, restores));
    Image& shown = *it.Child(1)->Get<Image>();
    shown.sprite = picture;
    shown.SetEnabled(bool(picture));
    it.Child(2)->Get<Label>()->text = GetPrefSaveTime(slot, restores ? "Backup" : "");
}

std::string Database::GetPrefSaveTime(int saveIndex, const std::string& appender) const { return Preferences::GetText("Save" + std::to_string(saveIndex) + appender); }

void Database::PrepToDelete() {
    restoring = false;
    deleting = !deleting;
    Tint(deleting ? red : white);
    if (!deleting) return;
    _saveIndexHolder = Whole(*this)._savedIndex;
    Shown().saveLoadText->text = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Delete_Game", "Delete Game");
}

void Database::PrepToRestor() {
    deleting = false;
    restoring = !restoring;
    Tint(restoring ? cyan : white);
    Open(restoring ? "Restore" : "Load");
}

// ---- A slot was chosen

void Database::SetSaveIndex(int saveIndex) {
    Database& game = Whole(*this);
    if (deleting) return DeleteSlot(saveIndex);
    const int slot = SlotOf(saveIndex);
    if (restoring) {
        game._savedIndex = slot;
        RestoreBackup();
        restoring = false;
        Tint(white);
        game._savingOrLoading = "Load";
    }
    const int before = game._savedIndex;
    const bool returns = slot == quickSave || slot == autosave;
    if (returns) game._oldSavedIndex = before;
    game._savedIndex = slot;
    if (const Handle<Object> window = Shown().saveLoadTab) window->SetActive(false);
    const std::string mode = game._savingOrLoading;
    if (mode == "Load" || mode == "Continue") game.LoadData();
    else if (mode.starts_with("Save")) game.SaveData();
    if (returns) game._savedIndex = before;
}

void Database::DeleteSlot(int button) {
    Database& game = Whole(*this);
    const int slot = SlotOf(button);
    PrepToDelete();
    Preferences::SetText("Save" + std::to_string(slot), "");
    Files::Delete(game.PicturePath(slot));
    Files::Delete(game.GetLoadPath(slot));
    Shown().saveLoadButtons[button]->SetActive(false);
    game._savedIndex = _saveIndexHolder;
}

void Database::RestoreBackup() {
    const Database& game = Whole(*this);
    const int slot = game._savedIndex;
    for (const auto& [backup, file] : {std::pair(game.BackupPath(slot), game.NewSavePath(slot)), std::pair(game.PicturePath(slot, true), game.PicturePath(slot))})
        if (Files::Exists(backup)) Files::Copy(backup, file);
}
