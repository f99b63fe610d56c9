#pragma once
#include "platform/Component.h"

class AbilityBase;
class SpellBase;
class Tilemap;
class WardController;

// Wards and auras on the battlefield.
class WardMasterController : public Component {
    DESCRIBED(WardMasterController)

    // One entry for each ward in each of these four
    FIELD(List<Handle<Tilemap>>, allWards, newList);
    FIELD(List<Handle<Object>>, wardCarrier, newList);              // on whom or what it sits
    FIELD(List<Handle<WardController>>, wardControllers, newList);
    FIELD(List<bool>, combatOnly, newList);

    // The blows of all wards in which somebody stands, each with its attacker
    FIELD(List<Handle<Object>>, abilityAttackers, newList);
    FIELD(List<Handle<Object>>, spellAttackers, newList);
    FIELD(List<Ref<AbilityBase>>, stackedWardAbilities, newList);
    FIELD(List<Ref<SpellBase>>, stackedWardSpells, newList);

    NEEDED(Handle<Object>, wardHolder);                             // of all wards; the carrier of those that stay where they are
    NEEDED(Handle<WardController>, wardTempalte);                   // to be copied
    NEEDED(Ref<class Tile>, blockingTile);
    FIELD(bool, usingWard);                                         // the blow being resolved is a ward's
    FIELD(bool, usingWardHits);                                     // some of its blows are still to come

    // `stepsOutwards` counts rings of tiles; 9902 is a wall two tiles up and down. None for what it does not have to do with: a spell, an
    // ability, an aura. Whoever makes it tells it its caster, its time and what is seen of it.
    Handle<WardController> CreateWard(Handle<Object> wardHost, const std::string& typeOfWard, int stepsOutwards, float dimensions, Vec3 location, bool combatWard,
                                      Ref<SpellBase> spellBase, Ref<AbilityBase> abilityBase, Ref<class AuraBase> auraBase);
    void UpdateWardPositions();
    void UpdateWardPositionsInbetween();                            // while their carrier is on its way: only pictures follow
    void AttemptToHit(class CombatController& cC);                  // with all that was gathered; with each spell and ability once
    void Pulse(WardController& pulsingWard);                        // strikes everybody on its tiles
    void RemoveCombatWards();
    void DisableWards();                                            // switches their layers off
    void Forget(WardController& ward);

    bool Covers(int ward, Vec2 place) const;                        // whether the tile of that place belongs to it

    // Nobody asks for these.
    FIELD(List<Handle<Tilemap>>, startingWards, newList);           // in which somebody stood as the turn began

private:
    bool Covers(const Tilemap& tiles, Vec2 middle, Vec2 place) const;
    void BeginBlows();
    void PlaySoundOf(const std::string& soundName) const;
};
