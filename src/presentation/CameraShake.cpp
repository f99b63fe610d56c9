#include "presentation/CameraShake.h"
#include "platform/NotBuilt.h"

DESCRIBE(CameraShake);

void CameraShake::Shake(float, float) { notBuilt("CameraShake::Shake"); }
