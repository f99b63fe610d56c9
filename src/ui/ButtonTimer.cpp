#include "ui/ButtonTimer.h"
#include "core/Tracker.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "world/DoorBase.h"
#include "world/StashBase.h"

DESCRIBE(ButtonTimer);

// At the beginning of a game, too, a lock that nobody has tried is no harder than it is.
template <class Lock> static float RunDown(Lock& lock) {
    constexpr float seconds = 30;
    if (lock.unlockTimeLog == 0) return lock.unlockCounter = 0;
    return lock.unlockCounter = Clamp(seconds - (float(Tracker::ST->dayNightController->playTime) - lock.unlockTimeLog), 0.f, seconds);
}

void ButtonTimer::Update() {
    if (!doorBase && !stashBase) return;
    const float left = doorBase ? RunDown(*doorBase) : RunDown(*stashBase);
    if (thisSlider) thisSlider->SetValue(left / 30);
    if (warningText) warningText->object.Parent()->SetActive(left > 0);
}
