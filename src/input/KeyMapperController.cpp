/*
 * Describes the class to the component system and names four of its methods there.
 */
#include "input/KeyMapperController.h"
#include "platform/Label.h"

DESCRIBE(KeyMapperController, SetPlayerPrefs, SetKeyboardText, SetKeybaordDefaults, StopKeyChecks);
