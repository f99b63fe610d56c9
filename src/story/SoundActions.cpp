#include "core/Parts.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "platform/Timeline.h"
#include "presentation/MusicController.h"
#include "presentation/SoundController.h"
#include "story/ActionFamily.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include "world/StoneController.h"

// ---- What both carriers do

namespace {

MusicController& Music() { return *Scene().musicController; }

float& TargetVolume() { return Music().targetSource == Music().source1 ? Music().source1TargetV : Music().source2TargetV; }

// The theme of a hero, from a list in the order of the party's collection; none: it falls silent.
void PlaySong(const List<Ref<Clip>>* songs, const std::string& hero, float volume, float speed, bool atOnce) {
    int song = -1;
    for (int i = 0; i < Party().partyCollection.Count(); ++i) if (Party().partyCollection[i]->name == hero) song = i;
    Music().transitionMusicSourceTargetV = volume;
    Music().PlayTransitionMusic(songs && song >= 0 && song < songs->Count() ? (*songs)[song] : nullptr, speed, false);
    if (atOnce) TargetVolume() = volume;
}

void EndSong() {                                            // back to the music of the scene, also in camp
    Music().ChooseDayOrNightTrack(true);
    Music().transitionMusicSourceTargetV = 0;
}

// It runs with the sounds themselves: whoever asked for it may be switched off, and no later sound may stay silent for that.
Routine FadeSounds(float from, float to, float speed) {
    const Handle<AudioSource> source = Sounds().sfxPlayer;
    for (source->volume = from; source && source->volume != to;) {
        source->volume = MoveTowards(source->volume, to, speed * Time::realFrame);
        co_await RealSeconds(0.01f);
    }
    if (!source || to > 0) co_return;
    source->Stop();
    source->volume = 1;
}

void BeginFade(float from, float to, float speed) {
    Sounds().StopAll();                                     // the last one ends with it
    Sounds().Run(FadeSounds(from, to, speed));
}

} // namespace

// ---- Triggers

class SoundTriggers : public TriggerActions {
    DESCRIBED(SoundTriggers, TriggerActions)

    // ---- Sounds: one of audioClips
    void PlaySound() { Sounds().Play(Clip()); }
    void PlaySoundWVolume() { Sounds().Play(Clip(), Trigger().amount); }
    void PlayRandomSound() {
        const List<Ref<class Clip>>& clips = Trigger().audioClips;
        if (!clips.IsEmpty()) Sounds().Play(clips[Random::Whole(0, clips.Count())]);
    }
    void PlaySoundFadeIn() {
        Sounds().Play(Clip(), Trigger().amount);
        BeginFade(0, 1, 0.1f);
    }
    void PlaySoundFadeOut() { BeginFade(Sounds().sfxPlayer->volume, 0, 0.5f); }

    // ---- Music
    void ChangeMusic() {                                    // by day, and the next one by night; genericBool3: as loud as `amount`
        TriggerController& t = Trigger();
        const int day = std::exchange(t.inputInt, 0);
        Music().dayMusicClip = t.audioClips[day];
        if (Music().nightMusicClip) Music().nightMusicClip = t.audioClips[t.audioClips.Count() == 1 ? 0 : day + 1];
        if (t.genericBool3) TargetVolume() = t.amount;
        Music().ChooseDayOrNightTrack(false);
    }
    void TempTransitionMusic() {                            // the theme of the hero inputName, as loud as `amount`
        PlaySong(&Sounds().heroMusic, Trigger().inputName, Trigger().amount, Music().fadeSpeed, Trigger().genericBool3);
        ++Trigger().inputInt;
    }
    void EndTransitionMusic() { EndSong(); }
    void SetDayMusicVolume() { if (Music().dayMusicSource) Music().dayMusicSource->volume = Trigger().amount; }
    void SetDayMusicFadeSpeed() { Music().fadeSpeed = Trigger().amount; }
    void SetDayMusicTargetVolume() {
        Music().dayMusicSourceTargetV = Trigger().amount;
        Music().fadeSpeed = Trigger().amount2;
    }
    void SetSourceTargetVolume() {
        TargetVolume() = Trigger().amount;
        Music().fadeSpeed = Trigger().amount2;
    }
    void ChangeMusicVolume() {                              // "Day", "Night" or "Day/Night"
        const std::vector<std::string_view> times = Parts(Trigger().inputName);
        for (std::size_t i = 0; i < std::min(times.size(), std::size_t(2)); ++i) {
            if (times[i] == "Day") Music().dayMusicSourceTargetV = Music().dayMusicSourceMaxV = Trigger().amount;
            if (times[i] == "Night") Music().nightMusicSourceTargetV = Music().nightMusicSourceMaxV = Trigger().amount;
        }
    }

