#include "core/TransferData.h"
#include "lifecycle/Database.h"
#include "tests/Stage.h"

namespace {

struct SaveSlots : testing::Test {
    Stage stage;
    Files::Path folder = std::filesystem::temp_directory_path() / ("tessarine-slots-" + std::to_string(getpid()));
    Database& slots;
    SaveSlots() : slots((Files::UseDataFolder(folder), stage.Add<Database>())) {}
    ~SaveSlots() override { std::filesystem::remove_all(folder); }
};

TEST_F(SaveSlots, AGameComesBackFromItsSlot) {
    EXPECT_EQ(slots.SaveName(7), "SAVEGAME7.xml");
    std::string fault;
    EXPECT_FALSE(slots.ReadSlot(7, fault));
    EXPECT_NE(fault, "");
    Ref<TransferData> game = New<TransferData>();
    game->sceneName = "cave";
    EXPECT_TRUE(slots.WriteSlot(7, *game));
    const Ref<TransferData> back = slots.ReadSlot(7, fault);
    ASSERT_TRUE(back) << fault;
    EXPECT_EQ(back->sceneName, "cave");
    EXPECT_EQ(Files::List(folder), std::vector<std::string>{"SAVEGAME7.xml"}) << "nothing else is left behind";
}

TEST_F(SaveSlots, TheOldPlaceIsOnlyRead) {
    slots.oldDataPath = (folder / "old").string();
    Files::MakeFolder(slots.oldDataPath);
    Files::Write(slots.OldSavePath(3), "x");
    EXPECT_EQ(slots.GetLoadPath(3), slots.OldSavePath(3));
    EXPECT_EQ(slots.GetWritePath(3), slots.NewSavePath(3));
    EXPECT_TRUE(slots.WriteSlot(3, *New<TransferData>()));
    EXPECT_EQ(slots.GetLoadPath(3), slots.NewSavePath(3));
}

} // namespace
