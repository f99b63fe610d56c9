#pragma once
#include "platform/Clip.h"
#include "platform/Roster.h"

// Plays sounds. It goes on while the world is paused; switched off or destroyed it falls silent.
class AudioSource : public Component {
    DESCRIBED(AudioSource)
    FIELD(Ref<Clip>, clip);                         // what Play plays
    FIELD(float, volume, 1);                        // of everything it plays, also of what began before
    FIELD(bool, loop, false);
    FIELD(bool, playsAtStart, false);
    FIELD(float, spatialBlend, 0);                  // 1: heard from where it stands, softer far from the view; 0: everywhere alike
    FIELD(float, reverbMix, 0);                     // how much of the room is heard

    void Play();
    void Stop();                                    // the sounds played once, too
    void PlayOnce(Ref<Clip> sound, float factor = 1);       // several at a time; no clip: silence
    bool IsPlaying() const;                         // true for a clip's length, also on a machine without sound
    float Position() const;                         // in seconds, of the clip that Play began
    void SetPosition(float seconds);

    static void PauseAll(bool pause);

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    Roster<AudioSource>::Member onRoster;

private:
    friend class World;
    static void AdvanceAll();
    std::shared_ptr<void> source_;                  // of the mixer
};

// For tests: what was played while it lives, in order.
struct SoundRecorder {
    struct Sound { std::string clip; float volume; };       // the factor of a sound played once, times the source's volume
    std::vector<Sound> played;
    SoundRecorder();
    ~SoundRecorder();
    int Count(std::string_view clip) const;
};
