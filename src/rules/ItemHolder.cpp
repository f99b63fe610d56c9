/*
 * Describes the component ItemHolder, with the types its fields refer to.
 */
#include "rules/ItemHolder.h"
#include "presentation/FollowBobController.h"
#include "rules/ItemBase.h"
#include "rules/StatChange.h"
#include "story/DialogueGraph.h"

DESCRIBE(ItemHolder);
