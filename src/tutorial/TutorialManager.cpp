#include "tutorial/TutorialManager.h"
#include "tutorial/TutorialController.h"
#include "platform/Graphic.h"
#include "platform/Label.h"

DESCRIBE(TutorialManager);
