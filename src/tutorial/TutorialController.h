#pragma once
#include "platform/Component.h"

// One tutorial of a scene.
class TutorialController : public Component {
    DESCRIBED(TutorialController)
    FIELD(std::string, thisTutorialName);
    FIELD(List<Handle<class TutorialObject>>, tutorialObject, newList);     // its steps
    FIELD(int, currentIndex);
    FIELD(float, removeTextCountdown);              // seconds until the text goes
};
