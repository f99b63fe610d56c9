#include "combat/GenerateMonsterRoster.h"
#include "core/MonsterBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "lifecycle/Database.h"

DESCRIBE(GenerateMonsterRoster);

bool GenerateMonsterRoster::GetSpeciesKnown(std::string_view monsterName) const {
    for (const Ref<MonsterBase>& page : Tracker::ST->database->_knownMonsters)
        if (page->monsterName == monsterName)
            for (const Ref<TraitBase>& trait : page->monsterTraits) if (trait->speciesTrait && trait->amountKnown < 1) return false;
    return true;
}
