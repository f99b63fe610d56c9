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
#include "platform/AudioSource.h"
#include "rules/ItemBase.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "world/SecretBase.h"
#include "world/StashBase.h"

int Database::CountKnownWords() const {
    int count = 0;
    for (const std::string& word : _knownTopicWords) count += !word.empty();
    return count;
}

int Database::CountSecretsFound() const {
    int count = 0;
    for (const Ref<SceneBase>& scene : _lookupScene)
        for (const Ref<SecretBase>& secret : scene->sceneSecrets) count += secret->found && secret->secretType != "Hazard" && secret->secretType != "Trap";
    return count;
}
