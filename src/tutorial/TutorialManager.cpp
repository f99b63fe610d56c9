#include "tutorial/TutorialManager.h"
#include "platform/Graphic.h"
#include "platform/Label.h"

DESCRIBE(TutorialManager);
