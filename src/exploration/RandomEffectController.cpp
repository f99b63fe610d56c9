#include "exploration/RandomEffectController.h"

DESCRIBE(RandomEffectController);
