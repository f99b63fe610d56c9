/*
 * Fades a scene's music between two sources. A request for another piece turns the other source
 * into the target, gives it a clip and a target volume and starts it almost silent; Update then
 * moves both volumes by fadeSpeed and stops a source that has reached 0. The fanfare skips the
 * crossfade and cuts in on the current source. A hero's theme leaves the piece before it running
 * at a tiny volume, so that EndTheme can return to it. While musicOverride is set, Update leaves
 * both sources alone.
 */
#include "presentation/MusicController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Clip.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundController.h"
#include "world/SceneController.h"

DESCRIBE(MusicController, ChooseDayOrNightTrack, PlayCampingMusic, PlayFanfare);

static constexpr float barely = 0.01f;          // begins its fade; silent sources are stopped

void MusicController::Created() {
    dayMusicClipOriginal = dayMusicClip;
    nightMusicClipOriginal = nightMusicClip;
    source1->reverbMix = source2->reverbMix = 0;
    targetSource = source1;
    // Not repeatable: an authored 0.5 is 1 after one run and would be 2 after another.
    for (float* volume : {&dayMusicSourceMaxV, &nightMusicSourceMaxV, &swapMusicSourceMaxV}) *volume *= 2;
}

void MusicController::Begin() {
    // hasBegun_ is set even when musicOverride ends the call here, so a later call does not make
    // up for the setup.
    if (std::exchange(hasBegun_, true) || Variables().musicOverride) return;
    const DayNightController& clock = Clock();
    for (const Handle<AudioSource>& source : {source1, source2}) {
        source->SetPosition(startTime);
        source->volume = 0;
    }
    source1TargetV = source2TargetV = 0;
    const bool hasNight = nightMusicSource && nightMusicSource->clip;
    // Between day and night, if there is night music, nothing starts yet.
    if (clock.dayTime || !hasNight || clock.nightTime) {
        source1TargetV = clock.dayTime || !hasNight ? dayMusicSourceMaxV : nightMusicSourceMaxV;
        source1->Play();
        if (source1->clip) playingClipName = source1->clip->name;
    }
    currentDayPhase = clock.dayTime;
    // Opposite phases let the first Update see a change and, given a night clip, check the choice
    // made here.
    lastDayPhase = !currentDayPhase;
    if (SceneController::sceneController->inCombat) source1->SetPosition(Sounds().selectedCombatTime);
}

void MusicController::Update() {
    if (Variables().musicOverride) return;
    for (const Handle<AudioSource>& source : {source1, source2}) {
        const float goal = TargetVolume(source) * Tracker::ST->settingsController->masterMusicVolume;
        source->volume = MoveTowards(source->volume, goal, fadeSpeed * Time::realFrame);
    }
    currentDayPhase = Clock().dayTime;
    if (currentDayPhase != lastDayPhase && nightMusicClip) ChooseDayOrNightTrack(false);
    for (const Handle<AudioSource>& source : {source1, source2}) {
        if (source->volume > 0 || !source->IsPlaying()) continue;
        source->Stop();
        // A target that should be heard but stands at 0 was silenced by the player's setting; the
        // flag lets it start again later.
        isMuted_ |= source == targetSource && TargetVolume(source) > 0;
    }
    if (isMuted_ && Tracker::ST->settingsController->masterMusicVolume > 0) {       // the player wants to hear it again
        isMuted_ = false;
        targetSource->volume = barely;
        targetSource->Play();
    }
    lastDayPhase = currentDayPhase;
}

// ---- From one piece to the next

Handle<AudioSource> MusicController::Change(float oldVolume) {
    // Only the roles change here: the caller still has to give the new target its clip and
    // volumes.
    const Handle<AudioSource> old = targetSource;
    TargetVolume(old) = oldVolume;
    targetSource = old == source1 ? source2 : source1;
    return old;
}

void MusicController::Play() {
    targetSource->Play();
    if (targetSource->clip) playingClipName = targetSource->clip->name;
}

