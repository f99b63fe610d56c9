#include "lifecycle/Database.h"
#include "core/Services.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "input/Navigation.h"
#include "lifecycle/SavedRecords.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "platform/Sprite.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include <sstream>

using LocalizationHelper::Say;

static constexpr int slots = 12;
static constexpr Color white{1, 1, 1, 1}, red{1, 0, 0, 1}, cyan{0, 1, 1, 1};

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
    const Mode* mode = Find(_savingOrLoading == "Restore" ? openedFor_ : _savingOrLoading);
    return mode && mode->isSecondGame ? button + slots : button;
}

void Database::EnablePopUp(const std::string& saveOrLoad) {
    if (Shown().saveLoadTab->IsActiveInScene()) return Close();
    const bool isSecondGame = Progress().newGamePlus;
    Open(isSecondGame && saveOrLoad == "Load" ? "Continue" : isSecondGame && saveOrLoad == "Save" ? "Save Game NG+" : saveOrLoad);
}

void Database::Open(std::string mode) {
    FinishSaving();
    _savingOrLoading = mode;
    restoring = mode == "Restore";
    deleting = false;
    ShowMode();
    for (int button = 0; button < slots; ++button) ShowSlot(button);
    MarkSlot();
    Show(Shown().saveLoadTab->Child("Import"), mode == "Load" && IsAnyToImport());
    Show(Question(), false);
    Shown().saveLoadTab->SetActive(true);
    BeginAtNewest();
    Sounds().Play(Cues::windowOpens);
}

// Whoever saves begins at the slot in use, all others at the newest game.
void Database::BeginAtNewest() const {
    const bool saves = _savingOrLoading.starts_with("Save");
    const auto file = [&](int button) { return restoring ? BackupPath(SlotOf(button)) : GetLoadPath(SlotOf(button)); };
    int newest = -1;
    for (int button = 0; button < slots; ++button) {
        const bool counts = saves ? SlotOf(button) == _savedIndex : Files::Exists(file(button));
        if (counts && (newest < 0 || Files::IsNewer(file(button), file(newest)))) newest = button;
    }
    if (newest >= 0) Navigation::Offer(Shown().saveLoadButtons, Shown().saveLoadButtons[newest]);
}

void Database::Close() {
    deleting = restoring = false;
    Shown().saveLoadTab->SetActive(false);
    Sounds().Play(Cues::windowCloses);
}

// The heading and the frame always tell what the next press on a slot does.
void Database::ShowMode() const {
    Shown().saveLoadText->text = deleting ? Say("Delete_Game", "Delete Game") : Say(Find(_savingOrLoading)->title);
    if (const Handle<Image> frame = Shown().saveLoadTab->Get<Image>()) frame->color = deleting ? red : restoring ? cyan : white;
}

// "2026-05-01 12:00", in the order of the player's language
static std::string ShownDate(const std::string& date) {
    if (date.size() != 16) return date;
    return LocalizationHelper::Say("Date_Format", "{0}-{1}-{2} {3}", {date.substr(0, 4), date.substr(5, 2), date.substr(8, 2), date.substr(11)});
}

// "Zezu, Bren", as the player reads them
static std::string ShownParty(const std::string& names) {
    std::string shown;
    for (std::size_t at = 0, end; at < names.size(); at = end + 2) {
        end = std::min(names.find(", ", at), names.size());
        shown += (at == 0 ? "" : ", ") + LocalizationHelper::GetEntityNames(names.substr(at, end - at), "EntityNames_Main");
    }
    return shown;
}

// A card has its caption, its picture and its date as children; where there is room, the place and the party too.
void ShowOnCard(const Database& saved, int slot, const Object& card, bool ofBackup) {
    const std::string name = Say("Slot Name", "Save") + " " + std::to_string(slot);
    card.Child(0)->Get<Label>()->text = slot == Database::quickSave ? Say("Quick Save") : slot == Database::autosave ? Say("Autosave") : name;
    const Ref<Sprite> picture = SpriteOfFile(saved.PicturePath(slot, ofBackup));
    Image& shown = *card.Child(1)->Get<Image>();
    shown.sprite = picture;
    shown.SetEnabled(bool(picture));
    std::istringstream notes(saved.GetPrefSaveTime(slot, ofBackup ? "Backup" : ""));
    std::string date, place, party;
    for (std::string* part : {&date, &place}) std::getline(notes, *part, '|');
    std::getline(notes, party);
    card.Child(2)->Get<Label>()->text = ShownDate(date);
    if (const Handle<Object> where = card.Child("Place")) where->Get<Label>()->text = place.empty() ? "" : LocalizationHelper::GetPopUp(place, "PopUps_Main");
    if (const Handle<Object> who = card.Child("Party")) who->Get<Label>()->text = ShownParty(party);
}

void Database::ShowSlot(int button) {
    const int slot = SlotOf(button);
    const std::string& mode = _savingOrLoading;
    const bool saves = mode.starts_with("Save"), restores = mode == "Restore";
    Object& it = *Shown().saveLoadButtons[button];
    it.SetActive(saves || Files::Exists(restores ? BackupPath(slot) : GetLoadPath(slot)));
    ShowOnCard(*this, slot, it, restores);
}

