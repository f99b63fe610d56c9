/*
 * Checks which files Database writes and reads for numbered slots, their backups and the places
 * and names used earlier. Each test gets its own Stage and a Database working in a temporary
 * folder, puts files there by hand or through WriteSlot, and then looks at what lies on disk.
 * WriteSlot's result is asked with get() before the files are looked at.
 */
#include "core/HeroBase.h"
#include "core/TransferData.h"
#include "lifecycle/Database.h"
#include "lifecycle/SavedRecords.h"
#include "tests/Stage.h"

namespace {

struct SaveSlots : testing::Test {
    Stage stage;
    // The process id keeps test runs going on side by side out of each other's folder.
    Files::Path folder = std::filesystem::temp_directory_path() / ("tessarine-slots-" + std::to_string(getpid()));
    Database& slots;
    // The comma makes UseDataFolder run before the Database is added, so that it starts out in the
    // temporary folder. This needs folder to be declared before slots, since members are
    // initialised in that order.
    SaveSlots() : slots((Files::UseDataFolder(folder), stage.Add<Database>())) {}
    ~SaveSlots() override { std::filesystem::remove_all(folder); }
};

TEST_F(SaveSlots, AGameComesBackFromItsSlot) {
    EXPECT_EQ(slots.SaveName(7), "SAVEGAME7.xml");
    // Gives the fault in place of the scene when the file can't be read as a game, so a failed
    // comparison prints the reason.
    const auto sceneIn = [](const std::string& file) {
        std::string fault;
        const Ref<TransferData> back = ReadGraph<TransferData>(Files::Read(file).bytes, library, fault);
        return back ? back->sceneName : fault;
    };
    Ref<TransferData> game = New<TransferData>();
    game->heroBase.Add(New<HeroBase>());
    // The first round puts cave into the slot; the second moves it to the backup and leaves vale
    // in the slot.
    for (const char* scene : {"cave", "vale"}) {
        game->sceneName = scene;
        EXPECT_TRUE(slots.WriteSlot(7, *game).get());
        EXPECT_EQ(sceneIn(slots.NewSavePath(7)), scene);
    }
    EXPECT_EQ(sceneIn(slots.BackupPath(7)), "cave");
    EXPECT_EQ(Files::List(folder), (std::vector<std::string>{"SAVEGAME7.xml", "SAVEGAMEBackupSave7"})) << "nothing else is left behind";
    Files::Write(slots.NewSavePath(7), "no game");
    EXPECT_TRUE(slots.WriteSlot(7, *game).get());
    EXPECT_EQ(sceneIn(slots.BackupPath(7)), "cave") << "a good copy stays until there is a better one";
}

// It may be a good game of somebody's. Root reads everything, so it becomes somebody else meanwhile.
TEST_F(SaveSlots, WhatMayNotBeReadIsKept) {
    // The folder must be open to all, or the user taken on below could not create files in it.
    std::filesystem::permissions(folder, std::filesystem::perms::all);
    const uid_t user = geteuid();
    if (user == 0) ASSERT_EQ(seteuid(65534), 0);
    Files::Write(slots.NewSavePath(7), "locked");
    // Nobody can read the file now, so WriteSlot can't tell whether it is a game. It has to become
    // the backup, unlike the readable "no game" above, which must not replace a good one.
    std::filesystem::permissions(slots.NewSavePath(7), std::filesystem::perms::none);
    EXPECT_TRUE(slots.WriteSlot(7, *New<TransferData>()).get());
    // The backup still has the permissions of the locked file, so it must be made readable before
    // its content can be compared.
    std::filesystem::permissions(slots.BackupPath(7), std::filesystem::perms::owner_read);
    EXPECT_EQ(Files::Read(slots.BackupPath(7)).bytes, "locked");
    if (user == 0) ASSERT_EQ(seteuid(0), 0);
}

TEST_F(SaveSlots, BackupsOfEarlierVersionsAreFound) {
    Files::Write(folder / "BackupSave3", "x");
    // Cleared so that Created() can go through its start again on a Database that has already been
    // created.
    Database::saveManagerExists = false;
    slots.Created();
    EXPECT_EQ(Files::Read(slots.BackupPath(3)).bytes, "x");
}

TEST_F(SaveSlots, TheOldPlaceIsOnlyRead) {
    slots.oldDataPath = (folder / "old").string();
    Files::MakeFolder(slots.oldDataPath);
    Files::Write(slots.OldSavePath(3), "x");
    // While only the old place has slot 3 it is loaded from there, yet written to the new one.
    // After that write the new file is the one to load.
    EXPECT_EQ(slots.GetLoadPath(3), slots.OldSavePath(3));
    EXPECT_EQ(slots.GetWritePath(3), slots.NewSavePath(3));
    EXPECT_TRUE(slots.WriteSlot(3, *New<TransferData>()).get());
    EXPECT_EQ(slots.GetLoadPath(3), slots.NewSavePath(3));
}

TEST_F(SaveSlots, TheEarliestVersionsHadOnlyOne) {
    // In the second round slot 0 already holds "first", and the single old file must not overwrite
    // it.
    for (const char* game : {"first", "second"}) {
        Files::Write(folder / "SAVEGAME.xml", game);
        Database::saveManagerExists = false;
        slots.Created();
        EXPECT_EQ(Files::Read(slots.NewSavePath(0)).bytes, "first") << "and none is lost for it";
    }
}

} // namespace
