#pragma once
#include "platform/Describe.h"

// How far the player has come in one tutorial.
class TutorialBase : public Record {
    DESCRIBED(TutorialBase)
    FIELD(std::string, thisTutorialName);   // of its object
    FIELD(int, currentIndex);               // the step; past the last one when all is done
};
