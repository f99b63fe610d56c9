#include "ui/ButtonTimer.h"
#include "core/Services.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "rules/ItemBase.h"
#include "world/DoorBase.h"
#include "world/StashBase.h"

DESCRIBE(ButtonTimer);

// At the beginning of a game, too, a lock that nobody has tried is no harder than it is.
static float RunDown(float log, float& counter) {
    constexpr float seconds = 30;
    const float passed = float(Clock().playTime) - log;
    return counter = log == 0 ? 0 : Clamp(seconds - passed, 0.f, seconds);
}

void ButtonTimer::Update() {
    float left = 0;
    if (doorBase) left = RunDown(doorBase->unlockTimeLog, doorBase->unlockCounter);
    else if (stashBase) left = RunDown(stashBase->unlockTimeLog, stashBase->unlockCounter);
    else if (itemBase) left = RunDown(itemBase->identifyTimeLog, itemBase->identifyCounter);
    else return;
    if (thisSlider) thisSlider->SetValue(left / 30);
    if (warningText) warningText->object.Parent()->SetActive(left > 0);
}
