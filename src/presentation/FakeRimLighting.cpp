#include "presentation/FakeRimLighting.h"
#include "platform/SpriteRenderer.h"

DESCRIBE(FakeRimLighting);
