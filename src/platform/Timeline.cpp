/*
 * Moves a clip's time forward with each frame, shows the tracks at that time and then calls the
 * events passed on the way.
 */
#include "platform/Timeline.h"

DESCRIBE(TimelinePlayer, Play, Pause, Stop, Evaluate);

void TimelinePlayer::Play() { playing_ = bool(timeline); }

void TimelinePlayer::Pause() { playing_ = false; }

void TimelinePlayer::Stop() {
    playing_ = false;
    time = 0;
}

void TimelinePlayer::Evaluate() {
    if (bound_ != timeline) {
        bound_ = timeline;
        tracks_.Bind(object, timeline);
    }
    tracks_.Show(time);
}

void TimelinePlayer::Start() { if (playsAtStart) Play(); }

bool TimelinePlayer::IsAnyPlaying() { return playedLast_ == Time::game; }

void TimelinePlayer::Update() {
    if (!playing_) return;
    playedLast_ = Time::game;
    const float before = time;
    time = std::min(time + Time::frame, timeline->Length());
    Evaluate();
    // With a step from 1 to 1.5, an event at 1 was called before and one at 1.5 is called now. One
    // at 0 lies after no step, hence its own case.
    for (Ref<AnimationEvent> event : timeline->events.Copy())
        if ((event->time > before || (before == 0 && event->time == 0)) && event->time <= time) object.Call(event->call);
    if (time >= timeline->Length()) playing_ = false;
}
