#pragma once
#include "core/GameVariablesBanter.h"
#include "core/GameVariablesDeath.h"
#include "core/GameVariablesExport.h"
#include "core/GameVariablesInventory.h"
#include "core/GameVariablesOutlines.h"
#include "core/GameVariablesPopUps.h"
#include "core/GameVariablesShortcuts.h"
#include "core/GameVariablesState.h"
#include "core/ParameterIds.h"

// What serves the whole game and belongs to nobody else. Each family of its operations has a header of its own.
class GameVariables : public GameVariablesState, public GameVariablesInventory, public GameVariablesPopUps, public GameVariablesOutlines, public GameVariablesDeath,
                      public GameVariablesShortcuts, public GameVariablesBanter, public GameVariablesExport, public ParameterIds {
    DESCRIBED(GameVariables, GameVariablesState, GameVariablesInventory, GameVariablesPopUps, GameVariablesOutlines, GameVariablesDeath, GameVariablesShortcuts,
              GameVariablesBanter, GameVariablesExport)
};
