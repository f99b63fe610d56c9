/*
 * Gives the description of Database with the methods it lists by name, and passes the resetting of
 * highlighted buttons on to Navigation.
 */
#include "lifecycle/Database.h"
#include "combat/TraitHolder.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/SceneBase.h"
#include "core/SkillsHolder.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "input/Navigation.h"
#include "platform/AudioSource.h"
#include "rules/ItemBase.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "world/StashBase.h"

// Only methods are named here; fields are marked where they are declared, with FIELD or NEEDED.
DESCRIBE(Database, SaveData, LoadData, LoadLastSave, LoadLatest, EnablePopUp, SetSaveIndex, PrepToDelete, Answer, PrepToRestor, NewGame, SkipIntro,
         NGPlusChoose, ContinueNGPlus, ImportSaveFiles);

// Changes no field of Database, since Navigation keeps what is pointed at.
void Database::ResetHighlightButtons() { Navigation::Forget(); }
