/*
 * Mixes the voices of all sources into stereo buffers for SDL's audio callback, while the game
 * keeps its own clock for each voice. Advance moves `time`, which decides position and ending;
 * Fill moves `at`, the place in the sample data, and passes the sum through a reverb. Both work on
 * `sources`, so the methods that change the list or its voices hold a Lock. Clips are opened
 * before the lock is taken, so that loading does not hold up the sound.
 */
#include "platform/Mixer.h"
#include "platform/Log.h"
#include <SDL2/SDL.h>
#include <array>
#include <cmath>

namespace {

constexpr int rate = 48000;

// A room: eight combs and four all-passes for each ear.
class Room {
public:
    Room() {
        constexpr int lengths[] = {1214, 1293, 1390, 1476, 1548, 1623, 1695, 1760, 605, 480, 371, 245};
        // The second ear's lines are 25 samples longer, 1239 against 1214 for the first, so the
        // two ears do not echo alike.
        for (int ear : {0, 1}) for (int i = 0; i < 12; ++i) lines_[std::size_t(ear)][std::size_t(i)].echo.resize(std::size_t(lengths[i] + ear * 25));
    }
    float Step(int ear, float in) {
        float out = 0;
        for (std::size_t i = 0; i < 12; ++i) {
            Line& line = lines_[std::size_t(ear)][i];
            // One cell is both read and overwritten: it holds what went in one full round of the
            // line ago.
            float& echo = line.echo[line.at];
            if (i < 8) {
                out += echo;
                // Each round loses some of its high tones here, and the factor 0.84 below makes
                // the echo die away.
                line.dull = echo * 0.8f + line.dull * 0.2f;
                echo = in * 0.015f + line.dull * 0.84f;
            } else {
                // The combs ran side by side and were summed; these run one after another, each on
                // the result of the one before.
                const float old = echo;
                echo = out + old * 0.5f;
                out = old - out;
            }
            if (++line.at == line.echo.size()) line.at = 0;
        }
        return out;
    }
private:
    struct Line { std::vector<float> echo; std::size_t at = 0; float dull = 0; };
    std::array<std::array<Line, 12>, 2> lines_;
};

SDL_AudioDeviceID device = 0;
bool isPaused = false;
std::vector<std::shared_ptr<Mixer::Source>> sources;
std::vector<float> wet;
Room room;

// SDL does not run the callback while this is held. Without a device there is no callback to hold
// off.
struct Lock {
    Lock() { if (device) SDL_LockAudioDevice(device); }
    ~Lock() { if (device) SDL_UnlockAudioDevice(device); }
};

// `time` is a sum of frame lengths, so a tiny shortfall from rounding still counts as the end.
bool IsOver(const Mixer::Voice& v) { return !v.loops && v.time > v.length - 1e-6; }

// The card may be a little behind the game: a sound is heard to its last sample.
bool IsHeardOut(const Mixer::Voice& v) {
    // A stream has to be finished and also played up to its last ready frame.
    if (v.stream) return v.stream->HasEnded() && v.at >= double(v.stream->Ready());
    return !device || !v.samples || v.at >= double(v.samples->Count());
}

} // namespace

void Mixer::Open() {
    if (device) return;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || SDL_GetNumAudioDevices(0) == 0) return Log::Warning("No sound device was found: the game is silent.");
    SDL_AudioSpec wanted{}, given{};
    wanted.freq = rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    // A frame is two floats of four bytes, hence the division by 8.
    wanted.callback = [](void*, Uint8* bytes, int count) { Fill(reinterpret_cast<float*>(bytes), count / 8); };
    // The last 0 allows no deviation from the wanted format: SDL converts if the hardware differs,
    // and Fill can rely on 48000 Hz stereo floats.
    device = SDL_OpenAudioDevice(nullptr, 0, &wanted, &given, 0);
    // SDL opens a device paused.
    if (device) SDL_PauseAudioDevice(device, 0);
    else Log::Warning("The sound device cannot be used, and the game is silent: ", SDL_GetError());
}

void Mixer::Close() {
    if (device) SDL_CloseAudioDevice(device);
    device = 0;
}

void Mixer::PauseAll(bool pause) { const Lock lock; isPaused = pause; }

std::shared_ptr<Mixer::Source> Mixer::Add() {
    auto source = std::make_shared<Source>();
    const Lock lock;
    sources.push_back(source);
    return source;
}

// Without a card nothing is read from the disk.
static Mixer::Voice VoiceOf(Clip& clip, bool loops = false, double from = 0) {
    Mixer::Voice voice{.loops = loops, .length = double(clip.length), .time = from};
    if (device && clip.IsLong()) voice.stream = std::make_shared<SoundStream>(clip.file, from, loops);
    else if (device) voice.samples = clip.Load();
    // Counted in the clip's own frames: 2 seconds into a clip of 44100 Hz is 88200. A stream was
    // given the start itself, so its `at` begins at 0.
    if (voice.samples) voice.at = from * voice.samples->rate;
    return voice;
}

void Mixer::PlayOnce(Source& source, Clip& clip, float factor) {
    Voice voice = VoiceOf(clip);
    voice.factor = factor;
    const Lock lock;
    source.voices.push_back(std::move(voice));
}