// Around the one that the present game, or the last one, was saved into.
void Database::MarkSlot() const {
    const Handle<Object> mark = Shown().saveLoadTab->Child("Mark");
    int button = 0;
    while (button < slots && SlotOf(button) != _savedIndex) ++button;
    const bool isTheirs = Scene().inMenu || own_.contains(_savedIndex);
    const bool isShown = isTheirs && button < slots && _savingOrLoading != "Restore" && Files::Exists(GetLoadPath(_savedIndex));
    Show(mark, isShown);
    if (isShown) mark->SetPosition(Shown().saveLoadButtons[button]->Position());
}

std::string Database::GetPrefSaveTime(int saveIndex, const std::string& appender) const {
    return Preferences::GetText("Save" + std::to_string(saveIndex) + appender);
}

// What is deleted is the saved game itself, so the window shows those and not their backups.
void Database::PrepToDelete() {
    const bool begins = !deleting;
    if (restoring) PrepToRestor();
    deleting = begins;
    ShowMode();
}

void Database::PrepToRestor() {
    if (!restoring) openedFor_ = _savingOrLoading;
    Open(restoring ? openedFor_ : "Restore");
}

// ---- A slot was chosen

// Only the open window deletes and restores. Whatever else closed it, the player has thought better of that.
void Database::SetSaveIndex(int saveIndex) {
    if (!IsOn(Shown().saveLoadTab)) deleting = restoring = false;
    if (deleting) return Ask(saveIndex, "Delete this game?");
    const int slot = SlotOf(saveIndex);
    if (restoring) return RestoreSlot(slot);
    if (_savingOrLoading == "Restart") {
        Show(Shown().saveLoadTab, false);
        _savingOrLoading.clear();
        return NewGamePlus(slot);
    }
    if (_savingOrLoading == "Load" || _savingOrLoading == "Continue") { LoadSlot(slot); return; }
    if (!_savingOrLoading.starts_with("Save")) return;
    const bool isOthers = Files::Exists(GetLoadPath(slot)) && !own_.contains(slot);
    if (IsOn(Shown().saveLoadTab) && isOthers) return Ask(saveIndex, "Save over this game?");
    SaveInto(slot);
}

void Database::SaveInto(int slot) {
    Show(Shown().saveLoadTab, false);
    _oldSavedIndex = std::exchange(_savedIndex, slot);
    SaveData();
    if (!MayBeInUse(slot)) _savedIndex = _oldSavedIndex;
}

// The player's own, for such a game: the quick save, the autosave and the end of a first story come by themselves.
std::pair<int, int> Database::OwnSlots() const { return Progress().newGamePlus ? std::pair(chapterEnd, beginning - 1) : std::pair(0, quickSave - 1); }
bool Database::MayBeInUse(int slot) const { return slot >= OwnSlots().first && slot <= OwnSlots().second; }

// For a game that begins. If none is free, it is the first one, and the player will be asked.
int Database::FreeSlot() const {
    const auto [first, last] = OwnSlots();
    for (int slot = first; slot <= last; ++slot) if (!Files::Exists(GetLoadPath(slot))) return slot;
    return first;
}

Handle<Object> Database::Question() { return Shown().saveLoadTab->Child("Question"); }

// What was saved only once, or is saved over twice, cannot be restored.
void Database::Ask(int button, const char* question) {
    _saveIndexHolder = button;
    const Object& card = *Shown().saveLoadButtons[button];
    Question()->Child("Text")->Get<Label>()->text = Say(question) + "\n" + card.Child(0)->Get<Label>()->text + "\n" + card.Child(2)->Get<Label>()->text;
    Question()->SetActive(true);
}

void Database::Answer(bool isMeant) {
    Question()->SetActive(false);
    const bool isToDelete = deleting;
    if (isToDelete) PrepToDelete();
    if (isMeant) isToDelete ? DeleteSlot(_saveIndexHolder) : SaveInto(SlotOf(_saveIndexHolder));
}

void Database::DeleteSlot(int button) {
    const int slot = SlotOf(button);
    const Files::Result deleted = Files::Delete(GetLoadPath(slot));
    if (!deleted) return TellOfGame("DeleteFailed", "This game could not be deleted", deleted.whyNot);
    Files::Delete(PicturePath(slot));
    Preferences::SetText("Save" + std::to_string(slot), "");
    Shown().saveLoadButtons[button]->SetActive(false);
}

void Database::RestoreSlot(int slot) {
    std::string whyNot;
    const Ref<TransferData> game = ReadGame(BackupPath(slot), whyNot);
    if (game) whyNot = RestoreBackup(slot).whyNot;
    own_.clear();                                       // it may be another game than the one that was saved there since
    if (whyNot.empty()) Play(*game, slot, slot > autosave);
    else TellOfGame("RestoreFailed", "This game could not be restored", whyNot);
}

// The newer game is not lost by going back: it can be restored in turn. Only one that is broken makes way for good.
Files::Result Database::RestoreBackup(int slot) const {
    const Files::Path file = NewSavePath(slot), backup = BackupPath(slot);
    const bool hasNewer = IsWorthKeeping(file);
    const Files::Result restored = hasNewer ? Files::Exchange(file, backup) : Files::Copy(backup, file);
    if (!restored) return restored;
    BecomeLatest(file);
    const Files::Path picture = PicturePath(slot), oldPicture = PicturePath(slot, true);
    if (Files::Exists(oldPicture) && !Files::Exchange(picture, oldPicture)) Files::Copy(oldPicture, picture);
    const std::string key = "Save" + std::to_string(slot), date = Preferences::GetText(key);
    Preferences::SetText(key, Preferences::GetText(key + "Backup"));
    if (hasNewer) Preferences::SetText(key + "Backup", date);
    return restored;
}
