#pragma once

class CombatCycler;
class GameVariables;
class PartyController;
class PlayerController;
class SceneController;
class UIController;
class VariableBase;

// Who is asked most. All of them stand while the game runs, but for the battle.
GameVariables& Variables();
VariableBase& Progress();           // of the game in play
PartyController& Party();
PlayerController& Leader();
SceneController& Scene();           // the one now shown
UIController& Shown();              // the interface
CombatCycler& Battle();             // only in battles
