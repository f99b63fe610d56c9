#include "combat/FeatController.h"
#include "combat/CombatCycler.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"

DESCRIBE(FeatController);

List<std::string> FeatController::CreateTypeList() const {
    const List<std::string> names(newList);
    for (const auto& [name, value] : ChoicesOf<BodyType>().names) names.Add(std::string(name));
    for (const auto& [name, value] : ChoicesOf<CreatureType>().names) names.Add(std::string(name));
    return names;
}

void FeatController::RunTraits(std::string_view timingCondition, std::string_view) {
    const bool afterStatCalc = timingCondition == "afterStatCalc";
    if (!allTraits || (afterStatCalc && runningNonCalcTrait)) return;
    const auto firstMoment = ValueOf<TraitBase::ImplimentTime>(timingCondition);
    const auto secondMoment = ValueOf<TraitBase::ImplimentTime2>(timingCondition);
    for (int i = 0; i < allTraits.Count(); ++i) {           // traits may add and remove traits
        const Ref<TraitBase> trait = activeTrait = allTraits[i];
        if (firstMoment == trait->m_ImplimentTime) {
            amountX = trait->traitValue;
            effectStringX = trait->invokeString;
            secondaryStringX = trait->secondInvokeString;
            tertiaryStringX = trait->tertiaryInvokeString;
            Perform(trait, trait->invokeFunction, afterStatCalc);
        }
        if (secondMoment == trait->m_ImplimentTime2) {
            amountX = trait->altTraitValue;
            effectStringX = trait->altInvokeString;
            secondaryStringX = trait->altSecondaryInvokeString;
            Perform(trait, trait->altInvokeFunction, afterStatCalc);
        }
    }
}

// Also for those who are out of sight.
void FeatController::Perform(const Ref<TraitBase>& trait, const std::string& operation, bool afterStatCalc) {
    activeTrait = trait;
    clearEachScene = trait->clearEachScene;
    clearAtDayNightChange = trait->clearAtDayNightChange;
    const bool wasActive = object.IsActive();
    if (!afterStatCalc) runningNonCalcTrait = true;
    object.SetActive(true);
    object.Call(operation);
    object.SetActive(wasActive);
    runningNonCalcTrait = false;
}

// ---- What the party may know of it

static void AddOnce(const List<Ref<TraitBase>>& known, const Ref<TraitBase>& trait) {
    for (const Ref<TraitBase>& it : known) if (it->actualName == trait->actualName && it->assignmentIdentifier == trait->assignmentIdentifier) return;
    known.Add(trait);
}

static void AddToPages(const List<Ref<MonsterBase>>& pages, const Ref<TraitBase>& trait, const FeatController& monster) {
    bool isKnown = false;
    for (const Ref<MonsterBase>& page : pages) {
        if (page->monsterName != monster.myPrefabName) continue;
        isKnown = true;
        if (!Parser::FindTrait(page->monsterTraits, trait->actualName)) page->monsterTraits.Add(trait);
    }
    if (isKnown) return;
    const Ref<MonsterBase> page = New<MonsterBase>();
    page->monsterName = monster.myPrefabName;
    page->iconSize = monster.object.Get<EntityStats>()->iconSize;
    page->monsterTraits.Add(trait);
    pages.Add(page);
}

void FeatController::UpdateKnownInfo() {
    const Database& database = *Tracker::ST->database;
    Log::Line("All Traits for ", myPrefabName, ": ", allTraits.Count());
    for (const Ref<TraitBase>& trait : allTraits) {
        if (trait->typeTrait) AddOnce(database._knownMonsterTypes, trait);
        else if (trait->bodyTrait) AddOnce(database._knownMonsterBodies, trait);
        else if (trait->speciesTrait) AddToPages(database._knownMonsters, trait, *this);
    }
}
