#pragma once
#include "platform/Component.h"

class EntityController;
class SpawnRules;

// Fills a scene with monsters again as the days pass. It sits on the holder of all creatures.
class SpawnController : public Component {
    DESCRIBED(SpawnController)
    FIELD(int, maxMonsters);                                        // creatures of all kinds, at most
    FIELD(int, dungeonSpawnInterval);                               // 0: nobody comes again here
    FIELD(List<Handle<SpawnRules>>, spawnRuleAreas, newList);
    FIELD(int, newDungeonSpawnInterval);                            // days between two, as the player wishes; 0: never
    FIELD(double, spawnCounter);                                    // days since the last one came
    FIELD(float, globalTimeDiff);                                   // days that the party was away
    FIELD(List<std::string>, availableToSpawn, newList);            // who may come,
    FIELD(List<Handle<Object>>, spawnChooser, newList);             // and the models, the common ones several times; these never wake
    FIELD(Handle<Object>, selectedToSpawn);

    void Setup();                                   // when the party enters: makes up for the days it was away
    void Update() override;
    void SpawnMonster();                            // one more, unless there are enough
    std::string AssignName(const std::string& initialName) const;
    Handle<EntityController> SpawnNewMonster(const std::string& monsterName, Vec3 spawnLoc);       // called by the party: the scene forgets it

private:
    void FindModels();
    bool IsTooQuiet() const;
    Handle<SpawnRules> DrawArea(const std::string& kind) const;
};
