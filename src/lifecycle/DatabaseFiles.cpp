#include "lifecycle/DatabaseFiles.h"
#include "core/TransferData.h"
#include "platform/RecordGraph.h"

DESCRIBE(DatabaseFiles);

// The name under which our classes stand in the files.
constexpr std::string_view library = "Tessarine";

DatabaseFiles::DatabaseFiles() : oldDataPath(Files::DataFolder().string()), newDataPath(oldDataPath) {}

std::string DatabaseFiles::SaveName(int index) const {
    return SAVE_FILE.substr(std::min(SAVE_FILE.find_first_not_of('/'), SAVE_FILE.size())) + std::to_string(index) + FILE_EXTENSION;
}

std::string DatabaseFiles::OldSavePath(int index) const { return (Files::Path(oldDataPath) / SaveName(index)).string(); }

std::string DatabaseFiles::NewSavePath(int index) const { return (Files::Path(newDataPath) / SaveName(index)).string(); }

std::string DatabaseFiles::GetLoadPath(int index) const {
    return !Files::Exists(NewSavePath(index)) && Files::Exists(OldSavePath(index)) ? OldSavePath(index) : NewSavePath(index);
}

std::string DatabaseFiles::GetWritePath(int index) const {
    Files::MakeFolder(newDataPath);
    return NewSavePath(index);
}

std::string DatabaseFiles::BackupPath(int index) const { return (Files::Path(newDataPath) / ("BackupSave" + std::to_string(index))).string(); }

std::string DatabaseFiles::PicturePath(int index, bool ofBackup) const {
    return (Files::Path(newDataPath) / ("SAVEGAMEsaveScreenshot" + std::to_string(index) + (ofBackup ? "Backup.PNG" : ".PNG"))).string();
}

Files::Result DatabaseFiles::WriteSlot(int index, const TransferData& game) const { return Files::Write(GetWritePath(index), WriteGraph(game, library)); }

Ref<TransferData> DatabaseFiles::ReadSlot(int index, std::string& fault) const {
    const Files::Contents file = Files::Read(GetLoadPath(index));
    if (!file) { fault = file.whyNot; return {}; }
    return ReadGraph<TransferData>(file.bytes, library, fault);
}
