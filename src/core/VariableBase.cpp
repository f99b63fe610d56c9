/*
 * Starts the progress record with its fixed-length knowledge lists and turns a location's name
 * into the enum value.
 */
#include "core/VariableBase.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/StatTracker.h"
#include "rules/ItemAttributeModifier.h"
#include "ui/InfoBase.h"
#include "world/KioskBase.h"

DESCRIBE(VariableBase);

VariableBase::VariableBase() : statTracker(New<StatTracker>()) {
    markKnowledge.Resize(8);
    runeKnowledge.Resize(7);
}

void VariableBase::SetSceneType(const std::string& sceneState) {
    const auto state = ValueOf<LocationState>(sceneState);
    // Thrown before the assignment, so an unknown name leaves m_locationState as it was.
    if (!state) throw Missing("a location state named \"" + sceneState + "\" is missing");
    m_locationState = *state;
}
