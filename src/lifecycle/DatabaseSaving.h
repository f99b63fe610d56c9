#pragma once
#include "platform/World.h"

class EntityStats;
class HeroBase;

// Writes the game into its slot. What lives is taken down into the records first; then they all go into one file. The slot keeps
// the save before as its backup, and a picture of the moment.
class DatabaseSaving : public virtual Component {
    DESCRIBED(DatabaseSaving)
    void SaveData();                                // a save that fails says so and leaves the slot as it was
    void CreateBackup();
    void GatherTransferData();

    // A hero between the record that is saved and the stat block that lives. Lists are shared, so that what it learns is in both.
    void CopyHeroValues(HeroBase& heroToCopy, EntityStats& characterStats);
    void RegisterHero(const Ref<HeroBase>& heroToRegister, EntityStats& characterStats);

private:
    void SaveInto(int slot);
    void TellSlot(int slot) const;
    void NoteTime(int slot) const;
    bool WriteGame(int slot);
    void TakeDownLeader();
    void TakeDownClock();
    void TakeDownScene();
    void TakeDownCamp();
    Routine TakePicture(int slot);
    Routine SavePrefs();
};
