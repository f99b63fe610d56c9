#pragma once

class CombatCycler;
class Database;
class DayNightController;
class GameVariables;
class KeyMapperController;
class PartyController;
class PlayerController;
class SceneController;
class SkillsHolder;
class SoundController;
class UIController;
class UIState;
class VariableBase;
class WardMasterController;

// Who is asked most. All of them stand while the game runs, but for the battle.
GameVariables& Variables();
VariableBase& Progress();           // of the game in play
PartyController& Party();
PlayerController& Leader();
SceneController& Scene();           // the one now shown
UIState& Shown();                   // what the interface shows
UIController& UI();                 // and the interface at work
CombatCycler& Battle();             // only in battles
WardMasterController& Wards();
KeyMapperController& Keys();
SoundController& Sounds();
DayNightController& Clock();
Database& Saved();                  // the records of the game in play, and its files
const SkillsHolder& Catalogue();    // all that heroes can learn
bool Camps();                       // the party sits around a fire
