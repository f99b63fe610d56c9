#include "story/PlaqueController.h"

DESCRIBE(PlaqueController);
