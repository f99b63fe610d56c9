/*
 * Maps slot numbers to file paths and writes a game into its slot in the background. Loading
 * prefers the new folder and falls back on the old one; writing goes to the new folder and can
 * keep the previous save as a backup. After a successful write the file is made the newest of its
 * kind, which is what LatestSlot later goes by.
 */
#include "lifecycle/Database.h"
#include "core/VariableBase.h"
#include "core/TransferData.h"
#include "lifecycle/SavedRecords.h"

Database::Database() : oldDataPath(Files::DataFolder().string()), newDataPath(oldDataPath), _myVariables(New<VariableBase>()) {}

std::string Database::SaveName(int index) const {
    return SAVE_FILE.substr(std::min(SAVE_FILE.find_first_not_of('/'), SAVE_FILE.size())) + std::to_string(index) + FILE_EXTENSION;
}

std::string Database::OldSavePath(int index) const { return (Files::Path(oldDataPath) / SaveName(index)).string(); }

std::string Database::NewSavePath(int index) const { return (Files::Path(newDataPath) / SaveName(index)).string(); }

std::string Database::GetLoadPath(int index) const {
    return !Files::Exists(NewSavePath(index)) && Files::Exists(OldSavePath(index)) ? OldSavePath(index) : NewSavePath(index);
}

std::string Database::GetWritePath(int index) const {
    Files::MakeFolder(newDataPath);
    return NewSavePath(index);
}

// Has no extension, so BecomeLatest passes over backups.
std::string Database::BackupPath(int index) const { return (Files::Path(newDataPath) / ("SAVEGAMEBackupSave" + std::to_string(index))).string(); }

std::string Database::PicturePath(int index, bool ofBackup) const {
    return (Files::Path(newDataPath) / ("SAVEGAMEsaveScreenshot" + std::to_string(index) + (ofBackup ? "Backup.PNG" : ".PNG"))).string();
}

void BecomeLatest(const Files::Path& file) {
    for (const std::string& name : Files::List(file.parent_path()))
        if (const Files::Path other = file.parent_path() / name; other != file && other.extension() == file.extension()) Files::MakeNewer(file, other);
}

Files::Work Database::WriteSlot(int index, const TransferData& game) const {
    const Files::Path file = GetWritePath(index), backup = BackupPath(index);
    // The graph is taken down here, in the capture, before the later work starts, so play may go
    // on changing the game meanwhile.
    return Files::Later([bytes = TakeDownGraph(game, library), file, backup] {
        // An old file not worth keeping gives an empty backup path, so that it does not replace a
        // better backup.
        const Files::Result written = Files::Write(file, bytes.View(), IsWorthKeeping(file) ? backup : Files::Path());
        if (written) BecomeLatest(file);
        return written;
    });
}