    // ---- Poses and cutscenes
    void ToggleAnimBool() {                                 // the first of listOfStrings becomes genericBool
        const Handle<Animator> body = Body();
        if (!body) return;
        if (Trigger().inputName == "Player") for (const char* way : {"MoveX", "MoveY"}) body->SetFloat(way, 0);
        body->SetBool(Text(0), Trigger().genericBool);
    }
    void TransitionAnimBool() {                             // and the second genericBool2
        const Handle<Animator> body = Body();
        if (!body) return;
        body->SetBool(Text(0), Trigger().genericBool);
        body->SetBool(Text(1), Trigger().genericBool2);
    }
    void TriggerTimeline() {
        const Handle<StoneController> lamp = Trigger().inputGameObject->Get<StoneController>();
        if (lamp && lamp->thisStone->activated) return;     // it burns already: there is nothing to show
        Scene().disableAllClicking = true;
        if (lamp) Shown().DisableButtons();                 // they come back when it burns
        Leader().upClickDamper = 2;
        Trigger().inputGameObject->Get<TimelinePlayer>()->Play();
    }
    void ResetTimeline() {
        TimelinePlayer& scene = *Trigger().director;
        scene.Stop();
        scene.time = 0;
        scene.Evaluate();
    }

private:
    const Ref<class Clip>& Clip() const { return Trigger().audioClips[Trigger().inputInt]; }
    Handle<Animator> Body() const {
        TriggerController& t = Trigger();
        t.inputGameObject = t.GetEntityOrLeader(t.inputName);
        return t.inputGameObject ? t.inputGameObject->Get<Animator>() : nullptr;
    }
};
DESCRIBE(SoundTriggers, TempTransitionMusic, PlaySound, PlaySoundWVolume, PlayRandomSound, PlaySoundFadeIn, PlaySoundFadeOut, ChangeMusic, EndTransitionMusic,
         SetDayMusicVolume, SetDayMusicFadeSpeed, SetDayMusicTargetVolume, SetSourceTargetVolume, ChangeMusicVolume, ToggleAnimBool,
         TransitionAnimBool, TriggerTimeline, ResetTimeline);

// ---- Invokers

class SoundInvokers : public InvokerActions {
    DESCRIBED(SoundInvokers, InvokerActions)

    // ---- Sounds
    void PlaySound() {                                      // by name, each time the next
        Invoker& a = Action();
        Sounds().Play(Sounds().soundFXBank, Parser::GetSoundNum(Text(a.indexNum)), a.listOfFloats[a.indexNum]);
        ++a.indexNum;
        Done();
    }
    void PlaySound2() { PlayNumber(Sounds().soundFXBank, Text(Action().indexNum)); }
    void PlaySound3() { PlayNumber(Sounds().spellSounds, Text(Action().indexNum)); }
    void PlaySpecificSound() {                              // the name of a list, and a place in it
        if (const auto* list = FieldOf<List<Ref<Clip>>>(Sounds(), Text(0)))
            Sounds().Play(*list, ReadWhole(Text(1)).value_or(-1), Action().amount);
    }

    // ---- Music
    void TempTransitionMusic() {                            // a hero's song, from a list of that name
        PlaySong(FieldOf<List<Ref<Clip>>>(Sounds(), Text(0)), Action().substituteName, Action().amount, 10, Action().genericBool3);
        Done();
    }
    void EndTransitionMusic() {
        EndSong();
        Done();
    }

    // ---- Poses
    void CycleAnimBools() {                                 // each time the next pose; "Blank" is none
        Invoker& a = Action();
        Animator& body = Body();
        for (const char* pose : {"Idling", "Working", "Sleeping", "Sitting", "Falling", "Taunt"}) body.SetBool(pose, false);
        const std::string& next = Text(a.activationCount++);
        if (next != "Blank") body.SetBool(next, true);
        Done();
    }
    void ToggleAnimBool() {
        Invoker& a = Action();
        if (!a.substituteName.empty()) a.GetEntity(0);
        if (!a.entity && Text(0) == "Player") a.entity = Tracker::ST->player;
        if (a.boolName.empty()) a.boolName = a.substituteName;
        Flip(a.boolName);
        Done();
    }
    void ToggleAnimBool2() {                                // the names after the first, by the three flags; the last serves all others
        Invoker& a = Action();
        Animator& body = *a.GetEntity(0)->Get<Animator>();
        const bool flags[] = {a.genericBool, a.genericBool2, a.genericBool3};
        for (int i = 1; i < a.listOfThings.Count(); ++i) body.SetBool(Text(i), a.genericBool = flags[std::min(i - 1, 2)]);
        body.speed = a.amount;
    }
    void TransitionAnimBool() {
        Flip(Action().boolName);
        Flip(Action().boolName2);
        Done();
    }

private:
    Animator& Body() const { return *Action().entity->Get<Animator>(); }
    void Flip(const std::string& flag) const { Body().SetBool(flag, !Body().GetBool(flag)); }
    void PlayNumber(const List<Ref<Clip>>& list, const std::string& number) const {
        Sounds().Play(list, ReadWhole(number).value_or(-1), Action().amount);
        Done();
    }
};
DESCRIBE(SoundInvokers, PlaySound, PlaySound2, PlaySound3, PlaySpecificSound, TempTransitionMusic, EndTransitionMusic, CycleAnimBools,
         ToggleAnimBool, ToggleAnimBool2, TransitionAnimBool);
