/*
 * Holds the DESCRIBE line of TutorialBase, whose fields stand in its header.
 */
#include "tutorial/TutorialBase.h"

DESCRIBE(TutorialBase);
