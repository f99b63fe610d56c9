#include "tutorial/TutorialController.h"

DESCRIBE(TutorialController);
