/*
 * Works the settings menu and the title screen by presses, and checks the windows, the clock and
 * the preferences that result. Time stands still while the menu or a page opened from it is up,
 * and runs again after saving, loading or continuing. TheMenu starts inside a game and has to
 * Open() the menu before it can Choose() from it, while AtTitle starts at the title screen. The
 * preferences are checked three times over: on the page, after being read back, and in a newly
 * started game.
 */
#include "lifecycle/GameMenu.h"
#include "core/Services.h"
#include "tests/Play.h"
#include "lifecycle/Database.h"
#include "platform/Device.h"
#include "lifecycle/SettingsController.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "ui/CardController.h"

namespace {

// The menu behind the gear, used as players do: only by pressing what can be seen.
struct TheMenu : Play {
    void Choose(const char* name) { Press(*Shown().settingsUIElements[0]->Child("Menu")->Child(name)); }
    // This toggles, so it belongs where the menu is closed. The frames let it appear before
    // something in it is pressed.
    void Open() { UI().ToggleSettings(); stage.Frames(3); }
};

TEST_F(TheMenu, SavesAndLoads) {
    Open();
    Look("menu");
    ASSERT_TRUE(Shown().AreSettingsOpen());
    EXPECT_EQ(Time::scale, 0);
    // A mark to know the save by: 41 goes into the slot, 0 replaces it in the running game, and
    // only a real load can bring 41 back.
    Party().goldCoins = 41;
    Choose("Save");
    Look("menu_save");
    // Saving and loading share these buttons, and the choice made before decides what a press
    // does. Index 4 is the slot that the menu then calls "Save 4".
    Press(*Shown().saveLoadButtons[4]);
    stage.Frames(60);
    EXPECT_FALSE(Shown().AreSettingsOpen());
    EXPECT_EQ(Time::scale, 1);

    Party().goldCoins = 0;
    Open();
    Look("menu_saved");
    const Handle<Object> card = Shown().settingsUIElements[0]->Child("Menu")->Child("Saved Game");
    EXPECT_TRUE(card->IsActive());
    EXPECT_EQ(card->Child("Caption")->Get<Label>()->text, "Save 4");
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
    EXPECT_FALSE(Shown().creditsToggle);
    ASSERT_TRUE(Shown().AreSettingsOpen());

    // The first press only asks. Continue has to withdraw that question, or the next Quit after
    // reopening would end the game without asking again.
    Choose("Quit");
    EXPECT_FALSE(*Device::isQuitting);
    Choose("Continue");
    EXPECT_FALSE(Shown().aMenuIsOpen());
    EXPECT_EQ(Time::scale, 1);
    Open();
    Choose("Quit");                                 // asks again
    EXPECT_FALSE(*Device::isQuitting);
    Choose("Quit");
    EXPECT_TRUE(*Device::isQuitting);
}

// It would open behind them.
TEST_F(AtTitle, WhatIsNewWaitsForOtherWindows) {
    const Object &title = *Object::FindActive("title_screen"), &news = *title.Child("Corner")->Child("New");
    for (const auto& [name, window] : {std::pair{"Preferences", Shown().settingsPreferencesElements[0]}, {"Credits", Shown().creditsUIElements[0]}}) {
        Press(*title.Child("Menu")->Child(name));
        // An open window lies over the title screen here, so the press is sent without regard to
        // whether the button can be seen.
        PressBlindly(news);
        Press(*window->Child("Close"));
        EXPECT_FALSE(title.Child("Changes")->IsActive()) << name;
    }
    // With the windows closed the same button works, which shows that it was they that held it
    // back before.
    Press(news);
    EXPECT_TRUE(title.Child("Changes")->IsActive());
}

TEST_F(TheMenu, KeepsPreferences) {
    SettingsController& settings = *Tracker::ST->settingsController;
    Open();
    Choose("Preferences");
    Look("preferences");
    Object& page = *Shown().settingsPreferencesElements[0];
    ASSERT_TRUE(page.IsActiveInScene());
    Press(*page.Child("Sounds"));                   // its middle
    EXPECT_NEAR(settings.masterSoundVolume, 0.5f, 0.03f);
    // The slider takes whole steps: 1.8 becomes 2, and the text beside it follows.
    settings.combatSpeedSlider->SetValue(1.8f);
    EXPECT_EQ(settings.combatSpeedSlider->value, 2);
    EXPECT_EQ(settings.combatSpeedText->text, "2x");
    settings.directDifficultySlider->SetValue(3);
    EXPECT_EQ(settings.directDifficultyText->text, "Nightmare");
    // The end of this slider is shown as a word instead of a number. The same word is looked at
    // again in French further down, to see that a change of language reaches text already on the
    // page.
    settings.spawnSlider->SetValue(11);
    EXPECT_EQ(settings.spawnText->text, "Off");
    Press(*page.Child("Life of Everybody"));
    Press(*page.Child("Life under the Pointer"));   // never both
    EXPECT_TRUE(settings.displayHPOnBar);
    EXPECT_FALSE(settings.displayHPAlways);
    Press(*page.Child("Ask about Loot"));
    EXPECT_FALSE(settings.askLoot);
    Look("preferences_changed");
    // Help opens above the page. Closing it must lead back to the preferences with time still
    // stopped, not out into the game.
    Press(*page.Child("About Tiredness"));
    Look("help_for_tiredness");
    const Handle<Object> cards = Shown().alertScroll->Child("Cards");
    EXPECT_EQ(cards->Get<CardController>()->titleText->text, "Camp and Night");
    Press(*cards->Child("Close"));
    EXPECT_TRUE(page.IsActiveInScene());
    EXPECT_EQ(Time::scale, 0);
    Press(*page.Child("Language"));
    Look("languages");
    Dropdown& languages = *page.Child("Language")->Get<Dropdown>();
    // The press above has opened the list for the picture, so it is closed before the value is set
    // directly. Entry 1 is French, and 0 goes back to the first language.
    languages.Hide();
    languages.SetValue(1);
    stage.Frames(3);
    EXPECT_EQ(settings.spawnText->text, "Jamais");
    Look("preferences_french");
    languages.SetValue(0);
    stage.Frames(3);
    // Measured before the switch is pressed, because the smaller size takes effect only at the
    // next start and is compared there.
    const float size = Shown().upperLeftButtons[0]->LocalScale().x;
    Press(*page.Child("Smaller Buttons"));
    EXPECT_TRUE(IsOn(page.Child("From the next Start")));
    Press(*page.Child("Close"));
    EXPECT_FALSE(page.IsActiveInScene());
    EXPECT_TRUE(Shown().AreSettingsOpen());

    // The next start finds them.
    settings.masterSoundVolume = settings.directDifficultyScale = 1;
    settings.askLoot = true;
    Preferences::Forget();
    settings.SetSliders();
    EXPECT_NEAR(settings.masterSoundVolume, 0.5f, 0.03f);
    EXPECT_EQ(settings.directDifficultyScale, 3);
    EXPECT_FALSE(settings.askLoot);
    // After the restart the button is fetched anew through Shown(); size is a plain number and can
    // still be compared.
    Start();
    Saved().NewGame();
    stage.Frames(90);
    Look("smaller");
    EXPECT_LT(Shown().upperLeftButtons[0]->LocalScale().x, size);
}

} // namespace
