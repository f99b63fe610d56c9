/*
 * Describes the component that holds the interface's state.
 */
#include "ui/UIControllerState.h"
#include "combat/CombatCycler.h"
#include "exploration/PartyController.h"
#include "platform/Camera.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "story/AlertController.h"
#include "story/ScrollController.h"
#include "world/SceneController.h"
#include "world/StashController.h"

// Comes after the includes because the header only forward-declares many classes its handles name.
DESCRIBE(UIControllerState);
