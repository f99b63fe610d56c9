#pragma once
#include "platform/World.h"

// What the world keeps. Only the sources of objects, components and the world itself look in here.
struct World::Store {
    struct DelayedCall { Handle<Component> component; std::string operation; double due; std::uint32_t madeIn; };
    struct Ending { Handle<Object> object; double due; };

    std::string sceneName;
    std::vector<Object*> roots, apart;
    bool isApart = false;

    std::vector<Component*> newcomers;              // await their Start
    std::vector<Component*> updated, afterUpdated, debugged;    // in call order
    std::uint32_t componentsMade = 0;

    std::vector<Routine> routines;
    bool someRoutinesEnded = false;
    std::vector<DelayedCall> delayedCalls;
    std::vector<Ending> endings;

    std::vector<Handle<Object>> doomed;
    std::vector<Handle<Component>> doomedComponents;
    std::vector<Object*> deadObjects;               // gone from the game, kept in memory while code of theirs may run
    std::vector<Component*> deadComponents;

    SceneBuilder nextScene;
    std::function<void()> whenNextStands;
    std::string nextSceneName;
};
