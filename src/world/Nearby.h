#pragma once
#include "world/SceneController.h"

// What is in view stands in two lists of its scene, once as an object and once as what it is.
template <class Thing> struct Nearby {
    List<Handle<Object>> SceneController::*objects;
    List<Handle<Thing>> SceneController::*things;

    void Enter(Thing& one) const {
        const Handle<SceneController> scene = SceneController::sceneController;
        if (!scene || ((*scene).*things).Contains(one)) return;
        ((*scene).*objects).Add(one.object);
        ((*scene).*things).Add(one);
    }
    void Leave(Thing& one) const {
        const Handle<SceneController> scene = SceneController::sceneController;
        if (scene && ((*scene).*things).Remove(one)) ((*scene).*objects).Remove(one.object);
    }
};
