/*
 * Describes the game-wide component by listing methods under their names, and includes the full
 * definitions of many classes that its header only declares in advance.
 */
#include "core/GameVariables.h"
#include "core/FindPathing.h"
#include "core/VariableBase.h"
#include "economy/RecipeList.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CircleProjector.h"
#include "presentation/CombatTextRiser.h"
#include "presentation/FollowBobController.h"
#include "rules/AttributeNames.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/QuestListener.h"
#include "tutorial/ButtonBlinker.h"

// Each entry must match a method declared in the header, so a renamed method has to be renamed
// here too.
DESCRIBE(GameVariables, SetBoolFalse, ActivateBrewController, EmptyBrewery, TakePotion, AddPotionIngredientsToCraftTable,
         ActivateDeathMode, UndoDeath, AttemptTorch, AttemptCamp, AttemptTalent, AttemptStealth, AttemptMap, AttemptSearch, AttemptAction,
         AttemptLore, AttemptEscape, AttemptEscape2, SetDropDownsInteractable, FinishBinaryChoice, FinishSelectionActive,
         RemoveDraggedObjects, OpenInfoConversation, PlayInventorySound, StopChatter);
