#pragma once
#include "platform/Describe.h"

class ArcaneBase;
class ChatterBase;
class DoorBase;
class EntityState;
class KioskBase;
class SecretBase;
class StashBase;
class ToggleBase;
class TutorialBase;
class WandererController;

// A summoning stone.
class StoneBase : public Record {
    DESCRIBED(StoneBase)
    FIELD(std::string, stoneName);  // everything finds it by this name
    FIELD(std::string, sceneName);  // where it stands
    FIELD(float, stoneX);           // where its travellers arrive
    FIELD(float, stoneY);
    FIELD(bool, activated);
    FIELD(bool, keyStone);          // unseen until it is activated
};

// A way into another scene.
class ExitBase : public Record {
    DESCRIBED(ExitBase)
    FIELD(std::string, exitName);   // "scene/x/y": where it leads and where it lies
    FIELD(float, exitX);                    // saved, and read by nobody
    FIELD(float, exitY);                    // saved, and read by nobody
};

// A scene as the party left it. Lists that belong together have one entry each for the same thing.
class SceneBase : public Record {
    DESCRIBED(SceneBase)
    enum class CampStatus { Tent, Inn, None };

    FIELD(std::string, sceneName);      // everything finds it by this name
    FIELD(bool, firstTimeLoad);         // this is the first visit
    FIELD(float, oldSceneGlobalTime);   // since when its creatures have had time to come back
    FIELD(float, entryTime);                // saved, and read by nobody
    FIELD(List<Ref<KioskBase>>, kioskBases, newList);
    FIELD(List<Ref<ToggleBase>>, toggleBases, newList);

    FIELD(List<Ref<EntityState>>, _lookup_entities, newList);
    FIELD(List<Ref<EntityState>>, _lookup_townsfolk, newList);
    FIELD(List<std::string>, _lookup_entityNames, newList);
    FIELD(List<std::string>, _lookup_townsfolkNames, newList);
    FIELD(List<bool>, _lookup_entityFlipX, newList);    // true: faces left
    FIELD(List<bool>, _lookup_townsfolkFlipX, newList); // saved, and read by nobody

    // Heroes who stayed here
    FIELD(List<Ref<EntityState>>, _lookup_heroes, newList);
    FIELD(List<std::string>, _lookup_heroNames, newList);
    FIELD(List<float>, _lookup_heroLocX, newList);
    FIELD(List<float>, _lookup_heroLocY, newList);
    FIELD(List<bool>, _lookup_heroFlipX, newList); // saved, and read by nobody
    FIELD(List<Ref<WandererController>>, _wandererControllers, newList);

    FIELD(List<std::string>, _lookup_triggerNames, newList);            // those that are active
    FIELD(List<std::string>, _lookup_existingTriggerNames, newList);    // all ever seen: one that is new to the scene starts active
    FIELD(List<std::string>, _lookup_triggersToEnable, newList);        // sprung ones that are set again for the next visit

    FIELD(List<Ref<StoneBase>>, summoningStones, newList);
    FIELD(List<Ref<ExitBase>>, exitNames, newList);
    FIELD(List<int>, fogBlockerRemovedX, newList);  // tiles where the fog is gone
    FIELD(List<int>, fogBlockerRemovedY, newList);

    FIELD(List<Ref<DoorBase>>, sceneDoors, newList);
    FIELD(List<Ref<StashBase>>, sceneStashes, newList);
    FIELD(List<Ref<StashBase>>, oreStashes, newList);
    FIELD(List<Ref<StashBase>>, plantStashes, newList);
    FIELD(List<Ref<StashBase>>, itemStashes, newList);  // things lying about
    FIELD(List<Ref<SecretBase>>, sceneSecrets, newList);
    FIELD(List<Ref<ArcaneBase>>, sceneArcaneMarks, newList);
    FIELD(List<Ref<TutorialBase>>, tutorialBases, newList);
    FIELD(List<Ref<ChatterBase>>, chatterList, newList); // saved, and read by nobody

    FIELD(std::string, dayClipName);    // music
    FIELD(std::string, nightClipName);
    FIELD(float, fadeSecondFloor);      // of the shadows of upper floors: no place has one
    FIELD(bool, canTentCamp, true);         // saved, and read by nobody
    FIELD(bool, canInnCamp);                // saved, and read by nobody
    FIELD(CampStatus, m_CampStatus);    // how the party rests here
    FIELD(float, humidityLevel, 999);   // how thick the fog is
    FIELD(float, tempHumidity, 999);    // how thick it looks now, on its way there
    FIELD(float, spwanCounter, 10);     // seconds until the next wanderer

    void SetCampType(int campType) { m_CampStatus = CampStatus(campType); }
    std::vector<Cell> Uncovered() const;                    // where the fog is gone
    void AddHero(const std::string& hero, const Ref<EntityState>& state, Vec2 place);       // unless it has stayed here before
    void RemoveHero(const std::string& hero);
};
