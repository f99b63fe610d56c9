/*
 * Checks which piece of music is heard as the hour, the camp, the volume and the heroes' themes
 * change, and that the sound lists have a clip wherever one is needed. The music tests start in
 * the vale, change one condition, run enough frames for the player to change over, and compare the
 * name of the clip that is playing.
 */
#include "exploration/LoadNewArea.h"
#include "core/Services.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Clip.h"
#include "presentation/DayNightController.h"
#include "presentation/MusicController.h"
#include "presentation/SoundController.h"
#include "story/BookController.h"
#include "tests/Play.h"

namespace {

// In the vale, by day.
struct Music : Play {
    Music() {
        // The long wait lets the area's music begin before a test listens.
        GoTo("outdoor_Zezivarod_Vale", {29, 9}, 300);
    }
    static MusicController& Player() { return *Scene().musicController; }
    // A source that has stopped gives an empty name, even if it still holds a clip.
    static std::string Heard() { return Player().targetSource->IsPlaying() ? Player().targetSource->clip->name : ""; }
    void Become(float hour) {
        Clock().currentTimeOfDay = hour;
        stage.Frames(300);
    }
};

TEST_F(Music, FollowsTheHourAndTheCamp) {
    EXPECT_EQ(Heard(), "road_through_the_fields");
    Become(0.85f);
    EXPECT_EQ(Heard(), "under_three_moons");
    // The same button begins the camp and, when pressed again below, ends it.
    Press(*Shown().buttonLineUp[2]);
    stage.Frames(240);
    EXPECT_EQ(Heard(), "by_the_fire");
    // Day breaks during the camp, so the fire's tune has to win over the hour until the camp is
    // left.
    Become(0.4f);
    EXPECT_EQ(Heard(), "by_the_fire") << "the night ends, the camp does not";
    Press(*Shown().buttonLineUp[2]);
    stage.Frames(240);
    EXPECT_EQ(Heard(), "road_through_the_fields");
}

TEST_F(Music, ComesBackWhenThePlayerWantsToHearItAgain) {
    // A reference into the settings, so writing to it changes what the music player reads. After a
    // long silence the source must have stopped altogether, not merely play at volume 0, and it
    // must start again by itself.
    float& volume = Tracker::ST->settingsController->masterMusicVolume;
    const float before = std::exchange(volume, 0.f);
    stage.Frames(1200);
    EXPECT_EQ(Heard(), "");
    volume = before;
    stage.Frames(60);
    EXPECT_EQ(Heard(), "road_through_the_fields");
    EXPECT_GT(Player().targetSource->volume, 0);
}

// The tune of a hero who speaks; then the piece goes on where it was.
TEST_F(Music, HeroesBringTheirOwn) {
    const float place = Player().targetSource->Position();
    Player().BeginTheme("Zezu");
    stage.Frames(120);
    EXPECT_EQ(Heard(), "theme_of_the_dog");
    Player().EndTheme();
    stage.Frames(30);
    EXPECT_EQ(Heard(), "road_through_the_fields");
    // 30 frames make half a second, so the 120 frames of the theme must not have moved the piece
    // on.
    EXPECT_NEAR(Player().targetSource->Position(), place + 0.5f, 0.1f);
    Player().BeginTheme("Odvar");
    // Read without letting a frame pass: a name without a theme must leave the current piece
    // alone.
    EXPECT_EQ(Heard(), "road_through_the_fields") << "he is no hero, he says";
}

// The game asks for sounds by their places: a gap is heard by nobody, and so is noticed by nobody.
TEST_F(Music, EverySoundThatIsAskedForIsThere) {
    const SoundController& sounds = Sounds();
    // A bank lists its needed places one by one, or gives in "all" how many are needed from 0
    // upwards. With 3, places 0, 1 and 2 must be filled; a longer list is fine. The table is kept
    // by hand, so a new place the game asks for has to be added here.
    struct Bank { const char* name; const List<Ref<Clip>>& clips; std::vector<int> places; int all; };
    for (const Bank& bank : {
        Bank{"general",     sounds.soundFXBank,    {0, 1, 4, 5, 6, 7, 11, 12}, 0}, Bank{"interface", sounds.menuSounds, {}, 58}, Bank{"spells", sounds.spellSounds, {}, 58},
        Bank{"camp",        sounds.campSounds,     {}, 3},  Bank{"battles",  sounds.battleAlerts, {}, 3},   Bank{"alerts",   sounds.alertSounds,  {}, 2},
        Bank{"food",        sounds.foodSounds,     {0, 1, 13}, 0}, Bank{"things", sounds.treasureSounds, {}, 22}, Bank{"blows on things", sounds.hitSounds, {}, 8},
        Bank{"ice",         sounds.iceHitSound,    {}, 4},  Bank{"acid",     sounds.acidHitSound, {}, 5},   Bank{"piercing", sounds.pierceFleshHitSound, {}, 2},
        Bank{"breaking",    sounds.breakSounds,    {}, 4},  Bank{"curses",   sounds.curseSounds,  {}, 1},   Bank{"abilities", sounds.abilitySounds, {}, 17},
        Bank{"exits",       sounds.exitSounds,     {}, 5},  Bank{"battle music", sounds.combatMusic, {}, 2}, Bank{"digging", sounds.diggingDirt, {}, 2},
        Bank{"heroes",      sounds.heroMusic,      {}, Party().partyCollection.Count()},
    }) {
        SCOPED_TRACE(bank.name);
        std::vector<int> places = bank.places;
        for (int i = 0; i < bank.all; ++i) places.push_back(i);
        // The bound is tested first, so a list that is too short fails the check instead of being
        // read past its end.
        for (const int place : places) EXPECT_TRUE(place < bank.clips.Count() && bank.clips[place]) << place;
    }
    // Both lists are read by the same index, so they must stay equally long.
    EXPECT_EQ(sounds.combatMusic.Count(), sounds.combatMusicTime.Count());
}

}
