#pragma once
#include "combat/CombatFrames.h"

class EntityStats;

// The battle, from the loading of its arena until the party has left it. Each family of what it does has a header of its own.
class CombatCycler : public CombatFrames {
    DESCRIBED(CombatCycler, CombatFrames)
    static constexpr int callOrder = -800;              // its frame begins before that of the combatants

    // Turns that play by themselves
    void AutoTurnPhase1();
    void SetUpFillingTargets();
    void RunActionSetup();                              // goes on after a walk

    // What is shown of the battle
    void AssessAvailablePositions(Handle<CombatController> cC, int moveCountOffset);           // only for whose turn it is
    void UpdateMonsterSlider(EntityStats& stats);
    void UpdateSliderPositions();
    void ToggleButtons(bool enable);
    void PopulateQuickBarIcons();
    void PopulateTurnOrderIcons();
    void PlaceHighlighterOntoLastAttacked();
    void CheckForActionText();
    void RunTutorialChecks();

    // Wards and auras on the field
    bool CheckForWardInteraction(EntityController& entityC);       // true: it has no life left
    void CheckWardimers();
    void AddWardTypeToMyAvoidanceTilemaps(EntityController& myEC);
    void CheckForAuras(CombatController& thisCC, bool doOnHit, Handle<EntityStats> defenderStats);
    void RemoveAuraFromEntity(Object& toRemoveFrom, WardController& toRemove);
    void RemoveAllAurasFromEntity(Object& toRemoveFrom);
    bool CheckForProhibitedTerrain(const Object& prohibitedEntity, Vec3 placementLocation) const;

    Routine CombatResolution();                         // what it has brought; once
};
