#pragma once
#include "platform/Component.h"

class AudioSource;
class Clip;

// The music of a scene: by day and by night, in camp, after a victory. It has two sources and fades from one into the other.
class MusicController : public Component {
    DESCRIBED(MusicController)
    FIELD(Handle<AudioSource>, dayMusicSource);             // their clips only tell that there is music for that time
    FIELD(Handle<AudioSource>, nightMusicSource);
    NEEDED(Handle<AudioSource>, source1);
    NEEDED(Handle<AudioSource>, source2);
    FIELD(Handle<AudioSource>, targetSource);               // the one that is heard, or will be
    FIELD(Ref<Clip>, dayMusicClip);
    FIELD(Ref<Clip>, nightMusicClip);                       // none: the day's goes on
    FIELD(Ref<Clip>, dayMusicClipOriginal);                 // the scene's own, whatever its story put in their place
    FIELD(Ref<Clip>, nightMusicClipOriginal);
    FIELD(Ref<Clip>, campingMusicClip);
    FIELD(Ref<Clip>, fanfareClip);
    FIELD(Ref<Clip>, swapBackAfterTalk);
    FIELD(List<Ref<Clip>>, audioClips, newList);            // others that the scene may play
    FIELD(std::string, playingClipName);
    FIELD(float, startTime);                                // in seconds of the piece
    FIELD(bool, currentDayPhase, true);
    FIELD(bool, lastDayPhase, true);

    // Volumes, before the player's setting
    FIELD(float, source1TargetV, 0.3f);
    FIELD(float, source2TargetV, 0.3f);
    FIELD(float, transitionMusicSourceTargetV, 0.3f);
    FIELD(float, dayMusicSourceMaxV, 1);                    // doubled when the scene is made
    FIELD(float, nightMusicSourceMaxV, 1);
    FIELD(float, swapMusicSourceMaxV, 1);
    FIELD(float, fadeSpeed, 0.15f);                         // a real second
    FIELD(float, previousTransitionSpeed);
    FIELD(float, campMusicTime);

    void Created() override;
    void Start() override { Begin(); }
    void Update() override;

    void ChooseDayOrNightTrack(bool mustDo);                // in camp only if it must
    void PlayCampingMusic();
    void PlayFanfare();
    void PlayTransitionMusic(Ref<Clip> thisMusic, float transitionSpeed, bool keepOriginalAboveZero);
    // While one of the heroes speaks, its own tune plays. The piece before it waits, hardly heard, and goes on then.
    void BeginTheme(const std::string& hero);
    void EndTheme();
    void SwapDayMusic(Ref<Clip> newClip) { dayMusicClip = newClip; }
    void SwapNightMusic(Ref<Clip> newClip) { nightMusicClip = newClip; }

    // Nobody asks for these.
    FIELD(float, dayMusicSourceTargetV, 0.3f);
    FIELD(float, nightMusicSourceTargetV, 0.3f);

private:
    void Begin();                                           // once; the scene may ask for a track before this one's first step
    bool hasBegun_ = false, isMuted_ = false;
    float& TargetVolume(const Handle<AudioSource>& source) { return source == source1 ? source1TargetV : source2TargetV; }
    Handle<AudioSource> Change(float oldVolume);            // to the other source; gives the old one
    void Play();
};
