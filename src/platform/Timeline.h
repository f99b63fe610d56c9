#pragma once
#include "platform/Animation.h"
#include "platform/World.h"

// Plays a cutscene: a clip whose tracks move, show and hide objects anywhere in the scene, and whose events call
// operations of this object's components. It plays once, in game time.
class TimelinePlayer : public Component {
    DESCRIBED(TimelinePlayer)
    FIELD(Ref<AnimationClip>, timeline);
    FIELD(bool, playsAtStart, false);
    FIELD(float, time, 0);                  // in seconds; written by code, it shows with the next step or Evaluate

    void Play();
    void Pause();
    void Stop();                            // back to the beginning; what is seen stays until Evaluate
    void Evaluate();                        // shows everything as it is at the present time
    bool IsPlaying() const { return playing_; }
    static bool IsAnyPlaying();             // asked after the updates of a frame

    std::string Problem(const Object* bearer) const override { return timeline && bearer ? timeline->ProblemOn(*bearer) : ""; }
    void Start() override;
    void Update() override;

private:
    Ref<AnimationClip> bound_;
    BoundTracks tracks_;
    bool playing_ = false;
    static inline ClassWide<double> playedLast_{-1};
};
