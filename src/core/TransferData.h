#pragma once
#include "platform/Describe.h"

class HeroBase;
class ItemBase;
class MonsterBase;
class QuestBase;
class RecipeList;
class SceneBase;
class StashBase;
class TraitBase;
class VariableBase;

// A whole saved game. It only borrows the lists of the running one while it is written or read.
class TransferData : public Record {
    DESCRIBED(TransferData)
    FIELD(int, numberIterator);     // makes the names of spawned creatures unique
    FIELD(std::string, savedGameName);      // saved, and read by nobody
    FIELD(std::string, character1Name);     // saved, and read by nobody
    FIELD(std::string, character2Name);     // saved, and read by nobody
    FIELD(std::string, sceneName);  // where the game goes on

    FIELD(List<Ref<ItemBase>>, inventoryItems, newList);        // a free place holds a "blank_item"
    FIELD(List<Ref<StashBase>>, inventoryItemsSB, newList);     // what each of them holds itself
    FIELD(List<Ref<TraitBase>>, knownMonsterTypes, newList);
    FIELD(List<Ref<TraitBase>>, knownMonsterBodies, newList);
    FIELD(List<Ref<MonsterBase>>, knownMonsters, newList);

    FIELD(List<Ref<HeroBase>>, heroBase, newList);              // the party, leader first
    FIELD(List<Ref<HeroBase>>, heroBaseCollection, newList);    // every hero ever met, the same records among them
    FIELD(List<std::string>, joinedHeroes, newList); // saved, and read by nobody

    FIELD(float, playerLocationX);  // the leader's real place, the torch and the clock are in myVariables
    FIELD(float, playerLocationY);
    FIELD(float, playerLocationZ);
    FIELD(bool, flipX);
    FIELD(bool, torchStatus);
    FIELD(float, secondFloorFade);          // saved, and read by nobody
    FIELD(float, currentTimeOfDay);
    FIELD(float, globalTime);
    FIELD(bool, dayTime);
    FIELD(bool, nightTime);
    FIELD(bool, insideStructure);
    FIELD(bool, outside);
    FIELD(bool, overWorld);
    FIELD(bool, underGround);

    FIELD(List<std::string>, lookup_secretNames); // saved, and read by nobody
    FIELD(List<std::string>, lookup_secretValues); // saved, and read by nobody
    FIELD(List<Ref<StashBase>>, lookup_stashNames, newList); // saved, and read by nobody
    FIELD(List<Ref<SceneBase>>, lookupScene, newList);  // every scene visited
    FIELD(List<Ref<QuestBase>>, myQuests, newList);
    FIELD(List<Ref<RecipeList>>, myRecipes, newList);
    FIELD(Ref<VariableBase>, myVariables);              // a new root has one
    FIELD(int, questNum);                               // the one open in the journal
    FIELD(std::string, enemyToRemove);      // saved, and read by nobody
    FIELD(List<std::string>, knownCharacters);
    FIELD(List<std::string>, knownTopicWords);

    TransferData();
};
