#pragma once
#include "platform/Component.h"

class SceneBase;

// Where the living things of a scene stand in its tree. It takes them down into the record of the scene, which is all that
// stays of them when the party leaves.
class ContainerDataHandler : public Component {
    DESCRIBED(ContainerDataHandler)
    static constexpr int callOrder = -950;                      // the scene reads it in its own first step
    FIELD(Handle<class Database>, database);
    NEEDED(Handle<Object>, entityContainerTransform);           // creatures
    NEEDED(Handle<Object>, townsfolkContainerTransform);
    NEEDED(Handle<Object>, heroContainerTransform);             // heroes who wait or train here
    NEEDED(Handle<Object>, triggerContainerTransform);
    FIELD(Handle<Object>, runeContainerTransform);
    FIELD(Handle<Object>, otherObjectsTransform);               // loose things; may be missing
    FIELD(Handle<Object>, tutorialContainer);

    void Created() override;
    void GetEntityInfo(SceneBase& thisScene);                   // those whom the record does not know yet
    void RegisterHero(SceneBase& thisScene, Object& hero);
    void GetLocationsOfEntities(SceneBase& thisScene);          // before the party leaves or the game is saved

    // Nobody asks for these.
    FIELD(Handle<Object>, stonessContainerTransform);

private:
    void RegisterCreatures(SceneBase& record);
    void RegisterHeroes(SceneBase& record);
    void RegisterTownsfolk(SceneBase& record);
    void TakeCreatures(SceneBase& record);
    void TakeAbsent(SceneBase& record);
    void TakeHeroes(SceneBase& record);
    void TakeTownsfolk(SceneBase& record);
};
