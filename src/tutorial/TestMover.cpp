/*
 * Steers one figure with the keys, frame by frame. Update reads the keys first and derives
 * position, size, facing, animation and drawing order from them.
 */
#include "tutorial/TestMover.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Clip.h"
#include "platform/Input.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"

DESCRIBE(TestMover);

void TestMover::Enabled() { myCharacter->SetPosition(Leader().object.Position()); }

void TestMover::Update() {
    const auto way = [](KeyCode less, KeyCode more) { return float(Input::IsHeld(more)) - float(Input::IsHeld(less)); };
    const float across = way(KeyCode::A, KeyCode::D), away = way(KeyCode::S, KeyCode::W), size = way(KeyCode::KeypadMinus, KeyCode::KeypadPlus);
    const Vec3 scale = myCharacter->LocalScale();
    // Sideways steps grow with the figure's own width, so a figure twice as large moves twice as
    // fast.
    myCharacter->SetPosition(myCharacter->Position() + Vec3{across * scale.x, away * 0.5f} * (speed * Time::frame));
    myCharacter->SetLocalScale((scale - Vec3{1, 1, 1} * (away * 0.5f * Time::frame)) * std::pow(1.01f, size));
    // With neither key or both held, across is 0 and the figure keeps its facing.
    if (across != 0) mySR->flipX = across < 0;
    if (Input::WasPressed(KeyCode::Space)) {
        mySR->color = {Chance::Real(0, 1), Chance::Real(0, 1), Chance::Real(0, 1), 1};
        if (myAudioSource && !sounds.IsEmpty()) myAudioSource->PlayOnce(sounds[Chance::Whole(0, sounds.Count())]);
    }
    myAnim->SetBool("Walking", across != 0 || away != 0);
    // Lower figures are drawn in front: y = -1.5 gives 150, y = 2 gives -200.
    mySR->sortingOrder = int(HalfEven(myCharacter->Position().y * -100));
}
