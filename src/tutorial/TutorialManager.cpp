#include "tutorial/TutorialManager.h"

DESCRIBE(TutorialManager);
