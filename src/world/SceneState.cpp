/*
 * Gives each scene controller an innSkill record from the start.
 */
#include "world/SceneController.h"
#include "core/SkillBase.h"

SceneController::SceneController() : innSkill(New<SkillBase>()) {}