void Mixer::Play(Source& source, Clip& clip, bool loops, double from) {
    Voice voice = VoiceOf(clip, loops, from);
    voice.isMain = true;
    const Lock lock;
    // Only the earlier main voice gives way; one-shots sound on.
    std::erase_if(source.voices, [](const Voice& v) { return v.isMain; });
    source.voices.push_back(std::move(voice));
}

void Mixer::Stop(Source& source) { const Lock lock; source.voices.clear(); }

void Mixer::Set(Source& source, float volume, float reverb, float pan) {
    // Unchanged values return before any locking. The callback only reads these three.
    if (source.volume == volume && source.reverb == reverb && source.pan == pan) return;
    const Lock lock;
    source.volume = volume;
    source.reverb = reverb;
    source.pan = pan;
}

bool Mixer::IsPlaying(const Source& source) { return std::any_of(source.voices.begin(), source.voices.end(), [](const Voice& v) { return !IsOver(v); }); }

double Mixer::Position(const Source& source) {
    for (const Voice& v : source.voices) if (v.isMain) return v.time;
    return 0;
}

void Mixer::Advance(float realSeconds) {
    const Lock lock;
    if (isPaused) return;
    for (const auto& source : sources) {
        for (Voice& v : source->voices) {
            v.time += double(realSeconds);
            // A frame that oversteps the end keeps the rest: 4.1 seconds into a clip of 4 becomes
            // 0.1. Length 0 is left out, as fmod would give no number.
            if (v.loops && v.length > 0) v.time = std::fmod(v.time, v.length);
            if (!v.stream || !v.stream->IsBroken()) continue;
            Content::Complain(v.stream->file.string(), "it cannot be read");
            // The voice stays without sound and ends by its time alone.
            v.stream = nullptr;
        }
        std::erase_if(source->voices, [](const Voice& v) { return IsOver(v) && IsHeardOut(v); });
    }
    // A count of 1 means that only this list still holds the source.
    std::erase_if(sources, [](const auto& source) { return source.use_count() == 1 && source->voices.empty(); });
}

void Mixer::Fill(float* out, int count) {
    // SDL expects the callback to write the whole buffer, and the voices only add to it.
    std::fill(out, out + count * 2, 0.f);
    wet.assign(std::size_t(count), 0);
    for (const auto& source : sources) {
        // The room below still runs, so its echoes fade out during a pause.
        if (isPaused) break;
        // Pan only weakens the far side: 0 gives 1 and 1, while -1 gives 1 on the left and 0 on
        // the right.
        const float left = std::min(1.f, 1 - source->pan), right = std::min(1.f, 1 + source->pan);
        for (Voice& v : source->voices) {
            const std::size_t length = v.stream ? v.stream->Ready() : v.samples ? v.samples->Count() : 0;
            if (length == 0) continue;
            const std::vector<float>& values = v.stream ? v.stream->Values() : v.samples->values;
            const std::size_t channels = std::size_t(v.stream ? v.stream->Channels() : v.samples->channels);
            const std::size_t lastPlace = v.stream ? SoundStream::lastPlace : ~std::size_t(0);
            // How far to go in the clip for each frame put out: 0.91875 for a clip of 44100 Hz.
            const double step = double(v.stream ? v.stream->Rate() : v.samples->rate) / rate;
            const bool beginsAgain = v.loops && !v.stream;          // a stream does so by itself
            const float goal = v.factor * source->volume;
            // A new voice has gain -1 and starts at its full volume, without a fade.
            float gain = v.gain < 0 ? goal : v.gain;
            const float change = (goal - gain) / float(count);      // a new volume is reached without a click
            v.gain = goal;
            for (int i = 0; i < count; ++i, v.at += step, gain += change) {
                if (v.at >= double(length)) {
                    if (!beginsAgain) break;
                    v.at -= double(length);
                }
                // The neighbour for blending: past the last frame it is the first one of a loop,
                // or else the last frame again.
                const std::size_t a = std::size_t(v.at), b = a + 1 < length ? a + 1 : beginsAgain ? 0 : a;
                const float part = float(v.at - double(a));
                // The mask wraps a stream's ever-growing place into its buffer; for loaded samples
                // it changes nothing.
                const float* const here = &values[(a & lastPlace) * channels];
                const float* const next = &values[(b & lastPlace) * channels];
                const auto sample = [&](std::size_t channel) { return gain * (here[channel] * (1 - part) + next[channel] * part); };
                const float l = sample(0) * left, r = sample(channels == 1 ? 0 : 1) * right;
                out[i * 2] += l;
                out[i * 2 + 1] += r;
                wet[std::size_t(i)] += (l + r) * source->reverb;
            }
            if (v.stream) v.stream->LetGo(std::size_t(v.at));
        }
    }
    for (int i = 0; i < count * 2; ++i) {
        const float sum = out[i] + room.Step(i & 1, wet[std::size_t(i / 2)]);
        // The two parts meet at 0.8 with the same slope. A sum of 1 becomes 0.9, and larger ones
        // approach 1 without passing it.
        out[i] = std::abs(sum) < 0.8f ? sum : std::copysign(1 - 0.04f / (std::abs(sum) - 0.6f), sum);      // loud moments bend instead of breaking
    }
}
