#pragma once
#include "platform/Component.h"

class EntityState;

// Brings a scene's creatures to life. Its children are marks where somebody stands when the party first comes; later the scene's
// record says who is left, and where.
//
// Names of marks: "rat_1-1/a" is a monster and a letter that tells it from others; "rat_1-1/b/Petrified" is of stone,
// "rat_1-1/c/Brute/0.5" larger by half. "Zezu" and "Zezu/Petrified" are characters.
class SpawnEntites : public Component {
    DESCRIBED(SpawnEntites)
    static constexpr int callOrder = 900;           // when everything else of the scene stands
    FIELD(Handle<class Database>, database);
    FIELD(Handle<Object>, entityContainer);
    FIELD(Handle<Object>, heroContainer);
    FIELD(Handle<Object>, triggerContainer);
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Vec3, spawnLoc);
    FIELD(int, sortIncrementer, 2);                 // drawing order of the next one
    FIELD(List<Handle<Object>>, reserveMonsters, newList);                          // one asleep of each kind, to be copied
    FIELD(List<Handle<class EntityController>>, reserveMonstersEC, newList);

    void Created() override;
    void Start() override;
    Handle<Object> SpawnCharacter(const std::string& thisHero, Vec3 myPosition);

private:
    struct Mark;
    Handle<Object> Reserve(const std::string& kind, const std::string& folder, const Mark* mark);
    Handle<Object> MakeCreature(const std::string& kind, const std::string& folder, const Mark* mark);
    Handle<Object> MakeCharacter(const std::string& name);
    void Settle(Object& creature, const std::string& name, const Handle<Object>& container);
    void PopulateFirst();
    void PopulateAgain();
    void AddNewMarks();
    void RebuildCreatures();
    void RebuildHeroes();
    void SettleTriggers();
    void Finish();
};
