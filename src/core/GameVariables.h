#pragma once
#include "core/GameVariablesExport.h"
#include "core/GameVariablesInventory.h"
#include "core/GameVariablesOutlines.h"
#include "core/GameVariablesState.h"

// What serves the whole game and belongs to nobody else. Each family of its operations has a header of its own.
class GameVariables : public GameVariablesState, public GameVariablesInventory, public GameVariablesExport, public GameVariablesOutlines {
    DESCRIBED(GameVariables, GameVariablesState, GameVariablesInventory, GameVariablesExport, GameVariablesOutlines)
};
