#pragma once
#include "platform/Component.h"

class HeroBase;
class ItemBase;
class MonsterBase;
class QuestBase;
class RecipeList;
class SceneBase;
class StashBase;
class TraitBase;
class VariableBase;

// The records of the game in play, as they go into the next save, and the catalogues of all there is.
class DatabaseRecords : public virtual Component {
    DESCRIBED(DatabaseRecords)
    FIELD(List<Ref<HeroBase>>, _heroBase, newList);                 // the party, in its order
    FIELD(List<Ref<HeroBase>>, _heroBaseCollection, newList);       // every hero ever met, the same records among them
    FIELD(List<Ref<ItemBase>>, _inventoryItems, newList);
    FIELD(List<Ref<StashBase>>, _inventoryItemsSB, newList);
    FIELD(List<Ref<MonsterBase>>, _knownMonsters, newList);
    FIELD(List<Ref<TraitBase>>, _knownMonsterTypes, newList);
    FIELD(List<Ref<TraitBase>>, _knownMonsterBodies, newList);
    FIELD(List<Ref<SceneBase>>, _lookupScene, newList);             // every scene visited
    FIELD(List<Ref<QuestBase>>, _myQuests, newList);
    FIELD(List<Ref<RecipeList>>, _myRecipes, newList);
    FIELD(Ref<VariableBase>, _myVariables);
    FIELD(List<std::string>, _knownCharacters, newList);
    FIELD(List<std::string>, _knownTopicWords, newList);
    FIELD(std::string, _sceneName);                                 // where the game goes on
    FIELD(std::string, _enemyToRemove);
    FIELD(int, _numberIterator, 20);                                // makes the names of spawned creatures unique
    FIELD(int, _savedIndex);                                        // the slot in use
    FIELD(int, _oldSavedIndex);                                     // and before a quick save or autosave
    FIELD(int, _questNum);                                          // the quest open in the journal

    // Catalogues
    FIELD(Handle<class SkillsHolder>, defaultSkillsHolder);
    FIELD(Handle<class TraitHolder>, traitHolder);
    FIELD(Handle<class RecipeHolder>, defaultRecipeHolder);
    FIELD(Handle<class QuestHolder>, defaultQuestHolder);
    FIELD(List<std::string>, availableSkills, newList);

    FIELD(std::string, currentVersion, "1.0.0.0");
    FIELD(std::string, _savingOrLoading);                           // "Save", "Load", "Continue", "Restart" or "Save Game NG+"
    FIELD(bool, nowLoading);
    FIELD(bool, autoSave);                                          // the next scene is saved on entry
    FIELD(bool, autoSaving);
    FIELD(bool, forceAutoSave);
    FIELD(bool, runningIntro);
    FIELD(bool, usingController);                                   // a pad drives the interface
    FIELD(bool, onAndroid);
    FIELD(bool, onApple);
    FIELD(bool, onOSX);
    FIELD(Handle<Object>, partyManager);
    FIELD(Handle<Object>, skipButton);                              // out of the intro
    FIELD(Handle<class AudioSource>, introAudioSource);             // the music of the title menu

    DatabaseRecords();
};
