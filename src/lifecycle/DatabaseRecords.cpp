/*
 * Counts known words and found secrets afresh from the records at each call, leaving out empty
 * words as well as secrets that are hazards or traps.
 */
#include "lifecycle/Database.h"
#include "core/SceneBase.h"
#include "world/SecretBase.h"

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
