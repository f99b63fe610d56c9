#pragma once
#include "platform/Component.h"
#include "platform/Files.h"

class TransferData;

// The files of the save slots, numbered from 0 to 23: 10 is the quick save, 11 the autosave, 12 and more the ends of chapters.
class DatabaseFiles : public virtual Component {
    DESCRIBED(DatabaseFiles)
    FIELD(std::string, SAVE_FILE, "/SAVEGAME");
    FIELD(std::string, FILE_EXTENSION, ".xml");
    FIELD(std::string, oldDataPath);                // of earlier versions; only read
    FIELD(std::string, newDataPath);

    std::string SaveName(int index) const;          // "SAVEGAME7.xml"
    std::string OldSavePath(int index) const;
    std::string NewSavePath(int index) const;
    std::string GetLoadPath(int index) const;       // the new place, unless only the old one has the file
    std::string GetWritePath(int index) const;      // makes the folder
    std::string BackupPath(int index) const;        // the save before the last one
    std::string PicturePath(int index, bool ofBackup = false) const;

    // Whatever happens while it is written, the slot holds the old game or the new one.
    Files::Result WriteSlot(int index, const TransferData& game) const;
    // None if there is no sound file in the slot; then the reason.
    Ref<TransferData> ReadSlot(int index, std::string& fault) const;

    DatabaseFiles();
};
