/*
 * Moves saved games from the import folder into slots 0 to 11, each with its picture if there is
 * one. A game is read first and moved only if that succeeds; the save it replaces is copied aside.
 * A filled slot no longer counts as the current game's own, and the newest game played here stays
 * the newest unless it was itself replaced.
 */
#include "lifecycle/Database.h"
#include "lifecycle/SavedRecords.h"
#include "platform/Preferences.h"
#include "text/LocalizationHelper.h"

static constexpr int slots = 12;

static Files::Path Folder(const Database& saved) { return Files::Path(saved.newDataPath) / "import"; }

bool Database::IsAnyToImport() const {
    for (int slot = 0; slot < slots; ++slot) if (Files::Exists(Folder(*this) / SaveName(slot))) return true;
    return false;
}

// A file leaves the folder only when it has arrived.
static Files::Result Take(const Files::Path& from, const Files::Path& to) {
    if (!Files::Exists(from)) return {};
    // If the old file cannot be copied aside, nothing is moved and both stay where they are.
    if (Files::Exists(to)) if (const Files::Result kept = Files::Copy(to, to.string() + ".preimport.bak"); !kept) return kept;
    return Files::Move(from, to);
}

void Database::ImportSaveFiles() {
    FinishSaving();
    // Asked before any file moves, since the imported ones would change the answer.
    int taken = 0, latest = LatestSlot();
    std::string whyNot;
    for (int slot = 0; slot < slots; ++slot) {
        const Files::Path file = Folder(*this) / SaveName(slot), picture = PicturePath(slot);
        std::string fault;
        if (!Files::Exists(file)) continue;
        // ReadGame has to name a fault when it gives no game, because the next line goes by the
        // text alone.
        if (ReadGame(file, fault)) fault = Take(file, GetWritePath(slot)).whyNot;
        if (!fault.empty()) { whyNot = SaveName(slot) + ": " + fault; continue; }
        if (const Files::Path brought = Folder(*this) / picture.filename(); Files::Exists(brought)) Take(brought, picture);
        else Files::Move(picture, picture.string() + ".preimport.bak");                     // it shows the game that has made way
        Preferences::SetText("Save" + std::to_string(slot), DateForSlots());
        own_.erase(slot);
        if (slot == latest) latest = -1;
        ++taken;
    }
    if (latest >= 0) BecomeLatest(GetLoadPath(latest));             // what was played here
    Preferences::FlushLater();
    EnablePopUp("Load");                                            // closed and open again, it shows what has come
    EnablePopUp("Load");
    if (!whyNot.empty()) return TellOfGame("ImportFailed", "Not everything could be imported", whyNot);
    TellOfGame("Imported", "Saved games were imported",
               LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "ImportedGames", "{0} of them have taken their places.", {taken}));
}
