#include "presentation/ShadowController.h"

DESCRIBE(ShadowController);
