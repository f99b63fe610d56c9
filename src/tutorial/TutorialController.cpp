#include "tutorial/TutorialController.h"
#include "tutorial/TutorialObject.h"

DESCRIBE(TutorialController);
