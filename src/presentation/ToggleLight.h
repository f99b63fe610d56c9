#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class AudioSource;
class SpriteRenderer;

// The party's torch and its camp.
class ToggleLight : public Component {
    DESCRIBED(ToggleLight)
    FIELD(Handle<Object>, torchImage);                      // in the leader's hand
    FIELD(Handle<SpriteRenderer>, torchRenderer);
    FIELD(Handle<SpriteRenderer>, torchGlow);
    FIELD(Handle<SpriteRenderer>, torchAnimation);          // the flame
    FIELD(Handle<AudioSource>, torchAudio);
    FIELD(Handle<Object>, shadowingLight);
    FIELD(bool, torchStatus);                               // lit
    FIELD(bool, alternateLightStatus);                      // a spell gives light
    FIELD(bool, avoidConditions);                           // a script changes it, whatever is going on
    FIELD(bool, lightStatusBeforeCamp);
    FIELD(float, lightEnhancement, 1.5f);
    FIELD(Color, lightColor);
    FIELD(Color, curseTorchColor);
    FIELD(float, torchLightRangeAdd);
    FIELD(float, torchLight);                               // how much harder the party is to notice: -20 with a torch, 10 without
    FIELD(Layers, shadowingLightMask);
    FIELD(Layers, shadowingCampfireMask);
    FIELD(Layers, ignoreMask);
    FIELD(bool, camping);
    FIELD(Handle<Object>, campFire);                        // at an inn, and in a battle in camp: what stands for it
    FIELD(int, daysToCamp);
    FIELD(List<Handle<Object>>, campGroups, newList);       // of the camp's panel; the third is for inns
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(List<Vec3>, sittingTiles, newList);               // of the members in camp, seen from the leader
    FIELD(List<Handle<Object>>, fireToggles, newList);      // who knows that fire may choose it
    FIELD(Handle<class Label>, tiredText);
    FIELD(List<Ref<class Sprite>>, campSprites, newList);   // of the camp button: tent, inn, neither
    FIELD(float, gainSurvivalTimer);                        // seconds until the party may learn survival again

    Routine disengageCamp;                                  // the party is breaking camp

    void Created() override;
    void Start() override;
    void ToggleTorch(bool playSound);
    void ToggleCampFire();                                  // makes camp, or breaks it up
    Routine EngageCampfire();                               // the members have come to the fire
    Routine DisengageCampfire();                            // and leave it
};
