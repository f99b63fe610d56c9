#pragma once
#include "platform/Clip.h"
#include "platform/SoundStream.h"

// Adds up everything that sounds and hands it to the sound card. What is playing and how far is counted by the frames of the
// game, so it is the same without a card; the card's own thread only fills its buffers.
class Mixer {
public:
    static void Open();                             // quietly does nothing on a machine without a sound card
    static void Close();
    static void Advance(float realSeconds);         // once a frame
    static void PauseAll(bool pause);

    // Where sounds come from. Its volume and place count for what is playing already.
    struct Voice {
        std::shared_ptr<const Clip::Samples> samples;       // or, of a long clip,
        std::shared_ptr<SoundStream> stream;
        float factor = 1;
        bool loops = false, isMain = false;
        double length = 0, time = 0, at = 0;                // `at` counts the frames that the card has heard
        float gain = -1;
    };
    struct Source { float volume = 1, reverb = 0, pan = 0; std::vector<Voice> voices; };
    static std::shared_ptr<Source> Add();           // it sounds on to the end of its clips after its owner has let go of it

    static void PlayOnce(Source& source, Clip& clip, float factor);
    static void Play(Source& source, Clip& clip, bool loops, double from);      // in place of what it played so
    static void Stop(Source& source);               // one-shots too
    static void Set(Source& source, float volume, float reverb, float pan);
    static bool IsPlaying(const Source& source);
    static double Position(const Source& source);

private:
    static void Fill(float* samples, int count);
};
