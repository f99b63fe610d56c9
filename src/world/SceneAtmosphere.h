#pragma once
#include "world/SceneState.h"

class Clip;

// The air of a scene: fog over unseen ground, mist over the picture, light, and the dark view of a curse.
class SceneAtmosphere : public SceneState {
    DESCRIBED(SceneAtmosphere, SceneState)
    void SetFogTilesIE();                                           // lifts the fog around the leader at once
    void ReconcileFogTiles(bool loadingScene);                      // clears what the party lifted before; or notes what it has lifted since it came

    // The mist thickens or thins out to that level, 0 to 1, by `changeSpeed` a second.
    void InitiateHumidty(float humidityLevel, float changeSpeed);

    void ToggleLightSpell(bool status);                             // shows or hides the lights that spells have made

    // The world as the cursed see it, or the usual one again: each call changes over. The second flag changes nothing.
    void TriggerCurse(bool showTentacles, bool showArcaneMarks);
    Routine ActivateCurseTemp(bool showTentacles, bool showArcaneMarks);        // it flickers, then reveals the marks for good
    Routine ActivateCurseBurst(float burstLength, bool showTentacles, bool showArcaneMarks, Ref<Clip> playThis);
    void CheckStashesForMagicItems();                               // marks the containers in view that hold any

    // Switches the creatures around the leader on or off for a camp; the next call gives them back their freedom.
    void ToggleEnemiesWithinDistance(float distanceToEnable, bool enable);

    Routine DelayParticleActivation(Handle<Object> particles);      // at the end of the frame

private:
    Routine ChangeHumidity(float humidityLevel, float changeSpeed);
    void RevealFoundMarks();
};
