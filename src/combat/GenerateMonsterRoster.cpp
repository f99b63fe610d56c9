/*
 * Draws up who fights beside a monster that was met, and counts what the party knows of a kind.
 * PreGenerateList weighs the party's level against the creature's and returns names, which
 * GenerateMonsterList later takes over from the creature's state as the roster. Specimen builds a
 * monster in an inactive cage, and GenerAllMonsters does so for each template to fill the
 * bestiary. The two lore methods only read the saved pages.
 */
#include "combat/GenerateMonsterRoster.h"
#include "combat/FeatController.h"
#include "core/MonsterBase.h"
#include "core/Services.h"
#include "core/TraitBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

DESCRIBE(GenerateMonsterRoster, GenerAllMonsters);

// ---- Who fights

List<std::string> GenerateMonsterRoster::PreGenerateList(Handle<FeatController> featController, int overrideNum) {
    const std::string& name = featController->object.name;
    // Cuts off whatever follows the template's name: "rat_1-1/Brute/0.5" becomes "rat_1-1". A name
    // with neither sign stays whole.
    const std::string kind = name.substr(0, name.find_first_of("(/"));
    if (overrideNum != 0) return {kind};

    const EntityController& creature = *featController->Get<EntityController>();
    // The upper bound also catches a creature of level 0, whose ratio would be infinite and could
    // not be turned into a whole number.
    const float ratio = Clamp(float(Party().AssessPartyLevelTotal()) / creature.entityStats->LVL, 0.f, 1000.f);
    // The upper end of Whole is left out, so the throw adds -1, 0 or 1. A party total of 12
    // against level 4 gives 3, hence 2 to 4, before the creature's own limits apply.
    const int size = Clamp(int(HalfEven(ratio)) + Random::Whole(-1, 2), featController->minSpawnNumber, featController->maxSpawnNumber);
    // A size of 5 with a default of 2 gives 3 minions and 2 mains. A size of 1 is always one main.
    const int minions = size >= 2 ? std::max(size - featController->defaultSpawnNumber, 0) : 0, mains = size - minions;
    const List<std::string>& companions = featController->monsterCompanions;
    List<std::string> roster(newList);
    // Each main may demand its minions: with 2 mains that require 2 each, 3 minions become 4.
    // Without companions to draw from, there are only mains.
    if (!companions.IsEmpty())
        for (int i = std::max(minions, featController->requireMinionsPerMain * mains); i > 0; --i) roster.Add(companions[Random::Whole(0, companions.Count())]);
    const float brute = creature.entityState->forcedBrute;
    // Only the first main can be a brute; its strength travels in the name.
    for (int i = 0; i < mains; ++i) roster.Add(i == 0 && brute > 0 ? kind + "/Brute/" + NumberText(brute) : kind);
    return roster;
}

void GenerateMonsterRoster::GenerateMonsterList(const EntityController& entityController) { monsterRoster = entityController.entityState->mySpawnables; }

// ---- What the party knows

Handle<Object> GenerateMonsterRoster::Specimen(const Object& model) {
    const Handle<Object> cage = Object::Make("Cage");
    // Switched off before the copy goes in, so the monster has an inactive parent from the start.
    cage->SetActive(false);
    const Handle<Object> monster = model.Copy(cage);
    monster->name = model.name;
    EntityStats& stats = *monster->Get<EntityStats>();
    monster->Get<FeatController>()->myPrefabName = model.name;
    // Traits have to be there before UpdateKnownInfo records them and before the bonuses are
    // worked out.
    stats.AssignTraits();
    monster->Get<FeatController>()->UpdateKnownInfo();              // whatever is seen once can be studied
    stats.Created();
    stats.CalculateEquipmentBonuses();
    return monster;
}

int GenerateMonsterRoster::GenerAllMonsters() const {
    int traits = 0;
    for (const Handle<Object>& model : Content::Templates("Prefabs/Monsters")) {
        const Handle<Object> monster = Specimen(*model);
        traits += monster->Get<FeatController>()->allTraits.Count();
        // Destroying the cage takes the monster with it, so the traits are counted first. Doing it
        // at once keeps the cages from piling up during the loop.
        monster->Parent()->DestroyNow();
    }
    Log::Line("Traits of all monsters: ", traits);
    return traits;
}

// One species trait still unknown is enough for false. A monster without a page, or whose page has
// no species trait, gives true.
bool GenerateMonsterRoster::GetSpeciesKnown(std::string_view monsterName) const {
    for (const Ref<MonsterBase>& page : Saved()._knownMonsters)
        if (page->monsterName == monsterName)
            for (const Ref<TraitBase>& trait : page->monsterTraits) if (trait->speciesTrait && trait->amountKnown < 1) return false;
    return true;
}

// Each known trait counts 1, however well it is known: two on the monster's page, one of its type
// and one of its body give 4. If both types are the same, the known traits of that type count
// twice.
float GenerateMonsterRoster::GetLoreBonus(std::string_view monsterName, std::string_view monsterType, std::string_view monsterTypeSecondary, std::string_view monsterBody) const {
    const Database& known = Saved();
    int count = 0;
    for (const Ref<MonsterBase>& page : known._knownMonsters)
        if (page->monsterName == monsterName) for (const Ref<TraitBase>& trait : page->monsterTraits) count += trait->amountKnown >= 1;
    const auto add = [&](const List<Ref<TraitBase>>& all, std::string_view kind) { for (const Ref<TraitBase>& it : all) count += it->assignmentIdentifier == kind && it->amountKnown >= 1; };
    add(known._knownMonsterTypes, monsterType);
    add(known._knownMonsterTypes, monsterTypeSecondary);
    add(known._knownMonsterBodies, monsterBody);
    return float(count);
}
