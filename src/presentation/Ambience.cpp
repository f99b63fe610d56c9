/*
 * Sets how loud ambient sources are, as a product of the source's own loudness, the player's
 * master volume and, for what depends on the hour, dayMod. Start turns the day and night flags
 * into timeOfDayFader, Listen turns that and the sun's rotation into dayMod, and the derived
 * classes call Listen before they write a volume. The last class instead plays a random clip when
 * its particle count rises.
 */
#include "presentation/Ambience.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/ParticleSystem.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundController.h"

DESCRIBE(TimeOfDaySound);
DESCRIBE(AmbientSoundMixer);
DESCRIBE(VolumeController);
DESCRIBE(MatchToGameVolume);
DESCRIBE(ParticleSoundEmitter);

static float PlayersVolume() { return Tracker::ST->settingsController->masterSoundVolume; }

// Equal flags leave the fader at its authored value; day alone makes it 1, night alone 0.
void TimeOfDaySound::Start() { if (dayClip != nightClip) timeOfDayFader = dayClip; }

// The sun turns from 0 at noon to 1 at midnight.
void TimeOfDaySound::Listen() {
    // A fader of 1 gives 1 at noon and 0 at midnight, a fader of 0 the reverse. With 2 the
    // distance is at least 1 at every hour, and the cap makes it 1.
    dayMod = std::min(1.f, std::abs(float(timeOfDayFader) - Clock().sunRotation));
    if (dayMod < minClamp) dayMod = 0;
}

void AmbientSoundMixer::Update() {
    nextPlayTimer -= Time::realFrame;
    if (nextPlayTimer > 0 || clipsToPlay.IsEmpty()) return;
    nextPlayTimer = randomInterval ? Chance::Real(0, playInterval) : playInterval;
    const int drawn = Chance::Whole(0, clipsToPlay.Count());
    currentClip = clipsToPlay[drawn];
    Listen();
    myAudioSource->volume = dayMod * soundVolume * PlayersVolume();
    if (dayMod == 0) myAudioSource->Stop();
    else myAudioSource->PlayOnce(currentClip);
    // A clip whose turn fell into silence counts as played, too.
    playedClips.Add(currentClip);
    clipsToPlay.RemoveAt(drawn);
    if (clipsToPlay.IsEmpty()) std::swap(clipsToPlay, playedClips);
}

void VolumeController::Start() {
    TimeOfDaySound::Start();
    myVolume = myAudioSource->volume;
}

void VolumeController::Update() {
    Listen();
    myAudioSource->volume = volumeMult * dayMod * myVolume * PlayersVolume();
}

void MatchToGameVolume::Created() {
    if (!thisSound) thisSound = Get<AudioSource>();
    if (thisSound) initialVolume = thisSound->volume;
}

void MatchToGameVolume::Update() { if (thisSound) thisSound->volume = initialVolume * PlayersVolume(); }

void ParticleSoundEmitter::Update() {
    const int before = std::exchange(currentNumberOfParticles, myParticleSystem->ParticleCount());
    if (currentNumberOfParticles > before && !myAudioClips.IsEmpty()) Run(Sound());
}

Routine ParticleSoundEmitter::Sound() {
    co_await Seconds(soundDelay);
    Sounds().Play(myAudioClips[Chance::Whole(0, myAudioClips.Count())]);
}
