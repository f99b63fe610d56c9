#include "core/SceneBase.h"
#include "story/ChatterBase.h"
#include "tutorial/TutorialBase.h"
#include "world/ArcaneBase.h"
#include "world/DoorBase.h"
#include "world/EntityState.h"
#include "world/KioskBase.h"
#include "world/SecretBase.h"
#include "world/StashBase.h"
#include "world/ToggleBase.h"
#include "world/WandererController.h"

DESCRIBE(StoneBase);
DESCRIBE(ExitBase);
DESCRIBE(SceneBase);
