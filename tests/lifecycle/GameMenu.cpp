#include "lifecycle/GameMenu.h"
#include "tests/Play.h"
#include "lifecycle/Database.h"
#include "platform/Device.h"
#include "platform/Time.h"

namespace {

// The menu behind the gear, used as players do: only by pressing what can be seen.
struct TheMenu : Play {
    void Choose(const char* name) { Press(*Shown().settingsUIElements[0]->Child("Menu")->Child(name)); }
    void Open() { Shown().ToggleSettings(); stage.Frames(3); }
};

TEST_F(TheMenu, SavesAndLoads) {
    Open();
    Look("menu");
    ASSERT_TRUE(Shown().AreSettingsOpen());
    EXPECT_EQ(Time::scale, 0);
    Party().goldCoins = 41;
    Choose("Save");
    Look("menu_save");
    Press(*Shown().saveLoadButtons[4]);
    stage.Frames(60);
    EXPECT_FALSE(Shown().AreSettingsOpen());
    EXPECT_EQ(Time::scale, 1);

    Party().goldCoins = 0;
    Open();
    Choose("Load");
    Press(*Shown().saveLoadButtons[4]);
    stage.Frames(60);
    EXPECT_EQ(Party().goldCoins, 41);
    EXPECT_FALSE(Shown().AreSettingsOpen());
    EXPECT_EQ(Time::scale, 1);
}

TEST_F(TheMenu, LeadsOnAndBack) {
    Open();
    Choose("Credits");
    Look("credits");
    EXPECT_TRUE(Shown().creditsToggle);
    EXPECT_FALSE(Shown().AreSettingsOpen());
    Press(*Shown().creditsUIElements[0]->Child("Close"));
    EXPECT_FALSE(Shown().aMenuIsOpen);

    Open();
    Choose("Quit");
    EXPECT_FALSE(*Device::isQuitting);
    Choose("Continue");
    EXPECT_FALSE(Shown().aMenuIsOpen);
    EXPECT_EQ(Time::scale, 1);
    Open();
    Choose("Quit");                                 // asks again
    EXPECT_FALSE(*Device::isQuitting);
    Choose("Quit");
    EXPECT_TRUE(*Device::isQuitting);
}

} // namespace
