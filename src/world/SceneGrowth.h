#pragma once
#include "world/SceneGreeting.h"

class KioskBase;
class StashBase;

// What the passing days do to a scene: plants and ores grow back, heroes learn at their posts, and shelves fill again.
class SceneGrowth : public SceneGreeting {
    DESCRIBED(SceneGrowth, SceneGreeting)
    // Up to the present time of the world, and by so many days more. The second argument is for the pictures of containers.
    void GrowPlants(float amountToIncrease, bool checkForVisibility);
    void IncreaseTimersInStashList(const List<Ref<StashBase>>& theseStashes, float amountToIncrease) const;

    void ForgetShopBatch();                         // whoever fills it, begins with that
    void StartBatchShopGeneration();                // one thing a frame; `generatingItems` until all are made

private:
    void GrowInRealTime(bool checkForVisibility) const;
    void Train(KioskBase& post) const;
    void ShowProgress(const KioskBase& post) const;
    Routine BatchShopGenerateIE();
};
