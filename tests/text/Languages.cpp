/*
 * Checks how the language is chosen, stored and shown. The choice lives in two places, the
 * selected locale and the preference "Language": tests set one of them through the start of the
 * game, the dropdown or the LocalizationManager, then look at both and at the log. Components do
 * part of their work in later frames, so the stage has to run some before their results can be
 * read.
 */
#include "core/Tracker.h"
#include "core/Services.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "platform/Widgets.h"
#include "tests/text/Translations.h"
#include "text/LanguageDropdown.h"
#include "text/LocalizationHelper.h"
#include "text/LocalizationManager.h"
#include "text/LocalizedText.h"

namespace {

struct LanguagesTest : Translations {
    // The preferences panel with so many buttons.
    LanguageDropdown& Panel(int buttons) {
        // The tracker's services have to be in place before the frames at the end run, since the
        // panel works with them. Those frames also fill the list, so callers can read its options
        // at once. The highlighter starts switched off so that a test can see it come on.
        Tracker& tracker = stage.Add<Tracker>("Tracker");
        const Handle<Object> game = Object::Make("game");
        tracker.buttonLists = game->Add<ButtonLists>();
        tracker.uiJoystickController = game->Add<UIJoystickController>();
        tracker.settingsController = game->Add<SettingsController>();
        tracker.database = game->Add<Database>();
        tracker.buttonHighlighter = stage.Add<ButtonHighlighter>("Frame");
        tracker.buttonHighlighter->object.SetActive(false);
        for (int i = 0; i < buttons; ++i) tracker.buttonLists->preferencesButtons.Add(Object::Make("button " + std::to_string(i)));
        LanguageDropdown& panel = stage.Add<LanguageDropdown>("Languages");
        panel.languageDropdown = panel.object.Add<Dropdown>();
        stage.Frames();
        return panel;
    }
};

TEST_F(LanguagesTest, TheGameBeginsInTheLanguageOfTheLastTime) {
    Open("en");
    struct Case { const char *stored, *selected; };
    // The rows share one preference, so the empty one has to come first: it writes nothing and
    // shows the language the game was opened in. Names such as French and codes in capitals are
    // turned into the code.
    for (const Case& c : {Case{"", "en"}, Case{"fr", "fr"}, Case{"French", "fr"}, Case{"FR", "fr"}, Case{"ja", "ja"}}) {
        if (*c.stored) Preferences::SetText("Language", c.stored);
        LocalizationHelper::CheckLocalization();
        EXPECT_EQ(Locales::Selected().code, c.selected);
        EXPECT_EQ(log.lines.back(), "Locale: " + std::string(c.selected));
    }
    EXPECT_EQ(LocalizationHelper::GetLocaleCodeFromSteam("latam"), "es");
    EXPECT_EQ(LocalizationHelper::GetLocaleCodeFromSteam("English"), "en");
}

TEST_F(LanguagesTest, ThePlayerChoosesALanguageFromTheList) {
    Table("fr", "UI_Main", {{"English", "Anglais"}, {"French", "Français"}});
    Open("en");
    LanguageDropdown& panel = Panel(26);
    Dropdown& list = *panel.languageDropdown;
    const auto options = [&] { std::string all; for (const Ref<DropdownOption>& option : list.options) all += option->text + ' '; return all; };
    EXPECT_EQ(options(), "English French Japanese ");
    EXPECT_EQ(list.value, 0);
    Saved().usingController = true;

    list.SetValue(1);
    EXPECT_EQ(Locales::Selected().code, "fr");
    Preferences::Forget();
    EXPECT_EQ(Preferences::GetText("Language"), "fr") << "written at once";
    const List<Handle<Object>> buttons = Tracker::ST->uiJoystickController->objectsList;
    // The count stays at 26 because the dropdown takes over place 24 instead of being put in
    // between.
    EXPECT_EQ(buttons.Count(), 26);
    EXPECT_EQ(buttons[24], Handle<Object>(list.object)) << "its own place among the preferences";
    EXPECT_EQ(Tracker::ST->buttonHighlighter->myTarget, Handle<Object>(list.object));
    EXPECT_TRUE(Tracker::ST->buttonHighlighter->object.IsActive());

    Locales::Select(*Locales::Find("ja"));
    Locales::Select(*Locales::Find("fr"));
    stage.Frames(3);
    // The French table has no entry for Japanese, so that name stays English.
    EXPECT_EQ(options(), "Anglais Français Japanese ");
    EXPECT_EQ(list.value, 1);
    // No frame has run since SetValue above, so its change too is covered by this one rewrite.
    EXPECT_EQ(log.Count("Refreshing language dropdown"), 1) << "two changes in one frame write the list once";
    // With three languages the places are 0 to 2; 3 and -1 lie just outside and must change
    // nothing.
    panel.ChangeLanguage(3);
    panel.ChangeLanguage(-1);
    EXPECT_EQ(Locales::Selected().code, "fr");

    panel.object.DestroyNow();
    // The panel is gone, so this change must not reach it: the count below stays at 1.
    Locales::Select(*Locales::Find("en"));
    stage.Frames(2);
    EXPECT_EQ(log.Count("Refreshing language dropdown"), 1);

    // Locales::Select changed the language to English but left the preference at fr, and that is
    // what counts once the new Database is there.
    World::Begin();
    stage.Add<Database>();
    EXPECT_EQ(Locales::Selected().code, "fr") << "the next game begins in it";
}

TEST_F(LanguagesTest, AShortListOfPreferencesStaysAsItIs) {
    Open("en");
    // With 24 buttons the last place is 23, so there is no place 24 for the dropdown to take and
    // the list is left alone.
    LanguageDropdown& panel = Panel(24);
    panel.ChangeLanguage(2);
    for (const Handle<Object>& button : Tracker::ST->buttonLists->preferencesButtons) EXPECT_NE(button, Handle<Object>(panel.object));
    EXPECT_FALSE(Tracker::ST->buttonHighlighter->object.IsActive()) << "the frame is for keys and pads";
}

// ---- Language Files

TEST_F(LanguagesTest, LanguageFilesAreReadLineByLine) {
    // A line is split at its first equals sign: the key is trimmed, the value keeps its spaces and
    // loses the carriage return. A # makes a comment only as the very first character, so the
    // indented #d is a key. Empty keys are dropped and the later b wins. A written \n or \t
    // becomes the real character even behind another backslash, which then stays in the text.
    Write("text/Localization_en.txt", "# c\n a = 1 = 2 \r\nb=x\n=bad\n =bad\nnoeq\n\n  #d=e\nb=z\nlines=one\\ntwo\\tthree\\\\n");
    Open("en");
    stage.Add<LocalizationManager>();
    stage.Frames(2);
    struct Case { const char *key, *text; };
    for (const Case& c : {Case{"a", " 1 = 2 "}, Case{"b", "z"}, Case{"#d", "e"}, Case{"# c", "-"}, Case{"noeq", "-"}, Case{"", "-"}, Case{"lines", "one\ntwo\tthree\\\n"}})
        EXPECT_EQ(LocalizationManager::Get(c.key, "-"), c.text) << c.key;
}

TEST_F(LanguagesTest, LocalizedTextsFollowTheLanguageFile) {
    Write("text/Localization_en.txt", "Welcome=Welcome!\nbye=Bye!");
    Write("text/Localization_fr.txt", "Welcome=Bienvenue !");
    Write("text/Localization_English.txt", "bye=Bye?");
    Open("en");
    LocalizationManager::SetLanguage("fr");
    EXPECT_TRUE(log.Has("LocalizationManager does not exist in the scene."));

    Preferences::SetText("Language", "fr");
    LocalizationManager& manager = stage.Add<LocalizationManager>("manager");
    Label& label = stage.Add<Label>("sign");
    // The label's own text serves as the key. It stays visible until the file has been read, two
    // frames later.
    label.text = "Welcome";
    LocalizedText& sign = *label.object.Add<LocalizedText>();
    EXPECT_FALSE(LocalizationManager::IsReady());
    EXPECT_EQ(label.text, "Welcome");
    stage.Frames(2);
    EXPECT_EQ(label.text, "Bienvenue !");

    LocalizationManager::SetLanguage("en");
    EXPECT_EQ(LocalizationManager::Get("Welcome", "-"), "-") << "none while another language is loaded";
    stage.Frames(2);
    EXPECT_EQ(label.text, "Welcome!");
    // The new key takes effect without another frame, since the English file is already loaded.
    sign.SetKeyOverride("bye");
    EXPECT_EQ(label.text, "Bye!");
    EXPECT_EQ(Preferences::GetText("Language"), "en");

    // Whatever is asked for, the preference holds the code of a language of the game.
    for (const char* other : {"English", "../../secret", "de"}) {
        // "English" has a file and is loaded from it, yet the preference keeps the code en. The
        // other two fail to load, which gives the two log lines counted below and leaves the
        // manager not ready.
        LocalizationManager::SetLanguage(other);
        stage.Frames(2);
        EXPECT_EQ(Preferences::GetText("Language"), "en") << other;
    }
    EXPECT_EQ(log.Count("Failed to load localization file."), 2);
    EXPECT_FALSE(LocalizationManager::IsReady());
    EXPECT_EQ(label.text, "Bye?") << "texts stay as they were";

    Handle<Object> second = stage.Add<LocalizationManager>("second").object;
    stage.Frames(2);
    // A second manager removes itself, which empties the handle to its object; the first one stays
    // in charge until it is destroyed.
    EXPECT_FALSE(second);
    manager.object.DestroyNow();
    EXPECT_EQ(LocalizationManager::CurrentLanguage(), "");
}

} // namespace
