#include "presentation/CircleProjector.h"

DESCRIBE(CircleProjector);
