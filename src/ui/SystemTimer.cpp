/*
 * Counts down over a container until it fills up again, and then sets off the refill. Over copies
 * the timer from a template and ties it to its container, Start fetches the play time to count
 * from, and AfterUpdate tells the time left and keeps the timer at the container's place on the
 * screen. The countdown itself is stored in the container's stash record.
 */
#include "ui/SystemTimer.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include <cmath>

DESCRIBE(SystemTimer);

Handle<SystemTimer> SystemTimer::Over(StashController& container) {
    const UIState& shown = Shown();
    if (!shown.Bags().systemTimerTemplate) return {};
    const Handle<Object> made = shown.Bags().systemTimerTemplate->Copy(Vec3());
    const Handle<SystemTimer> timer = made->Get<SystemTimer>();
    // Set before the timer is switched on, as Start reads it and AfterUpdate destroys a timer that
    // has no container.
    timer->stashController = container;
    made->SetActive(true);
    made->SetParent(shown.systemTimerHolder, false);
    made->SetLocalScale({1.2f, 1.2f, 1.2f});
    return timer;
}

void SystemTimer::Start() { if (stashController) originalDateTime = stashController->stashBase->lastRecordedPlayTime; }

void SystemTimer::AfterUpdate() {
    if (!stashController) { object.Destroy(); return; }
    if (Shown().stashIsOpen) return;
    StashBase& record = *stashController->stashBase;
    // A full container shows no digits, and the return leaves its countdown as it is.
    if (!record.empty && record.myItems.Count() >= stashController->maxItems) {
        for (const Handle<TextGraphic>& text : {hoursText, minutesText, secondsText}) if (text) text->text.clear();
        return;
    }
    // Tell comes before the test for the refill, so a countdown that runs out is acted on in the
    // same update.
    if (record.countdownTimer > 0) Tell();
    object.SetPosition(Tracker::ST->cameraController->thisCamera->WorldToScreen({record.myXLoc, record.myYLoc}));
    if (record.countdownTimer <= 0) Refill();
}

void SystemTimer::Tell() {
    StashBase& record = *stashController->stashBase;
    // With 2 hours to regrow, emptied at play time 1000 and now at 4500, 7200 - 3500 = 3700
    // seconds are left, shown as 01, 01 and 40.
    const float left = record.countdownTimer = record.hoursToRegrowRealtime * 3600 - (float(Clock().playTime) - originalDateTime);
    const auto show = [](float& number, const Handle<TextGraphic>& text, float value) {
        number = Clamp(std::floor(value), 0.f, 99999.f);
        if (text) text->text = (number < 10 ? "0" : "") + std::to_string(int(number));
    };
    // The order counts: show stores the whole hours and minutes, which the next lines subtract.
    show(remainingHours, hoursText, left / 3600);
    show(remainingMinutes, minutesText, (left - remainingHours * 3600) / 60);
    show(remainingSeconds, secondsText, left - remainingHours * 3600 - remainingMinutes * 60);
}

void SystemTimer::Refill() {
    Log::Line("Resetting");
    StashBase& record = *stashController->stashBase;
    record.growthTimerRealtime = record.growthTimer = 1;
    stashController->SetSprite(true);
    record.growthTimerRealtime = record.growthTimer = 0;
}
