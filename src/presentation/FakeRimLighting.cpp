#include "presentation/FakeRimLighting.h"

DESCRIBE(FakeRimLighting);
