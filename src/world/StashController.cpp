#include "world/StashController.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/Collider.h"
#include "platform/SpriteRenderer.h"
#include "ui/CountdownTimer.h"
#include "world/SceneController.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/SubStashController.h"
#include "world/TrapController.h"
#include "platform/NotBuilt.h"

DESCRIBE(StashController);

StashController::StashController() : stashBase(New<StashBase>()) {}

void StashController::SetSprite(bool) { notBuilt("StashController::SetSprite"); }
void StashController::CreateDropStash(bool) { notBuilt("StashController::CreateDropStash"); }
void StashController::ReawakenDropStash() { notBuilt("StashController::ReawakenDropStash"); }
