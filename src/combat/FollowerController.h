#pragma once
#include "platform/Component.h"

class AudioSource;
class Clip;

// Something that stays with somebody, such as the orb of a spell or a summoned helper.
class FollowerController : public Component {
    DESCRIBED(FollowerController)
    FIELD(Handle<AudioSource>, thisAudio);
    FIELD(Ref<Clip>, destroySound);

    Routine TimeOut(float thisCount);               // it ends after so many seconds, and is heard to do so
    void CycleDown();                               // a turn of its host begins
};
