/*
 * Lets objects play sounds through a source of the Mixer. Starting and stopping go to the Mixer at
 * once, while volume, reverb and pan are set in AdvanceAll for every enabled source. What Play and
 * PlayOnce start is also noted by each living SoundRecorder.
 */
#include "platform/AudioSource.h"
#include "platform/Camera.h"
#include "platform/Mixer.h"

DESCRIBE(AudioSource, Play, Stop);

static Roster<AudioSource>& allSources = *new Roster<AudioSource>;
static std::vector<SoundRecorder*> recorders;

SoundRecorder::SoundRecorder() { recorders.push_back(this); }
SoundRecorder::~SoundRecorder() { std::erase(recorders, this); }
int SoundRecorder::Count(std::string_view clip) const { return int(std::count_if(played.begin(), played.end(), [&](const Sound& s) { return s.clip == clip; })); }

static void Record(const Clip& clip, float volume) { for (SoundRecorder* r : recorders) r->played.push_back({clip.name, volume}); }

// The header keeps the source without its type; this gives it back and needs one that exists.
static Mixer::Source& Of(const std::shared_ptr<void>& source) { return *static_cast<Mixer::Source*>(source.get()); }

void AudioSource::Created() { if (!source_) source_ = Mixer::Add(); }

void AudioSource::Enabled() {
    allSources.Enter(*this);
    if (playsAtStart) Play();
}

void AudioSource::Disabled() {
    allSources.Leave(*this);
    Stop();
}

void AudioSource::Play() {
    if (!clip || !IsActiveAndEnabled()) return;
    Record(*clip, volume);
    Mixer::Play(Of(source_), *clip, loop, 0);
}

void AudioSource::Stop() { if (source_) Mixer::Stop(Of(source_)); }

void AudioSource::PlayOnce(Ref<Clip> sound, float factor) {
    if (!sound || !IsActiveAndEnabled()) return;
    // The record has the source's volume in it, while the Mixer gets the factor alone.
    Record(*sound, volume * factor);
    Mixer::PlayOnce(Of(source_), *sound, factor);
}

bool AudioSource::IsPlaying() const { return source_ && Mixer::IsPlaying(Of(source_)); }

float AudioSource::Position() const { return source_ ? float(Mixer::Position(Of(source_))) : 0; }

// Starts the clip anew at that position, without a record, so that recorders do not count it as
// played.
void AudioSource::SetPosition(float seconds) { if (clip && source_ && IsActiveAndEnabled()) Mixer::Play(Of(source_), *clip, loop, double(seconds)); }

void AudioSource::PauseAll(bool pause) { Mixer::PauseAll(pause); }

void AudioSource::AdvanceAll() {
    const std::vector<Handle<Camera>> cameras = Camera::All();
    allSources.Each([&](AudioSource& s) {
        float volume = std::max(s.volume, 0.f), pan = 0;
        if (s.spatialBlend > 0 && !cameras.empty()) {
            const Vec2 way = Vec2(s.object.Position()) - Vec2(cameras.back()->object.Position());
            // With an orthographicSize of 5 the edge is 10. A fully spatial sound 7.5 to the right
            // then has a pan of 0.525 and half its volume, and from 15 on it is silent.
            const float edge = std::max(cameras.back()->orthographicSize * 2, 1.f);
            pan = Clamp(way.x / edge, -1.f, 1.f) * 0.7f * s.spatialBlend;
            volume *= 1 - s.spatialBlend * Clamp(Length(way) / (edge * 1.5f), 0.f, 1.f);
        }
        Mixer::Set(Of(s.source_), volume, s.reverbMix, pan);
    });
    Mixer::Advance(Time::realFrame);
}
