#pragma once
#include "platform/Component.h"

class Clip;

// A figure to try pictures, animations and sizes with. A and D move it, W and S away and nearer, plus and minus of the number keys
// change its size, Space gives it a colour and a sound. It begins where the leader stands.
class TestMover : public Component {
    DESCRIBED(TestMover)
    NEEDED(Handle<Object>, myCharacter);
    NEEDED(Handle<class SpriteRenderer>, mySR);
    NEEDED(Handle<class Animator>, myAnim);
    FIELD(Handle<class AudioSource>, myAudioSource);
    FIELD(List<Ref<Clip>>, sounds, newList);
    FIELD(float, speed, 3);                         // tiles a second at its own size
    void Enabled() override;
    void Update() override;
};
