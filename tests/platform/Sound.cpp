/*
 * Plays clips on a stage whose frames are stepped by hand, so that lengths are counted in frames
 * and nobody has to wait for them. The later tests leave the stage and load real clips through
 * Content, whole or as a stream that is compared with the whole. Content has one open folder at a
 * time, so a test that opens its own puts the usual one back.
 */
#include "tests/Stage.h"
#include "platform/AudioSource.h"
#include "platform/SoundStream.h"
#include <fstream>

namespace {

struct SoundTest : testing::Test {
    Stage stage;
    AudioSource& source = stage.Add<AudioSource>();
    Ref<Clip> Clip1s(const char* name = "bell") { Ref<Clip> clip = New<Clip>(); clip->name = name; clip->length = 1; return clip; }
};

TEST_F(SoundTest, PlaysForItsLengthWithoutASoundCard) {
    for (float step : {1.f / 30, 1.f / 60, 1.f / 144}) {
        source.PlayOnce(Clip1s());
        int frames = 0;
        for (; source.IsPlaying() && frames < 1000; ++frames) stage.Frames(1, step);
        // As a float, 1 / step may come out just beside the whole number, and cutting it off could
        // then lose a frame.
        EXPECT_EQ(frames, int(HalfEven(1 / step)));
    }
    Time::scale = 0;
    source.PlayOnce(Clip1s());
    // The clip lasts 60 frames of 1/60 second, so 70 are enough.
    stage.Frames(70);
    EXPECT_FALSE(source.IsPlaying()) << "sounds go on while the world is paused";
}

TEST_F(SoundTest, MusicLoopsAndKeepsItsPlace) {
    source.clip = Clip1s();
    source.loop = true;
    source.Play();
    source.SetPosition(0.5f);
    stage.Frames(45);
    // 45 frames of 1/60 are 0.75 seconds, and 0.5 + 0.75 = 1.25, which is 0.25 in the second round
    // of a one-second clip.
    EXPECT_NEAR(source.Position(), 0.25f, 1e-3f);
    AudioSource::PauseAll(true);
    stage.Frames(10);
    AudioSource::PauseAll(false);
    EXPECT_NEAR(source.Position(), 0.25f, 1e-3f);
    source.object.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, WhatWasPlayedCanBeLookedUp) {
    SoundRecorder recorder;
    source.volume = 0.5f;
    source.PlayOnce(Clip1s("coin"), 0.3f);
    source.PlayOnce(nullptr);
    // Playing no clip is allowed and leaves no trace, so only the coin is counted. Its volume is
    // the source's times its own: 0.5 * 0.3 = 0.15.
    ASSERT_EQ(recorder.played.size(), 1u);
    EXPECT_FLOAT_EQ(recorder.played[0].volume, 0.15f);
    EXPECT_EQ(recorder.Count("coin"), 1);
}

TEST(Clips, AreFoundByTheirPath) {
    Content::Open(contentFolder);
    const Ref<Clip> coins = Content::Load<Clip>("treasureSounds/coins_1");
    ASSERT_TRUE(coins);
    EXPECT_EQ(coins->name, "coins_1");
    EXPECT_GT(coins->length, 0.1f);
    const auto samples = coins->Load();
    ASSERT_TRUE(samples);
    EXPECT_NEAR(float(samples->Count()) / float(samples->rate), coins->length, 0.01f);
    EXPECT_FALSE(Content::Load<Clip>("treasureSounds/nothing"));
}

TEST(Clips, LongOnesAreHeardPieceByPiece) {
    Content::Open(contentFolder);
    const Ref<Clip> music = Content::Load<Clip>("Music/under_the_mountain");
    ASSERT_TRUE(music->IsLong());
    const auto whole = music->Load();
    ASSERT_NEAR(float(whole->Count()) / float(whole->rate), music->length, 1e-4f);

    const std::size_t last = whole->Count() - 20000;            // from there over the end, and on from the beginning
    SoundStream stream(music->file, double(last) / whole->rate, true);
    std::size_t heard = 0, wrong = 0;
    // The stream fills in the background. Each wait is at least a millisecond, so this gives up
    // after five seconds or more instead of hanging.
    for (int waits = 0; heard < 100000 && waits < 5000; ++waits) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // Ready counts from the start of the stream, while Values is a ring that the mask wraps
        // around. Each place has two values, of which the first is compared. From heard = 20000
        // on, the expected one comes from the beginning of the music.
        for (const std::size_t ready = stream.Ready(); heard < ready; ++heard)
            wrong += std::abs(stream.Values()[(heard & SoundStream::lastPlace) * 2] -
                              whole->values[(last + heard) % whole->Count() * 2]) > 1e-3f;
        // Gives the places back only after they were compared, since the stream may fill them
        // anew.
        stream.LetGo(heard);
    }
    EXPECT_GE(heard, 100000u);
    EXPECT_EQ(wrong, 0u);
}

TEST(Clips, PlayAsFarAsTheyGoWhenTheyWereCutShort) {
    // The process number keeps test runs at the same time apart.
    const auto folder = std::filesystem::temp_directory_path() / ("tessarine-sounds-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder / "sounds");
    for (const auto& [name, part] : {std::pair{"coins", 0.7}, std::pair{"nothing", 0.01}}) {
        const auto file = folder / "sounds" / (std::string(name) + ".ogg");
        std::filesystem::copy_file(contentFolder + "/sounds/Music/under_the_mountain.ogg", file);
        std::filesystem::resize_file(file, std::uintmax_t(double(std::filesystem::file_size(file)) * part));
    }
    Content::Open(folder);
    const Ref<Clip> coins = Content::Load<Clip>("coins"), nothing = Content::Load<Clip>("nothing");
    ASSERT_TRUE(coins);
    EXPECT_GT(coins->length, 50);
    EXPECT_LT(coins->length, 70);
    const auto samples = coins->Load();
    ASSERT_TRUE(samples);
    EXPECT_NEAR(float(samples->Count()) / float(samples->rate), coins->length, 1);
    // One hundredth of the file may be too little for a clip. Both none and a short one are
    // accepted.
    if (nothing) EXPECT_LT(nothing->length, 10);
    std::filesystem::remove_all(folder);
    Content::Open(contentFolder);
    Content::Complaints();
}

} // namespace
