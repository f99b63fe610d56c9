#pragma once
#include "platform/Component.h"

class Animator;
class AnimatorController;
class TimelinePlayer;

// Stands beside a cutscene's timeline. While that plays, the leader moves as the cutscene says and not as he walks.
class TimelineController : public Component {
    DESCRIBED(TimelineController)
    FIELD(bool, fix);                               // he has his own way of moving back
    FIELD(Handle<Animator>, playerAnimator);
    FIELD(Ref<AnimatorController>, playerAnim);
    NEEDED(Handle<TimelinePlayer>, director);

    void Enabled() override;
    void Disabled() override { GiveBack(); }
    void Update() override;
    void MoveCharacter();                           // for signals of a timeline

private:
    void Take();
    void GiveBack();
};
