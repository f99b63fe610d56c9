#include "exploration/PartyController.h"

DESCRIBE(PartyController);
