#include "tests/Stage.h"
#include "platform/AudioSource.h"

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
        EXPECT_EQ(frames, int(HalfEven(1 / step)));
    }
    Time::scale = 0;
    source.PlayOnce(Clip1s());
    stage.Frames(70);
    EXPECT_FALSE(source.IsPlaying()) << "sounds go on while the world is paused";
}

TEST_F(SoundTest, MusicLoopsAndKeepsItsPlace) {
    source.clip = Clip1s();
    source.loop = true;
    source.Play();
    source.SetPosition(0.5f);
    stage.Frames(45);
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

} // namespace
