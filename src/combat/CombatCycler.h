#pragma once
#include "platform/Component.h"

// The battle: who fights, and whose turn it is.
class CombatCycler : public Component {
    DESCRIBED(CombatCycler)
    FIELD(List<Handle<Object>>, heroesList, newList);               // the heroes' side: also their allies
    FIELD(Handle<class CombatAbilities>, combatAbilities);
    FIELD(List<Handle<Object>>, allLivingEntitiesList, newList);    // of both sides
    FIELD(Handle<Object>, currentEntity);                           // whose turn it is
    FIELD(bool, victoryTaunt);
    FIELD(bool, roundOverPreEmpt);                                  // it is over, and what was won is about to be shown
    FIELD(List<Handle<class PointLight>>, listOfLights, newList);   // of the arena

    // Tiles that the present hero can reach
    FIELD(bool, showAvailableMoves);
    FIELD(int, showAvailableMovesNum);
    FIELD(List<Vec2>, availableMoves, newList);

    void AssessAvailablePositions(Handle<class CombatController> cC, int moveCountOffset);     // only for whose turn it is
    void UpdateMonsterSlider(class EntityStats& stats);
    FIELD(bool, handlingInventory);
    FIELD(bool, selectionActive);
};
