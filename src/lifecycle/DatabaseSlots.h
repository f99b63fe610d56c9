#pragma once
#include "platform/World.h"

// The window of saved games: twelve slots, of which the last two are the quick save and the autosave. It is open for one of
// "Save", "Load", "Restore" or, once the story has been told, "Save Game NG+", "Continue" and "Restart", which have slots of their own.
class DatabaseSlots : public virtual Component {
    DESCRIBED(DatabaseSlots)
    FIELD(bool, deleting);                          // the next press deletes
    FIELD(bool, restoring);                         // or brings back what the slot held before its last save
    FIELD(int, _saveIndexHolder);

    void EnablePopUp(const std::string& saveOrLoad);        // opens it, or closes it
    void SetSaveIndex(int saveIndex);                       // acts on a slot as the window, or `_savingOrLoading`, says
    void PrepToDelete();
    void PrepToRestor();
    std::string GetPrefSaveTime(int saveIndex, const std::string& appender = "") const;     // when it was saved, or its "Backup"
    void RestoreBackup();

private:
    int SlotOf(int button) const;
    void Open(std::string mode);
    void Close();
    void ShowSlot(int button);
    void Tint(Color color) const;
    void DeleteSlot(int button);
};
