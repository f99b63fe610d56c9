#pragma once
#include "platform/Files.h"
#include "platform/RecordGraph.h"

class TransferData;

// The name under which our classes stand in saved games.
inline constexpr std::string_view library = "Tessarine";

// What the running game calls "_heroBase" is "heroBase" in the file.
inline constexpr const char* savedFields[] = {
    "numberIterator", "sceneName", "inventoryItems", "inventoryItemsSB", "knownMonsterTypes", "knownMonsterBodies", "knownMonsters", "heroBase",
    "heroBaseCollection", "lookupScene", "myQuests", "myRecipes", "myVariables", "questNum", "knownCharacters", "knownTopicWords"};

void ShowOnCard(const class Database& saved, int slot, const class Object& card, bool ofBackup = false);       // name, picture and date: its children
std::string DateForSlots();                         // as the window of saved games shows it
bool IsComplete(const TransferData& game);          // nothing is missing without which no game can go on
void BecomeLatest(const Files::Path& file);         // of all saved games: the player goes on from it
bool IsWorthKeeping(const Files::Path& file);       // a saved game that is complete; any thread may ask
