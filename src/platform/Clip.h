#pragma once
#include "platform/Content.h"

// A sound: content/sounds/<path>.ogg or .wav. Its samples are read when it is first heard; name and length are known at once.
class Clip : public Asset {
    DESCRIBED(Clip, Asset)
    float length = 0;                               // in seconds

    // For the mixer. Long clips, such as music, never lie in memory as a whole: it hears them through a SoundStream.
    bool IsLong() const { return length > 10; }
    struct Samples { int rate = 0, channels = 0; std::vector<float> values; std::size_t Count() const { return values.size() / std::size_t(channels); } };
    std::shared_ptr<const Samples> Load();          // none, with a complaint, if the file turns out broken
    std::filesystem::path file;
private:
    static void ForgetUnheard();
    std::shared_ptr<const Samples> samples_;
    int heardIn_ = 0;                               // the number of that scene
    bool isBroken_ = false;
};
