#include "tutorial/TutorialObject.h"

DESCRIBE(TutorialObject);
