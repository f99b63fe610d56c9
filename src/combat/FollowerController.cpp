#include "combat/FollowerController.h"
#include "platform/AudioSource.h"
#include "platform/NotBuilt.h"

DESCRIBE(FollowerController);

Routine FollowerController::TimeOut(float thisCount) {
    co_await Seconds(thisCount);
    if (thisAudio && destroySound) {
        thisAudio->PlayOnce(destroySound);
        co_await Until([this] { return !thisAudio || !thisAudio->IsPlaying(); });
    }
    object.Destroy();
}

void FollowerController::CycleDown() { notBuilt("FollowerController::CycleDown"); }
