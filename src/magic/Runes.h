#pragma once
#include "platform/References.h"

class MoonCycleController;

List<Handle<MoonCycleController>> GetInteractableRunes();           // of this scene, whether they are seen now or not
