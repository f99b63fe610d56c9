#include "exploration/PlayerController.h"

DESCRIBE(PlayerController);
