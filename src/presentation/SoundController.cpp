#include "presentation/SoundController.h"

DESCRIBE(SoundController);
