#include "presentation/MusicController.h"

DESCRIBE(MusicController);
