#include "ui/ButtonTimer.h"
#include "core/Services.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "rules/ItemBase.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/DoorBase.h"
#include "world/StashBase.h"

DESCRIBE(ButtonTimer);

// At the beginning of a game, too, a lock that nobody has tried is no harder than it is.
float ButtonTimer::Left(float failure) {
    constexpr float seconds = 30;
    if (failure == 0) return 0;
    const float passed = float(Clock().playTime) - failure;
    return passed < 0 ? 0 : std::max(seconds - passed, 0.f);            // what comes along into a new game may be older than it
}

void ButtonTimer::Update() {
    float left = 0;
    if (doorBase) left = doorBase->unlockCounter = Left(doorBase->unlockTimeLog);
    else if (stashBase) left = stashBase->unlockCounter = Left(stashBase->unlockTimeLog);
    else if (itemBase) left = Left(itemBase->identifyTimeLog);
    if (itemBase && std::exchange(itemBase->identifyCounter, left) > 0 && left == 0) Shown().Bags().FillItemBoxes();     // its card has said so
    if (thisSlider) thisSlider->SetValue(left / 30);
    if (warningText) warningText->object.Parent()->SetActive(left > 0);
}
