#pragma once
#include "platform/Component.h"

// Wards and auras on the battlefield.
class WardMasterController : public Component {
    DESCRIBED(WardMasterController)

    // One entry for each ward in each of these four
    FIELD(List<Handle<class Tilemap>>, allWards, newList);
    FIELD(List<Handle<Object>>, wardCarrier, newList);              // on whom or what it sits
    FIELD(List<Handle<class WardController>>, wardControllers, newList);
    FIELD(List<bool>, combatOnly, newList);

    FIELD(bool, usingWard);                                         // the blow being resolved is a ward's
    FIELD(bool, usingWardHits);                                     // some of its blows are still to come
    FIELD(List<Handle<Tilemap>>, startingWards, newList);           // in which somebody stood as the turn began

    // None for what it does not have to do with: a spell, an ability, an aura.
    Handle<WardController> CreateWard(Handle<Object> wardHost, const std::string& typeOfWard, int stepsOutwards, float dimensions, Vec3 location, bool combatWard,
                                      Ref<class SpellBase> spellBase, Ref<class AbilityBase> abilityBase, Ref<class AuraBase> auraBase);
    void UpdateWardPositions();
    void UpdateWardPositionsInbetween();                            // while their carrier is on its way
    void Pulse(WardController& pulsingWard);                        // strikes everybody on its tiles
    void RemoveCombatWards();
};
