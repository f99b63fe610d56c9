#pragma once
#include "platform/Component.h"

class AudioSource;
class Clip;
class ParticleSystem;

// What belongs to the day, to the night or to both is as loud as the sun allows.
class TimeOfDaySound : public Component {
    DESCRIBED(TimeOfDaySound)
    NEEDED(Handle<AudioSource>, myAudioSource);
    FIELD(bool, dayClip);                           // only by day, or only by night
    FIELD(bool, nightClip);
    FIELD(float, minClamp);                         // what would be softer is silent
    FIELD(int, timeOfDayFader, 2);                  // 1 by day, 0 by night, 2 always
    FIELD(float, dayMod);                           // the present part of the volume

    void Start() override;
protected:
    void Listen();
};

// Plays sounds now and then: each of them once, in any order, before one comes again.
class AmbientSoundMixer : public TimeOfDaySound {
    DESCRIBED(AmbientSoundMixer, TimeOfDaySound)
    FIELD(List<Ref<Clip>>, clipsToPlay, newList);
    FIELD(List<Ref<Clip>>, playedClips, newList);
    FIELD(Ref<Clip>, currentClip);
    FIELD(float, playInterval);                     // real seconds from one to the next
    FIELD(bool, randomInterval);                    // up to that
    FIELD(float, nextPlayTimer);
    FIELD(float, soundVolume, 1);
    void Update() override;
};

// A sound that goes on and on.
class VolumeController : public TimeOfDaySound {
    DESCRIBED(VolumeController, TimeOfDaySound)
    FIELD(float, myVolume);                         // as authored
    FIELD(float, volumeMult, 1);
    void Start() override;
    void Update() override;
};

// Keeps a source at its own part of the player's volume.
class MatchToGameVolume : public Component {
    DESCRIBED(MatchToGameVolume)
    FIELD(Handle<AudioSource>, thisSound);          // none: the one beside it
    FIELD(float, initialVolume);
    void Created() override;
    void Update() override;
};

// Particles that are heard as they appear.
class ParticleSoundEmitter : public Component {
    DESCRIBED(ParticleSoundEmitter)
    NEEDED(Handle<ParticleSystem>, myParticleSystem);
    FIELD(List<Ref<Clip>>, myAudioClips, newList);
    FIELD(float, soundDelay);                       // in seconds
    FIELD(int, currentNumberOfParticles);
    void Update() override;
private:
    Routine Sound();
};
