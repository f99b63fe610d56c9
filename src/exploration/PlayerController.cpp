#include "exploration/PlayerController.h"
#include "platform/NotBuilt.h"

DESCRIBE(PlayerController);

Routine PlayerController::DetectFog(float, float, float, Cell) {
    notBuilt("PlayerController::DetectFog");
    co_return;
}
