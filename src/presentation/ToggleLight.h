#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"
#include <string_view>

class AudioSource;
class Sprite;
class SpriteRenderer;

// The party's torch and its camp.
class ToggleLight : public Component {
    DESCRIBED(ToggleLight)

    // ---- ToggleLight.cpp
    // The torch: it says how bright and of what colour the light around the leader is, and how well the party is seen.
    FIELD(Handle<Object>, torchImage);                      // in the leader's hand
    FIELD(Handle<SpriteRenderer>, torchRenderer);
    FIELD(Handle<SpriteRenderer>, torchGlow);
    FIELD(Handle<SpriteRenderer>, torchAnimation);          // the flame
    FIELD(Handle<AudioSource>, torchAudio);
    FIELD(Handle<Object>, shadowingLight);
    FIELD(bool, torchStatus);                               // lit
    FIELD(bool, alternateLightStatus);                      // a spell gives light
    FIELD(bool, avoidConditions);                           // the player may always light it and put it out
    FIELD(bool, lightStatusBeforeCamp);                     // or before a battle
    FIELD(float, lightEnhancement, 1.5f);
    FIELD(Color, lightColor);
    FIELD(Color, curseTorchColor);
    FIELD(float, torchLightRangeAdd);
    FIELD(float, torchLight);                               // how much harder the party is to notice: -20 with a torch, 10 without
    FIELD(Layers, ignoreMask);                              // nobody sits behind that

    void Created() override;
    void Start() override;
    void ToggleTorch(bool playSound);                       // by the player: not while something else asks for the hands
    void SetTorch(bool isLit, bool isHeard);                // whatever is going on. Nothing else lights it or puts it out: it never burns down.

    // ---- Camp.cpp
    // The party sits down around a fire, and later sets out again. In towns the same press rents a room.
    //
    // Each step of it says first how far the evening is. `camping`, the party's `spreading` and the clock's `timeAdvancing` follow that.
    enum class Rest { None, OnTheWay, Settling, Resting, TimeFlies, GettingUp };
    FIELD(Rest, rest);
    FIELD(bool, camping);                                   // all of that but the way to a place made for camping
    void GoOnTo(Rest step);

    FIELD(Handle<Object>, campFire);                        // at an inn a lantern, in a battle in camp its fire
    FIELD(List<Vec3>, sittingTiles, newList);               // of the members, seen from the fire
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(int, daysToCamp);                                 // at an inn, as its panel shows them
    FIELD(Handle<class Label>, campDaysNumberDisplay);
    enum CampGroup { Hours, Fires, Inn };
    FIELD(List<Handle<Object>>, campGroups, newList);       // of the camp's panel, in this order
    FIELD(List<Handle<Object>>, fireToggles, newList);      // who knows that fire may choose it
    FIELD(List<Ref<Sprite>>, campSprites, newList);         // of the camp button: tent, inn, neither
    FIELD(Handle<class Label>, tiredText);                  // how well the party will recover
    FIELD(float, gainSurvivalTimer);                        // seconds until the party may learn survival again
    FIELD(bool, stealthStatusBeforeCamp);
    Routine settling;                                       // the party is on its way to the fire, or back: a battle ends it

    void MatchFireVolume() const;                           // the player has changed the loudness
    void ToggleCampFire();                                  // makes camp, or breaks it up; where it rains in, says why not
    void ComeToRest();                                      // whether the party hid, and had light, comes back when it leaves
    Routine RestOnceInPlace(Vec3 placeToRest);              // the leader is on its way to a place made for camping
    Routine EngageCampfire();                               // the members have come to the fire
    Routine DisengageCampfire();                            // and leave it
    void ForgetCamp();                                      // another game begins
    void ShowRecovery() const;                              // how well the party sleeps, if it grows tired at all

    // ---- CampControls.cpp
    // What the player may do in camp: choose the fire, say who does what, and find its buttons.
    FIELD(bool, campPopUp, true);                           // another fire is shown and heard

    void ChangeCampfireState(int campfireState);            // 0: wounds heal; 1: half as fast, but mana comes back twice as fast
    void ChooseDays(int more);                              // at an inn
    void SetCampValues();                                   // the members take up the duties that the progress knows of
    void SetCampingHighlightButtons();                      // for keys and pads

    // Nobody asks for these.
    void SetCampingButtons();                               // of the field: after a spell was cast

private:
    // ---- Camp.cpp
    bool MayCamp() const;
    void CloseChoice() const;
    void SettleHere();
    void Refuse(std::string_view reason) const;
    std::vector<Vec3> FindSeats(Vec3 centre) const;
    void MakeCamp();
    void SendToSeats(Vec3 centre);
    void BreakCamp();
    void StandUp();
    void LightFire();
    void SpringTraps() const;
    void ExplainCamp() const;
    void BecomeLeaderAgain();
};