void MusicController::ChooseDayOrNightTrack(bool mustDo) {
    // Setup has to come first, since a Begin after this would set both volumes and targets back to
    // 0.
    Begin();
    if (Camps() && !mustDo) return;
    const DayNightController& clock = Clock();
    const Handle<AudioSource> old = Change(0);
    targetSource->volume = barely;
    targetSource->SetPosition(startTime);
    const bool isDay = clock.dayTime || !nightMusicClip;
    if (!isDay && !clock.nightTime) return;
    const float volume = isDay ? dayMusicSourceMaxV : nightMusicSourceMaxV;
    const Ref<Clip>& piece = isDay ? dayMusicClip : nightMusicClip;
    // If the right piece already plays, say one clip for day and night, the switch above is undone
    // so that it does not restart.
    if (piece && piece->name == playingClipName && old->IsPlaying()) {       // it goes on
        TargetVolume(targetSource) = 0;
        targetSource = old;
        TargetVolume(old) = volume;
        if (old->volume == 0) {
            old->volume = barely;
            old->Play();
        }
        return;
    }
    TargetVolume(targetSource) = volume;
    targetSource->clip = piece;
    Play();
}

void MusicController::PlayCampingMusic() {
    Change(0);
    TargetVolume(targetSource) = swapMusicSourceMaxV;
    targetSource->clip = campingMusicClip;
    targetSource->volume = barely;
    Play();
}

void MusicController::PlayFanfare() {
    targetSource->Stop();
    fadeSpeed = 1;
    targetSource->clip = fanfareClip;
    targetSource->volume = barely;
    TargetVolume(targetSource) = swapMusicSourceMaxV;
    (targetSource == source1 ? source2 : source1)->Stop();
    targetSource->loop = false;
    targetSource->SetPosition(0);
    Play();
}

static constexpr float held = 0.001f;               // never stopped, hardly heard

void MusicController::PlayTransitionMusic(Ref<Clip> thisMusic, float transitionSpeed, bool keepOriginalAboveZero) {
    fadeSpeed = transitionSpeed;
    Change(keepOriginalAboveZero ? held : 0);
    // The held volume doubles as the mark of a waiting source, so it must be read before the next
    // line overwrites it.
    const bool goesOn = TargetVolume(targetSource) == held && targetSource->IsPlaying() && targetSource->clip == thisMusic;
    TargetVolume(targetSource) = transitionMusicSourceTargetV;
    targetSource->clip = thisMusic;
    targetSource->volume = barely;
    if (goesOn) {
        targetSource->SetPosition(campMusicTime);
        campMusicTime = 0;
        if (thisMusic) playingClipName = thisMusic->name;
    } else Play();
}

void MusicController::BeginTheme(const std::string& hero) {
    swapBackAfterTalk = nullptr;
    const List<Handle<Object>>& heroes = Party().partyCollection;
    const List<Ref<Clip>>& tunes = Sounds().heroMusic;
    int own = 0;
    while (own < heroes.Count() && heroes[own]->name != hero) ++own;
    // An unknown hero ends at heroes.Count(), and a fourth hero with three tunes has own = 3: both
    // leave the music as it is.
    if (own >= std::min(heroes.Count(), tunes.Count())) return;
    swapBackAfterTalk = targetSource->clip;
    transitionMusicSourceTargetV = 0.25f;
    previousTransitionSpeed = fadeSpeed;
    // Read before the target changes: a piece left at 40 seconds goes on from 40 in EndTheme.
    campMusicTime = targetSource->Position();
    PlayTransitionMusic(tunes[own], 10, true);
}

void MusicController::EndTheme() {
    const Ref<Clip> piece = std::exchange(swapBackAfterTalk, nullptr);
    if (!piece) return;
    // At speed 0 no volume would move.
    if (previousTransitionSpeed == 0) previousTransitionSpeed = 0.15f;
    // The day's volume is lent to this one transition; the former value returns below.
    const float volume = std::exchange(transitionMusicSourceTargetV, dayMusicSourceMaxV);
    PlayTransitionMusic(piece, previousTransitionSpeed, false);
    transitionMusicSourceTargetV = volume;
}
