#include "presentation/SoundController.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"

DESCRIBE(SoundController);

void SoundController::Play(const List<Ref<Clip>>& list, int place, float factor) {
    if (!sfxPlayer || place < 0 || place >= list.Count()) return;
    const Handle<SettingsController> settings = Tracker::ST->settingsController;
    sfxPlayer->PlayOnce(list[place], factor * (settings ? settings->masterSoundVolume : 1));
}
