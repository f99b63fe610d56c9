#include "presentation/SoundController.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"

DESCRIBE(SoundController);

void SoundController::Play(const List<Ref<Clip>>& list, int place, float factor) {
    if (place >= 0 && place < list.Count()) Play(list[place], factor);
}

void SoundController::Play(const Ref<Clip>& sound, float factor) {
    const Handle<SettingsController> settings = Tracker::ST->settingsController;
    if (sfxPlayer) sfxPlayer->PlayOnce(sound, factor * (settings ? settings->masterSoundVolume : 1));
}
