#include "combat/GenerateMonsterRoster.h"
#include "combat/FeatController.h"
#include "core/MonsterBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "lifecycle/Database.h"
#include "platform/NotBuilt.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

DESCRIBE(GenerateMonsterRoster);

bool GenerateMonsterRoster::GetSpeciesKnown(std::string_view monsterName) const {
    for (const Ref<MonsterBase>& page : Tracker::ST->database->_knownMonsters)
        if (page->monsterName == monsterName)
            for (const Ref<TraitBase>& trait : page->monsterTraits) if (trait->speciesTrait && trait->amountKnown < 1) return false;
    return true;
}

List<std::string> GenerateMonsterRoster::PreGenerateList(Handle<FeatController>, int) {
    notBuilt("GenerateMonsterRoster::PreGenerateList");
    return newList;
}

void GenerateMonsterRoster::GenerateMonsterList(const EntityController& entityController) { monsterRoster = entityController.entityState->mySpawnables; }
