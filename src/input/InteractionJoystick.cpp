#include "input/InteractionJoystick.h"
#include "platform/NotBuilt.h"

DESCRIBE(InteractionJoystick);

void InteractionJoystick::CleanseInteraction() { notBuilt("InteractionJoystick::CleanseInteraction"); }
void InteractionJoystick::CloseDisc() { notBuilt("InteractionJoystick::CloseDisc"); }
