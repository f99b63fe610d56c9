/*
 * Shakes the camera's object by a random offset in each frame and lets the gamepad rumble for as
 * long. Shake is the entry: it works on the first instance created, ends the shake that is running
 * and starts cShake, which also sets the pad to rest at its end.
 */
#include "presentation/CameraShake.h"
#include "core/Tracker.h"
#include "input/UIJoystickController.h"
#include "platform/Input.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include "world/SceneController.h"

DESCRIBE(CameraShake);

ClassWide<Handle<CameraShake>> CameraShake::shakeInstance;

void CameraShake::Created() { if (!shakeInstance) shakeInstance = *this; }

static void Rumble(float low, float high) {
    const Handle<UIJoystickController> hands = Tracker::ST->uiJoystickController;
    if (const std::shared_ptr<Pad> pad = hands ? hands->GetGamepad() : nullptr) pad->Rumble(low, high);
}

static void Hum() { Rumble(0.123f, 0.234f); }

// Another instance that goes must not silence a shake of the one in use.
void CameraShake::Destroyed() { if (shakeInstance == Handle<CameraShake>(*this)) Rumble(0, 0); }

void CameraShake::Shake(float duration, float amount) {
    const Handle<CameraShake> view = shakeInstance;
    if (!view) return;
    view->StopAll();
    Hum();
    view->Run(view->cShake(duration, amount));
}

// Few frames a second would hide a small jolt: then it is larger.
static float Strength(float amount) {
    // At 60 frames a second the rate is 2 and the amount stays as it is; at 30 it is 1 and gives
    // 1.2 times the amount; at 10 it is 0 and gives 1.8 times. The lower limit on the frame time
    // prevents a division by zero.
    const float rate = Clamp(HalfEven(1 / std::max(Time::frame, 0.001f) / 30), 0.f, 2.f);
    return amount * Clamp(0.6f * (3 - rate), 1.f, 3.f);
}

// Draws from a cube and throws away what lies outside the ball, which keeps all directions equally
// likely. About half the draws fit, so two tries are usual.
static Vec3 PointInBall() {
    for (;;) {
        const Vec3 point{Random::Real(-1, 1), Random::Real(-1, 1), Random::Real(-1, 1)};
        if (point.x * point.x + point.y * point.y + point.z * point.z <= 1) return point;
    }
}

// On the way the camera finds back to the leader by itself.
Routine CameraShake::cShake(float duration, float amount) {
    const Vec3 start = object.LocalPosition();
    const float strength = Strength(amount);
    const bool isBattle = SceneController::sceneController->inCombat;
    for (float left = duration; left > 0; left -= Time::frame) {
        if (Time::scale == 0) {                         // behind a window the world stands still, and so does the pad
            Rumble(0, 0);
            while (Time::scale == 0) co_await NextFrame;
            Hum();
        }
        const Vec3 from = isBattle || !Tracker::ST->camera ? start : Tracker::ST->camera->Position(), jolt = PointInBall() * strength;
        object.SetLocalPosition({from.x + jolt.x, from.y + jolt.y, from.z});
        co_await NextFrame;
    }
    Rumble(0, 0);
    if (isBattle) object.SetLocalPosition(start);
}
