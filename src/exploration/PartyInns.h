#pragma once
#include "exploration/PartyMembers.h"

class EntityController;

// Rests at an inn: everybody takes a chair, and a lantern stands for the camp's fire. The scene says where: `innRestSpots` are the
// chairs, in the order of the party, then as many places where they get up again.
class PartyInns : public PartyMembers {
    DESCRIBED(PartyInns, PartyMembers)
    void StayAtInn(bool skipToCamped);              // true: the party sat there when the game was saved
    Routine SitAtInn(bool skipToCamped);
    Routine GiveInnEffects(bool skipToCamped);
    Routine PlaceCharactersInLocations(Vec3 lanternPosition);
    Routine ReturnToGroupFromInnRest();
    Routine FadeLantern(Handle<class PointLight> light, float target);
    static void SetEntityLayers(EntityController& member, const std::string& layerName);         // "Tops": above the furniture

private:
    void TakeSeat(int slot, Vec3 chair);
};
