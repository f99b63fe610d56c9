#include "world/StashController.h"
#include "platform/Animator.h"
#include "platform/Clip.h"
#include "platform/Collider.h"
#include "platform/SpriteRenderer.h"
#include "ui/SystemTimer.h"
#include "world/SceneController.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/SubStashController.h"
#include "world/TrapController.h"

StashController::StashController() : stashBase(New<StashBase>()) {}
