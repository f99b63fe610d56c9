/*
 * Plays shared sounds through one audio source and runs fades on any source as coroutines. Playing
 * by list and place ends in the overload for a single clip, which multiplies the factor by the
 * player's volume. All fades share `newFadeTriggered`, so it must be set before a new fade starts,
 * not after.
 */
#include "presentation/SoundController.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Time.h"

DESCRIBE(SoundController);

ClassWide<bool> SoundController::sfxControllerExists;

void SoundController::Created() {
    // A later copy leaves before it claims anything, so the first one stays in charge.
    if (sfxControllerExists) { object.Destroy(); return; }
    sfxControllerExists = true;
    if (!object.IsKept()) object.KeepAcrossScenes();
}

void SoundController::Play(const List<Ref<Clip>>& list, int place, float factor) {
    if (place >= 0 && place < list.Count()) Play(list[place], factor);
}

void SoundController::Play(const Ref<Clip>& sound, float factor) {
    const Handle<SettingsController> settings = Tracker::ST->settingsController;
    if (sfxPlayer) sfxPlayer->PlayOnce(sound, factor * (settings ? settings->masterSoundVolume : 1));
}

Routine SoundController::PlayDelayedOneShot(Ref<Clip> thisClip, float volumeMod, float delayTime) {
    co_await Seconds(delayTime);
    if (sfxPlayer) sfxPlayer->PlayOnce(thisClip, volumeMod);
}

Routine SoundController::FadeOutSound(Handle<AudioSource> audioSource, float fadeTarget, float speed, bool disableSource, bool destroySource) {
    co_await Seconds(0.02f);
    newFadeTriggered = false;                       // by now the older ones have seen it
    while (audioSource && !newFadeTriggered && audioSource->volume != fadeTarget) {
        audioSource->volume = MoveTowards(audioSource->volume, fadeTarget, speed * Time::realFrame);
        co_await RealSeconds(0.01f);
    }
    // A fade that a newer one cut short stops here, and its source stays enabled and alive.
    if (!audioSource || audioSource->volume != fadeTarget) co_return;
    if (disableSource) audioSource->SetEnabled(false);
    if (destroySource) audioSource->object.Destroy();
}
