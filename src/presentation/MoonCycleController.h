#pragma once
#include "platform/Component.h"

class BoxCollider;
class SpriteRenderer;

// Something, mostly a rune, that is there only under certain skies: the sun or a moon up or down, a Fae in the party or none. The
// rune spell binds it: then it stays.
class MoonCycleController : public Component {
    DESCRIBED(MoonCycleController)
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(List<Handle<Object>>, toggleObjects, newList);                // come and go with it
    FIELD(List<Handle<SpriteRenderer>>, toggleObjectSRs, newList);      // and fade like it, in the same order
    FIELD(Handle<class ToggleController>, toggleController);            // is thrown with it
    FIELD(Handle<class ToggleController>, blockedByToggle);             // while this one is buried, it stays away
    FIELD(List<Handle<MoonCycleController>>, childRunes, newList);      // unless empty, it is there when all of these are
    FIELD(Handle<Object>, bindObject);                                  // the mark of a bound one

    // What it asks for
    FIELD(bool, sunUp);
    FIELD(bool, tethrysUp);
    FIELD(bool, gammonUp);
    FIELD(bool, mialaUp);
    FIELD(bool, sunDown);
    FIELD(bool, tethrysDown);
    FIELD(bool, gammonDown);
    FIELD(bool, mialaDown);
    FIELD(bool, hasFaeOnTeam);
    FIELD(bool, noFaeOnTeam);
    FIELD(List<bool>, myConditions);                                    // these ten
    FIELD(List<bool>, currentConditions);                               // and how they are now
    FIELD(bool, conditionsMet);

    FIELD(bool, objectsNowPerm);                                        // the objects stay, once there
    FIELD(bool, fadeWithMoon);                                          // as bright as the moons stand high
    FIELD(bool, alwaysActive);
    FIELD(float, alphaMultiplier, 0.5f);
    FIELD(bool, canBeBound, true);
    FIELD(Color, setColor);
    FIELD(float, retryTimer, 1);
    FIELD(Handle<BoxCollider>, myCollider);
    FIELD(bool, earlyFaeCheck);                                         // there was a Fae when the party came
    FIELD(Handle<class DayNightController>, dnController);

    void Created() override;
    void Start() override;
    void Update() override { if (childRunes.IsEmpty()) RunConditionTest(); }
    void AfterUpdate() override { if (!childRunes.IsEmpty()) RunConditionTest(); }
    void OnMouseUp() override;                                          // binds it, if the spell offers that

    void RunConditionTest();
    void EnableObject(bool enabled);
    void ToggleSwitch(bool enabled);

private:
    void LookAtSky();
    bool IsMet() const;
    bool IsBlocked() const;
    void FadeWithMoons();
    void MoveColor(bool isShown, float part);
    void Bind();
};
