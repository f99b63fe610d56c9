/*
 * Gives every new saved-game record a VariableBase of its own, so that myVariables is never null
 * at first.
 */
#include "core/TransferData.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/SceneBase.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "economy/RecipeList.h"
#include "rules/ItemBase.h"
#include "story/QuestBase.h"
#include "world/StashBase.h"

DESCRIBE(TransferData);

TransferData::TransferData() : myVariables(New<VariableBase>()) {}
