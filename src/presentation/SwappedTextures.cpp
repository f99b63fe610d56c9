#include "presentation/SwappedTextures.h"
#include "platform/NotBuilt.h"

DESCRIBE(SwappedTextures);

void SwappedTextures::Start() { notBuilt("SwappedTextures::Start"); }
