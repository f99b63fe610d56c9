#include "lifecycle/DatabaseRecords.h"
#include "combat/TraitHolder.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/SceneBase.h"
#include "core/SkillsHolder.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "platform/AudioSource.h"
#include "rules/ItemBase.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "world/StashBase.h"

DESCRIBE(DatabaseRecords);

DatabaseRecords::DatabaseRecords() : _myVariables(New<VariableBase>()) {}
