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
    FIELD(Handle<Object>, entityContainer);
    FIELD(Handle<Object>, heroContainer);
    FIELD(Handle<Object>, triggerContainer);
    FIELD(Handle<class SpawnController>, spawnController);                          // brings new monsters as time passes
    FIELD(Vec3, spawnLoc);                          // where the next one stands
    FIELD(int, sortIncrementer, 2);                 // and its drawing order
    FIELD(List<Handle<Object>>, reserveMonsters, newList);                          // one of each kind, asleep, with all that its kind has
    FIELD(List<Handle<class EntityController>>, reserveMonstersEC, newList);

    std::string Problem(const Object* bearer) const override;
    void Created() override;
    void Start() override;

    // None if there is no such template.
    Handle<Object> Reserve(const std::string& kind);                                                // the one of its kind: "rat_1-1"
    Handle<Object> SpawnCreature(const std::string& name, const Ref<EntityState>& state);           // "rat_1-1/a", at `spawnLoc`
    Handle<Object> SpawnCharacter(const std::string& thisHero, Vec3 myPosition);

private:
    struct Mark;
    Handle<Object> MakeAsleep(const std::string& path);
    Handle<Object> MakeHero(const std::string& name);
    void Wake(Object& sleeper, const std::string& name, const Ref<EntityState>& state, const Handle<Object>& container);
    Ref<EntityState> StateFor(const Mark& mark, Ref<EntityState> state) const;
    void PopulateFirst();
    void AddNewMarks();
    void RebuildCreatures();
    void RebuildHeroes();
    void SettleTriggers();
    Handle<Object> cradle_;                         // nothing in it wakes
};
