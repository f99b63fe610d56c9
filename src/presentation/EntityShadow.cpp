#include "presentation/EntityShadow.h"

DESCRIBE(EntityShadow);
